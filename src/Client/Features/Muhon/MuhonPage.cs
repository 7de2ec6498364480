/*
 * Puts the muhon page into RoleInfoPanel and keeps it up to date. The panel makes the page once in
 * InitMuhonPanel, which has to come before showing or hiding it, and opens it only if the role has
 * the function. Each opening follows the data views, then fills the bag and the ring once itself;
 * later changes run the same two methods again. MuhonCells builds the cell parameters and property
 * rows that the ring and the recipe panel use as well.
 */
namespace Vela.Client;

public partial class RoleInfoPanel // muhon
{
    MuhonPage _muhon = null!;

    partial void InitMuhonPanel() => _muhon = UIManager.ViewOn<MuhonPage>(Child("bind_Muhon"));

    partial void ShowMuhonPanel(ref bool isShown)
    {
        // Comparing with true makes a missing role count as not allowed; the caller gets the
        // outcome through isShown.
        isShown = ObjectManager.mRole?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_MUHON, showTip: true) == true;
        if (isShown)
            _muhon.Open();
    }

    partial void HideMuhonPanel()
    {
        if (_muhon.IsOpened)
            _muhon.Hide();
    }
}

/// <summary>The muhon that the role wears in a ring of seven places, and those of its bag.</summary>
public sealed class MuhonPage : SubPanelLogic
{
    const int Places = 7;

    readonly MuhonEquipItem[] muhonEquipItems = new MuhonEquipItem[Places];
    List<PackDataViewMuhonItem> lstPackage = [];

    static MuhonBagDataView Bag => Instance.Get<MuhonBagDataView>()!;
    static MuhonEquipDataView Worn => Instance.Get<MuhonEquipDataView>()!;

    public override void OnInit()
    {
        for (var i = 0; i < Places; i++)
            muhonEquipItems[i] = UIManager.ViewOn<MuhonEquipItem>(Child($"root_MuhonEquip{i + 1}"));
        Bind("btn_Compound", static () => UIManager.CreatePanel<MuhonPatternPanel>(true));
        Bind("btn_Decompose", static () => UIManager.CreatePanel<MuhonSolvePanel>(true));
        Bind("btn_Help", () => Show("tip_Help", !Child("tip_Help").activeSelf));
        Bind("tip_Help", () => Show("tip_Help", false));
        Bind("btn_Info", () => ShowProps(true));
        Bind("btn_CloseProps", () => ShowProps(false));
        Bind("btn_Preview", () => ShowPreview(true));
        Bind("btn_ClosePreview", () => ShowPreview(false));
    }

    void Bind(string name, Action action) => BindButton(Child<Button>(name), action);

    public override void OnOpen(Args? args)
    {
        Follow(ShowMuhonBag, Bag.muhonBagDelegate);
        // The ring follows the bag and the money as well, because the red points depend on what
        // the bag holds and on whether a level can be paid.
        Follow(OpenMuhonEquip, Bag.muhonBagDelegate, Worn.muhonEquipDelegate, Worn.Resized, Role?.moneyData);
        BindEntry(Child<Button>("btn_GetMuhon"), "MuhonDoorPanel");
        Show("tip_Help", false);
        ShowMuhonBag();
        OpenMuhonEquip();
        ShowProps(false);
        ShowPreview(false);
    }

    protected override void OnLeave() => CloseMuhonEquip();

    void ShowMuhonBag()
    {
        // Filled before the list is shown, since FreshMuhonCallBack looks its muhon up here by
        // index.
        lstPackage = Bag.GetSortBagItems();
        Show("tip_Empty", lstPackage.Count == 0);
        Write("txt_BagNum", $"{lstPackage.Count}/{Bag.mCapactity}");
        // The cells stand for places, not just for muhon: 12 muhon in a bag of 50 give indexes 0
        // to 49, of which 12 to 49 are drawn empty. An empty bag gives no cells, only the tip.
        // Taking the larger number keeps a muhon in sight even if the capacity is below the count.
        Child<LoopList>("muhonScroll").Show<NormalItem, int>([.. Enumerable.Range(0, lstPackage.Count == 0 ? 0 : Math.Max(Bag.mCapactity, lstPackage.Count))], FreshMuhonCallBack);
    }

    /// <summary>
    /// An index past the end of the list opens the cell with null, as an empty place.
    /// </summary>
    void FreshMuhonCallBack(NormalItem cell, int index) =>
        cell.Open(lstPackage.ElementAtOrDefault(index) is { } muhon ? [MuhonCells.Of(muhon, () => Instance.Get<ShowTip>()!.ShowItemTip(muhon, ShowTip.OpenType.Package))] : null);

    void OpenMuhonEquip()
    {
        // Places above the capacity are locked: with a capacity of 3, places 4 to 7 are.
        for (var place = 1; place <= Places; place++)
            muhonEquipItems[place - 1].Open([place > Worn.mCapactity, place, Worn.muhonEquipDataViewObjectItems.GetValueOrDefault(place)]);
        Write("txt_Souls", (Role?.moneyData.MMuhon ?? 0).ToString());
        // The totals are worked out again only while they are in sight; otherwise the next
        // ShowProps(true) does it.
        if (Child("root_Props").activeSelf)
            ShowProps(true);
    }

    void CloseMuhonEquip()
    {
        foreach (var place in muhonEquipItems)
            place.Hide();
    }

    /// <summary>What all of them give together.</summary>
    void ShowProps(bool isShown)
    {
        Show("root_Props", isShown);
        if (isShown)
            MuhonCells.ShowProps(Child<LoopList>("scroll_Props"), Worn.GetTotalProps());
    }

    /// <summary>All that there are.</summary>
    void ShowPreview(bool isShown)
    {
        Show("root_Preview", isShown);
        // These are built from templates, not from the bag, so they stand at level 1 and their tip
        // gets the template itself.
        if (isShown)
            Child<LoopList>("scroll_Preview").Show(TemplateManager.GetTemplateData<MuhonData>()?.GetAll() ?? [],
                static (NormalItem cell, MuhonItemInfo muhon) => cell.Open([MuhonCells.Of(PackDataViewMuhonItem.Of(muhon), () => Instance.Get<ShowTip>()!.ShowItemTip(muhon, ShowTip.OpenType.None))]));
    }
}

static class MuhonCells
{
    /// <summary>
    /// Level and stack come from the muhon itself; the name stays empty unless isNamed asks for it.
    /// </summary>
    public static NormalItem.NormalItemParam Of(PackDataViewMuhonItem muhon, Action? action = null, bool isNamed = false) => new()
    {
        itemInfo = muhon.itemInfo, num = muhon.StackNumber, lv = muhon.level, name = isNamed ? UtilsItem.GetColorName(muhon.itemInfo) : "", btnAction = action,
    };

    /// <summary>A row for each property, with its value in green.</summary>
    public static void ShowProps(LoopList list, BasePropTpl? pack) => list.Show([.. pack?.GetPropsListWithoutZero() ?? []], static (row, property) =>
        row.Write("txt_Prop", $"{Local(property.Key)} <color={TextColors.More}>+{UtilsProp.GetPorpValueStr(property.Key, property.Value)}</color>"));
}
