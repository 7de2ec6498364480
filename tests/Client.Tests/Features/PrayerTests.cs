using Vela.Client.Tests.Login;
using Vela.RedPoint;
using Vela.Server;

namespace Vela.Client.Tests.Features;

public class PrayerTests : InWorldTests
{
    [Test]
    public void TheBadgeComesBackWhenAPrayerIsFreeAgain()
    {
        static bool? IsRed() => Instance.Get<RedPointControl>()?.GetRPNode("PlayerMainPanel_Pray_RedPoint")?.ShowRed;
        Do("level 8");
        _game.RunUntil(static () => IsRed() == true);
        ServerRole.Object.Set("FreeTime", _game.Server.World.Milliseconds / 1000 + 4);
        _game.RunUntil(static () => IsRed() == false);
        _game.RunUntil(static () => IsRed() == true); // only time has passed
    }
}
