/*
 * Stands in for both the message factory and the dispatcher of a NetDataProcesser, so that tests
 * can see which messages it cuts from its input. The processer asks for a message, loads it and
 * hands it back to OnMessage, which records it or calls OnReceived.
 */
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Tests;

/// <summary>Decodes every message as its bytes, and keeps what was dispatched in the form "id:hex".</summary>
sealed class TestMessages : IMessageFactory, INetMessageDispatcher
{
    /// <summary>
    /// One instance serves for all messages, so OnMessage must turn it into text before the next is
    /// created.
    /// </summary>
    readonly Message _message = new();

    public List<string> Received { get; } = [];
    /// <summary>Called instead of keeping the message.</summary>
    public Action? OnReceived { get; init; }

    public IMessage CreateMessage(int nMsgId)
    {
        _message.Id = nMsgId;
        return _message;
    }

    public void DestoryMessage(IMessage pMsg) { }

    public void OnMessage(int nNetId, int nMsgId, IMessage msg)
    {
        if (OnReceived is not null)
            OnReceived();
        else
            Received.Add($"{nMsgId}:{Convert.ToHexString(_message.Body.Span)}");
    }

    public NetDataProcesser NewProcesser(Func<bool>? hasTime = null) => new(4096, this) { Dispatcher = this, HasTime = hasTime };

    sealed class Message : IMessage
    {
        public int Id;
        public ReadOnlyMemory<byte> Body;

        public bool Load(LoadArchive ar)
        {
            // Takes what lies between the read position and the end; id 5 with bytes 01 FF is kept
            // as "5:01FF".
            Body = ar.GetData().AsMemory(ar.GetOffset()..ar.GetLength());
            return true;
        }

        public bool Store(StoreArchive ar) => true;
        public int MsgId() => Id;
    }
}
