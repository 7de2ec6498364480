/*
 * Runs the wardrobe page from its opening to the requests to wear or unlock a look. OnOpen
 * subscribes to the role and hands over to OnRefresh, which picks a tab; OpenTab then builds
 * _looks and selects one through Choose, which redraws cells and details and tries the look on.
 * _part, _chosen and _looks are shared by these steps and must agree, so a change of tab resets
 * _chosen first. Requests to the server don't alter the page themselves: it follows when the
 * role's records change and OnLookChanged or OnWornChanged runs.
 */
using Vela.RedPoint;
using static Vela.Client.FashionType;

namespace Vela.Client;

/// <summary>
/// The wardrobe: a tab for each part of the figure, its looks as cells, and the role in the chosen one. Opened with a
/// <see cref="FashionType"/> and, if there is one to begin with, the number of a look.
/// </summary>
public sealed partial class FashionPanel : PanelLogic
{
    const string Wear = "219", Unlock = "223", Find = "WhereToFind";
    const int WardrobeChanged = 110002;
    const float CountSeconds = .5f;
    const int ScrollSpeed = 800;

    /// <summary>A look in the list.</summary>
    public sealed record FashionInfo(short id, FashionType type, FashionTpl? tpl);

    /// <summary>
    /// Toggle is the name of a child of Togs, Badge that of a red point node, and Function is what
    /// ShowTabs checks before it shows the tab.
    /// </summary>
    sealed record Tab(FashionType Type, string Toggle, string Badge, CRoleObject.AFMFunction Function = CRoleObject.AFMFunction.NONE_FUNCTION_TYPE);

    static readonly Tab[] Tabs =
    [
        new(FASHION_TYPE_CLOTH, "UITog_Cloth", "FashionPanel_12_RedPoint"), new(FASHION_TYPE_WEAPON, "UITog_Weapon", "FashionPanel_14_RedPoint"),
        new(FASHION_TYPE_HAIR, "UITog_Hair", "FashionPanel_15_RedPoint"), new(FASHION_TYPE_WING, "UITog_Wing", "FashionPanel_17_RedPoint", CRoleObject.AFMFunction.AFM_WING_FUNCTION),
        new(FASHION_TYPE_MOUNT, "UITog_Mount", "FashionPanel_18_RedPoint", CRoleObject.AFMFunction.AFM_RIDE),
    ];

    readonly Dictionary<FashionType, UIToggle> _tabs = [];
    UIToggleGroup _tabGroup = null!;
    UICommonBind _left = null!, _right = null!;
    LoopList _list = null!;

    CRoleObject? _role; // whose changes it follows
    FashionType _part;
    /// <summary>
    /// Numbers of looks, 0 for none. _chosen is the one on show, _putOn the last one that PutOn
    /// asked to wear; OnWornChanged compares the two.
    /// </summary>
    short _chosen, _putOn;
    /// <summary>The look that the next list begins with; 0 for the worn one.</summary>
    short _wanted;
    List<FashionInfo> _looks = [];
    /// <summary>
    /// Made at the first look with a cost and reused for later ones while it is alive; OnLeave
    /// gives it back.
    /// </summary>
    NormalItem? _cost;
    Tween? _counting;

    FashionTpl? Chosen => FashionData.GetTpl(_chosen);

