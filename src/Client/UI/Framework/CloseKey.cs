namespace Vela.Client;

/// <summary>Escape does what a click on the cross would do, or one beside the panel, where such a click would get through.</summary>
static class CloseKey
{
    const string Cross = "common_close", Cancel = "cancel", Close = "close";

    static readonly List<Button> Buttons = [];
    static readonly List<PointerHit> Hits = [];

    /// <summary>Of all these panels the one in front goes that can.</summary>
    public static void Press(IEnumerable<PanelLogic> panels)
    {
        foreach (var panel in panels.Where(static panel => panel.IsAlive() && panel.isShowing).OrderByDescending(static panel => panel.Get<Canvas>()!.sortingOrder).ToArray())
        {
            Buttons.Clear();
            panel.sceneObject.GetAll(Buttons, children: true);
            if (Buttons.FindLast(static button => button.IsInteractable && Closes(button) && TakesClick(button.sceneObject, MiddleOf(button))) is { } button)
                button.onClick.Raise();
            else if (panel.Get<UIBackground>() is { isClickClose: true } background && TakesClick(panel.sceneObject, at: Vector2.One))
                background.OnClickClose();
            else
                continue;
            return;
        }
    }

    static bool Closes(Button button) =>
        button.name == Cancel || button.name.Contains(Close, StringComparison.OrdinalIgnoreCase) || button.Get<UIImage>()?.spriteName == Cross;

    /// <summary>Nothing that lies in front takes it: a question, a guide, a film.</summary>
    static bool TakesClick(SceneObject target, Vector2 at)
    {
        Hits.Clear();
        UIEvents.Raycast(at, Hits);
        return Hits is [var top, ..] && top.SceneObject.transform.IsBelow(target.transform);
    }

    static Vector2 MiddleOf(Button button)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        ((UIRect)button.transform).GetWorldCorners(corners);
        var middle = (corners[0] + corners[2]) / 2;
        if (button.GetInParent<Canvas>()?.camera is { } eye)
            middle = eye.WorldToScreen(middle);
        return new(middle.X, middle.Y);
    }
}
