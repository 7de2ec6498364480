namespace Vela.Client;

/// <summary>Where the mount is fed, or what else grows so: its level, its present look and the next one, and what both give.</summary>
public sealed class MountGrowthPage : SubPanelLogic
{
    const int ItLikesThat = 140024, ItHasGrown = 140022;
    const int GrowthEffect = 34017;

    ElementFormItem _present = null!, _next = null!;
    Text _power = null!, _nextPower = null!, _level = null!, _tip = null!;
    LevelBar _bar = null!;
    PropertyCompareView _properties = null!;
    CostList _costs = null!;
    SceneObject _costArea = null!, _isComplete = null!;
    Button _once = null!, _all = null!;

    CRoleObject? _role; // whose changes it follows
    ElementFeeder _feeder = null!;
    int _levelBefore;
    readonly BarEdge _edge = new();

    internal ElementType Type { get; set; } = ElementType.RIDE_ELEMENT;
    bool IsMount => Type == ElementType.RIDE_ELEMENT;

    static ElementDataView Elements => Instance.Get<ElementDataView>()!;

    public static string PanelOf(ElementTagPage page) => page == ElementTagPage.Skill ? "ElementSkillPanel" : "ElementSoulPanel";

    public override void OnInit()
    {
        (_present, _next) = (UIManager.ViewOn<ElementFormItem>(Child("form_Cur")), UIManager.ViewOn<ElementFormItem>(Child("form_Next")));
        (_power, _nextPower) = (Child<Text>("txt_CurFightPower"), Child<Text>("txt_NextFightPower"));
        (_level, _tip, _bar) = (Child<Text>("txt_LVCur"), Child<Text>("txt_Tips"), new(Child<UISlider>("slider_Exp"), Child<Text>("txt_Exp")));
        _properties = UIManager.ViewOn<PropertyCompareView>(Child("gameObject_prop"));
        _costs = UIManager.ViewOn<CostList>(Child("rtrs_Costs"));
        (_costArea, _isComplete) = (Child("mark_Cost"), Child("tip_UpgradeTip"));
        (_once, _all) = (Child<Button>("btn_Upgrade"), Child<Button>("btn_AutoUpgrade"));
        _feeder = new(() => _role?.GetElementByType(Type));
        BindButton(_once, _feeder.Once, coolTime: NoRest);
        BindButton(_all, _feeder.WithAll, coolTime: NoRest);
    }

    public override void OnOpen(Args? args)
    {
        if ((_role = Role) is not { } role || role.GetElementByType(Type) is not { } mount)
            return;
        _levelBefore = mount.ElementLevel;
        _bar.BeginAnew();
        Write("txt_AutoBtnContent", Local(IsMount ? "534" : "530"));
        BindEntry(Child<Button>("btn_Skill"), PanelOf(ElementTagPage.Skill), mount);
        BindEntry(Child<Button>("btn_Soul"), PanelOf(ElementTagPage.Soul), mount);
        Listeners.Add(Elements.ElementExpUpgradeDelegate, OnElementExpUpgrade);
        Listeners.Add(Elements.ElementUpgradeDelegate, OnElementUpgrade);
        Follow(ShowProperty, Elements.ElementDataViewDelegate, role.ChangesOf("HorseBattleAbility"), role.ChangesOf("ImmortalAvatar"));
        Listeners.Add(_costs.Changed, ShowReady);
        _costs.Show(mount.UpgradeCost);
        _edge.Show(_bar.Bar, Order);
        ShowProperty();
    }

    /// <summary>Without food they tell where there is some.</summary>
    void ShowReady(bool hasFood)
    {
        _once.ShowReady(_costs.WhyNot);
        _all.ShowReady(_costs.WhyNot);
    }

    protected override void OnLeave()
    {
        _role = null;
        _costs.Clear();
        _properties.Hide();
        _present.Hide();
        _next.Hide();
        _edge.End();
    }

    // What changes meanwhile

    void OnElementExpUpgrade(Args? args)
    {
        if (_feeder.AskedFor == ElementUpgradeCallType.CLICK)
            SystemText.ShowNoneSystemText(ItLikesThat, null);
        _feeder.Fly(_costArea, _bar.Bar.transform, Order);
    }

