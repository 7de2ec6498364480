using System.Globalization;

namespace Vela.Client;

/// <summary>Notices of the game's hours by the push service of a publisher. There is none yet, so it stays switched off.</summary>
public static class SDKPush
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Week = 7 * Day;

    public static bool enabled { get; set; }

    public static void Setup() { }

    public static void AddLocalNotification(PushTimeTpl? tpl, bool loop)
    {
        if (enabled && tpl is not null)
            AddNotification(tpl.ID, Local(tpl.Title), Local(tpl.Content), tpl.Style, TranlateTime(tpl.Time), loop);

    }

    public static void RemoveLocalNotification(string id)
    {
        if (enabled)
            RemoveNotification(id);
    }

    public static void SetAlias(string alias) => Miss(nameof(SetAlias));
    public static void SetTags(string tags) => Miss(nameof(SetTags));

    static void Miss(string method)
    {
        if (enabled)
            throw new NotSupportedException("not implemente native method: SDKPush_" + method);
    }

    // Here a push service is called.
    static void AddNotification(string id, string title, string body, int style, int delay, bool loop) { }
    static void RemoveNotification(string id) { }

    /// <summary>Seconds until "hour:minute:second" comes next, or "day:hour:minute:second" with 0 for Sunday; 0 for any other text.</summary>
    public static int TranlateTime(string time)
    {
        var parts = time.Split(':');
        if (parts.Length is not (3 or 4) || parts.Any(static part => !int.TryParse(part, CultureInfo.InvariantCulture, out _)))
            return 0;
        var now = UtilTools.GetLocalDataTime();
        var numbers = parts.Select(static part => int.Parse(part, CultureInfo.InvariantCulture)).ToArray();
        var delay = numbers[^3] * Hour + numbers[^2] * Minute + numbers[^1] - (int)now.TimeOfDay.TotalSeconds;
        if (parts.Length == 4)
            delay += (numbers[0] - (int)now.DayOfWeek) * Day;
        return delay >= 0 ? delay : delay + (parts.Length == 4 ? Week : Day);
    }
}
