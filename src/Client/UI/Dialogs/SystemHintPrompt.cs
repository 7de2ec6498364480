namespace Vela.Client;

/// <summary>Tells for three seconds where the player is about to be taken. Opened with the name of the place.</summary>
public class SystemHintPrompt : PanelLogic
{
    const string timeCountDownKey = "timeCountDownKey";
    const int Seconds = 3;

    Text content = null!;

    public override void OnInit()
    {
        base.OnInit();
        content = Child<Text>("content");
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        var zoneName = showParams is [string name, ..] ? name : "";
        TimerManager.AddTimerCount(timeCountDownKey, Seconds, (left, _) =>
        {
            if (!this.IsAlive())
                return;
            if (left < 1)
                HideSelf();
            else
                content.text = Local("TeamZone_EnterHint", zoneName, left);
        });
    }

    /// <summary>Opened again, it counts anew.</summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave() => TimerManager.Destroy(timeCountDownKey);
}
