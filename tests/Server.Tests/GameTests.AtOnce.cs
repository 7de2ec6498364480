/*
 * Sends the server more at once than a player could do in that time, and checks what it lets
 * count: logins, blows, ways, leaps and floods of requests. Most tests put a player down on the
 * server, let time pass with Run, and then send a burst that is handled in the next steps. Limits
 * are tested from both sides: what a line can have held back must count, and what goes beyond it
 * must not. Where the work of one step is measured, the test calls Step itself.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // changed clients send everything at once; a line may do the same with what honest ones have said for a while
{
    static readonly Vector2 OpenField = new(2, 16);

    /// <summary>The player may have walked or fought for so long, while the line held it back.</summary>
    const float Hang = 2.9f;

    [Test]
    public void WhoeverTakesUpALostLineTwiceIsThereOnce()
    {
        Play("Ann").Dispose();
        StopServer();
        // Cay and Dan fill the server, so both of Ann's attempts to come back are still waiting
        // when the two places become free.
        StartServer(mostPlayers: 2);
        var (cay, dan) = (Play("Cay"), Play("Dan"));
        for (var i = 0; i < 2; i++)
        {
            Connect().Requester.OnLoginReconnect("Ann", "secret", "0", "device", 3, false, "Ann", "");
            Run();
        }
        cay.Dispose();
        dan.Dispose();
        Run();
        Assert.That(_server.World.Players.Count(static player => player.Name == "Ann"), Is.EqualTo(1));
        Order("level 9");
        StopServer();
        StartServer();
        // The new server knows her only from the store. Level 9 must have got there, whichever of
        // the two attempts brought her in.
        Assert.That(Play("Ann").Me.Int("Level"), Is.EqualTo(9), "what she has done is stored");
    }

    [Test]
    public void NobodyStrikesFasterThanHisHands()
    {
        const string blow = "11001";
        const float pause = .46f;
        var ann = Play("Ann");
        // Longer than Hang, so that she has her whole allowance when the burst comes.
        Run(5);
        int Blows(int count)
        {
            // Drops older messages, so that only the blows of this burst are counted.
            ann.TakeCustoms();
            for (var i = 0; i < count; i++)
                ann.Send(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL, blow, ann.Place.X, 0f, ann.Place.Y, ann.Place.X, ann.Place.Y, ObjectID.zero, 0);
            Run(.05f);
            // Counts only the beginnings of this skill by Ann herself.
            return ann.TakeCustoms().Count(told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_SKILL, (int)ESkillStageType.SKILL_STAGE_TYPE_BEGIN, _, _, blow, ObjectID who, ..] && who == ann.Me.GetObjId());
        }
        // 2.9 / .46 = 6.3, so six pauses fit into the time, and with the blow at its start that
        // makes 7.
        var honest = (int)(Hang / pause) + 1;
        Assert.That(Blows(honest), Is.EqualTo(honest), "the line held them back");
        Run(4);
        // Of 50 blows 7 or 8 count. The 4 seconds before have filled the allowance again.
        Assert.That(Blows(50), Is.InRange(honest, honest + 1));
        Run(1);
        // One second has passed since it was used up: 1 / .46 = 2.2, so 2 blows, or 3 with what
        // was left over.
        Assert.That(Blows(50), Is.InRange(2, 3), "then as fast as ever");
    }

    /// <summary>Each way is as long as a client tells it.</summary>
    [TestCase(4, 4, false)]
    [TestCase(5.5f, 10, true, Description = "a changed client")]
    [TestCase(30, 1, true, Description = "a changed client")]
    public void NobodyIsFartherThanHeCanHaveWalked(float way, int count, bool isCalledBack)
    {
        // The limit is 3 × 6 + 6 = 24. The honest way is 4 × 4 = 16 long and counts in full; the
        // changed clients tell of 55 in small ways and of 30 in a single one.
        const float speed = 6, trust = 6;
        var client = Play("Ann");
        var (ann, start) = (Find("Ann"), OpenField);
        ann.Put(start);
        Run(5);
        client.Update();
        // Each message names a place farther along, and no step of the server lies between them.
        for (var i = 1; i <= count; i++)
            client.Requester.OnStopMove(start.X, 0, start.Y + way * i, 0);
        Run();
        Assert.That(ann.DistanceTo(start), isCalledBack ? Is.LessThanOrEqualTo(3 * speed + trust) : Is.EqualTo(way * count).Within(.1f));
    }

    (TestClient Client, Player Ann) Leap(Vector2 to)
    {
        // Returns with skill and movement sent but not yet handled, so that a test can still add
        // to the same burst. The skill goes first, because the server has to know of the leap when
        // it judges so fast a movement.
        const float speed = 20;
        var (client, from) = (Fighter("Ann", 20), OpenField);
        var ann = Find("Ann");
        ann.Put(from);
        Run(5);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL, "12002", from.X, 0f, from.Y, to.X, to.Y, ObjectID.zero, 0);
        client.Requester.OnRequestMove(1, from.X, from.Y, to.X, to.Y, 0, 0, speed);
        return (client, ann);
    }

    [Test]
    public void ALeapThatALineHasHeldBackCounts()
    {
        var end = OpenField + Vector2.UnitY * 8;
        var (client, ann) = Leap(end);
        // 8 at a speed of 20 take .4 seconds, yet the end arrives together with the start. It must
        // count nevertheless.
        client.Requester.OnStopMove(end.X, 0, end.Y, 0);
        Run();
        Assert.That(ann.Place, Is.EqualTo(end));
    }

    [Test]
    public void NobodyLeapsThroughTheWholeScene()
    {
        var (_, ann) = Leap(OpenField + Vector2.UnitX * 60);
        Run(2);
        // She asked for 60. She gets at least as far as the honest leap of 8, but not through the
        // scene.
        Assert.That(ann.DistanceTo(OpenField), Is.InRange(8, 28));
    }

    /// <summary>Its client hasn't heard of it when it says where it was.</summary>
    [TestCase(false)]
    [TestCase(true, Description = "in another scene")]
    public void WhereTheServerPutsSomebodyHeStays(bool isElsewhere)
    {
        var client = Play("Ann");
        var (ann, start) = (Find("Ann"), OpenField);
        ann.Put(start);
        Run(5);
        if (isElsewhere)
            ann.Enter(_server.World.Room(Tarn), start + Vector2.UnitY * 10);
        else
            ann.Put(start + Vector2.UnitY * 10);
        var place = ann.Place;
        // The old place is only 10 away, a distance she could have walked, so a check of the
        // distance alone would take her back there.
        client.Requester.OnStopMove(start.X, 0, start.Y, 0);
        _server.Step();
        Assert.That(ann.Place, Is.EqualTo(place));
    }

    [Test]
    public void OfARequestWithoutEndOnlyTheBeginningIsRead()
    {
        var read = 0;
        StopServer();
        // The hook notes how many arguments are left of the 32,000 sent. The range shows that the
        // message is cut, not refused.
        _server = new(new() { Store = _store, Answer = (_, _, arguments) => read = arguments.GetCount() });
        Play("Ann").Send(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA, [.. Enumerable.Repeat<object>("Bob", 32_000)]);
        Run();
        Assert.That(read, Is.InRange(200, 500));
    }

    /// <summary>There is room neither for it nor for anything else: each time all of the bag is looked through.</summary>
    [Test]
    public void WhoeverAsksForOneThingThousandsOfTimesHoldsUpNobody()
    {
        const string sword = "11010001";
        var client = Play("Ann");
        var ann = Find("Ann");
        // Fills every slot, so that what lies in the storage can't be taken out and each of the
        // requests must fail.
        while (ann.Bag.FreeSlot > 0)
            ann.Give(sword, 1);
        ann.Storage.Add(1, static thing =>
        {
            thing.Set("Config", sword);
            thing.Set("Amount", 1);
        });
        Run();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, [(int)PackageUpdateType.TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX, .. Enumerable.Repeat<object>(1, 32_000)]);
        // Counts what this thread allocates, and Step is called on it. 32,000 searches that each
        // made a list of the bag would go far beyond 5 MiB.
        var before = GC.GetAllocatedBytesForCurrentThread();
        _server.Step();
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before >> 20, Is.LessThan(5));
    }

    /// <summary>Passwords take their time, but not the game's.</summary>
    [Test]
    public void ManyWhoLogInAtOnceHoldUpNobody()
    {
        const int count = 200;
        Clock.UseRealTime();
        StopServer();
        StartServer();
        for (var i = 0; i < count; i++)
            Connect();
        // All connections stand before the first login is sent, so that the logins really come
        // together.
        Run();
        for (var i = 0; i < count; i++)
            _clients[i].Requester.OnLogin($"N{i}", "secret", "0", "device", 3);
        int Known() => _store.ReadAll("Accounts").Count();
        _server.Step();
        // After one step some accounts must still be missing: if all were there, the step would
        // have waited for the passwords.
        Assert.That(Known(), Is.LessThan(count));
        for (; Known() < count; Thread.Sleep(10))
            _server.Step();
    }

    [Test]
    public void ManyWhoAskALotTakeLittleLongerThanOne()
    {
        const int count = 10;
        var heard = 0;
        StopServer();
        // Each answer takes 2 ms, so 10 clients with 10 requests each would hold up a single step
        // for 200 ms.
        _server = new(new()
        {
            Store = _store,
            Answer = (_, _, _) =>
            {
                heard++;
                Thread.Sleep(2);
            },
        });
        for (var i = 0; i < count; i++)
            Play($"Member{i}");
        foreach (var client in _clients)
            for (var i = 0; i < count; i++)
                client.Send(CustomHeader.CLIENT_CUSTOMMSG_QUERY_DATA);
        // Logging in may have asked for something already, and only the step below is to be
        // counted.
        heard = 0;
        // Sleep takes real time, so the step can notice the delay only by a real clock.
        Clock.UseRealTime();
        _server.Step();
        Assert.That(heard, Is.InRange(count, count + 5), "everybody, but of most of them the first request only");
    }
}
