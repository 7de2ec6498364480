using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>A short effect on a model or on the camera, by name: "Configs/EffectsData/" has one asset for each.</summary>
public abstract class EffectParamsBase : DataAsset
{
    /// <summary>Seconds.</summary>
    public float time;

    internal abstract void Apply(EffectNode node, Action? ended);
    internal abstract void UnApply(EffectNode node);
}

/// <summary>The model lights up, and goes back.</summary>
public sealed class EffectParamsRimLight : EffectParamsBase
{
    const string Shine = "_ShineValue";

    static readonly PropertyBlock Block = new();

    public float endIntensity;

    internal override void Apply(EffectNode node, Action? ended)
    {
        UnApply(node); // a second blow may come before the first one's light has gone
        Tween.To(node, static n => n.Light, SetLight, endIntensity, time).Loops(2, swing: true).OnEnd(() => ended?.Invoke());
    }

    internal override void UnApply(EffectNode node)
    {
        Tween.KillAll(node);
        SetLight(node, 0);
    }

    static void SetLight(EffectNode node, float light)
    {
        node.Light = light;
        light += node.Glow;
        foreach (var renderer in node.Renderers)
        {
            if (renderer == null)
                continue;
            renderer.GetBlock(Block);
            Block.SetFloat(Shine, light);
            renderer.SetBlock(Block);
        }
    }
}

/// <summary>A value of the model's shader goes from one to the other, and stays so until the effect is taken off.</summary>
/// <param name="value">Its name.</param>
/// <param name="usual">What it is without an effect.</param>
public abstract class EffectParamsSweep(string value, float usual) : EffectParamsBase
{
    static readonly PropertyBlock Block = new();

    public float start, end;

    internal override void Apply(EffectNode node, Action? ended)
    {
        node.FindRenderers(); // it may have got a weapon since
        var key = KeyOf(node);
        Tween.KillAll(key);
        Set(node, start);
        Tween.Value(start, end, time, amount => Set(node, amount)).For(key).OnEnd(() => ended?.Invoke());
    }

    internal override void UnApply(EffectNode node)
    {
        Tween.KillAll(KeyOf(node));
        Set(node, usual);
    }

    /// <summary>Effects with the same key take each other's place.</summary>
    private protected abstract object KeyOf(EffectNode node);

    private protected virtual void Set(EffectNode node, float amount)
    {
        foreach (var renderer in node.Renderers)
        {
            if (renderer == null)
                continue;
            renderer.GetBlock(Block);
            Block.SetFloat(value, amount);
            renderer.SetBlock(Block);
        }
    }
}

/// <summary>The model dissolves, or comes together: 0 is whole, 1 is gone.</summary>
public sealed class EffectParamsDissolve() : EffectParamsSweep("_Amount", usual: 0)
{
    private protected override object KeyOf(EffectNode node) => node.Dissolving;
}

/// <summary>The model grows thin, or thick again: 1 is as usual, 0 can't be seen.</summary>
public sealed class EffectParamsFade() : EffectParamsSweep("_Alpha", usual: 1)
{
    private protected override object KeyOf(EffectNode node) => node.Fading;
}

/// <summary>The model glows until the effect is taken off. A blow lights it up all the same.</summary>
public sealed class EffectParamsGlow() : EffectParamsSweep("_ShineValue", usual: 0)
{
    private protected override object KeyOf(EffectNode node) => node.Glowing;
    private protected override void Set(EffectNode node, float amount) => base.Set(node, (node.Glow = amount) + node.Light);
}

/// <summary>The camera trembles.</summary>
public sealed class EffectParamsCameraShake : EffectParamsBase
{
    public Vector3 strength;

    internal override void Apply(EffectNode node, Action? ended)
    {
        UnApply(node);
        node.transform.Shake(time, strength).OnEnd(() => ended?.Invoke());
    }

    internal override void UnApply(EffectNode node)
    {
        Tween.KillAll(node.transform);
        node.transform.localPosition = Vector3.Zero;
    }
}

/// <summary>Carries the effects that are on an object now.</summary>
public sealed class EffectNode : Script
{
    readonly Dictionary<string, EffectParamsBase> _effects = [];
    readonly List<Renderer> _renderers = [];

    internal float Light { get; set; }
    internal float Glow { get; set; }
    internal object Glowing { get; } = new();
    internal object Dissolving { get; } = new();
    internal object Fading { get; } = new();

    internal List<Renderer> Renderers
    {
        get
        {
            // A model may be put together anew while it shines.
            if (_renderers.Count == 0 || _renderers.Exists(static r => r == null))
                FindRenderers();
            return _renderers;
        }
    }

    internal void FindRenderers()
    {
        _renderers.Clear();
        sceneObject.GetAll(_renderers, children: true);
        _renderers.RemoveAll(static r => r is ParticleSystem);
    }

    /// <summary>Plays an effect, again if it is on the object already. Answers its name, empty when there is none.</summary>
    /// <param name="ended">Called when it has played to its end.</param>
    public static string ShowEffect(SceneObject? go, string id, Action? ended = null)
    {
        if (go == null || id.Length == 0)
            return "";
        var node = go.GetOrAdd<EffectNode>();
        if (!node._effects.TryGetValue(id, out var effect))
        {
            if (Load("Configs/EffectsData/" + id, TYPERES.ETE_ACTION) is not EffectParamsBase loaded)
                return "";
            node._effects[id] = effect = loaded;
        }
        effect.Apply(node, ended);
        return id;
    }

    public static void RemoveEffect(SceneObject? go, string id)
    {
        if (go.Alive()?.Get<EffectNode>() is { } node && node._effects.Remove(id, out var effect))
            node.TakeOff(effect);
    }

    void TakeOff(EffectParamsBase effect)
    {
        effect.UnApply(this);
        Unload(effect);
    }

    protected override void Disabled()
    {
        foreach (var effect in _effects.Values)
            TakeOff(effect);
        _effects.Clear();
        _renderers.Clear();
    }
}
