/*
 * OpenExchange packs the limit, texts and callbacks into OpenParams, and OnOpen writes the texts
 * and starts the counter with them. The chosen number reaches the caller through
 * onNumChangeCallback alone, since onBuyCallback takes no argument. The caller therefore has to
 * remember the last number it heard.
 */
namespace Vela.Client;

/// <summary>Asks how many times to exchange something.</summary>
public sealed class CommonExchangePanel : DialogPanel
{
    /// <summary>True when the box may close.</summary>
    public delegate bool OnClickBuyEvent();

    public sealed class OpenParams
    {
        public string titleStr = "", contentStr = "", btnStr = "";
        public int limitCount;
        public Action<int>? onNumChangeCallback;
        public OnClickBuyEvent? onBuyCallback;
    }

    /// <summary>
    /// Keys of texts. Title also serves as the usual text of the button.
    /// </summary>
    const string Title = "821", Content = "822", TooMany = "756", ChooseFirst = "757";

    OpenParams? _params;

    HowMany Count => Child<HowMany>("Count");

    /// <param name="action1">Called when the player wants it.</param>
    /// <param name="action2">Hears each number that is chosen.</param>
    public static void OpenExchange(int limit, OnClickBuyEvent? action1, Action<int>? action2, string? title, string? content, string? btn)
    {
        // Null and empty both mean the usual text, so a caller can't ask for a blank one.
        static string Or(string? text, string usual) => string.IsNullOrEmpty(text) ? Local(usual) : text;
        UIManager.CreatePanel<CommonExchangePanel>(true,
        [
            new OpenParams { limitCount = limit, onBuyCallback = action1, onNumChangeCallback = action2, titleStr = Or(title, Title), contentStr = Or(content, Content), btnStr = Or(btn, Title) },
        ]);
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Comfirm"), OnClickBuyItem);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _params = showParams is [OpenParams given, ..] ? given : null;
        Write("title", _params?.titleStr ?? "");
        Write("TextContent", _params?.contentStr ?? "");
        Write("TextBtn", _params?.btnStr ?? "");
        // The callback looks up _params when a number changes, not when it is set, so after
        // OnLeave a late change reaches nobody.
        Count.Begin(0, _params?.limitCount ?? 0, 0, count => _params?.onNumChangeCallback?.Invoke(count), static _ => SystemText.ShowNoneSystemText(TooMany, 2));
    }

    void OnClickBuyItem()
    {
        // Without a buyer the button does nothing and the box stays open.
        if (_params?.onBuyCallback is not { } buy)
            return;
        // With 0 chosen the buyer isn't called. If it returns false, the box stays open and the
        // player may choose again.
        if (Count.Value < 1)
            SystemText.ShowNoneSystemText(ChooseFirst, 2);
        else if (buy())
            HideSelf();
    }

    protected override void OnLeave() => _params = null;
}
