namespace Vela.Engine;

/// <summary>What a lens makes of a bright light: spots of light from the light through the middle of the picture.</summary>
public sealed class Flare : DataAsset
{
    [Authored] public List<FlareSpot> spots { get; set; } = [];
}

public sealed class FlareSpot
{
    /// <summary>0 lies on the light, 1 in the middle of the picture, 2 opposite.</summary>
    [Authored] public float place { get; set; }
    /// <summary>Part of the picture's height.</summary>
    [Authored] public float size { get; set; } = .1f;
    [Authored] public Color color { get; set; } = Color.White;
    [Authored] public Material? material { get; set; }
}

/// <summary>Shows the <see cref="flare"/> of a light that is infinitely far away, against its object's forward, while nothing hides it.</summary>
public sealed class LensFlare : Script
{
    const float Distance = 1, LooksEvery = .1f;

    readonly List<(MeshRenderer Renderer, FlareSpot Spot)> _shown = [];
    Flare? _made;
    float _strength, _untilLook;
    bool _isSeen;

    [Authored] public Flare? flare { get; set; }
    [Authored] public Color color { get; set; } = Color.White;
    [Authored] public float brightness { get; set; } = 1;
    /// <summary>How much it comes or goes in a thirtieth of a second.</summary>
    [Authored] public float fadeSpeed { get; set; } = .05f;

    protected internal override void LateFrame()
    {
        if (_made != flare)
            Make();
        if (_shown.Count == 0 || Camera.Main is not { } camera)
            return;
        var way = -transform.forward;
        if ((_untilLook -= Clock.Delta) <= 0)
            (_untilLook, _isSeen) = (LooksEvery, IsSeen(camera, way));
        _strength = Math.Clamp(_strength + (_isSeen ? 1 : -1) * fadeSpeed * 30 * Clock.Delta, 0, 1);
        var eye = camera.transform;
        var ahead = Vector3.Dot(way, eye.forward);
        foreach (var (renderer, spot) in _shown)
        {
            renderer.sceneObject.SetActive(_strength > 0 && ahead > 0);
            if (!renderer.sceneObject.activeSelf)
                continue;
            var place = way / ahead + (eye.forward - way / ahead) * spot.place;
            var height = 2 * MathF.Tan(camera.fieldOfView * MathF.PI / 360) * Distance;
            renderer.transform.position = eye.position + place * Distance;
            renderer.transform.rotation = eye.rotation;
            renderer.transform.localScale = new(height * spot.size);
            renderer.sharedMaterial!.color = spot.color * color * (brightness * _strength);
        }
    }

    static bool IsSeen(Camera camera, Vector3 way)
    {
        var at = camera.WorldToScreen(camera.transform.position + way * camera.far);
        return at.Z > 0 && at.X > 0 && at.Y > 0 && at.X < Screen.width && at.Y < Screen.height && !Physics.RayCast(new(camera.transform.position, way), out _);
    }

    void Make()
    {
        Drop();
        _made = flare;
        foreach (var spot in flare.Alive()?.spots ?? [])
        {
            if (spot.material.Alive() is not { } material)
                continue;
            var part = new SceneObject("flare") { layer = sceneObject.layer };
            part.transform.SetParent(transform);
            var renderer = part.Add<MeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial, renderer.castsShadows, renderer.receivesShadows) = (Shapes.Quad, EngineObject.Copy(material), false, false);
            part.SetActive(false);
            _shown.Add((renderer, spot));
        }
    }

    void Drop()
    {
        foreach (var (renderer, _) in _shown)
        {
            EngineObject.Destroy(renderer.sharedMaterial);
            EngineObject.Destroy(renderer.sceneObject);
        }
        _shown.Clear();
    }

    protected override void Destroyed() => Drop();
}
