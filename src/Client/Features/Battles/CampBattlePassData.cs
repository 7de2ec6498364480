namespace Vela.Client;

/// <summary>The doors that hold the camps back before a battle, and the effects that show them the way afterwards.</summary>
public sealed class CampBattlePassData : TemplateDict<int, CampBattlePassTpl>
{
    public static List<CampBattlePassTpl> GetDataByType(int type, int effectType) =>
        [.. TemplateManager.GetTemplateData<CampBattlePassData>()?.QueryAll(row => row.Type == type && row.EffectType == effectType) ?? []];

    /// <summary>Those of a list such as "1,2,3"; numbers without a row are left out.</summary>
    public static List<CampBattlePassTpl> GetDataByIdStr(string idStr) =>
        [.. idStr.Split(',').Select(static id => TemplateManager.GetTemplateData<CampBattlePassData>()?.GetTemplate(TemplateUtilTools.IntParse(id), allowNull: true)).OfType<CampBattlePassTpl>()];
}

public sealed class CampBattlePassTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The battle: 1 plunder battle of the guilds, 2 Asura battle, 4 chaos battle.</summary>
    public int Type;
    /// <summary>1 a door, 2 a guide.</summary>
    public int EffectType;
    /// <summary>The effect's asset, also its pool.</summary>
    [TemplateStrPool] public string EffectPath = "";
    [TemplateStrPool] public string oriEffectPos = "";
    /// <summary>Degrees about the vertical axis.</summary>
    public float EffectYRot;
    public float EffectXScale;
    /// <summary>The row that says which cells of the ground the door blocks.</summary>
    [TemplateReference(typeof(MapCollisionData))] public int MapCollisionId;
    /// <summary>The animation of the opening door; without one the door vanishes.</summary>
    [TemplateStrPool] public string EffectAction = "";

    public int GetKey() => ID;
}
