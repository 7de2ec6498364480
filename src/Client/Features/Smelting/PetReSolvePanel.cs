/*
 * Shows things from the bag and sends the chosen ones to be smelted, or a single one for a task
 * when taskID isn't 0. ReadBag rebuilds the list and drops chosen ids that are gone,
 * SelectForgeList makes the automatic choice, and ShowList draws the cells and the total. Choices
 * are kept as ids in mEquipForFusesList, and Chosen turns them back into entries of the present
 * list. While bInSolve is set, bag changes don't redraw; the answer or a timer ends the wait
 * through OnForgeCallBack.
 */
namespace Vela.Client;

/// <summary>Things of the bag are smelted down, many at once; or, opened with the number of a task, one of them is handed in for it.</summary>
public sealed class PetReSolvePanel : PanelLogic
{
    const string AnswerTimer = "ReSolveAnswer";
    const float LongestWait = 3;
    /// <summary>
    /// Turns the place in the dropdown into a colour level: entry 1 lets through levels up to 3,
    /// entry 3 up to 5.
    /// </summary>
    const int ColorsBelowFirst = 2;

    SceneObject noForgePart = null!;
    LoopList forgeScroll = null!;
    UIDropdown colorDrop = null!, levelDrop = null!;
    UIToggle forgeToggle = null!;
    Text lblExp = null!;
    int maxResolve, taskID;
    List<PackDataViewBaseItem> mAllEquipList = [];
    /// <summary>What is chosen, by id: entries of the bag are new after each change.</summary>
    readonly HashSet<string> mEquipForFusesList = [];
    /// <summary>What the player has taken out: it isn't chosen by itself again.</summary>
    readonly HashSet<string> _kept = [];
    /// <summary>Until the answer comes, the list stays as it is.</summary>
    bool bInSolve;

    bool IsForTask => taskID != 0;
    /// <summary>
    /// Evaluated at each use against the present list, so a choice changed while a question stood
    /// is respected. The order is that of the list.
    /// </summary>
    IEnumerable<PackDataViewBaseItem> Chosen => mAllEquipList.Where(item => mEquipForFusesList.Contains(item.itemInfo!.uniqueId));

