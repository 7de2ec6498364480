/*
 * Lets the player pick pieces from the storage and asks the server to move them into the bag. The
 * choice is m_indexPkgList, a list of storage positions shared by the rows, the selector and the
 * transfer button. A tapped row calls Choose and the selector calls AddAllChoosedList; both ask
 * CanChoose for room before they add a position. RequestTransferItems sends the list, and when the
 * storage reports a change, OnTempPkgChangeCallBack drops the choice and rebuilds the rows.
 * TempPackageRow draws one piece and sets its toggle back when Choose refuses.
 */
namespace Vela.Client;

/// <summary>Lists what came while the bag was full, the newest first, and moves into the bag what the player chooses.</summary>
public partial class TempPackagePanel : PanelLogic
{
    /// <summary>What the selector chose: all, what is bound to the role, what is not, or nothing.</summary>
    public enum TypeShowScroll { All, Locked, Unlocked, UnAll }

    /// <summary>
    /// Ties each choice to its toggle and its text. ShowChooseText looks a type up with First,
    /// which throws if a new enum value has no entry here.
    /// </summary>
    static readonly (TypeShowScroll Type, string Toggle, string Text)[] Options =
    [
        (TypeShowScroll.All, "OptionAll", "SelectOptionAll"), (TypeShowScroll.Locked, "OptionBind", "SelectOptionBind"),
        (TypeShowScroll.Unlocked, "OptionNoBind", "SelectOptionNoBind"), (TypeShowScroll.UnAll, "OptionUnAll", "SelectOptionUnAll"),
    ];

    /// <summary>Chosen positions, in the order in which they were chosen.</summary>
    readonly List<int> m_indexPkgList = [];
    /// <summary>What each row shows.</summary>
    PackDataViewBaseItem[] _rows = [];
    TypeShowScroll m_typeShowScroll = TypeShowScroll.UnAll;

    /// <summary>
    /// m_disableBtn is the button that only tells the player to choose something; it is shown while
    /// nothing is chosen.
    /// </summary>
    SceneObject m_chooseWin = null!, m_disableBtn = null!;
    Text m_textTransferButton = null!, m_textChoosed = null!, m_textNumItems = null!;
    readonly Dictionary<TypeShowScroll, UIToggle> _options = [];

    static string Own(string key, params Args args) => Local($"TempKnapsackPanel_{key}", args);
    static void Tell(string content) => SystemPrompt.ShowMsgBox(Own("NoMoveTitleText"), content);

    public override void OnInit()
    {
        base.OnInit();
        (m_chooseWin, m_disableBtn) = (Child("SelectPop"), Child("TakeOutOffBtn"));
        (m_textTransferButton, m_textChoosed, m_textNumItems) = (Child<Text>("TakeOutText"), Child<Text>("Label"), Child<Text>("DescText"));
        BindButton(Child<Button>("BtnClose"), HideSelf);
        BindButton(Child<Button>("HelpBtn"), static () => UIManager.CreatePanel<SystemTips>(true, [Own("TitleText"), Own("HelpText")]));
        BindButton(Child<Button>("TakeOutBtn"), RequestTransfer);
        BindButton(Child<Button>("TakeOutOffBtn"), static () => Tell(Own("NoChooseMove")));
        BindButton(Child<Button>("SelectorBtn"), ShowSelector);
        // The popup is itself a button, so a tap on it closes it without a change to the choice.
        BindButton(Child<Button>("SelectPop"), () => m_chooseWin.SetActive(false), ButtonAniType.none);
        foreach (var (type, toggle, _) in Options)
            BindToggle(_options[type] = Child<UIToggle>(toggle), on => ClickToggle(on, type));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Role?.AddTempPackDataUpdataCallBack(OnTempPkgChangeCallBack);
        m_chooseWin.SetActive(false);
        ChooseNothing();
    }

    protected override void OnLeave()
    {
        Role?.RemovetempPackDataUpdataCallBack(OnTempPkgChangeCallBack);
        ClearAllFromChoosedList();
    }

