namespace Vela.Client;

/// <summary>A beam from where it stood to somebody, whom it follows.</summary>
public sealed class EffectFlex : Script
{
    CGameObject? moTarget;
    Vector3 mvPos;

    public void FollowTartget(CGameObject? goTarget)
    {
        if (goTarget is null)
            Destroy(sceneObject);
        else
            (moTarget, mvPos) = (goTarget, transform.position);
    }

    protected override void Frame()
    {
        if (moTarget?.mDynamicUnit is null) // it may have left the world
        {
            Destroy(sceneObject);
            return;
        }
        var end = moTarget.Position + Vector3.UnitY;
        transform.LookAt(end);
        transform.localScale = new(1, 1, Vector3.Distance(mvPos, end));
    }

    protected override void Destroyed() => moTarget = null;
}
