using Vela.Client.Core.Protocol;

namespace Vela.Server.Protocol;

/// <summary>Turns messages into bytes, in one buffer that the next message uses again.</summary>
public sealed class MessageWriter
{
    readonly StoreArchive _bytes = new(256);
    readonly ValueList _argument = ValueList.Get();

    /// <summary>The message's id and body.</summary>
    public ReadOnlySpan<byte> Write(IMessage message)
    {
        _bytes.Seek(0);
        _bytes.WriteUInt8((uint)message.MsgId());
        message.Store(_bytes);
        return _bytes.GetData().AsSpan(0, _bytes.GetOffset());
    }

    /// <summary>A <see cref="MessageServerCustom"/>. Lists among the arguments may be long: their cells are written from where they lie.</summary>
    public ReadOnlySpan<byte> Write(int command, Args arguments)
    {
        const int usualBytes = 16; // of a cell: room for thousands is made once
        var cells = 0;
        foreach (var argument in arguments)
            cells += argument is ValueList list ? list.GetCount() : 1;
        _bytes.Seek(0);
        _bytes.RequireLength(cells * usualBytes);
        _bytes.WriteUInt8((uint)GlobalServerMsg.SERVER_CUSTOM);
        _bytes.WriteInt16(1 + cells);
        _argument.Clear();
        _argument.AddInt32(command);
        TypedValues.Store(_bytes, _argument, boolBytes: 0);
        foreach (var argument in arguments)
        {
            _argument.Clear();
            if (argument is bool || argument is not ValueList && !_argument.AddBoxed(argument))
                throw new ArgumentException($"command {command} cannot carry {argument ?? "null"}");
            TypedValues.Store(_bytes, argument as ValueList ?? _argument, boolBytes: 0);
        }
        return _bytes.GetData().AsSpan(0, _bytes.GetOffset());
    }
}
