namespace Vela.Client;

public partial class CRoleObject
{
    /// <summary>Closes the tip of a piece of equipment, and that of any other item if it is asked to.</summary>
    public void HideTip(bool bHideItemTip)
    {
        UIManager.HidePanel(nameof(EquipTipsPanel));
        if (bHideItemTip)
            UIManager.HidePanel(nameof(ItemTipsPanel));
    }
}
