/*
 * Raises the wings by levels and steps, by single presses or by a repeating timer. Both ways go
 * through TryRaise, which checks the costs and sends one request. The role's callbacks bring the
 * outcome: OnWingDataChanged ends the waiting and has ShowProperty redraw the page, OnWingUpgrade
 * plays the effect of a rise. InitUpgradePage must come first, as it finds the views the rest
 * uses; after that OpenUpgradePage and HideUpgradePage register and release the callbacks in
 * pairs.
 */
namespace Vela.Client;

public sealed partial class WingPanel // raising them
{
    const string AutoUpgrade = "AutoUpgrade_Wing", Begin = "532", Stop = "531", NextPairAfter = "450";
    const float AutoSeconds = .1f;
    const int RaiseEffect = 34033;

    /// <summary>
    /// The looks now in the two boxes. Hiding the page destroys the models and sets both to -1,
    /// which no look has, so the next opening loads them again even if the look is the same.
    /// </summary>
    int curModelID = -1, nextModelID = -1;
    readonly UIImage[] stars = new UIImage[5];
    SceneObject? upgradeEffectIns;
    Ticket? _effect;
    CostList _costs = null!;
    PropertyCompareView _properties = null!;
    /// <summary>
    /// Shared by presses and timer: while it waits, the timer sends nothing more.
    /// </summary>
    OneRequest _request;
    bool _isUpgradeOpen;

    UISceneBox CurBox => _upgrade.Get<UISceneBox>("box_curWing")!;
    UISceneBox NextBox => _upgrade.Get<UISceneBox>("box_nextWing")!;

    void InitUpgradePage()
    {
        for (var i = 0; i < stars.Length; i++)
            stars[i] = _upgrade.Get<UIImage>($"img_Star{i + 1}")!;
        _costs = UIManager.ViewOn<CostList>(_upgrade.Get<SceneObject>("rtrs_Costs")!);
        _costs.Changed.Add(_ =>
        {
            foreach (var name in (ReadOnlySpan<string>)["btn_Upgrade", "btn_AutoUpgrade", "btn_Advanced"])
                _upgrade.Get<Button>(name)!.ShowReady(_costs.WhyNot);
        });
        _properties = UIManager.ViewOn<PropertyCompareView>(_upgrade.Get<SceneObject>("gameObject_prop")!);
        BindButton(_upgrade.Get<Button>("btn_Upgrade"), Raise);
        BindButton(_upgrade.Get<Button>("btn_Advanced"), Raise);
        // No timer runs yet; this gives the auto button its first text and click.
        StopAutoUpgrade();
    }

    void OpenUpgradePage()
    {
        _isUpgradeOpen = true;
        role!.RegistWingDataViewCallBack(OnWingDataChanged);
        role.wingUpgradeCallBack.AppendCalls(OnWingUpgrade);
        ShowProperty();
    }

    void HideUpgradePage()
    {
        if (!_isUpgradeOpen)
            return;
        _isUpgradeOpen = false;
        // Needed here, because the timer's condition begins with _isUpgradeOpen: once the page is
        // closed it would tick on without ever stopping itself.
        StopAutoUpgrade();
        role?.UnRegistWingDataViewCallBack(OnWingDataChanged);
        role?.wingUpgradeCallBack.RemoveCalls(OnWingUpgrade);
        _costs.Clear();
        (curModelID, nextModelID) = (-1, -1);
        CurBox.ClearModels(destroyRoot: true);
        NextBox.ClearModels(destroyRoot: true);
        EndEffect();
    }

    void OnWingDataChanged()
    {
        // A new level and a failed step both arrive here, so either lets the timer ask again.
        _request.End();
        DrawSoon(ShowProperty);
    }

    void ShowProperty()
    {
        // Also turns away a redraw that comes after the page was hidden.
        if (!_isUpgradeOpen || !HasWings() || WingStepConfigData.GetTpl(wing.WingStep) is not { } step)
            return;
        var next = wing.Next;
        wing.needUpStep = next.IsStep;
        Switch(!next.IsLast && !next.IsStep, "btn_Upgrade", "btn_AutoUpgrade");
        Switch(!next.IsLast && next.IsStep, "btn_Advanced");
        Switch(!next.IsLast, "mark_Cost");
        Switch(next.IsLast, "gameObject_AdvancedTip");
        Switch(false, "gameObject_UpgradeTip");
        // The stars are hidden in one case only: at step 1 with all its levels gained, when step 2
        // comes next.
        Switch(next.IsLast || !next.IsStep || wing.WingStep != 1, "root_Stars");
        ShowStars();

        // Null at the last step or when the next row is missing. The second box then repeats the
        // present look, and mark_Finest takes the place of mark_Next.
        var nextStep = wing.WingStep < GameConfigManager.GetIntVal("WingStep_MAX") ? WingStepConfigData.GetTpl(wing.WingStep + 1) : null;
        Show(CurBox, ref curModelID, step.Fashion, "txt_curName");
        Show(NextBox, ref nextModelID, (nextStep ?? step).Fashion, "txt_nextName");
        Switch(nextStep is not null, "mark_Next");
        Switch(nextStep is null, "mark_Finest");
        _upgrade.Write("txt_StepLimit", nextStep is null ? "" : Local(NextPairAfter, GetString(wing.WingStep, StringType.Steps)));
        var pack = wing.GetCurPack();
        _upgrade.Write("txt_CurFightPower", UtilsProp.GetBattleAbility(pack, 1).ToString());
        // Compares with the beginning of the next step, while the property list below compares
        // with whatever comes next, be it a level or a step.
        _upgrade.Write("txt_NextFightPower", UtilsProp.GetBattleAbility(nextStep is null ? pack : wing.GetStepPack(nextStep.ID), 1).ToString());
        if (pack is not null)
            _properties.SetPack(pack, wing.GetNextPack());
        _costs.Show(next.Costs);
    }

