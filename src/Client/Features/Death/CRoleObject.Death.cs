namespace Vela.Client;

public partial class CRoleObject // who has killed it, and what it can pay to come back
{
    const string DeadDetailTip = "Icon_beisha_01";

    /// <summary>For gold, of which the bound one counts too.</summary>
    public bool CanPayRevival
    {
        get
        {
            var cost = ReviveRules.Cost(GameConfigManager.GetStrVal("SpecialReviveCost")).Amount;
            return moneyData.MBindGold >= cost || moneyData.GetMoneyValueByType((int)MoneyRecordData.CapitalType.CAPITAL_GOLD) >= cost;
        }
    }

    /// <summary>The player hasn't looked yet who it was.</summary>
    static bool _wasBeaten;

    /// <summary>A sign on the main screen that leads to the list of killers.</summary>
    public void ShowDeadDetailTip()
    {
        if (UIManager.HasPanel<DeadDetailsPanel>())
            return;
        _wasBeaten = true;
        mPlayerMainPanel.Alive()?.ShowFuncTip(DeadDetailTip, static _ => UIManager.CreatePanel<DeadDetailsPanel>(), [false]);
    }

    public void HideDeadDetailTip()
    {
        _wasBeaten = false;
        mPlayerMainPanel.Alive()?.HideFuncBtn(DeadDetailTip, bDestroy: false);
    }

    /// <summary>It may have come back in another scene.</summary>
    partial void OnRoleReadyDeath()
    {
        if (_wasBeaten && GameSceneManager.GetSceneMode() == SceneMode.Normal)
            ShowDeadDetailTip();
    }

    /// <summary>The server's answer to the list that is open.</summary>
    public void SetDeadDetilInfo(List<DeadDetailInfo> killings)
    {
        if (UIManager.HasPanel<DeadDetailsPanel>())
            UIManager.CreatePanel<DeadDetailsPanel>(true, [killings]);
    }
}
