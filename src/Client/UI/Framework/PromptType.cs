namespace Vela.Client;

/// <summary>What a message box shows, and whom it answers.</summary>
public partial class PromptType
{
    public enum Style
    {
        OK = 0, CANCEL_OK = 1, InputNone = 2, InputInt = 3, InputFloat = 4, InputAlphanumeric = 5, SUCCESS = 6, FAILED = 7, NONE = 8, BATTLEABILITY = 9,
    }

    /// <param name="option">The box that was answered; none when nobody had to answer.</param>
    public delegate void CallFunction(PromptType? option);
}