    public override void OnInit()
    {
        base.OnInit();
        (noForgePart, forgeScroll, lblExp) = (Child("BagNonePart"), Child<LoopList>("UIScroll"), Child<Text>("ExpText"));
        (colorDrop, levelDrop, forgeToggle) = (Child<UIDropdown>("UIDropdown"), Child<UIDropdown>("UIDropdown2"), Child<UIToggle>("Tog_UnderOrange"));
        maxResolve = GameConfigManager.GetIntVal("MaxResolve");
        // The places of the options matter, as IsLetThrough calculates with them: 0 chooses no
        // gear, 1 to 3 are the texts ColorDrop3 to ColorDrop5.
        colorDrop.AddOptions([Local("ClearAll"), .. Enumerable.Range(3, 3).Select(static number => Local($"ColorDrop{number}"))]);
        levelDrop.AddOptions([Local("ClearAll"), .. Enumerable.Range(0, 3).Select(static number => Local($"LevelDrop{number}"))]);
        colorDrop.onValueChanged.Add(_ => Refilter());
        levelDrop.onValueChanged.Add(_ => Refilter());
        BindUIToggle(forgeToggle, _ => Refilter());
        BindButton(Child<Button>("Btn_ReSolve"), FuseRequest);
        BindButton(Child<Button>("Btn_Commit"), CommitRequest);
        BindButton(Child<Button>("Btn_Embers"), () =>
        {
            HideSelf(); // the shop opens behind it
            UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.SmeltShop]);
        });
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnRefresh comes through here while the panel is open. Without this the callbacks would
        // be added a second time, and choices from the earlier mode would remain.
        OnLeave();
        taskID = showParams is [int task] ? task : 0;
        Role?.AddPackDataUpdataCallBack(OnPackDataUpdataCallBack);
        MessageHandler.equipForgeDelegate.AppendCalls(OnForgeCallBack);
        foreach (var part in (ReadOnlySpan<string>)["ExpPart", "Btn_ReSolve", "Btn_Embers", "UIDropdown", "UIDropdown2", "Tog_UnderOrange"])
            Show(part, !IsForTask);
        Show("Btn_Commit", IsForTask);
        Write("TextEventName", Local(IsForTask ? "582" : "581"));
        Write("EmptyText", Local(IsForTask ? "584" : "583"));
        // The list has to be there before the dropdowns are set, since their handlers choose from
        // it.
        ReadBag();
        (colorDrop.value, levelDrop.value) = (1, 1);
        SelectForgeList(0);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        Role?.RemovePackDataUpdataCallBack(OnPackDataUpdataCallBack);
        MessageHandler.equipForgeDelegate.RemoveCalls(OnForgeCallBack);
        TimerManager.Destroy(AnswerTimer);
        mEquipForFusesList.Clear();
        _kept.Clear();
        bInSolve = false;
    }

    /// <summary>
    /// Only rebuilds the data and switches between the list and the empty notice; the caller must
    /// still draw through ShowList or SelectForgeList.
    /// </summary>
    void ReadBag()
    {
        var bag = Role?.GetPackageItemData();
        // The order decides what is chosen by itself, as SelectForgeList takes from the top up to
        // maxResolve: within a type, low colours and then low steps go first.
        mAllEquipList =
        [
            .. ((IsForTask ? bag?.GetTaskEquipItems() : bag?.GetDevourItems()) ?? []).OrderByDescending(static item => item.itemInfo!.itemType)
                .ThenBy(static item => item.itemInfo!.iColorLevel).ThenBy(static item => (item.itemInfo as EquipItemInfo)?.EquipStep ?? 0),
        ];
        // Ids outlive the rebuilding of the entries; those of things no longer in the list are
        // dropped, so they count neither for the limit nor for the buttons.
        mEquipForFusesList.IntersectWith(mAllEquipList.Select(static item => item.itemInfo!.uniqueId));
        noForgePart.SetActive(mAllEquipList.Count == 0);
        forgeScroll.sceneObject.SetActive(mAllEquipList.Count > 0);
    }

    void ShowList()
    {
        ShowCells();
        RefreshExp();
    }

    void ShowCells() => forgeScroll.Show(mAllEquipList, (NormalItem cell, PackDataViewBaseItem entry) => cell.Open(
    [
        new NormalItem.NormalItemParam
        {
            itemInfo = entry.itemInfo, num = entry.StackNumber, battleAbility = entry.battleAbility, bTrade = entry.bTrade,
            bToggle = mEquipForFusesList.Contains(entry.itemInfo!.uniqueId), toggleAction = marked => ClickForgeBagItem(marked, entry.itemInfo.uniqueId),
        },
    ]), of: taskID);

    /// <summary>The player wants others.</summary>
    void Refilter()
    {
        // A new filter is a new wish, so things taken out by hand may be chosen again.
        _kept.Clear();
        SelectForgeList(0);
    }

    /// <summary>Chooses what can be spared of all that the filters let through, as far as it goes at once. For a task the player chooses.</summary>
    public void SelectForgeList(int index)
    {
        // Choices made by hand go too. For a task the set then stays empty until the player marks
        // something.
        mEquipForFusesList.Clear();
        if (!IsForTask)
            mEquipForFusesList.UnionWith(mAllEquipList.Where(item => !item.IsDear && !_kept.Contains(item.itemInfo!.uniqueId) && IsLetThrough(item)).Take(maxResolve)
                .Select(static item => item.itemInfo!.uniqueId));
        ShowList();
    }

    /// <summary>
    /// Things that aren't gear pass whatever the filters say. Gear must meet all of them: with
    /// colour entry 2 and level entry 3 it may have colour up to 4 and step up to 2. Level entry 1
    /// sets no limit on the step, entry 0 lets no gear through. The toggle admits one star instead
    /// of none.
    /// </summary>
    bool IsLetThrough(PackDataViewBaseItem item) => item.itemInfo is not EquipItemInfo { IsEquip: true } gear
        || colorDrop.value != 0 && gear.iColorLevel <= colorDrop.value + ColorsBelowFirst
        && (levelDrop.value == 1 || levelDrop.value >= 2 && gear.EquipStep <= levelDrop.value - 1)
        && gear.star < (forgeToggle.isOn ? 2 : 1);

    void ClickForgeBagItem(bool marked, string item)
    {
        // A cell that reports the state already recorded changes nothing, and so doesn't land in
        // _kept by mistake.
        if (marked == mEquipForFusesList.Contains(item))
            return;
        if (!marked)
        {
            mEquipForFusesList.Remove(item);
            _kept.Add(item);
        }
        else if (mEquipForFusesList.Count < maxResolve)
        {
            mEquipForFusesList.Add(item);
            _kept.Remove(item);
        }
        else
        {
            SystemPrompt.ShowMsgBox("", Local("OutResolve", maxResolve), sureText: "573");
            // The cell was marked by the press but not accepted; drawing again takes the mark off.
            ShowCells();
        }
        RefreshExp();
    }

    void RefreshExp()
    {
        var factors = GameConfigManager.GetStrVal("EquipForgeValue");
        // The worth of each chosen stack is summed first, and the VIP rate is applied once to the
        // sum.
        lblExp.text = SmeltRules.Total(Chosen.Sum(item => SmeltRules.Worth(item.itemInfo!, item.StackNumber, factors)), VipRightData.GetVipRightTimes(VipRightType.vip_smelt_point_rate)).ToString();
        foreach (var button in (ReadOnlySpan<string>)["Btn_ReSolve", "Btn_Commit"])
            Child<Button>(button).ShowReady(mEquipForFusesList.Count > 0 ? null : Local("ChooseThings"));
    }

    void FuseRequest()
    {
        var chosen = Chosen.ToArray();
        if (bInSolve)
            return;
        // Precious gear gets its own question only when nothing dear is among the chosen.
        // Otherwise Spare.Ask gets the things and runs Smelt as its follow-up.
        if (chosen.Length == 0)
            SystemText.ShowNoneSystemText("479", 2);
        else if (!chosen.Any(static item => item.IsDear) && chosen.Any(static item => item.itemInfo is EquipItemInfo { IsEquip: true } gear && SmeltRules.IsPrecious(gear, UtilsItem.GetDressEquipPosition(gear.strEquipType))))
            SystemPrompt.ShowMsgBox("", Local("ResolveTip"), PromptType.Style.CANCEL_OK, _ => Smelt(), sureText: "573");
        else
            Spare.Ask(chosen, Smelt);
    }

    void Smelt()
    {
        if (bInSolve || !isShowing || !Chosen.Any()) // the question may have stood for a while
            return;
        // Set before sending, so that a second press does nothing and the list holds still until
        // the answer.
        bInSolve = true;
        // Ends the wait as an answer would, or the button would stay dead and the list frozen.
        TimerManager.AddDelayTimer(AnswerTimer, LongestWait, OnForgeCallBack, null); // an answer can be lost
        var list = ValueList.Get();
        foreach (var item in Chosen)
            list.AddString(item.itemInfo!.uniqueId);
        MessageHandler.OnLogicForge(list);
        list.Release();
    }

    void CommitRequest()
    {
        // A task takes exactly one thing: several bring notice "480", none brings "479".
        if (Chosen.ToArray() is not [var item])
        {
            SystemText.ShowNoneSystemText(Chosen.Any() ? "480" : "479", 2);
            return;
        }
        Spare.Ask([item], () =>
        {
            MessageHandler.OnLogicSubmitTaskItem(taskID, item.itemInfo!.uniqueId);
            HideSelf();
        });
    }

    void OnPackDataUpdataCallBack(UpdataType updataType, string? index, string? name)
    {
        if (updataType != UpdataType.REMOVE_BEFORE) // it is still there then
            DrawSoon(ListAnew);
    }

    void ListAnew()
    {
        // Nothing is lost by leaving here, as OnForgeCallBack reads the bag itself.
        if (bInSolve)
            return;
        // Has to be noted before ReadBag, which may empty the choice. An empty choice from before
        // stays empty; one that lost all its things is made anew.
        var hasChosen = mEquipForFusesList.Count > 0;
        ReadBag();
        if (hasChosen && mEquipForFusesList.Count == 0)
            SelectForgeList(0); // what was smelted may go after the answer
        else
            ShowList();
    }

    void OnForgeCallBack(Args? args)
    {
        // Stopped first, so that the timer doesn't run this again after an answer in time. _kept
        // isn't cleared, so what the player took out stays out of the next choice.
        TimerManager.Destroy(AnswerTimer);
        bInSolve = false;
        ReadBag();
        SelectForgeList(0);
    }
}
