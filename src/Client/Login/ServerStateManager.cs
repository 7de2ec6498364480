namespace Vela.Client;

/// <summary>The game servers that the player can choose, by id and by area.</summary>
public sealed partial class ServerStateManager
{
    static ServerStateManager? _instance;

    /// <summary>Told when a query of their states has ended: whether it brought any.</summary>
    public delegate void OnServerListOK(bool ok);

    public static ServerStateManager GetInstance() => _instance ??= new ServerStateManager();

    public OnServerListOK? onServerListOK { get; set; }
    public bool dataIsReady { get; private set; }
    /// <summary>In the order of the list.</summary>
    public OrderedDictionary<string, ServerInfo> serverList { get; } = [];
    /// <inheritdoc cref="serverList"/>
    public OrderedDictionary<int, List<ServerInfo>> areaDic { get; private set; } = [];

    /// <summary>Takes the list that the start has loaded; false when it is empty.</summary>
    public bool ReadLocalServerList()
    {
        serverList.Clear();
        areaDic = [];
        if (Config.mDictServerList.Count == 0)
        {
            LogHelper.Warning("Servers.xml not configure or can't get Servers.xml");
            return false;
        }
        foreach (var server in Config.mDictServerList)
        {
            if (!areaDic.TryGetValue(server.AreaGroupId, out var area))
                areaDic.Add(server.AreaGroupId, area = []);
            if (!area.Contains(server))
                area.Add(server);
            serverList[server.ID] = server;
        }
        dataIsReady = true;
        return true;
    }

    /// <summary>The first that is recommended, otherwise the last one.</summary>
    public ServerInfo? GetRecommendServerInfo() =>
        serverList.Values.FirstOrDefault(static s => s.Recommend == 1) ?? serverList.Values.LastOrDefault();

    public List<ServerInfo> GetRecommendServers() => [.. serverList.Values.Where(static s => s.Recommend == 1)];

    /// <summary>By area, as the list shows them.</summary>
    public static ServerInfo? GetInfoById(string serverId)
    {
        foreach (var area in GetInstance().areaDic.Values)
            foreach (var server in area)
                if (server.ID == serverId)
                    return server;
        return null;
    }
}
