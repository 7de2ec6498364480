/*
 * Finds an event grade by its number in a table fetched from the template manager, and gives null
 * when that table isn't there.
 */
namespace Vela.Client;

/// <summary>Grades of events with their pictures.</summary>
public sealed class EventLevelData : TemplateDict<int, EventLevelTpl>
{
    public static EventLevelTpl? GetTpl(int id) => TemplateManager.GetTemplateData<EventLevelData>()?.GetTemplate(id, allowNull: true);
}

public sealed class EventLevelTpl : ITemplate<int>
{
    public int ID;
    public int EventLevel;
    [TemplateStrPool] public string sEventPic = "";

    public int GetKey() => ID;
}
