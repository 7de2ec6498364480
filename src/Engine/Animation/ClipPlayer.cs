namespace Vela.Engine;

/// <summary>Plays clips by name on an object and the parts below it.</summary>
public class ClipPlayer : Component
{
    static readonly ActiveSet<ClipPlayer> Active = new(static p => p.Step());

    Rig? _rig;
    AnimationClip? _before;
    double _rounds, _roundsBefore;
    float _fade, _fadeLength;

    static ClipPlayer() => Loop.On(FramePhase.Animate, Active.Run);

    [Authored] public List<AnimationClip?> clips { get; set; } = [];
    /// <summary>The clip that starts with the object.</summary>
    [Authored] public AnimationClip? clip { get => field.Alive(); set; }
    [Authored] public bool playsAtStart { get; set; } = true;
    [Authored] public float speed { get; set; } = 1;

    public bool isPlaying { get; private set; }
    /// <summary>The clip that plays or played last.</summary>
    public AnimationClip? current { get => field.Alive(); private set; }
    /// <summary>How often it went through: 1.25 is a quarter into the second time.</summary>
    public float normalizedTime { get => (float)_rounds; set => _rounds = value; }

    /// <summary>Without a name, the clip that starts with the object. False when there is none of this name.</summary>
    public bool Play(string name = "") => CrossFade(name, 0);

    public bool CrossFade(string name, float seconds)
    {
        var next = name.Length == 0 || clip?.name == name ? clip : clips.Find(c => c != null && c.name == name);
        if (next is null)
            return false;
        (_before, _roundsBefore) = (current, _rounds);
        (_fade, _fadeLength) = (0, isPlaying && _before is not null ? seconds : 0);
        (current, _rounds, isPlaying) = (next, 0, true);
        Show();
        return true;
    }

    /// <summary>The parts stay as they are.</summary>
    public void Stop() => isPlaying = false;

    protected override void Enabled()
    {
        Active.Add(this);
        if (playsAtStart)
            Play();
    }

    protected override void Disabled() => Active.Remove(this);

    void Step()
    {
        if (!isPlaying || current is not { } now)
            return;
        var delta = Clock.Delta * speed;
        _fade += delta;
        if (_before != null)
            _roundsBefore += delta / _before.Samples.Length;
        var from = _rounds;
        _rounds += delta / now.Samples.Length;
        Show();
        if (!now.loop && _rounds >= 1)
            isPlaying = false;
        now.Samples.Fire(sceneObject, from, _rounds);
    }

    void Show()
    {
        _rig ??= new(transform);
        var now = current!.Samples;
        var binding = _rig.Bind(now);
        var before = _fade < _fadeLength && _before != null ? _before.Samples : null;
        var bindingBefore = before is null ? null : _rig.Bind(before);
        var (pose, other) = _rig.Scratch;
        _rig.WriteRest(pose);
        now.Write(pose, binding, _rounds);
        if (before is not null)
        {
            _rig.WriteRest(other);
            before.Write(other, bindingBefore!, _roundsBefore);
            pose.MixWith(other, 1 - _fade / _fadeLength, _rig.Count);
        }
        _rig.Show(pose);
    }
}
