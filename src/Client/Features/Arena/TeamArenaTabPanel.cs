/*
 * Shows both sides of the team arena, with the role's own always on the left. OnOpen tells its
 * three uses apart by the type in front and takes the rest by the shape of the arguments; what a
 * shape doesn't carry stays as it was. Then ShowView sets the marks and the closing timer, and
 * ShowMembers deals the fighters out to the cells. The side panel reads endTime and members from
 * here, so both must outlast a closed view.
 */
namespace Vela.Client;

/// <summary>Both sides of the team arena: before the fight, during it, and with what each has done. It stays loaded, as the tab beside the fight asks it.</summary>
public sealed class TeamArenaTabPanel : PanelLogic
{
    const string TeamArenaTabAutoCloseTimer = nameof(TeamArenaTabAutoCloseTimer);
    const int SecondsToSee = 3, OfSide = 3;
    static readonly Vector3 POS_LEFT = new(-326, 186, 0), POS_RIGHT = new(326, 186, 0);

    TeamArenaTabPlayerItem[] item_LeftMembers = [], item_RightMembers = [];
    SceneObject obj_State = null!, trs_Win = null!, trs_Lose = null!;
    TeamArenaTabType curType;
    int selfCampID, victoryCamp;

    /// <summary>When the fight ends, as a second of the day.</summary>
    public long endTime { get; private set; }
    /// <summary>All whom the last message named.</summary>
    public List<TeamArenaTabPlayerParam> members { get; private set; } = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), () =>
        {
            // At the start the button does nothing; that view goes by its timer.
            if (curType is TeamArenaTabType.Tab or TeamArenaTabType.Result)
                HideSelf();
        });
        (item_LeftMembers, item_RightMembers) = (Cells("Left"), Cells("Right"));
        (obj_State, trs_Win, trs_Lose) = (Child("obj_State"), Child("obj_Win"), Child("obj_Lose"));
        obj_State.SetActive(false);
    }

    TeamArenaTabPlayerItem[] Cells(string side) => [.. Enumerable.Range(1, OfSide).Select(i =>
    {
        var cell = Child($"item_{side}Player{i}").Add<TeamArenaTabPlayerItem>();
        cell.Init();
        return cell;
    })];

    /// <summary>
    /// A panel that is already open gets its new arguments this way and must read them as fully as
    /// on opening.
    /// </summary>
    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Without a type in front the former view stays as it is.
        if (showParams is not [TeamArenaTabType type, ..])
            return;
        curType = type;
        // Only the message before the fight names the camp itself and overrides this; the other
        // two shapes rely on the role.
        selfCampID = Role?.teamArenaCamp ?? 0;
        // Four values come before the fight, three with the result and two from the tab. The last
        // two leave endTime alone, so the fight's clock can still ask for it.
        switch (showParams)
        {
            case [_, int camp, long end, List<TeamArenaTabPlayerParam> fighters]:
                (selfCampID, endTime, members) = (camp, end, fighters);
                break;
            case [_, int winner, List<TeamArenaTabPlayerParam> fighters]:
                (victoryCamp, members) = (winner, fighters);
                break;
            case [_, List<TeamArenaTabPlayerParam> fighters]:
                members = fighters;
                break;
        }
        ShowView();
        ShowMembers();
    }

    void ShowView()
    {
        var isResult = curType == TeamArenaTabType.Result;
        obj_State.SetActive(curType == TeamArenaTabType.Start);
        trs_Win.SetActive(isResult);
        trs_Lose.SetActive(isResult);
        // Own fighters are on the left, so the mark of victory goes there if the camps match, and
        // the two change places if not.
        var hasWon = selfCampID == victoryCamp;
        (trs_Win.transform.localPosition, trs_Lose.transform.localPosition) = hasWon ? (POS_LEFT, POS_RIGHT) : (POS_RIGHT, POS_LEFT);
        // The shares live in the side panel, so they can be told only while it is there; otherwise
        // both texts stay empty.
        var side = isResult ? UIManager.GetPanelScript<PlayerMainPanel>()?.GetSpecialTabScript<TeamArenaSidePanel>() : null;
        Write("txt_hpLeft", Health(side?.hpLeft));
        Write("txt_hpRight", Health(side?.hpRight));
        foreach (var group in (ReadOnlySpan<string>)["trans_Left", "trans_Right"])
            Child(group).transform.localPosition = Vector3.Zero;
        // Stopped first, or the timer of the view before could close this one too early.
        TimerManager.Destroy(TeamArenaTabAutoCloseTimer);
        // The start and the result close by themselves after three seconds; the tab stays until
        // the player closes it.
        if (curType != TeamArenaTabType.Tab)
            TimerManager.AddTimer(TeamArenaTabAutoCloseTimer, SecondsToSee, _ => HideSelf());
    }

    /// <summary>Without the tab nobody knows, and nothing is said.</summary>
    static string Health(float? share) => share is { } known ? Local("440", (int)(known * 100)) : "";

    void ShowMembers()
    {
        // Whoever isn't of the own camp counts as an enemy, so both lists depend on selfCampID
        // being set before.
        var (own, enemies) = (members.FindAll(one => one.CampID == selfCampID), members.FindAll(one => one.CampID != selfCampID));
        // Uneven sides are only logged and still shown: Fill leaves out a fourth fighter and hides
        // the cells that nobody takes.
        if (own.Count != OfSide || enemies.Count != OfSide)
            LogHelper.Debug($"[TeamArena] error: {own.Count} against {enemies.Count}");
        Fill(item_LeftMembers, own);
        Fill(item_RightMembers, enemies);
    }

    static void Fill(TeamArenaTabPlayerItem[] cells, List<TeamArenaTabPlayerParam> fighters)
    {
        for (var i = 0; i < cells.Length; i++)
            if (i < fighters.Count)
                cells[i].Open([fighters[i]]);
            else
                cells[i].Hide();
    }

    protected override void OnLeave() => TimerManager.Destroy(TeamArenaTabAutoCloseTimer);
}

/// <summary>One of them.</summary>
public sealed class TeamArenaTabPlayerItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [TeamArenaTabPlayerParam data])
            return;
        // Power belongs to the view before and during the fight, kills and damage to the result.
        // What doesn't apply is written empty, as the cell is used again and would keep its old
        // text.
        var isResult = data.type == TeamArenaTabPlayerType.Result;
        Write("txt_Name", data.Name);
        Write("txt_Lv", data.Level.ToString());
        Write("txt_FightPower", isResult ? "" : Local("392", data.Power));
        Write("txt_KillNum", isResult ? Local("390", data.KillNum) : "");
        Write("txt_Damage", isResult ? Local("391", data.Damage) : "");
        BindPhoto(Child<UIImage>("Photo"), data.Name, "", data.Job, data.Sex);
    }
}
