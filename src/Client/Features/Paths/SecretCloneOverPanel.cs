/*
 * Holds the panels that end or shorten a visit, namely the result, the countdown and the sweep,
 * with small additions to the role and the main panel. The result panel reads the server's list
 * once at opening, then plays either the lost side or the won side, with stars and values
 * appearing in turn. The sweep panel is created first and filled by SetInfo afterwards, and its
 * button can ask for the next sweep. Server lists are read by position, so the order of the reads
 * is part of the agreement with the server.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>
/// How it went on an old path or in a daily zone. Opened with the server's list: three flags, each of them a star, money, experience, how many values follow, and the things with
/// their numbers. Without a star it was lost.
/// </summary>
public sealed class SecretCloneOverPanel : PanelLogic
{
    /// <summary>
    /// StarTimer is the key by which OnLeave finds the timer again.
    /// </summary>
    const string StarTimer = "SecretOverStar", DailyZones = "DailyZonePanel";
    /// <summary>
    /// The values wait until the stars are done: three stars start at 1.2 seconds and take .3 each,
    /// which ends at 2.1, before the count begins at 2.5.
    /// </summary>
    const float SecondsUntilStars = 1.2f, SecondsUntilValues = 2.5f, SecondsToCount = 1, SecondsToGrow = .3f, Large = 1.5f;
    const int Stars = 3, CoolTime = 10, WonSound = 50, LostSound = 51;

    readonly bool[] mConditionFlags = new bool[Stars];
    readonly List<PackDataViewBaseItem> awardItems = [];

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        foreach (var quit in (ReadOnlySpan<string>)["BtnQuitFail", "BtnQuitWin"])
            BindButton(Child<Button>(quit), OnClickCloseBtn, ButtonAniType.none, coolTime: CoolTime);
        BindButton(Child<Button>("AgainBtn"), Again);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Index 1 skips the number of the message. If no list was given, the visit is shown as
        // lost.
        OnMsgHandler(showParams?.ElementAtOrDefault(0) as ValueList, 1);
        GiveViewBackWhenReady();
        if (GameSceneManager.bInDailyZone())
            UIManager.ResetSnapShotPanel(DailyZones, [], force: true);
    }

    protected override void OnLeave()
    {
        // Otherwise the delayed stars could still start on a panel that has been left.
        TimerManager.Destroy(StarTimer);
        awardItems.Clear();
    }

    void OnMsgHandler(ValueList? list, int index)
    {
        const int valuesOfThing = 2;
        awardItems.Clear();
        // A missing list leaves all three flags false, because a null is never equal to 1.
        for (var i = 0; i < Stars; i++)
            mConditionFlags[i] = list?.GetType(index + i) == VarType.VT_BOOL ? list.GetBool(index + i, false) : list?.GetInt32(index + i, 0) == 1; // servers write either
        Role?.UseHangUp(HangUpType.Stop);
        // Only the number of flags counts here. If the first and the third are set, the score is 2
        // and the first two stars light up, while the conditions turn green one by one by their
        // own flags.
        var score = mConditionFlags.Count(static flag => flag);
        SoundControl.PlayUIAudio(score > 0 ? WonSound : LostSound);
        // The values are read only after a win; a lost visit shows none of them.
        if (score == 0 || list is null)
        {
            SetGameFail();
            PlayLoseAnimation();
            return;
        }
        // Reading starts at 4, behind the three flags: money at 4, experience at 5, the number of
        // values at 6 and the things from 7 on.
        var reader = new ValueReader(list, index + Stars);
        var (money, exp) = (reader.Long(), reader.Long());
        // The server counts values, not things, and a thing takes two, its id and its number. A
        // count of 6 therefore gives 3 rows.
        awardItems.AddRange(reader.Rows(reader.Int() / valuesOfThing, static row => (Id: row.Text(), Count: row.Int()))
            .Select(static thing => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(thing.Id, 0), stackNumber = thing.Count }));
        SetGameWin(money, exp);
        PlayWinAniamtion(score);
    }

    // Lost

    void SetGameFail()
    {
        // The shortcuts are prepared for a lost visit only, as they point to ways to become
        // stronger.
        BindUpgradeBtnEvent(win: false);
        Show("WinFrame", false);
        Show("FailFrame", true);
    }

    void PlayLoseAnimation() => Shrink(Child("ImgFailFlag"));

    static Tween Shrink(SceneObject grown)
    {
        // Set at once, so that the thing is already large before the tween's first step. The tween
        // is returned so that a caller can wait for its end.
        grown.transform.localScale = new(Large);
        return Tween.Value(Large, 1f, SecondsToGrow, scale => grown.transform.localScale = new(scale)).Ease(Ease.InOutBack).For(grown.transform);
    }

    void BindUpgradeBtnEvent(bool win)
    {
        if (win)
            return;
        // Each row holds the name of the button, the function the role must have, the panel to
        // open and its arguments.
        foreach (var (name, function, panel, args) in (ReadOnlySpan<(string, AFMFunction, string, Args)>)
        [
            ("melt", AFMFunction.AFM_SMELT, nameof(CharacterMainPanel), [0]), ("forge", AFMFunction.AFM_FORGING, nameof(ComposePanel), []),
            ("skill", AFMFunction.NONE_FUNCTION_TYPE, nameof(RoleSkillPanel), []), ("mount", AFMFunction.AFM_RIDE, "MountPanel", []),
        ])
        {
            // A shortcut is hidden if the role lacks the function or the panel has no template.
            // Without a role all are hidden.
            var isOpen = Role?.CheckFuncActivity(function, showTip: false) == true && UiPanelData.GetTpl(panel) is not null;
            Show(name, isOpen);
            if (isOpen)
                BindButton(Child<Button>(name), () =>
                {
                    // The panel is handed to UIManager before the request to quit goes out.
                    UIManager.ResetSnapShotPanel(panel, args, force: true);
                    OnClickCloseBtn();
                }, ButtonAniType.none, coolTime: CoolTime);
        }
    }

    /// <summary>
    /// Only asks the server to let the role out; the panel isn't closed here.
    /// </summary>
    static void OnClickCloseBtn() => MessageHandler.OnLogicRequestSecretQuit();

    // Won

    void SetGameWin(long money, long exp)
    {
        const float beside = 140, height = -211;
        Show("AgainBtn", GameSceneManager.bInDailyZone());
        // In a daily zone the button to go again is shown too, so the quit button moves 140 aside;
        // elsewhere it stands in the middle.
        Child<Button>("BtnQuitWin").sceneObject.rect!.anchoredPosition = new(GameSceneManager.bInDailyZone() ? beside : 0, height);
        Count("LabMoney", money);
        Count("LabExp", exp);
        // The pattern with var always matches and only gives the text a name, so the flag alone
        // decides whether it turns green.
        for (var i = 0; i < Stars; i++)
            Write($"Condition{i}", Local($"SecretOverPanel_Star{i}") is var told && mConditionFlags[i] ? LabelTool.GreenString(told) : told);
        Child<ItemRow>("Items").Show([.. awardItems]);
        Show("WinFrame", true);
        Show("FailFrame", false);
        ModiUIScale();
    }

    void Count(string child, long value)
    {
        var text = Child<Text>(child);
        void Write(long now) => text.text = Local("SecretOverPanel_Value", now);
        // The tween starts after a delay, and until then the label must show 0 rather than what
        // stood there before.
        Write(0);
        Tween.Value(0L, value, SecondsToCount, Write).Delay(SecondsUntilValues).Ease(Ease.InCubic).For(text);
    }

    /// <summary>One star after the other.</summary>
    void PlayWinAniamtion(int score)
    {
        // All stars are hidden first, since the panel may have been shown before with another
        // score.
        for (var i = 0; i < Stars; i++)
            Show($"Star{i}", false);
        void ShowStar(int star)
        {
            // Ends the chain. With a score of 2, star 0 shows star 1 when it has shrunk, and the
            // call for star 2 stops here.
            if (star >= score)
                return;
            Show($"Star{star}", true);
            Shrink(Child($"Star{star}")).OnEnd(() => ShowStar(star + 1));
        }
        TimerManager.AddDelayTimer(StarTimer, SecondsUntilStars, _ => ShowStar(0));
    }

    void ModiUIScale() => Child("WinFrame").transform.localScale = new(UtilTools.GetModiUIScale(), UtilTools.GetModiUIScale(), 1);

    /// <summary>The highest zone of this kind that is for the role.</summary>
    static void Again()
    {
        // The zones must be sorted by level, because TakeWhile stops at the first one that is too
        // high. With levels 10, 20 and 30, a role of level 25 gets the zone of level 20. If there
        // is no such zone or it has no record, the button does nothing.
        if (Role is not { } role || !m_dailyZones.TryGetValue(GameSceneManager.GetSceneMode(), out var zones)
            || zones.TakeWhile(zone => zone.MinLevel <= role.mLevel).LastOrDefault() is not { } zone || role.cloneSceneRecordData.QueryCloneSceneDataByID(zone.ID) is not { } row)
            return;
        // Without a visit left, going again turns into leaving.
        if (row.lastTimes < 1)
            MessageHandler.OnLogicRequestSecretQuit();
        else
            MessageHandler.OnLogicRestartSecret(zone.ID);
    }
}

/// <summary>How long the role may stay, and the way to end it now. Opened with the server's list: after its first value the kind and the seconds.</summary>
public sealed class SecretCountDownPanel : PanelLogic
{
    const string TimerKey = "SecretCountDownTimer";
    /// <summary>
    /// The kind of countdown that the player can't cut short.
    /// </summary>
    const int WithoutButton = 3;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), static () => MessageHandler.OnLogicRequestSecretEndNow());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        OnRefresh(showParams);
    }

    /// <summary>
    /// Opening comes through here as well, so a newer list sets the button and the clock in the
    /// same way.
    /// </summary>
    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [ValueList told, ..])
            return;
        Show("Button", told.GetInt32(1, 0) != WithoutButton);
        TimerManager.AddTimerCount(TimerKey, told.GetInt32(2, 0), OnCountDownHandler);
    }

    void OnCountDownHandler(int count, Args? args)
    {
        // This class doesn't stop its timer when the panel closes, so a tick may find it gone or
        // hidden.
        if (!this.IsAlive() || !isShowing)
            return;
        if (count < 1)
            HideSelf();
        else
            Write("Label", count.ToString());
    }
}

/// <summary>What sweeping has brought, and the button that does it again.</summary>
public sealed class SecretSweepPanel : PanelLogic
{
    /// <summary>
    /// The id from the last sweep reply, by which the record and the template are looked up. It is
    /// 0 until SetInfo has run.
    /// </summary>
    int mSceneId;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnClose"), HideSelf);
        BindButton(Child<Button>("MaskImg"), HideSelf, ButtonAniType.none);
        BindButton(Child<Button>("BtnSweep"), OnClickBtnStartHandler);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(ShowLeft, Role?.cloneSceneRecordData);
        // The id may not be set yet at this point; SetInfo draws the button again once it has read
        // it.
        ShowLeft();
    }

    void ShowLeft() => Child<Button>("BtnSweep").ShowReady(Role?.cloneSceneRecordData.GetValue(mSceneId).lastTimes > 0 ? null : Local("NoneLeftToday"));

    public void SetInfo(ValueList list)
    {
        // Behind the message number come the id at 1, money at 2, experience at 3, two values that
        // aren't shown, the number of values at 6 and the things from 7 on. The two must still be
        // read, or everything after them would shift.
        const int unread = 2, valuesOfThing = 2;
        var reader = new ValueReader(list, 1);
        mSceneId = reader.Int();
        ShowLeft();
        SetLabelInfo(reader.Long().ToString(), reader.Long().ToString());
        for (var i = 0; i < unread; i++)
            reader.Int();
        // Equal ids are added up in the order of their first appearance: a 2, b 1 and a 3 become a
        // 5 and b 1.
        Child<ItemRow>("Items").Show(CombineAward(reader.Rows(reader.Int() / valuesOfThing, static row => (Id: row.Text(), Count: row.Int()))));
    }

    /// <summary>What came several times stands there once.</summary>
    internal static List<PackDataViewBaseItem> CombineAward(IEnumerable<(string Id, int Count)> things) =>
    [
        .. things.GroupBy(static thing => thing.Id).Select(static same => new PackDataViewBaseItem { itemInfo = UtilsItem.GetItemInfo(same.Key, 0), stackNumber = same.Sum(static thing => thing.Count) }),
    ];

    void SetLabelInfo(string money, string exp)
    {
        Write("labMoney", Local("SecretSweepPanel_Gold", money));
        Write("labExp", Local("SecretSweepPanel_Exp", exp));
    }

    void OnClickBtnStartHandler()
    {
        // Both the template of the place and that of its scene must exist, or the button does
        // nothing.
        if (TemplateManager.GetTemplateData<SecretItemData>()?.GetTemplate(mSceneId, allowNull: true) is not { } place || SceneData.GetTpl(place.SceneID) is null)
            return;
        if (place.CloneCatalog == (int)CloneCatalog.MIXED)
            Role?.OnClickSweepBtn(this, mSceneId); // an old path takes a coin
        else
            MessageHandler.OnLogicRequestDailySecretSweep(mSceneId);
    }
}

public partial class CRoleObject
{
    /// <summary>The player turns the view again once the role is ready in the next scene.</summary>
    internal static void GiveViewBackWhenReady()
    {
        // Taking the handler off first keeps it from being added twice when the result panel opens
        // again before the role is ready.
        OnRoleReadyCallBack -= GiveViewBack; // once is enough
        OnRoleReadyCallBack += GiveViewBack;
    }

    static void GiveViewBack(Args? args)
    {
        // Takes itself off, so that later scenes don't run it again.
        OnRoleReadyCallBack -= GiveViewBack;
        ObjectManager.mRole?.mRoleControl.Alive()?.AbleFirstCameraControl(true);
    }
}

public partial class PlayerMainPanel // on an old path: the tab beside tells who is left
{
    public void OnSecretSceneNpcQuantity(Args? args) { }
    public void OnSecretSceneScoreInfo(Args? args) { }
    public void OnShowCurMonsterTimeDown(Args? args) { }
    public void OnShowCurMonsterTime(Args? args) { }

    /// <summary>Nobody is left to fight: from now on another clock counts.</summary>
    public void OnSecretSceneCountDown(Args? args)
    {
        // The clock of the main panel goes before the countdown panel brings its own.
        HideTimeDown();
        UIManager.CreatePanel<SecretCountDownPanel>(true, args);
    }
}
