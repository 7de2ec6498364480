/*
 * Keeps the battle's display in step with the role and the scene. OnSubInit collects the parts;
 * OnSubOpen ties handlers to the news and then calls several of them by hand, to show what is
 * known already. After that the news alone drives time, points, scores and camps. When a winner is
 * set, ShowBattleResult asks for the ranking, and the board opens with the answer. Timers go by
 * name, so that OnSubClose can end them, and LeadTips decides which scores deserve a tip.
 */
namespace Vela.Client;

/// <summary>The battle for flags on the main screen, also that against other servers.</summary>
public sealed partial class AsuraBattlePanel : BattleBase
{
    const string BattleGuidePanelTimer = nameof(BattleGuidePanelTimer), BattleAtkCommandTimer = nameof(BattleAtkCommandTimer), BattleDefCommandTimer = nameof(BattleDefCommandTimer),
        BattleOverTipTimer = nameof(BattleOverTipTimer), BattleComboTimer = nameof(BattleComboTimer), BattleSpecialTimer = nameof(BattleSpecialTimer);

    const int PointsWon = 130001, WinSound = 56, LossSound = 53;
    const int SecondsBetweenCalls = 3, ComboSeconds = 3, SpecialSeconds = 30;
    const float FoldedAt = -1000, UnfoldedAt = 0, FoldSeconds = .2f;

    UISlider scoreSlider = null!;
    SceneObject scoreObj = null!, atkTimeDown = null!, defTimeDown = null!, combo = null!, specialTip = null!;
    Button btnGotoFlag = null!, btnGotoKill = null!, btnAtkCommand = null!, btnDefCommand = null!, btnArrow1 = null!, btnArrow2 = null!;
    UIText lblCombo = null!, lblAtkTime = null!, lblDefTime = null!, lblFlagName = null!;
    SceneObject? mapAtkPart, mapDefPart;
    /// <summary>
    /// Both scores start at -1, which LeadTips takes for unknown, so a score already read isn't
    /// compared with one that isn't. lastSelfPoint is what ShowSelfInfo measures gains against.
    /// </summary>
    int lastSelfPoint, selfPoint, enemyPoint;

    protected override void OnSubInit()
    {
        (scoreSlider, scoreObj, lblFlagName) = (Child<UISlider>("Slider"), Child("Img_schedule"), Child<UIText>("FlagName"));
        (btnAtkCommand, atkTimeDown, lblAtkTime) = (Child<Button>("Atk"), Child("AtkTimeDown"), Child<UIText>("AtkTime"));
        (btnDefCommand, defTimeDown, lblDefTime) = (Child<Button>("Def"), Child("DefTimeDown"), Child<UIText>("DefTime"));
        (btnGotoFlag, btnGotoKill, btnArrow1, btnArrow2) = (Child<Button>("Btn_Flag"), Child<Button>("Btn_Kill"), Child<Button>("Btn_arrow"), Child<Button>("Btn_arrow1"));
        (combo, lblCombo, specialTip) = (Child("Combo"), Child<UIText>("ComboLabel"), Child("Img_tips"));
        (mapAtkPart, mapDefPart) = (mapComBind!.Get<SceneObject>("AtkPart"), mapComBind.Get<SceneObject>("DefPart"));
        // The slider runs evenly to both sides, so that 0, a flag that leans to nobody, is in the
        // middle.
        var bar = GameConfigManager.GetIntVal("AsuraBattleBar");
        (scoreSlider.minValue, scoreSlider.maxValue) = (-bar, bar);
        (selfPoint, enemyPoint) = (-1, -1);
        BindButton(Child<Button>("Btn_tips"), VisibleAnimTip);
        InitMaps();
    }

