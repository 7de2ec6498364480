/*
 * Plays a team's screens against a server whose words the tests choose. They fill the team with
 * Join, change records inside Tell or send messages with Say, then press buttons and look at the
 * requests collected in Asked or at the panels that show. Many cases turn on order: an answer that
 * comes before its page has loaded, a question asked twice, or news that overtakes the record.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.CallbackDefine;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>A team beside a server that tells what it likes of it.</summary>
public class TeamElsewhereTests : OwnServerTests
{
    const int Foxes = 501, Wolves = 502;
    /// <summary>
    /// Columns of the team record; SetInt takes the row first, then one of these.
    /// </summary>
    const int Duty = 7, Scene = 8, FightState = 20;

    GameTable Team => Record(TeamRecordName);

    [Test]
    public void WhoLeadsTheTeamFollowsNobodyAndFightsWhenHeLikes()
    {
        Join("Mira", "Ann");
        Main.SetFollowState(true);
        _game.Run(.5);
        Assert.That(followState);
        Main.TeamLeaderPosChanged(null);
        // Row 0 gives up the lead and row 1, the role's own, takes it. Following must end by
        // itself and the server must be told so.
        Tell(() =>
        {
            Team.SetInt(0, Duty, 0);
            Team.SetInt(1, Duty, 1);
        });
        Assert.That((followState, Asked[^1]), Is.EqualTo((false, "CLIENT_CUSTOMMSG_TEAM [25, 0]")));
        // The role now leads, so this fight state is its own and must not make it fight by itself.
        // The yes that comes after it answers a question from the time when another led, and must
        // have no effect either.
        Tell(() => Team.SetInt(1, FightState, 1));
        Assert.That(Role.HangUp, Is.False);
        SayYes(); // he was asked before whether he goes to his leader
        Assert.That(Role.HangUp, Is.False);
    }

    [Test]
    public void WhoLooksAtHisTasksGoesOnSoWhenHeIsToldOnceMoreThatHeHasATeam()
    {
        bool ShowsTasks() => Main.sceneObject.FindChild("LeftMiddle/Task")!.activeSelf;
        Join("Ann");
        Assert.That(ShowsTasks(), Is.False, "a new team is looked at");
        Main.SetTabState(PlayerMainPanel.EnumLeftFunc.Task, true, true);
        // The same team is told again. It must not count as a new one, which would bring the
        // team's tab back to the front.
        TellAgain("TeamID");
        Assert.That(ShowsTasks());
    }

    [Test]
    public void WhatItsLeaderHasChosenIsSentAlsoWhenTheTeamFillsUpMeanwhile()
    {
        void Inform(bool matches) => Say(SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO, 0, 0, Foxes, matches ? 1 : 0, 1, 100);
        Tell(() => ServerRole.Object.Set("Level", 30));
        Join("Ann");
        var panel = Show<MyTeamPanel>();
        Inform(matches: true);
        Press(panel.sceneObject.FindChild("BG/TeamLeaderContainer/ModifyInfo")!.Get<Button>());
        // The entry is found by the text it shows, looked up from the same table as the panel's,
        // so the test does not hang on the wording.
        Press(panel.sceneObject.All<Button>().Find(static button => button.sceneObject.GetInChildren<Text>()?.text == TextManager.GetString(Wolves, TextManager.StringType.TeamSubName)));
        Press(panel.sceneObject.FindChild("BG/TeamConditionPanel/confirm")!.Get<Button>());
        // The team stops matching between the confirmation and the yes. Asked is emptied after
        // this, so the requests compared below, in their exact order, come from the yes alone.
        Inform(matches: false);
        Asked.Clear();
        SayYes();
        Assert.That(Asked, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TEAM [17, 0, {Wolves}]", $"CLIENT_CUSTOMMSG_TEAM [14, {Wolves}]", "CLIENT_CUSTOMMSG_TEAM [15, 1, 100]" }));
    }

    /// <summary>A member's answer can come before the question shows, or never.</summary>
    [Test]
    public void TheQuestionBeforeABattleOfTeamsCanComeOnceMoreAndEndsWithTheWait()
    {
        void Inform(S2C_Sub_Match_Msg what) => Say(SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, (int)what);
        Join("Mira", "Ann", "Bo");
        // The second round shows that an answered question can be put again: each round must send
        // its own yes, two in all.
        for (var time = 0; time < 2; time++)
        {
            Inform(S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY);
            _game.Run(1);
            Press(Shown<MatchSetPanel>(), "sure");
        }
        Assert.That(Times("CLIENT_CUSTOMMSG_CHAOS_BATTLE [3, 1]"), Is.EqualTo(2));
        Inform(S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_SUCCESS);
        Assert.That(UIManager.HasPanel<MatchSetPanel>(), Is.False);
    }

    /// <summary>The last of the others may say yes before the server hears of the own answer. To the next question it may take silence for a yes.</summary>
    [TestCase("cancel", false, true)]
    [TestCase("cancel", true, false)]
    [TestCase("sure", false, false)]
    public void WhoeverHasRefusedABattleOfTeamsDoesNotWaitForIt(string answer, bool isAskedAnew, bool isCancelled)
    {
        void Ask() => Say(SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, (int)S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY);
        Join("Mira", "Ann");
        Ask();
        Press(Shown<MatchSetPanel>(), answer);
        // A new question wipes out the earlier refusal, so the success that follows must be
        // accepted. Without it, "cancel" has to lead to a request that begins with 2.
        if (isAskedAnew)
            Ask();
        Say(SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, (int)S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_SUCCESS);
        // Only the start of the request is compared, so its further values do not matter here.
        Assert.That(Times("CLIENT_CUSTOMMSG_CHAOS_BATTLE [2,") > 0, Is.EqualTo(isCancelled));
    }

    [Test]
    public void TheQuestionBeforeAHuntCanComeOnceMoreAndEndsWithTheWait()
    {
        const int asks = 5, answered = 6;
        Join("Mira", "Ann");
        // The number after the sub-message is the wait. The second question below gives 2, so
        // running 7 is enough for the panel to go, while the 20 given here would still be running.
        Say(SERVER_CUSTOMMSG_TEAMOFFER, asks, 20);
        var names = Shown<ChallengReadyPanel>().uiComBind!;
        (bool IsAsked, int Ready) Seen()
        {
            // Reads whether the role is still being asked, and how many rows carry an active ready
            // mark.
            var rows = names.Get<Transform>("prefabContaienr")!;
            return (names.Get<SceneObject>("MemeberContainer")!.activeSelf, Enumerable.Range(0, rows.childCount).Count(i => rows.GetChild(i).sceneObject.FindRecursively("ready")!.activeSelf));
        }

        Say(SERVER_CUSTOMMSG_TEAMOFFER, answered, new WideStr("Ann"), 1);
        var before = Seen();
        Say(SERVER_CUSTOMMSG_TEAMOFFER, asks, 2);
        // Mira counts as ready without a message. Ann's yes makes it two and hides the question;
        // asking again brings the question back and leaves only Mira ready.
        Assert.That((before, Seen()), Is.EqualTo(((false, 2), (true, 1))));
        _game.Run(7);
        Assert.That(UIManager.HasPanel<ChallengReadyPanel>(), Is.False);
    }

    [TestCase(SERVER_CUSTOMMSG_TEAMOFFER, 5, 6, nameof(ChallengReadyPanel))]
    [TestCase(SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, (int)S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY, (int)S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_RESPONSE_MEMBER_STATUS, nameof(MatchSetPanel))]
    [TestCase(SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MEMBER_AGREE, nameof(TeamSetPanel))]
    public void WhoeverIsReadyBeforeThePageHasLoadedIsReadyThere(CallbackDefine message, int asks, int answers, string page)
    {
        const int yes = 1;
        Join("Mira", "Ann", "Bo");
        // Both messages go out without a run of the game between them, so Bo's answer arrives
        // while the page is still loading and has to be kept until it shows.
        ServerRole.SendCustom(message, [asks, 20, 1]);
        ServerRole.SendCustom(message, [answers, new WideStr("Bo"), yes]);
        _game.RunUntil(() => UIManager.GetPanelScript(page) is { isShowing: true });
        var names = UIManager.GetPanelScript(page)!.uiComBind!;
        // The hunt's page has a row for each member with a "ready" child. The other two pages have
        // numbered objects instead, so place 0 is read from "Ready1".
        bool IsReady(int place) => (page == nameof(ChallengReadyPanel) ? names.Get<Transform>("prefabContaienr")!.GetChild(place).sceneObject.FindRecursively("ready") : names.Get<SceneObject>($"Ready{place + 1}"))!.activeSelf;
        // The leader is ready from the start, Ann has not answered, and Bo's early yes must have
        // survived.
        Assert.That((IsReady(0), IsReady(1), IsReady(2)), Is.EqualTo((true, false, true)));
    }

    /// <summary>Only the way there needs the game's further content.</summary>
    [TestCase(11, false)]
    [TestCase(12, true)]
    public void WhoeverIsCalledToAPlaceThatIsStillOnItsWaySeesTheDownload(int place, bool isOnItsWay)
    {
        Alter(Config.packageInfo, new() { dlc = 1, dlcLevels = [1, 60], dlcVersion = 1 }, static to => Config.packageInfo = to);
        Tell(() => ServerRole.Object.Set("Level", 30));
        Say(SERVER_CUSTOMMSG_CALLHELP, new WideStr("Mira"), 12, 1, 1, place, 1, 77L);
        Asked.Clear();
        SayYes();
        // The yes does one of two things: for place 11 it answers the call, for place 12 it opens
        // the download page and sends no answer.
        Assert.That((Times("CLIENT_CUSTOMMSG_RESPONSE_CALLHELP") > 0, UIManager.GetPanelScript<DownloadPanel>() is { isShowing: true }), Is.EqualTo((!isOnItsWay, isOnItsWay)));
    }

    [Test]
    public void NobodyFollowsToAPlaceThatIsStillOnItsWay()
    {
        Alter(Config.packageInfo, new() { dlc = 1, dlcLevels = [1, 60], dlcVersion = 1 }, static to => Config.packageInfo = to);
        Join("Mira", "Ann");
        // Only the leader's scene changes in the record. The download page must come in place of
        // the question whether to go there.
        Tell(() => Team.SetInt(0, Scene, 12));
        Main.TeamLeaderPosChanged(null);
        Shown<DownloadPanel>();
        Assert.That(SystemPrompt.Current, Is.Null);
    }

    [Test]
    public void ATeamThatIsFullMaySetOffWhicheverNewsComesFirst()
    {
        Join("Ann", "Bo");
        Say(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO, 0, 0, 101, 0, 1, 100);
        // The news that the team is full goes out while the record still has two members; the
        // third joins after it. The prompt has to appear in spite of this order.
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_FULL_FOR_INS);
        Join("Cy");
        Shown<SystemPrompt>();
    }

    [Test]
    public void WhoeverJoinsTheTeamShowsBeforeTheArena()
    {
        Open(AFMFunction.AFM_MULTI_ARENA);
        // The page is open before anybody joins, so the second place can only be filled by the
        // change of the team, not by opening the page.
        var page = Show<TeamArenaPanel>();
        Join("Ann", "Bo");
        var second = page.uiComBind!.Get<SceneObject>("role_Player2")!.Get<UICommonBind>()!;
        Assert.That((second.Get<SceneObject>("page_People")!.activeSelf, second.Get<UIText>("txt_Name")!.text), Is.EqualTo((true, "Bo")));
    }
}
