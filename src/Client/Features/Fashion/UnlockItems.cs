/*
 * Connects items that unlock looks with the pages that show those looks. Both panels find the look
 * through its unlocking item and then choose between a servant's page, a renewal and the wardrobe;
 * LookLinks holds the steps they share.
 */
namespace Vela.Client;

// Things that unlock looks lead to the look.

public partial class FastUseItemPanel
{
    partial void UnlockFashion(PackDataViewBaseItem item)
    {
        if (FashionData.GetSkinByUnlockItem(item.itemInfo!.strID) is not { } look)
            return;
        if (look.Type == (int)FashionType.FASHION_TYPE_SERVANT)
            LookLinks.ShowServant(look);
        else if (Role!.IsFashionUnlock(look.ID))
            LookLinks.AskToRenew(look, HideSelf);
        else
        {
            // The request goes out before the wardrobe opens. If the answer comes while the look
            // is on show there, OnLookChanged refreshes it.
            MessageHandler.OnLogicUnLockFashion(look.ID);
            LookLinks.Show(look);
        }
    }
}

public partial class ItemTipsPanel
{
    const string TryOn = "637", Renew = "642", ShowServant = "646";
    const int LevelTooLow = 101013;

    partial void ShowPreview(ItemInfo row)
    {
        if (FashionData.GetSkinByUnlockItem(row.strID) is not { } look || Role is not { } role)
            return;
        _preview.SetActive(true);
        // The order decides: servants have their own page whether unlocked or not, and renewal is
        // offered only while RoleInfoPanel exists. An unlocked look is otherwise tried on like a
        // locked one.
        var (text, click) = look.Type == (int)FashionType.FASHION_TYPE_SERVANT ? (ShowServant, () => Leave(() => LookLinks.ShowServant(look)))
            : UIManager.HasPanel<RoleInfoPanel>() && role.IsFashionUnlock(look.ID) ? (Renew, () => LookLinks.AskToRenew(look, HideSelf))
            : (TryOn, (Action)(() =>
            {
                // Checked at the click. A role of level 30 with an item for level 40 gets a
                // message, and the tips stay open.
                if (role.mLevel < row.iLimitLevel)
                    SystemText.ShowNoneSystemText(LevelTooLow, null);
                else
                    Leave(() => LookLinks.Show(look));
            }));
        Write("Txt_Preview", Local(text));
        var button = _preview.Get<Button>()!;
        // The button outlives one item, so without this a click would also run the actions of
        // items shown before.
        button.onClick.Clear();
        BindButton(button, click, ButtonAniType.shake);
    }

    void Leave(Action forWhat)
    {
        HideSelf();
        forWhat();
    }
}

/// <summary>Where a look is shown, and how it is kept for longer.</summary>
static class LookLinks
{
    const string AskAgain = "643", Fine = "573";
    const int ServantForms = 1; // the page of the panel

    public static void Show(FashionTpl look)
    {
        // FashionPanel.OnRefresh accepts the look only as a short, so the ID must be passed on
        // without widening.
        if (CRoleObject.IsThere("FashionPanel"))
            UIManager.CreatePanel<FashionPanel>(true, [(FashionType)look.Type, look.ID]);
    }

    public static void ShowServant(FashionTpl look)
    {
        if (ObjectManager.mRole?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_SERVANT, showTip: true) == true && CRoleObject.IsThere("ServantPanel"))
            UIManager.CreatePanel<ServantPanel>(true, [ServantForms, look.ID]);
    }

    /// <summary>
    /// Renewing sends the same request as a first unlock. The caller's panel is closed just before
    /// it.
    /// </summary>
    public static void AskToRenew(FashionTpl look, Action leave) => SystemPrompt.ShowMsgBox("", Local(AskAgain), PromptType.Style.CANCEL_OK, _ =>
    {
        leave();
        MessageHandler.OnLogicUnLockFashion(look.ID);
    }, sureText: Fine);
}
