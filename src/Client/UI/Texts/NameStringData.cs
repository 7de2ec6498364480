/*
 * Holds one text for each ID; GetTpl gives null when the table or the row is missing.
 */
namespace Vela.Client;

/// <summary>Parts of names.</summary>
public sealed class NameStringData : TemplateDict<string, NameStringTpl>
{
    public static NameStringTpl? GetTpl(string id) => TemplateManager.GetTemplateData<NameStringData>()?.GetTemplate(id, allowNull: true);
}

public sealed class NameStringTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string sName = "";

    public string GetKey() => ID;
}
