/*
 * Shows one ranking at a time, with tabs to switch between rankings and jobs. Opening builds a tab
 * for each ranking to be shown and selects one; a change of ranking or job goes through QueryRank,
 * which empties the list, sets the heads and asks RankManager. The answer comes back to
 * on_rank_callback, which drops it if the selection has changed and otherwise fills the role's own
 * row and the list. Tabs and heads are borrowed from pools and must be given back, in OnLeave and
 * ClearRows.
 */
namespace Vela.Client;

/// <summary>
/// The best of the world: a tab for each ranking, some of them for each job alone, and where the role itself stands. Opened with a ranking's
/// name, or with nothing.
/// </summary>
public class RankPanel : PanelLogic
{
    /// <summary>
    /// An open tab is 58 + 198 = 256 high, which leaves room for the job buttons below its head.
    /// </summary>
    const int SUBTABNUM = 6, TabHeight = 58, activeSubHeight = 198;
    /// <summary>Answers name whom they are for: one number for each job tells them apart.</summary>
    const int AllJobs = 1, FirstJob = 10;

    /// <summary>
    /// The tabs by RankName. A ranking may be selected without being in here.
    /// </summary>
    readonly Dictionary<string, UICommonBind> leftTabDic = [];
    readonly List<SceneObject> titleLabelList = [];
    /// <summary>
    /// The rows in order of place: index 0 is place 1. Empty from each query until its answer.
    /// </summary>
    protected List<Dictionary<string, string>> data = [];
    List<Action> _chooseJob = [];
    /// <summary>
    /// There is a single set of job buttons, which moves under whichever tab is selected.
    /// </summary>
    UICommonBind subTab = null!;
    RankRow _own = null!;
    int selectedSubType;
    RankInfo? selectedType;

    /// <summary>
    /// All jobs give 1, job 3 gives 13. The number goes out with the query and comes back in the
    /// answer, where on_rank_callback compares it.
    /// </summary>
    int CustomId => selectedSubType == 0 ? AllJobs : FirstJob + selectedSubType;

