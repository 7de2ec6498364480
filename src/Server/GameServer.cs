using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Vela.Client.Core.Net;

namespace Vela.Server;

/// <summary>How other servers may speak; clients stand all of it.</summary>
[Flags]
public enum ServerWays
{
    /// <summary>All comes once, and in the order in which it happened.</summary>
    Usual,
    /// <summary>What features say comes a moment after what has changed in the world.</summary>
    Late = 1,
    /// <summary>It comes a moment before.</summary>
    Early = 2,
    /// <summary>Each change of a property is told twice.</summary>
    Twice = 4,
    /// <summary>Each second all tables are emptied, and filled again some frames later. One in which a cell has changed is written anew at once.</summary>
    Anew = 8,
}

public sealed class ServerSettings
{
    /// <summary>Of the list server, which sends clients on to the game server. 0 takes any free port.</summary>
    public int ListPort { get; init; } = 7081;
    /// <summary>Of the game server, or any free one where it is taken. A server that follows on this machine is found at the same one by whoever was playing.</summary>
    public int GamePort { get; init; }
    /// <summary>Of the web service that lets accounts in; 0 for none, <see cref="GameServer.AnyPort"/> for any free one.</summary>
    public int AccountPort { get; init; }
    /// <summary>Whoever sends to the web service has so long to come to an end.</summary>
    public TimeSpan LongestRequest { get; init; } = TimeSpan.FromSeconds(10);
    /// <summary>Of the servers that clients list, the id of the one that is closed: its accounts aren't let in.</summary>
    public string ClosedServer { get; init; } = "";
    /// <summary>Where the world is kept; without a folder it lasts as long as the server.</summary>
    public string? Folder { get; init; }
    /// <summary>In place of a folder's, for servers that follow each other.</summary>
    public Store? Store { get; init; }
    /// <summary>Holds the packages that clients may download; see <see cref="Server.Downloads"/>.</summary>
    public string? Packages { get; init; }
    /// <summary>So many accounts may be in at once, and so many more wait.</summary>
    public int MostPlayers { get; set; } = 1000;
    public int MostWaiting { get; set; } = 100;
    /// <summary>How many players without anyone behind them are in each scene.</summary>
    public int ScriptedPlayers { get; init; }
    /// <summary>Films and guides show the game to new roles.</summary>
    public bool WelcomesNewcomers { get; set; }
    /// <summary>In place of the sample game this hears what players ask, and tells them what it likes: scenes stand still, and features say nothing.</summary>
    public Action<Player, int, ValueList>? Answer { get; init; }
    public ServerWays Ways { get; init; }
    /// <summary>Equal seeds make equal games.</summary>
    public int Seed { get; init; } = 1;
}

/// <summary>
/// The sample game's server, for this machine only: it lets accounts in, makes and lists their roles, and leads them into
/// the world. All of it happens in <see cref="Step"/>, on the thread that runs the client too, whose classes it shares.
/// </summary>
public sealed class GameServer : IDisposable
{
    public const int AnyPort = -1;
    const long MillisecondsBetweenSaves = 5000;
    const int CannotBeStored = 91; // a notice

    /// <summary>What most players will ask for first is made while they log in: so long after the first frame, and so much in each; more once somebody waits for it.</summary>
    const double SecondsBeforeMaking = 1, TimeToMake = .004, TimeToMakeSoon = .01;
    /// <summary>Where the client has worked so long in a frame already, the server makes something in every so many-th only: a part may take long, too.</summary>
    const double BusyFrame = .01;
    const int BusyFramesToMake = 8;

    /// <summary>Of a frame, for what clients ask. Each may take half of what is left: the others want to play, too.</summary>
    static readonly TimeSpan TimeToHear = TimeSpan.FromMilliseconds(10);

    readonly ServerSettings _settings;
    readonly SocketListener _listener;
    readonly ListServer _list;
    readonly WebService? _web;
    readonly ConcurrentQueue<ClientLink> _arriving = [];
    readonly List<Session> _sessions = [], _waiting = [];
    readonly Store _store;
    double? _makesFrom;
    bool _isReady;
    int _busyFrames;
    long _nextSave = Environment.TickCount64 + MillisecondsBetweenSaves;
    /// <summary>By uid, those who know that nothing can be stored.</summary>
    readonly HashSet<string> _warned = [];

    /// <summary>Throws a <see cref="System.Net.Sockets.SocketException"/> when a port is taken, as by another game on this machine.</summary>
    public GameServer(ServerSettings settings)
    {
        _settings = settings;
        Downloads = new(settings.Packages);
        _store = settings.Store ?? new(settings.Folder);
        if (settings.Folder is not null)
            OldFolder.TakeOver(settings.Folder, _store);
        Accounts = new(_store);
        World = new World(settings, _store) { Accounts = Accounts };
        if (!Clock.Stepped)
            World.MakeAhead(Player.FirstScene);
        World.Uploads = new(settings.Folder is null ? null : Path.Combine(settings.Folder, "uploads"));
        _listener = Listen(settings.GamePort);
        World.Address = $"127.0.0.1:{_listener.Port}";
        try
        {
            _list = new ListServer(IPAddress.Loopback, settings.ListPort, ("Meadow", "127.0.0.1", _listener.Port));
            if (settings.AccountPort != 0)
            {
                _web = OpenWebService(settings);
                World.Uploads.Host = _web.Host;
            }
        }
        catch
        {
            _list?.Dispose();
            _listener.Dispose();
            _store.Dispose();
            throw;
        }
    }

