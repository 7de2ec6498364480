/*
 * Lists the servant's forms, shows the chosen one in detail, and lets the player feed the servant,
 * put a form on or get a new one. OnOpen picks the first form and starts listening; from then on
 * changes run through RefreshForm to ShowSkins, which rebuilds SkinParams and ends in
 * OnChooseSkin. That method stores curSelectSkinID, redraws the list and goes on to ShowSkinInfo
 * for a form of a step or to ShowFashionInfo for another. OnCostNumChanged comes last, since it
 * reads the chosen row together with the costs just set.
 */
namespace Vela.Client;

/// <summary>The servant's forms. Those of its steps come as it is fed, here; others come for things.</summary>
public sealed class ServantFormPage : SubPanelLogic
{
    /// <summary>
    /// GrowthEffect goes to form_Form when the servant has grown; the others are numbers of system
    /// texts.
    /// </summary>
    const int WornAlready = 150001, ItLikesThat = 140024, ItHasGrown = 140022, GrowthEffect = 34017, FirstThatOne = 160053;
    const string LevelText = "590", StepText = "12", ComesAfter = "489", ComesFor = "542";

    /// <summary>
    /// ShowSkins replaces all rows, so look a row up by skinID and don't keep it over a refresh.
    /// The cells hold these same objects: a ServantSkinItem writes isActive into its row when the
    /// unlock record changes.
    /// </summary>
    readonly List<ServantSkinParam> SkinParams = [];
    readonly List<ElementSkillItem> stepSkills = [];
    readonly BarEdge _edge = new();
    /// <summary>The chosen form. Its cell may be out of sight.</summary>
    int curSelectSkinID;
    ElementFormItem form_Form = null!;
    LevelBar _bar = null!;
    CostList _costs = null!;
    PropertyCompareView _properties = null!;
    ElementFeeder _feeder = null!;

    static ElementDataView View => Instance.Get<ElementDataView>()!;
    static ElementItem? Servant => Role?.GetElementByType(ElementType.SERVANT_ELEMENT);
    /// <summary>
    /// One above the UIFlag of the panel around this page, or 1 if there is no such panel.
    /// </summary>
    int Order => (sceneObject.GetInParent<ElementPanel>()?.UIFlag ?? 0) + 1;

    public override void OnInit()
    {
        _bar = new(Child<UISlider>("slider_ExpStep"), Child<Text>("txt_ExpForm"));
        form_Form = UIManager.ViewOn<ElementFormItem>(Child("form_Form"));
        _costs = UIManager.ViewOn<CostList>(Child("rtrs_Costs"));
        _properties = UIManager.ViewOn<PropertyCompareView>(Child("gameObject_prop"));
        // The feeder gets a way to ask for the servant, not the servant of this moment, as there
        // may be none yet.
        _feeder = new(static () => Servant);
        // Cells are numbered from 0 without gaps: the first number that has no live child ends the
        // search.
        for (var i = 0; ChildIfAny($"item_stepSkill{i}").Alive() is { } place; i++)
            stepSkills.Add(UIManager.ViewOn<ElementSkillItem>(place));
        Write("txt_AutoBtnContent", Local("567"));
        BindButton(Child<Button>("btn_Advance"), _feeder.Once, coolTime: NoRest);
        BindButton(Child<Button>("btn_AutoAdvance"), _feeder.WithAll, coolTime: NoRest);
        BindButton(Child<Button>("btn_ChangeForm"), PutOn);
        BindButton(Child<Button>("btn_UnLock"), Unlock);
        BindButton(Child<Button>("btn_Onward"), ShowFormOfStep);
    }

    /// <param name="args">The form to begin with; 0 for that of the present step.</param>
    public override void OnOpen(Args? args)
    {
        if (Role is not { } role || Servant is not { } servant)
            return;
        _bar.BeginAnew();
        _edge.Show(_bar.Bar, Order);
        // Args of [150] begin with form 150; [0], no args or more than one fall back to the form
        // of the present step, which need not be the one worn.
        curSelectSkinID = args is [int wanted and not 0] ? wanted : servant.CurStepSkin;
        Follow(RefreshForm, View.ElementDataViewDelegate, View.ElementServantTableDelegate, role.fashionUnLockRecordData, role.ChangesOf("ServantAvatar"));
        Listeners.Add(View.ElementExpUpgradeDelegate, _ => OnElementExpUpgrade());
        Listeners.Add(View.ElementUpgradeDelegate, OnElementUpgrade);
        Listeners.Add(_costs.Changed, _ => OnCostNumChanged());
        ShowSkins();
    }

