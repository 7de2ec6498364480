using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>Shakes what its camera sees. The camera itself keeps its place and may move on meanwhile.</summary>
public class CameraShake : Script
{
    struct Running
    {
        public Vector3 Way, Turn, Amount, Degrees;
        public float Phase;
        public int Swing, Swings;
        public Action? Ended;
    }

    readonly List<Running> _shakes = [];
    Vector3 _interfaceMoved;

    /// <summary>Swings of one shake.</summary>
    [Authored] public int numberOfShakes { get; set; } = 2;
    /// <summary>How far it goes on each axis, in units of <see cref="distance"/>.</summary>
    [Authored] public Vector3 shakeAmount { get; set; } = Vector3.One;
    /// <summary>Degrees on each axis.</summary>
    [Authored] public Vector3 rotationAmount { get; set; } = Vector3.One;
    [Authored] public float distance { get; set; } = .1f;
    /// <summary>A swing out and back lasts half a turn at this speed, in radians a second.</summary>
    [Authored] public float speed { get; set; } = 50;
    /// <summary>What each swing loses of the one before it, from 0 to 1.</summary>
    [Authored] public float decay { get; set; } = .2f;
    /// <summary>Whether it slows down with game time.</summary>
    [Authored] public bool multiplyByTimeScale { get; set; } = true;

    /// <summary>Part of the interface that shakes too, by so many units for each of the camera's.</summary>
    public Transform? interfaceRoot { get => field.Alive(); set; }
    [Authored] public float interfaceModifier { get; set; } = 1;

    public bool isShaking => _shakes.Count > 0;

    /// <summary>Starts another shake with the present values, also on top of one that runs.</summary>
    public void Shake(Action? ended = null)
    {
        var shake = new Running { Amount = shakeAmount * distance, Degrees = rotationAmount, Swings = Math.Max(numberOfShakes, 1), Ended = ended };
        Aim(ref shake);
        _shakes.Add(shake);
    }

    /// <summary>Ends all shakes without their end calls.</summary>
    public void CancelShake()
    {
        _shakes.Clear();
        Show(default, default);
    }

    static void Aim(ref Running shake)
    {
        shake.Way = new Vector3(Chance.Range(-1f, 1), Chance.Range(-1f, 1), Chance.Range(-1f, 1)) * shake.Amount;
        shake.Turn = new Vector3(Chance.Range(-1f, 1), Chance.Range(-1f, 1), Chance.Range(-1f, 1)) * shake.Degrees;
    }

    protected internal override void LateFrame()
    {
        if (_shakes.Count == 0)
            return;
        var delta = (multiplyByTimeScale ? Clock.Delta : Clock.RealDelta) * speed;
        Vector3 way = default, turn = default;
        foreach (ref var shake in CollectionsMarshal.AsSpan(_shakes))
        {
            shake.Phase += delta;
            while (shake.Phase >= MathF.PI && shake.Swing < shake.Swings)
            {
                shake.Phase -= MathF.PI;
                shake.Swing++;
                shake.Amount *= 1 - decay;
                shake.Degrees *= 1 - decay;
                Aim(ref shake);
            }
            if (shake.Swing >= shake.Swings)
                continue;
            var share = MathF.Sin(shake.Phase);
            way += shake.Way * share;
            turn += shake.Turn * share;
        }
        Show(way, turn);
        while (_shakes.FindIndex(static s => s.Swing >= s.Swings) is >= 0 and var over)
        {
            var ended = _shakes[over].Ended;
            _shakes.RemoveAt(over);
            ended?.Invoke();
        }
    }

    void Show(Vector3 way, Vector3 turn)
    {
        if (Get<Camera>() is { } camera)
            camera.ViewOffset = way == default && turn == default ? null
                : Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(turn)) * Matrix4x4.CreateTranslation(way);
        if (interfaceRoot is not { } root)
            return;
        root.localPosition += way * interfaceModifier - _interfaceMoved;
        _interfaceMoved = way * interfaceModifier;
    }

    protected override void Disabled() => CancelShake();
}
