using System.Text;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>Writes what the client asks of the game server. Each request answers whether it was sent.</summary>
public sealed partial class Requester
{
    const uint TraceSerials = 1000;

    readonly IGameCore m_core;
    // What goes out all the time is written at once: one of each will do.
    readonly MessageClientCustom _custom = new();
    readonly MessageClientRequestMove _move = new();
    readonly MessageClientTracert _tracert = new();
    int m_nMsgIndex;
    uint m_uTracertSerial;

    public Requester(IGameCore core)
    {
        m_core = core;
        Events<SysEventNetHeartbeat>.AddListener(OnNetBeat);
    }

    // What the app around adds: notes for the log of the login, and account and device for a new role.
    partial void OnChoosingRole(string role_name);
    partial void OnCreatingRole(MessageClientCreateRole request);

    public bool OnVerify() => Send(new MessageClientGetVerify());

    public bool OnRetEncode()
    {
        if (m_core.GetMainNet() is { } network)
            fxVerify.SetLoginInfo(network.GetHost(), network.GetPort());
        var request = new MessageClientRetEncode { Address = fxVerify.Keys.Address };
        fxVerify.Keys.Info?.CopyTo(request.Info, 0);
        fxVerify.GetRetEncodeVerify(request.Verify);
        return Send(request);
    }

    public bool OnLogin(string account, string password, string loginString, string device_uid, int platform) =>
        OnLogin(fxVerify.GetVersion(), (int)LoginType.Password, account, password, loginString, device_uid, platform, "", "", 0, null);

    public bool OnLoginByString(string account, string login_string, string device_uid, int platform) =>
        OnLogin(fxVerify.GetVersion(), (int)LoginType.LoginString, account, "", login_string, device_uid, platform, "", "", 0, null);

    /// <summary>Takes up a lost connection with the role that was in play.</summary>
    public bool OnLoginReconnect(string? account, string? password, string? validate_string, string? device_uid, int platform,
        bool in_stub, string? strRoleName, string? strRoleInfo) =>
        account != null && password != null && validate_string != null && device_uid != null
        && OnLogin(fxVerify.GetVersion(), (int)LoginType.Reconnect, account, password, validate_string, device_uid, platform,
            strRoleName ?? "", strRoleInfo ?? "", in_stub ? 1 : 0, null);

    public bool OnLoginByShield(string? account, string? password, string? login_string, string? device_uid, int platform) =>
        account != null && password != null && login_string != null && device_uid != null
        && OnLogin(fxVerify.VersionWithout, (int)LoginType.Shield, account, password, login_string, device_uid, platform, "", "", 0, null);

    /// <summary>Logs in with a verify text of the caller's own.</summary>
    public bool OnLoginVerify(string account, string password, string verify, string device_uid, int platform) =>
        OnLogin(fxVerify.VersionWithout, (int)LoginType.Password, account, password, "0", device_uid, platform, "", "", 0, verify);

    /// <summary>What all kinds of login come to.</summary>
    /// <param name="nLoginType">A <see cref="LoginType"/>.</param>
    /// <param name="verfiy">Goes in place of the verify library's block.</param>
    public bool OnLogin(int version, int nLoginType, string account, string password, string loginString, string device_uid, int platform,
        string roleName, string roleInfo, int nLocal, string? verfiy)
    {
        var request = new MessageClientLogin
        {
            Version = version,
            Account = account,
            Password = password,
            LoginString = loginString,
            LoginType = nLoginType,
            Local = nLocal,
            Device = device_uid,
            PropMD5 = m_core.GetPropertyTableMd5() ?? "",
            TableMd5 = m_core.GetRecordTableMd5() ?? "",
            Platform = platform,
            RoleName = roleName,
            SceneInfo = roleInfo,
        };
        if (verfiy != null)
            request.Verify = Encoding.UTF8.GetBytes(verfiy);
        else
            fxVerify.GetLoginVerify(request.Verify);
        return Send(request);
    }

    public bool OnGetWorldInfo(int type, string strInfo) => Send(new MessageClientGetWorldInfo { InfoType = type, Content = strInfo });

    public bool OnChooseRole(string role_name)
    {
        OnChoosingRole(role_name);
        var request = new MessageClientChooseRole { RoleName = role_name };
        fxVerify.GetChooseRoleVerify(role_name, request.Verify);
        return Send(request);
    }

