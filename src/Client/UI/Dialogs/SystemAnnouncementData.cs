/*
 * Holds announcement texts by ID and looks them up through the template manager; callers must
 * expect null, as when the table isn't there.
 */
namespace Vela.Client;

/// <summary>What is announced when a panel opens.</summary>
public sealed class SystemAnnouncementTpl : ITemplate<int>
{
    public int ID;
    public string PanelName = "", Desc = "";

    public int GetKey() => ID;
}

public sealed class SystemAnnouncementData : TemplateDict<int, SystemAnnouncementTpl>
{
    public static SystemAnnouncementTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SystemAnnouncementData>()?.GetTemplate(id, allowNull: true);
}
