namespace Vela.Server;

static class GuildRanking
{
    /// <summary>Guilds whose members have given most: the name, and how much.</summary>
    [Ranking("guild_devote_rank_list")]
    static IEnumerable<Args> ByGifts(World world) =>
        from guild in world.Guilds.Ranked
        let gifts = guild.Members.Sum(static member => (long)member.Merit)
        where gifts > 0
        orderby gifts descending, guild.Name
        select new object?[] { new WideStr(guild.Name), (int)Math.Min(gifts, int.MaxValue) };
}
