using Vela.Client;
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // the bag
{
    [Test]
    public void SellingAllGearKeepsWhatIsBetterThanWhatIsWorn()
    {
        const string sword = "11010001";
        var ann = Play("Ann");
        foreach (var line in (string[])[$"give {Coat}-20", $"give {sword}", $"give {sword}-32", "give 11040001-32"]) // for an empty place; as good as hers; better; for another job
            _server.World.Console.Run(line, Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_AUTO_SALE);
        Run();
        Assert.That(Find("Ann").Bag.Items.Select(static item => $"{item.Text("Config")}-{item.Int("ColorLevel")}").Where(static item => item[0] == '1'),
            Is.EquivalentTo(new[] { $"{Coat}-2", $"{sword}-3" }));
    }

    [Test]
    public void NobodyIsCalledAsIfTheGameSpoke()
    {
        const int refused = 21125;
        var ann = LogIn("Ann");
        ann.Requester.OnCreateRole(0, "ADMIN", 1, 1, 0);
        Run();
        Assert.That((ann.Error, ann.Roles.Any()), Is.EqualTo((refused, false)));
        Assert.That((Names.IsAllowedForGuild("The Admins"), Names.IsAllowedForGuild("The Oars"), Names.IsAllowed("Ann")), Is.EqualTo((false, true, true)));
    }
}
