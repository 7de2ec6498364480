namespace Vela.Client;

public sealed partial class StaticUnit // how its model is lit, and how much of it is drawn from afar
{
    static readonly List<Renderer> Renderers = [];
    static readonly List<MeshCollider> Solids = [];

    bool HasBakedLight => scene is { lightmapCount: > 0 } && lightmapSize > 0 && lightmapPrototypes.Count > 0;

    /// <summary>Whether levels of detail may change.</summary>
    public bool enableLOD { get; set; } = true;
    public StaticUnitLODControl? lodControl { get; private set; }

    /// <summary>Gives each renderer its piece of baked light. Where there is any, the shadows of things that stand still lie in it.</summary>
    void TakeBakedLight(SceneObject root)
    {
        Renderers.Clear();
        root.GetAll(Renderers, children: true, inactive: true);
        var isLit = HasBakedLight && lightmapPrototypes.Count == Renderers.Count;
        foreach (var (i, renderer) in Renderers.Index())
        {
            if (isLit)
                (renderer.lightmapIndex, renderer.lightmapPlace) = (lightmapPrototypes[i].lightmapIndex, lightmapPrototypes[i].lightmapTilingOffset);
            renderer.receivesShadows = true;
            if (GameScene.isPlaying && scene is { lightmapCount: > 0 })
                renderer.castsShadows = false;
            if (!GameScene.isPlaying && scene is { statisticMode: true })
                foreach (var material in renderer.sharedMaterials)
                    Statistic.Push(material, AssetManager.TYPERES.ETE_MAT);
        }
        Renderers.Clear(); // else they hold a scene that is gone
        if (!GameScene.isPlaying || root.tag == "Water")
            return;
        Solids.Clear();
        root.GetAll(Solids, children: true, inactive: true);
        foreach (var solid in Solids)
            solid.enabled = SystemSetting.bMeshCollider;
        Solids.Clear();
    }

    /// <summary>Small things have no levels.</summary>
    public void CheckLODControl() =>
        lodControl = staticUnitType is StaticUnitType.Defaul or StaticUnitType.Small ? null : ins.Alive()?.GetOrAdd<StaticUnitLODControl>();

    partial void ShowLevel(int level)
    {
        if (visible && active && enableLOD && !IsFading && ins.Alive() is { activeSelf: true } && lodControl.Alive() is { enabled: true } control)
            control.UpdateLOD(viewDistance, level);
    }

    public void EnableUpdateLOD(bool enable, int level)
    {
        enableLOD = enable;
        UpdateLOD(level);
    }
}
