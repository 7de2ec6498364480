/*
 * Runs the chaos battle's screen from scene properties, the role's records and its delegates. A
 * change of BattleState goes through ShowState, which works doors, sounds and the reward, and then
 * ShowTime, which sends the seconds left through chaosBattleTimeDelegate to BattleStart. Calls for
 * help and news of bosses both end in Mark, which replaces the last marks on the panel's own map
 * and on MapPanel while that is showing. ShowPeople puts the teammates on the same two maps.
 * OnOpen must create the map controller before people or marks can be drawn, and OnLeave takes
 * down what they left.
 */
namespace Vela.Client;

public enum ChaosBattleView { INFOVIEW, TEAMVIEW }

/// <summary>The chaos battle over the main screen: its phase, a map with the own team, calls for help, and at the side either the stages or the team.</summary>
public sealed class ChaosBattlePanel : PanelLogic
{
    /// <summary>
    /// TimerManager knows the timers by these names, and OnLeave destroys them by name.
    /// </summary>
    const string CALLHELPCD = nameof(CALLHELPCD), MapTimer = "BattleMapPanelUpdate", CountDownTimer = "CampBattleAllCountDown", LeaveTimer = "CHAOSLEAVEREWARD";
    /// <summary>
    /// FirstMark plus the number of the kind gives the effect of a mark: a kind of value 2 would
    /// ask for 34122. LastPhase is a number of seconds, used when ChaosBattleTime holds no length
    /// for the phase.
    /// </summary>
    const int FirstMark = 34120, BossComes = 160082, SecondsBetweenCalls = 30, SecondsToSeeReward = 3, LastPhase = 10;
    const int CallSound = 51, GatesSound = 301, EndSound = 302, LeaveSound = 303;
    const float Folded = -640, FoldSeconds = .5f;

    /// <summary>
    /// The values are those of BattleState, which Now casts directly, and they also index the
    /// lengths in ChaosBattleTime. Their order must match both.
    /// </summary>
    enum Phase { Prepares, Fights, IsOver }

    /// <summary>The marks of the last call or message: they stay together until the next.</summary>
    readonly List<SceneObject> _marks = [];
    /// <summary>
    /// Goes up with each ClearMarks, so that a mark which arrives late can tell that its call is
    /// over.
    /// </summary>
    int _calls;
    BigmapController? mBigmapController;
    MapPeople playerMapDic = null!, playerBigMapDic = null!;
    UICommonBind mapComBind = null!;
    ChaosBattleInfoSubPanel _info = null!;
    ChaosBattleTeamSubPanel _team = null!;
    ChaosBattleView chaosBattleView;
    bool isShowInfos = true;

    T Part<T>(string name) where T : class => Child<T>(name);

    public override void OnInit()
    {
        base.OnInit();
        mapComBind = Part<UICommonBind>("MapComBind");
        // Both sets of dots, for the own map and for MapPanel, are made from this one item, so it
        // has to be fetched first.
        var dot = mapComBind.Get<SceneObject>("BaseItem")!;
        (playerMapDic, playerBigMapDic) = (new(PoolManagerUtils.PoolKey.Prefab_BattleMapItem, dot), new(PoolManagerUtils.PoolKey.Prefab_BattleMapItem, dot));
        _info = UIManager.ViewOn<ChaosBattleInfoSubPanel>(Part<SceneObject>("view_Info"));
        _team = UIManager.ViewOn<ChaosBattleTeamSubPanel>(Part<SceneObject>("view_Team"));
        BindButton(Part<Button>("btn_Leave"), AskToLeave);
        BindButton(Part<Button>("btn_Rank"), static () => UIManager.CreatePanel<ChaosRankPanel>(true));
        BindButton(Part<Button>("btn_Info"), () => ShowView(ChaosBattleView.INFOVIEW));
        BindButton(Part<Button>("btn_Team"), () => ShowView(ChaosBattleView.TEAMVIEW));
        // The present state is passed as the wish to fold: while the side is shown this is true
        // and folds it, and Fold then turns the field to false.
        BindButton(Part<Button>("btn_CarryOut"), () => Fold(isShowInfos));
        BindButton(Part<Button>("btn_CallDangerous"), () => Call(ChaosBattleHelpType.CHAOS_HELP_DANGEROUS));
        BindButton(Part<Button>("btn_CallRescue"), () => Call(ChaosBattleHelpType.CHAOS_HELP_RESCUE));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        ShowView(showParams is [ChaosBattleView view, ..] ? view : ChaosBattleView.INFOVIEW);
        ShowCalls(0);
        // Needed before ShowPeople below, which returns without drawing when there is no
        // controller.
        mBigmapController = new(mapComBind);
        TimerManager.AddTimerRepeat(MapTimer, 0, _ => mBigmapController?.UpdateRoleSpritePos());
        Follow(ShowPeople, role.chaosTeammateRecordData);
        ShowPeople();
        // BattleStart has to listen before ShowState runs, because ShowState may lead straight to
        // ShowTime, and the seconds sent there would otherwise reach no countdown.
        Listeners.Add(role.chaosBattleTimeDelegate, BattleStart);
        Listeners.Add(role.chaosBattleHelpDelegate, BattleCallHelp);
        Listeners.Add(role.chaosBattleBossRefreshDelegate, BattleBossRefresh);
        Listeners.Add(GameSceneManager.NewsOfScene("BattleState"), ShowState);
        Listeners.Add(GameSceneManager.ChangesOfScene("StartTime"), () => ShowTime(null));
        ShowState();
        UIManager.GetPanelScript<PlayerMainPanel>()?.HideQuitBtn();
    }