    public override void OnInit()
    {
        base.OnInit();
        subTab = Child<UICommonBind>("SubTab");
        _own = RowOn(Child("MyRank"));
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        _chooseJob = BindTab([.. Enumerable.Range(0, SUBTABNUM).Select(job => new ToggleTab
        {
            btnTab = subTab.Get<Button>($"Job{job}"), m_TabText = subTab.Get<Text>($"TaskTitle{job}"), m_ToggleAction = () => ChooseJob(job),
        })], subTab.Get<Image>("SelectedNation"), subTab.Get<Text>("TaskTitle"));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Set before the first job tab is chosen, so that ChooseJob(0) finds nothing changed and
        // sends no query of its own.
        selectedSubType = 0;
        _chooseJob[0]();
        foreach (var ranking in TemplateManager.GetTemplateData<RankInfoData>()?.GetAll() ?? [])
            if (ranking.Show != 0)
                AddTab(ranking);
        foreach (var part in (ReadOnlySpan<string>)["MyRank", "NoSelfRank", "norank", "Link"])
            Show(part, false); // until there is something to say
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is [string name, ..])
        {
            // A name that the table doesn't know, or that is selected already, changes nothing.
            // Without a name the first tab is taken, but only if nothing is selected yet.
            if (RankInfoData.GetTpl(name) is { } wanted && wanted != selectedType)
                Select(wanted);
        }
        else if (selectedType is null && leftTabDic.Keys.FirstOrDefault() is { } first)
            Select(RankInfoData.GetTpl(first)!);
    }

    protected override void OnLeave()
    {
        ClearRows();
        // Forgotten so that opening the panel again with the same ranking counts as a change and
        // asks the server anew.
        selectedType = null;
        _own.Clear();
        // Must come before the tabs are pushed: the job buttons hang under one of them and would
        // go into the pool with it.
        subTab.transform.AttachTo(transform);
        foreach (var tab in leftTabDic.Values)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankTab, tab.sceneObject);
        leftTabDic.Clear();
    }

    // Which ranking

    void AddTab(RankInfo ranking)
    {
        // Without an object from the pool this ranking has no tab, but it can still be opened by
        // name.
        if (PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RankTab, Child("RankType")) is not { } made)
            return;
        var tab = made.Get<UICommonBind>()!;
        foreach (var label in (string[])["MainText", "MainTextSelected"])
            tab.Write(label, Local(ranking.Name));
        made.transform.AttachTo(Child("RankTypes").transform);
        made.SetActive(true);
        BindButton(tab.Get<Button>("MainBtn"), () => OnClickTab(ranking), ButtonAniType.none);
        leftTabDic[ranking.RankName] = tab;
        ShowJobs(tab, false);
    }

    void OnClickTab(RankInfo ranking)
    {
        // A click on another tab selects it; a click on the selected one only folds its job
        // buttons in or out, without a new query.
        if (ranking != selectedType)
            Select(ranking);
        else if (ranking.IsSub == 1)
            ShowJobs(leftTabDic[ranking.RankName], !subTab.sceneObject.activeSelf);
    }

    void Select(RankInfo ranking)
    {
        selectedType = ranking;
        QueryRank();
        // Each call also hides the shared job buttons, so the selected tab must have its turn
        // after this loop.
        foreach (var tab in leftTabDic.Values)
            ShowJobs(tab, false);
        if (!leftTabDic.TryGetValue(ranking.RankName, out var selected))
            return; // one without a tab
        subTab.transform.AttachTo(selected.Get<SceneObject>("Node")!.transform);
        ShowJobs(selected, ranking.IsSub == 1);
    }

    void ShowJobs(UICommonBind tab, bool shown)
    {
        tab.Get<LayoutElement>()!.preferredHeight = TabHeight + (shown ? activeSubHeight : 0);
        subTab.sceneObject.SetActive(shown);
    }

    void ChooseJob(int job)
    {
        if (job == selectedSubType)
            return;
        selectedSubType = job;
        QueryRank();
    }

    void QueryRank()
    {
        if (selectedType is not { } ranking)
            return;
        // Heads are appended below, so those of the ranking before must be gone first or both
        // would be shown.
        ClearRows();
        foreach (var (name, tab) in leftTabDic)
        {
            tab.Show("MainSelected", name == ranking.RankName);
            tab.Show("MainText", name != ranking.RankName);
        }
        ShowLink(ranking);
        foreach (var title in ranking.TitleStrs)
            titleLabelList.Add(RankRow.AddLabel(Child("Value"), Child("TitleSR").transform, Local(title)));
        // Without a job the short overload asks from row 1 and sends no filter. With one, an Index
        // of 0 is sent as 1, followed by the column and the number of the job.
        if (selectedSubType == 0)
            RankManager.QueryRankProp(CustomId, ranking.RankName, ranking.Index, ranking.Count, on_rank_callback);
        else
            RankManager.QueryRankProp(CustomId, ranking.RankName, ranking.Index + 1, ranking.Count, on_rank_callback, 0, "player_career", selectedSubType);
    }

    void ClearRows()
    {
        foreach (var label in titleLabelList)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankLabel, label);
        titleLabelList.Clear();
        // A new list rather than a cleared one; ShowRows then hands the scroll view no entries.
        data = [];
        ShowRows();
    }

    void ShowRows() => Child<LoopList>("ScrollView").Show([.. Enumerable.Range(0, data.Count)], (row, index) => FreshRankItemsCallBack(row.sceneObject, index, refresh: true));

    // The way to where one climbs

    void ShowLink(RankInfo ranking)
    {
        var button = Child<Button>("Link");
        // The button appears only where the ranking's Link leads to a known row. The click looks
        // it up again before it closes the panel.
        button.sceneObject.SetActive(WayOf(ranking) is not null);
        Write("LinkLabel", Local(ranking.UpBtnName));
        BindButton(button, () =>
        {
            if (WayOf(ranking) is not { } way)
                return;
            HideSelf();
            Role?.GoToEvent(way.Leads, [way.Params]);
        });
    }

    /// <summary>A row may name another one in place of a panel, and has parameters for it.</summary>
    static (FuncRecTpl Leads, string Params)? WayOf(RankInfo ranking) =>
        TemplateManager.GetTemplateData<FuncRecData>() is { } ways && ways.GetTemplate(ranking.Link, allowNull: true) is { } way
            ? (ways.GetTemplate(way.UIPanel, allowNull: true) ?? way, way.Params)
            : null;

    // Who is in it

    void on_rank_callback(ValueList args, int row, int col, int index, int start)
    {
        // After a change from job 2 to job 3 the answer for 12 may still arrive; CustomId is 13 by
        // then, so it is dropped. The name is compared as well, because rankings share these
        // numbers.
        if (!isShowing || selectedType is not { } ranking || (args.GetInt32(1, 0), args.GetString(2, "")) != (CustomId, ranking.RankName))
            return; // the player has gone on meanwhile
        data = RankManager.OnRankCallBack(args, row, col, index, start);
        ShowOwn(ranking);
        ShowRows();
        Show("norank", data.Count == 0);
    }

    void ShowOwn(RankInfo ranking)
    {
        if (Role is not { } role)
            return;
        // The role is found by its name. At index 4 its place is 5; when it isn't in the list,
        // FindIndex gives -1 and the place becomes 0, which RankRow shows as none. The values are
        // then made up from what the client knows.
        var place = data.FindIndex(row => row.GetValueOrDefault("player_name") == role.Name);
        var own = place >= 0 ? data[place] : OwnValues(role, ranking);
        Show("MyRank", own is not null);
        Show("NoSelfRank", own is null);
        if (own is not null)
            _own.Show(ranking, own, place + 1);
    }

    /// <summary>The row that the role would have; nothing when it doesn't know all of it.</summary>
    static Dictionary<string, string>? OwnValues(CRoleObject role, RankInfo ranking)
    {
        var values = new Dictionary<string, string>();
        foreach (var column in ranking.ColumnsName.Split(','))
        {
            // One unknown column is enough to give up: a ranking with "pet_id", say, shows
            // NoSelfRank rather than a row with gaps.
            if (RankRow.OwnValue(role, column) is not { } value)
                return null;
            values[column] = value;
        }
        return values;
    }

    /// <summary>Rows of the pool may come from a panel that is gone, with its labels.</summary>
    RankRow RowOn(SceneObject row) => UIManager.ViewOn<RankRow>(row).With(Child("Value"), ShowButtonList);

    protected virtual void FreshRankItemsCallBack(SceneObject row, int index, bool refresh)
    {
        // Guards against a row being drawn when nothing is selected or the data has become
        // shorter.
        if (selectedType is not { } ranking || index >= data.Count)
            return;
        RowOn(row).Show(ranking, data[index], index + 1);
        // Only rows of the list change size. The role's own row never gets this call and keeps its
        // size even for place 1.
        RowOn(row).Stand(index + 1);
    }

    static void ShowButtonList(Dictionary<string, string> row)
    {
        var name = row.GetValueOrDefault("player_name", "");
        // No menu for a row without a name or for the role itself. The team invitation is added
        // only when QueryMemByName finds nobody of that name.
        if (name.Length > 0 && name != Role?.Name)
            UIManager.CreatePanel<InteractivePanel>(true,
            [
                (IReadOnlyList<SystemBtnItem>)[InteractivePanel.GetLookRoleBtn(name), InteractivePanel.GetFriendBtn(name), .. Role?.QueryMemByName(name) is null ? [InteractivePanel.GetInviteTeamBtn(name)] : (SystemBtnItem[])[]],
                new Information(name, ""), row,
            ]);
    }
}
