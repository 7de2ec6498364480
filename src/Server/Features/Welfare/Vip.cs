/*
 * Gives a player a VIP level for a while or for ever. A timer row holds the end, and EndVipInTime,
 * on entering or when called back, either waits for the rest or takes the level away.
 */
namespace Vela.Server;

public partial class Player // a VIP for a while
{
    const int VipCard = 2;

    /// <param name="seconds">0 for ever.</param>
    [Command("vip LEVEL SECONDS")]
    void MakeVip(int level, int seconds)
    {
        SetTimer(VipCard, seconds == 0 ? 0 : World.Milliseconds / 1000 + seconds);
        Object.Set("VipLevel", level);
        Object.Set("VipHighLevel", Math.Max(level, Object.Int("VipHighLevel")));
        EndVipInTime();
    }

    [Entering]
    void EndVipInTime()
    {
        var timers = Record(TimerRecord);
        var row = timers.FindRow(VipCard);
        if (row < 0 || timers.GetRow(row)!.GetInt64(TimerEnd, 0) is not (> 0 and var end))
            return;
        // The end is read anew each time: if 60 seconds were replaced by 600, the first call finds
        // 540 left and waits again.
        if (end - World.Milliseconds / 1000 is > 0 and var left)
        {
            World.After(left, EndVipInTime);
            return;
        }
        Object.Set("VipLevel", 0);
        timers.DeleteRow(row);
    }
}
