namespace Vela.Client;

/// <summary>A path or daily zone that is open to the role, and how far it has come there.</summary>
public readonly record struct CloneSceneRecordItem(RecordItem Values) : IRecordItem
{
    public int id => Values.GetInt32(column: 0, missing: 0);
    public int type => Values.GetInt32(column: 1, missing: 0);
    public int Type => type;
    /// <summary>The most stars of one visit.</summary>
    public int maxScore => Values.GetInt32(column: 2, missing: 0);
    /// <summary>0 when no award waits for the first three stars.</summary>
    public int firstPass => Values.GetInt32(column: 3, missing: 0);
    public int firstEntry => Values.GetInt32(column: 4, missing: 0);
    /// <summary>Visits that are left today, those of a day, and those that were bought.</summary>
    public int lastTimes => Values.GetInt32(column: 5, missing: 0);
    public int maxTimes => Values.GetInt32(column: 6, missing: 0);
    public int beBuyNum => Values.GetInt32(column: 7, missing: 0);

    public bool IsFirstPass => firstPass == 0;
    public bool IsFirstEntry => firstEntry == 1;

    public SecretItemTpl? GetTempTpl() => TemplateManager.GetTemplateData<SecretItemData>()?.GetTemplate(id);
}

public sealed class CloneSceneRecordData() : RecordData<int, CloneSceneRecordItem>(columns: 8, static values => new(values))
{
    public CloneSceneRecordItem? QueryCloneSceneDataByID(int id) => GetData().TryGetValue(id, out var row) ? row : null;
    public CloneSceneRecordItem? QueryCloneSceneDataBySceneID(int scene) => QueryCloneSceneDataByID(TemplateManager.GetTemplateData<SecretItemData>()?.GetIDBySceneID(scene) ?? 0);

    /// <summary>The award for the first three stars is taken. The server's own row may follow, or not.</summary>
    internal void TakeFirstPass(int scene)
    {
        const int firstPass = 3;
        if (QueryCloneSceneDataBySceneID(scene) is not { Values.m_pValues: { } row } path)
            return;
        row.SetInt(firstPass, 0);
        SendCallBack(RecordMode.UPDATE, path.id, path);
    }

    /// <summary>The numbers of those that are open, as texts; none when one of them is unknown.</summary>
    public Dictionary<CloneCatalog, List<string>>? GetUnlockCloneMap()
    {
        if (GetData().Count == 0)
            return null;
        var open = new Dictionary<CloneCatalog, List<string>>();
        foreach (var row in GetData().Values)
        {
            var id = row.id.ToString();
            if (row.GetTempTpl() is not { } own || TemplateManager.GetTemplateData<SecretItemData>()?.GetTplDataBySceneID(own.SceneID) is not { } place)
            {
                LogHelper.Error("the clone Id is error : " + id);
                return null;
            }
            if (!open.TryGetValue((CloneCatalog)place.CloneCatalog, out var list))
                open[(CloneCatalog)place.CloneCatalog] = list = [];
            list.Add(id);
        }
        return open;
    }

    /// <summary>The last open one of each kind of scene.</summary>
    public Dictionary<SceneMode, CloneSceneRecordItem> GetUnlockByType()
    {
        var open = new Dictionary<SceneMode, CloneSceneRecordItem>();
        foreach (var row in GetData().Values)
            if (row.GetTempTpl() is { } own && TemplateManager.GetTemplateData<SceneData>()?.GetTemplate(own.SceneID) is { } scene)
                open[(SceneMode)GameSceneManager.GetSceneType(scene.sSceneMode)] = row;
        return open;
    }

    /// <summary>How often the role was in daily zones today.</summary>
    public int GetTotalCompleteTimes() => GetUnlockByType().Where(static open => CRoleObject.m_dailyZones.ContainsKey(open.Key)).Sum(static open => open.Value.maxTimes - open.Value.lastTimes);
}

/// <summary>What was found today.</summary>
public readonly record struct SecretDailyDropRecordItem(RecordItem Values) : IRecordItem
{
    public string itemID => Values.GetString(column: 0, missing: "");
    public int count => Values.GetInt32(column: 1, missing: 0);
}

public sealed class SecretDailyDropRecordData() : RecordData<string, SecretDailyDropRecordItem>(columns: 2, static values => new(values));
