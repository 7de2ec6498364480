/*
 * Roles claim the reward for the download, and the sum they own afterwards is compared, also
 * across restarts and on a server without packages.
 */
namespace Vela.Server.Tests;

public partial class GameTests // thanks for fetching all content
{
    [Test]
    public void EachRoleIsThankedOnceForTheDownload()
    {
        // Returns all the bound gold she has now, not what this claim brought, so a second claim
        // that gives nothing returns the same sum.
        long Claim(TestClient player)
        {
            player.Send(CustomHeader.CLIENT_CUSTOMMSG_DLC_MODULE, 0);
            Run();
            return Find(player.Me.Text("Name")).Money(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD);
        }
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        var first = Claim(ann);
        Assert.That((first > 0, Claim(ann), Claim(bob)), Is.EqualTo((true, first, first)));
        StopServer();
        StartServer(hasPackages: false);
        var cay = Play("Cay");
        var before = Find("Cay").Money(MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD);
        Assert.That(Claim(cay), Is.EqualTo(before), "nothing to download");
        StopServer();
        StartServer();
        Assert.That(Claim(Play("Ann")), Is.EqualTo(first), "also after a rest");
    }
}
