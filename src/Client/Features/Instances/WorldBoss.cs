/*
 * Sets up the main panel for scenes with bosses and takes that down again. Each entry method
 * appends an exit method to mSceneChanged, and the exit method removes itself first, so it runs
 * once per visit. The quit buttons only send a request to the server; the display is cleared when
 * the scene changes. The secret, abyss and pool scenes share ShowLair and OnExitLair.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // where bosses live
{
    const string LeaveBoss = "374";

    [SceneShape(SceneMode.WorldBoss)]
    void OnEnterWorldBoss()
    {
        // Registered before the check for a role, so that the tab and buttons are cleared away
        // even when there is none.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitWorldBoss);
        OpenSpecialTab(SpecialTab.ActivityRankPanel);
        OpenInstanceBtn(InstanceBtnType.BuyExpBuff, static () => UIManager.CreatePanel<InspirePrompt1>(true));
        // Starts at 0 so that the quit button is there at once; OnMsgBossBaseInfo puts in the real
        // time.
        ShowTimeDownPart(0, OnClickBossQuitBtn);
        if (Role is not { } role)
            return;
        role.QueryActivityBaseInfo.AppendCalls(OnMsgBossBaseInfo);
        UtilTools.WhenTimeIsKnown(OnTimerCorrent);
        role.GotoWorldBoss();
    }

    void OnTimerCorrent(Args? args)
    {
        // Removes itself so that later corrections of the clock don't send the request again.
        UtilTools.CorrectionTime.RemoveCalls(OnTimerCorrent);
        MessageHandler.OnLogicWorldBossOpenState();
    }

    /// <summary>How long he may be fought today.</summary>
    void OnMsgBossBaseInfo(Args? args)
    {
        // activityRemainTime is counted from StartTime, not from now: with a start of 1000, 600 to
        // last and the clock at 1200, 400 goes to Lasting. A boss that isn't open gives 0.
        var left = Role is { } role && role.GetCurBossInfo() is { state: WorldBossActiveStatus.STATE_WBOSS_ACTIVE_OPEN } boss
            ? UtilTools.Lasting(boss.tplBoss.StartTime + role.activityRemainTime - UtilTools.GetLocalTotleSecond()) : 0;
        ShowTimeDownPart(left, OnClickBossQuitBtn);
    }

    void OnExitWorldBoss(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitWorldBoss);
        // Still registered if the role leaves before the time was known.
        UtilTools.CorrectionTime.RemoveCalls(OnTimerCorrent);
        Role?.QueryActivityBaseInfo.RemoveCalls(OnMsgBossBaseInfo);
        CloseInstanceBtn();
        HideTimeDown();
    }

    static void OnClickBossQuitBtn() => AskToLeaveBoss("Tip1", LeaveBoss, static () => MessageHandler.OnLogicWorldBossExit());

    /// <summary>
    /// The text is looked up by its key here, while the title is handed on as it is.
    /// </summary>
    static void AskToLeaveBoss(string title, string text, Action leave) =>
        SystemPrompt.ShowMsgBox(title, Local(text), PromptType.Style.CANCEL_OK, _ => leave(), sureText: "573");

    /// <summary>Near a boss that many fight, the ranking takes the place of what the scene shows.</summary>
    public void OnEnterBossFight()
    {
        OpenSpecialTab(SpecialTab.ActivityRankPanel);
        GameSceneManager.mSceneChanged.AppendCalls(OnExitBossFight);
    }

    /// <summary>
    /// Takes itself off the scene change, so a direct call isn't followed by a second run there.
    /// </summary>
    public void OnExitBossFight(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitBossFight);
        RestoreOriSpecialTab();
    }

    // Floors with bosses of their own

    void ShowLair(SpecialTab tab, string leaveText, Action leave)
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitLair);
        // The tab is also noted in oriShowTab, which OnExitLair sets back to NULL.
        OpenSpecialTab(oriShowTab = tab);
        ShowTimeDownPart(0, () => AskToLeaveBoss("435", leaveText, leave));
    }

    void OnExitLair(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitLair);
        oriShowTab = SpecialTab.NULL;
        // Closes whichever tab is open by now, which needn't be the one that ShowLair opened.
        CloseSpecialTab(curShowTab);
        SpecBossListPanel.EndExitTimeDown();
        HideTimeDown();
    }

    [SceneShape(SceneMode.PeaceSecret), SceneShape(SceneMode.ChaosSecret)]
    void OnEnterSecretBoss() => ShowLair(SpecialTab.BossListPanel, "520", static () => MessageHandler.OnLogicVipBossExit());

    [SceneShape(SceneMode.NorthAybss)]
    void OnEnterAbyssBoss() => ShowLair(SpecialTab.SpecBossListPanel, "ExitAbyss", static () => MessageHandler.OnLogicAbyssBossExit());

    /// <summary>
    /// Held from entering the pool scene until leaving it; stays null if the spawn gives nothing.
    /// </summary>
    CrossBossListPanel2? crossSubPanel;

    [SceneShape(SceneMode.BeastSoulScene)]
    void OnEnterPoolBoss()
    {
        ShowLair(SpecialTab.CrossBossListPanel, "ExitCrossBoss", static () => MessageHandler.OnLogicPoolBossExit());
        SetTabState(EnumLeftFunc.Team, false, false);
        // Comes on top of the OnExitLair that ShowLair has registered: one scene change runs both.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitPoolBoss);
        CrossShowPart();
        if (crossSubPanel == null && AssetManager.Spawn(nameof(CrossBossListPanel2), ResourceDefine.UIPath + SPECTABPATH + nameof(CrossBossListPanel2)) is { } shown)
        {
            shown.transform.AttachTo(transform);
            shown.rect!.Stretch();
            shown.SetActive(true);
            crossSubPanel = UIManager.ViewOn<CrossBossListPanel2>(shown);
        }
        crossSubPanel.Alive()?.Open(); // also when the player is back with a new line: the role is another object then
    }

    void OnExitPoolBoss(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitPoolBoss);
        CrossHidePart();
        // The panel may be gone already. If it isn't, it is closed before its object goes back to
        // the AssetManager.
        if (crossSubPanel.Alive() is { } counts)
        {
            counts.Close();
            AssetManager.Despawn(counts.sceneObject);
        }
        crossSubPanel = null;
    }
}