    public override void OnRefresh(Args? showParams)
    {
        base.OnRefresh(showParams);
        ShowView(chaosBattleView);
    }

    protected override void OnLeave()
    {
        // LeaveTimer is not among these, so closing the panel does not stop a departure the player
        // has already confirmed.
        foreach (var timer in (ReadOnlySpan<string>)[CALLHELPCD, MapTimer, CountDownTimer])
            TimerManager.Destroy(timer);
        // ShowTime may still be waiting for the time to become known and would then write to a
        // panel that has closed.
        UtilTools.CorrectionTime.RemoveCalls(ShowTime);
        _info.Hide();
        _team.Hide();
        playerMapDic.Clear();
        playerBigMapDic.Clear();
        // Besides removing the marks this raises _calls, so those still loading are destroyed when
        // they arrive.
        ClearMarks();
        mBigmapController?.Release();
        mBigmapController = null;
        // Preparation closes the doors; opening them here keeps them from staying shut after the
        // panel is gone.
        Role?.OpenChaosDoor();
    }

    // How far it is

    static Phase Now => (Phase)GameSceneManager.ReadScene("BattleState");

    /// <summary>
    /// Runs on opening as well as on news of the state, so a panel opened in the middle of a fight
    /// plays the sound of the gates, and one opened after the end shows the reward.
    /// </summary>
    void ShowState()
    {
        Part<SceneObject>("root_Tips").SetActive(Now == Phase.Prepares);
        switch (Now)
        {
            case Phase.Prepares:
                Role?.CloseChaosDoor();
                break;
            case Phase.Fights:
                SoundControl.PlayUIAudio(GatesSound);
                Role?.OpenChaosDoor();
                break;
            case Phase.IsOver:
                SoundControl.PlayUIAudio(EndSound);
                ShowReward();
                break;
        }
        // Drops a wait left by an earlier change before asking again, so that ShowTime is not
        // queued twice.
        UtilTools.CorrectionTime.RemoveCalls(ShowTime);
        UtilTools.WhenTimeIsKnown(ShowTime);
    }

    static void ShowReward() => UIManager.CreatePanel<ChaosRewardPanel>(true, [Role?.ChaosBattleScore ?? 0]);

    /// <summary>
    /// The seconds left are StartTime plus the length of the phase, less the present time: a start
    /// at 1000, a length of 300 and a present of 1120 leave 180. A missing or empty length gives
    /// LastPhase. The result is negative once the time has run out; only BattleStart raises it to
    /// 0.
    /// </summary>
    void ShowTime(Args? args)
    {
        var since = 0L;
        GameSceneManager.mScene?.QueryPropInt64("StartTime", ref since);
        var left = GameConfigManager.GetStrVal("ChaosBattleTime").Split(',').ElementAtOrDefault((int)Now) is { Length: > 0 } length
            ? (int)(since + TemplateUtilTools.IntParse(length) - UtilTools.GetTotleSeconds()) : LastPhase;
        if (Now == Phase.Prepares)
            CRoleObject.CountToBattle(left);
        else
            UIManager.HidePanel(nameof(CountDownPanel));
        // Sent through the delegate and not straight to BattleStart, so whoever else listens there
        // gets the same number.
        Role?.chaosBattleTimeDelegate.ExecuteCalls([left]);
    }

    void BattleStart(Args? args)
    {
        if (args is [int seconds, ..])
            TimerManager.AddTimerCount(CountDownTimer, Math.Max(seconds, 0), (left, _) => Part<UIText>("txt_CountDown").text = UtilTools.TimeFormat(left));
    }

