/*
 * Leads players into the battles for flags and passes on what they ask for once inside. A request
 * to apply goes through WhyNot into one of the world's two queues, and TellWait reports the time
 * left. The queue is given AskToEnter to ask its players, takes their answers from the confirm
 * requests, and has a FlagBattle made for those it hands over. From then on requests find the
 * battle through the player's Outing, and do nothing for somebody who isn't in one.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_GENIE_BATTLE_SUB_MSG;

namespace Vela.Server;

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class BattleNotice
{
    public const int Waits = 627101, NotFromHere = 627102, TooFar = 627103, NotYours = 627104, NotOpen = 627105, NotYourCity = 627106, NoIncome = 627107, Full = 627108;
    public const int InTeam = 131001, WithoutYou = 150022;
}

public sealed partial class World
{
    /// <summary>Those who wait for flags, and for flags against other servers.</summary>
    internal BattleQueue FlagQueue => field ??= NewFlagQueue(isCross: false);
    /// <summary>
    /// A queue of its own, made when first asked for and kept, so that OnApply can tell the two
    /// apart by comparing references.
    /// </summary>
    internal BattleQueue CrossFlagQueue => field ??= NewFlagQueue(isCross: true);

    /// <summary>
    /// The new battle isn't kept here: its constructor opens the room, admits the players and
    /// starts.
    /// </summary>
    BattleQueue NewFlagQueue(bool isCross) => new(this, player => FlagBattle.AskToEnter(player, isCross), Flags.TellWait, players => _ = new FlagBattle(this, isCross, players));
}

/// <summary>The way into the battle for flags, and what players do there.</summary>
static class Flags
{
    /// <summary>
    /// FlagBattle keeps its score and its winner in RedScore, BlueScore and WinCamp, so these names
    /// have to match the ones it sets on the scene.
    /// </summary>
    [Schema]
    static void Declare(ServerSchema schema)
    {
        foreach (var property in (ReadOnlySpan<string>)["RedScore", "BlueScore", "WinCamp", "BattleState", "KillNpcNum"])
            schema.AddProperty(property, OuterDataType.OUTER_TYPE_DWORD);
        schema.AddProperty("StartTime", OuterDataType.OUTER_TYPE_QWORD);
    }

    /// <summary>
    /// The type stands at 1 in the arguments, behind the number of the message. Null for an unknown
    /// type, which callers pass over in silence.
    /// </summary>
    static BattleQueue? QueueOf(Player player, ValueList args) => (BattleApplyType)args.GetInt32(1, 0) switch
    {
        BattleApplyType.BATTLE_APPLY_TYPE_GENIE => player.World.FlagQueue,
        BattleApplyType.BATTLE_APPLY_TYPE_WASTE => player.World.CrossFlagQueue,
        _ => null,
    };

    [Request(CLIENT_CUSTOMMSG_BATTLE_APPLY, C2S_BATTLE_APPLY_SUB_MSG.C2S_BATTLE_APPLY_SUB_MSG_BEGIN)]
    static void OnApply(Player player, ValueList args)
    {
        if (QueueOf(player, args) is not { } queue)
            return;
        // The two battles open separately, so the queue decides which function the player must
        // have.
        var function = queue == player.World.FlagQueue ? CRoleObject.AFMFunction.AFM_GENIE : CRoleObject.AFMFunction.AFM_CORSS_WASTE;
        if (WhyNot(player, function) is { } reason)
        {
            player.Notify(reason);
            return;
        }
        // Added before TellWait, which reads the seconds left from the queues.
        queue.Add(player);
        TellWait(player);
    }

    /// <summary>The notice that says why somebody can't wait for a battle.</summary>
    internal static int? WhyNot(Player player, CRoleObject.AFMFunction function) =>
        !player.IsOpen(function) ? BattleNotice.NotOpen
        : player.Team is not null ? BattleNotice.InTeam
        : !player.CanGo ? BattleNotice.NotFromHere
        : player.World.FlagQueue.Has(player) || player.World.CrossFlagQueue.Has(player) ? BattleNotice.Waits : null;

    [Request(CLIENT_CUSTOMMSG_BATTLE_APPLY, C2S_BATTLE_APPLY_SUB_MSG.C2S_BATTLE_APPLY_SUB_MSG_CANCEL)]
    static void OnCancel(Player player, ValueList args) => QueueOf(player, args)?.Remove(player);

    /// <summary>Tells how long either may take, or that it is over.</summary>
    [Ready]
    internal static void TellWait(Player player)
    {
        // Queues count in seconds, the message in thousandths: 30 seconds left are sent as 30000.
        // Both types are sent each time, whichever of them changed.
        const int milliseconds = 1000;
        foreach (var (type, queue) in (ReadOnlySpan<(BattleApplyType, BattleQueue)>)[(BattleApplyType.BATTLE_APPLY_TYPE_GENIE, player.World.FlagQueue), (BattleApplyType.BATTLE_APPLY_TYPE_WASTE, player.World.CrossFlagQueue)])
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_BATTLE_APPLY, (int)S2C_BATTLE_APPLY_SUB_MSG.S2C_BATTLE_APPLY_SUB_MSG_SHOW_CUTDOWN_TIME, (int)type, queue.SecondsLeft(player) * milliseconds);
    }

    /// <summary>
    /// Any number other than that of BATTLE_CONFIM_CONFIRM is passed on as a no.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_GENIE_BATTLE, C2S_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY)]
    static void OnConfirm(Player player, ValueList args) => player.World.FlagQueue.Answer(player, args.GetInt32(1, 0) == (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);

    [Request(CLIENT_CUSTOMMSG_CROSS_WASTE, C2S_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY)]
    static void OnConfirmCross(Player player, ValueList args) => player.World.CrossFlagQueue.Answer(player, args.GetInt32(1, 0) == (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);

    // In the battle both kinds use the same numbers

    [Request(CLIENT_CUSTOMMSG_GENIE_BATTLE, C2S_GENIE_BATTLE_SUB_MSG_ACTIVE_FLAGE)]
    [Request(CLIENT_CUSTOMMSG_CROSS_WASTE, C2S_GENIE_BATTLE_SUB_MSG_ACTIVE_FLAGE)]
    static void OnTake(Player player, ValueList args) => (player.Outing as FlagBattle)?.Take(player, args.GetObject(1, ObjectID.zero));

    [Request(CLIENT_CUSTOMMSG_GENIE_BATTLE, C2S_GENIE_BATTLE_SUB_MSG_REQUEST_LEAVE)]
    [Request(CLIENT_CUSTOMMSG_CROSS_WASTE, C2S_GENIE_BATTLE_SUB_MSG_REQUEST_LEAVE)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as FlagBattle)?.Leave(player);

    [Request(CLIENT_CUSTOMMSG_GENIE_BATTLE, C2S_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK)]
    [Request(CLIENT_CUSTOMMSG_CROSS_WASTE, C2S_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK)]
    static void OnRanking(Player player, ValueList args) => (player.Outing as FlagBattle)?.TellRanking(player);

    [Request(CLIENT_CUSTOMMSG_GENIE_BATTLE, C2S_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT)]
    [Request(CLIENT_CUSTOMMSG_CROSS_WASTE, C2S_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT)]
    static void OnCall(Player player, ValueList args) => (player.Outing as FlagBattle)?.Call(player, args.GetInt32(1, 0));

    /// <summary>Who waits is asked at once; in a battle one's own side, or another one, wins.</summary>
    [Command("flags ask|win|lose")]
    static void GoOnByLine(Player player, string what)
    {
        // In a battle every word but win gives the victory to the other side. Outside of one the
        // word doesn't matter: the queue against other servers is hurried if the player waits
        // there, else the usual one.
        if (player.Outing is FlagBattle battle)
            battle.WinAtOnce(what == "win" ? battle.SideOf(player) : 3 - battle.SideOf(player));
        else
            (player.World.CrossFlagQueue.Has(player) ? player.World.CrossFlagQueue : player.World.FlagQueue).Hurry();
    }
}
