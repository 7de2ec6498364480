using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A panel that shows the currency bar.</summary>
public sealed class MoneyTitleTpl : ITemplate<string>
{
    public string Id = "";
    /// <summary>Numbers of currencies, as they stand in the bar: "1,3,0".</summary>
    [TemplateStrPool] public string Type = "";

    public string GetKey() => Id;
}

/// <summary>Which panels show the currency bar, with which currencies.</summary>
public sealed class MoneyTitleData : TemplateDict<string, MoneyTitleTpl>
{
    readonly Dictionary<string, List<CapitalType>> _types = [];

    protected override void OnRowFinished(MoneyTitleTpl row) => _types[row.Id] = [.. row.Type.Split(',').Select(static t => (CapitalType)int.Parse(t))];

    public static MoneyTitleTpl? GetTpl(string panelName) => TemplateManager.GetTemplateData<MoneyTitleData>()?.GetTemplate(panelName, allowNull: true);

    /// <summary>Shared: only to be read.</summary>
    public static List<CapitalType>? GetMoneyTypes(string panelName) => TemplateManager.GetTemplateData<MoneyTitleData>()?._types.GetValueOrDefault(panelName);
}
