namespace Vela.Client;

public partial class PlayerMainPanel // what runs out: the time of a fight, and the time in a place that throws the player out
{
    const string PmpTimeDown = "PmpTimeDown", PmpQuitFlagTimeDown = "PmpQuitFlagTimeDown";

    // A count-down that waits until the server has told its time
    float tempTime;
    Action? backAction;
    Func<float, float>? timeProcessAction;

    /// <summary>Counts down as soon as the server's clock is known.</summary>
    /// <param name="time">Seconds; with 0 there is only the way out.</param>
    /// <param name="quit">What the button does that leaves; none for no button.</param>
    /// <param name="process">Makes seconds of a time that says something else, such as when it all began.</param>
    public void ShowTimeDownPart(float time, Action? quit = null, Func<float, float>? process = null)
    {
        (tempTime, backAction, timeProcessAction) = (time, quit, process);
        UtilTools.WhenTimeIsKnown(OnTimerSyned);
    }

    void OnTimerSyned(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(OnTimerSyned);
        StartTimeDownPart(timeProcessAction?.Invoke(tempTime) ?? tempTime, backAction);
    }

    public void StartTimeDownPart(float time, Action? quit)
    {
        StopTimeDown();
        uiRightTop.Show("FightTime", time > 0);
        uiRightTop.Write("TextTimeTitle", Local(time > 0 ? "Countdown02" : "LevelScene01"));
        if (time > 0)
        {
            uiRightTop.Write("CountDown", UtilTools.ConvertSecsToMinute((int)time)); // the timer first calls in a second
            TimerManager.AddTimerCount(PmpTimeDown, time, UpdateTimeDown);
        }
        var leave = uiRightTop.Get<Button>("QuitActivity")!;
        leave.sceneObject.SetActive(quit != null);
        if (quit != null)
            BindButton(leave, quit);
        ShowLevelOrFuncPre();
    }

    void UpdateTimeDown(int left, Args? args)
    {
        uiRightTop.Write("CountDown", UtilTools.ConvertSecsToMinute(left));
        if (left <= 0)
            EndFightTime();
    }

    public void StopTimeDown()
    {
        TimerManager.Destroy(PmpTimeDown);
        uiRightTop.Write("CountDown", "");
    }

    public void HideTimeDown()
    {
        UtilTools.CorrectionTime.RemoveCalls(OnTimerSyned);
        StopTimeDown();
        HideQuitFlag();
        uiRightTop.Show("FightTime", false);
        ShowLevelOrFuncPre();
    }

    public void HideQuitBtn()
    {
        uiRightTop.Show("QuitActivity", false);
        ShowLevelOrFuncPre();
    }

    /// <summary>Tells how long it takes until the player is sent away.</summary>
    public void ShowQuitFlag(int seconds)
    {
        ShowQuitLabel();
        TimerManager.AddTimerCount(PmpQuitFlagTimeDown, seconds, UpdateQuitFlagTimeDown);
    }

    void UpdateQuitFlagTimeDown(int left, Args? args)
    {
        const string leavesIn = "513";
        uiRightTop.Write("QuitText", Local(leavesIn, left));
        if (left <= 0)
            HideQuitFlag();
        else
            ShowQuitLabel();
    }

    void ShowQuitLabel() => uiRightTop.Show("QuitLabel", !UIManager.HasPanel<InstanceZoneRewardPanel>()); // which has a clock of its own

    /// <summary>It is won or lost, and the page with the result has come.</summary>
    internal void LeaveClockToResult()
    {
        EndFightTime();
        uiRightTop.Show("QuitLabel", false);
    }

    void EndFightTime()
    {
        StopTimeDown();
        uiRightTop.Show("FightTime", false);
    }

    public void HideQuitFlag()
    {
        TimerManager.Destroy(PmpQuitFlagTimeDown);
        uiRightTop.Show("QuitLabel", false);
    }

    void CloseTimeDown()
    {
        UtilTools.CorrectionTime.RemoveCalls(OnTimerSyned);
        TimerManager.Destroy(PmpTimeDown);
        TimerManager.Destroy(PmpQuitFlagTimeDown);
    }
}
