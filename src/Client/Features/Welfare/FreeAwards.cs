namespace Vela.Client;

/// <summary>A gift of the day, by its kind.</summary>
public sealed class TplFreeAward : ITemplate<int>
{
    public int ID;
    /// <summary>What the server calls it.</summary>
    public int AwardID;
    /// <summary>"ITEM:NUMBER" with "," between them, money as its item.</summary>
    public string CapitalReward = "", ItemReward = "";
    /// <summary>Only VIPs from this level on get it; 0 for everybody.</summary>
    public int VipLevel;

    /// <summary>What both texts name, read once.</summary>
    public List<string> itemIDs { get; } = [];
    public List<int> itemCnt { get; } = [];

    /// <summary>As one text again, for those who give or show it.</summary>
    public string Things => string.Join(',', itemIDs.Zip(itemCnt, static (item, count) => $"{item}:{count}"));

    internal void Init()
    {
        foreach (var reward in $"{CapitalReward},{ItemReward}".Split(','))
            if (reward.Split(':') is [var item, var count])
            {
                itemIDs.Add(item);
                itemCnt.Add(UtilTools.IntParse(count));
            }
        (CapitalReward, ItemReward) = ("", "");
    }

    public int GetKey() => ID;
}

public sealed class FreeAwardData : TemplateDict<int, TplFreeAward>
{
    protected override void OnRowFinished(TplFreeAward row) => row.Init();
}

public readonly record struct FreeAwardRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>0 for who isn't VIP enough, 1 while it can be taken, 2 until tomorrow.</summary>
    public const int NotYet = 0, CanTake = 1, Taken = 2;

    public int key => Values.GetInt32(column: 0, missing: 0);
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
    [RoleTable(DataViewRecordNameDefine.FreeAwardRecordName)]
    public FreeAwardRecordData freeAwardRecordData { get; } = new();

    static TplFreeAward? FreeAwardOf(int type) => TemplateManager.GetTemplateData<FreeAwardData>()?.GetTemplate(type, allowNull: true);

    public bool HasFreeAward(int type) => FreeAwardOf(type) is { } award && freeAwardRecordData.GetRecordItem(award.AwardID)?.state == FreeAwardRecordItem.CanTake;

    public void GetFreeAward(int type)
    {
        if (FreeAwardOf(type) is { } award)
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DAILY_FREE_RWD, [award.AwardID]);
    }
}
