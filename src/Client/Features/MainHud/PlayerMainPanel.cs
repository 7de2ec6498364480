namespace Vela.Client;

/// <summary>The panel that stays on the screen while the role walks the world.</summary>
public partial class PlayerMainPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        UIManager.m_joystick = sceneObject.FindChild("AnalogJoystick");
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        UIManager.InitBackgroundPanel();
        UIManager.InitMoneyTitlePanel();
    }

    /// <summary>No panel covers it any more.</summary>
    public void ShowMainPanel() { }
    /// <summary>A panel covers it.</summary>
    public void HideMainPanel() { }

    /// <summary>The role is ready, or goes.</summary>
    public void OnRoleReady() { }
    /// <inheritdoc cref="OnRoleReady"/>
    public void OnRoleRemove() { }

    /// <summary>The role moves: an open menu stays open.</summary>
    public void ForceRefreshMenuBtn() { }

    /// <summary>The scene is left.</summary>
    public void OnSceneExit(Args? args) { }

    /// <summary>Shows or hides the question whether to lower the quality; it is <paramref name="forced"/> when it comes without need.</summary>
    public void RefreshDownFrameObj(bool show, bool forced) { }
}
