/*
 * Covers the crazy war from the way in to the way out. CrazyPlatformPanel asks the player and
 * sends the request to enter; in the wild scene PlayerMainPanel opens the side tab with a
 * countdown and undoes both at the next scene change. CrazyWarUIPanel, in that tab, follows the
 * role's Wildness properties and sends the role to towers or players. After the last stage it
 * calls back to PlayerMainPanel to show the way out. Countdowns need the corrected time, so they
 * wait for CorrectionTime if it is not known yet.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // in the crazy war
{
    /// <summary>
    /// The row in DailyActivityData. CrazyPlatformPanel has the same number as Activity, and the
    /// two must agree.
    /// </summary>
    const int CrazyActivity = 34;

    [SceneShape(SceneMode.WildScene)]
    void OnEnterCrazyFight()
    {
        // Whatever is set up here is taken back by OnExitCrazyFight at the next change of scene.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitCrazyFight);
        oriShowTab = SpecialTab.CrazyWarUIPanel;
        OpenSpecialTab(oriShowTab);
        // Before the time is known the remaining time cannot be reckoned, so the countdown is left
        // to OnCrazyTimerCorrent.
        if (UtilTools.SynTimer)
            RefreshCrazyTimeDown();
        else
            UtilTools.CorrectionTime.AppendCalls(OnCrazyTimerCorrent);
    }

    void OnCrazyTimerCorrent(Args? args)
    {
        // Takes itself off first, so that later corrections do not start it again.
        UtilTools.CorrectionTime.RemoveCalls(OnCrazyTimerCorrent);
        // Ends that are past come out negative and are dropped, and the nearest of the rest
        // counts: of -50, 300 and 4000 it is 300. A missing row, an activity that is over, or no
        // end to come gives 0.
        RefreshCrazyTimeDown();
        CRoleObject.ForceHangUp();
    }

    /// <summary>Until the next of its ends.</summary>
    void RefreshCrazyTimeDown() =>
        StartTimeDownPart(DailyActivityData.GetTpl(CrazyActivity) is not { } row || Role?.CheckOver(row) == true ? 0
            : row.sEndTime.Split(',').Select(static end => UtilTools.GetTimeWithoutWeekday(end)).Where(static left => left >= 0).DefaultIfEmpty(0).Min(), OnClickQuitCrazyFight);

    static void OnClickQuitCrazyFight() =>
        SystemPrompt.ShowMsgBox("", Local("670"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicLeaveWFScene(), sureText: "573");

    void OnExitCrazyFight(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitCrazyFight);
        // The scene may be left before the time was known. The waiting call would then start this
        // countdown in another scene.
        UtilTools.CorrectionTime.RemoveCalls(OnCrazyTimerCorrent);
        oriShowTab = SpecialTab.NULL;
        CloseSpecialTab(SpecialTab.CrazyWarUIPanel);
        HideTimeDown();
    }
}

/// <summary>The way into the crazy war, once a day.</summary>
public sealed class CrazyPlatformPanel : PanelLogic
{
    const int Activity = 34;

    bool isJoin;
    /// <summary>
    /// Begin must agree before the request to enter is sent.
    /// </summary>
    OneRequest _join;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("ButtonClose"), HideSelf);
        BindButton(Child<Button>("Btn_FirstReward"), static () => UIManager.CreatePanel<PreviewAwardPanel>(true, [UtilsItem.ConvertToList(GameConfigManager.GetIntVal("CrazyPlatformReward"), 1, 1, 1, 1)]));
        // The text is picked at the tap: 704 if the role has team members, otherwise 669, also
        // without a role.
        BindButton(Child<Button>("ButtonJoin"), () => SystemPrompt.ShowMsgBox("", Local(Role?.teamMemberRecordData.GetTeamMamberNum() > 0 ? "704" : "669"), PromptType.Style.CANCEL_OK, _ =>
        {
            if (_join.Begin())
                MessageHandler.OnLogicEnterWFScene();
        }, sureText: "573"));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Entering changes the scene, which closes this panel without further ado.
        Listeners.Add(GameSceneManager.mSceneChanged, HideSelf);
        Listeners.Add(Role, "WildnessJoin", changed => ShowJoin(), now: true);
        var row = DailyActivityData.GetTpl(Activity);
        Write("TextEventTimeNum", GetString(row?.sTimeLimit ?? "", StringType.Null));
        Child<ItemRow>("RewardRoot").Show(row is null ? [] : BeTopPanel.WithoutNumbers(UtilsItem.ConvertToList(row.ItemsID, 1, 1, 1, 1)));
    }

    void ShowJoin()
    {
        // A 1 means that the entry is used up. The count below shows what is left, so it turns
        // from "1/1" to "0/1".
        isJoin = Role?.ReadInt("WildnessJoin") == 1;
        Show("DoneIcon", isJoin);
        Write("TextEventCountNum", isJoin ? "0/1" : "1/1");
    }
}

/// <summary>Beside the crazy war: the stage, what it has brought, and ways to where there is somebody to fight.</summary>
public sealed class CrazyWarUIPanel : SubPanelLogic
{
    const string CRAZYWARUIPANELTIMERKEY = nameof(CRAZYWARUIPANELTIMERKEY);
    /// <summary>
    /// On the ground, a role within this distance of a tower counts as being there already.
    /// </summary>
    const float AtTower = 17;

    int curStage, curScore;
    /// <summary>
    /// Read from the configuration at the first use of GotoTower and kept from then on.
    /// </summary>
    Vector3[]? towers;

    static WildnessStageAwardData? Stages => TemplateManager.GetTemplateData<WildnessStageAwardData>();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("GotoBuild"), GotoTower);
        BindButton(Child<Button>("GotoPlayer"), GotoPlayer);
        BindButton(Child<Button>("HelpBtn"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["CrazyWildWar"]));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        foreach (var (property, changed) in (ReadOnlySpan<(string, Action)>)[("WildnessStage", ShowStage), ("WildnessScore", ShowScore), ("WildnessAddExp", ShowExp), ("WildnessLiveAwardTime", ShowNextAward)])
            Listeners.Add(Role, property, _ => changed(), now: true);
    }

    /// <summary>
    /// The waiting time call and the timer are not among the Listeners, so they are ended by hand.
    /// </summary>
    public override void OnClose()
    {
        base.OnClose();
        UtilTools.CorrectionTime.RemoveCalls(OnTimeKnown);
        TimerManager.Destroy(CRAZYWARUIPANELTIMERKEY);
    }

    void ShowStage()
    {
        const int usualSeconds = 10;
        curStage = Role?.ReadInt("WildnessStage") ?? 0;
        var most = Stages.Alive()?.GetMaxStage() ?? 0;
        // curStage counts finished stages, so the one being fought is curStage + 1. With 5 stages,
        // 2 finished shows 3 of 5; with 5 finished, 6 is beyond the last and 5 of 5 stays.
        var isDone = curStage + 1 > most;
        // The configured seconds are used if they are above 0, otherwise the usual 10.
        if (isDone)
            UIManager.GetPanelScript<PlayerMainPanel>()?.ShowQuitFlag(GameConfigManager.GetIntVal("CrazyQuitTime") is > 0 and var seconds ? seconds : usualSeconds);
        Write("Text_Current", Local("701", isDone ? curStage : curStage + 1, most));
        // The target score belongs to the stage, so it is written anew when the stage changes.
        ShowScore();
    }

    void ShowScore()
    {
        curScore = Role?.ReadInt("WildnessScore") ?? 0;
        // Beyond the last stage there is no row, and the text stays as it was.
        if (Stages.Alive()?.GetTemplate(curStage + 1, allowNull: true) is { } stage)
            Write("Text_Target", Local("702", curScore, stage.Score));
    }

    static long Read(string property)
    {
        // Stays 0 when there is no role or no data object to ask.
        var value = 0L;
        Role?.mDataObject?.QueryPropInt64(property, ref value);
        return value;
    }

    void ShowExp() => Write("Text_Phase", UtilTools.ConvertNumber(Read("WildnessAddExp")));

    // What comes to whoever stays

    void ShowNextAward() => UtilTools.WhenTimeIsKnown(OnTimeKnown);

    void OnTimeKnown(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(OnTimeKnown);
        // The property holds a moment, not a duration: with 1000 there and 940 now, the countdown
        // starts at 59.
        TimerManager.CountDown(CRAZYWARUIPANELTIMERKEY, Read("WildnessLiveAwardTime") - UtilTools.GetTotleSeconds() - 1, seconds => Write("Text_TimeDown", GetString("4", StringType.Examination, [seconds])));
    }

    // Ways

    void GotoTower()
    {
        const float near = 5;
        // Ids without a row yield null, which OfType drops.
        towers ??= [.. GameConfigManager.GetStrVal("CrazyTowerIDs").Split(',').Select(static id => TargetPositionData.GetTpl(UtilTools.IntParse(id))).OfType<TargetPositionTpl>().Select(static place => new Vector3(place.PosX, place.PosY, place.PosZ))];
        if (Role is not { } role)
            return;
        // Takes the first tower in configured order that is not within AtTower, not the nearest
        // one; height is left out. Standing 5 from the first of two distant towers, the role goes
        // to the second.
        foreach (var tower in towers)
            if (Vector2.Distance(new(tower.X, tower.Z), new(role.Position.X, role.Position.Z)) > AtTower)
            {
                GoTo(tower, near);
                return;
            }
    }

    static void GotoPlayer()
    {
        const float beside = 1.5f;
        // Takes the first player with another name than the role's, however far away. With nobody
        // else around nothing happens.
        foreach (var player in ObjectManager.playerObjects.Values)
            if (player.Name != Role?.Name)
            {
                GoTo(player.Position, beside);
                return;
            }
    }

    static void GoTo(Vector3 place, float beside)
    {
        const float near = 5;
        Role?.AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, near, static () => CRoleObject.ForceHangUp(), beside, CRoleObject.AutoMoveMode.PLANE);
    }
}
