namespace Vela.Client;

/// <summary>
/// A struggle that holds a film. The player begins it with a tap; then the bar rises by itself, and each tap pushes it back. After some
/// seconds taps don't help any more: it is full, and the film goes on.
/// </summary>
public sealed class QTEPanel : PanelLogic
{
    const string SlideTimer = "QTETimer", PressureTimer = "QTETimerReduce";
    const string Hero = "Player_CG", HeroHolds = "Yinji2_CG", Beast = "M4300002", BeastPushes = "Yinji3_CG", Eye = "EditorCamera";
    const float Middle = .5f, Full = .95f, TapPushes = .05f, TapsHelpFor = 6, Slide = .1f, Tremble = .005f, PressureSeconds = .1f, ShakeAmount = .5f;

    /// <summary>How much the bar rises at each tick, up to so many seconds after the first tap; then as last.</summary>
    static readonly (float Until, float Speed)[] Pressure = [(2, .02f), (4, .05f), (6, .02f), (6.5f, .05f), (7, .06f), (7.5f, .07f), (float.PositiveInfinity, .08f)];

    UISlider QTESlider = null!;
    CameraShake? shake;
    bool start, _isInFilm;
    float target, timerCount;

    public override void OnInit()
    {
        QTESlider = Child<UISlider>("QTESlider");
        BindButton(Child<Button>("Button"), Tap);
    }

    public override void OnOpen(Args? showParams)
    {
        (start, target, timerCount) = (false, Middle, 0);
        QTESlider.value = Middle;
        TimerManager.AddTimerRepeat(SlideTimer, 0, _ => SlideOn());
        TimerManager.AddTimerRepeat(PressureTimer, PressureSeconds, _ => Press());
        _isInFilm = SequenceControl.IsShowing;
        Instance.Get<SequenceControl>()?.Pause();
        if (SceneObject.Find("Sequence") is not { } film)
            return;
        Play(film.FindChild(Hero), HeroHolds);
        Play(film.FindChild(Beast), BeastPushes);
        if (film.FindChild(Eye) is not { } eye)
            return;
        shake = eye.GetOrAdd<CameraShake>();
        (shake.numberOfShakes, shake.shakeAmount, shake.rotationAmount) = (1, new(ShakeAmount), new(ShakeAmount));
        shake.Shake();
    }

    static void Play(SceneObject? figure, string state)
    {
        if (figure?.GetInChildren<Animator>() is not { } animator)
            return;
        animator.enabled = true;
        animator.Play(state);
    }

    void SlideOn()
    {
        if (!isShowing)
            return;
        if (_isInFilm && !SequenceControl.IsShowing)
        {
            HideSelf(); // the player has skipped it
            return;
        }
        QTESlider.value += (target - QTESlider.value) * Slide + Chance.Range(-Tremble, Tremble);
        if (QTESlider.value <= Full)
            return;
        Instance.Get<SequenceControl>()?.Play();
        HideSelf();
    }

    void Press()
    {
        shake.Alive()?.Shake();
        if (!start)
            return;
        timerCount += PressureSeconds;
        target = Math.Min(target + Array.Find(Pressure, step => timerCount < step.Until).Speed, 1);
    }

    void Tap()
    {
        start = true;
        if (timerCount < TapsHelpFor)
            target = Math.Max(target - TapPushes, 0);
        Play(SceneObject.Find(Hero), HeroHolds);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(SlideTimer);
        TimerManager.Destroy(PressureTimer);
        Destroy(shake);
        shake = null;
    }
}
