using Vela.Client.Tests.Login;

namespace Vela.Client.Tests.Features;

/// <summary>Gifts of the game, with the real server.</summary>
public class WelfareTests : InWorldTests
{
    [Test]
    public void EachOfTheFirstDaysBringsItsGiftOnce()
    {
        (int Books, int Combs) Have() => (Role.GetItemCountByItemId("200005"), Role.GetItemCountByItemId("211512"));
        (int Books, int Combs) Take(int day)
        {
            MessageHandler.OnRequestSevenDayReward(day);
            _game.Run(.5);
            return Have();
        }
        var before = Have();
        Assert.That((Take(2), Take(1), Take(1)), Is.EqualTo((before, (before.Books + 2, 0), (before.Books + 2, 0))), "too early, in time, and again");
        _game.Server.World.Console.Run("clock 86400");
        _game.Run(2);
        Assert.That((Role.mLoginDays, Take(2)), Is.EqualTo((2, (before.Books + 2, 1))));
    }
}
