namespace Vela.Client;

/// <summary>How far the role is with a grade.</summary>
public sealed record ImmortalGradeRecordItem(RecordItem Values) : IRecordItem
{
    public int ImmortalGrade => Values.GetInt32(column: 0, missing: 0);
    public int Score => Values.GetInt32(column: 1, missing: 0);
    /// <summary>1: its reward was taken.</summary>
    public int IsTake => Values.GetInt32(column: 2, missing: 0);
}

public sealed class ImmortalGradeRecordData() : RecordData<int, ImmortalGradeRecordItem>(columns: 3, values => new(values))
{
    /// <summary>After each change of a grade.</summary>
    public UserDelegate ImmortalGradeDelegate { get; } = new();

    protected override void OnChanged() => ImmortalGradeDelegate.ExecuteCalls([]);
}

public partial class CRoleObject // its rise, and who has the Keeper's chair
{
    [RoleTable(DataViewRecordNameDefine.ImmortalGradeRec)]
    public ImmortalGradeRecordData immortalGradeRecordData { get; } = new();

    /// <summary>Its place among the strongest; -1 until it was asked for, 0 for none.</summary>
    public int SelfEmperorRank { get; set; } = -1;
    public UserDelegate onSelfEmperorRank { get; } = new();
    /// <summary>Which ranking came last.</summary>
    public ImmortalGradePanel.RankType ToldRanking { get; private set; }
    /// <summary>A ranking has come: gets the list of <see cref="EmperorRankParam"/>, the role's own place first.</summary>
    public UserDelegate onRankInfoCallBack { get; } = new();

    public void OnMsgImmortalGradeGetReward(ValueList args, int start) =>
        RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToListWithJob(args.GetInt32(start, 0), 1, 1, 1, 1));

    /// <param name="kind">0 for the last ranking, 1 for the present one.</param>
    public void OnRankInfoCallBack(int kind, ValueList args, int start)
    {
        ToldRanking = kind == 0 ? ImmortalGradePanel.RankType.LAST : ImmortalGradePanel.RankType.CUR;
        var reader = new ValueReader(args, start);
        var count = reader.Int();
        reader.Int();
        onRankInfoCallBack.ExecuteCalls([reader.Rows(count, EmperorRankParam.Read).Index().Select(static row => row.Item with { index = row.Index }).ToList()]);
    }
}

/// <summary>Somebody among the strongest.</summary>
public readonly record struct EmperorRankParam(int index, int rank, string name, int fightPower)
{
    public static EmperorRankParam Read(ValueReader from)
    {
        var row = new EmperorRankParam(0, from.Int(), from.WideText(), from.Int());
        from.Int();
        return row;
    }
}