    protected override void OnLeave()
    {
        _costs.Clear();
        _properties.Hide();
        _edge.End();
        foreach (var cell in stepSkills)
            cell.Hide();
        form_Form.Hide();
    }

    void OnElementExpUpgrade()
    {
        // Only feeding by a single click brings the text; the flight to the bar is shown either
        // way.
        if (_feeder.AskedFor == ElementUpgradeCallType.CLICK)
            SystemText.ShowNoneSystemText(ItLikesThat, null);
        _feeder.Fly(Child("rtrs_Costs"), _bar.Bar.transform, Order);
    }

    /// <summary>Hears of each new level.</summary>
    void OnElementUpgrade(Args? args)
    {
        // The first argument tells whose level rose, and anything but the servant is passed over.
        if (args is not [ElementType.SERVANT_ELEMENT, ..])
            return;
        SystemText.ShowNoneSystemText(ItHasGrown, null);
        form_Form.OnElementUpgrade(GrowthEffect);
    }

    // The list

    /// <summary>The chosen form stays chosen.</summary>
    public void RefreshForm()
    {
        // ServantPanel calls this from outside as well, perhaps while the page is closed; OnOpen
        // draws the list anyway.
        if (IsOpened)
            ShowSkins();
    }

    void ShowSkins()
    {
        if (Servant is not { } servant)
            return;
        SkinParams.Clear();
        // state and isActive are read at this moment, so a change of either needs a new run. A
        // click takes skinID from the cell as it is then, which still fits after the cell was
        // given another row.
        SkinParams.AddRange(servant.ElementSkins.Select(row => new ServantSkinParam
        {
            skinID = row.SkinID, name = GetString(row.SkinID, StringType.ElementSkinName), icon = row.Icon, step = servant.GetStepBySkinID(row.SkinID),
            state = row.SkinID == servant.CurSkin ? 1 : 0, isActive = Role!.IsFashionUnlock(row.SkinID), UnlockCondition = row.UnlockCondition, onClick = item => OnChooseSkin(item.data.skinID),
        }));
        // Choosing the same form again brings its details up to date with the new rows.
        OnChooseSkin(curSelectSkinID);
    }

    void FreshItemsCallBack(ServantSkinItem item, ServantSkinParam skin)
    {
        item.Open([skin]);
        // Set both ways, because a cell that is opened with another row would otherwise keep its
        // old mark.
        item.IsSelect = skin.skinID == curSelectSkinID;
    }

    // The chosen form

    void ShowFormOfStep()
    {
        OnChooseSkin(Servant?.CurStepSkin ?? 0);
        LoopScrollManager.GotoIndex(Child<LoopList>("scroll_Skins"), SkinParams.FindIndex(skin => skin.skinID == curSelectSkinID));
    }

    void OnChooseSkin(int skin)
    {
        // Stored before the list is filled: FreshItemsCallBack compares with it and would
        // otherwise mark the former choice.
        curSelectSkinID = skin;
        Child<LoopList>("scroll_Skins").Show<ServantSkinItem, ServantSkinParam>(SkinParams, FreshItemsCallBack, from: SkinParams.FindIndex(one => one.skinID == skin));
        // A form without a row is remembered, but the details stay as they were.
        if (Servant is not { } servant || SkinParams.Find(one => one.skinID == skin) is not { } chosen)
            return;
        var step = servant.GetStepBySkinID(skin);
        form_Form.Open([ElementFormParam.Of(skin, step)]);
        Show("btn_ChangeForm", chosen.isActive && skin != servant.CurSkin);
        Show("sign_Worn", skin == servant.CurSkin);
        Show("sign_Got", chosen.isActive && !chosen.IsOfStep);
        Show("PowerLine", chosen.IsOfStep);
        Show("FormPower", !chosen.IsOfStep);
        if (chosen.IsOfStep)
            ShowSkinInfo(servant, step, chosen.isActive);
        else
            ShowFashionInfo(chosen);
        ShowSkills(chosen.IsOfStep ? servant.GetSkillsByStep(step) : servant.GetSkillsByFashinID(skin), chosen.isActive);
        // Needed besides _costs.Changed, because the buttons also depend on the kind of the form
        // and on whether the role has it.
        OnCostNumChanged();
    }

