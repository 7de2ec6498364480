namespace Vela.Client;

/// <summary>
/// A bell that a task asks for, and that is rung by hand. It swings: each pull while the rope comes down brings it higher, any other
/// slows it. From far out somebody answers.
/// </summary>
public sealed class TaskBell : Script
{
    const float SecondsOfSwing = 1.8f, FirstSwing = 8, Pull = 9, Fading = .07f, Still = .5f;
    const int Strokes = 3, Creak = 33511, PullsToRing = 4;

    float _height, _moment, _rings = -1, _answers = -1;
    int _strokes, _pulls;
    bool _isStruck;
    Action? _rung;

    [Authored] public int task { get; set; }
    [Authored] public SceneObject? bell { get; set; }
    /// <summary>Shines while it is time to pull.</summary>
    [Authored] public SceneObject? sign { get; set; }
    [Authored] public int sound { get; set; }
    [Authored] public int answer { get; set; }
    /// <summary>Seconds from its first stroke to the answer. Below 0 the answer is first.</summary>
    [Authored] public float answersAfter { get; set; }

    /// <summary>The rope comes down by itself: now a pull helps.</summary>
    public bool IsTime => _height <= Still || MathF.Cos(_moment) > 0;

    /// <summary>The one that a task is about, in this scene.</summary>
    public static TaskBell? Of(int task)
    {
        var bells = new List<TaskBell>();
        SceneObject.FindAll(bells);
        return bells.Find(bell => bell.task == task);
    }

    /// <param name="rung">Called with its first stroke.</param>
    public void PullRope(Action rung)
    {
        if (_strokes > 0)
            return;
        var helps = IsTime;
        if (_height <= Still)
            (_moment, _pulls) = (0, 0);
        _pulls = helps ? _pulls + 1 : Math.Max(_pulls - 1, 1);
        _height = FirstSwing + Pull * (_pulls - 1);
        if (_pulls < PullsToRing)
        {
            SoundControl.PlayUIAudio(Creak);
            SystemText.ShowNoneSystemText(Local(helps ? "BellPull" : "BellTooSoon", _pulls, PullsToRing), 2);
            return;
        }
        (_strokes, _rung) = (Strokes, rung);
        (_rings, _answers) = (Math.Max(0, -answersAfter), Math.Max(0, answersAfter));
    }

    protected override void Frame()
    {
        if (_height <= Still && _strokes == 0)
            return;
        _moment = (_moment + Clock.Delta * MathF.Tau / SecondsOfSwing) % MathF.Tau;
        _height *= 1 - Fading * Clock.Delta;
        if (_strokes == 0 && _height < FirstSwing / 2)
            _height = 0;
        bell!.transform.localEulerAngles = new(_height * MathF.Sin(_moment), 0, 0);
        var isAsked = _strokes == 0 && _height > Still && ObjectManager.mRole?.CurMainTask == task;
        sign!.SetActive(isAsked && IsTime);
        if (_strokes == 0)
            return;
        if (_answers >= 0 && (_answers -= Clock.Delta) < 0)
            SoundControl.PlayUIAudio(answer);
        if (_rings >= 0 && (_rings -= Clock.Delta) >= 0)
            return;
        var isUp = MathF.Abs(MathF.Sin(_moment)) > .9f;
        if (isUp && !_isStruck)
            Strike();
        _isStruck = isUp;
    }

    void Strike()
    {
        SoundControl.PlayUIAudio(sound);
        _rung?.Invoke();
        _rung = null;
        if (--_strokes == 0)
            _height = FirstSwing; // it swings itself out
    }
}
