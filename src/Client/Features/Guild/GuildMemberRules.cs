namespace Vela.Client;

/// <summary>What the list of members goes by, in the order of its columns.</summary>
public enum GuildMemberOrder { Level, Position, Power, Merit, Presence }

public static class GuildMemberRules
{
    /// <summary>First the highest level, the leader, the strongest, the one with most merit, or whoever is here. Equals stay as they were.</summary>
    public static IEnumerable<GuildMemberUnit> Sort(IEnumerable<GuildMemberUnit> members, GuildMemberOrder order, bool isReversed) => order switch
    {
        GuildMemberOrder.Presence when isReversed => members.OrderBy(static member => member.online == 1).ThenByDescending(static member => member.online == 1 ? member.guildPosition : member.offlinehours),
        GuildMemberOrder.Presence => members.OrderByDescending(static member => member.online == 1).ThenBy(static member => member.online == 1 ? -member.guildPosition : member.offlinehours),
        _ when isReversed => members.OrderBy(member => Worth(member, order)),
        _ => members.OrderByDescending(member => Worth(member, order)),
    };

    static int Worth(GuildMemberUnit member, GuildMemberOrder order) => order switch
    {
        GuildMemberOrder.Level => member.level,
        GuildMemberOrder.Position => -member.guildPosition,
        GuildMemberOrder.Power => member.fight,
        _ => member.maxContribution,
    };

    /// <summary>The key of the text that says how long somebody has been away, and its number.</summary>
    public static (string Key, int Number) Absence(GuildMemberUnit member) =>
        member.online == 1 ? ("168", 0) : member.offlinehours < 1 ? ("169", 0) : member.offlinehours < 24 ? ("170", member.offlinehours) : ("171", member.offlinehours / 24);
}
