/*
 * Shows what a package holds and, when it was opened to be used, passes the chosen entry to
 * MessageHandler. OnOpen turns the package's strUse into packageItemBases, and ShowItems decides
 * whether item cells or figures show them. The cell at an index shows the entry at the same index,
 * and one of the two cell lists is empty while the other is in use. A tap goes from Choose in the
 * cell through the callback in its Param to OnSelectedItem, and OnConfirm reads the result. Cells
 * are borrowed from pools and go back when the list shrinks or the panel is left.
 */
using static Vela.Client.ShowTip;

namespace Vela.Client;

/// <summary>What lies in a package, one cell for each thing. Opened to use it, the player takes one of them.</summary>
public sealed class OptionalPackagesPanel : PanelLogic
{
    const string ItemPool = "prefab_PackageNormalItem", ModelPool = "prefab_PackageModel";

    Button btn_Confirm = null!;
    GridGroup group_Item = null!;
    SceneObject prefab_PackageNormalItem = null!, prefab_PackageModel = null!;

    /// <summary>
    /// With RangTip the contents are just looked at: the confirm button and the marks of the cells
    /// are hidden.
    /// </summary>
    OpenType openType = OpenType.RangTip;
    ItemInfo? data;
    PackageItem? selectedItem;
    readonly List<PackageItemBase> packageItemBases = [];
    readonly List<PackageNormalItem> packageItems = [];
    readonly List<PackageModel> packageModels = [];

