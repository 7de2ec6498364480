namespace Vela.Client;

public partial class SystemText // growing stronger, comments that fly by, calls over the horn, broadcasts, and the recording of a voice
{
    const string SpeakerTimer = "TimeKeySpeaker", BroadcastTimer = "SingleBroadcastTimerKey", VoiceTimer = "VoiceCountTimerKey", LevelUpTimer = "LvUpEffectTimer";
    const string BarragePool = "Prefab_SystemTextBarrage";
    const int LevelUpEffect = 34028, LevelUpSound = 46, RecordSeconds = 29;
    const float RollSeconds = 1, ArrowSeconds = .5f, LevelUpSeconds = 1.7f, SecondsToReadLevel = .5f, SpeakerSeconds = 5, BroadcastSeconds = 5, BroadcastFade = 2;
    const int ArrowJumps = 5, BarrageSeconds = 8, SlowestBarrage = 11;
    const int CommentFace = 30, SpeakerFace = 25;
    const float LineWidth = 700, LineHeight = 50;

    static readonly Vector2 ArrowPlace = new(105, -10);
    static readonly Vector3 LevelUpOffset = new(0, 170, 0);

    /// <summary>Comments on their way.</summary>
    static readonly List<UIText> listBarrage = [];

    static readonly Vector2 OverPage = new(-400, 344), BesideAll = new(-170, 258), BelowPower = new(-70, -48);

    static Vector2 BelowBuffs => new(0, PlayerMainPanel.ShowsBuffs ? -48 : 0);

    Vector2 _overWorld;
    /// <summary>What is told to all, from above, and its places beside a page.</summary>
    (Transform Part, string OverPage)[] _toldToAll = [];
    SceneObject SpeakerRT = null!, mFightBg = null!, lvEffect = null!, _comment = null!, _broadcast = null!;
    SceneObject voiceGo = null!, speakVoiceGo = null!, cancelVoiceGo = null!, _effectRoot = null!;
    TextPic lblSpeak = null!;
    Text mlblFight = null!, lblAddFight = null!, _broadcastText = null!, textVoiceTimeDown = null!;
    UIRect fightUpArrow = null!;
    Transform _comments = null!;
    Button _broadcastButton = null!;
    Tween? fightTweener;
    SceneObject? lvUpEffectIns;

    void InitEffects()
    {
        (SpeakerRT, lblSpeak) = (Child("SpeakerBG"), Child<TextPic>("SpeakerTip"));
        (mFightBg, mlblFight, lblAddFight) = (Child("Fight"), Child<Text>("FightContent"), Child<Text>("AddFight"));
        _overWorld = ((UIRect)mFightBg.transform).anchoredPosition;
        fightUpArrow = Child("FightUp").rect!;
        (lvEffect, _effectRoot) = (Child("LvUp"), Child("EffectRoot"));
        (_comment, _comments) = (Child("Tex_Barrage"), Child("BrrrageParent").transform);
        (_broadcast, _broadcastText, _broadcastButton) = (Child("SingleBroacast"), Child<Text>("Tex_SingleBroacast"), Child<Button>("SingleBroaBtn"));
        _toldToAll = [(ImpInfoRT.transform, "NoticeOverPage"), (SpeakerRT.transform, "CallOverPage"), (_broadcast.transform, "NewsOverPage")];
        (voiceGo, speakVoiceGo, cancelVoiceGo, textVoiceTimeDown) = (Child("VoiceTip"), Child("fasong"), Child("quxiao"), Child<Text>("TextVoiceTimer"));
    }

    void CloseEffects()
    {
        TimerManager.Destroy(SpeakerTimer);
        TimerManager.Destroy(VoiceTimer);
        EndSingleBroadcast();
    }

    // Growing stronger

    /// <summary>Counts the role's power up to what it is now. Of a loss nothing is said.</summary>
    public static void ShowBattleAbility(int fromNum, int toNum) => UIManager.GetPanelScript<SystemText>()?.ShowBattleEff(fromNum, toNum);

    void ShowBattleEff(int from, int to)
    {
        if (from >= to)
            return;
        if (!mFightBg.activeSelf && !IsStageFree && !UIManager.IsMainPanelCovered)
        {
            _power = (_power?.From ?? from, to);
            return;
        }
        _shownPower = (from, to);
        _isPowerOfPage = IsCovered;
        _stageFree = Clock.RealTime + ArrowSeconds * ArrowJumps;
        mFightBg.SetActive(true);
        PlacePower();
        LookAgain(); // what is told to all makes room
        lblAddFight.text = ((long)to - from).ToString();
        fightTweener?.Kill();
        fightTweener = Tween.Value(from, to, RollSeconds, power => mlblFight.text = power.ToString()).Ease(Ease.InCubic).For(mlblFight);
        Tween.KillAll(fightUpArrow);
        fightUpArrow.anchoredPosition = ArrowPlace;
        fightUpArrow.AnchorYTo(-ArrowPlace.Y, ArrowSeconds).Loops(ArrowJumps).OnEnd(() =>
        {
            mFightBg.SetActive(false);
            LookAgain();
        });
    }

