/*
 * Drives a client and a server with random messages, many of them damaged, and checks how they
 * bear it. Each Round logs in, feeds 300 messages to either side and ends with raw noise; the
 * Login of the next one proves that the client has recovered. Messages come from a random world or
 * are made by hand, pass through Damage and reach their reader through Feed, which checks time and
 * log lines. The reader's exceptions aren't caught, so they reach whoever called Round. Dispose
 * has to be called, as the log and the client's core are shared by the process.
 */
using System.Diagnostics;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Engine;
using Vela.Server.Protocol;

namespace Vela.Bench;

/// <summary>
/// Feeds a client and a server damaged messages, alike for the same seed. Whatever comes, neither may throw or hang,
/// each message costs at most one line in the log, and after a new login the client's world is right again.
/// </summary>
sealed class ProtocolFuzz : IDisposable
{
    const int MessagesPerRound = 300;

    readonly int _seed;
    readonly Random _random;
    static readonly GameCore Core = new(); // it listens as long as the process runs
    readonly NetDataProcesser _client;
    readonly MemoryNetwork _network = new();
    readonly SocketListener _listener;
    readonly RandomWorld _world;
    readonly MessageWriter _writer = new();
    readonly MessagePacker[] _packers = [new(level: 1), new(level: 3)];
    readonly BufferData _stream = new();
    /// <summary>
    /// Messages that the world has said and the client hasn't been fed yet, oldest first. The
    /// world's callback fills it while Change runs.
    /// </summary>
    readonly List<byte[]> _said = [];
    readonly List<string> _log = [];
    /// <summary>
    /// Set by the listener's callback when a socket connects; FeedServer replaces it once it is
    /// closed.
    /// </summary>
    ClientLink? _server;

