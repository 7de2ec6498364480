namespace Vela.Client;

/// <summary>A kind of pet.</summary>
public sealed class PetConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its figure in the world.</summary>
    public int NpcID;
    /// <summary>The level that a role needs to have one.</summary>
    public byte CarryLevel;
    public byte Species;
    /// <summary>A <see cref="PetBlood"/>, a <see cref="PetBreed"/> and a <see cref="PetCategory"/>.</summary>
    public byte Blood, Category, Lean;
    /// <summary>Its model.</summary>
    [TemplateReference(typeof(ResourceConfigData))] public int Only;
    [TemplateStrPool] public string sIcon = "";
    /// <summary>The most points of life.</summary>
    public int Life;
    /// <summary>Its attributes at level 1, and what each further level adds.</summary>
    public int BasePackage, LevelPackage;
    /// <summary>Characters that one of them may have: "1,2".</summary>
    [TemplateStrPool] public string sCharacterList = "";
    /// <summary>The aptitudes of each grade, the worst first: "1,20;21,40". One that has a single grade keeps its aptitude.</summary>
    [TemplateStrPool] public string sGiftWeight = "";
    /// <summary>What a new aptitude costs: "219104:2,219101:1".</summary>
    [TemplateStrPool] public string sBaptiseConsume = "";

    public int GetKey() => ID;

    /// <summary>The lowest and the highest aptitude of each grade.</summary>
    public IEnumerable<(float Least, float Most)> Grades =>
        sGiftWeight.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static grade => grade.Split(',') is [var least, var most, ..]
            ? (UtilTools.FloatParse(least), UtilTools.FloatParse(most)) : default);
}

public sealed class PetConfigData : TemplateDict<int, PetConfigTpl>
{
    readonly Dictionary<int, PetConfigTpl> _byNpc = [];

    public static PetConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<PetConfigData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The kind that looks like this in the world.</summary>
    public static PetConfigTpl? GetTplByNpcID(int id) => TemplateManager.GetTemplateData<PetConfigData>()?._byNpc.GetValueOrDefault(id);

    public override void Init()
    {
        _byNpc.Clear();
        base.Init();
    }

    protected override void OnRowFinished(PetConfigTpl row) => _byNpc[row.NpcID] = row;
}

/// <summary>A level of pets.</summary>
public sealed class PetUpgradeTpl : ITemplate<byte>
{
    public byte Id;
    /// <summary>The experience from here to the next level, and all that it took to get here.</summary>
    public int UpgradeExp, TotalExp;

    public byte GetKey() => Id;
}

public sealed class PetUpgradeData : TemplateDict<byte, PetUpgradeTpl>
{
    public static PetUpgradeTpl? GetTpl(byte level) => TemplateManager.GetTemplateData<PetUpgradeData>()?.GetTemplate(level, allowNull: true);
}

/// <summary>A pill: it makes a skill of a pet better.</summary>
public sealed class PetAlchemicTpl : ITemplate<int>
{
    /// <summary>The item.</summary>
    public int ID;
    /// <summary>The pet must have one of these: "619111,619112".</summary>
    [TemplateStrPool] public string sSkillID = "";
    /// <summary>The kind of places that it fits, 1 or 2.</summary>
    public byte Color;

    public int GetKey() => ID;

    /// <summary>The first of its skills that a pet has; none when it has none.</summary>
    public string? FindSkill(Predicate<string> has) => Array.Find(sSkillID.Split(',', StringSplitOptions.RemoveEmptyEntries), has);
}

public sealed class PetAlchemicData : TemplateDict<int, PetAlchemicTpl>
{
    public static PetAlchemicTpl? GetTpl(int id) => TemplateManager.GetTemplateData<PetAlchemicData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A level of pills.</summary>
public sealed class PetAlchemicUpgradeTpl : ITemplate<byte>
{
    public byte ID;
    /// <summary>How many of the same pill lead to the next level, and how many are in one of this level.</summary>
    public byte UpgradeNum, TotalNum;

    public byte GetKey() => ID;
}

public sealed class PetAlchemicUpgradeData : TemplateDict<byte, PetAlchemicUpgradeTpl>
{
    public static PetAlchemicUpgradeTpl? GetTpl(byte level) => TemplateManager.GetTemplateData<PetAlchemicUpgradeData>()?.GetTemplate(level, allowNull: true);
}

/// <summary>The sign of a <see cref="PetCategory"/>.</summary>
public sealed class PetGenreTpl : ITemplate<byte>
{
    public byte Genre;
    [TemplateStrPool] public string sIcon = "";

    public byte GetKey() => Genre;
}

public sealed class PetGenreData : TemplateDict<byte, PetGenreTpl>
{
    public static PetGenreTpl? GetTpl(byte genre) => TemplateManager.GetTemplateData<PetGenreData>()?.GetTemplate(genre, allowNull: true);
}