    /// <summary>A form of a step: while it is the present one, the servant is fed here.</summary>
    void ShowSkinInfo(ElementItem servant, int step, bool isActive)
    {
        // With the servant at step 3, the form of step 2 is complete; that of step 3 is so only at
        // MaxLevel.
        var isComplete = step < servant.ElementStep || servant.ElementLevel >= servant.MaxLevel;
        // OnCostNumChanged works out the same condition for its red point; change both together.
        var isFed = isActive && !isComplete;
        Show("gameObject_prop", true);
        Show("pagr_Exp", isFed);
        Show("Growth", isActive);
        Show("Takes", isFed);
        Show("page_UpAttribute", isActive);
        Show("page_UpTips", !isActive);
        Show("btn_Advance", isFed);
        Show("btn_AutoAdvance", isFed);
        Show("btn_UnLock", !isActive);
        Write("txt_UnLock", Local("ServantBack"));
        Show("btn_Onward", isActive && step < servant.ElementStep && servant.ElementLevel < servant.MaxLevel); // it grows on as another one
        Write("txt_Onward", Local("ServantOnward", GetString(servant.CurStepSkin, StringType.ElementSkinName)));
        Write("txt_UpTips", isActive ? "" : Local(ComesAfter, GetString(servant.GetElementSkinByStep(step - 1), StringType.ElementSkinName)));
        var isPresent = isActive && step == servant.ElementStep;
        var pack = isPresent ? servant.curProp : servant.GetStepPack(step);
        Write("txt_FightPower", UtilsProp.GetBattleAbility(pack, 1).ToString());
        _properties.ShowGrowth(pack, isFed ? servant.nextProp : null);
        // ElementLevel counts through all steps, the text only within one. With a StepRate of 10,
        // level 23 at step 3 gives 23 - 10 * 2 = 3; a complete form shows the full 10.
        var level = isComplete ? servant.StepRate : servant.ElementLevel - servant.StepRate * (servant.ElementStep - 1);
        Write("txt_CurLevel2", Local(LevelText, level));
        // Level 3 of 10 is followed by 4, but after 10 of 10 comes the next step, so its name
        // stands there instead.
        Write("txt_NextLevel2", !isFed ? "" : level < servant.StepRate ? Local(LevelText, level + 1) : Local(StepText, GetString(servant.ElementStep + 1, StringType.Steps)));
        Show("compare_Level", isFed);
        // The costs of the form shown before must go, or OnCostNumChanged would judge by them.
        if (!isFed)
        {
            _costs.Clear();
            return;
        }
        _bar.Show(servant.ElementLevel, servant.ElementExp, servant.NeedExp);
        _costs.Show(servant.UpgradeCost);
    }

    /// <summary>A form that comes for things.</summary>
    void ShowFashionInfo(ServantSkinParam skin)
    {
        // Both kinds of forms share these parts, so what ShowSkinInfo may have switched on is
        // switched off here. A part added there needs a place here, too.
        foreach (var name in (ReadOnlySpan<string>)["gameObject_prop", "Growth", "pagr_Exp", "page_UpAttribute", "btn_Advance", "btn_AutoAdvance", "btn_Onward"])
            Show(name, false);
        Show("Takes", !skin.isActive);
        Show("page_UpTips", !skin.isActive);
        Show("btn_UnLock", !skin.isActive);
        Write("txt_UnLock", Local("ServantUnlock"));
        var exchange = ElementExchangeData.GetTplBySkinID(skin.skinID);
        Write("txt_FormPower", (exchange?.ShowFight ?? 0).ToString());
        _properties.ShowGrowth(null, null);
        var costs = FashionData.GetTpl(skin.skinID)?.sUnlockItems ?? "";
        // Only the first thing is named: "700:5" gives the item 700.
        Write("txt_UpTips", skin.isActive ? "" : Local(ComesFor, GetString(costs.Split(':')[0], StringType.ItemName)));
        if (skin.isActive)
            _costs.Clear();
        else
            _costs.Show(costs);
    }

