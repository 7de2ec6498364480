using static Vela.Client.CRoleObject.AFMFunction;
using static Vela.Client.ItemDefine;

namespace Vela.Client;

/// <summary>
/// The workbench for what the role wears: its positions on the left, and beside them one of the tabs. It opens with a tab
/// and a worn piece, or with what was chosen last.
/// </summary>
public partial class EquipPanel : PanelLogic
{
    const string ScrollTimer = "EquipSRTimer", WornTimer = "EquipWornTimer";
    const float ShortDelay = .1f;

    /// <summary>In the order of <see cref="EquipPanelTab"/>: the tab's button, its mark, what it shows, and the function that must be open.</summary>
    static readonly (string Button, string Mark, string Part, CRoleObject.AFMFunction Function)[] Tabs =
    [
        ("StrenTab", "StrenSelect", "StrenPart", AFM_EQUIP_STRENTH), ("GemTab", "GemSelect", "GemPart", AFM_JEWEL_INLAY), ("MindTab", "MindSelect", "MindPart", AFM_EQUIP_ELF_LOW),
        ("RefineTab", "RefineSelect", "Equip_Wash", AFM_BAPTISE), ("CastTab", "CastSelect", "CastPart", AFM_FORGING), ("ForgeTab", "ForgeSelect", "ForgePart", AFM_SMELT),
    ];

    List<Action> equipAction = [];
    EquipPanelTab curEquipTab, _shownTab;
    int _shownPosition;
    PackDataViewEquipmentItem? selectEquipItem;
    /// <summary>The gems of all positions before the change that is being told.</summary>
    readonly Dictionary<int, string[]> lastGemDic = [];

    static RoleEquipDataView Worn => Instance.Get<RoleEquipDataView>()!;

    /// <summary>The tab, and the worn piece in whose place the given one would go; for a gem, the piece and the place where it does most good.</summary>
    [WayIn]
    static Args? Arguments(Args usual, Args given)
    {
        const int nothingWorn = 120000;
        var page = usual.FirstOrDefault() ?? 0;
        if (UtilsItem.GetNotNullEquipInfo() is not null)
            return given switch
            {
                [EquipItemInfo piece, ..] => [page, UtilsItem.GetEquipInfoByIdx(piece.equipPos)],
                [JewelItemInfo gem, ..] when GemRules.BestPlace(gem) is var (piece, place) => [page, piece, place],
                _ => [page],
            };
        SystemText.ShowNoneSystemText(nothingWorn, null);
        return null;
    }

    public override void OnInit()
    {
        base.OnInit();
        InitList();
        equipAction = BindTab([.. Tabs.Select((tab, i) => new ToggleTab
        {
            btnTab = Child<Button>(tab.Button), m_ActiveObj = Child(tab.Mark), m_TabPanel = Child(tab.Part),
            m_ToggleEnableAction = () => Role?.CheckFuncActivity(tab.Function, showTip: true) == true,
            m_ToggleAction = () => ShowTab((EquipPanelTab)i),
        })]);
        InitStrenPart(Child<UICommonBind>("StrenPart"));
        InitRefinePart();
        InitGemPart(Child<UICommonBind>("GemPart"));
        InitMindPart();
        BindButton(Child<Button>("Close"), HideSelf);
    }

    /// <summary>A tab that is still closed says from which level it opens.</summary>
    void ShowClosedTabs()
    {
        const float closed = .55f;
        foreach (var (button, _, _, function) in Tabs)
        {
            var tab = Child<Button>(button).sceneObject;
            var isOpen = Role?.CheckFuncActivity(function, showTip: false) != false;
            tab.GetOrAdd<CanvasGroup>().alpha = isOpen ? 1 : closed;
            var condition = tab.FindChild<UIText>("From")!;
            condition.sceneObject.SetActive(!isOpen);
            condition.text = ActivateFunctionData.GetTpl((int)function)?.GetCondition() ?? "";
        }
    }

