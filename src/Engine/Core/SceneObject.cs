namespace Vela.Engine;

/// <summary>A thing in the scene: a place, a name and its components.</summary>
public sealed class SceneObject : EngineObject
{
    static readonly List<SceneObject> RootList = [];
    readonly List<Component> _components = [];
    bool _activeSelf = true;

    /// <summary>Objects without a parent, in the order they came.</summary>
    public static IReadOnlyList<SceneObject> Roots => RootList;

    public SceneObject(string name = "New Object", bool ui = false) : this(name, ui, template: false) { }

    internal SceneObject(string name, bool ui, bool template)
    {
        this.name = name;
        transform = ui ? new UIRect() : new Transform();
        transform.AttachTo(this);
        _components.Add(transform);
        IsTemplate = template;
        if (template)
            return;
        RootList.Add(this);
        activeInHierarchy = true;
        transform.RefreshOn();
    }

    public Transform transform { get; }

    /// <summary>The place of an interface object; nothing on others.</summary>
    public UIRect? rect => transform as UIRect;

    [Authored]
    public int layer { get; set; }

    [Authored]
    public string tag { get; set; } = "Untagged";

    /// <summary>Never moves, so it may be drawn in batches with others.</summary>
    [Authored]
    public bool isStatic { get; set; }

    /// <summary>A template waits outside the scene: none of its hooks run until it is copied.</summary>
    public bool IsTemplate { get; private set; }

    public bool activeSelf => _activeSelf;
    public bool activeInHierarchy { get; private set; }
    public IReadOnlyList<Component> Components => _components;

    public void SetActive(bool active)
    {
        if (_activeSelf == active)
            return;
        _activeSelf = active;
        RefreshActive();
        if (transform.parent is UIRect { Group: not null } line)
            Layout.MarkForRebuild(line); // it makes room, or takes some
    }

    /// <summary>This object and all below it go to a layer.</summary>
    public void SetLayerDeep(int number)
    {
        layer = number;
        foreach (var child in transform.Children)
            child.sceneObject.SetLayerDeep(number);
    }

    internal bool KeptAcrossScenes { get; private set; }

    /// <summary>It stays when the scene changes, with all below it.</summary>
    public void KeepAcrossScenes() => transform.root.sceneObject.KeptAcrossScenes = true;

    /// <summary>Empties the scene of all that was not to be kept.</summary>
    public static void DestroyScene()
    {
        foreach (var root in RootList.ToArray())
            if (!root.KeptAcrossScenes)
                DestroyNow(root);
    }

    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)TypeModel.For(type).Create();
        Add(component);
        return component;
    }

    void Add(Component component)
    {
        Attach(component);
        component.RefreshOn();
    }

    internal void Attach(Component component)
    {
        if (component is Transform)
            throw new InvalidOperationException("An object has one place, made with it.");
        component.AttachTo(this);
        _components.Add(component);
    }

    /// <summary>The first component of a class or interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T found)
                return found;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in _components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first one on this object or below, depth first.</summary>
    public T? GetInChildren<T>(bool inactive = false) where T : class
    {
        if (!inactive && !activeInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in transform.Children)
            if (child.sceneObject.GetInChildren<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// <summary>The first one on this object or above.</summary>
    public T? GetInParent<T>() where T : class
    {
        for (var t = transform; t is not null; t = t.parent)
            if (t.sceneObject.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Adds all of a class or interface to a list.</summary>
    public void GetAll<T>(List<T> into, bool children = false, bool inactive = false) where T : class
    {
        if (children && !inactive && !activeInHierarchy)
            return;
        foreach (var component in _components)
            if (component is T found)
                into.Add(found);
        if (!children)
            return;
        foreach (var child in transform.Children)
            child.sceneObject.GetAll(into, children, inactive);
    }

    /// <summary>Adds all of a class or interface in the scene to a list.</summary>
    public static void FindAll<T>(List<T> into, bool inactive = false) where T : class
    {
        foreach (var root in RootList)
            root.GetAll(into, children: true, inactive);
    }

    /// <summary>The first active object of this name or path ("Root/Child"), depth first.</summary>
    public static SceneObject? Find(string name)
    {
        var slash = name.IndexOf('/');
        foreach (var root in RootList)
        {
            if (!root.activeInHierarchy)
                continue;
            if (slash > 0)
            {
                if (root.name == name[..slash] && root.transform.Find(name[(slash + 1)..]) is { sceneObject.activeInHierarchy: true } t)
                    return t.sceneObject;
            }
            else if (FindBelow(root, o => o.name == name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first active object with this tag.</summary>
    public static SceneObject? FindTagged(string tag)
    {
        foreach (var root in RootList)
            if (FindBelow(root, o => o.tag == tag) is { } found)
                return found;
        return null;
    }

    static SceneObject? FindBelow(SceneObject o, Func<SceneObject, bool> test)
    {
        if (!o.activeInHierarchy)
            return null;
        if (test(o))
            return o;
        foreach (var child in o.transform.Children)
            if (FindBelow(child.sceneObject, test) is { } found)
                return found;
        return null;
    }

    /// <summary>Calls every component here that offers an operation of this name; see <see cref="OperationAttribute"/>.</summary>
    public bool Call(string operation, object? argument = null)
    {
        var found = false;
        for (var i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            if (!TypeModel.For(component.GetType()).Operations.TryGetValue(operation, out var call))
                continue;
            found = true;
            Guard.Run((component, argument, call), static c => c.call(c.component, c.argument));
        }
        return found;
    }

    internal void Forget(Component component) => _components.Remove(component);

    internal void ParentChanged(Transform? before, Transform? now)
    {
        if (!IsTemplate)
        {
            if (now is null)
                RootList.Add(this);
            else if (before is null)
                RootList.Remove(this);
        }
        if (now is not null && now.sceneObject.IsTemplate != IsTemplate)
            SetTemplate(now.sceneObject.IsTemplate);
        RefreshActive();
        for (var i = 0; i < _components.Count; i++)
            Guard.Run(_components[i], static c => c.ParentChanged());
    }

    /// <summary>Brings a copied template into the scene.</summary>
    internal void ComeAlive()
    {
        SetTemplate(false);
        RootList.Add(this);
    }

    void SetTemplate(bool template)
    {
        IsTemplate = template;
        foreach (var child in transform.Children)
            child.sceneObject.SetTemplate(template);
    }

    internal void SetActiveSilently(bool active) => _activeSelf = active;

    internal void RefreshActive()
    {
        var active = _activeSelf && !IsTemplate && !IsDestroyed && (transform.parent?.sceneObject.activeInHierarchy ?? true);
        if (activeInHierarchy == active)
            return;
        activeInHierarchy = active;
        // Hooks may add, remove or switch anything, so both lists are walked by index.
        for (var i = 0; i < _components.Count && activeInHierarchy == active; i++)
        {
            var component = _components[i];
            component.RefreshOn();
            if (!active)
                (component as Script)?.ObjectTurnedInactive();
        }
        for (var i = 0; i < transform.Children.Count && activeInHierarchy == active; i++)
            transform.Children[i].sceneObject.RefreshActive();
    }

    private protected override void Release()
    {
        activeInHierarchy = false;
        while (transform.Children.Count > 0)
        {
            var last = transform.Children[^1];
            DestroyNow(last.sceneObject);
        }
        for (var i = _components.Count - 1; i > 0 && i < _components.Count; i = Math.Min(i, _components.Count) - 1)
            DestroyNow(_components[i]);
        transform.Leave();
        if (!IsTemplate)
            RootList.Remove(this);
        transform.IsDestroyed = true;
    }
}
