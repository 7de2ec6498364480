namespace Vela.Server;

public sealed partial class ScriptedPlayer // in good company
{
    const float BesideLeader = 4, BehindLeader = 6.5f, InHisWay = 2.5f, FarBehind = 40;
    /// <summary>Between those of a team who fight ordinary beasts.</summary>
    const float FromMates = 4.5f;
    /// <summary>So far from them it looks for a new one: in a fight all come nearer.</summary>
    const float FarFromMates = 6.5f;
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
            Enter(room, PlaceBeside(leader));
        else if (DistanceTo(leader) > FarBehind)
            Put(PlaceBeside(leader));
        else if (FoeOf(leader) is { } foe)
            Fight(foe);
        else if (DistanceTo(leader) > BehindLeader || !IsMoving && DistanceTo(leader) < InHisWay && leader.Object.Int("FightState") == 1)
        {
            var beside = PlaceBeside(leader);
            Approach(beside, dry: Room!.Ground.IsDry(beside));
        }
        return true;
    }

    /// <summary>To his left or right and a little behind, so that he sees where he goes.</summary>
    Vector2 PlaceBeside(Player leader)
    {
        const float aside = 1.9f;
        var isLeft = Team!.Members.Where(member => member != leader).ToList().IndexOf(this) % 2 == 0;
        var (sin, cos) = MathF.SinCos(leader.Object.GetOrient() + (isLeft ? -aside : aside));
        return leader.Room!.Ground.Reach(leader.Place, leader.Place + new Vector2(sin, cos) * BesideLeader);
    }

    /// <summary>It comes from beside whoever plays there: one sees him and his foe, and the others left and right of them.</summary>
    private protected override float WayFrom(Actor foe)
    {
        const float near = 9, aside = MathF.PI / 2, beyond = 2.2f;
        var way = base.WayFrom(foe);
        if (Room!.Players.Where(other => other.HasClient && other != foe && !other.IsDead && !IsEnemy(other) && other.DistanceTo(foe) < near).MinBy(foe.DistanceTo) is not { } player)
            return way;
        var line = Direction(foe.Place, player.Place);
        return line + (foe is Npc { IsCommon: true } ? beyond : aside) * (MathF.IEEERemainder(way - line, MathF.Tau) < 0 ? -1 : 1);
    }

    /// <summary>Only a boss is worth standing beside each other, and only for those without a bow or a staff.</summary>
    private protected override float ElbowsAt(Actor foe) => !IsInBattle && (FightsFromAfar || foe is Npc { IsCommon: true }) ? FromMates : base.ElbowsAt(foe);

    /// <summary>
    /// Whom the leader fights, when that is a boss or a beast with a name. Of ordinary ones each takes one of its own, some steps from the others of the team where there is one:
    /// three around one fox are a heap.
    /// </summary>
    Npc? FoeOf(Player leader)
    {
        const float farthest = 14;
        if (leader.Object.Int("FightState") != 1)
            return Prey(static _ => true);
        var first = leader.Foe is Npc { IsDead: false } foe && foe.Room == Room ? foe : null;
        if (first is { IsCommon: false })
            return first;
        if (Foe is Npc { IsDead: false, IsCommon: true } own && own.Room == Room && own != first && own.DistanceTo(leader) < farthest && HasRoomAt(own, FromMates))
            return own;
        return Prey(npc => HasRoomAt(npc, FarFromMates))
            ?? Room!.Actors.OfType<Npc>().Where(npc => npc.IsCommon && !npc.IsDead && IsEnemy(npc) && npc.DistanceTo(leader) < farthest && !IsMates(npc) && HasRoomAt(npc, FarFromMates) && !IsSomebodyElses(npc)).MinBy(DistanceTo)
            ?? Prey(npc => npc != first && HasRoomAt(npc, FromMates)) ?? Prey(npc => npc != first) ?? first;
    }

    /// <summary>The next one who has gone for somebody of the team, and whom nobody else of it fights.</summary>
    Npc? Prey(Predicate<Npc> suits) => Room!.Actors.OfType<Npc>().Where(npc => !npc.IsDead && npc.Foe is Player { Team: { } team } && team == Team && npc.Object.Int("FightState") == 1
        && !IsMates(npc) && suits(npc)).MinBy(DistanceTo);

    bool IsMates(Npc prey) => Team!.Members.Any(other => other != this && other.Foe == prey);

    bool HasRoomAt(Npc prey, float apart) => Team!.Members.All(other => other == this || other.Room != Room || other.DistanceTo(prey) > apart);

    /// <summary>Two players whom nobody plays begin a team.</summary>
    [Command("company")]
    static void FormTeamByLine(Player player)
    {
        if (player.Room!.Players.OfType<ScriptedPlayer>().Where(static other => other.Team is null).Take(2).ToArray() is [var leader, var member])
            FormTeam(leader, member);
    }
}
