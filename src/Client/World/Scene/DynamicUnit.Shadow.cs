namespace Vela.Client;

public sealed partial class DynamicUnit // its shadow
{
    const string BlobShadow = "BlobShadowProjector";

    readonly List<Renderer> _renderers = [];
    Transform? _blobShadow;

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
        var blob = !real && !hasNone && onGround && (!isSneak || isMainUnit);
        _blobShadow = _blobShadow.Alive() ?? root.transform.FindDeep(BlobShadow);
        if (_blobShadow.Alive() is { } below)
        {
            below.sceneObject.SetActive(blob);
            // A body may have been thrown off its place.
            if (blob && fbx.Alive()?.transform is { } body && body.parent == below.parent && below.localPosition is var at && body.localPosition is var to && (at.X != to.X || at.Z != to.Z))
                below.localPosition = new(to.X, at.Y, to.Z);
        }
        if (realtimeShadow == (real ? 1 : 0))
            return;
        realtimeShadow = real ? 1 : 0;
        UpdateRenders();
        foreach (var renderer in _renderers)
            renderer.castsShadows = real;
    }

    public void UpdateRenders()
    {
        _renderers.Clear();
        ins.Alive()?.GetAll(_renderers, children: true, inactive: true);
    }
}
