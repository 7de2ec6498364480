using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>
/// What the server has told of a special activity. Each kind adds its own: the server writes it by <see cref="Write"/>, the client reads it by <see cref="Read"/>.
/// Dates and times are those of the player's wall clock.
/// </summary>
public class OPADataBase
{
    public int ActivityID { get; set; }
    public string ActivityStartTime { get; set; } = "";
    public string ActivityEndTime { get; set; } = "";
    /// <summary>Until when an ended one still shows; only for those that <see cref="OPActivityTypes.HasResults"/>.</summary>
    public string ActivityCleanTime { get; set; } = "";
    /// <summary>The hours of the day at which it is open, in seconds; none for one that is open all the time.</summary>
    public int[]? ActivityStartAt { get; set; }
    public int[]? ActivityEndAt { get; set; }
    public byte[]? OpenTimes { get; set; }
    public string ActivityName { get; set; } = "";
    public string ActivityDesc { get; set => field = value.Replace("[t]", "\u3000").Replace("[n]", "\n"); } = "";
    /// <summary>The address of a picture.</summary>
    public string ActivityIcon { get; set; } = "";
    public OPAPanelType Panel { get; set; }

    /// <summary>Something waits to be taken, or can be had now.</summary>
    public virtual bool CheckOPARPState() => false;

    /// <summary>Nobody will ask for it any more. A kind that holds on to something lets go of it here.</summary>
    public virtual void Release() { }

    internal void Read(OPActivityType type, ValueReader row)
    {
        (ActivityID, ActivityStartTime, ActivityEndTime) = (row.Int(), row.Text(), row.Text());
        if (IsCleanTimeInHead(type))
            ActivityCleanTime = row.Text();
        if (type != OPACTIVITY_TYPE_ACCU_DAY_CHARGE)
            OpenTimes = ConvertOpenTimes(row.Text());
        ConvertTime(row.Text());
        (ActivityName, ActivityDesc, ActivityIcon, Panel) = (row.WideText(), row.WideText(), row.Text(), (OPAPanelType)row.Int());
        ReadOwn(row);
    }

    /// <param name="openDays">"0:1,3,5".</param>
    /// <param name="hours">"10:00:00-12:00:00,20:00:00-22:00:00"; empty for all day.</param>
    public Args Write(OPActivityType type, string openDays, string hours)
    {
        Args cleanTime = IsCleanTimeInHead(type) ? [ActivityCleanTime] : [], days = type == OPACTIVITY_TYPE_ACCU_DAY_CHARGE ? [] : [openDays];
        return [ActivityID, ActivityStartTime, ActivityEndTime, .. cleanTime, .. days, hours, new WideStr(ActivityName), new WideStr(ActivityDesc), ActivityIcon, (int)Panel, .. WriteOwn()];
    }

    /// <summary>The festive exchange has it among its own.</summary>
    static bool IsCleanTimeInHead(OPActivityType type) => type.HasResults() && type != OPACTIVITY_TYPE_FESTIVE_EXCHANGE;

    protected virtual void ReadOwn(ValueReader row) { }
    protected virtual Args WriteOwn() => [];

    /// <summary>A count, and so many rows.</summary>
    protected static Args Rows<T>(IReadOnlyCollection<T> rows, Func<T, Args> write) => [rows.Count, .. rows.SelectMany(write)];

    public void ConvertTime(string hours)
    {
        if (hours.Length == 0)
            return; // open all day
        var windows = Array.ConvertAll(hours.Split(','), static window => window.Split('-') is [var from, var to] ? (SecondOfDay(from), SecondOfDay(to)) : (0, 0));
        (ActivityStartAt, ActivityEndAt) = (Array.ConvertAll(windows, static window => window.Item1), Array.ConvertAll(windows, static window => window.Item2));
    }

    static int SecondOfDay(string time) => (int)DateTime.Parse(time, CultureInfo.InvariantCulture).TimeOfDay.TotalSeconds;

    public static byte[]? ConvertOpenTimes(string days) =>
        days.Split(':') is [_, var list] ? Array.ConvertAll(list.Split(','), static day => byte.Parse(day, CultureInfo.InvariantCulture)) : null;
}

static class OPAEntries
{
    /// <summary>Whether one of the entries is like that. Badges ask it often, so it leaves no garbage.</summary>
    internal static bool Holds<TKey, T>(this Dictionary<TKey, T> entries, Predicate<T> what) where TKey : notnull
    {
        foreach (var (_, entry) in entries)
            if (what(entry))
                return true;
        return false;
    }
}
