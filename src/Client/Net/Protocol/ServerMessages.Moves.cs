/*
 * Carries positions, destinations, links and grid moves between bytes and fields. Load and Store
 * of the base class both end in Fields, so one chain of && sets the byte order for reading and
 * writing alike and stops at the first step that fails. Message objects are used again: single
 * fields keep their old values until the next body overwrites them, while the messages with lists
 * empty them in Release, before the factory stores them.
 */
namespace Vela.Client.Core.Protocol;

// Where objects are, where they go and what they hang on.

/// <summary>The object is there at once.</summary>
public sealed class MessageServerLocation() : ServerMessage(GlobalServerMsg.SERVER_LOCATION)
{
    public ObjectID ObjID;
    public OuterPost Pos = new();

    protected override bool Fields(MessageBody body) => body.Object(ref ObjID) && Pos.Fields(body);
}

/// <summary>The object goes there.</summary>
public sealed class MessageServerMoving() : ServerMessage(GlobalServerMsg.SERVER_MOVING)
{
    public ObjectID ObjID;
    public OuterDest Dest = new();

    protected override bool Fields(MessageBody body) => body.Object(ref ObjID) && Dest.Fields(body);
}

/// <summary>Several objects go somewhere.</summary>
public sealed class MessageServerMutilMoving() : ServerMessage(GlobalServerMsg.SERVER_ALL_DEST), IReleaseAble
{
    public struct MovingInfo
    {
        public ObjectID ObjID;
        public OuterDest? Dest;
    }

    public readonly List<MovingInfo> MovingQueue = [];

    /// <summary>
    /// An incoming entry starts as a new struct without a destination, so one is taken from
    /// OuterDest.Create before its fields can be read. An outgoing entry keeps the one it has.
    /// </summary>
    protected override bool Fields(MessageBody body) =>
        body.List(MovingQueue, static (MessageBody body, ref MovingInfo moving) =>
            body.Object(ref moving.ObjID) && (moving.Dest ??= OuterDest.Create()).Fields(body));

    public void Release()
    {
        // The destinations go back before the list is cleared, as the list is what still refers to
        // them. A handler that needs one for longer must copy its values.
        foreach (var moving in MovingQueue)
            OuterDest.Destory(moving.Dest!);
        MovingQueue.Clear();
    }
}

/// <summary>The object hangs on another one, at a place of its own there.</summary>
public abstract class ServerLinkMessage(GlobalServerMsg id) : ServerMessage(id)
{
    public ObjectID Self, Target;
    public OuterPost Postion = new();

    protected override bool Fields(MessageBody body) => body.Object(ref Self) && body.Object(ref Target) && Postion.Fields(body);
}

public sealed class MessageServerLinTo() : ServerLinkMessage(GlobalServerMsg.SERVER_LINK_TO);

public sealed class MessageServerLinMove() : ServerLinkMessage(GlobalServerMsg.SERVER_LINK_MOVE);

public sealed class MessageServerUnlink() : ServerMessage(GlobalServerMsg.SERVER_UNLINK)
{
    public ObjectID ObjID;

    protected override bool Fields(MessageBody body) => body.Object(ref ObjID);
}

/// <summary>Place in the navigation grid and direction in hundredths, in one number.</summary>
public readonly record struct GridWord(uint Word)
{
    /// <summary>
    /// The low 10 bits hold the direction, the 22 above them the index. 5434 is 5 * 1024 + 314, so
    /// Index is 5 and Orient 3.14.
    /// </summary>
    const int OrientBits = 10;

    public uint Index => Word >> OrientBits;
    public float Orient => (Word & ((1 << OrientBits) - 1)) / 100f;
}

public sealed class MessageServerLocationGrid() : ServerMessage(GlobalServerMsg.SERVER_LOCATION_GRID)
{
    public ObjectID ObjID;
    /// <summary>A <see cref="GridWord"/>.</summary>
    public uint GridInfo;

    protected override bool Fields(MessageBody body) => body.Object(ref ObjID) && body.UInt32(ref GridInfo);
}

/// <summary>Where an object goes in the grid.</summary>
public struct GridInfo
{
    public ObjectID ObjID;
    /// <summary>A <see cref="GridWord"/>.</summary>
    public uint Dest;
    public int MoveSpeed, MoveMode;

    public bool Fields(MessageBody body) =>
        body.Object(ref ObjID) && body.UInt32(ref Dest) && body.UInt8(ref MoveSpeed) && body.Int32(ref MoveMode);
}

public sealed class MessageServerGridMoving() : ServerMessage(GlobalServerMsg.SERVER_MOVING_GRID)
{
    /// <summary>
    /// Must not become readonly: Fields would then fill a copy of the struct, and what was read
    /// would be lost.
    /// </summary>
    public GridInfo Moving;

    protected override bool Fields(MessageBody body) => Moving.Fields(body);
}

public sealed class MessageServerMutilGridMoving() : ServerMessage(GlobalServerMsg.SERVER_ALL_DEST_GRID), IReleaseAble
{
    public readonly List<GridInfo> GridList = [];

    protected override bool Fields(MessageBody body)
    {
        // The count takes 32 bits here, so List with its 16-bit count does not fit. Writing sends
        // this number; reading replaces it before Items runs.
        var count = GridList.Count;
        return body.Int32(ref count) && body.Items(GridList, count, static (MessageBody body, ref GridInfo moving) => moving.Fields(body));
    }

    public void Release() => GridList.Clear();
}
