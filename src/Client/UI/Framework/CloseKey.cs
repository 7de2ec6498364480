namespace Vela.Client;

/// <summary>Escape and Enter. Escape does what a click on the cross would do, or one beside the panel, where such a click would get through.</summary>
static class CloseKey
{
    const string Cross = "common_close", Shade = "common_shade", PlainShade = "common_white", Cancel = "cancel", Close = "close", Mask = "mask";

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
            Buttons.RemoveAll(static button => !button.IsInteractable);
            var closing = Buttons.FindLast(static button => IsCross(button) && IsInReach(button)) ?? Buttons.FindLast(static button => SaysClose(button) && IsInReach(button)) ?? Buttons.FindLast(IsCover);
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

    /// <summary>That of a window. Small ones take a single thing away.</summary>
    static bool IsCross(Button button)
    {
        const float smallest = 36;
        return button.Get<UIImage>()?.spriteName == Cross && ((UIRect)button.transform).size.X >= smallest;
    }

    static bool SaysClose(Button button) =>
        button.name == Cancel || button.name.Contains(Close, StringComparison.OrdinalIgnoreCase) || button.Get<UIImage>()?.spriteName == Cross;

    /// <summary>A click on its middle would reach it.</summary>
    public static bool IsInReach(Component control) => TakesClick(control.sceneObject, MiddleOf(control));

    /// <summary>It lies behind a small panel or a window of a page, which may be all there is to close that by.</summary>
    static bool IsCover(Button button)
    {
        const float mostOfScreen = .5f, inside = 2;
        if (button.Get<UIImage>()?.spriteName is not (Shade or PlainShade) && !button.name.Contains(Mask, StringComparison.OrdinalIgnoreCase) && !button.name.Contains(Close, StringComparison.OrdinalIgnoreCase))
            return false;
        var (low, high) = Corners(button);
        low = Vector2.Max(low, default);
        return high.X - low.X > Screen.width * mostOfScreen && high.Y - low.Y > Screen.height * mostOfScreen && TakesClick(button.sceneObject, low + new Vector2(inside));
    }

    /// <summary>Nothing that lies in front takes it: a question, a guide, a film.</summary>
    static bool TakesClick(SceneObject target, Vector2 at)
    {
        UIEvents.Raycast(at, Hits);
        var isFree = Hits is [var top, ..] && top.SceneObject.transform.IsBelow(target.transform);
        Hits.Clear();
        return isFree;
    }

    static Vector2 MiddleOf(Component control) => Corners(control) is var (low, high) ? (low + high) / 2 : default;

    /// <summary>On the screen.</summary>
    static (Vector2 Low, Vector2 High) Corners(Component control)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        ((UIRect)control.transform).GetWorldCorners(corners);
        var eye = control.GetInParent<Canvas>()?.camera;
        Vector2 Place(Vector3 corner)
        {
            if (eye is not null)
                corner = eye.WorldToScreen(corner);
            return new(corner.X, corner.Y);
        }
        return (Place(corners[0]), Place(corners[2]));
    }
}
