namespace Vela.Client;

/// <summary>Escape does what a click on the cross would do, or one beside the panel.</summary>
static class CloseKey
{
    const string Cross = "common_close", Cancel = "cancel", Close = "close";

    static readonly List<Button> Buttons = [];

    /// <summary>Of all these panels the one in front goes that can.</summary>
    public static void Press(IEnumerable<PanelLogic> panels)
    {
        foreach (var panel in panels.Where(static panel => panel.IsAlive() && panel.isShowing).OrderByDescending(static panel => panel.Get<Canvas>()!.sortingOrder).ToArray())
        {
            Buttons.Clear();
            panel.sceneObject.GetAll(Buttons, children: true);
            if (Buttons.FindLast(static button => button.sceneObject.activeInHierarchy && Closes(button)) is { } button)
                button.onClick.Raise();
            else if (panel.Get<UIBackground>() is { isClickClose: true } background)
                background.OnClickClose();
            else
                continue;
            return;
        }
    }

    static bool Closes(Button button) =>
        button.name == Cancel || button.name.Contains(Close, StringComparison.OrdinalIgnoreCase) || button.Get<UIImage>()?.spriteName == Cross;
}
