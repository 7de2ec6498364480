namespace Vela.Client;

/// <summary>The wheel of the reborn: it floats behind its owner, a little late in all that he does.</summary>
public sealed class FalunBehavior : Ornament
{
    const float FollowSeconds = .05f, TurnSeconds = .1f;

    public bool isShowFalun => IsShown;

    /// <param name="target">Whom it follows from now on; none for whom it did before.</param>
    public static void ShowFalun(SceneObject? falun, SceneObject? target, bool needTimer, bool needShadow)
    {
        if (falun == null)
            return;
        if (target != null)
        {
            var follow = falun.GetOrAdd<FollowBehavior>();
            follow.target = AttachmentPoint.GetSlotTrans(target, AttachmentPoint.Slot.Falun)?.transform;
            if (follow.target.Alive() is { } point)
                (falun.transform.position, falun.transform.rotation) = (point.position, point.rotation);
            (follow.posSmoothTime, follow.rotSmoothTime, follow.tiltSmoothTime) = (FollowSeconds, TurnSeconds, TurnSeconds);
        }
        var renderers = new List<Renderer>();
        falun.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
            renderer.castsShadows = needShadow;
        falun.GetOrAdd<FalunBehavior>().Appear();
    }

    public static void HideFalun(SceneObject? falun, bool needTimer)
    {
        if (falun == null)
            return;
        if (falun.Get<FollowBehavior>() is { } follow)
            follow.target = null;
        falun.GetOrAdd<FalunBehavior>().Vanish();
    }
}
