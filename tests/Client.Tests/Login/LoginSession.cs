using System.Text.Json;
using Vela.Client;
using Vela.Client.Core;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Client.Tests.Login;

/// <summary>Why a login or a role is refused, as clients know it.</summary>
enum LoginError
{
    QueueFull = 20107,
    LoggedInElsewhere = 20116,
    NameTaken = 21101,
    NoSuchRole = 21123,
    RoleRefused = 21125,
    WrongPassword = 51002,
}

/// <summary>One client from its connection on: login, choice of a role, world.</summary>
sealed class LoginSession
{
    const int MostRoles = 4, LongestName = 24;
    const double SecondsToRead = 1;
    /// <summary>Seconds of silence after which the client says that it is there, and after which it gives up.</summary>
    const uint BeatSeconds = 10, CheckSeconds = 60;

    readonly LoginServer _server;
    string _roleToResume = "";
    int _place;
    double? _endsAt;

    internal LoginSession(LoginServer server, ClientLink link)
    {
        _server = server;
        Link = link;
        link.Opened += () => link.Send(new MessageServerSetEncode());
        link.Received += Receive;
        link.Closed += Close;
    }

    public ClientLink Link { get; }
    /// <summary>None before the login.</summary>
    public Account? Account { get; private set; }
    /// <summary>The role in the world, if one is.</summary>
    public Role? Role { get; private set; }
    /// <summary>Logged in, and past the queue.</summary>
    public bool IsIn { get; private set; }
    public bool IsOver { get; private set; }

    internal void Process()
    {
        Link.Process();
        if (_endsAt <= Clock.RealTime)
            Link.Close();
    }

    void Receive(ClientMessage message)
    {
        if (_endsAt != null)
            return;
        switch (message)
        {
            case MessageClientRetEncode:
                Link.Send(new MessageServerMsgVersion { BeatInterval = BeatSeconds, CheckInterval = CheckSeconds, BeatType = 1 });
                break;
            case MessageClientLogin login:
                Login(login);
                break;
            case MessageClientTracert ping:
                Link.Send(new MessageServerMsgTraceRT { Timestamp = ping.Timestamp, Type = ping.TraceType, Serial = ping.Serial });
                break;
            case MessageClientCreateRole wish when IsIn:
                CreateRole(wish);
                break;
            case MessageClientChooseRole choice when IsIn:
                Enter(choice.RoleName);
                break;
            case MessageClientCustom { Cmd: (int)CustomHeader.CLIENT_CUSTOMMSG_CHECKED_SELECTROLE } when IsIn:
                Leave();
                ListRoles();
                break;
        }
    }

    void Login(MessageClientLogin login)
    {
        if (Account != null)
            return;
        Account = ReadTicket(login.LoginString) is { } ticket
            ? _server.Accounts.LoginByTicket(login.Account, ticket)
            : _server.Accounts.Login(login.Account, login.Password);
        if (Account == null)
        {
            Refuse(LoginError.WrongPassword);
            return;
        }
        _server.SendOthersAway(this);
        if (!_server.Schema.IsKnownTo(login))
            Link.SendBatch(_server.Schema.Messages);
        _roleToResume = login.LoginType == (int)LoginType.Reconnect ? login.RoleName : "";
        if (!_server.Queue(this))
            Refuse(LoginError.QueueFull);
    }

    /// <summary>The token of a login over the web; nothing when the client sent a password.</summary>
    static string? ReadTicket(string loginString)
    {
        if (!loginString.StartsWith('{'))
            return null;
        try
        {
            return JsonUtil.JsonParamsToDictionary(loginString).GetValueOrDefault("token");
        }
        catch (JsonException) // a password may begin like that
        {
            return null;
        }
    }

    internal void TellPlace(int place)
    {
        if (_place == place)
            return;
        _place = place;
        Link.Send(new MessageServerQueue { Position = place });
    }

    /// <summary>There is room for the client. A lost connection goes on where it was, any other with the account's roles.</summary>
    internal void LetIn()
    {
        IsIn = true;
        if (_place > 0)
            TellPlace(0);
        if (_roleToResume == "" || !TryEnter(_roleToResume))
            ListRoles();
    }

    void ListRoles()
    {
        var now = Clock.Now;
        Link.Send(new MessageServerLoginSucceed
        {
            Year = now.Year, Month = now.Month, Day = now.Day, Hour = now.Hour, Minute = now.Minute, Second = now.Second,
            Roles = Account!.Roles.ConvertAll(static role => new RoleData { RoleIndex = role.Index, Name = role.Name, Para = Describe(role) }),
        });
    }

    /// <summary>Looks that are 0 are those that the role was born with.</summary>
    static string Describe(Role role) => $"Sex,{role.Sex};Job,{role.Job};Level,{role.Level};Cloth,0;Weapon,0;Hair,0;Wing,0";

    void CreateRole(MessageClientCreateRole wish)
    {
        var role = new Role { Index = wish.Index, Name = wish.RoleName, Job = wish.Job, Sex = wish.Sex, Camp = wish.Camp };
        if (role.Name.Length is 0 or > LongestName || role.Name.Any(char.IsControl) || Account!.Roles.Count >= MostRoles)
            Say(LoginError.RoleRefused);
        else if (!_server.Accounts.AddRole(Account, role))
            Say(LoginError.NameTaken);
        else
            ListRoles(); // the client then chooses the new one by itself
    }

    void Enter(string name)
    {
        if (!TryEnter(name))
            Say(LoginError.NoSuchRole);
    }

    bool TryEnter(string name)
    {
        if (Role != null || Account!.Roles.Find(role => role.Name == name) is not { } chosen)
            return false;
        Role = chosen;
        _server.Enter(this);
        return true;
    }

    void Leave()
    {
        if (Role == null)
            return;
        _server.Leave(this);
        Role = null;
    }

    void Close()
    {
        IsOver = true;
        Leave();
        IsIn = false;
    }

    void Say(LoginError why) => Link.Send(new MessageServerErrorCode { ErrorCode = (int)why });

    /// <summary>Tells the client why it must go, and ends the connection when it has read that.</summary>
    public void Refuse(LoginError why)
    {
        Say(why);
        Leave();
        IsIn = false;
        _endsAt ??= Clock.RealTime + SecondsToRead;
    }
}
