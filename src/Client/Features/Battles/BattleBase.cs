/*
 * Runs the part of the battle screen that different battles share. OnInit looks up the children
 * and binds the buttons, OnOpen builds the map controller and starts the banner and the map timer,
 * and OnClose stops the timers and destroys the scene object; each hands over to an OnSub method
 * at a fixed point, where a battle adds its own. Children are optional, so a layout without one
 * leaves its field null and the steps that need it are skipped. Timers are known by name, so
 * stopping one needs the same name that started it. Texts about the battle wait in a static queue
 * and run through one line, one after another.
 */
namespace Vela.Client;

/// <summary>
/// The main screen in a battle of two sides, <see cref="PlayerMainPanel.LoadBattlePart"/>: what the player has done, how both sides stand, how long it lasts, a small
/// map, and a line for what happens. Each battle adds its own.
/// </summary>
public abstract class BattleBase : SubPanelLogic
{
    const string BattleTipTimer = nameof(BattleTipTimer), MapTimer = "BattleMapPanelUpdate", CountDownTimer = "CampBattleAllCountDown", SlideTimer = "WaitForStartTip";
    /// <summary>
    /// TWEENTIME is how long one pass of the line takes and TWEENNUM how many passes a text gets,
    /// so it holds the line for 3 × 3 = 9 seconds before the next one starts.
    /// </summary>
    const float TWEENTIME = 3, BannerSeconds = 2;
    const int TWEENNUM = 3;

    /// <summary>What is still to be told. It outlasts the battle.</summary>
    static readonly List<string> tipQueueList = [];

    public PlayerMainPanel? parentRoot { get; set; }
    public UICommonBind uiComBind => Names;

    /// <summary>
    /// Looked up with ChildIfAny, so a battle must check them for null before it writes to them.
    /// </summary>
    protected UIText? lblPoint, lblKilled, lblDie, lblHelp, lblSelfPoint, lblEnemyPoint, lblCountDown, lblImpInfo;
    protected UIImage? selfPointSlider, enemyPointSlider;
    protected UICommonBind? mapComBind;
    protected BigmapController? mBigmapController;
    protected UIButton? mapUnitRoot;
    UIRawImage? mapName;
    Button? btnLeaveBattle, btnOpenRank;
    UIRect? battleTipRoot, impInfoRT;
    /// <summary>
    /// True while a text runs through the line. ShowBattleTip then only adds to the queue, and the
    /// end of the run picks up what was added.
    /// </summary>
    bool bInTween;
    /// <summary>
    /// Where the banner stands before it slides away; ResetAnimTip puts it back there.
    /// </summary>
    Vector3 initTipPos;

    public override void OnInit()
    {
        (lblPoint, lblKilled, lblDie, lblHelp) = (ChildIfAny<UIText>("MyPoint"), ChildIfAny<UIText>("Killed"), ChildIfAny<UIText>("Die"), ChildIfAny<UIText>("Help"));
        (lblSelfPoint, lblEnemyPoint, lblCountDown) = (ChildIfAny<UIText>("SelfPoint"), ChildIfAny<UIText>("EnemyPoint"), ChildIfAny<UIText>("Txt_time"));
        (selfPointSlider, enemyPointSlider) = (ChildIfAny<UIImage>("Img_blue"), ChildIfAny<UIImage>("Img_red"));
        (btnOpenRank, btnLeaveBattle) = (ChildIfAny<Button>("Btn_detail"), ChildIfAny<Button>("Btn_leave"));
        (impInfoRT, lblImpInfo, battleTipRoot) = (ChildIfAny<UIRect>("BroadcastBG"), ChildIfAny<UIText>("BroadcastTip"), ChildIfAny<UIRect>("BattleTipsPanel"));
        mapComBind = ChildIfAny<UICommonBind>("MapComBind");
        // The button sits on the same scene object as the region image, so a click on the small
        // map itself opens the large one.
        mapUnitRoot = mapComBind.Alive()?.Get<UIRawImage>("regionImage")?.sceneObject.Get<UIButton>();
        mapName = mapComBind.Alive()?.Get<UIRawImage>("Name", optional: true);
        // A scene without a row or with an empty title picture leaves the image as the layout has
        // it.
        if (mapName != null && SceneData.GetTpl(GameSceneManager.sceneID) is { sTitleImage.Length: > 0 } scene)
            BindRawImage(mapName, scene.sTitleImage, bSetNativeSize: false);
        BindButton(mapUnitRoot, OpenMap);
        BindButton(btnLeaveBattle, LeaveBattle);
        BindButton(btnOpenRank, OpenRank);
        // Comes last, so that a battle finds the shared children in place and the buttons bound.
        OnSubInit();
    }

