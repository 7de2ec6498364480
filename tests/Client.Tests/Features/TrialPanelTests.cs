/*
 * Opens the panels of team adventures and checks what they show, what they send and when they
 * close. TrialPanelTests starts a game with a server of its own for each test and teams Ann up
 * with Mira, a scripted player; panels come up through Open or through messages sent by the
 * server's player. In ComeAlongTests the test itself plays the server: Say sends a question, and
 * Asked holds what the client has sent back.
 */
namespace Vela.Client.Tests.Features;

/// <summary>The panels of teams on adventures, of which the game itself doesn't open all yet.</summary>
public class TrialPanelTests
{
    LoginGame _game = null!;

    static CRoleObject Role => ObjectManager.mRole!;

    [SetUp]
    public void GoWithMira()
    {
        _game = new LoginGame(new ServerSettings { ListPort = 0, ScriptedPlayers = 2 });
        _game.EnterWorld("ann", "Ann");
        // The steps depend on each other: the invitation needs a role that is ready, and the tests
        // need the second member on the client, so each is waited for before going on.
        _game.RunUntil(static () => Role is { IsRoleReady: true } && UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        _game.Server.World.Console.Run("level 10");
        MessageHandler.OnLogicTeamInvite("Mira");
        _game.RunUntil(static () => Role.teamMemberRecordData.GetTeamMamberNum() == 2);
        _game.Run(1);
    }

    [TearDown]
    public void Leave() => _game.Dispose();

    /// <summary>
    /// A panel isn't up at once after CreatePanel, so this waits until it shows and gives it half a
    /// second more to fill in its parts. The arguments reach the panel unchanged.
    /// </summary>
    T Open<T>(params Args args) where T : PanelLogic
    {
        UIManager.CreatePanel<T>(true, args);
        _game.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        _game.Run(.5);
        return UIManager.GetPanelScript<T>()!;
    }

    static string Text(PanelLogic panel, string name) => panel.uiComBind!.Get<Text>(name)!.text;
    /// <summary>
    /// Asks for activeInHierarchy, so a part that is switched on inside a hidden frame counts as
    /// hidden.
    /// </summary>
    static bool Shows(PanelLogic panel, string name) => panel.uiComBind!.Get<SceneObject>(name)!.activeInHierarchy;

    /// <summary>
    /// Builds a result in the order the panel reads it: a 0, the outcome at index 1, the number of
    /// members, a name and a damage for each, and the rewards as pairs of item and count.
    /// </summary>
    static ValueList Result(int outcome, params (string Name, int Damage)[] members)
    {
        var told = ValueList.Get();
        Args values = [0, outcome, members.Length, .. members.SelectMany(static member => new object[] { new WideStr(member.Name), member.Damage }), "200021:4,200002:2"];
        foreach (var value in values)
            told.AddBoxed(value);
        return told;
    }

    [Test]
    public void ALeaderSetsOffForTheTeamsTarget()
    {
        const int mother = 1, behindTheDoor = 520;
        // Scripted players have no client, which leaves Ann's as the single match.
        var server = _game.Server.World.Players.Single(static player => player.HasClient);
        server.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)MessageDefine.S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, 0, mother);
        _game.RunUntil(static () => UIManager.GetPanelScript<TeamSetPanel>() is { isShowing: true });
        var panel = UIManager.GetPanelScript<TeamSetPanel>()!;
        panel.uiComBind!.Get<UIToggle>("tog_AutoConfim")!.Set(false);
        _game.Run(7);
        Assert.That(panel.isShowing, "whoever has agreed doesn't refuse when the time is over");
        panel.HideSelf();

