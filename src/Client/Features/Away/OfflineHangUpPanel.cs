/*
 * Shows one hunt on two pages: what was won, and who was beaten. OnOpen takes the report from the
 * first argument, empties what an earlier one left and calls the first tab's action. A tab's
 * action fills its page at the first visit and then sets initReward or initFight, so going back
 * and forth adds nothing twice. Rows copied for beaten foes are kept in fightTipList, which lets
 * Clear destroy them before the next report and on leaving.
 */
namespace Vela.Client;

/// <summary>The hunt of a role that nobody played: what it brought home, and whom it has beaten. Opened with an <see cref="OfflineInfo"/>.</summary>
public sealed class OfflineHangUpPanel : PanelLogic
{
    public sealed class OfflineInfo
    {
        public OfflineReward reward = new();
        /// <summary>Whom it has beaten, and who has beaten it.</summary>
        public List<FightUnit> killedInfos = [], killInfos = [];
    }

    public sealed class OfflineReward
    {
        public long exp;
        /// <summary>Copper, for what found no room.</summary>
        public int money;
        public List<offItemInfo> rewardItems = [];
    }

    public sealed class FightUnit
    {
        public string name = "";
        public int count;
        public List<offItemInfo> items = [];
    }

    public sealed class offItemInfo : IComparable<offItemInfo>
    {
        public string id = "";
        public bool bEquip;
        public int count;
        /// <summary>Of gear.</summary>
        public int color;

        /// <summary>
        /// Gear gives its colour here and other things their number: gear of colour 4 gives 4,
        /// though its count is 1.
        /// </summary>
        public int Count => bEquip ? color : count;

        /// <summary>The rarest first, and gear before other things.</summary>
        public int CompareTo(offItemInfo? other) => other is null ? -1 : color != other.color ? other.color.CompareTo(color) : other.bEquip.CompareTo(bEquip);
    }

    /// <summary>Something that shows in the news of fights.</summary>
    public sealed class FightTipObjectData
    {
        public SceneObject? item;
        public string id = "";
        public int count;
    }

    const string Rewards = "Tab/RewardsTab/", News = "Tab/BattleNewsTab/", Foes = News + "KilledScrollView/Viewport/";

    readonly RewardCells mAwardItems = new();
    readonly List<offItemInfo> rewardList = [];
    readonly List<FightTipObjectData> fightTipList = [];
    List<Action> _tabs = [];
    OfflineInfo? m_info;
    bool initReward, initFight;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(ChildAt<Button>("ClosedBtn"), HideSelf);
        BindButton(ChildAt<Button>("Bottom/ComfireBtn"), HideSelf);
        // The actions are kept so that OnOpen can choose the first tab without a press.
        _tabs = InitTabDic();
    }

    /// <summary>What chooses each of the two.</summary>
    List<Action> InitTabDic() => BindTab(
    [
        new() { btnTab = ChildAt<Button>(Rewards + "RewardBtn"), m_ActiveObj = ChildAt(Rewards + "RewardBtn/Select"), m_TabPanel = ChildAt(Rewards + "Content"), m_ToggleAction = ShowRewardView },
        new() { btnTab = ChildAt<Button>(News + "BattleNewsBtn"), m_ActiveObj = ChildAt(News + "BattleNewsBtn/Select"), m_TabPanel = ChildAt(News + "KilledScrollView"), m_ToggleAction = ShowBattleInfoView },
    ]);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Null or an empty list leaves the pages as they are.
        if (showParams is not [var report, ..])
            return;
        // Has to run before the next step, since it also sets m_info to null.
        Clear();
        // Something other than an OfflineInfo becomes null, and then neither page is filled.
        m_info = report as OfflineInfo;
        _tabs[0]();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    /// <summary>Each page is filled when it first shows.</summary>
    void ShowRewardView()
    {
        if (m_info is not { reward: var reward })
            return;
        ChildAt("BG/Nothing").SetActive(reward.rewardItems.Count == 0); // the other page hides it
        // What stands above is set at each visit; the filling below is done once for each report.
        if (initReward)
            return;
        initReward = true;
        WriteAt(Rewards + "Content/ExpNum", UtilTools.ConvertNumber(reward.exp));
        WriteAt(Rewards + "Content/MoneyNum", UtilTools.ConvertNumber(reward.money));
        // A copy is sorted, because the report belongs to the role and keeps its own order.
        rewardList.AddRange(reward.rewardItems);
        // Colour 4 comes before colour 2, and at equal colour gear comes first. Things equal in
        // both may land in either order.
        rewardList.Sort();
        ShowRewardItem();
    }

    void ShowRewardItem()
    {
        // A thing whose id and colour give no item info is left out.
        foreach (var thing in rewardList)
            if (UtilsItem.GetItemInfo(thing.id, thing.color) is { } info)
                mAwardItems.Add(new() { itemInfo = info, stackNumber = thing.count }, ChildAt(Rewards + "Content/ItemScrollView/Viewport/Content").transform, named: false);
    }

    void ShowBattleInfoView()
    {
        ChildAt("BG/Nothing").SetActive(false);
        if (initFight || m_info is null)
            return;
        initFight = true;
        foreach (var foe in m_info.killedInfos)
            CreateFightInfoObj(foe);
    }

    void CreateFightInfoObj(FightUnit foe)
    {
        var row = EngineObject.Copy(ChildAt(Foes + "KilledItem"), ChildAt(Foes + "Content").transform);
        // Switches on the copy; the template it was made from stays as it is.
        row.SetActive(true);
        row.FindChild<Text>("KillerName")!.text = foe.name;
        row.FindChild<Text>("KilledCount")!.text = foe.count.ToString();
        // The row is remembered here so that DestoryTipObject can find it again.
        fightTipList.Add(new() { item = row, id = foe.name, count = foe.count });
    }

    void DestoryTipObject()
    {
        foreach (var shown in fightTipList)
            EngineObject.Destroy(shown.item);
        // Emptied with the rows, so that a second Clear doesn't destroy them again.
        fightTipList.Clear();
    }

    void Clear()
    {
        (m_info, initReward, initFight) = (null, false, false);
        rewardList.Clear();
        mAwardItems.Clear();
        DestoryTipObject();
    }

    protected override void OnLeave() => Clear();
}
