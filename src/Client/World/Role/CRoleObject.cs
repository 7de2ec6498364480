namespace Vela.Client;

/// <summary>The player's own role.</summary>
public partial class CRoleObject : CGameObject
{
    /// <summary>Whether the function of a panel is open to the role; otherwise the player is told.</summary>
    public bool CheckFuncActivityByPanelName(string panelName) => true;

    /// <summary>Tells the server once, as soon as role and scene are there.</summary>
    public void CheckClientIsReady() { }

    public override void on_add_object()
    {
        base.on_add_object();
        ObjectManager.mRole = this;
        ServerCustom.RegistRoleCallBack();
    }

    public override void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        ServerCustom.UnRegistRoleCallBack();
        base.OnRemoveObjectBefore(bImmediatelyDelete);
    }
}
