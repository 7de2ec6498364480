/*
 * Passes what a player types on to those who hear the channel. OnChat drops voices and holds back
 * world lines that follow too quickly; Say then checks the length, picks the hearers and sends
 * each the line with details about the speaker. SayByLine calls Say directly, so the cool-down
 * doesn't hold it back.
 */
using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // what it says
{
    // Channels
    protected const int PrivateChat = 0, WorldChat = 1, SceneChat = 7;
    const int LongestLine = 200;
    const int WorldChatCoolDown = 52, WorldChatRest = 5000;

    /// <summary>Tells everybody one of the data's messages.</summary>
    [Command("tell MESSAGE [WORD…]")]
    static void TellAll(Player player, int message, string[] words)
    {
        foreach (var hearer in player.World.Players)
            hearer.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, [message, .. words.Select(static word => new WideStr(word))]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CHAT)]
    void OnChat(ValueList args)
    {
        if (args.GetInt32(1, 0) != 0) // a recorded voice
            return;
        var channel = args.GetInt32(0, 0);
        if (channel == WorldChat)
        {
            // A world line that comes too early is dropped without a notice; other channels don't
            // wait.
            if (!IsRested(WorldChatCoolDown))
                return;
            CoolDown(WorldChatCoolDown, WorldChatRest);
        }
        Say(channel, args.GetString(2, ""), args.GetString(3, ""));
    }

    /// <summary>Another player says something in a channel.</summary>
    [Command("say CHANNEL WORD…")]
    void SayByLine(int channel, string[] words) => (World.Players.FirstOrDefault(player => player != this) ?? this).Say(channel, string.Join(' ', words), Name);

    /// <param name="to">The name of the player who hears a private line.</param>
    public void Say(int channel, string text, string to = "")
    {
        // An empty line or one of more than 200 characters is dropped silently; exactly 200 still
        // pass.
        if (text.Length is 0 or > LongestLine)
            return;
        // A private line reaches nobody if no player has that name. A channel not named here is
        // heard by everybody.
        var hearers = channel switch
        {
            PrivateChat => World.Players.Where(player => player.Name == to),
            SceneChat => Room!.Players,
            _ => World.Players,
        };
        // The copy fixes the hearers before the first is told, so a change among the players can't
        // break the loop.
        foreach (var player in hearers.ToArray())
        {
            Args line =
            [
                channel, 0, new WideStr(text), new WideStr(Name), Level, new WideStr(Object.Text("GuildName")), Object.Int("Sex"), Object.Int("Job"),
                Object.Int("VipLevel"), Object.Text("HeadPhoto"), Object.Int("ServerID"), World.Milliseconds / 1000,
            ];
            // The end depends on the channel: the camp for a scene, the speaker's Uid for a
            // private line, otherwise nothing.
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPEECH,
                [.. line, .. channel switch { SceneChat => [Object.Int("Camp")], PrivateChat => [Object.Text("Uid")], _ => Array.Empty<object?>() }]);
        }
    }
}
