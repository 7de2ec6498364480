/*
 * Runs the refine tab: a list of positions, the rolled properties of the chosen one, the price of
 * the next roll and the request for it. Choosing a row calls OnSelectItem, which draws everything
 * for that position; ChooseWay switches between normal, gold and stone rolls and redraws the
 * costs. OnClickRefineBtn checks the costs, SendMsg sends the request, and the result comes back
 * as a changed record in OnBaptiseRecCallBack, which asks for one redraw. The chosen row, the way
 * and the number of locks together determine the price, so they must be up to date before the
 * costs are drawn.
 */
using static Vela.Client.ItemDefine;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class EquipPanel // refining: properties that are rolled for a position, and kept by a lock
{
    UICommonBind refinePart = null!;
    RefinePropItem[] _refined = [];
    readonly Dictionary<int, EquipRefineItem> dicRefineItems = [];
    EquipRefineItem? curRefineItem;
    /// <summary>
    /// Max until a position is chosen; from then on OnSelectItem starts each newly chosen position
    /// at Normal.
    /// </summary>
    EquipBaptiseType curBaptiseType = EquipBaptiseType.Max;
    /// <summary>
    /// The locks are counted anew in RefreshPropPart and go into the price lookup; maxCount is how
    /// many rolls are free.
    /// </summary>
    int curLockSlotCount, maxCount;
    /// <summary>What the next change is compared with.</summary>
    int curScore;
    NormalItem? equipItem, costItem1, costItem2;
    /// <summary>Until its result is there, nobody knows whether the next roll would take something fine away.</summary>
    OneRequest _roll;
    /// <summary>Properties of some position are others since the tab was drawn.</summary>
    bool _wasRefined;

    static BaptiseRecData? Refined => ObjectManager.mRole?.baptiseRecData;
    static BaptiseConsumeData Prices => TemplateManager.GetTemplateData<BaptiseConsumeData>()!;

    int RefinedPos => curRefineItem.Alive()?.slot.ID ?? 0;
    /// <summary>What the next refining takes; nothing while no position is chosen.</summary>
    BaptiseConsumeTpl? Price => curRefineItem == null ? null : Prices.GetTpl(curBaptiseType, curLockSlotCount);
    bool UsesStone => curBaptiseType is EquipBaptiseType.Item1 or EquipBaptiseType.Item2;

    partial void InitRefinePart()
    {
        refinePart = Child<UICommonBind>("Equip_Wash");
        BindButton(refinePart.Get<Button>("btnHelp"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["BaptiseHelp"]));
        _refined = [.. Enumerable.Range(1, 4).Select(i => refinePart.Get<SceneObject>($"Pro_0{i}")!.Add<RefinePropItem>())];
        foreach (var row in _refined)
            row.Init();
        BindButton(refinePart.Get<Button>("AddBtn"), ChooseStone);
        BindButton(refinePart.Get<Button>("DecBtn"), () => ChooseWay(EquipBaptiseType.Normal));
        BindUIToggle(refinePart.Get<UIToggle>("ChooseGold"), isOn => ChooseWay(isOn ? EquipBaptiseType.Gold : EquipBaptiseType.Normal));
        BindButton(refinePart.Get<Button>("BaptiseBtn"), OnClickRefineBtn);
        maxCount = RefineRules.FreeRolls(GameConfigManager.GetIntVal("BaptiseFreeNum"));
    }

    partial void OpenRefinePart()
    {
        if (ObjectManager.mRole is { } role)
        {
            Listeners.Add(role, "UsedBaptiseFreeNum", OnRefineTimeChanged, now: true);
            Listeners.Add(role.baptiseRecData, OnBaptiseRecCallBack);
            Follow(DrawRefinedGear, role.BagChanges, Worn);
        }
        RefreshEquipItems();
    }

    partial void HideRefinePart()
    {
        _wasRefined = false;
        foreach (var item in dicRefineItems.Values)
            if (item.IsAlive())
            {
                // Closed before it is destroyed, because the row can hold a NormalItem below it
                // that has to go back to UIManager and not perish with the row.
                item.Close();
                EngineObject.Destroy(item.sceneObject);
            }
        dicRefineItems.Clear();
        curRefineItem = null;
        foreach (var cell in (NormalItem?[])[equipItem, costItem1, costItem2])
            UIManager.RecycleNormalItem(cell);
        equipItem = costItem1 = costItem2 = null;
    }

    // The positions

    void RefreshEquipItems()
    {
        BaptisePosTpl[] slots = [.. TemplateManager.GetTemplateData<BaptisePosData>()?.GetData() ?? []];
        foreach (var slot in slots)
        {
            if (dicRefineItems.TryGetValue(slot.ID, out var known))
            {
                known.Refresh();
                continue;
            }
            var row = EngineObject.Copy(refinePart.Get<SceneObject>("RefineItem")!);
            row.transform.AttachTo(refinePart.Get<SceneObject>("RefineParent")!.transform);
            var item = dicRefineItems[slot.ID] = row.Add<EquipRefineItem>();
            item.Init();
            item.Open([slot, this]);
        }
        // Takes the same way as a click, so the level check there can still refuse. Nothing is
        // chosen then, and the tab is drawn empty below.
        if (Array.Find(slots, static slot => UtilsItem.GetEquipInfoByIdx(slot.ID) is not null) is { } first)
            dicRefineItems[first.ID].OnClickSelf();
        if (curRefineItem == null)
            DrawRefined();
    }

    public void RefreshAllEquipItems()
    {
        foreach (var item in dicRefineItems.Values)
            item.Refresh();
    }

    void OnSelectItem(EquipRefineItem item)
    {
        // A second click on the same row must not reset the chosen way or the score to compare
        // with.
        if (item == curRefineItem)
            return;
        refinePart.Show("34087", false);
        curRefineItem.Alive()?.SetSelect(false);
        curRefineItem = item;
        curBaptiseType = EquipBaptiseType.Normal;
        DrawRefined();
        // Taken after the switch, so the first roll is compared with this position's score and not
        // with that of the one before.
        curScore = GetCurScore();
        RefreshAddScorePart(bShow: false);
    }

    // What the chosen position has

    void DrawRefined()
    {
        // Has to run first: it counts the locks, and RefreshWay looks up the price with that
        // count.
        RefreshPropPart();
        RefreshEquipSlotPart();
        RefreshWay();
        refinePart.Write("Score", GetCurScore().ToString());
    }

    void RefreshPropPart()
    {
        var isWorn = UtilsItem.GetEquipInfoByIdx(RefinedPos) is not null;
        refinePart.Show("RefineScore", isWorn);
        refinePart.Show("Props", isWorn);
        refinePart.Show("TipEmpty", !isWorn);
        // Takes no more slots than there are rows. With nothing worn the list is empty, which also
        // brings the lock count to 0.
        BaptiseRecItemInfo[] slots = isWorn && Refined is { } refined ? [.. refined.GetValue(RefinedPos).dicInfos.Values.Take(_refined.Length)] : [];
        curLockSlotCount = slots.Count(static slot => slot.IsLocked);
        for (var i = 0; i < _refined.Length; i++)
            if (i < slots.Length)
                _refined[i].Open([slots[i], RefinedPos]);
            else
                _refined[i].Close(); // else its buttons would work for the position before
    }

    void RefreshEquipSlotPart()
    {
        var worn = UtilsItem.GetEquipInfoByIdx(RefinedPos);
        if (worn is not null)
            ShowRefineCell(ref equipItem, "EquipSlot", new() { itemInfo = worn.itemInfo, btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Equip, worn]) });
        equipItem.Alive()?.sceneObject.SetActive(worn is not null);
    }

    void ShowRefineCell(ref NormalItem? cell, string place, NormalItem.NormalItemParam shown)
    {
        // A living cell is used again. If none can be loaded the place stays as it is, and the
        // next call tries anew.
        cell = cell.Alive() ?? UIManager.LoadNormalItem();
        if (cell.Alive() is not { } made)
            return;
        made.transform.AttachTo(refinePart.Get<SceneObject>(place)!.transform);
        made.transform.SetAsFirstSibling();
        made.sceneObject.SetActive(true);
        made.Open([shown]);
    }

    /// <summary>What all properties of the position are worth.</summary>
    int GetCurScore() => (int)(Refined?.GetValue(RefinedPos).dicInfos.Values.Sum(static slot => UtilsProp.BaseCalcPower(slot.Name, slot.Value)) ?? 0);

    /// <summary>
    /// Measures against curScore, which moves on once a change has been handled. From 120 to 150
    /// shows a green 30 with the up icon; from there to 140 shows a red 10 with the down icon. An
    /// equal score hides the part.
    /// </summary>
    void RefreshAddScorePart(bool bShow)
    {
        var (score, change) = (GetCurScore(), GetCurScore() - curScore);
        refinePart.Show("UpScore", bShow && score > 0 && change != 0);
        if (!bShow || score <= 0)
            return;
        refinePart.Show("DownIcon", change < 0);
        refinePart.Show("UpIcon", change > 0);
        refinePart.Write("AddScore", change < 0 ? LabelTool.RedString((-change).ToString()) : LabelTool.GreenString(change.ToString()));
        curScore = score;
    }

    /// <summary>None when another property can be locked; else the text that says why not.</summary>
    public string? CheckPropLock() => RefineRules.WhyNotLock(Refined?.GetUnLockCount1(RefinedPos) ?? 0, curLockSlotCount);

    // In which way the next properties are rolled

    void ChooseWay(EquipBaptiseType way)
    {
        if (curRefineItem == null || way == curBaptiseType)
            return;
        curBaptiseType = way;
        RefreshWay();
    }

    void RefreshWay()
    {
        RefreshItemSlotPart();
        RefreshUpgradeItemPart();
        RefreshRefineTipsPart();
        OnRefineTimeChanged(null);
        refinePart.Get<Button>("BaptiseBtn")!.interactable = Price is not null && UtilsItem.GetEquipInfoByIdx(RefinedPos) is not null;
    }

    void RefreshItemSlotPart()
    {
        if (Price is not { requireDic.Count: > 0 } price)
            return;
        ShowRefineCost(ref costItem1, "CostItemSlot1", price.requireDic.First());
        Replay("Effect1");
    }

    void ShowRefineCost(ref NormalItem? cell, string place, KeyValuePair<string, int> cost) => ShowRefineCell(ref cell, place, new()
    {
        itemInfo = UtilsItem.GetItemInfo(cost.Key, 0), num = cost.Value, ownNum = ObjectManager.mRole?.GetItemCountByItemId(cost.Key) ?? 0, showTip = true,
    });

    void RefreshUpgradeItemPart()
    {
        // The default pair has a null Key, which the lines below read as no stone.
        var stone = UsesStone && Price is { optionDic.Count: > 0 } price ? price.optionDic.First() : default;
        if (stone.Key is not null)
            ShowRefineCost(ref costItem2, "CostItemSlot2", stone);
        costItem2.Alive()?.sceneObject.SetActive(stone.Key is not null);
        refinePart.Show("DecBtn", stone.Key is not null);
        refinePart.Show("AddBtn", stone.Key is null);
        refinePart.Show("Effect2", UsesStone);
    }

    /// <summary>
    /// The gold price is looked up for the present number of locks even while the normal way is
    /// chosen, so the player sees what switching to gold would cost.
    /// </summary>
    void RefreshRefineTipsPart()
    {
        refinePart.Show("TipGold", !UsesStone);
        refinePart.Show("TipItem", UsesStone);
        // Set without the callback: choosing a stone turns this toggle off, and its callback would
        // then choose Normal and drop the stone again.
        refinePart.Get<UIToggle>("ChooseGold")!.Set(curBaptiseType == EquipBaptiseType.Gold, sendCallback: false);
        if (UsesStone)
            refinePart.Write("TextTipItem", GetString(Price?.Desc ?? "", StringType.Null));
        else if (Prices.GetTpl(EquipBaptiseType.Gold, curLockSlotCount) is { captialDic.Count: > 0 } price)
            refinePart.Write("GoldTips", Local("716", price.captialDic.First().Value));
    }

    void ChooseStone()
    {
        if (curRefineItem == null)
            return;
        var stones = Prices.GetUpgradeItemIDs().ConvertAll(static id => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(id, 0) });
        stones.RemoveAll(static stone => stone.itemInfo is null);
        ItemSelectPanel.OpenItemSelectPanel(stones, OnSelectUpgradeItem, ItemSelectPanel.ShowType.Refine, "");
    }

    void OnSelectUpgradeItem(PackDataViewBaseItem? stone)
    {
        if (stone?.itemInfo is { } info)
            ChooseWay(Prices.GetIDByItemID(info.strID));
    }

    // Refining

    void OnClickRefineBtn()
    {
        if (_roll.IsWaitingFor(RefinedPos) || Price is not { } price || ObjectManager.mRole is not { } role)
            return;
        // The checks are joined with &=, which runs each of them even after one has failed, so the
        // first shortage doesn't hide the later ones.
        var ok = true;
        // Required items count once the free rolls are used up: with 3 free, they are skipped at 2
        // used and checked at 3. The extra costs of gold and stones are checked regardless of free
        // rolls.
        if (role.usedBaptiseFreeNum >= maxCount)
            foreach (var (item, count) in price.requireDic)
                ok &= role.HaveEnoughItem(item, count, jumpTo: true);
        if (curBaptiseType != EquipBaptiseType.Normal)
            foreach (var (type, amount) in price.captialDic)
                ok &= role.HaveEnoughMoney((CapitalType)type, amount, jumpTo: true, completeCallBack: null, showTip: true);
        if (UsesStone)
            foreach (var (item, count) in price.optionDic)
                ok &= role.HaveEnoughItem(item, count, jumpTo: true);
        if (!ok)
            return;
        // Asks first if the roll could replace a fine property that isn't locked; otherwise the
        // request goes out at once.
        if (role.baptiseRecData.GetValue(RefinedPos).dicInfos.Values.Any(static slot => slot.Color >= RefineRules.FineColor && !slot.IsLocked))
            SystemPrompt.ShowMsgBox(Local("47"), Local("749"), PromptType.Style.CANCEL_OK, _ => SendMsg(), key: "KeyEquipBaptise");
        else
            SendMsg();
    }

    void SendMsg()
    {
        // When Begin returns false nothing is sent. A request that has begun is ended by
        // OnBaptiseRecCallBack, when the record of its position changes.
        if (curRefineItem == null || !_roll.Begin(RefinedPos))
            return; // the panel has gone while the player was asked
        MessageHandler.OnLogicRefine((int)curBaptiseType, RefinedPos);
        Replay("34087");
    }

    void Replay(string effect) => Replay(refinePart.Get<SceneObject>(effect)!);

    // One roll changes records, bag and free rolls: all is drawn once, in the next frame

    void OnBaptiseRecCallBack(RecordMode mode, int key, BaptiseRecItem row)
    {
        // key is the position whose record changed, so the request is ended by that and not by
        // what is chosen now.
        _roll.End(key);
        _wasRefined = true;
        DrawSoon(DrawRefinedGear);
    }

    void DrawRefinedGear()
    {
        // Drawing happens later than it was asked for, and the player may have changed tabs by
        // then.
        if (curEquipTab != EquipPanelTab.Refine)
            return;
        DrawRefined();
        RefreshAllEquipItems();
        // Changes of bag and gear lead here too, but the score change is shown just when a record
        // has changed. A record change that leaves the score equal hides the part.
        if (_wasRefined)
            RefreshAddScorePart(bShow: true);
        _wasRefined = false;
    }

    /// <summary>Sand is free some times a day; what the player adds for luck never is.</summary>
    void OnRefineTimeChanged(Core.IGameSceneObject? role)
    {
        var used = ObjectManager.mRole?.usedBaptiseFreeNum ?? 0;
        // Kept from going below 0: with 3 free and 4 used, 0 is written and not -1.
        refinePart.Write("UsedTime", UtilTools.BuildConsumeStringTwo(Math.Max(maxCount - used, 0), maxCount));
        var refine = Local("722");
        // The or belongs to the pattern, so a free roll must be left for Max as well as for
        // Normal. Gold and stone rolls get the bare word, as they take something extra even then.
        refinePart.Write("TxtBaptise", used < maxCount && curBaptiseType is EquipBaptiseType.Normal or EquipBaptiseType.Max ? $"{GetString("1", StringType.LuckyDraw)} {refine}" : refine);
    }
}
