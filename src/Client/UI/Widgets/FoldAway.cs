namespace Vela.Client;

/// <summary>Closes its object soon after the player has tapped anywhere else, which then has its own effect first.</summary>
public sealed class FoldAway : Script
{
    const float Patience = .2f;

    double _closesAt;

    /// <summary>What opens and closes it; a tap there counts as one inside.</summary>
    [Authored] public Transform? opener { get; set; }

    protected override void Enabled() => _closesAt = 0;

    protected override void Frame()
    {
        if (_closesAt > 0 && Clock.RealTime >= _closesAt)
            sceneObject.SetActive(false);
        else if (_closesAt == 0 && Input.GetMouseDown(PointerButton.Left) && !IsInside(UIEvents.selected))
            _closesAt = Clock.RealTime + Patience;
    }

    bool IsInside(SceneObject? tapped)
    {
        for (var at = tapped.Alive()?.transform; at != null; at = at.parent)
            if (at == transform || at == opener)
                return true;
        return false;
    }
}
