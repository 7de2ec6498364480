/*
 * Puts the server through what machines and networks do to it: clocks that jump, clients that
 * hang, guess or send nonsense, a disk that can't be written and stored texts that are damaged.
 * The clock is moved in two ways, by SecondsAhead, which shifts the world's time, and by
 * PutClockRight, which steps the Clock beneath it. Tests of the store follow a fixed order: play,
 * stop the server, damage the store, start again and look. Errors that a test expects gather in
 * _errors and are cleared once they have been checked.
 */
using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;
using static Vela.Client.MessageDefine.WantedC2SMsg;

namespace Vela.Server.Tests;

public partial class GameTests // what the machine does to a game
{
    [Test]
    public void AClockThatIsSetBackBlocksNothing()
    {
        const int draughts = 7;
        Play("Ann");
        var ann = Find("Ann");
        // The rest is given in milliseconds. An end kept as a moment of the world's clock would be
        // an hour and five seconds away after the step back, and the draught would be blocked that
        // long.
        ann.CoolDown(draughts, 5000);
        Assert.That(ann.IsRested(draughts), Is.False);
        _server.World.SecondsAhead = -3600;
        Assert.That(ann.IsRested(draughts));
    }

    /// <summary>As machines do that ask others for the time.</summary>
    void PutClockRight(int seconds)
    {
        // The step alone changes only what Clock.Now says; the second that runs afterwards gives
        // the server the chance to notice it. Callers have to count that second.
        Clock.StepOn(Clock.Now.AddSeconds(seconds));
        Run(1);
    }

    [Test]
    public void WhenTheClockIsPutRightNoDayAndNoWeekBeginsAgain()
    {
        var (ann, world) = (ComeToHall("Ann"), _server.World);
        // Moves the world by the difference to its present time, cut to whole seconds, so it works
        // from wherever earlier steps have left the clock.
        void GoTo(DateTime moment) => world.SecondsAhead += (int)(moment - world.Now).TotalSeconds;
        Line(ann, "camp 1");
        GoTo(new(2030, 1, 6, 9, 59, 58)); // a Sunday
        Run(1);
        // The candidate stands at 9:59:59. Three seconds more lead past ten o'clock, and the step
        // of -6 would lead back before it, so that ten would strike twice. Ann must be king all
        // the same.
        Offices.Of(world).Of(1).Candidates[Body(ann).Uid] = 1000;
        Run(3);
        PutClockRight(-6);
        Assert.That(Offices.PostOf(Body(ann)), Is.EqualTo(Offices.King));

        GoTo(new(2030, 1, 7));
        Run(1);
        bool SignsIn()
        {
            // Old messages go first, or the success of an earlier call would be taken for the
            // answer to this one.
            ann.TakeCustoms();
            Ask(ann, MessageDefine.CSGuildMsg.CS_GUILD_SIGN_IN);
            Run();
            return Told(ann, CallbackDefine.SERVER_CUSTOMMSG_GUILD).Any(static told => told[1] is (int)MessageDefine.SCGuildMsg.SS_GUILD_SIGN_IN_SUC);
        }
        Assert.That(SignsIn());
        // Just after midnight, six seconds less would be Sunday again. Today has to stay Monday,
        // and the second sign-in of that day has to be refused.
        PutClockRight(-6);
        Assert.That((SignsIn(), world.Today), Is.EqualTo((false, new DateOnly(2030, 1, 7).DayNumber)));
    }

    [TestCase(-50)]
    [TestCase(50)]
    public void WhenTheClockIsPutRightNothingRestsLongerOrLess(int seconds)
    {
        const int draughts = 7;
        var ann = Body(Play("Ann"));
        ann.CoolDown(draughts, 5000);
        // One of the five seconds of rest passes in here, so the draught isn't ready yet, and the
        // four below make up the remainder. A server that followed the step of 50 would end the
        // rest at once or stretch it to nearly a minute.
        PutClockRight(seconds);
        Assert.That(ann.IsRested(draughts), Is.False);
        Run(4);
        Assert.That(ann.IsRested(draughts));
        // Small steps are kept away from the world's time, but a whole hour is followed:
        // afterwards both clocks agree again.
        PutClockRight(3600);
        Assert.That(Math.Abs((_server.World.Now - Clock.Now).TotalSeconds), Is.LessThan(1), "whoever sets it by more than that has meant it");
    }