    protected override void OnSubOpen(Args showParams)
    {
        if (Role is not { } role)
            return;
        Listeners.Add(role.asuraBattleTimeDelegate, ShowTimeInfo);
        Listeners.Add(role.asuraBattleProcessDelegate, _ => ShowFlagBar());
        Listeners.Add(role.asuraBattleSelfInfoDelegate, ShowSelfInfo);
        Listeners.Add(role.campPropDelegate, ShowScore);
        Listeners.Add(role.asuraBattleTipDelegate, ShowBattleTip);
        Listeners.Add(role.asuraBattleFlagColorDelegate, ShowMapUnitInfo);
        Listeners.Add(role.asuraBattleEffectDelegate, ShowMapEffects);
        Listeners.Add(role.asuraBattleComboDelegate, ShowCombo);
        Follow(ShowFlagPoint, role.asuraBattlePlayerUnitDelegate);
        Listeners.Add(GameSceneManager.ChangesOfScene("RedScore"), ShowRedScore);
        Listeners.Add(GameSceneManager.ChangesOfScene("BlueScore"), ShowBlueScore);
        Listeners.Add(GameSceneManager.NewsOfScene("WinCamp"), ShowBattleResult);
        Listeners.Add(role, "Camp", _ => CampChanged(), now: true);
        // News that came before the panel opened isn't repeated, so the present state is drawn by
        // hand. None of these three reads its argument, so null will do.
        ShowTimeInfo(null);
        ShowSelfInfo(null);
        ShowScore(null);
        // The pins have to be there before the next call can give them pictures.
        ShowMapUnits();
        ShowMapUnitInfo(null);
        specialTip.SetActive(true);
        // The part may be gone when the time is up, so it is checked first.
        TimerManager.AddDelayTimer(BattleSpecialTimer, SpecialSeconds, _ => specialTip.Alive()?.SetActive(false));
        BindFold(btnArrow1, btnArrow2, FoldedAt);
        BindFold(btnArrow2, btnArrow1, UnfoldedAt);
        // The bar starts unfolded, so the arrow that unfolds it is hidden.
        btnArrow2.sceneObject.SetActive(false);
        BindCall(btnAtkCommand, GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_DENGER, atkTimeDown, lblAtkTime, BattleAtkCommandTimer);
        BindCall(btnDefCommand, GenieShowMapEffectType.GENIE_MAP_EFFECT_TYPE_SAFE, defTimeDown, lblDefTime, BattleDefCommandTimer);
        BindButton(btnGotoFlag, GotoFlag);
        BindButton(btnGotoKill, GotoKill);
        ShowFlagBar();
    }

    protected override void OnSubClose()
    {
        CloseMaps();
        // Their callbacks reach into parts of this panel and mustn't run on after it has closed.
        foreach (var timer in (ReadOnlySpan<string>)[BattleGuidePanelTimer, BattleOverTipTimer, BattleComboTimer, BattleSpecialTimer, BattleAtkCommandTimer, BattleDefCommandTimer])
            TimerManager.Destroy(timer);
    }

    /// <summary>
    /// Slides the bar to x and swaps the two arrows, so that the one left to press undoes the move.
    /// </summary>
    void BindFold(Button pressed, Button other, float x) => BindButton(pressed, () =>
    {
        scoreObj.rect!.AnchorXTo(x, FoldSeconds);
        pressed.sceneObject.SetActive(false);
        other.sceneObject.SetActive(true);
    });

    /// <summary>Calls the own side to where the role stands, and then again after a breath.</summary>
    void BindCall(Button button, GenieShowMapEffectType call, SceneObject pause, UIText left, string timer)
    {
        // A new opening starts ready to call.
        pause.SetActive(false);
        BindButton(button, () =>
        {
            // The pause display is itself the lock: while it shows, presses do nothing.
            if (pause.activeSelf)
                return;
            MessageHandler.OnLogicAsuraCommand((int)call);
            // Shown at once and not at the first tick, so that a quick second press is already
            // held back.
            pause.SetActive(true);
            TimerManager.CountDown(timer, SecondsBetweenCalls, seconds =>
            {
                left.text = seconds.ToString();
                // The lock holds while seconds are left and opens at 0.
                pause.SetActive(seconds > 0);
            });
        });
    }

    // How long, and how it stands

