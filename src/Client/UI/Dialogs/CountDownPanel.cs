namespace Vela.Client;

/// <summary>
/// The last ten seconds before something begins, on a plate above the fight. Opened with the second of <see cref="UtilTools.GetTotleSeconds"/>
/// at which it begins, and maybe an action for that moment.
/// </summary>
public class CountDownPanel : PanelLogic
{
    const int ShownSeconds = 10;

    Text m_text = null!;
    Action? completeAction;

    public CountDownPanel() => isPlayCloseAudio = false;

    public override void OnInit()
    {
        base.OnInit();
        m_text = Child<Text>("TimeText");
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [var end, ..])
            return;
        if (showParams is [_, Action action, ..])
            completeAction = action;
        ResetTime(long.TryParse(end?.ToString(), out var endTime) ? endTime : 0);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        TimerManager.Destroy(name);
        completeAction = null;
    }

    /// <summary>Counts towards another moment. One that has passed is now.</summary>
    public void ResetTime(long endTime)
    {
        Write(left: 0);
        TimerManager.AddTimerCount(name, Math.Max(endTime - UtilTools.GetTotleSeconds(), 0), (left, _) => Show(left));
    }

    void Write(int left)
    {
        var isShown = left is > 0 and <= ShownSeconds;
        Show("Plate", isShown);
        m_text.text = isShown ? left.ToString() : "";
    }

    void Show(int left)
    {
        if (!this.IsAlive() || !isShowing)
            return;
        if (left < 1)
        {
            var action = completeAction;
            HideSelf(); // first: the action may count towards the next moment
            action?.Invoke();
            return;
        }
        Write(left);
        if (left <= ShownSeconds)
            SystemText.LeaveStage(left);
        var plate = Child("Plate").transform; // it grows with its number
        Tween.KillAll(plate); // the last number's may have some moments to go
        plate.localScale = new(2);
        plate.ScaleTo(1, 1);
    }
}
