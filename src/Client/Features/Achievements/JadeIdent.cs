/*
 * Shows the "Welfare" achievements as one tab per sub type, where a group opens once all groups
 * before it are finished. OnOpen builds the tabs, hooks the listeners and chooses the first
 * unfinished group; Choose then fills the list with JadeTarget rows. A row's button notes the
 * request in a static field and sends it. When the finished record arrives, the page ends that
 * request and shows the reward, while ShowChanged redraws list and locks. Badges come from the red
 * point node, which works them out itself.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>Achievements of "Welfare", in groups that open one after the other. A page, for the panel that has a place for it.</summary>
public sealed class JadeIdent : SubPanelLogic
{
    const string TabPool = "Prefab_JadeTabItem", Badge = "WelfarePanel_6_RedPoint";
    const int GroupClosed = 100017;

    SortedDictionary<int, List<AchieveItemTpl>> achieveDic = [];
    readonly Dictionary<int, UICommonBind> tabDic = [];
    List<Action> tabActions = [];
    WelfarePanelJadeRPNode? comRP;
    int selectSubType;

    public override void OnInit()
    {
        base.OnInit();
        achieveDic = AchievementRules.WelfareGroups();
    }

    /// <summary>
    /// A missing record counts as unfinished here, for order and count. States passes null on
    /// instead, which StatesOf takes as finished, so that such a row blocks no later group.
    /// </summary>
    static int StateOf(AchieveItemTpl row) => Role?.GetAchivementRecordItem(row.ID)?.state ?? 0;

    int[][] States() => AchievementRules.StatesOf(achieveDic.Values, static row => Role?.GetAchivementRecordItem(row.ID)?.state);

    public override void OnOpen(Args? args)
    {
        comRP = Instance.Get<RedPointControl>()?.GetRPNode(Badge) as WelfarePanelJadeRPNode;
        // OnLeave empties tabDic, so tabs are built once per stay and not again when the page is
        // opened twice.
        if (tabDic.Count == 0)
            MakeTabs();
        Listeners.Add(Role?.achivementRecordData, OnAchievementChange);
        Listeners.Add(comRP?.userDelegate, ShowBadges);
        Follow(ShowChanged, Role?.achivementRecordData);
        // Running the tab's action chooses its group. FirstOpen gives 0 when all is finished,
        // hence the check for an empty list first.
        if (tabActions.Count > 0)
            tabActions[AchievementRules.FirstOpen(States())]();
        ShowBadges(null);
    }

    void MakeTabs()
    {
        var tabs = new List<ToggleTab>();
        foreach (var subType in achieveDic.Keys)
        {
            if (AssetManager.Spawn(TabPool, Child("BaseTab")) is not { } tab)
                continue;
            tab.transform.AttachTo(Child("UIToggleGroup_Jade").transform);
            tab.SetActive(true);
            // The place is fixed per tab for the closure below; MayChoose later compares it with
            // the groups in the order of their sub types.
            var (names, place) = (tabDic[subType] = tab.Get<UICommonBind>()!, tabs.Count);
            names.Write("Text", GetString(subType, StringType.AchieveSubTypeName));
            tabs.Add(new()
            {
                btnTab = tab.Get<Button>(), m_ActiveObj = names.Get<SceneObject>("SelectPart"),
                m_ToggleEnableAction = () => MayChoose(place), m_ToggleAction = () => Choose(subType),
            });
        }
        tabActions = BindTab([.. tabs]);
        ShowLocks();
    }

    bool MayChoose(int place)
    {
        // With states [2, 2], [2, 1], [0], place 1 is open because group 0 is finished; place 2 is
        // closed because a reward in group 1 still waits.
        if (AchievementRules.IsOpen(States(), place))
            return true;
        SystemText.ShowNoneSystemText(GroupClosed, null);
        return false;
    }

    void ShowLocks()
    {
        var (states, place) = (States(), 0);
        foreach (var tab in tabDic.Values)
            tab.Show("Lock", !AchievementRules.IsOpen(states, place++));
    }

    void ShowBadges(Args? args)
    {
        // Without the node, or without an entry for the sub type, the badge is hidden.
        foreach (var (subType, tab) in tabDic)
            tab.Show("RedPoint", comRP?.pointDic.GetValueOrDefault(subType) == true);
    }

    void Choose(int subType)
    {
        selectSubType = subType;
        ShowGroup();
        BindRawImage(Child<RawImage>("RawImage"), $"JadeIdent{subType}");
    }

    void ShowGroup()
    {
        var rows = InOrder(achieveDic.GetValueOrDefault(selectSubType) ?? []);
        Write("Progress", $"[{rows.Count(static row => StateOf(row) == (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED)}/{rows.Count}]");
        Child<LoopList>("UIScroll").Show(rows, static (JadeTarget row, AchieveItemTpl achievement) => row.Open([achievement]), of: selectSubType);
    }

    /// <summary>
    /// States 0, 1 and 2 rank 1, 0 and 2, so waiting rewards lead. Within a rank, full progress
    /// comes first, and the ID settles ties.
    /// </summary>
    static List<AchieveItemTpl> InOrder(List<AchieveItemTpl> group) =>
    [
        .. group.OrderBy(static row => AchievementRules.Rank(StateOf(row)))
            .ThenByDescending(static row => Role?.GetAchivementRecordItem(row.ID) is { } record && record.process == record.totalProcess).ThenBy(static row => row.ID),
    ];

    void ShowChanged()
    {
        ShowGroup();
        ShowLocks();
    }

    void OnAchievementChange(RecordMode mode, int id, AchivementRecordItem? record)
    {
        // TakeAsked stands before the table lookups because it ends the request; a reward missing
        // from the tables then shows no panel but leaves nothing pending.
        if (record is not null && JadeTarget.TakeAsked(record) && AchieveItemData.GetTpl(record.uid) is { } row && AchieveAwardData.GetTpl(row.RewardID) is { } reward)
            RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToList(reward.PackageID, 1, 1, 1, 1));
    }

    protected override void OnLeave()
    {
        // The tabs were spawned by MakeTabs and go back here, before the dictionary that holds
        // them is cleared.
        foreach (var tab in tabDic.Values)
            AssetManager.Despawn(tab.sceneObject);
        tabDic.Clear();
        tabActions = [];
    }
}

/// <summary>An achievement of a group. Opened with its row.</summary>
public sealed class JadeTarget : SubPanelLogic
{
    /// <summary>
    /// Static, since the row begins the request while the page ends it through TakeAsked, without
    /// knowing the row.
    /// </summary>
    static OneRequest _take;

    readonly RewardCells _cells = new();

    /// <summary>The reward that the player asked for has been given; true once.</summary>
    internal static bool TakeAsked(AchivementRecordItem record) =>
        record.state == (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED && _take.End(record.uid);

    public override void OnOpen(Args? args)
    {
        if (args is not [AchieveItemTpl row])
            return;
        var record = Role?.GetAchivementRecordItem(row.ID);
        // Without a record the row reads 0 of 1 in red and shows NoAwardBtn.
        var (done, all, state) = (record?.process ?? 0, record?.totalProcess ?? 1, record?.state ?? 0);
        var progress = $"({UtilTools.ConvertNumber(done)}/{UtilTools.ConvertNumber(all)})";
        Write("Target", GetString(row.ID.ToString(), StringType.AchieveDec, [done < all ? LabelTool.RedString(progress) : LabelTool.GreenString(progress)]));
        Show("NoAwardBtn", state == 0);
        Show("awardBtn", state == 1);
        Show("Image", state == 2);
        BindButton(Child<Button>("awardBtn"), () =>
        {
            // Nothing is sent when the request can't begin.
            if (_take.Begin(row.ID))
                MessageHandler.GetAchievementAward(row.ID);
        }, rest: 1);
        _cells.Clear();
        if (AchieveAwardData.GetTpl(row.RewardID) is { } reward)
            foreach (var piece in UtilsItem.ConvertToList(reward.PackageID, 1, 1, 1, 1))
                _cells.Add(piece, Child("Content").transform, named: false);
    }

    protected override void OnLeave() => _cells.Clear();
}
