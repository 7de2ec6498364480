/*
 * Merges two runes into one by a recipe. OpenCommonPart builds groups of recipe tabs; a chosen
 * recipe becomes lastTpl, and ShowComposeInfo empties and redraws the slots for it. A tap on a
 * slot opens the bag through SelectAddCompose, and the rune chosen there comes back to
 * ShowCommonDetail. Compose checks both runes and the price before it asks the server, and
 * OnComposePackCallBack clears the slots once one of the runes leaves the bag. CloseCommonPart
 * gives the tabs and icons back and forgets the recipe.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class BattlePatternPanel // merging two runes into one
{
    UICommonBind composePart = null!;
    /// <summary>
    /// Null until a recipe is chosen, and again after closing.
    /// </summary>
    RuneComposeTpl? lastTpl;
    /// <summary>
    /// Entries as they were when chosen. Compose looks them up again by their unique ID before it
    /// uses an index.
    /// </summary>
    PackDataViewPatternItem? firstPackItem, secondPackItem;
    /// <summary>
    /// The output's icon is also in comNorItemList, which gives it back; _output itself is only set
    /// to null.
    /// </summary>
    NormalItem? firstNorItem, secondNorItem, _output;
    /// <summary>Which of both the bag is asked for, from 0.</summary>
    int curSelectComposeIdx;
    readonly List<NormalItem> comNorItemList = [];
    readonly Dictionary<string, SceneObject> firstTabDic = [];
    readonly Dictionary<int, SceneObject> secondTabDic = [];
    float firstTabHeight, sndTabHeight;

    /// <summary>
    /// The floor itself is enough: a recipe for floor 10 is locked at 9 and open at 10. Without a
    /// role the floor counts as 0.
    /// </summary>
    static bool IsLocked(RuneComposeTpl recipe) => (ObjectManager.mRole?.HighestFloor ?? 0) < recipe.UnLockFloor;
    static ItemInfo? OutputOf(RuneComposeTpl recipe) => UtilsItem.GetItemInfo(recipe.ID.ToString(), 0);

    UICommonBind Slot(string name) => composePart.Get<UICommonBind>(name)!;

    void InitCommonPart()
    {
        composePart = Child<UICommonBind>("CompoundModel");
        (firstTabHeight, sndTabHeight) = (Height("MainItem"), Height("SubItem"));
        BindButton(Slot("FirstItem").Get<Button>("LinkBG"), () => SelectAddCompose(0));
        BindButton(Slot("SecondItem").Get<Button>("LinkBG"), () => SelectAddCompose(1));
        BindButton(composePart.Get<Button>("ComposeBtn"), Compose);

        float Height(string template) => composePart.Get<SceneObject>(template)!.Get<LayoutElement>()!.preferredHeight;
    }

    void OpenCommonPart()
    {
        InitCommonTabs();
        ObjectManager.mRole?.moneyData.RegistMoneyCallback(OnComposeCapitalCallback);
        // Called by hand for the first state: no recipe is chosen yet, so the price is hidden.
        OnComposeCapitalCallback(0);
        Listeners.Add(packView.packDataDelegate, OnComposePackCallBack);
    }

    void CloseCommonPart()
    {
        ObjectManager.mRole?.moneyData.UnRegistMoneyCallback(OnComposeCapitalCallback);
        // Recipe tabs hang inside their groups, so they go back to the pool before the groups do.
        foreach (var (_, tab) in secondTabDic)
            PushPrefab(PoolKey.Prefab_PatternSecondComposeTab, tab);
        secondTabDic.Clear();
        foreach (var (_, tab) in firstTabDic)
        {
            // A fold that is still running would go on moving a tab that already lies in the pool.
            FoldingGroup.Stop(tab);
            PushPrefab(PoolKey.Prefab_PatternFirstComposeTab, tab);
        }
        firstTabDic.Clear();
        ClearComInfo();
        lastTpl = null;
    }

    // Recipes

    /// <summary>All groups are closed until one of their recipes is chosen.</summary>
    void InitCommonTabs()
    {
        // A group is made when the first recipe of its Maintype turns up: types 1, 1, 2 make two
        // groups and three recipe tabs. If no group can be made, the recipe is passed over.
        foreach (var recipe in TemplateManager.GetTemplateData<RuneComposeData>()?.GetAll() ?? [])
            if ((firstTabDic.GetValueOrDefault(recipe.Maintype) ?? ShowFirstTabInfo(recipe)) is { } group)
                ShowSecondTabInfo(recipe, ListOf(group));
        foreach (var (_, group) in firstTabDic)
        {
            // SelectFirstCallback turns the state round, so the list is switched on first in order
            // to end up closed, whatever state the pool left it in.
            ListOf(group).SetActive(true);
            SelectFirstCallback(group.Get<UICommonBind>()!, tween: false, forceOpen: false);
        }
    }

    static SceneObject ListOf(SceneObject group) => group.Get<UICommonBind>()!.Get<SceneObject>("ItemParent")!;

    SceneObject? ShowFirstTabInfo(RuneComposeTpl recipe)
    {
        if (AddRow(PoolKey.Prefab_PatternFirstComposeTab, composePart.Get<SceneObject>("MainItem")!, composePart.Get<SceneObject>("ItemContent")!) is not { } names)
            return null;
        firstTabDic[recipe.Maintype] = names.sceneObject;
        names.Show("Selected", false);
        names.Write("Text", Plain(recipe.Maintype));
        BindButton(names.Get<Button>("Button"), () => SelectFirstCallback(names, tween: true, forceOpen: false), ButtonAniType.none);
        return names.sceneObject;
    }

    void ShowSecondTabInfo(RuneComposeTpl recipe, SceneObject parent)
    {
        if (AddRow(PoolKey.Prefab_PatternSecondComposeTab, composePart.Get<SceneObject>("SubItem")!, parent) is not { } names)
            return;
        secondTabDic[recipe.ID] = names.sceneObject;
        names.Show("Selected", false);
        names.Write("Text", UtilsItem.GetColorName(recipe.ID, 0));
        names.Write("Condition", Plain(recipe.Desc));
        names.Show("ImgLock", IsLocked(recipe));
        BindButton(names.Get<Button>(), () => SelectSndCallBack(recipe), ButtonAniType.none);
    }

    /// <summary>Opens a group, or closes it when it is open.</summary>
    void SelectFirstCallback(UICommonBind group, bool tween, bool forceOpen) =>
        FoldingGroup.Fold(group, forceOpen || !group.Get<SceneObject>("ItemParent")!.activeSelf, firstTabHeight, sndTabHeight, tween);

    void SelectSndCallBack(RuneComposeTpl recipe)
    {
        // Another tap on the same recipe must not clear the runes that were put in.
        if (lastTpl?.ID == recipe.ID)
            return;
        // Both recipes may belong to one group. The old marks go off first, or the group would
        // lose the mark that it has just got.
        Mark(lastTpl, isOn: false);
        lastTpl = recipe;
        Mark(recipe, isOn: true);
        // Opens the group even if it was closed, and doesn't close one that was open.
        if (firstTabDic.GetValueOrDefault(recipe.Maintype) is { } group)
            SelectFirstCallback(group.Get<UICommonBind>()!, tween: false, forceOpen: true);
        ShowComposeInfo(recipe);

        void Mark(RuneComposeTpl? tab, bool isOn)
        {
            if (tab is null)
                return;
            firstTabDic.GetValueOrDefault(tab.Maintype)?.Get<UICommonBind>()!.Get<SceneObject>("Selected")!.SetActive(isOn);
            secondTabDic.GetValueOrDefault(tab.ID)?.Get<UICommonBind>()!.Get<SceneObject>("Selected")!.SetActive(isOn);
        }
    }

    // The chosen recipe

    void ShowComposeInfo(RuneComposeTpl recipe)
    {
        // Runes put in for another recipe don't fit this one, so both slots start empty.
        ClearComInfo();
        var isLocked = IsLocked(recipe);
        foreach (var name in (ReadOnlySpan<string>)["OutItem", "CapitalItem", "FirstItem", "SecondItem"])
        {
            Slot(name).Show("Bind", isLocked);
            // The price is written by OnComposeCapitalCallback, so its text is left alone here.
            if (name != "CapitalItem")
                Slot(name).Write("ItemName", "");
        }
        ShowPlus("FirstItem", !isLocked);
        ShowPlus("SecondItem", !isLocked);
        ShowComposeReady();
        OnComposeCapitalCallback(0);
        // A locked recipe shows neither output nor price nor rate. An open one shows the output at
        // level 1 until runes are put in.
        if (!isLocked && OutputOf(recipe) is { } output)
        {
            output.runeLv = 1;
            _output = AddIcon("OutItem", output);
            AddIcon("CapitalItem", UtilsItem.GetCapitalItemInfo(recipe.Price.Type));
            composePart.Write("SuccessRate", $"{recipe.ComposeRate}%");
            Slot("OutItem").Write("ItemName", GetNameWithLv(output, 1));
        }
        composePart.Show("SuccessRate", !isLocked);
        composePart.Show("Text_successrate", !isLocked);

        // Notes each icon for ClearComInfo; null when none could be made.
        NormalItem? AddIcon(string slot, ItemInfo? info)
        {
            if (UIManager.CreateNormalItem(info, 0, tip: true) is not { } icon)
                return null;
            icon.transform.AttachTo(Slot(slot).Get<SceneObject>("ItemPoint")!.transform);
            comNorItemList.Add(icon);
            return icon;
        }
    }

    /// <summary>
    /// A null reason makes the button ready; until both runes are in, it is given the text that
    /// asks for them.
    /// </summary>
    void ShowComposeReady() => composePart.Get<Button>("ComposeBtn")!.ShowReady(firstPackItem is not null && secondPackItem is not null ? null : Local("ChooseTwoRunes"));

    /// <summary>
    /// Only the picture is hidden. The button stays bound, so a filled slot can still be tapped to
    /// choose another rune.
    /// </summary>
    void ShowPlus(string slot, bool isShown) => Slot(slot).Get<Button>("LinkBG")!.Get<UIImage>()!.noGraphics = !isShown;

    /// <summary>Any money has changed: the recipe names its own.</summary>
    void OnComposeCapitalCallback(long amount)
    {
        // The amount that comes in isn't used, which is why callers may pass 0; the balance is
        // read by the recipe's own kind of money.
        var price = Slot("CapitalItem").Get<Text>("ItemName")!;
        price.sceneObject.SetActive(lastTpl is { } chosen && !IsLocked(chosen));
        // The pattern doesn't match without a recipe; the old text then stays, but the line above
        // has hidden it.
        if (lastTpl?.Price is var (type, cost))
            price.text = UtilTools.BuildConsumeString(ObjectManager.mRole?.moneyData.GetMoneyValueByType((int)type) ?? 0, cost);
    }

    void ClearComInfo()
    {
        foreach (var icon in comNorItemList)
            UIManager.RecycleNormalItem(icon);
        comNorItemList.Clear();
        _output = null;
        GiveBack(ref firstNorItem);
        GiveBack(ref secondNorItem);
        (firstPackItem, secondPackItem) = (null, null);
    }

    // What goes in

    void SelectAddCompose(int slot)
    {
        if (lastTpl is not { } recipe)
            return;
        if (IsLocked(recipe))
        {
            SystemText.ShowNoneSystemText(Plain(recipe.Desc), 2);
            return;
        }
        var material = recipe.Materials.ElementAtOrDefault(slot);
        // Remembered because the bag's answer doesn't say which slot it is for; ShowCommonDetail
        // reads it.
        curSelectComposeIdx = slot;
        // Only ordinary runes with the very ID that the recipe names for this slot are offered.
        ShowBagInfo([.. packView.mPackItems.Values.Where(rune => rune.itemInfo?.strID == material && !rune.IsElite)]);
    }

    void ShowCommonDetail(PackDataViewPatternItem rune)
    {
        var name = curSelectComposeIdx == 0 ? "FirstItem" : "SecondItem";
        var holder = Slot(name).Get<SceneObject>("ItemPoint")!;
        // The slot's earlier icon goes along to ShowIcon, so a second choice replaces the first.
        if (curSelectComposeIdx == 0)
            (firstPackItem, firstNorItem) = (rune, ShowIcon(firstNorItem, holder, rune.itemInfo));
        else
            (secondPackItem, secondNorItem) = (rune, ShowIcon(secondNorItem, holder, rune.itemInfo));
        ShowPlus(name, isShown: false);
        ShowComposeReady();
        Slot(name).Write("ItemName", GetNameWithLv(rune));
        if (lastTpl is not { } recipe || OutputOf(recipe) is not { } output)
            return;
        // Worked out anew after each choice, since the level depends on both slots.
        output.runeLv = RefreshOutputLv();
        Slot("OutItem").Write("ItemName", GetNameWithLv(output, output.runeLv));
        _output.Alive()?.Open([new NormalItem.NormalItemParam { itemInfo = output, showTip = true }]);
    }

    /// <summary>The new rune takes along what both hold.</summary>
    int RefreshOutputLv()
    {
        // With just one rune in, the total stays 0. Runes worth 300 and 200 give 500, and the
        // output gets the level that its own upType reaches with that; an output that isn't a rune
        // stays at 1.
        var total = firstPackItem is not null && secondPackItem is not null ? RuneUpLevelData.TotalExp(firstPackItem) + RuneUpLevelData.TotalExp(secondPackItem) : 0;
        return lastTpl is { } recipe && OutputOf(recipe) is RuneItemInfo output ? RuneUpLevelData.GetUpLv(output.upType, total) : 1;
    }

    void Compose()
    {
        const int materialMissing = 180004;
        if (lastTpl is not { } recipe || firstPackItem is null || secondPackItem is null)
        {
            SystemText.ShowNoneSystemText(materialMissing, null);
            return;
        }
        // The bag may have changed since the choice, and the server is told places in the bag, so
        // the current ones are looked up.
        if (packView.Find(firstPackItem.uniqueId) is not { } first || packView.Find(secondPackItem.uniqueId) is not { } second)
        {
            SystemText.ShowNoneSystemText(RuneIsGone, null);
            // Clears both slots, also the one whose rune is still there.
            ShowComposeInfo(recipe);
            return;
        }
        var (type, amount) = recipe.Price;
        // Nothing is sent unless the money suffices. The slots stay filled until the bag reports a
        // removal.
        if (ObjectManager.mRole?.HaveEnoughMoney(type, amount, jumpTo: true, completeCallBack: null, showTip: true) == true)
            MessageHandler.OnLogicComposepattern(recipe.ID, first.index, second.index);
    }

    /// <summary>A chosen one has left the bag.</summary>
    void OnComposePackCallBack(Args? notice)
    {
        // Other notices are ignored. The place comes as text and is compared with the indexes of
        // the chosen runes: "7" clears the slots if either of them was at 7. An empty slot has no
        // index and never matches.
        if (lastTpl is { } recipe && notice is [UpdataType.REMOVE, string place, ..] && int.TryParse(place, out var index) && (index == firstPackItem?.index || index == secondPackItem?.index))
            ShowComposeInfo(recipe);
    }
}
