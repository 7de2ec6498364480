/*
 * Checks how the client treats what reaches it unasked: duels, proposals, invitations, broadcasts
 * and rewards. A test sends messages with Say or changes server state with Tell, lets game time
 * pass with _game.Run or RunUntil, then compares what the player sees (Question, panels found by
 * UIManager) or what the client has sent (Asked). Several tests first begin a talk or a fight and
 * end it later, so the order of notice, pause and release is what they prove.
 */
using Vela.Server.Protocol;
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What comes unasked, from any server and at any time.</summary>
public class NoticesOfOthersTests : OwnServerTests
{
    const string Bo = "Bo", Cy = "Cy";

    /// <summary>
    /// Raises onClick directly. The panel must exist already, since the result of GetPanelScript is
    /// dereferenced at once.
    /// </summary>
    static void Press<T>(string button) where T : PanelLogic => UIManager.GetPanelScript<T>()!.uiComBind!.Get<Button>(button)!.onClick.Raise();

    /// <summary>
    /// The seconds say how long the request stands; with 0 it stands until it is answered.
    /// </summary>
    void AskForDuel(string name, int seconds) => Say(SERVER_CUSTOMMSG_INFORMAL_PVP, (int)S2C_InformalPVP_SubMsg.S2C_INFORMAL_PVP_SUBMSG_REQUEST, name, seconds);

    /// <summary>Rare things only show themselves at first. What the time is the server tells after what is in the stalls.</summary>
    [Test]
    public void SellersHearOfEachRareThingThatCanBeBought()
    {
        const string book = "200013";
        const long hour = 3600;
        var now = ServerRole.World.Milliseconds / 1000;
        Tell(() =>
        {
            // The two times lie 10 and 13 seconds ahead, so both pass within the 18 seconds run
            // below and two lines are due.
            foreach (var (stall, seconds) in new[] { (1, 10), (2, 13) })
                Record(DataViewRecordNameDefine.AuctionSellingRecord).AddRow(stall, (long)stall, 0, book, 1, 0, 30, 0, "", now + seconds, now + hour, 0, 0, 0);
        });
        Say(SERVER_CUSTOMMSG_SERVER_TIME, now, now * 1000);
        _game.Run(18);
        Assert.That(ChatModule.GetShowList(ChatType.World)?.Count(static line => line.text.Contains("<url=4,AuctionPanel>")), Is.EqualTo(2));
    }

    /// <summary>
    /// Opens or closes the dialogue that holds questions back, then runs half a second so that the
    /// panel has come or gone before the test goes on.
    /// </summary>
    void Talk(bool on)
    {
        if (on)
            UIManager.CreatePanel<NpcDialogPanel>(true, [600103]);
        else
            UIManager.HidePanel(nameof(NpcDialogPanel));
        _game.Run(.5);
    }

    [TestCase(15, true)]
    [TestCase(0, false, Description = "as long as one likes")]
    public void WhoHuntsOrReadsIsAskedForADuel(int seconds, bool isRefused)
    {
        CRoleObject.ForceHangUp();
        UIManager.CreatePanel<RoleInfoPanel>();
        _game.Run(.5);
        AskForDuel(Bo, seconds);
        Assert.That((Question, Role.HangUp), Is.EqualTo((TextManager.Local("SystemPrompt_PVP", Bo), true)));
        // Twenty seconds outlast the 15 of the first case, so the client refuses by itself with
        // one message. With 0 seconds nothing may be sent.
        _game.Run(20);
        Assert.That(Asked.Where(static asked => asked.Contains("INFORMAL_PVP")), Is.EqualTo(isRefused ? new[] { "CLIENT_CUSTOMMSG_INFORMAL_PVP [2, Bo, 2]" } : []));
    }

