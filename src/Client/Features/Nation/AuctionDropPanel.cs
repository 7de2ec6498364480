using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What the frontier sends next, and when it is sold; from here one gets to what one has won, to the rules, and to the reward for one's place.</summary>
public sealed class AuctionDropPanel : PanelLogic
{
    const string Ranking = "player_fight_power_rank_list", Clock = "AuctionDropClock";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(sceneObject.FindChild<Button>("CloseBtn"), HideSelf);
        BindButton(sceneObject.FindChild<Button>("BtnWon"), static () => UIManager.CreatePanel<AuctionAwardPanel>());
        BindButton(sceneObject.FindChild<Button>("BtnRules"), static () => UIManager.CreatePanel<BorderHelpPanel>());
        BindButton(sceneObject.FindChild<Button>("BtnPlace"), static () => RankManager.QueryMyRankProp(Ranking));
        BindButton(sceneObject.FindChild<Button>("BtnSale"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<BorderAuctionPanel>();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        RankManager.MyRank.Add(ShowReward);
        RefreshItems();
        ShowWon();
        ShowTime();
        TimerManager.AddTimerRepeat(Clock, 1, _ => ShowTime());
        MessageHandler.OnLogicQuestAuctionItems();
        MessageHandler.OnLogicQuestSelfAuction();
    }

    protected override void OnLeave()
    {
        RankManager.MyRank.Remove(ShowReward);
        TimerManager.Destroy(Clock);
    }

    public void RefreshItems()
    {
        var items = Role?.curAuctionDic ?? [];
        sceneObject.FindChild("BaseTip")!.SetActive(items.Count == 0);
        ShowRows(sceneObject.FindChild<LoopList>("BGRoot/Left/Scroll View"), sceneObject.FindChild("BGRoot/Left/BaseItem"), items.Count, FillRow);
    }

    void FillRow(SceneObject row, int index)
    {
        if (Role?.curAuctionDic.GetValueOrDefault(index) is not { } item)
            return;
        TreasureCell.Show(row.FindChild("ItemPoint")!, item.packItem);
        row.FindChild<Text>("textName")!.text = UtilsItem.GetColorName(item.packItem.itemInfo);
        row.FindChild<Text>("Worth")!.text = item.maxPrice.ToString();
        BindButton(row.FindChild<Button>("Btn"), () => Instance.Get<ShowTip>()!.ShowItemDetailTip(item.packItem), ButtonAniType.none);
    }

    internal void ShowWon()
    {
        var won = Role?.curAuctionAwardItems.Count ?? 0;
        sceneObject.FindChild<Button>("BtnWon")!.ShowReady(won > 0);
        sceneObject.FindChild<Text>("BtnWon/Text")!.text = Local("AuctionDropPanel_Won", won);
    }

    void ShowTime()
    {
        var isOn = Role?.curBorderState == MessageDefine.EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_AUCTION;
        sceneObject.FindChild("BtnSale")!.SetActive(isOn);
        sceneObject.FindChild<Text>("Time")!.text = isOn ? Local("AuctionDropPanel_Now") : "";
    }

    static void ShowReward((int Rank, int Total) place) => UIManager.CreatePanel<BorderAwardPanel>(true, [place.Rank]);
}
