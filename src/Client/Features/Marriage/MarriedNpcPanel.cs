namespace Vela.Client;

/// <summary>Aunt Clove: the way to a wedding, her shop, and the way out of a marriage.</summary>
public sealed class MarriedNpcPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("TiQinBtn"), static () => UIManager.CreatePanel<MarriedProcessPanel>());
        BindButton(Child<Button>("ShopBtn"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.MarryShop]));
        BindButton(Child<Button>("LiHunBtn"), static () => UIManager.CreatePanel<DivorcePanel>());
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }
}

public partial class PlayerMainPanel
{
    partial void OnClickMarryBtn() => UIManager.CreatePanel<MarriedNpcPanel>();
}
