namespace Vela.Client;

/// <summary>An effect that a timeline puts on its object, or somewhere on it.</summary>
public sealed class EventEffect : AnimEvent
{
    public enum BindTypes
    {
        /// <summary>At the place of the object, with its own turn.</summary>
        Pos,
        OnPoint,
        /// <summary>It goes with the point.</summary>
        BindPoint,
        PosAndRot,
        /// <summary>Wherever the effect itself says.</summary>
        Scene,
        /// <summary>In the place of the mount; who sits there sits on the effect.</summary>
        Mount,
        /// <summary>In the place of the wings.</summary>
        Wing,
    }

    const string WingPoint = "back03", MountPoint = "back04";

    public SceneObject? effect;
    public BindTypes bindType;
    /// <summary>The name of a part below the object; empty for the object itself.</summary>
    public string bindPoint = "";
    /// <summary>It comes once, and stays from pass to pass.</summary>
    public bool playOnce;
    /// <summary>It ends by itself.</summary>
    public bool dontDestroyIns;

    SceneObject? effectIns;

    public override void OnFire(float time)
    {
        if (effectIns != null && playOnce)
            return;
        Clear();
        if (effect == null || parent.Alive() is not { } owner)
            return;
        switch (bindType)
        {
            case BindTypes.Wing:
                BindWing(owner);
                break;
            case BindTypes.Mount:
                BindMount(owner);
                break;
            default:
                Place(owner);
                break;
        }
        effectIns.Alive()?.SetLayerRecursively(owner.layer); // some stand on the stage of a panel
        EffectGroup.EffectReset(effectIns, restart: true, GameQuality.NONE);
    }

    SceneObject? Spawn() => effectIns = AssetManager.Spawn(effect!.name, effect);

    void Place(SceneObject owner)
    {
        if (Spawn()?.transform is not { } shown)
            return;
        var point = owner.transform;
        if (bindType is BindTypes.OnPoint or BindTypes.BindPoint && bindPoint.Length > 0)
        {
            if (point.FindDeep(bindPoint) is { } found)
                point = found;
            else
                LogHelper.WarningFormat("get bind point {0} failed.", bindPoint);
        }
        if (bindType == BindTypes.BindPoint)
            shown.AttachTo(point);
        else if (bindType != BindTypes.Scene)
            shown.position = point.position;
        if (bindType is BindTypes.OnPoint or BindTypes.PosAndRot)
            shown.rotation = point.rotation;
    }

    static Transform? Find(SceneObject owner, string point)
    {
        var found = owner.transform.FindDeep(point);
        if (found is null)
            LogHelper.WarningFormat("can't find bind point {0} at {1}.", point, owner.name);
        return found;
    }

    void BindWing(SceneObject owner)
    {
        if (Find(owner, WingPoint) is not { } back)
            return;
        for (var i = back.childCount - 1; i >= 0; i--)
            EngineObject.Destroy(back.GetChild(i).sceneObject);
        Spawn()?.transform.AttachTo(back);
    }

    void BindMount(SceneObject owner)
    {
        if (Find(owner, MountPoint) is not { } saddle)
            return;
        var (rider, mount) = (saddle.Find(AssemblerControl.AVATAR), saddle.parent);
        if (Spawn()?.transform is not { } shown)
            return;
        shown.AttachTo(owner.transform);
        if (rider is null)
            LogHelper.WarningFormat("nobody sits on {0}.", MountPoint);
        else
            rider.AttachTo(shown.FindDeep(MountPoint) ?? shown);
        if (mount != null && mount != owner.transform)
            EngineObject.Destroy(mount.sceneObject);
    }

    void Clear()
    {
        if (!dontDestroyIns && effectIns != null)
        {
            if (bindType == BindTypes.Mount && parent.Alive() is { } owner)
                effectIns!.transform.FindDeep(AssemblerControl.AVATAR)?.AttachTo(owner.transform); // who sits there stays
            AssetManager.Despawn(effectIns);
        }
        effectIns = null;
    }

    public override void OnReset()
    {
        if (!playOnce)
            Clear();
    }

    public override void OnDestroy() => Clear();
}
