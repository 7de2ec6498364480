using static Vela.Client.CRoleObject;

namespace Vela.Client;

public partial class PlayerMainPanel // the buttons that lead to payments
{
    static readonly string[] PayButtons = ["BtnShouchong", "BtnThirdCharge", "BtnChongzhi"];

    /// <summary>None shows before the first hour is over.</summary>
    partial void InitFirstCharge()
    {
        foreach (var name in PayButtons)
            HudButtons.Add(name, uiRightTop.Get<SceneObject>(name)!, AFMFunction.AFM_SHOP_PAY);
    }
}
