namespace Vela.Client;

/// <summary>A value of the model's shader goes from one to another, and stays so until the effect is taken off.</summary>
/// <param name="value">How the shader calls it.</param>
public abstract class EffectParamsSweep(string value) : EffectParamsBase
{
    public float start, end;
    /// <summary>It goes back at once, and is over.</summary>
    public bool swings;

    internal override EffectBase Make() => new EffectSweep(this, value);
}

/// <summary>The model dissolves, or comes together: 0 is whole, 1 is gone.</summary>
public sealed class EffectParamsDissolve() : EffectParamsSweep("_Amount");

/// <summary>The model grows thin, or thick again, and stays so: 1 is as usual, 0 can't be seen.</summary>
public sealed class EffectParamsThin() : EffectParamsSweep("_Alpha");

/// <summary>All of the model lights up.</summary>
public sealed class EffectParamsGlow() : EffectParamsSweep("_ShineValue");

/// <summary>Its colours go: 1 is a body that one needn't look at any more.</summary>
public sealed class EffectParamsPale() : EffectParamsSweep("_Pale");

sealed class EffectSweep : EffectBase
{
    readonly EffectParamsSweep p;
    readonly string name;
    readonly Action<float> _set;
    readonly Action _arrived;
    float _now;

    public EffectSweep(EffectParamsSweep p, string name) =>
        (this.p, this.name, _set, _arrived) = (p, name, Set, p.swings ? () => End(stays: true) : EndAsItIs);

    protected override string KeyProperty => name;
    protected override void Show() => Lay(name, _now);

    protected override void OnApply()
    {
        Tween.KillAll(this); // a second blow may come before the light of the first has gone
        Set(p.start);
        Tween.Value(p.start, p.end, p.time, _set).For(this).Loops(p.swings ? 2 : 1, p.swings).OnEnd(_arrived);
    }

    void Set(float value)
    {
        _now = value;
        Show();
    }
}

/// <summary>The model fades from one strength to another; then it is as before.</summary>
public sealed class EffectParamsFade : EffectParamsBase
{
    public float startAlpha = 1, endAlpha;
    public Curve? curve;

    internal override EffectBase Make() => new EffectFade(this);
}

sealed class EffectFade(EffectParamsFade p) : EffectBase
{
    float _alpha;

    protected override string KeyProperty => "_Alpha";
    protected override void Show() => Lay("_Alpha", _alpha);

    protected override void OnApply()
    {
        Tween.KillAll(this);
        Set(p.startAlpha);
        Tween.Value(p.startAlpha, p.endAlpha, p.time, Set).Ease(p.curve).For(this).OnEnd(() => End(stays: false));
    }

    void Set(float alpha)
    {
        _alpha = alpha;
        Show();
    }
}

/// <summary>Light on the edges of the model: once, up and down again, or with a <see cref="EffectParamsBase.time"/> of -1 until it is taken off.</summary>
public sealed class EffectParamsRimLight : EffectParamsBase
{
    public sealed class MatParams
    {
        public Color mainColor = Color.White, rimLightColor = Color.White;
        public Texture? mainTexture;
        public float rimLightRange = 2, rimLightIntensity = 1;
    }

    /// <summary>The model has another colour, too.</summary>
    public bool overrideColor;
    public float startIntensity, endIntensity;
    public Curve? curve;
    /// <summary>Only the first one counts, for all materials.</summary>
    public MatParams[] arrMatParams = [new()];

    internal override bool HasLook => arrMatParams.Length > 0;
    internal override EffectBase Make() => new EffectRimLight(this);
}

sealed class EffectRimLight(EffectParamsRimLight p) : EffectBase
{
    const float Steady = -1;

    float _intensity;

    protected override string KeyProperty => "_RimLightColor";

    protected override void Show()
    {
        if (p.arrMatParams is not [var look, ..])
            return;
        Lay("ENABLE_RIM_LIGHT", 1);
        Lay("_MainTex", look.mainTexture);
        if (p.overrideColor)
            Lay("_Color", look.mainColor);
        Lay("_RimLightColor", look.rimLightColor);
        Lay("_RimLightRange", look.rimLightRange);
        Lay("_RimLightIntensity", _intensity);
    }

    protected override void OnApply()
    {
        Tween.KillAll(this);
        _intensity = p.time == Steady && p.arrMatParams is [var look, ..] ? look.rimLightIntensity : 0;
        Show();
        if (p.time > 0)
            Tween.Value(0, p.endIntensity, p.time, Set).Ease(p.curve).Loops(2, swing: true).For(this).OnEnd(() => End(stays: true));
    }

