/*
 * Builds and runs the two-level tree that both tabs of the panel share, and the badges on it.
 * InitTabs takes groups and entries from the caller, spawns them from pools and reports taps
 * through the callback. Tabs are kept by group and entry, so that Mark, Unfold and RedCallBack can
 * find them. ClearTabs must run before the same entries are listed again, because InitTabs spawns
 * entries anew each time.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public sealed partial class ComposePanel // groups that fold away, and what stands below them
{
    const float ScrollSeconds = .2f;

    SceneObject firstTab = null!, secondTab = null!;
    Transform firstTabRoot = null!;
    UIScroll tabSR = null!;
    float firstTabHeight, sndTabHeight;
    readonly Dictionary<int, SceneObject> firstTabDic = [];
    /// <summary>By group and entry.</summary>
    readonly Dictionary<int, Dictionary<int, SceneObject>> secondTabDic = [];

    static UICommonBind NamesOf(SceneObject made) => made.Get<UICommonBind>()!;

    void InitTree()
    {
        (firstTab, secondTab) = (Child("MainItem"), Child("SubItem"));
        (firstTabRoot, tabSR) = (Child("ItemContent").transform, Child<UIScroll>("UIScroll"));
        (firstTabHeight, sndTabHeight) = (firstTab.Get<LayoutElement>()!.preferredHeight, secondTab.Get<LayoutElement>()!.preferredHeight);
    }

    /// <param name="subIds">The entries of each group.</param>
    /// <param name="limitList">The level that each entry asks for, where there are any.</param>
    /// <param name="callBack">Gets the group and the entry that the player taps.</param>
    void InitTabs(ComposeType type, List<int> mainTypes, Dictionary<int, List<int>> subIds, Dictionary<int, List<int>>? limitList, Action<int, int> callBack)
    {
        foreach (var group in mainTypes)
        {
            // A head that already exists is used again; only a new group gets one.
            var tab = firstTabDic.GetValueOrDefault(group) ?? ShowFirstTabInfo(type, group);
            var entries = NamesOf(tab).Get<SceneObject>("ItemParent")!;
            // A group without entries is fine, but where there are limits they must have one for
            // each entry, at the same position.
            foreach (var (place, entry) in subIds.GetValueOrDefault(group, []).Index())
                ShowSecondTabInfo(type, group, entry, limitList?[group][place] ?? 0, entries, callBack);
            // Folded at once and without motion, after the entries are in.
            SelectFirstCallback(NamesOf(tab), bTween: false, bMust: true, bTrue: false);
        }
    }

    static SceneObject Spawn(string pool, SceneObject template, Transform parent)
    {
        var made = PopPrefab(pool, template)!;
        made.transform.AttachTo(parent);
        // Tabs from the pool go to the end, so the list keeps the order of the calls. ScrollTo
        // relies on the sibling order too.
        made.transform.SetAsLastSibling();
        made.SetActive(true);
        return made;
    }

    SceneObject ShowFirstTabInfo(ComposeType type, int group)
    {
        var tab = firstTabDic[group] = Spawn(PoolKey.Prefab_FirstComposeTab, firstTab, firstTabRoot);
        var names = NamesOf(tab);
        names.Show("Selected", false);
        names.Write("Text", GetString(group, type == ComposeType.Equip ? StringType.EquipCompose : StringType.ComposeTab));
        BindButton(names.Get<Button>("Button"), () => SelectFirstCallback(names, bTween: true, bMust: false, bTrue: false), ButtonAniType.none);
        return tab;
    }

    void ShowSecondTabInfo(ComposeType type, int group, int entry, int limit, SceneObject parent, Action<int, int> callBack)
    {
        var tab = Spawn(PoolKey.Prefab_SecondComposeTab, secondTab, parent.transform);
        if (!secondTabDic.TryGetValue(group, out var entries))
            secondTabDic[group] = entries = [];
        entries[entry] = tab;
        var names = NamesOf(tab);
        var isGear = type == ComposeType.Equip;
        // A tab from the pool may still show the state of its last use.
        foreach (var part in (ReadOnlySpan<string>)["RedPoint", "Selected"])
            names.Show(part, false);
        names.Show("CommonLabel", !isGear);
        names.Show("EquipLabel", isGear);
        var label = isGear ? GetString(entry, StringType.EquipSecondCompose) : UtilsItem.GetColorName(entry, 0);
        names.Write(isGear ? "EquipLabel" : "CommonLabel", label);
        names.Write("LockLabel", label);
        // With a limit of 30, level 29 shows the lock and level 30 doesn't. A limit of 0 locks
        // nobody.
        names.Show("LockPart", Role?.mLevel < limit);
        names.Write("LimitLv", Local("EquipComposeLv", limit));
        BindButton(names.Get<Button>("Button"), () => callBack(group, entry), ButtonAniType.none);
        // The entry's number is looked up as an item id, and it gets a cell only if there is such
        // an item.
        if (UtilsItem.GetItemInfo(entry.ToString(), 0) is { } info)
            UIManager.CreateNormalItem(info, 0).Alive()?.transform.AttachTo(names.Get<SceneObject>("ItemPoint")!.transform);
    }

    /// <summary>Opens a group or folds it away.</summary>
    /// <param name="bMust">It takes the state <paramref name="bTrue"/>; otherwise the other one than now.</param>
    void SelectFirstCallback(UICommonBind tab, bool bTween, bool bMust, bool bTrue)
    {
        var opens = bMust ? bTrue : !tab.Get<SceneObject>("ItemParent")!.activeSelf;
        FoldingGroup.Fold(tab, opens, firstTabHeight, sndTabHeight, bTween, () => ScrollTo(tab.transform));
    }

    /// <summary>A group that has opened comes to the top, as far as the list goes.</summary>
    void ScrollTo(Transform tab)
    {
        // Adds up the heights of all groups before this one, which is how far the list must move
        // to bring it to the top.
        var above = 0f;
        for (var i = 0; i < tab.siblingIndex; i++)
            above += firstTabRoot.GetChild(i).Get<LayoutElement>()?.preferredHeight ?? 0;
        // What the content has beyond the visible part. If nothing is left over, there is nowhere
        // to scroll.
        var spare = ((UIRect)firstTabRoot).size.Y - ((UIRect)tabSR.transform).size.Y;
        // The position runs from 1 at the top to 0 at the bottom. With content of 1000 in a view
        // of 600, 400 are spare: a group with 100 above it gives 0.75, and one with 500 above it
        // would give -0.25 and stops at 0.
        if (spare > 0)
            Tween.To(tabSR, static s => s.verticalNormalizedPosition, static (s, value) => s.verticalNormalizedPosition = value, Math.Max(0, (spare - above) / spare), ScrollSeconds);
    }

    /// <summary>Marks an entry and its group as the chosen ones, or no longer.</summary>
    void Mark(int group, int entry, bool isChosen)
    {
        if (secondTabDic.GetValueOrDefault(group)?.GetValueOrDefault(entry) is { } tab)
            NamesOf(tab).Show("Selected", isChosen);
        if (firstTabDic.GetValueOrDefault(group) is { } head)
            NamesOf(head).Show("Selected", isChosen);
    }

    /// <summary>What is chosen at the beginning isn't folded away.</summary>
    void Unfold(int group)
    {
        // Forces the open state instead of switching, so a group that is already open stays open.
        if (firstTabDic.GetValueOrDefault(group) is { } head)
            SelectFirstCallback(NamesOf(head), bTween: false, bMust: true, bTrue: true);
    }

    void ClearTabs()
    {
        // A scroll that is still running would otherwise go on moving the list while it is emptied
        // and filled again.
        Tween.KillAll(tabSR);
        // Entries go before their heads, since they hang below them and a pooled head would take
        // them along. Each entry gives its cell back first for the same reason.
        foreach (var tab in secondTabDic.Values.SelectMany(static entries => entries.Values))
        {
            GiveBackCells(NamesOf(tab).Get<SceneObject>("ItemPoint")!.transform);
            PushPrefab(PoolKey.Prefab_SecondComposeTab, tab);
        }
        foreach (var tab in firstTabDic.Values)
        {
            // Ends a fold that is still under way before the head can be used for another group.
            FoldingGroup.Stop(tab);
            PushPrefab(PoolKey.Prefab_FirstComposeTab, tab);
        }
        secondTabDic.Clear();
        firstTabDic.Clear();
    }

    static void GiveBackCells(Transform root)
    {
        // From the last to the first, so that a cell that leaves doesn't shift the others.
        for (var i = root.childCount - 1; i >= 0; i--)
            UIManager.RecycleNormalItem(root.GetChild(i));
    }

    // Badges

    /// <summary>Recipes that can be made have one, and so do their groups.</summary>
    public void RedCallBack(Args? args)
    {
        // On the gear tab there are no points, so the same loop switches every badge off.
        var points = curTab == ComposeType.Common ? Badges?.pointDic : null;
        foreach (var (group, head) in firstTabDic)
        {
            var isAny = false;
            foreach (var (entry, tab) in secondTabDic.GetValueOrDefault(group, []))
            {
                var isRed = points?.GetValueOrDefault(entry) == true;
                NamesOf(tab).Show("RedPoint", isRed);
                // One entry with a badge is enough for its head, and the loop goes on because the
                // other entries need their own state.
                isAny |= isRed;
            }
            NamesOf(head).Show("RedPoint", isAny);
        }
        ShowBtnRP();
    }

    void ShowBtnRP()
    {
        // The button's badge and effect follow the chosen recipe; with none chosen both are off.
        var isRed = lastTpl is { } recipe && Badges?.pointDic.GetValueOrDefault(recipe.ID) == true;
        comRedPoint.SetActive(isRed);
        enoughEff.SetActive(isRed);
    }
}