    // Tabs that others fill
    partial void InitRefinePart();
    partial void OpenRefinePart();
    partial void HideRefinePart();
    partial void InitMindPart();
    partial void OpenMindPart();
    partial void HideMindPart();
    partial void SelectedMindPart();
    partial void ListenToMindPoints(bool listens);
    /// <summary>The bag is another one while the tab shows.</summary>
    partial void RefreshMindCost();
    /// <summary>The part of the list's row that this tab has.</summary>
    partial void ShowMindInfo(int position);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.equipRecordData, UpdataEquipData);
        Follow(DrawCosts, role.BagChanges);
        Worn.AddEquipUpdataCallBack(OnWornChanged);
        Follow(OnGrown, role.ChangesOf("Level"), role.activityFuncRecordData);
        NoteGems(role);
        OpenStrenPart();
        OpenRefinePart();
        OpenMindPart();
        RefreshEquipDisplay();
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        ShowClosedTabs();
        if (showParams is [EquipPanelTab or int, ..] && (EquipPanelTab)(int)showParams[0]! is var tab && Enum.IsDefined(tab))
            curEquipTab = tab;
        if (showParams is [_, PackDataViewEquipmentItem piece, ..])
        {
            selectEquipItem = piece;
            TimerManager.AddDelayTimer(ScrollTimer, ShortDelay, _ => ScrollToSelected()); // the new list has its size then
        }
        SelectEquip();
        if (showParams is [_, _, int place, ..] && _shownTab == EquipPanelTab.GemMount && _gemsOpen.activeSelf)
            SelectPlace(place);
    }

    /// <summary>The position that is worked on; 0 when the role wears nothing.</summary>
    public int GetSelectEquipPos() => selectEquipItem?.index ?? 0;

    public void SelectEquip(EquipPanelTab tab)
    {
        curEquipTab = tab;
        SelectEquip();
    }

    /// <summary>Shows the chosen tab for the chosen piece: what is worn there now, or else the first piece.</summary>
    public void SelectEquip()
    {
        selectEquipItem = UtilsItem.GetEquipInfoByIdx(GetSelectEquipPos()) ?? UtilsItem.GetNotNullEquipInfo();
        if (_strengthening != GetSelectEquipPos())
            _strengthening = 0; // an answer that is late belongs to another piece
        MarkSelected();
        ChooseTab();
    }

    /// <summary>A tab that isn't open to the role tells so, and the one that showed before stays.</summary>
    void ChooseTab()
    {
        var wanted = curEquipTab;
        equipAction[(int)wanted]();
        if (wanted == _shownTab)
            return;
        curEquipTab = _shownTab;
        equipAction[(int)_shownTab]();
    }

    void ShowTab(EquipPanelTab tab)
    {
        if (tab != _shownTab || GetSelectEquipPos() != _shownPosition)
            (selectGemIndex, bMindLow) = (1, true); // else the choice stays: only the piece has changed, or what was done to it
        curEquipTab = _shownTab = tab;
        NormalHandleTabEvent(tab);
        switch (tab)
        {
            case EquipPanelTab.Strengthen:
                ClearStrenItem();
                SelectStrenPart();
                break;
            case EquipPanelTab.GemMount:
                SelectedGemPart();
                break;
            case EquipPanelTab.Mind:
                SelectedMindPart();
                break;
        }
        _shownPosition = GetSelectEquipPos();
    }

    // What changes while the panel is open

    void UpdataEquipData(RecordMode mode, int key, EquipRecordItem row)
    {
        if (mode is RecordMode.ADD or RecordMode.UPDATE && row.Values.IsValid())
        {
            var isSelected = row.index == GetSelectEquipPos();
            var isUpgrading = _upgradeView.activeSelf; // the tab closes it
            if (isSelected)
                ChooseTab();
            RefreshLevelAndGems(row.index);
            if (isSelected && curEquipTab == EquipPanelTab.GemMount)
                ShowGemEff(key, row);
            if (isSelected && isUpgrading)
                OnUpJewelCallBack(row);
        }
        if (Role is { } role)
            NoteGems(role);
    }

    void NoteGems(CRoleObject role)
    {
        lastGemDic.Clear();
        foreach (var (position, row) in role.equipRecordData.GetData())
            lastGemDic[position] = row.GetGemInfo();
    }

    /// <summary>Who fights on by himself may reach a level while this is open: tabs, places for gems and gems come with it.</summary>
    void OnGrown()
    {
        ShowClosedTabs();
        if (curEquipTab == EquipPanelTab.GemMount && _gemsClosed.activeSelf)
            SelectedGemPart();
        else
            DrawCosts();
    }

    void DrawCosts()
    {
        if (curEquipTab == EquipPanelTab.Mind)
            RefreshMindCost();
        else if (curEquipTab == EquipPanelTab.GemMount)
            RefreshPackGem();
    }

    /// <summary>Better gear can be put on by itself. It comes after the old piece has gone, which leaves the position chosen.</summary>
    void OnWornChanged(int type, string index)
    {
        const float untilNext = 1;
        if (int.TryParse(index, out var position))
            ShowEquipInfo(position);
        TimerManager.AddDelayTimer(WornTimer, (UpdataType)type == UpdataType.REMOVE ? untilNext : ShortDelay, _ => SelectEquip());
    }

    protected override void OnLeave()
    {
        _shownPosition = 0;
        TimerManager.Destroy(ScrollTimer);
        TimerManager.Destroy(WornTimer);
        ClearEquipRPs();
        ClearEquipDisplay();
        Worn.RemoveEquipUpdataCallBack(OnWornChanged);
        HideStrenPart();
        HideRefinePart();
        HideGemMount();
        HideMindPart();
    }
}
