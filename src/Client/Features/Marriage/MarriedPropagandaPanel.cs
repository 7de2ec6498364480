namespace Vela.Client;

/// <summary>What marriage brings, for those who are still too young.</summary>
public sealed class MarriedPropagandaPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Child<ItemRow>("RewardRoot").ShowKinds(GameConfigManager.GetIntVal("ShowMarriedRing"));
    }
}
