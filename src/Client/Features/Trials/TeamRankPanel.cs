namespace Vela.Client;

/// <summary>Who of the team has done how much on the present adventure.</summary>
public sealed class TeamRankPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role?.DamageChangedDelegate, Refresh);
        Show(Role?.DamageInfos ?? []);
    }

    /// <param name="args">A <see cref="TeamRankPanelParam"/>.</param>
    public void Refresh(Args? args)
    {
        if (args is [TeamRankPanelParam told, ..])
            Show(told.DamageInfos);
    }

    void Show(List<InstanceDamageInfo> ranks) => Child<LoopList>("scroll_Rank").Show(ranks, static (RankItem row, InstanceDamageInfo rank) => row.Open([rank]));
}
