namespace Vela.Engine;

/// <summary>
/// A part of a scene object. It may be made with <c>new</c> and live without an object; hooks run only on one.
/// </summary>
public abstract class Component : EngineObject
{
    SceneObject? _sceneObject;
    internal bool HadCreated, IsOn;

    public SceneObject sceneObject => _sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no object.");
    public Transform transform => sceneObject.transform;
    internal SceneObject? Owner => _sceneObject;

    /// <summary>Whether it is on an object at all.</summary>
    public bool IsAttached => _sceneObject is not null;

    public override string name
    {
        get => _sceneObject?.name ?? "";
        set { if (_sceneObject is { } o) o.name = value; }
    }

    [Authored]
    public bool enabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            RefreshOn();
        }
    } = true;

    /// <summary>Enabled, on an object whose whole line of parents is active.</summary>
    public bool IsActive => IsOn;

    public T? Get<T>() where T : class => sceneObject.Get<T>();
    public T? GetInChildren<T>(bool inactive = false) where T : class => sceneObject.GetInChildren<T>(inactive);
    public T? GetInParent<T>() where T : class => sceneObject.GetInParent<T>();

    /// <summary>Once, when its object is active for the first time.</summary>
    protected virtual void Created() { }
    /// <summary>Each time it becomes active.</summary>
    protected virtual void Enabled() { }
    /// <summary>Each time it stops being active, also before it is destroyed.</summary>
    protected virtual void Disabled() { }
    /// <summary>Once, if <see cref="Created"/> ran.</summary>
    protected virtual void Destroyed() { }
    /// <summary>The parent or the place in the tree changed.</summary>
    protected internal virtual void ParentChanged() { }

    internal void AttachTo(SceneObject o) => _sceneObject = o;

    internal void RefreshOn()
    {
        if (_sceneObject is not { activeInHierarchy: true } || IsDestroyed)
        {
            TurnOff();
            return;
        }
        if (!HadCreated)
        {
            HadCreated = true;
            Guard.Run(this, static c => c.Created());
            if (IsDestroyed || _sceneObject is not { activeInHierarchy: true })
                return;
        }
        if (!enabled)
            TurnOff();
        else if (!IsOn)
        {
            IsOn = true;
            TurnedOn();
            Guard.Run(this, static c => c.Enabled());
        }
    }

    void TurnOff()
    {
        if (!IsOn)
            return;
        IsOn = false;
        TurnedOff();
        Guard.Run(this, static c => c.Disabled());
    }

    private protected virtual void TurnedOn() { }
    private protected virtual void TurnedOff() { }

    private protected override void Release()
    {
        TurnOff();
        if (HadCreated)
            Guard.Run(this, static c => c.Destroyed());
        _sceneObject?.Forget(this);
    }
}

/// <summary>Runs a hook so that its exception is logged and everyone else goes on.</summary>
static class Guard
{
    public static void Run<T>(T target, Action<T> hook)
    {
        try
        {
            hook(target);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
