/*
 * Shows the time in the game and the gifts that it earns. OnOpen draws at once with the seconds
 * the role already holds and asks the server for the current ones. The answer reaches
 * OnOnlineTimeCanged, which corrects _seconds and starts a timer that adds one each second.
 * ShowTime writes the clock and has the list redrawn only when another gift falls due.
 */
namespace Vela.Client;

/// <summary>The page "Time": gifts for time in the game. The clock goes on while one looks.</summary>
public sealed class WelfarePanelOnline : SubPanelLogic
{
    const string Clock = "WelfareOnline";

    long _seconds;
    /// <summary>Those whose time has come.</summary>
    int _reached;

    public override void OnOpen(Args? args)
    {
        _seconds = Role?.onlineSeconds ?? 0;
        Follow(ShowOnlineItem, Role?.onlineRecord);
        Listeners.Add(Role?.onlineTimeCallBack, OnOnlineTimeCanged);
        MessageHandler.OnRequestOnlineTime();
        ShowTime();
        ShowOnlineItem();
    }

    protected override void OnLeave() => TimerManager.Destroy(Clock);

    void OnOnlineTimeCanged(Args? args)
    {
        if (args is not [long seconds])
            return;
        _seconds = seconds;
        ShowTime();
        TimerManager.AddTimerRepeat(Clock, 1, _ =>
        {
            _seconds++;
            ShowTime();
        });
    }

    void ShowTime()
    {
        Write("txt_OnlineTime", UtilTools.ConvertSecsToHours((int)_seconds));
        // With gifts at 600 and 1800 seconds, the step from 599 to 600 raises the count from 0 to
        // 1 and redraws; the next ticks find it equal to _reached.
        if (_reached != online_giftData.All.Count(gift => gift.OnlineTime <= _seconds))
            DrawSoon(ShowOnlineItem);
    }

    void ShowOnlineItem()
    {
        if (Role is not { } role)
            return;
        _reached = online_giftData.All.Count(gift => gift.OnlineTime <= _seconds);
        OnlineParam[] gifts = [.. online_giftData.All.Select(gift => new OnlineParam(gift.ID, gift.OnlineTime, gift.RewardID, role.GetOnlineState(gift, _seconds))).OrderBy(static gift => gift.state).ThenBy(static gift => gift.index)];
        Child<LoopList>("scroll_OnlineItems").Show(gifts, static (OnlineItem row, OnlineParam gift) => row.Open([gift]));
    }
}
