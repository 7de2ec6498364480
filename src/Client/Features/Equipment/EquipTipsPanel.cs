/*
 * Fills the tip for one piece of equipment from an argument list whose first element says how it
 * was opened. OnOpen chooses the layout, and the helpers fill a block passed to them: comRoot for
 * the piece, or selfRoot, a copy made on demand for what is worn. ShowCommonPart hides a block's
 * optional parts, so extra properties, buttons and marks have to be added after it. Cells and rows
 * of both blocks are noted in two shared lists, from which OnClear gives them back before a refill
 * and on leaving.
 */
namespace Vela.Client;

/// <summary>
/// What a piece of equipment is. Beside one that could be worn stands the one that the role wears there, and how they differ.
/// </summary>
public partial class EquipTipsPanel : PanelLogic
{
    /// <summary>
    /// Names the list of extra properties in a block. ShowProps also compares against it to decide
    /// whether values are coloured like their names.
    /// </summary>
    const string ExtraProps = "AddPropSR";

    Transform rootObj = null!;
    /// <summary>The piece, and a copy of its block for the worn one.</summary>
    UICommonBind comRoot = null!;
    /// <inheritdoc cref="comRoot"/>
    UICommonBind? selfRoot;
    SceneObject basePropItem = null!, baseTipItem = null!;
    /// <summary>
    /// Cells and rows are kept apart because they go back by different ways, RecycleNormalItem and
    /// Despawn. Whatever is attached to a block without being noted here or under ButtonRoot is
    /// missed by OnClear.
    /// </summary>
    readonly List<NormalItem> norItemList = [];
    readonly List<SceneObject> propObjList = [];