    /// <summary>What the servant learns with this form.</summary>
    void ShowSkills(IReadOnlyList<ElementSkill> skills, bool isUnlocked)
    {
        Show("Skills", skills.Count > 0);
        // A skill whose info isn't found is left out of the text, and its cell below stays hidden
        // without the others moving up. Skills beyond the number of cells appear in the text
        // alone.
        Write("txt_Skills", string.Join('\n', skills.Select(static skill => Role!.AutoGetSkillInfo(skill.sSkillID, skill.skillTarget)).OfType<SkillInfo>().Select(static skill => $"{skill.SkillName}: {skill.SkillDec}")));
        for (var i = 0; i < stepSkills.Count; i++)
        {
            var info = i < skills.Count ? Role!.AutoGetSkillInfo(skills[i].sSkillID, skills[i].skillTarget) : null;
            stepSkills[i].sceneObject.SetActive(info is not null);
            if (info is not null)
                stepSkills[i].Open([new SkillParam
                {
                    ID = info.SkillID, sID = skills[i].sSkillID, Icon = info.SkillIcon, Name = info.SkillName, Dec = info.SkillDec, SkillType = info.SkillType,
                    isActive = isUnlocked && info.isActive, showTips = true,
                }]);
        }
    }

    /// <summary>The button that is there can be paid for.</summary>
    void OnCostNumChanged()
    {
        if (Servant is not { } servant || SkinParams.Find(one => one.skinID == curSelectSkinID) is not { } chosen)
            return;
        // Affordable alone isn't enough for a red point: the form must also be one that can be fed
        // now, or one that is still to be had for things.
        var isFed = chosen.IsOfStep && chosen.isActive && servant.GetStepBySkinID(chosen.skinID) >= servant.ElementStep && servant.ElementLevel < servant.MaxLevel;
        Show("redpoint", isFed && _costs.Affordable);
        Show("redpoint_Unlock", !chosen.isActive && !chosen.IsOfStep && _costs.Affordable);
        foreach (var name in (ReadOnlySpan<string>)["btn_Advance", "btn_AutoAdvance"])
            Child<Button>(name).ShowReady(_costs.Affordable ? null : Local("NoFood"));
        // For a form of a step the button stays ready whatever the costs, since it only leads back
        // to the form being fed.
        Child<Button>("btn_UnLock").ShowReady(chosen.IsOfStep ? null : _costs.WhyNot);
    }

    void PutOn()
    {
        // Nothing is redrawn here; the list follows when the role's ServantAvatar changes.
        if (Servant?.CurSkin == curSelectSkinID)
            SystemText.ShowNoneSystemText(WornAlready, null);
        else
            MessageHandler.OnLogicEquipFashion(curSelectSkinID);
    }

    /// <summary>For things; or, for a form of a later step, back to the one that is fed first.</summary>
    void Unlock()
    {
        if (Servant is not { } servant || SkinParams.Find(one => one.skinID == curSelectSkinID) is not { } skin)
            return;
        if (skin.IsOfStep)
        {
            SystemText.ShowNoneSystemText(FirstThatOne, [GetString(servant.CurStepSkin, StringType.ElementSkinName)]);
            ShowFormOfStep();
            return;
        }
        // The first thing that is short ends the attempt, so the request goes out only when every
        // cost is met.
        foreach (var cost in UtilTools.ReadCosts(FashionData.GetTpl(skin.skinID)?.sUnlockItems ?? ""))
            if (!Role!.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true))
                return;
        MessageHandler.OnElementExchangeForm(servant.GetServantIDBySkin(skin.skinID));
    }
}
