/*
 * Previews a first-level servant, on an element built here instead of one taken from the role.
 * Opening makes that element, picks a tab and raises its toggle, whose handler hides one page and
 * hands the element to the other. The growth page draws it once per opening; the looks page also
 * follows the role's unlocked looks and its servant's avatar, and rebuilds its list when they
 * change. From there a button can wear a look, lead to a missing item or ask for the function
 * behind the element.
 */
namespace Vela.Client;

/// <summary>What a servant of the first level would be, for whoever has found food for one. It changes nothing.</summary>
public sealed class MinionPanel : PanelLogic
{
    UIToggle toggle_Upgrade = null!, toggle_Form = null!;
    MinionGrowthPage _growth = null!;
    MinionLooksPage _looks = null!;
    /// <summary>
    /// Replaced on each opening. Turn hands over whatever is here at that moment, so it must be set
    /// before a toggle is raised.
    /// </summary>
    ElementItem element = new();

    /// <summary>Whoever has a servant goes to it.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        // Also true when there is no role at all, since the whole chain then gives null.
        if (Role?.GetElementByType(ElementType.SERVANT_ELEMENT) is null)
            return usual;
        // Arguments that are not empty are passed on as they are; only empty ones are replaced by
        // the servant's page worked out from what was given.
        UIManager.CreatePanel<ServantPanel>(true, usual.Length > 0 ? usual : ElementPanel.PageFor(ElementType.SERVANT_ELEMENT, given));
        return null;
    }

    public override void OnInit()
    {
        base.OnInit();
        (toggle_Upgrade, toggle_Form) = (Child<UIToggle>("toggle_Upgrade"), Child<UIToggle>("toggle_Form"));
        _growth = UIManager.ViewOn<MinionGrowthPage>(Child("rts_Upgrade"));
        _looks = UIManager.ViewOn<MinionLooksPage>(Child("rts_Form"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindUIToggle(toggle_Upgrade, isOn => Turn(isOn, _growth, _looks));
        BindUIToggle(toggle_Form, isOn => Turn(isOn, _looks, _growth));
    }

    void Turn(bool isOn, SubPanelLogic to, SubPanelLogic from)
    {
        // The toggle that goes off reports here too; only the one that goes on may move the pages.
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
        // No arguments, or null as the first, lead to the growth page. The page may come as a
        // number or as the enum value, since the conversion takes both.
        var isLooks = showParams is [{ } page, ..] && (ElementTagPage)Convert.ToInt32(page) == ElementTagPage.FORM;
        var (chosen, other) = isLooks ? (toggle_Form, toggle_Upgrade) : (toggle_Upgrade, toggle_Form);
        // Both toggles are set silently and the chosen one is then raised by hand, so its page
        // gets the new element even if that toggle was already on.
        other.Set(false, sendCallback: false);
        chosen.Set(true, sendCallback: false);
        chosen.onValueChanged.Raise(true);
    }

    /// <summary>
    /// A refresh builds a new element too, and falls back to the growth page unless its arguments
    /// name the looks.
    /// </summary>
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
        (form_Cur, form_Next) = (UIManager.ViewOn<ElementFormItem>(Child("form_Cur")), UIManager.ViewOn<ElementFormItem>(Child("form_Next")));
        prop_Upgrade = UIManager.ViewOn<PropertyCompareView>(Child("gameObject_prop"));
        _costs = UIManager.ViewOn<CostList>(Child("rtrs_Costs"));
    }

    /// <param name="args">The <see cref="ElementItem"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [ElementItem element, ..])
            return;
        BindEntry(Child<Button>("btn_Skill"), nameof(ElementSkillPanel), element);
        BindEntry(Child<Button>("btn_Soul"), nameof(ElementSoulPanel), element);
        form_Cur.Open([ElementFormParam.Of(element.CurSkin, element.GetStepBySkinID(element.CurSkin))]);
        form_Next.Open([ElementFormParam.Of(element.NextSkin, element.GetStepBySkinID(element.NextSkin))]);
        Write("txt_LVCur", Local("11", element.ElementLevel));
        // At the last level the text is empty and the bar full. Below it, a need of 0 gives an
        // empty bar instead of a division by zero; 30 of 120 gives "30/120" and a quarter of the
        // bar.
        var (isLast, need) = (element.ElementLevel >= element.MaxLevel, element.NeedExp);
        Write("txt_Exp", isLast ? "" : $"{element.ElementExp}/{need}");
        Child<UIImage>("img_Exp").fillAmount = isLast ? 1 : need == 0 ? 0 : (float)element.ElementExp / need;
        Show("tip_UpgradeTip", isLast);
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
    ElementFormItem form_Form = null!;
    ElementItem element = new();
    int _chosen; // the look

    public override void OnInit()
    {
        form_Form = UIManager.ViewOn<ElementFormItem>(Child("form_Form"));
    }

    /// <param name="args">The <see cref="ElementItem"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [ElementItem given, ..] || Role is not { } role)
            return;
        element = given;
        _chosen = element.CurSkin;
        Follow(ShowSkins, role.fashionUnLockRecordData, role.ChangesOf("ServantAvatar"));
        // Fills the list before the scroll position is looked up in it.
        ShowSkins();
        LoopScrollManager.GotoIndex(Child<LoopList>("scroll_Skins"), SkinParams.FindIndex(skin => skin.skinID == _chosen));
    }

    protected override void OnLeave() => form_Form.Hide();

    /// <summary>
    /// Runs on opening and after each followed change. The chosen look stays chosen, while worn and
    /// unlocked states are read anew from the role, which must exist by then.
    /// </summary>
    void ShowSkins()
    {
        SkinParams.Clear();
        SkinParams.AddRange(element.ElementSkins.Select(skin => new SkinParam
        {
            skinID = skin.SkinID, modelID = skin.SkinID, name = GetString(skin.SkinID, StringType.ElementSkinName), icon = skin.Icon, colorLevel = skin.colorLevel,
            state = skin.SkinID == Role!.servantAvatar ? 1 : 0, isActive = Role.IsFashionUnlock(skin.SkinID), UnlockCondition = skin.UnlockCondition, isPreview = true,
            onClick = cell => Choose(cell.skinId),
        }));
        Choose(_chosen);
    }

    void Choose(int look)
    {
        // Comes before the list is shown, because each cell compares itself with this field to
        // mark the selection.
        _chosen = look;
        Child<LoopList>("scroll_Skins").Show(SkinParams, (SkinItem cell, SkinParam skin) =>
        {
            cell.Open([skin]);
            cell.IsSelect = skin.skinID == _chosen;
        });
        // A look that is not in the list leaves the details below as they were.
        if (SkinParams.Find(skin => skin.skinID == look) is not { } chosen)
            return;
        form_Form.Open([ElementFormParam.Of(look, element.GetStepBySkinID(look))]);
        // A look is got for items when it has an unlock condition and no step brings it; step 0
        // means none.
        var isForItems = chosen.UnlockCondition != 0 && element.GetStepBySkinID(look) == 0;
        Show("page_Fashion", isForItems);
        Show("page_Step", !isForItems);
        Show("page_Cost", !chosen.isActive);
        // Without a row or an item this gives an empty id and 0, so the bag is not asked and
        // nothing counts as lacking.
        var (coat, count) = FashionData.GetTpl(look)?.Unlocks ?? ("", 0);
        var owned = coat.Length > 0 ? Role!.GetItemCountByItemId(coat) : 0;
        // With 5 needed, 3 owned is lacking and the button leads to the item; 5 owned is enough
        // and it offers to unlock.
        var lacks = !chosen.isActive && isForItems && owned < count;
        Write("Coats", coat.Length > 0 ? UtilTools.BuildConsumeString(owned, count) : "");
        // Skills for which the role finds no info are dropped, so they leave no blank line.
        Write("txt_FashionInfo", string.Join('\n', element.GetSkillsByFashinID(look).Select(static skill => Role!.AutoGetSkillInfo(skill.sSkillID, 0)).OfType<SkillInfo>().Select(static skill => $"{skill.SkillName}: {skill.SkillDec}")));
        Write("txt_FightPower", Role!.power.ToString());
        Write("txt_UnLockInfo", element.GetStepBySkinID(look).ToString());
        var button = Child<Button>("btn_ChangeForm");
        // Hidden for a locked look that comes with a step, as items can't bring it.
        button.sceneObject.SetActive(chosen.isActive || isForItems);
        Write("txt_BtnContent", Local(chosen.isActive ? Wear : lacks ? Find : Unlock));
        // Wearing and finding need no condition. Unlocking shows that of the element's function,
        // or a general text when there is none.
        button.ShowReady(chosen.isActive || lacks ? null : ActivateFunctionData.GetTpl(ElementMainData.GetTpl(element.ElementType)?.FunctionId ?? 0)?.GetCondition() ?? Local("NotYours"));
        button.ShowOver(look == element.CurSkin ? Local("LookInUse") : null);
        // The handler keeps the look, its state and the item as worked out in this call, so it is
        // bound again with each choice.
        BindButton(button, () =>
        {
            if (chosen.isActive)
                MessageHandler.OnLogicEquipFashion(look);
            else if (lacks)
                UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetItemInfo(coat, 0), true]);
            else
                Role?.CheckFuncActivity((CRoleObject.AFMFunction)(ElementMainData.GetTpl(element.ElementType)?.FunctionId ?? 0), showTip: true); // first there must be a servant
        });
    }
}
