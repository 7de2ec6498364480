/*
 * Counts down a skill's rest on its button. AddFreezeUI puts a fresh NomalFreezeUI on the button,
 * sets the skill and calls SynTimeCallBack, which asks DSkillControl for the seconds left and
 * calls StartFn if there are any. StartFn sets up a repeating timer that runs FreezeUpdate, which
 * lowers mfCurCD and redraws label and mask until End removes the timer and hides both. The timer
 * drives the count, not the component's enabled state, so whoever removes a component must call
 * OnFreezeDestroy first.
 */
using Vela.Skill;

namespace Vela.Client;

/// <summary>
/// The cool-down on a skill's button: a fill that shrinks, and the seconds that are left. How long it lasts the server
/// says; between its words the button counts by itself.
/// </summary>
public abstract class FreezeUI : Script
{
    public enum CDState { None, NormalCD }

    UIText? _label;
    Image? _mask;
    int _shownSeconds;

    public CDState mCDState { get; private set; }
    public string mSkillID { get; private set; } = "";
    /// <summary>-1 for a skill without an asset.</summary>
    public int miCoolDownCategory { get; private set; } = -1;
    protected float mfCurCD { get; set; }
    protected float mfTotalCD { get; set; }

    /// <summary>Its own: when skills change places, two buttons have the same one for a moment.</summary>
    string TimerName => field ??= $"{mSkillID}CD{InstanceId}";
    TimerManager.TimerManagerHandler Step => field ??= SkillUpdate;

    /// <summary>A fresh one for a button; none when the skill has no asset.</summary>
    public static FreezeUI? AddFreezeUI(SceneObject? go, string skillId)
    {
        if (go == null || Instance.Get<DSkillControl>()!.GetSkillData(skillId) == null)
            return null;
        // Asked before AddComponent destroys the old view: End stops the timer but leaves the
        // SkillArea's ban as it is, so the ban is lifted here.
        if (go.Get<FreezeUI>() is { mCDState: CDState.NormalCD })
            go.Get<SkillArea>()?.Ban(0); // another skill rested there
        var view = AddComponent<NomalFreezeUI>(go);
        // Must be set before SynTimeCallBack, which looks up the rest by it, and before TimerName
        // is first read, since that name is built once and then kept.
        view.mSkillID = skillId;
        view.SynTimeCallBack();
        return view;
    }

    public static T AddComponent<T>(SceneObject go) where T : FreezeUI, new()
    {
        if (go.Get<FreezeUI>() is { } old)
        {
            // The old timer carries the old component's InstanceId, so the new one couldn't stop
            // it by its own name.
            old.OnFreezeDestroy();
            // Gone at once, so that Get<FreezeUI> can't find the old view beside the new one.
            EngineObject.DestroyNow(old);
        }
        return go.Add<T>();
    }

    protected override void Created() => InitComponent();

    protected virtual void InitComponent()
    {
        _label = transform.FindDeep("text_cd")?.sceneObject.Get<UIText>();
        _mask = transform.FindDeep("Img_cd")?.sceneObject.Get<Image>();
        ClearUIEff();
    }

    /// <summary>Takes up what the server says.</summary>
    public void SynTimeCallBack()
    {
        FreezeInit();
        miCoolDownCategory = Instance.Get<DSkillControl>()!.GetCDCategory(mSkillID);
        if (GetSkillCD() is > 0 and var left)
            StartFn(left);
    }

    public float GetSkillCD() => Instance.Get<DSkillControl>()!.GetSkillCD(mSkillID);
    public float GetSkillTotalCD() => Instance.Get<DSkillControl>()!.GetSkillTotalCD(mSkillID);

    protected virtual void FreezeInit() => enabled = false;

    public virtual void StartFn(float seconds)
    {
        mCDState = CDState.NormalCD;
        TimerManager.AddTimerRepeat(TimerName, 0, Step);
    }

    void SkillUpdate(Args? args)
    {
        // The timer belongs to TimerManager and can outlive the component; it then removes itself
        // at its next step.
        if (this.IsAlive())
            FreezeUpdate();
        else
            TimerManager.Destroy(TimerName);
    }

    protected virtual void FreezeUpdate() { }

    public virtual void End()
    {
        TimerManager.Destroy(TimerName);
        (mCDState, mfCurCD, mfTotalCD) = (CDState.None, 0, 0);
        ClearUIEff();
    }

    public void OnFreezeDestroy()
    {
        End();
        FreezeDestroy();
    }

    protected virtual void FreezeDestroy() { }

    protected virtual void ClearUIEff()
    {
        SetEnable(false);
        SetGoActive(_label, false);
        SetGoActive(_mask, false);
    }

    public void SetEnable(bool on)
    {
        if (this.IsAlive())
            enabled = on;
    }

    public static void SetGoActive(Component? part, bool active)
    {
        if (part != null && part.sceneObject.activeSelf != active)
            part.sceneObject.SetActive(active);
    }

    protected virtual void SetMaskActive(bool active)
    {
        SetGoActive(_mask, active);
        SetGoActive(_label, active);
    }

    /// <param name="value">The share that is over.</param>
    public void SetMaskFillAmount(float value)
    {
        if (_mask != null)
            _mask.fillAmount = 1 - value;
    }

    public void SetLabCD(float seconds)
    {
        // Rounds up, so 2.1 seconds read as 3 and the label is empty only at 0. The text is
        // written only when the whole number changes, not at every step.
        var whole = (int)MathF.Ceiling(Math.Max(seconds, 0));
        if (_label == null || whole == _shownSeconds)
            return;
        _shownSeconds = whole;
        _label.text = whole == 0 ? "" : whole.ToString();
    }

    protected override void Paused(bool paused) => FreezeApplicationPause(paused);

    /// <summary>The server's clock went on meanwhile.</summary>
    protected virtual void FreezeApplicationPause(bool paused)
    {
        // If the rest ran out during the pause this becomes 0, and the next FreezeUpdate ends it.
        if (!paused && mfCurCD > 0)
            mfCurCD = GetSkillCD();
    }
}

public sealed class NomalFreezeUI : FreezeUI
{
    public override void StartFn(float seconds)
    {
        base.StartFn(seconds);
        mfCurCD = seconds;
        // Where no total is known the seconds left stand in for it, so the mask starts full;
        // SynTimeCallBack passes only values above 0, which keeps the division in FreezeUpdate
        // sound.
        mfTotalCD = GetSkillTotalCD() is > 0 and var total ? total : seconds;
        SetMaskActive(true);
        SetEnable(true);
        SetSkillAreaActive();
    }

    /// <summary>Nobody aims meanwhile.</summary>
    public void SetSkillAreaActive() => Get<SkillArea>()?.Ban(mfCurCD);

    protected override void FreezeUpdate()
    {
        // Tested before the subtraction: the step that crosses 0 still draws an empty label, and
        // the one after it ends the rest.
        if (mfCurCD <= 0)
        {
            End();
            return;
        }
        mfCurCD -= Clock.Delta;
        SetLabCD(mfCurCD);
        // With 10 seconds in total and 4 left, .6 is over and the mask fills .4.
        SetMaskFillAmount((mfTotalCD - mfCurCD) / mfTotalCD);
    }
}
