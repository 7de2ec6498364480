/*
 * Checks the role's team from its record up to the screens. The first tests hand made-up tables
 * and templates to TeamMemberRecord, TplTeamType and GetRecommendData and need no game. The others
 * call Enter first, which starts a server with scripted players and logs the client in; Role,
 * Screen and ServerRole are usable only after that, and Leave disposes of the game after each
 * test. Client and server work on as the game runs, so a step is followed by Run or RunUntil
 * before its result is checked.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>The role's team, between the server's record and the screens.</summary>
public class TeamTests
{
    /// <summary>
    /// Values of the duty column; the row with Leader is the one that GetTeamLeader finds.
    /// </summary>
    const int Leader = 1, Member = 2;

    /// <summary>
    /// Makes a team table with one row for each duty, named after its row: row 0 is "id0" and
    /// "Name0". Only these two columns and the duty are filled.
    /// </summary>
    static GameTable Record(params int[] duties)
    {
        var table = new GameTable(24);
        // Each column needs the type that its readers expect. Those not listed are 32-bit
        // integers, among them column 7, which takes the duty below.
        for (var column = 0; column < 24; column++)
            table.SetColType(column, column is 0 or 1 or 9 or 11 or 23 ? VarType.VT_STRING : column is 6 or 10 or 12 ? VarType.VT_INT64 : column is 17 or 18 ? VarType.VT_F32 : VarType.VT_INT32);
        foreach (var duty in duties)
        {
            var row = table.InsertRow(table.GetRowCount());
            table.SetString(row, 0, $"id{row}");
            table.SetString(row, 1, $"Name{row}");
            table.SetInt(row, 7, duty);
        }
        return table;
    }

    /// <summary>Writes down what the record tells.</summary>
    static List<string> Listen(TeamMemberRecord team)
    {
        // Callbacks write into one list, so it keeps the order in which they were raised as well
        // as which ones were. The words are labels of this test, except for the head name, which
        // is the callback's own first argument.
        var heard = new List<string>();
        team.RegistCallback((mode, _, _) => heard.Add(mode.ToString()));
        team.RegistMemberAdd_RemoveCallBack(_ => heard.Add("who"));
        team.RegistAddMemberCallBack(_ => heard.Add("add"));
        team.RegistRemoveMemberCallBack(_ => heard.Add("remove"));
        team.RegistGroupEscortMemberChangeCallBack(_ => heard.Add("any"));
        team.RegistMemberHPChangedCallBack(_ => heard.Add("hp"));
        team.RegistMemberChangeDelegateCallBack(_ => heard.Add("change"));
        team.RegistMemberPosChangedCallBack(_ => heard.Add("place"));
        team.RegistTeamLeaderFightStateCallBack(_ => heard.Add("fight"));
        team.RegistMemberHeadNameChangeCallBack(args => heard.Add((string)args![0]!));
        team.RegistTeamRecordClearCallBack(_ => heard.Add("clear"));
        return heard;
    }

    /// <summary>
    /// Row 0 leads. Its column 17 also tells "place", and its columns 20 and 22 also tell "fight".
    /// Columns 19 and 23, and column 17 of another member, tell no more than the four words common
    /// to all cases.
    /// </summary>
    [TestCase(0, 17, "UPDATE any hp change place")]
    [TestCase(1, 17, "UPDATE any hp change", Description = "not the leader's")]
    [TestCase(0, 20, "UPDATE any hp change fight")]
    [TestCase(0, 22, "UPDATE any hp change fight")]
    [TestCase(0, 19, "UPDATE any hp change")]
    [TestCase(0, 23, "UPDATE any hp change")]
    public void AChangeIsToldToThoseWhomItConcerns(int row, int column, string told)
    {
        var (team, table) = (new TeamMemberRecord(), Record(Leader, Member));
        // Rows are added before Listen is called, so their own news does not mix with that of the
        // change.
        for (var i = 0; i < 2; i++)
            team.OnRecordNewRow(null!, table, i);
        var heard = Listen(team);
        team.OnRecordValueChanged(null!, table, row, column);
        Assert.That(string.Join(' ', heard), Is.EqualTo(told));
    }

    [Test]
    public void MembersComeGoAndAreGoneAtOnce()
    {
        var (team, table) = (new TeamMemberRecord(), Record(Leader, Member, Member));
        var heard = Listen(team);
        // Empties the list as it reads it, so each check sees only what the last step told.
        string Told()
        {
            var told = string.Join(' ', heard);
            heard.Clear();
            return told;
        }
        for (var i = 0; i < 3; i++)
            team.OnRecordNewRow(null!, table, i);
        // The first member's news is compared in full up to the next "ADD"; the rest follows from
        // the two further rows.
        Assert.That(Told(), Does.StartWith("ADD who add Name0 any ADD"));
        Assert.That((team.GetTeamMamberNum(), team.GetTeamLeader()?.memName, team.CheckTeamMember("Name2")), Is.EqualTo((3, "Name0", true)));
        // The row still stands in the table while its removal is told, which is how the name of
        // the one who goes can be read.
        team.OnRecordRemovRow(null!, table, 2);
        Assert.That(Told(), Is.EqualTo("REMOVE remove Name2 who any"));
        // Here the table is emptied before the record hears of it. One "clear" is told for the
        // whole team, with no "remove" or name for each member.
        table.Clear();
        team.OnRecordClear(null!, table);
        Assert.That(Told(), Is.EqualTo("UPDATE clear who any"));
        // An empty team has no leader, so the questions about him must answer with null, false and
        // a distance of 0 instead of failing.
        Assert.That((team.GetTeamLeader(), team.CheckIsTeamLeader(), team.GetDisBetweenLeader()), Is.EqualTo(((TeamMemeberRecordItem?)null, false, 0f)));
    }

    /// <summary>
    /// OpenDay lists the open days as digits, with 0 for Sunday. Hours are seconds of the day:
    /// 72000 is 20:00 and 79200 is 22:00, and the end itself is already closed. From 0 to 0 does
    /// not mean an empty span but leaves the day open, while an end of -1 keeps it closed.
    /// </summary>
    [TestCase("135", 0, 0, 3, 5, true)]
    [TestCase("135", 0, 0, 2, 5, false)]
    [TestCase("0", 0, 0, 0, 5, true, Description = "Sunday")]
    [TestCase("6", 72000, 79200, 6, 79199, true)]
    [TestCase("6", 72000, 79200, 6, 79200, false)]
    [TestCase("6", 0, -1, 6, 5, false)]
    public void ATargetIsOpenOnItsDaysAndHours(string days, int from, int to, int day, int second, bool open) =>
        Assert.That(new TplTeamType { OpenDay = days, StartTime = from, OverTime = to }.IsOpen(day, second), Is.EqualTo(open));

    /// <summary>
    /// Level 10 has reached none of the limits and still gets the lowest, 30. Otherwise the highest
    /// limit not above the level wins: 69 gives 50, and 90 gives 70.
    /// </summary>
    [TestCase(10, 30)]
    [TestCase(40, 30)]
    [TestCase(50, 50)]
    [TestCase(69, 50)]
    [TestCase(90, 70)]
    public void TheTargetForALevelIsTheHighestThatItHasReached(int level, int recommended) =>
        Assert.That(new CRoleObject { mLevel = level }.GetRecommendData([new() { LimitLevel = 30 }, new() { LimitLevel = 50 }, new() { LimitLevel = 70 }]).LimitLevel, Is.EqualTo(recommended));

    // In the sample world

    LoginGame? _game;

    static CRoleObject Role => ObjectManager.mRole!;
    static PlayerMainPanel Screen => UIManager.GetPanelScript<PlayerMainPanel>()!;
    /// <summary>
    /// The server's side of the logged-in player, told apart from the scripted ones by having a
    /// client.
    /// </summary>
    Player ServerRole => _game!.Server.World.Players.First(static player => player.HasClient);

    void Enter()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, ScriptedPlayers = 2 });
        _game.EnterWorld("ann", "Ann");
        // Role and main screen must both be there, because the tests use either of them at once.
        _game.RunUntil(static () => Role is { IsRoleReady: true } && UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
    }

    [TearDown]
    public void Leave()
    {
        // Runs after the tests without a game, too, where there is nothing to dispose of. The
        // field is cleared because NUnit by default uses one instance of the class for all its
        // tests.
        _game?.Dispose();
        _game = null;
    }

    static T Find<T>(PanelLogic panel, string path) where T : class => panel.sceneObject.FindChild(path)!.Get<T>()!;

    /// <summary>
    /// Only waits for the panel and does not create it, so the step that brings it up has to come
    /// before.
    /// </summary>
    T Open<T>() where T : PanelLogic
    {
        _game!.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        return UIManager.GetPanelScript<T>()!;
    }

    [Test]
    public void ACompanionShowsOnTheMainScreenAsLongAsItIsOne()
    {
        Enter();
        var region = Screen.sceneObject.FindChild("LeftMiddle")!.Get<UICommonBind>()!;
        MessageHandler.OnLogicTeamInvite("Mira");
        _game!.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 2);
        _game.Run(.2);
        // The first card belongs to Mira, although the team counts two members: the role itself
        // does not take that place.
        var card = region.Get<UIRect>("TeamItemParent")!.GetChild(0).sceneObject.Get<UICommonBind>()!;
        Assert.That((card.Get<UIText>("PlayerName")!.text, card.sceneObject.activeInHierarchy), Is.EqualTo((LabelTool.TeamMemberName("Mira"), true)), "the team's tab comes with the team");
        var mira = _game.Server.World.Players.First(static player => player.Name == "Mira");
        // The value is changed on the server alone, so the slider can move only by what the client
        // is told.
        mira.Object.Set("HP", mira.MaxHP / 2);
        _game.Run(1);
        Assert.That(card.Get<UIImage>("MemberHpSlider")!.fillAmount, Is.EqualTo(.5f).Within(.1));

        // Only the role is sent to scene 12. Mira has to come after it by herself, which is
        // checked on the server's side.
        _game.Server.World.Console.Run("scene 12", ServerRole);
        _game.Run(6);
        Assert.That(mira.Room!.Kind.ID, Is.EqualTo(12), "she comes along");
        _game.RunUntil(static () => Role is { IsRoleReady: true });
        MessageHandler.OnLogicTeamLeave();
        _game.Run(1);
        Assert.That((region.Get<SceneObject>("TeamingGroup")!.activeSelf, region.sceneObject.FindChild("Task")!.activeSelf), Is.EqualTo((false, true)));
    }

    [Test]
    public void PlansThatAreGivenUpChangeNothing()
    {
        const int wolves = 502;
        Enter();
        MessageHandler.OnLogicTeamCreate(wolves);
        var panel = Open<MyTeamPanel>();
        _game!.Run(1);
        var target = Find<Text>(panel, "BG/TeamLevel").text;
        Assert.That((Role.TeamTargetID, target), Is.EqualTo((wolves, "Wolves, levels 1 to 100")));

        // Opens the conditions and quits without confirming. The automatic matching started next
        // must still use the old target, so a plan that was given up may not leave a trace in the
        // role or on the panel.
        Find<Button>(panel, "BG/TeamLeaderContainer/ModifyInfo").onClick.Raise();
        _game.Run(.2);
        Find<Button>(panel, "BG/TeamConditionPanel/Quit/Button").onClick.Raise();
        _game.Run(.5);
        Find<Button>(panel, "BG/TeamLeaderContainer/Btn_AutoMate").onClick.Raise();
        _game.Run(.5);
        Assert.That((Role.TeamTargetID, Find<Text>(panel, "BG/TeamLevel").text), Is.EqualTo((wolves, target)));
        MessageHandler.OnLogicTeamAutoMatch(0, wolves);
        _game.Run(.5);

        Find<Button>(panel, "BG/TeamLeaderContainer/ModifyInfo").onClick.Raise();
        _game.Run(.2);
        // Confirms without having chosen anything, which must keep the target instead of replacing
        // it with a preset one.
        Find<Button>(panel, "BG/TeamConditionPanel/confirm").onClick.Raise();
        _game.Run(.5);
        Assert.That(Role.TeamTargetID, Is.EqualTo(wolves), "who only looks at the levels changes nothing else");
    }

    [Test]
    public void WhoAsksWaitsUntilThePlayerAnswers()
    {
        Enter();
        // Numbers 2 to 23 halved give Friend1 to Friend11, each twice. A repeated name takes no
        // second place, and of the eleven names only ten are kept, so Friend1 drops out and
        // Friend2 stands first.
        for (var i = 2; i <= 23; i++) // each asks twice
            ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM, (int)TeamRequestType.InviteTeam, new WideStr($"Friend{i / 2}"), 3, 100, 1, 1);
        _game!.Run(.2);
        // This is the role's own list and not a copy: it is read again below and must be empty by
        // then.
        var waiting = Role.GetTeamReqAddList((int)TeamRequestType.InviteTeam)!;
        Assert.That((waiting.Count, waiting[0].name, Role.GetTeamRequestState()), Is.EqualTo((10, "Friend2", (int)TeamRequestType.InviteTeam)), "the oldest has gone");

        var tip = Screen.sceneObject.FindChild("LeftBottom")!.Get<UICommonBind>()!.Get<SceneObject>("TipParent")!.transform.GetChild(0).sceneObject;
        tip.FindChild<Button>("Btn")!.onClick.Raise();
        var panel = Open<TeamRequestPanel>();
        var entries = panel.sceneObject.FindRecursively("Content")!.transform;
        Assert.That(entries.childCount, Is.EqualTo(10));
        for (var i = 0; i < 10; i++)
        {
            // An answered entry leaves the list, so the next one moves up to index 0. The short
            // run gives the panel time to take it away.
            entries.GetChild(0).sceneObject.FindChild<Button>("Image/Refuse")!.onClick.Raise();
            _game.Run(.1);
        }
        Assert.That((waiting.Count, panel.sceneObject.FindRecursively("Empty")!.activeInHierarchy), Is.EqualTo((0, true)));
        // With nobody left waiting, the tip that led to the panel must go as well.
        panel.HideSelf();
        _game.Run(.2);
        Assert.That(tip.activeInHierarchy, Is.False);
    }

    [Test]
    public void WhoFollowsTheLeaderWalksAlong()
    {
        Enter();
        // Walks over a copy, because leaving the room changes its actors during the loop.
        foreach (var beast in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            beast.Room!.Leave(beast); // a leader who fights has the role fight, too
        _game!.Server.World.Console.Run("company", ServerRole);
        // A player without a team yields null here and is passed over; the leader is the one whose
        // team names him.
        var leader = _game.Server.World.Players.First(static player => player.Team?.Leader == player);
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, [(int)TeamRequestType.JoinTeam, new WideStr(leader.Name)]);
        _game.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 3);
        UIManager.HidePanel(nameof(MyTeamPanel));
        _game.Run(10); // as long as between two trips
        leader.Put(ServerRole.Place + new Vector2(1.5f, 0));
        _game.Run(.6);
        Screen.SetFollowState(true);
        _game.Run(.3);
        // The null says that no prompt was ever made, which is stricter than one that is merely
        // hidden.
        Assert.That((UIManager.GetPanelScript<SystemPrompt>()?.isShowing, CRoleObject.followState), Is.EqualTo(((bool?)null, true)), "it stands beside him");
        Screen.SetFollowState(false);
        // Following is switched off before the leader is put far away, and on again after it, so
        // the question arises from beginning to follow at a distance.
        leader.Put(new(0, 30));
        _game.Run(.6);
        Screen.SetFollowState(true);
        _game.Run(.5);
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Text>("content")!.text, Is.EqualTo("Go to your leader at once?"));
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        _game.Run(1);
        Assert.That(ServerRole.DistanceTo(leader), Is.LessThan(15), "taken there");
        // The leader is moved away once more while the role already follows. No prompt is answered
        // this time, so the role has to cover the distance by itself.
        leader.Put(new(0, 30));
        _game.RunUntil(() => ServerRole.DistanceTo(leader) < 8, seconds: 40); // the leader goes its own ways meanwhile
        Assert.That(Role.QueryMemByName("Ann")!.followState, Is.EqualTo(1), "the team knows");
        // The place is noted only after the role has come to rest, or the remains of its last walk
        // would count as being pulled away.
        UIManager.CreatePanel<NpcDialogPanel>(true, [600103]);
        _game.RunUntil(static () => Role.mDynamicUnit is { moving: false });
        _game.Run(2);
        var place = ServerRole.Place;
        leader.Put(new(0, -25));
        _game.Run(4);
        Assert.That(ServerRole.DistanceTo(place), Is.LessThan(1), "nobody is pulled out of a talk");
        // Following was only held up by the talk: once the dialog closes, the role must set off
        // without being told again.
        UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.RunUntil(() => ServerRole.DistanceTo(place) > 2, seconds: 10);
        Role.AutoMove("11", 0, 0, -20, 2, null, 0, CRoleObject.AutoMoveMode.FOOT);
        Assert.That(CRoleObject.followState, Is.False, "whoever goes a way of its own follows nobody");
    }

    /// <summary>Seconds run on the main screen.</summary>
    static bool IsTimed => UIManager.GetPanelScript<PlayerMainPanel>()!.sceneObject.FindChild("RightTop")!.Get<UICommonBind>()!.Get<SceneObject>("FightTime")!.activeSelf;

    [Test]
    public void WhoFollowsTheLeaderIntoASceneJoinsTheTeamsTask()
    {
        const int teamTask = 400101;
        Enter();
        _game!.Server.World.Console.Run("company", ServerRole);
        var leader = _game.Server.World.Players.First(static player => player.Team?.Leader == player);
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, [(int)TeamRequestType.JoinTeam, new WideStr(leader.Name)]);
        _game.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 3);
        _game.Server.World.Console.Run($"beside {teamTask}", ServerRole);
        _game.Server.World.Console.Run($"challenge {teamTask}", leader);
        // Brings the role into a scene as a follower and tells whether the team's time runs there.
        // The flag is set directly, so no prompt from the main screen comes between.
        bool JoinsIn(int scene)
        {
            _game.Server.World.Console.Run($"scene {scene}", ServerRole);
            CRoleObject.followState = true;
            _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true });
            _game.Run(1);
            return IsTimed;
        }
        // The tuple is evaluated from left to right, so scene 12 is visited first. The leader is
        // not there and no time may run; back in scene 11, the role must join in.
        Assert.That((JoinsIn(12), JoinsIn(11)), Is.EqualTo((false, true)), "the leader has stayed behind");
    }

    [Test]
    public void WhoFollowsIsAskedAlongAndTakesPartInTheFight()
    {
        const int next = 12;
        Enter();
        _game!.Server.World.Console.Run("level 30", ServerRole);
        _game.Server.World.Console.Run("company", ServerRole);
        var leader = _game.Server.World.Players.First(static player => player.Team?.Leader == player);
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, [(int)TeamRequestType.JoinTeam, new WideStr(leader.Name)]);
        _game.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 3);
        UIManager.HidePanel(nameof(MyTeamPanel));
        CRoleObject.followState = true;
        // Only the leader changes scene, so the question has to come from the news about him and
        // not from anything the role does.
        _game.Server.World.Console.Run($"scene {next}", leader);
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true }, seconds: 15);
        var prompt = UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!;
        Assert.That(prompt.Get<Text>("content")!.text, Is.EqualTo("Go to your leader at once?"));
        _game.Run(.5);
        prompt.Get<Button>("sure")!.onClick.Raise();
        _game.RunUntil(static () => GameSceneManager.sceneID == next && Role is { IsRoleReady: true });
        _game.RunUntil(() =>
        {
            // Set again at each check, so the leader still counts as fighting if his own doings
            // change the state in between.
            leader.Object.Set("FightState", 1);
            return Role.HangUp;
        }, seconds: 5);
    }

    [TestCase(1, 11)]
    [TestCase(12, 13, Description = "in another scene")]
    public void TheTimeOfAChallengeBeginsAsTheLeaderArrives(int level, int scene)
    {
        Enter();
        _game!.Server.World.Console.Run($"level {level}", ServerRole);
        MessageHandler.OnLogicTeamCreate(0);
        _game.RunUntil(static () => Role.teamID != 0);
        UIManager.HidePanel(nameof(MyTeamPanel));
        MessageHandler.OnLogicTeamStartOffer();
        _game.Run(.3);
        // Single also makes sure that the offer has given exactly one challenge. Doing the task
        // sends the role to its place, which for level 12 lies in another scene.
        Role.DoTask(Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_TEAMOFFER).Single().TaskID, bAutoDoMain: false);
        // The time may begin only on arrival, so the scene is read once it runs: 11 for level 1,
        // 13 for level 12.
        _game.RunUntil(static () => IsTimed, seconds: 40);
        Assert.That(GameSceneManager.sceneID, Is.EqualTo(scene));
    }

    [Test]
    public void ALeaderBeginsAChallengeThatEndsWithTheTeam()
    {
        const int fox = 600001;
        Enter();
        // Asks the record anew at each call, so it can be used before and after the server changes
        // the tasks.
        int Challenges() => Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_TEAMOFFER).Count;
        MessageHandler.OnLogicTeamCreate(0);
        _game!.RunUntil(static () => Role.teamID != 0);
        UIManager.HidePanel(nameof(MyTeamPanel));
        MessageHandler.OnLogicTeamStartOffer();
        _game.Run(.3);
        var task = Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_TEAMOFFER).Single().TaskID;
        Assert.That(IsTimed, Is.False, "its time begins where the foxes are");
        // This message starts the time directly, without the walk to the foxes.
        MessageHandler.OnLogicTeamOfferSwitchGroup();
        _game.Run(.3);
        Assert.That(IsTimed, Is.True);
        var copper = Role.moneyData.MCopper;
        // The number of rounds comes from the task's own template. One fox is spawned and killed
        // in each, so the count does not hang on how many a single command reaches.
        for (var foxes = CRoleObject.GetTaskTpl<CTaskTpl>(task)!.Count; foxes > 0; foxes--)
        {
            _game.Server.World.Console.Run($"spawn {fox} 1", ServerRole);
            _game.Server.World.Console.Run("kill 30", ServerRole);
            _game.Run(.2);
        }
        _game.RunUntil(() => Challenges() == 0, seconds: 5);
        // The reward is checked as at least 150 more copper than before the fight, so further
        // income does not matter.
        Assert.That((Challenges(), Role.moneyData.MCopper >= copper + 150, IsTimed), Is.EqualTo((0, true, false)), "done, handed in and paid");

        MessageHandler.OnLogicTeamStartOffer();
        _game.Run(.3);
        Assert.That(Challenges(), Is.EqualTo(1), "there are more on one day");
        // The second challenge is still open here, so it must go because the role leaves the team
        // and not because it was done.
        MessageHandler.OnLogicTeamLeave();
        _game.Run(.3);
        Assert.That(Challenges(), Is.Zero, "whoever goes has nothing more to do for the team");
    }

    [Test]
    public void ATeamIsAskedBeforeItsChallenge()
    {
        Enter();
        int Challenges() => Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_TEAMOFFER).Count;
        MessageHandler.OnLogicTeamInvite("Mira");
        _game!.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 2);
        MessageHandler.OnLogicTeamStartOffer();
        _game.RunUntil(static () => UIManager.HasPanel<ChallengReadyPanel>());
        _game.Run(.5);
        // Closing the page counts as a refusal by the role. The three seconds that follow leave
        // time for a challenge to begin wrongly.
        UIManager.GetPanelScript<ChallengReadyPanel>()!.uiComBind!.Get<Button>("closeBtn")!.onClick.Raise();
        _game.RunUntil(static () => !UIManager.HasPanel<ChallengReadyPanel>());
        _game.Run(3);
        Assert.That(Challenges(), Is.Zero, "called off");
        // Nothing is pressed this time: the one who offers need not agree to his own offer, and
        // the companion's yes is enough to begin and to close the page.
        MessageHandler.OnLogicTeamStartOffer();
        _game.RunUntil(() => Challenges() == 1);
        _game.Run(.3);
        Assert.That(UIManager.HasPanel<ChallengReadyPanel>(), Is.False);
    }

    [Test]
    public void EachCardShowsItsOwnMember()
    {
        Enter();
        var figures = new[] { Card("Mira"), Card("Toren") };
        // The figures are loaded while the game runs, so they are not yet there when the cards
        // open.
        _game!.Run(2);
        Assert.That(figures.Select(static box => box.sceneBox.selfModel != null), Is.All.True);
        // Arrays are compared element by element, so the cards differ as soon as one mesh does.
        // Two cards showing the same figure would fail here.
        Assert.That(Shapes(figures[0]), Is.Not.EqualTo(Shapes(figures[1])), "a warrior and an archer");
    }

    static Mesh?[] Shapes(UISceneBox box)
    {
        return [.. box.sceneBox.selfModel!.All<MeshRenderer>().Select(static part => part.mesh)];
    }

    /// <summary>
    /// Builds a member's card by hand, without the screen it belongs to, and returns the box that
    /// shows the figure.
    /// </summary>
    static UISceneBox Card(string name)
    {
        var card = new SceneObject("Card");
        Component Child<T>(string child) where T : Component, new()
        {
            var made = new SceneObject(child, ui: true);
            made.transform.SetParent(card.transform);
            // An object made for the UI already has its rectangle as its transform, so that one is
            // returned; other components have to be added.
            return typeof(T) == typeof(UIRect) ? made.transform : made.Add<T>();
        }
        // The order matters at the end, where the box is taken from index 2. The names matter too,
        // as they become the tags of the binding.
        Component[] children = [Child<UIRect>("page_People"), Child<UIRect>("page_invite"), Child<UISceneBox>("box_Role"), Child<UIText>("txt_Name"), Child<UIText>("txt_Lvl"), Child<UIRect>("mark_Leader"), Child<Button>("btn_Invite")];
        // The binding gets its units before Init is called, so the item can find its parts by tag.
        card.Add<UICommonBind>().units = [.. children.Select(static child => new UICommonBind.BindUnit { tag = child.name, com = child })];
        var item = card.Add<TeamMemberItem>();
        item.Init();
        item.Open([new TeamMemberParam(name, 3)]);
        return (UISceneBox)children[2];
    }
}
