/*
 * Shows the items of the next sale and leads to the panels around it. OnOpen draws what the role
 * holds already, then asks the server for the items and for the role's own prizes; RefreshItems
 * and ShowWon can be called from outside to draw them again. A repeating timer keeps the sale
 * button in step with curBorderState. The reward takes two steps: its button sends a query, and
 * ShowReward opens the panel once MyRank tells the answer.
 */
namespace Vela.Client;

/// <summary>What the frontier sends next, and when it is sold; from here one gets to what one has won, to the rules, and to the reward for one's place.</summary>
public sealed class AuctionDropPanel : PanelLogic
{
    const string Ranking = "player_fight_power_rank_list", Clock = "AuctionDropClock";

    /// <summary>Others ask for the role's place, too.</summary>
    OneRequest _place;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("CloseBtn"), HideSelf);
        BindButton(ChildAt<Button>("BtnWon"), static () => UIManager.CreatePanel<AuctionAwardPanel>());
        BindButton(ChildAt<Button>("BtnRules"), static () => UIManager.CreatePanel<BorderHelpPanel>());
        BindButton(ChildAt<Button>("BtnPlace"), () =>
        {
            // Begin notes that this panel has asked. End in ShowReward uses that to tell its own
            // answer from those that others have asked for.
            if (_place.Begin())
                RankManager.QueryMyRankProp(Ranking);
        });
        BindButton(ChildAt<Button>("BtnSale"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<BorderAuctionPanel>();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnLeave must take the same method off again, or each opening would add one more call.
        RankManager.MyRank.Add(ShowReward);
        RefreshItems();
        ShowWon();
        ShowTime();
        // The state is read again at each tick, so the sale button comes and goes while the panel
        // is open.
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
        ChildAt("BaseTip").SetActive(items.Count == 0);
        // The rows get the numbers from 0 to Count - 1, and FillRow uses them as keys. The
        // dictionary must therefore be numbered from 0 without gaps; a row whose key is missing
        // isn't filled.
        ChildAt<LoopList>("BGRoot/Left/Scroll View").Show([.. Enumerable.Range(0, items.Count)], FillRow);
    }

    void FillRow(UICommonBind names, int index)
    {
        if (Role?.curAuctionDic.GetValueOrDefault(index) is not { } item)
            return;
        var row = names.sceneObject;
        TreasureCell.Show(row.FindChild("ItemPoint")!, item.packItem);
        row.FindChild<Text>("textName")!.text = UtilsItem.GetColorName(item.packItem.itemInfo);
        row.FindChild<Text>("Worth")!.text = item.maxPrice.ToString();
        BindButton(row.FindChild<Button>("Btn"), () => Instance.Get<ShowTip>()!.ShowItemDetailTip(item.packItem), ButtonAniType.none);
    }

    internal void ShowWon()
    {
        var won = Role?.curAuctionAwardItems.Count ?? 0;
        ChildAt<Button>("BtnWon").ShowReady(won > 0);
        WriteAt("BtnWon/Text", Local("AuctionDropPanel_Won", won));
    }

    void ShowTime()
    {
        var isOn = Role?.curBorderState == MessageDefine.EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_AUCTION;
        ChildAt("BtnSale").SetActive(isOn);
        WriteAt("Time", isOn ? Local("AuctionDropPanel_Now") : "");
    }

    void ShowReward((int Rank, int Total) place)
    {
        if (_place.End())
            UIManager.CreatePanel<BorderAwardPanel>(true, [place.Rank]);
    }
}
