namespace Vela.Client;

/// <summary>Escape and Enter. Escape does what a click on the cross would do, or one beside the panel, where such a click would get through.</summary>
static class CloseKey
{
    const string Cross = "common_close", Shade = "common_shade", Cancel = "cancel", Close = "close";

    /// <summary>A corner of the screen, which no panel of its own size reaches.</summary>
    static readonly Vector2 Beside = Vector2.One;

    static readonly List<Button> Buttons = [];
    static readonly List<PointerHit> Hits = [];

    /// <summary>Of all these panels the one in front goes that can.</summary>
    public static void Press(IEnumerable<PanelLogic> panels)
    {
        foreach (var panel in panels.Where(static panel => panel.IsAlive() && panel.isShowing).OrderByDescending(static panel => panel.Get<Canvas>()!.sortingOrder).ToArray())
        {
            panel.sceneObject.GetAll(Buttons, children: true);
            var closing = Buttons.FindLast(static button => button.IsInteractable && (IsCross(button) || IsShade(button)));
            Buttons.Clear(); // else they hold the panel when it is gone
            if (closing is not null)
                closing.onClick.Raise();
            else if (panel.EscapeButton.Alive() is { IsInteractable: true } own && TakesClick(own.sceneObject, MiddleOf(own)))
                own.onClick.Raise();
            else if (panel.Get<UIBackground>() is { isClickClose: true } background && TakesClick(panel.sceneObject, Beside))
                background.OnClickClose();
            else
                continue;
            return;
        }
    }

    /// <summary>Enter answers what lies in front: a question, a talk, a reward.</summary>
    public static void Affirm(IEnumerable<PanelLogic> panels)
    {
        foreach (var panel in panels)
            if (panel.IsAlive() && panel is { isShowing: true, EnterButton: { IsInteractable: true } button } && TakesClick(button.sceneObject, MiddleOf(button)))
            {
                button.onClick.Raise();
                return;
            }
    }

    static bool IsCross(Button button) =>
        (button.name == Cancel || button.name.Contains(Close, StringComparison.OrdinalIgnoreCase) || button.Get<UIImage>()?.spriteName == Cross)
        && TakesClick(button.sceneObject, MiddleOf(button));

    /// <summary>It lies behind a small panel, which is all there is to close that by.</summary>
    static bool IsShade(Button button) => button.Get<UIImage>()?.spriteName == Shade && TakesClick(button.sceneObject, Beside);

    /// <summary>Nothing that lies in front takes it: a question, a guide, a film.</summary>
    static bool TakesClick(SceneObject target, Vector2 at)
    {
        UIEvents.Raycast(at, Hits);
        var isFree = Hits is [var top, ..] && top.SceneObject.transform.IsBelow(target.transform);
        Hits.Clear();
        return isFree;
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
