namespace Vela.Client;

/// <summary>Aunt Clove: the way to a wedding, her shop, and the way out of a marriage.</summary>
public sealed class MarriedNpcPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("TiQinBtn"), static () => UIManager.CreatePanel<MarriedProcessPanel>());
        BindButton(uiComBind.Get<Button>("ShopBtn"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.MarryShop]));
        BindButton(uiComBind.Get<Button>("LiHunBtn"), static () => UIManager.CreatePanel<DivorcePanel>());
        BindButton(uiComBind.Get<Button>("Btn_Close"), HideSelf);
    }
}

public partial class PlayerMainPanel
{
    partial void OnClickMarryBtn() => UIManager.CreatePanel<MarriedNpcPanel>();
}
