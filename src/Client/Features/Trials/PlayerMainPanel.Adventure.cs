/*
 * Sets up the main panel for the adventure that the team is on and clears it afterwards.
 * ShowAdventure picks the tab and the instance buttons by the type of adventure, going through
 * ShowStages for those with stages. The opened tab is kept in oriShowTab, from which HideAdventure
 * knows what to close.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // what the role's team passes just now
{
    /// <summary>Shows what has to be beaten, and the way to the ranking.</summary>
    public void ShowAdventure(TeamInstanceType type, int id)
    {
        switch (type)
        {
            case TeamInstanceType.Team_Exp:
                OpenSpecialTab(oriShowTab = SpecialTab.ExpRaidPanel);
                OpenInstanceBtn(InstanceBtnType.DpsCount, static () => UIManager.CreatePanel<TeamRankPanel>());
                OpenInstanceBtn(InstanceBtnType.AddBuff, static () => UIManager.CreatePanel<ExpUpPrompt>());
                // The button is offered only where the shop's panel has a template.
                if (UiPanelData.GetTpl(GuardShop) is not null)
                    OpenInstanceBtn(InstanceBtnType.BuyGuard, OfferGuard);
                Role?.AIIdle();
                break;
            case TeamInstanceType.Team_Couple:
                OpenSpecialTab(oriShowTab = SpecialTab.MarryZonePanel);
                break;
            case TeamInstanceType.Team_Demon_Palace:
                ShowStages((int)type, id, false);
                break;
            case TeamInstanceType.Team_Boss or TeamInstanceType.Team_Knowledge or TeamInstanceType.Team_God:
                ShowStages((int)type, id);
                break;
        }
        // This comes on top of the stages opened above, so Team_God has both the ranking and the
        // buff button.
        if (type == TeamInstanceType.Team_God)
            OpenInstanceBtn(InstanceBtnType.AddBuff, static () => UIManager.CreatePanel<InspirePrompt>(true, [(int)TeamInstanceType.Team_God]));
    }

    /// <summary>
    /// The values reach the tab in the order given: type, id and, for Team_Demon_Palace, a false at
    /// the end.
    /// </summary>
    void ShowStages(params Args shown)
    {
        OpenSpecialTab(oriShowTab = SpecialTab.TrialLandUIPanel, shown);
        // The button works as a switch: it hides a ranking that is showing and otherwise opens
        // one.
        OpenInstanceBtn(InstanceBtnType.DpsCount, static () =>
        {
            if (UIManager.GetPanelScript<TeamRankPanel>() is { isShowing: true } ranking)
                ranking.HideSelf();
            else
                UIManager.CreatePanel<TeamRankPanel>();
        });
    }

    const string GuardShop = "GuardBuyPanel";

    static void OfferGuard()
    {
        const int hasOne = 140021;
        // A missing view gives null, which is not true, so the shop opens then too.
        if (Instance.Get<GuardBoxDataView>()?.BeEquipped(GameConfigManager.GetIntVal("GuardPay")) == true)
            SystemText.ShowNoneSystemText(hasOne, null);
        else
            UIManager.CreatePanel(GuardShop, true, false, []);
    }

    public void HideAdventure()
    {
        CloseInstanceBtn();
        // The tab has to be closed before oriShowTab is reset, or it would no longer be known
        // which one it was.
        CloseSpecialTab(oriShowTab);
        oriShowTab = SpecialTab.NULL;
        foreach (var panel in (ReadOnlySpan<string>)[nameof(TeamRankPanel), nameof(ExpUpPrompt), nameof(InspirePrompt)])
            UIManager.HidePanel(panel);
    }
}
