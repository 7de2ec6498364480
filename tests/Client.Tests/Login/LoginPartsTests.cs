using System.Net;
using System.Text;
using Vela.Client.Core.Net;

namespace Vela.Client.Tests.Login;

public class LoginPartsTests
{
    readonly List<string> _seen = [];

    [SetUp] public void Forget() => _seen.Clear();

    string Seen
    {
        get
        {
            var seen = string.Join(" ", _seen);
            _seen.Clear();
            return seen;
        }
    }

    sealed class Stage(string name, List<string> seen) : LogicStage
    {
        public override void Enter() => seen.Add(name + ".enter");
        public override void Exit() => seen.Add(name + ".exit");
        public override void Update(int nTick) => seen.Add(name);
    }

    [Test]
    public void ASequenceRunsTheStageThatCameLast()
    {
        var (a, b) = (new Stage("a", _seen), new Stage("b", _seen));
        var sequence = new SequenceStage();
        sequence.ReplaceStage(a);
        sequence.ReplaceStage(b);
        Assert.That(Seen, Is.Empty);
        sequence.Update(1);
        sequence.Update(1);
        Assert.That(Seen, Is.EqualTo("b.enter b b"));
        sequence.ReplaceStage(b);
        sequence.Update(1);
        Assert.That(Seen, Is.EqualTo("b.exit b.enter b"));
        sequence.ReplaceStage(null);
        sequence.Update(1);
        Assert.That(Seen, Is.EqualTo("b.exit"));
    }

    [Test]
    public void ParallelStagesComeAndGoWithTheNextFrame()
    {
        var (a, b) = (new Stage("a", _seen), new Stage("b", _seen));
        var parallel = new ParallelStage();
        Assert.That((parallel.AddStage(a), parallel.AddStage(a), parallel.AddStage(b)), Is.EqualTo((true, false, true)));
        parallel.RemoveStage(b);
        parallel.Update(1);
        Assert.That(Seen, Is.EqualTo("a.enter a"));
        parallel.AddStage(b);
        parallel.RemoveStage(a);
        Assert.That(Seen, Is.Empty);
        parallel.Update(1);
        Assert.That(Seen, Is.EqualTo("a.exit b.enter b"));
    }

    sealed class Counter(List<string> seen) : ICounter
    {
        public void OnBegin() => seen.Add("begin");
        public void OnTick(long nInterval) => seen.Add(nInterval.ToString());
        public void OnEnd() => seen.Add("end");
    }

    [TestCase(1000, 400, 5, "begin 1000 1000", Description = "what is left over counts")]
    [TestCase(100, 350, 2, "begin 100 100", Description = "once a frame at most")]
    public void ACounterTicksAtItsInterval(long interval, long frame, int frames, string seen)
    {
        var timers = new TimerCounter();
        timers.AddCounter(new Counter(_seen), interval, bImmed: false);
        timers.Tick(frame);
        Assert.That(Seen, Is.Empty, "not started");
        timers.Start();
        for (var i = 0; i < frames; i++)
            timers.Tick(frame);
        Assert.That(Seen, Is.EqualTo(seen));
    }

    [Test]
    public void ARemovedCounterNeverBeginsAgain()
    {
        var timers = new TimerCounter();
        timers.Start();
        var counter = new Counter(_seen);
        timers.AddCounter(counter, 1, bImmed: false);
        timers.RemoveCounter(counter);
        timers.Tick(10);
        Assert.That(Seen, Is.EqualTo("end"));
        timers.AddCounter(counter, 1, bImmed: true);
        timers.RemoveCounter(counter);
        Assert.That(timers.AddCounter(counter, 1, bImmed: true), Is.False, "it goes with the next tick");
        timers.Tick(10);
        Assert.That(timers.AddCounter(counter, 1, bImmed: true));
    }

