namespace Vela.Client;

public sealed partial class RoleControl // in the air
{
    const float WorthTelling = 4, OverAbyss = 1;

    /// <summary>What the server heard last.</summary>
    float _toldHeight, _toldRate;

    /// <summary>Tells the server how the role rises and sinks, so that others see it there.</summary>
    void UpdateYMove()
    {
        if (_role is not { } role || Body is not { yMoveControl: { } control } body)
            return;
        var stage = control.GetYMoveStage();
        if (stage == YMoveStage.Normal)
            return;
        if (stage == YMoveStage.Dwon && control.GetDiffMinHeight() < OverAbyss && !role.bFlyOnReady)
            role.FlyOn(null);
        var rate = stage switch { YMoveStage.Jump => role.upSpeed, YMoveStage.Dwon => role.downSpeed, _ => body.yMoveRatePer };
        var height = control.GetDiffHeight();
        // Others would see it rise for ever if they didn't hear of the end.
        if (Math.Sign(rate) == Math.Sign(_toldRate) && Math.Abs(height - _toldHeight) <= WorthTelling)
            return;
        (_toldHeight, _toldRate) = (height, rate);
        SendPosToServerForYMove(rate);
    }

    /// <summary>While it moves along the ground, too, its other reports say how high it is.</summary>
    public void SendPosToServerForYMove(float speed)
    {
        if (Body is { moving: false })
            _role!.SendPosToServerForYMove(speed);
    }
}
