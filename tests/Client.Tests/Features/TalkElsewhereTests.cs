/*
 * Checks that chat text reaches the channel or friend it was meant for while other news comes in.
 * The test plays the server: Tell and Say change what the client knows, and Said lists the chat
 * messages the client has sent, with channel, receiver and text. Drafts, chosen friends and
 * recordings live in the panels and in ChatModule and GVoiceModule, which outlast a single panel,
 * so tests put back what they changed there.
 */
using Vela.Engine.Tests;
using static Vela.Client.CallbackDefine;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Whatever the server tells meanwhile, words go to those for whom they were written, and none are lost.</summary>
public class TalkElsewhereTests : OwnServerTests
{
    const string Guild = "The Slow Lanterns";

    /// <summary>
    /// The files go first and the module starts anew after that; the other way round it would read
    /// the old talks into memory again.
    /// </summary>
    [TearDown]
    public void ForgetTalks()
    {
        if (Directory.Exists(ChatModule.GetChatRootPath()))
            Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    /// <summary>
    /// Asked anew at each use, so it also holds what was sent since the last look.
    /// </summary>
    string[] Said => AskedFor("CLIENT_CUSTOMMSG_CHAT [");

    static InputField Field(PanelLogic panel) => panel.sceneObject.FindRecursively("ChatInput")!.Get<InputField>()!;

    // To all

    /// <summary>The call has two lines. A second one finds that the guild's channel rests.</summary>
    [TestCase(1)]
    [TestCase(2)]
    public void WhoCallsTheGuildStillSpeaksWhereItDidBefore(int calls)
    {
        // The text gets a line break of its own, to show that the message sent has none: the two
        // lines are joined without a space.
        Reword(("318", "{0} lies here,\nbecause of {1}: "));
        Tell(() =>
        {
            ServerRole.Object.Set("Level", 10);
            ServerRole.Object.SetWide("GuildName", Guild);
            ServerRole.Object.Set("Dead", 1);
        });
        Say(SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, 0L, DeadPromptPanel.ByPlayer, new WideStr("Osk"));
        var death = Shown<DeadPromptPanel>();
        var ways = death.uiComBind!.Get<UICommonBind>("Field")!;
        Press(ways.Get<Button>("ChatBtn"));
        Press(death, "BtnWorld");
        // The world's channel was chosen before, and the call goes to the guild. With two presses
        // still only one message may go out.
        for (var i = 0; i < calls; i++)
            Press(ways.Get<UIButton>("Btn_help"));
        Assert.That(Said, Has.Length.EqualTo(1).And.All.StartsWith($"CLIENT_CUSTOMMSG_CHAT [{(int)ChatType.Guild}, 0, Ann lies here,because of Osk: <color={TextColors.CallForHelp}><url=6,"));
        Assert.That(death.sceneObject.FindRecursively("BtnSend")!.Get<Button>()!.interactable, "the world's channel doesn't rest");
        Field(death).text = "Good evening!";
        Press(death, "BtnSend");
        // The call must not leave the guild's channel chosen: what is typed next still goes to the
        // world.
        Assert.That(Said[^1], Does.StartWith($"CLIENT_CUSTOMMSG_CHAT [{(int)ChatType.World}, "));
    }

    [Test]
    public void TheChatOpensAgainAsItDidFirst()
    {
        InputField OpenField() => Field(Show<ChatPanel>(ChatType.World));
        Tell(() => ServerRole.Object.Set("Level", 10));
        // Noted before the faces open, to be compared after the panel was hidden with them and
        // shown again.
        var place = OpenField().transform.position;
        Press(Shown<ChatPanel>(), "BtnExpression");
        UIManager.HidePanel(nameof(ChatPanel)); // over the faces, as when somebody takes the player into a team
        _game.Run(1);
        var field = OpenField();
        Assert.That(field.transform.position, Is.EqualTo(place));
        field.text = "Good evening!";
        // Were the field's handler attached a second time by the second opening, one submit would
        // send the text and then complain about an empty field.
        field.onSubmit.Raise(field.text);
        _game.Run(.3);
        Assert.That((Said.Length, UI.GamePanels.Told.Length), Is.EqualTo((1, 0)), "it is sent, and nobody complains that there is nothing to send");
    }

    [Test]
    public void ACallOfSeveralLinesKeepsItsLinkAndNoBadWords()
    {
        Tell(() => ServerRole.Object.SetWide("GuildName", Guild));
        var panel = Show<UnionPanel>();
        panel.OpenSubUI(UnionPanel.SubUIType.Hiring, []);
        // The second break splits a bad word. The lines are joined before the words are checked,
        // so "ad" and "min" become five stars, and the link is added whole after that.
        panel.sceneObject.FindRecursively("UIInputHiringText")!.Get<InputField>()!.text = "Come in,\nsays the ad\nmin. ";
        Press(panel, "Btn_Send");
        Assert.That(Said, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_CHAT [{(int)ChatType.World}, 0, Come in,says the *****. <color={MessageHandler.JoinColor}><url=7,{Guild}>[{TextManager.Local(287)}]</url></color>]" }));
    }

    /// <summary>Escape is for the film: the field behind it doesn't hear of it.</summary>
    [Test]
    public void WhatSomebodyWritesAsAFilmBeginsStandsThereAfterwards()
    {
        const string words = "Who has seen my left sho";
        Field(Show<ChatPanel>(ChatType.World)).Focus();
        InputEvents.Add(new(InputKind.Text, Text: words));
        _game.Run(.2);
        ServerRole.ShowFilm(12);
        // The keys may only come once the film runs, or the field would rightly take them.
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        _game.Run(.5);
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)Key.Escape));
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)Key.Escape));
        // This letter would complete the last word, so the field's text shows at once whether it
        // heard anything during the film.
        InputEvents.Add(new(InputKind.Text, Text: "e"));
        _game.Run(.5);
        Instance.Get<SequenceControl>()!.StopAllCG(true);
        _game.Run(1);
        Assert.That((ChatModule.CurInputContent, Field(Show<ChatPanel>(ChatType.World)).text), Is.EqualTo((words, words)));
        // The draft is static and would otherwise stand in the field of the next test.
        ChatModule.CurInputContent = "";
    }

    // To one

    [TestCase(true)]
    [TestCase(false, Description = "and a new friend comes first afterwards")]
    public void WordsForAFriendWhoGoesReachNobodyElse(bool isAnotherThere)
    {
        Befriend("Mira");
        if (isAnotherThere)
            Befriend("Toren");
        var panel = Show<FriendPanel>();
        Press(panel, "friendlist");
        _game.Run(1);
        Field(panel).text = "I can't stand Toren.";
        // Going to Toren and back to Mira must keep the draft; it is lost only when its friend
        // goes.
        if (isAnotherThere)
            panel.SelectFriendTab("Toren");
        panel.SelectFriendTab("Mira");
        Assert.That(Field(panel).text, Is.Not.Empty, "whoever looks at another talk goes on writing");
        // Mira was befriended first, so hers is row 0. Without Toren the list is empty for a
        // moment, and he then comes as a new friend.
        Tell(() => Record(FriendMemRecordId).DeleteRow(0));
        if (!isAnotherThere)
            Befriend("Toren");
        _game.Run(1.5);
        Assert.That(panel.selectUId, Is.EqualTo("Toren"));
        // Toren is chosen now without anybody's doing. The words about him were meant for Mira, so
        // the button must find nothing to send.
        Press(panel, "ButtonSend");
        Assert.That(Said, Is.Empty);
        Field(panel).text = "Good evening!";
        Press(panel, "ButtonSend");
        Assert.That(Said, Has.Length.EqualTo(1).And.All.EndsWith(", Toren]"));
    }

    [Test]
    public void WhoFindsNoRoomForARecordingCanSpeakAgain()
    {
        var inTheWay = Directory.CreateDirectory(Path.Combine(Config.mstrLocalRootPath, "Spoken.wav")); // as a full disk: it can't be written
        Microphone.StandIn = (AudioClip)AssetManager.Load("Sounds/won", AssetManager.TYPERES.ETE_MUSIC_OGG)!;
        GVoiceModule.SendAudioMessage(ChatType.World);
        _game.Run(1);
        GVoiceModule.StopAudioSpeech();
        _game.Run(1);
        GVoiceModule.SendAudioMessage(ChatType.World);
        // Read before the cancel, which ends the talk. Had the failed writing left the first
        // recording open, the second could not begin.
        var speaks = GVoiceModule.bStartTalk;
        GVoiceModule.CancelAudioMessage();
        // Put back before the assertion, so that a failure leaves neither the clip nor the folder
        // behind. The one error expected is that of the failed writing.
        Microphone.StandIn = null;
        inTheWay.Delete();
        Assert.That((speaks, _game.TakeErrors().Length), Is.EqualTo((true, 1)));
    }

    /// <summary>What is fetched to be heard, others have made: here it looks like the chats that an earlier version kept.</summary>
    [Test]
    public void ARecordingOfOthersIsNoTalkOfTheRole()
    {
        // Null means that there was no such entry, and then it is removed afterwards rather than
        // set to nothing.
        var address = Config.mDictUpdaterHttp.GetValueOrDefault("PhotoUrl");
        using var web = new LocalWeb(static (_, _, response) => response.OutputStream.Write(ChatTests.EarlierChats("""{"UID":"osk","IsNew":"1","Time":"77"}""", """{"Content":"You owe me a crown.","Time":"77","IsSend":"0"}""")));
        Config.mDictUpdaterHttp["PhotoUrl"] = web.Address;
        GVoiceModule.DownloadFileByUrl(web.Address + "voice");
        _game.Run(1);
        if (address is null)
            Config.mDictUpdaterHttp.Remove("PhotoUrl");
        else
            Config.mDictUpdaterHttp["PhotoUrl"] = address;
        // Without this the test would also pass if nothing had been fetched at all. The module
        // then starts anew and must not take the fetched file for a talk.
        Assert.That(File.ReadAllBytes(GVoiceModule.GetChatFilePath("")), Is.Not.Empty, "it has come");
        ChatModule.InitPrivateChatModule();
        Assert.That(ChatModule.recentFriendDic, Is.Empty);
    }
}
