/*
 * Runs the common recipe page: it lists the recipes open to the role's level, shows the costs of
 * the chosen one and makes the wanted number one piece at a time. SelectSndCallBack swaps the
 * shown recipe, and RefreshComposeNum recounts whenever the bag, money, count or bind toggle
 * changes. OnClickCompose starts a series, and each further call of OnCompose sends the next
 * request until none are left or a cost is missing. The recipe shown (lastTpl) and the one being
 * made (composeTpl) are separate, so the player may look at another during a series.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public sealed partial class ComposePanel // recipes: what one takes, how often it can be made, and making it
{
    SceneObject comBaseItem = null!, composeSuccEff = null!, enoughEff = null!, comRedPoint = null!;
    Transform outputPoint = null!, costRootPoint = null!;
    Text lblOutputName = null!, lblOutputNum = null!, lblComLimit = null!, lblComRate = null!, lblComLimitLv = null!;
    Button btnComCompose = null!;
    UIToggle bindToggle = null!;

    /// <summary>What the chosen recipe takes, by item.</summary>
    readonly Dictionary<string, UICommonBind> comItemDic = [];
    readonly List<NormalItem> comNorItemList = [];
    NormalItem? outputItem;
    /// <summary>
    /// The recipe on show. Its money callbacks stay registered until ClearComInfo runs with it
    /// still in place.
    /// </summary>
    ItemCompose? lastTpl;

    HowMany _count = null!;

    /// <summary>What is being made, and how many are still to be asked for: one after the other.</summary>
    ItemCompose? composeTpl;
    int composeNum;
    /// <summary>What the bag had of each cost, less what the series has asked for: the bag may follow after the answer.</summary>
    readonly Dictionary<string, (int Bound, int Free)> _left = [];
    OneRequest _order;

    void InitCommonPart()
    {
        var names = comPart;
        // Looks among the names of comPart and hides the panel's own Child inside this method.
        SceneObject Child(string name) => names.Get<SceneObject>(name)!;
        Text Label(string name) => names.Get<Text>(name)!;
        (comBaseItem, composeSuccEff, enoughEff, comRedPoint) = (Child("BaseItem"), Child("34022"), Child("34037"), Child("RedPoint"));
        (outputPoint, costRootPoint) = (Child("OutputPoint").transform, Child("CostParent").transform);
        (lblOutputName, lblOutputNum, _count) = (Label("OutputName"), Label("OutputNum"), names.Get<HowMany>("Count")!);
        (lblComLimit, lblComRate, lblComLimitLv) = (Label("Text_condition"), Label("Text_rate"), Label("LimitLv"));
        (btnComCompose, bindToggle) = (names.Get<Button>("Btn_compose")!, names.Get<UIToggle>("UIToggle")!);
        BindButton(btnComCompose, OnClickCompose);
        BindUIToggle(bindToggle, _ => RefreshComposeNum());
    }

    void SelectCommonPart()
    {
        var recipes = new List<ItemCompose>();
        TemplateManager.GetTemplateData<ItemComposeData>()?.Visit(recipe =>
        {
            // Without a role the comparison is false and the list stays empty.
            if (recipe.VisibleLevel <= Role?.mLevel)
                recipes.Add(recipe);
        });
        var groups = recipes.GroupBy(static recipe => recipe.Maintype).ToDictionary(static group => group.Key, static group => group.Select(static recipe => recipe.ID).ToList());
        InitTabs(ComposeType.Common, [.. groups.Keys], groups, null, (_, id) => SelectSndCallBack(ItemComposeData.GetTpl(id)));
        // A recipe that was asked for goes first, else the first visible one. With none at all,
        // _wanted is kept for a later call.
        if ((ComposeRules.For(_wanted, recipes) ?? recipes.FirstOrDefault()) is not { } first)
            return;
        _wanted = "";
        SelectSndCallBack(first);
        Unfold(first.Maintype);
    }

    void SelectSndCallBack(ItemCompose? recipe)
    {
        if (recipe is null || recipe.ID == lastTpl?.ID)
            return;
        // Must come before lastTpl changes: it takes the money callbacks off the old recipe, and
        // with the new one in place those of the old would remain.
        ClearComInfo();
        if (lastTpl is { } before)
            Mark(before.Maintype, before.ID, isChosen: false);
        lastTpl = recipe;
        Mark(recipe.Maintype, recipe.ID, isChosen: true);
        ShowCommonDetail(recipe);
        ShowBtnRP();
    }

    void ShowCommonDetail(ItemCompose recipe)
    {
        var info = UtilsItem.GetItemInfo(recipe.ID.ToString(), 0);
        outputItem = UIManager.CreateNormalItem(info, 0, tip: true);
        outputItem.Alive()?.transform.AttachTo(outputPoint);
        lblOutputName.text = UtilsItem.GetColorName(info);
        foreach (var (item, _) in recipe.Items)
            CreateBaseItem(item);
        foreach (var (type, _) in recipe.Money)
        {
            CreateBaseItem(ItemOf(type));
            // Paired with the removal in ClearComInfo, which goes through the same Money entries.
            Role?.moneyData.RegistMoneyCallback(type, OnCapitalCallback);
        }
        lblComRate.text = $"{recipe.ComposeRate}%";
        ShowLimit();
        _count.Begin(1, 1, 1, _ => RefreshComposeNum());
    }

    /// <summary>What the role has yet to become, or the button.</summary>
    void ShowLimit()
    {
        if (lastTpl is not { } recipe)
            return;
        var (isYoung, isUntrained) = (Role?.mLevel < recipe.Level, Role?.trainStateLevel < recipe.TrainStateLevel);
        // When both are lacking, the training state is the one named. Its key has three digits, so
        // state 7 is looked up as "007".
        lblComLimitLv.text = isUntrained
            ? GetString("LimitTrainState", StringType.Compose, [GetString(recipe.TrainStateLevel.ToString("000"), StringType.TrainStateName)])
            : GetString("LimitLv", StringType.Compose, [recipe.Level]);
        lblComLimitLv.sceneObject.SetActive(isYoung || isUntrained);
        // The button and the text exclude each other: one unmet condition is enough to hide the
        // button.
        btnComCompose.sceneObject.SetActive(!isYoung && !isUntrained);
    }

    static string ItemOf(CapitalType type) => UtilsItem.GetCapitalStrId(type).ToString();

    void CreateBaseItem(string item)
    {
        var names = comItemDic[item] = NamesOf(Spawn(PoolKey.Prefab_ComposeBaseItem, comBaseItem, costRootPoint));
        var info = UtilsItem.GetItemInfo(item, 0);
        names.Write("Name", UtilsItem.GetColorName(info));
        // Without a cell the cost line stays, with its name but no icon.
        if (UIManager.CreateNormalItem(info, 0, tip: true) is not { } cell)
            return;
        cell.transform.AttachTo(names.Get<SceneObject>("Point")!.transform);
        comNorItemList.Add(cell);
    }

    void ClearComInfo()
    {
        UIManager.RecycleNormalItem(outputItem);
        outputItem = null;
        foreach (var cell in comNorItemList)
            UIManager.RecycleNormalItem(cell);
        comNorItemList.Clear();
        foreach (var line in comItemDic.Values)
            PushPrefab(PoolKey.Prefab_ComposeBaseItem, line.sceneObject);
        comItemDic.Clear();
        // Nothing has been registered before the first choice, hence the empty list when lastTpl
        // is null.
        foreach (var (type, _) in lastTpl?.Money ?? [])
            Role?.moneyData.UnRegistMoneyCallback(type, OnCapitalCallback);
    }

    // How many

    void OnPackDataChange(UpdataType updataType, string? obj_index, string? name)
    {
        if (updataType is UpdataType.ADD or UpdataType.REMOVE or UpdataType.CHANAGE)
            DrawSoon(RefreshComposeNum);
    }

    /// <summary>
    /// The new value isn't used, since the recount reads all amounts again.
    /// </summary>
    void OnCapitalCallback(long value) => DrawSoon(RefreshComposeNum);

    /// <summary>What there is of what is needed, and how many that makes.</summary>
    void RefreshComposeNum()
    {
        if (lastTpl is not { } recipe || Role is not { } role)
            return;
        var count = _count.Value;
        lblOutputNum.text = count.ToString();
        var costs = new List<(long Owned, int Need)>();
        // With the toggle on, bound and unbound pieces count together; with it off, unbound ones
        // alone.
        foreach (var (item, need) in recipe.Items)
            Show(item, bindToggle.isOn ? role.GetPackageItemData().GetPackItemCountByItemId(item) : role.GetPackageItemData().GetUnBindPackItemCountByItemId(item), need);
        foreach (var (type, need) in recipe.Money)
            Show(ItemOf(type), role.moneyData.GetMoneyValueByType((int)type), need);
        var limit = ComposeRules.Limit(costs);
        lblComLimit.text = GetString("LimitNum", StringType.Compose, [limit]);
        // The label above still shows the true limit, which may be 0, while the counter can't go
        // below 1.
        _count.SetRange(1, Math.Max(limit, 1)); // one also when there isn't enough for it

        void Show(string item, long owned, int need)
        {
            costs.Add((owned, need));
            // The line shows the cost of the whole number wanted: 3 needed and a count of 4 make
            // 12. The limit takes the need for one piece. The cast to long keeps the product from
            // overflowing.
            if (comItemDic.TryGetValue(item, out var line))
                line.Write("Num1", UtilTools.BuildConsumeString(owned, (long)need * count));
        }
    }

    // Making them

    void OnClickCompose()
    {
        // A second click while the same recipe awaits its answer would start the series over.
        if (lastTpl is null || _order.IsWaitingFor(lastTpl.ID))
            return;
        (composeTpl, composeNum) = (ItemComposeData.GetTpl(lastTpl.ID), _count.Value);
        // The notes of an earlier series would be wrong for a bag that has changed since.
        _left.Clear();
        OnCompose();
    }

    /// <summary>Asks for the next one, until there are as many as the player wants or something is missing.</summary>
    public void OnCompose()
    {
        // Ends the wait for the previous piece. For a number of 3, the click and two more calls
        // send requests, and the fourth call finds 0 left and stops the run.
        _order.End();
        if (composeTpl is { } recipe && composeNum > 0 && CostOfOne(recipe) is { } list)
        {
            composeNum--;
            // The rest of the series is held in composeNum, so resetting the counter doesn't
            // shorten it.
            if (recipe.ID == lastTpl?.ID) // else the number is meant for another one
                _count.Set(1);
            _order.Begin(recipe.ID);
            MessageHandler.OnLogicComposeItem(list);
        }
        else
            StopRun();
    }

    /// <summary>The request for one piece; none when something is missing, which the player is told.</summary>
    Core.ValueList? CostOfOne(ItemCompose recipe)
    {
        if (Role is not { } role)
            return null;
        foreach (var (item, need) in recipe.Items)
            if (!role.HaveEnoughItem(item, need, jumpTo: true, onlyBind: !bindToggle.isOn))
                return null;
        foreach (var (type, need) in recipe.Money)
            if (!role.HaveEnoughMoney(type, need, jumpTo: true, completeCallBack: null, showTip: true))
                return null;
        var list = Core.ValueList.Get();
        list.AddString(recipe.ID.ToString());
        // The order is fixed: recipe, number of items, then for each item its id, the bound and
        // the unbound amount. Money is checked above but not listed.
        list.AddInt32(recipe.Items.Length);
        foreach (var (item, need) in recipe.Items)
        {
            var bag = role.GetPackageItemData();
            // The bag is read for the first piece of a series; later pieces go on from what was
            // noted.
            var left = _left.TryGetValue(item, out var known) ? known : (Bound: bag.GetBindPackItemCountByItemId(item), Free: bag.GetUnBindPackItemCountByItemId(item));
            var (bound, free) = ComposeRules.Split(need, left.Bound, left.Free, bindToggle.isOn);
            // If the bag had 5 bound and 4 free and Split takes 2 and 1, then 3 and 3 are noted,
            // and the next request starts from these even while the bag still says 5 and 4.
            _left[item] = (left.Bound - bound, left.Free - free);
            list.AddString(item);
            list.AddInt32(bound);
            list.AddInt32(free);
        }
        return list;
    }

    internal void StopRun()
    {
        (composeTpl, composeNum) = (null, 0);
        _order.End();
    }

    /// <summary>The thing that was made shows. Whoever has turned to another page meanwhile was told, and that is all.</summary>
    public void ShowComposeEff()
    {
        // The recipe is still set after the last request and goes with the next OnCompose, so the
        // effect of the last piece must be shown before that call.
        if (composeTpl is not { } recipe)
            return;
        // Switched off first, so that an effect still on from the piece before starts again.
        composeSuccEff.SetActive(false);
        composeSuccEff.SetActive(true);
        MessageHandler.newItemDelegate.ExecuteCalls([new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(recipe.ID.ToString(), 0) }]);
    }
}
