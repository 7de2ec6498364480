/*
 * Keeps track of the server that the login shows, and runs the window in which the player picks
 * another. InitServerList comes first, since the rest relies on the fields it sets. Opening the
 * window builds the areas, an area builds its servers, and a click on a server closes the window,
 * stores the choice and ends in SetServerInfo. RequestServerList renews the shown server from a
 * fresh list without touching that choice.
 */
namespace Vela.Client;

public sealed partial class LoginPanel // the servers
{
    const string NoServer = "NoServer", Mark = "Background/Checkmark";

    UICommonBind _list = null!;
    ScrollView _servers = null!, _areas = null!;
    UIToggle _recommended = null!, _all = null!;
    SceneObject _serverItem = null!, _areaItem = null!;
    // The marks of the chosen ones.
    SceneObject? _serverMark, _areaMark;

    void InitServerList(UICommonBind list)
    {
        _list = list;
        (_servers, _areas) = (list.Get<ScrollView>("ServerList")!, list.Get<ScrollView>("ServerTab")!);
        (_recommended, _all) = (list.Get<UIToggle>("TuijianAreaItem")!, list.Get<UIToggle>("SuoyouAreaItem")!);
        (_serverItem, _areaItem) = (list.Get<SceneObject>("ServerItem")!, list.Get<SceneObject>("AreaItem")!);
        BindButton(list.Get<Button>("Button"), CloseServerList);
        BindToggle(_recommended, on =>
        {
            if (!on)
                return;
            // No area is chosen now. The empty mark also tells the other toggle to build the areas
            // again when it is turned on.
            ShowMark(ref _areaMark, null);
            UpdateServerList(ServerStateManager.GetInstance().GetRecommendServers());
        });
        BindToggle(_all, on =>
        {
            if (on && _areaMark == null) // the player comes from the recommended ones
                UpdateAreaList();
        });
        list.sceneObject.SetActive(false);
    }

    // The server that shows

    public void SetServerInfo()
    {
        if (Config.mCurServerInfo is not { } server)
        {
            SetRecommendServer();
            return;
        }
        _server = server;
        _serverName.text = GetStringOrText(server.Name);
        // The stored server may be older than the list, so the state is looked up by ID. If the
        // list lacks that ID, the icon stays as it is.
        if (ServerStateManager.GetInstance().serverList.TryGetValue(server.ID, out var now))
            BindIcon(_serverState, GetServerStateIcon(now.State));
    }

    /// <summary>
    /// Neither Config.mCurServerInfo nor _chosen is written here, so a recommendation does not pass
    /// for the player's own choice.
    /// </summary>
    public void SetRecommendServer()
    {
        if (ServerStateManager.GetInstance().GetRecommendServerInfo() is not { } server)
        {
            _serverName.text = Local(NoServer);
            return;
        }
        Show(server);
        SetLogicLogin(server);
    }

    void Show(ServerInfo server)
    {
        _server = server;
        _serverName.text = GetStringOrText(server.Name);
        BindIcon(_serverState, GetServerStateIcon(server.State));
    }

    static void SetLogicLogin(ServerInfo server)
    {
        if (Logic is { StageLoginGame: var stage })
            (stage.ServerIP, stage.ServerPort) = (server.IP, server.Port);
    }

    /// <summary>
    /// A state without an arm of its own, such as 1, gets the last icon, so a new number still
    /// yields a valid name.
    /// </summary>
    public static string GetServerStateIcon(int state) => state switch
    {
        0 => "login_fwq_weihu",
        2 => "login_fwq_fanmang",
        3 => "login_fwq_huobao",
        _ => "login_fwq_liuchang",
    };

    /// <summary>Their states change while the player waits.</summary>
    public void RequestServerList()
    {
        if (PlatformUtils.networkReachability == 0)
            return;
        LogHelper.Debug("request serverlist on login panel");
        var updater = sceneObject.Add<ConfigUpdater>();
        updater.StartRoutine(updater.LoadServerList(() =>
        {
            Destroy(updater);
            var servers = ServerStateManager.GetInstance().serverList;
            // The player's choice goes before the server on show, and both are looked up again to
            // get their new state. With _chosen "7" missing and "3" on show, "3" stays; _chosen is
            // still "7", so a later refresh that has it returns to it. If both are missing, the
            // recommended one steps in.
            _server = servers.GetValueOrDefault(_chosen) ?? servers.GetValueOrDefault(_server?.ID ?? "");
            if (_server is { } now)
                Show(now);
            else
                SetRecommendServer();
        }));
    }

    // The window with all servers

