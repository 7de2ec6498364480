namespace Vela.Client;

/// <summary>The player's own role.</summary>
public partial class CRoleObject : CGameObject
{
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
