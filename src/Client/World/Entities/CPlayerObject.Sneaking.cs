/*
 * Shows a sneaking player according to who watches. A change of sneakState runs ShowSneaking,
 * which hides a player outside the role's team through Hide and gives a teammate the fading effect
 * instead. _isHidden and _isShade keep what was last shown, and later overrides use _isHidden to
 * hide again what a new name or an activation may bring up.
 */
namespace Vela.Client;

/// <summary>Whoever sneaks is a shade to himself and his team, and nothing at all to others.</summary>
static class Sneaking
{
    const string Fades = "effect5", ComesBack = "effect6";

    /// <summary>Friends see it still.</summary>
    public static void ShowShade(SceneObject model, bool sneaks)
    {
        // The opposite effect is taken off first, so that fading and coming back don't overlap:
        // sneaking removes effect6, then shows effect5.
        var (before, now) = sneaks ? (ComesBack, Fades) : (Fades, ComesBack);
        EffectNode.RemoveEffect(model, before);
        EffectNode.ShowEffect(model, now);
    }
}

public partial class CPlayerObject // it sneaks
{
    const int Sneaks = 1;

    bool _isHidden, _isShade;

    protected override void OnPropSneakStateChange(string name)
    {
        base.OnPropSneakStateChange(name);
        ShowSneaking();
    }

    void ShowSneaking()
    {
        var (sneaks, isFriend) = (sneakState == Sneaks, IsTeammate);
        Hide(sneaks && !isFriend);
        var isShade = sneaks && isFriend;
        // _isShade still holds the last state here, so effect6 plays only for one who was a shade.
        if (mFBX.Alive() is { } model && (isShade || _isShade))
            Sneaking.ShowShade(model, isShade);
        _isShade = isShade;
    }

    void Hide(bool hides)
    {
        // Only showing what isn't hidden is skipped. Hide(true) runs in full each time, which
        // OnActive relies on to hide the parts again.
        if (!hides && !_isHidden)
            return;
        _isHidden = hides;
        if (mDynamicUnit is { } body)
            body.isSneak = hides;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[mFBX, mMount, mFalun])
            part.Alive()?.SetActive(!hides);
        ShowBuffEffect(!hides);
        if (hides)
        {
            mPlayerHeadPanel.Alive()?.HideInfo(mstrIdent);
            Instance.Get<LockTargetControl>()!.ClearLockTarget(this);
        }
        else
            mPlayerHeadPanel.Alive()?.ShowInfo(mstrIdent);
        TellIfTarget();
    }

    /// <summary>Skills don't find whom nobody sees.</summary>
    protected override bool IsSpared => base.IsSpared || _isHidden;

    protected override void OnLookChanged()
    {
        base.OnLookChanged();
        if (sneakState == Sneaks)
            ShowSneaking();
    }

    public override void OnActive(bool flag)
    {
        base.OnActive(flag);
        if (flag && _isHidden)
            Hide(true);
    }

    protected override void AddObjName()
    {
        base.AddObjName();
        if (_isHidden)
            mPlayerHeadPanel.Alive()?.HideInfo(mstrIdent);
    }
}

public partial class CRoleObject
{
    partial void ShowSneaking(SceneObject model, bool sneaks) => Sneaking.ShowShade(model, sneaks);

    protected override void OnLookChanged()
    {
        base.OnLookChanged();
        // Only the fading is repeated on a new look; a role that doesn't sneak has nothing to
        // undo.
        if (sneakState == 1 && mFBX.Alive() is { } model)
            Sneaking.ShowShade(model, sneaks: true);
    }
}
