namespace Vela.RedPoint;

/// <summary>
/// A badge's share in the tree. Features derive a class for each kind, mostly from <see cref="RoleRPNode"/>. One that is red for
/// what has just happened sets <see cref="ShowRed"/> itself. Overrides call their base first.
/// </summary>
public class RedPointNode : IAuthoredData
{
    public enum RPState
    {
        Play,
        /// <summary>The player has dismissed it: dark, but kept up to date.</summary>
        Pause,
        /// <summary>Dark and at rest.</summary>
        Stop,
    }

    List<RedPointNode>? children;
    RPState rpState;
    bool red, bTransfer;

    /// <summary>What <see cref="SetListeners"/> adds here ends by itself.</summary>
    protected EventListeners Listeners { get; } = new();
    protected RedPointBlackBoard? blackBoard { get; private set; }
    /// <summary>Its function is open to the role; until then it does nothing.</summary>
    public bool bValid { get; internal set; }
    /// <summary>The badge, while its panel shows.</summary>
    public SceneObject? ins { get; private set; }

    public string UniqueFlag { get; private set; } = "";
    public RPState State { get => rpState; set => rpState = value; }
    /// <summary>Whether there is something to see. The badge follows at the next step of the tree.</summary>
    public bool ShowRed { get => red; set => red = value; }

    public void Init(string uniqueFlag)
    {
        UniqueFlag = uniqueFlag;
        blackBoard = new();
        rpState = RPState.Play;
        SetListeners();
        OnInit();
        Evaluate();
    }

    /// <summary>Ends it with all below it.</summary>
    public void UnInit()
    {
        (ins, blackBoard) = (null, null);
        foreach (var child in children ?? [])
            child.UnInit();
        children = null;
        UnsetListeners();
        OnUnInit();
    }

    public virtual void OnInit() { }
    public virtual void OnUnInit() { }
    /// <summary>The player has looked at what the badge points to.</summary>
    public virtual void OnConfirm() { }
    /// <summary>Asks for <see cref="OnEvaluate"/>, which comes within half a second however often this is called.</summary>
    public virtual void Evaluate() => bTransfer = true;
    public virtual void OnEvaluate() { }
    public virtual void SetListeners() { }
    public virtual void UnsetListeners() => Listeners.Clear();
    /// <summary>After each step in which its badge was there.</summary>
    public virtual void OnAction() { }

    public void AddChild(RedPointNode? node)
    {
        if (node is not null && children?.Contains(node) != true)
            (children ??= []).Add(node);
    }

    public void DelChild(RedPointNode? node)
    {
        if (node is not null)
            children?.Remove(node);
    }

    /// <summary>None for a leaf.</summary>
    public List<RedPointNode>? GetChildren() => children;

    public void SetState(RPState state) => rpState = state;

    // The steps of the tree

    public void Transfer()
    {
        if (!bTransfer)
            return;
        bTransfer = false;
        if (rpState != RPState.Stop)
            OnEvaluate();
    }

    /// <summary>Whether it has something of its own to tell, beside its children.</summary>
    protected virtual bool KnowsMore => GetType() != typeof(RedPointNode);

    /// <summary>A parent follows its children. One that knows more than they do stays red until it says otherwise itself.</summary>
    public void Update()
    {
        if (children is not null)
            red = rpState != RPState.Stop && (KnowsMore && red || IsAnyChildRed(children));
    }

    static bool IsAnyChildRed(List<RedPointNode> children)
    {
        foreach (var child in children)
            if (child is { rpState: RPState.Play, red: true })
                return true;
        return false;
    }

    public void Action()
    {
        ins = null;
        foreach (var badge in Client.Instance.Get<RedPointControl>()!.BadgesOf(UniqueFlag))
            if (badge != null && badge.layer != Client.GameLayer.Layer_OutUI)
                (ins = badge).SetActive(rpState == RPState.Play && red);
        if (ins != null)
            OnAction();
    }
}

/// <summary>Whatever a node wants to remember, by name.</summary>
public sealed class RedPointBlackBoard
{
    readonly Dictionary<string, object?> _items = [];

    public void SetValue(string key, object? value) => _items[key] = value;
    public T? GetValue<T>(string key, T? missing = default) => _items.TryGetValue(key, out var value) ? (T?)value : missing;
}
