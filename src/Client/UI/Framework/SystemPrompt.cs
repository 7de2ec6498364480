/*
 * Keeps one question to the player at a time in the static _asked and draws it on a single panel.
 * ShowMsgBox answers the box before, stores the new one and asks UIManager for the panel;
 * ShowAsked then draws whatever _asked holds. The buttons, the click beside the box and the
 * countdown end in Answer, which empties _asked, stops the timer, hides the panel and then runs
 * the chosen callback. OnClose drops the question without a callback.
 */
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The game's message box. There is one at a time: a new one answers the one before as if it had been waved away.</summary>
public partial class SystemPrompt : PanelLogic
{
    /// <summary>
    /// Apart from CloseTimer, these are keys for GetString. SureText is the default of ShowMsgBox,
    /// while SureKey steps in when a caller passes an empty text, as WaitMessageBox does by
    /// default.
    /// </summary>
    const string CloseTimer = "SyspromtClose", CancelKey = "Cancel", SureKey = "Sure", TitleKey = "Tip1", SureText = "573";
    const float GrowSeconds = .27f;

    /// <summary>The box that waits for an answer; it may still be loading.</summary>
    static PromptType? _asked;

    Text _title = null!, _content = null!, _sureText = null!, _cancelText = null!;
    Button _cancel = null!;
    UIToggle _never = null!;

    /// <param name="key">With one, the player may choose to see the box no more today; then it counts as answered with yes.</param>
    public static void ShowMsgBox(string strTitle, string strContent, PromptType.Style style = PromptType.Style.OK, PromptType.CallFunction? funOk = null, object? argsOk = null,
        PromptType.CallFunction? funCancel = null, object? argsCancel = null, string sureText = SureText, string cancelText = "", bool bSpaceCancel = true,
        int limitTimeToSure = 0, Action? limitTimeCallBack = null, int limitTimeToClose = 0, string key = "")
    {
        // Checked before anything else, so a box that is skipped today leaves the one now waiting
        // untouched.
        if (key.Length > 0 && Config.GetTimePrefsKey(key) == Clock.Now.DayOfYear)
        {
            funOk?.Invoke(null);
            return;
        }
        // Has to come before the assignment: Answer takes its box from _asked, and would otherwise
        // answer the new one.
        WaveAway();
        _asked = new()
        {
            title = strTitle.Length > 0 ? strTitle : TitleKey, content = strContent, style = style, callback_ok = funOk, okParam = argsOk, callback_cancel = funCancel, cancelParam = argsCancel,
            sureText = sureText, cancelText = cancelText, bSpaceCancel = bSpaceCancel, limitTimeToSure = limitTimeToSure, limitTimeCallBack = limitTimeCallBack,
            limitTimeToClose = limitTimeToClose, prefsKey = key,
        };
        UIManager.CreatePanel<SystemPrompt>();
        // No arguments are handed over, since ShowAsked reads _asked when it runs. If the box has
        // been answered by then, nothing is drawn.
        UIManager.CallPanelFunc<SystemPrompt>(ShowAsked, null);
    }

    static void ShowAsked(PanelLogic panel, Args? args)
    {
        if (_asked is { } prompt)
            ((SystemPrompt)panel).UpdateContent(prompt);
    }

    /// <summary>Shows a box with one button or two, also before the tables are loaded. The choice is 0 for the first and 1 for the other.</summary>
    public static IEnumerator WaitMessageBox(int buttonCount, string content, string confirmBtnString = "", string cancelBtnString = "", Action<int>? onChoose = null)
    {
        // Below zero means no choice yet. Waving away a box with two buttons gives 1, because
        // WaveAway picks its cancel callback; with one button it gives 0.
        var choice = -1;
        if (Instance.Get<GuideUI>() is { } guide)
            guide.ShowMsgBox(buttonCount, content, confirmBtnString, cancelBtnString, () => choice = 0, () => choice = 1);
        else
            ShowMsgBox("", content, buttonCount == 1 ? PromptType.Style.OK : PromptType.Style.CANCEL_OK, _ => choice = 0, funCancel: _ => choice = 1,
                sureText: confirmBtnString, cancelText: cancelBtnString);
        while (choice < 0)
            yield return null;
        onChoose?.Invoke(choice);
    }

