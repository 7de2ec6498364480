namespace Vela.Client;

/// <summary>
/// Marks a method (id, arguments, context) that handles a command of the server while the player's role exists.
/// It may be a static one of any class, or one of the role itself; a panel's handler is called from there. A command
/// without any is noted in the log when it first comes.
/// </summary>
/// <param name="order">Where methods share a command, the lower comes first.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ReplyAttribute(CallbackDefine id, int order = 0) : Attribute
{
    public CallbackDefine Id => id;
    public int Order => order;
}
