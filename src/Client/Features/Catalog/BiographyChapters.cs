/*
 * Lists the chapters of the catalog and, in place of that list, the entries of the one that is
 * open. OnOpen must receive the owning BiographyPanel as its first argument; from then on Draw
 * runs when level, records, cards or red points change. Opening a chapter fills the property
 * filter and chooses the first tab, and ShowView then rebuilds totals and rows from curSelectTpl,
 * curChapterTab and the filter. Buttons in the rows go through Ask, which checks the cards and
 * sends the request. Lines and card icons are borrowed from pools and have to be given back before
 * a refill and on leaving.
 */
using Vela.RedPoint;

namespace Vela.Client;

/// <summary>The chapters of the catalog, and the chosen one with its entries: those to activate, and those whose stars can be drawn again.</summary>
public sealed class BiographyChapters : SubPanelLogic
{
    /// <summary>
    /// Values of curChapterTab. ToActivate is also used as an index into _views, so the order of
    /// the View calls in OnInit must agree with these numbers.
    /// </summary>
    const int ToActivate = 0, Activated = 1;
    const int EntryActive = 100021, StarsDrawn = 100022, StarsDrawnAgain = 100023, CardsMissingAgain = 100025, CardsMissingForStars = 100026, CardsMissing = 100027;
    const string PropertyPool = "Prefab_BiographyProp", TotalPool = "Prefab_BiographyTotalProp";

    BiographyPanel _panel = null!;
    LoopList _chapters = null!;
    UIDropdown _filter = null!;
    List<Action> _views = [];
    CatalogTotalRPNode? totalRp;

    /// <summary>The chapter that is open; none while all are listed.</summary>
    CatalogActiveTpl? curSelectTpl;
    int curChapterTab;
    /// <summary>
    /// Sum per property name over the open chapter. The order of its keys ties the dropdown options
    /// to the properties.
    /// </summary>
    Dictionary<string, int> filterPropDic = [];
    List<Catalog> curSelecTpls = [];
    readonly List<SceneObject> _totals = [];

    static CatalogActiveTpl[] AllChapters => TemplateManager.GetTemplateData<CatalogActiveData>()?.GetAll() ?? [];
    static CatalogAttributePackData Packs => TemplateManager.GetTemplateData<CatalogAttributePackData>()!;
    /// <summary>
    /// Null means that the role has no record of the entry, which is how an entry counts as not yet
    /// activated.
    /// </summary>
    static CatalogActiveRecordItem? Active(Catalog entry) => Role?.CatalogActiveRecordData.GetItem(entry.id);

