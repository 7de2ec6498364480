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
}
