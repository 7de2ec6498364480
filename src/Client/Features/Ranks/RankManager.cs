namespace Vela.Client;

/// <summary>
/// Asks the server for rankings, each known by its name. Nothing is kept: each answer goes once to whoever asked last for that
/// ranking, and those who asked in another scene get none.
/// </summary>
public static partial class RankManager
{
    /// <summary>Gets the answer: so many rows of so many cells, from <paramref name="index"/> on.</summary>
    public delegate void OnRank(ValueList args, int row, int col, int index, int start);

    public enum ERankingSubMsg
    {
        RANKING_SUB_MSG_QUERY = 1, RANKING_SUB_MSG_QUERY_SELF_RANK, RANKING_SUB_MSG_UPDATE_ENTRY, RANKING_SUB_MSG_DELETE_ENTRY, RANKING_SUB_MSG_CLEAR,
        RANKING_SUB_MSG_UPDATE_ENTRY_CAL, RANKING_SUB_MSG_CLEAR_PLANNED, RANKING_SUB_MSG_DATE, RANKING_SUB_MSG_SWAP, RANKING_SUB_MSG_CLEAR_AWARD,
    }

    const int FirstRow = 7;

    static readonly Dictionary<(int Custom, string Rank), OnRank?> on_rank_callbacks = [];

    /// <summary>Gets the role's own place, from 1, and how many have one.</summary>
    public static Signal<(int Rank, int Total)> MyRank { get; } = new();

    /// <summary>The role comes into a scene: nobody waits any more.</summary>
    public static void Init()
    {
        on_rank_callbacks.Clear();
        global_rank_callbacks.Clear();
    }

    /// <summary>Asks for the best of a ranking.</summary>
    /// <param name="customID">Tells askers for the same ranking apart.</param>
    public static bool QueryRankProp(int customID, string rankName, int startIndex, int count, OnRank? callback)
    {
        const int top = 1;
        return Query(customID, rankName, callback, [top, count, 0]);
    }

    /// <summary>Asks for those who have something in common, such as the job: "player_career" and its number.</summary>
    public static bool QueryRankProp(int customID, string rankName, int startIndex, int count, OnRank? callback, int queryCount, params Args objects) =>
        Query(customID, rankName, callback, [startIndex, count, queryCount, .. objects]);

    static bool Query(int customID, string rankName, OnRank? callback, Args window)
    {
        if (!GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RANKING, [(int)ERankingSubMsg.RANKING_SUB_MSG_QUERY, customID, rankName, .. window]))
            return false;
        on_rank_callbacks[(customID, rankName)] = callback;
        return true;
    }

    /// <summary>Asks where the role itself stands: <see cref="MyRank"/> answers.</summary>
    public static bool QueryMyRankProp(string rankName) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RANKING, [(int)ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK, rankName]);

    internal static void on_rank(ValueList args)
    {
        switch ((ERankingSubMsg)args.GetInt32(0, 0))
        {
            case ERankingSubMsg.RANKING_SUB_MSG_QUERY when on_rank_callbacks.Remove((args.GetInt32(1, 0), args.GetString(2, "")), out var callback):
                callback?.Invoke(args, args.GetInt32(5, 0), args.GetInt32(6, 0), FirstRow, args.GetInt32(3, 0));
                break;
            case ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK:
                MyRank.Raise((args.GetInt32(1, 0) + 1, args.GetInt32(2, 0)));
                break;
        }
    }

    /// <summary>The rows of an answer, as texts by the names of their columns. None for a ranking that the table doesn't know.</summary>
    public static List<Dictionary<string, string>> OnRankCallBack(ValueList args, int row, int col, int index, int start)
    {
        const int beforeColumns = 2; // a number for nobody, and the place
        var rows = new List<Dictionary<string, string>>();
        if (col <= 0 || RankInfoData.GetTpl(args.GetString(2, "")) is not { } ranking)
            return rows;
        var names = ranking.ColumnsName.Split(',');
        for (var at = index; rows.Count < row && at + col <= args.GetCount(); at += col)
        {
            var cells = new Dictionary<string, string>();
            foreach (var (i, name) in names.Index())
                cells.TryAdd(name, beforeColumns + i < col ? TextOf(args.GetValue(at + beforeColumns + i)) : "");
            rows.Add(cells);
        }
        return rows;
    }

    static string TextOf(Value? cell) => cell?.ValueType switch
    {
        VarType.VT_INT32 => cell.GetInt32().ToString(),
        VarType.VT_INT64 => cell.GetInt64().ToString(),
        VarType.VT_STRING or VarType.VT_WIDESTR => cell.GetString(),
        _ => "",
    };
}

public static partial class MessageHandler // rankings
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_RANKING)]
    static void OnRank(int id, ValueList args, object? context) => RankManager.on_rank(args);
}
