namespace Vela.Client.Core.Protocol;

/// <summary>A message of the base protocol.</summary>
public interface IMessage
{
    /// <summary>Decodes the body; true when every field was read.</summary>
    bool Load(LoadArchive ar);
    bool Store(StoreArchive ar);
    int MsgId();
}

/// <summary>Where the message objects of received ids come from and go back to.</summary>
public interface IMessageFactory
{
    IMessage? CreateMessage(int nMsgId);
    void DestoryMessage(IMessage pMsg);
}
