namespace Vela.Client;

public static partial class MathUtils // values that follow others
{
    /// <summary>Degrees from one direction to another, the shorter way round: from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var way = (to - from) % 360;
        return way > 180 ? way - 360 : way < -180 ? way + 360 : way;
    }

    /// <summary>Goes towards a value like a spring that never swings past it, and is nearly there after <paramref name="time"/>.</summary>
    /// <param name="speed">Kept from step to step.</param>
    public static float SmoothDamp(float current, float target, ref float speed, float time, float delta)
    {
        var omega = 2 / Math.Max(time, 1e-4f);
        var x = omega * delta;
        var decay = 1 / (1 + x + .48f * x * x + .235f * x * x * x);
        var way = current - target;
        var pull = (speed + omega * way) * delta;
        speed = (speed - omega * pull) * decay;
        var next = target + (way + pull) * decay;
        if (way < 0 != next > target)
            return next;
        speed = 0;
        return target;
    }
}
