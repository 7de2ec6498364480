namespace Vela.Client;

/// <summary>Has the phone show the game's weekly notices.</summary>
public sealed class NotificationManager
{
    static readonly NotificationManager m_instance = new();

    public static NotificationManager GetInstance() => m_instance;

    public void SetNotifications(List<NotificationInfo> notifications)
    {
        if (!SystemSetting.NotificationIsOpen)
            return;
        SystemSetting.SendNoDisturb();
        // The phone counts on from a past moment, so the first notice comes at the next one.
        foreach (var notice in notifications)
            PlatformUtils.setLocalNotificationAt(notice.id, UtilTools.GetTicksWithWeekdayAndTime(notice.weekDay, notice.time),
                notice.title, notice.content, (int)notice.cycleSeconds);
    }
}