    public override void OnInit()
    {
        base.OnInit();
        (btn_Confirm, group_Item) = (Child<Button>("btn_Confirm"), Child<GridGroup>("group_Item"));
        (prefab_PackageNormalItem, prefab_PackageModel) = (Child("prefab_PackageNormalItem"), Child("prefab_PackageModel"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Close2"), HideSelf);
        BindButton(btn_Confirm, OnConfirm);
    }

    /// <param name="showParams">The package, and where it was tapped.</param>
    public override void OnOpen(Args? showParams)
    {
        if (showParams is not [ItemInfo package, ..])
            return;
        // Must be set before GetPackageItemBases, which reads the package's unique id from it.
        data = package;
        if (showParams is [_, OpenType given, ..])
            openType = given;
        btn_Confirm.sceneObject.SetActive(openType == OpenType.Package);
        GetPackageItemBases(package.strUse);
        ShowItems();
    }

    /// <summary>
    /// An open panel can simply be opened again, because Show reuses the cells that are there and
    /// adds or takes away the difference.
    /// </summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void GetPackageItemBases(string value)
    {
        packageItemBases.Clear();
        // Names without a row are skipped, so there can be fewer entries than names. Cells are
        // counted by entries for that reason.
        foreach (var name in value.Split(','))
            if (ItemUsePackageData.GetItemsByPackageID(name) is { } entry)
            {
                // OnConfirm sends this id, which ties the chosen entry to the very package in the
                // bag.
                entry.uID = data!.uniqueId;
                packageItemBases.Add(entry);
            }
    }

    /// <summary>Clothes are worn by a figure, all else lies in cells. What comes last in the package decides for all.</summary>
    void ShowItems()
    {
        // Plain items are passed over in the search, so ITEM, GIFT, ITEM gives figures, while
        // GIFT, PET gives cells. With nothing but plain items FindLast yields null, which also
        // means cells.
        var isWorn = packageItemBases.FindLast(static entry => entry.type != PackItemType.ITEM)?.type == PackItemType.GIFT;
        // The kind that is not wanted is asked for 0 cells, which returns those left from an
        // earlier package to their pool.
        Show(packageItems, ItemPool, prefab_PackageNormalItem, isWorn ? 0 : packageItemBases.Count);
        Show(packageModels, ModelPool, prefab_PackageModel, isWorn ? packageItemBases.Count : 0);
        selectedItem = null;
        // The first cell is chosen from the start, so confirming without a tap still has an entry
        // to send.
        if (packageItemBases.Count > 0)
            OnSelectedItem(isWorn ? packageModels[0] : packageItems[0]);
    }

    /// <summary>
    /// Brings the list to the wanted length, then opens the cells with the entries of the same
    /// index. A count of 0 empties it without touching the entries.
    /// </summary>
    void Show<T>(List<T> cells, string pool, SceneObject template, int count) where T : PackageItem, new()
    {
        // Taken from the end, so the cells that stay keep their index: from 5 cells to 3, those at
        // 4 and 3 go.
        while (cells.Count > count)
        {
            UIManager.RecycleCommonUI<T>(pool, cells[^1].sceneObject);
            cells.RemoveAt(cells.Count - 1);
        }
        // Stops when no cell can be loaded. The loop below runs over the cells and not the
        // entries, so it stays within range then.
        while (cells.Count < count && UIManager.LoadCommonUIs<T>(pool, template) is { } cell)
        {
            AttachToLayoutGroup(cell);
            cells.Add(cell);
        }
        // Reused cells are opened again too, since their entry may be another one now. That also
        // takes off an old selection mark.
        foreach (var (place, cell) in cells.Index())
            cell.Open([new PackageItem.Param(packageItemBases[place], openType, OnSelectedItem)]);
    }

    void AttachToLayoutGroup(PackageItem cell)
    {
        // Both kinds of cell share this grid, so its cell size follows the cell that is being
        // added.
        group_Item.cellSize = cell.sceneObject.rect!.size;
        cell.transform.AttachTo(group_Item.transform);
        // Keeps the order on screen the same as in the list, wherever a pooled cell stood before.
        cell.transform.SetAsLastSibling();
        Layout.RebuildNow(group_Item.rect);
    }

    void OnSelectedItem(PackageItem cell)
    {
        // The old mark goes off before the new one goes on, so tapping the chosen cell again
        // leaves it marked.
        if (selectedItem.Alive() is { } before)
            before.IsSelect = false;
        selectedItem = cell;
        cell.IsSelect = true;
    }

    void OnConfirm()
    {
        if (selectedItem.Alive() is { packageData: { } chosen })
            MessageHandler.OnLogicUseSelectedItem(chosen.uID, 1, chosen.packageID);
        // Closes also when there was nothing to send.
        HideSelf();
    }

    protected override void OnLeave()
    {
        // Dropped before the cells go back, so that it does not point to one that lies in the
        // pool.
        selectedItem = null;
        Show(packageItems, ItemPool, prefab_PackageNormalItem, 0);
        Show(packageModels, ModelPool, prefab_PackageModel, 0);
    }

    /// <summary>Of several items, which have commas between them, the one for the role's job.</summary>
    public static ItemInfo? GetItemIDWithJob(string? itemids, int quality)
    {
        // A single id, or null, is looked up as it stands, without asking for the job.
        if (itemids?.Split(',') is not { Length: > 1 } ids)
            return UtilsItem.GetNamed(itemids, quality);
        // The first fitting id in the order of the text wins, and the result is null when none
        // fits. Without a role the job counts as 0.
        return ids.Select(id => UtilsItem.GetNamed(id, quality)).FirstOrDefault(static info => info is not null && ComposeRules.IsForJob(info, Role?.job ?? 0));
    }
}

/// <summary>A cell of a package that can be chosen.</summary>
public abstract class PackageItem : SubPanelLogic
{
    public sealed record Param(PackageItemBase Entry, OpenType OpenType, Action<PackageItem> OnClick);

    SceneObject gameObject_SelectMark = null!;
    Action<PackageItem>? _clicked;

    public PackageItemBase? packageData { get; private set; }

    /// <summary>
    /// The setter moves the mark along with the value, so the two agree. It needs OnInit to have
    /// found the mark.
    /// </summary>
    public bool IsSelect
    {
        get;
        set
        {
            field = value;
            gameObject_SelectMark.SetActive(value);
        }
    }

    public override void OnInit() => gameObject_SelectMark = Child("gameObject_SelectMark");

    public override void OnOpen(Args? args)
    {
        if (args is not [Param param, ..])
            return;
        (packageData, _clicked) = (param.Entry, param.OnClick);
        ShowEntry(param.Entry);
        // Hides the whole holder of the mark when the package is not opened for use. IsSelect can
        // then still be set, but nothing of it is seen.
        gameObject_SelectMark.transform.parent!.sceneObject.SetActive(param.OpenType == OpenType.Package);
        IsSelect = false;
    }

    /// <summary>
    /// Called at each opening, also for a reused cell that still shows its former entry.
    /// </summary>
    protected abstract void ShowEntry(PackageItemBase entry);

    protected void Choose() => _clicked?.Invoke(this);
}

/// <summary>An item, or a pet, that a package gives.</summary>
public sealed class PackageNormalItem : PackageItem
{
    NormalItem? item;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_item"), Choose);
    }

    protected override void ShowEntry(PackageItemBase entry)
    {
        // A reused cell is opened without being left first, so the icon of the former entry is
        // given back here.
        OnLeave();
        item = UIManager.LoadNormalItem();
        item.Alive()?.transform.AttachTo(Child("root_item").transform);
        var isPet = entry.type == PackItemType.PET;
        // A pet's id is a key of PetConfigData and not an item, so there is no item info for it,
        // and its tap chooses without opening a tip.
        var info = isPet ? null : OptionalPackagesPanel.GetItemIDWithJob(entry.id, entry.num);
        item.Alive()?.Open([isPet ? new NormalItem.NormalItemParam { icon = PetConfigData.GetTpl(TemplateUtilTools.IntParse(entry.id))?.sIcon ?? "", btnAction = Choose } : new NormalItem.NormalItemParam { itemInfo = info, num = entry.num, btnAction = Tap }]);
        Write("txt_Name", isPet ? GetString(entry.id!, StringType.PetName) : UtilsItem.GetColorName(info));

        void Tap()
        {
            Instance.Get<ShowTip>()!.ShowItemTip(info, OpenType.RangTip);
            Choose();
        }
    }

    protected override void OnLeave()
    {
        UIManager.RecycleNormalItem(item);
        item = null;
    }
}

/// <summary>Clothes that a package gives, on a figure like the player's.</summary>
public sealed class PackageModel : PackageItem
{
    const int Place = 22;

