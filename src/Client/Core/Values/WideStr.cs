namespace Vela.Client.Core;

/// <summary>Marks an argument of a custom message that travels as wide text.</summary>
public sealed class WideStr(string content = "")
{
    public string Content = content;

    public static WideStr Make(string content) => new(content);
}
