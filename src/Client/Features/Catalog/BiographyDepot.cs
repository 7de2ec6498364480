/*
 * Shows the role's catalog cards, or on demand all that exist, and lets the player make them or
 * take them apart. In the state Single a click on a card opens a menu on a copy of its cell; in
 * Multi it puts the stack into selectDecomposeDic, whose counts the buttons in the cell then
 * change. ShowCards is the common way to redraw: it rebuilds the list, fits the choice to the pack
 * and updates the sums. SwitchTo has to be used for a change of state, as it also drops the menu
 * and the choice.
 */
using static Vela.Client.BiographyPanel;

namespace Vela.Client;

/// <summary>All cards of the role: to make more, or to take some apart, one kind at a time or many at once.</summary>
public sealed class BiographyDepot : SubPanelLogic
{
    const int PageSpeed = 800;
    const int ManyTakenApart = 100019, NoneChosen = 100018, AllShown = 100035;

    BiographyPanel _panel = null!;
    LoopList _list = null!;
    UIToggle _showsAll = null!;

    DecomposeState curState;
    List<PackDataViewCatalogItem> curDecomposeList = [];
    /// <summary>How many of which stack are to be taken apart.</summary>
    readonly Dictionary<PackDataViewCatalogItem, int> selectDecomposeDic = [];
    /// <summary>
    /// The copied cell that serves as menu; null while none is open, which Choose relies on.
    /// </summary>
    SceneObject? selectDecomposeObj;

    static CatalogDataView Cards => Instance.Get<CatalogDataView>()!;

    public override void OnInit()
    {
        (_list, _showsAll) = (Child<LoopList>("UIScroll"), Child<UIToggle>("UIToggle"));
        BindUIToggle(_showsAll, _ => ShowCards());
        BindButton(Child<Button>("ShowTotal"), () =>
        {
            if (_showsAll.isOn)
                SystemText.ShowNoneSystemText(AllShown, null);
            else
                _showsAll.isOn = true;
        });
        BindPage("LeftBtn", LoopScrollManager.GotoPrewPage);
        BindPage("RigthBtn", LoopScrollManager.GotoNextPage);
        BindButton(Child<Button>("Btn_batch"), () => SwitchTo(DecomposeState.Multi));
        BindButton(Child<Button>("Btn_comfirm"), TakeManyApart);
        BindButton(Child<Button>("Btn_esc"), () => SwitchTo(DecomposeState.Single));
        BindButton(Child<Button>("SelectDecompsePart"), CloseMenu, ButtonAniType.none);
    }

    void BindPage(string button, Action<LoopList?, int, LoopScrollManager.ScrollPageEndCallBack?> turn) => BindButton(Child<Button>(button), () =>
    {
        // The buttons are locked before the turn starts, so a callback that came at once would
        // still leave them enabled at the end.
        LetTurn(false);
        turn(_list, PageSpeed, () => LetTurn(true));
    });

    void LetTurn(bool may)
    {
        foreach (var button in (string[])["LeftBtn", "RigthBtn"])
            Child<Button>(button).interactable = may;
    }

    public override void OnOpen(Args? args)
    {
        _panel = (BiographyPanel)args![0]!;
        Listeners.Add(Role?.moneyData, MoneyRecordData.CapitalType.CAPTIAL_CATALOG, points => Write("Text", points.ToString()), now: true);
        // The pack can change while another tab shows; ShowCards then returns early, and OnRefresh
        // catches up when this tab is chosen.
        Follow(ShowCards, Cards.packDataDelegate);
    }

    /// <summary>The tab was chosen.</summary>
    public override void OnRefresh(Args? args)
    {
        // Set silently, because SwitchTo draws the cards anyway and a callback would draw them
        // twice.
        _showsAll.Set(false, sendCallback: false);
        SwitchTo(DecomposeState.Single);
    }

    protected override void OnLeave()
    {
        CloseMenu();
        selectDecomposeDic.Clear();
    }

    void SwitchTo(DecomposeState state)
    {
        // The menu acts on one card and must not outlive the state in which it was opened.
        CloseMenu();
        curState = state;
        selectDecomposeDic.Clear();
        Show("NorPart", state == DecomposeState.Single);
        Show("MComposePart", state == DecomposeState.Multi);
        if (state == DecomposeState.Multi)
            _showsAll.Set(false, sendCallback: false); // what the role lacks can't be taken apart
        ShowCards();
    }

    void ShowCards()
    {
        if (!sceneObject.activeInHierarchy)
            return; // another tab shows
        // With the toggle on, each card template is matched with the role's stack by its number; a
        // card without one gets a fresh stack that holds just its itemInfo.
        IEnumerable<PackDataViewCatalogItem> cards = _showsAll.isOn
            ? (TemplateManager.GetTemplateData<CatalogCardData>()?.GetAll() ?? []).Select(static card => Cards.mPackItems2.GetValueOrDefault(UtilTools.IntParse(card.strID)) ?? new() { itemInfo = card })
            : Cards.mPackItems.Values;
        // Highest color first; a stack without itemInfo compares as null and ends up last.
        curDecomposeList = [.. cards.OrderByDescending(static card => card.itemInfo?.iColorLevel)];
        // Must run before the list is shown, since the cells read their counts from this
        // dictionary. If 5 were chosen and 3 are left, the choice becomes 3; a stack that is gone
        // is dropped. The loop walks a copy because it changes the dictionary.
        foreach (var (stack, count) in selectDecomposeDic.ToArray())
            if (Cards.mPackItems.ContainsValue(stack))
                selectDecomposeDic[stack] = Math.Min(count, stack.StackNumber);
            else
                selectDecomposeDic.Remove(stack);
        Show("NonePart", curDecomposeList.Count == 0);
        _list.Show(curDecomposeList, Fill, of: (curState, _showsAll.isOn));
        RefreshMDecomposeCost();
    }

