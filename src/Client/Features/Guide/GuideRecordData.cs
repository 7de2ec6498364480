namespace Vela.Client;

/// <summary>The guides that run, each with the step that the player is at.</summary>
public sealed class GuideRecordData() : RecordData<int, GuideRecordItem>(columns: 2, static values => new(values))
{
    /// <summary>The server has taken some away without a word about each, or the role goes.</summary>
    public UserDelegate onGuideRecordDataClear { get; } = new();

    protected override void OnCleared() => onGuideRecordDataClear.ExecuteCalls([]);

    public override void OnRecordRemoved(CGameObject obj, string strName)
    {
        base.OnRecordRemoved(obj, strName);
        onGuideRecordDataClear.ExecuteCalls([]);
    }

    public override void OnUnRegist(CGameObject obj, string strName)
    {
        base.OnUnRegist(obj, strName);
        onGuideRecordDataClear.ExecuteCalls([]);
    }
}

public readonly record struct GuideRecordItem(RecordItem Values) : IRecordItem
{
    public int guideID => Values.GetInt32(column: 0, missing: 0);
    public int guideStep => Values.GetInt32(column: 1, missing: 0);
}