    WebService OpenWebService(ServerSettings settings)
    {
        for (var tries = 20; ; tries--)
        {
            var port = settings.AccountPort;
            if (port == AnyPort)
                using (var free = new TcpListener(IPAddress.Loopback, 0))
                {
                    free.Start();
                    port = ((IPEndPoint)free.LocalEndpoint).Port;
                }
            try
            {
                return new WebService(this, port);
            }
            catch (Exception e) when (settings.AccountPort == AnyPort && tries > 0 && e is SocketException or HttpListenerException)
            {
                // Another program was quicker.
            }
        }
    }

    SocketListener Listen(int port)
    {
        try
        {
            return SocketNetwork.Current.Listen(IPAddress.Loopback, port, socket => _arriving.Enqueue(new ClientLink(socket) { Delay = _settings.Ways.HasFlag(ServerWays.Late) ? .25 : 0, WorldDelay = _settings.Ways.HasFlag(ServerWays.Early) ? .06 : 0 }));
        }
        catch (SocketException) when (port != 0)
        {
            return Listen(0);
        }
    }

    internal ServerSettings Settings => _settings;
    /// <summary>Of the game itself, to which clients may also go at once.</summary>
    internal int Port => _listener.Port;
    public int ListPort => _list.Port;
    /// <summary>Of the web service that lets accounts in; empty without one.</summary>
    public string LoginAddress => _web is null ? "" : _web.Host + AccountService.LoginPath;
    /// <summary>The same service as clients name it, such as "http://127.0.0.1:7080".</summary>
    public string WebAddress => World.Uploads.Host;
    public Downloads Downloads { get; }
    public Accounts Accounts { get; }
    public World World { get; }

    /// <summary>Hears what clients have sent and lets the world's time pass up to now: once in each frame.</summary>
    public void Step()
    {
        while (_arriving.TryDequeue(out var link))
            _sessions.Add(new Session(this, link));
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < _sessions.Count; i++)
        {
            if (!Clock.Stepped) // else it would hang on the machine who is heard when
                _sessions[i].Turn = (TimeToHear - Stopwatch.GetElapsedTime(began)) / 2;
            _sessions[i].Process();
        }
        _sessions.RemoveAll(static session => session.IsOver);
        LetIn();
        var isMaking = World.IsMaking; // what it makes is stored in a frame of its own
        if (_makesFrom is null)
            _makesFrom = Clock.RealTime + SecondsBeforeMaking;
        else if (!_isReady)
            GetReady();
        if (_waiting.Count > 0 || Clock.RealTime >= _makesFrom && (Loop.FrameAge.TotalSeconds < BusyFrame || ++_busyFrames % BusyFramesToMake == 0))
            for (var end = Stopwatch.GetTimestamp() + (long)((_waiting.Count > 0 ? TimeToMakeSoon : TimeToMake) * Stopwatch.Frequency); World.MakeNextPart() && Stopwatch.GetTimestamp() < end;) { }
        if (_settings.Answer is null)
            World.Advance();
        Downloads.Pass(Clock.RealDelta);
        if (_store.IsLasting && !isMaking && Environment.TickCount64 >= _nextSave)
            Save();
    }

    /// <summary>The game's first picture is there: threads beside it prepare what the server will do within its frames.</summary>
    void GetReady()
    {
        _isReady = true;
        if (Clock.Stepped)
            return;
        KeptText.GetReady();
        Precompiler.Start([typeof(Player), typeof(ScriptedPlayer), typeof(Specials), typeof(Rankings)], typeof(GameServer).Assembly);
    }

    /// <summary>With the end of this moment, together with all else that belongs to it.</summary>
    internal void SaveSoon() => _nextSave = 0;

    /// <summary>All players hear once when nothing can be stored.</summary>
    internal void Save()
    {
        _nextSave = Environment.TickCount64 + MillisecondsBetweenSaves;
        World.Save();
        if (!_store.IsFailing)
            _warned.Clear();
        else
            foreach (var player in World.Players)
                if (_warned.Add(player.Uid))
                    player.Notify(CannotBeStored);
    }

    public void Dispose()
    {
        foreach (var session in _sessions)
            session.Close();
        World.End();
        World.Save();
        _store.Dispose();
        _web?.Dispose();
        Downloads.Mend(); // none waits any longer
        _list.Dispose();
        _listener.Dispose();
    }

    /// <summary>An account plays once: whoever had it is sent away.</summary>
    internal void SendOthersAway(Session session)
    {
        foreach (var other in _sessions)
            if (other != session && other.Account == session.Account)
            {
                other.Refuse(LoginError.LoggedInElsewhere);
                _waiting.Remove(other);
            }
    }

    /// <summary>False when even the queue is full.</summary>
    internal bool Queue(Session session)
    {
        if (_sessions.Count(static s => s.IsIn) >= _settings.MostPlayers && _waiting.Count >= _settings.MostWaiting)
            return false;
        _waiting.Add(session);
        LetIn();
        return true;
    }

    void LetIn()
    {
        if (_waiting.Count == 0 || World.IsMaking) // whoever came in now would need all of it in one frame
            return;
        _waiting.RemoveAll(static session => session.IsOver);
        while (_waiting.Count > 0 && _sessions.Count(static s => s.IsIn) < _settings.MostPlayers)
        {
            var next = _waiting[0];
            _waiting.RemoveAt(0);
            next.LetIn();
        }
        for (var i = 0; i < _waiting.Count; i++)
            _waiting[i].TellPlace(i + 1);
    }
}
