/*
 * Opens a box with a number field and hands the number to one of two callbacks. ShowIntInput
 * creates the panel if need be and has the manager run Init on it, which sets texts and bounds and
 * binds both buttons to Answer. Leaving the field corrects what was written when there are bounds;
 * Answer reads it again through the same Value, so either callback gets a number within them.
 */
namespace Vela.Client;

/// <summary>Asks the player for a whole number.</summary>
public class SystemInputPrompt : DialogPanel
{
    const float DigitWidth = 20;

    Text txtTitle = null!, txtContent = null!;
    Button btnSure = null!, btnCancel = null!;
    InputField input = null!;
    int min, max;

    /// <param name="LimiteNum">How many characters it may have.</param>
    /// <param name="cancelCallback">Gets what was written, too.</param>
    public static void ShowIntInput(string title, string content, int LimiteNum = 9, Action<int>? okCallback = null, Action<int>? cancelCallback = null,
        int minNum = int.MinValue, int maxNum = int.MaxValue)
    {
        if (!UIManager.HasPanel<SystemInputPrompt>())
            UIManager.CreatePanel<SystemInputPrompt>();
        UIManager.CallPanelFunc<SystemInputPrompt>((panel, _) => ((SystemInputPrompt)panel).Init(title, content, InputContent.Integer, LimiteNum, okCallback, cancelCallback, minNum, maxNum), null);
    }

    /// <summary>For <see cref="UIManager.CallPanelFunc{T}(UIManager.OnCallView, Args)"/>, with what <see cref="Init(string, string, InputContent, int, Action{int}, Action{int}, int, int)"/> takes.</summary>
    public static void CallShow(PanelLogic panel, Args? args)
    {
        if (panel is SystemInputPrompt prompt && args is [string title, string content, InputContent kind, int limit, var sure, var cancel, int least, int most])
            prompt.Init(title, content, kind, limit, sure as Action<int>, cancel as Action<int>, least, most);
    }

    public override void OnInit()
    {
        base.OnInit();
        (txtTitle, txtContent) = (Child<Text>("title"), Child<Text>("content"));
        (btnSure, btnCancel) = (Child<Button>("sure"), Child<Button>("cancel"));
        input = Child<InputField>("Input");
        // Added once here, since Init runs again for each new question.
        input.onEndEdit.Add(onInputEndInt);
    }

    /// <summary>Asks, in place of what was asked before.</summary>
    public void Init(string title, string content, InputContent contentType, int limit, Action<int>? sure, Action<int>? cancel, int least, int most)
    {
        (txtTitle.text, txtContent.text) = (title, content);
        (min, max) = (least, most);
        (input.contentType, input.characterLimit) = (contentType, limit);
        // A limit of 9 makes the field 180 wide.
        input.sceneObject.rect!.SetSize(axis: 0, limit * DigitWidth);
        input.text = HasBounds ? min.ToString() : "";
        BindButton(btnSure, () => Answer(sure));
        BindButton(btnCancel, () => Answer(cancel));
    }

    /// <summary>
    /// One bound is enough; the whole range of int stands for none.
    /// </summary>
    bool HasBounds => min != int.MinValue || max != int.MaxValue;

    /// <summary>What is written, within the bounds. Without any, nothing written is 0.</summary>
    int Value(string text) => Math.Clamp(TemplateUtilTools.IntParse(text, HasBounds ? min : 0), min, max);

    void Answer(Action<int>? callback)
    {
        // The number is read before the panel hides, and the callback comes last, so that it may
        // open the prompt again without its being hidden afterwards.
        var number = Value(input.text);
        HideSelf();
        callback?.Invoke(number);
    }

    void onInputEndInt(string text)
    {
        // Without bounds the text stays as written, even when empty.
        if (!HasBounds)
            return;
        // With bounds 1 to 99, 150 becomes 99 and brings the message, while an empty field becomes
        // 1 without one, as both sides then fall back to min.
        var number = Value(text);
        if (TemplateUtilTools.IntParse(text, min) != number)
            SystemText.ShowNoneSystemText("SystemInputPrompt_OutLimite", 2);
        input.text = number.ToString();
    }
}
