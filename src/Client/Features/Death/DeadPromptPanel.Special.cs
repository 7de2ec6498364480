/*
 * Handles death in activities, secret realms and battles between servers. Each shows its part,
 * counts down and sends its request at zero. Activities also offer revival for gold: the price is
 * redrawn when the purse changes, and a role with CanAutoRevive pays without a click. The purse
 * callback lasts from ShowSpecialSceneDead to ForgetCost.
 */
namespace Vela.Client;

public partial class DeadPromptPanel // the choices of activities, secret realms and battles between servers
{
    UICommonBind specialPart = null!, secretPart = null!, crossPart = null!;
    UIButton btnSpecialBack = null!;
    UIText lblSpecialCountDown = null!, lblSpecialCostNum = null!, lblSecretTimeDown = null!;
    /// <summary>
    /// The role whose purse is being watched. It is kept so that the callback is taken off the same
    /// one, even if Role has changed since.
    /// </summary>
    CRoleObject? _payer;
    /// <summary>
    /// Holds for one opening: ShowSpecialSceneDead resets it.
    /// </summary>
    bool _hasAsked;

    static MoneyRecordData.CapitalType specicalCostType => ReviveRules.Cost(GameConfigManager.GetStrVal("SpecialReviveCost")).Type;
    static int specialCost => ReviveRules.Cost(GameConfigManager.GetStrVal("SpecialReviveCost")).Amount;

    /// <summary>Red for those who can't pay it.</summary>
    static string CostText => HasCost ? LabelTool.WhiteString(specialCost.ToString()) : LabelTool.RedString(specialCost.ToString());
    /// <summary>
    /// Bound and unbound gold aren't added up: at a cost of 50, 30 of each is not enough. Without a
    /// role the comparison with null is false, so the price is red.
    /// </summary>
    static bool HasCost => specicalCostType == MoneyRecordData.CapitalType.CAPITAL_GOLD ? Role is { CanPayRevival: true }
        : Role?.moneyData.GetMoneyValueByType((int)specicalCostType) >= specialCost;

    // Activities

    void InitSpecial(UICommonBind part)
    {
        specialPart = part;
        (btnSpecialBack, lblSpecialCountDown, lblSpecialCostNum) = (part.Get<UIButton>("Btn_return")!, part.Get<UIText>("Txt_time")!, part.Get<UIText>("Text")!);
        BindButton(btnSpecialBack, static () => Ask(ReviveRule.NEARBY_REVIVE));
        BindButton(part.Get<UIButton>("Btn_promptly"), ReviveForMoney);
    }

    void ShowSpecialSceneDead(string killer, int killerKind)
    {
        Show(specialPart, Blame(killer, killerKind, "229", "229"));
        btnSpecialBack.interactable = false;
        CountDown(lblSpecialCountDown, GameConfigManager.GetIntVal("SpecialReviveTime"), "230", () =>
        {
            btnSpecialBack.interactable = true;
            Ask(ReviveRule.NEARBY_REVIVE);
        });
        (_payer, _hasAsked) = (Role, false);
        _payer?.moneyData.RegistMoneyCallback(OnMoneyChange);
        // Must come after _hasAsked is reset, as it may already send the request to pay.
        RefreshSepcialCost();
        // Only for a role that can't pay; for one that can, the refresh above has already asked.
        if (Role is { CanAutoRevive: true, CanPayRevival: false })
            ReviveForMoney(); // tells what is missing
    }

    void OnMoneyChange(long value) => RefreshSepcialCost();

    /// <summary>Whoever hunts by itself pays by itself as soon as it can: once, however often the purse changes.</summary>
    void RefreshSepcialCost()
    {
        lblSpecialCostNum.text = CostText;
        if (_hasAsked || Role is not { CanAutoRevive: true, CanPayRevival: true })
            return;
        // Set before asking, so a change of the purse that follows can't send a second request.
        _hasAsked = true;
        Ask(ReviveRule.GOLD_LOCAL_REVIVE); // nobody may be there: should it be refused, the time still runs
    }

    /// <summary>
    /// Also runs when no activity part was shown; _payer is null then and nothing is taken off.
    /// </summary>
    void ForgetCost()
    {
        _payer?.moneyData.UnRegistMoneyCallback(OnMoneyChange);
        _payer = null;
    }

    // Secret realms: one comes back outside

    void InitSecret(UICommonBind part)
    {
        (secretPart, lblSecretTimeDown) = (part, part.Get<UIText>("Txt_secretTime")!);
        BindButton(part.Get<UIButton>("Btn_secret"), () =>
        {
            // Stops the timer first, or it would send the same request again at zero.
            StopCounting(lblSecretTimeDown);
            Ask(ReviveRule.SWITCH_SCENE_REVIVE);
        });
    }

    void ShowSecretDead(string killer, int killerKind)
    {
        Show(secretPart, Blame(killer, killerKind, "229", "229"));
        CountDown(lblSecretTimeDown, GameConfigManager.GetIntVal("SecretReviveTime"), "230", static () => Ask(ReviveRule.SWITCH_SCENE_REVIVE));
    }

    // Between servers there is nothing to choose

    void ShowCrossDead(string killer, int killerKind)
    {
        // This part has no button for coming back: the request goes out only when the time is
        // over.
        Show(crossPart, Blame(killer, killerKind, "750", "750"));
        CountDown(crossPart.Get<UIText>("Txt_time")!, GameConfigManager.GetIntVal("BattleReviveTime"), "230", static () => Ask(ReviveRule.NEARBY_REVIVE));
    }
}