    public override void OnInit()
    {
        base.OnInit();
        (_left, _right) = (Child<UICommonBind>("LeftView"), Child<UICommonBind>("RightView"));
        _list = _right.Get<LoopList>("Vscr_Item")!;
        var tabs = Child<UICommonBind>("Togs");
        _tabGroup = tabs.Get<UIToggleGroup>()!;
        foreach (var tab in Tabs)
            BindUIToggle(_tabs[tab.Type] = tabs.Get<UIToggle>(tab.Toggle)!, isOn =>
            {
                // The toggle that goes off reports too. Only the one that goes on opens a tab.
                if (isOn)
                    OpenTab(tab);
            });
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(_right.Get<Button>("Btn_Equip"), PutOn);
        BindButton(_right.Get<Button>("Btn_Unlock"), OnClickUnloadBtn);
        _right.Show("Btn_Buy", false);
        BindButton(_left.Get<Button>("Btn_DownMount"), Dismount);
        InitLevelView(Child<UICommonBind>("LvView"));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if ((_role = Role) is not { } role)
            return;
        Listeners.Add(role.activityFuncRecordData.ActivityFuncDelegate, ShowTabs);
        Listeners.Add(role.fashionUnLockRecordData, OnLookChanged);
        Listeners.Add(role.LookChanges, OnWornChanged);
        Follow(ShowOwned, role.BagChanges);
        // Visibility is settled before OnRefresh opens a tab, because LightTab reads whether the
        // open tab's toggle is active.
        ShowTabs(null);
        OpenStage(role);
        OnRefresh(showParams);
    }

    /// <summary>
    /// An unknown or absent type falls back to clothes. The look counts only if it arrives as a
    /// short; a boxed int doesn't match and leaves _wanted at 0, which means the worn look.
    /// </summary>
    public override void OnRefresh(Args? showParams)
    {
        var part = showParams is [{ } type, ..] && _tabs.ContainsKey((FashionType)Convert.ToInt32(type)) ? (FashionType)Convert.ToInt32(type) : FASHION_TYPE_CLOTH; // links name it as a number
        _wanted = showParams is [_, short look, ..] ? look : (short)0;
        (_part, _chosen) = (FASHION_TYPE_NONE, 0);
        // _part was cleared above so that OpenTab doesn't take the tab for the one already open.
        // Setting a toggle that is already on raises no change, so that case calls OpenTab
        // directly.
        if (_tabs[part].isOn)
            OpenTab(Array.Find(Tabs, tab => tab.Type == part)!);
        else
            _tabs[part].isOn = true;
    }

    protected override void OnLeave()
    {
        // Without a role OnOpen has set nothing up, and after a first call there is nothing left
        // to undo.
        if (_role is null)
            return;
        _role = null;
        CloseStage();
        HideLevelView();
        UIManager.RecycleNormalItem(_cost);
        // A count still running would go on writing to the text of a closed page.
        _counting?.Kill();
        (_cost, _part, _chosen, _looks) = (null, FASHION_TYPE_NONE, 0, []);
        // This confirms the badges of tabs that were not opened as well.
        foreach (var tab in Tabs)
            ClearBadge(tab);
    }

    static void ClearBadge(Tab tab) => Instance.Get<RedPointControl>()?.GetRPNode(tab.Badge)?.OnConfirm();

    // The list

    /// <summary>Wings and mounts have a tab once the role knows what to do with them.</summary>
    void ShowTabs(Args? args)
    {
        // Only a plain true shows a tab, so without a role they are all hidden.
        foreach (var tab in Tabs)
            _tabs[tab.Type].sceneObject.SetActive(_role?.CheckFuncActivity(tab.Function, showTip: false) == true);
        LightTab();
    }

    /// <summary>A link may lead to looks whose tab is hidden. Then no tab is lit, though the group knows nothing of the hidden one.</summary>
    void LightTab()
    {
        if (!_tabs.TryGetValue(_part, out var open))
            return;
        // A hidden open tab leaves no visible toggle to be lit, so the group must then accept that
        // none is on. The others are switched off without callbacks, so none of this opens a tab.
        _tabGroup.allowSwitchOff = !open.sceneObject.activeSelf;
        foreach (var tab in _tabs.Values)
            if (tab != open)
                tab.Set(false, sendCallback: false);
    }

