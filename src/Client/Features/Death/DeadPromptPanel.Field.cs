/*
 * Offers the ways back in ordinary scenes: wait and return, pay with an item or gold, or call the
 * guild meanwhile. InitField binds the buttons once, and ShowPublicSceneDead sets the part up at
 * each opening. The choices end in Ask, which sends a request to the server. The pack callback and
 * the item icon last until ForgetItem, which runs at the next opening and on leaving.
 */
namespace Vela.Client;

public partial class DeadPromptPanel // the choices of ordinary scenes
{
    UICommonBind publicPart = null!;
    UIButton btnPublicHelp = null!, btnPublicBack = null!;
    UIText lblPublicCountDown = null!, lblPublicItemNum = null!;
    SceneObject publicItemPoint = null!;
    NormalItem? reviveNorItem;
    /// <summary>Whom the guild is told of.</summary>
    string killerName = "";

    static string ReviveItemId => GameConfigManager.GetStrVal("PublicReviveItem");

    void InitField(UICommonBind part)
    {
        publicPart = part;
        (btnPublicHelp, btnPublicBack) = (part.Get<UIButton>("Btn_help")!, part.Get<UIButton>("Btn_return")!);
        (lblPublicCountDown, lblPublicItemNum, publicItemPoint) = (part.Get<UIText>("Txt_time")!, part.Get<UIText>("ItemNum")!, part.Get<SceneObject>("Img_item")!);
        BindButton(btnPublicBack, static () => Ask(ReviveRule.NEARBY_REVIVE));
        BindButton(part.Get<UIButton>("Btn_promptly"), ReviveForItem);
        BindButton(part.Get<UIButton>("Btn_MRevive"), ReviveForMoney);
        BindButton(btnPublicHelp, CallGuild);
    }

    void ShowPublicSceneDead(string killer, int killerKind)
    {
        Show(publicPart, Blame(killer, killerKind, "225", "256"));
        var seconds = GameConfigManager.GetIntVal("PublicReviveTime");
        btnPublicBack.interactable = seconds <= 0; // then only the player decides when
        // When the count ends, the button is freed before the request goes out, so the player can
        // ask again if the role stays dead.
        if (seconds > 0)
            CountDown(lblPublicCountDown, seconds, "226", () =>
            {
                btnPublicBack.interactable = true;
                Ask(ReviveRule.NEARBY_REVIVE);
            });
        else
            StopCounting(lblPublicCountDown);
        // The guild is called only against another player, in a public scene or the night city.
        // For a monster or the role's own doing the button is hidden and killerName stays empty.
        var canHelp = killerKind == ByPlayer && killer != Role?.Name && (CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE || GameSceneManager.IsNightCity());
        (btnPublicHelp.interactable, killerName) = (true, canHelp ? killer : "");
        btnPublicHelp.sceneObject.SetActive(canHelp);
        publicPart.Write("Txt_cost", CostText);
        // Forget has already run in OnOpen, so a refresh of the open panel doesn't leave the
        // callback registered twice.
        Role?.AddPackDataUpdataCallBack(OnPackDataChange);
        RefreshItem();
        reviveNorItem = UIManager.CreateNormalItem(UtilsItem.GetItemInfo(ReviveItemId, 0), 0);
        reviveNorItem.Alive()?.transform.AttachTo(publicItemPoint.transform);
    }

    void OnPackDataChange(UpdataType updataType, string? obj_index, string? name)
    {
        if (updataType is UpdataType.ADD or UpdataType.REMOVE or UpdataType.CHANAGE)
            RefreshItem();
    }

    void RefreshItem() => lblPublicItemNum.text = UtilTools.BuildConsumeString(Role?.GetItemCountByItemId(ReviveItemId) ?? 0, 1);

    /// <summary>
    /// Runs for every kind of death, so there may be no item to give back.
    /// </summary>
    void ForgetItem()
    {
        Role?.RemovePackDataUpdataCallBack(OnPackDataChange);
        UIManager.RecycleNormalItem(reviveNorItem);
        reviveNorItem = null;
    }

    void ReviveForItem()
    {
        // Without a role the result is null, which counts as not enough; the countdown then goes
        // on.
        if (Role?.HaveEnoughItem(ReviveItemId, 1, jumpTo: true) != true)
            return;
        StopWaiting();
        Ask(ReviveRule.ITEM_LOCAL_REVIVE);
    }

    /// <summary>Bound gold goes first. Whoever can't pay hears of it.</summary>
    void ReviveForMoney()
    {
        if (Role?.HaveEnoughGold(specialCost) != true)
            return;
        StopWaiting();
        Ask(ReviveRule.GOLD_LOCAL_REVIVE);
    }

    /// <summary>The player has chosen. Should the server refuse, the way back to the camp is open.</summary>
    void StopWaiting()
    {
        // ReviveForMoney serves the activity part as well, so both labels are hidden and both
        // buttons freed, whichever part is shown.
        StopCounting(lblPublicCountDown);
        StopCounting(lblSpecialCountDown);
        btnPublicBack.interactable = btnSpecialBack.interactable = true;
    }
}
