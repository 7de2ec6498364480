/*
 * Shows the role's power against what its level asks for, and a list of groups that unfold into
 * entries. OnRefresh builds everything: it settles where to begin, copies a group for each type in
 * the table, and unfolds one through ShowSubItems, which chooses an entry and so fills the items.
 * The place to begin is static and outlives the panel: OnLeave stores it, OnClickHide clears it.
 * The rank comes later, through RankManager.MyRank.
 */
namespace Vela.Client;

/// <summary>
/// The guide to more power: how strong the role is for its level, and in groups what it could do about that. Opened with a
/// group and the place of an entry there, or with nothing.
/// </summary>
public sealed partial class StrongerPanel : PanelLogic
{
    public enum ActivityType { EquipEnhance = 1, GemMount, EquipWear, Ride, Wing, JadeLevel, GodWeaponUnLock, ServantStep, Train, GodWeaponLevel, RuneLevel, RuneQuailty }

    const string RankList = "player_fight_power_rank_list", RowPool = "Prefab_PromotePower";
    const int Nothing = -1, HowFar = 0; // the group that measures

    /// <summary>Where the next opening begins, and for which role.</summary>
    static int openFid, openSid;
    /// <summary>
    /// Name of the role that opened it last; another role doesn't inherit the stored place.
    /// </summary>
    static string _opener = "";

    readonly Dictionary<int, UIRect> _groups = [];
    readonly Dictionary<int, SceneObject> _places = []; // of the entries below a group
    /// <summary>
    /// Entry rows are shared by all groups and move to whichever is unfolded; only ClearGroups
    /// destroys them.
    /// </summary>
    readonly List<SceneObject> listSubItems = [], listItems = [];
    int curFid = Nothing, curSid = Nothing;
    float orgItemHeight, orgSubItemHeight;
    EngineObject? _picture;

    static PromoteActivityData? Guide => TemplateManager.GetTemplateData<PromoteActivityData>();

