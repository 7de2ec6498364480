namespace Vela.Client;

/// <summary>A small box over everything else. What it shows lies on its "TweenRoot".</summary>
public abstract class DialogPanel : PanelLogic
{
    public override void PlayOpenAnimation() => Child("TweenRoot").transform.Settle();

    /// <summary>Opened again, it asks anew.</summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);
}
