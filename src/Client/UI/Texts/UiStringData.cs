namespace Vela.Client;

/// <summary>The texts of layouts, by the keys that stand in them.</summary>
public sealed class UiStringData : TemplateDict<string, UiStringTpl>
{
    public static UiStringTpl? GetTpl(string key) => TemplateManager.GetTemplateData<UiStringData>()?.GetTemplate(key, allowNull: true);
}

public sealed class UiStringTpl : ITemplate<string>
{
    public string Key = "";
    /// <summary>With bracket markup, like all texts.</summary>
    public string Value = "";

    public string GetKey() => Key;
}
