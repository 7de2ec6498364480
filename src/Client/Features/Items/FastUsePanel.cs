/*
 * Lists the bag's items of one type or one id, one cell per item id, and hands the chosen item
 * with a count to the caller's callback. Both static openers go through Show, which passes a
 * FastUseParam to OnOpen; ShowGroup then reads the bag with GetItems, rebuilds the cells and
 * restores the choice. A cell's click returns through FastUseItemParam.onClick to OnChooseSkin,
 * and the two buttons read that choice from curSelectItem. While the panel is open, changes of the
 * pack run ShowGroup again through DrawSoon.
 */
namespace Vela.Client;

/// <summary>What a feature asks <see cref="FastUsePanel"/> for.</summary>
public class FastUseParam
{
    public delegate void FastUseCallBack(ItemInfo item, int count);

    /// <summary>All items of a type, or one item by its id.</summary>
    public bool isGroup;
    /// <summary>
    /// GetItems reads this only while isGroup is true; otherwise it searches by itemID and ignores
    /// the type.
    /// </summary>
    public int itemInfoType;
    public string itemID = "";
    /// <summary>How many the second button uses; with 1 there is none.</summary>
    public int customNum = 1;
    public string titleStr = "", btn1Str = "", btn2Str = "";
    public FastUseCallBack? fastUseCallback;
}

/// <summary>Lets the player choose among the items of a type, and use one or a number of them.</summary>
public class FastUsePanel : PanelLogic
{
    const string RowPool = "prefab_FastUseItem";
    const int NotEnough = 19710;

    SceneObject page_Items = null!, page_NoItems = null!, prefab_FastUseItem = null!;
    Text txt_Title = null!, txt_Defaut = null!, txt_Custom = null!;
    Button btn_Custom = null!;
    Transform _cells = null!;
    FastUseParam param = new();
    FastUseItem? curSelectItem;
    /// <summary>By the items' ids, in the order of the bag.</summary>
    readonly DictionaryEx<string, FastUseItemParam> items = new();
    readonly List<FastUseItem> fastUseItems = [];

    /// <param name="itemInfoType">A whole type number.</param>
    /// <param name="customnum">How many the second button uses; with 1 there is none.</param>
    public static void ShowFastUsePanel(int itemInfoType, FastUseParam.FastUseCallBack callback, int customnum, string title, string btntext1, string btntext2) =>
        Show(new() { isGroup = true, itemInfoType = itemInfoType, fastUseCallback = callback, customNum = customnum, titleStr = title, btn1Str = btntext1, btn2Str = btntext2 });

    /// <inheritdoc cref="ShowFastUsePanel(int, FastUseParam.FastUseCallBack, int, string, string, string)"/>
    public static void ShowFastUsePanel(string itemid, FastUseParam.FastUseCallBack callback, int customnum, string title, string btntext1, string btntext2) =>
        Show(new() { itemID = itemid, fastUseCallback = callback, customNum = customnum, titleStr = title, btn1Str = btntext1, btn2Str = btntext2 });

    /// <summary>
    /// A panel still up from an earlier request is hidden first, because this class takes its
    /// parameter in OnOpen and has no OnRefresh of its own.
    /// </summary>
    static void Show(FastUseParam param)
    {
        UIManager.HidePanel(nameof(FastUsePanel));
        UIManager.CreatePanel<FastUsePanel>(true, [param]);
    }

    public override void OnInit()
    {
        base.OnInit();
        (page_Items, page_NoItems, prefab_FastUseItem) = (Child("page_Items"), Child("page_NoItems"), Child("prefab_FastUseItem"));
        (txt_Title, txt_Defaut, txt_Custom) = (Child<Text>("txt_Title"), Child<Text>("txt_Defaut"), Child<Text>("txt_Custom"));
        _cells = Child<ScrollView>("scroll_Items").content!;
        BindButton(Child<Button>("btn_Defaut"), OnClickDefautButton);
        BindButton(btn_Custom = Child<Button>("btn_Custom"), OnClickCustomButton);
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_bg"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        param = showParams is [FastUseParam given, ..] ? given : new();
        (txt_Title.text, txt_Defaut.text, txt_Custom.text) = (param.titleStr, param.btn1Str, param.btn2Str);
        // With a customNum of 1 the second button would do the same as the first, so it is hidden.
        btn_Custom.sceneObject.SetActive(param.customNum != 1);
        // Paired with the removal in OnLeave; both must name the same method, or the role would go
        // on calling a panel that has closed.
        Role?.AddPackDataUpdataCallBack(ItemNumChangedCallBack);
        ShowGroup();
    }

    protected override void OnLeave()
    {
        Role?.RemovePackDataUpdataCallBack(ItemNumChangedCallBack);
        DestoryItems();
        curSelectItem = null;
    }

    /// <summary>A thing may go for a moment, and come again.</summary>
    public void ItemNumChangedCallBack(UpdataType updataType, string? obj_index, string? name) => DrawSoon(ShowGroup);

    /// <summary>
    /// Merges stacks by strID: stacks of 20 and 5 of one id become one entry with Num 25. The
    /// itemInfo of the first stack found stands for all of them, and it is the one that the
    /// callback receives.
    /// </summary>
    void GetItems()
    {
        items.Clear();
        var bag = Instance.Get<PackageDataView>()!;
        foreach (var item in param.isGroup ? [.. bag.GetCertainKindOfItems(param.itemInfoType).Values] : bag.GetListByItemId(param.itemID))
            if (items.TryGetValue(item.itemInfo!.strID, out var known))
                known.Num += item.StackNumber;
            else
                items.Add(item.itemInfo.strID, new() { itemInfo = item.itemInfo, Num = item.StackNumber, onClick = OnChooseSkin });
    }

