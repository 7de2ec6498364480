/*
 * Shows how far the servant is trained: its level and bar, what the level gives now and next, the
 * role's own values and a preview of skills. Nothing is trained here; the buttons open other
 * panels, and their results come back through the delegates that OnOpen listens to. ShowProperty
 * redraws whatever hangs on the servant, while the listeners on the role's properties write single
 * lines. The two upgrade events add only a text and an effect.
 */
namespace Vela.Client;

/// <summary>How far the servant is trained. Old gear brings it on, which is smelted on another panel.</summary>
public sealed class ServantTrainingPage : SubPanelLogic
{
    const int ItLearns = 140024, ItKnowsMore = 140022, GrowthEffect = 34017;
    /// <summary>
    /// PetAttack is both the name of a property, by which it is kept out of the common list, and
    /// the key of its title.
    /// </summary>
    const string LevelText = "11", PetAttack = "PetAttackAdd";

    readonly List<ElementSkillItem> skills = [];
    readonly BarEdge _edge = new();
    ElementFormItem form_Element = null!;
    LevelBar _bar = null!;
    PropertyCompareView _properties = null!;
    ElementFeeder _feeder = null!;

    static ElementDataView View => Instance.Get<ElementDataView>()!;
    static ElementItem? Servant => Role?.GetElementByType(ElementType.SERVANT_ELEMENT);
    int Order => (sceneObject.GetInParent<ElementPanel>()?.UIFlag ?? 0) + 1;

    public override void OnInit()
    {
        form_Element = UIManager.ViewOn<ElementFormItem>(Child("form_Form"));
        _bar = new(Child<UISlider>("slider_Exp"), Child<Text>("txt_Exp"));
        _properties = UIManager.ViewOn<PropertyCompareView>(Child("gameObject_prop"));
        // Used here only for the flight to the bar; no button of this page feeds through it.
        _feeder = new(static () => Servant);
        for (var i = 0; ChildIfAny($"item_Skill{i}").Alive() is { } place; i++)
            skills.Add(UIManager.ViewOn<ElementSkillItem>(place));
        BindButton(Child<Button>("btn_Upgrade"), static () => UIManager.CreatePanel<PetReSolvePanel>());
        BindButton(Child<Button>("btn_Soul"), static () => UIManager.CreatePanel<ElementSoulPanel>(true, [Servant]));
        BindButton(Child<Button>("btn_Skill"), static () => UIManager.CreatePanel<ElementSkillPanel>(true, [Servant]));
    }

    public override void OnOpen(Args? args)
    {
        if (Role is not { } role)
            return;
        _bar.BeginAnew();
        _edge.Show(_bar.Bar, Order);
        Follow(ShowProperty, View.ElementDataViewDelegate);
        // These values belong to the role and can change without the servant, so each has a
        // listener of its own.
        foreach (var (property, changed) in new (string, BindPropManager.BindCallBackDelelage)[] { ("Hit", OnHitChanged), ("AttackPower", OnAtkChanged), ("PetAttack", OnPetAtkChanged) })
            Listeners.Add(role, property, changed, now: true);
        Listeners.Add(View.ElementFightUpgradeDelegate, _ => OnFightUpgrade());
        Listeners.Add(View.ElementFightExpUpgradeDelegate, _ => OnFightExpUpgrade());
        ShowProperty();
    }

    protected override void OnLeave()
    {
        _edge.End();
        form_Element.Hide();
        _properties.Hide();
        foreach (var cell in skills)
            cell.Hide();
    }

    void OnFightUpgrade()
    {
        SystemText.ShowNoneSystemText(ItKnowsMore, null);
        form_Element.OnElementUpgrade(GrowthEffect);
    }

    void OnFightExpUpgrade()
    {
        SystemText.ShowNoneSystemText(ItLearns, null);
        _feeder.Fly(Child("btn_Upgrade"), _bar.Bar.transform, Order);
    }

