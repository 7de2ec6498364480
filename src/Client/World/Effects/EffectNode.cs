namespace Vela.Client;

/// <summary>
/// Carries the short effects that are on an object now, each by its name: a light on a model, a camera that trembles.
/// "Configs/EffectsData/" has an asset for each. They may come and go in any order.
/// </summary>
public sealed class EffectNode : Script
{
    const string Folder = "Configs/EffectsData/";

    static readonly List<Renderer> Found = [];
    static readonly MissingAssets Missing = new(Folder, AssetManager.TYPERES.ETE_ACTION);

    readonly List<EffectBase> _effects = [];

    /// <summary>An effect that is on the object whenever it shows. Others end when it hides.</summary>
    [Authored] public string effectID { get; set; } = "";

    protected override void Enabled()
    {
        if (effectID.Length > 0 && !EnableEffect(effectID))
            AddEffect(effectID, null, null);
    }

    protected override void Disabled()
    {
        for (var i = _effects.Count - 1; i >= 0; i--)
            if (_effects[i].Key == effectID || _effects[i].IsAlone)
                _effects[i].Rest();
            else
                Remove(_effects[i]);
    }

    protected override void Destroyed()
    {
        while (_effects.Count > 0)
            Remove(_effects[^1]);
    }

    // For others

    /// <summary>Plays an effect, again if it is on the object already. Answers its name, empty when there is none or it may not be.</summary>
    /// <param name="cb">Called when this effect has played to its end, not when somebody takes it off.</param>
    /// <param name="rootGo">Where things that come along find their places; the object itself unless it is named.</param>
    public static string ShowEffect(SceneObject? go, string id, Action? cb = null, SceneObject? rootGo = null) =>
        go == null || id.Length == 0 ? "" : go.GetOrAdd<EffectNode>().AddEffect(id, cb, rootGo);

    public static void RemoveEffect(SceneObject? go, string id) => go.Alive()?.Get<EffectNode>()?.RemoveEffect(id);

    /// <summary>Plays again one that is on the object.</summary>
    public static void EnableEffect(SceneObject? go, string id) => go.Alive()?.Get<EffectNode>()?.EnableEffect(id);
    /// <summary>Has it end, and wait there.</summary>
    public static void DisableEffect(SceneObject? go, string id) => go.Alive()?.Get<EffectNode>()?.DisableEffect(id);

    EffectBase? Find(string id)
    {
        foreach (var effect in _effects)
            if (effect.Key == id || effect.Name == id)
                return effect;
        return null;
    }

    string AddEffect(string id, Action? ended, SceneObject? root)
    {
        if (Find(id) is { } held)
        {
            held.PlayAgain(ended);
            return held.Key;
        }
        if (Missing.Load(id) is not EffectParamsBase parameters)
            return "";
        var key = parameters.ID.Length > 0 ? parameters.ID : id;
        var isHeld = Find(key) is not null;
        if (isHeld)
            LogHelper.DebugFormat("Effect:{0} is Exist in {1}", key, sceneObject.name);
        if (isHeld || !parameters.HasLook || parameters.mutexEffect.Length > 0 && Find(parameters.mutexEffect) is { IsOn: true })
        {
            AssetManager.Unload(parameters);
            return "";
        }
        RemoveEffect(parameters.removeEffect);
        var effect = parameters.Make();
        _effects.Add(effect);
        effect.Init(parameters, this, id, key, ended, root.Alive() ?? sceneObject);
        FindRenderers(effect);
        effect.Enable(true);
        return key;
    }

    void RemoveEffect(string id)
    {
        if (id.Length > 0 && Find(id) is { } effect)
            Remove(effect);
    }

    internal void Remove(EffectBase effect)
    {
        if (_effects.Remove(effect))
            effect.Destroy();
    }

    bool EnableEffect(string id)
    {
        var effect = Find(id);
        effect?.Enable(true);
        return effect is not null;
    }

    void DisableEffect(string id) => Find(id)?.Enable(false);

    /// <summary>The model has other parts than before: its effects go on, on all of them.</summary>
    public void FindRenderers()
    {
        foreach (var effect in _effects)
            FindRenderers(effect);
    }

    void FindRenderers(EffectBase effect)
    {
        sceneObject.GetAll(Found, children: true);
        effect.Take(Found);
        Found.Clear();
    }
}
