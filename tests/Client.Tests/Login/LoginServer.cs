using System.Collections.Concurrent;
using System.Net;
using Vela.Client.Core.Net;
using Vela.Server.Protocol;

namespace Vela.Client.Tests.Login;

/// <summary>
/// The game server: lets accounts in, makes and lists their roles, and leads them into the world. All of it happens in
/// <see cref="Step"/>, on the thread that calls it.
/// </summary>
sealed class LoginServer : IDisposable
{
    readonly SocketListener _listener;
    readonly ConcurrentQueue<ClientLink> _arriving = [];
    readonly List<LoginSession> _sessions = [], _waiting = [];

    public LoginServer(IPAddress address, int port, Accounts accounts)
    {
        Accounts = accounts;
        _listener = SocketNetwork.Current.Listen(address, port, socket => _arriving.Enqueue(new ClientLink(socket)));
    }

    public int Port => _listener.Port;
    public Accounts Accounts { get; }
    /// <summary>What clients know of the world's objects.</summary>
    public ServerSchema Schema { get; } = new();
    public IReadOnlyList<LoginSession> Sessions => _sessions;

    /// <summary>So many accounts may be in at once. Others wait, but no more than <see cref="MostWaiting"/>.</summary>
    public int MostPlayers { get; set; } = 1000;
    public int MostWaiting { get; set; } = 100;

    /// <summary>The session's role enters the world, also when it comes back after a lost connection.</summary>
    public event Action<LoginSession>? RoleEnters;
    /// <summary>The session's role leaves: its player is gone, or chooses another.</summary>
    public event Action<LoginSession>? RoleLeaves;

    /// <summary>Handles what clients have sent since the last call.</summary>
    public void Step()
    {
        while (_arriving.TryDequeue(out var link))
            _sessions.Add(new LoginSession(this, link));
        for (var i = 0; i < _sessions.Count; i++)
            _sessions[i].Process();
        _sessions.RemoveAll(static session => session.IsOver);
        LetIn();
    }

    public void Dispose()
    {
        _listener.Dispose();
        foreach (var session in _sessions)
            session.Link.Close();
    }

    internal void Enter(LoginSession session) => RoleEnters?.Invoke(session);
    internal void Leave(LoginSession session) => RoleLeaves?.Invoke(session);

    /// <summary>An account plays once: whoever had it is sent away.</summary>
    internal void SendOthersAway(LoginSession session)
    {
        foreach (var other in _sessions)
            if (other != session && other.Account == session.Account)
                other.Refuse(LoginError.LoggedInElsewhere);
    }

    /// <summary>False when even the queue is full.</summary>
    internal bool Queue(LoginSession session)
    {
        if (_sessions.Count(static s => s.IsIn) >= MostPlayers && _waiting.Count >= MostWaiting)
            return false;
        _waiting.Add(session);
        LetIn();
        return true;
    }

    void LetIn()
    {
        if (_waiting.Count == 0)
            return;
        _waiting.RemoveAll(static session => session.IsOver);
        while (_waiting.Count > 0 && _sessions.Count(static s => s.IsIn) < MostPlayers)
        {
            var next = _waiting[0];
            _waiting.RemoveAt(0);
            next.LetIn();
        }
        for (var i = 0; i < _waiting.Count; i++)
            _waiting[i].TellPlace(i + 1);
    }
}
