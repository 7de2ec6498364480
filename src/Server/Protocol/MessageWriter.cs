using Vela.Client.Core;
using Vela.Client.Core.Protocol;

namespace Vela.Server.Protocol;

/// <summary>Turns messages into bytes, in one buffer that the next message uses again.</summary>
public sealed class MessageWriter
{
    readonly StoreArchive _bytes = new(256);

    /// <summary>The message's id and body.</summary>
    public ReadOnlySpan<byte> Write(IMessage message)
    {
        _bytes.Seek(0);
        _bytes.WriteUInt8((uint)message.MsgId());
        message.Store(_bytes);
        return _bytes.GetData().AsSpan(0, _bytes.GetOffset());
    }
}
