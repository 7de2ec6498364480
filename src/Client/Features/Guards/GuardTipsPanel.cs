/*
 * Shows a guard's card, and beside it the worn one if that was passed along. OnOpen chooses by the
 * shape of its arguments: a piece of the role's own gets ShowCommon and then ShowOwn, a mere
 * description only ShowCommon. That order matters, because ShowCommon blanks the time and hides
 * the buttons, and ShowOwn then fills in what this piece needs. Item cells come from UIManager,
 * are collected in _cells and go back to it in OnLeave.
 */
namespace Vela.Client;

/// <summary>
/// What a guard is, what time it has left, and what the player can do with it. It opens with true and a piece of the role's own, and
/// perhaps the worn one to compare it with; or with false and the mere description.
/// </summary>
public sealed class GuardTipsPanel : PanelLogic
{
    /// <summary>
    /// The cells of both cards, borrowed until the panel closes.
    /// </summary>
    readonly List<NormalItem> _cells = [];
    UICommonBind _select = null!, _worn = null!;

    /// <summary>The whole days of the time that a guard has left, and the hours beyond them.</summary>
    /// <param name="seconds">That time.</param>
    public static int GetRemainningDay(long seconds) => TimeSpan.FromSeconds(seconds).Days;
    /// <inheritdoc cref="GetRemainningDay"/>
    public static int GetRemainningHour(long seconds) => TimeSpan.FromSeconds(seconds).Hours;

    public override void OnInit()
    {
        base.OnInit();
        (_select, _worn) = (Child<UICommonBind>("SelectView"), Child<UICommonBind>("EquipView"));
        BindButton(Child<Button>("Button"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // A former open may have left the comparison visible; only ShowWorn brings it back.
        _worn.sceneObject.SetActive(false);
        switch (showParams)
        {
            case [true, PackDataViewBaseItem { itemInfo: { } info } guard, ..]:
                ShowCommon(_select, info);
                ShowOwn(guard);
                // The pattern demands an itemInfo, which ShowWorn relies on when it uses it
                // without a test.
                if (showParams is [_, _, PackDataViewBaseItem { itemInfo: not null } worn])
                    ShowWorn(worn);
                break;
            case [false, ItemInfo info, ..]:
                ShowCommon(_select, info);
                break;
        }
    }

    protected override void OnLeave()
    {
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        _cells.Clear();
    }

    /// <summary>What is the same for all of its kind.</summary>
    void ShowCommon(UICommonBind view, ItemInfo info)
    {
        var (role, pack) = (Role, GuardShow.PackOf(info.strID));
        if (UIManager.CreateNormalItem(info, 0) is { } cell)
        {
            cell.transform.AttachTo(view.Get<SceneObject>("ItemPoint")!.transform);
            _cells.Add(cell);
        }
        view.Write("Tex_EquipName", UtilsItem.GetColorName(info));
        view.Write("Tex_EquipGradeValue", UtilsProp.GetBattleAbility(pack, 1).ToString());
        // Without a role the comparison with null is false, so the limit turns red. With a limit
        // of 50, level 49 is red and level 50 green.
        view.Write("Tex_ApparelLevelValue", Judged(info.iLimitLevel.ToString(), role?.mLevel >= info.iLimitLevel));
        view.Write("Tex_LimitTime", "");
        view.Write("Tex_BaseProp", string.Concat((pack?.GetPropsListWithoutZero() ?? []).Select(static property => $"{Local(property.Key)} : {UtilsProp.GetPorpValueStr(property.Key, property.Value)}\n")));
        view.Write("Tex_Job", info.iClasslimit == ItemInfo.AnyClass ? Judged(Local("AnyJob"), true) : Judged(UtilsProp.GetJobName(info.iClasslimit, 0), role?.job == info.iClasslimit));
        // A text for this very item goes before the general one for its type.
        view.Write("Tex_EquipTypeValue", GetStringIfAny(info.strID, StringType.ItemType) ?? GetString(info.iItemType, StringType.ItemType));
        view.Write("Tex_EquipDesc", GetString(info.strID, StringType.ItemDec));
        // Clears away the buttons of an earlier open. The lookup is optional, so a card may lack
        // some of them.
        foreach (var name in (ReadOnlySpan<string>)["equiped", "Btn_GetOff", "Btn_PutOn", "Btn_Discard", "Btn_Renew"])
            view.Get<SceneObject>(name, optional: true).Alive()?.SetActive(false);
    }

    static string Judged(string text, bool isFine) => isFine ? LabelTool.GreenString(text) : LabelTool.RedString(text);

    /// <summary>
    /// Time is judged before place: an overdue guard can be discarded or renewed even if it is in
    /// the guard box. One with time left can be taken off there, or discarded or put on from the
    /// bag.
    /// </summary>
    void ShowOwn(PackDataViewBaseItem guard)
    {
        // Only the largest unit is told: 90000 seconds read as 1 day without the hour beyond it,
        // and 30 seconds as 1 minute.
        _select.Write("Tex_LimitTime", GuardShow.TimeLeftText(guard.endTime));
        if (UtilTools.GetRemainingTime(guard.endTime) < 1)
        {
            Offer("Btn_Discard", () => MessageHandler.DiscardGuard(guard));
            Offer("Btn_Renew", () => UIManager.CreatePanel<GuardChoosePanel>(true, [GuardChoosePanel.ChooseType.Renew, guard]));
        }
        else if (UtilsItem.InGuardBox(guard))
        {
            _select.Show("equiped", true);
            Offer("Btn_GetOff", () => MessageHandler.GetOffGuard(guard));
        }
        else
        {
            Offer("Btn_Discard", () => MessageHandler.DiscardGuard(guard));
            Offer("Btn_PutOn", () => MessageHandler.PutOnGuard(guard));
        }
    }

    /// <summary>
    /// The panel hides before the action runs, as an action may open another panel or a question.
    /// </summary>
    void Offer(string button, Action action)
    {
        _select.Show(button, true);
        BindButton(_select.Get<SceneObject>(button)!.Get<Button>(), () =>
        {
            HideSelf();
            action();
        });
    }

    void ShowWorn(PackDataViewBaseItem guard)
    {
        _worn.sceneObject.SetActive(true);
        ShowCommon(_worn, guard.itemInfo!);
        // The properties that ShowCommon has just written are blanked again, so this must follow
        // it.
        _worn.Write("Tex_BaseProp", "");
        // For an overdue guard the time stays blank, as ShowCommon left it.
        if (UtilTools.GetRemainingTime(guard.endTime) >= 1)
            _worn.Write("Tex_LimitTime", GuardShow.TimeLeftText(guard.endTime));
    }
}
