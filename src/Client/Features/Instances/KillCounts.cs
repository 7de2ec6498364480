namespace Vela.Client;

public readonly record struct TplKillMonsterNumItem(RecordItem Values) : IRecordItem
{
    public int type => Values.GetInt32(column: 0, missing: 0);
    public int killMonsterNum => Values.GetInt32(column: 1, missing: 0);
    public int killBossNum => Values.GetInt32(column: 2, missing: 0);
}

/// <summary>How many of each kind the role has beaten.</summary>
public sealed class KillMonsterNumRecordData() : RecordData<int, TplKillMonsterNumItem>(columns: 3, static values => new(values))
{
    const int KillColumn = 1;

    /// <summary>Gets the new number of a kind, or 0 when all are forgotten.</summary>
    public UserDelegate killMonsterNumChanged { get; } = new();

    /// <summary>That of the first kind.</summary>
    public int GetKillMonsterNum() => GetAllData().Values.FirstOrDefault().killMonsterNum;

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        if (nCol == KillColumn)
            killMonsterNumChanged.ExecuteCalls([table.GetRow(nRow)?.GetInt32(KillColumn, 0) ?? 0]);
    }

    protected override void OnCleared() => killMonsterNumChanged.ExecuteCalls([GetKillMonsterNum()]);

    public override void OnRecordRemoved(CGameObject obj, string strName)
    {
        base.OnRecordRemoved(obj, strName);
        killMonsterNumChanged.ExecuteCalls([0]);
    }
}

public partial class CRoleObject
{
    /// <summary>For a table of the server with such rows.</summary>
    public KillMonsterNumRecordData killMonsterNumRecordData { get; } = new();
}

/// <summary>Somebody in a scene of bosses, by the scene and a number there.</summary>
public sealed class TplBossSceneMonster : ITemplate<string>
{
    public int NpcIndex;
    public float PosX, PosZ;
    public string SpritName = "";
    public int SceneID;

    public string GetKey() => $"{SceneID}_{NpcIndex}";
}

public sealed class BossSceneMonsterData : TemplateDict<string, TplBossSceneMonster>
{
    public List<TplBossSceneMonster> GetMonsterListByScene(int scene) => [.. QueryAll(row => row.SceneID == scene)];
}
