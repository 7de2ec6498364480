namespace Vela.Client;

/// <summary>What more time with a guard costs.</summary>
public sealed class GuardRenewTpl : ITemplate<string>
{
    /// <summary>The guard's item.</summary>
    public string ID = "";
    /// <summary>In seconds. A new one has as much.</summary>
    public int RenewTime;
    public int Gold, BindGold;

    /// <summary>None in other money.</summary>
    public int? PriceIn(MoneyRecordData.CapitalType money) => money switch
    {
        MoneyRecordData.CapitalType.CAPITAL_GOLD => Gold,
        MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD => BindGold,
        _ => null,
    };

    public string GetKey() => ID;
}

public sealed class GuardRenewData : TemplateDict<string, GuardRenewTpl>
{
    public static GuardRenewTpl? GetTpl(string id) => TemplateManager.GetTemplateData<GuardRenewData>()?.GetTemplate(id, allowNull: true);
}
