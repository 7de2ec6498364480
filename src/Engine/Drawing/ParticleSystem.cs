namespace Vela.Engine;

/// <summary>Where particles start and which way they go: from the middle, up a cone, out of a ball, out of a box, out of a ring.</summary>
public enum ParticleSource { Point, Cone, Ball, Box, Ring }

/// <summary>Towards the camera, drawn out along their way, or flat on the ground.</summary>
public enum ParticleFacing { Camera, Way, Ground }

/// <summary>So many particles at once, some time after the start.</summary>
public class ParticleBurst
{
    public float time;
    public int count;
}

/// <summary>
/// Many small pictures that come, move and go: fire, sparks, dust, magic. Pairs of numbers are the least and the most,
/// with chance between them.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    static readonly List<ParticleSystem> Running = [];

    Particle[] _particles = [];
    int _count, _bursts;
    float _due, _time;
    uint _chance = 0x9e3779b9;

    static ParticleSystem() => Loop.On(FramePhase.Animate, static () =>
    {
        for (var i = 0; i < Running.Count; i++)
            Running[i].Step(Clock.Delta);
    });

    [Authored] public bool playOnStart { get; set; } = true;
    [Authored] public bool loop { get; set; } = true;
    /// <summary>Seconds that it emits for, or that one round of its loop takes.</summary>
    [Authored] public float duration { get; set; } = 5;
    [Authored] public float delay { get; set; }
    /// <summary>Particles each second.</summary>
    [Authored] public float rate { get; set; } = 10;
    [Authored] public ParticleBurst[] bursts { get; set; } = [];
    [Authored] public int maxParticles { get; set; } = 1000;
    /// <summary>Whether new particles come at all.</summary>
    [Authored] public bool emission { get; set; } = true;
    [Authored] public Vector2 life { get; set; } = new(1, 2);
    [Authored] public Vector2 startSpeed { get; set; } = new(1, 2);
    [Authored] public Vector2 startSize { get; set; } = new(.2f, .4f);
    /// <summary>Degrees.</summary>
    [Authored] public Vector2 startTurn { get; set; }
    /// <summary>Degrees each second.</summary>
    [Authored] public Vector2 spin { get; set; }
    [Authored] public Color startColor { get; set; } = Color.White;
    /// <summary>What the start colour is multiplied by over the life, evenly spaced.</summary>
    [Authored] public Color[] colors { get; set; } = [];
    /// <summary>What the start size is multiplied by over the life, from 0 to 1.</summary>
    [Authored] public Curve? size { get; set; }
    [Authored] public Vector3 pull { get; set; }
    /// <summary>Share of its speed that a particle loses each second.</summary>
    [Authored] public float drag { get; set; }

    [Authored] public ParticleSource source { get; set; } = ParticleSource.Cone;
    [Authored] public Vector3 sourceSize { get; set; } = new(.2f);
    /// <summary>Degrees between the cone's middle and its side.</summary>
    [Authored] public float sourceAngle { get; set; } = 20;
    /// <summary>Whether living particles follow the object.</summary>
    [Authored] public bool follows { get; set; }
    [Authored] public ParticleFacing facing { get; set; }
    /// <summary>For those drawn out along their way: their length in widths for each unit of speed.</summary>
    [Authored] public float stretch { get; set; } = 1;
    /// <summary>Columns and rows of pictures that its texture holds; a particle shows one after the other.</summary>
    [Authored] public Vector2 sheet { get; set; } = Vector2.One;
    /// <summary>No particle is drawn larger than this share of the view's height.</summary>
    [Authored] public float maxParticleSize { get; set; } = .5f;

    /// <summary>Seconds since the start of this round. Set back to 0, the round begins anew.</summary>
    public float time
    {
        get => _time;
        set
        {
            (_time, _bursts, _due) = (value, 0, 0);
            while (_bursts < bursts.Length && bursts[_bursts].time < value - delay)
                _bursts++;
        }
    }

    public bool isPlaying { get; private set; }
    public int particleCount => _count;
    /// <summary>Whether it emits or still shows particles.</summary>
    public bool isAlive => isPlaying || _count > 0;

    struct Particle
    {
        public Vector3 At, Speed;
        public float Age, Life, Size, Turn, Spin;
    }

    public void Play(bool children = true)
    {
        isPlaying = true;
        Below(children, static p => p.Play(children: false));
    }

    /// <summary>No new particles; the living ones go their way.</summary>
    public void Stop(bool children = true)
    {
        isPlaying = false;
        time = 0;
        Below(children, static p => p.Stop(children: false));
    }

    public void Clear(bool children = true)
    {
        _count = 0;
        Below(children, static p => p.Clear(children: false));
    }

    void Below(bool children, Action<ParticleSystem> act)
    {
        if (!children || transform.childCount == 0)
            return;
        var all = new List<ParticleSystem>();
        sceneObject.GetAll(all, children: true, inactive: true);
        foreach (var other in all)
            if (other != this)
                act(other);
    }

    protected override void Enabled()
    {
        base.Enabled();
        Running.Add(this);
        if (playOnStart)
            Play(children: false);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Running.Remove(this);
        Stop(children: false);
        _count = 0;
    }

    void Step(float seconds)
    {
        if (seconds <= 0)
            return;
        Move(seconds);
        if (!isPlaying)
            return;
        _time += seconds;
        var now = _time - delay;
        if (now < 0)
            return;
        if (emission)
        {
            _due += rate * Math.Min(seconds, now);
            for (; _due >= 1; _due--)
                Emit();
            for (; _bursts < bursts.Length && bursts[_bursts].time <= now; _bursts++)
                for (var i = 0; i < bursts[_bursts].count; i++)
                    Emit();
        }
        if (now < duration || !loop && _bursts < bursts.Length) // some burst late
            return;
        if (loop)
            (_time, _bursts) = (delay + now % Math.Max(duration, .01f), 0);
        else
            (isPlaying, time) = (false, 0);
    }

    void Move(float seconds)
    {
        var slower = MathF.Max(1 - drag * seconds, 0);
        for (var i = 0; i < _count; i++)
        {
            ref var p = ref _particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                p = _particles[--_count];
                i--;
                continue;
            }
            p.Speed = (p.Speed + pull * seconds) * slower;
            p.At += p.Speed * seconds;
            p.Turn += p.Spin * seconds;
        }
    }

    void Emit()
    {
        if (_count >= maxParticles)
            return;
        if (_count == _particles.Length)
            Array.Resize(ref _particles, Math.Min(Math.Max(_count * 2, 16), maxParticles));
        var (at, way) = Start();
        if (!follows)
        {
            at = transform.TransformPoint(at);
            way = transform.TransformDirection(way);
        }
        _particles[_count++] = new()
        {
            At = at, Speed = way * Between(startSpeed), Life = Math.Max(Between(life), .01f), Size = Between(startSize),
            Turn = Between(startTurn) * MathF.PI / 180, Spin = Between(spin) * MathF.PI / 180,
        };
    }

    (Vector3 At, Vector3 Way) Start()
    {
        var around = Next() * MathF.Tau;
        var ring = new Vector3(MathF.Cos(around), 0, MathF.Sin(around));
        switch (source)
        {
            case ParticleSource.Cone:
                var out_ = MathF.Sqrt(Next());
                var angle = sourceAngle * out_ * MathF.PI / 180;
                return (ring * out_ * sourceSize, ring * MathF.Sin(angle) + Vector3.UnitY * MathF.Cos(angle));
            case ParticleSource.Ball:
                var up = Next() * 2 - 1;
                var way = ring * MathF.Sqrt(1 - up * up) + Vector3.UnitY * up;
                return (way * sourceSize * MathF.Cbrt(Next()), way);
            case ParticleSource.Box: return ((new Vector3(Next(), Next(), Next()) - new Vector3(.5f)) * sourceSize, Vector3.UnitY);
            case ParticleSource.Ring: return (ring * sourceSize, ring);
            default: return (default, Vector3.UnitY);
        }
    }

    float Between(Vector2 range) => range.X + (range.Y - range.X) * Next();

    /// <summary>Chance of its own: what is only seen must not change what happens in the game.</summary>
    float Next()
    {
        _chance ^= _chance << 13;
        _chance ^= _chance >> 17;
        _chance ^= _chance << 5;
        return (_chance >> 8) / (float)(1 << 24);
    }

    internal override MeshKind Kind => MeshKind.Particles;
    internal override Mesh? DrawnMesh => _count > 0 ? Shapes.Quad : null;

    public override Bounds bounds
    {
        get
        {
            if (_count == 0)
                return new(transform.position, transform.position);
            var box = new Bounds(_particles[0].At, _particles[0].At);
            foreach (ref readonly var p in _particles.AsSpan(0, _count))
                box = box.With(p.At);
            var reach = new Vector3(startSize.Y * 2);
            box = new(box.Min - reach, box.Max + reach);
            return follows ? box.Transformed(transform.LocalToWorld) : box;
        }
    }

    internal override int Write(DrawLists lists, Material material)
    {
        var records = lists.Objects.Add(_count);
        ref readonly var toWorld = ref transform.LocalToWorld;
        var scale = follows ? transform.lossyScale.X : 1;
        var frame = new ObjectRecord();
        Fill(ref frame, material);
        var tint = frame.Color * (Vector4)startColor;
        for (var i = 0; i < _count; i++)
        {
            ref readonly var p = ref _particles[i];
            var done = p.Age / p.Life;
            var at = follows ? Vector3.Transform(p.At, toWorld) : p.At;
            ref var record = ref records[i];
            record.Place.X = new(at, p.Size * scale * (size?.Evaluate(done) ?? 1));
            record.Place.Y = facing == ParticleFacing.Way
                ? new(follows ? Vector3.TransformNormal(p.Speed, toWorld) : p.Speed, stretch)
                : new(MathF.Sin(p.Turn), MathF.Cos(p.Turn), 0, facing == ParticleFacing.Ground ? -1 : 0);
            record.Place.Z = Picture(done);
            record.Color = colors.Length == 0 ? tint : tint * (Vector4)Color.Along(colors, done);
            record.Values = frame.Values;
            record.Extra = new(maxParticleSize);
        }
        return _count;
    }

    Vector4 Picture(float done)
    {
        var part = new Vector2(1) / sheet;
        var number = (int)(done * sheet.X * sheet.Y);
        var (column, row) = (number % (int)sheet.X, number / (int)sheet.X);
        return new(column * part.X, 1 - (row + 1) * part.Y, part.X, part.Y);
    }
}
