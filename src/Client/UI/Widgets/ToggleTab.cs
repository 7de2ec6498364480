namespace Vela.Client;

/// <summary>One tab of a strip, as <see cref="UIBase.BindTab(ToggleTab[], bool)"/> takes it.</summary>
public class ToggleTab
{
    /// <summary>False refuses the tab.</summary>
    public delegate bool ToggleEnableAction();

    public Button? btnTab;
    public Text? m_TabText;
    /// <summary>Shown while the tab is chosen, and while it is not.</summary>
    public SceneObject? m_ActiveObj, m_NoActiveObj;
    /// <summary>The page; several tabs may share one.</summary>
    public SceneObject? m_TabPanel;
    /// <summary>Called once the tab is chosen.</summary>
    public Action? m_ToggleAction;
    public SceneObject? m_RedPoint;
    public ToggleEnableAction? m_ToggleEnableAction;
    /// <summary>Seconds until the button takes another click.</summary>
    public float m_ProtectTime = .2f;
    public bool bEnableToggle = true;
}
