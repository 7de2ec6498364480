using static Vela.Client.CRoleObject;

namespace Vela.RedPoint;

/// <summary>
/// All badges of the client as one tree, from the role's coming to its going. Badges are known by their flags; a parent
/// is red while any child is. The tree looks after them every few frames only.
/// </summary>
public sealed partial class RedPointControl
{
    const string RP_DATA_PATH = "Configs/RPDataList";
    const int StepFrames = 10, EvaluationFrames = 30;
    /// <summary>Seconds of one frame. Those that it doesn't suffice for are evaluated in the next step.</summary>
    const double MostTime = .003;

    /// <summary>In the order in which they were added, which is the order of the steps.</summary>
    OrderedDictionary<string, RedPointNode>? rpNodeMap;
    /// <summary>The badges of each flag: the main screen may have one, and a page another.</summary>
    Dictionary<string, List<SceneObject>>? rpInsMap;
    readonly Dictionary<AFMFunction, List<string>> rpNodeFuncMap = [];
    /// <summary>Those of the role that the tree was started for; none while it is stopped.</summary>
    ActivityFuncRecordData? _functions;
    /// <summary>The next one to be evaluated; behind the last one until that begins anew.</summary>
    int _next;

    public void Init()
    {
        LogHelper.Debug("RedPoint Init");
        UnInit();
        if (ObjectManager.mRole is not { } role)
            return;
        UIManager.OnPanelOpen.AppendCalls(AddRPIns);
        UIManager.OnPanelClose.AppendCalls(DelRPIns);
        _functions = role.activityFuncRecordData;
        _functions.ActivityFuncDelegate.AppendCalls(ValidForFunc);
        LoadData(InitValidForFunc);
    }

    public bool LoadData(Action? callback)
    {
        LogHelper.Debug("RedPoint LoadData");
        var startedFor = _functions;
        AssetManager.LoadAsync(RP_DATA_PATH, AssetManager.TYPERES.ETE_ACTION, args =>
        {
            var asset = args?[0] as EngineObject;
            if (_functions == startedFor) // otherwise the role has gone meanwhile
            {
                if (asset.Alive() is RedPointDataList data)
                    MakeTree(data.RPDataList);
                LogHelper.Debug("RedPoint LoadData finished");
                callback?.Invoke();
            }
            AssetManager.Unload(asset);
        });
        AddRPIns([UIManager.PlayerMainPanelName]);
        return true;
    }

    void MakeTree(List<RedPointData> entries)
    {
        StopNodes();
        rpNodeMap = [];
        foreach (var entry in entries)
            if (rpNodeMap.ContainsKey(entry.uniqueFlag))
                LogHelper.ErrorFormat("two red points are called {0}", entry.uniqueFlag);
            else if (MakeNode(entry) is { } node)
            {
                rpNodeMap.Add(entry.uniqueFlag, node);
                RefreshRPBlockBox(entry.uniqueFlag);
                AddRpNodeFuncMap(node, entry.funcKind);
            }
        foreach (var entry in entries)
            foreach (var child in entry.children)
                AddChildNode(GetRPNode(entry.uniqueFlag), GetRPNode(child));
    }

    static RedPointNode? MakeNode(RedPointData entry)
    {
        if (Classes.Find(entry.rpKind.ToString(), typeof(RedPointNode)) is not { } type)
        {
            LogHelper.ErrorFormat("Load RedPoint Data is error, class Name : {0}", entry.rpKind);
            return null;
        }
        var node = (RedPointNode)Activator.CreateInstance(type)!;
        try
        {
            node.Init(entry.uniqueFlag);
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("Red point node {0} init error, e : {1}", entry.rpKind, e);
        }
        return node;
    }

    /// <summary>The role goes. What the player dismissed stays dismissed.</summary>
    public void UnInit()
    {
        UIManager.OnPanelOpen.RemoveCalls(AddRPIns);
        UIManager.OnPanelClose.RemoveCalls(DelRPIns);
        _functions?.ActivityFuncDelegate.RemoveCalls(ValidForFunc);
        StopNodes();
        (_functions, rpInsMap, rpNodeMap) = (null, null, null);
    }