    void ShowProperty()
    {
        if (Servant is not { } servant)
            return;
        var (level, isLast) = (servant.ElementFightLevel, servant.ElementFightLevel >= servant.MaxFightLevel);
        Write("txt_LVCur", Local(LevelText, level));
        if (isLast)
            _bar.ShowComplete();
        else
            _bar.Show(level, servant.ElementFightExp, servant.NeedFightExp);
        form_Element.Open([ElementFormParam.Of(servant.CurSkin, servant.GetStepBySkinID(servant.CurSkin))]);
        // On the last level there is no next pack, and the properties are listed without growth.
        var (now, next) = (Pack(servant, level), isLast ? null : Pack(servant, level + 1));
        var shown = 0;
        // shown counts only the rows that were made, so skipping PetAttack leaves no gap: three
        // properties take rows 0 to 2, and DestroyPopItems then gets 3.
        foreach (var (name, present, grown) in UtilsProp.NowAndNext(now, next).Where(static property => property.Name != PetAttack)) // it has a line of its own
            _properties.CreatePropInfo(shown++, name, present, grown);
        _properties.DestroyPopItems(shown);
        // The pet line rests on the servant's level as well as on the role's PetAttack, so a new
        // level has to refresh it, too.
        OnPetAtkChanged(Role?.mDataObject);
        ShowPreViewSkills(servant);
    }

    // What the role has of it

    static int Read(IGameSceneObject? role, string property)
    {
        // Stays 0 without a role, which OnAtkChanged writes as 100%. There a value of 2550 becomes
        // 2550 / 100 + 100 = 125.5%, and a negative one "0%".
        var value = 0;
        role?.QueryPropInt(property, ref value);
        return value;
    }

    void OnHitChanged(IGameSceneObject? role) => Write("txt_Hit", Math.Max(Read(role, "Hit"), 0).ToString());

    /// <summary>It counts from 100%.</summary>
    void OnAtkChanged(IGameSceneObject? role) => Write("txt_Atk", Read(role, "AttackPower") is >= 0 and var power ? $"{power / 100f + 100}%" : "0%");

    /// <summary>Pets learn of the servant: how strong they are now, and with its next level.</summary>
    void OnPetAtkChanged(IGameSceneObject? role)
    {
        if (Servant is not { } servant)
            return;
        var (value, level) = (Read(role, "PetAttack"), servant.ElementFightLevel);
        // PetAttack is the role's whole value, so only the difference between two levels is added
        // to it. With 500 now and packs of 120 and 150, the next value is 530. A missing pack
        // counts as 0, so without a next one the difference isn't above 0 and the comparison is
        // hidden.
        var more = (Pack(servant, level + 1)?.PetAttackAdd ?? 0) - (Pack(servant, level)?.PetAttackAdd ?? 0);
        Write("txt_FightPower", UtilsProp.BaseCalcPower(PetAttack, value).ToString());
        Write("txt_PropTitle", Local(PetAttack));
        Write("txt_PropValue", value.ToString());
        Write("txt_PropValue_Next", more > 0 ? (value + more).ToString() : "");
        Show("compare_Pet", more > 0);
    }

    /// <summary>
    /// The level is first turned into the key of a pack; null if the table has no such row, which
    /// callers must allow for.
    /// </summary>
    static BasePropTpl? Pack(ElementItem servant, int level) => TemplateManager.GetTemplateData<ElementPackData>()?.GetTemplate(servant.GetFightPack(level), allowNull: true);

    /// <summary>What servants can learn, and what this one has come to.</summary>
    void ShowPreViewSkills(ElementItem servant)
    {
        var rows = TemplateManager.GetTemplateData<ServantSkillShowData>()?.GetAll().ToArray() ?? [];
        for (var i = 0; i < skills.Count; i++)
        {
            // Cells and rows are paired by their order; a cell without a row or without skill info
            // is hidden.
            var info = i < rows.Length ? Role?.AutoGetSkillInfo(rows[i].SkillID.ToString(), 0) : null;
            skills[i].sceneObject.SetActive(info is not null);
            if (info is null)
                continue;
            var id = rows[i].SkillID.ToString();
            var step = servant.GetStepBySkillID(id);
            // A step below 1 means that no step brings the skill: it then counts as learnt once
            // the role has the form named by its exchange row, and never without such a row.
            // Otherwise the step decides: a skill of step 3 is missing at step 2 and there from 3
            // on.
            var isThere = step < 1 ? ElementExchangeData.GetTplBySkllID(id) is { } exchange && Role!.IsFashionUnlock(exchange.FashionId) : servant.ElementStep >= step;
            skills[i].Open([new SkillParam
            {
                ID = info.SkillID, sID = id, Icon = info.SkillIcon, Name = info.SkillName, SkillType = info.SkillType, Dec = info.SkillDec, Level = info.SkillLevel, isActive = isThere, showContent = true,
                Other = GetString(id, StringType.PassiveSkillUnlock), LockInfo = Local("586", step), showTips = true, UnLockcondition = step, element = servant,
            }]);
        }
    }
}
