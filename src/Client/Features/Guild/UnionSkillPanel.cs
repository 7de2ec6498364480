/*
 * Lists the guild's skills, shows the chosen one with its effect, cost and required college level,
 * and sends the request to raise it. OnOpen registers the callbacks and asks for the list;
 * OnSkillListCallback fills the items and chooses a skill, and RefreshRightSkillInfo draws the
 * details from curSeletGSkill and the role. An upgrade is begun in _upgrade and ended when the
 * record of that skill changes. Changes of merit and of the red points draw the details again.
 */
using Vela.RedPoint;
using static Vela.Client.GuildBuildingType;

namespace Vela.Client;

/// <summary>What the college of the guild teaches its members for merit.</summary>
public sealed class UnionSkillPanel : PanelLogic
{
    const string Badge = "GuildSkillPanel_1_RedPoint";

    List<GuildSkillUnit> listSkills = [];
    /// <summary>
    /// Items by skill id. OnLeave doesn't clear it, so a later opening refreshes these items
    /// instead of copying new ones.
    /// </summary>
    readonly Dictionary<int, SceneObject> dicSkillItems = [];
    GuildSkillUnit? curSeletGSkill;
    CRoleObject? _role;

    OneRequest _upgrade;

    /// <summary>0 for a skill that the player hasn't learned.</summary>
    static int LevelOf(int skill) => Role?.passiveSkillRecordData.IsActiveGuildSkill(skill.ToString()) ?? 0;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Upgrade"), OnClickSkillUpgradeBtn, rest: .5f);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Remembered so that OnLeave unregisters from the very object used here, even if Role has
        // become another one by then.
        _role = Role;
        _role?.passiveSkillRecordData.RegistGuildSkillUpgradeCallBack(OnGuildSkillRecordChange);
        Listeners.Add(_role?.guildSkillListCallBack, OnSkillListCallback);
        Listeners.Add(_role?.moneyData, MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE, OnMerit);
        MessageHandler.OnLogicRequestGuildSkills();
    }

    protected override void OnLeave()
    {
        _role?.passiveSkillRecordData.UnRegistGuildSkillUpgradeCallBack(OnGuildSkillRecordChange);
        (_role, listSkills, curSeletGSkill) = (null, [], null);
    }

    void OnMerit(long merit) => RefreshRightSkillInfo();

    // The list

    public void OnSkillListCallback(Args? args)
    {
        if (args is not [var list])
            return;
        // Anything but a list of skills counts as an empty list.
        listSkills = list as List<GuildSkillUnit> ?? [];
        if (dicSkillItems.Count == 0)
            GenerateItems();
        else
            RefreshItems();
        // The choice survives a new list, but as the unit with the same id from that list, so its
        // numbers are the latest. The first skill is taken when nothing was chosen or the chosen
        // one is gone.
        if ((listSkills.Find(skill => skill.skillID == curSeletGSkill?.skillID) ?? listSkills.FirstOrDefault()) is { } chosen)
            OnSelectSkill(chosen);
    }

    void GenerateItems()
    {
        foreach (var skill in listSkills)
        {
            var item = EngineObject.Copy(Child("SkillItem"));
            item.transform.AttachTo(Child("SkillItemParent").transform);
            item.SetActive(true);
            dicSkillItems.TryAdd(skill.skillID, item);
            RefreshItem(skill, item);
        }
    }

    void RefreshItems()
    {
        // Goes by listSkills, not by the items: after closing the list is empty while the items
        // remain, so a late change of the red points touches nothing.
        foreach (var skill in listSkills)
            if (dicSkillItems.TryGetValue(skill.skillID, out var item))
                RefreshItem(skill, item);
    }

    void RefreshItem(GuildSkillUnit skill, SceneObject item)
    {
        var (names, level) = (item.Get<UICommonBind>()!, LevelOf(skill.skillID));
        BindIcon(names.Get<UIImage>("Img_SkillIcon"), GuildSkillInfoData.GetTpl(skill.skillID)?.sIcon);
        names.Write("Tex_UnionSkillName", GetString(skill.skillID, StringType.PassiveSkillName));
        names.Write("Tex_UnionSkillLevel", level > 0 ? $"Lv.{level}/{skill.skillLevel}" : "Lv.0");
        // The handler captures the unit, so each refresh binds it anew to pass on the one from the
        // latest list.
        BindButton(item.Get<Button>(), () => OnSelectSkill(skill));
        item.FindChild("RedPoint")!.SetActive(CanRaise(skill));
    }

    /// <summary>
    /// False also when the badge has no node or one of another type.
    /// </summary>
    static bool CanRaise(GuildSkillUnit skill) => (Instance.Get<RedPointControl>()!.GetRPNode(Badge) as GuildSkillRPNode)?.Check(skill.skillID) == true;

    void OnSelectSkill(GuildSkillUnit skill)
    {
        if (dicSkillItems.TryGetValue(skill.skillID, out var item))
        {
            // One mark serves the whole list: it moves under the chosen item, as first child so
            // that it is drawn behind the others.
            Show("Select", true);
            Child("Select").transform.AttachTo(item.transform);
            Child("Select").transform.SetAsFirstSibling();
        }
        curSeletGSkill = skill;
        RefreshRightSkillInfo();
    }

    /// <summary>Other skills can be raised now than before.</summary>
    public void OnRedPointChanged()
    {
        RefreshItems();
        RefreshRightSkillInfo();
    }

    // The chosen one

    void RefreshRightSkillInfo()
    {
        // Merit and red points can change before a skill is chosen or after leaving; there is
        // nothing to draw then.
        if (curSeletGSkill is not { skillID: var id } skill || _role is not { } role)
            return;
        var level = LevelOf(id);
        // No cost row for the next level means that the skill can't go higher: cost and limit get
        // a plain text and the button is hidden.
        var next = GuildSkillLevelUpCostData.GetTpl(id, level + 1);
        var college = role.GetBuildLevel(BUILD_BUILDING_TYPE_COLLEGE);
        BindIcon(Child<UIImage>("Img_Chosen"), GuildSkillInfoData.GetTpl(id)?.sIcon);
        Write("Tex_Chosen", GetString(id, StringType.PassiveSkillName));
        Write("Tex_OwnValue", role.GetGuildContributionStr());
        Write("Tex_PropertyNow", EffectOf(id, level) is { Length: > 0 } effect ? effect : Local("118"));
        Write("Tex_PropertyNext", next is not null && EffectOf(id, level + 1) is { Length: > 0 } more ? more : Local("150"));
        var cost = GuildPrice.Amount(next?.CostCapital ?? "");
        Write("Tex_ConstValue", next is null ? Local("118") : role.GetGuildContribution() >= cost ? cost.ToString() : LabelTool.RedString(cost.ToString()));
        // A row for this college level gives its required level in blue. Without one the text is
        // red and names the college one level higher: with the college at 3, it names 4.
        Write("Tex_LimitValue", next is null ? Local("118")
            : GuildSkillConfigData.GetTpl(id, college, level + 1) is { } taught ? LabelTool.BlueString(Local("152", taught.CollegeLevel)) : LabelTool.RedString(Local("152", college + 1)));
        Show("Btn_Upgrade", next is not null);
        // When the rules refuse, too little merit is named first; with enough of it, the college
        // is given as the reason.
        Child<Button>("Btn_Upgrade").ShowReady(GuildSkillRules.CanRaise(role, id, level) ? null : Local(role.GetGuildContribution() < cost ? "TooLittleMerit" : "CollegeFirst"));
        Show("UpgradeRedPoint", CanRaise(skill));
    }

    static string EffectOf(int skill, int level) => PassiveSkillData.GetPassivitySkillDes(skill, level);

    void OnClickSkillUpgradeBtn()
    {
        if (curSeletGSkill is not { } skill)
            return;
        // The cap from the list is tested first: with skillLevel 5 and level 5, next is 6 and just
        // a message appears. Begin stands last, so a click that fails for want of merit isn't
        // marked as a running request.
        var next = LevelOf(skill.skillID) + 1;
        if (skill.skillLevel < next)
            SystemText.ShowNoneSystemText("151", 2);
        else if (_role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE, GuildPrice.Amount(GuildSkillLevelUpCostData.GetTpl(skill.skillID, next)?.CostCapital ?? ""),
            jumpTo: true, completeCallBack: null, showTip: true) == true && _upgrade.Begin(skill.skillID))
            MessageHandler.OnLogicUpgradeGuildSkills(skill.skillID);
    }

    void OnGuildSkillRecordChange(Args? args)
    {
        if (args is not [string id])
            return;
        // Comes before the test of the chosen skill, because the player may have chosen another
        // while the answer was on its way, and the request must end all the same.
        _upgrade.End(UtilTools.IntParse(id));
        if (curSeletGSkill?.skillID.ToString() != id)
            return;
        OnRedPointChanged();
        SystemText.ShowNoneSystemText(Local("306", GetString(id, StringType.PassiveSkillName)), 2);
    }
}
