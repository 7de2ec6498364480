namespace Vela.Client;

public static partial class UtilTools // effects and other shown things
{
    /// <summary>An effect in the interface; see <see cref="DEffectControl"/>. False when there is none.</summary>
    public static bool InstantiateUIEffect(SceneObject? parent, int effectID, float scale, Vector3 offset, int layer, Action<SceneObject>? callback) =>
        effectID != 0 && Instance.Get<DEffectControl>()?.CreateUIEffect(effectID, parent, scale, offset, layer, callback) == true;

    /// <summary>Ends an effect that <see cref="InstantiateUIEffect"/> made, on whatever layer it is.</summary>
    public static void DestroyEffect(SceneObject? obj, int layer) => Instance.Get<DEffectControl>()?.DestroyEffect(0, obj);

    public static void SetLayer(SceneObject? go, int layer) => go.Alive()?.SetLayerDeep(layer);

    /// <summary>The product of an object's own scale and that of all above it.</summary>
    public static Vector3 GetScaleByParent(Transform? trans)
    {
        var scale = Vector3.One;
        for (var t = trans.Alive(); t is not null; t = t.parent)
            scale *= t.localScale;
        return scale;
    }

    public static void HideParticles(SceneObject oModel)
    {
        foreach (var particles in AllBelow<ParticleSystem>(oModel))
            (particles.emission, particles.enabled) = (false, false);
    }

    /// <summary>Brings an effect of the world to the size that it has in the interface, once.</summary>
    public static void AdjustParticlesToUI(SceneObject oModel)
    {
        if (oModel.layer == GameLayer.Layer_UIEffect || oModel.Get<ParticleSystem>() is not { } particles)
            return;
        var scale = ScaleParticles(particles, grow: true);
        particles.maxParticles = (int)(particles.maxParticles * scale);
        oModel.layer = GameLayer.Layer_UIEffect;
    }

    /// <summary>Takes <see cref="AdjustParticlesToUI"/> back, but for the layer, and shows the effect.</summary>
    public static void AdjustParticlesToWorld(SceneObject oModel)
    {
        foreach (var particles in AllBelow<ParticleSystem>(oModel, inactive: false))
            if (particles.sceneObject.layer == GameLayer.Layer_UIEffect)
            {
                var scale = ScaleParticles(particles, grow: false);
                particles.maxParticles = (int)MathF.Ceiling(particles.maxParticles * scale);
            }
        oModel.SetActive(true);
    }

    static float ScaleParticles(ParticleSystem particles, bool grow)
    {
        var size = Math.Abs(particles.transform.LocalToWorld.M11);
        var scale = grow ? size : 1 / size;
        particles.startSize *= scale;
        particles.startSpeed *= scale;
        particles.maxParticleSize *= scale;
        return scale;
    }

    /// <summary>Each material takes the shader that is named as its own and one more character.</summary>
    public static void ChangeShader(SceneObject role, params string[] args)
    {
        foreach (var missing in args.Where(static name => Shader.Find(name) is null))
            LogHelper.Warning($"shader not found: {missing}");
        foreach (var renderer in AllBelow<Renderer>(role))
            if (renderer.material is { } material && args.FirstOrDefault(name => name[..^1] == material.shader && Shader.Find(name) is not null) is { } shader)
                material.shader = shader;
    }

    /// <summary>Materials with either of two shaders take another one.</summary>
    public static void ChangeShader(SceneObject role, Shader? shader, string strPrefix, string strPrefix2)
    {
        if (shader == null)
        {
            LogHelper.Warning("ChangeShader::LoadError");
            return;
        }
        foreach (var renderer in AllBelow<Renderer>(role))
            if (renderer.material is { } material && (material.shader == strPrefix || material.shader == strPrefix2))
                material.shader = shader.name;
    }

    static List<T> AllBelow<T>(SceneObject root, bool inactive = true) where T : class
    {
        var found = new List<T>();
        root.GetAll(found, children: true, inactive);
        return found;
    }

    /// <summary>The frame of an animation that shows at a time.</summary>
    public static int GetAnimFrameIndex(float time, float frameRate, float animSpeed) => (int)MathF.Ceiling(frameRate * time / animSpeed);
    public static float GetAnimFrameTime(int frame, float frameRate, float animSpeed) => frame / frameRate * animSpeed;
}
