namespace Vela.Client;

/// <summary>A figure turns its head to what it looks at, on top of its animation, as far as a neck can.</summary>
public class LookAtController : Script
{
    const float LeastTurn = 2;

    float _angle, _from, _to, _turning, _sinceLook;
    /// <summary>For each bone, how its animation had it, and how it was left here.</summary>
    (Quaternion Posed, Quaternion Left)[] _turned = [];

    /// <summary>What turns, from the neck up, and how much of the angle each takes.</summary>
    [Authored] public Transform?[] bones { get; set; } = [];
    /// <inheritdoc cref="bones"/>
    [Authored] public float[] weights { get; set; } = [];
    /// <summary>Degrees to both sides. What is beyond them is not followed.</summary>
    [Authored] public Vector2 angleLimits { get; set; } = new(-70, 70);
    /// <summary>Seconds that a turn takes.</summary>
    [Authored] public float turnTime { get; set; } = .5f;
    /// <summary>Seconds between two looks at where the target is.</summary>
    [Authored] public float checkInterval { get; set; } = .1f;

    public Transform? lookAt { get; set; }

    protected override void LateFrame()
    {
        if (bones.Length == 0 || lookAt.Alive() is not { } target)
            return;
        _sinceLook += Clock.Delta;
        if (_sinceLook >= checkInterval)
        {
            _sinceLook = 0;
            TurnTo(AngleTo(target));
        }
        if (_turning < turnTime)
        {
            _turning = Math.Min(_turning + Clock.Delta, turnTime);
            _angle = float.Lerp(_from, _to, Ease.InOutSine.At(_turning / turnTime));
        }
        if (_turned.Length != bones.Length)
            _turned = new (Quaternion, Quaternion)[bones.Length];
        for (var i = 0; i < bones.Length; i++)
            if (bones[i].Alive() is { } bone)
                Turn(bone, _angle * weights.ElementAtOrDefault(i), ref _turned[i]);
    }

    static void Turn(Transform bone, float angle, ref (Quaternion Posed, Quaternion Left) turned)
    {
        if (bone.localRotation == turned.Left)
            bone.localRotation = turned.Posed; // the animation doesn't move this bone
        var posed = bone.localRotation;
        bone.rotation = Rotation.FromEuler(0, angle, 0) * bone.rotation;
        turned = (posed, bone.localRotation);
    }

    float AngleTo(Transform target)
    {
        var (way, ahead) = (target.position - transform.position, transform.forward);
        var angle = MathF.IEEERemainder(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z) - MathF.Atan2(ahead.X, ahead.Z)), 360);
        return angle > angleLimits.X && angle < angleLimits.Y ? angle : _to;
    }

    void TurnTo(float angle)
    {
        if (MathF.Abs(angle - _to) <= LeastTurn)
            return;
        (_from, _to, _turning) = (_angle, angle, 0);
    }
}
