/*
 * Lists runes of the bag for the other parts of the panel, and fills the preview of all runes. A
 * caller passes its selection to ShowBagInfo, Refreshtem draws each row, and a tap ends in
 * SelectBagCallBack. What happens there depends on patternTab: Mount asks the server to put the
 * rune on, Compose hands it to ShowCommonDetail. Icons and rows come from pools, so whatever is
 * taken has to be given back before a redraw or on closing.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class BattlePatternPanel // runes of the bag to choose from, and which runes there are
{
    const int ExcludedByAnother = 180001, AlreadyChosen = 180002;

    UICommonBind _bag = null!, _preview = null!;
    /// <summary>
    /// The list as last shown, kept so that SelectBagCallBack can show it again without runes that
    /// have gone.
    /// </summary>
    List<PackDataViewPatternItem> bagPackList = [];
    readonly List<NormalItem> previewNorList = [];
    readonly List<SceneObject> previewItemList = [];

    void InitBagPart()
    {
        _bag = Child<UICommonBind>("RuneBag");
        BindButton(_bag.Get<Button>("BtnBagClose"), HideBag);
        BindButton(_bag.Get<Button>("GotoGet"), GoToTower);
        BindButton(_bag.Get<Button>("GotoCompose"), () =>
        {
            HideBag();
            SwitchTab((int)BattlePatternTab.Compose);
        });
    }

    void HideBag() => _bag.sceneObject.SetActive(false);

    /// <summary>What can be worn, the best first; at the end what another worn rune of its kind stands in the way of.</summary>
    /// <param name="ignoreType">The kind that is to be replaced; 0 for none.</param>
    List<PackDataViewPatternItem> GetPackItem(int ignoreType)
    {
        // The rune to be replaced doesn't stand in the way: with kinds 3 and 5 worn and ignoreType
        // 5, only kind 3 goes to the end.
        var worn = Worn.mPackItems.Values.Select(static rune => rune.Info?.subType ?? 0).Where(kind => ignoreType == 0 || kind != ignoreType).ToHashSet();
        // False sorts before true, so runes whose kind is free come first. Within both halves the
        // order is colour from high to low, then kind, then level from high to low.
        return
        [
            .. packView.mPackItems.Values.Where(static rune => !rune.IsElite)
                .OrderBy(rune => worn.Contains(KindOf(rune)))
                .ThenByDescending(static rune => rune.itemInfo!.iColorLevel).ThenBy(KindOf).ThenByDescending(static rune => rune.level),
        ];

        static int KindOf(PackDataViewPatternItem rune) => rune.Info?.subType ?? 0;
    }

    void ShowBagInfo(List<PackDataViewPatternItem> list)
    {
        _bag.Show("TxtRuneBagNum", patternTab == BattlePatternTab.Mount);
        _bag.Show("GotoCompose", patternTab != BattlePatternTab.Compose); // there it would only forget what was put in
        // Counts the whole bag, elite runes included, not just the list shown below.
        _bag.Write("TxtRuneBagNum", $"{packView.mPackItems.Count}/{packView.Capacity}");
        bagPackList = list;
        _bag.sceneObject.SetActive(true);
        _bag.Show("Img_NoRune", list.Count == 0);
        _bag.Get<LoopList>("UILoopVerticalScroll")!.Show(list, Refreshtem, of: list);
    }

    void Refreshtem(UICommonBind names, PackDataViewPatternItem rune)
    {
        var (point, props) = (names.Get<SceneObject>("Point")!, names.Get<SceneObject>("PropRoot")!);
        // The row may still hold the icon and lines of another rune; without this they would pile
        // up.
        GiveBackIcons(point);
        GiveBackRows(PoolKey.Prefab_PatternBagPropItem, props);
        ShowIcon(null, point, rune.itemInfo);
        names.Write("TxtRuneName", GetNameWithLv(rune));
        foreach (var (name, value) in UtilsItem.GetPatternProperty(rune.Info, rune.level))
            if (PopPrefab(PoolKey.Prefab_PatternBagPropItem, _bag.Get<SceneObject>("TxtRuneNum")!) is { } line)
            {
                line.transform.AttachTo(props.transform);
                // A pooled line may come with an old place among its siblings; this keeps the
                // properties in their order.
                line.transform.SetAsLastSibling();
                line.SetActive(true);
                line.Get<Text>()!.text = $"{Local(name)} +{UtilsProp.GetPorpValueStr(name, value)}";
            }
        // The usual tap is bound and both marks are hidden first, so that LimitBagCallBack can
        // then override them for this rune.
        BindButton(names.Get<Button>("Button"), () => SelectBagCallBack(rune));
        names.Show("Limit1", false);
        names.Show("Limit2", false);
        LimitBagCallBack(rune, names);
    }

    /// <summary>Marks what can't be taken; a tap then says why.</summary>
    void LimitBagCallBack(PackDataViewPatternItem rune, UICommonBind names)
    {
        // In Mount the rune at the selected place is left out of the check, since the new one
        // takes its place. In Compose a rune already in either slot is refused, so one rune can't
        // fill both.
        var (mark, reason) = patternTab switch
        {
            BattlePatternTab.Mount when Worn.Excludes(rune, exceptAt: selectPatternIdx) => ("Limit1", ExcludedByAnother),
            BattlePatternTab.Compose when rune.uniqueId == firstPackItem?.uniqueId || rune.uniqueId == secondPackItem?.uniqueId => ("Limit2", AlreadyChosen),
            _ => ("", 0),
        };
        if (reason == 0)
            return;
        names.Show(mark, true);
        BindButton(names.Get<Button>("Button"), () => SystemText.ShowNoneSystemText(reason, null));
    }

    void SelectBagCallBack(PackDataViewPatternItem rune)
    {
        if (patternTab == BattlePatternTab.Decompose)
            return;
        // The bag may have changed since the list was drawn. The unique ID finds the rune again,
        // and the entry found has the index that is valid now.
        if (packView.Find(rune.uniqueId) is not { } there)
        {
            SystemText.ShowNoneSystemText(RuneIsGone, null);
            // Keeps the order and the caller's selection, and drops only what is no longer in the
            // bag.
            ShowBagInfo([.. bagPackList.Select(shown => packView.Find(shown.uniqueId)).OfType<PackDataViewPatternItem>()]);
            return;
        }
        // The place is also noted in _filled as the request goes out.
        if (patternTab == BattlePatternTab.Mount)
            MessageHandler.OnLogicDressPattern(there.index, _filled = selectPatternIdx);
        else
            ShowCommonDetail(there);
        HideBag();
    }

    // Which runes there are

    void InitPreviewPart()
    {
        _preview = mountPart.Get<UICommonBind>("RunePreview")!;
        BindButton(_preview.Get<Button>("BtnPreviewClose"), () => _preview.sceneObject.SetActive(false));
    }

    void OpenPreviewPart()
    {
        // Everything is filled while hidden; the preview only has to be switched on later.
        _preview.sceneObject.SetActive(false);
        foreach (var row in TemplateManager.GetTemplateData<RuneUnLockData>()?.GetAll() ?? [])
        {
            if (row.UnlockType.Length == 0 || AddRow(PoolKey.Prefab_PatternPreviewItem, _preview.Get<SceneObject>("BaseItem")!, _preview.Get<UIScroll>("UIScroll")!.content!.sceneObject) is not { } block)
                continue;
            previewItemList.Add(block.sceneObject);
            block.Write("UnlockLevel", Plain(row.Title));
            // Each number in UnlockType can stand for several runes, and all of them go into the
            // same block.
            foreach (var rune in TemplateUtilTools.FormatIntDot(row.UnlockType).SelectMany(RuneData.GetTpl))
            {
                // The level is set on a copy, so the table's own entry stays as it was.
                var info = rune.Clone();
                info.runeLv = 1;
                if (UIManager.CreateNormalItem(info, 0, name: GetNameWithLv(info, 1), tip: true) is not { } icon)
                    continue;
                icon.transform.AttachTo(block.Get<SceneObject>("Content")!.transform);
                icon.transform.SetAsLastSibling();
                previewNorList.Add(icon);
            }
        }
    }

    void ClosePreviewPart()
    {
        // The icons hang inside the blocks, so they go back first; otherwise a block would take
        // them into its pool.
        foreach (var icon in previewNorList)
            UIManager.RecycleNormalItem(icon);
        previewNorList.Clear();
        foreach (var block in previewItemList)
            PushPrefab(PoolKey.Prefab_PatternPreviewItem, block);
        previewItemList.Clear();
    }
}