    /// <summary>Positions may mean other things now.</summary>
    public void OnTempPkgChangeCallBack(UpdataType updataType, string? obj_index, string? name)
    {
        // Any other update also sets the selector back to UnAll, since a choice by kind no longer
        // matches an empty list.
        if (updataType != UpdataType.REMOVE_BEFORE)
            ChooseNothing();
    }

    void ChooseNothing()
    {
        m_typeShowScroll = TypeShowScroll.UnAll;
        // Has to come before the refresh, because each row asks IsItemChoosed while it is drawn.
        ClearAllFromChoosedList();
        RefreshScrollView();
    }

    // The list

    public void RefreshScrollView()
    {
        // A snapshot: CanChoose and AddAllChoosedList work on these rows, not on the live storage.
        // Without a role it is empty.
        _rows = [.. Role?.GetTempPackageItemData().mPackItems.Values.Reverse() ?? []];
        ShowRows();
        m_textNumItems.text = Own("DescText", _rows.Length);
        ShowChooseText();
        ShowTransferButton();
    }

    void ShowRows() => Child<LoopList>("ScrollView").Show<TempPackageRow, PackDataViewBaseItem>(_rows, ShowListCallBack);

    void ShowListCallBack(TempPackageRow row, PackDataViewBaseItem item) => row.Open([item, IsItemChoosed(item.index), (Func<bool, bool>)(on => Choose(item, on))]);

    /// <summary>False when there is no room for it.</summary>
    bool Choose(PackDataViewBaseItem item, bool on)
    {
        // Only a new choice needs room; taking one back, or confirming one that is chosen, always
        // succeeds.
        if (on && !IsItemChoosed(item.index) && !CanChoose(item))
        {
            Tell(Own("NoMoveNoticeText", RoomRules.FreePlacesFor(item.itemInfo)));
            return false;
        }
        if (on)
            AddChoosedList(item.index);
        else
            removeFromChoosedList(item.index);
        // The rows are not drawn again, as the tapped toggle already shows its new state.
        ShowTransferButton();
        return true;
    }

    void ShowTransferButton()
    {
        m_disableBtn.SetActive(GetNumChoosedList() < 1);
        m_textTransferButton.text = GetNumChoosedList() > 0 ? Own("TakeOutBtnText", GetNumChoosedList()) : Own("TakeOutBtnText01");
    }

    // The selector

    void ShowSelector()
    {
        m_chooseWin.SetActive(true);
        // Set silently: a callback would run ClickToggle, which drops the single choices of the
        // player and closes the popup at once.
        foreach (var (type, toggle) in _options)
            toggle.Set(type == m_typeShowScroll, sendCallback: false);
    }

    public void ClickToggle(bool on, TypeShowScroll type)
    {
        if (!on)
            return;
        // Stored first, because AddAllChoosedList reads it to filter and ShowChooseText to name
        // the choice.
        m_typeShowScroll = type;
        ClearAllFromChoosedList();
        if (type != TypeShowScroll.UnAll)
            AddAllChoosedList();
        m_chooseWin.SetActive(false);
        RefreshScrollView();
    }

    void ShowChooseText() => m_textChoosed.text = Own(Options.First(option => option.Type == m_typeShowScroll).Text);

    /// <summary>Chooses all of the kind that the selector says, as far as there is room for them.</summary>
    public void AddAllChoosedList()
    {
        ClearAllFromChoosedList();
        foreach (var item in _rows)
        {
            // With Locked, a piece whose bLock is false is skipped; with Unlocked, one whose bLock
            // is true.
            if (m_typeShowScroll != TypeShowScroll.All && item.bLock != (m_typeShowScroll == TypeShowScroll.Locked))
                continue;
            if (!CanChoose(item))
            {
                Tell(Own("NoMoveNotice", RoomRules.FreePlacesFor(item.itemInfo)));
                // Ends at the first piece without room. What was chosen before it stays chosen,
                // and later rows aren't tried, even if they would fit on a stack.
                return;
            }
            AddChoosedList(item.index);
        }
    }

    // What is chosen

