/*
 * Keeps name records in a template table under their string ID, for static lookup.
 */
namespace Vela.Client;

public sealed class SystemStringTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string sName = "";

    public string GetKey() => ID;
}

/// <summary>Names by their keys.</summary>
public sealed class SystemStringData : TemplateDict<string, SystemStringTpl>
{
    /// <summary>
    /// Null when the table isn't there as well as when the id is unknown, so callers must check.
    /// </summary>
    public static SystemStringTpl? GetTpl(string id) => TemplateManager.GetTemplateData<SystemStringData>()?.GetTemplate(id, allowNull: true);
}