        MessageHandler.OnLogicTeamSetObjectID(mother);
        // The target goes to the server and back; setting off has to wait until the client's role
        // knows it.
        _game.RunUntil(static () => Role.TeamTargetID == mother);
        Role.OnClickTeamGoEvent();
        _game.RunUntil(static () => GameSceneManager.sceneID == behindTheDoor && Role is { IsRoleReady: true });
        _game.Run(2);
        var main = UIManager.GetPanelScript<PlayerMainPanel>()!;
        Assert.That(main.GetSpecialTabScript<TrialLandUIPanel>(), Is.Not.EqualTo(null));
        server.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)MessageDefine.S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, 1, 3);
        _game.Run(.5);
        main.RestoreOriSpecialTab();
        Assert.That(main.GetSpecialTabScript<TrialLandUIPanel>()!.Get<UICommonBind>()!.Get<Text>("txt_Content")!.text, Is.EqualTo("Briar Hog 3/4"), "it goes on where it was");
        UIManager.ResetSnapShotPanel(nameof(RoleSkillPanel), null, force: true); // as whoever has lost wants to grow
        MessageHandler.OnRequestInstanceZoneGiveup();
        _game.RunUntil(static () => GameSceneManager.sceneID != behindTheDoor && Role is { IsRoleReady: true });
        _game.RunUntil(static () => UIManager.HasPanel<RoleSkillPanel>());
        Assert.That(UIManager.GetPanelScript<PlayerMainPanel>()!.GetSpecialTabScript<TrialLandUIPanel>(), Is.EqualTo(null));
    }

    [Test]
    public void TheResultSharesOutWhatWasDone()
    {
        var panel = Open<TeamZoneOverPanel>(Result(1, ("Ann", 300), ("Mira", 100), ("Nobody", 50)));
        Assert.That(Shows(panel, "WinFrame"), Is.False, "the last blow is seen first");
        _game.Run(6);
        var rows = panel.uiComBind!.Get<UIRect>("TeamMemberContainer")!;
        // The shares are of all damage done, 300 + 100 + 50 = 450: Ann has 300 / 450 = 66.67% and
        // Mira 100 / 450 = 22.22%. Nobody isn't in the team and gets no row, but his 50 still
        // count in the sum.
        Assert.That(Enumerable.Range(0, rows.childCount).Select(i => rows.GetChild(i).sceneObject.FindRecursively("MemberDPS")!.Get<Text>()!.text), Is.EqualTo(new[] { "66.67%", "22.22%" }));
        Assert.That(panel.uiComBind.Get<SceneObject>("TeamZoneBest")!.GetInParent<UIImage>()!.transform, Is.EqualTo(rows.GetChild(0)));
        panel.HideSelf();
        _game.Run(.5);
        // A result without members, one whose damage adds up to 0 and so leaves nothing to divide
        // by, and a defeat: the right frame must come up after each of them.
        foreach (var told in new[] { Result(1), Result(1, ("Mira", 0)), Result(0) })
        {
            panel = Open<TeamZoneOverPanel>(told);
            _game.Run(6);
            Assert.That((Shows(panel, "WinFrame"), Shows(panel, "FailFrame")), Is.EqualTo((told.GetInt32(1, 0) == 1, told.GetInt32(1, 0) == 0)));
            panel.HideSelf();
            _game.Run(.5);
        }
    }

    [Test]
    public void EachThingIsRolledForOrLeft()
    {
        var panel = Open<RollPanel>(new RollPanelParam { countDownTime = 9, items = new() { [1] = new() { itemID = "120501701", color = 1 }, [2] = new() { itemID = "200021", color = 4 } } });
        // The news is merged into what is there: thing 1 gets its points, thing 3 is added as
        // given up, and thing 2, which isn't mentioned, stays and can still be rolled for.
        panel.Refresh(new() { items = new() { [1] = new() { itemID = "120501701", color = 1, rollNum = 57 }, [3] = new() { itemID = "200002", color = 2, rollNum = RollItemParam.GivenUp } } });
        _game.Run(.5);
        var rows = panel.sceneObject.GetInChildren<LoopList>()!.content!;
        Assert.That(Enumerable.Range(0, rows.childCount).Select(i => rows.GetChild(i).sceneObject.Get<UICommonBind>()!).Select(static row =>
            (row.Get<Text>("txt_RollPoint") is { sceneObject.activeSelf: true } points ? points.text : "", row.Get<SceneObject>("btn_Roll")!.activeSelf, row.Get<SceneObject>("mark_GiveUp")!.activeSelf)),
            Is.EqualTo(new[] { ("57", false, false), ("", true, false), ("", false, true) }));
        _game.Run(10);
        Assert.That(UIManager.HasPanel<RollPanel>(), Is.False, "the time is over");
    }

    [Test]
    public void ARefusalEndsTheChallenge()
    {
        var panel = Open<ChallengReadyPanel>();
        panel.ShowMemberState();
        panel.RefreshReadyState("Nobody", 1);
        _game.Run(.5);
        var rows = panel.uiComBind!.Get<UIRect>("prefabContaienr")!;
        // The first row is ready without any message. Mira's isn't, and the word about Nobody, who
        // has no row, must neither mark hers nor break the panel.
        Assert.That(Enumerable.Range(0, rows.childCount).Select(i => rows.GetChild(i).sceneObject.FindRecursively("ready")!.activeSelf), Is.EqualTo(new[] { true, false }));
        panel.RefreshReadyState("Mira", 1);
        Assert.That(rows.GetChild(1).sceneObject.FindRecursively("ready")!.activeSelf);
        panel.RefreshReadyState("Mira", 0);
        _game.Run(.2);
        Assert.That(UIManager.HasPanel<ChallengReadyPanel>(), Is.False);
    }

    [Test]
    public void SecretPlacesBeginWithTheOneAskedFor()
    {
        const int eliteBurrow = 5;
        _game.Server.World.Console.Run("level 16");
        _game.Run(1);
        var panel = Open<TeamSecretPanel>();
        Assert.That((Shows(panel, "SelectTypePanel"), Shows(panel, "SecretInfoPanel")), Is.EqualTo((true, false)));
        panel.HideSelf();
        _game.Run(.5);
        // With a place given, the panel skips the choice of type and opens on that place's own
        // page, with the elite side already chosen; the number of visits left differs between the
        // two sides.
        panel = Open<TeamSecretPanel>(eliteBurrow);
        Assert.That((panel.uiComBind!.Get<UIToggle>("EliteToggle")!.isOn, Text(panel, "leftTimes"), Shows(panel, "myTeamBtn")), Is.EqualTo((true, "2 more today", true)));
        Assert.That(panel.uiComBind.Get<UIRect>("itemsContainer")!.childCount, Is.EqualTo(3));
        panel.uiComBind.Get<UIToggle>("NormalToggle")!.Set(true);
        _game.Run(.2);
        Assert.That(Text(panel, "leftTimes"), Is.EqualTo("3 more today"));
        MessageHandler.OnLogicTeamAutoMatch(1, eliteBurrow);
        _game.RunUntil(static () => Role.TeamTargetID == eliteBurrow);
        Assert.That((Shows(panel, "myTeamBtn"), Shows(panel, "quickMatchBtn"), Shows(panel, "cancelMatchBtn")), Is.EqualTo((true, false, false)), "the team has a page of its own for that");
    }
}

