namespace Vela.Client;

public partial class PlayerMainPanel // somebody has fallen on a hunt, and a hand helps
{
    /// <summary>Its picture, too.</summary>
    const string HelpButton = "gesture_wave";
    const float SecondsToHelp = 2, SecondsBetweenHands = .3f;

    CGameObject? _fallen;
    double _nextHand;

    /// <summary>Beside whoever lies there a button helps him up.</summary>
    void OfferHand()
    {
        if (Clock.Time < _nextHand)
            return;
        _nextHand = Clock.Time + SecondsBetweenHands;
        var before = _fallen;
        _fallen = Role is { IsDead: false, IsInFly: false } role && GameSceneManager.GetSceneMode() == SceneMode.Normal && PlateNames.SideOf(role) is null ? FallenBeside(role) : null;
        if (_fallen == before)
            return;
        if (_fallen is null)
            HideBtn(HelpButton, false);
        else
            OfferHandTo(_fallen);
    }

    /// <summary>By itself, as what the button keeps would else be made anew in each frame.</summary>
    void OfferHandTo(CGameObject fallen)
    {
        ShowInteractiveBtn(HelpButton, false, _ => Role?.Kneel(HelpButton, SecondsToHelp, _ => MessageHandler.HelpUp(fallen), null), null);
        SetInteractiveCaption(HelpButton, TextManager.GetString("HelpUp", TextManager.StringType.CommonLocal, [fallen.Name]));
    }

    static CGameObject? FallenBeside(CRoleObject role)
    {
        const float arm = 4;
        foreach (var other in ObjectManager.mObjects.Values)
            if (other is CPlayerObject { IsDead: true } && MathUtils.Distance2D(other.Position, role.Position) < arm && !CampManager.IsFoe(role, other))
                return other;
        return null;
    }
}
