namespace Vela.Client;

/// <summary>A button that also tells when it is pressed, held and let go.</summary>
public class UIButton : Button
{
    const float HoldInterval = .1f;

    Routine? _holding;

    public Signal onClickDown { get; } = new();
    public Signal onClickUp { get; } = new();
    /// <summary>At once and then ten times a second while it is held.</summary>
    public Signal onPress { get; } = new();

    public override void PointerDown(PointerEvent e)
    {
        if (e.button != PointerButton.Left || !IsInteractable)
            return;
        onClickDown.Raise();
        StopRoutine(_holding);
        _holding = StartRoutine(Hold());
    }

    IEnumerator Hold()
    {
        while (true)
        {
            onPress.Raise();
            yield return Wait.RealSeconds(HoldInterval);
        }
    }

    public override void PointerUp(PointerEvent e)
    {
        if (e.button != PointerButton.Left || !IsInteractable)
            return;
        onClickUp.Raise();
        StopRoutine(_holding);
    }
}