    [Test]
    public void AnExamIsWorthNoMoreWhenTheClockIsSetBack()
    {
        const int first = (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND;
        var ann = Fighter("Ann", 60);
        _server.World.SecondsAhead = 20 * 3600;
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_EXAM_ANSWER, (int)MessageDefine.C2SExamAnswerMsg.C2S_EXAM_ANSWER_BEGIN, first);
        Run(1);
        // The exam began at twenty hours ahead and is answered at ten, so the time since its
        // beginning would come out as about minus ten hours. A reward that grows with quickness
        // must not grow with that.
        _server.World.SecondsAhead = 10 * 3600;
        var before = Body(ann).Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        Line(ann, $"answer {first} 1 {Body(ann).Constant("QuizExamLimitCount")}");
        Assert.That(Body(ann).Money(MoneyRecordData.CapitalType.CAPITAL_COPPER) - before, Is.LessThan(1000));
    }

    [TestCase(3600)]
    [TestCase(-3600)]
    public void StayingIsPaidByTheTimeThatPassesHoweverTheClockIsSet(int seconds)
    {
        const int secondsToStay = 40, timesPaid = 2; // at once, and after half a minute
        var ann = Begin(27, CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, (int)MessageDefine.C2S_CRAZY.WF_C2S_ENTRY_SCENE);
        // Set only after she has entered, so that whatever was noted on entering lies an hour off.
        // Measured by the clock, the next payment would come at once or not for an hour.
        _server.World.SecondsAhead = seconds;
        var (learned, paid) = (0L, 0);
        for (var second = 0; second < secondsToStay; second++)
        {
            // Kept at full health, since dying would end her stay. A payment is seen as a rise of
            // WildnessAddExp from one second to the next; a third would not be due within the 40
            // seconds.
            Body(ann).Object.Set("HP", Body(ann).MaxHP);
            Run(1);
            if (Body(ann).Object.Long("WildnessAddExp") is var now && now > learned)
                (learned, paid) = (now, paid + 1);
        }
        Assert.That(paid, Is.EqualTo(timesPaid));
    }

