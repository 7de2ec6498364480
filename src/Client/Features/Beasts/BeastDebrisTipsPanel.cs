/*
 * Shows the tip for one piece of beast gear and, for a piece from the bag, a second tip with what
 * the chosen beast wears in that slot. OnOpen serves opening and refreshing alike: it clears the
 * last drawing, finds the worn piece, then has ShowPiece write title, properties and buttons for
 * each tip. Item cells and property rows are borrowed and remembered in two lists shared by both
 * tips. Clear gives them back before the next drawing and on leaving.
 */
namespace Vela.Client;

/// <summary>
/// What a piece of a beast's gear is. Beside one of the bag stands what the chosen beast wears in its place. It opens with a
/// <see cref="ShowTip.OpenType"/> and the piece.
/// </summary>
public sealed class BeastDebrisTipsPanel : PanelLogic
{
    /// <summary>
    /// The star count for which recommended extras are looked up, and how many of them are taken at
    /// most.
    /// </summary>
    const int RecommendedStars = 3, Recommended = 3;

    /// <summary>
    /// prefab_Root is both the tip of the opened piece and the template for the copy beside it.
    /// </summary>
    SceneObject root_Base = null!, prefab_BaseProp = null!, prefab_Root = null!;
    /// <summary>A copy of the tip for the worn piece.</summary>
    SceneObject? compareIns;
    /// <summary>The worn piece, which can be strengthened.</summary>
    PackDataViewBeastEquipBoxItem? equipItem;
    ShowTip.OpenType openType;
    readonly List<NormalItem> _cells = [];
    readonly List<SceneObject> _rows = [];

    /// <summary>
    /// Null unless the beast panel is on show. Without it there is no chosen beast, so nothing to
    /// compare with and nobody to equip.
    /// </summary>
    static BeastPanel? Beasts => UIManager.GetPanelScript<BeastPanel>() is { isShowing: true } panel ? panel : null;

