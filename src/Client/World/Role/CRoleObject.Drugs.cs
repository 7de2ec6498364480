namespace Vela.Client;

public partial class CRoleObject // draughts that it drinks when its health is low
{
    const string AutoDrugTimerKey = "AutoDrugTimerKey";
    const float BetweenLooks = 1;

    string drugItemId = "";
    int drugBuyNum;
    /// <summary>As the player was told.</summary>
    int _drugsLeft = -1;

    public bool autoDrugValue => Config.GetAutoDrug();
    /// <summary>The share of its health below which it drinks.</summary>
    public float autoDrugPercentValue => Config.GetAutoDrugPercent();

    void InitAutoDrug()
    {
        var parts = GameConfigManager.GetStrVal("AutoBuyHpDan").Split(':');
        (drugItemId, drugBuyNum) = (parts[0], TemplateUtilTools.IntParse(parts.ElementAtOrDefault(1)));
        TimerManager.AddTimerRepeat(AutoDrugTimerKey, BetweenLooks, _ => OnAutoDrug());
    }

    static void UninitAutoDrug() => TimerManager.Destroy(AutoDrugTimerKey);

    void OnAutoDrug()
    {
        if (!autoDrugValue || IsDead || mMaxHP <= 0 || mHp / (float)mMaxHP >= autoDrugPercentValue)
            return;
        var bag = GetPackageItemData();
        var drugs = bag.GetListByItemId(drugItemId);
        if (drugs.Count == 0)
            BuyDrugs(drugItemId, drugBuyNum);
        else if (drugs.Find(drug => skillCDData.GetSkillCd(drug.coolDownId) <= 0) is { } ready)
        {
            MessageHandler.OnLogicUseItem(ready.uniqueId, 1);
            var left = bag.GetPackItemCountByItemId(drugItemId) - 1;
            if (left != _drugsLeft) // the server may not let it drink here
                SystemText.ShowDownTip(Local("DrinksByItself", left), bRight: true);
            _drugsLeft = left;
        }
    }

    /// <summary>Shops with silver may have them.</summary>
    partial void BuyDrugs(string itemId, int count);
}
