namespace Vela.Client;

/// <summary>Where the baked light of one renderer lies.</summary>
public sealed class LightmapItem
{
    [Authored] public IntSerializer lightmapIndex { get; set; } = new();
    [Authored] public Vector4Serializer tilingOffset { get; set; } = new();
}

public sealed class IntSerializer
{
    [Authored] public int value { get; set; }
}

public sealed class Vector4Serializer
{
    [Authored] public float x { get; set; }
    [Authored] public float y { get; set; }
    [Authored] public float z { get; set; }
    [Authored] public float w { get; set; }
}

/// <summary>A picture of baked light, and one of the directions from which it comes.</summary>
public sealed class SaveLightmapData
{
    [Authored] public LightmapSerializer lightmapFar { get; set; } = new();
    [Authored] public LightmapSerializer lightmapNear { get; set; } = new();
}

public sealed class LightmapSerializer
{
    [Authored] public Texture? value { get; set; }
}

/// <summary>
/// Brings baked light along with a template, as the stage has on which roles are chosen. It takes the place of all that the
/// scene has, so it belongs nowhere else.
/// </summary>
public sealed class RenderLihgtingSave : Script
{
    readonly List<MeshRenderer> _renderers = [];

    /// <summary>Follows what the renderers have now: for those who bake it.</summary>
    [Authored] public bool synData { get; set; }
    /// <summary>One for each renderer of a mesh below, in their order.</summary>
    [Authored] public LightmapItem[] datas { get; set; } = [];
    [Authored] public SaveLightmapData[] savelms { get; set; } = [];
    /// <summary>The pictures hold shares of the scene's own light (<see cref="Atmosphere.lightmapsHoldShares"/>) in place of finished light.</summary>
    [Authored] public bool lgMode { get; set; }
    /// <summary>How many frames it has followed.</summary>
    public int tick { get; private set; }

    List<MeshRenderer> Renderers
    {
        get
        {
            _renderers.Clear();
            sceneObject.GetAll(_renderers, children: true);
            return _renderers;
        }
    }

    protected override void FirstFrame()
    {
        if (savelms.Length == 0)
            return;
        Atmosphere.lightmaps = Array.ConvertAll(savelms, static saved => saved.lightmapFar.value);
        Atmosphere.lightmapsHoldShares = lgMode;
        foreach (var (renderer, data) in Renderers.Zip(datas))
            (renderer.lightmapIndex, renderer.lightmapPlace) = (data.lightmapIndex.value, new(data.tilingOffset.x, data.tilingOffset.y, data.tilingOffset.z, data.tilingOffset.w));
    }

    protected override void Frame()
    {
        if (!synData)
            return;
        tick++;
        if (Atmosphere.lightmaps.Length > 0)
            datas = [.. Renderers.Select(static r => new LightmapItem
            {
                lightmapIndex = new() { value = r.lightmapIndex },
                tilingOffset = new() { x = r.lightmapPlace.X, y = r.lightmapPlace.Y, z = r.lightmapPlace.Z, w = r.lightmapPlace.W },
            })];
    }
}
