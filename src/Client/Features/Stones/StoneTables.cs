namespace Vela.Client;

/// <summary>A stone that changes properties, of one colour level.</summary>
public sealed class TplBianStoneMain : ITemplate<string>
{
    /// <summary>The item's number with the colour level behind it.</summary>
    public string ID = "";
    public int BasePackage;
    public string ModifyAddPackage = "";
    public int SpecialPackage, AddExp;
    public string Photo = "";
    /// <summary>From 1 on it holds a special property.</summary>
    public int ExtractionLib;
    public int SoulType;
    /// <summary>Where it can be set in: "1,3".</summary>
    public string StonePos = "";

    public List<int> posList { get; private set; } = [];

    public string GetKey() => ID;
    public void Init() => posList = [.. StonePos.Split(',').Select(static place => TemplateUtilTools.IntParse(place))];
}

public sealed class BianstoneMainData : TemplateDict<string, TplBianStoneMain>
{
    public List<TplBianStoneMain> GetPosBianStoneList(int pos) => [.. GetAll().Where(stone => stone.posList.Contains(pos))];
}

public sealed class TplBainStoneLevel : ITemplate<int>
{
    public int ID, NeedExp;

    public int GetKey() => ID;
}

public sealed class BianstoneLevelData : TemplateDict<int, TplBainStoneLevel>;

/// <summary>What so many souls of a type give together.</summary>
public sealed class TplBianStone : ITemplate<string>
{
    public int id, SoulType, SoulNum, SoulPackageId;

    public string GetKey() => $"{SoulType}_{SoulNum}";
}

public sealed class BianstoneSoulData : TemplateDict<string, TplBianStone>;

public sealed class TplBianstoneRandomPakLib : ITemplate<int>
{
    public int ID, Libid, MinPakId;
    public string MaxPakId = "";
    public int RandomRate;
    public string ExtractRate = "";

    public string IExtractRateD => ExtractRate;

    public int GetKey() => ID;
}

public sealed class BianstoneRandomPakLibData : TemplateDict<int, TplBianstoneRandomPakLib>;

/// <summary>A place for a soul, with the skills that it brings and the effects that show them.</summary>
public sealed class SoulPosCfgTpl : ITemplate<int>
{
    public int id, NeedStrLvl, NeedSoulStep;
    public string NeedItem = "";
    /// <summary>"11,12"; and beside each of them its effects, "a:b,c".</summary>
    public string SoulSkills = "", SoulEffId = "";
    public string SoulSkillIcon = "", SoulSkillName = "", SoulSkillDesc = "";

    public int GetKey() => id;
}

public sealed class SoulPosCfgData : TemplateDict<int, SoulPosCfgTpl>
{
    readonly Dictionary<string, int> soulEffDic = [];

    public static SoulPosCfgTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SoulPosCfgData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The skill that an effect belongs to; 0 for none.</summary>
    public int GetSoulSkillId(string effId) => soulEffDic.GetValueOrDefault(effId);

    protected override void OnFinished()
    {
        soulEffDic.Clear();
        foreach (var row in GetAll())
        {
            var (skills, effects) = (row.SoulSkills.Split(','), row.SoulEffId.Split(','));
            if (skills.Length != effects.Length)
                continue;
            for (var i = 0; i < skills.Length; i++)
                foreach (var effect in effects[i].Split(':', StringSplitOptions.RemoveEmptyEntries))
                    soulEffDic[effect] = TemplateUtilTools.IntParse(skills[i]);
        }
    }
}

/// <summary>What souls make of weapon and clothes.</summary>
public sealed class SoulFacadeTpl : ITemplate<string>
{
    public string ID = "";
    public int Professional, Gender, AllSoulLevel, SoulClass;
    public string Weapoms = "", Model = "", WeaponName = "", ClothName = "";

    public string GetKey() => ID;
}

public sealed class SoulFacadeData : TemplateDict<string, SoulFacadeTpl>
{
    /// <summary>The looks of a job, one after the other, without those that repeat the one before.</summary>
    public List<SoulFacadeTpl> GetEnchEffs(int job, int gender, bool bWeapon)
    {
        var (looks, last) = (new List<SoulFacadeTpl>(), "");
        foreach (var row in GetAll().Where(row => row.Professional == job && row.Gender == gender))
        {
            var look = bWeapon ? row.Weapoms : row.Model;
            if (look == last)
                continue;
            looks.Add(row);
            last = look;
        }
        return looks;
    }
}
