using Vela.Client.Core.Protocol;

namespace Vela.Client.Core.Net;

/// <summary>
/// Some messages have a second id, under which their body travels as a <see cref="QuickLz"/> block;
/// a batch holds whole frames in such a block.
/// </summary>
public static class PackedMessages
{
    /// <summary>What a block may hold at most.</summary>
    public const int LargestBody = 0xFFFE;

    internal static readonly (GlobalServerMsg Packed, GlobalServerMsg Plain)[] Ids =
    [
        (GlobalServerMsg.SERVER_CP_CUSTOM, GlobalServerMsg.SERVER_CUSTOM),
        (GlobalServerMsg.SERVER_CP_ADD_OBJECT, GlobalServerMsg.SERVER_ADD_OBJECT),
        (GlobalServerMsg.SERVER_CP_RECORD_ADDROW, GlobalServerMsg.SERVER_RECORD_ADDROW),
        (GlobalServerMsg.SERVER_CP_VIEW_ADD, GlobalServerMsg.SERVER_VIEW_ADD),
        (GlobalServerMsg.SERVER_CP_ALL_DEST, GlobalServerMsg.SERVER_ALL_DEST),
        (GlobalServerMsg.SERVER_CP_ALL_PROP, GlobalServerMsg.SERVER_ALL_PROP),
        (GlobalServerMsg.SERVER_CP_ADD_MORE_OBJECT, GlobalServerMsg.SERVER_ADD_MORE_OBJECT),
        (GlobalServerMsg.SERVER_CP_ALL_DEST_EX, GlobalServerMsg.SERVER_ALL_DEST_EX),
        (GlobalServerMsg.SERVER_CP_RECORD_TABLE, GlobalServerMsg.SERVER_RECORD_TABLE),
        (GlobalServerMsg.SERVER_CP_PROPERTY_TABLE, GlobalServerMsg.SERVER_PROPERTY_TABLE),
        (GlobalServerMsg.SERVER_CP_LOGIN_SUCCEED, GlobalServerMsg.SERVER_LOGIN_SUCCEED),
        (GlobalServerMsg.SERVER_CP_LOCATION_GRID, GlobalServerMsg.SERVER_LOCATION_GRID),
        (GlobalServerMsg.SERVER_CP_MOVING_GRID, GlobalServerMsg.SERVER_MOVING_GRID),
        (GlobalServerMsg.SERVER_CP_ALL_DEST_GRID, GlobalServerMsg.SERVER_ALL_DEST_GRID),
    ];
}

/// <summary>Makes the packed forms of messages, on the server's side. What it returns is valid until its next call.</summary>
public sealed class MessagePacker(int level = 1)
{
    static readonly Dictionary<int, int> PackedIds = PackedMessages.Ids.ToDictionary(i => (int)i.Plain, i => (int)i.Packed);

    readonly BufferData _packed = new();
    readonly BufferData _batch = new();

    /// <summary>The message with its body packed, or as it is where that cannot be or does not help.</summary>
    public ReadOnlySpan<byte> Pack(ReadOnlySpan<byte> message)
    {
        if (!PackedIds.TryGetValue(message[0], out var id) || message.Length - 1 > PackedMessages.LargestBody)
            return message;
        var packed = Pack(id, message[1..]);
        return packed.Length < message.Length ? packed : message;
    }

    /// <summary>What was added and never taken is no part of the next batch.</summary>
    public void BeginBatch() => _batch.Clear();

    /// <summary>Adds a message to the batch; false when it no longer fits.</summary>
    public bool AddToBatch(ReadOnlySpan<byte> message)
    {
        var before = _batch.Length;
        FrameCodec.Write(_batch, message);
        if (_batch.Length <= PackedMessages.LargestBody)
            return true;
        _batch.Cut(before);
        return false;
    }

    /// <summary>One message that holds all those added.</summary>
    public ReadOnlySpan<byte> TakeBatch()
    {
        var packed = Pack((int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS, _batch.Content);
        _batch.Clear();
        return packed;
    }

    ReadOnlySpan<byte> Pack(int id, ReadOnlySpan<byte> body)
    {
        _packed.Clear();
        var room = _packed.Room(1 + body.Length + QuickLz.MostHeader);
        room[0] = (byte)id;
        _packed.Grow(1 + QuickLz.Pack(body, room[1..], level));
        return _packed.Content;
    }
}
