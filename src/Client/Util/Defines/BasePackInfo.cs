namespace Vela.Client;

/// <summary>One property of a pack.</summary>
public sealed class BasePackInfo
{
    public string ValueName = "";
    public int ValueNum;
}
