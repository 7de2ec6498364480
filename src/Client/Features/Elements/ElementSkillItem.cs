/*
 * Draws one skill from its SkillParam and keeps the cell current while it is open. A change in the
 * learned skills reads the level again and redraws everything, while a change in the bag only
 * redraws the red point. A click may open the tips and then calls the param's onClick, which is
 * how ElementSkillPanel learns what was chosen.
 */
namespace Vela.Client;

/// <summary>A skill of an element in a list, opened with a <see cref="SkillParam"/>. It follows what the role learns.</summary>
public sealed class ElementSkillItem : SubPanelLogic
{
    const string NotLearned = "576", OutOfReach = "common_lock", ToLearn = "common_plus";

    UIImage img_Icon = null!;
    Text txt_Name = null!, txt_Level = null!;
    Button? btn_Skill;
    SceneObject mark_Lock = null!, gameObject_SelectMark = null!, redPoint = null!;

    /// <summary>
    /// The caller's own object, not a copy: what RefreshSkillInfo writes here is seen by the list
    /// that supplied it.
    /// </summary>
    public SkillParam data { get; private set; } = new();

    public bool IsSelect
    {
        get;
        set
        {
            field = value;
            gameObject_SelectMark.SetActive(value);
        }
    }

    public override void OnInit()
    {
        (img_Icon, txt_Name, txt_Level) = (Child<UIImage>("img_Icon"), Child<Text>("txt_Name"), Child<Text>("txt_Level"));
        (mark_Lock, gameObject_SelectMark, redPoint) = (Child("mark_Lock"), Child("gameObject_SelectMark"), Child("redPoint"));
        btn_Skill = ChildIfAny<Button>("btn_Skill");
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [SkillParam skill, ..])
            return;
        data = skill;
        Follow(RefreshSkillInfo, Role?.passiveSkillRecordData);
        Follow(ShowRedPoint, Role?.BagChanges);
        ShowSkillInfo();
        // Opening drops the mark, so a list has to set IsSelect after Open, as ElementSkillPanel
        // does.
        IsSelect = false;
    }

    protected override void OnLeave() => btn_Skill.Alive()?.onClick.Clear();

    void RefreshSkillInfo()
    {
        data.ReadLevel();
        // A condition of 0 leaves isActive as the caller set it. With 3, the skill is inactive at
        // step 2 and active from step 3.
        if (data.UnLockcondition != 0 && data.element is { } element)
            data.isActive = element.ElementStep >= data.UnLockcondition;
        ShowSkillInfo();
    }

    void ShowSkillInfo()
    {
        BindIcon(img_Icon, data.Icon);
        txt_Name.text = data.showContent ? data.Name : "";
        txt_Level.text = !data.showContent ? "" : !data.isActive ? data.LockInfo
            : data.Level < 1 ? Local(NotLearned) : LabelTool.WhiteString(Local("49", data.Level));
        mark_Lock.SetActive(!data.isActive);
        // A true isLock gives the plus: ElementSkillPanel sets it once the element has reached the
        // skill's step.
        BindIcon(mark_Lock.Get<UIImage>(), data.isLock ? ToLearn : OutOfReach);
        // This runs on every redraw; without the clearing, handlers would pile up and one click
        // would count several times.
        btn_Skill.Alive()?.onClick.Clear();
        btn_Skill.Alive()?.onClick.Add(OnClickSkill);
        ShowRedPoint();
    }

    void ShowRedPoint() => redPoint.SetActive(data.isLock && data.NextCost is { Length: > 0 } cost && UtilTools.CanPay(cost));

    void OnClickSkill()
    {
        if (data.showTips)
            UIManager.CreatePanel<SkillTipsPanel>(true,
                [new SkillTipsPanel.SkillTipParams { icon = data.Icon, name = data.Name, dec = data.Dec, type = data.SkillType, other = data.isActive ? "" : data.Other }]);
        data.onClick?.Invoke(this);
    }
}