    public override void OnOpen(Args? args)
    {
        if (mapComBind != null)
            mBigmapController = new(mapComBind);
        // Runs after the map controller is made, so a battle can use it here. Null arguments
        // become an empty list, which can be matched without a null check.
        OnSubOpen(args ?? []);
        // Must be read before ShowBattleAnimTip, whose slide moves the banner.
        if (battleTipRoot != null)
            initTipPos = battleTipRoot.localPosition;
        ShowBattleAnimTip();
        TimerManager.AddTimerRepeat(MapTimer, 0, _ => mBigmapController?.UpdateRoleSpritePos());
    }

    public override void OnClose()
    {
        base.OnClose();
        // The two names written out are not started in this class, but are stopped here along with
        // its own.
        foreach (var timer in (ReadOnlySpan<string>)[MapTimer, "EnemyUnitCD", "ComboCountDown", CountDownTimer, SlideTimer, BattleTipTimer])
            TimerManager.Destroy(timer);
        // A battle cleans up while the map controller and the scene object still exist; both go
        // right after.
        OnSubClose();
        mBigmapController?.Release();
        EngineObject.Destroy(sceneObject);
    }

    // What a battle adds

    protected virtual void OnSubInit() { }
    protected virtual void OnSubOpen(Args showParams) { }
    protected virtual void OnSubClose() { }
    public virtual void OpenRank() { }
    public virtual void LeaveBattle() { }
    /// <summary>The player has opened the large map.</summary>
    public virtual void OnCallMapPanel(PanelLogic panel, Args? args) { }

    void OpenMap()
    {
        // Goes on only with a role whose battle is past its preparation; without a role the
        // pattern fails as well.
        if (Role is not { battleState: not BattleState.BATTLE_STATE_PREPARE })
            return;
        UIManager.CreatePanel<MapPanel>();
        FillMap();
    }

    /// <summary>Shows on the large map how the battle goes, whoever has opened it.</summary>
    internal void FillMap() => UIManager.CallPanelFunc<MapPanel>((panel, args) =>
    {
        if (this.IsAlive())
            OnCallMapPanel(panel, args);
    }, []);

    /// <summary>The large map, while it is open.</summary>
    protected static MapPanel? OpenedMap => UIManager.GetPanelScript<MapPanel>() is { isShowing: true } map ? map : null;

    /// <summary>
    /// Without a role the camp counts as 0, and GetAnotherCamp answers Attack for whatever is not
    /// Attack.
    /// </summary>
    public static EnumCamp GetEnemyCamp() => GetAnotherCamp((EnumCamp)(Role?.Camp ?? 0));
    public static EnumCamp GetAnotherCamp(EnumCamp camp) => camp == EnumCamp.Attack ? EnumCamp.Defend : EnumCamp.Attack;

    /// <summary>Counts down from so many seconds.</summary>
    public void BattleStart(int totleTime) => TimerManager.AddTimerCount(CountDownTimer, totleTime, (left, _) =>
    {
        // Zero is not written, so the label keeps the last time above it.
        if (left > 0 && lblCountDown != null)
            lblCountDown.text = UtilTools.TimeFormat(left);
    });

