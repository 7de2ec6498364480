namespace Vela.Server;

public sealed partial class GuildHall // members whom nobody plays
{
    const int Company = 3;

    /// <summary>Some are always there.</summary>
    void BringCompany()
    {
        if (!World.HasScriptedPlayers)
            return;
        var present = World.Players.Select(static player => player.Name).ToHashSet();
        var away = _guild.Members.Where(member => !_guild.IsPlayed(member) && !present.Contains(member.Name)).ToArray();
        World.Random.Shuffle(away);
        foreach (var member in away.Take(Company))
        {
            member.Uid = member.Name; // by this it is known as one
            ScriptedPlayer.Add(Room, member.Name, member.Job, member.Sex, member.Level);
        }
    }
}

public sealed partial class World
{
    internal bool HasScriptedPlayers => _settings.ScriptedPlayers > 0;
}

public sealed partial class ScriptedPlayer
{
    /// <summary>In the hall of its guild the hens are for those who play, and they begin with the boss.</summary>
    bool HuntsHere => Hall is null;

    /// <summary>Somebody has begun.</summary>
    internal void HelpAgainst(Npc boss)
    {
        if (!IsDead)
            _prey = boss;
    }
}
