namespace Vela.Client;

/// <summary>A level of an artifact.</summary>
public sealed class Weapon
{
    public int level;
    /// <summary>The experience that fills it.</summary>
    public int needExp;
    /// <summary>The passive skill that comes with it; 0 for none.</summary>
    public int unlockSkill;
}

/// <summary>An artifact: what it eats, and what it gives for that.</summary>
public sealed class GodWeaponConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What it eats until it is unlocked, and from then on: "107431001:10;107431002:40", things with what each brings.</summary>
    [TemplateStrPool] public string UnlockItem = "", LevelItem = "";
    [TemplateStrPool] public string IconName = "";
    /// <summary>A row of the table Avatar.</summary>
    public int Model;
    /// <summary>Its passive skills, separated by commas.</summary>
    [TemplateStrPool] public string Skills = "";
    public int Color;
    /// <summary>The pack of a level is this number and the level.</summary>
    public int PackageId;
    /// <summary>Its levels, as <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sUnits = "";

    public IReadOnlyList<Weapon> Units => field ??= TemplateRows.Inner<Weapon>(sUnits);
    public int MaxLevel => Units is [.., var last] ? last.level : 0;

    /// <summary>What it eats now, and what a piece brings.</summary>
    public IEnumerable<(string Item, int Worth)> Food(bool isUnlocked) => from entry in (isUnlocked ? LevelItem : UnlockItem).Split(';', StringSplitOptions.RemoveEmptyEntries)
                                                                          let parts = entry.Split(':')
                                                                          select (parts[0], parts.Length > 1 ? TemplateUtilTools.IntParse(parts[1]) : 0);

    public int[] SkillIds => Skills.Length == 0 ? [] : TemplateUtilTools.FormatIntDot(Skills);

    public int GetKey() => ID;
}

public sealed class GodWeaponConfigData : TemplateDict<int, GodWeaponConfigTpl>
{
    public static GodWeaponConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<GodWeaponConfigData>()?.GetTemplate(id, allowNull: true);

    public static Weapon? GetWeapon(int id, int level) => GetTpl(id)?.Units.FirstOrDefault(unit => unit.level == level);

    /// <summary>-1 for an unknown artifact.</summary>
    public static int GetWeaponMaxLevel(int id) => GetTpl(id)?.MaxLevel ?? -1;

    /// <summary>The level with which a skill comes to this artifact; -1 when it never does.</summary>
    public static int GetSkillUnLockLevel(int id, int skill) => GetTpl(id)?.Units.FirstOrDefault(unit => unit.unlockSkill == skill)?.level ?? -1;
}
