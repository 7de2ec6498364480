/*
 * Checks the panel of red packets: which cards it lists, what a failed tap does to them and how
 * givers are named. Open has to come first, as it opens the function, shows the panel and sends a
 * list built from Packet; Panel, Cards, Text and Tap all look into that panel afterwards. Tell
 * then sends further answers as the server would, and the tests read the cards by their place in
 * the list.
 */
using Vela.Client.Tests.UI;
using static Vela.Client.MessageDefine.RedPacketS2CMsg;

namespace Vela.Client.Tests.Features;

public class PacketTests : InWorldTests
{
    /// <summary>
    /// Looked up at each use and not kept; before Open has shown the panel there is none to find.
    /// </summary>
    static RedPacketPanel Panel => UIManager.GetPanelScript<RedPacketPanel>()!;
    static Transform Cards => Panel.uiComBind!.Get<SceneObject>("MainContent")!.transform;

    void Tell(MessageDefine.RedPacketS2CMsg what, params Args more)
    {
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RED_PACKET_MODULE, [(int)what, .. more]);
        _game.Run(.3);
    }

    /// <summary>
    /// The six values of one packet, in the order in which the list carries them. Type 0 is listed
    /// for the world and type 1 for the guild.
    /// </summary>
    static Args Packet(string uid, string giver, string words = "Hello", int shares = 8, int type = 0) => [uid, type, new WideStr(giver), shares, new WideStr(words), new WideStr("")];

    /// <summary>The player taps the button, and the list comes. It names more packets than it has.</summary>
    void Open(params Args packets)
    {
        Do("function 77", .3);
        Role.RequestRedPacket(true, -1);
        _game.RunUntil(static () => UIManager.GetPanelScript<RedPacketPanel>() is { isShowing: true });
        _game.Run(.5);
        // The packets stand one after another behind the count, without any borders. The count
        // says 99, so the reading must stop where the values do.
        Tell(RPSC_REV_RED_PACKET_LIST, [99, .. packets]);
    }

    static string Text(int card, string name) => Cards.GetChild(card).sceneObject.Get<UICommonBind>()!.Get<Text>(name)!.text;
    static void Tap(int card) => Cards.GetChild(card).sceneObject.Get<Button>()!.onClick.Raise();

    [Test]
    public void APacketThatIsGoneStaysAway()
    {
        Open([.. Packet("a", "Mira"), .. Packet("b", "Toren"), .. Packet("c", "Wen", type: 1)]);
        Tap(0); // the server doesn't know it
        _game.Run(.3);
        // Mira's card goes after the failed tap, so Toren's moves up to place 0. Wen's packet
        // belongs to the guild and isn't counted here.
        Assert.That((Cards.childCount, Text(0, "Name")), Is.EqualTo((1, "Toren")));
        Do("guild Nine Oars", .3);
        Panel.OpenTab(SendRPType.GUILD_RED_PACKET);
        Assert.That(Text(0, "Name"), Is.EqualTo("Wen"));
        // Going back builds the world's list again, and the packet that is gone may not return
        // with it.
        Panel.OpenTab(SendRPType.WORLD_RED_PACKET);
        Assert.That((Cards.childCount, Text(0, "Name")), Is.EqualTo((1, "Toren")));
    }

    /// <summary>
    /// An empty card text means that no card is left, and an empty last one that nothing is told.
    /// Reasons 0 and 2 take the card away, 3 turns it into a list of takers, and the others leave
    /// it to be tapped.
    /// </summary>
    [TestCase(0, "", "Somebody was quicker: that packet is gone.")]
    [TestCase(1, "Tap to open", "")]
    [TestCase(2, "", "Somebody was quicker: that packet is gone.")]
    [TestCase(3, "Who got what?", "Others have had it all.")]
    [TestCase(4, "Tap to open", "You have had your share of this one.")]
    [TestCase(5, "Tap to open", "Those aren't the words.")]
    public void WhoeverGetsNoShareHearsWhy(int reason, string card, string told)
    {
        Open(Packet("a", "Mira"));
        Tell(RPSC_TAKE_RED_PACKET_FAILED, reason, "a");
        _game.Run(1.5);
        // Without a card there is no child 0 to read, so the empty list is asked for first.
        Assert.That(Cards.childCount == 0 ? "" : Text(0, "ViewDetails"), Is.EqualTo(card));
        Assert.That(GamePanels.Told.LastOrDefault() ?? "", Is.EqualTo(told));
    }

    [Test]
    public void NobodyWaitsLongForAnAnswer()
    {
        Open(Packet("a", "Mira"));
        // Sets the mark of a running request by hand, with no answer to follow; within six seconds
        // the panel must take it back.
        Panel.isC2Sing = true;
        _game.Run(6);
        Assert.That(Panel.isC2Sing, Is.False);
    }

    [Test]
    public void APlayerWhoIsCalledLikeTheGameIsAPlayer()
    {
        // The first giver ends in a number and becomes a warden by name. The second has the same
        // beginning but no number, so he stays a player and his words stay as typed, braces
        // included. The third has braces in his words under an ordinary name.
        Open([.. Packet("a", "system_red_packet_0", "8,PacketWish0"), .. Packet("b", "system_red_packet_me", "{5},PacketWish0", shares: 0), .. Packet("c", "Mira", "{7},x", shares: 0)]);
        Assert.That(Enumerable.Range(0, 3).Select(static card => Text(card, "Name")), Is.EqualTo(new[] { "Warden Halla", "system_red_packet_me", "Mira" }));
        Assert.That(Text(1, "InputStr"), Is.EqualTo("{5},PacketWish0"));
    }
}