    void OpenTab(Tab tab)
    {
        // Stands before the early return, so a call for the tab that is already open still
        // confirms its badge.
        ClearBadge(tab);
        if (_role is not { } role || tab.Type == _part)
            return;
        (_part, _chosen) = (tab.Type, 0);
        LightTab();
        _left.Show("Btn_DownMount", false);
        _looks = [.. FashionData.GetSkinsByType((int)_part).Where(static look => CRoleObject.CheckFashionIsSuit(look.SexLimit, look.ClassLimit)).Select(look => new FashionInfo(look.ID, _part, look))];
        // The first look is sought in this order: the one a link asked for, the worn one, then
        // what GetEquipId gives for the part.
        var first = _wanted != 0 ? _wanted : role.WornLook(_part) is not 0 and var worn ? worn : role.GetEquipId(_part);
        // Used once, so that the next tab the player opens begins with its worn look again.
        _wanted = 0;
        // FindIndex gives -1 for a look that isn't in the filtered list, for example one for
        // another class; Max turns that into 0, the first cell.
        var index = Math.Max(0, _looks.FindIndex(look => look.id == first));
        ShowCells();
        if (_looks.Count == 0)
            return;
        LoopScrollManager.GotoIndexWithSpeed(_list, index, ScrollSpeed);
        Choose(_looks[index].id);
    }

    void ShowCells() => _list.Show(_looks, (FashionItem cell, FashionInfo look) =>
    {
        cell.SetClickCallback((clicked, force) =>
        {
            // _chosen is read at the click, not when the cell was drawn. A click on the chosen
            // look does nothing unless it is forced.
            if (clicked.Data is { } info && (force || info.id != _chosen))
                Choose(info.id);
        });
        cell.Open([look]);
        cell.IsChosen = look.id == _chosen;
    }, of: _part);

    void Choose(short look)
    {
        // Has to come first: the cells compare themselves with _chosen, and ShowInfo reads the row
        // through Chosen.
        _chosen = look;
        ShowCells();
        ShowInfo();
        TryOn();
    }

    // What changes meanwhile

    void OnLookChanged(RecordMode mode, int key, FashionUnLockRecordItem? item)
    {
        // With look 12 chosen, a row for 15 only redraws the cells. A row for 12 goes on to
        // refresh the details and tell the player, while a change without a row refreshes them
        // silently.
        if (_chosen == 0 || item is not null && key != _chosen)
        {
            ShowCells();
            return;
        }
        Choose(_chosen);
        if (item is not null) // else some have gone
            SystemText.ShowNoneSystemText(WardrobeChanged, [GetString(key, StringType.FashionName)]);
    }

    /// <summary>Whoever has put one on may look at another one by now.</summary>
    void OnWornChanged((FashionType Type, int Look) change)
    {
        // If the player asked to wear 12 and has since moved to 15, the answer for 12 keeps 15 on
        // show; a change to 20 moves to 20. Choose runs either way, because the wear button
        // depends on what is worn.
        if (change.Type == _part)
            OnEquipFashionChange(change.Look == _putOn ? _chosen : change.Look);
    }

    /// <summary>The role wears another look of the open tab: that is the one to see.</summary>
    public void OnEquipFashionChange(int fashionId)
    {
        // A look that isn't in the list, such as 0, leads to the first one. An empty list has
        // nothing to choose.
        if (_looks.Count > 0)
            Choose((_looks.Find(look => look.id == fashionId) ?? _looks[0]).id);
    }

    // The chosen look