    public override void OnInit()
    {
        (_chapters, _filter) = (Child<LoopList>("UIScroll_volume"), Child<UIDropdown>("UIDropdown"));
        BindButton(Child<Button>("Btn_close"), CloseChapter);
        BindButton(Child<Button>("ToShop"), () => _panel.SwitchTab((int)BiographyPanel.BiographyTab.Shop, ""));
        BindButton(Child<Button>("Help"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Graphy"]));
        _filter.onValueChanged.Add(_ => ShowView());
        _views = BindTab([View("ActiveTab", "ActiveObj", ToActivate), View("UpgradeTab", "UpgradeObj", Activated)]);
        // Stays null if the control or the node is missing, or the node has another type; the red
        // points are then hidden.
        totalRp = Instance.Get<RedPointControl>()?.GetRPNode("CatalogPanel_0_RedPoint") as CatalogTotalRPNode;

        ToggleTab View(string button, string mark, int view) => new()
        {
            btnTab = Child<Button>(button), m_ActiveObj = Child(mark),
            m_ToggleAction = () =>
            {
                curChapterTab = view;
                ShowView();
            },
        };
    }

    public override void OnOpen(Args? args)
    {
        _panel = (BiographyPanel)args![0]!;
        CloseChapter();
        if (Role is { } role)
            Follow(Draw, role.ChangesOf("Level"), role.CatalogActiveRecordData, Instance.Get<CatalogDataView>()!.packDataDelegate, totalRp?.userDelegate);
        ShowChapters();
    }

    void ShowChapters() => _chapters.Show(AllChapters, FillChapter);

    /// <summary>
    /// Gives back the lines of the totals; each EntryRow returns its own loans in its own OnLeave.
    /// </summary>
    protected override void OnLeave()
    {
        GiveBack(_totals);
        curSelectTpl = null;
    }

    /// <summary>
    /// Gives null when the pool yields nothing, and callers then leave out that line.
    /// </summary>
    SceneObject? Spawn(string pool, string template)
    {
        var made = AssetManager.Spawn(pool, Child(template));
        made?.SetActive(true);
        return made;
    }

    static void GiveBack(List<SceneObject> lines)
    {
        foreach (var line in lines)
            AssetManager.Despawn(line);
        // Clearing the list keeps a later call from despawning the same objects twice.
        lines.Clear();
    }

    /// <summary>Levels, cards, entries or badges have changed.</summary>
    void Draw()
    {
        // The list of chapters is refreshed even while a chapter covers it, so progress and red
        // points are current when the player goes back.
        ShowChapters();
        if (curSelectTpl is not null)
            ShowView();
    }

    // Chapters

    static string NumberOf(CatalogActiveTpl chapter, StringType numbers) => GetString("Title", StringType.Chapter, [GetString(chapter.ID, numbers)]);

    void FillChapter(UICommonBind names, CatalogActiveTpl chapter)
    {
        // Without a role the comparison with null is false, so the chapter is shown as locked.
        var isOpen = Role?.mLevel >= chapter.LimitLv;
        var picture = names.Get<RawImage>("RawImage")!;
        BindRawImage(picture, chapter.image, shown => shown.color = isOpen ? Color.White : ColorDefine.Locked, bSetNativeSize: false);
        names.Write("ChatperRank", NumberOf(chapter, StringType.Steps));
        names.Write("ChatperName", GetString(chapter.ID, StringType.Chapter));
        names.Write("Txt_course", $"{BiographyPanel.GetChapterProgress(chapter)}/{chapter.ChapterItems.Count}");
        names.Show("LockPart", !isOpen);
        names.Write("Limit", Local("FuncOpenLv", chapter.LimitLv));
        names.Show("RedPoint", totalRp?.chapterPointDic.GetValueOrDefault(chapter.ID) == true);
        var button = names.Get<Button>("Button")!;
        // A row can be filled again for another chapter. Without the clearing, a locked chapter
        // would keep the click that opened the earlier one.
        button.onClick.Clear();
        if (isOpen)
            BindButton(button, () => OpenChapter(chapter));
    }

    void CloseChapter()
    {
        curSelectTpl = null;
        Show("UI_second", false);
        _chapters.sceneObject.SetActive(true);
    }

    void OpenChapter(CatalogActiveTpl chapter)
    {
        // Has to be set before the entries are drawn, because ShowView returns at once while no
        // chapter is open.
        curSelectTpl = chapter;
        Show("UI_second", true);
        _chapters.sceneObject.SetActive(false);
        ShowChildChapterInfo(chapter);
    }

    void ShowChildChapterInfo(CatalogActiveTpl chapter)
    {
        var (number, name) = (NumberOf(chapter, StringType.ChapterSteps), GetString(chapter.ID, StringType.Chapter));
        Write("Title", number);
        Write("Txt_title", $"{number} {name}");
        Write("Name", name);
        BindRawImage(Child<RawImage>("RawImage"), chapter.image, bSetNativeSize: false);
        filterPropDic = TotalsOf(chapter);
        _filter.ClearOptions();
        // Option 0 means no filter, so option n belongs to key n - 1: value 2 makes Wanted read
        // the key at index 1. The options are built here alone, while ShowView replaces
        // filterPropDic, so the keys must keep their order while the chapter is open.
        _filter.AddOptions([Local("PropFilter"), .. filterPropDic.Keys.Select(static name => Local(name))]);
        _filter.value = 0;
        // Every chapter opens on the entries still to be activated; the action of that tab sets
        // curChapterTab and draws them.
        _views[ToActivate]();
    }

    static Dictionary<string, int> TotalsOf(CatalogActiveTpl chapter) =>
        CatalogRules.Totals(chapter.ChapterItems, Packs, static entry => Active(entry) is { } row ? (row.rate1, row.rate2) : null);

    // The entries of one

    /// <summary>The property that is looked for; none for all.</summary>
    string? Wanted => _filter.value > 0 ? filterPropDic.Keys.ElementAtOrDefault(_filter.value - 1) : null;

    void ShowView()
    {
        if (curSelectTpl is not { } chapter)
            return;
        // Worked out again on each draw, because an activation or a new draw of stars changes the
        // rates that the totals depend on.
        filterPropDic = TotalsOf(chapter);
        ShowTotals();
        // Keeps entries whose state fits the tab: with a record the test is true == true on
        // Activated and true == false on ToActivate. A chosen property must also occur among the
        // entry's lines. Entries for which IsMatchActive holds come first, and within each group
        // the higher color leads.
        curSelecTpls =
        [
            .. chapter.ChapterItems.Where(entry => Active(entry) is not null == (curChapterTab == Activated) && (Wanted is not { } wanted || Lines(entry).Exists(line => line.Name == wanted)))
                .OrderByDescending(BiographyPanel.IsMatchActive).ThenByDescending(static entry => entry.color),
        ];
        Show("NoneActivePart", curSelecTpls.Count == 0 && curChapterTab == ToActivate);
        Show("NoneRePart", curSelecTpls.Count == 0 && curChapterTab == Activated);
        Child<LoopList>("UIScroll").Show<EntryRow, Catalog>(curSelecTpls, FillEntry, of: (chapter, curChapterTab, Wanted));
    }

    /// <summary>
    /// An entry without a record is reckoned with both rates at 0.
    /// </summary>
    static List<CatalogRules.Line> Lines(Catalog entry) => CatalogRules.Lines(entry, Packs, Active(entry)?.rate1 ?? 0, Active(entry)?.rate2 ?? 0);

    void ShowTotals()
    {
        GiveBack(_totals);
        // Properties with a sum of 0 get no line. Without a filter, Wanted ?? name equals name and
        // each other property passes; with one, just the wanted property does.
        foreach (var (name, value) in filterPropDic)
            if (value != 0 && (Wanted ?? name) == name && Spawn(TotalPool, "PropBastItem") is { } line)
            {
                line.transform.AttachTo(Child("TotalPropSR").transform);
                line.Get<UICommonBind>()!.Write("Txt_course", Local(name));
                line.Get<UICommonBind>()!.Write("Text", UtilsProp.GetPorpValueStr(name, value));
                _totals.Add(line);
            }
        Show("NoTotals", _totals.Count == 0);
    }

    /// <summary>An entry, with what pools have lent it.</summary>
    sealed class EntryRow : SubPanelLogic
    {
        /// <summary>
        /// Both lists hold what FillEntry borrowed for this row. They go back by different ways:
        /// Lines through Despawn, Cards through RecycleNormalItem.
        /// </summary>
        public readonly List<SceneObject> Lines = [];
        public readonly List<NormalItem> Cards = [];

        public void Empty()
        {
            GiveBack(Lines);
            foreach (var card in Cards)
                UIManager.RecycleNormalItem(card);
            Cards.Clear();
        }

        protected override void OnLeave() => Empty();
    }

    void FillEntry(EntryRow cell, Catalog entry)
    {
        // The row may still hold the lines and cards of the entry it showed before; they must go
        // back first, or the new ones would pile up beside them.
        cell.Empty();
        var names = cell.Get<UICommonBind>()!;
        names.Write("Title", BiographyPanel.GetColor(entry.color, GetString(entry.name, StringType.Null)));
        var hasStars = false;
        foreach (var line in Lines(entry))
            if (Spawn(PropertyPool, "Img_prop") is { } row)
            {
                cell.Lines.Add(row);
                row.transform.AttachTo(names.Get<SceneObject>("UIScroll_prop")!.transform);
                var texts = row.Get<UICommonBind>()!;
                texts.Write("Txt_have", Local(line.Name));
                texts.Write("Value", $"+{UtilsProp.GetPorpValueStr(line.Name, line.Base)}");
                // A single line with a rate above 0 and a bonus other than 0 is enough to set
                // hasStars, which later picks the button's text and the message numbers. On the
                // other tab it stays false.
                var isStarred = curChapterTab == Activated && line is { Rate: > 0, Bonus: not 0 };
                // The rate is shown as a whole percentage: 0.25 gives 25%. Halves go to the even
                // number, so 0.125 gives 12%.
                texts.Write("Txt_add", isStarred ? $"+{UtilsProp.GetPorpValueStr(line.Name, line.Bonus)} ({MathF.Round(line.Rate * 100)}%)" : "");
                hasStars |= isStarred;
            }
        const float pair = 1.9f, more = 1.25f, pitch = 86, below = 90; // so large that they fill the row, each with its name below
        // Two cards get 1.9, which makes name columns 163.4 wide at a height of -171; three get
        // 1.25, with 107.5 and -112.5. Names and icons must share this factor to stay aligned.
        var size = entry.Cards.Count() > 2 ? more : pair;
        names.Get<UIRect>("UIScroll_icon")!.localScale = new(size);
        var who = names.Get<GridGroup>("Who")!;
        who.cellSize = who.cellSize with { X = pitch * size };
        ((UIRect)who.transform).anchoredPosition = ((UIRect)who.transform).anchoredPosition with { Y = -below * size };
        // Runs through Who1, Who2 and so on until a label is missing, so the prefab sets the
        // number of names. Labels beyond the last card receive 0 from ElementAtOrDefault and are
        // emptied, which wipes names left from an earlier entry.
        for (var i = 1; names.Get<Text>($"Who{i}", optional: true) is { } text; i++)
            text.text = entry.Cards.ElementAtOrDefault(i - 1) is var card and not 0 ? GetString(card.ToString(), StringType.ItemName) : "";
        foreach (var card in entry.Cards)
        {
            // Cards the role lacks are still shown, but gray.
            var owned = Instance.Get<CatalogDataView>()!.Has(card);
            if (UIManager.CreateNormalItem(UtilsItem.GetItemInfo(card.ToString(), 0), 0, tip: true, bGray: !owned) is not { } item)
                continue;
            item.transform.AttachTo(names.Get<SceneObject>("UIScroll_icon")!.transform);
            cell.Cards.Add(item);
        }
        names.Show("Active", curChapterTab == ToActivate);
        names.Show("ReActive", curChapterTab == Activated);
        names.Show("RedPoint", totalRp?.pointDic.GetValueOrDefault(entry.id) == true);
        var hasCards = BiographyPanel.IsMatchActive(entry);
        // Entries to activate are finished here; what follows concerns stars and needs the record
        // of an activated entry.
        if (curChapterTab == ToActivate)
        {
            names.Get<Button>("Btn_Activate")!.ShowReady(hasCards ? null : Local("CardsMissing"));
            BindButton(names.Get<Button>("Btn_Activate"), () => Ask(entry, EntryActive, CardsMissing, MessageHandler.OnLogicCatalogActive));
            return;
        }
        var draws = Active(entry)?.num ?? 0;
        // Tells how many draws remain until LastDraw: if that were 10, an entry drawn 7 times
        // would show 3. From LastDraw on, another text replaces the count.
        names.Write("Txt_tips", draws >= CatalogRules.LastDraw ? GetString("numTip2", StringType.Null) : GetString("numTip", StringType.Null, [CatalogRules.LastDraw - draws]));
        names.Show("Img_star", hasStars);
        names.Write("Text", Local(hasStars ? "CatalogWishStar" : "CatalogUpStar"));
        var again = names.Get<Button>("Btn_reActivate")!;
        again.ShowReady(hasCards ? null : Local("CardsMissing"));
        BindButton(again, () => Ask(entry, hasStars ? StarsDrawnAgain : StarsDrawn, hasStars ? CardsMissingAgain : CardsMissingForStars, MessageHandler.OnLogicCatalogRedraw));
    }

    void Ask(Catalog entry, int success, int missing, Func<int, bool> request)
    {
        // Checked again at the click, since the row may have been filled before the cards changed.
        if (!BiographyPanel.IsMatchActive(entry))
        {
            SystemText.ShowNoneSystemText(missing, null);
            return;
        }
        // The panel is told which success message to expect before the request leaves, so that it
        // is prepared when the answer arrives.
        _panel.ExpectSuccess(success);
        request(entry.id);
    }
}
