/*
 * Leads one client from greeting to login, role choice, world and back. What it may do next
 * follows from three pieces of state: the account, whether it still waits for room, and the player
 * in the world. The link's events drive it: each message is matched against that state, and one
 * that doesn't fit it has no effect. Roles live in the account, which is stored whenever one is
 * made, deleted or left; the player holds the live state in between.
 */
using Vela.Client;
using Vela.Client.Core;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Server;

/// <summary>One client's connection: from the greeting over the account and its roles into the world and back.</summary>
sealed class Session
{
    /// <summary>What the client is told when something can't be.</summary>
    enum Refusal
    {
        LoggedInElsewhere = 20116,
        NameTaken = 21101,
        NotCreated = 21125,
        WrongPassword = 51002,
    }

    /// <summary>
    /// A role's index runs from 0 to 3, and lengths are counted in UTF-16 units.
    /// </summary>
    const int MostRoles = 4, LongestName = 16, LongestAccount = 64;
    static readonly int[] Jobs = [1, 4, 5];

    readonly GameServer _server;
    readonly ClientLink _link;
    /// <summary>
    /// Null until a login succeeds, then kept for the life of the connection, so a second login on
    /// it is ignored.
    /// </summary>
    Account? _account;
    Player? _player;

    public Session(GameServer server, ClientLink link)
    {
        _server = server;
        _link = link;
        link.Opened += Greet;
        link.Received += OnMessage;
        link.Closed += OnClosed;
    }

    public bool IsOpen { get; private set; } = true;
    public Account? Account => _account;
    /// <summary>The role in the world.</summary>
    public Player? Player => _player;
    /// <summary>The account is right, but there is no room yet.</summary>
    public bool IsWaiting { get; private set; }

    public void Process() => _link.Process();

    /// <summary>Ends the connection; the role is stored at once.</summary>
    public void Close()
    {
        _link.Close();
        // Called directly, so that the role is stored before Close() returns. Should the link
        // raise Closed as well, the second run ends at the check of IsOpen.
        OnClosed();
    }

    public void Send(ServerMessage message) => _link.Send(message);
    public void SendCustom(CallbackDefine command, Args arguments) => _link.SendCustom((int)command, arguments);

    /// <summary>Tells the client of a scene and all that it holds.</summary>
    public void Enter(IEnumerable<ServerMessage> scene) => _link.SendBatch(scene);

    void Greet()
    {
        _link.Send(new MessageServerSetEncode());
        _link.Send(new MessageServerMsgVersion { BeatInterval = 10, CheckInterval = 60, BeatType = 1 });
    }

    void OnClosed()
    {
        if (!IsOpen)
            return;
        IsOpen = false;
        LeaveWorld();
        // Only its own claim is cleared: the account may belong to another session by now.
        if (_account?.Session == this)
            _account.Session = null;
    }

    void OnMessage(ClientMessage message)
    {
        // Cases are tried from the top, and a guard that fails passes the message on. A wish to
        // select a role without a player thus reaches the last case, where the null check drops
        // it.
        switch (message)
        {
            case MessageClientHeartbeat:
                _link.Send(new MessageServerIdle()); // or the client takes the line for dead
                break;
            case MessageClientTracert trace:
                _link.Send(new MessageServerMsgTraceRT { Timestamp = trace.Timestamp, Type = trace.TraceType, Serial = trace.Serial });
                break;
            case MessageClientLogin login when _account is null:
                LogIn(login);
                break;
            case MessageClientCreateRole wanted when IsChoosing:
                CreateRole(wanted);
                break;
            case MessageClientDeleteRole deleted when IsChoosing:
                // The account is written only if a role went, but the list is sent either way, so
                // the client sees how things stand.
                if (_account!.Roles.RemoveAll(role => role.Name == deleted.RoleName) > 0)
                    _server.Accounts.Save(_account);
                ShowRoles();
                break;
            case MessageClientChooseRole choice when IsChoosing:
                if (_account!.Roles.Find(role => role.Name == choice.RoleName) is { } chosen)
                    EnterWorld(chosen);
                break;
            case MessageClientCustom { Cmd: (int)CustomHeader.CLIENT_CUSTOMMSG_CHECKED_SELECTROLE } when _player is not null:
                // Leaving comes first: it stores the role and clears the player, so the list shows
                // the newest state and IsChoosing holds again.
                LeaveWorld();
                ShowRoles();
                break;
            case MessageClientReady:
                _player?.OnReady();
                break;
            case MessageClientRequestMove move:
                _player?.OnMove(move);
                break;
            case MessageClientCustom custom:
                _player?.OnRequest(custom.Cmd, custom.Args);
                break;
        }
    }