    public override void OnInit()
    {
        base.OnInit();
        (root_Base, prefab_BaseProp, prefab_Root) = (Child("root_Base"), Child("prefab_BaseProp"), Child("prefab_Root"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Done before the arguments are checked, so the borrowed cells and rows go back even when
        // the new arguments don't fit.
        Clear();
        if (showParams is not [ShowTip.OpenType type, PackDataViewBaseItem { itemInfo: BeastDebrisItemInfo info } entry, ..])
            return;
        openType = type;
        // Elsewhere only the kind is known, not a piece of it.
        var piece = entry as PackDataViewBeastBoxItem ?? new() { itemInfo = info, basePackage = info.strBasePackage, strPackage = info.strPackage };
        // Only a piece from the bag is compared; for the other types this stays null, and so does
        // the copy.
        var worn = type == ShowTip.OpenType.Package ? Beasts.Alive()?.GetBesatEquipBoxItem(info.slotType) : null;
        // What the upgrade button hands over: the opened piece itself when it is worn, otherwise
        // the one found for comparison, if there is one.
        equipItem = type == ShowTip.OpenType.Equip ? piece as PackDataViewBeastEquipBoxItem : worn;
        if (worn is not null)
        {
            // Copied while prefab_Root is still without rows and cell. After ShowPiece had filled
            // it, the copy would carry those of the other piece as well.
            compareIns = EngineObject.Copy(prefab_Root);
            compareIns.transform.AttachTo(root_Base.transform);
            compareIns.transform.SetAsFirstSibling();
            ShowPiece(compareIns.Get<UICommonBind>()!, worn, compared: null, isWorn: true);
        }
        ShowPiece(prefab_Root.Get<UICommonBind>()!, piece, worn, isWorn: type == ShowTip.OpenType.Equip);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);
    protected override void OnLeave() => Clear();

    void Clear()
    {
        // Cells and rows go back before the copy is destroyed: some of them hang under it and
        // would be destroyed with it.
        foreach (var cell in _cells)
            UIManager.RecycleNormalItem(cell);
        foreach (var row in _rows)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_BeastDebrisBaseProp, row);
        _cells.Clear();
        _rows.Clear();
        if (compareIns.Alive() is { } copy)
            EngineObject.Destroy(copy);
        (compareIns, equipItem) = (null, null);
    }

    void ShowPiece(UICommonBind names, PackDataViewBeastBoxItem piece, PackDataViewBeastBoxItem? compared, bool isWorn)
    {
        ShowTitle(names, piece, compared);
        names.Show("img_Equiped", isWorn);
        ShowProps(names, piece);
        BindButtons(names, piece, isWorn);
    }

    void ShowTitle(UICommonBind names, PackDataViewBeastBoxItem piece, PackDataViewBeastBoxItem? compared)
    {
        var info = piece.itemInfo!;
        names.Write("txt_Name", UtilsItem.GetColorName(info));
        names.Write("txt_Streng", piece.level < 1 ? "" : $"+{piece.level}");
        names.Write("txt_Dec", UtilsItem.GetDesc(info));
        names.Write("Tex_EquipGradeValue", piece.BattleAbility.ToString());
        // The gain over the worn piece. 120 against 100 gives a green +20 and the Up mark, 80
        // against 100 a red -20 and the Down mark. With equal values or nothing to compare, the
        // text is empty and both marks are hidden.
        var more = compared is null ? 0 : piece.BattleAbility - compared.BattleAbility;
        names.Write("Tex_EquipGradeValue2", more == 0 ? "" : more > 0 ? LabelTool.GreenString($"+{more}") : LabelTool.RedString($"{more}"));
        names.Show("Up", more > 0);
        names.Show("Down", more < 0);
        names.Show("root_Grade", openType != ShowTip.OpenType.RangTip);
        BindRawImage(names.Get<UIRawImage>("Img_wind"), $"tipscolorbg{info.iColorLevel}", bSetNativeSize: false);
        if (UIManager.CreateNormalItem(info, piece.level) is not { } cell)
            return;
        cell.transform.AttachTo(names.Get<SceneObject>("rt_ItemPoint")!.transform);
        _cells.Add(cell);
    }

    void ShowProps(UICommonBind names, PackDataViewBeastBoxItem piece)
    {
        // Both parts are numbers and are added: package 100 at level 3 means row 103. Without such
        // a row there is no strengthening to show.
        var strengthened = BeastPacks.Row(piece.strPackage + piece.level)?.GetPropsListWithoutZero() ?? [];
        // The rows follow the base package. Strengthening stands as a second amount beside the
        // same property and stays empty where it gives nothing.
        foreach (var (name, value) in BeastPacks.Row(piece.basePackage)?.GetPropsListWithoutZero() ?? [])
            AddRow(names, "root_BaseProp", LabelTool.WhiteString(Local(name)), LabelTool.WhiteString(Amount(name, value)),
                strengthened.TryGetValue(name, out var more) ? LabelTool.GreenString(Amount(name, more)) : "");
        var isPreview = openType == ShowTip.OpenType.RangTip;
        // A preview shows what MostLikely picks for the kind, the other types what the piece
        // itself has. Without extras the whole block is hidden.
        var extras = (isPreview ? MostLikely(piece.itemInfo!) : BeastPacks.Extras(piece.modifyAddPackage)).GetPropsListWithoutZero();
        names.Show("root_ModProps", extras.Count > 0);
        names.Show("root_RandTip", isPreview && extras.Count > 0);
        foreach (var (name, value) in extras)
        {
            var text = Local(name);
            AddRow(names, "root_ModifyAddProp", UtilsItem.GetBeastDebrisPropColorName(name, isPreview ? $"[{Local("Recom")}]{text}" : text),
                UtilsItem.GetBeastDebrisPropColorName(name, Amount(name, value)), "");
        }
    }

    static string Amount(string name, int value) => $"+{UtilsProp.GetPorpValueStr(name, value)}";

    /// <summary>What a good piece of this kind often has.</summary>
    static BasePropTpl MostLikely(ItemInfo info) =>
        BeastPacks.Extras(BeastPacks.Numbers(int.TryParse(info.strID, out var id) ? BeastDebrisRandomPropData.GetTplByIDandStar(id, RecommendedStars)?.RandomWeight2 ?? "" : "").Take(Recommended));

    /// <summary>
    /// A pooled row may come from another use, so it is attached again, moved to the end to keep
    /// the order of the calls, switched on, and has all three texts written, even an empty one.
    /// </summary>
    void AddRow(UICommonBind names, string list, string name, string value, string more)
    {
        if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_BeastDebrisBaseProp, prefab_BaseProp) is not { } row)
            return;
        _rows.Add(row);
        row.transform.AttachTo(names.Get<SceneObject>(list)!.transform);
        row.transform.SetAsLastSibling();
        row.SetActive(true);
        var cells = row.Get<UICommonBind>()!;
        cells.Write("Tex_PropertyBase", name);
        cells.Write("Tex_PropertyBaseValue", value);
        cells.Write("Tex_PropertyBaseValue2", more);
    }

    void BindButtons(UICommonBind names, PackDataViewBeastBoxItem piece, bool isWorn)
    {
        // For the other open types all three buttons are hidden.
        var isOwn = openType is ShowTip.OpenType.Package or ShowTip.OpenType.Equip;
        Bind("Btn_Equip", isOwn && !isWorn, () =>
        {
            // The beast is looked up at the click, since the choice may have changed after the tip
            // opened; 0 means that none is chosen.
            if (Beasts.Alive()?.GetSelectBeastId() is { } beast and not 0)
                MessageHandler.OnLogicRequestBeastEquip(beast, piece.uniqueId);
        });
        var wearer = Beasts.Alive() is { } panel && panel.GetSelectBeastId() != 0 ? panel : null; // where pieces are strengthened nobody is chosen
        // The tip hides right after this call, even while the question about a fighting beast is
        // still open. The request needs only the piece's id by then.
        Bind("Btn_UnEquip", isOwn && isWorn && wearer != null, () => wearer.Alive()?.AskIfFighting(() => MessageHandler.OnLogicRequestBeastUnEquip(piece.uniqueId)));
        Bind("Btn_Upgrade", isOwn && isWorn, () => UIManager.CreatePanel<BeastPanel>(true, [BeastPage.Upgrade, equipItem]));

        // Bound again at each drawing, so that the action belongs to the piece now shown. The tip
        // closes after it.
        void Bind(string name, bool isShown, Action action)
        {
            var button = names.Get<Button>(name)!;
            button.sceneObject.SetActive(isShown);
            BindButton(button, () =>
            {
                action();
                HideSelf();
            });
        }
    }
}
