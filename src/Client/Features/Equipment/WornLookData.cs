namespace Vela.Client;

/// <summary>How a piece of equipment looks on whoever wears it.</summary>
public sealed class WornLookTpl : ITemplate<string>
{
    public string ID = "";
    public int Resource;
    /// <summary>0 where it looks the same on them.</summary>
    public int Archer, Mage;
    /// <summary>So much higher are the numbers for women; 0 where they wear the same.</summary>
    public int Women;

    public string GetKey() => ID;

    /// <summary>Each job wears the same gear in its own way.</summary>
    public int On(int job, int sex) => (sex == 2 ? Women : 0) + (job % 10) switch { 4 when Archer != 0 => Archer, 5 when Mage != 0 => Mage, _ => Resource };
}

public sealed class WornLookData : TemplateDict<string, WornLookTpl>;
