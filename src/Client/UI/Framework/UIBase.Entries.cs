namespace Vela.Client;

public abstract partial class UIBase
{
    /// <summary>Makes a button open a panel. It is there once the game has that panel.</summary>
    public void BindEntry(Button? button, string panelName, params Args showParams)
    {
        if (button.Alive() is not { } entry)
            return;
        entry.sceneObject.SetActive(UiPanelData.GetTpl(panelName) is not null);
        BindButton(entry, () => UIManager.CreatePanel(panelName, true, false, showParams));
    }

    /// <summary>The same for a panel that nobody needs before a function is open to the role.</summary>
    public void BindEntry(Button? button, CRoleObject.AFMFunction function, string panelName, params Args showParams)
    {
        BindEntry(button, panelName, showParams);
        if (Role?.CheckFuncActivity(function, showTip: false) == false)
            button.Alive()?.sceneObject.SetActive(false);
    }
}
