namespace Vela.Client;

/// <summary>How any button says that its time hasn't come yet, or is over: it looks the same on every page.</summary>
public static class ButtonLook
{
    /// <summary>What a button was before it became a word.</summary>
    sealed class Before : Script
    {
        public string Caption = "";
    }

    /// <summary>At half strength it can still be pressed, and then tells why not yet.</summary>
    public static void ShowReady(this Button button, bool ready)
    {
        ShowOver(button, null);
        button.looksOff = !ready;
    }

    /// <summary>A word such as "Taken" stands in its place; none brings the button back.</summary>
    public static void ShowOver(this Button button, string? word)
    {
        var before = button.Get<Before>();
        if (button.GetInChildren<Text>(inactive: true) is not { } label || word is null && before is not { enabled: true })
            return;
        if (word is null)
            label.text = before!.Caption;
        else
        {
            before ??= button.sceneObject.Add<Before>();
            if (!before.enabled || before.Caption.Length == 0)
                before.Caption = label.text;
            label.text = LabelTool.GreenString(word);
            button.looksOff = false;
        }
        before!.enabled = word is not null;
        if (button.targetGraphic.Alive() is { } ground)
            ground.enabled = word is null;
    }
}