    void ShowTimeInfo(Args? args)
    {
        if (Role is not { } role)
            return;
        ShowWayToFlag();
        // During the preparation there is nothing to run to, so the buttons and their label are
        // hidden.
        foreach (var way in (ReadOnlySpan<SceneObject>)[btnGotoFlag.sceneObject, btnGotoKill.sceneObject, Child("RunTo")])
            way.SetActive(role.battleState != BattleState.BATTLE_STATE_PREPARE);
        BattleStart(role.battleCountDown);
        if (role.battleState != BattleState.BATTLE_STATE_START)
            return;
        // The guide stays until the countdown has fallen to the set time: with 600 left and a
        // setting of 540 that is 60 seconds. If that moment has passed, the difference isn't above
        // 0 and the guide isn't shown from here.
        if (role.battleCountDown - GameConfigManager.GetIntVal("AsuraBattleOverGuideTime") is > 0 and var guided)
        {
            ShowGuide(role.Camp);
            TimerManager.AddDelayTimer(BattleGuidePanelTimer, guided, _ => ShowGuide((int)EnumCamp.None));
        }
        // Worked out like the guide's time, but here the tip comes when the wait ends.
        if (role.battleCountDown - GameConfigManager.GetIntVal("AsuraBattleOverTipTime") is > 0 and var wait)
            TimerManager.AddDelayTimer(BattleOverTipTimer, wait, _ =>
            {
                // Compares the scores as they are when the timer fires: 4 for the side behind, 3
                // for the one ahead, nothing when they are equal.
                if (selfPoint != enemyPoint)
                    TellTip(selfPoint < enemyPoint ? 4 : 3);
            });
    }

    static void TellTip(int number) => TellScene(GetString(number, StringType.BattleTip));

    void ShowSelfInfo(Args? args)
    {
        if (Role?.selfAsuraInfo is not { } own)
            return;
        (lblPoint!.text, lblKilled!.text, lblDie!.text) = (own.point.ToString(), own.killNum.ToString(), own.dieNum.ToString());
        // Tells the gain and not the sum: 12 after 10 tells of 2. An equal or lower number tells
        // nothing.
        if (own.point > lastSelfPoint)
            SystemText.ShowNoneSystemText(PointsWon, [own.point - lastSelfPoint]);
        lastSelfPoint = own.point;
    }

    void ShowScore(Args? args)
    {
        ShowRedScore();
        ShowBlueScore();
    }

    void ShowRedScore() => ShowScore("RedScore", EnumCamp.Attack);
    void ShowBlueScore() => ShowScore("BlueScore", EnumCamp.Defend);

    /// <summary>
    /// Reads one camp's score from the scene and puts it on the own or the enemy's side, depending
    /// on the role's camp.
    /// </summary>
    void ShowScore(string property, EnumCamp camp)
    {
        if (Role is not { } role)
            return;
        var (score, isOwn) = (GameSceneManager.ReadScene(property), (int)camp == role.Camp);
        if (isOwn)
            selfPoint = score;
        else
            enemyPoint = score;
        (isOwn ? lblSelfPoint : lblEnemyPoint)!.text = score.ToString();
        // A winning score of 0 leaves the bar as it is and avoids dividing by it. The cast keeps
        // the fraction: 375 of 750 fills half, where whole numbers would give 0.
        if (GameConfigManager.GetIntVal("AsuraWinScore") is > 0 and var full)
            (isOwn ? selfPointSlider : enemyPointSlider)!.fillAmount = (float)score / full;
        // Stored with the camp as well, because ShowBoard hands these entries to the result panel.
        CRoleObject.SideOf(role.asuraBattleInfoDic, camp).point = score;
        // Runs after either score changes; _tips remembers what was told, so the same lead isn't
        // announced at each point.
        foreach (var tip in _tips.Look(selfPoint, enemyPoint))
            TellTip(tip);
    }

    readonly LeadTips _tips = new();

    void ShowCombo(Args? args)
    {
        if (args is not [int streak])
            return;
        lblCombo.text = streak.ToString();
        combo.SetActive(true);
        TimerManager.AddDelayTimer(BattleComboTimer, ComboSeconds, _ => combo.Alive()?.SetActive(false));
    }

    /// <summary>Both sides by their barns.</summary>
    void CampChanged()
    {
        if (Role is not { } role)
            return;
        // The camps are 1 and 2, so 3 less the own one is the other. Camp 0 clears the labels.
        var (own, other) = role.Camp == 0 ? ("", "") : (TitleOf(role.Camp), TitleOf(3 - role.Camp));
        foreach (var (label, title) in (ReadOnlySpan<(string, string)>)[("Txt_myword", own), ("RightMy", own), ("Txt_elseword", other), ("RightElse", other)])
            Write(label, title);
        // The picture goes with the camp and not with the side of the screen: the attackers have
        // the first one whether they are own or enemy.
        var isAttacker = role.Camp == (int)EnumCamp.Attack;
        BindIcon(Child<UIImage>("Img_my"), isAttacker ? "common_battle_camp1" : "common_battle_camp2");
        BindIcon(Child<UIImage>("Img_else"), isAttacker ? "common_battle_camp2" : "common_battle_camp1");
    }

