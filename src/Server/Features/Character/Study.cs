using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // learns more for a while
{
    const string TimerRecord = "event_timer_rec";
    const int ExpBonus = 1, TimerEnd = 1, StudySeconds = 600;

    // The timed effects, and when each ends, in seconds.
    [Schema]
    static void DeclareTimers(ServerSchema schema) => schema.AddRecord(TimerRecord, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD);

    /// <summary>More of the same lasts longer; another rate takes the place of the first.</summary>
    /// <param name="rate">The share by which all experience grows.</param>
    [Command("study RATE SECONDS")]
    void Study(float rate, int seconds)
    {
        var (now, timers) = (World.Milliseconds / 1000, Record(TimerRecord));
        var end = Object.Float("ItemKNExpRate") == rate && timers.FindRow(ExpBonus) is >= 0 and var row ? timers.GetRow(row)!.GetInt64(TimerEnd, 0) : now;
        SetTimer(ExpBonus, Math.Max(end, now) + seconds);
        Object.Set("ItemKNExpRate", rate);
    }

    /// <param name="end">In seconds of the server; 0 for never.</param>
    void SetTimer(int effect, long end)
    {
        var timers = Record(TimerRecord);
        if (timers.FindRow(effect) is >= 0 and var row)
            timers.SetInt64(row, TimerEnd, end);
        else
            timers.AddRow(effect, end);
    }

    /// <summary>It may have been prolonged meanwhile, or go on from the last time in the world.</summary>
    [Entering, EachSecond]
    void EndStudy()
    {
        var timers = Record(TimerRecord);
        if (timers.FindRow(ExpBonus) is not (>= 0 and var row) || timers.GetRow(row)!.GetInt64(TimerEnd, 0) > World.Milliseconds / 1000)
            return;
        Object.Set("ItemKNExpRate", 0f);
        timers.DeleteRow(row);
    }
}
