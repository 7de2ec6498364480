namespace Vela.Client;

/// <summary>What a servant of the first level would be, for whoever has found food for one. It changes nothing.</summary>
public sealed class MinionPanel : PanelLogic
{
    UIToggle toggle_Upgrade = null!, toggle_Form = null!;
    MinionGrowthPage _growth = null!;
    MinionLooksPage _looks = null!;
    ElementItem element = new();

    /// <summary>Whoever has a servant goes to it.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        if (ObjectManager.mRole?.GetElementByType(ElementType.SERVANT_ELEMENT) is null)
            return usual;
        UIManager.CreatePanel<ServantPanel>(true, ElementPanel.PageFor(ElementType.SERVANT_ELEMENT, given));
        return null;
    }

    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        (toggle_Upgrade, toggle_Form) = (names.Get<UIToggle>("toggle_Upgrade")!, names.Get<UIToggle>("toggle_Form")!);
        _growth = UIManager.ViewOn<MinionGrowthPage>(names.Get<SceneObject>("rts_Upgrade")!);
        _looks = UIManager.ViewOn<MinionLooksPage>(names.Get<SceneObject>("rts_Form")!);
        BindButton(names.Get<Button>("btn_Close"), HideSelf);
        BindUIToggle(toggle_Upgrade, isOn => Turn(isOn, _growth, _looks));
        BindUIToggle(toggle_Form, isOn => Turn(isOn, _looks, _growth));
    }

    void Turn(bool isOn, SubPanelLogic to, SubPanelLogic from)
    {
        if (!isOn)
            return;
        from.Hide();
        to.Open([element]);
    }

    /// <param name="showParams">An <see cref="ElementTagPage"/>.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        element = new() { index = 1, ElementType = ElementType.SERVANT_ELEMENT, ElementLevel = 1 };
        var isLooks = showParams is [{ } page, ..] && (ElementTagPage)Convert.ToInt32(page) == ElementTagPage.FORM;
        var (chosen, other) = isLooks ? (toggle_Form, toggle_Upgrade) : (toggle_Upgrade, toggle_Form);
        other.Set(false, sendCallback: false);
        chosen.Set(true, sendCallback: false);
        chosen.onValueChanged.Raise(true);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        _growth.Hide();
        _looks.Hide();
    }
}

/// <summary>How it would look and what it would give, now and at the next level.</summary>
public sealed class MinionGrowthPage : SubPanelLogic
{
    ElementFormItem form_Cur = null!, form_Next = null!;
    PropertyCompareView prop_Upgrade = null!;
    CostList _costs = null!;

    public override void OnInit()
    {
        var names = Get<UICommonBind>()!;
        (form_Cur, form_Next) = (UIManager.ViewOn<ElementFormItem>(names.Get<SceneObject>("form_Cur")!), UIManager.ViewOn<ElementFormItem>(names.Get<SceneObject>("form_Next")!));
        prop_Upgrade = UIManager.ViewOn<PropertyCompareView>(names.Get<SceneObject>("gameObject_prop")!);
        _costs = UIManager.ViewOn<CostList>(names.Get<SceneObject>("rtrs_Costs")!);
    }

    /// <param name="args">The <see cref="ElementItem"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [ElementItem element, ..])
            return;
        var names = Get<UICommonBind>()!;
        BindEntry(names.Get<Button>("btn_Skill"), nameof(ElementSkillPanel), element);
        BindEntry(names.Get<Button>("btn_Soul"), nameof(ElementSoulPanel), element);
        form_Cur.Open([ElementFormParam.Of(element.CurSkin, element.GetStepBySkinID(element.CurSkin))]);
        form_Next.Open([ElementFormParam.Of(element.NextSkin, element.GetStepBySkinID(element.NextSkin))]);
        names.Get<Text>("txt_LVCur")!.text = Local("11", element.ElementLevel);
        var (isLast, need) = (element.ElementLevel >= element.MaxLevel, element.NeedExp);
        names.Get<Text>("txt_Exp")!.text = isLast ? "" : $"{element.ElementExp}/{need}";
        names.Get<UIImage>("img_Exp")!.fillAmount = isLast ? 1 : need == 0 ? 0 : (float)element.ElementExp / need;
        names.Get<SceneObject>("tip_UpgradeTip")!.SetActive(isLast);
        _costs.Show(element.UpgradeCost);
        prop_Upgrade.ShowGrowth(element.curProp, element.nextProp);
    }

    protected override void OnLeave()
    {
        _costs.Clear();
        prop_Upgrade.Hide();
        form_Cur.Hide();
        form_Next.Hide();
    }
}

