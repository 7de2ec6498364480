namespace Vela.Client.Core.Protocol;

// What the client asks of the game server. The verify blocks come from the verify bridge.

public sealed class MessageClientGetVerify() : ClientMessage(GlobalClineMsgId.CLIENT_GET_VERIFY);

/// <summary>Answers the server's <see cref="MessageServerSetEncode"/>.</summary>
public sealed class MessageClientRetEncode() : ClientMessage(GlobalClineMsgId.CLIENT_RET_ENCODE)
{
    public byte[] Info = new byte[32], Verify = new byte[fxVerify.BlockSize];
    public int Address;

    protected override bool Fields(MessageBody body) => body.Bytes(ref Info) && body.Int32(ref Address) && body.Bytes(ref Verify);
}

public enum LoginType
{
    Password = 1,
    LoginString = 2,
    Shield = 4,
    Reconnect = 100,
}

public sealed class MessageClientLogin() : ClientMessage(GlobalClineMsgId.CLIENT_LOGIN)
{
    public int Version, LoginType = (int)Protocol.LoginType.Password, Local, Platform;
    public byte[] Verify = new byte[fxVerify.BlockSize];
    public string Account = "", Password = "", LoginString = "0", Device = "";
    /// <summary>Digests of the schemas that the client still has.</summary>
    public string PropMD5 = "", TableMd5 = "";
    /// <summary>The role in play, and where it stood, when a lost connection is taken up again.</summary>
    public string RoleName = "", SceneInfo = "";

    protected override bool Fields(MessageBody body) =>
        body.Int32(ref Version) && body.Bytes(ref Verify) && AccountAndPassword(body)
        && body.String(ref LoginString) && body.Int32(ref LoginType) && body.UInt8(ref Local) && body.String(ref Device)
        && body.String(ref PropMD5) && body.String(ref TableMd5) && body.WideStr(ref RoleName) && body.String(ref SceneInfo)
        && body.Int32(ref Platform);

    bool AccountAndPassword(MessageBody body)
    {
        if (!body.IsIncoming && fxVerify.EncodeAccount(Account) is { } account && fxVerify.EncodePassword(Password) is { } password)
            return body.Block(account) && body.Block(password);
        return body.String(ref Account) && body.String(ref Password);
    }
}

public sealed class MessageClientGetWorldInfo() : ClientMessage(GlobalClineMsgId.CLIENT_WORLD_INFO)
{
    public int InfoType;
    public string Content = "";

    protected override bool Fields(MessageBody body) =>
        body.Int32(ref InfoType) && (!body.IsIncoming && Content == "" || body.IsAtEnd || body.WideStr(ref Content));
}

public sealed class MessageClientChooseRole() : ClientMessage(GlobalClineMsgId.CLIENT_CHOOSE_ROLE)
{
    public string RoleName = "";
    public byte[] Verify = new byte[fxVerify.BlockSize];
    public int ExtraData;

    protected override bool Fields(MessageBody body) => body.Name(ref RoleName) && body.Bytes(ref Verify) && body.UInt8(ref ExtraData);
}

public sealed class MessageClientCreateRole() : ClientMessage(GlobalClineMsgId.CLIENT_CREATE_ROLE)
{
    const uint PlayerValues = 14, RobotValues = 4;

    /// <summary>A robot asks for camp and level, a player says where the game came from.</summary>
    public bool IsRobot;
    public int Index, Job, Sex, Camp, Lv = 1, device_os, ad_channel;
    public string RoleName = "", channelId = "", connectId = "", uuid = "", device_imei = "", from_ch = "",
        nation = "", thirdId = "", ad_subChannel = "", device_brand = "", device_model = "";

    protected override bool Fields(MessageBody body)
    {
        var values = IsRobot ? RobotValues : PlayerValues;
        if (!body.Int32(ref Index) || !body.Name(ref RoleName) || !body.UInt16(ref values) || !body.Tagged(ref Job) || !body.Tagged(ref Sex))
            return false;
        IsRobot = values == RobotValues;
        if (IsRobot)
            return body.Tagged(ref Lv) && body.Tagged(ref Camp);
        return body.Tagged(ref channelId) && body.Tagged(ref connectId) && body.Tagged(ref uuid)
            && body.Tagged(ref device_os) && body.Tagged(ref device_imei) && body.Tagged(ref from_ch)
            && body.Tagged(ref ad_channel) && body.Tagged(ref nation) && body.Tagged(ref thirdId)
            && body.Tagged(ref ad_subChannel) && body.Tagged(ref device_brand) && body.Tagged(ref device_model);
    }
}

