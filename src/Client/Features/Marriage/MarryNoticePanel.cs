namespace Vela.Client;

/// <summary>Everybody hears who will marry whom.</summary>
public sealed class MarryNoticePanel : PanelLogic
{
    const string MarryNoticeTimer = "MarryNoticeTimer";
    const float Seconds = 5;

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [string name1, string name2, ..])
            ShowNotice(name1, name2);
    }

    /// <summary>The next couple takes the place of the one before.</summary>
    public void ShowNotice(string name1, string name2)
    {
        Write("Text", Local("MarriedNotice", name1, name2));
        TimerManager.AddTimer(MarryNoticeTimer, Seconds, _ => HideSelf());
        OnStepAside(); // it may not be seen now
    }

    protected override void OnStepAside() => TimerManager.Rest(MarryNoticeTimer, IsAside);

    protected override void OnLeave() => TimerManager.Destroy(MarryNoticeTimer);
}
