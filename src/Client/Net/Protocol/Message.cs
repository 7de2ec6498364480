namespace Vela.Client.Core.Protocol;

/// <summary>
/// A message of the base protocol. Client and server share its class: one writes it, the other reads it.
/// Received ones are used again for the next message of their id.
/// </summary>
public abstract class Message(int id) : IMessage
{
    public int MsgId() => id;
    public virtual bool Load(LoadArchive ar) => Fields(new MessageBody(ar));
    public virtual bool Store(StoreArchive ar) => Fields(new MessageBody(ar));

    /// <summary>The fields in the order in which they travel; some messages have none.</summary>
    protected virtual bool Fields(MessageBody body) => true;
}

public abstract class ServerMessage(GlobalServerMsg id) : Message((int)id);

/// <summary>A server message that ends in data of an object, which only its schema explains.</summary>
public abstract class ServerDataMessage(GlobalServerMsg id) : ServerMessage(id)
{
    /// <summary>Received: stands at the data, and is valid until the message's handler returns.</summary>
    public LoadArchive LoadAr { get; private set; } = null!;

    /// <summary>To be sent: the data.</summary>
    public StoreArchive Data { get; } = new(64);

    public sealed override bool Load(LoadArchive ar)
    {
        LoadAr = ar;
        return base.Load(ar);
    }

    public sealed override bool Store(StoreArchive ar) =>
        base.Store(ar) && ar.WriteUserDataNoLen(Data.GetData().AsSpan(0, Data.GetOffset()));
}

public abstract class ClientMessage(GlobalClineMsgId id) : Message((int)id);

/// <summary>Makes the messages of one direction by their id. One of each id waits to be used again.</summary>
public class MessageFactory<T> : IMessageFactory where T : Message
{
    static readonly Dictionary<int, Type> Classes = typeof(T).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract)
        .ToDictionary(type => Make(type).MsgId());

    readonly Dictionary<int, IMessage> m_pCaches = [];

    public IMessage? CreateMessage(int nMsgId)
    {
        if (m_pCaches.Remove(nMsgId, out var idle))
            return idle;
        return Classes.TryGetValue(nMsgId, out var type) ? Make(type) : null;
    }

    public void DestoryMessage(IMessage pMsg)
    {
        (pMsg as IReleaseAble)?.Release();
        m_pCaches[pMsg.MsgId()] = pMsg;
    }

    static IMessage Make(Type type) => (IMessage)Activator.CreateInstance(type)!;
}

public sealed class ServerMsgFactory : MessageFactory<ServerMessage>;