    /// <summary>The choice stays as long as there is any of that item.</summary>
    void ShowGroup()
    {
        // Kept as an id and read before the cells are recycled, since a pooled cell may soon be
        // opened for another item. It is null when nothing was chosen.
        var chosen = curSelectItem.Alive()?.data.itemInfo?.strID;
        GetItems();
        DestoryItems();
        page_Items.SetActive(items.Count > 0);
        page_NoItems.SetActive(items.Count == 0);
        foreach (var id in items.mList)
        {
            // A cell that can't be loaded is skipped, so fastUseItems may be shorter than items.
            if (UIManager.LoadCommonUIs<FastUseItem>(RowPool, prefab_FastUseItem) is not { } cell)
                continue;
            cell.transform.AttachTo(_cells);
            // A cell from the pool may still carry the mark of its last use; OnChooseSkin marks
            // the right one once all are made.
            cell.IsSelect = false;
            cell.Open([items[id]]);
            fastUseItems.Add(cell);
        }
        // The old reference points to a recycled cell. If it stayed while the list came out empty,
        // the buttons could still use an item that is gone.
        curSelectItem = null;
        // Takes the cell with the remembered id, else the first one. When the chosen item is used
        // up, or on the first opening, the choice thus falls to the top of the list; with no cells
        // it stays null.
        if ((fastUseItems.Find(cell => cell.data.itemInfo!.strID == chosen) ?? fastUseItems.FirstOrDefault()) is { } choice)
            OnChooseSkin(choice);
    }

    /// <summary>
    /// Returns the cells to the pool under the same key that ShowGroup loads them with. The list is
    /// emptied as well, so that no cell is recycled twice.
    /// </summary>
    void DestoryItems()
    {
        foreach (var cell in fastUseItems)
            UIManager.RecycleCommonUI<FastUseItem>(RowPool, cell.Alive()?.sceneObject);
        fastUseItems.Clear();
    }

    public void OnChooseSkin(FastUseItem cell)
    {
        // The old cell loses its mark before the new one gets it. In the other order, a click on
        // the cell already chosen would leave it unmarked.
        if (curSelectItem.Alive() is { } old)
            old.IsSelect = false;
        curSelectItem = cell;
        cell.IsSelect = true;
    }

    public void OnClickDefautButton() => Use(1);

    public void OnClickCustomButton()
    {
        // With customNum 10, a total of 7 shows the message and a total of 10 goes through. With
        // no cell chosen the comparison with null is false, so control goes on to Use, which then
        // does nothing.
        if (curSelectItem.Alive()?.data.Num < param.customNum)
            SystemText.ShowNoneSystemText(NotEnough, null);
        else
            Use(param.customNum);
    }

    /// <summary>
    /// Only reports the choice: the counts here change when the pack does, through
    /// ItemNumChangedCallBack, and the panel stays open.
    /// </summary>
    void Use(int count)
    {
        if (curSelectItem.Alive()?.data.itemInfo is { } info)
            param.fastUseCallback?.Invoke(info, count);
    }
}

/// <summary>An item to choose, and how many of it there are.</summary>
public class FastUseItemParam
{
    public delegate void ClickCallBack(FastUseItem cell);

    public ItemInfo? itemInfo;
    public int Num;
    public ClickCallBack? onClick;
}

/// <summary>A cell of <see cref="FastUsePanel"/>, opened with its <see cref="FastUseItemParam"/>.</summary>
public class FastUseItem : ChoiceItem
{
    UIImage img_Icon = null!;
    Text txt_Dec = null!, txt_Num = null!;
    Button btn_Select = null!;

    /// <summary>
    /// Starts with no itemInfo and is replaced only by an OnOpen that brings one. ShowGroup relies
    /// on that when it compares ids.
    /// </summary>
    public FastUseItemParam data { get; private set; } = new();

    public override void OnInit()
    {
        base.OnInit();
        (img_Icon, txt_Dec, txt_Num) = (Child<UIImage>("img_Icon"), Child<Text>("txt_Dec"), Child<Text>("txt_Num"));
        btn_Select = Child<Button>("btn_Select");
    }

    public override void OnOpen(Args? showParams)
    {
        // Parameters without an item info leave the cell as it was, with no new click bound.
        if (showParams is not [FastUseItemParam { itemInfo: { } info } given, ..])
            return;
        data = given;
        BindIcon(img_Icon, UtilsProp.GetItemIconPath(info));
        (txt_Dec.text, txt_Num.text) = (GetString(info.strID, StringType.ItemName), given.Num.ToString());
        // The handler passes this cell, not the item, because OnChooseSkin has to move the mark as
        // well as note the choice.
        BindButton(btn_Select, () => given.onClick?.Invoke(this));
    }

    public override void OnHide()
    {
        base.OnHide();
        // The handler holds the parameters of this opening, so it goes when the cell is hidden,
        // and likewise in OnClose; the next OnOpen binds a new one.
        btn_Select.onClick.Clear();
    }

    public override void OnClose()
    {
        base.OnClose();
        btn_Select.onClick.Clear();
    }
}