    void Switch(bool shown, params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            _upgrade.Show(name, shown);
    }

    void Show(UISceneBox box, ref int shown, int look, string name)
    {
        if (shown == look)
            return;
        shown = look;
        LoadUIModel(box, look);
        SetName(_upgrade.Get<Text>(name)!, look);
    }

    void ShowStars()
    {
        // If step 2 ends at level 10, level 13 in step 3 gives 13 - 10 = 3, and the first three
        // stars are filled. Zero or less fills none, five or more fills them all.
        var gained = TemplateManager.GetTemplateData<WingStepConfigData>() is { } steps ? WingRules.Stars(wing.WingStep, wing.WingLevel, steps) : 0;
        for (var i = 0; i < stars.Length; i++)
            stars[i].fillAmount = i < gained ? 1 : 0;
    }

    // Raising

    /// <summary>Each press asks, whether the last one was answered or not.</summary>
    void Raise()
    {
        _request.End();
        TryRaise();
    }

    /// <summary>Asks for the next level or step, once for each. False when there is nothing more to come or to pay with; the player is told what is missing.</summary>
    bool TryRaise()
    {
        var next = wing.Next;
        if (role is null || next.IsLast)
            return false;
        // True although nothing is sent: the timer takes false as its sign to stop, and an open
        // request is no reason for that.
        if (_request.IsWaiting)
            return true;
        // All ends at the first cost that cannot be paid, so the player hears of that one only.
        if (!UtilTools.ReadCosts(next.Costs).All(CanPay))
            return false;
        _request.Begin();
        return next.IsStep ? MessageHandler.OnWingAdvanced() : MessageHandler.OnWingUpgrade();
    }

    /// <summary>
    /// More than a test: it also tells the player what is missing. For money, itemID holds the
    /// number of its kind, so "0:100" asks for 100 of kind 0.
    /// </summary>
    bool CanPay(CostParam cost) => cost.isCapitals
        ? role!.HaveEnoughMoney((MoneyRecordData.CapitalType)int.Parse(cost.itemID), cost.costNum, jumpTo: true, completeCallBack: null, showTip: true)
        : role!.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true);

    void OnClickAutoUpgrade()
    {
        SetAutoButton(Stop, StopAutoUpgrade);
        TimerManager.AddTimerRepeat(AutoUpgrade, AutoSeconds, _ =>
        {
            // While a new pair is presented a tick does nothing, and the timer lives on. Otherwise
            // it stops at the highest level or when TryRaise gives false.
            if (_isUpgradeOpen && !IsPresenting && (wing.WingLevel >= GameConfigManager.GetIntVal("WingLevel_MAX") || !TryRaise()))
                StopAutoUpgrade();
        });
    }

    /// <summary>A new pair is looked at first.</summary>
    static bool IsPresenting => Notices.Has(nameof(CommonShowPanel));

    void StopAutoUpgrade()
    {
        TimerManager.Destroy(AutoUpgrade);
        SetAutoButton(Begin, OnClickAutoUpgrade);
    }

    void SetAutoButton(string text, Action click)
    {
        _upgrade.Write("txt_AutoBtnContent", Local(text));
        BindButton(_upgrade.Get<Button>("btn_AutoUpgrade"), click);
    }

    /// <summary>They rose; with an argument by a step.</summary>
    void OnWingUpgrade(Args? args)
    {
        // Levels may rise faster than the effect ends; the earlier one goes first, so that two
        // never overlap.
        EndEffect();
        if (CurBox.selfModelStage.Alive() is { } stage)
        {
            var ticket = Ticket.Renew(ref _effect);
            Instance.Get<DEffectControl>()!.CreateEffect(RaiseEffect, stage.transform.position, hasWeight: true, effect =>
            {
                // The effect may be handed over after EndEffect closed its ticket. It never got
                // into upgradeEffectIns then, so it must be destroyed here or it would stay.
                if (!ticket.Take())
                {
                    Instance.Get<DEffectControl>()!.DestroyEffect(RaiseEffect, effect);
                    return;
                }
                effect.SetLayerDeep(GameLayer.Layer_UIModel);
                upgradeEffectIns = effect;
            });
        }
        // The role passes [1] for a step and an empty list for a level, so only a step presents
        // the new pair.
        if (args is [_])
            role?.OpenWingCommonShow();
    }

    void EndEffect()
    {
        // Covers both states: closing the ticket stops an effect still on its way, and the lines
        // below remove one already shown.
        _effect?.Close();
        if (upgradeEffectIns.Alive() is { } effect)
            Instance.Get<DEffectControl>()?.DestroyEffect(RaiseEffect, effect);
        upgradeEffectIns = null;
    }
}
