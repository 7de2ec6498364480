namespace Vela.Client.Core.Protocol;

// The scene, its objects, their record tables and the views.

/// <summary>Whose properties or record a message changes.</summary>
public enum ObjectFlag
{
    /// <summary>An object in the scene, by its id.</summary>
    Object = 0,
    /// <summary>An item in a view: the first half of the id is the view's, the second the item's slot.</summary>
    ViewItem = 1,
    /// <summary>The scene itself.</summary>
    Scene = 2,
    View = 3,
}

/// <summary>The player enters a scene. Properties of the scene follow.</summary>
public sealed class MessageServerEntryScene() : ServerDataMessage(GlobalServerMsg.SERVER_ENTRY_SCENE)
{
    public int DynamicKey, PropCount;
    public ObjectID PlayerId;

    protected override bool Fields(MessageBody body) => body.Int32(ref DynamicKey) && body.Object(ref PlayerId) && body.Int16(ref PropCount);
}

public sealed class MessageServerExitScene() : ServerMessage(GlobalServerMsg.SERVER_EXIT_SCENE);

/// <summary>An object comes into sight. Its properties follow.</summary>
public sealed class MessageServerAddObject() : ServerDataMessage(GlobalServerMsg.SERVER_ADD_OBJECT)
{
    public ObjectID ObjID;
    public OuterPost Post = new();
    public OuterDest Dest = new();
    public int PropCount;

    protected override bool Fields(MessageBody body) =>
        body.Object(ref ObjID) && Post.Fields(body) && Dest.Fields(body) && body.Int16(ref PropCount);
}

public sealed class MessageServerRemoveObject() : ServerMessage(GlobalServerMsg.SERVER_REMOVE_OBJECT)
{
    public ObjectID ObjID;

    protected override bool Fields(MessageBody body) => body.Object(ref ObjID);
}

/// <summary>A count and properties of the scene follow.</summary>
public sealed class MessageServerSceneProperty() : ServerDataMessage(GlobalServerMsg.SERVER_SCENE_PROPERTY);

/// <summary>A count and properties follow.</summary>
public sealed class MessageServerObjectProperty() : ServerDataMessage(GlobalServerMsg.SERVER_OBJECT_PROPERTY)
{
    public ObjectFlag IsView;
    public ObjectID ObjId;

    protected override bool Fields(MessageBody body) => body.Flag(ref IsView) && body.Object(ref ObjId);
}

/// <summary>Properties of several objects in the scene: for each its id, a count and the properties.</summary>
public sealed class MessageServerMutilObjectProp() : ServerDataMessage(GlobalServerMsg.SERVER_ALL_PROP)
{
    public int Count;

    protected override bool Fields(MessageBody body) => body.Int16(ref Count);
}

/// <summary>Several objects come into sight: for each what <see cref="MessageServerAddObject"/> holds.</summary>
public sealed class MessageServerMutilObjectAdd() : ServerDataMessage(GlobalServerMsg.SERVER_ADD_MORE_OBJECT)
{
    public int Count;

    protected override bool Fields(MessageBody body) => body.Int16(ref Count);
}

public sealed class MessageServerMutilObjectRemove() : ServerMessage(GlobalServerMsg.SERVER_REMOVE_MORE_OBJECT), IReleaseAble
{
    public readonly List<ObjectID> Removes = [];

    protected override bool Fields(MessageBody body) => body.List(Removes, static (MessageBody body, ref ObjectID id) => body.Object(ref id));

    public void Release() => Removes.Clear();
}

/// <summary>Says which record table of which object changes.</summary>
public abstract class ServerRecordMessage(GlobalServerMsg id) : ServerDataMessage(id)
{
    public ObjectFlag ObjectFlag;
    public ObjectID ObjId;
    /// <summary>Place of the record in the schema.</summary>
    public int Index;

    protected override bool Fields(MessageBody body) => body.Flag(ref ObjectFlag) && body.Object(ref ObjId) && body.Int16(ref Index);
}

/// <summary>The cells of the new rows follow.</summary>
public sealed class MessageServerRecordAddRow() : ServerRecordMessage(GlobalServerMsg.SERVER_RECORD_ADDROW)
{
    public int RowId, Rows;

    protected override bool Fields(MessageBody body) => base.Fields(body) && body.Int16(ref RowId) && body.Int16(ref Rows);
}

public sealed class MessageServerRecordDelRow() : ServerRecordMessage(GlobalServerMsg.SERVER_RECORD_DELROW)
{
    public int RowId;

    protected override bool Fields(MessageBody body) => base.Fields(body) && body.Int16(ref RowId);
}

/// <summary>Single cells follow, each behind its row and column.</summary>
public sealed class MessageServerRecordGrid() : ServerRecordMessage(GlobalServerMsg.SERVER_RECORD_GRID)
{
    public int Count;

    protected override bool Fields(MessageBody body) => base.Fields(body) && body.Int16(ref Count);
}

public sealed class MessageServerRecordClear() : ServerRecordMessage(GlobalServerMsg.SERVER_RECORD_CLEAR);

/// <summary>A container of the player, such as the bag. Its properties follow.</summary>
public sealed class MessageServerCreateView() : ServerDataMessage(GlobalServerMsg.SERVER_CREATE_VIEW)
{
    public uint ViewId;
    public int Capacity, PropCount;

    protected override bool Fields(MessageBody body) => body.UInt16(ref ViewId) && body.Int16(ref Capacity) && body.Int16(ref PropCount);
}

public sealed class MessageServerDelView() : ServerMessage(GlobalServerMsg.SERVER_DELETE_VIEW)
{
    public uint ViewId;

    protected override bool Fields(MessageBody body) => body.UInt16(ref ViewId);
}

/// <summary>Properties of the view follow.</summary>
public sealed class MessageServerViewProperty() : ServerDataMessage(GlobalServerMsg.SERVER_VIEW_PROPERTY)
{
    public uint ViewId;
    public int PropCount;

    protected override bool Fields(MessageBody body) => body.UInt16(ref ViewId) && body.Int16(ref PropCount);
}

/// <summary>An item comes into a view. Its properties follow.</summary>
public sealed class MessageServerViewAddObject() : ServerDataMessage(GlobalServerMsg.SERVER_VIEW_ADD)
{
    public uint ViewId;
    /// <summary>The item's slot.</summary>
    public int ObjId;
    public int PropCount;

    protected override bool Fields(MessageBody body) => body.UInt16(ref ViewId) && body.Int16(ref ObjId) && body.Int16(ref PropCount);
}

public sealed class MessageServerViewRemoveObject() : ServerMessage(GlobalServerMsg.SERVER_VIEW_REMOVE)
{
    public uint ViewId;
    /// <summary>The item's slot.</summary>
    public int ObjId;

    protected override bool Fields(MessageBody body) => body.UInt16(ref ViewId) && body.Int16(ref ObjId);
}

/// <summary>The items in two slots change places.</summary>
public sealed class MessageServerViewObjectChangePos() : ServerMessage(GlobalServerMsg.SERVER_VIEW_CHANGE)
{
    public int ViewId, Index, NewIndex;

    protected override bool Fields(MessageBody body) => body.Int16(ref ViewId) && body.Int16(ref Index) && body.Int16(ref NewIndex);
}
