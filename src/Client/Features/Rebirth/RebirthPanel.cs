/*
 * Shows one rebirth at a time, chosen by tabs that OnInit makes once. OnToggleStateChanged puts
 * the choice into curTpl and redraws the model, the skills and the task. ShowTask works out _step
 * from the role's tasks, and both the properties and the buttons below go by it, so it has to run
 * before they are used. OnOpen picks the role's next rebirth the first time and later comes back
 * to the tab that was last shown.
 */
namespace Vela.Client;

/// <summary>The rebirths: how the role will look, what comes with it, and the tasks that lead there.</summary>
public sealed partial class RebirthPanel : PanelLogic
{
    const string NotYet = "RebirthNotYet", AfterAnother = "RebirthAfterAnother", AfterTasks = "RebirthAfterTasks", FromLevel = "FuncOpenLv", NoLook = "44";
    /// <summary>Packs say so of what only begins with a later step.</summary>
    const int BeginsLater = 2;

    /// <summary>
    /// Null until the first tab is chosen. It outlives closing, which is how OnOpen knows what to
    /// show again.
    /// </summary>
    RebirthMainTpl? curTpl;
    /// <summary>
    /// By rebirth ID, without the table's first row. OnToggleStateChanged indexes it directly, so
    /// it may only be given IDs that have a tab.
    /// </summary>
    readonly Dictionary<int, SceneObject> tabs = [];
    readonly SceneObject[] skillGo = new SceneObject[2];
    /// <summary>
    /// Written by ShowTask alone; the buttons read it when they are tapped, not when they are
    /// bound.
    /// </summary>
    RebirthStep _step;
    PropertyCompareView _properties = null!;

