/*
 * Looks up bounty settings by key as text or as a number; a missing template or key gives an empty
 * text, and GetIntConfig then relies on its fallback.
 */
namespace Vela.Client;

/// <summary>Constants of the bounty orders.</summary>
public sealed class WantedConfigData : TemplateDict<string, WantedConfigTpl>
{
    public static string GetConfig(string key) =>
        TemplateManager.GetTemplateData<WantedConfigData>()?.GetTemplate(key, allowNull: true)?.Value ?? "";

    public static int GetIntConfig(string key, int missing) => TemplateUtilTools.IntParse(GetConfig(key), missing);
}

public sealed class WantedConfigTpl : ITemplate<string>
{
    public string ID = "", Value = "";

    public string GetKey() => ID;
}
