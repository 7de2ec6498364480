/*
 * Lists the skills of one element, tells what the chosen one does now and at its next level, and
 * sends the request to raise it. ReadSkills builds the params, ShowCells draws them, and
 * ShowSkillInfo fills in the details and hands the cost to the cost list. That list reports
 * through Changed whether the cost can be paid, and ShowReady turns the answer into the state of
 * the button and the red point. The choice is kept as an id because ReadSkills replaces the params
 * on each refresh.
 */
namespace Vela.Client;

/// <summary>All skills that the steps of an element open, and what it takes to raise the chosen one. It opens with an <see cref="ElementItem"/>.</summary>
public sealed class ElementSkillPanel : PanelLogic
{
    const int PageSpeed = 800;
    const int OfLaterStep = 630001, LastGrade = 15002;
    const string NotLearned = "576", NothingMore = "577", FromStep = "586";

    static readonly Dictionary<ElementType, string> Titles = new()
    {
        [ElementType.RIDE_ELEMENT] = "497", [ElementType.SERVANT_ELEMENT] = "498", [ElementType.IMMORTAL_WEAPON_ELEMENT] = "499",
    };

    LoopList scroll_Skills = null!;
    Button btn_Pre = null!, btn_Next = null!, btn_UpgradeSkill = null!;
    SceneObject redPoint = null!;
    CostList _costs = null!;
    ElementFormItem _figure = null!;

    ElementItem? element;
    readonly List<SkillParam> skillParams = [];
    string _chosen = ""; // what the element calls it
    ElementSkillItem? curSelectSkill; // its cell, while that is in sight
    OneRequest _request;

    /// <summary>
    /// Looked up anew on each use, so it reflects the latest ReadSkills. It is null when no skill
    /// has the chosen id, as after a page turn.
    /// </summary>
    SkillParam? Chosen => skillParams.Find(skill => skill.sID == _chosen);

