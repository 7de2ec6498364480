namespace Vela.Client;

/// <summary>How any button says that its time hasn't come yet, or is over: it looks the same on every page.</summary>
public static class ButtonLook
{
    /// <summary>What a button was before it became a word, or told why not.</summary>
    sealed class Before : Script
    {
        public string Caption = "", Instead = "";
    }

    /// <summary>At half strength it can still be pressed, and then tells why not yet.</summary>
    public static void ShowReady(this Button button, bool ready)
    {
        ShowOver(button, null);
        button.looksOff = !ready;
    }

    /// <summary>The same, with the reason in a small line below the caption; without one it is ready.</summary>
    public static void ShowReady(this Button button, string? whyNot)
    {
        button.ShowReady(whyNot is null);
        if (whyNot is not null && Caption(button) is { } label)
            Write(button, label, $"<size=19>{label.text}\n</size><size=16>{LabelTool.White(whyNot)}</size>");
    }

    static readonly List<Text> Texts = [];

    /// <summary>Some buttons have an empty text of their own, and below it one with a name.</summary>
    static Text? Caption(Button button)
    {
        Texts.Clear();
        button.sceneObject.GetAll(Texts, children: true, inactive: true);
        return Texts.Find(static text => text.text.Length > 0) ?? Texts.FirstOrDefault();
    }

    static void Write(Button button, Text label, string instead)
    {
        var before = button.Get<Before>() ?? button.sceneObject.Add<Before>();
        if (!before.enabled || before.Caption.Length == 0)
            before.Caption = label.text;
        label.text = before.Instead = instead;
        before.enabled = true;
    }

    /// <summary>A word such as "Taken" stands in its place; none brings the button back.</summary>
    public static void ShowOver(this Button button, string? word)
    {
        var before = button.Get<Before>();
        if (Caption(button) is not { } label || word is null && before is not { enabled: true })
            return;
        if (word is not null)
        {
            Write(button, label, LabelTool.GreenString(word));
            button.looksOff = false;
        }
        else
        {
            if (label.text == before!.Instead) // else it has got another caption meanwhile
                label.text = before.Caption;
            before.enabled = false;
        }
        if (button.targetGraphic.Alive() is { } ground)
            ground.enabled = word is null;
    }
}
