namespace Vela.Client;

public partial class FirstPersonCameraControl // it keeps the chosen boss, or whom a task awaits, in the upper half of the picture
{
    /// <summary>How far a foe may stand from the middle of the view, in degrees; how fast the view comes round; how long it leaves the player's own view alone.</summary>
    const float SeenWithin = 30, FoeTurnTime = .4f, OwnView = 4;
    /// <summary>Nearer than this a foe is in sight anyway, and leaping round it would turn the head.</summary>
    const float TooNear = .7f;

    double _turnedByHand = double.MinValue;

    /// <summary>Whoever steers isn't turned round on the way.</summary>
    void LookAtFoe(Transform followed)
    {
        if (_turnsWithRole || ObjectManager.mRole is not { } role || Clock.Time < _turnedByHand + OwnView || role.mRoleControl.Alive() is { IsPushed: true }
            || (role.GreatFoe ?? role.Awaited) is not { IsDead: false } target || target.mVisualTrans.Alive() is not { } foe)
            return;
        var way = foe.position - followed.position;
        if (way is { X: 0, Z: 0 } || way.X * way.X + way.Z * way.Z < TooNear * TooNear)
            return;
        var off = MathUtils.DeltaAngle(Rotation, MathF.Atan2(way.X, way.Z) * MathUtils.RAD_TO_DEG);
        if (Math.Abs(off) > SeenWithin)
            Rotation += (off - Math.Sign(off) * SeenWithin) * (1 - MathF.Exp(-Clock.Delta / FoeTurnTime));
    }
}
