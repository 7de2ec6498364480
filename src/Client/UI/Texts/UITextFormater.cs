namespace Vela.Client;

/// <summary>How a counting text writes its number.</summary>
public class UITextFormater
{
    public virtual string FormatString(long value) => value.ToString();
}
