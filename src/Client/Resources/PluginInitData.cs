namespace Vela.Client;

/// <summary>A plug-in that the game was built with.</summary>
public sealed class PluginInit : ITemplate<string>
{
    public string ID = "";
    public int Name;

    public string GetKey() => ID;
}

public sealed class PluginInitData : TemplateDict<string, PluginInit>;
