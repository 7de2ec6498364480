namespace Vela.Client;

/// <summary>Counts down how long a title lasts.</summary>
public sealed class TitleTime(string timer, Text text)
{
    const string Endless = "631";

    /// <param name="seconds">0 for a title without end, less for one that the role doesn't hold.</param>
    public void Show(int seconds)
    {
        text.sceneObject.SetActive(seconds >= 0);
        if (seconds == 0)
            text.text = Local(Endless);
        TimerManager.CountDown(timer, seconds, left =>
        {
            if (text == null)
                return;
            text.sceneObject.SetActive(left > 0);
            text.text = UtilTools.changeSecsToTime(left);
        });
    }

    public void Stop() => TimerManager.Destroy(timer);
}
