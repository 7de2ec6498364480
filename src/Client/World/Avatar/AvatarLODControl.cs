/*
 * Passes the detail level and the spring bones of the worn parts to the figure's DynamicBoneGroup.
 * Setters and callbacks only raise a flag, and Frame does the work once, however many changes came
 * before it.
 */
namespace Vela.Client;

/// <summary>How fine a figure is: it lets more or less of its clothes swing. Changes are gathered until the next frame.</summary>
public sealed class AvatarLODControl : Script
{
    static readonly List<int> Needed = [];

    /// <summary>
    /// Starts below every real level, so that setting 0 for the first time counts as a change.
    /// </summary>
    int m_lodLevel = -1;
    bool m_needUpdate = true;
    Avatar? m_avatar;
    DynamicBoneGroup? m_dynamicBoneGroup;

    /// <summary>0 for full detail.</summary>
    public int lodLevel
    {
        get => m_lodLevel;
        set
        {
            if (m_lodLevel == value)
                return;
            m_lodLevel = value;
            UpdateLOD();
        }
    }

    protected override void Created() => (m_avatar, m_dynamicBoneGroup) = (Get<Avatar>(), sceneObject.GetOrAdd<DynamicBoneGroup>());

    public void UpdateLOD() => m_needUpdate = true;
    public void OnImageQualityChanged(Args? args) => UpdateLOD();

    protected override void Frame()
    {
        // Without a living avatar the flag stays up, so the update is put off and not lost.
        if (!m_needUpdate || m_avatar.Alive() is not { } avatar)
            return;
        m_needUpdate = false;
        avatar.GetDynamicBoneIds(Needed);
        m_dynamicBoneGroup.Alive()?.UpdateGroup(m_lodLevel, Needed);
    }

    protected override void Enabled()
    {
        // The quality may have changed while the callback was removed, so the level is applied
        // anew.
        UpdateLOD();
        SystemSetting.imageQualityCallback.AppendCalls(OnImageQualityChanged);
    }

    protected override void Disabled() => SystemSetting.imageQualityCallback.RemoveCalls(OnImageQualityChanged);
}
