using System.Collections.Concurrent;
using System.Net;
using Vela.Client;
using Vela.Client.Core.Net;
using Vela.Server.Protocol;

namespace Vela.Server;

public sealed class ServerSettings
{
    /// <summary>Of the list server, which sends clients on to the game server. 0 takes any free port.</summary>
    public int ListPort { get; init; } = 7081;
    /// <summary>Where accounts and roles are kept; without a folder they last as long as the server.</summary>
    public string? Folder { get; init; }
    /// <summary>Further players wait until somebody leaves.</summary>
    public int MostPlayers { get; init; } = 500;
    /// <summary>How many players without anyone behind them are in each scene.</summary>
    public int ScriptedPlayers { get; init; }
    /// <summary>Equal seeds make equal games.</summary>
    public int Seed { get; init; } = 1;
}

/// <summary>
/// The sample game's server: list server and game server, for this machine only. All happens in <see cref="Step"/>,
/// on the thread that runs the client too, whose classes it shares.
/// </summary>
public sealed class GameServer : IDisposable
{
    const double SecondsBetweenSaves = 60;

    readonly ConcurrentQueue<Session> _arrived = new();
    readonly List<Session> _sessions = [];
    readonly ListServer _list;
    readonly SocketListener _game;
    readonly ServerSettings _settings;
    double _nextSave = SecondsBetweenSaves;

    /// <summary>Throws a <see cref="System.Net.Sockets.SocketException"/> when the port is taken, as by another game on this machine.</summary>
    public GameServer(ServerSettings settings)
    {
        _settings = settings;
        Accounts = new AccountStore(settings.Folder);
        World = new World(settings);
        _game = SocketNetwork.Current.Listen(IPAddress.Loopback, 0, socket => _arrived.Enqueue(new Session(this, new ClientLink(socket))));
        try
        {
            _list = new ListServer(settings.ListPort, _game.Port);
        }
        catch
        {
            _game.Dispose();
            throw;
        }
    }

    public int ListPort => _list.Port;
    public World World { get; }
    public AccountStore Accounts { get; }

    /// <summary>Hears what clients have said and lets the world's time pass up to now: once in each frame.</summary>
    public void Step()
    {
        while (_arrived.TryDequeue(out var session))
            _sessions.Add(session);
        for (var i = 0; i < _sessions.Count; i++)
            _sessions[i].Process();
        if (_sessions.RemoveAll(static session => !session.IsOpen) > 0)
            Admit();
        World.Advance();
        if (World.Time < _nextSave)
            return;
        _nextSave = World.Time + SecondsBetweenSaves;
        foreach (var session in _sessions)
            session.Save();
    }

    /// <summary>Lets in whoever finds room now, in the order of their coming, and tells the others where they stand.</summary>
    internal void Admit()
    {
        var room = _settings.MostPlayers - _sessions.Count(static session => session is { Account: not null, IsWaiting: false });
        var position = 0;
        foreach (var session in _sessions.Where(static session => session.IsWaiting).ToArray())
        {
            if (room-- > 0)
                session.Admit();
            else
                session.TellPosition(++position);
        }
    }

    public void Dispose()
    {
        foreach (var session in _sessions.ToArray())
            session.Close();
        _game.Dispose();
        _list.Dispose();
    }
}
