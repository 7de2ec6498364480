/*
 * Builds one row for each piece handed over and returns the picked one through a callback.
 * OpenItemSelectPanel packs the request into OpenParams; OnOpen sets the title and the words for
 * an empty list, and GenerateItems copies the row template and opens a SelectItem on each copy. A
 * click on a row goes to OnClickItem, which calls back and closes the window. Clear must run
 * before the rows are built again, as GenerateItems only adds.
 */
namespace Vela.Client;

/// <summary>Lets the player pick one of the pieces that a feature hands over.</summary>
public class ItemSelectPanel : PanelLogic
{
    /// <summary>What it is for, which decides what the rows say.</summary>
    public enum ShowType { None, Refine, Compose }

    public class OpenParams
    {
        public List<PackDataViewBaseItem> listItems = [];
        public Action<PackDataViewBaseItem>? callback;
        public ShowType type;
        /// <summary>Said when there is nothing to compose.</summary>
        public string noneStr = "";
    }

    /// <summary>The window is as high as its rows need, and room for a few words when there are none.</summary>
    const float Edges = 112, Row = 102, Least = 260, Most = 560;

    Text lblTitle = null!, lblNoChoose = null!;
    SceneObject chooseNoPart = null!, _rowTemplate = null!;
    Transform _rows = null!;
    readonly List<SelectItem> list = [];

    public OpenParams openParams { get; private set; } = new();

    public static void OpenItemSelectPanel(List<PackDataViewBaseItem> list, Action<PackDataViewBaseItem> callback, ShowType type, string noneStr) =>
        UIManager.CreatePanel<ItemSelectPanel>(true, [new OpenParams { listItems = list, callback = callback, type = type, noneStr = noneStr }]);

    public override void OnInit()
    {
        base.OnInit();
        (lblTitle, lblNoChoose, chooseNoPart) = (Child<Text>("Title"), Child<Text>("Pro_02"), Child("Choose_equip"));
        (_rowTemplate, _rows) = (Child("Item"), Child("Content").transform);
        BindButton(Child<Button>("CloseBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        openParams = showParams is [OpenParams given, ..] ? given : new();
        lblTitle.text = Local($"ItemSelect{(int)openParams.type}");
        // The part for an empty list shows only for Compose; with another type an empty list
        // leaves the window without rows or words.
        chooseNoPart.SetActive(openParams is { type: ShowType.Compose, listItems.Count: 0 });
        lblNoChoose.text = openParams.noneStr;
        GenerateItems();
    }

    public override void OnRefresh(Args? showParams)
    {
        // Takes away the old rows first, or the new ones would be added below them.
        Clear();
        OnOpen(showParams);
    }

    void GenerateItems()
    {
        foreach (var item in openParams.listItems)
        {
            var row = EngineObject.Copy(_rowTemplate);
            row.transform.AttachTo(_rows);
            var view = row.Add<SelectItem>();
            // Init comes before Open, because OnOpen writes to the children that OnInit looks up.
            view.Init();
            view.Open([item, this, openParams.type]);
            list.Add(view);
        }
        // No rows need 112 and get the least, 260; three rows need 112 + 3 * 102 = 418 and get it;
        // five would need 622 and are held at 560.
        Child<UIRect>("Window").SetSize(1, Math.Clamp(Edges + list.Count * Row, Least, Most));
    }

    public void OnClickItem(PackDataViewBaseItem item)
    {
        // Hands back the very object from the caller's list, not a copy.
        openParams.callback?.Invoke(item);
        HideSelf();
    }

    protected override void OnLeave() => Clear();

    void Clear()
    {
        foreach (var row in list)
            if (row.IsAlive())
            {
                // Close lets the row return its NormalItem to UIManager. That cell hangs below the
                // row, so destroying the row first would take it along.
                row.Close();
                EngineObject.Destroy(row.sceneObject);
            }
        list.Clear();
    }

    /// <summary>A piece to pick.</summary>
    public class SelectItem : SubPanelLogic
    {
        Transform itemParent = null!;
        Text textContent = null!, textName = null!, _stoneName = null!;
        SceneObject equipTip = null!;
        PackDataViewBaseItem? packItem;

        public NormalItem? normalItem { get; private set; }
        public ItemSelectPanel? itemSelectPanel { get; private set; }
        public ShowType showType { get; private set; }

        public override void OnInit()
        {
            (itemParent, equipTip) = (Child("NormalItemRoot").transform, Child("Image"));
            (textContent, textName, _stoneName) = (Child<Text>("Content"), Child<Text>("Name"), Child<Text>("Stone"));
            // Bound once, but the panel and the piece are read at the click, so the row answers
            // for whatever its last OnOpen set.
            BindButton(Get<Button>(), () => itemSelectPanel.Alive()?.OnClickItem(packItem!));
        }

        public override void OnOpen(Args? args)
        {
            // All three arguments are needed, in this order and with none after them; otherwise
            // the row stays as it was.
            if (args is not [PackDataViewBaseItem item, ItemSelectPanel panel, ShowType type])
                return;
            (packItem, itemSelectPanel, showType) = (item, panel, type);
            // A row opened again keeps its living cell; a new one is loaded only when there is
            // none.
            normalItem = normalItem.Alive() ?? UIManager.LoadNormalItem();
            if (normalItem.Alive() is { } cell)
            {
                cell.transform.AttachTo(itemParent);
                cell.Open([new NormalItem.NormalItemParam { itemInfo = item.itemInfo, bTrade = item.bTrade }]);
            }
            // Marks gear that the role is wearing, and only for Compose, where worn pieces may
            // stand in the list beside others.
            equipTip.SetActive(type == ShowType.Compose && Instance.Get<RoleEquipDataView>()!.IsInSelfRole(item));
            textName.text = UtilsItem.GetColorName(item.itemInfo);
            // Refine shows the name in the stone text, above the description; the other types use
            // the plain name text. Just one of the two is visible.
            textName.sceneObject.SetActive(type != ShowType.Refine);
            _stoneName.text = textName.text; // over its words
            _stoneName.sceneObject.SetActive(type == ShowType.Refine);
            textContent.text = type == ShowType.Compose ? "" : GetString(item.itemInfo!.strID, StringType.ItemDec); // gear has a name and no more
            textContent.sceneObject.SetActive(type != ShowType.Compose);
        }

        public override void OnClose()
        {
            base.OnClose();
            // The reference is dropped along with the cell, so that a later OnOpen loads a new one
            // instead of using one that is back with UIManager.
            UIManager.RecycleNormalItem(normalItem);
            normalItem = null;
        }
    }
}
