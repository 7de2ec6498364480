namespace Vela.Client;

/// <summary>Lights up all of its model for a moment: once when it is new, and whenever it is asked to.</summary>
public sealed class ObjectFlash : Script
{
    const float m_ShineTimeMax = .15f;

    readonly List<Renderer> mSkinnedMeshRender = [];
    float m_ShineTimer, m_ShineValue;
    bool m_bUpdateShineEff;

    protected override void FirstFrame()
    {
        sceneObject.GetAll(mSkinnedMeshRender, children: true, inactive: true);
        mSkinnedMeshRender.RemoveAll(static renderer => renderer is ParticleSystem);
        Flash();
    }

    public void Flash() => (m_ShineValue, m_ShineTimer, m_bUpdateShineEff) = (0, 0, true);

    protected override void Frame()
    {
        if (m_bUpdateShineEff)
            UpdateShineEff(Clock.Delta);
    }

    void UpdateShineEff(float delta)
    {
        m_ShineTimer += delta;
        if (m_ShineTimer >= m_ShineTimeMax)
            ResetShineEff();
        else
            RefreshShineEff(1 - m_ShineTimer / m_ShineTimeMax);
    }

    void RefreshShineEff(float shineValue)
    {
        m_ShineValue = shineValue;
        foreach (var renderer in mSkinnedMeshRender)
            if (renderer != null)
                renderer.sceneObject.GetOrAdd<MaterialLayers>().Lay(this, "_ShineValue", shineValue);
    }

    /// <summary>It goes out at once.</summary>
    public void ResetShineEff()
    {
        (m_ShineTimer, m_bUpdateShineEff) = (0, false);
        if (m_ShineValue == 0)
            return;
        m_ShineValue = 0;
        foreach (var renderer in mSkinnedMeshRender)
            if (renderer != null)
                renderer.Get<MaterialLayers>()?.TakeOff(this);
    }

    protected override void Disabled() => ResetShineEff();
}