/// <summary>Whether the player comes along: another server waits as long as the client does, and no longer.</summary>
public class ComeAlongTests : OwnServerTests
{
    const int Seconds = 5;

    [Test]
    public void WhoeverSaysNothingComesAlongToAnAdventureInTime()
    {
        Join("Mira", "Ann");
        Say(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)MessageDefine.S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, 0, 1);
        _game.RunUntil(static () => UIManager.GetPanelScript<TeamSetPanel>() is { isShowing: true });
        _game.Run(Seconds - 1);
        Assert.That(Asked, Is.Empty, "there is time to say no");
        _game.Run(1.5);
        // Silence means yes here, and yes is the 0 at the end: the press on the button in
        // UnseenQuestionTests sends the same [2, 0]. Nothing has gone out after 4 seconds, and
        // exactly one message after 5.5.
        Assert.That(Asked, Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_TEAM_INSTANCE [2, 0]" }));
    }

    [Test]
    public void WhoeverSaysNothingStaysFromABattleInTime()
    {
        Join("Mira", "Ann");
        UIManager.CreatePanel<MatchSetPanel>(true, [(int)MessageDefine.MatchBattleType.Chaos]);
        _game.Run(Seconds + 1);
        // The other way round than for an adventure: in this message 1 accepts and 0 refuses, so
        // silence has to send 0.
        Assert.That(Asked, Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_CHAOS_BATTLE [3, 0]" }));
    }

    [Test]
    public void TheArenaWaitsForAsLongAsItsServerLikes()
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_MELTI_ARENA, (int)MessageDefine.MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_REQUEST_ENTRY);
        // Six times as long as the other questions wait, and still no answer is made up; it takes
        // the press below to send one.
        _game.Run(30);
        Assert.That(Asked, Is.Empty);
        UIManager.GetPanelScript<SystemPrompt>()!.sceneObject.FindRecursively("sure")!.Get<Button>()!.onClick.Raise();
        _game.Run(.3);
        Assert.That(Asked, Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_MULTI_ARENA [2, 1]" }));
    }
}
