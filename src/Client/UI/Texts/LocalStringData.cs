namespace Vela.Client;

/// <summary>The texts that code shows, by their kind and key in one: "CommonLocalDay".</summary>
public sealed class LocalStringData : TemplateDict<string, LocalStringTpl>;

public sealed class LocalStringTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>With bracket markup: "[n]" is a new line.</summary>
    public string Name = "";

    public string GetKey() => ID;
}