    Text Text(string name) => Child<Text>(name);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnClose"), OnClickHide);
        (orgItemHeight, orgSubItemHeight) = (Child("StrongerItem").rect!.size.Y, Child("SubStrongerItem").rect!.size.Y);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Listens before OnRefresh asks for the rank, so that the answer can't be missed.
        RankManager.MyRank.Add(OnRank);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Two numbers win over the stored place; without them a role that differs from the last
        // opener starts at 0, 0, and the same role goes on where it was.
        if (showParams is [int group, int entry])
            (openFid, openSid) = (group, entry);
        else if (_opener != Role?.Name)
            (openFid, openSid) = (0, 0);
        _opener = Role?.Name ?? "";
        (curFid, curSid) = (Nothing, Nothing);
        // curFid has to be Nothing by now: if it still held the group to open, ShowSubItems would
        // take the call for a second tap and fold it.
        ClearGroups();
        foreach (var fid in Guide.Alive()?.GetTotalType() ?? [])
            AddGroup(fid);
        ShowPower();
        ShowSubItems(openFid);
        (openFid, openSid) = (0, 0);
    }

    /// <summary>The next opening comes back to what shows now, unless the player closed it, or has folded all groups.</summary>
    protected override void OnLeave()
    {
        RankManager.MyRank.Remove(OnRank);
        (openFid, openSid) = curFid == Nothing ? (0, 0) : (curFid, Math.Max(0, curSid));
        ClearGroups();
        AssetManager.Unload(_picture);
        _picture = null;
    }

    public void OnClickHide()
    {
        // Goes first, because leaving stores the current place, which the zeros then overwrite.
        HideSelf();
        (openFid, openSid) = (0, 0);
    }

    // How strong the role is

    void ShowPower()
    {
        if (Role is not { } role)
            return;
        Text("Value1").text = role.mLevel.ToString();
        Text("Value3").text = role.power.ToString();
        var wanted = TemplateManager.GetTemplateData<LevelFightPowerData>()?.GetTemplate(role.mLevel, allowNull: true)?.Power ?? 0;
        Show("Rating", wanted > 0); // nobody knows for this level
        // Stays empty until the answer to the query reaches OnRank.
        Text("MyRank").text = "";
        RankManager.QueryMyRankProp(RankList);
        if (wanted <= 0)
            return;
        // Power 900 where 1000 is wanted gives 0.9, so High: text 334 and picture strongstate3.
        var state = Growth.Rate((double)role.power / wanted);
        Text("Value5").text = wanted.ToString();
        Text("Value4").text = Local((331 + state).ToString());
        // A refresh can come without OnLeave between, so the picture before is let go here too.
        AssetManager.Unload(_picture);
        _picture = AssetManager.Load($"UI/Textures/strongstate{state}", AssetManager.TYPERES.ETE_TEXTURE2D_PNG);
        Child<UIRawImage>("StarImg").texture = _picture.Alive() as Texture;
    }

    void OnRank((int Rank, int Total) mine) => RefreshRankInfo(mine.Rank, mine.Total);

    /// <summary>
    /// Rank 25 of 1000 gives "97.50%". No rank, or the last one with its 0 percent, leaves the text
    /// empty.
    /// </summary>
    public void RefreshRankInfo(int rank, int total) => Text("MyRank").text = Growth.Beaten(rank, total) is > 0 and var percent
        ? Local("336", FormattableString.Invariant($"{percent:0.00}%")) : "";

    // The groups and their entries

    void AddGroup(int fid)
    {
        var group = EngineObject.Copy(Child("StrongerItem"));
        group.transform.AttachTo(Child("ItemContent").transform);
        group.SetActive(true);
        var names = group.Get<UICommonBind>()!;
        names.Write("Item/Text", GetString(fid, StringType.PromoteName));
        BindButton(names.Get<Button>("Item"), () => ShowSubItems(fid));
        (_groups[fid], _places[fid]) = (group.rect!, names.Get<SceneObject>("ItemParent")!);
        SetHeight(group.rect!, orgItemHeight);
    }

    /// <summary>Unfolds a group, or folds it when it is open, and shows its first entry or the wanted one.</summary>
    void ShowSubItems(int fid)
    {
        if (_groups.TryGetValue(curFid, out var before))
            SetHeight(before, orgItemHeight);
        foreach (var item in listSubItems)
            item.SetActive(false);
        if (!_groups.TryGetValue(fid, out var group))
            return;
        // A second tap only folds: the items beside it stay, which is why their buttons remember
        // their group themselves.
        if (fid == curFid)
        {
            curFid = Nothing;
            return;
        }
        curFid = fid;
        var rows = Guide.Alive()?.GetSubType(fid) ?? [];
        for (var i = 0; i < rows.Count; i++)
        {
            // Copies are made only when a group has more entries than any before it.
            if (i >= listSubItems.Count)
                listSubItems.Add(EngineObject.Copy(Child("SubStrongerItem")));
            var (item, sid) = (listSubItems[i], rows[i].sid);
            item.transform.AttachTo(_places[fid].transform);
            item.transform.SetAsLastSibling(); // some lie there already
            item.SetActive(true);
            item.Get<UICommonBind>()!.Write("Text", GetString($"{fid}{sid}", StringType.PromoteName));
            void Choose()
            {
                Mark(item);
                ShowItems(sid);
            }
            BindButton(item.Get<Button>(), Choose);
            // Compares the place in the list, while OnLeave stores the sid; that works because
            // sids count 0, 1, 2 in the table's order. After the opening openSid is 0, so a tap
            // chooses the first entry.
            if (i == openSid)
                Choose();
        }
        // With heights of 60 and 40, three entries make 180.
        SetHeight(group, orgItemHeight + orgSubItemHeight * rows.Count);
    }

    static void SetHeight(UIRect rect, float height) => rect.sizeDelta = rect.sizeDelta with { Y = height };

    void Mark(SceneObject item)
    {
        Child("Selected").transform.AttachTo(item.transform);
        Child("Selected").transform.SetAsFirstSibling();
        Show("Selected", true);
    }

    void ClearGroups()
    {
        GiveItemsBack();
        // Taken out of the entry it marks before that is destroyed, or the marker would be lost
        // with it.
        Child("Selected").transform.AttachTo(transform);
        Show("Selected", false);
        foreach (var item in listSubItems)
            EngineObject.Destroy(item);
        foreach (var group in _groups.Values)
            EngineObject.Destroy(group.sceneObject);
        listSubItems.Clear();
        _groups.Clear();
        _places.Clear();
    }
}
