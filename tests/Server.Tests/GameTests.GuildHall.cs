/*
 * Plays the guild hall through test clients and checks who gets in, how a boss is chosen and paid
 * for, how a quiz question is settled and how hens are roasted and eaten. ComeToHall brings a
 * player into a guild and its hall; the tests then send requests, call Run so that the server
 * handles them, and compare notices, funds, items and scenes. Messages gather in a client until
 * TakeCustoms or Notices takes them, so a test empties it before the step it wants to judge.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // the hall of a guild
{
    const int Fourbell = 218, MotherBrood = 618011;

    /// <summary>A member of a guild in its hall, and what it has heard so far forgotten.</summary>
    TestClient ComeToHall(string name, GuildPosition position = GuildPosition.GUILDER)
    {
        // The order matters: the console's guild command has to come before Position is set, as
        // there is no Membership to set it on otherwise, and the hall is asked for last. OnReady
        // follows the Run that handles the entry. TakeCustoms then drops what all this has sent,
        // so that a test counts just its own messages.
        var client = Play(name);
        _server.World.Console.Run("level 12", Find(name));
        _server.World.Console.Run($"guild {Oars}", Find(name));
        Find(name).Membership!.Position = position;
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, (int)CS_GUILD_STATION.CS_GUILD_STATION_ENTRY, 0);
        Run();
        client.Requester.OnReady();
        Run(1);
        client.TakeCustoms();
        return client;
    }

    /// <summary>
    /// The boss goes over the line as text, which lets a test send an empty one too.
    /// </summary>
    static void AskBoss(TestClient client, object boss) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, (int)C2SGuildBoss.GB_C2S_SET_BOSS, boss);

    [Test]
    public void TheHallIsForMembersOnly()
    {
        const int noGuild = 618001;
        var (ann, eve) = (ComeToHall("Ann"), Play("Eve"));
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Fourbell));
        eve.TakeCustoms();
        eve.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, (int)CS_GUILD_STATION.CS_GUILD_STATION_ENTRY, 0);
        // The map request is a second way in. Neither works: Eve stays in the Meadow, and the two
        // attempts bring a single notice.
        eve.Send(CustomHeader.CLIENT_CUSTOMMSG_MAP, Travel, Fourbell, 0);
        Run();
        Assert.That((Notices(eve), eve.Scene!.Int("ID")), Is.EqualTo((new[] { noGuild }, Meadow)));

        // Both halls carry the scene ID Fourbell, so the ID can't tell them apart; what does is
        // that Eve finds no Ann among the others.
        _server.World.Console.Run("guild Slow Lanterns", Find("Eve"));
        eve.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, (int)CS_GUILD_STATION.CS_GUILD_STATION_ENTRY, 0);
        Run();
        Assert.That((eve.Scene!.Int("ID"), eve.Others.Any(static obj => obj.Text("Name") == "Ann")), Is.EqualTo((Fourbell, false)), "each guild has its own");

        // The Run between Dispose and Play lets the server notice the lost connection before she
        // returns.
        ann.Dispose();
        Run();
        ann = Play("Ann");
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Fourbell), "whoever loses the connection there goes on there");

        _server.World.Guilds.Find(Oars)!.Remove(Find("Ann").Membership!);
        Run();
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Meadow), "whoever is sent away is put out");
    }

    [Test]
    public void AGuildMeetsOneBossADay()
    {
        const int noRight = 618002, unknown = 618611, chosen = 618612, tomorrow = 618613, tooDear = 618614, beaten = 618616;
        var (ann, ben) = (ComeToHall("Ann"), ComeToHall("Ben", GuildPosition.ELDERS));
        var guild = _server.World.Guilds.Find(Oars)!;
        // One short of the price, which is 500: further down the funds fall from 1200 to 700.
        guild.Funds = 499;
        AskBoss(ann, MotherBrood.ToString());
        AskBoss(ben, MotherBrood.ToString());
        AskBoss(ben, "600001"); // a fox
        AskBoss(ben, "");
        Run();
        // Ben's refusals come in the order of his requests: too dear for the real boss, then
        // unknown for the fox and for the empty text. Ann is a plain member and is refused for her
        // rank. The funds are untouched and Boss stays 0, so nothing was chosen.
        Assert.That((Notices(ann), Notices(ben), guild.Funds, guild.Boss), Is.EqualTo((new[] { noRight }, new[] { tooDear, unknown, unknown }, 499, 0)));

        guild.Funds = 1200;
        AskBoss(ben, MotherBrood.ToString());
        Run(1);
        // Drops what the successful choice has sent, so that the answer to the second request
        // stands alone. That one is refused and costs nothing: 1200 - 500 = 700, paid once.
        Notices(ben);
        AskBoss(ben, MotherBrood.ToString());
        Run();
        Assert.That((Notices(ben), guild.Funds), Is.EqualTo((new[] { chosen }, 700)));

        var boss = Find("Ann").Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.ID == MotherBrood);
        // Die is called without a fight, so Ann's damage is entered by hand; the message checked
        // at the end is for somebody who has fought.
        Find("Ann").Room!.Run!.Damage[Find("Ann").Profile] = 10;
        ann.TakeCustoms();
        boss.Die(Find("Ann"));
        Run(1);
        AskBoss(ben, MotherBrood.ToString());
        Run();
        // The 700 that were left and 800 for the kill. The new request costs nothing, as it is put
        // off until tomorrow.
        Assert.That(guild.Funds, Is.EqualTo(1500));
        Assert.That(Notices(ben), Is.EqualTo(new[] { beaten, tomorrow }));
        var told = ann.TakeCustoms();
        Assert.That(told.Any(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_GUILD_BOSS, ..]), Is.True, "she has fought, and sees her place");

        Run(10);
        Assert.That(Find("Ann").Room!.Actors.OfType<Npc>().Any(static npc => npc.Kind.ID == MotherBrood), Is.False);
    }

    [Test]
    public void OnlyTheFirstRightAnswerPays()
    {
        const int right = 618602, wrong = 618603;
        var (ann, ben) = (ComeToHall("Ann"), ComeToHall("Ben"));
        foreach (var name in (string[])["Ann", "Ben"])
            _server.World.Console.Run("goto -11 3", Find(name));
        _server.World.Console.Run("question", Find("Ann"));
        Run();
        // The question is drawn by the server, so its ID is read from the fourth value of the last
        // such message, and the right answer is looked up in the table.
        var question = (int)ann.TakeCustoms().Last(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_ANSWER)[3]!;
        var row = _server.World.Tables.Get<AnswerData>().GetTemplate(question)!;
        var other = row.Option.Split(',').First(option => option != row.AnswerID);
        void Answer(TestClient client, int id, string option) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, 1, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_GUILD, id, option);
        // Neither a wrong question ID nor the option 18999 uses up Ann's try: her third message
        // still wins. Ben's first answer is a real option, though a wrong one, so it binds him and
        // his right one comes too late.
        Answer(ann, question + 1, row.AnswerID);
        Answer(ann, question, "18999");
        Answer(ann, question, row.AnswerID);
        Answer(ben, question, other);
        Answer(ben, question, row.AnswerID);
        ben.TakeCustoms();
        Run(21);
        Assert.That((Notices(ann), Notices(ben)), Is.EqualTo((new[] { right }, new[] { wrong })));
    }

    [Test]
    public void ARightAnswerCountsWhateverBecomesOfTheLine()
    {
        var (_, ben) = (ComeToHall("Ann"), ComeToHall("Ben"));
        var before = Find("Ben").Money(MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE);
        Line(ben, "goto -11 3");
        Line(ben, "question");
        Run();
        var question = (int)ben.TakeCustoms().Last(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_ANSWER)[3]!;
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, 1, (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_GUILD, question, _server.World.Tables.Get<AnswerData>().GetTemplate(question)!.AnswerID);
        Run();
        // Ben has answered but is gone before the result is due, so his donation money is read
        // through Person, which finds him without a connection. The right answer is worth 15.
        ben.Dispose();
        Run(21);
        Assert.That(_server.World.Person("Ben")!.Money(MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE), Is.EqualTo(before + 15));
    }

    [Test]
    public void HensAreRoastedInTheHallAndEatenOnce()
    {
        const int noFire = 618604, enough = 618605;
        var hen = "218101";
        // Adds up the amounts over his stacks, as the hens needn't lie in one.
        int Hens(string name) => Find(name).Bag.Items.Where(item => item.Text("Config") == hen).Sum(static item => item.Int("Amount"));
        void Roast(TestClient client, string name) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM,
            Find(name).Bag.Items.First(item => item.Text("Config") == hen).Text("UniqueID"), 5);
        void Eat(TestClient client) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, (int)CS_GUILD_DINE.CS_GUILD_DINE_CHICK);

        var (ann, eve) = (ComeToHall("Ann"), Play("Eve"));
        _server.World.Console.Run($"give {hen} 9", Find("Ann"));
        _server.World.Console.Run($"give {hen} 9", Find("Eve"));
        eve.TakeCustoms();
        Roast(eve, "Eve");
        // Sent before Ann has roasted anything, so her daily count has to stay 0.
        Eat(ann); // nothing is done yet
        Run();
        Assert.That((Notices(eve), Hens("Eve"), ann.Me.Int("DailyBBQChickTimes")), Is.EqualTo((new[] { noFire }, 9, 0)));

        ann.TakeCustoms();
        // Both requests are doubled on purpose: two roasts use up one hen and two meals count
        // once. In round 2 that leaves 9 - 2 = 7 hens, one roast ready, then none ready and a
        // daily count of 2.
        for (var i = 1; i <= 3; i++)
        {
            Roast(ann, "Ann");
            Roast(ann, "Ann");
            Run();
            Assert.That((Hens("Ann"), ann.Me.Int("BBQChickTimes")), Is.EqualTo((9 - i, 1)), "one at a time");
            Eat(ann);
            Eat(ann);
            Run();
            Assert.That((ann.Me.Int("BBQChickTimes"), ann.Me.Int("DailyBBQChickTimes")), Is.EqualTo((0, i)));
        }
        ann.TakeCustoms();
        // The fourth roast of the day is refused before a hen is taken, so 9 - 3 = 6 remain.
        Roast(ann, "Ann");
        Run();
        Assert.That((Notices(ann), Hens("Ann")), Is.EqualTo((new[] { enough }, 6)));
    }
}