    void Fill(UICommonBind names, PackDataViewCatalogItem stack)
    {
        if (stack.Card is not { } card)
            return;
        var count = stack.StackNumber;
        names.Write("Txt_number", $"X {count}");
        names.Write("Txt_name", UtilsItem.GetColorName(card));
        BindIcon(names.Get<UIImage>("Img_icon"), card.texture);
        BindIcon(names.Get<UIImage>("Frame"), GetFrame(card.iColorLevel));
        names.Show("Mark", count == 0);
        // The three menu buttons are part of every cell but stay hidden here; OpenMenu shows them
        // on its copy.
        names.Show("SinglePart", false);
        ShowChosen(names, stack);
        BindButton(names.Get<UIImage>("Frame")!.Get<Button>(), () => Choose(names, stack, card), ButtonAniType.none);
        BindButton(names.Get<Button>("MultiPart"), () => Change(names, stack, 1), ButtonAniType.none);
        BindButton(names.Get<Button>("Btn_reduce"), () => Change(names, stack, -1), ButtonAniType.none);
    }

    void Choose(UICommonBind names, PackDataViewCatalogItem stack, CatalogItemInfo card)
    {
        if (curState == DecomposeState.Single)
        {
            if (selectDecomposeObj == null)
                OpenMenu(names, stack, card);
            return;
        }
        // A click chooses the whole stack, so 5 cards give 5 at once, and a further click restores
        // the full number after some were removed. Empty stacks can't be chosen.
        if (stack.StackNumber > 0)
            selectDecomposeDic[stack] = stack.StackNumber;
        ShowChosen(names, stack);
        RefreshMDecomposeCost();
    }

    void Change(UICommonBind names, PackDataViewCatalogItem stack, int by)
    {
        // Changes apply to stacks already chosen and stop at the number held: with 5 of 5, adding
        // one does nothing.
        if (!selectDecomposeDic.TryGetValue(stack, out var count) || count + by > stack.StackNumber)
            return;
        // Going from 1 to 0 removes the stack, so that the dictionary's Count tells whether
        // anything is chosen.
        if (count + by == 0)
            selectDecomposeDic.Remove(stack);
        else
            selectDecomposeDic[stack] = count + by;
        ShowChosen(names, stack);
        RefreshMDecomposeCost();
    }

    void ShowChosen(UICommonBind names, PackDataViewCatalogItem stack)
    {
        var count = selectDecomposeDic.GetValueOrDefault(stack);
        names.Show("MultiPart", count > 0);
        names.Write("DecomposeNum", $"-{count}");
    }

    // The menu of one card: a copy of it with three buttons

    void OpenMenu(UICommonBind cell, PackDataViewCatalogItem stack, CatalogItemInfo card)
    {
        Show("SelectDecompsePart", true);
        var copy = selectDecomposeObj = EngineObject.Copy(cell.sceneObject);
        copy.transform.AttachTo(Child("SelectMark").transform);
        // Placed after the attachment to its new parent, so that the copy lies exactly over the
        // cell it came from.
        copy.transform.position = cell.transform.position;
        // Taken from the copy, so the bindings below leave the buttons of the cell in the list as
        // they are.
        var names = copy.Get<UICommonBind>()!;
        names.Show("SinglePart", true);
        BindButton(names.Get<Button>("Compose"), () => _panel.ComposeCatalog(card));
        names.Get<Button>("Decompose")!.ShowReady(stack.StackNumber > 0);
        BindButton(names.Get<Button>("Decompose"), () => _panel.DecomposeCatalog(stack));
        BindButton(names.Get<Button>("Detail"), () =>
        {
            CloseMenu();
            Instance.Get<ShowTip>()!.ShowItemTip(card, ShowTip.OpenType.None);
        });
    }

    public void CloseMenu()
    {
        Show("SelectDecompsePart", false);
        // May be called with no menu open or with one already destroyed; in both cases there is
        // nothing to destroy and the field is just reset.
        if (selectDecomposeObj.Alive() is { } menu)
            EngineObject.Destroy(menu);
        selectDecomposeObj = null;
    }

    // Many at once

    void RefreshMDecomposeCost()
    {
        var isAnyChosen = selectDecomposeDic.Count > 0;
        Show("Txt_number", isAnyChosen);
        Show("Txt_score", isAnyChosen);
        Show("decomposeNoSelectObj", !isAnyChosen);
        Write("DecomposeNum", selectDecomposeDic.Values.Sum().ToString());
        // The product is taken before ??, so a stack without a Card adds 0: 3 cards at a score of
        // 10 and 2 without a Card give 30.
        Write("DecomposeScore", selectDecomposeDic.Sum(static chosen => chosen.Value * chosen.Key.Card?.decomposeScore ?? 0).ToString());
    }

    void TakeManyApart()
    {
        if (selectDecomposeDic.Count == 0)
            SystemText.ShowNoneSystemText(NoneChosen, null);
        else
        {
            var values = ValueList.Get();
            // The request starts with the number of stacks, followed by id and count for each: 3
            // of one card and 1 of another give 2, id, 3, id, 1.
            values.AddInt32(selectDecomposeDic.Count);
            foreach (var (stack, count) in selectDecomposeDic)
            {
                values.AddString(stack.itemInfo!.strID);
                values.AddInt32(count);
            }
            _panel.ExpectSuccess(ManyTakenApart);
            MessageHandler.OnLogicCatalogDecompose(values);
            values.Release();
        }
        // Returns to Single even when nothing was chosen. It has to come after the request is
        // built, because SwitchTo empties the choice.
        SwitchTo(DecomposeState.Single);
    }
}
