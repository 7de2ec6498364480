/*
 * Runs the gear page of the panel, where several pieces are forged into one. SelectEquipPart fills
 * the tree on the left; a tap there reaches ShowThirdTabInfo, which lists the targets or goes
 * straight to ShowEquipInfo. That sets the current rule and target, which the matching, the chance
 * and the request all read. Chosen pieces live in curSelectPackItems, and RefreshEquipCostItems
 * redraws the places from it after a change. OnComposeEquip checks and sends, and
 * OnEquipPackDataChange later recognises the new piece in the bag and shows it.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public sealed partial class ComposePanel // one piece of gear out of several
{
    const int Places = 5;

    SceneObject thirdTab = null!, thirdPart = null!, equipInfoPart = null!, explainPart = null!, equipSuccEff = null!;
    UIScroll thirdSR = null!;
    UICommonBind extraCB = null!;
    Transform outputEquipPoint = null!;
    readonly List<UICommonBind> costCBList = [];
    Text equipRate = null!, lblExplain = null!, lblEquipHelp = null!;

    EquipForging? curForgeTpl;
    /// <summary>
    /// The first two are set together by ShowEquipInfo, so a rule that isn't null comes with its
    /// row. The last one remembers which entry of the tree is marked, and may differ from the row
    /// whose target is shown.
    /// </summary>
    EquipForgingType? curForgeTypeTpl, lastForgeTypeTpl;
    NormalItem? outputEquipItem, extraEquipItem, madeItem;
    /// <summary>What has been asked for and may come now; 0 for nothing.</summary>
    int _awaited;
    /// <summary>What goes in. The first one may be a piece that the role wears.</summary>
    readonly PackDataViewBaseItem?[] curSelectPackItems = new PackDataViewBaseItem?[Places];
    /// <summary>
    /// Cells by place, for filled places only. ShowPiece keeps it in step with curSelectPackItems.
    /// </summary>
    readonly Dictionary<int, NormalItem> curForgeCostDic = [];

    static RoleEquipDataView Worn => Instance.Get<RoleEquipDataView>()!;

    void InitEquipPart()
    {
        var names = equipPart;
        SceneObject Child(string name) => names.Get<SceneObject>(name)!;
        (thirdTab, thirdPart, equipInfoPart, explainPart, equipSuccEff) = (Child("BaseChoose"), Child("Equip_Choose"), Child("EquipCompos"), Child("ExplainPart"), Child("34094"));
        (thirdSR, extraCB, outputEquipPoint) = (names.Get<UIScroll>("SelectSR")!, names.Get<UICommonBind>("ExtraItem")!, Child("CurItem").transform);
        (equipRate, lblExplain, lblEquipHelp) = (names.Get<Text>("Rate")!, names.Get<Text>("ExplainLabel")!, names.Get<Text>("EquipHelpTip")!);
        for (var i = 0; i < Places; i++)
        {
            // A copy for the handlers: they would otherwise share the loop variable and all see
            // its final value, 5.
            var place = i;
            var slot = names.Get<UICommonBind>($"CostItem{i + 1}")!;
            costCBList.Add(slot);
            BindButton(slot.Get<Button>("Add"), () => ShowSelectEquipInfo(place));
            BindButton(slot.Get<Button>("Remove"), () => Put(place, null));
        }
        BindButton(names.Get<Button>("ComposeBtn"), OnComposeEquip);
        BindButton(names.Get<Button>("MatchAll"), GetAllMatchEquipss);
        BindButton(names.Get<Button>("Help"), () =>
        {
            explainPart.SetActive(true);
            lblExplain.text = GetString($"CE{curForgeTypeTpl?.SubType}", StringType.CommonTips);
        });
        BindButton(names.Get<Button>("CloseExplain"), () => explainPart.SetActive(false));
        BindButton(names.Get<Button>("CloseMade"), HideMade);
    }

    void OpenEquipPart() => Role?.AddPackDataUpdataCallBack(OnEquipPackDataChange);

    /// <summary>
    /// Undoes OpenEquipPart first, so that changes in the bag no longer reach a page that is being
    /// emptied. Setting _awaited to 0 also means that a piece that arrives later opens no window.
    /// </summary>
    void CloseEquipPart()
    {
        Role?.RemovePackDataUpdataCallBack(OnEquipPackDataChange);
        ClearThirdTabs();
        ClearTarget();
        ClearPlaces();
        HideMade();
        explainPart.SetActive(false);
        (lastForgeTypeTpl, _awaited) = (null, 0);
    }

    void SelectEquipPart()
    {
        ClearPlaces();
        explainPart.SetActive(false);
        // The tabs in the tree are new by now. With the old entry still remembered,
        // ShowThirdTabInfo could take it for marked already and leave the new tab without its
        // mark.
        lastForgeTypeTpl = null;
        var listed = new List<EquipForgingType>();
        TemplateManager.GetTemplateData<EquipForgingTypeData>()?.Visit(row =>
        {
            // Without a role the comparison is false, so nothing is listed.
            if (row.VisibleLevel <= Role?.mLevel)
                listed.Add(row);
        });
        // Many rows can share a main and a sub type. One tab stands for them all, and the first
        // row visited supplies its level.
        var kinds = listed.DistinctBy(static row => (row.MainType, row.SubType)).GroupBy(static row => row.MainType).ToDictionary(static group => group.Key, static group => group.ToList());
        // Sub types and levels come from the same lists in the same order, because InitTabs pairs
        // them by position.
        InitTabs(ComposeType.Equip, [.. kinds.Keys], kinds.ToDictionary(static kind => kind.Key, static kind => kind.Value.ConvertAll(static row => row.SubType)),
            kinds.ToDictionary(static kind => kind.Key, static kind => kind.Value.ConvertAll(LevelOf)), ShowThirdTabInfo);
        if (listed is not [var first, ..])
            return;
        ShowThirdTabInfo(first.MainType, first.SubType);
        Unfold(first.MainType);
    }

    static EquipForging? RuleOf(EquipForgingType row) => TemplateManager.GetTemplateData<EquipForgingData>()?.GetTemplate(row.MatchId);
    /// <summary>
    /// Null when the id with the rule's colour and star gives no item, or one that isn't gear.
    /// Callers then skip the target.
    /// </summary>
    static EquipItemInfo? TargetOf(EquipForgingType row, EquipForging rule) => UtilsItem.GetItemInfo(row.ItemId.ToString(), rule.DesColorStar) as EquipItemInfo;

    /// <summary>
    /// Gives 0, which locks nothing, when the row has no rule or no target.
    /// </summary>
    static int LevelOf(EquipForgingType row) => RuleOf(row) is { } rule && TargetOf(row, rule) is { } target ? EquipForgingLimitLvData.LevelFor(rule, target) : 0;

    /// <summary>Lists what a kind offers, or shows the one thing that it has.</summary>
    void ShowThirdTabInfo(int mainType, int subType)
    {
        ClearPlaces();
        var rows = EquipForgingTypeData.GetTplBySecondType(mainType, subType);
        // A second tap on the same entry keeps the marks but still builds the list anew.
        if (lastForgeTypeTpl is not { } last || (last.MainType, last.SubType) != (mainType, subType))
        {
            // The old mark goes before the new one is set, since both may share a group. From
            // entry 2 to entry 3 of group 1, the head is switched off and then on; the other way
            // round it would end up unmarked.
            if (lastForgeTypeTpl is { } before)
                Mark(before.MainType, before.SubType, isChosen: false);
            lastForgeTypeTpl = rows.FirstOrDefault();
            Mark(mainType, subType, isChosen: true);
        }
        ClearThirdTabs();
        thirdPart.SetActive(rows.Count > 1);
        equipInfoPart.SetActive(rows.Count == 1);
        // A single row skips the list. Otherwise each row gets a tab, and ShowEquipInfo waits for
        // a tap on one.
        if (rows is [var only])
            ShowEquipInfo(RuleOf(only), only);
        else
            foreach (var row in rows)
                AddThirdTab(row);
    }

    void AddThirdTab(EquipForgingType row)
    {
        if (RuleOf(row) is not { } rule)
            return;
        var names = NamesOf(Spawn(PoolKey.Prefab_ThirdComposeTab, thirdTab, thirdSR.content!));
        names.Write("Text", GetString(row.ItemId, StringType.EquipThirdCompose));
        BindButton(names.Get<Button>("Button"), () => ShowEquipInfo(rule, row), ButtonAniType.none);
        UIManager.CreateNormalItem(TargetOf(row, rule), 0).Alive()?.transform.AttachTo(names.Get<SceneObject>("ItemPoint")!.transform);
    }

    void ClearThirdTabs()
    {
        // Runs backwards, so that a tab that leaves the list doesn't shift those still to come.
        // Its cell goes back first; a pooled tab would otherwise bring the old one along when it
        // is used again.
        for (var i = thirdSR.content!.childCount - 1; i >= 0; i--)
        {
            var tab = thirdSR.content.GetChild(i).sceneObject;
            GiveBackCells(NamesOf(tab).Get<SceneObject>("ItemPoint")!.transform);
            PushPrefab(PoolKey.Prefab_ThirdComposeTab, tab);
        }
    }

    // What is made

    void ShowEquipInfo(EquipForging? rule, EquipForgingType row)
    {
        // The old cells go back before the new ones are made, even if there turns out to be no
        // target to show.
        ClearTarget();
        if (rule is null || TargetOf(row, rule) is not { } target)
            return;
        (curForgeTpl, curForgeTypeTpl) = (rule, row);
        lblEquipHelp.text = Local($"ComposeEquipHelp{UtilsItem.GetEquipPosition(target.strEquipType)}");
        thirdPart.SetActive(false);
        equipInfoPart.SetActive(true);
        outputEquipItem = UIManager.CreateNormalItem(target, 0, tip: true);
        outputEquipItem.Alive()?.transform.AttachTo(outputEquipPoint);
        var extra = ExtraOf(rule);
        extraCB.Show("Img_lock", extra is null);
        extraCB.sceneObject.Get<UIImage>()!.enabled = extra is not null; // an empty frame would ask for something
        extraCB.Show("Text", extra is not null);
        if (extra is var (item, _))
        {
            extraEquipItem = UIManager.CreateNormalItem(UtilsItem.GetItemInfo(item, 0), 0, tip: true);
            extraEquipItem.Alive()?.transform.AttachTo(extraCB.Get<SceneObject>("Img_icon")!.transform);
            // Needs both the current rule and the cell to be set, which is why it comes after
            // them.
            RefreshExtraEquipCost();
        }
        RefreshEquipCostItems();
    }

    void ClearTarget()
    {
        UIManager.RecycleNormalItem(outputEquipItem);
        UIManager.RecycleNormalItem(extraEquipItem);
        (outputEquipItem, extraEquipItem) = (null, null);
    }

    /// <summary>
    /// Reads "item:count": "1001:3" gives item 1001 three times. An empty text, an empty item or
    /// any other number of parts gives null, which means that nothing extra is needed.
    /// </summary>
    static (string Item, int Count)? ExtraOf(EquipForging? rule) => rule?.AddItems.Split(':') is [{ Length: > 0 } item, var count] ? (item, UtilTools.IntParse(count)) : null;

    void RefreshExtraEquipCost()
    {
        if (extraEquipItem.IsAlive() && ExtraOf(curForgeTpl) is var (item, count))
            extraCB.Write("Text", UtilTools.BuildConsumeString(Role?.GetItemCountByItemId(item) ?? 0, count));
    }

    // What goes in

    void RefreshEquipCostItems()
    {
        if (curForgeTpl is not { } rule)
            return;
        // Places from this number on are locked. With a rule of "3:40;5:100" all five are open;
        // with "3:40" the last two are locked.
        var usable = ComposeRules.Most(rule);
        foreach (var (place, slot) in costCBList.Index())
        {
            var piece = curSelectPackItems[place];
            slot.Show("Img_lock", piece is null);
            slot.Show("Img_icon", piece is not null);
            slot.Show("Lock", place >= usable);
            slot.Show("Add", place < usable);
            ShowPiece(place, piece);
        }
        // The chance belongs to an exact count. With "3:40;5:100", three pieces give 40% and five
        // give 100%, while two or four have no entry, give 0% and leave the button with its hint.
        var chance = ComposeRules.Rate(rule, curSelectPackItems.Count(static piece => piece is not null));
        (equipRate.text, equipRate.color) = ($"{chance}%", chance > 0 ? ColorDefine.Green1 : ColorDefine.Faint);
        equipPart.Get<Button>("ComposeBtn")!.ShowReady(chance > 0 ? null : Local("PutMoreIn"));
    }

    /// <summary>
    /// A place keeps its cell while pieces change in it; only an emptied place gives its cell back.
    /// A cell is therefore made just once per filling, and Open puts the new piece into it.
    /// </summary>
    void ShowPiece(int place, PackDataViewBaseItem? piece)
    {
        if (piece is null)
        {
            if (curForgeCostDic.Remove(place, out var old))
                UIManager.RecycleNormalItem(old);
            return;
        }
        if (!curForgeCostDic.TryGetValue(place, out var cell))
        {
            if (UIManager.LoadNormalItem() is not { } made)
                return;
            cell = curForgeCostDic[place] = made;
            cell.transform.AttachTo(costCBList[place].Get<SceneObject>("Img_icon")!.transform);
            cell.transform.SetAsFirstSibling(); // below the button that takes it out
        }
        cell.Open([new NormalItem.NormalItemParam { itemInfo = piece.itemInfo, showTip = true }]);
    }

    /// <summary>
    /// Sets one place, or empties it with null, and redraws all of them because the chance depends
    /// on the total.
    /// </summary>
    void Put(int place, PackDataViewBaseItem? piece)
    {
        curSelectPackItems[place] = piece;
        RefreshEquipCostItems();
    }

    void ClearPlaces()
    {
        Array.Clear(curSelectPackItems);
        foreach (var cell in curForgeCostDic.Values)
            UIManager.RecycleNormalItem(cell);
        curForgeCostDic.Clear();
    }

    void ShowSelectEquipInfo(int place)
    {
        ForgetGonePieces();
        ItemSelectPanel.OpenItemSelectPanel(GetEquipListByPos(place), piece => Put(place, piece), ItemSelectPanel.ShowType.Compose, GetString($"ICE{curForgeTypeTpl?.SubType}", StringType.CommonTips));
    }

    /// <summary>A worn piece goes in first, if there is one; else what the bag has.</summary>
    List<PackDataViewBaseItem> GetEquipListByPos(int place) => place == 0 && WornMatches().ToList() is { Count: > 0 } worn ? worn : [.. BagMatches()];

    /// <summary>
    /// Needs a current rule. Positions with nothing worn give null, which OfType drops.
    /// </summary>
    IEnumerable<PackDataViewBaseItem> WornMatches() =>
        ComposeRules.WornPositions(curForgeTpl!).Select(static position => Worn.selfEquipDatas.GetValueOrDefault(position)).OfType<PackDataViewBaseItem>().Where(IsMatchEquip);

    /// <summary>
    /// Leaves out pieces that are already in a place. That compares entries, so callers run
    /// ForgetGonePieces first to have the places hold those of the present bag.
    /// </summary>
    IEnumerable<PackDataViewBaseItem> BagMatches() => Role!.GetPackageItemData().mPackItems.Values.Where(piece => IsMatchEquip(piece) && !curSelectPackItems.Contains(piece));

    bool IsMatchEquip(PackDataViewBaseItem piece) =>
        piece.itemInfo is EquipItemInfo { IsEquip: true } info && curForgeTpl is { } rule && TargetOf(curForgeTypeTpl!, rule) is { } target && ComposeRules.IsMatch(info, rule, target);

    void GetAllMatchEquipss()
    {
        const int nothingFits = 723;
        if (curForgeTpl is not { } rule)
            return;
        ForgetGonePieces();
        // Counted after gone pieces were dropped, so that the message depends only on what this
        // call adds.
        var before = curSelectPackItems.Count(static piece => piece is not null);
        curSelectPackItems[0] ??= WornMatches().FirstOrDefault();
        // The query is lazy and looks at the places, so the array settles the candidates before
        // the loop fills any. Each one takes the lowest free place: with three usable and the
        // second empty, the first candidate goes there, and the rest find place 3, which is too
        // high.
        foreach (var piece in BagMatches().ToArray())
            if (Array.IndexOf(curSelectPackItems, null) is >= 0 and var free && free < ComposeRules.Most(rule))
                curSelectPackItems[free] = piece;
        if (curSelectPackItems.Count(static piece => piece is not null) == before)
            SystemText.ShowNoneSystemText(nothingFits, null);
        RefreshEquipCostItems();
    }

    void OnComposeEquip()
    {
        const int tooFew = 160040;
        if (curForgeTpl is not { } rule)
            return;
        ForgetGonePieces();
        // The role's own piece can only be in the first place. It is sent by its index, with 0 for
        // none, and the others by their unique ids, so it is kept out of the list and counted
        // separately: one worn and two from the bag make three.
        var worn = Worn.IsInSelfRole(curSelectPackItems[0]) ? curSelectPackItems[0]!.index : 0;
        var pieces = curSelectPackItems.Skip(worn > 0 ? 1 : 0).OfType<PackDataViewBaseItem>().ToList();
        if (pieces.Count + (worn > 0 ? 1 : 0) < ComposeRules.Least(rule))
        {
            SystemText.ShowNoneSystemText(tooFew, null);
            return;
        }
        if (ExtraOf(rule) is not var (item, count) || Role!.HaveEnoughItem(item, count, jumpTo: true))
            Spare.Ask(pieces, () => OnLogicForging(worn, pieces.ConvertAll(static piece => piece.uniqueId)));
    }

    void OnLogicForging(int worn, List<string> pieces)
    {
        MessageHandler.OnLogicForging(curForgeTpl!.ID, curForgeTypeTpl!.ItemId, worn, pieces);
        _awaited = curForgeTypeTpl.ItemId;
        // Switching it off first makes the effect start again if it is still on from the last
        // time.
        equipSuccEff.SetActive(false);
        equipSuccEff.SetActive(true);
        // The places are emptied at once, without waiting for the answer.
        ClearPlaces();
        RefreshEquipCostItems();
    }

    void OnEquipPackDataChange(UpdataType updataType, string? obj_index, string? name)
    {
        if (curTab != ComposeType.Equip || updataType is not (UpdataType.ADD or UpdataType.REMOVE or UpdataType.CHANAGE))
            return;
        RefreshExtraEquipCost();
        // The awaited id is given the colour of the piece that came before the two are compared,
        // so the piece is recognised whatever its colour. Other additions to the bag pass by.
        if (updataType == UpdataType.ADD && _awaited != 0 && int.TryParse(obj_index, out var slot) && Role?.GetItemByIndex(slot) is { itemInfo: EquipItemInfo made } piece && made.strID == UtilsItem.WithColor(_awaited.ToString(), made.iColorLevel))
            ShowMade(piece, made);
        if (updataType != UpdataType.REMOVE)
            return;
        ForgetGonePieces();
        RefreshEquipCostItems();
    }

    /// <summary>The new piece with what it brings.</summary>
    void ShowMade(PackDataViewBaseItem piece, EquipItemInfo made)
    {
        HideMade();
        // Only the first fitting piece opens the window; later additions aren't taken for the
        // result.
        _awaited = 0;
        if (!HeldWeapon.Show(equipPart.Get<UISceneBox>("MadeWeapon")!, made))
        {
            madeItem = UIManager.CreateNormalItem(made, 0, tip: true);
            madeItem.Alive()?.transform.AttachTo(equipPart.Get<SceneObject>("MadeItem")!.transform);
            madeItem.Alive()?.HideLevel();
        }
        DrawSoon(SystemText.Clear); // the window says it all
        equipPart.Write("MadeOf", SystemInfoData.GetTpl(MessageHandler.Forged) is { } row ? Local(row.sContent) : "");
        equipPart.Write("MadeName", UtilsItem.GetColorName(made));
        equipPart.Write("MadePower", UtilsItem.DescribeWorth(made, piece.battleAbility));
        equipPart.Write("MadeGives", string.Join("    ", UtilsItem.GetEquipBaseProperty(made).Concat(UtilsItem.GetEquipModifyProperty(made)).Where(static given => given.Value != 0)
            .Select(static given => Local("277", Local(given.Key), UtilsProp.GetPorpValueStr(given.Key, given.Value)))));
        var wear = equipPart.Get<Button>("WearMade")!;
        // Offered only if the job fits, the role's level is high enough and the piece is a gain
        // over what is worn.
        wear.sceneObject.SetActive(UtilsItem.IsMatchEquipJob(made) && Role?.mLevel >= made.iLimitLevel && UtilsItem.GainBy(made, piece.battleAbility) > 0);
        BindButton(wear, () =>
        {
            MessageHandler.OnLogicDressEquip(piece, -1);
            HideMade();
        });
        equipPart.Show("Made", true);
    }

    void HideMade()
    {
        HeldWeapon.Hide(equipPart.Get<UISceneBox>("MadeWeapon")!);
        UIManager.RecycleNormalItem(madeItem);
        madeItem = null;
        equipPart.Show("Made", false);
    }

    /// <summary>Pieces that were sold or put on meanwhile can't go in. In a bag that was tidied they have other entries.</summary>
    void ForgetGonePieces()
    {
        // By reference, so that the assignment reaches the array itself. Worn pieces stay as they
        // are. The cells aren't touched here; they follow with the next RefreshEquipCostItems.
        foreach (ref var place in curSelectPackItems.AsSpan())
            if (place is { } piece && !Worn.IsInSelfRole(piece))
                place = Role?.GetPackageItemData().GetPackItemByUID(piece.uniqueId);
    }
}
