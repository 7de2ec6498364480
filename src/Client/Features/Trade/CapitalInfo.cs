namespace Vela.Client;

/// <summary>An amount of some money.</summary>
public sealed class CapitalInfo
{
    public ItemInfo? iteminfo;
    public string name = "";
    public int count;
}
