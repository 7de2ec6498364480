using static Vela.Client.MessageDefine.C2S_Fashion_SubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // looks, as others see them
{
    [Test]
    public void OthersSeeALookAndTheWearerHearsWhyNot()
    {
        const int coat = 11501, tooFew = 611503;
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        int Seen() => ben.Others.Single(static obj => obj.Text("Name") == "Ann").Int("Cloth");
        var before = Seen();
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_UNLOCK, coat);
        Run();
        Assert.That(ann.TakeCustoms().Any(static custom => custom.Contains(tooFew)));
        _server.World.Console.Run("give 211501", Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_UNLOCK, coat);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_PUTON, coat);
        Run();
        Assert.That((before == coat, Seen()), Is.EqualTo((false, coat)));

        ann.Dispose();
        Run();
        ann = Play("Ann");
        Assert.That((ann.Me.Int("Cloth"), ann.Me.Int("FashionLevel")), Is.EqualTo((coat, 2)), "it is still worn when she comes back");
    }

    [Test]
    public void OthersSeeTheCapThatOneWears()
    {
        const string cap = "12020001";
        const int position = 3;
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        int Seen() => ben.Others.Single(static obj => obj.Text("Name") == "Ann").Int("Hair");
        Line(ann, $"give {cap}");
        Line(ann, $"wear {cap}");
        Run();
        Assert.That((Find("Ann").Worn[position]?.Text("Config"), Seen()), Is.EqualTo((cap, 15201)));
    }
}