/// <summary>All looks of servants, with those that the role has.</summary>
public sealed class MinionLooksPage : SubPanelLogic
{
    const string Wear = "481", Unlock = "472", Find = "WhereToFind";

    readonly List<SkinParam> SkinParams = [];
    UICommonBind bind_Form = null!;
    ElementFormItem form_Form = null!;
    ElementItem element = new();
    int _chosen; // the look

    public override void OnInit()
    {
        bind_Form = Get<UICommonBind>()!;
        form_Form = UIManager.ViewOn<ElementFormItem>(bind_Form.Get<SceneObject>("form_Form")!);
    }

    /// <param name="args">The <see cref="ElementItem"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [ElementItem given, ..] || ObjectManager.mRole is not { } role)
            return;
        element = given;
        _chosen = element.CurSkin;
        Follow(ShowSkins, role.fashionUnLockRecordData, role.ChangesOf("ServantAvatar"));
        ShowSkins();
        LoopScrollManager.GotoIndex(Child<LoopList>("scroll_Skins"), SkinParams.FindIndex(skin => skin.skinID == _chosen));
    }

    protected override void OnLeave() => form_Form.Hide();

    void ShowSkins()
    {
        SkinParams.Clear();
        SkinParams.AddRange(element.ElementSkins.Select(skin => new SkinParam
        {
            skinID = skin.SkinID, modelID = skin.SkinID, name = GetString(skin.SkinID, StringType.ElementSkinName), icon = skin.Icon, colorLevel = skin.colorLevel,
            state = skin.SkinID == ObjectManager.mRole!.servantAvatar ? 1 : 0, isActive = ObjectManager.mRole.IsFashionUnlock(skin.SkinID), UnlockCondition = skin.UnlockCondition, isPreview = true,
            onClick = cell => Choose(cell.skinId),
        }));
        Choose(_chosen);
    }

    void Choose(int look)
    {
        _chosen = look;
        Child<LoopList>("scroll_Skins").Show(SkinParams, (SkinItem cell, SkinParam skin) =>
        {
            cell.Open([skin]);
            cell.IsSelect = skin.skinID == _chosen;
        });
        if (SkinParams.Find(skin => skin.skinID == look) is not { } chosen)
            return;
        form_Form.Open([ElementFormParam.Of(look, element.GetStepBySkinID(look))]);
        var isForItems = chosen.UnlockCondition != 0 && element.GetStepBySkinID(look) == 0;
        bind_Form.Get<SceneObject>("page_Fashion")!.SetActive(isForItems);
        bind_Form.Get<SceneObject>("page_Step")!.SetActive(!isForItems);
        bind_Form.Get<SceneObject>("page_Cost")!.SetActive(!chosen.isActive);
        var (coat, count) = FashionData.GetTpl(look)?.Unlocks ?? ("", 0);
        var owned = coat.Length > 0 ? ObjectManager.mRole!.GetItemCountByItemId(coat) : 0;
        var lacks = !chosen.isActive && isForItems && owned < count;
        bind_Form.Get<Text>("Coats")!.text = coat.Length > 0 ? UtilTools.BuildConsumeString(owned, count) : "";
        bind_Form.Get<Text>("txt_FashionInfo")!.text = string.Join('\n', element.GetSkillsByFashinID(look).Select(static skill => ObjectManager.mRole!.AutoGetSkillInfo(skill.sSkillID, 0)).OfType<SkillInfo>().Select(static skill => $"{skill.SkillName}: {skill.SkillDec}"));
        bind_Form.Get<Text>("txt_FightPower")!.text = ObjectManager.mRole!.power.ToString();
        bind_Form.Get<Text>("txt_UnLockInfo")!.text = element.GetStepBySkinID(look).ToString();
        var button = bind_Form.Get<Button>("btn_ChangeForm")!;
        button.sceneObject.SetActive(chosen.isActive || isForItems);
        bind_Form.Get<Text>("txt_BtnContent")!.text = Local(chosen.isActive ? Wear : lacks ? Find : Unlock);
        button.ShowReady(chosen.isActive || lacks ? null : ActivateFunctionData.GetTpl(ElementMainData.GetTpl(element.ElementType)?.FunctionId ?? 0)?.GetCondition() ?? Local("NotYours"));
        button.ShowOver(look == element.CurSkin ? Local("LookInUse") : null);
        BindButton(button, () =>
        {
            if (chosen.isActive)
                MessageHandler.OnLogicEquipFashion(look);
            else if (lacks)
                UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetItemInfo(coat, 0), true]);
            else
                ObjectManager.mRole?.CheckFuncActivity((CRoleObject.AFMFunction)(ElementMainData.GetTpl(element.ElementType)?.FunctionId ?? 0), showTip: true); // first there must be a servant
        });
    }
}
