using System.Globalization;

namespace Vela.Client;

/// <summary>A kind of soul that players collect in the scenes of beast souls.</summary>
public sealed class BeastSoulCollectTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Those who can be collected, separated by commas; of the second kind one for each floor.</summary>
    [TemplateStrPool] public string NpcId = "";
    public int CollectNum;
    /// <summary>How long it takes, and from how near.</summary>
    public int CollectTime, CollectRange;
    public int TotalNum;
    /// <summary>A reward for each of <see cref="NpcId"/>.</summary>
    [TemplateStrPool] public string AwardID = "";

    public int GetKey() => ID;
}

public sealed class BeastSoulCollectData : TemplateDict<int, BeastSoulCollectTpl>
{
    /// <summary>The text of a kind is searched: any part of a listed number finds it, too.</summary>
    public static BeastSoulCollectTpl? GetTplByNpcId(int npcId) =>
        TemplateManager.GetTemplateData<BeastSoulCollectData>()?.Query(row => row.NpcId.Contains(npcId.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal));

    public static bool IsInTplByNpcId(int npcId) => GetTplByNpcId(npcId) is not null;
}

/// <summary>How often the role has collected each kind.</summary>
public sealed class BeastSoulCollectRecordData() : RecordData<int, BeastSoulCollectRecordItem>(columns: 2, static values => new(values));

public readonly record struct BeastSoulCollectRecordItem(RecordItem Values) : IRecordItem
{
    public int Type => Values.GetInt32(column: 0, missing: 0);
    public int Count => Values.GetInt32(column: 1, missing: 0);
}

/// <summary>What bosses have left, by their numbers as text.</summary>
public sealed class BeastSoulDropRecordData() : RecordData<string, BeastSoulDropRecordItem>(columns: 2, static values => new(values))
{
    /// <summary>Gets a row that came or changed.</summary>
    public UserDelegate DropLimitRecCallback { get; } = new();

    protected override void OnRowSet(string key)
    {
        if (HasKey(key))
            DropLimitRecCallback.ExecuteCalls([GetValue(key)]);
    }
}

public readonly record struct BeastSoulDropRecordItem(RecordItem Values) : IRecordItem
{
    public string BosssId => Values.GetString(column: 0, missing: "");
    public int BossCount => Values.GetInt32(column: 1, missing: 0);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.BeastSoulCollectRec)]
    public BeastSoulCollectRecordData beastSoulCollectRecData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.BeastSoulDropRec)]
    public BeastSoulDropRecordData beastSoulDropRecData { get; } = new();
}
