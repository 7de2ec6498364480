namespace Vela.Client;

/// <summary>A gift of the day, by its kind.</summary>
public sealed class TplFreeAward : ITemplate<int>
{
    public int ID;
    /// <summary>What the server calls it.</summary>
    public int AwardID;
    /// <summary>"ITEM:NUMBER" with "," between them.</summary>
    public string CapitalReward = "", ItemReward = "";

    public List<string> itemIDs => [.. Rewards.Select(static reward => reward.Item)];
    public List<int> itemCnt => [.. Rewards.Select(static reward => reward.Number)];

    IEnumerable<(string Item, int Number)> Rewards =>
        from reward in $"{CapitalReward},{ItemReward}".Split(',')
        let parts = reward.Split(':')
        where parts.Length == 2
        select (parts[0], UtilTools.IntParse(parts[1]));

    public int GetKey() => ID;
}

public sealed class FreeAwardData : TemplateDict<int, TplFreeAward>;

public readonly record struct FreeAwardRecordItem(RecordItem Values) : IRecordItem
{
    public int key => Values.GetInt32(column: 0, missing: 0);
    /// <summary>1 while it can be taken.</summary>
    public int state => Values.GetInt32(column: 1, missing: 0);
}

public sealed class FreeAwardRecordData() : RecordData<int, FreeAwardRecordItem>(columns: 2, static values => new(values))
{
    public UserDelegate FreeAwardChange { get; } = new();

    public FreeAwardRecordItem? GetRecordItem(int key) => HasKey(key) ? GetValue(key) : null;
    public FreeAwardRecordItem[] GetRecordItems() => [.. GetData().Values];

    protected override void OnRowSet(int key) => FreeAwardChange.ExecuteCalls([]);
}

public partial class CRoleObject // gifts of the day
{
    const int CanTake = 1;

    [RoleTable(DataViewRecordNameDefine.FreeAwardRecordName)]
    public FreeAwardRecordData freeAwardRecordData { get; } = new();

    static TplFreeAward? FreeAwardOf(int type) => TemplateManager.GetTemplateData<FreeAwardData>()?.GetTemplate(type, allowNull: true);

    public bool HasFreeAward(int type) => FreeAwardOf(type) is { } award && freeAwardRecordData.GetRecordItem(award.AwardID)?.state == CanTake;

    public void GetFreeAward(int type)
    {
        if (FreeAwardOf(type) is { } award)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DAILY_FREE_RWD, [award.AwardID]);
    }
}
