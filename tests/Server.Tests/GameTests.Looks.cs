/*
 * Checks what one client gets to know about another: a worn look, a cap, a title, and the numbers
 * that burning or healing shows. Usually Ann acts, by message or console line, Run carries it
 * through the server, and then the other client's Others or the queued custom messages are read.
 * Queues are emptied before an action so that only its own messages count.
 */
using static Vela.Client.MessageDefine.C2S_Fashion_SubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // looks, as others see them
{
    [Test]
    public void OthersSeeALookAndTheWearerHearsWhyNot()
    {
        const int coat = 11501, tooFew = 611503;
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        // Reads Ben's copy of Ann and not the server's, so the change must have travelled. Single
        // throws if he sees no Ann or two.
        int Seen() => ben.Others.Single(static obj => obj.Text("Name") == "Ann").Int("Cloth");
        var before = Seen();
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_UNLOCK, coat);
        Run();
        Assert.That(ann.TakeCustoms().Any(static custom => custom.Contains(tooFew)));
        // What the refused unlock lacked; the same request succeeds after it.
        _server.World.Console.Run("give 211501", Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_UNLOCK, coat);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FASHION, (int)C2S_FASHION_SUBMSG_PUTON, coat);
        Run();
        Assert.That((before == coat, Seen()), Is.EqualTo((false, coat)));

        // The line is closed and noticed before she plays again, so the look must come from what
        // was kept of her.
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
        // Compares the item on the server with the Hair number that Ben's client received for it.
        Assert.That((Find("Ann").Worn[position]?.Text("Config"), Seen()), Is.EqualTo((cap, 15201)));
    }

    [Test]
    public void OnTheFirstGroundsNobodyWhomNobodyPlaysWearsATitle()
    {
        Play("Ann");
        // Adds a new Toren at each call; the bound lies somewhere above level 7 and at most at 12.
        bool HasTitleAt(int level) => ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level).Object.Int("CurTitle") != 0;
        Assert.That((HasTitleAt(7), HasTitleAt(12)), Is.EqualTo((false, true)));
    }

    [Test]
    public void NumbersOfWhatBurnsOrHealsAreForThoseWhomItConcerns()
    {
        const int fox = 600001;
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        bool HasNumber(TestClient client) => client.TakeCustoms().Any(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_DISPLAY);
        (bool, bool) Told(Action what)
        {
            _ = (ann.TakeCustoms(), bob.TakeCustoms());
            what();
            Run(1.5f);
            return (HasNumber(ann), HasNumber(bob));
        }
        // Leaves room to heal, as someone at full health would gain nothing to show.
        Find("Bob").Object.Set("HP", 1L);
        Assert.That(Told(() => Find("Bob").AddBuff("refreshed")), Is.EqualTo((false, true)));
        // Otherwise his healing could go on and show him numbers during the second case too.
        Find("Bob").EndBuff("refreshed");
        Assert.That(Told(() => Npc.Add(Find("Ann").Room!, fox, Find("Ann").Place + new Vector2(9, 0)).AddBuff("burning", by: Find("Ann"))), Is.EqualTo((true, false)));
    }
}
