namespace Vela.Client;

/// <summary>Takes the currency bar out of the way of a panel, and gives it back if it was there.</summary>
public sealed class MoneyTitleCover
{
    bool _hid;

    public void Hide()
    {
        if (UIManager.GetPanelScript<MoneyTitlePanel>() is not { isShowing: true } bar)
            return;
        bar.sceneObject.SetActive(false);
        _hid = true;
    }

    public void Restore()
    {
        if (_hid)
            UIManager.GetPanelScript<MoneyTitlePanel>()?.sceneObject.SetActive(true);
        _hid = false;
    }
}
