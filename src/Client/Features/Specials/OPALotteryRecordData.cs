/*
 * Keeps the player's winnings on the wheels as rows of a role table, tells listeners of each new
 * row that can be loaded, and turns the rows into the list items that show them.
 */
namespace Vela.Client;

/// <summary>What the player has won on a wheel.</summary>
public readonly record struct OPALotteryRecordItem(RecordItem Values) : IRecordItem
{
    public long uid => Values.GetInt64(column: 0, missing: 0);
    public int activityId => Values.GetInt32(column: 1, missing: 0);
    public int type => Values.GetInt32(column: 2, missing: 0);
    public string rewardInfo => Values.GetString(column: 3, missing: "");
}

public sealed class OPALotteryRecordData() : RecordData<long, OPALotteryRecordItem>(columns: 4, static values => new(values))
{
    /// <summary>A row came.</summary>
    public UserDelegate AddOPALotteryRDCallback { get; } = new();

    public override void OnRecordNewRow(CGameObject obj, Core.GameTable table, int nRow)
    {
        // The base handles the row first, so listeners are called only after that. A row that
        // can't be loaded calls nobody.
        base.OnRecordNewRow(obj, table, nRow);
        if (LoadRowData(out var item, table, nRow))
            AddOPALotteryRDCallback.ExecuteCalls([item]);
    }
}

public partial class CRoleObject // what it has won
{
    [RoleTable(DataViewRecordNameDefine.OPALotteryRec)]
    public OPALotteryRecordData oPALotteryRecordData { get; } = new();

    /// <summary>
    /// The rows hold no name, so the role's own is put in. The list is built anew on each call and
    /// covers all activities, as activityId isn't looked at.
    /// </summary>
    public List<LotteryRecordItem> GetSelfLotteryRecordList() =>
        [.. oPALotteryRecordData.GetData().Values.Select(item => new LotteryRecordItem { name = Name, type = item.type, getRewardInfo = item.rewardInfo })];
}
