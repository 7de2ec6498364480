namespace Vela.Client;

/// <summary>Stones that change properties, by their id and colour level.</summary>
public sealed class BianstoneMainData : TemplateDict<string, TplBianStoneMain>;

public sealed class TplBianStoneMain : ITemplate<string>
{
    public string ID = "";
    /// <summary>From 1 on it holds a special property.</summary>
    public int ExtractionLib;

    public string GetKey() => ID;
}
