/*
 * Fits the main screen to the battle scenes and shows the wait for a match. Entering a flag or
 * guild battle loads a BattleBase part asynchronously and hides the upper right region; the chaos
 * battle hides regions too, but opens a panel of its own. Each entry hooks an exit method to
 * mSceneChanged, and that method unhooks itself and puts the regions back. The wait is driven by
 * the role's battleMatchTimeDelegate, which starts a countdown under the key BattleTimeDown that
 * HideAsuraMatch stops.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // in a battle of two sides it makes room for a part with all that counts there
{
    /// <summary>What shows the battle.</summary>
    public BattleBase? baseBattlePart { get; private set; }

    [SceneShape(SceneMode.GenieBattle)]
    void OnEnterAsuraBattle() => LoadBattlePart<AsuraBattlePanel>(null);

    [SceneShape(SceneMode.PlunderBattle)]
    void OnEnterPlunderBattle() => LoadBattlePart<PlunderBattlePanel>(null);

    [SceneShape(SceneMode.CrossGenieBattle)]
    void OnEnterCrossAsuraBattle()
    {
        // LoadBattlePart hooks OnExitBattle for the part itself. This second exit undoes just
        // CrossShowPart.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitCrossAsuraBattle);
        CrossShowPart();
        LoadBattlePart<AsuraBattlePanel>(null);
    }

    [SceneShape(SceneMode.ChaosBattleScene)]
    void OnEnterChaosBattle()
    {
        GameSceneManager.mSceneChanged.AppendCalls(OnExitChaosBattle);
        CrossShowPart();
        uiRightTop.sceneObject.SetActive(false);
        uileftMiddle.sceneObject.SetActive(false);
        ShowLevelOrFuncPre();
        // OnDeadChanged is what opens ChaosBattlePanel, so this binding serves the entry as well
        // as each return to life.
        BindPropManager.BindProp(Role, "Dead", OnDeadChanged, FirstCall: true);
    }

    /// <summary>Whoever gets up again sees the battle again.</summary>
    void OnDeadChanged(IGameSceneObject? role)
    {
        // Without a role the comparison with 0 is false and nothing opens. The check for an
        // existing panel keeps a repeated change from creating a second one.
        if (Role?.ReadInt("Dead") == 0 && !UIManager.HasPanel<ChaosBattlePanel>())
            UIManager.CreatePanel<ChaosBattlePanel>(true);
    }

    void OnExitChaosBattle(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitChaosBattle);
        // Unbound before the panel is hidden, so that a later change of "Dead" can't open it again
        // outside the battle.
        BindPropManager.UnBindProp(Role, "Dead", OnDeadChanged);
        CrossHidePart();
        uiRightTop.sceneObject.SetActive(true);
        uileftMiddle.sceneObject.SetActive(true);
        ShowLevelOrFuncPre();
        UIManager.HidePanel(nameof(ChaosBattlePanel));
    }

    void OnExitCrossAsuraBattle(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitCrossAsuraBattle);
        CrossHidePart();
    }

    /// <summary>Loads a part of the folder <see cref="ResourceDefine.UIBattlePath"/> into this screen.</summary>
    public void LoadBattlePart<T>(Action? initCallBack) where T : BattleBase, new()
    {
        if (baseBattlePart != null)
            OnExitBattle(null); // the player is back with a new line: the scene is the same, and the role another object
        GameSceneManager.mSceneChanged.AppendCalls(OnExitBattle);
        uiRightTop.sceneObject.SetActive(false);
        // Kept to be compared when the load ends, since the role may be another object by then.
        var role = Role;
        AssetManager.SpawnAsync(ResourceDefine.UIBattlePath + typeof(T).Name, typeof(T).Name, args =>
        {
            if (args is not [SceneObject shown, ..])
                return;
            // The load ended too late: the screen is gone, the role has changed, or another part
            // has taken the place. The spawned object is given back, and initCallBack isn't
            // called.
            if (!this.IsAlive() || role != Role || baseBattlePart != null)
            {
                AssetManager.Despawn(shown);
                return;
            }
            shown.name = typeof(T).Name;
            shown.transform.AttachTo(transform);
            shown.SetActive(true);
            var part = shown.Add<T>();
            (baseBattlePart, part.parentRoot) = (part, this);
            ForceRefreshMenuBtn();
            // Needs baseBattlePart, which is why the field is set first. parentRoot likewise has
            // to be there before Init and Open, as the part uses it to reach this screen.
            FitBattlePart();
            part.Init();
            part.Open();
            msgPush.Alive()?.Hide();
            // A part may bring a tab for the left side. It moves out of the part into this screen,
            // and OnExitBattle puts it back before closing.
            if (part.uiComBind.Get<SceneObject>("LeftMiddle").Alive() is { } tab)
            {
                tab.transform.AttachTo(uileftMiddle.Get<SceneObject>("SpecTabParent")!.transform);
                SetSpecialTab(tab);
            }
            initCallBack?.Invoke();
        });
    }

    /// <summary>It covers the screen, as large as the regions beside it.</summary>
    partial void FitBattlePart()
    {
        if (baseBattlePart.Alive()?.sceneObject.rect is not { } part)
            return;
        // The anchors stretch the part over its parent, and sizeDelta makes up for the scaling.
        // With a width of 1000 and a scale of 0.8 it adds 1000 * (1 / 0.8 - 1) = 250, and 1250 *
        // 0.8 is 1000 again.
        var scale = UtilTools.GetModiUIScale();
        part.localScale = new(scale) { Z = 1 };
        (part.anchorMin, part.anchorMax, part.anchoredPosition, part.sizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero, sceneObject.rect!.size * (1 / scale - 1));
    }

    /// <summary>
    /// Runs on a scene change, and directly from LoadBattlePart when an old part is still there. It
    /// copes with a part that is already destroyed, and the fields are reset either way.
    /// </summary>
    void OnExitBattle(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitBattle);
        uiRightTop.sceneObject.SetActive(true);
        if (baseBattlePart.Alive() is { } part)
        {
            specialActiveGo.Alive()?.transform.AttachTo(part.transform); // so that it goes with it
            part.Close();
        }
        baseBattlePart = null;
        SetSpecialTab(null);
        curShowTab = SpecialTab.NULL;
    }

    // The player waits for a battle

    /// <summary>The timer that runs as long as it waits.</summary>
    internal const string BattleTimeDown = nameof(BattleTimeDown);

    SceneObject battleMatchObj => uiMiddleBottom.Get<SceneObject>("Img_time")!;
    UIText lblBattleMatch => uiMiddleBottom.Get<UIText>("Txt_time")!;

    partial void FollowBattleMatch() => Role?.battleMatchTimeDelegate.AppendCalls(ShowTimeDownPart);

    /// <param name="args">The <see cref="MatchBattleType"/>.</param>
    void ShowTimeDownPart(Args? args)
    {
        // The first argument must be the enum itself; a plain int doesn't match and is ignored.
        if (args is not [MatchBattleType kind, ..] || Role is not { } role)
            return;
        battleMatchObj.SetActive(role.battleMatchTime > 0);
        if (kind switch { MatchBattleType.Asura or MatchBattleType.CrossAsura => "MatchType1", MatchBattleType.Cross => "MatchType2", MatchBattleType.Chaos => "867", _ => "" } is { Length: > 0 } title)
            uiMiddleBottom.Write("Txt_mate", Local(title));
        // The button is bound anew for each wait because the action holds its kind. After the
        // player confirms, the display goes first and the request to the server follows.
        BindButton(uiMiddleBottom.Get<Button>("Btn_close"), () => SystemPrompt.ShowMsgBox("", Local("MatchTip"), PromptType.Style.CANCEL_OK, _ =>
        {
            HideAsuraMatch();
            CancelMatch(kind);
        }, sureText: "573"));
        TimerManager.CountDown(BattleTimeDown, role.battleMatchTime, left => UpdateBattleTimeDown(kind, left));
    }

    /// <summary>
    /// The two flag battles share one request and differ in the apply type. A kind without a case
    /// sends nothing.
    /// </summary>
    static void CancelMatch(MatchBattleType kind)
    {
        switch (kind)
        {
            case MatchBattleType.Asura: MessageHandler.OnLogicCancelMatchAsura(BattleApplyType.BATTLE_APPLY_TYPE_GENIE); break;
            case MatchBattleType.CrossAsura: MessageHandler.OnLogicCancelMatchAsura(BattleApplyType.BATTLE_APPLY_TYPE_WASTE); break;
            case MatchBattleType.Chaos: MessageHandler.OnCancelMatchChaos(); break;
            case MatchBattleType.Cross: CancelCrossMatch(); break;
        }
    }

    /// <summary>The match against another server.</summary>
    static partial void CancelCrossMatch();

    void UpdateBattleTimeDown(MatchBattleType kind, int left)
    {
        lblBattleMatch.text = UtilTools.ConvertSecsToMinute(left);
        // The remaining seconds go back to the role, so that its battleMatchTime keeps step with
        // the display.
        if (Role is { } role)
            role.battleMatchTime = left;
        if (left > 0)
            return;
        // When the time runs out, the chaos match is also cancelled at the server. For the other
        // kinds just the display goes.
        if (kind == MatchBattleType.Chaos)
            MessageHandler.OnCancelMatchChaos();
        HideBattleTimeDown();
    }

    /// <summary>The role has decided, or the server has.</summary>
    public void HideAsuraMatch()
    {
        battleMatchObj.SetActive(false);
        TimerManager.Destroy(BattleTimeDown);
    }

    /// <summary>
    /// Clears the text too, which HideAsuraMatch leaves standing.
    /// </summary>
    partial void HideBattleTimeDown()
    {
        HideAsuraMatch();
        lblBattleMatch.text = "";
    }
}