    /// <summary>
    /// On consent the reward for the score so far comes up first, and the exit is sent
    /// SecondsToSeeReward later, so that there is time to look at it.
    /// </summary>
    static void AskToLeave() => SystemPrompt.ShowMsgBox("", Local("868"), PromptType.Style.CANCEL_OK, static _ =>
    {
        SoundControl.PlayUIAudio(LeaveSound);
        ShowReward();
        TimerManager.AddTimer(LeaveTimer, SecondsToSeeReward, static _ => MessageHandler.OnExitChaos());
    }, sureText: "573");

    // Calls for help

    void Call(ChaosBattleHelpType kind)
    {
        TimerManager.CountDown(CALLHELPCD, SecondsBetweenCalls, ShowCalls);
        // Blocks both buttons at once, without waiting for the first tick of the countdown.
        ShowCalls(SecondsBetweenCalls);
        SoundControl.PlayUIAudio(CallSound);
        MessageHandler.OnChaosBattleCallHelp(kind);
    }

    /// <summary>Both wait for the same time.</summary>
    void ShowCalls(int left)
    {
        // With 12 seconds left both buttons are dead, their text carries the 12 and the second
        // label is hidden. At 0 or below the buttons work, the text is empty and the label is
        // back.
        foreach (var (call, text) in (ReadOnlySpan<(string, string)>)[("CallDangerous", "872"), ("CallRescue", "873")])
        {
            Part<Button>($"btn_{call}").interactable = left <= 0;
            Part<UIText>($"txt_{call}").text = left > 0 ? Local(text, left) : "";
            Part<UIText>($"txt_{call}2").sceneObject.SetActive(left <= 0);
        }
    }

    /// <summary>
    /// The place comes from the team's record and not from the message, so a caller missing there
    /// leaves the present marks as they are.
    /// </summary>
    void BattleCallHelp(Args? args)
    {
        if (args is [ChaosBattleHelpType kind, string caller] && Role?.chaosTeammateRecordData.GetItemByName(caller) is { } mate)
            Mark(kind, [new(mate.pos_x, mate.pos_z)]);
    }

    /// <summary>
    /// Here the places come with the message. The text is shown before Mark looks at the kind, so
    /// it appears even for a kind that gets no mark.
    /// </summary>
    void BattleBossRefresh(Args? args)
    {
        if (args is not [ChaosBattleHelpType kind, string boss, List<Vector2> places])
            return;
        SystemText.ShowNoneSystemText(BossComes, [boss]);
        Mark(kind, places);
    }

    void Mark(ChaosBattleHelpType kind, List<Vector2> places)
    {
        // Checked before the clearing, so an unknown kind does not wipe the marks of the last
        // call.
        if (!Enum.IsDefined(kind))
            return;
        ClearMarks();
        var call = _calls;
        foreach (var place in places)
        {
            Show(mBigmapController, UIFlag);
            if (UIManager.GetPanelScript<MapPanel>() is { isShowing: true } map)
                Show(map.mBigmapController, map.UIFlag);

            // The mark is handed over by callback, perhaps after the next call. If call 4 is still
            // loading when _calls goes to 5, the late mark finds 4 against 5 and is destroyed
            // instead of joining the newer ones. The Y of a place is the Z of the world.
            void Show(BigmapController? map, int layer) => AsuraBattlePanel.ShowMark(map, FirstMark + (int)kind, new(place.X, 0, place.Y), layer + 1, mark =>
            {
                if (call == _calls)
                    _marks.Add(mark);
                else
                    UtilTools.DestroyEffect(mark, 0);
            });
        }
    }

    void ClearMarks()
    {
        _calls++;
        foreach (var mark in _marks)
            UtilTools.DestroyEffect(mark, 0);
        _marks.Clear();
    }

    // The own team on the maps

    void ShowPeople()
    {
        ShowPeople(playerMapDic, mBigmapController);
        if (UIManager.GetPanelScript<MapPanel>() is { isShowing: true } map)
        {
            // The big map belongs to MapPanel, which can close while this panel stays open; its
            // callback then clears the dots placed there.
            map.mapClosedCallBack = playerBigMapDic.Clear;
            ShowPeople(playerBigMapDic, map.mBigmapController);
        }
    }

    static void ShowPeople(MapPeople people, BigmapController? map)
    {
        if (Role is not { } role || map?.regionImage.Alive() is not { } region)
            return;
        people.Begin();
        // Leaves out the own role and mates whose state is not 1, the same test by which the team
        // list shows "Offline". Health is not asked, so the fallen keep their dots.
        foreach (var mate in role.chaosTeammateRecordData.GetData().Values)
            if (mate.state == 1 && mate.name is var name && name != role.Name)
                people.Show(name, region.transform, map.TranslateVecter(new(mate.pos_x, 0, mate.pos_z)));
        people.End();
    }

    // At the side

