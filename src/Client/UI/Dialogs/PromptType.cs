namespace Vela.Client;

/// <summary>What a message box shows, and whom it answers.</summary>
public sealed class PromptType : IObject
{
    public enum Style
    {
        /// <summary>One button; a tap beside the box is as good as that.</summary>
        OK = 0,
        /// <summary>Two buttons; a tap beside the box cancels.</summary>
        CANCEL_OK = 1,
        InputNone = 2, InputInt = 3, InputFloat = 4, InputAlphanumeric = 5, SUCCESS = 6, FAILED = 7,
        /// <summary>Two buttons; a tap beside the box answers nobody.</summary>
        NONE = 8,
        BATTLEABILITY = 9,
    }

    /// <param name="option">The box that was answered; none when nobody had to answer.</param>
    public delegate void CallFunction(PromptType? option);

    /// <summary>A text or its key.</summary>
    public string title = "";
    public string content = "";
    public Style style = Style.NONE;
    public CallFunction? callback_ok, callback_cancel;
    /// <summary>For the callbacks, which get them with the box.</summary>
    public object? okParam, cancelParam;
    /// <summary>Texts or keys; empty for the usual ones.</summary>
    public string sureText = "", cancelText = "";
    /// <summary>A tap beside the box answers it.</summary>
    public bool bSpaceCancel;
    /// <summary>Remembers under this name that the player doesn't want to be asked again today.</summary>
    public string prefsKey = "";
    /// <summary>Lets the player say so.</summary>
    public bool isSaveTip;

    /// <summary>The player hasn't asked for it: see <see cref="Notices.AskNow"/>.</summary>
    internal bool comesByItself;
    /// <summary>By the player, or by its time.</summary>
    internal bool isAnswered;

    /// <summary>Seconds after which the box goes by itself, counted on the cancel button or else on the other; 0 for never.</summary>
    public int limitTimeToClose, limitTimeToSure;
    /// <summary>Called then, in place of an answer.</summary>
    public Action? limitTimeCallBack;

    /// <summary>Seconds until a <see cref="CountDownPrompt"/> cancels itself.</summary>
    public int countDownTime;

    /// <summary>Begins anew. One from the pool is as good as a new one.</summary>
    public void Reset()
    {
        title = content = sureText = cancelText = prefsKey = "";
        style = Style.NONE;
        callback_ok = callback_cancel = null;
        okParam = cancelParam = null;
        bSpaceCancel = isSaveTip = comesByItself = isAnswered = false;
        limitTimeToClose = limitTimeToSure = countDownTime = 0;
        limitTimeCallBack = null;
    }

    /// <summary>Back into the pool, for whoever took it from there. The boxes don't do that: who was answered may still hold it.</summary>
    public void Dispose() => PoolManagerUtils.PushObject(PoolManagerUtils.PoolKey.Object_PromptType, this);

    /// <summary>Seconds after which the box goes by itself; 0 for never.</summary>
    internal int SecondsToAnswer => CountsOnCancel ? limitTimeToClose : limitTimeToSure;
    internal bool CountsOnCancel => limitTimeToClose > 0;

    /// <summary>Whom a tap beside the box answers.</summary>
    internal CallFunction? SpaceCallback => style switch
    {
        Style.OK => callback_ok,
        Style.CANCEL_OK => callback_cancel,
        _ => null,
    };
}