    public static string TitleOf(int camp) => Local($"AusraBattleTitle{camp}");

    // The end

    void ShowBattleResult()
    {
        MessageHandler.OnLogicAsuraRank();
        // The board needs the answer to the request above, so it waits for it.
        Role?.asuraBattleResultDelegate.AppendCalls(ShowResult);
    }

    static void ShowResult(Args? args)
    {
        if (Role is not { } role)
            return;
        // Taken off before the checks below, so that it runs once for the request even if they end
        // it early.
        role.asuraBattleResultDelegate.RemoveCalls(ShowResult);
        var winner = (EnumCamp)GameSceneManager.ReadScene("WinCamp");
        // Unless both sides are known there is neither board nor sound. The results are written
        // before ShowBoard, which passes on these same entries.
        if (!role.asuraBattleInfoDic.TryGetValue(winner, out var won) || !role.asuraBattleInfoDic.TryGetValue(GetAnotherCamp(winner), out var lost))
            return;
        (won.result, lost.result) = (BaseBattleResult.Success, BaseBattleResult.Fail);
        ShowBoard(role);
        SoundControl.PlayUIAudio(winner == (EnumCamp)role.Camp ? WinSound : LossSound);
    }

    /// <summary>
    /// Gives the panel the own side first and the enemy second, whoever won, and answers false if
    /// either is missing.
    /// </summary>
    static bool ShowBoard(CRoleObject role)
    {
        if (!role.asuraBattleInfoDic.TryGetValue((EnumCamp)role.Camp, out var own) || !role.asuraBattleInfoDic.TryGetValue(GetEnemyCamp(), out var enemy))
            return false;
        UIManager.CreatePanel<BattleResultPanel>(true, [own, enemy, BattleResultPanel.ResultEnum.Asura]);
        return true;
    }

    public override void OpenRank()
    {
        MessageHandler.OnLogicAsuraRank();
        // Asks and waits as at the end of the battle, but on a delegate of its own, so that
        // looking at the ranking sets no result and plays no sound.
        Role?.asuraBattleRankDelegate.AppendCalls(ShowRank);
    }

    static void ShowRank(Args? args)
    {
        if (Role is not { } role)
            return;
        role.asuraBattleRankDelegate.RemoveCalls(ShowRank);
        ShowBoard(role);
    }

    /// <summary>
    /// The server is told to let the role out only after the player has agreed.
    /// </summary>
    public override void LeaveBattle() =>
        SystemPrompt.ShowMsgBox("", Local("LeaveAsuraBattle"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicExitAsura(), sureText: "573");
}

/// <summary>Says when one side gets clearly ahead of the other, and when the first is near the end.</summary>
public sealed class LeadTips
{
    const double Clear = 1.3;
    const int NearEnd = 750;

    /// <summary>
    /// The first two fall back to false when the lead shrinks, so a new lead is told again. The
    /// third stays set, so that tip comes once.
    /// </summary>
    bool bShowUpPointTip, bShowDownPointTip, bShowPointMaxTip;

    /// <summary>The numbers of the tips that are due now. A score of -1 isn't known yet.</summary>
    public List<int> Look(int own, int enemy)
    {
        var tips = new List<int>();
        if (own < 0 || enemy < 0)
            return tips;
        // 1 is for the own side being ahead, 2 for the enemy.
        Compare(ref bShowUpPointTip, enemy, own, 1);
        Compare(ref bShowDownPointTip, own, enemy, 2);
        // If both have 750 or more at the first look, the own side has the word with 5; 6 is for
        // the enemy alone.
        if (!bShowPointMaxTip && Math.Max(own, enemy) >= NearEnd)
        {
            bShowPointMaxTip = true;
            tips.Add(own >= NearEnd ? 5 : 6);
        }
        return tips;

        void Compare(ref bool isTold, int behind, int ahead, int tip)
        {
            // Ahead means 1.3 times the other's score or more: against 100, 131 is enough and 120
            // isn't.
            var isFar = behind * Clear <= ahead;
            // Against 0 any score would count as far ahead, so nothing is told until the other
            // side has scored.
            if (!isTold && behind != 0 && isFar)
                tips.Add(tip);
            // At 50 to 0 it stays false, so 50 to 10 is still told. At 50 to 45 it falls back,
            // since 45 * 1.3 is 58.5.
            isTold = isFar && (isTold || behind != 0);
        }
    }
}
