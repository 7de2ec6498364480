/*
 * Lets the player pick an active skill from the list, look at one of its three passive skills and
 * ask the server to raise it. Choose fills childPassiveSkillIds, Show sets _passive, and Refresh
 * draws the slots and details from these two and the role's present grades. Raise only sends the
 * request; the view changes when the passive skill record or the skill experience reports a
 * change. The callbacks registered in OnOpen are taken back in OnHide.
 */
namespace Vela.Client;

/// <summary>
/// The three passive skills of each active one. They rise for skill experience; an item that the player may add makes success more
/// likely.
/// </summary>
public sealed class SkillUpgradeView : SkillView
{
    const int Passives = 3;
    const string SkillExp = "SkillExp";

    /// <summary>For which passive skills the player wants to use the item, as long as the tab shows.</summary>
    readonly HashSet<int> useItemDic = [];

    SkillMainTpl[] upgradeSkillItemList = [];
    /// <summary>
    /// Empty until a skill is chosen, then exactly three long, as Choose accepts no other number.
    /// ShowSlot indexes it without a check of its own.
    /// </summary>
    int[] childPassiveSkillIds = [];
    int _passive;
    NormalItem? upgradeCastItem;

    static PassiveSkillRegTpl? Registered(int passive) => PassiveSkillRegData.GetTpl(passive.ToString());
    /// <summary>
    /// Worked out anew at each use, so it follows the role's grade: at grade 0 it is grade 1, and
    /// past the last grade it is null.
    /// </summary>
    PassiveSkillTpl? Next => PassiveSkillData.GetPassivitySkillGradeInfo(_passive, (Role?.GetPassiveSkillLevel(_passive) ?? 0) + 1);

    public override void OnInit()
    {
        base.OnInit();
        for (var i = 0; i < Passives; i++)
        {
            // Each handler needs its own copy. All would share the loop variable, which is 3 by
            // the time a button is pressed.
            var at = i;
            // Before any skill is chosen the array is empty and this gives 0; Refresh then returns
            // without drawing.
            BindButton(Child<Button>($"Slot{i + 1}"), () => Look(childPassiveSkillIds.ElementAtOrDefault(at)), ButtonAniType.none);
        }
        BindUIToggle(Child<UIToggle>("ChooseTog"), ChooseItem);
        BindButton(Child<Button>("Btn_Upgrade"), Raise);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        useItemDic.Clear();
        // Must come before ShowList, which selects row 0 and so calls Fill and Choose on this
        // array.
        upgradeSkillItemList = SkillsOfJob();
        ShowList(upgradeSkillItemList.Length);
        role.passiveSkillRecordData.RegistPassiveSkillUnLockCallBack(OnUpgradePassiveSkillModify);
        role.passiveSkillRecordData.RegistPassiveSkillModifyCallBack(OnUpgradePassiveSkillModify);
        Listeners.Add(role, SkillExp, OnSkillExpChange);
    }

    public override void OnHide()
    {
        base.OnHide();
        Role?.passiveSkillRecordData.UnRegistPassiveSkillUnLockCallBack(OnUpgradePassiveSkillModify);
        Role?.passiveSkillRecordData.UnRegistPassiveSkillModifyCallBack(OnUpgradePassiveSkillModify);
        UIManager.RecycleNormalItem(upgradeCastItem);
        // Forgotten once it is recycled, so that a second OnHide doesn't hand back the same cell
        // and the next opening loads a new one.
        upgradeCastItem = null;
    }

    void OnSkillExpChange(IGameSceneObject? role) => Refresh();

    /// <summary>One has risen. The player may look at another one by now, and the next press is for that.</summary>
    void OnUpgradePassiveSkillModify(Args? args)
    {
        // IndexOf gives -1 for a passive skill of another active one, which needs no redraw here.
        // With 11, 12 and 13 in the slots, "12" gives slot 1, whose icon is "Slot2_Icon".
        if (args is not [string id, ..] || Array.IndexOf(childPassiveSkillIds, int.Parse(id)) is not (>= 0 and var slot))
            return;
        Refresh();
        var icon = Child<UIImage>($"Slot{slot + 1}_Icon").transform;
        icon.localScale = new(1.5f);
        icon.ScaleTo(1, .4f);
    }

    protected override void Fill(UICommonBind row, int index)
    {
        var skill = upgradeSkillItemList[index];
        BindIcon(row.Get<UIImage>("Img_SkillIcon1"), skill.sIcon);
        row.Write("Tex_SkillName1", GetString(skill.ID, StringType.SkillName));
    }

    protected override void Choose(int index)
    {
        var skill = upgradeSkillItemList[index];
        // A skill without exactly three passive ones leaves the slots and details as they are.
        if (CRoleObject.GetPassiveSkillsOf(skill) is not { Length: Passives } passives)
            return;
        childPassiveSkillIds = [.. passives.Select(int.Parse)];
        BindIcon(Child<UIImage>("Target_Img"), skill.sIcon);
        Show(childPassiveSkillIds[0]);
    }

    /// <summary>
    /// Only a press on a slot brings up the notice about the last grade; choosing a row goes
    /// straight to Show and stays quiet.
    /// </summary>
    void Look(int passive)
    {
        Show(passive);
        if (Registered(passive) is { } skill && Role?.WhyNotRaise(skill) == PassiveSkillRules.IsLastGrade)
            SystemText.ShowNoneSystemText(PassiveSkillRules.IsLastGrade, null);
    }

    void Show(int passive)
    {
        // Set first, because Refresh draws by it and ChooseItem files the state of the toggle
        // under it.
        _passive = passive;
        Refresh();
        Child<UIToggle>("ChooseTog").Set(useItemDic.Contains(passive));
    }

