using Vela.Server.Protocol;

namespace Vela.Server;

public partial class Player // is a VIP of the lowest level, for ever
{
    const int VipTimer = 2;

    [Entering]
    void PrepareVip()
    {
        if (FindRow(Record(TimerRecord), VipTimer) < 0)
            Record(TimerRecord).AddRow(VipTimer, 0L);
    }

    [Command("vip LEVEL")]
    void SetVip(int level) => Object.Set("VipLevel", level);
}
