/*
 * Connects two GameNetwork ends through the current SocketNetwork and checks what each hears, once
 * over TCP and once in memory. Listen installs the network and a listener whose callback makes the
 * server's End; Connect then waits until both ends have heard of the connection. Messages and
 * events are handed on by Process, which WaitFor calls for both ends on the test's thread, so a
 * test that doesn't wait sees nothing arrive. Heard collects the events and Messages what was
 * received.
 */
using System.Diagnostics;
using System.Net;
using Vela.Client.Core.Net;

namespace Vela.Client.Tests;

/// <summary>A client and a server connection, each with its messages, over real sockets and in memory.</summary>
[TestFixture(typeof(TcpNetwork))]
[TestFixture(typeof(MemoryNetwork))]
public class GameNetworkTests<T> where T : SocketNetwork, new()
{
    /// <summary>
    /// SocketNetwork.Current is shared by the whole process, so the teardown puts this one back.
    /// </summary>
    SocketNetwork _before = null!;
    SocketListener _listener = null!;
    End _client = null!;
    End? _server;

    [SetUp]
    public void Listen()
    {
        _before = SocketNetwork.Current;
        SocketNetwork.Current = new T();
        // Port 0 leaves the choice to the network; tests read the number from _listener.Port.
        _listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 0, socket => _server = new End(socket));
        _client = new End(null);
        _server = null;
    }

    [TearDown]
    public void Close()
    {
        _client.Net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
        _server?.Net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
        _listener.Dispose();
        SocketNetwork.Current = _before;
    }

    [Test]
    public void MessagesArriveWholeAndInOrder()
    {
        Connect();
        Assert.That(_client.Net.Connect("127.0.0.1", _listener.Port, 0), Is.False, "connected already");
        var random = new Random(1);
        var sent = new List<string>();
        for (var i = 0; i < 2000; i++)
        {
            // One message in a hundred may have up to 99,999 bytes, the others up to 199, so that
            // long ones spread over many reads between short ones.
            var message = new byte[random.Next(1, i % 100 == 0 ? 100_000 : 200)];
            random.NextBytes(message);
            // A random first byte could be an id that the processer unpacks or renames; 25 is
            // handed on as it is.
            message[0] = 25;
            Assert.That(_client.Net.Send(message));
            Assert.That(_server!.Net.Send(message));
            sent.Add($"25:{Convert.ToHexString(message.AsSpan(1))}");
        }
        WaitFor(() => _server!.Messages.Received.Count == sent.Count && _client.Messages.Received.Count == sent.Count);
        Assert.That(_server!.Messages.Received.SequenceEqual(sent) && _client.Messages.Received.SequenceEqual(sent));
    }

    [TestCase(EmSocketReason.EM_SOCKET_CLOSE_SELF)]
    [TestCase(EmSocketReason.EM_SOCKET_CLOSE_HB_TIMEOUT)]
    public void EachSideLearnsWhyTheConnectionEnded(EmSocketReason reason)
    {
        Connect();
        _client.Net.Close(reason, bForceClear: false);
        Assert.That(_client.Net.IsConnected(), Is.False, "at once");
        // The connection counts as ended right after Close, but the event is heard through
        // Process. The peer isn't told the reason, just that the other side closed.
        WaitFor(() => _client.Heard.Count == 2 && _server!.Heard.Count == 2);
        Assert.That(_client.Heard, Is.EqualTo(new[] { "connected", $"closed {reason} 0" }));
        Assert.That(_server!.Heard, Is.EqualTo(new[] { "connected", "closed EM_SOCKET_CLOSE_PEER 0" }));

        Assert.That(_client.Net.Send([25]), Is.False);
        Assert.That(_client.Heard[^1], Is.EqualTo("log socket closed or disconnected."));
    }

    [Test]
    public void AConnectionCanBeMadeAgainAndStartsAfresh()
    {
        Connect();
        var first = _server!;
        // Goes past GameNetwork, so no end marks are added and the client keeps three bytes of an
        // open frame. If they survived the reconnect, the next message would read 25:01021903
        // instead of 25:03.
        first.Socket!.Send([25, 1, 2]); // never finished
        first.Net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);
        WaitFor(() => _client.Heard.Count == 2);
        _client.Heard.Clear();
        _client.Net.SetBeatType(1);

        Connect();
        Assert.That(_server, Is.Not.SameAs(first));
        Assert.That(_client.Net.GetBeatType(), Is.Zero, "no heartbeat before the new server asks for it");
        _server!.Net.Send([25, 3]);
        WaitFor(() => _client.Messages.Received.Count > 0);
        Assert.That(_client.Messages.Received, Is.EqualTo(new[] { "25:03" }));
    }

    [Test]
    public void AFrameWithoutEndClosesTheConnection()
    {
        Connect();
        // Zeros contain no mark, so the client takes all of it for one message; the loop stops
        // once the total is above the longest allowed.
        for (var sent = 0; sent <= FrameReader.LongestMessage; sent += 100_000)
            _server!.Socket!.Send(new byte[100_000]);
        WaitFor(() => _client.Heard.Count == 2);
        Assert.That(_client.Heard[1], Is.EqualTo("closed EM_SOCKET_CLOSE_ERROR 0"));
    }

    [Test]
    public void WhoeverNeverReadsIsLeftBeforeMemoryIsFull()
    {
        if (SocketNetwork.Current is MemoryNetwork)
            Assert.Ignore("hands all on at once");
        Connect();
        var (megabyte, sent) = (new byte[1 << 20], 0);
        // The client never calls Process here, so its side stops taking data and Send must refuse
        // at some point before 200 blocks.
        while (sent < 200 && _server!.Socket!.Send(megabyte))
            sent++;
        Assert.That(sent, Is.LessThan(200));
    }

    [Test]
    public void AHostThatCannotBeFoundIsReportedOnce()
    {
        if (SocketNetwork.Current is MemoryNetwork)
            Assert.Ignore("has no hosts");
        // Longer than a host name may be, so the lookup fails on any machine, with or without a
        // network.
        var noHost = new string('x', 300);
        Assert.That(_client.Net.Connect(noHost, 80, 0));
        WaitFor(() => _client.Heard.Count > 0);
        _client.Net.Connect(noHost, 80, 0);
        // Closing while the second attempt is under way must not add a report: two attempts give
        // two lines in Heard, and none of them says closed.
        _client.Net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);
        WaitFor(() => _client.Heard.Count > 1);
        Assert.That(_client.Heard, Is.EqualTo(new[] { "failed 0", "failed 0" }));
        _client.Heard.Clear();
        Connect();
    }

    [Test]
    public void NobodyListens()
    {
        // The port is free again but its number can still be read. The teardown disposes the
        // listener a second time.
        _listener.Dispose();
        Assert.That(_client.Net.Connect("127.0.0.1", _listener.Port, 0));
        WaitFor(() => _client.Heard.Count == 1);
        Assert.That(_client.Heard[0], Is.EqualTo("failed 10061")); // the number that the reconnect rules know
    }

    [Test]
    public void ReceivingAllocatesNothing()
    {
        var count = 0;
        // The callback merely raises a number, so that the test's own bookkeeping adds nothing to
        // the bytes counted.
        _client = new End(null, new TestMessages { OnReceived = () => count++ });
        Connect();
        var packer = new MessagePacker();
        var frames = new BufferData();
        // A hundred messages in a batch and a hundred in frames of their own make the 200 of a
        // round. Each contains a mark, so unescaping is measured as well.
        for (var i = 0; i < 100; i++)
            packer.AddToBatch([16, (byte)i, 0xEE, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
        FrameCodec.Write(frames, packer.TakeBatch());
        for (var i = 0; i < 100; i++)
            FrameCodec.Write(frames, [32, (byte)i, 0xEE, 1, 2, 3, 4, 5, 6, 7, 8, 9]);

        Receive(rounds: 200); // buffers reach their size
        // A buffer may still grow once; an object for each message would be 24 bytes or more.
        Assert.That(Receive(rounds: 1000) / 200_000.0, Is.LessThan(1), "bytes a message");

        // Counts what this thread allocates while it handles messages: other threads of a busy machine do not matter.
        long Receive(int rounds)
        {
            var allocated = 0L;
            for (var i = 0; i < rounds; i++)
            {
                var expected = count + 200;
                _server!.Socket!.Send(frames.Content);
                // One Process may find just a part of the data, so it is called until the whole
                // round has been counted. Sending stays outside the measurement.
                while (count < expected)
                {
                    var before = GC.GetAllocatedBytesForCurrentThread();
                    _client.Net.Process();
                    allocated += GC.GetAllocatedBytesForCurrentThread() - before;
                }
            }
            return allocated;
        }
    }

    void Connect()
    {
        // Forgets the server's end of an earlier connection, which would otherwise satisfy the
        // wait below.
        _server = null;
        Assert.That(_client.Net.Connect("127.0.0.1", _listener.Port, 0));
        // Matches lists with exactly one entry, so a test that connects again has to clear
        // _client.Heard first.
        WaitFor(() => _client.Heard is ["connected"] && _server?.Heard is ["connected"]);
    }

    void WaitFor(Func<bool> reached)
    {
        var watch = Stopwatch.StartNew();
        while (!reached())
        {
            // Ends a wait that would go on for ever; it is not a measure of speed.
            Assert.That(watch.Elapsed.TotalSeconds, Is.LessThan(120), "it never came");
            _client.Net.Process();
            _server?.Net.Process();
        }
    }

    sealed class End : IClientNetCallee
    {
        /// <summary>
        /// The server's end gets the socket that the listener accepted. The client's passes null
        /// and leaves it to GameNetwork to come by one in Connect.
        /// </summary>
        public End(IGameSocket? socket, TestMessages? messages = null)
        {
            Socket = socket;
            Messages = messages ?? new TestMessages();
            Net = new GameNetwork(128, 1024, socket);
            Net.SetCallee(this);
            Net.SetProcesser(Messages.NewProcesser());
        }

        public IGameSocket? Socket { get; }
        public GameNetwork Net { get; }
        public TestMessages Messages { get; }
        public List<string> Heard { get; } = [];

        public void OnNetConnected(IClientNetwork net) => Heard.Add("connected");
        public void OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg) => Heard.Add($"failed {nErrCode}");
        public void OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode) => Heard.Add($"closed {reason} {nErrCode}");
        public void OnNetLog(IClientNetwork net, string msg) => Heard.Add($"log {msg}");
    }
}
