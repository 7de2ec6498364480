/*
 * Runs the boss panel with its tabs, floors, list and details. A toggle leads through OnTab to
 * OpenFloor, which lists the floor's bosses, picks one and draws. dicInfo holds one WildBossInfo
 * for each npc, and the choices in _bosses share these objects, so a message from the server
 * changes them in place and redraws. What differs between the kinds of boss lies in their BossTab;
 * Info has none, and Tab is null there. lastSelType names the tab drawn and must be None before
 * opening, or OnTab would skip the drawing.
 */
namespace Vela.Client;

/// <summary>
/// All bosses: where they are, what they bring, when they are back, and the way to them. Each kind has a tab; the last one tells who found what. Opened with
/// a <see cref="ChallengeType"/>, or as it was left.
/// </summary>
public sealed partial class ChallengePanel : PanelLogic
{
    /// <summary>
    /// OnRefresh turns a number into one of these, so the order matters to whoever opens the panel
    /// with a number: 1 is WildBoss, 6 is PoolBoss. Add new ones at the end.
    /// </summary>
    public enum ChallengeType { None, WildBoss, VipBoss, PersonBoss, AbyssBoss, Info, PoolBoss }

    const string Clock = "ChallengePanelClock";

    static readonly (ChallengeType Type, string Toggle)[] Tabs =
    [
        (ChallengeType.WildBoss, "UITog_Name1"), (ChallengeType.VipBoss, "UITog_Name2"), (ChallengeType.PersonBoss, "UITog_Name3"), (ChallengeType.AbyssBoss, "UITog_Name5"),
        (ChallengeType.PoolBoss, "UITog_Name6"), (ChallengeType.Info, "UITog_Name4"),
    ];

    /// <summary>The tab to open, also the next time.</summary>
    static ChallengeType openType = ChallengeType.WildBoss;

    readonly Dictionary<ChallengeType, BossTab> _bossTabs = new()
    {
        [ChallengeType.WildBoss] = new WildBossTab(), [ChallengeType.VipBoss] = new VipBossTab(), [ChallengeType.PersonBoss] = new PersonBossTab(), [ChallengeType.AbyssBoss] = new AbyssBossTab(),
        [ChallengeType.PoolBoss] = new PoolBossTab(),
    };

    /// <summary>What the server told of each boss.</summary>
    readonly Dictionary<int, WildBossInfo> dicInfo = [];
    ChallengeType lastSelType;
    IReadOnlyList<BossChoice> _bosses = [];
    int _floor, _chosen;

