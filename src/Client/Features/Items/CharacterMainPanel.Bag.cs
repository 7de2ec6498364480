/*
 * Draws the role's bag as a list with one tab for everything and three for kinds, and sells locked
 * places. Choosing a tab stores it and calls ShowBag, which counts the cells and lets the list
 * fill each one through a callback. InitBag has to run before OpenBag, which uses the controls it
 * finds. OpenBag and CloseBag subscribe and unsubscribe the same two handlers, and a change of the
 * bag leads back to ShowBag.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Kinds of things in the bag, by <see cref="CRoleObject.GetPackItemTab"/>.</summary>
public enum PackItemTab { All, Equipment, Material, Other }

public partial class CharacterMainPanel // its bag, whose locked places can be bought here
{
    const int ClearUpSound = 143;

    LoopList m_scrollRect = null!;
    ClearUpButton m_clearUp = null!;
    Button tempBag = null!;
    Text _mlblCapactity = null!;
    List<Action> m_bagTabActions = [];
    PackItemTab m_currentTab;
    /// <summary>
    /// Pieces of the chosen tab in cell order, rebuilt by CountItems. It stays empty on the All
    /// tab, as GetPackItemTab gives only 1 to 3.
    /// </summary>
    List<PackDataViewBaseItem> _tabItems = [];

    static PackageDataView Bag => Instance.Get<PackageDataView>()!;

    void InitBagTabDic()
    {
        ToggleTab Tab(string button, Action chosen) => new() { btnTab = Child<Button>(button), m_TabText = Child<Text>($"{button}Text"), m_ToggleAction = chosen };
        m_bagTabActions = BindTab(
        [
            Tab("All", SwithBagAllTab), Tab("Equip", () => SwitchBagTab(PackItemTab.Equipment)),
            Tab("Material", () => SwitchBagTab(PackItemTab.Material)), Tab("Other", () => SwitchBagTab(PackItemTab.Other)),
        ], Child<Image>("ActiveTabImg"), Child<Text>("ActiveText"));
    }

    void InitBag()
    {
        (m_scrollRect, _mlblCapactity, tempBag) = (Child<LoopList>("ScrollView"), Child<Text>("Capactity"), Child<Button>("tempBag"));
        var clearUp = Child<Button>("ClearUpBtn");
        m_clearUp = new(clearUp, Child<Text>("ClearUpText"), Local("CharacterPanel_ClearUp"), GameConfigManager.GetIntVal("BagClearCD"));
        BindButton(clearUp, m_clearUp.OnClick, soundIndex: ClearUpSound);
        BindButton(tempBag, static () => UIManager.CreatePanel<TempPackagePanel>());
        BindEntry(Child<Button>("fastForge"), CRoleObject.AFMFunction.AFM_FORGING, "ComposePanel", 1);
    }

    void OpenBag(CRoleObject role)
    {
        m_clearUp.Show();
        role.AddPackDataUpdataCallBack(OnPackDataUpdataCallBack);
        role.AddTempPackDataUpdataCallBack(OnTempBagChanged);
        // Called by hand so that the button is right before the first change comes; the handler
        // ignores its arguments.
        OnTempBagChanged(UpdataType.CREATE, null, null);
    }

    void CloseBag()
    {
        Role?.RemovePackDataUpdataCallBack(OnPackDataUpdataCallBack);
        Role?.RemovetempPackDataUpdataCallBack(OnTempBagChanged);
    }

    /// <summary>
    /// Without a role the comparison with null is false, so the button hides.
    /// </summary>
    void OnTempBagChanged(UpdataType updataType, string? obj_index, string? name) => tempBag.sceneObject.SetActive(Role?.GetTempPackageItemData().mPackItems.Count > 0);

    public void SwithBagAllTab() => SwitchBagTab(PackItemTab.All);

    public void SwitchBagTab(PackItemTab tab)
    {
        m_currentTab = tab;
        ShowBag();
    }

    /// <summary>
    /// CountItems runs while the arguments are built, so _tabItems and the capacity text are fresh
    /// before a cell is filled.
    /// </summary>
    void ShowBag() =>
        m_scrollRect.Show<NormalItem, int>([.. Enumerable.Range(0, CountItems())], m_currentTab == PackItemTab.All ? FreshAllItemsCallBack : FreshTabItemsCallBack, of: m_currentTab);

    /// <summary>The ways to this page are those to more room, which is sold at its end.</summary>
    void ShowLockedPlaces()
    {
        if (Bag.packageViewProp.mLockedGrid > 0)
            LoopScrollManager.RefreshDataFromEnd(m_scrollRect);
    }

    /// <summary>Of the whole bag, all places count.</summary>
    int CountItems()
    {
        var size = Bag.packageViewProp;
        // The null check must come first, since GetPackItemTab reads itemInfo. Type 150 gives 1,
        // equipment; type 300 gives 3, other.
        _tabItems = [.. Bag.mPackItems.Values.Where(item => item.itemInfo is not null && (PackItemTab)Role!.GetPackItemTab(item) == m_currentTab)];
        _mlblCapactity.text = $"{Bag.mPackItems.Count} / {size.mCapactity - size.mLockedGrid}";
        return m_currentTab == PackItemTab.All ? Math.Max(size.mCapactity, 0) : _tabItems.Count;
    }

    void FreshAllItemsCallBack(NormalItem cell, int index) => BagCells.ShowSlot(cell, index, Bag, () => UnLockBag(index));
    void FreshTabItemsCallBack(NormalItem cell, int index) => BagCells.ShowPiece(cell, index, _tabItems.ElementAtOrDefault(index));

    public void OnPackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        // A hidden list skips the work. The REMOVE that ends an unanswered tidying also redraws
        // it.
        if (updataType is UpdataType.ADD or UpdataType.REMOVE or UpdataType.PROPERTY or UpdataType.CHANAGE && m_scrollRect.sceneObject.activeInHierarchy)
            ShowBag();
    }

    /// <summary>Asks for the price of all places up to this one.</summary>
    public void UnLockBag(int index)
    {
        var size = Bag.packageViewProp;
        // With 100 places, 20 of them locked, index 84 gives 84 + 20 - 100 + 1 = 5: places 80 to
        // 84.
        var count = index + size.mLockedGrid - size.mCapactity + 1;
        var cost = GameConfigManager.GetIntVal("BagUnlockCost") * count;
        SystemPrompt.ShowMsgBox("", Local("SystemPrompt_UnlockBag", cost, count), PromptType.Style.CANCEL_OK, _ =>
        {
            // The message carries the clicked place counted from 1, so 85 in that example, not the
            // 5 that were priced.
            if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, cost, jumpTo: true, null, showTip: true) == true)
                MessageHandler.OnLogicUnlockBag(index + 1);
        });
    }
}
