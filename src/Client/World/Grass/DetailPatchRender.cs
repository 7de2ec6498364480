namespace Vela.Client;

/// <summary>The grass of a patch that stands in one way: its mesh, and the tufts that give way to somebody just now.</summary>
public sealed partial class DetailPatchRender(int x, int y, int mode)
{
    const int QuadCorners = 4;

    public int x { get; } = x;
    public int y { get; } = y;
    public int mode { get; } = mode;

    public SceneObject? ins { get; private set; }
    public Mesh? mesh { get; private set; }
    /// <summary>Its object is there.</summary>
    public bool inited => ins != null;
    /// <summary>Its mesh is to be built anew.</summary>
    public bool dirty { get; set; } = true;

    /// <param name="origin">The low corner of the scene.</param>
    internal void Create(Transform parent, Vector3 origin)
    {
        ins = new($"grass_{mode}");
        ins.transform.SetParent(parent);
        ins.transform.position = origin;
        var renderer = ins.Add<MeshRenderer>();
        (renderer.castsShadows, dirty) = (false, true);
    }

    /// <summary>Shows this mesh from now on; none where nothing grows.</summary>
    internal void Take(Mesh? built, Material material, int lightmapIndex)
    {
        mesh = built;
        dirty = false;
        var renderer = ins!.Get<MeshRenderer>()!;
        (renderer.mesh, renderer.sharedMaterial, renderer.lightmapIndex) = (built, material, lightmapIndex);
        ClearTurbulence();
        if (DetailRenderer.dynamicDetail && built is not null)
            InitTurbulence();
    }

    internal void Show(bool show)
    {
        if (ins.Alive() is { } own && own.activeSelf != show)
            own.SetActive(show);
    }

    /// <summary>Its mesh, for another one to be written into.</summary>
    internal Mesh? GiveMesh()
    {
        var own = mesh;
        mesh = null;
        return own;
    }

    public void Clear()
    {
        EngineObject.DestroyNow(ins);
        EngineObject.DestroyNow(mesh);
        (ins, mesh, dirty) = (null, null, true);
        ClearTurbulence();
    }
}