    [TestCase("svrlist #one #10.0.0.1 7000 3", "EM_RESULT_SUCCESS one 10.0.0.1:7000 3")]
    [TestCase("svrlist # #10.0.0.1 7000 3", "EM_RESULT_DATA_ERROR  10.0.0.1:7000 3")]
    [TestCase("svrlist #one 10.0.0.1 7000 3", "EM_RESULT_DATA_ERROR  :0 0", Description = "an address that is no number")]
    [TestCase("svrlist #one 10 7000 3", "EM_RESULT_DATA_ERROR  :0 0", Description = "an address that reads as a number")]
    [TestCase("version_error", "EM_RESULT_VERSION_ERROR  :0 0")]
    [TestCase("", "EM_RESULT_DATA_ERROR  :0 0")]
    [TestCase("hello", "", Description = "whoever asked waits until its time is over")]
    public void AListServerAnswersInOneLine(string answer, string told)
    {
        var before = SocketNetwork.Current;
        SocketNetwork.Current = new MemoryNetwork();
        using var listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 7001, socket => socket.Callee = new Speaker(Encoding.ASCII.GetBytes(answer + "\r\n")));
        var list = new ListServer
        {
            Complected = (id, result, ip, port, name, member, memberPort, load) => _seen.Add($"{result} {name} {member}:{memberPort} {load}"),
        };
        Assert.That(list.Request(1, "list", 7001, "svrlist 4", 3));
        list.Request(1, "list", 7001, "svrlist 4", 3); // takes the place of the first
        EventAsyncHelper.OnUpdate();
        Assert.That(Seen, Is.EqualTo(told));
        SocketNetwork.Current = before;
    }

    sealed class Speaker(byte[] answer) : IScocketCallee
    {
        public void OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data) => sock.Send(answer);
        public void OnSocketConnected(IGameSocket sock) { }
        public void OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) { }
        public void OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) { }
    }

    [TestCase("TipRepeatName", "Taken")]
    [TestCase("TipErrorCode_20103", "Oops (20103)")]
    [TestCase("TipErrorCode_7", "Seven")]
    [TestCase("Unknown", "Oops")]
    public void BoxesExplainErrors(string key, string text)
    {
        TestTables.Load<LocalStringData>("""
            [["ID","Name"],["CommonLocalTipErrorCode","Oops"],["CommonLocalTipErrorCode_7","Seven"],["CommonLocalTipRepeatName","Taken"]]
            """);
        Assert.That(GameTipWindow.GetText(key), Is.EqualTo(text));
        TemplateManager.UnInit();
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AStateServerTellsHowBusyTheOthersAre(bool isPacked)
    {
        var lines = "1/One/10.0.0.1/7000/1/1/2/0/5\0\02/Two/10.0.0.2/7000/0/0/2\0nonsense\0";
        var payload = new byte[20].Concat(Encoding.UTF8.GetBytes(lines)).ToArray();
        if (isPacked)
        {
            var packed = new byte[payload.Length + QuickLz.MostHeader];
            payload = packed[..QuickLz.Pack(payload, packed, level: 1)];
        }
        byte[] answer = [.. BitConverter.GetBytes(payload.Length + 8), .. BitConverter.GetBytes(isPacked ? 1 : 0), .. payload];
        var before = SocketNetwork.Current;
        SocketNetwork.Current = new MemoryNetwork();
        using var listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 7001, socket => socket.Callee = new Speaker(answer));

        var servers = new ServerStateManager { stateServer = "list:7001:9", onServerListOK = ok => _seen.Add(ok.ToString()) };
        servers.RequestServerState();
        EventAsyncHelper.OnUpdate();
        _seen.AddRange(servers.serverList.Values.Select(static s => $"{s.ID}:{s.State}:{s.Recommend}:{s.Index}:{s.No}"));
        Assert.That(Seen, Is.EqualTo("True 1:2:1:5:0 2:-1:0:0:0"));
        SocketNetwork.Current = before;
    }
}
