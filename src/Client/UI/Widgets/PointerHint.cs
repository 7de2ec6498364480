namespace Vela.Client;

/// <summary>Shows what a sign means while the pointer rests on it, or a finger is held there.</summary>
public sealed class PointerHint : Script, IPointerEnter, IPointerExit
{
    const float SecondsOfRest = .3f;

    Routine? _resting;

    [Authored] public UIRect? hint { get; set; }

    public void PointerEnter(PointerEvent e) => _resting = StartRoutine(Rest());

    public void PointerExit(PointerEvent e) => Hide();

    protected override void Disabled() => Hide();

    IEnumerator Rest()
    {
        yield return Vela.Engine.Wait.RealSeconds(SecondsOfRest);
        hint.Alive()?.sceneObject.SetActive(true);
    }

    void Hide()
    {
        StopRoutine(_resting);
        hint.Alive()?.sceneObject.SetActive(false);
    }
}