    /// <summary>A page comes or goes: what tells of growth lies on nothing that it shows.</summary>
    public static void MakeWay()
    {
        if (UIManager.GetPanelScript<SystemText>() is not { } panel)
            return;
        if (!panel._isPowerOfPage && IsCovered)
            panel.mFightBg.SetActive(false); // what was won in the world is no news of the page that has opened
        panel.Place();
        panel.KeepLvUpAway();
        panel.KeepTipsOffPages();
    }

    /// <summary>All lines that tell something find their room by what lies on the screen now.</summary>
    void Place()
    {
        PlaceLines();
        PlaceGains();
        PlaceWarning();
        PlacePower();
        PlaceToldToAll();
    }

    /// <summary>It would lie on the title of what has just opened, or on a warning.</summary>
    bool IsLvUpInWay => IsCovered || _artRoots[(int)ArtTipType.OPAction].activeSelf;

    void KeepLvUpAway()
    {
        if (!lvEffect.activeSelf || !IsLvUpInWay)
            return;
        EndLvUpEffect();
        _levelUpWaits = _stageFree - Clock.RealTime > LevelUpSeconds - SecondsToReadLevel;
    }

    /// <summary>On a high screen pages reach so much further up, and down: half of its further height is theirs.</summary>
    float PageGrowth => Math.Max(sceneObject.rect!.size.Y - 720, 0) / 4;

    /// <summary>
    /// Beside the currency bar of a page, which tells of single properties itself. In a fight the middle belongs to that.
    /// </summary>
    void PlacePower()
    {
        var isCovered = IsOverPage;
        var isBusy = ObjectManager.mRole is { IsInFight: true };
        propRoot.sceneObject.SetActive(!isCovered && !isBusy); // warnings stand there
        mFightBg.transform.localScale = new(isCovered || isBusy ? .6f : 1);
        var place = isCovered ? OverPage + new Vector2(0, PageGrowth) : isBusy ? BesideAll + BelowBuffs : _overWorld + BelowBuffs;
        ((UIRect)mFightBg.transform).anchoredPosition = place;
        ((UIRect)propRoot).anchoredPosition = place + BelowPower;
    }

    /// <summary>A page lies there, or a window that leaves less room than the chat.</summary>
    bool IsOverPage => IsBesideChat ? UIManager.IsMainPanelCovered : IsCovered;

    /// <summary>All but the comments keeps clear of what one reads or presses: the layout has a place for each case.</summary>
    void PlaceToldToAll()
    {
        var isOverPage = IsOverPage && !PlayerMainPanel.IsTalking;
        var inWorld = PlayerMainPanel.IsTalking ? "ToldInTalk" : IsBesideChat ? "ToldBesideChat" : HasLargeWords ? "ToldBelowWords"
            : UIManager.GetPanelScript<PlayerMainPanel>() is { HasBanner: true } ? "ToldBelowBanner" : TaskTipPanel.IsSeen ? "ToldBelowTip" : "ToldInWorld";
        foreach (var (part, overPage) in _toldToAll)
            part.SetParent(Child(isOverPage ? overPage : inWorld).transform, keepWorld: false);
        Layout.RebuildNow((UIRect)_announcements.transform);
        RollCall();
    }

    /// <summary>Where there is no room for all of a call, its last lines come by themselves.</summary>
    void RollCall()
    {
        const float secondsToRead = 1.5f, rollSeconds = 2;
        var call = lblSpeak.rect;
        Tween.KillAll(call);
        if (call.size.Y - ((UIRect)call.parent!).size.Y is > 0 and var hidden)
            call.AnchorYTo(hidden, rollSeconds).Delay(secondsToRead).Ease(Ease.Linear);
    }

    public static void ShowLvUpEffect() => Call(static (panel, _) => ((SystemText)panel).ShowLvUpChange());

    /// <summary>The role rose behind a page or a window, or as something was said that can't wait: it is celebrated once the world shows again.</summary>
    bool _levelUpWaits;

    /// <summary>The player reads of a new level, or will.</summary>
    internal static bool HasLevel => UIManager.GetPanelScript<SystemText>() is { _levelUpWaits: true } or { lvEffect.activeSelf: true };

    /// <summary>The screen is free again.</summary>
    public static void ResumeLvUpEffect()
    {
        if (UIManager.GetPanelScript<SystemText>() is { _levelUpWaits: true } panel)
            panel.ShowLvUpChange();
    }