    /// <summary>
    /// The handlers are bound to the panel and not to a box: each looks up _asked when it is
    /// clicked, so they serve one box after another.
    /// </summary>
    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        (_title, _content) = (names.Get<Text>("title")!, names.Get<Text>("content")!);
        (_sureText, _cancelText) = (names.Get<Text>("sureText")!, names.Get<Text>("cancelText")!);
        _cancel = names.Get<Button>("cancel")!;
        BindButton(names.Get<Button>("sure"), () => Answer(static prompt => prompt.callback_ok));
        BindButton(_cancel, () => Answer(static prompt => prompt.callback_cancel));
        BindButton(names.Get<Button>("CloseBtn"), () =>
        {
            if (_asked is { bSpaceCancel: true })
                WaveAway();
        }, ButtonAniType.none);
        _never = names.Get<UIToggle>("NeverNotify")!;
        BindToggle(_never, isOn =>
        {
            // Written as soon as the toggle changes, whichever button answers the box later.
            if (_asked is { prefsKey.Length: > 0 } prompt)
                Config.SaveTimePrefsKey(prompt.prefsKey, !isOn);
        });
    }

    public override void PlayOpenAnimation()
    {
        var box = uiComBind!.Get<SceneObject>("TweenRoot")!.transform;
        // A tween left from an earlier opening would go on writing the same scale.
        Tween.KillAll(box);
        box.localScale = Vector3.Zero;
        box.ScaleTo(1, GrowSeconds).Ease(Ease.OutBack).InRealTime();
    }

    /// <summary>Shows what a box says.</summary>
    public void UpdateContent(PromptType prompt)
    {
        // Makes the box that is drawn the one that the buttons and the timer answer, also when a
        // caller comes here directly.
        _asked = prompt;
        _title.text = GetString(prompt.title, StringType.CommonLocal);
        _content.text = prompt.content;
        _sureText.text = GetString(prompt.sureText.Length > 0 ? prompt.sureText : SureKey, StringType.CommonLocal);
        _cancelText.text = GetString(prompt.cancelText.Length > 0 ? prompt.cancelText : CancelKey, StringType.CommonLocal);
        // Other styles leave the cancel button as it was.
        if (prompt.style is PromptType.Style.OK or PromptType.Style.CANCEL_OK)
            _cancel.sceneObject.SetActive(prompt.style == PromptType.Style.CANCEL_OK);
        _never.sceneObject.SetActive(prompt.prefsKey.Length > 0);
        TimerManager.Destroy(CloseTimer);
        // Only one countdown runs, and closing goes first: with 5 seconds to close and 10 to sure,
        // the 5 are counted on the cancel label.
        if (prompt.limitTimeToClose >= 1)
            CountDown(prompt.limitTimeToClose, _cancelText, _cancelText.text);
        else if (prompt.limitTimeToSure > 0)
            CountDown(prompt.limitTimeToSure, _sureText, _sureText.text);
    }

    /// <summary>
    /// Looks its text up as a key first, unlike UpdateContent, which shows the content as it is.
    /// </summary>
    public void UpdateLabelContent(string text) => _content.text = GetString(text, StringType.CommonLocal);

    /// <summary>
    /// The plain label comes in as text, so each tick writes it afresh: "Cancel(3)", then
    /// "Cancel(2)", and not "Cancel(3)(2)".
    /// </summary>
    static void CountDown(int seconds, Text label, string text) => TimerManager.AddTimerCount(CloseTimer, seconds, (left, _) =>
    {
        if (left > 0)
        {
            if (label != null)
                label.text = $"{text}({left})";
            return;
        }
        // Running out calls limitTimeCallBack in place of both button callbacks, whichever label
        // was counting.
        Answer(static prompt => _ => prompt.limitTimeCallBack?.Invoke());
    });

    /// <summary>
    /// For other styles no callback runs, but Answer still hides the box.
    /// </summary>
    static void WaveAway() => Answer(static prompt => prompt.style switch
    {
        PromptType.Style.OK => prompt.callback_ok,
        PromptType.Style.CANCEL_OK => prompt.callback_cancel,
        _ => null,
    });

    /// <summary>Each box is answered once, and is gone when its callback runs: that may well open the next one.</summary>
    static void Answer(Func<PromptType, PromptType.CallFunction?> choose)
    {
        if (_asked is not { } prompt)
            return;
        // Emptied before the callback: a box opened from there waves away what _asked holds, and
        // would answer this one again.
        _asked = null;
        // Left running, the old count could reach zero while the next box is still loading, and
        // would answer that one.
        TimerManager.Destroy(CloseTimer);
        // Hidden after the callback, the panel would take a box opened there with it.
        UIManager.HidePanel(nameof(SystemPrompt));
        choose(prompt)?.Invoke(prompt);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        _asked = null; // hidden with all others, it has no answer
        TimerManager.Destroy(CloseTimer);
    }
}