    public bool OnCreateRole(int nIndex, string strRoleName, int nJob, int nSex, int nCamp)
    {
        var request = new MessageClientCreateRole { Index = nIndex, RoleName = strRoleName, Job = nJob, Sex = nSex, Camp = nCamp };
        OnCreatingRole(request);
        return Send(request);
    }

    /// <summary>As robots do it, at any level.</summary>
    public bool OnCreateRole(int nIndex, string strRoleName, int nJob, int nSex, int nCamp, int lv) =>
        Send(new MessageClientCreateRole { IsRobot = true, Index = nIndex, RoleName = strRoleName, Job = nJob, Sex = nSex, Camp = nCamp, Lv = lv });

    public bool OnDeleteRole(string role_name) => Send(new MessageClientDeleteRole { RoleName = role_name });
    public bool ReviveRole(string role_name) => Send(new MessageClientReliveRole { RoleName = role_name });

    public bool OnSelectTarget(string object_ident, int func_id)
    {
        var request = new MessageClientSelectTarget { Target = ObjectID.FromString(object_ident), FuncID = func_id, Index = m_nMsgIndex++ };
        fxVerify.GetSelectVerify(func_id, request.Target, request.Index, request.Verify);
        return Send(request);
    }

    public bool OnSpeech(string info) => Send(new MessageClientSpeech { Content = info });
    public bool OnReady() => Send(new MessageClientReady());

    /// <summary>
    /// Sends a command of one of the game's features. The server reads each argument by its exact kind:
    /// int, long, float, double, text, <see cref="WideStr"/>, <see cref="ObjectID"/>, or a <see cref="ValueList"/>
    /// whose cells follow one by one. An enumeration goes as an int; a boolean goes in a list only.
    /// </summary>
    public bool OnCustom(int nMSG, Args objects)
    {
        _custom.Release(); // the last one may have failed half-way
        foreach (var argument in objects)
            AddArgument(_custom.Args, argument);
        return SendCustom(nMSG);
    }

    public bool OnCustom(int nMSG, ValueList cells)
    {
        _custom.Release();
        _custom.Args.Copy(cells);
        return SendCustom(nMSG);
    }

    bool SendCustom(int nMSG)
    {
        if (m_core.GetMainNet() == null)
            return false;
        _custom.Cmd = nMSG;
        _custom.Index = m_nMsgIndex;
        _custom.Verify.AsSpan().Clear();
        fxVerify.GetCustomVerify(_custom, _custom.Verify);
        var sent = Send(_custom);
        m_nMsgIndex++; // not for a request that could not even be written
        return sent;
    }

    static void AddArgument(ValueList list, object? argument)
    {
        ArgumentNullException.ThrowIfNull(argument);
        if (argument is Enum choice)
            list.AddInt32(Convert.ToInt32(choice));
        else if (argument is bool or byte[] || !list.AddBoxed(argument))
            LogHelper.Error("custom data type error.");
    }

    public bool OnRequestMove(int nModel, float fsrcX, float fsrcZ, float fReqX, float fReqZ, float fHeight, float fYMoveSpeed, float fSpeed)
    {
        (_move.IsStop, _move.Model, _move.SrcX, _move.SrcZ, _move.DestX, _move.DestZ) = (false, nModel, fsrcX, fsrcZ, fReqX, fReqZ);
        (_move.Height, _move.YMoveSpeed, _move.Speed) = (fHeight, fYMoveSpeed, fSpeed);
        return Send(_move);
    }

    public bool OnStopMove(float fReqX, float fReqY, float fReqZ, float fOri)
    {
        (_move.IsStop, _move.Model, _move.SrcX, _move.SrcZ, _move.DestX, _move.DestZ) = (true, 0, fReqX, fReqY, fReqZ, fOri);
        (_move.Height, _move.YMoveSpeed, _move.Speed) = (0, 0, 0);
        return Send(_move);
    }

    public bool OnHeatBeat() => Send(new MessageClientHeartbeat());

    public bool OnTracert(uint uType)
    {
        m_uTracertSerial = (m_uTracertSerial + 1) % TraceSerials;
        (_tracert.Timestamp, _tracert.TraceType, _tracert.Serial) = (TraceClock.Now, uType, m_uTracertSerial);
        return Send(_tracert);
    }

    void OnNetBeat(SysEventNetHeartbeat beat)
    {
        if (beat.HeartType == 1)
            OnHeatBeat();
        else if (beat.HeartType == 2)
            OnTracert(0);
    }

    bool Send(IMessage request) => m_core.SendMainMessage(request);
}