    void Set(float intensity) => Lay("_RimLightIntensity", _intensity = intensity);
}

/// <summary>A thin line around the model, until it is taken off.</summary>
public sealed class EffectParamsLine : EffectParamsBase
{
    public Color color = Color.White;

    internal override EffectBase Make() => new EffectLine(this);
}

sealed class EffectLine(EffectParamsLine p) : EffectBase
{
    protected override string KeyProperty => "_RimLightColor"; // figures have it, and nothing else
    protected override void OnApply() => Show();
    protected override void Show() => Lay(Renderer.LineColor, p.color);
}

/// <summary>Light flows over the model until it is taken off.</summary>
public sealed class EffectParamsFlowLight : EffectParamsBase
{
    public sealed class MatParams
    {
        public Color flowLightColor = Color.White;
        public Texture? flowLigthTex;
        /// <summary>Speed in x and y, further repeats in z and w.</summary>
        public Vector4 flowLightFactor;
        public float flowLightIntensity;
    }

    /// <summary>Only the first one counts, for all materials.</summary>
    public MatParams[] arrMatParams = [];

    internal override bool HasLook => arrMatParams.Length > 0;
    internal override EffectBase Make() => new EffectFlowLight(this);
}

sealed class EffectFlowLight(EffectParamsFlowLight p) : EffectBase
{
    protected override string KeyProperty => "_FlowLightColor";
    protected override void OnApply() => Show();

    protected override void Show()
    {
        if (p.arrMatParams is not [var look, ..])
            return;
        Lay("ENABLE_FLOW_LIGHT", 1);
        Lay("_FlowLightColor", look.flowLightColor);
        Lay("_FlowLightFactor", look.flowLightFactor);
        Lay("_FlowLightIntensity", look.flowLightIntensity);
        Lay("_FlowLightTex", look.flowLigthTex);
    }
}

/// <summary>The picture of the main camera is changed for a while.</summary>
public sealed class EffectParamsImageEffect : EffectParamsBase
{
    /// <summary>"MotionBlur" is the only one so far.</summary>
    public string imageEffect = "";
    public float blurAmount = .6f;

    internal override EffectBase Make() => new EffectImageEffect(this);
}

sealed class EffectImageEffect : EffectBase
{
    readonly EffectParamsImageEffect _p;
    readonly Alarm _end;
    MotionBlur? imageEffect;

    public EffectImageEffect(EffectParamsImageEffect p)
    {
        _p = p;
        _end = new(() => End(stays: false));
    }

    protected override void OnApply()
    {
        if (_p.imageEffect == nameof(MotionBlur) && Camera.Main.Alive() is { } camera)
        {
            imageEffect = camera.sceneObject.GetOrAdd<MotionBlur>();
            (imageEffect.blurAmount, imageEffect.enabled) = (_p.blurAmount, true);
        }
        _end.Start(_p.time);
    }

    protected override void OnUnApply()
    {
        _end.Stop();
        if (imageEffect != null)
            imageEffect.enabled = false;
    }
}

/// <summary>The camera trembles: as a clip moves it, or without one by chance.</summary>
public sealed class EffectParamsCameraShake : EffectParamsBase
{
    public AnimationClip? clip;
    public string clipName = "";
    public Vector3 strength;

    internal override EffectBase Make() => new EffectCameraShake(this);
}

sealed class EffectCameraShake : EffectBase
{
    readonly EffectParamsCameraShake _p;
    readonly Alarm _end;

    public EffectCameraShake(EffectParamsCameraShake p)
    {
        _p = p;
        _end = new(() => End(stays: true)); // the next blow shakes it again
    }

    protected override void OnApply()
    {
        OnUnApply();
        if (_p.clip.Alive() is { } clip)
        {
            var player = effectNode.sceneObject.GetOrAdd<ClipPlayer>();
            player.playsAtStart = false;
            if (_p.clipName.Length > 0)
                clip.name = _p.clipName;
            if (!player.clips.Exists(known => known?.name == clip.name))
                player.clips.Add(clip);
            player.Play(clip.name);
        }
        else
            effectNode.transform.Shake(_p.time, _p.strength);
        _end.Start(_p.time);
    }

    protected override void OnUnApply()
    {
        _end.Stop();
        if (effectNode == null)
            return;
        if (_p.clip.Alive() is { } clip && effectNode.Get<ClipPlayer>() is { } player && player.current?.name == clip.name)
            player.Stop();
        Tween.KillAll(effectNode.transform);
        effectNode.transform.localPosition = Vector3.Zero;
    }
}
