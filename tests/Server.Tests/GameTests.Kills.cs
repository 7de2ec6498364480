/*
 * Kills a running game at random moments and checks that money, gear and guilds are neither
 * doubled nor lost. The same test method runs in two programs: the parent starts a second one with
 * the folder named in its environment, waits for the line Begun, kills it and opens the folder
 * itself. PlayUntilKilled is the life of the second program, a stream of random trades.
 * WhatIsWrong is the parent's account, which adds up what those trades may move about but not
 * change. The folder passes from round to round, so errors would add up.
 */
using System.Diagnostics;
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.WantedC2SMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // somebody pulls the plug
{
    /// <summary>Names the folder in which a program plays until it is killed, and how often that has happened.</summary>
    const string Victim = "VELA_VICTIM", Deaths = "VELA_DEATHS", Begun = "It begins.";
    /// <summary>
    /// Riches is the sum the accounts are checked against. After MostMilliseconds the second
    /// program stops by itself, should its parent be gone.
    /// </summary>
    const int Riches = 10_000_000, MostMilliseconds = 20_000;

    /// <summary>What passes between players, guild, board and mail is on one side or the other. More kills than usual: VELA_KILLS=50 ./test Server.Tests Killed</summary>
    [Test]
    public void NothingIsDoubledOrLostWhenTheGameIsKilled()
    {
        // The variable is set just for the second program, so this branch keeps it from starting
        // further ones.
        if (Environment.GetEnvironmentVariable(Victim) is { } victims)
        {
            PlayUntilKilled(victims, int.Parse(Environment.GetEnvironmentVariable(Deaths)!));
            return;
        }
        // The seed decides when the kills fall, and is shown on failure. What the second program
        // does depends on the number of the round instead.
        var seed = Environment.TickCount;
        var (random, folder) = (new Random(seed), Directory.CreateTempSubdirectory("vela-kills-").FullName);
        for (var i = 0; i < int.Parse(Environment.GetEnvironmentVariable("VELA_KILLS") ?? "3"); i++)
        {
            using (var program = Process.Start(new ProcessStartInfo("dotnet", [typeof(GameTests).Assembly.Location, nameof(NothingIsDoubledOrLostWhenTheGameIsKilled), typeof(GameTests).FullName!])
            {
                RedirectStandardOutput = true, Environment = { [Victim] = folder, [Deaths] = $"{i}" },
            })!)
            {
                string? line;
                // Ends at the line Begun or, if the program stops before that, at null, which the
                // next check reports.
                while ((line = program.StandardOutput.ReadLine()) is not null && !line.Contains(Begun)) { }
                Assert.That(line, Is.Not.Null, "it plays");
                // Between 20 and 699 milliseconds, so that the kill falls at different points of
                // the play.
                Thread.Sleep(random.Next(20, 700));
                program.Kill();
                // The folder may be opened once the other program has really ended.
                program.WaitForExit();
            }
            StopServer();
            _store = new(folder);
            StartServer();
            // Join runs WhatIsWrong to its end while the server is still up; the method is lazy
            // and reads the live world.
            var wrong = string.Join('\n', WhatIsWrong());
            StopServer(); // the next program finds what this one has changed
            Assert.That(wrong, Is.Empty, $"after {i + 1} kills, with the seed {seed}");
        }
        // Reached when no round has failed, so the folder of a failed run stays for a closer look.
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The sum of each kind of money, and where each piece of gear is.</summary>
    IEnumerable<string> WhatIsWrong()
    {
        var (world, people) = (_server.World, (string[])["Ann", "Ben", "Cay", "Dan"]);
        // The sums below need these four people and the guild, so without them there is nothing to
        // add up.
        if (people.Any(name => world.Known(name) is null) || world.Guilds.Find(Oars) is not { } guild)
        {
            yield return "somebody is missing";
            yield break;
        }
        var players = people.Select(name => world.Person(name)!).ToArray();
        // Copper may lie in purses, in untaken mails titled 16501 or in packets sent by players.
        // The amount in a mail is the part behind the colon, so 1:500 counts as 500. Each item
        // 214101 in Ann's bag is matched by 100 copper from outside, which is taken off. Ann, Ben
        // and Cay began with Riches and Dan with nothing, hence three times; a negative difference
        // means a loss.
        var copper = players.Sum(static player => player.Money(CapitalType.CAPITAL_COPPER))
            + players.Sum(static player => player.Mails.Sum(static mail => mail.Title == "16501" && !mail.IsTaken ? int.Parse(mail.Capitals.Split(':')[1]) : 0))
            + world.Rows<Packet>().Where(static packet => packet.SenderUid.Length > 0).Sum(static packet => packet.MoneyLeft)
            - 100 * players[0].Bag.Items.Where(static item => item.Text("Config") == "214101").Sum(static item => item.Int("Amount")); // both come for an enemy who was found
        if (copper != 3 * Riches)
            yield return $"{copper - 3 * Riches} copper too much";

        // A price leaves Ann's gold, stays with the bounty until it is completed and then turns up
        // as Ben's silver. For a price of 60 the sum is the same at each stage. Ben's own gold
        // takes no part in it.
        var gold = players[0].Money(CapitalType.CAPITAL_GOLD) + world.Bounties.Of(players[0]).Where(static bounty => bounty.State != MyWantedItemData.Completed).Sum(static bounty => bounty.Price)
            + players[1].Money(CapitalType.CAPITAL_TSILVER);
        if (gold != Riches)
            yield return $"{gold - Riches} gold too much on heads and for them";

        var founded = players[3].Guild?.Name;
        // Counts the guilds Dan has paid for. The number in the name was chosen as payments so far
        // plus one, so after 3 payments an existing guild must be Dans 3. Without a guild there is
        // nothing to compare.
        var spent = (Riches - players[3].Money(CapitalType.CAPITAL_GOLD)) / world.Guilds.Constant("CreateUnionCost");
        if (founded is not null && founded != $"Dans {spent}")
            yield return $"{spent} guilds were paid, and the last one is {founded}";

        // A piece keeps its UniqueID on its way between bag and warehouse, so one found twice was
        // doubled.
        foreach (var piece in players.SelectMany(static player => player.Bag.Items).Select(static item => item.Text("UniqueID")).Concat(guild.Warehouse.Select(static gear => gear.Uid)).CountBy(static uid => uid))
            if (piece.Value > 1)
                yield return $"{piece.Key} is there {piece.Value} times";
        // Loss shows in the number instead: the coats of Ann and Ben, in their bags or in the
        // warehouse, must still be 20. The prefixes leave out other gear that lies there.
        var coats = players.Take(2).Sum(static player => player.Bag.Items.Count(static item => item.Text("Config") == Coat)) + guild.Warehouse.Count(static gear => gear.Uid.StartsWith("Ann-") || gear.Uid.StartsWith("Ben-"));
        if (coats != 2 * 10)
            yield return $"{coats} coats of 20";
    }

    void PlayUntilKilled(string folder, int deaths)
    {
        _server.Dispose();
        _store = new(folder);
        StartServer();
        // A later round starts at a later hour: round 2 begins 7200 ahead.
        Clock.Step(deaths * 3600);
        var (random, clients) = (new Random(deaths), new Dictionary<string, TestClient>());
        var world = _server.World;
        // Brings somebody back who has left, and otherwise returns the client that is already
        // playing.
        TestClient Client(string name) => clients.TryGetValue(name, out var client) ? client : clients[name] = Play(name);
        foreach (var name in (string[])["Ann", "Ben", "Cay", "Dan"])
            Client(name);
        // True in the first round alone; later ones go on with what the folder holds.
        if (Find("Ann").Guild is null)
        {
            foreach (var name in (string[])["Ann", "Ben", "Cay", "Dan"])
            {
                world.Console.Run("level 10", Find(name));
                Find(name).AddMoney(CapitalType.CAPITAL_GOLD, Riches);
            }
            foreach (var name in (string[])["Ann", "Ben", "Cay"])
            {
                world.Console.Run($"guild {Oars}", Find(name));
                // Adds the difference, so that the purse holds exactly Riches whatever it held
                // before.
                Find(name).AddMoney(CapitalType.CAPITAL_COPPER, Riches - Find(name).Money(CapitalType.CAPITAL_COPPER));
                for (var i = 0; i < 10 && name != "Cay"; i++)
                    world.Console.Run($"give {Coat}-32", Find(name));
                // Enough points that taking gear out doesn't fail for want of them.
                Find(name).Membership!.WarehousePoints = Riches;
            }
            Find("Dan").AddMoney(CapitalType.CAPITAL_COPPER, -Find("Dan").Money(CapitalType.CAPITAL_COPPER));
            // Cay kills Ann, who later puts the bounty on him.
            Find("Ann").Die(Find("Cay"));
            Run();
            world.Console.Run("revive", Find("Ann"));
        }
        // Saved and flushed before Begun is written, as the parent may kill from that line on and
        // its accounts need the complete start. Leaving the using block flushes the line, for
        // which the parent is waiting.
        _server.Save();
        _store.Flush();
        using (var console = new StreamWriter(Console.OpenStandardOutput()))
            console.WriteLine(Begun);

        for (var end = Environment.TickCount64 + MostMilliseconds; Environment.TickCount64 < end;) // if nobody does it
        {
            var who = random.Next(2) == 0 ? "Ann" : "Ben";
            switch (random.Next(12))
            {
                case 0: // somebody leaves
                    who = new[] { "Ann", "Ben", "Cay", "Dan" }[random.Next(4)];
                    if (clients.Remove(who, out var gone))
                        gone.Dispose();
                    break;
                case 1 or 2:
                    // Somebody who has left must be back before Find looks for him; the cases
                    // below do the same.
                    Client(who);
                    if (Find(who).Bag.Items.FirstOrDefault(static item => item.Text("Config") == Coat) is { } coat)
                        AskWarehouse(Client(who), CS_GUILD_DONATE_EQUIP, coat.Text("UniqueID"));
                    break;
                case 3 or 4:
                    if (world.Guilds.Find(Oars)!.Warehouse.Find(static gear => gear.Uid.StartsWith("Ann-") || gear.Uid.StartsWith("Ben-")) is { } gear)
                        AskWarehouse(Client(who), CS_GUILD_REDEEM_EQUIP, gear.Uid, 1);
                    break;
                case 5:
                    Client(who).Send(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, (int)RedPacketC2SMsg.RPCS_SEND_RED_PACKET, 1, new WideStr("Supper!"));
                    break;
                case 6 or 7:
                    if (world.Rows<Packet>().LastOrDefault(static packet => packet.SenderUid.Length > 0) is { } packet)
                        Client(who).Send(CustomHeader.CLIENT_CUSTOMMSG_RED_PACKET_MODULE, (int)RedPacketC2SMsg.RPCS_TAKE_RED_PACKET, 1, packet.Id, new WideStr(""));
                    break;
                case 8: // its time is over, whoever is here
                    if (world.Rows<Packet>().FirstOrDefault(static packet => packet.SenderUid.Length > 0) is { } old)
                        world.End(old);
                    break;
                case 9:
                    // Moves Ann's bounty one step on: she offers one if she has none, and collects
                    // the last one once it is no longer running.
                    Client("Ann");
                    if (world.Bounties.Of(Find("Ann")).LastOrDefault() is not { } own)
                        AskBoard(Client("Ann"), OFFER_REWARD_CS_ISSUE_REWARD, world.Known("Cay")!.Uid, 60);
                    else if (own.State != MyWantedItemData.Running)
                        AskBoard(Client("Ann"), OFFER_REWARD_CS_RECEIPT_REWARD, own.Id);
                    break;
                case 10:
                    Client("Ben");
                    // Sets the day's count of hunts back, so that Ben can go on hunting. If he is
                    // on a hunt he wins it, otherwise he takes Ann's running bounty.
                    Find("Ben").Object.Set("DayChaseNum", 0);
                    if (world.Bounties.HuntOf(Find("Ben")) is not null)
                        world.Console.Run("bounty won", Find("Ben"));
                    else if (world.Bounties.Of(world.Person("Ann")!).LastOrDefault() is { State: MyWantedItemData.Running } bounty)
                        AskBoard(Client("Ben"), OFFER_REWARD_CS_ACCEPT_TASK, bounty.Id);
                    break;
                case 11:
                    Client("Dan");
                    // Ends the old guild and clears the date of leaving, which would otherwise
                    // make Dan wait before he founds the next one.
                    if (Find("Dan").Guild is { } founded)
                        founded.End();
                    Find("Dan").Object.Set("QuitGuildDate", 0L);
                    // Payments so far plus one: after two the next guild is Dans 3, which
                    // WhatIsWrong compares with the gold spent.
                    var count = (Riches - Find("Dan").Money(CapitalType.CAPITAL_GOLD)) / world.Guilds.Constant("CreateUnionCost") + 1;
                    AskWarehouse(Client("Dan"), CS_GUILD_CREATE, new WideStr($"Dans {count}"), 0, new WideStr("Hello."));
                    break;
            }
            Run();
            // Saves after about one step in four, so that many kills fall between two saves.
            if (random.Next(4) == 0)
                _server.Save();
        }
    }
}
