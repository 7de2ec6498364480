namespace Vela.Client;

/// <summary>What an effect is like, by its name.</summary>
public abstract class EffectParamsBase : DataAsset
{
    /// <summary>It stands on its object under this name; without one, under that of the asset.</summary>
    public string ID = "";
    /// <summary>Seconds.</summary>
    public float time;
    /// <summary>Things that come along with it.</summary>
    public List<EffectKV> effects = [];
    /// <summary>With this one on the object it doesn't come.</summary>
    public string mutexEffect = "";
    /// <summary>It takes the place of this one.</summary>
    public string removeEffect = "";
    /// <summary>What comes along hides while the effect is off.</summary>
    public bool bindObj = true;

    /// <summary>It says how the model is to look.</summary>
    internal virtual bool HasLook => true;
    internal abstract EffectBase Make();
}

/// <summary>A thing that comes along with an effect, and the child under which it hangs.</summary>
public sealed class EffectKV
{
    public string effectRoot = "";
    public SceneObject? effectPrefab;
}

/// <summary>An effect that is on an object.</summary>
public abstract class EffectBase
{
    readonly List<SceneObject> effectGos = [];
    EffectParamsBase _parameters = null!;
    Action? _ended;

    protected EffectNode effectNode { get; private set; } = null!;
    /// <summary>What it changes the look of.</summary>
    protected List<MaterialLayers> arrMaterials { get; } = [];

    internal string Key { get; private set; } = "";
    /// <summary>That of its asset.</summary>
    internal string Name { get; private set; } = "";
    internal bool IsOn { get; private set; }
    /// <summary>Nothing came along with it: it can wait on its object, which may come out of its pool again.</summary>
    internal bool IsAlone => effectGos.Count == 0;

    internal void Init(EffectParamsBase parameters, EffectNode node, string name, string key, Action? ended, SceneObject root)
    {
        (_parameters, effectNode, Name, Key, _ended) = (parameters, node, name, key, ended);
        foreach (var thing in parameters.effects)
        {
            if (thing.effectPrefab.Alive() is not { } template || AssetManager.Spawn(template.name, template) is not { } made)
                continue;
            made.transform.AttachTo((thing.effectRoot.Length > 0 ? root.FindChild(thing.effectRoot) : null).Alive()?.transform ?? node.transform);
            made.SetLayerRecursively(node.sceneObject.layer);
            effectGos.Add(made);
        }
    }

    /// <summary>Lies on these from now on, as far as their shaders know what it changes.</summary>
    internal void Take(List<Renderer> renderers)
    {
        if (KeyProperty.Length == 0)
            return;
        foreach (var material in arrMaterials)
            if (material != null && !renderers.Exists(renderer => renderer.sceneObject == material.sceneObject))
                material.TakeOff(this);
        arrMaterials.Clear();
        foreach (var renderer in renderers)
            if (renderer is not (ParticleSystem or TrailRenderer) && Knows(renderer.sharedMaterials))
                arrMaterials.Add(renderer.sceneObject.GetOrAdd<MaterialLayers>());
        if (IsOn)
            Show();
    }

    bool Knows(Material?[] materials)
    {
        foreach (var material in materials)
            if (material != null && Shader.Find(material.shader)?.Properties.ContainsKey(KeyProperty) == true)
                return true;
        return false;
    }

    /// <summary>Whoever wants to hear of its end now takes the place of who wanted to before.</summary>
    internal void PlayAgain(Action? ended)
    {
        _ended = ended ?? _ended;
        Enable(true);
    }

    /// <summary>Its object hides, and may come back as somebody else.</summary>
    internal void Rest()
    {
        Enable(false);
        _ended = null;
    }

    /// <summary>It plays from its beginning, or ends.</summary>
    internal void Enable(bool on)
    {
        if (_parameters.bindObj)
            foreach (var thing in effectGos)
                thing.Alive()?.SetActive(on);
        if (on)
        {
            IsOn = true;
            OnApply();
        }
        else if (IsOn)
        {
            IsOn = false;
            Stop();
        }
    }

    void Stop()
    {
        Tween.KillAll(this);
        OnUnApply();
        foreach (var material in arrMaterials)
            material.Alive()?.TakeOff(this);
    }

    /// <summary>It has played to its end.</summary>
    /// <param name="stays">It waits on the object for the next time.</param>
    protected void End(bool stays)
    {
        if (effectNode == null)
            return;
        if (stays)
            Enable(false);
        else
            effectNode.Remove(this);
        _ended?.Invoke();
    }

    /// <summary>What it shows now stays until somebody takes it off.</summary>
    protected void EndAsItIs() => _ended?.Invoke();

    internal void Destroy()
    {
        Enable(false);
        foreach (var thing in effectGos)
            AssetManager.Despawn(thing);
        effectGos.Clear();
        AssetManager.Unload(_parameters);
    }

    /// <summary>Only materials with this value can show it; empty for what has nothing to do with materials.</summary>
    protected virtual string KeyProperty => "";
    protected abstract void OnApply();
    protected virtual void OnUnApply() { }
    /// <summary>Lays what it shows now on all its materials.</summary>
    protected virtual void Show() { }

    protected void Lay(string name, float value)
    {
        foreach (var material in arrMaterials)
            material.Alive()?.Lay(this, name, value);
    }

    protected void Lay(string name, Vector4 value)
    {
        foreach (var material in arrMaterials)
            material.Alive()?.Lay(this, name, value);
    }

    protected void Lay(string name, Texture? texture)
    {
        if (texture == null)
            return;
        foreach (var material in arrMaterials)
            material.Alive()?.Lay(this, name, texture);
    }
}
