namespace Vela.Client;

/// <summary>What one currency brings of another.</summary>
public sealed class CapitalExchangeTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What is given and what comes, by the names of <see cref="CRoleObject.GetCapitalName"/>.</summary>
    [TemplateStrPool] public string SrcCapital = "", DesCapital = "";
    /// <summary>How much comes for one.</summary>
    public int ExchangeRate;

    public int GetKey() => ID;
}

public sealed class CapitalExchangeData : TemplateDict<int, CapitalExchangeTpl>;
