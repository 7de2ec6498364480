/*
 * Keeps the seven-day button of the main screen up to date with the first day in the table whose
 * gift isn't taken. Opening subscribes to the records, the login days and the clock correction,
 * and each change runs ShowSevenDayInfo again; hiding ends both the subscriptions and the
 * countdown.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the gift of today, or that of tomorrow with the time until then
{
    const string SevenDayButton = "SevenBtn", SevenDayTimer = "SevenDayRewardCountDown", Midnight = "24:00";

    readonly EventListeners _sevenDayChanges = new();

    partial void OpenSevenDayReward()
    {
        // Opening twice without hiding would otherwise leave two sets of listeners.
        _sevenDayChanges.Clear();
        foreach (var change in (ReadOnlySpan<IChanging?>)[Role?.sevenDayRecordData, Role?.ChangesOf("LoginDays"), UtilTools.CorrectionTime])
            _sevenDayChanges.Add(change, ShowSevenDayInfo);
        ShowSevenDayInfo();
    }

    partial void HideSevenDayReward()
    {
        _sevenDayChanges.Clear();
        TimerManager.Destroy(SevenDayTimer);
    }

    void ShowSevenDayInfo()
    {
        if (Role is not { } role || uiRightTop == null)
            return;
        TimerManager.Destroy(SevenDayTimer);
        // With days 1 and 2 taken and three login days this is day 3, ready today. Once 3 is taken
        // it is day 4, which shows the countdown. With all taken the button goes.
        var next = Array.Find(seven_day_loginData.All, day => !role.sevenDayRecordData.HasKey(day.ID));
        HudButtons.SetOccasion(SevenDayButton, next is not null);
        if (next is null)
            return;
        var isToday = role.GetSevenDayState(next.ID) == WelfareState.canGetReward;
        uiRightTop.Show("TodRewardTxt", isToday);
        uiRightTop.Show("TomRewardTxt", !isToday);
        uiRightTop.Show("TomCDTxt", !isToday);
        if (UtilsItem.ConvertToListWithJob(next.RewardID, 1, 1, 1, 1).FirstOrDefault()?.itemInfo is { } first)
            BindIcon(uiRightTop.Get<UIImage>("SevenIcon"), UtilsProp.GetItemIconPath(first.strID));
        if (!isToday && UtilTools.SynTimer)
            TimerManager.AddTimerCount(SevenDayTimer, UtilTools.GetTimeWithoutWeekday(Midnight), (left, _) =>
            {
                if (uiRightTop == null)
                    return;
                uiRightTop.Write("TomCDTxt", UtilTools.ConvertSecsToHours(left));
                if (left == 0)
                    DrawSoon(ShowSevenDayInfo); // until the server tells of the new day it is tomorrow's still
            });
    }
}
