using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public sealed partial class ScriptedPlayer // in good company
{
    const float BesideLeader = 3, BehindLeader = 5, FarBehind = 40;
    const int UsualTarget = 502;
    const string Slippers = "feltSlippers";

    /// <summary>Some already go together, and have a place for one more.</summary>
    static void FormTeam(ScriptedPlayer leader, ScriptedPlayer member) => new Team(leader, UsualTarget).Add(member);

    /// <summary>It likes company: whoever asks gets a yes after a moment.</summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_TEAM, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM)]
    void Agree(Args arguments)
    {
        if (arguments is [_, int type, WideStr asker, ..])
            World.After(1 + World.Random.NextDouble(), () => Answer((TeamRequestType)type, asker.Content, agrees: true));
    }

    /// <summary>Whoever calls gets help.</summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_CALLHELP)]
    void ComeToHelp(Args arguments)
    {
        if (arguments is [.., long roleId])
            World.After(1, () => Help(roleId));
    }

    /// <summary>Goes where its leader goes, if it may, and fights whom the leader fights. False when it is its own master.</summary>
    bool FollowLeader()
    {
        if (Team?.Leader is not { Room: { } room } leader || leader == this || room != Room && (room.Run?.MayEnter(this) == false || leader is ScriptedPlayer && WeddingParty is not null))
            return false; // nobody calls a guest away
        if (Level < leader.Level)
            SetLevel(leader.Level); // it learns as fast as its friends
        if (leader.IsSneaking && !IsSneaking)
            AddBuff(Slippers); // on tiptoe, too
        if (room != Room)
            Enter(room, room.Beside(leader, BesideLeader));
        else if (DistanceTo(leader) > FarBehind)
            Put(room.Beside(leader, BesideLeader));
        else if (FoeOf(leader) is { } foe)
            Fight(foe);
        else if (DistanceTo(leader) > BehindLeader)
            Approach(room.Beside(leader, BesideLeader));
        return true;
    }

    /// <summary>Whom the leader fights, or who has gone for one of the team. Of several beasts each takes one of its own: three around one fox are a heap.</summary>
    Npc? FoeOf(Player leader)
    {
        var first = leader.Foe is Npc { IsDead: false } foe && foe.Room == Room && leader.Object.Int("FightState") == 1 ? foe : null;
        if (first is { IsCommon: false })
            return first;
        return Room!.Actors.OfType<Npc>().Where(npc => npc != first && !npc.IsDead && npc.Foe is Player { Team: { } team } && team == Team && npc.Object.Int("FightState") == 1
            && !team.Members.Any(other => other != this && other.Foe == npc)).MinBy(DistanceTo) ?? first;
    }

    /// <summary>Two players whom nobody plays begin a team.</summary>
    [Command("company")]
    static void FormTeamByLine(Player player)
    {
        if (player.Room!.Players.OfType<ScriptedPlayer>().Where(static other => other.Team is null).Take(2).ToArray() is [var leader, var member])
            FormTeam(leader, member);
    }
}
