namespace Vela.Client;

/// <summary>A place that players enter for a while: how it opens, and what may be found there.</summary>
public sealed class SecretItemTpl : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    public string BaseAward = "", Name = "";
    public int CloneCatalog, MixedCloneChapter, Type, SubType;
    /// <summary>Which place and which task come first; 0 and less for none. The tasks are those of the two camps.</summary>
    public int NeedScene, NeedTask_JH = -1, NeedTask_CT = -1;
    public float Search;
    public int MinLevel, MaxLevel, ShowMinLevel, ShowMaxLevel, StarTime;
    public string StarsContent = "";
    public float StarHp;
    public int StarFound;
    /// <summary>Things with their numbers, "id:count,id:count": for the first time without a fault, and usually.</summary>
    public string FirstStarPass = "", dropItems = "";
    public string Photo = "", Photo2 = "";
    public int Nation, LimitTime, Fighting;

    public int GetKey() => ID;
}

public sealed class SecretItemData : TemplateDict<int, SecretItemTpl>
{
    /// <summary>The place that takes a scene; 0 for none.</summary>
    public int GetIDBySceneID(int sceneID) => GetTplDataBySceneID(sceneID)?.ID ?? 0;
    public SecretItemTpl? GetTplDataBySceneID(int sceneID) => Query(row => row.SceneID == sceneID);
    public int GetChapterIndex(int id) => GetTemplate(id, allowNull: true)?.MixedCloneChapter ?? -1;
}

/// <summary>How often a team can go to a kind of secret place.</summary>
public sealed class TplTeamSecretTime : ITemplate<int>
{
    public int ID;
    /// <summary>So often for what is usually found there, and then so often for the better things.</summary>
    public int NomalTimes, ChivalryTimes;
    public int ResetType;

    public int GetKey() => ID;
}

public sealed class TeamSecretTimesData : TemplateDict<int, TplTeamSecretTime>;

/// <summary>How often the role went to a kind of secret place.</summary>
public readonly record struct TeamSecretTimesRecordItem(RecordItem Values) : IRecordItem
{
    public int type => Values.GetInt32(column: 0, missing: 0);
    public int normalTimes => Values.GetInt32(column: 1, missing: 0);
    public int extraTimes => Values.GetInt32(column: 2, missing: 0);
}

public sealed class TeamSecretTimesRecord() : RecordData<int, TeamSecretTimesRecordItem>(columns: 3, static values => new(values));

public partial class CRoleObject // secret places
{
    [RoleTable(DataViewRecordNameDefine.TeamSecretTime)]
    public TeamSecretTimesRecord teamSecretTimesRecord { get; } = new();
}

/// <summary>How many players a floor of the tower lets in.</summary>
public sealed class TplServerPass : ITemplate<int>
{
    public int ID, TowerFloor, LimitPeople;

    public int GetKey() => TowerFloor;
}

public sealed class ServerPassData : TemplateDict<int, TplServerPass>;