    UISceneBox box_Model = null!;

    public override void OnInit()
    {
        base.OnInit();
        box_Model = Child<UISceneBox>("box_Model");
        BindButton(Child<Button>("btn_Model"), Choose);
    }

    protected override void ShowEntry(PackageItemBase entry)
    {
        // The name depends on the job: id 5 with job 2 is looked up as "5_2".
        Write("txt_Name", GetString($"{entry.id}_{Role?.job}", StringType.GiftPackageName));
        LoadUIModel(entry.id ?? "");
    }

    void LoadUIModel(string package)
    {
        if (Role is not { } role)
            return;
        var (worth, worn) = (0, new Dictionary<FashionType, int>());
        // Parts look like "item:count", of which the item is used. A part counts if the item is
        // known, suits the job, unlocks a look, and that look fits sex and class.
        foreach (var thing in DropPackageData.GetDropStr(package).Split(','))
            if (UtilsItem.GetItemInfo(thing.Split(':')[0], 0) is { } info && ComposeRules.IsForJob(info, role.job)
                && FashionData.GetSkinByUnlockItem(info.strID) is { } look && CRoleObject.CheckFashionIsSuit(look.SexLimit, look.ClassLimit))
            {
                // One look is worn for each type, so a later one takes the place of an earlier
                // one, while the worth of both is added: 10 and 20 show as 30.
                worn[(FashionType)look.Type] = look.ID;
                worth += look.FashionExp;
            }
        Show("root_Fight", worth > 0);
        Write("txt_Fight", worth.ToString());
        // Gives 0 for a type that the package has no fitting look for.
        int Part(FashionType part) => worn.GetValueOrDefault(part);
        if (AssemblerControl.AssembleRoleForCustom.Of(role.sex, role.job, Part(FashionType.FASHION_TYPE_HAIR), Part(FashionType.FASHION_TYPE_CLOTH),
                Part(FashionType.FASHION_TYPE_WEAPON), Part(FashionType.FASHION_TYPE_WING), falun: 0) is { } figure)
            Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(AssemblerControl.LoadModelEnum.ThirdRole, AssemblerControl.LEVELSTAGE, Place, box_Model, figure, null, isChangeRot: true);
    }

    protected override void OnLeave() => Instance.Get<AssemblerControl>()!.DestoryUIModel(box_Model, AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
}
