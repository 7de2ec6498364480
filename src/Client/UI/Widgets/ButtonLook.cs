namespace Vela.Client;

/// <summary>How any button says that its time hasn't come yet, or is over: it looks the same on every page.</summary>
public static class ButtonLook
{
    /// <summary>What a button was before it became a word, or told why not.</summary>
    sealed class Before : Script
    {
        public string Caption = "", Instead = "";
        public bool IsReason;
    }

    /// <summary>At half strength it can still be pressed, and then tells why not yet.</summary>
    public static void ShowReady(this Button button, bool ready)
    {
        Restore(button);
        button.looksOff = !ready;
    }

    /// <summary>The same, with the reason in a small line below the caption; without one it is ready.</summary>
    public static void ShowReady(this Button button, string? whyNot)
    {
        button.ShowReady(whyNot is null);
        if (whyNot is not null && Caption(button) is { } label)
            Write(button, label, $"<size=19>{label.text}\n</size><size=16>{LabelTool.White(whyNot)}</size>", isReason: true);
    }

    /// <summary>Gold is what most come to press now.</summary>
    public static void ShowGold(this Button button, bool gold)
    {
        button.Get<UIImage>()!.spriteName = gold ? "common_button_main" : "common_button";
        button.sceneObject.GetAll(Texts, children: true, inactive: true);
        foreach (var text in Texts)
            text.color = gold ? ColorDefine.OnGold : Color.White;
        Texts.Clear();
    }

    static readonly List<Text> Texts = [];

    /// <summary>Some buttons have an empty text of their own, and below it one with a name.</summary>
    static Text? Caption(Button button)
    {
        button.sceneObject.GetAll(Texts, children: true, inactive: true);
        var caption = Texts.Find(static text => text.text.Length > 0) ?? Texts.FirstOrDefault();
        Texts.Clear();
        return caption;
    }

    static void Write(Button button, Text label, string instead, bool isReason)
    {
        var before = button.Get<Before>() ?? button.sceneObject.Add<Before>();
        if (!before.enabled || before.Caption.Length == 0)
            before.Caption = label.text;
        if (before.Caption.Length == 0)
            LogHelper.Error($"[UI] the button {button.name} has no caption");
        label.text = before.Instead = instead;
        (before.enabled, before.IsReason) = (true, isReason);
    }

    /// <summary>A word such as "Taken" stands in its place until the next ShowReady, so this comes after it; none brings the button back, with the reason why it isn't ready.</summary>
    public static void ShowOver(this Button button, string? word)
    {
        if (word is null)
        {
            if (button.Get<Before>() is { IsReason: false })
                Restore(button);
            return;
        }
        if (Caption(button) is not { } label)
            return;
        Write(button, label, LabelTool.GreenString(word), isReason: false);
        button.looksOff = false;
        ShowGround(button, false);
    }

    static void Restore(Button button)
    {
        if (button.Get<Before>() is not { enabled: true } before || Caption(button) is not { } label)
            return;
        if (label.text == before.Instead) // else it has got another caption meanwhile
            label.text = before.Caption;
        before.enabled = false;
        ShowGround(button, true);
    }

    static void ShowGround(Button button, bool shown)
    {
        if (button.targetGraphic.Alive() is { } ground)
            ground.enabled = shown;
    }
}
