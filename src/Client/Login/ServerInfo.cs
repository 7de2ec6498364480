namespace Vela.Client;

/// <summary>One game server that the player can choose.</summary>
public sealed class ServerInfo
{
    public string ID = "";
    public int No;
    /// <summary>Shown for the chosen server.</summary>
    public string Name = "";
    /// <summary>Shown in the list.</summary>
    public string AliasName = "";
    /// <summary>Of its list server; of the game server itself when the web login names a port.</summary>
    public string IP = "";
    public int Port;
    /// <summary>0 maintenance, 1 normal, 2 busy, 3 crowded.</summary>
    public int State;
    public int Recommend;
    public int NewService;
    public int Index;
    /// <summary>1: the login goes over the web first.</summary>
    public int IsHttp;
    public int AreaGroupId;
    public string Sremark = "";
    /// <summary>Only for builds that a store reviews.</summary>
    public bool s1;
}
