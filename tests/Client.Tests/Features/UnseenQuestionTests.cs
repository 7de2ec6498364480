/*
 * Checks how the client deals with questions that the server sends at a bad moment. The tables
 * Cases and Ends hold one message per row, with the panel it opens, the button to press and the
 * answer expected. A test sends a row's message through the server's role or Say, presses buttons
 * by name, and compares Asked, the messages the client has sent, or Question, the text that the
 * prompt shows. AskOwn puts up a question of the player's own first, so that the server's has to
 * wait behind it.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What the server asks and tells comes at any time. A press that was meant for something else answers nobody.</summary>
public class UnseenQuestionTests : OwnServerTests
{
    /// <param name="Answer">What the button sends; none when it only closes.</param>
    public sealed record Case(string Name, CallbackDefine Message, Args Arguments, string? Answer, string Panel = nameof(SystemPrompt), string Button = Sure)
    {
        /// <summary>
        /// Gives each case a short name in the test list, in place of the record's long text with
        /// all its values.
        /// </summary>
        public override string ToString() => Name;
    }

    const string Bo = "Bo", Own = "Sell all of it?", Sure = "sure";
    const long InTime = 4_000_000_000;

    /// <summary>
    /// Where a row has no answer, the test looks at whether the panel has closed. Times in the
    /// messages must outlast the test, or the clock would answer in place of the press: the way out
    /// of jail has 20000 milliseconds. The adventure's [2, 0] is a yes, although the others say yes
    /// with a 1.
    /// </summary>
    static readonly Case[] Cases =
    [
        new("guild", SERVER_CUSTOMMSG_GUILD, [(int)SCGuildMsg.SC_GUILD_INVITE_JOIN_GUILD, new WideStr(Bo), new WideStr("Just Us")], "CLIENT_CUSTOMMSG_GUILD [53]"),
        new("arena", SERVER_CUSTOMMSG_MELTI_ARENA, [5], "CLIENT_CUSTOMMSG_MULTI_ARENA [2, 1]"),
        new("battle", SERVER_CUSTOMMSG_GENIE_BATTLE, [13, 30, 0], "CLIENT_CUSTOMMSG_GENIE_BATTLE [5, 1]"),
        new("battle between servers", SERVER_CUSTOMMSG_CROSS_WASTE, [1, 30, 1], "CLIENT_CUSTOMMSG_CROSS_WASTE [5, 1]"),
        new("battle of teams", SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY, [(int)S2C_Sub_Match_Msg.S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY], "CLIENT_CUSTOMMSG_CHAOS_BATTLE [3, 1]", nameof(MatchSetPanel)),
        new("adventure", SERVER_CUSTOMMSG_TEAM_INSTANCE, [(int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, 1, 1], "CLIENT_CUSTOMMSG_TEAM_INSTANCE [2, 0]", nameof(TeamSetPanel)),
        new("hunt", SERVER_CUSTOMMSG_TEAMOFFER, [5, 20], "CLIENT_CUSTOMMSG_TEAMOFFER [4, 1]", nameof(ChallengReadyPanel), "BtnReady"),
        new("find", SERVER_CUSTOMMSG_TEAM, [(int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_ROLL, 0, 20, 1, 1, "200001", 1, -1], "CLIENT_CUSTOMMSG_TEAM [100, 1, 0]", nameof(RollPanel), "btn_GiveUp"),
        new("proposal", SERVER_CUSTOMMSG_MARRY, [(int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_RECEVE_APPLY, new WideStr(Bo), 1, InTime], "CLIENT_CUSTOMMSG_MARRY [1, Bo, 1]", nameof(MarriedSpeakPanel), "Btn_IDo"),
        new("revenge", SERVER_CUSTOMMSG_REVENGE_ARENA, [5, 15000, new WideStr(Bo), 0L], "CLIENT_CUSTOMMSG_REVENGE_RING [3, 1]", nameof(EnemyChallengePanel), "AcceptBtn"),
        new("hostage", SERVER_CUSTOMMSG_KIDNAP, [1, 0, 1], "CLIENT_CUSTOMMSG_KIDNAP [2]"),
        new("any camp", SERVER_CUSTOMMSG_SELECT_CAMP, [], "CLIENT_CUSTOMMSG_SELECT_CAMP [3]", nameof(CampChoosePanel), "Camp3"),
        new("way out of jail", SERVER_CUSTOMMSG_JAIL, [(int)JailS2CMsg.JAIL_S2C_LEAVE_JAIL, 20000], "CLIENT_CUSTOMMSG_JAIL [2]"),
        new("way into jail", SERVER_CUSTOMMSG_JAIL, [(int)JailS2CMsg.JAIL_S2C_START_BE_JAIL, 0], null),
        new("one more turn", SERVER_CUSTOMMSG_BUY_INFO, [7, 10, 0, 1], "CLIENT_CUSTOMMSG_BUY_INFO [7]"),
        new("no more turn", SERVER_CUSTOMMSG_BUY_INFO, [7, 10, 1, 1], null),
        new("things moved", SERVER_CUSTOMMSG_TOOL_BOX, [(int)PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX, 0, 3], null),
        new("a tap beside a riddle", SERVER_CUSTOMMSG_ANSWER, [(int)S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_TASK, 20001, 60, 1], null, nameof(AnswerPanel), "_bg_"),
        new("no reward", SERVER_CUSTOMMSG_COMMERCE, [(int)CommerceOptResult.SC_SHOP_RET_PEEK_PAYED_REWARD, 1], null),
        new("long day", SERVER_CUSTOMMSG_ANTI_ADDICTION, [1, 1], null),
        new("end of the visit", SERVER_CUSTOMMSG_RETURN_LOGIN, [], null),
    ];

    /// <summary>They wait for nothing: death closes all else, and a fight ends with the last blow, in the middle of the next press.</summary>
    static readonly Case[] Ends =
    [
        new("death", SERVER_CUSTOMMSG_REVIVE, [(int)ReviveS2CMsg.SC_SKILL_REVIVE, new WideStr("A kind word")], "CLIENT_CUSTOMMSG_REVIVE [0, 1]", nameof(DeadPromptPanel), "Btn_return"),
        new("a vault", SERVER_CUSTOMMSG_SINGLE_COPPY, [(int)SingleCoppyS2CMsg.SINGLE_COPPY_S2C_CHALLENGE_END, 0, 60L, 1], null, nameof(InstanceZoneRewardPanel), "btn_Continue"),
        new("the tower", SERVER_CUSTOMMSG_HERO_PEDIGREE, [(int)S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_FAILUER, 3, 10000], "CLIENT_CUSTOMMSG_HERO_PEDIGREE [0, 3]", nameof(HeroOverPanel), "Btn_Continue"),
        new("the arena", SERVER_CUSTOMMSG_ARENA_MSG, [(int)ArenaS2CMsg.ARENA_S2C_CHALLENGE_END, 0, 0, 0, 5, 4, 4, 0], "CLIENT_CUSTOMMSG_ARENA_MSG [9]", nameof(ArenaOverPanel), "Back"),
        new("an old path", SERVER_CUSTOMMSG_SECRET_SCENE, [(int)SecretSecondMsg.SECRET_SCENE_SHOW_RESULT, 1, 1, 1, 0L, 0L, 0], "CLIENT_CUSTOMMSG_QUERY_SCENE [4]", nameof(SecretCloneOverPanel), "BtnQuitWin"),
    ];

    /// <summary>
    /// What the player's own question has reported. NUnit by default uses one instance for all the
    /// cases of a class, so AskOwn empties it before each use.
    /// </summary>
    readonly List<string> _answers = [];

    static bool Shows(Case question) => UIManager.GetPanelScript(question.Panel) is { isShowing: true };

    static Button ButtonOf(string panel, string button) => UIManager.GetPanelScript(panel)!.sceneObject.FindRecursively(button)!.Get<Button>()!;
    static void Press(string panel, string button) => ButtonOf(panel, button).onClick.Raise();

    void Answer(Case question)
    {
        Press(question.Panel, question.Button);
        _game.Run(.3);
    }

    /// <summary>Something that the player has asked for himself.</summary>
    void AskOwn()
    {
        _answers.Clear();
        SystemPrompt.ShowMsgBox("", Own, PromptType.Style.CANCEL_OK, _ => _answers.Add("yes"), funCancel: _ => _answers.Add("no"));
        _game.RunUntil(static () => Question == Own);
    }

    void LetIn()
    {
        // The guild's invitation and the proposal belong to these two functions, which are opened
        // before a question is sent.
        Open(CRoleObject.AFMFunction.AFM_GUILD_FUNCTION, CRoleObject.AFMFunction.AFM_MARRY);
    }

    [TestCaseSource(nameof(Cases))]
    [TestCaseSource(nameof(Ends))]
    public void APressInTheFirstMomentAnswersNobody(Case question)
    {
        LetIn();
        ServerRole.SendCustom(question.Message, question.Arguments);
        _game.RunUntil(() => Shows(question));
        _game.Run(.1);
        // This press comes 0.1 seconds after the panel shows and must do nothing. It is looked at
        // 0.05 and 0.3 seconds later, so a late answer is noticed too. The press in Answer comes
        // at 0.5 seconds and has to count, so the time in which presses are ignored must end
        // between the two.
        Press(question.Panel, question.Button);
        _game.Run(.05);
        Assert.That(ButtonOf(question.Panel, question.Button).transform.localScale, Is.EqualTo(Vector3.One), "nor does the button say that it was pressed");
        _game.Run(.25);
        Assert.That((Shows(question), Asked.Contains(question.Answer!)), Is.EqualTo((true, false)));
        _game.Run(.1);
        Answer(question);
        Assert.That(question.Answer is { } answer ? Asked.Contains(answer) : !Shows(question));
    }

    [TestCaseSource(nameof(Cases))]
    public void WhatThePlayerIsBeingAskedComesFirst(Case question)
    {
        LetIn();
        AskOwn();
        Say(question.Message, question.Arguments);
        _game.Run(2);
        Assert.That((Question, _answers), Is.EqualTo((Own, Array.Empty<string>())));
        Press(nameof(SystemPrompt), Sure);
        Assert.That(_answers, Is.EqualTo(new[] { "yes" }), "what he has asked for himself is answered at once");
        // The question that came in the meantime isn't lost: it shows as soon as the player's own
        // is out of the way.
        _game.RunUntil(() => Shows(question));
    }

    /// <summary>The answer names no guild.</summary>
    [Test]
    public void OfTwoGuildsThatInviteTheLastIsReadAndAnswered()
    {
        void Invite(string guild) => Say(SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_INVITE_JOIN_GUILD, new WideStr(Bo), new WideStr(guild));
        LetIn();
        Invite("Slow Lanterns");
        _game.Run(1);
        Assert.That(Question, Does.Contain("Slow Lanterns"));
        Invite("Just Us");
        Assert.That(Question, Does.Contain("Just Us"));
        // The second invitation has just taken the place of the first under the player's finger,
        // so the time in which presses are ignored has to start anew. Half a second later the
        // press counts. One answer and an empty prompt at the end show that the first invitation
        // doesn't come back.
        Press(nameof(SystemPrompt), Sure);
        Assert.That(Question, Does.Contain("Just Us"), "that was meant for the first");
        _game.Run(.5);
        Press(nameof(SystemPrompt), Sure);
        _game.Run(2);
        Assert.That((Question, Times("CLIENT_CUSTOMMSG_GUILD [53]")), Is.EqualTo(("", 1)));
    }

    [Test]
    public void WhoseTimeInJailIsOverGoesWhetherOrNotHeHasReadIt()
    {
        AskOwn();
        // The 3000 milliseconds run from when the message arrives, although the prompt is still
        // waiting unseen: nothing is sent after 2 seconds, and one message after 4, while the
        // player's own question stays up.
        Say(SERVER_CUSTOMMSG_JAIL, (int)JailS2CMsg.JAIL_S2C_LEAVE_JAIL, 3000);
        _game.Run(2);
        Assert.That(Asked, Has.No.Member("CLIENT_CUSTOMMSG_JAIL [2]"));
        _game.Run(2);
        Assert.That((Question, Times("CLIENT_CUSTOMMSG_JAIL [2]")), Is.EqualTo((Own, 1)));
    }

    [TestCase(JailS2CMsg.JAIL_S2C_START_BE_JAIL, 0, 0)]
    [TestCase(JailS2CMsg.JAIL_S2C_LEAVE_JAIL, 30_000, 1)]
    public void WhatIsAskedAgainWhileItStillShowsIsAnsweredOnce(JailS2CMsg news, int value, int answers)
    {
        for (var i = 0; i < 3; i++)
        {
            // Sent three times, a second apart. The repeats must not queue up behind the prompt,
            // or one press would leave others to follow; 30 seconds are long enough that the clock
            // sends nothing here.
            Say(CallbackDefine.SERVER_CUSTOMMSG_JAIL, (int)news, value);
            _game.Run(1);
        }
        UIManager.HidePanel(nameof(JailPunishPanel)); // it hides the stick
        Press(nameof(SystemPrompt), Sure);
        _game.Run(.1);
        var stick = Joystick.Find("stick")!;
        var at = UIManager.uiCamera!.WorldToScreen(stick.ring!.position);
        // A finger put down in the middle of the ring is taken by the stick only if no prompt lies
        // in the way.
        InputEvents.Add(new(InputKind.FingerDown, new(at.X, at.Y), Code: 7));
        _game.Run(2);
        Assert.That((UIManager.HasPanel<SystemPrompt>(), Times("CLIENT_CUSTOMMSG_JAIL [2]"), stick.finger >= 0), Is.EqualTo((false, answers, true)), "and whoever walks on isn't held up");
    }

    [Test]
    public void ANoteOnLongPlayingClosesNothingButItself()
    {
        AskOwn();
        Say(SERVER_CUSTOMMSG_ANTI_ADDICTION, 1, 1);
        _game.Run(35);
        Assert.That(Question, Is.EqualTo(Own));
        Press(nameof(SystemPrompt), Sure);
        // The note's time starts when it is seen, not when it arrives: it has waited 35 seconds
        // behind the other question, still shows 28 seconds after that one is closed, and is gone
        // after 33.
        _game.Run(28);
        Assert.That(Question, Is.Not.Empty);
        _game.Run(5);
        Assert.That(Question, Is.Empty);
    }

    [Test]
    public void WhoIsBusyRefusesRevengeAtOnceAndReadsOfItLater()
    {
        Tell(() => ServerRole.Object.Set("CurAction", 1));
        AskOwn();
        Say(SERVER_CUSTOMMSG_REVENGE_ARENA, 5, 15000, new WideStr(Bo), 0L);
        // The refusal, 0 where accepting sends 1, goes out while the player's own question is
        // still up, so the other side needn't wait for him; the news of it comes once that is
        // closed.
        Assert.That((Question, Asked[^1]), Is.EqualTo((Own, "CLIENT_CUSTOMMSG_REVENGE_RING [3, 0]")));
        Press(nameof(SystemPrompt), Sure);
        _game.RunUntil(static () => Question.StartsWith("Somebody wanted revenge"));
    }
}
