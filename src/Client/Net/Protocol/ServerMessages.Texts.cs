/*
 * Carries texts, menus and feature commands between bytes and fields, with one Fields method for
 * both directions. A text at the end of a body runs up to a zero, while menu texts stand behind
 * their length. Messages with lists empty them in Release, so that the next body does not add to
 * old entries.
 */
namespace Vela.Client.Core.Protocol;

// What the server says, and the messages of the game's features.

public sealed class MessageServerSpeech() : ServerMessage(GlobalServerMsg.SERVER_SPEECH)
{
    public ObjectID Speecher;
    public string Content = "";

    protected override bool Fields(MessageBody body) => body.Object(ref Speecher) && body.WideStrNoLen(ref Content);
}

public sealed class MessageServerSysInfo() : ServerMessage(GlobalServerMsg.SERVER_SYSTEM_INFO)
{
    public int InfoType;
    public string Content = "";

    protected override bool Fields(MessageBody body) => body.Int16(ref InfoType) && body.WideStrNoLen(ref Content);
}

public sealed class MessageServerWarning() : ServerMessage(GlobalServerMsg.SERVER_WARNING)
{
    public int WarningType;
    public string WarningInfo = "";

    protected override bool Fields(MessageBody body) => body.Int16(ref WarningType) && body.WideStrNoLen(ref WarningInfo);
}

public sealed class MessageServerGMCC() : ServerMessage(GlobalServerMsg.SERVER_FROM_GMCC)
{
    public int Id;
    public string Name = "", Info = "";

    /// <summary>
    /// The name fills its whole fixed width however short it is, so Info starts at the same offset
    /// in each message.
    /// </summary>
    protected override bool Fields(MessageBody body) => body.Int32(ref Id) && body.Name(ref Name) && body.WideStrNoLen(ref Info);
}

public sealed class MessageServerMenu() : ServerMessage(GlobalServerMsg.SERVER_MENU), IReleaseAble
{
    public ObjectID ObjId;
    public List<MenuData> Menus = [];

    protected override bool Fields(MessageBody body) =>
        body.Object(ref ObjId) && body.List(Menus, static (MessageBody body, ref MenuData menu) =>
            body.UInt8(ref menu.nType) && body.Int16(ref menu.nMark) && body.WideStr(ref menu.info));

    /// <summary>
    /// A new list instead of Clear: whoever kept the old one still has its entries.
    /// </summary>
    public void Release() => Menus = [];
}

public sealed class MessageServerMenuClear() : ServerMessage(GlobalServerMsg.SERVER_CLEAR_MENU);

/// <summary>A command of one of the game's features with its arguments, which may hold no booleans.</summary>
public sealed class MessageServerCustom() : ServerMessage(GlobalServerMsg.SERVER_CUSTOM), IReleaseAble
{
    public int Cmd;
    public readonly ValueList Args = ValueList.Get();

    protected override bool Fields(MessageBody body)
    {
        // The count includes the command: 3 means Cmd and two arguments. A received count below 1
        // is refused, since not even the command would be there.
        var count = 1 + Args.GetCount();
        return body.Int16(ref count) && count > 0 && body.Tagged(ref Cmd) && body.Values(Args, count - 1, boolBytes: 0);
    }

    /// <summary>
    /// The same list serves the next command, so arguments needed later must be copied before this.
    /// </summary>
    public void Release() => Args.Clear();
}