    bool IsChoosing => _account is not null && !IsWaiting && _player is null;

    void Refuse(Refusal reason) => _link.Send(new MessageServerErrorCode { ErrorCode = (int)reason });

    void LogIn(MessageClientLogin login)
    {
        // Lengths are tested before the store is asked, because its LogIn makes an account for a
        // name it doesn't know. A name of 65 characters would otherwise get one. After a refusal
        // the client may try again on the same connection.
        if (login.Account.Length is 0 or > LongestAccount || login.Password == "" || _server.Accounts.LogIn(login.Account, login.Password) is not { } account)
        {
            Refuse(Refusal.WrongPassword);
            return;
        }
        // The earlier session is closed before this one takes the account: closing stores its role
        // into the same Account object, and this client then chooses from up-to-date roles.
        if (account.Session is { } other)
        {
            other.Refuse(Refusal.LoggedInElsewhere);
            other.Close();
        }
        _account = account;
        account.Session = this;
        if (!_server.World.Schema.IsKnownTo(login))
            _link.SendBatch(_server.World.Schema.Messages);
        // Set before the server is asked, since this session's Admit() clears it; the other way
        // round, a client let in at once would stay waiting.
        IsWaiting = true;
        _server.Admit();
    }

    /// <param name="position">In the queue, from 1.</param>
    public void TellPosition(int position) => _link.Send(new MessageServerQueue { Position = position, PriorCount = position - 1 });

    public void Admit()
    {
        IsWaiting = false;
        ShowRoles();
    }

    /// <summary>
    /// Serves after creating, deleting and leaving, too: each time the client gets the whole list
    /// as a fresh login success.
    /// </summary>
    void ShowRoles()
    {
        var now = Clock.Now;
        _link.Send(new MessageServerLoginSucceed
        {
            Year = now.Year, Month = now.Month, Day = now.Day, Hour = now.Hour, Minute = now.Minute, Second = now.Second,
            Roles = [.. _account!.Roles.Select(static role => new RoleData { RoleIndex = role.Index, Name = role.Name, Para = SavedRole.Describe(role.State) })],
        });
    }

    void CreateRole(MessageClientCreateRole wanted)
    {
        var name = wanted.RoleName;
        // Looks through all accounts and ignores case: "Anna" is taken once somebody has "anna".
        if (_server.Accounts.HasRole(name))
            Refuse(Refusal.NameTaken);
        else if (name.Length is 0 or > LongestName || name.Any(static c => char.IsControl(c) || char.IsWhiteSpace(c))
            || !Jobs.Contains(wanted.Job) || wanted.Sex is not (1 or 2)
            || wanted.Index is < 0 or >= MostRoles || _account!.Roles.Exists(role => role.Index == wanted.Index))
            Refuse(Refusal.NotCreated);
        else
        {
            // This player has no client and isn't kept in _player; it only yields the starting
            // state to store. The role enters the world when it is chosen.
            var player = new Player(_server.World, client: null);
            player.Create(name, wanted.Job, wanted.Sex);
            _account.Roles.Add(new Role { Name = name, Index = wanted.Index, State = SavedRole.Save(player) });
            _server.Accounts.Save(_account);
            ShowRoles();
        }
    }

    void EnterWorld(Role role)
    {
        _player = new Player(_server.World, this);
        SavedRole.Load(role.State, _player);
        _player.Return();
    }

    /// <summary>Stores how the role stands.</summary>
    public void Save()
    {
        // The role is found by the player's name; without a player or such a role nothing is
        // written.
        if (_player is null || _account?.Roles.Find(role => role.Name == _player.Name) is not { } role)
            return;
        role.State = SavedRole.Save(_player);
        _server.Accounts.Save(_account);
    }

    void LeaveWorld()
    {
        if (_player is null)
            return;
        // Remember() and Save() need the player still in place, so they come before Leave() and
        // before the field is cleared.
        _player.Remember();
        Save();
        _player.Leave();
        _player = null;
        _server.Admit();
    }
}