    public ProtocolFuzz(int seed)
    {
        _seed = seed;
        _random = new Random(seed);
        _client = new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = Core };
        _listener = _network.Listen(System.Net.IPAddress.Loopback, 0, socket => _server = new ClientLink(socket));
        _world = new RandomWorld(seed, message => _said.Add(_writer.Write(message).ToArray()));
        Log.Received += Note;
    }

    public int Messages { get; private set; }
    /// <summary>Messages that were refused with a line.</summary>
    public int Refused { get; private set; }

    public void Dispose()
    {
        Log.Received -= Note;
        _listener.Dispose();
        Core.ResetGame();
    }

    void Note(string text, string stackTrace, LogMessageKind kind) => _log.Add(text);

    public void Round()
    {
        Login();
        // Half of the rounds use the simple protocol. Login turns it off again, as its own
        // messages are written for the other one.
        _client.SetSimpleProtocol(_random.Next(2) == 0);
        for (var i = 0; i < MessagesPerRound; i++)
        {
            FeedClient(Damage(NextServerMessage()));
            FeedServer(Damage(NextClientMessage()));
        }
        // These bytes have no frame around them, unlike those from Feed, so they may end amid a
        // message. That is why they come last, just before the cleaning up.
        _client.OnReciveData(Garbage(_random.Next(2000)));
        _client.CleanUp();
    }

    void Login()
    {
        _client.SetSimpleProtocol(false);
        _stream.Clear();
        ServerMessage[] all = [.. _world.Schema.Messages, new MessageServerLoginSucceed(), .. _world.Enter()];
        foreach (var message in all)
            FrameCodec.Write(_stream, _writer.Write(message));
        _log.Clear();
        _client.OnReciveData(_stream.Content);
        // Undamaged messages must leave no line in the log and give the very world that the
        // generator holds, whatever the round before did to the client.
        if (_log.Count > 0 || RandomWorld.Describe(Core) != _world.ToString())
            throw Problem($"after a new login the world is wrong: {string.Join('\n', _log)}");
    }

    /// <summary>
    /// About three of four messages come from the world, in the order it said them, as later ones
    /// build on earlier ones. The rest are made by hand below. A change that says nothing leads to
    /// a new draw.
    /// </summary>
    byte[] NextServerMessage()
    {
        while (_random.Next(4) > 0)
        {
            if (_said.Count == 0)
                _world.Change();
            if (_said.Count == 0)
                continue;
            var said = _said[0];
            _said.RemoveAt(0);
            return said;
        }
        // Only nine ids are possible, so the same ones come up again and again.
        var id = new ObjectID((uint)_random.Next(3), (uint)_random.Next(3));
        ServerMessage message = _random.Next(10) switch
        {
            0 => new MessageServerLoginSucceed { Roles = [new RoleData { Name = "Ann" }, new RoleData { Para = "Sex,1" }] },
            1 => new MessageServerMenu { ObjId = id, Menus = [new MenuData { info = "talk" }, new MenuData { nMark = 2 }] },
            2 => new MessageServerMutilObjectRemove { Removes = { id, RandomWorld.Player } },
            3 => new MessageServerMutilMoving { MovingQueue = { new() { ObjID = RandomWorld.Player, Dest = new OuterDest() }, new() { ObjID = id, Dest = new OuterDest() } } },
            4 => new MessageServerMutilGridMoving { GridList = { new GridInfo { ObjID = RandomWorld.Player }, new GridInfo { ObjID = id } } },
            5 => new MessageServerSetEncode(),
            6 => new MessageServerMsgTraceRT { TraceList = [new TracertInfo(1, 2), new TracertInfo(3, 4)] },
            7 => _world.Schema.Messages[_random.Next(2)],
            8 => new MessageServerSpeech { Speecher = id, Content = "hello" },
            _ => new MessageServerCustom { Cmd = _random.Next(2000) }.With(1, 2L, "text", id, 3f),
        };
        return _writer.Write(message).ToArray();
    }

    byte[] NextClientMessage()
    {
        ClientMessage message = _random.Next(8) switch
        {
            0 => new MessageClientLogin { Account = "ann", RoleName = "Ann" },
            1 => new MessageClientCreateRole { RoleName = "Ann", IsRobot = _random.Next(2) == 0 },
            2 => new MessageClientRequestMove { Speed = 1 },
            3 => new MessageClientRetEncode(),
            4 => new MessageClientSpeech { Content = "hello" },
            5 => new MessageClientSelectTarget(),
            6 => new MessageClientGetWorldInfo { Content = "?" },
            _ => new MessageClientCustom { Cmd = 1 }.With(1, true, "text", 3d),
        };
        return _writer.Write(message).ToArray();
    }

    /// <summary>Changes bytes, cuts or lengthens the message, or makes some number in it lie.</summary>
    byte[] Damage(byte[] message)
    {
        // Zero, one or two changes, so a third of the messages pass unharmed.
        for (var i = _random.Next(3); i > 0 && message.Length > 1; i--)
        {
            // Starts at 1: the first byte, which tells the kind of message, stays as it is, and a
            // cut leaves at least that byte. Feed relies on it when it reads message[0].
            var place = _random.Next(1, message.Length);
            switch (_random.Next(5))
            {
                case 0: message = message[..place]; break;
                case 1: message = [.. message, .. Garbage(_random.Next(20))]; break;
                // If the number doesn't fit behind place, the default case changes one byte
                // instead: in 10 bytes with place 9, neither 2 nor 4 bytes fit.
                case 2 when place + 2 <= message.Length: BitConverter.TryWriteBytes(message.AsSpan(place), (short)_random.Next(short.MinValue, short.MaxValue)); break;
                // Either a number that is mostly huge, or one from 0 down to -8, as a length or
                // count might wrongly claim.
                case 3 when place + 4 <= message.Length: BitConverter.TryWriteBytes(message.AsSpan(place), _random.Next(2) == 0 ? _random.Next() : -_random.Next(9)); break;
                default: message[place] = (byte)_random.Next(256); break;
            }
        }
        return message;
    }

    byte[] Garbage(int length)
    {
        var bytes = new byte[length];
        _random.NextBytes(bytes);
        return bytes;
    }

    /// <summary>
    /// A quarter go packed alone, a quarter as a batch of one, and the rest plain, as does a
    /// message that the batch won't take. Packed ones may be damaged a second time, so both the
    /// packing and what is in it can be wrong.
    /// </summary>
    void FeedClient(byte[] message)
    {
        var packer = _packers[_random.Next(2)];
        var sent = _random.Next(4) switch
        {
            0 => Damage(packer.Pack(message).ToArray()),
            1 when packer.AddToBatch(message) => Damage(packer.TakeBatch().ToArray()),
            _ => message,
        };
        Feed(sent, stream => _client.OnReciveData(stream));
    }

    void FeedServer(byte[] message)
    {
        // Connecting must have run the listener's callback by the time it returns, because the new
        // link is used at once.
        if (_server is not { IsOpen: true })
            _network.NewSocket().Connect("", _listener.Port);
        Feed(message, stream =>
        {
            ((INetDataProcesser)_server!).OnReciveData(stream);
            // The next message thus begins on a new link and doesn't depend on what this one did
            // to the old.
            _server!.Close();
        });
    }

    /// <summary>
    /// The seed is in the text because the same seed gives the same messages, so the failure can be
    /// repeated.
    /// </summary>
    InvalidOperationException Problem(string what) => new($"seed {_seed}: {what}");

    void Feed(byte[] message, Action<ReadOnlySpan<byte>> reader)
    {
        Messages++;
        _stream.Clear();
        FrameCodec.Write(_stream, message);
        // Only lines that this one message causes may count.
        _log.Clear();
        var watch = Stopwatch.StartNew();
        reader(_stream.Content);
        if (watch.Elapsed.TotalSeconds > 5)
            throw Problem($"{watch.Elapsed.TotalSeconds} s for {Convert.ToHexString(message)}");
        // Adds lines, not messages: a batch with three bad messages in it can add 3.
        Refused += _log.Count;
        var isBatch = message[0] == (int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS; // damaged, it may hold several bad messages
        if (_log.Count > 1 && !isBatch)
            throw Problem($"{_log.Count} lines for {Convert.ToHexString(message)}:\n{string.Join('\n', _log)}");
    }
}

static class Arguments
{
    /// <summary>
    /// Returns the message that it was given, so arguments can be added within an expression. Each
    /// one keeps its own type: 1 goes in as an int, 2L as a long.
    /// </summary>
    public static MessageServerCustom With(this MessageServerCustom message, params object[] arguments)
    {
        foreach (var argument in arguments)
            message.Args.AddBoxed(argument);
        return message;
    }

    public static MessageClientCustom With(this MessageClientCustom message, params object[] arguments)
    {
        foreach (var argument in arguments)
            message.Args.AddBoxed(argument);
        return message;
    }
}