    // The banner at the beginning

    public void ShowBattleAnimTip()
    {
        if (battleTipRoot == null)
            return;
        battleTipRoot.sceneObject.SetActive(true);
        // Two timers run side by side: this one switches the banner off, the other starts to slide
        // and fade it. Both delays come from the game's configuration.
        TimerManager.AddDelayTimer(BattleTipTimer, GameConfigManager.GetIntVal("AsuraBattleTipTime"), _ => battleTipRoot.Alive()?.sceneObject.SetActive(false));
        TimerManager.AddDelayTimer(SlideTimer, GameConfigManager.GetIntVal("AsuraBattleTipTime2"), _ =>
        {
            // The banner may have been destroyed while the timer was waiting.
            if (battleTipRoot == null)
                return;
            battleTipRoot.AnchorXTo(0, BannerSeconds);
            battleTipRoot.sceneObject.Get<CanvasGroup>()?.AlphaTo(0, BannerSeconds);
        });
    }

    public void ResetAnimTip()
    {
        if (battleTipRoot == null)
            return;
        // Timers and tweens end before position and alpha are restored; otherwise one still
        // running would move or fade the banner again.
        TimerManager.Destroy(BattleTipTimer);
        TimerManager.Destroy(SlideTimer);
        Tween.KillAll(battleTipRoot);
        battleTipRoot.localPosition = initTipPos;
        if (battleTipRoot.sceneObject.Get<CanvasGroup>() is { } group)
        {
            // The fade runs on the group and not on the banner, so it has to be ended separately.
            Tween.KillAll(group);
            group.alpha = 1;
        }
        battleTipRoot.sceneObject.SetActive(false);
    }

    /// <summary>Shows it again, or takes it away.</summary>
    public void VisibleAnimTip()
    {
        // Has to be read first, since ResetAnimTip leaves the banner hidden.
        var wasShown = battleTipRoot.Alive()?.sceneObject.activeSelf == true;
        ResetAnimTip();
        if (!wasShown)
            ShowBattleAnimTip();
    }

    // The line that tells what happens

    /// <param name="args">A text, or the key of one.</param>
    public void ShowBattleTip(Args? args)
    {
        if (args is not [string text, ..])
            return;
        // The chat gets the text even when the layout has no line to show it.
        TellScene(text);
        if (impInfoRT == null || lblImpInfo == null)
            return;
        // The text being shown stays at the head of the queue until its run ends, so a new one is
        // added behind it.
        tipQueueList.Add(text);
        if (!bInTween)
            ShowImpInfo();
    }

    protected static void TellScene(string text) => ChatModule.SendToChannelBySystem(ChatType.Scene, text, bPMP: true);

    void ShowImpInfo()
    {
        bInTween = true;
        impInfoRT!.sceneObject.SetActive(true);
        lblImpInfo!.sceneObject.SetActive(true);
        lblImpInfo.text = GetStringOrText(tipQueueList[0]);
        // The text starts at 0 and moves left by the width of the bar plus its own: with a bar of
        // 600 and a text of 200 it ends at -800, wholly out of sight.
        var place = lblImpInfo.sceneObject.rect!;
        place.anchoredPosition = Vector2.Zero;
        place.AnchorXTo(-(impInfoRT.rect.Width + Layout.PreferredSize(place, 0)), TWEENTIME).Ease(Ease.Linear).Loops(TWEENNUM).OnEnd(() =>
        {
            bInTween = false;
            // Only now does the head leave the queue, so that index 0 is the next text when
            // ShowImpInfo runs again.
            tipQueueList.RemoveAt(0);
            if (tipQueueList.Count > 0)
                ShowImpInfo();
            else
            {
                lblImpInfo.sceneObject.SetActive(false);
                impInfoRT.sceneObject.SetActive(false);
            }
        });
    }
}
