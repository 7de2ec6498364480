/*
 * Passes what happens to the entity on to the shared head panel, which finds the plate by
 * mstrIdent, and to the panel of hurt numbers; without a panel most calls do nothing.
 */
namespace Vela.Client;

public partial class CGameObject // its name plate and hurt numbers
{
    protected static PlayerHeadPanel? mPlayerHeadPanel => UIManager.GetPanelScript<PlayerHeadPanel>();

    protected virtual void AddObjName() => ShowObjName();

    public void ShowObjName()
    {
        // The dead get no plate, nor does anything without a visible root.
        if (mVisualTrans == null || IsDead)
            return;
        ShowSide();
        // The panel may not be there yet; then the entity is handed to PreAddInfo instead of being
        // dropped.
        if (mPlayerHeadPanel.Alive() is { } panel)
            panel.AddInfo(this);
        else
            PlayerHeadPanel.PreAddInfo(this);
    }

    public virtual void RemoveName() => mPlayerHeadPanel.Alive()?.RemoveInfo(mstrIdent);
    public void SkillHideName() => mPlayerHeadPanel.Alive()?.HideInfo(mstrIdent);
    public void SkillShowName() => mPlayerHeadPanel.Alive()?.ShowInfo(mstrIdent);

    public void ShowObjHP(bool show)
    {
        if (mVisualTrans == null || mPlayerHeadPanel.Alive() is not { } panel)
            return;
        if (show)
            panel.ShowHP(this);
        else
            panel.HideHP(this);
    }

    /// <summary>A number or word rises above it.</summary>
    public void DisplayInfo(string hurt, int damageType, bool shake, bool petHit)
    {
        UIManager.GetPanelScript<HurtTextPanel>()?.AddHurtInfo(hurt, damageType, this);
        if (damageType == 0)
            SetBuffID();
    }

    internal void RefreshPlateName()
    {
        ShowSide();
        mPlayerHeadPanel.Alive()?.RefreshName(mstrIdent);
    }

    void ShowSide()
    {
        // The side is worked out anew at each call, so whatever changes it must end up here, as
        // RefreshPlateName does.
        if (mDynamicUnit is { } body)
            body.Side = PlateNames.SideOf(this);
    }

    void RefreshPlate()
    {
        RefreshPlateName();
        mPlayerHeadPanel.Alive()?.RefreshSlider(mstrIdent);
    }
}
