using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class PlayerMainPanel // the time that is left for what goes on in a scene
{
    const string PmpTimeDown = "PmpTimeDown";

    (float Seconds, Action? Quit, Func<float, float>? Process)? _waitingCount;

    /// <summary>Counts down beside the entries, from when the server's time is known.</summary>
    /// <param name="backAction">Gives the count a button to leave.</param>
    /// <param name="timeProcessAction">Makes the seconds that are left of <paramref name="seconds"/>, once the server's time is known.</param>
    public void ShowTimeDownPart(float seconds, Action? backAction, Func<float, float>? timeProcessAction)
    {
        _waitingCount = (seconds, backAction, timeProcessAction);
        if (UtilTools.SynTimer)
            OnTimerSyned(null);
        else
            UtilTools.CorrectionTime.AppendCalls(OnTimerSyned);
    }

    void OnTimerSyned(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(OnTimerSyned);
        if (!this.IsAlive() || _waitingCount is not { } count)
            return;
        _waitingCount = null;
        StartTimeDownPart(count.Process?.Invoke(count.Seconds) ?? count.Seconds, count.Quit);
    }

    public void StartTimeDownPart(float seconds, Action? backAction)
    {
        var isCounted = seconds > 0;
        uiRightTop.Get<SceneObject>("FightTime")!.SetActive(isCounted);
        uiRightTop.Get<Text>("TextTimeTitle")!.text = GetString(isCounted ? "Countdown02" : "LevelScene01", StringType.CommonLocal);
        if (isCounted)
            TimerManager.AddTimerCount(PmpTimeDown, seconds, (left, _) => UpdateTimeDown(left));
        var quit = uiRightTop.Get<Button>("QuitActivity")!;
        quit.sceneObject.SetActive(backAction is not null);
        if (backAction is not null)
            BindButton(quit, backAction);
    }

    void UpdateTimeDown(int left)
    {
        if (!this.IsAlive() || left < 1)
            StopTimeDown();
        else
            uiRightTop.Get<Text>("CountDown")!.text = UtilTools.ConvertSecsToMinute(left);
    }

    public void StopTimeDown()
    {
        TimerManager.Destroy(PmpTimeDown);
        if (this.IsAlive())
            uiRightTop.Get<Text>("CountDown")!.text = "";
    }

    public void HideTimeDown()
    {
        _waitingCount = null;
        StopTimeDown();
        uiRightTop.Get<SceneObject>("FightTime")!.SetActive(false);
    }

    public void HideQuitBtn() => uiRightTop.Get<Button>("QuitActivity")!.sceneObject.SetActive(false);
}
