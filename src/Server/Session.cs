using Vela.Client.Core.Protocol;

namespace Vela.Server;

/// <summary>Why a login or a role is refused, as clients know it.</summary>
enum LoginError
{
    QueueFull = 20107,
    LoggedInElsewhere = 20116,
    NameTaken = 21101,
    NameHasBlanks = 21109,
    NoSuchRole = 21123,
    RoleRefused = 21125,
    SentAway = 20122,
    WrongPassword = 51002,
    LockedOut = 51003,
}

/// <summary>One client from its connection on: login, queue, choice of a role, world.</summary>
sealed class Session
{
    const int MostRoles = 4, LongestAccount = 64;
    static readonly int[] Jobs = [1, 4, 5];

    const double SecondsToRead = 1;
    /// <summary>Seconds of silence after which the client says that it is there, and after which it gives up.</summary>
    const uint BeatSeconds = 10, CheckSeconds = 60;
    /// <summary>The client hangs then, or its line is dead.</summary>
    const double LongestSilence = 90;

    readonly GameServer _server;
    readonly ClientLink _link;
    /// <summary>For whoever has the name and the password that the client has sent.</summary>
    Task<Account?>? _search;
    string _name = "", _roleToResume = "";
    string[] _digests = [];
    int _place;
    double? _endsAt;
    /// <summary>When it hears that its password was wrong.</summary>
    double? _refusedAt;
    long _lastHeard;
    double _silence;

    public Session(GameServer server, ClientLink link)
    {
        _server = server;
        _link = link;
        link.Opened += () => link.Send(new MessageServerSetEncode());
        link.Received += Receive;
        link.Closed += Close;
    }

    /// <summary>None before the login.</summary>
    public Account? Account { get; private set; }
    /// <summary>The role in the world, if one is.</summary>
    public Player? Player { get; private set; }
    /// <summary>Logged in, and past the queue.</summary>
    public bool IsIn { get; private set; }
    public bool IsOver { get; private set; }
    /// <summary>When the client last said anything, in seconds of <see cref="Clock.RealTime"/>.</summary>
    public long LastHeard => _link.LastHeard;

    /// <inheritdoc cref="ClientLink.Turn"/>
    public TimeSpan Turn { set => _link.Turn = value; }

    public void Process()
    {
        _link.Process();
        if (_search is { IsCompleted: true } && !IsOver)
            World.Safely(LogIn);
        if (_refusedAt <= Clock.RealTime && _endsAt is null)
            Refuse(LoginError.WrongPassword);
        if (_endsAt <= Clock.RealTime)
            _link.Close();
        // A clock that jumps, as after a computer's sleep, gave nobody time to speak.
        _silence = _lastHeard == _link.LastHeard ? _silence + Math.Min(Clock.RealDelta, 1) : 0;
        _lastHeard = _link.LastHeard;
        if (_silence > LongestSilence)
            Close();
    }

    public void Send(ServerMessage message)
    {
        _link.Send(message);
        if (message is MessageServerObjectProperty && _server.Settings.Ways.HasFlag(ServerWays.Twice))
            _link.Send(message);
    }

    public void Rest(double seconds) => _link.Rest(seconds);
    public void SendBatch(IReadOnlyList<ServerMessage> messages) => _link.SendBatch(messages);
    public void SendCustom(CallbackDefine command, Args arguments) => _link.SendCustom((int)command, arguments);

    void Receive(ClientMessage message)
    {
        if (_endsAt is not null || _refusedAt is not null)
            return;
        switch (message)
        {
            case MessageClientRetEncode:
                _link.Send(new MessageServerMsgVersion { BeatInterval = BeatSeconds, CheckInterval = CheckSeconds, BeatType = 1 });
                break;
            case MessageClientLogin login when Account is null && _search is null:
                FindAccount(login);
                break;
            case MessageClientHeartbeat:
                _link.Send(new MessageServerIdle()); // or the client takes the line for dead
                break;
            case MessageClientTracert ping:
                _link.Send(new MessageServerMsgTraceRT { Timestamp = ping.Timestamp, Type = ping.TraceType, Serial = ping.Serial });
                break;
            case MessageClientCreateRole wish when IsIn && Player is null:
                CreateRole(wish);
                break;
            case MessageClientDeleteRole unwanted when IsIn && Player is null:
                if (FindRole(unwanted.RoleName) is { } role)
                    _server.World.Forget(role);
                ListRoles();
                break;
            case MessageClientChooseRole choice when IsIn && Player is null:
                if (!TryEnter(choice.RoleName))
                    Say(LoginError.NoSuchRole);
                break;
            case MessageClientCustom { Cmd: (int)CustomHeader.CLIENT_CUSTOMMSG_CHECKED_SELECTROLE } when IsIn:
                Leave();
                ListRoles();
                break;
            case MessageClientReady:
                Player?.OnReady();
                break;
            case MessageClientRequestMove move:
                Player?.OnMove(move);
                break;
            case MessageClientCustom custom:
                Player?.OnRequest(custom.Cmd, custom.Args);
                break;
        }
    }

