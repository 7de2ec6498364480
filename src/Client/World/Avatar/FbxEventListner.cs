/*
 * Passes one kind of clip event on to the play-effect delegate of SequenceDelegate and lets all
 * others end in empty methods. It keeps no state, and its methods neither call each other nor rely
 * on an order. What an effect becomes is up to whoever has set that delegate.
 */
namespace Vela.Client;

/// <summary>
/// Takes whatever the clips of figures call for. Here only effects are played; the rest may stay in the clips, for
/// figures that make something of it.
/// </summary>
public sealed class FbxEventListner : Script
{
    /// <summary>
    /// Without a SequenceDelegate, or with no delegate set on it, the event is dropped without a
    /// word.
    /// </summary>
    [Operation] public void OnPlayEffect(ClipEvent what) => Instance.Get<SequenceDelegate>()?.mPlayEffectDelegate?.Invoke(what);

    /// <summary>
    /// From here on the bodies are empty: such a method only gives a clip's event somewhere to
    /// land. Look through the clips before renaming or removing one.
    /// </summary>
    [Operation] public void OnAttackStart() { }
    [Operation] public void OnAttackBetter() { }
    [Operation] public void OnAttackEnd() { }
    [Operation] public void OnMoveStart() { }
    [Operation] public void OnAttackDown() { }
    [Operation] public void OnFloatStart() { }
    [Operation] public void OnFloatEnd() { }
    [Operation] public void OnFadeOut() { }
    [Operation] public void OnCameraRotate() { }
    [Operation] public void OnCameraRotateEnd() { }
    [Operation] public void OnCameraShake() { }
    [Operation] public void OnCameraZoom() { }
    [Operation] public void OnPlaySound() { }
    [Operation] public void OnPlayVoice() { }
    [Operation] public void OnRushMoveAttack() { }
    [Operation] public void OnFBXBlurOpen() { }
    [Operation] public void OnFBXBlurClose() { }
    [Operation] public void OnFBXBlurSample() { }
    [Operation] public void OnFBXInvisible() { }
    [Operation] public void OnPlayPosEffect() { }
    [Operation] public void OnOpenTrailRender() { }
    [Operation] public void OnCloseTrailRender() { }
    [Operation] public void OnEnableMotionBlur() { }
    [Operation] public void OnDisableMotionBlur() { }
    [Operation] public void OnHideAllMainUI() { }
    [Operation] public void OnOpenAllMainUI() { }
    [Operation] public void OnHideSkillBlackUI() { }
    [Operation] public void OnShootBullet() { }
    [Operation] public void OnShootBulletByOrder() { }
    [Operation] public void OnFullScreenBlackStart() { }
    [Operation] public void OnFullScreenBlackEnd() { }
    [Operation] public void OnRoleRideEnd() { }
    [Operation] public void OnSubordinateSkillHit() { }
    [Operation] public void OnMarkerSkillHit() { }
    [Operation] public void OnMarkerPlayEffect() { }
    [Operation] public void OnSubordinatePlayEffect() { }

    /// <summary>
    /// These get the event itself, as OnPlayEffect does, but leave it unread.
    /// </summary>
    [Operation] public void OnSkillHit(ClipEvent what) { }
    [Operation] public void OnSkillEnd(ClipEvent what) { }
    [Operation] public void OnAnimSlow(ClipEvent what) { }
    /// <summary>
    /// Despite its name, the parameter is the whole event, not a number.
    /// </summary>
    [Operation] public void OnAnimSlowEnd(ClipEvent speed) { }
}