    public override void OnInit()
    {
        base.OnInit();
        (rootObj, comRoot) = (Child("Root").transform, Child<UICommonBind>("ComRoot"));
        (basePropItem, baseTipItem) = (Child("BaseProp"), Child("Btn_Apparel"));
        baseJewelItem = Child("JewelBaseItem");
        BindButton(Child<Button>("Button"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        IsAccepted = false;
        // A refresh comes through here as well, with the panel still filled. This also drops
        // selfRoot, so the worn block exists afterwards only if the chosen case builds it.
        OnClear();
        // Cases are tried from the top, and the last two take any OpenType, so they must stay
        // below the specific ones. Donate without an int score, for example, misses its own case
        // and ends in the last one.
        switch (showParams)
        {
            case [ShowTip.OpenType.Package, PackDataViewBaseItem { itemInfo: EquipItemInfo info } entry, ..]:
                ShowBesideWorn(info, entry.bTrade, isOwn: true, UtilsItem.GetDressEquipPosition(info.strEquipType));
                break;
            // The position alone is taken from the argument; what is shown is the piece found
            // there now. If nothing is worn there, the guard fails and the last case shows the
            // piece that was passed in.
            case [ShowTip.OpenType.Equip, PackDataViewBaseItem { itemInfo: EquipItemInfo { equipPos: var position } }, ..]
                when UtilsItem.GetEquipInfoByIdx(position) is { itemInfo: EquipItemInfo info } worn:
                (worn.gemList, worn.strenLv) = (UtilsItem.GetEquipJewel(position) ?? [], UtilsItem.GetEquipStrenCurLv(position));
                // Gems, strengthening and refining belong to the position, so they are copied into
                // the entry before ShowInFull gets it.
                ReadRefined(worn);
                ShowInFull(info, worn);
                comRoot.Show("equiped", true);
                ShowButtonRoot(comRoot, info, bFirst: true, lockPos: -1);
                break;
            case [ShowTip.OpenType.Third, PackDataViewEquipmentItem { itemInfo: EquipItemInfo info } entry, ..]:
                ShowInFull(info, entry);
                ShowMindPart(comRoot, entry);
                break;
            case [ShowTip.OpenType.Donate, PackDataViewBaseItem { itemInfo: EquipItemInfo info } entry, int score, ..]:
                ShowOffer(info, "DonateBtn", "627", score, () => MessageHandler.OnLogicGuildDonateEquip(entry.uniqueId));
                break;
            case [ShowTip.OpenType.Exhange, PackDataViewBaseItem { itemInfo: EquipItemInfo info }, int cost, ..]:
                ShowOffer(info, "ExchangeBtn", "628", cost, () => MessageHandler.OnLogicGuildExhangeEquip(info.uniqueId, 1));
                break;
            // A bare piece has no bag entry and so no bTrade to read, which is why trade is given
            // as true. With isOwn false, it lists the properties that are possible instead of its
            // own.
            case [ShowTip.OpenType, EquipItemInfo info, ..]:
                ShowBesideWorn(info, trade: true, isOwn: false, UtilsItem.GetDressEquipPosition(info.strEquipType));
                break;
            // The worn piece stands beside this one, but both parts get null for comparison, so no
            // differences appear.
            case [ShowTip.OpenType, PackDataViewBaseItem { itemInfo: EquipItemInfo info } entry, ..]:
                ShowWorn(UtilsItem.GetDressEquipPosition(info.strEquipType));
                ShowCommonPart(comRoot, info, entry.bTrade, worn: null);
                ShowModifyPart(comRoot, info, worn: null);
                break;
        }
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    /// <param name="isOwn">It lies in the bag: it has its own extra properties, and can be put on.</param>
    /// <param name="slot">The position whose piece it is compared with.</param>
    void ShowBesideWorn(EquipItemInfo info, bool trade, bool isOwn, int slot)
    {
        var worn = ShowWorn(slot);
        if (worn is not null)
        {
            if (isOwn)
                ShowButtonRoot(selfRoot!, worn, bFirst: true, slot);
            // The callback keeps the piece and its flags and runs this method again with the other
            // position, so both the worn block and the differences change.
            ShowSwitchPart(selfRoot!, slot, other =>
            {
                OnClear(keepWorn: true);
                ShowBesideWorn(info, trade, isOwn, other);
            });
        }
        // Null means that no differences are shown, as for a piece of another job. A Compared
        // holding null is something else: the job fits but nothing is worn, so the comparison is
        // still made, against nothing.
        var compared = UtilsItem.IsMatchEquipJob(info) ? new Compared(worn) : null;
        ShowCommonPart(comRoot, info, trade, compared);
        if (isOwn)
        {
            ShowModifyPart(comRoot, info, compared);
            ShowButtonRoot(comRoot, info, bFirst: false, slot);
        }
        else
            ShowRangModify(comRoot, info);
    }

    /// <summary>Shows what is worn at a position in a block of its own; none when that is nothing.</summary>
    EquipItemInfo? ShowWorn(int slot)
    {
        if (UtilsItem.GetEquipInfoByIdx(slot) is not { itemInfo: EquipItemInfo info } worn)
            return null;
        if (selfRoot == null)
        {
            // Callers come here after OnClear and before filling comRoot. Copied later, the block
            // would take along cells and rows that the lists don't know.
            selfRoot = EngineObject.Copy(comRoot.sceneObject).Get<UICommonBind>()!;
            selfRoot.sceneObject.name = "SelfRoot";
            selfRoot.transform.AttachTo(rootObj);
            selfRoot.transform.SetAsFirstSibling();
            ClearButtons(selfRoot); // those of a piece that showed before go only with this frame
        }
        ShowCommonPart(selfRoot, info, worn.bTrade, worn: null);
        ShowModifyPart(selfRoot, info, worn: null);
        // ShowCommonPart has just hidden this mark, so it can't be set earlier.
        selfRoot.Show("equiped", true);
        return info;
    }

    /// <summary>What a piece is compared with: what is worn at its position, or nothing at all.</summary>
    sealed record Compared(EquipItemInfo? Worn);

    /// <returns>The rows of its own properties.</returns>
    Dictionary<string, UICommonBind?> ShowCommonPart(UICommonBind block, EquipItemInfo info, bool trade, Compared? worn)
    {
        // A block is filled repeatedly, so parts left from the previous piece are hidden first.
        // Later steps show again only what applies.
        foreach (var part in (ReadOnlySpan<string>)["equiped", "ButtonRoot", "Compare", ExtraProps, "Tip", "StrenLV", "RefinePropSR", "Tex_BaptizeTitle", "JewelPropSR", "MindSR", "DonateBtn", "ExchangeBtn", "GuildCost"])
            block.Show(part, false);
        AddCell(block, "ItemPoint", info, trade);
        block.Write("Tex_EquipName", UtilsItem.GetColorName(info));
        block.Write("Tex_EquipDesc", GetString(UtilsItem.WithColor(info.strID, 0), StringType.ItemDec));
        block.Write("Tex_ApparelLevelValue", ItemTipsPanel.LevelText(info.iLimitLevel));
        block.Write("Position", UtilsItem.GetEquipPositionName(info));
        var job = info.iClasslimit == ItemInfo.AnyClass ? Local("AnyJob") : UtilsProp.GetJobName(info.iClasslimit, info.RebirthLevel);
        // Without a role the comparison with null is false, so the demand is written in red.
        var fits = UtilsItem.IsMatchEquipJob(info) && Role?.RebirthLevel >= info.RebirthLevel;
        block.Write("Tex_OccupationDemandValue", fits ? LabelTool.GreenString(job) : LabelTool.RedString(job));
        block.Show("PartImg", info.strEquipType2.Length > 0);
        BindIcon(block.Get<UIImage>("PartImg"), info.strEquipType2);
        block.Show("Grade", UtilsItem.GetEquipModifyProperty(info).Count > 0);
        BindRawImage(block.Get<UIRawImage>("RawImage"), $"tipscolorbg{info.iColorLevel}", bSetNativeSize: false);
        var score = UtilsProp.GetEquipBattleAbility(info);
        block.Write("Tex_EquipGradeValue", score.ToString());
        // A score of 1200 against a worn 1000 gives 200 in green. Without a comparison the
        // difference is 0, which hides the label and both arrows.
        ShowDifference(block, "Tex_EquipGradeValue2", worn is null ? 0 : score - UtilsProp.GetEquipBattleAbility(worn.Worn), static d => d.ToString());
        return ShowProps(block, "BasePropSR", UtilsItem.GetEquipBaseProperty(info), worn is null ? null : UtilsItem.GetEquipBaseProperty(worn.Worn));
    }

    void ShowModifyPart(UICommonBind block, EquipItemInfo info, Compared? worn) => ShowProps(block, ExtraProps,
        UtilsItem.GetEquipModifyProperty(info).OrderBy(static prop => UtilsItem.GetPropIndex(prop.Key)), worn is null ? null : UtilsItem.GetEquipModifyProperty(worn.Worn));

    /// <summary>Which extra properties such a piece can have.</summary>
    void ShowRangModify(UICommonBind block, EquipItemInfo info)
    {
        // Leaving early on an empty result keeps the list and the tip hidden, as ShowCommonPart
        // left them.
        var possible = UtilsItem.GetEquipModifyRang(info).OrderBy(static prop => UtilsItem.GetPropIndex(prop.Key)).ToArray();
        if (possible.Length == 0)
            return;
        var sure = Local(info.star < GameConfigManager.GetIntVal("EquipRecomStar") ? "Recom" : "Must");
        block.Show(ExtraProps, true);
        // Name and value are both in the first text here, so the value column stays empty.
        foreach (var (name, value) in possible)
            AddRow(block, ExtraProps, UtilsItem.GetPropColorName(name, $"[{sure}] {Local(name)} {UtilsProp.GetPorpValueStr(name, value)}"), "", name, difference: 0);
        block.Show("Tip", true);
        // Colour level and star are joined to the key: 4 and 2 give EquipAddDesc42.
        block.Write("Tip", GetString($"EquipAddDesc{info.iColorLevel}{info.star}", StringType.Null));
    }

    /// <summary>
    /// A property that the worn piece lacks counts as 0 there: 50 against none shows 50 up, 50
    /// against 80 shows 30 down. One that only the worn piece has gets no row.
    /// </summary>
    Dictionary<string, UICommonBind?> ShowProps(UICommonBind block, string list, IEnumerable<KeyValuePair<string, int>> props, Dictionary<string, int>? worn)
    {
        var rows = new Dictionary<string, UICommonBind?>();
        foreach (var (name, value) in props)
        {
            var text = UtilsProp.GetPorpValueStr(name, value);
            rows[name] = AddRow(block, list, UtilsItem.GetPropColorName(name, Local(name)), list == ExtraProps ? UtilsItem.GetPropColorName(name, text) : text, name,
                worn is null ? 0 : value - worn.GetValueOrDefault(name));
        }
        block.Show(list, rows.Count > 0);
        return rows;
    }

    UICommonBind? NewRow(UICommonBind block, string list, string pool, SceneObject template) => NewObject(block, list, pool, template)?.Get<UICommonBind>();

    SceneObject? NewObject(UICommonBind block, string list, string pool, SceneObject template)
    {
        if (PoolManagerUtils.PopPrefab(pool, template) is not { } row)
            return null;
        // Noted before anything else is done with it, so the row goes back even if NewRow finds no
        // UICommonBind on it.
        propObjList.Add(row);
        row.transform.AttachTo(block.Get<SceneObject>(list)!.transform);
        // Puts each row at the end, so rows appear in the order in which they are added.
        row.transform.SetAsLastSibling();
        row.SetActive(true);
        return row;
    }

    UICommonBind? AddRow(UICommonBind block, string list, string text, string value, string name, int difference)
    {
        if (NewRow(block, list, PoolManagerUtils.PoolKey.Prefab_BaseProp, basePropItem) is not { } names)
            return null;
        names.Write("Tex_PropertyBase", text);
        names.Write("Tex_PropertyBaseValue", value);
        ShowDifference(names, "Tex_PropertyBaseValue2", difference, d => UtilsProp.GetPorpValueStr(name, d));
        return names;
    }

    /// <summary>Green with an arrow up for more, red with one down for less.</summary>
    static void ShowDifference(UICommonBind names, string label, int difference, Func<int, string> write)
    {
        var text = names.Get<Text>(label)!;
        text.sceneObject.SetActive(difference != 0);
        // The sign is dropped, since colour and arrow tell the direction: -30 becomes 30 in red.
        // Zero takes the red branch too, but its label is already hidden.
        text.text = difference > 0 ? LabelTool.GreenString(write(difference)) : LabelTool.RedString(write(-difference));
        names.Show("Up", difference > 0);
        names.Show("Down", difference < 0);
    }

    /// <summary>Where two such pieces are worn, as with rings, the other one can take part instead.</summary>
    void ShowSwitchPart(UICommonBind block, int slot, Action<int> compareWith)
    {
        var other = UtilsItem.GetOtherEquipPosition(slot);
        if (UtilsItem.GetEquipInfoByIdx(other)?.itemInfo is not { } info)
            return;
        block.Show("Compare", true);
        AddCell(block, "ComparePoint", info, trade: true);
        BindButton(block.Get<Button>("CompareBtn"), () => compareWith(other));
    }

    void ShowButtonRoot(UICommonBind block, EquipItemInfo info, bool bFirst, int lockPos)
    {
        // ButtonRoot then stays hidden, as ShowCommonPart left it.
        if (!info.isShowButtonList)
            return;
        var root = block.Get<SceneObject>("ButtonRoot")!;
        Instance.Get<ShowTip>()!.SetItemBtns(info, baseTipItem, root.transform, bFirst, lockPos);
        root.SetActive(root.transform.childCount > 0);
    }

    void AddCell(UICommonBind block, string place, ItemInfo info, bool trade)
    {
        if (UIManager.CreateNormalItem(info, 0, bTrade: trade) is not { } cell)
            return;
        cell.transform.AttachTo(block.Get<SceneObject>(place)!.transform);
        norItemList.Add(cell);
    }

    /// <param name="keepWorn">Its block is filled anew at once.</param>
    void OnClear(bool keepWorn = false)
    {
        foreach (var cell in norItemList)
            UIManager.RecycleNormalItem(cell);
        foreach (var row in propObjList)
            AssetManager.Despawn(row);
        // OnClear runs on leaving and again on the next opening; emptied lists keep it from giving
        // the same objects back twice.
        norItemList.Clear();
        propObjList.Clear();
        ClearButtons(comRoot);
        if (selfRoot == null)
            return;
        ClearButtons(selfRoot);
        // The cells and rows of the worn block are gone by now in either case, as the lists are
        // shared. Only the block itself stays, for ShowWorn to fill again.
        if (keepWorn)
            return;
        EngineObject.Destroy(selfRoot.sceneObject);
        selfRoot = null;
    }

    static void ClearButtons(UICommonBind block)
    {
        var buttons = block.Get<SceneObject>("ButtonRoot")!.transform;
        // Counts backwards so that the remaining indexes hold even if a child leaves at once.
        for (var i = buttons.childCount - 1; i >= 0; i--)
            EngineObject.Destroy(buttons.GetChild(i).sceneObject);
    }

    protected override void OnLeave() => OnClear();
}
