namespace Vela.Client;

public sealed partial class DynamicUnit // its shadow
{
    const string BlobShadow = "BlobShadowProjector", Footing = "Footing";

    readonly List<Renderer> _renderers = [];
    static readonly PropertyBlock Block = new();

    Transform? _blobShadow, _footing;

    /// <summary>In a battle its coat has the colour of its side, and a ring around its feet, too.</summary>
    public Color? Side
    {
        get;
        set
        {
            field = value;
            ShowSide();
        }
    }

    /// <summary>What lies on the ground below it: a shadow where there is no true one, and the dark place below its feet.</summary>
    internal SceneObject? Shadow => _blobShadow.Alive()?.sceneObject;
    internal SceneObject? Ground => _footing.Alive()?.sceneObject;

    /// <summary>Where they are now, nobody has a shadow.</summary>
    public static bool AreShadowsLost { get; set; }

    /// <summary>The kind of shadow that it has: 1 a true one, 0 a blob; -1 to find out anew.</summary>
    public int realtimeShadow { get; set; } = -1;

    void UpdateShadow()
    {
        if (ins.Alive() is not { } root || fbx == null && !noFbxNPC)
            return;
        var hasNone = noNeedShadowNPC || AreShadowsLost;
        var real = !hasNone && (isMainUnit || taskNPC ? ObjectManager.openRealtimeShadowForMain : ObjectManager.openRealtimeShadowForNPC);
        var onGround = yMoveControl is null || yMoveControl.GetYMoveStage() == YMoveStage.Normal;
        var stands = onGround && (!isSneak || isMainUnit);
        var blob = !real && !hasNone && stands;
        if (_blobShadow.Alive() is null)
        {
            _blobShadow = root.transform.FindDeep(BlobShadow);
            _footing = root.transform.FindDeep(Footing);
            ShowSide();
        }
        Lay(_blobShadow, blob);
        Lay(_footing, stands && !noNeedShadowNPC && fbx != null && (Side is not null || !blob)); // also in shade and at night one sees that somebody stands
        if (realtimeShadow == (real ? 1 : 0))
            return;
        realtimeShadow = real ? 1 : 0;
        UpdateRenders();
        foreach (var renderer in _renderers)
            renderer.castsShadows = real;
    }

    /// <summary>Below the body, which may have been thrown off its place.</summary>
    void Lay(Transform? mark, bool shown)
    {
        if (mark.Alive() is not { } below)
            return;
        below.sceneObject.SetActive(shown);
        if (shown && fbx.Alive()?.transform is { } body && body.parent == below.parent && below.localPosition is var at && body.localPosition is var to && (at.X != to.X || at.Z != to.Z))
            below.localPosition = new(to.X, at.Y, to.Z);
    }

    /// <summary>Whoever the player moves has a second ring around that.</summary>
    internal void ShowSide()
    {
        if (Side is null && !_showsSide)
            return;
        _showsSide = Side is not null;
        ShowCoat();
        const string color = "_SideColor", ring = "_RingColor";
        var quiet = Color.White with { A = .75f };
        const float wide = 1.1f, widest = 1.47f;
        if (_footing.Alive() is not { } below || below.sceneObject.Get<Renderer>() is not { } renderer)
            return;
        renderer.GetBlock(Block);
        Block.Remove(color);
        Block.Remove(ring);
        if (Side is { } side)
            Block.SetColor(color, side with { A = 1 });
        if (Side is not null && isMainUnit)
            Block.SetColor(ring, quiet);
        renderer.SetBlock(Block);
        below.localScale = Side is null ? Vector3.One : isMainUnit ? new(widest, 1, widest) : new(wide, 1, wide);
    }

    bool _showsSide;

    void ShowCoat()
    {
        if (fbx.Alive() is not { } figure)
            return;
        if (figure.Get<Avatar>()?.GetPart((byte)AssemblerControl.AssembleElement.Body) is { } body)
            foreach (var coat in body.gos)
                Dye(coat);
        if (figure.Get<CharacterCombineCustom>() is { CombineSmr: { } merged })
            Dye(merged.sceneObject);
        if (figure.Get<Avatar>()?.GetPart((byte)AssemblerControl.AssembleElement.Wing) is not { } wings)
            return;
        var feathers = new List<Renderer>();
        foreach (var wing in wings.gos)
            wing.Alive()?.GetAll(feathers, children: true, inactive: true);
        foreach (var feather in feathers)
            Dye(feather.sceneObject, share: 1);
    }

    /// <param name="share">Of its own colour; 1 also dyes what never is cloth, as feathers.</param>
    void Dye(SceneObject coat, float share = .75f)
    {
        if (coat == null || coat.Get<Renderer>() is null)
            return;
        if (Side is { } side)
            coat.GetOrAdd<MaterialLayers>().Lay(typeof(DynamicUnit), "_CoatColor", new Vector4(side.R, side.G, side.B, share));
        else
            coat.Get<MaterialLayers>()?.TakeOff(typeof(DynamicUnit));
    }

    public void UpdateRenders()
    {
        _renderers.Clear();
        ins.Alive()?.GetAll(_renderers, children: true, inactive: true);
    }
}