    void FindAccount(MessageClientLogin login)
    {
        (_name, _roleToResume) = (login.Account, login.LoginType == (int)LoginType.Reconnect ? login.RoleName : "");
        _digests = [login.PropMD5, login.TableMd5];
        _search = _name.Length is 0 or > LongestAccount ? Task.FromResult<Account?>(null)
            : ReadTicket(login.LoginString) is { } ticket ? Task.FromResult(_server.Accounts.LoginByTicket(_name, ticket))
            : _server.Accounts.LoginLater(_name, login.Password);
    }

    void LogIn()
    {
        var search = _search!;
        _search = null;
        Account = search.Result;
        if (Account is null)
        {
            _refusedAt = Clock.RealTime + _server.Accounts.SecondsToRefuse(_name);
            return;
        }
        if (Account.LockedUntil > _server.World.Milliseconds)
        {
            Refuse(LoginError.LockedOut);
            return;
        }
        _server.SendOthersAway(this);
        if (!_server.World.Schema.IsKnownTo(_digests))
            _link.SendBatch(_server.World.Schema.Messages);
        if (!_server.Queue(this))
            Refuse(LoginError.QueueFull);
    }

    /// <summary>The token of a login over the web; nothing when the client sent a password.</summary>
    static string? ReadTicket(string loginString) => JsonUtil.ReadParams(loginString)?.GetValueOrDefault("token");

    /// <param name="place">In the queue, from 1.</param>
    public void TellPlace(int place)
    {
        if (_place == place)
            return;
        _place = place;
        _link.Send(new MessageServerQueue { Position = place });
    }

    /// <summary>There is room for the client. A lost connection goes on where it was, any other with the account's roles.</summary>
    public void LetIn()
    {
        IsIn = true;
        if (_place > 0)
            TellPlace(0);
        if (_roleToResume == "" || !TryEnter(_roleToResume))
            ListRoles();
    }

    Profile[] Roles => _server.World.Roles.Of(Account!);
    Profile? FindRole(string name) => Array.Find(Roles, role => role.Name == name);

    void ListRoles()
    {
        var now = _server.World.Now;
        _link.Send(new MessageServerLoginSucceed
        {
            Year = now.Year, Month = now.Month, Day = now.Day, Hour = now.Hour, Minute = now.Minute, Second = now.Second,
            Roles = [.. Roles.Select(static role => new RoleData { RoleIndex = role.Slot, Name = role.Name, Para = SavedRole.Describe(role.Object) })],
        });
    }

    void CreateRole(MessageClientCreateRole wish)
    {
        if (!Names.IsAllowed(wish.RoleName) || !Jobs.Contains(wish.Job) || wish.Sex is not (1 or 2)
            || wish.Index is < 0 or >= MostRoles || Array.Exists(Roles, role => role.Slot == wish.Index))
        {
            Say(LoginError.RoleRefused);
            return;
        }
        if (_server.World.Roles.Create(Account!, wish.Index, wish.RoleName, wish.Job, wish.Sex))
            ListRoles(); // the client then chooses the new one by itself
        else
            Say(LoginError.NameTaken);
    }

    bool TryEnter(string name)
    {
        if (FindRole(name) is not { } role)
            return false;
        Player? player = null;
        try
        {
            player = role.Enter(this);
            player.Resume();
        }
        catch (Exception e) // a stored value that makes no sense fails somewhere in its feature
        {
            LogHelper.Exception(e);
            player?.Leave();
            role.GiveUp();
            return false;
        }
        Player = player;
        return true;
    }

    void Leave()
    {
        if (Player is null)
            return;
        Player.LeaveWorld();
        Player.Profile.Leave();
        Player = null;
        _server.SaveSoon();
    }

    /// <summary>The client is gone, or everything ends.</summary>
    public void Close()
    {
        if (IsOver)
            return;
        IsOver = true;
        Leave();
        IsIn = false;
        _link.Close();
    }

    void Say(LoginError why) => _link.Send(new MessageServerErrorCode { ErrorCode = (int)why });

    /// <summary>Tells the client why it must go, and ends the connection when it has read that.</summary>
    public void Refuse(LoginError why)
    {
        Say(why);
        Leave();
        IsIn = false;
        _endsAt ??= Clock.RealTime + SecondsToRead;
    }
}
