namespace Vela.Client;

/// <summary>Is where another one is, and goes with it.</summary>
public sealed class FollowTarget : Script
{
    public Transform? mTarget { get; set; }

    protected override void Frame()
    {
        if (mTarget.Alive() is { } target)
            transform.position = target.position;
        else
            DestroyUtils.GameDestory(sceneObject);
    }

    protected override void Destroyed() => mTarget = null;
}