    [Test]
    public void WhoeverSetsTheClockAheadHasPlayedNoLonger()
    {
        var ann = Play("Ann");
        _server.World.SecondsAhead = 7200;
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_ONLINE_GIFT, (int)MessageDefine.C2SOnLineGiftMsg.C2S_ONLINE_GIFT_REQ_ONLINE_TIME);
        Run();
        // Two hours by the clock would show as 7200 in seconds or 120 in minutes; either is far
        // above the limit.
        Assert.That(Told(ann, CallbackDefine.SERVER_CUSTOMMSG_ONLINE_GIFT).Last()[2], Is.LessThan(10L));
    }

    /// <summary>With a speed that is no number she would be everywhere at once.</summary>
    [TestCase(float.NaN)]
    [TestCase(float.PositiveInfinity)]
    public void WhatIsNoNumberIsNotHeard(float number)
    {
        var client = Play("Ann");
        var ann = Find("Ann");
        var (start, aim) = (ann.Place, ann.Place + Vector2.UnitX * 3);
        client.Requester.OnRequestMove(1, start.X, start.Y, aim.X, aim.Y, 0, number, 0);
        Run(1);
        Assert.That((ann.Place, client.IsOpen), Is.EqualTo((start, true)));
        // The same way with an ordinary speed. That she walks now shows that the first request
        // failed for its number and not for its path.
        client.Requester.OnRequestMove(1, start.X, start.Y, aim.X, aim.Y, 0, 0, 0);
        Run(1);
        Assert.That(ann.Place, Is.Not.EqualTo(start));
    }

    /// <summary>Whatever a client asks for, with the same strange number in each place, as each kind of value.</summary>
    [TestCase(0)]
    [TestCase(-1)]
    [TestCase(int.MaxValue)]
    [TestCase(int.MinValue)]
    public void StrangeNumbersBreakNoRequest(int number)
    {
        const int places = 8;
        Play("Ann");
        Order("level 40");
        Order("money 1 100000");
        var ann = Find("Ann");
        var (meadow, start) = (ann.Room!, ann.Place);
        // Runs through the handlers that carry a RequestAttribute, so a new one is covered without
        // a change here. One player meets them one after another, and what a request has done to
        // her stays for the next.
        foreach (var (method, request) in Marks.Find<RequestAttribute>())
            foreach (var value in new object[] { number, (long)number, (float)number, number.ToString(), new WideStr(number.ToString()) })
            {
                var arguments = ValueList.Get();
                // The sub-number has to stand first and be right, or the request would never reach
                // the handler under test.
                if (request.Sub is { } sub)
                    arguments.AddInt32(sub);
                for (var i = 0; i < places; i++)
                    arguments.AddBoxed(value);
                try
                {
                    ann.OnRequest(request.Id, arguments);
                }
                catch (InvalidCastException)
                {
                    // it wants another kind
                }
                catch (Exception e)
                {
                    Assert.Fail($"{method.DeclaringType!.Name}.{method.Name}: {e}");
                }
                // Some requests lead elsewhere. The following ones shall start from the same room
                // and place.
                if (ann.Room != meadow)
                    ann.Enter(meadow, start);
            }
        // What a request has only set going comes to its end in the next second, and must not
        // throw there either.
        Run(1);
    }

    [Test]
    public void WhoeverGuessesAPasswordKeepsNobodyOutButHimself()
    {
        const int wrong = 51002;
        Play("Ann").Dispose();
        for (var i = 0; i < 5; i++)
            Assert.That(LogIn("Ann", "guess").Error, Is.EqualTo(wrong));
        // After five wrong passwords the answer to the sixth is held back: no error after ten
        // seconds, the error by the sixteenth. The right password gets in meanwhile, so the delay
        // lies on the guesser and not on the account.
        var guesser = LogIn("Ann", "butter");
        Run(10);
        Assert.That(guesser.Error, Is.EqualTo(0), "he waits");
        Assert.That(LogIn("Ann").Roles, Is.EqualTo(new[] { "Ann" }));
        Run(6);
        Assert.That(guesser.Error, Is.EqualTo(wrong));
    }

    [Test]
    public void WhoeverFallsSilentLeavesTheWorld()
    {
        Play("Ann");
        var bob = Play("Bob");
        // Run no longer serves him while his connection stays open, which is different from
        // Dispose. He still counts after 60 seconds and is gone after 120; Ann, who is served,
        // stays.
        _clients.Remove(bob); // it hangs
        Run(60);
        Assert.That(_server.World.Players.Count(static player => player.HasClient), Is.EqualTo(2));
        Run(60);
        Assert.That(_server.World.Players.Where(static player => player.HasClient).Select(static player => player.Name), Is.EqualTo(new[] { "Ann" }));
    }

    [Test]
    public void WhoeverAsksALotGetsTheRestOfItLater()
    {
        ClientLink? link = null;
        using var listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 0, socket => link = new ClientLink(socket));
        using var client = new TestClient(listener.Port);
        var heard = new List<uint>();
        // A turn lasts 100 ms and a message takes at least 60, so the second one uses the turn up;
        // if the first is slow, it does so alone. Hence one or two are heard.
        link!.Turn = TimeSpan.FromMilliseconds(100);
        link.Received += message =>
        {
            heard.Add(((MessageClientTracert)message).TraceType);
            Thread.Sleep(60);
        };
        for (var i = 0u; i < 6; i++)
            client.Requester.OnTracert(i);
        link.Process();
        Assert.That(heard, Has.Count.InRange(1, 2));
        // Even at one message a turn, 1 + 5 turns are enough for the six. They must come in the
        // order they were sent, none lost.
        for (var i = 0; i < 5; i++)
            link.Process();
        Assert.That(heard, Is.EqualTo(new uint[] { 0, 1, 2, 3, 4, 5 }));
    }

    [Test]
    public void PlayersHearOnceThatNothingCanBeStored()
    {
        const int notice = 91;
        var folder = Directory.CreateTempSubdirectory("vela-full-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "world.db")); // stands where the file should be
        StopServer();
        _store = new(folder);
        StartServer();
        var ann = Play("Ann");
        // Three attempts fail, yet the notice and the error may come only once.
        for (var i = 0; i < 3; i++)
        {
            _server.Save();
            _store.Flush();
        }
        Run();
        Assert.That(ann.TakeCustoms().Count(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, notice]), Is.EqualTo(1));
        Assert.That(_errors, Has.Count.EqualTo(1).And.All.Contains("can be stored"));
        _errors.Clear();
        // The server has to let go of the folder before it can be deleted.
        StopServer();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Changes a stored text, as a damaged file or an older game may have it.</summary>
    void Damage(string kind, string from, string to)
    {
        // Only to be called while the server is stopped, or a later save could write over the
        // damage. The list is copied first because Put changes what is being read. A text the
        // pattern doesn't touch isn't written. With a lookbehind the key stays: "Members":[{…}]
        // becomes "Members":[null,{},5,{…}].
        foreach (var (id, value) in _store.ReadAll(kind).ToArray())
            if (Encoding.UTF8.GetString(value) is var text && Regex.Replace(text, from, to) is var damaged && damaged != text)
                _store.Put(kind, id, Encoding.UTF8.GetBytes(damaged));
    }

    [TestCase("Guild", """(?<="Members":\[)""", "null,{},5,")]
    [TestCase("Guild", """(?<="Buildings":){.*?}""", "null")]
    [TestCase("Guild", """(?<="Buildings":{).*?}""", "\"99\":1,\"x\":2}")]
    [TestCase("Guild", """(?<="Titles":)\[.*?]""", "[\"Chief\"]")]
    [TestCase("Guild", """^.*$""", "half of it")]
    [TestCase("Bounty", """^.*$""", "[{}]")]
    [TestCase("Bounty", """(?<="Issuer":){.*?}""", "{\"Uid\":null}")]
    [TestCase("Bounty", """(?<="Hunters":\[)""", "null,{\"Power\":1}")]
    [TestCase("Things", """(?<="Mails":\[)""", "null,{\"Sent\":\"noon\"},")]
    [TestCase("Things", """(?<="MailBox":){""", "7,\"x\":{")]
    [TestCase("Things", """(?<="items":{)(?=")""", "\"x\":{},\"-1\":{},\"99999\":{},")]
    [TestCase("Things", """(?<="capital_rec":\[)""", "5,[null,null],")]
    [TestCase("Roles", """(?<="VT_INT32":{)""", "\"HP\":1,\"Wing\":\"two\",")]
    public void WhatMakesNoSenseIsLeftOutAndLocksNobodyOut(string kind, string from, string to)
    {
        var (ann, _, _) = PlayEnemies();
        // A guild, a letter and a bounty have to be in the store, so that the patterns above find
        // something to spoil. If one found nothing, no error would be reported and the checks at
        // the end would fail.
        _server.World.Console.Run("guild Slow Lanterns", Find("Ann"));
        _server.World.Console.Run("mail 16003", Find("Ann"));
        AskBoard(ann, OFFER_REWARD_CS_ISSUE_REWARD, Id(Find("Cay")), 60);
        StopServer();
        Damage(kind, from, to);
        StartServer();
        foreach (var name in (string[])["Ann", "Bob"])
        {
            Assert.That(Play(name).Me.Text("Name"), Is.EqualTo(name));
            Assert.That((Find(name).Level, Find(name).Bag.Items.Any()), Is.EqualTo((10, true)));
            // Only reads the letters; damaged ones must not throw here.
            _ = Find(name).Mails.Count;
        }
        AskBoard(_clients[0], OFFER_REWARD_CS_REQUEST_LIST);
        Find("Ann").Post("Tib", "16003", "16003,Ann");
        Assert.That(Find("Ann").Mails[0].Title, Is.EqualTo("16003"), "letters come as ever");
        Assert.That(_errors, Is.Not.Empty.And.All.Contains("left out"));
        Assert.That(_store.ReadAll("LeftOut"), Is.Not.Empty, "somebody may mend it");
        _errors.Clear();
    }

    /// <summary>
    /// Here the whole record is of no use, not just an entry in it, so there is nothing to play on
    /// with.
    /// </summary>
    [TestCase("Things", "^.*$", "null")]
    [TestCase("Things", "\"containers\"", "\"content\"")]
    public void ARoleWithoutItsThingsIsSaidToBeMissingAndStaysAsItIs(string kind, string from, string to)
    {
        const int noSuchRole = 21123;
        Play("Ann");
        StopServer();
        Damage(kind, from, to);
        // Taken after the damage: these very bytes must still be there at the end. Single holds
        // because only Ann has played.
        var before = _store.ReadAll(kind).Single().Value;
        StartServer();
        var ann = LogIn("Ann");
        ann.Requester.OnChooseRole("Ann");
        Run();
        Assert.That((ann.Roles.Single(), ann.Error), Is.EqualTo(("Ann", noSuchRole)));
        // A letter would be a reason to store her things anew. That must not happen, or an empty
        // record would replace what might still be mended.
        _server.World.Person("Ann")!.Post("Tib", "16003", "16003,Ann");
        StopServer();
        Assert.That(_store.ReadAll(kind).Single().Value, Is.EqualTo(before));
        StartServer();
        _errors.Clear();
    }
}
