/*
 * Names what the client can report about its connection, login, scene, views and the server's
 * words, one event class for each kind of news. Each class derives from BaseEvent, so
 * SharedEvent.Fire can take its one shared object, let the sender fill it and hand it to the
 * listeners of Events<T>. The same object serves every time and nothing here overrides Release to
 * reset it, so a sender has to set every field, and a listener has to copy what it wants to keep
 * before it returns.
 */
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>
/// Each kind has a bit of its own, so kinds combine into a mask: exception, error and warning make
/// 1 + 2 + 4 = 7. A new kind needs the next unused bit, 64.
/// </summary>
[Flags]
public enum EmLogType
{
    EM_LOG_EXCEPTION = 1,
    EM_LOG_ERROR = 2,
    EM_LOG_WARNING = 4,
    EM_LOG_INFO = 8,
    EM_LOG_TRACE = 16,
    EM_LOG_DEBUG = 32,
}

// The connection

public sealed class ClientEventConnectBegin : BaseEvent;

public sealed class ClientEventConnectEnd : BaseEvent;

public sealed class ClientEventNetBroken : BaseEvent;

public sealed class SysEventLog : BaseEvent
{
    public int LogType;
    public string LogString = "";
}

/// <summary>A message came that nobody handles.</summary>
public sealed class SysEventUnHandleMsg : BaseEvent
{
    public int NetId, MsgId;
    public IMessage? Msg;
}

/// <summary>A frame came that cannot be decoded.</summary>
public sealed class SysEventNetErrMessage : BaseEvent
{
    public string Msg = "";
}

/// <summary>
/// GameCore.ProcessHeartbeat fires this when nothing was received or sent for the beat interval. It
/// sends nothing itself, so the beat is left to a listener.
/// </summary>
public sealed class SysEventNetHeartbeat : BaseEvent
{
    public uint HeartType;
    public int NetId;
}

/// <summary>One hop of a trace route.</summary>
public record struct TracertInfo(uint Hoptypen, uint Hopstampn);

public sealed class SysEventServerMsgTracert : BaseEvent
{
    public uint Timestamp, Type, Serial;
    public long CostTime;
    /// <summary>
    /// The list stays with the shared event object, so a sender that adds hops without clearing or
    /// replacing it would carry on the last trace.
    /// </summary>
    public List<TracertInfo> TraceList = [];
}

// Login

public sealed class SysEventServerErrorCode : BaseEvent
{
    public int ErrorCode;
}

public sealed class SysEventServerSetEncode : BaseEvent;

public sealed class SysEventServerMsgVersion : BaseEvent
{
    public uint UseSimpleProtocal, BeatInterval, CheckInterval, MsgEncoder, BeatType;
    public string VoiceAddr = "", RankAddr = "";
}

public sealed class SysEventServerLoginSucceed : BaseEvent
{
    public int IsFree, Points, Year, Month, Day, Hour, Minute, Second, DynamicKey, RoleNum;
}

public sealed class SysEventServerQueue : BaseEvent
{
    public int QueueId, Position, PriorCount;
}

public sealed class SysEventServerTerinate : BaseEvent
{
    public int Result;
}

public sealed class SysEventServerChargeValidString : BaseEvent
{
    public string ValidString = "";
}

// The scene and its objects

public sealed class SysEventServerEntryScene : BaseEvent
{
    public ObjectID PlayerID;
}

public sealed class SysEventServerExitScene : BaseEvent;

public sealed class SysEventServerAddObject : BaseEvent
{
    public ObjectID ObjID;
}

/// <summary>The object is still complete.</summary>
public sealed class SysEventServerRemoveObjectBefore : BaseEvent
{
    public ObjectID ObjID;
}

/// <summary>The object is gone from the scene, and empty.</summary>
public sealed class SysEventServerRemoveObject : BaseEvent
{
    public ObjectID ObjID;
}

public sealed class SysEventServerLocation : BaseEvent
{
    /// <summary>
    /// The event only names the object; its place is to be read from the scene object, where
    /// GameCore.OnLocation sets it.
    /// </summary>
    public ObjectID ObjID;
}

public sealed class SysEventServerMoving : BaseEvent
{
    public ObjectID ObjID;
}

public sealed class SysEventServerLocationGrid : BaseEvent
{
    public ObjectID ObjID;
    public uint GridIndex;
    public float Orient, Speed;
    public int Mode;
    public bool IsMoving;
}

public sealed class SysEventServerLinkTo : BaseEvent
{
    /// <summary>
    /// Self is the object that gets linked: GameCore.OnLinkTo stores the ident of Target in it.
    /// </summary>
    public ObjectID Self, Target;
    public OuterPost? Postion;
}

public sealed class SysEventServerUnLink : BaseEvent
{
    public ObjectID ObjID;
}

public sealed class SysEventServerLinkMove : BaseEvent
{
    public ObjectID Self, Target;
    public OuterPost? Postion;
}

// Views: the server's containers

public sealed class SysEventServerCreateView : BaseEvent
{
    /// <summary>
    /// GameCore.GetView takes this number as decimal text, so view 7 is found under "7".
    /// </summary>
    public uint ViewId;
    public int Capacity;
}

/// <summary>
/// GameCore.OnCreateView fires this too, when a new view takes the number of one still open. The
/// old view is already removed by then.
/// </summary>
public sealed class SysEventServerDelView : BaseEvent
{
    public uint ViewId;
}

public sealed class SysEventServerViewAddObject : BaseEvent
{
    public uint ViewId;
    public int ItemIndex;
}

public sealed class SysEventServerViewRemoveObject : BaseEvent
{
    public uint ViewId;
    public int ItemIndex;
}

public sealed class SysEventServerViewObjectChangePos : BaseEvent
{
    public int ViewId, Index, NewIndex;
}

// What the server says

public sealed class SysEventServerSpeech : BaseEvent
{
    public ObjectID Speecher;
    public string Content = "";
}

public sealed class SysEventServerSysInfo : BaseEvent
{
    public int InfoType;
    public string Content = "";
}

public sealed class SysEventServerWarning : BaseEvent
{
    public int WarningType;
    public string WarningInfo = "";
}

public sealed class SysEventServerGMCC : BaseEvent
{
    public int Id;
    public string Name = "", Info = "";
}

public sealed class SysEventServerMenu : BaseEvent
{
    public ObjectID ObjId;
    public List<MenuData> Menus = [];
}

public sealed class SysEventServerMenuClear : BaseEvent;
