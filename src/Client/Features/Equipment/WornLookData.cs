namespace Vela.Client;

/// <summary>How a piece of equipment looks on whoever wears it.</summary>
public sealed class WornLookTpl : ITemplate<string>
{
    public string ID = "";
    public int Resource;

    public string GetKey() => ID;
}

public sealed class WornLookData : TemplateDict<string, WornLookTpl>;