    [Test]
    public void WhoTalksMissesADuelButNotOneThatWaits()
    {
        Talk(true);
        // Both requests arrive during the talk. Bo's 3 seconds run out within the 5 that follow
        // and bring his refusal; Cy's request doesn't run out, so it must be asked once the talk
        // ends.
        AskForDuel(Bo, 3);
        AskForDuel(Cy, 0);
        _game.Run(5);
        Assert.That(Asked.Where(static asked => asked.Contains("INFORMAL_PVP")), Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_INFORMAL_PVP [2, Bo, 2]" }));
        Talk(false);
        _game.RunUntil(static () => Question.Contains(Cy));
    }

    /// <summary>And whoever is called to a battle is asked, too, once he has answered the other.</summary>
    [Test]
    public void TheKingsCallAnswersNobodyElse()
    {
        AskForDuel(Bo, 0);
        Say(SERVER_CUSTOMMSG_TRANSLATE_CONFIRM, 9000);
        // Compared before time runs: the call to battle must neither replace Bo's question nor
        // answer it.
        Assert.That((Question.Contains(Bo), Asked.Count(static asked => asked.Contains("INFORMAL_PVP"))), Is.EqualTo((true, 0)));
        _game.Run(.5);
        // The first press answers Bo, and only afterwards does the prompt ask about the battle.
        // The second press must therefore cause the last message, which Asked[^1] reads.
        Press<SystemPrompt>("cancel");
        _game.Run(1);
        Press<SystemPrompt>("sure");
        _game.Run(.3);
        Assert.That(Asked[^1], Is.EqualTo("CLIENT_CUSTOMMSG_CONFIRM_TRANSLATE [1]"));
    }

    [Test]
    public void WhoHasNoLineIsAskedAboutThatFirst()
    {
        // Counts the calls to the connection prompt's callback. It must still be 0 after the talk,
        // or the duel has pushed that prompt aside and answered it.
        var answers = 0;
        Talk(true);
        AskForDuel(Bo, 0);
        UIManager.OpenUILoadingPanel("The server can't be reached.", PromptType.Style.CANCEL_OK, _ => answers++, null, "", "", 0);
        Talk(false);
        _game.Run(2);
        Assert.That((Question, answers), Is.EqualTo(("", 0)));
        _game.Answer(yes: true);
        _game.RunUntil(static () => Question.Contains(Bo));
    }

    [Test]
    public void NobodyIsAskedTwiceWhetherToPartNorOnceItHasHappened()
    {
        void AskToPart() => Say(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_ANOTHER_BREAK);
        Tell(() => ServerRole.Object.SetWide("MarryName", Bo));
        Talk(true);
        AskToPart();
        AskToPart(); // the line broke meanwhile
        Talk(false);
        _game.RunUntil(static () => Question.Contains(Bo));
        _game.Run(.5);
        Press<SystemPrompt>("cancel");
        // Two requests were waiting. After one cancel, two quiet seconds show that the second one
        // wasn't kept.
        _game.Run(2);
        Assert.That(Question, Is.Empty);
        Talk(true);
        AskToPart();
        // The name is emptied while the request still waits, so the end of the talk must bring no
        // question at all.
        Tell(() => ServerRole.Object.SetWide("MarryName", "")); // the other one has parted alone
        Talk(false);
        _game.Run(2);
        Assert.That(Question, Is.Empty);
    }

    [TestCase(0, true)]
    [TestCase(1, false, Description = "it has been held meanwhile")]
    public void WhoTalksIsAskedToTheCeremonyThatIsStillToCome(int state, bool isAsked)
    {
        Talk(true);
        Say(SERVER_CUSTOMMSG_WEDDING_PARTY, (int)S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY, new WideStr(Bo));
        // The state arrives while the talk still holds the invitation back. With 0 Bo's question
        // follows the talk, with 1 it is dropped.
        Say(SERVER_CUSTOMMSG_WEDDING_PARTY, (int)S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE, state);
        Assert.That(Question, Is.Empty);
        Talk(false);
        _game.Run(1);
        Assert.That(Question.Contains(Bo), Is.EqualTo(isAsked));
    }

    [Test]
    public void TheNewestProposalIsShownAndAnswered([Values] bool isLate)
    {
        // A late proposal is stamped 100,000 seconds back, more than a day (86,400), and must be
        // shown and answered like one made now.
        void Propose(string name) => Say(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_RECEVE_APPLY, new WideStr(name), 1, (long)UtilTools.GetTotleSeconds() - (isLate ? 100_000 : 0));
        Open(CRoleObject.AFMFunction.AFM_MARRY);
        Propose(Bo);
        _game.RunUntil(static () => UIManager.GetPanelScript<MarriedSpeakPanel>() is { isShowing: true });
        Propose(Cy);
        Assert.That(UIManager.GetPanelScript<MarriedSpeakPanel>()!.uiComBind!.Get<Text>("Title")!.text, Does.Contain(Cy));
        Press<MarriedSpeakPanel>("Btn_IDo"); // to the other one
        _game.Run(.3);
        Press<MarriedSpeakPanel>("Btn_IDo");
        _game.Run(.3);
        // Two presses, yet one message: nothing may go to Bo, whose proposal was replaced just
        // before the first press, and Cy must not be answered twice.
        Assert.That(Asked.Where(static asked => asked.Contains("MARRY")), Is.EqualTo(new[] { "CLIENT_CUSTOMMSG_MARRY [1, Cy, 1]" }));
    }

    [Test]
    public void TheBookOfTasksOpensForABonusAfterTheFight()
    {
        const int daily = 3, ready = 1;
        Open(CRoleObject.AFMFunction.AFM_DAILY_TASK);
        // The fight has to begin before the bonus arrives, otherwise nothing would hold the page
        // back.
        Tell(() => ServerRole.Object.Set("FightState", 1));
        Tell(() => Record(DataViewRecordNameDefine.TaskBonusRec).AddRow(daily, 0, ready));
        _game.Run(2);
        Assert.That(UIManager.HasPanel<TaskPanel>(), Is.False);
        Tell(() => ServerRole.Object.Set("FightState", 0));
        _game.RunUntil(static () => UIManager.HasPanel<TaskPanel>());
    }

    /// <summary>He may never look around.</summary>
    [Test]
    public void WhomAGuideLeavesFreeSeesHisRewards()
    {
        const int guide = 21001, lookAround = 3;
        Tell(() => Record(DataViewRecordNameDefine.GuideRecordId).AddRow(guide, 1));
        // Row 0 is the guide just added. Changing its column 1 from 1 to 3 in a separate step lets
        // the client see the guide move on.
        Tell(() => Record(DataViewRecordNameDefine.GuideRecordId).SetInt(0, 1, lookAround));
        _game.RunUntil(static () => UIManager.HasPanel<GuidePanel>());
        _game.Run(2);
        RewardPanel.ShowAward(bTask: false, "", [new() { itemInfo = UtilsItem.GetItemInfo("200001", 0), stackNumber = 1 }]);
        _game.RunUntil(static () => UIManager.HasPanel<RewardPanel>(), 3);
    }

    [Test]
    public void EachNewFunctionIsToldOnceOnAnyLayer()
    {
        // This row belongs to the loaded table, so a changed layer would outlive the test; the
        // finally block puts it back even when a step throws.
        var row = UiPanelData.GetTpl(nameof(FunctionPreviewOpenPanel))!;
        var layer = row.Layer;
        var (seen, shows) = (0, false);
        try
        {
            row.Layer = UILayer.SystemTip;
            foreach (var function in new[] { 23, 59 })
            {
                Open((CRoleObject.AFMFunction)function);
                Say(SERVER_CUSTOMMSG_ACTIVATE_FUNCTION, (int)S2C_FuncActivity_SubMsg.S2C_ACTIVATE_FUNCTION_ACTIVATE, function);
            }
            // Samples every 0.1 seconds for 10 seconds and counts each change from hidden to
            // shown: hidden, shown, shown, hidden, shown gives 2. A panel that stays up counts
            // once.
            for (var i = 0; i < 100; i++)
            {
                _game.Run(.1);
                var showed = shows;
                shows = UIManager.GetPanelScript<FunctionPreviewOpenPanel>() is { isShowing: true, IsAside: false };
                seen += shows && !showed ? 1 : 0;
            }
        }
        finally
        {
            row.Layer = layer;
        }
        Assert.That((seen, shows), Is.EqualTo((2, false)));
    }

    [Test]
    public void WhatIsToldToAllRunsWhileSomebodySpeaks()
    {
        Talk(true);
        SystemText.ShowNoneSystemText("The server closes in five minutes.", 1);
        _game.Run(1);
        var notice = UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<UIText>("BroadcastTip")!;
        Assert.That((notice.text, notice.sceneObject.activeInHierarchy), Is.EqualTo(("The server closes in five minutes.", true)));
    }

    [Test]
    public void WhatALevelBringsIsReadAfterTheFight()
    {
        static int Lines()
        {
            return UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<SceneObject>("PropRoot")!.All<UIText>().Count;
        }
        Tell(() => ServerRole.Object.Set("FightState", 1));
        SystemText.ShowRoleProp(Role.needShowPropDic.Keys.First(), 100, 120);
        // Five seconds of fighting must bring no line; the change from 100 to 120 is kept and has
        // to appear within 2 seconds of the end.
        _game.Run(5);
        Assert.That(Lines(), Is.Zero);
        Tell(() => ServerRole.Object.Set("FightState", 0));
        _game.RunUntil(static () => Lines() == 1, 2);
    }

    [Test]
    public void OfSeveralCallsTheLastIsHeardAlsoInAFight()
    {
        Tell(() => ServerRole.Object.Set("FightState", 1));
        // No time passes between the calls, so the second has to take the place of the first, and
        // the fight must not hold it back.
        SystemText.ShowSpeakerInfo("Who hunts?");
        SystemText.ShowSpeakerInfo("Who sings?");
        _game.Run(4);
        var call = UIManager.GetPanelScript<SystemText>()!.uiComBind!.Get<TextPic>("SpeakerTip")!;
        Assert.That((call.text, call.sceneObject.activeInHierarchy), Is.EqualTo(("Who sings?", true)));
    }
}