    void ShowLvUpChange()
    {
        _levelUpWaits = IsLvUpInWay || !IsStageFree && !mFightBg.activeSelf;
        if (_levelUpWaits)
            return;
        PutPowerOff(); // the level comes first, and then what it brings
        _stageFree = Clock.RealTime + LevelUpSeconds;
        const float usualHeight = 250;
        lvEffect.rect!.anchoredPosition = lvEffect.rect.anchoredPosition with { Y = usualHeight + BelowBuffs.Y };
        lvEffect.SetActive(true);
        LookAgain();
        var control = Instance.Get<DEffectControl>();
        control?.DestroyEffect(LevelUpEffect, lvUpEffectIns);
        control?.CreateUIEffect(LevelUpEffect, lvEffect, 1, LevelUpOffset, UIFlag + 1, effect => lvUpEffectIns = effect);
        TimerManager.AddTimer(LevelUpTimer, LevelUpSeconds, _ => EndLvUpEffect());
        SoundControl.PlayUIAudio(LevelUpSound);
    }

    // Large words share one place and take turns: where one is, a new level, and the power that it brings.

    double _stageFree;
    (int From, int To)? _power;
    (int From, int To) _shownPower;
    bool _isPowerOfPage;

    bool IsStageFree => Clock.RealTime >= _stageFree;

    /// <summary>Large words are there: a new level, power, or something new.</summary>
    internal static bool HasLargeWords => UIManager.GetPanelScript<SystemText>() is { } panel && (!panel.IsStageFree || panel.mFightBg.activeSelf);

    /// <summary>Somebody else has large words for the player: these wait.</summary>
    public static void LeaveStage(float seconds)
    {
        if (UIManager.GetPanelScript<SystemText>() is not { } panel)
            return;
        panel._stageFree = Math.Max(panel._stageFree, Clock.RealTime + seconds);
        panel.PutPowerOff();
    }

    /// <summary>What is being counted comes again later.</summary>
    void PutPowerOff()
    {
        if (!mFightBg.activeSelf)
            return;
        _power = _shownPower;
        fightTweener?.Kill();
        Tween.KillAll(fightUpArrow);
        mFightBg.SetActive(false);
    }

    void TakeTurns()
    {
        KeepLvUpAway();
        if (!IsStageFree)
            return;
        if (_levelUpWaits && !IsCovered)
            ShowLvUpChange(); // unless a warning stands there: power waits, too
        else if (_power is var (from, to))
        {
            _power = null;
            ShowBattleEff(from, to);
        }
    }

    void EndLvUpEffect()
    {
        TimerManager.Destroy(LevelUpTimer);
        lvEffect.Alive()?.SetActive(false);
        Instance.Get<DEffectControl>()?.DestroyEffect(LevelUpEffect, lvUpEffectIns);
        lvUpEffectIns = null; // its object may be another's soon
        LookAgain();
    }

    /// <summary>Plays an effect over the screen, so far from its middle.</summary>
    public static void ShowEffectByID(int effectID, float offset_x, float offset_y) => Call((panel, _) => ((SystemText)panel).ShowEffect(effectID, offset_x, offset_y));

    public void ShowEffect(int effectID, float offset_x, float offset_y) =>
        UtilTools.InstantiateUIEffect(_effectRoot, effectID, 1, new(offset_x, offset_y, 0), uiFlag, null);

    // Comments and calls

    /// <summary>A line that flies over the screen from right to left.</summary>
    public static void ShowBarrage(string content, bool bRandomSpeed) => Call((panel, _) => ((SystemText)panel).PlayBarrageAni(content, bRandomSpeed));

    void PlayBarrageAni(string content, bool bRandomSpeed)
    {
        if (PoolManagerUtils.PopPrefab(BarragePool, _comment) is not { } spawned)
            return;
        var text = spawned.Get<TextPic>()!;
        spawned.SetActive(true);
        text.transform.AttachTo(_comments);
        Fill(text, content);
        text.rect.anchoredPosition = new(0, FreeHeight());
        listBarrage.Add(text);
        float seconds = bRandomSpeed ? Chance.Range(BarrageSeconds, SlowestBarrage + 1) : BarrageSeconds;
        // Until its end has left the other side.
        text.rect.AnchorXTo(-(text.rect.size.X + sceneObject.rect!.size.X), seconds).Ease(Ease.Linear).OnEnd(() =>
        {
            listBarrage.Remove(text);
            StopBarrageAni(text);
        });
    }

