namespace Vela.Client;

/// <summary>A building that sides fight for, as maps of battles show it.</summary>
public sealed class BattleBuilding : ITemplate<string>
{
    public string ID = "";
    /// <summary>The kind of battle to which it belongs.</summary>
    public byte Type;
    /// <summary>May list several.</summary>
    [TemplateStrPool] public string NpcID = "";
    [TemplateStrPool] public string Name = "";
    public int BuildingType;
    public float PosX, PosZ;
    [TemplateStrPool] public string SpriteName = "";
    /// <summary>How early it is attacked.</summary>
    public int BeAttactedPRI;
    [TemplateStrPool] public string BrokenModel = "";
    [TemplateStrPool] public string DestoryNpcID = "";
    public int Nation;

    public string GetKey() => ID;
}

public sealed class BattleBuildingData : TemplateDict<string, BattleBuilding>
{
    const string None = "-1";

    static IEnumerable<BattleBuilding> Rows => TemplateManager.GetTemplateData<BattleBuildingData>()?.GetData() ?? [];

    public static string GetBuildingId(string npcID) => Rows.FirstOrDefault(row => row.NpcID.Contains(npcID))?.ID ?? None;
    public static List<BattleBuilding> GetBuildsByType(byte type) => [.. Rows.Where(row => row.Type == type)];
    public static BattleBuilding? GetBuildingTpl(int buildType, int nation, byte battleType) => Rows.FirstOrDefault(row => row.BuildingType == buildType && row.Nation == nation && row.Type == battleType);
    public static BattleBuilding? GetBuildingTpl(string id) => Rows.FirstOrDefault(row => row.ID == id);
}

/// <summary>The same for battles over a whole area.</summary>
public sealed class AreaBattleData : TemplateDict<string, BattleBuilding>;
