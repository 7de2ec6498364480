namespace Vela.Client;

/// <summary>
/// Marks a method (id, arguments, context) that handles a command of the server while the player's role exists.
/// It may be a static one of any class, or one of the role itself; a panel's handler is called from there. A command
/// without any is noted in the log when it first comes.
/// </summary>
/// <param name="order">Where methods share a command, the lower comes first.</param>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ReplyAttribute(CallbackDefine id, int order = 0) : Attribute
{
    /// <summary>Handles only what has this first argument, a value of an enum: features share a command that way.</summary>
    public ReplyAttribute(CallbackDefine id, object sub) : this(id) => Sub = Convert.ToInt32(sub);

    public CallbackDefine Id => id;
    public int Order => order;
    /// <summary>None for all that the command brings.</summary>
    public int? Sub { get; }
}
