using static Vela.Client.RankManager;

namespace Vela.Server;

/// <summary>
/// Answers who is in a ranking, the best first: (world). The cells of each are those that the ranking's row of the table RankInfo names in
/// "ColumnsName"; the place comes by itself.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RankingAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>Who is the best at what. Nothing is kept: each question looks anew.</summary>
static class Rankings
{
    static readonly Dictionary<string, Func<World, IEnumerable<Args>>> All =
        Marks.Calls<RankingAttribute, Func<World, IEnumerable<Args>>>().ToDictionary(static marked => marked.Mark.Name, static marked => marked.Call);

    /// <summary>The rows of a ranking; none for one that there isn't.</summary>
    public static Args[] Of(World world, string name) => All.TryGetValue(name, out var list) ? [.. list(world)] : [];

    /// <summary>The row of a place, the first being 1, without making those of all others.</summary>
    public static Args? At(World world, string name, int place) => All.TryGetValue(name, out var list) ? list(world).ElementAtOrDefault(place - 1) : null;

    /// <summary>Where a column stands in the rows; -1 for one that the ranking doesn't have.</summary>
    public static int Column(World world, string ranking, string column) =>
        Array.IndexOf(world.Tables.Get<RankInfoData>().GetTemplate(ranking, allowNull: true)?.ColumnsName.Split(',') ?? [], column);

    [Ranking("player_fight_power_rank_list")]
    static IEnumerable<Args> ByPower(World world) => Best(world, static player => player.Object.Int("BattleAbility"));

    [Ranking("player_level_rank_list")]
    static IEnumerable<Args> ByLevel(World world) => Best(world, static player => player.Level);

    [Ranking("player_charm_rank_list")]
    static IEnumerable<Args> ByCharm(World world) => Best(world, static player => player.Object.Int(Player.Charm));

    /// <summary>Name, job, VIP level, sex, state of training, level, and what the ranking is about. Whoever has nothing of it isn't in it.</summary>
    internal static IEnumerable<Args> Best(World world, Func<Profile, int> value) =>
        from player in world.People.DistinctBy(static player => player.Name) // some scripted ones live in several scenes
        where value(player) > 0
        orderby value(player) descending, player.Level descending, player.Object.Long("PlayerExp") descending, player.Name
        select new object?[] { new WideStr(player.Name), player.Object.Int("Job") % 10, player.Object.Int("VipLevel"), player.Object.Int("Sex"), player.Object.Int("TrainStateLevel"), player.Level, value(player) };
}

public partial class Player // looks at rankings
{
    const int MostRanked = 100;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_RANKING, ERankingSubMsg.RANKING_SUB_MSG_QUERY)]
    void OnRanking(ValueList args)
    {
        const int firstFilter = 6, beforeCells = 2;
        Did(new Trying("ranking"));
        var (custom, name, start, count) = (args.GetInt32(1, 0), args.GetString(2, ""), Math.Max(args.GetInt32(3, 1), 1), Math.Clamp(args.GetInt32(4, 0), 0, MostRanked));
        var rows = Rankings.Of(World, name);
        for (var i = firstFilter; i + 1 < args.GetCount(); i += 2) // a column, and what it must be
            if (Rankings.Column(World, name, args.GetString(i, "")) is >= 0 and var column && args.GetInt32(i + 1, 0) is var wanted)
                rows = Array.FindAll(rows, row => column < row.Length && row[column] is int value && value == wanted);
        var shown = rows.Index().Skip(start - 1).Take(count).ToArray();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RANKING,
        [
            (int)ERankingSubMsg.RANKING_SUB_MSG_QUERY, custom, name, start, rows.Length, shown.Length, shown.Length == 0 ? 0 : shown[0].Item.Length + beforeCells,
            .. shown.SelectMany(row => row.Item.Prepend(row.Index + 1).Prepend(rows.Length)),
        ]);
    }

    /// <summary>The first place is 0, none is -1.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_RANKING, ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK)]
    void OnOwnPlace(ValueList args)
    {
        var name = args.GetString(1, "");
        var (rows, column) = (Rankings.Of(World, name), Rankings.Column(World, name, "player_name"));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RANKING, (int)ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK,
            column < 0 ? -1 : Array.FindIndex(rows, row => row[column] is WideStr own && own.Content == Name), rows.Length);
    }
}
