namespace Vela.Client;

public partial class PlayerMainPanel // what the role's team passes just now
{
    /// <summary>Shows what has to be beaten, and the way to the ranking.</summary>
    public void ShowAdventure(TeamInstanceType type, int id)
    {
        Args? shown = type switch
        {
            TeamInstanceType.Team_Boss or TeamInstanceType.Team_Knowledge or TeamInstanceType.Team_God => [(int)type, id],
            TeamInstanceType.Team_Demon_Palace => [(int)type, id, false],
            _ => null,
        };
        if (shown is null)
            return;
        OpenSpecialTab(oriShowTab = SpecialTab.TrialLandUIPanel, shown);
        OpenInstanceBtn(InstanceBtnType.DpsCount, static () =>
        {
            if (UIManager.GetPanelScript<TeamRankPanel>() is { isShowing: true } ranking)
                ranking.HideSelf();
            else
                UIManager.CreatePanel<TeamRankPanel>();
        });
    }

    public void HideAdventure()
    {
        CloseInstanceBtn();
        CloseSpecialTab(oriShowTab);
        oriShowTab = SpecialTab.NULL;
        foreach (var panel in (ReadOnlySpan<string>)[nameof(TeamRankPanel), "ExpUpPrompt", "InspirePrompt"])
            UIManager.HidePanel(panel);
    }
}