    /// <summary>They must not go on listening to the data of a role that has gone.</summary>
    void StopNodes()
    {
        foreach (var node in rpNodeMap?.Values.ToArray() ?? [])
            try
            {
                node.UnsetListeners();
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
    }

    /// <summary>A frame. Reading the game's data is the expensive part, so that comes less often still.</summary>
    public void Action()
    {
        if (rpNodeMap is null || Clock.FrameCount % StepFrames != 0)
            return;
        if (Clock.FrameCount % EvaluationFrames == 0 && _next >= rpNodeMap.Count)
            _next = 0;
        var end = Clock.RealTime + MostTime;
        for (var i = 0; i < rpNodeMap?.Count; i++) // nodes may add and remove others
        {
            var node = rpNodeMap.GetAt(i).Value;
            var evaluates = i == _next && Clock.RealTime < end;
            _next += evaluates ? 1 : 0;
            if (!node.bValid)
                continue;
            if (evaluates)
                node.Transfer();
            node.Update();
            node.Action();
        }
    }

    // Nodes and their badges

    public RedPointNode? GetRPNode(string? uniqueFlag) => uniqueFlag is null ? null : rpNodeMap?.GetValueOrDefault(uniqueFlag);
    /// <summary>The badge that came last.</summary>
    public SceneObject? GetRPIns(string? uniqueFlag) => BadgesOf(uniqueFlag).FindLast(static badge => badge != null);
    internal List<SceneObject> BadgesOf(string? uniqueFlag) => string.IsNullOrEmpty(uniqueFlag) ? NoBadges : rpInsMap?.GetValueOrDefault(uniqueFlag) ?? NoBadges;
    static readonly List<SceneObject> NoBadges = [];

    /// <summary>Takes in the badges of a panel, which is given by its name.</summary>
    public void AddRPIns(Args? args)
    {
        rpInsMap ??= [];
        foreach (var agent in AgentsOf(args))
        {
            if (!rpInsMap.TryGetValue(agent.uniqueFlag, out var badges))
                rpInsMap[agent.uniqueFlag] = badges = [];
            badges.RemoveAll(badge => badge == null || badge == agent.sceneObject);
            badges.Add(agent.sceneObject);
        }
    }

    public void DelRPIns(Args? args)
    {
        foreach (var agent in AgentsOf(args))
            BadgesOf(agent.uniqueFlag).Remove(agent.sceneObject);
    }

    static List<RedPointAgent> AgentsOf(Args? args)
    {
        var found = new List<RedPointAgent>();
        if (args is [string panelName, ..])
            UIManager.GetPanelScript(panelName)?.sceneObject.GetAll(found, children: true, inactive: true);
        return found;
    }

    public bool SetRPNodeState(string? uniqueFlag, RedPointNode.RPState state) => SetRPNodeState(GetRPNode(uniqueFlag), state);

    public bool SetRPNodeState(RedPointNode? node, RedPointNode.RPState state)
    {
        node?.SetState(state);
        return node is not null;
    }

    public void AddChildNode(RedPointNode? parent, RedPointNode? child) => parent?.AddChild(child);
    public void DelChildNode(RedPointNode? parent, RedPointNode? child) => parent?.DelChild(child);

    // Functions that open later

    public void AddRpNodeFuncMap(RedPointNode? node, AFMFunction function)
    {
        if (node is null)
            return;
        node.bValid |= function == AFMFunction.NONE_FUNCTION_TYPE;
        if (!rpNodeFuncMap.TryGetValue(function, out var flags))
            rpNodeFuncMap[function] = flags = [];
        if (!flags.Contains(node.UniqueFlag))
            flags.Add(node.UniqueFlag);
    }

    public void DelRpNodeFuncMap(RedPointNode? node, AFMFunction function)
    {
        if (node is null)
            return;
        node.bValid &= function != AFMFunction.NONE_FUNCTION_TYPE;
        if (rpNodeFuncMap.TryGetValue(function, out var flags) && flags.Remove(node.UniqueFlag) && flags.Count == 0)
            rpNodeFuncMap.Remove(function);
    }

    public void InitValidForFunc()
    {
        foreach (var row in _functions?.GetItemList() ?? [])
            ValidForFunc([row]);
    }

    /// <summary>A function is open: what waited for it begins.</summary>
    public void ValidForFunc(Args? args)
    {
        if (args is not [ActivityFuncRecordItem row, ..] || !rpNodeFuncMap.TryGetValue((AFMFunction)row.type, out var flags))
            return;
        foreach (var flag in flags)
            if (GetRPNode(flag) is { } node)
            {
                node.bValid = true;
                node.Evaluate(); // it may have looked before
            }
    }
}
