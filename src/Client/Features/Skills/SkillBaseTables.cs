namespace Vela.Client;

/// <summary>One of the skills that belong together.</summary>
public sealed class Skill
{
    public string skillName = "", spriteName = "", des = "", SimplDesc = "", oldSkillID = "";
    public int index, unLockLv;

    /// <summary>Numbers of passive skills: "1,2".</summary>
    public string passiveSkills
    {
        get;
        set => (field, passiveSkillList) = (value, [.. value.Split(',')]);
    } = "";
    public List<string> passiveSkillList { get; private set; } = [];
}

/// <summary>What follows from a skill: "name,number;name,number".</summary>
public sealed class SubordinateSkill : ITemplate<string>
{
    public string ID = "", SkillId = "", Params = "";

    public string GetKey() => ID;
}

public sealed class SubordinateSkillData : TemplateDict<string, SubordinateSkill>;

/// <summary>What a level of the skill at a place costs.</summary>
public sealed class SkillLvUpTemplate : ITemplate<string>
{
    public int index, lv, capitalType, capitalAmount;

    public string GetKey() => $"{index}_{lv}";
}

public sealed class SkillLvUpData : TemplateDict<string, SkillLvUpTemplate>;

/// <summary>The skills of a kind of fighter, with all that belongs to them.</summary>
public sealed class SkillBaseTemplate : ITemplate<int>
{
    public int id;
    public string normalSkillID1 = "", normalSkillID2 = "", normalSkillID3 = "", normalSkillID4 = "", normalSkillID5 = "";
    public string skillID1 = "", skillID2 = "", skillID3 = "", skillID4 = "", skillID5 = "";
    public string NormalSpriteName = "";

    public List<Skill> skills { get; } = [];
    public List<PassiveSkill> passiveSkills { get; } = [];
    public List<Meridian> meridians { get; } = [];
    /// <summary>Those of the plain attack, in their order.</summary>
    public List<string> normalSkillList { get; private set; } = [];
    public List<string> skillList { get; private set; } = [];

    public int GetKey() => id;

    public void Init()
    {
        normalSkillList = [normalSkillID1, normalSkillID2, normalSkillID3, normalSkillID4, normalSkillID5];
        skillList = [skillID1, skillID2, skillID3, skillID4, skillID5];
    }
}

public sealed class SkillBaseData : TemplateDict<int, SkillBaseTemplate>;

/// <summary>How far one of them has come.</summary>
public sealed class SkillBaseInfo
{
    public Skill skillTemp = new();
    public string skillID = "";
    public int level, iStorageNum;
    public bool _lock = true;

    public void Init() => (level, _lock, skillID) = (0, true, skillTemp.oldSkillID);

    /// <summary>Whether that level is still to come.</summary>
    public bool Upgrade(int lv) => lv != 0 && level != 0 && !_lock && level < lv;
}