    public void OpenServerList()
    {
        // Closing empties both lists, so they are filled at each opening; the chosen area brings
        // its servers along.
        UpdateAreaList();
        _list.sceneObject.SetActive(true);
    }

    public void CloseServerList()
    {
        Clear(_servers);
        Clear(_areas);
        _list.sceneObject.SetActive(false);
        (_serverMark, _areaMark) = (null, null);
    }

    static void Clear(ScrollView list)
    {
        var content = list.content!;
        // Counting down keeps the indexes of the remaining children right when a despawned one
        // leaves the content.
        for (var i = content.childCount - 1; i >= 0; i--)
            AssetManager.Despawn(content.GetChild(i).sceneObject);
    }

    static SceneObject Add(ScrollView list, string pool, SceneObject template, string name)
    {
        var item = AssetManager.Spawn(pool, template)!;
        item.transform.AttachTo(list.content);
        item.name = name;
        item.SetActive(true);
        return item;
    }

    public void UpdateAreaList()
    {
        Clear(_areas);
        var areas = ServerStateManager.GetInstance().areaDic;
        // First() below would throw on an empty dictionary.
        if (areas.Count == 0)
            return;
        // The area of the current server, if it is still listed, otherwise the first: area 3 among
        // the keys 1 and 2 gives 1. It is one of the keys either way, so the loop is sure to set
        // chosenMark.
        var chosen = _server is { } server && areas.ContainsKey(server.AreaGroupId) ? server.AreaGroupId : areas.First().Key;
        SceneObject? chosenMark = null;
        foreach (var group in areas.Keys)
        {
            var item = Add(_areas, "Prefab_AreaItem", _areaItem, group.ToString());
            if (Config.mServerGroupDic.TryGetValue(group, out var areaName))
                item.FindChild<Text>("Text")!.text = GetStringOrText(areaName);
            var mark = item.FindChild(Mark)!;
            // An item from the pool may still show the mark of its last use.
            mark.SetActive(false);
            BindButton(item.Get<Button>(), () => OnClickAreaBtn(mark, group));
            if (group == chosen)
                chosenMark = mark;
        }
        OnClickAreaBtn(chosenMark!, chosen);
    }

    public void OnClickAreaBtn(SceneObject mark, int groupId)
    {
        // The mark has to be set before the toggle. If turning _all on runs its handler, that
        // finds a mark and does nothing; with none it would call UpdateAreaList, which comes back
        // here.
        ShowMark(ref _areaMark, mark);
        _all.isOn = true;
        if (ServerStateManager.GetInstance().areaDic.TryGetValue(groupId, out var servers))
            UpdateServerList(servers);
    }

    public void UpdateServerList(IReadOnlyList<ServerInfo> servers)
    {
        // UpdateServerItem reads the empty mark as "nothing marked yet", so this has to happen
        // before the loop.
        _serverMark = null;
        Clear(_servers);
        foreach (var server in servers)
            UpdateServerItem(server);
    }

    public void UpdateServerItem(ServerInfo info)
    {
        var item = Add(_servers, "Prefab_ServerItem", _serverItem, info.No.ToString());
        item.FindChild<Text>("SeverName")!.text = GetStringOrText(info.Name);
        item.FindChild<Text>("SeverPart")!.text = GetStringOrText(info.AliasName);
        BindIcon(item.FindChild<UIImage>("SeverTag"), GetServerStateIcon(info.State));
        var mark = item.FindChild(Mark)!;
        mark.SetActive(false);
        BindButton(item.Get<Button>(), () => OnClickServerBtn(mark, info, bClick: true));
        // Without a current server the first item gets the mark: of three, the first finds
        // _serverMark empty, the other two find it set. Nothing is stored, as bClick is false.
        if (_server is { } server ? server.ID == info.ID : _serverMark == null)
            OnClickServerBtn(mark, info, bClick: false);
    }

    /// <param name="bClick">It is chosen, not only marked.</param>
    public void OnClickServerBtn(SceneObject mark, ServerInfo info, bool bClick)
    {
        ShowMark(ref _serverMark, mark);
        if (!bClick)
            return;
        CloseServerList();
        Config.mCurServerInfo = info;
        // RequestServerList looks for this id first at each refresh.
        _chosen = info.ID;
        SetServerInfo();
    }

    static void ShowMark(ref SceneObject? shown, SceneObject? next)
    {
        // Hiding comes before showing, so a mark that is chosen twice ends up visible. A null as
        // next just takes the old mark away.
        shown.Alive()?.SetActive(false);
        shown = next;
        next.Alive()?.SetActive(true);
    }
}
