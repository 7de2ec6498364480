using Vela.Client.Core.Protocol;

namespace Vela.Client.Core.Net;

public interface INetMessageDispatcher
{
    /// <param name="msg">Valid during the call, with all that it holds.</param>
    void OnMessage(int nNetId, int nMsgId, IMessage msg);
}

/// <summary>
/// Turns what the game server sends into messages and hands them on. A frame that cannot be read is dropped with one
/// line in the log; only a frame without end closes the connection. Main thread only.
/// </summary>
public sealed class NetDataProcesser(int nDataSize, IMessageFactory msgFactory) : INetDataProcesser
{
    static readonly byte[] PlainIds = MakePlainIds();

    readonly FrameReader _stream = new(nDataSize);
    readonly BufferData _unpacked = new();
    // The frames of a batch have their own, since the batch itself is still being read.
    readonly FrameReader _batch = new();
    readonly BufferData _unpackedInBatch = new();
    readonly BufferData _expanded = new();
    bool m_bSimpleProtocal;

    public INetMessageDispatcher? Dispatcher { get; set; }
    public int NetID { get; set; }

    public void SetSimpleProtocol(bool bUseSampleProtocol) => m_bSimpleProtocal = bUseSampleProtocol;
    public void CleanUp() => _stream.Reset();

    public bool OnReciveData(ReadOnlySpan<byte> data)
    {
        if (_stream.Overflowed)
            return false;
        var room = _stream.Data.Length;
        while (_stream.Next(ref data, out var length))
        {
            if (length > 0)
                OnMessage(_stream.Data, length, inBatch: false);
            else
                Note("recv empty message");
        }
        if (_stream.Data.Length > room)
            Note($"socket inc buffer(size:{_stream.Data.Length}).");
        if (_stream.Overflowed)
            Report($"a frame longer than {FrameReader.LongestMessage} bytes, the connection is closed");
        return !_stream.Overflowed;
    }

    void OnMessage(byte[] data, int size, bool inBatch)
    {
        var id = data[0];
        if (id == (int)GlobalServerMsg.SERVER_IDLE)
            return;
        if (PlainIds[id] is var plainId and > 0)
        {
            var unpacked = inBatch ? _unpackedInBatch : _unpacked;
            if (!Unpack(data.AsSpan(1, size - 1), plainId, id, unpacked))
                return;
            (id, data, size) = (plainId, unpacked.Data, unpacked.Length);
        }
        if (id == (int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS)
        {
            if (inBatch)
                Report("a batch in a batch");
            else
                OnBatch(data.AsSpan(1, size - 1));
            return;
        }
        if (m_bSimpleProtocal && SimpleProtocol.Expand(data.AsSpan(0, size), _expanded))
            (data, size) = (_expanded.Data, _expanded.Length);
        Dispatch(id, data, size);
    }

    void OnBatch(ReadOnlySpan<byte> frames)
    {
        _batch.Reset();
        while (_batch.Next(ref frames, out var length))
            if (length > 0)
                OnMessage(_batch.Data, length, inBatch: true);
    }

    /// <summary>Writes the id and the unpacked body.</summary>
    static bool Unpack(ReadOnlySpan<byte> block, byte id, byte packedId, BufferData target)
    {
        try
        {
            var size = QuickLz.UnpackedSize(block);
            if (size > PackedMessages.LargestBody)
            {
                Report($"decompress size error{id}_{(GlobalServerMsg)packedId}");
                return false;
            }
            target.Clear();
            target.Append([id]);
            QuickLz.Unpack(block, target.Room((int)size));
            target.Grow((int)size);
            return true;
        }
        catch (InvalidDataException e)
        {
            Report($"decompress exception(protocolid:{id}):{e.Message}");
            return false;
        }
    }

    void Dispatch(int id, byte[] data, int size)
    {
        try
        {
            if (msgFactory.CreateMessage(id) is not { } message)
            {
                LogHelper.WarningFormat("create message failed(id:{0})", id);
                return;
            }
            try
            {
                if (message.Load(LoadArchive.Load(data, 1, size)))
                    Dispatcher?.OnMessage(NetID, id, message);
                else
                    LogHelper.ErrorFormat("parse message failed(id:{0})", id);
            }
            finally
            {
                msgFactory.DestoryMessage(message);
            }
        }
        catch (Exception e) // one message that fails must not stop the next
        {
            LogHelper.Exception(e);
        }
    }

    static void Report(string what)
    {
        var text = $"[NetDataProcesser.OnMessage]{what}";
        LogHelper.Warning(text);
        SharedEvent.Fire<SysEventNetErrMessage, string>(text, static (e, text) => e.Msg = text);
    }

    static void Note(string what) => SharedEvent.Fire<SysEventLog, string>(what,
        static (e, what) => (e.LogType, e.LogString) = ((int)EmLogType.EM_LOG_WARNING, what));

    static byte[] MakePlainIds()
    {
        var ids = new byte[256];
        foreach (var (packed, plain) in PackedMessages.Ids)
            ids[(int)packed] = (byte)plain;
        ids[(int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS] = (int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS;
        return ids;
    }
}
