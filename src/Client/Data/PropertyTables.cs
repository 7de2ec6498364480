namespace Vela.Client;

/// <summary>What each peerage rank adds.</summary>
public sealed class PeeragePropData : TemplateDict<int, BasePropTpl>;

/// <summary>Which property a packed id means, and how much one step of it is.</summary>
public sealed class PropAnalysisData : TemplateDict<int, PropAnalysisTpl>;

public sealed class PropAnalysisTpl : ITemplate<int>
{
    public int ID;
    public string PropName = "";
    public int Step;

    public int GetKey() => ID;
}

/// <summary>The numbers in the descriptions of skills.</summary>
public sealed class SkillDescPackData : TemplateDict<string, SkillDescPack>;

public sealed class SkillDescPack : ITemplate<string>
{
    public string ID = "", strA = "", strB = "";

    public string GetKey() => ID;
}