    void ShowInfo()
    {
        if (_role is not { } role || Chosen is not { } look)
        {
            LogHelper.Error("[RefreshFashionInfoPart] fashionClientTpl is null");
            return;
        }
        _left.Write("Tex_FashionName", GetString(look.ID, StringType.FashionName));
        _left.Write("Tex_FashionDec", GetString(look.ID, StringType.FashionDec));
        _left.Show("Img_fightnum", look.FashionExp > 0);
        var worth = _left.Get<Text>("Tex_AddFight")!;
        // The count for the look before must end first, or two of them would write to the same
        // text.
        _counting?.Kill();
        _counting = Tween.Value(0, look.FashionExp, CountSeconds, value => worth.text = ((int)value).ToString()).Ease(Ease.InCubic).For(this);

        var (unlocked, worn) = (role.IsFashionUnlock(look.ID), role.IsFashionEquip(look.ID, _part));
        _right.Show("Btn_Equip", unlocked && !worn);
        _right.Write("Tex_Tryon", Local(Wear));
        _right.Show("Btn_Unlock", !unlocked && (look.Unlocks is not null || UiPanelData.GetTpl(Source) is not null));
        // This label lasts for looks that no item unlocks. For the others ShowCost, called below,
        // replaces it according to what the bag holds, so it must stay after this line.
        _right.Write("Tex_Unlock", Local(look.Unlocks is not null ? Unlock : _part is FASHION_TYPE_WING or FASHION_TYPE_MOUNT ? "442" : "224"));

        _right.Show("CostView", !role.IsFashionUnlockFoever(look.ID));
        // The time left is shown only for a look that is unlocked for a while. A locked or
        // permanent one shows its limit text.
        _right.Write("Tex_UnLockDes", unlocked && !role.IsFashionUnlockFoever(look.ID)
            ? Local("FashionTimeLeft", UtilTools.ConvertSecsToTwoParts(role.GetFashionValidTime(look.ID)))
            : GetString(look.ID, StringType.FashionLimit));
        ShowCost(role, look);
    }

    /// <summary>Whoever has bought what a look costs comes back to this page.</summary>
    void ShowOwned()
    {
        ShowCells();
        // Only the cost is drawn again, not the whole of ShowInfo, so a change in the bag doesn't
        // restart the count or try the look on anew.
        if (_role is { } role && Chosen is { } look)
            ShowCost(role, look);
    }

    void ShowCost(CRoleObject role, FashionTpl look)
    {
        var place = _right.Get<SceneObject>("CostItem")!;
        place.SetActive(look.Unlocks is not null);
        if (look.Unlocks is not var (item, count) || UtilsItem.GetItemInfo(item, 0) is not { } info)
            return;
        // With 3 owned of 5 needed the button offers to find the item; from 5 on it offers to
        // unlock.
        _right.Write("Tex_Unlock", Local(role.GetItemCountByItemId(item) >= count ? Unlock : Find));
        if (_cost.Alive() is null)
        {
            _cost = UIManager.LoadNormalItem();
            _cost.Alive()?.transform.AttachTo(place.transform);
        }
        var owned = role.GetItemCountByItemId(item);
        _cost.Alive()?.Open([new NormalItem.NormalItemParam { itemInfo = info, num = count, showTip = true, ownNum = owned, bEnough = owned >= count }]);
        _cost.Alive()?.SetItemNumOrLv(count, owned, bForce: true);
    }

    /// <summary>Where looks of this part come from that no thing unlocks.</summary>
    string Source => _part switch { FASHION_TYPE_WING => "WingPanel", FASHION_TYPE_MOUNT => "MountPanel", _ => "RebirthPanel" };

    /// <summary>
    /// A look with an unlocking item sends the request if the role has enough. One without leads to
    /// the panel named by Source, and the wardrobe closes only if that panel may be opened.
    /// </summary>
    void OnClickUnloadBtn()
    {
        if (Chosen is not { } look)
            SystemText.ShowNoneSystemText("FashionPanel_Tip3", 2);
        else if (look.Unlocks is not var (item, count))
        {
            if (_role?.CheckFuncActivityByPanelName(Source) != true)
                return; // the player is told, and stays here
            UIManager.CreatePanel(Source, true, false, []);
            HideSelf();
        }
        else if (_role?.HaveEnoughItem(item, count, jumpTo: true) == true)
            MessageHandler.OnLogicUnLockFashion(look.ID);
    }

    void PutOn()
    {
        if (Chosen is not { } look)
        {
            SystemText.ShowNoneSystemText("FashionPanel_Tip2", 2);
            return;
        }
        // Noted before the request goes out, so that OnWornChanged can tell its answer from a
        // change made elsewhere.
        _putOn = look.ID;
        if (_part == FASHION_TYPE_MOUNT)
            MessageHandler.OnElementChangeForm(look.ID);
        else
            MessageHandler.OnLogicEquipFashion(look.ID);
    }
}
