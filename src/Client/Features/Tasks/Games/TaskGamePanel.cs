namespace Vela.Client;

/// <summary>A small game of the village's children. Opened with which one it is; a press beside it leaves it, and it begins anew the next time.</summary>
public sealed class TaskGamePanel : PanelLogic
{
    public enum GameType { None, Umbrella, Eraser, Bear }

    const string WonTimer = "GameOverEffect";
    const int WonSound = 122;
    const float WonSeconds = 1.5f;

    UmbrellaGame _umbrella = null!;
    EraserGame _eraser = null!;
    BearGame _bear = null!;
    SceneObject gameOverEffect = null!;

    /// <summary>The game that is played; opening without one goes on with this.</summary>
    public GameType activeType { get; set; }

    public override void OnInit()
    {
        SceneObject Part(string name) => ChildAt(name);
        gameOverEffect = Part("EUI_Riddle");
        (_umbrella, _eraser, _bear) = (new(this, Part("Umbrella")), new(this, Part("Eraser")), new(this, Part("Bear")));
        SetOrder(gameOverEffect);
    }

    /// <summary>An effect lies in front of all of the panel.</summary>
    internal void SetOrder(SceneObject effect)
    {
        if (effect.GetInChildren<UIDepth>(inactive: true) is not { } depth)
            return;
        depth.order = Get<Canvas>()!.sortingOrder + 1;
        depth.Reset();
    }

    public override void OnOpen(Args? showParams) => Begin(showParams);

    public override void OnRefresh(Args? showParams)
    {
        Stop();
        Begin(showParams);
    }

    void Begin(Args? showParams)
    {
        if (showParams is [int game, ..])
            activeType = (GameType)game;
        gameOverEffect.SetActive(false);
        _umbrella.Show(activeType == GameType.Umbrella);
        _eraser.Show(activeType == GameType.Eraser);
        _bear.Show(activeType == GameType.Bear);
    }

    protected override void Frame()
    {
        if (isShowing && activeType == GameType.Umbrella)
            _umbrella.Turn();
    }

    /// <summary>A game is won: the player sees it, and then the panel goes.</summary>
    internal void Win()
    {
        Role?.TellTried($"game{(int)activeType}");
        activeType = GameType.None;
        gameOverEffect.SetActive(true);
        TimerManager.AddDelayTimer(WonTimer, WonSeconds, _ => GameSuccess());
    }

    void GameSuccess()
    {
        SoundControl.PlayUIAudio(WonSound);
        HideSelf();
    }

    protected override void OnLeave() => Stop();

    void Stop()
    {
        TimerManager.Destroy(WonTimer);
        _umbrella.Stop();
        _eraser.Stop();
        _bear.Stop();
    }

    /// <summary>Calls back later, unless the panel is gone.</summary>
    internal void After(string timer, float seconds, Action then) => TimerManager.AddDelayTimer(timer, seconds, _ =>
    {
        if (this.IsAlive() && isShowing)
            then();
    });
}
