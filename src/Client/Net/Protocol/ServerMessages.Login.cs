using System.Security.Cryptography;
using System.Text;

namespace Vela.Client.Core.Protocol;

// From the connection to the choice of a role.

public sealed class MessageServerSetVerify() : ServerMessage(GlobalServerMsg.SERVER_SET_VERIFY)
{
    public int Width, Height;

    protected override bool Fields(MessageBody body) => body.Int32(ref Width) && body.Int32(ref Height);
}

/// <summary>What the verify library needs to know; the first message of a connection.</summary>
public sealed class MessageServerSetEncode() : ServerMessage(GlobalServerMsg.SERVER_SET_ENCODE)
{
    public byte[] Info = new byte[32], Cond = new byte[16];
    public int DynamicKey, EncodeId, Address;
    /// <summary>Code for the library. Its first four bytes count it, themselves included.</summary>
    public byte[] Data = [4, 0, 0, 0];

    protected override bool Fields(MessageBody body) =>
        body.Bytes(ref Info) && body.Int32(ref DynamicKey) && body.Int32(ref EncodeId) && body.Int32(ref Address)
        && body.Bytes(ref Cond) && body.SelfCountedBytes(ref Data);
}

public sealed class MessageServerErrorCode() : ServerMessage(GlobalServerMsg.SERVER_ERROR_CODE)
{
    public int ErrorCode;

    protected override bool Fields(MessageBody body) => body.Int32(ref ErrorCode);
}

/// <summary>The login has succeeded: the account's roles.</summary>
public sealed class MessageServerLoginSucceed() : ServerMessage(GlobalServerMsg.SERVER_LOGIN_SUCCEED), IReleaseAble
{
    public int IsFree, Points, Year, Month, Day, Hour, Minute, Second, DynamicKey, RoleNum;
    public List<RoleData> Roles = [];

    protected override bool Fields(MessageBody body)
    {
        if (!body.IsIncoming)
            RoleNum = Roles.Count;
        return body.Int32(ref IsFree) && body.Int32(ref Points)
            && body.Int32(ref Year) && body.Int32(ref Month) && body.Int32(ref Day)
            && body.Int32(ref Hour) && body.Int32(ref Minute) && body.Int32(ref Second)
            && body.Int32(ref DynamicKey) && body.Int32(ref RoleNum)
            && body.Items(Roles, RoleNum, static (MessageBody body, ref RoleData role) =>
            {
                if (!body.IsIncoming && role.paraList.GetCount() == 0)
                    role.GiveParas();
                var count = (uint)role.paraList.GetCount();
                if (!body.UInt16(ref count) || !body.Values(role.paraList, (int)count, boolBytes: 1))
                    return false;
                role.TakeParas();
                return true;
            });
    }

    public void Release() => Roles = []; // the last ones are with the hub
}

public sealed class MessageServerWorldInfo() : ServerMessage(GlobalServerMsg.SERVER_WORLD_INFO)
{
    public int InfoType;
    public string Info = "";

    protected override bool Fields(MessageBody body) => body.Int16(ref InfoType) && body.WideStrNoLen(ref Info);
}

/// <summary>Keeps the connection busy. It means nothing, and the client drops it unread.</summary>
public sealed class MessageServerIdle() : ServerMessage(GlobalServerMsg.SERVER_IDLE);

/// <summary>The server is full, and the player waits.</summary>
public sealed class MessageServerQueue() : ServerMessage(GlobalServerMsg.SERVER_QUEUE)
{
    public int QueueId, Position, PriorCount;

    protected override bool Fields(MessageBody body) => body.Int32(ref QueueId) && body.Int32(ref Position) && body.Int32(ref PriorCount);
}

public sealed class MessageServerTerminate() : ServerMessage(GlobalServerMsg.SERVER_TERMINATE)
{
    public int Result;

    protected override bool Fields(MessageBody body) => body.Int32(ref Result);
}

public sealed class MessageServerChargeValidString() : ServerMessage(GlobalServerMsg.SERVER_CHARGE_VALIDSTRING)
{
    public string ValidString = "";

    protected override bool Fields(MessageBody body) => body.StringNoLen(ref ValidString);
}