    /// <summary>Hears of each new level.</summary>
    void OnElementUpgrade(Args? args)
    {
        if (args is not [ElementType type, ..] || type != Type || _role?.GetElementByType(Type) is not { } mount)
            return;
        if (mount.ElementLevel > _levelBefore)
        {
            SystemText.ShowNoneSystemText(ItHasGrown, null);
            _present.OnElementUpgrade(GrowthEffect);
        }
        _levelBefore = mount.ElementLevel;
    }

    // What it shows

    void ShowProperty()
    {
        if (_role?.GetElementByType(Type) is not { } mount)
            return;
        var (step, isLastStep, isLastLevel) = (Math.Clamp(mount.ElementStep, 1, Math.Max(mount.MaxStep, 1)), mount.ElementStep >= mount.MaxStep, mount.ElementLevel >= mount.MaxLevel);
        _present.Open([ElementFormParam.On(mount, IsMount ? mount.CurStepSkin : mount.CurSkin, step)]);
        if (isLastStep)
            _next.Hide();
        else
            _next.Open([ElementFormParam.On(mount, mount.NextSkin, step + 1)]);
        GiveRoom(isLastStep);

        var power = IsMount ? _role!.horseBattleAbility : UtilsProp.GetBattleAbility(mount.curProp, 1);
        _power.text = power.ToString();
        _nextPower.text = (isLastStep ? power : power + UtilsProp.GetBattleAbility(mount.GetStepPack(step + 1), 1) - UtilsProp.GetBattleAbility(mount.curProp, 1)).ToString();
        _level.text = Local("11", mount.ElementLevel);
        _tip.text = isLastStep ? "" : Local("528", GetString(step + 1, StringType.Steps), LevelsToNextStep(mount));
        if (isLastLevel)
            _bar.ShowComplete();
        else
            _bar.Show(mount.ElementLevel, mount.ElementExp, mount.NeedExp);
        _properties.Open(isLastLevel ? [mount.curProp!] : [mount.curProp!, mount.nextProp!]);

        ShowSkills(IsMount ? [] : mount.GetSkillsByStep(mount.ElementStep + 1));
        _isComplete.SetActive(isLastLevel);
        _bar.Bar.sceneObject.SetActive(IsMount || !isLastLevel);
        foreach (var part in (ReadOnlySpan<SceneObject>)[_costArea, _once.sceneObject, _all.sceneObject])
            part.SetActive(!isLastLevel);
    }

    /// <summary>What has no next look any more has all the room for the last one.</summary>
    void GiveRoom(bool isLastStep)
    {
        const float half = 432, all = 672;
        Show("Next", !isLastStep);
        ((UIRect)Child("Present").transform).SetSize(0, isLastStep ? all : half);
    }

    /// <summary>What it can learn from the next step on.</summary>
    void ShowSkills(IReadOnlyList<ElementSkill> skills)
    {
        var infos = skills.Select(skill => (skill.sSkillID, Info: _role!.AutoGetSkillInfo(skill.sSkillID, 0))).Where(static skill => skill.Info is not null).ToArray();
        const float room = 180;
        var list = Child<LoopList>("scroll_Skills");
        list.Show(infos, static (ElementSkillItem cell, (string ID, SkillInfo? Info) skill) =>
        {
            var info = skill.Info!;
            cell.Open([new SkillParam { ID = info.SkillID, sID = skill.ID, Icon = info.SkillIcon, Name = info.SkillName, Dec = info.SkillDec, Level = info.SkillLevel, isActive = info.isActive, SkillType = info.SkillType, showTips = true }]);
        });
        ((UIRect)list.transform).SetSize(0, Math.Min(list.content!.size.X, room)); // a few stand in the middle
    }

    static int LevelsToNextStep(ElementItem mount) => mount.ElementLevel % mount.StepRate is 0 ? 1 : mount.StepRate - mount.ElementLevel % mount.StepRate + 1;

    int Order => (sceneObject.GetInParent<ElementPanel>()?.UIFlag ?? 0) + 1;
}
