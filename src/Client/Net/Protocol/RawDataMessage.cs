namespace Vela.Client.Core.Protocol;

/// <summary>The body of any message as it travels, for whoever reads or writes it himself.</summary>
public sealed class RawDataMessage : IMessage
{
    public byte[] RawData = [];
    public int Size;

    public int MsgId() => 0;

    public bool Load(LoadArchive ar)
    {
        Size = ar.GetLength() - ar.GetOffset();
        return ar.ReadUserDataNoLen(ref RawData, Size);
    }

    public bool Store(StoreArchive ar) => ar.WriteUserDataNoLen(RawData);
}
