namespace Vela.Client;

/// <summary>Constants of the client by their id. Ask <c>GameConfigManager</c> for them.</summary>
public sealed class GameConstClientData : TemplateDict<string, GameConstClientTpl>;

public sealed class GameConstClientTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string sValue = "";

    public string GetKey() => ID;
}
