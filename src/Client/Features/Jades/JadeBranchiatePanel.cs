/*
 * Lets the role browse its jades, take new ones in and raise them. Opening, refreshing and
 * switching tabs lead through ShowTab to RefreshLeftItems, which sorts the list, settles which
 * jade is chosen and draws list, model and details. Clicking a row goes straight to ShowChosen,
 * while changes in the role's data go to Draw, which leaves the model and the order of the list
 * alone. The methods share _chosen, curShowType and _cost; the last is both what the cost list
 * shows and what Ask checks before it sends a request. The panel changes no jade itself: it sends
 * requests and redraws when the data view reports a change.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>
/// All jades, in two tabs: those that are raised level by level, and those with a skill. It opens with a jade or with nothing; with
/// a second argument the role takes that jade in at once.
/// </summary>
public sealed class JadeBranchiatePanel : PanelLogic
{
    /// <summary>
    /// Frist and Second are compared as numbers, 1 and 2, with a jade's Type, and are also appended
    /// to the names of the tab badges, so their values must not shift. Max stands for no tab
    /// settled yet; see Choose.
    /// </summary>
    public enum ShowType { None, Frist, Second, Max }

    /// <summary>
    /// FirstLevel is joined to a skill's id as text, not added: id 42 gives the key "42001".
    /// </summary>
    const string Stage = "EquipSceneBox", FirstLevel = "001";
    const int Place = 1;

    SceneObject effectGo = null!;
    SceneObject[] skillGos = [];
    CostList _costs = null!;
    readonly List<UICommonBind> _properties = [];

    ShowType curShowType;
    List<JadeMainTpl> listJade = [];
    /// <summary>Those that the role has had since it opened: others are new. They may come again, as with another level.</summary>
    HashSet<int> _known = [];
    /// <summary>The chosen jade; 0 for none. Its cell may scroll out of sight.</summary>
    int _chosen;
    /// <summary>
    /// The ModelID on the stage, or 0 for none. ShowModel compares with it, so it has to be reset
    /// whenever the stage is cleared.
    /// </summary>
    int _shownModel;

    /// <summary>
    /// Looked up anew from _chosen at each use, so it is null when the id has no template; callers
    /// check for that.
    /// </summary>
    JadeMainTpl? Chosen => JadeMainData.GetTpl(_chosen);
    bool IsFirstTab => curShowType == ShowType.Frist;

    /// <summary>The jade that a thing of the bag belongs to.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given) => given is [ItemInfo item, ..] && JadeMainData.GetJadeByItemID(item.strID) is not 0 and var jade ? [jade] : [];

    public override void OnInit()
    {
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        // The handler gets both switching on and switching off; ShowTab ignores the latter.
        BindUIToggle(Child<UIToggle>("UITog_JadeInfoBtn"), on => ShowTab(on, ShowType.Frist));
        BindUIToggle(Child<UIToggle>("UITog_JadeUpgrade"), on => ShowTab(on, ShowType.Second));
        var skills = Child("Skill").transform;
        // The number of skill slots comes from the children of "Skill", so the layout decides how
        // many skills ShowSkills can display.
        skillGos = [.. Enumerable.Range(0, skills.childCount).Select(i => skills.GetChild(i).sceneObject)];
        _costs = UIManager.ViewOn<CostList>(Child("CostItem1"));
        BindButton(Child<Button>("Btn_LvUp"), () => Ask(MessageHandler.OnLogicJadeLevelUp));
        BindButton(Child<Button>("Btn_FUnLock"), () => Ask(MessageHandler.OnLogicJadeCompose));
        effectGo = ChildAt("Root/JadeRight/CostItems/34041");
        effectGo.SetActive(false);
    }

    public override void OnOpen(Args? showParams)
    {
        // A second argument of whatever value triggers the request; FastUseItemPanel passes [jade,
        // 1] for this. A single argument, as from OpenCommonShow, just chooses the jade.
        if (showParams is [int found, _])
            MessageHandler.OnLogicJadeCompose(found);
        // Filled before OnJadeAdded is attached, so jades that the role already has are not
        // announced as new.
        _known = [.. Instance.Get<JadeDataView>()!.dicJadeDataViewObject?.Keys ?? []];
        Child<UISceneBox>("SceneBox").InitSceneBox(Stage);
        if (Role is { } role)
        {
            Listeners.Add(role.onJadeDataViewAdd!, OnJadeAdded);
            // Each of these can alter what is drawn: levels, the active jade, locked skills, or
            // the items in the bag that pay for a step.
            Follow(Draw, role.onJadeDataViewChanged, role.onJadeDataViewDel, role.ChangesOf("ActiveJadeId"), role.passiveSkillRecordData, role.BagChanges);
        }
        Choose(showParams);
    }

    public override void OnRefresh(Args? showParams) => Choose(showParams);

    /// <summary>
    /// Max is set along with the jade so that ShowTab neither takes the tab for the one already
    /// shown nor drops the choice. Both must be set before the toggle is switched, because its
    /// handler reads them.
    /// </summary>
    void Choose(Args? showParams)
    {
        (_chosen, curShowType) = (showParams is [int jade, ..] ? jade : 0, ShowType.Max);
        // A jade of another type than Levelled opens the second tab. An unknown jade, or none,
        // falls to the first one.
        Child<UIToggle>(Chosen is { Type: not JadeMainTpl.Levelled } ? "UITog_JadeUpgrade" : "UITog_JadeInfoBtn").SwitchToggleOn();
    }

    protected override void OnLeave()
    {
        // The models go, so _shownModel must go back to 0 too; otherwise ShowModel would take the
        // same jade's model for shown at the next opening and leave the stage empty.
        Child<UISceneBox>("SceneBox").ClearModels(destroyRoot: true);
        (_chosen, _shownModel) = (0, 0);
        effectGo.SetActive(false);
        _costs.Clear();
        // Has to be emptied together with _costs. If the old text stayed, RefreshCostItems would
        // see the same cost at the next opening and return without filling the list again.
        _cost = "";
        foreach (var flag in (string[])[ActiveBadge, LevelBadge])
            Instance.Get<RedPointControl>()?.GetRPNode(flag)?.Evaluate();
    }

    // The list

    void ShowTab(bool on, ShowType tab)
    {
        if (!on || curShowType == tab)
            return;
        // A real tab was open before, so the old choice is dropped and RefreshLeftItems picks the
        // first jade of the new tab. Coming from Choose the type is Max and the requested jade
        // survives.
        if (curShowType != ShowType.Max)
            _chosen = 0;
        curShowType = tab;
        RefreshLeftItems();
    }

    void RefreshLeftItems()
    {
        SortJadeList();
        // Keeps the choice if the jade is in this tab, else takes the first after sorting, or 0
        // when the list is empty. It depends on SortJadeList having run just before.
        _chosen = (listJade.Find(jade => jade.ID == _chosen) ?? listJade.FirstOrDefault())?.ID ?? 0;
        ShowChosen();
    }

    void ShowJades() => Child<LoopList>("UILoopVerticalScroll").Show(listJade, (JadeItem row, JadeMainTpl jade) =>
    {
        // Set before Open, so the row already knows its panel when it is filled.
        row.jadeBranchiatePanel = this;
        row.Open([jade]);
    }, of: listJade, from: listJade.FindIndex(jade => jade.ID == _chosen));

    /// <summary>Those that the role has, the strongest first; then those that it could have, and the rest.</summary>
    void SortJadeList()
    {
        var jades = TemplateManager.GetTemplateData<JadeMainData>()?.GetAll() ?? [];
        // Jades that the role hasn't got count as 0 in the second order because GetJadeFightValue
        // would give them the value of their first level. Equal ones keep the order of the
        // templates, as the sort is stable.
        listJade =
        [
            .. jades.Where(jade => curShowType == ShowType.Max || jade.Type == (int)curShowType)
                .OrderByDescending(static jade => JadeItem.StateOf(jade.ID))
                .ThenByDescending(static jade => Instance.Get<JadeDataView>()!.GetDataViewItem(jade.ID) is null ? 0 : Role?.GetJadeFightValue(jade.ID) ?? 0),
        ];
    }

    internal bool IsSelected(int jade) => jade == _chosen;

    public void OnSelectJadeItem(JadeItem jadeItem)
    {
        // Clicking the chosen jade again does nothing, which spares a redraw.
        if (jadeItem.tpl is not { } jade || jade.ID == _chosen)
            return;
        _chosen = jade.ID;
        ShowChosen();
    }

    // Badges

    const string ActiveBadge = "JadePanel_0_RedPoint", LevelBadge = "JadePanel_1_RedPoint";

    static T? Node<T>(string flag) where T : JadeRPNode => Instance.Get<RedPointControl>()?.GetRPNode(flag) as T;

    /// <summary>
    /// An id or type of 0 is filled in from the chosen jade: with jade 5 of type 1 chosen, (0, 0)
    /// checks (5, 1). With none chosen the id stays 0 and the answer is false, as it is when the
    /// badge's node is missing.
    /// </summary>
    bool IsRed<T>(string flag, int id, int type) where T : JadeRPNode
    {
        var jade = id == 0 || type == 0 ? Chosen : null;
        (id, type) = (id == 0 ? jade?.ID ?? 0 : id, type == 0 ? jade?.Type ?? 0 : type);
        return id != 0 && Node<T>(flag)?.CheckJade(id, type) == true;
    }

    /// <summary>Whether a jade can be taken in; 0 for the chosen one.</summary>
    public bool GetActiveRedPoint(int id, int type) => IsRed<JadeActiveRPNode>(ActiveBadge, id, type);
    /// <summary>Whether it can be raised.</summary>
    public bool GetLevelRedPoint(int id, int type) => IsRed<JadeLevelRPNode>(LevelBadge, id, type);

    /// <summary>The badges were looked at anew. Answers the chosen jade.</summary>
    public int OnRedPointChange()
    {
        RefreshToggleRP();
        ShowJades();
        return _chosen;
    }

    /// <summary>
    /// "RedPoint1" and "RedPoint2" speak of the chosen jade. "RedPointTog1" and "RedPointTog2"
    /// speak of whole tabs and light up if something there can be taken in or raised; they stay
    /// dark unless both nodes exist.
    /// </summary>
    void RefreshToggleRP()
    {
        Switch(GetLevelRedPoint(0, 0), "RedPoint1");
        Switch(GetActiveRedPoint(0, 0), "RedPoint2");
        foreach (var tab in (ReadOnlySpan<ShowType>)[ShowType.Frist, ShowType.Second])
            Switch(Node<JadeActiveRPNode>(ActiveBadge) is { } active && Node<JadeLevelRPNode>(LevelBadge) is { } level
                && (active.CheckJadeTog((int)tab) || level.CheckJadeTog((int)tab)), "RedPointTog" + (int)tab);
    }

    void Switch(bool shown, params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            Show(name, shown);
    }

    // The chosen jade

    void Draw()
    {
        ShowJades();
        DrawChosen();
    }

    void ShowChosen()
    {
        ShowJades();
        ShowModel();
        DrawChosen();
    }

    void ShowModel()
    {
        // The model is loaded only when it differs from the one on the stage, so jades that share
        // a ModelID don't reload it. Without a template for the look, the stage and _shownModel
        // stay as they are.
        if (Chosen is not { } jade || jade.ModelID == _shownModel || AvatarData.GetTpl(jade.ModelID) is not { } look)
            return;
        _shownModel = jade.ModelID;
        Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, Stage, Place, Child<UISceneBox>("SceneBox"),
            UtilTools.GetResourceAssetPath(look.Bone), null, isChangeRot: true);
    }

    void DrawChosen()
    {
        // Also covers an empty tab, where _chosen is 0: the details are then left untouched.
        if (Role is not { } role || Chosen is not { } jade)
            return;
        Switch(IsFirstTab, "Img_FightingBg", "PorpPart", "Skill");
        Switch(!IsFirstTab, "SkillPart");
        Write("Tex_Name", LabelTool.Quality(GetString(jade.ID, StringType.JadeName), jade.Quality));
        Write("Tex_Dec", GetString(jade.ID, StringType.JadeDec));
        var skills = JadeLevelData.GetJadeSkillList(jade.ID);
        if (IsFirstTab)
        {
            Write("Tex_FightingeValue", role.GetJadeFightValue(jade.ID).ToString());
            RefreshPropPart(role, jade.ID);
            ShowSkills(role, jade.ID, skills);
        }
        else
            ShowSkill(role, skills);
        RefreshUpgrade(role, jade);
    }

    /// <summary>
    /// Shows what the jade gives now and, beside it, what the next level would give. For a jade
    /// that isn't owned these are the values of its first level, without a comparison.
    /// </summary>
    void RefreshPropPart(CRoleObject role, int jade)
    {
        var isOwned = Instance.Get<JadeDataView>()!.GetDataViewItem(jade) is not null;
        Write("Title_Property", Local(isOwned ? "463" : "462"));
        var next = isOwned ? role.GetJadeAddProp(jade, 1) : null;
        var shown = 0;
        foreach (var (name, value) in role.GetJadeAddProp(jade, 0) ?? [])
        {
            // -1 means that there is no next level to compare with, which keeps the arrow hidden
            // for values from 0 up. With 100 now and 120 next, the row shows both; with 0 now and
            // 50 next it still appears; with 0 now and no next level it is skipped.
            var more = next?.GetValueOrDefault(name) ?? -1;
            if (value == 0 && more <= 0)
                continue;
            var row = PropertyRow(shown++);
            row.Write("Tex_PropertyTitle", Local(name));
            row.Write("Tex_PropertyValue", UtilsProp.GetPorpValueStr(name, value));
            row.Show("Add", value < more);
            var then = row.Get<Text>("Tex_NextPropertyValue")!;
            then.sceneObject.SetActive(value < more);
            then.text = UtilsProp.GetPorpValueStr(name, more);
        }
        // Rows are kept for reuse, so those left from a jade with more properties are hidden:
        // after drawing 3 of 5 rows, rows 3 and 4 go.
        for (; shown < _properties.Count; shown++)
            _properties[shown].sceneObject.SetActive(false);
    }

    /// <summary>
    /// Makes at most one row per call, so indices must be asked for in order from 0; one beyond the
    /// count would fail at the lookup below.
    /// </summary>
    UICommonBind PropertyRow(int index)
    {
        if (index == _properties.Count)
        {
            var made = EngineObject.Copy(Child("Img_Property"));
            made.transform.AttachTo(Child("Props").transform);
            _properties.Add(made.Get<UICommonBind>()!);
        }
        _properties[index].sceneObject.SetActive(true);
        return _properties[index];
    }

    /// <summary>The passive skills that come with its levels.</summary>
    void ShowSkills(CRoleObject role, int jade, List<JadeSkillInfo> skills)
    {
        for (var i = 0; i < skillGos.Length; i++)
        {
            skillGos[i].SetActive(i < skills.Count);
            // The slot was just hidden, so its old contents don't matter.
            if (i >= skills.Count)
                continue;
            var (slot, skill) = (skillGos[i], skills[i]);
            var isLocked = role.passiveSkillRecordData.IsLock(skill.SkillID);
            var icon = slot.FindChild<UIImage>("Img_JadeSkillTrench/Img_JadeSkillIcon")!;
            BindIcon(icon, PassiveSkillRegData.GetTpl(skill.SkillID.ToString())?.sIcon);
            slot.FindChild("Image")!.SetActive(isLocked);
            if (isLocked)
                slot.FindChild<Text>("Image/Text/Tex_JadeSkillLevel")!.text = skill.UnLockLv.ToString();
            // The tip uses the lock state of this drawing; Follow watches passiveSkillRecordData,
            // so an unlocked skill leads to a new drawing and a new handler.
            BindButton(icon.Get<Button>(), () => UIManager.CreatePanel<SkillTipsPanel>(true,
            [
                new SkillTipsPanel.SkillTipParams
                {
                    icon = PassiveSkillRegData.GetTpl(skill.SkillID.ToString())?.sIcon ?? "",
                    name = GetString(skill.SkillID, StringType.PassiveSkillName),
                    dec = GetString(skill.SkillID + FirstLevel, StringType.PassiveSkillDec),
                    unLockLv = isLocked ? Local("599", GetString(jade, StringType.JadeName), skill.UnLockLv) : "",
                },
            ]), ButtonAniType.none);
        }
    }

    /// <summary>The one skill of a jade that has nothing else.</summary>
    void ShowSkill(CRoleObject role, List<JadeSkillInfo> skills)
    {
        // Runs before the early return, so a jade without skills hides the parts that the previous
        // one filled. Only the first skill of the list is used.
        Switch(skills.Count > 0, "RightSkillIcon", "Tex_RSkillName", "Tex_SkillInfo");
        Switch(skills is [var first, ..] && role.passiveSkillRecordData.IsLock(first.SkillID), "SkillLockIcon");
        if (skills is not [var skill, ..])
            return;
        BindIcon(Child<UIImage>("RightSkillIcon"), PassiveSkillRegData.GetTpl(skill.SkillID.ToString())?.sIcon);
        Write("Tex_RSkillName", GetString(skill.SkillID, StringType.PassiveSkillName));
        Write("Tex_SkillInfo", GetString(skill.SkillID + FirstLevel, StringType.PassiveSkillDec));
    }

    // What comes next, and what it takes

    /// <summary>What the next step of the chosen jade takes; nothing at its end.</summary>
    string _cost = "";

    /// <summary>
    /// The cost is the next level's for an owned jade, and the jade's own ConsumeItem for one still
    /// to be taken in. An owned jade without a next level gets an empty cost, which
    /// RefreshCostItems treats as the end.
    /// </summary>
    void RefreshUpgrade(CRoleObject role, JadeMainTpl jade)
    {
        var isOwned = JadeItem.StateOf(jade.ID) == JadeItem.CurJadeState.Getted;
        Write("Title_CostItem", Local(isOwned ? "465" : "464"));
        var next = isOwned ? role.GetJadeLevelTpl(jade.ID, 1) : null;
        Switch(next is not null, "Btn_LvUp");
        Switch(!isOwned, "Btn_FUnLock");
        RefreshCostItems(isOwned ? next?.sConsumeItem ?? "" : jade.ConsumeItem);
        // Reads _cost, so it has to come after RefreshCostItems has stored the new one.
        Child<Button>(isOwned ? "Btn_LvUp" : "Btn_FUnLock").ShowReady(UtilTools.WhyNotPay(_cost));
        RefreshToggleRP();
    }

    void RefreshCostItems(string items)
    {
        // Nothing left to pay is shown as "MaxLevelIcon" in the first tab and "GettedIcon" in the
        // second, in place of the costs.
        var isOver = items.Length == 0;
        Switch(isOver && IsFirstTab, "MaxLevelIcon");
        Switch(isOver && !IsFirstTab, "GettedIcon");
        Switch(!isOver, "CostItems");
        if (_cost == items)
            return; // they follow the bag themselves
        _cost = items;
        _costs.Show(items);
    }

    /// <summary>
    /// Checks the items of _cost in turn and stops at the first that the role lacks, with jumpTo
    /// set for that item. The effect plays and the request goes out only when all are there; the
    /// panel changes later, once the data view reports the result.
    /// </summary>
    void Ask(Func<int, bool> request)
    {
        if (Role is not { } role || Chosen is null || !UtilTools.ReadCosts(_cost).All(cost => role.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true)))
            return;
        Replay(effectGo);
        request(_chosen);
    }

    // A new one

    void OnJadeAdded(Args? args)
    {
        DrawSoon(Draw);
        // Add answers true just the first time, so a jade that is reported again is redrawn but
        // not announced again.
        if (args is [int jade] && _known.Add(jade))
            OpenCommonShow(jade);
    }

    void OpenCommonShow(int id)
    {
        const float seconds = 10;
        if (Role is not { } role || JadeMainData.GetTpl(id) is not { } jade || AvatarData.GetTpl(jade.ModelID) is not { } look)
            return;
        CommonShowPanel.Show(new()
        {
            modelID = look.Bone,
            resourcePath = UtilTools.GetResourceAssetPath(look.Bone),
            strName = GetString(id, StringType.JadeName),
            strDesc = GetString(id, StringType.JadeDec),
            strBtnName = Local("573"),
            fightValue = role.GetJadeFightValue(id),
            time = seconds,
            skillIDs = [.. JadeLevelData.GetJadeSkillList(id).Select(static skill => skill.SkillID)],
            dicPorps = role.GetJadeAddProp(id, 0),
            clickAction = () =>
            {
                // Hidden first and then created with the new jade alone, so it opens on that jade
                // without sending another request to take it in.
                UIManager.HidePanel(nameof(JadeBranchiatePanel));
                UIManager.CreatePanel<JadeBranchiatePanel>(true, [id]);
            },
        });
    }
}