    BossTab? Tab => _bossTabs.GetValueOrDefault(lastSelType);
    BossChoice? Chosen => _bosses.ElementAtOrDefault(_chosen);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("Btn_Go"), Go, rest: 1);
        BindButton(Child<Button>("Btn_attribute"), OpenBossProp);
        BindButton(Child<Button>("Btn_killer"), OnClickName, ButtonAniType.none);
        BindButton(Child<Button>("Btn_close"), () => Show("BossPropView", false));
        BindButton(Child<Button>("Btn_Explain"), () => UIManager.CreatePanel<CommonExplanation>(true, [Tab?.Tip ?? ""]));
        foreach (var (type, toggle) in Tabs)
            BindToggle(Child<UIToggle>(toggle), on => OnTab(on, type));
    }

    public override void OnRefresh(Args? showParams)
    {
        // Convert takes the enum as well as a number. Without an argument openType stays, so the
        // last tab comes back.
        if (showParams is [{ } type])
            openType = (ChallengeType)Convert.ToInt32(type);
        Turn(openType);
        MessageHandler.OnLogicQuerySceneBossInfo();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.SceneBossInfoCallBack, OnBosses);
        Listeners.Add(role.CrossBossInfoCallBack, OnPoolBosses);
        Listeners.Add(role.BossStateChangeCallBack, OnBossChanged);
        Listeners.Add(role.BossDropInfoCallback, OnDrops);
        // A change in any of these redraws the details alone; the list and the figure stay.
        Follow(DrawDetails, role.BagChanges, role.dropLimitRecordData, role.singleCoppyChallengeRecordData, role.beastSoulCollectRecData, role.ChangesOf("AbyssEntryNum"));
        TimerManager.AddTimerRepeat(Clock, 1, _ => ShowTimes()); // one for the whole list
        lastSelType = ChallengeType.None;
        Show("BossPropView", false);
        OnRefresh(showParams);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(Clock);
        BossFigure.Clear(Child<UISceneBox>("MidView"));
        lastSelType = ChallengeType.None;
    }

    // Tabs and floors

    void Turn(ChallengeType type)
    {
        var toggle = Child<UIToggle>(Array.Find(Tabs, tab => tab.Type == type).Toggle ?? Tabs[0].Toggle);
        // A toggle that is on already wouldn't report a change, so OnTab is called by hand.
        if (toggle.isOn)
            OnTab(true, type);
        else
            toggle.Set(true);
    }

    void OnTab(bool on, ChallengeType type)
    {
        if (!on || type == lastSelType)
            return;
        if (_bossTabs.GetValueOrDefault(type) is { } tab && Role?.CheckFuncActivity(tab.Function, showTip: true) == false)
        {
            // A closed kind gives way to the tab shown before, or at first to WildBoss if that is
            // open. Info has no BossTab and so no check, which keeps Turn and OnTab from calling
            // each other for ever.
            Turn(lastSelType != ChallengeType.None ? lastSelType : IsOpen(ChallengeType.WildBoss) ? ChallengeType.WildBoss : ChallengeType.Info);
            return;
        }
        lastSelType = type;
        openType = type;
        Show("UINotice", type == ChallengeType.Info);
        Show("UIBosses", type != ChallengeType.Info);
        if (Tab is null)
        {
            MessageHandler.OnLogicQueryDropBroad();
            return;
        }
        Show("Btn_Explain", Tab.Tip.Length > 0);
        OpenFloor(0);
    }

    /// <summary>
    /// The type must have a BossTab, or the lookup throws. Without a role the answer is no.
    /// </summary>
    bool IsOpen(ChallengeType type) => Role?.CheckFuncActivity(_bossTabs[type].Function, showTip: false) == true;

    /// <summary>
    /// Each step needs the one before: the list is made from _floor, the choice from the list and
    /// the drawing from both. Call it only on a tab with bosses, as Tab is used without a check.
    /// </summary>
    void OpenFloor(int floor)
    {
        _floor = floor;
        ShowFloors();
        ListBosses();
        _chosen = Tab!.ChooseFirst(_bosses, Role?.mLevel ?? 0);
        Tab.Warn();
        Draw();
        // OnPoolBosses gets the answer. An empty floor has no scene to ask for, so nothing is
        // sent.
        if (lastSelType == ChallengeType.PoolBoss && _bosses is [var any, ..])
            MessageHandler.OnLogicQueryPoolBoss(any.Info.sceneID);
    }

    /// <summary>One floor alone needs no choice.</summary>
    void ShowFloors() => Child<LoopList>("Floors").Show((Tab?.Floors is { Count: > 1 } floors ? floors : []).Index().ToArray(), (row, floor) =>
    {
        row.Write("Name", floor.Item);
        row.Show("On", floor.Index == _floor);
        BindButton(row.Get<Button>("Button"), () => OpenFloor(floor.Index), ButtonAniType.none);
    }, of: lastSelType);

    // The list

    WildBossInfo InfoOf(int npc)
    {
        // Makes the entry on first need and then returns the same object, so the list and the
        // messages may come in either order.
        if (!dicInfo.TryGetValue(npc, out var info))
            dicInfo[npc] = info = new() { npcID = npc };
        return info;
    }

    void ListBosses() => _bosses = Tab?.List(_floor, boss =>
    {
        // Scene and award come from the tab, time and killer from the server; the pairs are
        // written apart so that listing again loses neither.
        var info = InfoOf(boss.BossID);
        (info.sceneID, info.awardId) = (boss.SceneID, boss.AwardID);
        return info;
    }) ?? [];

    void Draw()
    {
        ShowList();
        ShowChosen();
    }

    /// <summary>
    /// The values must fit the row's OnOpen: VipBossItem draws nothing unless it gets three. Info
    /// and None have no case.
    /// </summary>
    void ShowList()
    {
        switch (lastSelType)
        {
            case ChallengeType.WildBoss:
                ShowBosses<WildBossItem, WildBossInfo>(static (boss, _) => [boss.Info]);
                break;
            case ChallengeType.PoolBoss:
                ShowBosses<PoolBossItem, WildBossInfo>(static (boss, _) => [boss.Info]);
                break;
            case ChallengeType.VipBoss:
                ShowBosses<VipBossItem, WildBossInfo>(OnItsFloor);
                break;
            case ChallengeType.AbyssBoss:
                ShowBosses<AbyssBossItem, WildBossInfo>(OnItsFloor);
                break;
            case ChallengeType.PersonBoss:
                ShowBosses<PersonBossItem, int>(static (boss, index) => [boss.Row, index]);
                break;
        }
    }

    Args OnItsFloor(BossChoice boss, int index) => [boss.Info, EnterBossSceneConfigData.GetTpl(boss.Info.sceneID)?.Mode == EnterBossSceneConfigTpl.Peace, Tab!.FloorIndex(_floor)];

    void ShowBosses<TRow, TKey>(Func<BossChoice, int, Args> describe) where TRow : BossRow<TKey>, new() =>
        Child<LoopList>("UIScroll").Show([.. _bosses.Index()], (TRow row, (int Index, BossChoice Boss) entry) =>
        {
            var (index, boss) = entry;
            row.SetTogCallback(_ =>
            {
                _chosen = index;
                Draw();
            });
            row.Open(describe(boss, index));
            row.SetChosen(index == _chosen);
        }, of: (lastSelType, _floor), from: _chosen);

    void ShowTimes()
    {
        // With no boss away nothing counts down, and the second passes without drawing.
        if (Tab is not null && _bosses.Any(static boss => boss.Info.remainSecond > 0))
            ShowList();
    }

    // The chosen one

    void ShowChosen()
    {
        // The figure is set here and not in DrawDetails, so messages and bag changes don't build
        // it again.
        if (Chosen is { } boss)
            BossFigure.ShowDressed(Child<UISceneBox>("MidView"), boss.Info.npcID);
        else
            BossFigure.Clear(Child<UISceneBox>("MidView"));
        DrawDetails();
    }

    void DrawDetails()
    {
        Show("Details", Chosen is not null);
        if (Tab is not { } tab || Chosen is not { } boss)
            return;
        Write("Txt_BossName", GetString(boss.Info.npcID, StringType.NpcName));
        Write("Txt_scene", GetString(boss.Info.sceneID, StringType.SceneName));
        var isPlace = BeastSoulCollectData.IsInTplByNpcId(boss.Info.npcID);
        Show("KillerPart", !isPlace);
        Write("KillName", boss.Info.killer.Length > 0 ? boss.Info.killer : Local("44"));
        Write("Txt_dec", isPlace ? GetString(boss.Info.npcID, StringType.CrossNpcDesc) : "");
        Child<ItemRow>("RewardsParent").Show(boss.Info.awardId);
        // The pattern always matches and only names the text; hasSome alone decides between plain
        // and red.
        Write("Tex_timeNum", tab.Chances(boss, out var hasSome) is var chances && hasSome ? chances : LabelTool.RedString(chances));
        Write("Txt_vip", tab.Entry(boss));
        var cost = tab.Cost(boss);
        Show("UseItem", cost.Length > 0);
        UIManager.ViewOn<CostList>(Child("CostRoot")).Show(cost);
        Show("Btn_attribute", NpcAttributePackData.GetTpl(NpcData.GetTpl(boss.Info.npcID)?.NpcBasePackage ?? 0) is not null);
    }

    void Go()
    {
        if (Tab is not { } tab || Chosen is not { } boss || Role is not { } role)
            return;
        if (!role.CheckFuncActivity(tab.Function, showTip: false))
            SystemText.ShowNoneSystemText(150005, null);
        else
            tab.Go(role, boss, HideSelf);
    }

    /// <summary>Who has beaten it last.</summary>
    void OnClickName()
    {
        if (Chosen is { Info.killer: { Length: > 0 } killer })
            ThirdRolePanel.Show(killer);
    }

    void OpenBossProp()
    {
        if (Chosen is not { } boss || NpcAttributePackData.GetTpl(NpcData.GetTpl(boss.Info.npcID)?.NpcBasePackage ?? 0) is not { } pack)
            return;
        Show("BossPropView", true);
        Child<LoopList>("PropScroll").Show([.. UtilsProp.TranlateBasePack(pack)], static (BossPropInfoItem row, KeyValuePair<string, long> power) => row.Open([power.Key, power.Value]), of: boss);
    }

    // What the server tells

    void OnBosses(Args? args)
    {
        if (args is not [Dictionary<int, WildBossInfo> told])
            return;
        // Bosses left out are reset before the named ones are written. If 7 had 120 seconds and
        // only 9 is named, 7 goes to 0 without a killer and 9 gets the new values.
        foreach (var info in dicInfo.Values) // whoever isn't named is there; those of the pool have a message of their own
            if (TemplateManager.GetTemplateData<BeastSoulBossData>()?.HasTemplate(info.sceneID) != true)
                (info.remainSecond, info.killer) = (0, "");
        foreach (var (npc, boss) in told)
        {
            // Two fields are copied and the object is kept, as ListBosses has set its sceneID and
            // awardId and _bosses refers to it.
            var info = InfoOf(npc);
            (info.remainSecond, info.killer) = (boss.remainSecond, boss.killer);
        }
        if (Tab is not null)
        {
            ShowList();
            DrawDetails();
        }
    }

    void OnPoolBosses(Args? args)
    {
        if (args is not [List<WildBossInfo> told])
            return;
        // Stored whatever tab is shown, so the pool is right when it is opened later.
        foreach (var boss in told)
            InfoOf(boss.npcID).remainSecond = boss.remainSecond;
        if (lastSelType != ChallengeType.PoolBoss)
            return;
        ListBosses(); // with the place where one collects
        ShowList();
        DrawDetails();
    }

    void OnBossChanged(Args? args)
    {
        if (args is not [int npc, int seconds] || !dicInfo.TryGetValue(npc, out var info))
            return;
        // The list alone is drawn here; the killer shows up when OnBosses gets the answer to the
        // query.
        info.remainSecond = seconds;
        if (Tab is not null)
            ShowList();
        if (seconds != 0)
            MessageHandler.OnLogicQuerySceneBossInfo(); // somebody has beaten it: who?
    }

    /// <summary>
    /// The newest come first and are numbered after sorting, so the backgrounds of the rows
    /// alternate from the top. Arguments of another shape empty the list.
    /// </summary>
    void OnDrops(Args? args)
    {
        (BossDropBroadInfo Drop, int Index)[] drops = args is [List<BossDropBroadInfo> told] ? [.. told.OrderByDescending(static drop => drop.killTime).Select(static (drop, index) => (drop, index))] : [];
        Child<LoopList>("DropScroll").Show(drops, static (DropInfoItem row, (BossDropBroadInfo Drop, int Index) entry) => row.Open([entry.Drop, entry.Index]));
    }
}