    public override void OnInit()
    {
        base.OnInit();
        (skillGo[0], skillGo[1]) = (Child("Skill1"), Child("Skill2"));
        _properties = UIManager.ViewOn<PropertyCompareView>(Child("Props"));
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("OneKeyBtn"), OfferTheRest);
        BindButton(Child<Button>("DoTaskBtn"), DoTask);
        BindButton(Child<Button>("DetailBtn"), () =>
        {
            // RebirthPrePanel only accepts exactly this pair, a number and then the text with the
            // whole list.
            if (_step.Task != 0 && curTpl is not null)
                UIManager.CreatePanel<RebirthPrePanel>(true, [_step.Task, curTpl.sTaskID]);
        });
        foreach (var row in All.Skip(1))
            AddTab(row);
    }

    static RebirthMainTpl[] All => [.. TemplateManager.GetTemplateData<RebirthMainData>()?.GetAll() ?? []];

    void AddTab(RebirthMainTpl row)
    {
        var tab = EngineObject.Copy(Child("UITog"));
        tab.name = row.ID.ToString();
        tab.transform.AttachTo(Child("TogG_OperationBtn").transform);
        tab.SetActive(true);
        var names = tab.Get<UICommonBind>()!;
        names.Write("Name", GetString(row.ID, StringType.Step));
        foreach (var (part, icon) in new[] { ("Image1", row.sIcon1), ("Image2", row.sIcon2) })
            if (icon.Length > 0)
                BindIcon(names.Get<UIImage>(part), icon);
        names.Show("Checkmark", false);
        BindButton(names.Get<Button>("Background"), () => OnToggleStateChanged(row.ID));
        tabs[row.ID] = tab;
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // One row alone is the state before any rebirth, so there would be nothing to show.
        if (Role is not { } role || All is not { Length: > 1 } rows)
            return;
        Follow(ShowTask, role.taskRecordData, role.taskCompleteRecordData, role.ChangesOf("Level"), role.ChangesOf("Job"));
        // Rows are taken by place, one past the role's level. With 4 rows, level 0 gives rows[1],
        // and level 3 gives min(4, 3), the last one again.
        if (curTpl is null)
            OnToggleStateChanged(rows[Math.Min(role.RebirthLevel + 1, rows.Length - 1)].ID);
        else
        {
            // OnToggleStateChanged would return at once for the same ID, yet OnLeave has cleared
            // the model, so it is loaded again here.
            RefreshModel(curTpl);
            ShowTask();
        }
    }

    protected override void OnLeave() => Child<UISceneBox>("MidView").ClearModels(Instance.Get<AssemblerControl>()!.UnloadModel, destroyRoot: true);

    /// <summary>Shows another rebirth.</summary>
    public void OnToggleStateChanged(int id)
    {
        if (curTpl?.ID == id || RebirthMainData.GetTpl(id) is not { } row)
            return;
        // The old tab is found through curTpl, so its mark has to go before curTpl changes.
        if (curTpl is not null)
            tabs[curTpl.ID].Get<UICommonBind>()!.Show("Checkmark", false);
        tabs[id].Get<UICommonBind>()!.Show("Checkmark", true);
        curTpl = row;
        RefreshModel(row);
        RefreshSkills(row);
        ShowTask();
        Write("Txt_UnLockFashion", Local(row.sSuit.Length > 0 ? row.sSuit : NoLook));
    }

    /// <summary>The role as it will be.</summary>
    void RefreshModel(RebirthMainTpl row)
    {
        if (Role?.GetAssemblerInfo() is not { } look)
            return;
        // A 0 keeps what the role wears now: looks of (0, 512, 0) change the clothes and leave
        // hair and weapon alone.
        var (hair, cloth, weapon) = row.LooksFor(Role.job);
        (look.hairId, look.clothId, look.weaponId) = (hair != 0 ? hair : look.hairId, cloth != 0 ? cloth : look.clothId, weapon != 0 ? weapon : look.weaponId);
        look.falunId = (ushort)row.ShowID;
        Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, 1, Child<UISceneBox>("MidView"), look, null, isChangeRot: true, "");
    }

    void RefreshSkills(RebirthMainTpl row)
    {
        // Without a role the job is 0, which has no skills, so both places are hidden.
        var skills = row.SkillsFor(Role?.job ?? 0);
        if (skills.Length <= skillGo.Length)
            Write("SkillTitle", Local(skills.Length switch { 0 => "Rebirth3", 1 => "Rebirth2", _ => "Rebirth1" }));
        for (var i = 0; i < skillGo.Length; i++)
        {
            skillGo[i].SetActive(i < skills.Length);
            if (i >= skills.Length)
                continue;
            var (skill, names) = (skills[i], skillGo[i].Get<UICommonBind>()!);
            var (icon, name) = (PassiveSkillRegData.GetTpl(skill.ToString())?.sIcon ?? "", GetString(skill, StringType.PassiveSkillName));
            names.Write("Tex_SkillName", name);
            BindIcon(names.Get<UIImage>("Img_SkillIcon"), icon);
            BindButton(names.Get<UIImage>("Img_SkillIcon")!.Get<Button>(), () => UIManager.CreatePanel<SkillTipsPanel>(true,
                [new SkillTipsPanel.SkillTipParams { icon = icon, name = name, dec = GetString($"{skill}001", StringType.PassiveSkillDec) }]));
        }
    }

    void ShowTask()
    {
        if (curTpl is not { } row || Role is not { } role)
            return;
        var isReached = role.RebirthLevel >= row.ID;
        // A reached rebirth gets step -1, which hides the three buttons. Otherwise the first
        // listed task that the role has counts: of 11, 12, 13 with 12 at hand it is task 12, step
        // 1, 2 left.
        _step = isReached ? new(0, -1, 0) : RebirthMainData.StepOf(row, role.taskRecordData.HasKey);
        Show("Task", !isReached);
        Show("Done", isReached);
        foreach (var name in (ReadOnlySpan<string>)["DoTaskBtn", "DetailBtn", "OneKeyBtn"])
            Show(name, _step.Step >= 0);
        // Before the start _step.Task is the first task, so this is the level at which the way to
        // the rebirth begins.
        var level = CRoleObject.GetTaskTpl<CTaskTpl>(_step.Task)?.AcceptMinLevel ?? 0;
        // The first obstacle is named: an earlier rebirth, then the level, then other tasks. At
        // rebirth level 0, row 2 gives AfterAnother, since 2 > 0 + 1.
        var (title, description) = (Local(NotYet), row.ID > role.RebirthLevel + 1 ? Local(AfterAnother) : role.mLevel < level ? Local(FromLevel, level) : Local(AfterTasks));
        // Once a task is under way its own title and text replace the reason.
        if (_step is { Step: >= 0, Task: not 0 })
            role.GenerateTaskDes(_step.Task, ref title, ref description);
        Write("Tex_TaskTitle", title);
        Write("Tex_TaskDec", description);
        // Job and rebirth make the key: job 3 at rebirth 2 reads "301" for the name before and
        // "302" for the one after.
        Write("Tex_NameTitle1", GetString($"{role.job}0{row.ID - 1}", StringType.RebirthName));
        Write("Tex_NameTitle2", GetString($"{role.job}0{row.ID}", StringType.RebirthName));
        ShowProperties(row, isReached);
    }

    /// <summary>What this step gives, and what the next one adds; below it all that the rebirth brings.</summary>
    void ShowProperties(RebirthMainTpl row, bool isReached)
    {
        var packs = row.Packs;
        // Step -1 lies outside the list, which gives 0 and so no pack. On the last step the same
        // happens to the next one, and only current values are shown.
        var now = isReached ? Pack(row.FullPack) : Pack(packs.ElementAtOrDefault(_step.Step));
        var next = isReached || _step.Step < 0 ? null : Pack(packs.ElementAtOrDefault(_step.Step + 1));
        _properties.DestroyPopItems(0);
        var shown = 0;
        foreach (var (name, value, grown) in UtilsProp.NowAndNext(now, next))
        {
            var current = value == BeginsLater ? 0 : value;
            // A property that is still 0 gets a line only if the next step raises it. Without a
            // next pack both sides show the current value, so nothing seems to grow.
            if (current != 0 || next is not null && grown != 0)
                _properties.CreatePropInfo(shown++, name, current, next is null ? current : grown);
        }
        Show("SoFar", shown > 0);
        if (Pack(row.FullPack) is { } full)
            Write("AddProps", string.Join('\n', full.GetPropsListWithoutZero().Select(static property => $"{Local(property.Key)} +{UtilsProp.GetPorpValueStr(property.Key, property.Value)}")));
    }

    /// <summary>
    /// Null both for 0, which stands for no pack, and for an ID that the table lacks; callers have
    /// to expect it.
    /// </summary>
    static BasePropTpl? Pack(int id) => id == 0 ? null : TemplateManager.GetTemplateData<RebirthPackData>()?.GetTemplate(id, allowNull: true);

    void DoTask()
    {
        if (_step.Task == 0)
            return;
        HideSelf();
        Role?.DoTask(_step.Task, bAutoDoMain: false);
    }

    void OfferTheRest()
    {
        if (curTpl is not { } row)
            return;
        // Each task still to do costs the same, the current one included: 2 left at 50 gold make
        // 100.
        var cost = _step.Left * row.ConsumCapital;
        SystemPrompt.ShowMsgBox(Local("Tip1"), Local("Rebirth4", cost), PromptType.Style.CANCEL_OK, _ =>
        {
            // The gold is counted when the box is answered, as it may have changed since the box
            // was opened.
            if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, cost, jumpTo: true, completeCallBack: null, showTip: true) == true)
                OnLogicRebirth();
        }, sureText: Local("573"));
    }
}
