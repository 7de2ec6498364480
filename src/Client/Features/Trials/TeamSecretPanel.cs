/*
 * Lets the player pick a secret place and create a team or look for one there. A kind is chosen on
 * the first page or by tab; OpenKind then has ShowLevels fill zoneDic, take one tab per normal
 * place from the pool and settle on a place, which ShowZone describes. curTeamZone is the place on
 * show and the one the request buttons send, so each way of changing the place sets it before
 * ShowZone is called. OnLeave gives the pooled tabs and the award cells back.
 */
namespace Vela.Client;

/// <summary>
/// Secret places for teams: two kinds, each with places that open one after the other, normal or elite. Opened with a row of
/// <see cref="TeamTypeData"/> it begins there.
/// </summary>
public sealed class TeamSecretPanel : PanelLogic
{
    const string AutoMatch = "AutoMatch", TeamID = "TeamID", ZonePool = PoolManagerUtils.PoolKey.Prefab_TeamZone;
    /// <summary>
    /// The kinds count from 1, and ChooseKind relies on that for its index. Normal and Elite are
    /// both the keys of zoneDic and the values of a place's Value.
    /// </summary>
    const int Equipment = 1, Bianstone = 2, Normal = 0, Elite = 1;

    readonly List<SceneObject> levelTabList = [];
    readonly List<NormalItem> awardList = [];
    /// <summary>
    /// The places of the kind on show, by difficulty; ShowSameLevel and ShowZone look here for a
    /// place's counterpart.
    /// </summary>
    Dictionary<int, List<TplTeamType>> zoneDic = [];
    List<Action> rightTabActionList = [];
    /// <summary>
    /// defaultData is the place that ShowLevels has to open with; while it is null the recommended
    /// one is taken.
    /// </summary>
    TplTeamType? curTeamZone, defaultData;
    /// <summary>The kind that the player has chosen.</summary>
    int selectSecretType;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), () => ShowPage(details: false));
        BindButton(Child<Button>("backBtn"), HideSelf);
        BindButton(Child<Button>("myTeamBtn"), static () => UIManager.CreatePanel<MyTeamPanel>());
        BindRequest("createTeambtn", zone => MessageHandler.OnLogicTeamCreate(zone));
        BindRequest("quickMatchBtn", zone => MessageHandler.OnLogicTeamAutoMatch(1, zone));
        BindRequest("cancelMatchBtn", zone => MessageHandler.OnLogicTeamAutoMatch(0, zone));
        InitKinds();
        BindToggle(Child<UIToggle>("NormalToggle"), on => ShowSameLevel(on, Normal));
        BindToggle(Child<UIToggle>("EliteToggle"), on => ShowSameLevel(on, Elite));
    }

    /// <summary>
    /// The place is read at the click, not when the button is bound, so the request goes out for
    /// whatever is shown by then. Before any place has been shown nothing is sent.
    /// </summary>
    void BindRequest(string button, Action<int> send) => BindButton(Child<Button>(button), () =>
    {
        if (curTeamZone is { } zone)
            send(zone.ID);
    }, coolTime: 1);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, AutoMatch, OnTeamChanged);
        // OnTeamChanged reads both properties itself, so only one of the two listeners needs now:
        // true to set all four buttons.
        Listeners.Add(Role, TeamID, OnTeamChanged, now: true);
        OnRefresh(showParams);
        if (Role is { } role)
            Follow(ShowAgain, role.teamSecretTimesRecord, role.ChangesOf("Level"));
    }

    /// <summary>Another day or level, and the page stays where it was.</summary>
    void ShowAgain()
    {
        if (curTeamZone is not { IsTeamZone: 1 } zone || !Child("SecretInfoPanel").activeSelf)
            return;
        // Without this ShowLevels would jump to the recommended place, or to an earlier default,
        // and the player would lose the one being looked at.
        defaultData = zone;
        ShowLevels(zone.SecretType);
    }

    public override void OnRefresh(Args? showParams)
    {
        var wanted = showParams is [int id, ..] ? TeamTypeData.GetTpl(id) : null;
        ShowPage(details: wanted is not null);
        if (wanted is not null)
            curTeamZone = defaultData = wanted;
        // This runs without a wanted id too: a place remembered from before has its tabs built
        // again, since OnLeave gave them back, while the page for choosing a kind stays in front.
        if (curTeamZone is { IsTeamZone: 1 } zone)
            ShowLevels(zone.SecretType);
    }

    protected override void OnLeave()
    {
        ClearLevels();
        ClearAwards();
    }

    void ShowPage(bool details)
    {
        Show("SecretInfoPanel", details);
        Show("SelectTypePanel", !details);
    }

    static int ReadInt(IGameSceneObject? role, string property)
    {
        // Stays 0 when there is no role, which then counts as having no team and not looking for
        // one.
        var value = 0;
        role?.QueryPropInt(property, ref value);
        return value;
    }

    /// <summary>Only those without a team look for one.</summary>
    void OnTeamChanged(IGameSceneObject? role)
    {
        var (isInTeam, isMatching) = (ReadInt(role, TeamID) != 0, ReadInt(role, AutoMatch) != 0);
        Show("myTeamBtn", isInTeam);
        Show("createTeambtn", !isInTeam);
        Show("quickMatchBtn", !isInTeam && !isMatching);
        Show("cancelMatchBtn", !isInTeam && isMatching);
    }

    // The two kinds

    static int OpenLevel(int kind) => GameConfigManager.GetIntVal(kind == Equipment ? "EquipSecretOpenLevel" : "BianstoneSecretOpenLevel");
    /// <summary>
    /// Without a role the comparison with null is false, so the kind counts as closed.
    /// </summary>
    static bool IsOpen(int kind) => Role?.mLevel >= OpenLevel(kind);

    /// <summary>
    /// Besides answering, it tells the player which level is needed, so it suits a click; IsOpen is
    /// the silent check.
    /// </summary>
    static bool MayOpen(int kind)
    {
        if (!IsOpen(kind))
            SystemText.ShowNoneSystemText(Local("TeamSecretPanel_Open", OpenLevel(kind)), 2);
        return IsOpen(kind);
    }

    void InitKinds()
    {
        foreach (var (kind, button, page) in (ReadOnlySpan<(int, string, string)>)[(Equipment, "equipBtn", "equipBtn01"), (Bianstone, "bianStoneBtn", "bianstoneBtn01")])
        {
            Child<Button>(button).GetInChildren<Text>()!.text = IsOpen(kind) ? Local("TeamSecretPanel_Enter") : Local("TeamSecretPanel_Open", OpenLevel(kind));
            BindButton(Child<Button>(button), () => ChooseKind(kind));
            BindButton(Child<Button>(page), () => ChooseKind(kind));
        }
        BindKinds();
    }

    void ChooseKind(int kind)
    {
        // The tabs are bound anew first, and the action called next comes from that fresh list.
        // Equipment, 1, takes index 0 and Bianstone, 2, takes index 1, so the order in BindKinds
        // must follow the numbers of the kinds.
        BindKinds();
        rightTabActionList[kind - 1]();
    }

    void BindKinds() => rightTabActionList = BindTab([KindTab("Tab01", Equipment), KindTab("Tab02", Bianstone)]);

    ToggleTab KindTab(string name, int kind)
    {
        var tab = Child<Button>(name);
        // The mark has the same name under both tabs, so it is searched for within the tab and not
        // in the whole panel.
        return new() { btnTab = tab, m_ActiveObj = tab.sceneObject.FindRecursively("Tab01Selected"), m_ToggleEnableAction = () => MayOpen(kind), m_ToggleAction = () => OpenKind(kind) };
    }

    /// <summary>
    /// Clearing defaultData makes ShowLevels pick the recommended place of this kind; a default
    /// left from the other kind would otherwise be shown under the wrong tab.
    /// </summary>
    void OpenKind(int kind)
    {
        (defaultData, selectSecretType) = (null, kind);
        ShowPage(details: true);
        ShowLevels(selectSecretType);
    }

    // The places of a kind

    void ClearLevels()
    {
        // Mark hangs the selection on one of the tabs, so it is taken back before they go to the
        // pool; otherwise it would go with its tab.
        Child("SelectedZoneItem").transform.AttachTo(Child("SecretInfoPanel").transform);
        foreach (var tab in levelTabList)
            PoolManagerUtils.PushPrefab(ZonePool, tab);
        levelTabList.Clear();
    }

    void ShowLevels(int kind)
    {
        if (Role is not { } role)
            return;
        // The marks are set here as well because the page can also open straight at a place,
        // without a click on a tab.
        foreach (var (name, tabKind) in (ReadOnlySpan<(string, int)>)[("Tab01", Equipment), ("Tab02", Bianstone)])
            Child<Button>(name).sceneObject.FindRecursively("Tab01Selected")!.SetActive(tabKind == kind);
        zoneDic = role.GetTeamZone(kind);
        ClearLevels();
        // Only normal places get a tab, lowest level first; the elite ones are reached through the
        // toggle.
        var levels = role.GetTeamListByType(Normal, role.GetTypeList(kind)).OrderBy(static zone => zone.LimitLevel).ToList();
        foreach (var zone in levels)
            if (PoolManagerUtils.PopPrefab(ZonePool, Child("zoneItem")) is { } tab)
                AddLevel(tab, zone);
        // A recommendation is asked for only when there are places to choose from.
        var shown = defaultData ?? (levels.Count > 0 ? role.GetRecommendData(levels) : null);
        if (shown is null)
            return; // there are no such places yet
        curTeamZone = shown;
        // The toggles are set without callbacks, since ShowSameLevel would otherwise answer and
        // change the place while it is being set up.
        Child<UIToggle>(shown.Value == Elite ? "EliteToggle" : "NormalToggle").Set(true, sendCallback: false);
        Child<UIToggle>(shown.Value == Elite ? "NormalToggle" : "EliteToggle").Set(false, sendCallback: false);
        ShowZone(shown);
        // Index counts from 1 and the list from 0, so Index 3 marks the third tab. An elite place
        // marks the normal tab in the same position, and an Index outside the list marks nothing.
        // This needs the order by level to agree with Index.
        Mark(levelTabList.ElementAtOrDefault(shown.Index - 1));
    }

    void AddLevel(SceneObject tab, TplTeamType zone)
    {
        tab.SetActive(true);
        tab.transform.AttachTo(Child("zoneItemContainer").transform);
        // The lock is only shown: the tab can still be clicked to read about the place.
        var isLocked = Role?.mLevel < zone.LimitLevel;
        tab.FindRecursively("Lock")!.SetActive(isLocked);
        tab.FindRecursively("OpenDay")!.Get<Text>()!.text = Local("ActivityOpenLevel", zone.LimitLevel);
        tab.FindRecursively("zoneName")!.Get<Text>()!.text = GetString(zone.ID, StringType.TeamName);
        // A tab from the pool may have served another place, so its click is bound to this zone
        // and this tab each time.
        BindButton(tab.Get<Button>(), () =>
        {
            curTeamZone = zone;
            // The list holds normal places only, so a choice made here goes back to normal from
            // elite.
            Child<UIToggle>("NormalToggle").Set(true, sendCallback: false);
            Child<UIToggle>("EliteToggle").Set(false, sendCallback: false);
            ShowZone(zone);
            Mark(tab);
        });
        levelTabList.Add(tab);
    }

    void Mark(SceneObject? tab)
    {
        if (tab == null)
            return;
        var mark = Child("SelectedZoneItem").transform;
        mark.AttachTo(tab.transform);
        mark.siblingIndex = 0;
    }

    /// <summary>The same place in the other difficulty, where there is one.</summary>
    void ShowSameLevel(bool isOn, int difficulty)
    {
        // Switching from one toggle to the other also reports the one going off, which is ignored.
        // Places match by Index: from normal place 2 the player comes to elite place 2, and
        // without a counterpart the page stays.
        if (!isOn || curTeamZone is not { } now || zoneDic.GetValueOrDefault(difficulty)?.Find(zone => zone.Index == now.Index) is not { } zone)
            return;
        curTeamZone = zone;
        ShowZone(zone);
    }

    // One place

    static int TimesType(TplTeamType zone) => (zone.SecretType, zone.Value) switch
    {
        (Equipment, Normal) => 1,
        (Bianstone, Normal) => 2,
        (Equipment, Elite) => 3,
        (Bianstone, Elite) => 4,
        _ => 0,
    };

    /// <summary>
    /// The number shown is the one required, not the player's own; only the colour tells whether it
    /// is reached.
    /// </summary>
    static string Judged(int wanted, bool isReached) => isReached ? LabelTool.GreenString(wanted.ToString()) : LabelTool.RedString(wanted.ToString());

    void ShowZone(TplTeamType zone)
    {
        // Without a row of times for this kind and difficulty the page keeps what it showed
        // before.
        if (Role is not { } role || TemplateManager.GetTemplateData<TeamSecretTimesData>()?.GetTemplate(TimesType(zone), allowNull: true) is not { } times)
            return;
        // This is the same search as in ShowSameLevel, so a toggle can be used only where it would
        // find a place.
        foreach (var (toggle, difficulty) in (ReadOnlySpan<(string, int)>)[("NormalToggle", Normal), ("EliteToggle", Elite)])
            Child<UIToggle>(toggle).interactable = zoneDic.GetValueOrDefault(difficulty)?.Exists(other => other.Index == zone.Index) == true;
        var used = role.teamSecretTimesRecord.GetValue(times.ID);
        // With NomalTimes 3, one extra and one normal time used, 1 is left. With one extra and
        // four normal it would be -2, and 0 is shown.
        Write("leftTimes", Local("TeamSecretRestTimes", Math.Clamp(times.NomalTimes - used.extraTimes - used.normalTimes, 0, times.NomalTimes)));
        Write("labDroppedTitle", Local(zone.Value == Normal ? "TeamSecretPanel_Level0" : "TeamSecretPanel_Level1"));
        Write("zoneName", GetString(zone.ID, StringType.TeamName));
        Write("recLevel", Local("TeamZoneRecLevel", Judged(zone.LimitLevel, role.mLevel >= zone.LimitLevel)));
        // In a team the power of all counts together against the recommendation, alone only the
        // player's own.
        var power = role.teamID != 0 ? role.teamMemberRecordData.GetTeamTotalPower() : role.power;
        Write("recPower", Local("TeamZoneRecPower", Judged(zone.RecommendPower, power >= zone.RecommendPower)));
        Write("Desc", Local(zone.TaskTarget));
        BindRawTexture(Child<UIRawImage>("bg01"), ResourceDefine.SecretItemPath + zone.ZonePic);
        var place = TemplateManager.GetTemplateData<SecretItemData>()?.GetTemplate(zone.SceneID, allowNull: true);
        // With NomalTimes 3 and ChivalryTimes 2, the dropItems are shown while 0 to 2 normal times
        // are used, FirstStarPass at 3 and 4, and nothing from 5 on. The extra times do not count
        // here.
        ShowAwards(used.normalTimes < times.NomalTimes ? place?.dropItems : used.normalTimes < times.NomalTimes + times.ChivalryTimes ? place?.FirstStarPass : null);
    }

    void ClearAwards()
    {
        foreach (var cell in awardList)
            UIManager.RecycleNormalItem(cell);
        awardList.Clear();
    }

    /// <param name="things">"id:count,id:count".</param>
    void ShowAwards(string? things)
    {
        // The old cells are given back first, or those of the last place would stay among the new
        // ones. "12:3,15:1" then makes a cell for item 12 with 3 and one for item 15 with 1.
        ClearAwards();
        foreach (var (id, count) in TemplateUtilTools.FormatKeyNumber(things ?? "", [','], [':']))
        {
            if (UIManager.CreateNormalItem(UtilsItem.GetItemInfo(id, 0), count, tip: true) is not { } cell)
                return;
            cell.transform.AttachTo(Child("itemsContainer").transform);
            awardList.Add(cell);
        }
    }
}
