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
    readonly Dictionary<int, (int RealId, bool Compressed)> m_dictTranslates = UsualTranslations();
    readonly FrameReader _stream = new(nDataSize);
    readonly BufferData _unpacked = new();
    // The frames of a batch have their own, since the batch itself is still being read.
    readonly FrameReader _batch = new();
    readonly BufferData _unpackedInBatch = new();
    readonly BufferData _expanded = new();
    /// <summary>Messages for which a frame had no time, in memory of their own.</summary>
    readonly Queue<(int Id, byte[] Data)> _waiting = [];
    bool m_bSimpleProtocal;

    /// <summary>Whether this frame has time for another message. Without it all are handed on as they come.</summary>
    public Func<bool>? HasTime { get; init; }

    public INetMessageDispatcher? Dispatcher { get; set; }
    public int NetID { get; set; }

    public void SetSimpleProtocol(bool bUseSampleProtocol) => m_bSimpleProtocal = bUseSampleProtocol;
    public bool IsUseSimpleProtocol() => m_bSimpleProtocal;

    public void CleanUp()
    {
        _stream.Reset();
        _waiting.Clear();
    }

    public bool HandOnWaiting()
    {
        while (_waiting.Count > 0)
        {
            if (HasTime?.Invoke() == false)
                return false;
            var (id, data) = _waiting.Dequeue();
            DispatchNow(id, data, data.Length);
        }
        return true;
    }

    /// <summary>From now on messages that come under one id are read as those of another, unpacked first if need be.</summary>
    public void AddTraslateMessage(int nMsgId, int nRealId, bool bCompressed) => m_dictTranslates[nMsgId] = (nRealId, bCompressed);

    /// <summary>The id by which a message is read, and whether its body is packed.</summary>
    public int TranslateMessage(int nMsgId, ref bool bCompressed)
    {
        (var realId, bCompressed) = m_dictTranslates.TryGetValue(nMsgId, out var known) ? known : (nMsgId, false);
        return realId;
    }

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
        var isPacked = false;
        var id = TranslateMessage(data[0], ref isPacked);
        if (id == (int)GlobalServerMsg.SERVER_IDLE)
            return;
        if (isPacked)
        {
            var unpacked = inBatch ? _unpackedInBatch : _unpacked;
            if (!Unpack(data.AsSpan(1, size - 1), id, packedId: data[0], unpacked))
                return;
            (data, size) = (unpacked.Data, unpacked.Length);
        }
        data[0] = (byte)id;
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
    static bool Unpack(ReadOnlySpan<byte> block, int id, int packedId, BufferData target)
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
            target.Append([(byte)id]);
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
        if (_waiting.Count > 0 || HasTime?.Invoke() == false)
            _waiting.Enqueue((id, data[..size]));
        else
            DispatchNow(id, data, size);
    }

    void DispatchNow(int id, byte[] data, int size)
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

    static Dictionary<int, (int, bool)> UsualTranslations()
    {
        var translations = PackedMessages.Ids.ToDictionary(i => (int)i.Packed, i => ((int)i.Plain, true));
        translations[(int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS] = ((int)GlobalServerMsg.SERVER_MSG_BATCH_COMPRESS, true);
        return translations;
    }
}
