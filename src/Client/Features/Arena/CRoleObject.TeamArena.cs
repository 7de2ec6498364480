namespace Vela.Client;

/// <summary>Sides in a list, or with what each has done.</summary>
public enum TeamArenaTabPlayerType { Normal, Result }

/// <summary>The pages of the tab beside the fight.</summary>
public enum TeamArenaState { None, Prepare, StepWait, Fight }

/// <summary>What the page with both sides is opened for.</summary>
public enum TeamArenaTabType { Start, Tab, Result }

/// <summary>One who fights in the team arena.</summary>
public sealed class TeamArenaTabPlayerParam
{
    public string strID = "", Name = "";
    public int CampID, Job, Sex, Level;
    public TeamArenaTabPlayerType type;
    public int Power, KillNum;
    public long Damage;
}

public partial class CRoleObject // three against three
{
    // The role is another object on each ground.
    static bool _isInTeamArena;
    /// <summary>The page with the sides may still load when the fight begins.</summary>
    static long _teamArenaEnd;
    /// <summary>Until then it may still be anywhere.</summary>
    static double _teamArenaOpens;

    internal static long SecondsUntilTeamArena => (long)Math.Max(0, Math.Ceiling(_teamArenaOpens - Clock.RealTime));

    /// <summary>From the count-down before the first floor until the role is out.</summary>
    public bool IsInTeamArena { get => _isInTeamArena; private set => _isInTeamArena = value; }
    public UserDelegate OnTeamArenaHPChanged { get; } = new();

    static PlayerMainPanel? Hud => UIManager.GetPanelScript<PlayerMainPanel>();

    public void OnStartTeamArenaReady(long cutdown)
    {
        (IsInTeamArena, _teamArenaOpens) = (true, Clock.RealTime + cutdown);
        GameSceneManager.mSceneChanged.AppendCalls(OnLeftTeamArena);
        if (Hud.Alive() is not { } hud)
            return;
        hud.oriShowTab = PlayerMainPanel.SpecialTab.TeamArenaSidePanel;
        hud.OpenSpecialTab(PlayerMainPanel.SpecialTab.TeamArenaSidePanel, [TeamArenaState.Prepare, cutdown]);
    }

    /// <summary>The server may have no time to say so: whoever loses the line comes back elsewhere.</summary>
    static void OnLeftTeamArena(Args? args)
    {
        if (GameSceneManager.GetSceneMode() == SceneMode.MultiArena || Clock.RealTime < _teamArenaOpens)
            return;
        GameSceneManager.mSceneChanged.RemoveCalls(OnLeftTeamArena);
        EndTeamArena();
    }

    static void EndTeamArena()
    {
        _isInTeamArena = false;
        if (Hud.Alive() is not { } hud)
            return;
        hud.oriShowTab = PlayerMainPanel.SpecialTab.NULL;
        CloseTeamArenaTab(hud);
    }

    static void CloseTeamArenaTab(PlayerMainPanel hud)
    {
        if (hud.GetSpecialTabScript<TeamArenaSidePanel>() != null)
            hud.CloseSpecialTab(PlayerMainPanel.SpecialTab.TeamArenaSidePanel);
    }

    public void OnGetTeamArenaTabInfo(int selfCamp, long cutDown, List<TeamArenaTabPlayerParam> showParams)
    {
        _teamArenaEnd = cutDown;
        UIManager.HidePanel(nameof(MyTeamPanel));
        UIManager.CreatePanel<TeamArenaTabPanel>(true, [TeamArenaTabType.Start, selfCamp, cutDown, showParams]);
    }

    /// <summary>The floor begins, after a last count-down.</summary>
    public void OnStartFight(int fightCutDown)
    {
        UIManager.CreatePanel<CountDownPanel>(true, [(long)UtilTools.GetTotleSeconds() + fightCutDown]);
        Hud.Alive()?.OpenSpecialTab(PlayerMainPanel.SpecialTab.TeamArenaSidePanel, [TeamArenaState.Fight, _teamArenaEnd]);
    }

    public void OnGetTeamArenaResultInfo(int camp, List<TeamArenaTabPlayerParam> showParams) =>
        UIManager.CreatePanel<TeamArenaTabPanel>(true, [TeamArenaTabType.Result, camp, showParams]);

    public void OnStartStepCutDown(long cutdown, int step) =>
        Hud.Alive()?.OpenSpecialTab(PlayerMainPanel.SpecialTab.TeamArenaSidePanel, [TeamArenaState.StepWait, cutdown, step]);

    /// <summary>The leader goes there. Does this one come along?</summary>
    public void OnMsgTeamArenaFollow() =>
        Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox(Local("323"), Local("324"), PromptType.Style.CANCEL_OK,
            static _ => MessageHandler.OnFollowArena(1), funCancel: static _ => MessageHandler.OnFollowArena(0), sureText: "573"));

    public void OnEndTeamArena() => EndTeamArena();

    public void TeamArenaHPChanged(int leftNum_self, float leftHP_self, int leftNum_enemy, float leftHP_enemy) =>
        OnTeamArenaHPChanged.ExecuteCalls([leftNum_self, leftHP_self, leftNum_enemy, leftHP_enemy]);

    /// <summary>All is over but for the way out.</summary>
    public void OnTeamArenaEnd()
    {
        if (Hud.Alive() is { } hud)
            CloseTeamArenaTab(hud);
    }
}