/// <summary>How client and server will speak; the client logs in after it. Intervals in seconds.</summary>
public sealed class MessageServerMsgVersion() : ServerMessage(GlobalServerMsg.SERVER_MSG_VERSION)
{
    public uint UseSimpleProtocal, BeatInterval, CheckInterval, MsgEncoder, BeatType;
    public string VoiceAddr = "";

    protected override bool Fields(MessageBody body) =>
        body.UInt8(ref UseSimpleProtocal) && body.UInt8(ref BeatInterval) && body.UInt8(ref CheckInterval)
        && body.UInt8(ref MsgEncoder) && body.UInt8(ref BeatType) && body.String(ref VoiceAddr);
}

/// <summary>Answers a <see cref="MessageClientTracert"/>, whose first three fields come back.</summary>
public sealed class MessageServerMsgTraceRT() : ServerMessage(GlobalServerMsg.SERVER_MSG_TRACERT), IReleaseAble
{
    public uint Timestamp, Type, Serial;
    public List<TracertInfo> TraceList = [];

    /// <summary>Milliseconds there and back.</summary>
    public long CostTime => TraceClock.Since(Timestamp);

    protected override bool Fields(MessageBody body)
    {
        if (!body.UInt32(ref Timestamp) || !body.UInt8(ref Type) || !body.UInt32(ref Serial))
            return false;
        // Hops cut off at the end do no harm.
        body.List(TraceList, static (MessageBody body, ref TracertInfo hop) =>
        {
            var (type, stamp) = hop;
            if (!body.UInt8(ref type) || !body.UInt32(ref stamp))
                return false;
            hop = new TracertInfo(type, stamp);
            return true;
        });
        return true;
    }

    public void Release() => TraceList = [];
}

/// <summary>Milliseconds in 28 bits, as trace routes carry them.</summary>
static class TraceClock
{
    const uint Bits = 0x0FFFFFFF;

    public static uint Now => (uint)(long)(Clock.RealTime * 1000) & Bits;
    public static long Since(uint stamp) => (Now - stamp) & Bits;
}

public sealed class MessageServerVoicKey() : ServerMessage(GlobalServerMsg.SERVER_MSG_VOICE_KEY);

/// <summary>A list that later messages refer to by index.</summary>
public abstract class ServerSchemaMessage(GlobalServerMsg id) : ServerMessage(id)
{
    /// <summary>Digest of the message, by which the server knows at the next login that the client has the list.</summary>
    public string TableMd5 { get; private set; } = "";

    public sealed override bool Load(LoadArchive ar)
    {
        TableMd5 = Digest(ar.GetData().AsSpan(0, ar.GetLength()));
        return base.Load(ar);
    }

    // Bytes that are no text are lost in it. Both sides reckon alike, so it still tells lists apart.
    public static string Digest(ReadOnlySpan<byte> message) => Encoding.UTF8.GetString(MD5.HashData(message));
}

/// <summary>The properties that objects can have.</summary>
public sealed class MessageServerPropTable() : ServerSchemaMessage(GlobalServerMsg.SERVER_PROPERTY_TABLE), IReleaseAble
{
    public List<PropData> PropList = [];

    protected override bool Fields(MessageBody body) =>
        body.List(PropList, static (MessageBody body, ref PropData prop) =>
        {
            var (name, type) = prop;
            if (!body.StringNoLen(ref name) || !body.UInt8(ref type))
                return false;
            prop = new PropData(name, type);
            return true;
        });

    public void Release() => PropList = [];
}

/// <summary>The record tables that objects can have.</summary>
public sealed class MessageServerRecordTable() : ServerSchemaMessage(GlobalServerMsg.SERVER_RECORD_TABLE), IReleaseAble
{
    public List<RecData> RecList = [];

    protected override bool Fields(MessageBody body) =>
        body.List(RecList, static (MessageBody body, ref RecData record) =>
        {
            if (!body.StringNoLen(ref record.strName) || !body.Int16(ref record.nCols))
                return false;
            for (var column = 0; column < record.nCols; column++)
            {
                var type = record.GetColType(column);
                if (!body.UInt8(ref type))
                    return false;
                record.AddRecColType(column, type);
            }
            return true;
        });

    public void Release() => RecList = [];
}