    void Refresh()
    {
        if (Role is not { } role || childPassiveSkillIds.Length == 0)
            return;
        for (var i = 0; i < Passives; i++)
            ShowSlot(role, i);
        // Slots are drawn even if the chosen id isn't registered; the details then keep their
        // earlier content.
        if (Registered(_passive) is { } skill)
            ShowDetails(role, role.WhyNotRaise(skill));
    }

    void ShowSlot(CRoleObject role, int slot)
    {
        var passive = childPassiveSkillIds[slot];
        if (Registered(passive) is not { } skill)
        {
            LogHelper.ErrorFormat("Passive Skill is null, id is {0}", passive);
            return;
        }
        var whyNot = role.WhyNotRaise(skill);
        var name = $"Slot{slot + 1}";
        BindIcon(Child<UIImage>(name + "_Icon"), skill.sIcon);
        Write(name + "_Tex", GetString(skill.ID, StringType.PassiveSkillName));
        Write(name + "_SkillLevel", role.GetPassiveSkillLevel(passive).ToString());
        // WhyNotRaise doesn't look at Max, so both are asked: at grade 5 with Max 5 there is no
        // arrow, even if a grade 6 exists and the experience is enough.
        Show(name + "_Arow", whyNot is null && role.GetPassiveSkillLevel(passive) < skill.Max);
        Show($"Img_Lock{slot + 1}", whyNot == PassiveSkillRules.Locked);
        Child<Button>(name).sceneObject.FindChild("Select")!.SetActive(passive == _passive);
    }

    void ShowDetails(CRoleObject role, int? whyNot)
    {
        var (level, next) = (role.GetPassiveSkillLevel(_passive), Next);
        var (isLocked, isDone) = (whyNot == PassiveSkillRules.Locked, whyNot == PassiveSkillRules.IsLastGrade);
        string Effect(PassiveSkillTpl? grade) => grade is null ? "" : GetString(grade.id, StringType.SkillExpDesc);
        Write("Tex_Name", GetString(_passive, StringType.PassiveSkillName));
        // The left text is the present grade's effect, which a skill at grade 0 doesn't have yet.
        Write("Tex_Title_Dec", level > 0 ? Effect(PassiveSkillData.GetPassivitySkillGradeInfo(_passive, level)) : Local("SkillNotYet"));
        Write("Tex_Title2_Dec", isDone ? "" : Effect(next));
        Show("CastInfo", !isDone);
        Show("Text_Done", isDone);
        Show("UpContent", !isLocked);
        Show("UnlockContent", isLocked);
        Write("Condition", GetString(_passive, StringType.PassiveSkillUnlock));
        Show("Btn_Upgrade", !isLocked && !isDone);
        // After the last grade there is no cost, item or chance to write.
        if (next is null || isDone)
            return;
        var exp = UtilTools.ConvertNumber(role.skillExp);
        Write("Tex_Title3_Dec", $"{(whyNot == PassiveSkillRules.TooLittleExp ? LabelTool.RedString(exp) : LabelTool.GreenString(exp))}/{UtilTools.ConvertNumber(next.ConsumeSkillExp)}");
        ShowItem(next);
        ShowChance(next);
    }

    /// <summary>
    /// "3001:2" gives item "3001" and count 2; text of any other shape gives no item and 0.
    /// </summary>
    static (string Item, int Count) ItemFor(PassiveSkillTpl grade) => grade.ConsumeItem.Split(':') is [var item, var count] ? (item, UtilTools.IntParse(count)) : ("", 0);

    void ShowItem(PassiveSkillTpl next)
    {
        var (item, count) = ItemFor(next);
        // One cell is loaded at first need and serves whichever passive skill is shown until the
        // tab is hidden.
        if (upgradeCastItem == null)
        {
            upgradeCastItem = UIManager.LoadNormalItem();
            upgradeCastItem.Alive()?.transform.AttachTo(Child("CastItem").transform);
        }
        upgradeCastItem.Alive()?.Open([new NormalItem.NormalItemParam { itemInfo = UtilsItem.GetItemInfo(item, 0), num = count, ownNum = Role!.GetItemCountByItemId(item), showTip = true }]);
    }

    void ShowChance(PassiveSkillTpl next)
    {
        // The first rate holds without the item, the last with it: "30:50" shows 30 or 50, and a
        // single "30" shows 30 in both cases.
        var rates = next.UpgradeRate.Split(':');
        Write("Tex_Dec2", Local("SkillDec1", rates[useItemDic.Contains(_passive) ? ^1 : 0]));
    }

    void ChooseItem(bool isUsed)
    {
        // Remembered by passive skill, so looking at another one and coming back finds the same
        // choice.
        _ = isUsed ? useItemDic.Add(_passive) : useItemDic.Remove(_passive);
        if (Next is { } next)
            ShowChance(next);
    }

    void Raise()
    {
        if (Role is not { } role || Registered(_passive) is not { } skill || Next is not { } next)
            return;
        var withItem = useItemDic.Contains(_passive);
        var (item, count) = ItemFor(next);
        // The reasons are asked in order: lock, last grade, experience, and the item only if the
        // player wants to use it. Only when none applies does the request go out.
        if (role.WhyNotRaise(skill) is { } reason)
            SystemText.ShowNoneSystemText(reason, null);
        else if (withItem && !role.HaveEnoughItem(item, count, jumpTo: true))
            SystemText.ShowNoneSystemText(PassiveSkillRules.ItemMissing, null);
        else
            MessageHandler.LogicPassiveSkillUpgrade(_passive, withItem ? 1 : 0);
    }
}
