/*
 * Shows the gem places of the selected position and the gems that fit the chosen place, and asks
 * the server to set gems or take them out. SelectedGemPart finds out whether the position is open
 * for gems; SelectPlace then rebuilds the bag list, the places and the frame. Setting one gem and
 * replacing all share a path: a plan of gems and places goes to OnMountRequst, which may ask
 * first, and on to OnMountGem, which checks the money and sends. Places count from 1, while the
 * arrays for them start at 0.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class EquipPanel // the gems of a position
{
    const int VipPlace = 4, PlaceIsLocked = 180003;
    const string Sure = "573";

    SceneObject _gemsOpen = null!, _gemsClosed = null!, _gemRedPoint = null!, _gemEntry = null!;
    Text _gemsClosedText = null!, _bagTitle = null!;
    UIRect _selectedPlace = null!;
    UIScroll _bagGems = null!;
    readonly UICommonBind[] _places = new UICommonBind[ItemDefine.GEMNUM];
    readonly NormalItem?[] _setGems = new NormalItem?[ItemDefine.GEMNUM];
    readonly List<(SceneObject Row, NormalItem? Icon)> _bagRows = [];
    /// <summary>
    /// Counts from 1 and is kept when another position is selected, so the same place stays chosen
    /// there.
    /// </summary>
    int selectGemIndex = 1;

    void InitGemPart(UICommonBind part)
    {
        SceneObject Child(string name) => part.Get<SceneObject>(name)!;
        (_gemsOpen, _gemsClosed, _gemRedPoint, _gemEntry) = (Child("NorPart"), Child("NoPart"), Child("RedPoint"), Child("GemItem"));
        (_gemsClosedText, _selectedPlace, _bagGems) = (part.Get<Text>("NoPartText")!, part.Get<UIRect>("SelectBG")!, part.Get<UIScroll>("GemScrollRect")!);
        _bagTitle = part.Get<Text>("BagTitle")!;
        var grid = Child("GemMountGrid");
        for (var place = 1; place <= _places.Length; place++)
            _places[place - 1] = grid.FindChild($"GemItem{place}")!.Get<UICommonBind>()!;
        // Position and place are read at the click, so the panel opens with the first gem that
        // fits the place chosen by then, or with null if none does.
        BindButton(part.Get<Button>("CompoundBtn"), () => UIManager.CreatePanel<ComposePanel>(true, [0, UtilsItem.GetGemByPos(GetSelectEquipPos(), selectGemIndex).FirstOrDefault()?.strID]));
        BindButton(part.Get<Button>("ReplaceBtn"), ReplaceAllGem);
        InitUpJewelView(part.Get<UICommonBind>("JewelUpView")!);
    }

    void SelectedGemPart()
    {
        var position = GetSelectEquipPos();
        var isOpen = UtilsItem.IsOldEnoughForGems(position);
        // The view may still show a gem of the position that was selected before.
        _upgradeView.SetActive(false);
        _gemsOpen.SetActive(isOpen);
        _gemsClosed.SetActive(!isOpen);
        if (isOpen)
            SelectPlace(selectGemIndex);
        else
            _gemsClosedText.text = Local("MountOpenStr", JewelLimitData.GetTpl(position)!.LimitLevel);
    }

    void SelectPlace(int place)
    {
        selectGemIndex = place;
        RefreshPackGem();
        // Has to run before the loop: SetGemSlotsByIndex overwrites the entries of _setGems
        // without giving the old icons back.
        ClearGemSlot();
        for (var i = 1; i <= _places.Length; i++)
            SetGemSlotsByIndex(i);
        _selectedPlace.AttachTo(_places[place - 1].transform);
        // The place has children of its own; as the last of them the frame is drawn over the
        // others.
        _selectedPlace.SetAsLastSibling();
        _selectedPlace.anchoredPosition = default;
        _selectedPlace.sceneObject.SetActive(true);
    }

    /// <summary>
    /// A position without gem data gets an array of nulls, so that callers can index a place
    /// without a test.
    /// </summary>
    static string[] GemsAt(int position) => UtilsItem.GetEquipJewel(position) ?? new string[ItemDefine.GEMNUM];

    void SetGemSlotsByIndex(int place)
    {
        var (names, position) = (_places[place - 1], GetSelectEquipPos());
        // The lock is read from the raw entry of the place, since a gem that is null doesn't tell
        // whether the place is open or locked.
        var (gem, isLocked) = (UtilsItem.GetGemInfoByIdx(position)[place - 1], UtilsItem.IsGemPlaceLocked(GemsAt(position)[place - 1]));
        BindButton(names.Get<Button>("Button"), isLocked ? () => TellOfLock(place) : () => SelectPlace(place));
        names.Show("Mount", gem is not null);
        names.Show("NoMount", gem is null);
        names.Show("Lock", isLocked);
        names.Show("Unlock", !isLocked);
        if (gem is null)
            return;
        _setGems[place - 1] = UIManager.CreateNormalItem(gem, 0);
        _setGems[place - 1].Alive()?.transform.AttachTo(names.Get<SceneObject>("ItemPoint")!.transform);
        names.Write("Prop", PropLines(gem));
        names.Write("textName", UtilsItem.GetColorName(gem));
        BindButton(names.Get<Button>("MountBtn"), () =>
        {
            if (ObjectManager.mRole?.HaveEnoughMoney(CapitalType.CAPITAL_COPPER, gem.iExtirpateCost, jumpTo: true, null, showTip: true) == true)
                MessageHandler.OnLogicExtireGem(gem, position, place);
        });
        var upgrade = names.Get<Button>("MountUpBtn")!;
        upgrade.sceneObject.SetActive(gem.upJewel.Length > 0);
        BindButton(upgrade, () => ShowUpgrade(gem, place));
    }

    /// <summary>
    /// Place 4 is the one that VIP opens, so its message leads to that panel; for the others a line
    /// of text is enough.
    /// </summary>
    static void TellOfLock(int place)
    {
        if (place == VipPlace)
            SystemPrompt.ShowMsgBox("", Local("IsUpVip"), PromptType.Style.CANCEL_OK, static _ => UIManager.CreatePanel<VipPanel>(true), sureText: Sure);
        else
            SystemText.ShowNoneSystemText(PlaceIsLocked, null);
    }

    static string PropLines(JewelItemInfo gem) =>
        string.Join('\n', UtilsProp.GetJewelBaseProperty(gem).Select(static prop => $"{Local(prop.Key)}+{UtilsProp.GetPorpValueStr(prop.Key, prop.Value)}"));

    void ClearGemSlot()
    {
        foreach (var icon in _setGems)
            UIManager.RecycleNormalItem(icon);
        Array.Clear(_setGems);
    }

    // What the bag has for the chosen place

    void RefreshPackGem()
    {
        // Stands before the test for a role and a piece, so that without them the list ends up
        // empty instead of showing old gems.
        ClearPackGem();
        if (ObjectManager.mRole is not { } role || selectEquipItem is null)
            return;
        var (position, place) = (GetSelectEquipPos(), selectGemIndex);
        // The kinds of the gems set at this position, the chosen place included, take part in the
        // order of the list, as does the level of the role.
        var setKinds = UtilsItem.GetGemInfoByIdx(position).OfType<JewelItemInfo>().Select(static gem => gem.iItemType).ToArray();
        foreach (var gem in GemRules.InOrder(role.GetCertainJewel(position, place).Values, setKinds, role.mLevel))
            ShowBagGemItem((JewelItemInfo)gem.itemInfo!, gem.StackNumber, bGet: false, () => OnMountRequst(position, [(gem, place)]), gem.bTrade);
        _bagTitle.text = Local(_bagRows.Count > 0 ? "GemMount_InBag" : "GemMount_NotInBag");
        if (_bagRows.Count > 0)
            return;
        // Reached only when the bag has nothing that fits: the list then names the gems that could
        // go here, with a count of 0, and the button opens their tip instead of setting them.
        foreach (var gem in UtilsItem.GetGemByPos(position, place))
            ShowBagGemItem(gem, 0, bGet: true, () => Instance.Get<ShowTip>()!.ShowItemTip(gem, ShowTip.OpenType.None), bBind: true);
    }

    /// <param name="bGet">There is none: the button tells where to get one.</param>
    /// <param name="bBind">It can be traded.</param>
    void ShowBagGemItem(JewelItemInfo itemInfo, int stackNum, bool bGet, Action action, bool bBind)
    {
        if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_EquipGemItem, _gemEntry) is not { } row)
            return;
        row.transform.AttachTo(_bagGems.content!);
        row.transform.SetAsLastSibling();
        row.SetActive(true);
        var names = row.Get<UICommonBind>()!;
        var icon = UIManager.CreateNormalItem(itemInfo, stackNum, tip: true, bTrade: bBind);
        icon.Alive()?.transform.AttachTo(names.Get<SceneObject>("ItemPoint")!.transform);
        names.Write("Prop", PropLines(itemInfo));
        names.Write("textName", UtilsItem.GetColorName(itemInfo));
        names.Write("Text", Local(bGet ? "Get" : "Mount"));
        BindButton(names.Get<Button>("Button"), action);
        // Row and icon are kept as a pair, since they go back to different pools; the icon may be
        // null if none could be made.
        _bagRows.Add((row, icon));
    }

    void ClearPackGem()
    {
        foreach (var (row, icon) in _bagRows)
        {
            // The icon hangs under the row, so it goes back first; otherwise it would be put away
            // together with the row.
            UIManager.RecycleNormalItem(icon);
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_EquipGemItem, row);
        }
        _bagRows.Clear();
    }

    // Setting them

    void ReplaceAllGem()
    {
        if (ObjectManager.mRole is not { } role || selectEquipItem is null)
            return;
        var position = GetSelectEquipPos();
        // Pairs each open place with the gem set there now. Index() counts from 0, hence the + 1:
        // of three entries with the second locked, places 1 and 3 remain.
        var open = GemsAt(position).Index().Where(static at => !UtilsItem.IsGemPlaceLocked(at.Item)).Select(at => (at.Index + 1, UtilsItem.GetBoxGemInfo(position, at.Index + 1)));
        var plan = GemRules.BestForAll(open, place => role.GetCertainJewel(position, place).Values);
        if (plan.Count == 0)
            SystemText.ShowNoneSystemText("GemMount_NoBetter", 2);
        else
            OnMountRequst(position, plan);
    }

    /// <summary>Asks first when a gem would be of more use to others; once for all.</summary>
    static void OnMountRequst(int position, List<(PackDataViewBaseItem Gem, int Place)> plan)
    {
        // One gem with an iUpLevel above the role's level is enough to ask for the whole plan.
        // Without a role the comparison is false, and the check of the money in OnMountGem ends
        // the matter.
        if (plan.Exists(static planned => ((JewelItemInfo)planned.Gem.itemInfo!).iUpLevel > ObjectManager.mRole?.mLevel))
            SystemPrompt.ShowMsgBox("", Local("GemMount_Tip1"), PromptType.Style.CANCEL_OK, _ => OnMountGem(position, plan), sureText: Sure);
        else
            OnMountGem(position, plan);
    }

    static void OnMountGem(int position, List<(PackDataViewBaseItem Gem, int Place)> plan)
    {
        // Each gem is checked against the sum so far, as the purse needn't have changed yet for
        // the ones just sent: with costs of 100 and 200 the second needs 300. If that fails, the
        // first is already on its way and the rest is dropped.
        var cost = 0L;
        foreach (var (gem, place) in plan)
        {
            if (UtilsItem.GetBoxGemInfo(position, place)?.strID == gem.itemInfo!.strID)
                continue; // a second click
            cost += ((JewelItemInfo)gem.itemInfo!).iMountCost;
            if (ObjectManager.mRole?.HaveEnoughMoney(CapitalType.CAPITAL_COPPER, cost, jumpTo: true, null, showTip: true) != true)
                return;
            if (ObjectManager.mRole.GetItemByUID(gem.uniqueId) is { } held) // the bag may have been tidied meanwhile
                MessageHandler.OnLogicGemMount(held.index, position, place);
        }
    }

    /// <summary>Shows where a gem came, or went.</summary>
    void ShowGemEff(int key, EquipRecordItem row)
    {
        // Without an earlier state of this position there is nothing to compare with, so no mark
        // is touched.
        if (!lastGemDic.TryGetValue(key, out var before))
            return;
        foreach (var (i, gem) in row.GetGemInfo().Index())
        {
            // Compares only whether a gem is there, not which one: a gem that replaces another was
            // set and is set, so neither condition below holds.
            var (isSet, wasSet) = (UtilsItem.HasGem(gem), UtilsItem.HasGem(before[i]));
            ShowMark(_places[i].Get<SceneObject>("34024")!, isSet && !wasSet);
            ShowMark(_places[i].Get<SceneObject>("34023")!, wasSet && !isSet);
        }
    }

    /// <summary>
    /// Gives back the pooled rows and icons of the bag list, the places and the upgrade view;
    /// SelectPlace builds the first two again.
    /// </summary>
    void HideGemMount()
    {
        ClearPackGem();
        ClearGemSlot();
        ClearUpJewelPart();
    }
}
