namespace Vela.Client.Core.Protocol;

/// <summary>A message of the base protocol.</summary>
public interface IMessage
{
    /// <summary>Decodes the body; true when every field was read.</summary>
    bool Load(LoadArchive ar);
    bool Store(StoreArchive ar);
    int MsgId();
}
