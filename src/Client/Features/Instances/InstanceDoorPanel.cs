/*
 * Lets a player pick one floor of a team adventure and enter it alone, with the team or through
 * matching. InstanceDoorPanel turns each template row into a DoorParam through Describe, and the
 * list opens a DoorItem for it; a click travels back through the param's onClick to OnChooseIns.
 * The choice is kept as an index into _floors, so that list must be built before anything is
 * chosen or drawn. Concrete doors supply only their type, their floors and their description.
 * SetOffTogether and Match are static and take all they need as arguments, so they work without an
 * open door.
 */
namespace Vela.Client;

/// <summary>A floor as its row shows it.</summary>
public abstract class DoorParam<TRow, TItem> where TRow : TeamInstaceStagesTpl
{
    public delegate void ClickCallBack(TItem item);

    public int insID, unLockLv;
    public required TRow tpl;
    public ClickCallBack? onClick;
}

/// <summary>The row of a floor: its number, and the level that opens it.</summary>
public abstract class DoorItem<TRow, TItem, TParam> : SubPanelLogic where TRow : TeamInstaceStagesTpl where TItem : DoorItem<TRow, TItem, TParam> where TParam : DoorParam<TRow, TItem>
{
    public TParam? data { get; private set; }
    public bool IsSelect
    {
        get;
        // Stores the value and shows the mark in one step, so the two cannot drift apart.
        set => Show("gameObject_SelectMark", field = value);
    }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_InsItem"), OnClickButton, ButtonAniType.none);
        IsSelect = false;
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [TParam floor])
            return;
        data = floor;
        Write("txt_Title", floor.insID.ToString());
        Follow(OnLvChanged, Role?.ChangesOf("Level"));
        OnLvChanged();
    }

    void OnClickButton() => data?.onClick?.Invoke((TItem)this);

    void OnLvChanged()
    {
        // A comparison with null is false, so without a role or a floor the row counts as open. At
        // level 30 a floor for level 35 is locked and its number turns red.
        var isLocked = Role?.mLevel < data?.unLockLv;
        Show("sign_Lock", isLocked);
        var level = data?.unLockLv.ToString() ?? "";
        Write("txt_Level", isLocked ? LabelTool.RedString(level) : LabelTool.BattleYellow(level));
    }
}