    public int GetNumChoosedList() => m_indexPkgList.Count;
    /// <summary>
    /// The count is negative before the server has told the capacity, so it is held at 0.
    /// </summary>
    public int GetFreeNumInBag() => Math.Max(Role?.GetPackageItemData().packageViewProp.FreePackBoxCount ?? 0, 0);
    /// <summary>
    /// Takes each chosen piece as one place of the bag, whereas CanChoose also looks at stacks and
    /// other containers.
    /// </summary>
    public bool CanChooseNewItem() => GetFreeNumInBag() > GetNumChoosedList();

    /// <summary>It has room on a stack where it belongs, or there is a place that no other chosen one takes.</summary>
    bool CanChoose(PackDataViewBaseItem item) => !TakesPlace(item)
        || RoomRules.FreePlacesFor(item.itemInfo) > _rows.Count(other => IsItemChoosed(other.index) && RoomRules.ViewOf(other.itemInfo) == RoomRules.ViewOf(item.itemInfo) && TakesPlace(other));

    /// <summary>
    /// True unless the whole amount fits on stacks with the same binding. If 90 of at most 99 lie
    /// there, 9 more take no place but 10 do. CanChoose needs more free places than chosen pieces
    /// that take one: with 2 free and 1 taken another fits, with 2 taken none does.
    /// </summary>
    static bool TakesPlace(PackDataViewBaseItem item) => item.itemInfo is { } info && RoomRules.RoomOnStacks(info, item.bLock) < item.StackNumber;

    public bool IsItemChoosed(int index) => m_indexPkgList.Contains(index);
    public void removeFromChoosedList(int index) => m_indexPkgList.Remove(index);
    public void ClearAllFromChoosedList() => m_indexPkgList.Clear();

    public void AddChoosedList(int index)
    {
        // Each position is kept once, so a single Remove is enough to take it back.
        if (!IsItemChoosed(index))
            m_indexPkgList.Add(index);
    }

    public void RequestTransfer() => RequestTransferItems();
    /// <summary>
    /// The choice isn't cleared here; that happens when the storage reports a change or the panel
    /// is left.
    /// </summary>
    public void RequestTransferItems() => MessageHandler.OnLogicFetchItems(m_indexPkgList);
}

/// <summary>A row of <see cref="TempPackagePanel"/>: opened with its piece, whether it is chosen, and who decides whether it can be.</summary>
public sealed class TempPackageRow : SubPanelLogic
{
    NormalItem? _cell;
    Transform _place = null!;
    Text _name = null!;
    UIToggle _chosen = null!;

    public override void OnInit()
    {
        (_place, _name, _chosen) = (Child("ItemPoint").transform, Child<Text>("Name"), Child<UIToggle>("SelectStateToggle"));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [PackDataViewBaseItem item, bool isChosen, Func<bool, bool> choose])
            return;
        // A row can be opened again for another piece, so its cell is loaded once and then reused.
        if (_cell == null)
        {
            _cell = UIManager.LoadNormalItem();
            _cell.Alive()?.transform.AttachTo(_place);
        }
        _cell.Alive()?.Open(
        [
            new NormalItem.NormalItemParam
            {
                // ShowItemTip turns Package into RangTip for things in the storage that are not
                // gear, so those are only looked at.
                itemInfo = item.itemInfo, num = item.StackNumber, battleAbility = item.battleAbility, bShowButtonListInTip = false, bTrade = item.bTrade,
                btnAction = () => Instance.Get<ShowTip>()!.ShowItemTip(item, ShowTip.OpenType.Package),
            },
        ]);
        _name.text = UtilsItem.GetColorName(item.itemInfo);
        // Silent, because this only shows the state; a callback could change the choice while the
        // list is being drawn.
        _chosen.Set(isChosen, sendCallback: false);
        BindToggle(_chosen, on =>
        {
            // Refused for lack of room: the toggle goes back silently, so that choose isn't called
            // a second time.
            if (!choose(on))
                _chosen.Set(false, sendCallback: false);
        });
    }

    public override void OnClose()
    {
        base.OnClose();
        UIManager.RecycleNormalItem(_cell);
        // The recycled cell may no longer be used by this row; null makes the next OnOpen load
        // another.
        _cell = null;
    }
}