    /// <summary>By chance, but of several the one that is farthest from all that the comment could run into.</summary>
    int FreeHeight()
    {
        const int tries = 12, belowButtons = 90, aboveChat = -200;
        var lead = sceneObject.rect!.size.X * .3f; // with more of it the fastest doesn't catch up with the slowest
        var near = listBarrage.FindAll(other => other.rect.anchoredPosition.X > -other.rect.size.X - lead).ConvertAll(static other => other.rect.anchoredPosition.Y);
        return Enumerable.Range(0, tries).Select(_ => Chance.Range(aboveChat, belowButtons))
            .MaxBy(height => near.Select(other => Math.Abs(other - height)).DefaultIfEmpty(float.MaxValue).Min());
    }

    /// <summary>Writes a line of the chat, with its faces, and makes room for it.</summary>
    static void Fill(TextPic text, string content)
    {
        text.Close();
        content = ChatModule.GenerateExpressionCode(content, CommentFace, 1);
        float width = 0, height = 0;
        TextPic.GetPicTextContent(text, content, LineWidth, LineHeight, CommentFace, ref width, ref height);
        text.rect.SetSize(new Vector2(width + 10, height));
        text.text = content;
    }

    static void StopBarrageAni(UIText text)
    {
        if (text == null)
            return;
        Tween.KillAll(text.rect);
        PoolManagerUtils.PushPrefab(BarragePool, text.sceneObject);
    }

    public static void StopBarrage()
    {
        foreach (var text in listBarrage)
            StopBarrageAni(text);
        listBarrage.Clear();
    }

    /// <summary>What a player calls to the whole realm. A new call takes the place of the last one.</summary>
    public static void ShowSpeakerInfo(string content) => Call((panel, _) => ((SystemText)panel).StartSpeakerInfo(content));

    void StartSpeakerInfo(string content)
    {
        lblSpeak.text = ChatModule.GenerateExpressionCode(content, SpeakerFace, 1);
        SpeakerRT.SetActive(true);
        PlaceToldToAll();
        TimerManager.AddTimer(SpeakerTimer, SpeakerSeconds, _ => SpeakerRT.Alive()?.SetActive(false));
    }

    /// <summary>One line for a moment, with a button when there is something to do about it.</summary>
    public static void ShowSingleBroadcast(string content, Action? action) => Call((panel, _) => ((SystemText)panel).StartSingleBroadcast(content, action));

    /// <summary>Shows an effect around that line.</summary>
    public static void ShowEffectOnBroadcast(int effectID) => Call((panel, _) =>
    {
        var text = (SystemText)panel;
        var at = text._effectRoot.transform.InverseTransformPoint(text._broadcast.transform.position);
        text.ShowEffect(effectID, at.X, at.Y);
    });

    /// <summary>The player is where the line leads.</summary>
    public static void HideSingleBroadcast() => UIManager.GetPanelScript<SystemText>()?.EndSingleBroadcast();

    void StartSingleBroadcast(string content, Action? action)
    {
        EndSingleBroadcast();
        _broadcastButton.sceneObject.SetActive(action is not null);
        if (action is not null)
            BindButton(_broadcastButton, () =>
            {
                _broadcast.SetActive(false);
                action();
            }, ButtonAniType.none);
        _broadcastText.text = content;
        _broadcast.SetActive(true);
        PlaceToldToAll();
        UIAlphaGroup.SetAlpha(_broadcast, 1);
        TimerManager.AddTimer(BroadcastTimer, BroadcastSeconds, _ => UIAlphaGroup.FadeOut(_broadcast.Alive(), 1, 0, BroadcastFade, completeAction: _ => EndSingleBroadcast()));
    }

    void EndSingleBroadcast()
    {
        _broadcast.SetActive(false);
        TimerManager.Destroy(BroadcastTimer);
        _broadcastButton.onClick.Clear();
    }

    // Recording

    /// <summary>The player is speaking, or has ended.</summary>
    public static void ShowVoiceTip(bool b) => Call((panel, _) => ((SystemText)panel).ShowVoiceTips(b));
    /// <summary>Letting go now would drop what was said.</summary>
    public static void SwitchVoiceTip(bool b) => Call((panel, _) => ((SystemText)panel).SwitchVoiceTips(b));

    void ShowVoiceTips(bool bStart)
    {
        voiceGo.SetActive(bStart);
        if (bStart)
            SwitchVoiceTips(bCancel: false);
        TimerManager.CountDown(VoiceTimer, bStart ? RecordSeconds : 0, left =>
        {
            if (textVoiceTimeDown.IsAlive())
                textVoiceTimeDown.text = Local("649", left);
            if (left == 0)
                StopRecording();
        });
    }

    /// <summary>Ends a recording that has become too long, which sends it and hides the tip.</summary>
    static partial void StopRecording();

    void SwitchVoiceTips(bool bCancel)
    {
        speakVoiceGo.SetActive(!bCancel);
        cancelVoiceGo.SetActive(bCancel);
    }
}