    void ShowView(ChaosBattleView view)
    {
        // Kept so that OnRefresh can show the same view again.
        chaosBattleView = view;
        var showsInfo = view == ChaosBattleView.INFOVIEW;
        Part<SceneObject>("check_Info").SetActive(showsInfo);
        Part<SceneObject>("check_Team").SetActive(!showsInfo);
        var (shown, other) = showsInfo ? ((SubPanelLogic)_info, (SubPanelLogic)_team) : (_team, _info);
        other.Hide();
        // A panel that is already open is only refreshed, because opening it again would register
        // its listeners a second time.
        if (shown.IsOpened)
            shown.Refresh();
        else
            shown.Open();
        // Choosing a view, or refreshing it, also brings a folded side back out.
        Fold(false);
    }

    void Fold(bool isFolded)
    {
        isShowInfos = !isFolded;
        Part<SceneObject>("rect_CarryOut").transform.localScale = new(isFolded ? -1 : 1, 1, 1);
        var frame = _info.sceneObject.transform.parent!;
        // A slide still under way is stopped first, or two would pull at the same frame. The new
        // one starts from wherever the frame stands, so it can turn back halfway.
        Tween.KillAll(frame);
        Tween.To(frame, static frame => frame.localPosition.X, static (frame, x) => frame.localPosition = new(x, 0, 0), isFolded ? Folded : 0, FoldSeconds);
    }
}

/// <summary>The own team: who lives, and how well.</summary>
public sealed class ChaosBattleTeamSubPanel : SubPanelLogic
{
    readonly List<ChaosTeammateItem> chaosTeammateItems = [];

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowTeam, Role?.chaosTeammateRecordData);
        ShowTeam();
    }

    public override void OnRefresh(Args? args)
    {
        base.OnRefresh(args);
        ShowTeam();
    }

    protected override void OnLeave() => KeepOnly(0);

    /// <summary>
    /// Rows are reused by position, not by mate. With three rows and two mates the first two are
    /// filled anew and the third is recycled; a fourth mate gets a new row.
    /// </summary>
    void ShowTeam()
    {
        var shown = 0;
        foreach (var (_, mate) in Role?.chaosTeammateRecordData.GetData() ?? [])
        {
            if (shown == chaosTeammateItems.Count)
            {
                // Leaving early skips KeepOnly, but at this point each row is in use and there is
                // nothing to trim.
                if (UIManager.LoadCommonUIs<ChaosTeammateItem>(PoolManagerUtils.PoolKey.Prefab_ChaosTeammateItem, Child("prefab_Teammate")) is not { } made)
                    return;
                made.sceneObject.transform.AttachTo(Child("root_Teammate").transform);
                chaosTeammateItems.Add(made);
            }
            chaosTeammateItems[shown++].Show(mate);
        }
        KeepOnly(shown);
    }

    void KeepOnly(int count)
    {
        // Goes from the end, so that removing a row does not shift those still to be visited.
        for (var i = chaosTeammateItems.Count - 1; i >= count; i--)
        {
            UIManager.RecycleCommonUI<ChaosTeammateItem>(PoolManagerUtils.PoolKey.Prefab_ChaosTeammateItem, chaosTeammateItems[i].sceneObject);
            chaosTeammateItems.RemoveAt(i);
        }
    }
}

/// <summary>
/// Keeps the name, job and level last written. A row that passes to another mate differs in them
/// and is written anew, while a mere change of health skips icon and texts.
/// </summary>
public sealed class ChaosTeammateItem : SubPanelLogic
{
    (string Name, int Job, int Level) _shown;

    /// <summary>Health changes all the time, and all else hardly ever.</summary>
    public void Show(ChaosTeammateRecordItem mate)
    {
        sceneObject.SetActive(true);
        Show("Die", mate.hp < 1);
        Show("Offline", mate.state != 1);
        // Only state 0 fades the row. Any other state but 1 shows "Offline" at full strength.
        Child<CanvasGroup>("CanvasGroup").alpha = mate.state == 0 ? .3f : 1;
        // Cast before dividing, since whole numbers would give only 0 or 1. A maxhp of 0 shows an
        // empty bar.
        Child<UIImage>("MemberHpSlider").fillAmount = mate.maxhp > 0 ? (float)mate.hp / mate.maxhp : 0;
        if (_shown == (mate.name, mate.job, mate.level))
            return;
        _shown = (mate.name, mate.job, mate.level);
        BindIcon(Child<UIImage>("JobIcon"), UtilTools.GetJobIconSpriteName(mate.job));
        Write("PlayerName", LabelTool.TeamMemberName(mate.name));
        Write("PlayerLevel", mate.level.ToString());
    }
}
