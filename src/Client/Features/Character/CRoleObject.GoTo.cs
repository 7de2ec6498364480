namespace Vela.Client;

public partial class CRoleObject // links that lead to functions of the game
{
    internal const string NoPanel = "Empty";
    const int NotFromHere = 100037;
    const float NearTarget = 2, BesideOthers = 1;

    /// <summary>Whether any function that shows a panel is open to the role.</summary>
    public bool IsPanelOpen(string panelName)
    {
        if (panelName is "ChatPanel" or nameof(RoleInfoPanel) || FuncRecData.WaysTo(panelName) is not { } ways)
            return true;
        foreach (var way in ways)
            if (CheckFuncActivity(way.ID, showTip: false))
                return true;
        return false;
    }

    /// <summary>Whether the role may go a way that is offered to it.</summary>
    /// <param name="showTip">Tells the player otherwise, and what has to happen first.</param>
    public bool IsWayOpen(FuncRecTpl way, bool showTip = false) => way.GetActivateFunctionTpl() is not { } function || CheckOpen(function.FuncType, showTip);

    /// <summary>Like <see cref="IsPanelOpen"/>, and the player is told if it isn't, and what has to happen first.</summary>
    public bool CheckFuncActivityByPanelName(string panelName)
    {
        if (IsPanelOpen(panelName))
            return true;
        var first = FuncRecData.WaysTo(panelName)?.Select(static way => ActivateFunctionData.GetTplByFuncID(way.ID)).Where(static row => row?.Value > 0).MinBy(static row => row!.Level);
        SystemPrompt.ShowMsgBox(Local("Tip1"), $"{Local("FuncNotOpen")}\n{first?.GetCondition()}".TrimEnd());
        return false;
    }

    public void GoToEvent(FuncRecType type)
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(((int)type).ToString()) is { } row)
            GoToEvent(row, []);
    }

    /// <summary>Opens the panel of a function, or walks to where it is. If it isn't open yet, the player is told.</summary>
    /// <param name="param">What the caller has for the panel; only panels with rules of their own take it.</param>
    public void GoToEvent(FuncRecTpl tpl, Args param)
    {
        if (!CheckFuncActivity((AFMFunction)tpl.ActivateFunction, showTip: true))
            return;
        if (!tpl.IsThere)
        {
            TellNotThere();
            return;
        }
        if (tpl.UIPanel.Length > 0)
        {
            UIManager.HideAllTop(but: tpl.UIPanel);
            if (LinkAttribute.Of(tpl.UIPanel) is { } link)
                link(tpl.Number);
            else if (tpl.UIPanel != NoPanel && ArgumentsFor(tpl, param) is { } arguments)
                UIManager.CreatePanel(tpl.UIPanel, true, false, arguments);
            HideTip(bHideItemTip: tpl.UIPanel != NoPanel);
        }
        else if (tpl.sTargetPosition.Length > 0)
            WalkTo(tpl, TemplateUtilTools.IntParse(tpl.sTargetPosition), thenHunt: TemplateUtilTools.IntParse(tpl.Params) == 1);
    }

    /// <summary>Whether the game has a panel by now; the player is told if it hasn't.</summary>
    public static bool IsThere(string panelName)
    {
        if (UiPanelData.GetTpl(panelName) is not null)
            return true;
        TellNotThere();
        return false;
    }

    static void TellNotThere() => SystemText.ShowNoneSystemText("526", 2);

    /// <summary>What a panel is opened with; nothing when it can't be, which the player is told.</summary>
    static Args? ArgumentsFor(FuncRecTpl tpl, Args param)
    {
        Args usual = tpl.Params.Length == 0 ? [] : [tpl.Number];
        return WayInAttribute.Of(tpl.UIPanel) is { } way ? way(usual, param) : usual;
    }

    void WalkTo(FuncRecTpl way, int place, bool thenHunt)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.Normal)
        {
            SystemText.ShowNoneSystemText(NotFromHere, null);
            return;
        }
        if (DailyActivityData.GetTplByFunRec(TemplateUtilTools.IntParse(way.ID)) is { IsUnionActivity: 1 })
            sGuildFindRoleType = (GuildActivityMode)GuildLocalActivityData.GetModeByNpcID(place); // the role goes on to it in the hall
        if (Instance.Get<FirstPersonCameraControl>() is { CameraRender: false })
            UIManager.HideAllPanel(false); // the player wants to see where the role goes
        AutoMove(place, NearTarget, thenHunt ? ForceHangUp : null, BesideOthers, AutoMoveMode.PLANE);
    }
}
