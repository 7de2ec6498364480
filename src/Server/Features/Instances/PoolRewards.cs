/*
 * Keeps count of the boss rewards a player has earned but not yet taken, in a record with one row
 * per boss. Add raises the count; a request from the client lets Take empty the record, outside
 * the boss scene, and give the award of each boss as often as it was counted.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>What bosses of the pool leave for a role: it takes all of it once it is out of there.</summary>
static class PoolRewards
{
    const string Waiting = DataViewRecordNameDefine.BeastSoulDropRec;
    const int CountColumn = 1;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Waiting, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);

    [Entering]
    static void Prepare(Player player) => player.Record(Waiting);

    internal static void Add(Player player, string boss)
    {
        var waiting = player.Record(Waiting);
        for (var row = 0; row < waiting.GetRowCount(); row++)
            if (waiting.GetRow(row)!.GetString(0, "") == boss)
            {
                // A boss that is there already keeps its one row: a count of 2 becomes 3.
                waiting.SetInt(row, CountColumn, waiting.GetRow(row)!.GetInt32(CountColumn, 0) + 1);
                return;
            }
        waiting.AddRow(boss, 1);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, MessageDefine.CS_PoolBOSS_MSG.BS_C2S_TAKE_REWARD)]
    static void Take(Player player, ValueList args)
    {
        if (player.Room?.Kind.sSceneMode == "BeastSoulScene")
            return;
        var waiting = player.Record(Waiting);
        // ToArray reads the rows before Clear does away with them; a query still open would look
        // for them too late.
        var found = Enumerable.Range(0, waiting.GetRowCount()).Select(row => (Boss: waiting.GetRow(row)!.GetString(0, ""), Count: waiting.GetRow(row)!.GetInt32(CountColumn, 0))).ToArray();
        waiting.Clear();
        foreach (var (boss, count) in found)
            if (player.World.Tables.Get<BeastSoulBossData>().GetBossItem(int.Parse(boss)) is { } item)
                player.GiveReward(item.AwardID, count, isShown: false);
    }
}