/// <summary>A door with several floors behind it: one is chosen, and entered alone, with the team, or with members whom the server finds.</summary>
public abstract class InstanceDoorPanel<TRow, TItem, TParam> : PanelLogic
    where TRow : TeamInstaceStagesTpl where TItem : DoorItem<TRow, TItem, TParam>, new() where TParam : DoorParam<TRow, TItem>
{
    const string AutoMatch = "AutoMatch";

    IReadOnlyList<TParam> _floors = [];
    /// <summary>Its place in the list; -1 for none.</summary>
    int _chosen = -1;
    int matchState;

    protected abstract TeamInstanceType Type { get; }
    protected abstract IEnumerable<TRow> Floors { get; }
    /// <summary>Without an open floor the first one is chosen all the same.</summary>
    protected virtual bool ShowsLocked => false;
    /// <summary>
    /// Runs for every floor at each opening. It has to fill unLockLv, from which the first choice
    /// is made, and onClick, without which a click on the row does nothing.
    /// </summary>
    protected abstract TParam Describe(TRow floor);

    /// <summary>
    /// Index -1 lies outside the list and gives null, which the join and match methods take as
    /// nothing to do.
    /// </summary>
    TRow? Chosen => _floors.ElementAtOrDefault(_chosen)?.tpl;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Match"), OnMatch, rest: 1);
        BindButton(Child<Button>("btn_TeamJoin"), OnJoinTeam, rest: 2);
        BindButton(Child<Button>("btn_Single"), OnJoinSingle, rest: 2);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _floors = [.. Floors.Select(Describe)];
        // The choice is made on opening only. A later rise in level refreshes the details and
        // buttons but leaves the chosen floor as it is.
        _chosen = GetBestOption(Role?.mLevel ?? 0, [.. _floors.Select(static floor => floor.unLockLv)]);
        if (_chosen < 0 && ShowsLocked && _floors.Count > 0)
            _chosen = 0;
        Follow(ShowInstanceInfo, Role?.ChangesOf("Level"), Role?.teamInsChallengeRecordData);
        Follow(OnMatchStateChanged, Role?.ChangesOf(AutoMatch));
        OnMatchStateChanged();
        ShowFloors();
        ShowInstanceInfo();
    }

    /// <summary>The highest floor that a level opens; -1 for none.</summary>
    internal static int GetBestOption(int level, int[] unlocks)
    {
        var best = -1;
        // Expects the levels in rising order and looks for the step where the next one is too
        // high. For 10, 20, 30 and level 25 that is index 1; level 40 gives the last index, level
        // 5 gives -1, and so does an empty list.
        for (var i = 0; i < unlocks.Length; i++)
            if (unlocks[i] <= level && (i == unlocks.Length - 1 || unlocks[i + 1] > level))
                best = i;
        return best;
    }

    void ShowFloors() => Child<LoopList>("scroll_Levels").Show([.. _floors.Index()], (TItem row, (int Index, TParam Floor) entry) =>
    {
        row.Open([entry.Floor]);
        // Set for each row on every pass, because a new choice must also take the mark off the old
        // row.
        row.IsSelect = entry.Index == _chosen;
    }, of: _floors, from: _chosen);

    protected void OnChooseIns(TItem item)
    {
        // Params have no equality of their own, so this finds the very object that the row was
        // opened with. A locked floor can be chosen too; only its buttons stay off.
        _chosen = Array.IndexOf([.. _floors], item.data);
        ShowFloors();
        ShowInstanceInfo();
    }

    void ShowInstanceInfo()
    {
        var (floor, level) = (Chosen, Role?.mLevel ?? 0);
        Show("Details", floor is not null);
        // Tries are counted for the whole type, so all its floors draw on the same number. With
        // FreeTime 3 and one try used, the text reads 2/3.
        var left = floor is null ? 0 : floor.FreeTime - (Role?.teamInsChallengeRecordData.GetTotalTimesByInsType((int)Type) ?? 0);
        // The buttons are set before the early return, so that they are also switched off when no
        // floor is chosen.
        foreach (var button in (ReadOnlySpan<string>)["btn_Match", "btn_TeamJoin", "btn_Single"])
            Child<Button>(button).interactable = floor is not null && level >= floor.OpenLevel && left > 0;
        if (floor is null)
            return;
        Write("txt_TimeLimit", $"{left}/{floor.FreeTime}", left > 0);
        Write("txt_LVLimit", Local("49", floor.OpenLevel), level >= floor.OpenLevel);
        Child<ItemRow>("scroll_Rewards").Show(floor.RewardID);
    }

    void Write(string child, string text, bool holds) => Write(child, holds ? LabelTool.BlueString(text) : LabelTool.RedString(text));

    void OnMatchStateChanged()
    {
        // Zero means that no search is running; OnMatch relies on this to decide whether a click
        // begins or ends one.
        matchState = ExpRaidPanel.Read(AutoMatch);
        Write("txt_FastMatch", Local(matchState == 0 ? "325" : "326"));
    }

    void OnJoinTeam()
    {
        if (Chosen is { } floor)
            SetOffTogether(floor.TeamType, () => MessageHandler.OnRequestInstanceZoneStart((int)Type, floor.ID, true));
    }

    /// <summary>With the team at once; who is alone in one is asked first, and who has none is offered one.</summary>
    internal static void SetOffTogether(int teamType, Action start)
    {
        if (Role is not { } role)
            return;
        // Creating a team does not set off by itself: the player has to press the button again. An
        // empty member list is taken as being alone in the team, which needs a yes before the
        // start.
        if (role.teamID == 0)
            Ask("578", () => MessageHandler.OnLogicTeamCreate(teamType));
        else if (role.GetTeamMemberList().Count > 0)
            start();
        else
            Ask("561", start);
    }

    static void Ask(string text, Action then) => SystemPrompt.ShowMsgBox("Tip1", Local(text), PromptType.Style.CANCEL_OK, _ => then(), sureText: "573");

    void OnJoinSingle()
    {
        if (Chosen is { } floor)
            MessageHandler.OnRequestInstanceZoneStart((int)Type, floor.ID, false);
    }

    void OnMatch()
    {
        if (Chosen is { } floor)
            Match(matchState == 0, floor.TeamType);
    }

    /// <summary>Looks for members, or no longer; the pages of teams show how it goes.</summary>
    internal static void Match(bool begin, int teamType)
    {
        MessageHandler.OnLogicTeamAutoMatch(begin ? 1 : 0, teamType);
        // Ending a search opens nothing. After beginning one, a role with a team sees its own
        // team, and one without sees the list for this team type.
        if (!begin || Role is not { } role)
            return;
        if (role.teamID != 0)
            UIManager.CreatePanel<MyTeamPanel>();
        else
            UIManager.CreatePanel<TeamPanel>(true, [teamType]);
    }
}

public sealed class LibraryDoorParam : DoorParam<TeamInstaceKnowledgeTpl, LibraryDoorItem>;
public sealed class LibraryDoorItem : DoorItem<TeamInstaceKnowledgeTpl, LibraryDoorItem, LibraryDoorParam>;

/// <summary>The library in the bell tower: chalk for skills.</summary>
public sealed class LibraryDoorPanel : InstanceDoorPanel<TeamInstaceKnowledgeTpl, LibraryDoorItem, LibraryDoorParam>
{
    protected override TeamInstanceType Type => TeamInstanceType.Team_Knowledge;
    /// <summary>
    /// A missing table gives no floors, which leaves an empty list and hidden details.
    /// </summary>
    protected override IEnumerable<TeamInstaceKnowledgeTpl> Floors => TemplateManager.GetTemplateData<TeamInstaceKnowledgeData>()?.GetAll() ?? [];
    protected override LibraryDoorParam Describe(TeamInstaceKnowledgeTpl floor) => new() { insID = floor.ID, unLockLv = floor.OpenLevel, tpl = floor, onClick = OnChooseIns };
}

public sealed class MuhonDoorParam : DoorParam<TeamInstaceDemonTpl, MuhonDoorItem>;
public sealed class MuhonDoorItem : DoorItem<TeamInstaceDemonTpl, MuhonDoorItem, MuhonDoorParam>;

/// <summary>The palace where echoes live.</summary>
public sealed class MuhonDoorPanel : InstanceDoorPanel<TeamInstaceDemonTpl, MuhonDoorItem, MuhonDoorParam>
{
    protected override TeamInstanceType Type => TeamInstanceType.Team_Demon_Palace;
    protected override IEnumerable<TeamInstaceDemonTpl> Floors => TemplateManager.GetTemplateData<TeamInstaceDemonData>()?.GetAll() ?? [];
    /// <summary>
    /// A role below every level still sees the details of the first floor, with the needed level in
    /// red and the buttons off.
    /// </summary>
    protected override bool ShowsLocked => true;
    protected override MuhonDoorParam Describe(TeamInstaceDemonTpl floor) => new() { insID = floor.ID, unLockLv = floor.OpenLevel, tpl = floor, onClick = OnChooseIns };
}