    public override void OnInit()
    {
        base.OnInit();
        (scroll_Skills, btn_Pre, btn_Next) = (Child<LoopList>("scroll_Skills"), Child<Button>("btn_Pre"), Child<Button>("btn_Next"));
        (btn_UpgradeSkill, redPoint) = (Child<Button>("btn_UpgradeSkill"), Child("redPoint"));
        _costs = UIManager.ViewOn<CostList>(Child("root_Cost"));
        _figure = UIManager.ViewOn<ElementFormItem>(Child("Figure"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(btn_UpgradeSkill, Raise);
        BindButton(btn_Next, OnScrollNextPage, ButtonAniType.none);
        BindButton(btn_Pre, OnScrollPrewPage, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [ElementItem given, ..])
        {
            HideSelf(); // nobody has grown it yet
            return;
        }
        element = given;
        if (Titles.TryGetValue(element.ElementType, out var title))
            Write("txt_Title", Local(title));
        Follow(RefreshSkillInfo, Role?.passiveSkillRecordData, Instance.Get<ElementDataView>()!.ElementDataViewDelegate);
        // Must be in place before the first ShowSkillInfo, because the button and red point are
        // set only when the cost list reports.
        Listeners.Add(_costs.Changed, ShowReady);
        // An empty choice lets FreshItemsCallBack take the first skill.
        _chosen = "";
        _figure.Open([ElementFormParam.On(element, element.CurSkin, element.ElementStep)]);
        ShowSkills();
    }

    public override void OnRefresh(Args? showParams)
    {
        // OnOpen adds its listeners again, so the earlier ones have to go first.
        EndListening();
        OnOpen(showParams);
    }

    protected override void OnLeave()
    {
        _costs.Clear();
        _figure.Hide();
        _request.End();
        _chosen = "";
    }

    // The list

    void ShowSkills()
    {
        ReadSkills();
        // Counts 160 of width for each skill: five need 800, so the arrows are hidden when the
        // list is at least that wide.
        var fits = skillParams.Count * 160 <= scroll_Skills.Get<UIImage>()!.rect.size.X;
        btn_Pre.sceneObject.SetActive(!fits);
        btn_Next.sceneObject.SetActive(!fits);
        ShowCells();
    }

    void ReadSkills()
    {
        skillParams.Clear();
        foreach (var id in element!.ElementSkills)
            if (Role?.AutoGetSkillInfo(id, 0) is { } info)
            {
                var step = element.GetStepBySkillID(id);
                // isLock is true once the step is reached, and ShowReady and Raise read it that
                // way. For a skill of step 3 on an element at step 2 it is false, and LockInfo
                // names step 3.
                skillParams.Add(new()
                {
                    ID = info.SkillID, sID = id, Icon = info.SkillIcon, Name = info.SkillName, Level = info.SkillLevel, isActive = info.isActive, SkillType = info.SkillType, Dec = info.SkillDec,
                    isLock = element.ElementStep >= step, LockInfo = element.ElementStep >= step ? Local(NotLearned) : Local(FromStep, step), showContent = true, onClick = cell => OnChooseSkin(((ElementSkillItem)cell).data),
                });
            }
    }

    void ShowCells() => scroll_Skills.Show<ElementSkillItem, SkillParam>(skillParams, FreshItemsCallBack, of: element);

    void FreshItemsCallBack(ElementSkillItem cell, SkillParam skill)
    {
        cell.Open([skill]);
        // Only the first skill's cell may choose itself, and only while nothing is chosen. The
        // details are left to DrawSoon instead of being drawn in the middle of filling the list.
        if (skill.sID == skillParams[0].sID && _chosen.Length == 0)
        {
            _chosen = skill.sID;
            DrawSoon(ShowSkillInfo);
        }
        // The assignment is intended: it sets the mark and, for the chosen skill, remembers the
        // cell so that Turn can clear it.
        if (cell.IsSelect = skill.sID == _chosen)
            curSelectSkill = cell;
    }

    void OnChooseSkin(SkillParam skill)
    {
        _chosen = skill.sID;
        // Drawing all cells again moves the mark, since each compares its own id with _chosen.
        ShowCells();
        ShowSkillInfo();
    }

    void OnScrollNextPage() => Turn(LoopScrollManager.GotoNextPage);
    void OnScrollPrewPage() => Turn(LoopScrollManager.GotoPrewPage);

    /// <summary>Nothing is chosen any more; what was told of it stays.</summary>
    void Turn(Action<LoopList?, int, LoopScrollManager.ScrollPageEndCallBack?> go)
    {
        _chosen = "";
        if (curSelectSkill.Alive() is { } cell)
            cell.IsSelect = false;
        // Both arrows stay off until the scroll reports its end, so a second turn can't be started
        // from them during the first.
        btn_Pre.interactable = btn_Next.interactable = false;
        go(scroll_Skills, PageSpeed, () => btn_Pre.interactable = btn_Next.interactable = true);
    }

    // The chosen one

    /// <summary>The role has learned something, or the element has grown.</summary>
    void RefreshSkillInfo()
    {
        // Whatever change arrives ends the pending request, not only one to the skill that was
        // sent.
        _request.End();
        ReadSkills();
        ShowCells();
        ShowSkillInfo();
    }

    void ShowSkillInfo()
    {
        if (Chosen is not { } skill)
            return;
        Show("page_SkillInfo", true);
        Write("txt_Name", skill.Name);
        Write("txt_Level", skill.Level.ToString());
        Write("txt_Type", skill.SkillType);
        Write("txt_CurDec", skill.Level > 0 ? Effect(skill, skill.Level) : Local(NotLearned));
        // Whether there is a next level is judged by its text: skill 630001 at level 2 looks for
        // "630001003". At level 0 the current effect reads as not learned and the next one is that
        // of level 1.
        Write("txt_NextDec", HasString($"{skill.ID}{skill.Level + 1:000}", StringType.PassiveSkillDec) ? Effect(skill, skill.Level + 1) : Local(NothingMore));
        Show("mark_Cost", skill.NextCost.Length > 0);
        _costs.Show(skill.NextCost); // tells whether it can be paid
    }

    static string Effect(SkillParam skill, int level) => GetString($"{skill.ID}{level:000}", StringType.PassiveSkillDec);

    void ShowReady(bool isAffordable)
    {
        var isReady = isAffordable && Chosen is { isLock: true, NextCost.Length: > 0 };
        // Null stands for ready. Otherwise the reasons go in order: a step not reached, then what
        // the cost list says is missing, and with no cost left, that the skill is fully learned.
        btn_UpgradeSkill.ShowReady(isReady ? null : Chosen is { isLock: false } later ? later.LockInfo : Chosen?.NextCost.Length > 0 ? _costs.WhyNot : Local("FullyLearned"));
        redPoint.SetActive(isReady);
    }

    void Raise()
    {
        if (Chosen is not { } skill || Role is not { } role)
            return;
        // The same conditions as in ShowReady are checked here again, so a press that comes too
        // early gets a message and sends nothing.
        if (!skill.isLock || skill.NextCost.Length == 0)
        {
            SystemText.ShowNoneSystemText(skill.isLock ? LastGrade : OfLaterStep, null);
            return;
        }
        // Stops at the first cost that the role can't meet, before any request is begun.
        foreach (var cost in UtilTools.ReadCosts(skill.NextCost))
            if (!role.HaveEnoughItem(cost.itemID, cost.costNum, jumpTo: true))
                return;
        // The message goes out only if Begin accepts the id. The request is ended by
        // RefreshSkillInfo or by leaving the panel.
        if (_request.Begin(skill.ID))
            MessageHandler.LogicPassiveSkillUpgradeWithItem(int.Parse(skill.ID));
    }
}
