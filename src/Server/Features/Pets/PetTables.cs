namespace Vela.Server;

/// <summary>Attributes of pets: what a kind has at first, or what each level adds.</summary>
public sealed class PetPackTpl : ITemplate<int>
{
    public int ID;
    public float MaxHP, Str, Ing, Dex, Sta, Spi, PhysAttack, MagicAttack, PhysDefend, MagicDefend, Hit, Miss, Crit, Toug, PhysPenetrate, MagicPenetrate, PhysParry, MagicParry;

    public float this[string attribute] => attribute switch
    {
        nameof(MaxHP) => MaxHP, nameof(Str) => Str, nameof(Ing) => Ing, nameof(Dex) => Dex, nameof(Sta) => Sta,
        nameof(Spi) => Spi, nameof(PhysAttack) => PhysAttack, nameof(MagicAttack) => MagicAttack, nameof(PhysDefend) => PhysDefend, nameof(MagicDefend) => MagicDefend,
        nameof(Hit) => Hit, nameof(Miss) => Miss, nameof(Crit) => Crit, nameof(Toug) => Toug, nameof(PhysPenetrate) => PhysPenetrate,
        nameof(MagicPenetrate) => MagicPenetrate, nameof(PhysParry) => PhysParry, nameof(MagicParry) => MagicParry,
        _ => throw new ArgumentException($"pets have no {attribute}"),
    };

    public int GetKey() => ID;
}

public sealed class PetPackData : TemplateDict<int, PetPackTpl>;

/// <summary>What a pet makes of an item.</summary>
public sealed class PetFoodTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>The experience or the life that one of them gives.</summary>
    public int Exp, Life;
    /// <summary>What it learns from this book.</summary>
    [TemplateReference(typeof(PetSkillData))] public string Skill = "";

    public string GetKey() => ID;
}

public sealed class PetFoodData : TemplateDict<string, PetFoodTpl>;

/// <summary>What a skill of a pet does: it makes an attribute better, or is used in fights.</summary>
public sealed class PetTrickTpl : ITemplate<string>
{
    [TemplateReference(typeof(PetSkillData))] public string ID = "";
    /// <summary>The attribute, and by how many percent it is better.</summary>
    public string Attribute = "";
    public float Percent;
    /// <summary>Seconds until it can do that again.</summary>
    public float Rest;
    /// <summary>Its share of the attack, and of its master's health that it brings back.</summary>
    public float Strike, Heal;

    public string GetKey() => ID;
}

public sealed class PetTrickData : TemplateDict<string, PetTrickTpl>;

/// <summary>Cubs on the shore.</summary>
public sealed class PetCubTpl : ITemplate<int>
{
    /// <summary>The NPC.</summary>
    [TemplateReference(typeof(FuncNpcData))] public int ID;
    /// <summary>What becomes of it.</summary>
    [TemplateReference(typeof(PetConfigData))] public int Pet;
    /// <summary>So many wait for each player, somewhere around this place.</summary>
    public int Count = 1;
    public float X, Z, Radius;

    public int GetKey() => ID;
}

public sealed class PetCubData : TemplateDict<int, PetCubTpl>;
