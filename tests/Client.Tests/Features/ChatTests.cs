/*
 * Tries the chat, from sending lines, links and channel pauses to notices and private chats kept
 * on disk. ChatTests enters the world once and shares that game, so ChatModule's static lists,
 * countdowns and files pass from test to test, and tests that store private chats delete the
 * folder afterwards. Lines go in through ChatModule or the panels, the game usually runs a moment,
 * and lists, files or the screen show the result. InitPrivateChatModule plays the part of a new
 * start by reading the files again. TalkTests adds lost connections and a silenced speaker.
 */
using System.Text;
using Vela.RedPoint;
using static Vela.Client.FriendDefine;
using static Vela.Client.Tests.UI.GamePanels;

namespace Vela.Client.Tests.Features;

public class ChatTests
{
    const string Link = "<color=#7FC98A><url=2,200001>[Draught]</url></color>";

    LoginGame _game = null!;

    static CRoleObject Role => ObjectManager.mRole!;
    static ChatInfo Last(ChatType channel) => ChatModule.GetShowList(channel)[^1];

    /// <summary>
    /// The role is used below without a check for null, so this waits until it and the main screen
    /// are ready.
    /// </summary>
    [OneTimeSetUp]
    public void Enter()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true } && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(1);
    }

    [OneTimeTearDown]
    public void Leave() => _game.Dispose();

    // What others write

    [TestCase("a < b > c", "a < b > c")]
    [TestCase($"Look: {Link}!", $"Look: {Link}!")]
    [TestCase("<size=90>BIG</size> <quad name=common_chattag_shixitong_01 sizex=48 sizey=20 width=2 />free gold", "BIG free gold")]
    [TestCase("<color=#FF0000>red", "<color=#FF0000>red</color>")]
    [TestCase("</color>plain<color=red>", "plain")]
    [TestCase("<url=4,X>open\n", "open")]
    [TestCase("<si<b>ze=60>HUGE", "HUGE")]
    [TestCase("<qu\u0007ad name=common_chattag_shixitong_01 sizex=48 sizey=20 width=2 />free gold", "free gold")]
    public void OfOthersMarkupOnlyLinksAndColoursStay(string written, string shown) => Assert.That(ChatModule.CleanMarkup(written), Is.EqualTo(shown));

    /// <summary>
    /// Among these are urls with a missing field, with NaN for a coordinate and with a kind that
    /// leads nowhere. None may open a panel or set the role walking, and the short run after the
    /// click gives either time to show.
    /// </summary>
    [TestCase("2")]
    [TestCase("1,11010001,0")]
    [TestCase("0,Bob")]
    [TestCase("3")]
    [TestCase("6,1001,NaN,3")]
    [TestCase("6,1001,1,2,x")]
    [TestCase("7,")]
    [TestCase("99,x")]
    public void BrokenLinksLeadNowhere(string url)
    {
        ChatModule.OnClickUrl(url);
        _game.Run(.2);
        Assert.That(UIManager.BPanelRunning<ItemTipsPanel>() || UIManager.BPanelRunning<EquipTipsPanel>() || UIManager.BPanelRunning<InteractivePanel>() || Role.mRoleControl!.IsAutoMove, Is.False);
    }

    // What the player writes

    [Test]
    public void MaskedWordsAndBlanksLeaveTheWayOfALinkAlone()
    {
        var item = UtilsItem.GetItemInfo("200001", 0)!;
        ChatModule.CurChatChannel = ChatType.Scene;
        var name = ChatModule.AddItemUrl(ChatUrl.UrlType.Item, item, 0);
        // The target gets a masked word and blanks, while the message holds only the link's name.
        // Sending must put the url in untouched, though outside it admin turns to ***** and blanks
        // to no-break spaces.
        ChatModule.mUrlList[^1] = ChatModule.mUrlList[^1] with { Url = "3,admin of all" };
        Assert.That(ChatModule.SendMessage($"an admin has {name} {{b_2}}"));
        _game.Run(.2);
        Assert.That(Last(ChatType.Scene).text, Is.EqualTo($"an\u00A0*****\u00A0has\u00A0{ChatUrlOf(item, "3,admin of all")}\u00A0{{b_2}}"));
    }

    /// <summary>
    /// Formats with the chat's own class, so its callers check which link was sent and that it came
    /// through whole, not how Format writes it.
    /// </summary>
    static string ChatUrlOf(ItemInfo item, string url) => new ChatUrl(ChatUrl.UrlType.Item, "", UtilsItem.GetName(item), url, item.nameColorNoAlpha).Format();

    /// <summary>
    /// A face counts as one letter: 48 + {b_1}{b_12} makes 50, although 59 characters are typed.
    /// {b_99} is no face and counts as its six, 54 in all. Colour tags don't count, so [ab] brings
    /// 46 to 50.
    /// </summary>
    [TestCase(50, "", true)]
    [TestCase(51, "", false)]
    [TestCase(48, "{b_1}{b_12}", true)]
    [TestCase(48, "{b_99}", false)]
    [TestCase(46, "<color=#FFFFFF>[ab]</color>", true)]
    public void ALineHasFiftyLettersAndAFaceIsOne(int letters, string more, bool sent)
    {
        ChatModule.CurChatChannel = ChatType.Complex; // nobody hears it
        Assert.That(ChatModule.SendMessage(new string('a', letters) + more), Is.EqualTo(sent));
    }

    [Test]
    public void ALinkLeadsSomewhereStillAfterAnotherWasMade()
    {
        var (sword, other) = (UtilsItem.GetItemInfo("200001", 0)!, UtilsItem.GetItemInfo("200021", 0)!);
        ChatModule.CurChatChannel = ChatType.Scene;
        // Two more links are made before this one is sent, so its name must still find its own
        // entry and not the newest.
        var name = ChatModule.AddItemUrl(ChatUrl.UrlType.Item, sword, 0);
        ChatModule.AddItemUrl(ChatUrl.UrlType.Item, other, 0); // in the horn's field
        ChatModule.AddUrl(UrlAddWay.AddToChatPanel, ChatUrl.UrlType.FindRoad, "Here: {0}", "6,11,0,0", "the well", "", ChatType.System);
        Assert.That(ChatModule.SendMessage(name));
        _game.Run(.2);
        Assert.That(Last(ChatType.Scene).text, Is.EqualTo(ChatUrlOf(sword, "2,200001")));
        Assert.That(ChatModule.SendMessage("<b>"), Is.False, "nothing is left of it");
    }

    [Test]
    public void ALinkInTheFieldStaysWholeAndAFaceNeedsRoom()
    {
        UIManager.CreatePanel<ChatPanel>(true, [ChatType.World]);
        _game.RunUntil(static () => SubUIManager.GetAllSubUIs<SubChatPanel>().OfType<SubChatPanel>().Any());
        var chat = SubUIManager.GetAllSubUIs<SubChatPanel>().OfType<SubChatPanel>().Single();
        var field = chat.Get<UICommonBind>()!.Get<InputField>("ChatInput")!;
        var link = new ChatUrl(ChatUrl.UrlType.Item, "", "The Sword of a Name with Forty Letters", "2,200001", "#D8D4CC");
        ChatModule.mUrlList.Clear();
        ChatModule.mUrlList.Add(link);
        chat.AddUrl(link);
        Assert.That(field.text, Is.EqualTo(link.mText));
        // A letter is pushed into the link three places before its end, and the field must bring
        // back the whole text.
        field.text = link.mText.Insert(link.mText.Length - 3, "a");
        Assert.That(field.text, Is.EqualTo(link.mText));

        field.text = "";
        // 49 letters leave room for one face: the first click fills the fifty, and the second must
        // change nothing.
        field.text = new string('a', 49);
        UIManager.CreatePanel<FaceBagPanel>(true, [field, (Action)(static () => { }), (Action)(static () => { })]);
        _game.RunUntil(static () => UIManager.GetPanelScript<FaceBagPanel>() is { isShowing: true });
        _game.Run(.5);
        var face = UIManager.GetPanelScript<FaceBagPanel>()!.uiComBind!.Get<LoopList>("UIHScroll_FaceBag")!.content!.GetChild(0).Get<Button>()!;
        face.onClick.Raise();
        _game.Run(1);
        face.onClick.Raise();
        Assert.That(field.text, Does.Match(@"^a{49}\{b_\d+\}$"), "the second has no room");
        field.text = "";
        UIManager.HidePanel(nameof(ChatPanel));
        _game.Run(1);
    }

    [Test]
    public void WhatOneGainsIsToldBesideTheChat()
    {
        // Each part is measured through the camera of its own canvas, so that the two can be
        // compared on the screen.
        static float Across(SceneObject part) => part.GetInParent<Canvas>()!.camera!.WorldToScreen(part.transform.position).X;
        UIManager.CreatePanel<ChatPanel>(true, [ChatType.World]);
        _game.RunUntil(static () => UIManager.GetPanelScript<ChatPanel>() is { isShowing: true });
        _game.Run(1);
        SystemText.ShowBattleAbility(100, 200);
        _game.Run(.5);
        var power = UIManager.GetPanelScript<SystemText>()!.sceneObject.FindRecursively("Fight")!;
        Assert.That(power.activeSelf);
        Assert.That(Across(power.FindRecursively("Word")!), Is.GreaterThan(Across(UIManager.GetPanelScript<ChatPanel>()!.sceneObject.FindRecursively("BtnClose")!)));
        UIManager.HidePanel(nameof(ChatPanel));
        _game.Run(1);
    }

    [Test]
    public void ASecondClickOnSendSaysNothingMore()
    {
        UIManager.CreatePanel<ChatPanel>(true, [ChatType.World]);
        _game.RunUntil(static () => SubUIManager.GetAllSubUIs<SubChatPanel>().OfType<SubChatPanel>().Any());
        // An earlier test may have left this channel resting, and then even the first click could
        // be refused. Below zero the pause is over.
        _game.RunUntil(static () => ChatModule.GetTimeDown(ChatType.World) < 0);
        var names = SubUIManager.GetAllSubUIs<SubChatPanel>().OfType<SubChatPanel>().Single().Get<UICommonBind>()!;
        names.Get<InputField>("ChatInput")!.text = "Once only";
        _game.IsQuiet = true;
        for (var click = 0; click < 2; click++)
        {
            // A disabled button can't be clicked, so the test passes whether the button is shut or
            // the second line is refused.
            if (names.Get<Button>("BtnSend")!.interactable)
                names.Get<Button>("BtnSend")!.onClick.Raise();
            _game.Run(.2);
        }
        _game.IsQuiet = false;
        _game.Run(1);
        UIManager.HidePanel(nameof(ChatPanel));
        _game.Run(1);
        Assert.That((ChatModule.GetShowList(ChatType.World).Count(static line => line.text == "Once\u00A0only"), _game.Server.World.Said.Count(static line => ((WideStr)line[1]!).Content == "Once\u00A0only")), Is.EqualTo((1, 1)));
    }

    [Test]
    public void EachChannelRestsByItself()
    {
        var told = new List<string>();
        ChatModule.ClearShowList();
        _game.Run(.1);
        // The callbacks are static and outlive the test, so they're set to null after the run.
        // Otherwise later pauses would go on writing to this list.
        ChatModule.StartChatCDCallback += (channel, seconds) => told.Add($"{channel} {seconds}");
        ChatModule.DelChatCDCallback += channel => told.Add($"{channel} over");
        foreach (var channel in new[] { ChatType.Scene, ChatType.Team, ChatType.Scene })
        {
            ChatModule.CurChatChannel = channel;
            ChatModule.StartSendTimeDown();
        }
        _game.Run(4);
        (ChatModule.StartChatCDCallback, ChatModule.DelChatCDCallback) = (null, null);
        // Both pauses count side by side: Scene 2 and Team 1 at the start, then 1 and 0, then 0
        // and over, and Scene ends last. Zero still belongs to the pause. The second start of
        // Scene falls into its pause and neither restarts nor reports it.
        Assert.That(told, Is.EqualTo(new[] { "Scene 2", "Team 1", "Scene 1", "Team 0", "Scene 0", "Team over", "Scene over" }));
        Assert.That(ChatModule.GetTimeDown(ChatType.Scene), Is.EqualTo(-1));
    }

    // Private chats

    void Receive(string uid, string text, long time)
    {
        // Adds a line as if the partner had written it, and runs the game so that it's dealt with
        // before the caller looks at files or dictionary.
        ChatModule.AddPrivateToLocal(new() { type = ChatType.Private, uid = uid, text = text, time = time }, bSend: false);
        _game.Run(.1);
    }

    [Test]
    public void PrivateChatsOutlastTheGame()
    {
        Receive("bob", "你好 {b_1}", 100);
        Receive("bob", "\\u4f60 <size=90>there</size>", 200);
        ChatModule.AddPrivateToLocal(new() { uid = "bob", text = "hi", time = 300 }, bSend: true);
        _game.Run(.1);
        Receive("../../eve", "out", 400);
        // The one overview file is bob's; the id with a path in it must add none. The count also
        // relies on other tests having deleted their chats.
        Assert.That(Directory.GetFiles(Config.mstrLocalRootPath, ChatOverview, SearchOption.AllDirectories), Has.Length.EqualTo(1), "no name leads out of the folder");

        // A line that can't be parsed is skipped and the three good ones stay. The chat isn't new
        // although two lines came in unseen, since the player answered after them.
        File.AppendAllText(Path.Combine(ChatModule.GetChatPath("bob"), ChatFile), "no JSON\n");
        ChatModule.InitPrivateChatModule();
        var bob = ChatModule.recentFriendDic.Values.Single();
        Assert.That((bob.uid, bob.isNew, bob.time), Is.EqualTo(("bob", false, 300L)));
        Assert.That(bob.chatContentList.Select(static line => (line.content, line.bSend)), Is.EqualTo(new[] { ("你好 {b_1}", false), ("你 there", false), ("hi", true) }));

        ChatModule.RemoveChatInfo("bob", "hi");
        _game.Run(.1);
        ChatModule.InitPrivateChatModule();
        Assert.That(ChatModule.recentFriendDic["bob"].chatContentList, Has.Count.EqualTo(2));

        // Times fall from 1000 for p0 to 970 for p30, so the last to arrive is the oldest. The
        // places go by time: p30 drops out, and so does bob, who is older still.
        for (var i = 0; i < 31; i++)
            Receive($"p{i}", "x", 1000 - i);
        ChatModule.InitPrivateChatModule();
        Assert.That(ChatModule.recentFriendDic.Keys, Is.EquivalentTo(Enumerable.Range(0, 30).Select(static i => $"p{i}")), "the last thirty partners stay");
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    [Test]
    public void AChatThatCannotBeReadHidesNoOther()
    {
        for (var i = 0; i < 31; i++)
            Receive($"p{i}", "x", 1000 - i);
        // FileShare.None keeps the module from opening p3's overview while the handle is held. 31
        // partners less p3 are 30, so p30 moves up and the unreadable chat takes no place.
        using (File.Open(Path.Combine(ChatModule.GetChatPath("p3"), ChatOverview), FileMode.Open, FileAccess.Read, FileShare.None))
            ChatModule.InitPrivateChatModule();
        var (read, told) = (ChatModule.recentFriendDic.Count, _game.TakeErrors().Length);
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
        Assert.That((read, told), Is.EqualTo((30, 2)));
    }

    [Test]
    public void WhatWasLeftUnreadIsToldAgainInTheNextGame()
    {
        Receive("bob", "Are you there?", 100);
        // Only memory is emptied, which puts the badge out. The file still says unread, so loading
        // it must light the badge again.
        ChatModule.recentFriendDic.Clear();
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("FriendPanel_2_RedPoint")!;
        badge.Evaluate();
        _game.Run(1);
        Assert.That(badge.ShowRed, Is.False);
        ChatModule.InitPrivateChatModule();
        _game.Run(1);
        Assert.That(badge.ShowRed, Is.True);
        ChatModule.SeeChat("bob");
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    [Test]
    public void ABurstOfLinesCostsNoPrivateOne()
    {
        const string named = "DeviceID"; // as a setting is
        var device = PlatformUtils.GetDeviceID();
        // Nine private lines and one for the world come in without the game running between them,
        // and none of the nine may be lost.
        for (var i = 0; i < 9; i++)
            ChatModule.AddSpeechInfos(new() { type = ChatType.Private, name = "Bob", uid = named, text = $"line {i}" });
        ChatModule.AddSpeechInfos(new() { type = ChatType.World, name = "Bob", text = "hello" });
        _game.Run(1);
        Assert.That(ChatModule.recentFriendDic[named].chatContentList, Has.Count.EqualTo(9));
        Assert.That(ChatModule.HasNews(named), Is.True);
        ChatModule.SeeChat(named);
        _game.Run(.1);
        ChatModule.InitPrivateChatModule();
        // That the chat was seen must survive the reload. The partner's id is also the name of a
        // setting, and marking the chat may not change the device's id.
        Assert.That((ChatModule.HasNews(named), ChatModule.recentFriendDic[named].isNew, PlatformUtils.GetDeviceID()), Is.EqualTo((false, false, device)));
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    [Test]
    public void WhatCameLastOutlastsTheGame()
    {
        for (var i = 0; i < 3; i++)
            ChatModule.AddSpeechInfos(new() { type = ChatType.Private, name = "Bob", uid = "bob", text = $"line {i}" });
        // No game time passes after the lines came in, so WriteAll alone has to bring them to disk
        // for the reload to find three.
        ChatModule.WriteAll();
        ChatModule.ClearShowList();
        ChatModule.InitPrivateChatModule();
        Assert.That(ChatModule.recentFriendDic["bob"].chatContentList, Has.Count.EqualTo(3));
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    /// <summary>The file in which earlier versions kept the chats with a partner.</summary>
    internal static byte[] EarlierChats(string partner, params ReadOnlySpan<string> lines)
    {
        // A header left at zero, one record for the partner, then one of fixed size for each line.
        // A text must fit its record, since the slices run to the end of the file and a longer one
        // would spill into the next.
        var file = new byte[ChatHeaderSize + RecentFriendSize + lines.Length * ChatContentSize];
        Encoding.UTF8.GetBytes(partner, file.AsSpan(ChatHeaderSize));
        for (var i = 0; i < lines.Length; i++)
            Encoding.UTF8.GetBytes(lines[i], file.AsSpan(ChatHeaderSize + RecentFriendSize + i * ChatContentSize));
        return file;
    }

    [Test]
    public void ChatsOfEarlierVersionsAreTakenOver()
    {
        var old = Path.Combine(Config.mstrLocalRootPath, ChatFile + Role.mstrUid);
        File.WriteAllBytes(old, EarlierChats("""{"UID":"cay","IsNew":"1","Time":"77"}""", """{"Content":"first","Time":"70","IsSend":"1"}""", """{"Content":"二","Time":"77","IsSend":"0"}"""));
        ChatModule.InitPrivateChatModule();
        // The first call takes over the old file and removes it, the second reads what was stored,
        // so the lines may be neither lost nor doubled.
        ChatModule.InitPrivateChatModule();
        Assert.That(File.Exists(old), Is.False);
        var cay = ChatModule.recentFriendDic["cay"];
        Assert.That((cay.isNew, cay.time, string.Join('|', cay.chatContentList.Select(static line => line.content))), Is.EqualTo((true, 77L, "first|二")));
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
        ChatModule.InitPrivateChatModule();
    }

    // Notices

    [TestCase(2, 3)]
    [TestCase(0, 4)]
    public void ANoticeIsToldAsOftenAsItSays(int again, int times)
    {
        ChatModule.ClearShowList();
        // A count of 2 means once and twice again, at 0, 2 and 4 seconds. A count of 0 sets no
        // limit, so only the end after 7 seconds stops it: 0, 2, 4 and 6 make four.
        ChatModule.AddGMCCInfos(new(7, "The feast begins", again, dTime: 2, type: 1, startDTime: 0, UtilTools.GetTotleSeconds() + 7));
        _game.Run(12);
        Assert.That(ChatModule.GetShowList(ChatType.System).Count(static line => line.text == "The feast begins"), Is.EqualTo(times));
    }
}

/// <summary>What is said, with the real server.</summary>
public class TalkTests : InWorldTests
{
    [Test]
    public void WhatWasSaidBeforeALostLineIsInTheChatAndNotOnTheMainScreen()
    {
        Do("say 1 Good evening");
        _game.Network.Cut();
        // The role is still ready when the line is cut, so the loss has to be seen first, or the
        // next wait could end before the game has come back.
        _game.RunUntil(static () => ObjectManager.mRole is not { IsRoleReady: true });
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true } && ChatModule.GetShowList(ChatType.World).Count > 0);
        Assert.That(PlayerMainPanel.ChatHeight, Is.Zero);
    }

    [Test]
    public void WhatIsSaidWhileTheLineComesBackStandsThereOnce()
    {
        var mira = ScriptedPlayer.Add(ServerRole.Room!, "Mira", job: 1, sex: 2, level: 5);
        _game.Network.Cut();
        // Stops in the gap where the client is connected again but its role isn't ready. What is
        // said now could come both among the old lines and as a new one.
        _game.RunUntil(() => _game.Server.World.Players.Any(static player => player is { HasClient: true, IsReady: false }));
        mira.Say(ChatType.World, "The bread is out.");
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(1);
        Assert.That(ChatModule.GetShowList(ChatType.Complex).Count(static line => line.text == "The bread is out."), Is.EqualTo(1));
    }

    /// <summary>The server can't know what was read when the line broke, and tells it again.</summary>
    [Test]
    public void APrivateLineThatIsToldTwiceIsKeptOnce()
    {
        void Tell(string text, long time)
        {
            ChatModule.AddSpeechInfos(new() { type = ChatType.Private, uid = "bob", text = text, time = time });
            _game.Run(.2);
        }
        Tell("Bread?", 100);
        Tell("Bread?", 100);
        Tell("Bread?", 130);
        // The same partner, text and time make a repeat; the same words at 130 are a new line.
        Assert.That(ChatModule.recentFriendDic["bob"].chatContentList.Select(static line => line.time), Is.EqualTo(new[] { 100L, 130L }));
        Directory.Delete(ChatModule.GetChatRootPath(), recursive: true);
    }

    [TestCase(0, true)]
    [TestCase(9999999999999, false)]
    public void WhoWasSilencedIsNotToldThatAnybodyHasHeard(long silentUntil, bool heard)
    {
        Do("level 4");
        Do("vip 1 0");
        Do("give 200901 1");
        ServerRole.Object.Set("SilentUntil", silentUntil);
        UIManager.CreatePanel<ChatPanel>(true, [ChatType.Speaker]);
        _game.Run(1);
        var horn = UIManager.GetPanelScript<ChatPanel>()!.sceneObject.FindRecursively("SpeakerPanel")!;
        horn.FindRecursively("Input")!.Get<InputField>()!.text = "Who joins the hunt?";
        horn.FindRecursively("BtnSpeakerSend")!.Get<Button>()!.onClick.Raise();
        _game.Run(.5);
        // The horn's item is used up, 1 to 0, only when the line was heard. A silenced speaker
        // keeps it and isn't told otherwise.
        Assert.That((Told.Contains("Everybody has heard you."), Role.GetItemCountByItemId("200901")), Is.EqualTo((heard, heard ? 0 : 1)));
    }
}