public sealed class MessageClientDeleteRole() : ClientMessage(GlobalClineMsgId.CLIENT_DELETE_ROLE)
{
    public string RoleName = "";

    protected override bool Fields(MessageBody body) => body.Name(ref RoleName);
}

public sealed class MessageClientReliveRole() : ClientMessage(GlobalClineMsgId.CLIENT_REVIVE_ROLE)
{
    public string RoleName = "";

    protected override bool Fields(MessageBody body) => body.Name(ref RoleName);
}

public sealed class MessageClientSelectTarget() : ClientMessage(GlobalClineMsgId.CLIENT_SELECT)
{
    public byte[] Verify = new byte[fxVerify.BlockSize];
    public int Index, FuncID;
    public ObjectID Target;

    protected override bool Fields(MessageBody body) =>
        body.Bytes(ref Verify) && body.Int32(ref Index) && body.Object(ref Target) && body.Int32(ref FuncID);
}

public sealed class MessageClientSpeech() : ClientMessage(GlobalClineMsgId.CLIENT_SPEECH)
{
    public string Content = "";

    protected override bool Fields(MessageBody body) => body.WideStrNoLen(ref Content);
}

/// <summary>The role is ready in the scene: from now on it understands the features' messages.</summary>
public sealed class MessageClientReady() : ClientMessage(GlobalClineMsgId.CLIENT_READY);

/// <summary>A command of one of the game's features with its arguments.</summary>
public sealed class MessageClientCustom() : ClientMessage(GlobalClineMsgId.CLIENT_CUSTOM), IReleaseAble
{
    /// <summary>Behind so many arguments a server reads no further. Players choose some dozens of things; only lists of names may be longer, and the first of those are answered.</summary>
    const int MostRead = 500;

    public byte[] Verify = new byte[fxVerify.BlockSize];
    public int Index, Cmd;
    public readonly ValueList Args = ValueList.Get();

    protected override bool Fields(MessageBody body)
    {
        var count = (uint)Args.GetCount() + 1;
        return body.Bytes(ref Verify) && body.Int32(ref Index) && body.UInt16(ref count) && count > 0 && Arguments(body, (int)count);
    }

    /// <summary>What the verify block covers.</summary>
    public void StoreArguments(StoreArchive ar) => Arguments(new MessageBody(ar), 0);

    bool Arguments(MessageBody body, int count) => body.Tagged(ref Cmd) && body.Values(Args, Math.Min(count - 1, MostRead), boolBytes: 4);

    public void Release() => Args.Clear();
}

public sealed class MessageClientRequestMove() : ClientMessage(GlobalClineMsgId.CLIENT_REQUEST_MOVE)
{
    const int StopNumbers = 5;

    /// <summary>The role stops. Then the first four numbers are the place x, y, z and the direction.</summary>
    public bool IsStop;
    public int Model;
    public float SrcX, SrcZ, DestX, DestZ, Height, YMoveSpeed, Speed;

    protected override bool Fields(MessageBody body)
    {
        var numbers = IsStop ? StopNumbers : Speed > 0 ? StopNumbers + 2 : StopNumbers + 1;
        if (!body.UInt8(ref Model) || !body.Int16(ref numbers)
            || !body.Float(ref SrcX) || !body.Float(ref SrcZ) || !body.Float(ref DestX) || !body.Float(ref DestZ) || !body.Float(ref Height))
            return false;
        IsStop = numbers == StopNumbers;
        if (body.IsIncoming)
            YMoveSpeed = Speed = 0;
        return IsStop || body.Float(ref YMoveSpeed) && (numbers == StopNumbers + 1 || body.Float(ref Speed));
    }
}

public sealed class MessageClientHeartbeat() : ClientMessage(GlobalClineMsgId.CLIENT_BEAT);

/// <summary>Measures the way to the server and back: its answer is a <see cref="MessageServerMsgTraceRT"/>.</summary>
public sealed class MessageClientTracert() : ClientMessage(GlobalClineMsgId.CLIENT_TRACERT)
{
    public uint Timestamp, TraceType, Serial, Extra;

    protected override bool Fields(MessageBody body) =>
        body.UInt32(ref Timestamp) && body.UInt8(ref TraceType) && body.UInt32(ref Serial) && body.UInt16(ref Extra);
}
