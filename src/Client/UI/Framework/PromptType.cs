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

    /// <summary>Texts or their keys. The content is shown as it is.</summary>
    public string title = "", content = "", sureText = "", cancelText = "";
    public CallFunction? callback_ok, callback_cancel;
    public Style style = Style.NONE;
    /// <summary>For the callbacks.</summary>
    public object? okParam, cancelParam;
    /// <summary>A click beside the box answers it: as the only button, or as the one that cancels.</summary>
    public bool bSpaceCancel;
    /// <summary>Under this key the player may choose to see it no more today.</summary>
    public string prefsKey = "";
    /// <summary>Seconds until it goes by itself, counted on one of the buttons.</summary>
    public int limitTimeToClose, limitTimeToSure;
    public Action? limitTimeCallBack;
}
