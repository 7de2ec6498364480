namespace Vela.Client;

/// <summary>
/// Short messages to the player above everything else. They can be told at any time: the panel opens by itself, and what is
/// told until it shows comes then.
/// </summary>
public partial class SystemText : PanelLogic
{
    const string QueueTimer = "ShowQueueNoneInfoTimerKey";
    const int ItemGot = 231, ItemReceived = 7035;
    const float NoticeSeconds = 5, TimingSeconds = 5, ReturnSeconds = .3f;

    /// <summary>Experience and the like, which come by the dozen.</summary>
    static readonly int[] SideTips = [7016, 7030, 15008, 612001];

    /// <summary>In a fight there is only time to read what warns: what one gets passes at the side, too.</summary>
    static bool PassesAside(int message) => SideTips.Contains(message) || message is ItemGot or ItemReceived && Role is { IsInFight: true } or { HangUp: true };

    static readonly MessageQueue Waiting = new();
    /// <summary>Messages that were just told and are not told again for some seconds.</summary>
    static readonly HashSet<int> timingDic = [];

    SceneObject ImpInfoRT = null!, norInfo = null!;
    UIText lblImpInfo = null!;
    const float OverPageSeconds = 1;

    SeqPrompt tipParams = null!;
    /// <summary>How many stand over the world, and where.</summary>
    (int Most, float Height) _lines;
    CanvasGroup _announcements = null!;
    double _announcementsReturn;
    bool bImpNotice;

    /// <summary>Tells a message by its number, with what its text leaves open.</summary>
    public static void ShowNoneSystemText(int strKey, Args? argParam)
    {
        var row = SystemInfoData.GetTpl(strKey)
            ?? new() { ID = strKey, sContent = strKey.ToString(), DisplayModel = MessageKind.Floating, SortIdx = 1, Merge = 1 };
        var text = Local(row.sContent, argParam ?? []);
        if (row.DisplayModel is MessageKind.Upgrade or MessageKind.Event)
        {
            ShowArtTip(text, row.DisplayModel == MessageKind.Upgrade ? ArtTipType.Upgrade : ArtTipType.OPAction);
            return;
        }
        if (row.DisplayModel == MessageKind.ChaosBattle)
        {
            if (argParam is [var npc, ..])
                ShowArtTip($"{text}_{npc}", ArtTipType.ChaosBattle);
            return;
        }
        if (row.MsgPush != 0)
            ChatModule.SendToChannelBySystem((ChatType)(row.MsgPush / 10), text, bPMP: row.MsgPush % 10 == 1);
        if (PassesAside(strKey))
            ShowDownTip(text, bRight: true);
        else
            Show(new() { ID = strKey, DisplayModel = row.DisplayModel, SortIdx = row.SortIdx, Merge = row.Merge, fContent = text });
    }

    /// <param name="strKey">A text's key, or the text itself.</param>
    /// <param name="displayModel">A <see cref="MessageKind"/>: 1 for important ones, which go before others, 2 for the rest.</param>
    public static void ShowNoneSystemText(string strKey, int displayModel) =>
        Show(new() { DisplayModel = (MessageKind)displayModel, SortIdx = displayModel == 1 ? -1 : 1, fContent = IsWord(strKey) ? GetStringOrText(strKey) : Local(strKey) });

    /// <summary>A plain word, such as "Hello", may be all that somebody says. "LevelTooLow" is the key of a text.</summary>
    static bool IsWord(string text) => text.Skip(1).All(char.IsAsciiLetterLower);

    /// <summary>The same message again within some seconds says nothing.</summary>
    public static void ShowTimingSystemText(int strKey, Args? argParam)
    {
        if (!timingDic.Add(strKey))
            return;
        ShowNoneSystemText(strKey, argParam);
        TimerManager.AddTimer(TimingTimer(strKey), TimingSeconds, _ => timingDic.Remove(strKey));
    }

    static string TimingTimer(int message) => $"Timing{message}";

    /// <summary>The player got something.</summary>
    public static void ShowdItemSystemText(string id, int count) => ShowNoneSystemText(ItemGot, [id, count]);

    static void Show(SystemInfoTpl message)
    {
        AddToQueueDic(message);
        if (message.DisplayModel == MessageKind.Important)
            Call(static (panel, _) => ((SystemText)panel).ShowImpInfo());
        else if (message.DisplayModel == MessageKind.Floating)
            Call(static (panel, _) => ((SystemText)panel).ShowQueueNoneInfo());
    }

    /// <summary>Has a message wait for its turn, which comes when the next one is told.</summary>
    public static void AddToQueueDic(SystemInfoTpl? tpl)
    {
        if (tpl is not null)
            Waiting.Add(tpl);
    }

    /// <summary>Calls the panel: now, or as soon as it shows.</summary>
    static void Call(UIManager.OnCallView call)
    {
        if (!UIManager.HasPanel<SystemText>())
            UIManager.CreatePanel<SystemText>();
        UIManager.CallPanelFunc<SystemText>(call, null);
    }

    /// <summary>Shows its lines in what is left of the screen beside the chat.</summary>
    public static void StandBeside(float width) => Call((panel, _) => ((SystemText)panel).Room.offsetMin = new(width, 0));

    UIRect Room => Child("Room").rect!;
    bool IsBesideChat => Room.offsetMin.X > 0;

    /// <summary>Forgets what waits to be told, as when the scene is left.</summary>
    public static void DestroyNoneInfos()
    {
        Waiting.Clear();
        tweenItemQueue.Clear();
        TimerManager.Destroy(QueueTimer);
    }

    /// <summary>A window says it all: what was told just before would lie below it. Notices to all still come.</summary>
    public static void Clear()
    {
        Waiting.ClearTexts();
        UIManager.GetPanelScript<SystemText>()?.tipParams.ClearTips();
    }

    public override void OnInit()
    {
        base.OnInit();
        ImpInfoRT = Child("BroadcastBG");
        lblImpInfo = Child<UIText>("BroadcastTip");
        norInfo = Child("BroadItem");
        tipParams = Child<SeqPrompt>("Content");
        _lines = (tipParams.MaxCount, ((UIRect)tipParams.transform).anchoredPosition.Y);
        _announcements = Child<CanvasGroup>("Announcements");
        InitTips();
        InitEffects();
        InitItems();
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        CloseTips();
        CloseEffects();
        CloseItems();
        DestroyNoneInfos();
        foreach (var message in timingDic)
            TimerManager.Destroy(TimingTimer(message));
        timingDic.Clear();
    }

    /// <summary>What was told while nobody could see it is old by now.</summary>
    protected override void Paused(bool paused)
    {
        if (!paused)
            DestroyNoneInfos();
    }

    /// <summary>Runs the next notice through the strip: in from the right, slowly past the middle, and out to the left.</summary>
    void ShowImpInfo()
    {
        if (bImpNotice || !Waiting.HasNotices)
            return;
        bImpNotice = true;
        ImpInfoRT.SetActive(true);
        PlaceToldToAll();
        lblImpInfo.text = Waiting.TakeNotice();
        var line = lblImpInfo.rect;
        var outside = (ImpInfoRT.rect!.size.X + lblImpInfo.preferredWidth) / 2;
        line.anchoredPosition = line.anchoredPosition with { X = outside };
        line.AnchorXTo(0, NoticeSeconds).OnEnd(() => line.AnchorXTo(-outside, NoticeSeconds).Ease(Ease.InQuad).OnEnd(() =>
        {
            bImpNotice = false;
            ImpInfoRT.SetActive(Waiting.HasNotices);
            ShowImpInfo();
        }));
    }

    /// <summary>What is told to all leaves the top of the screen to a warning, or to what the player has made.</summary>
    void HideAnnouncements(float seconds)
    {
        _announcementsReturn = Math.Max(_announcementsReturn, Clock.RealTime + seconds);
        Tween.KillAll(_announcements);
        _announcements.alpha = 0;
        Tween.To(_announcements, static group => group.alpha, static (group, alpha) => group.alpha = alpha, 1, ReturnSeconds)
            .Delay((float)(_announcementsReturn - Clock.RealTime));
    }

    /// <summary>Some panel has come or gone since the last frame.</summary>
    static bool _looksAgain;

    public static void LookAgain() => _looksAgain = true;

    /// <summary>The window has another shape.</summary>
    protected override void RectChanged() => LookAgain();

    protected override void Frame()
    {
        if (_looksAgain)
        {
            _looksAgain = false;
            // A film has the screen for itself; what is told meanwhile comes after it.
            var group = sceneObject.GetOrAdd<CanvasGroup>();
            Tween.KillAll(group);
            group.alpha = IsFilm ? 0 : 1;
            var isCovered = IsCovered;
            if (isCovered)
                tipParams.KeepNewest(); // older ones would lie on what has opened
            foreach (var side in new[] { downTipParentL, downTipParentR })
                side.sceneObject.GetOrAdd<CanvasGroup>().alpha = isCovered ? 0 : 1; // and so would what comes by the dozen
            Place();
            FindBag();
        }
        if (IsFilm)
            return;
        TakeTurns();
        ShowLateWarning();
        ShowGains();
    }

    static bool IsFilm => UIManager.HasPanel<CGPanel>() || ChapterOpenPanel.IsSeen || UIManager.HasPanel<FadeInOutPanel>();

    void ShowQueueNoneInfo()
    {
        if (TimerManager.IsHaveTimer(QueueTimer))
            return;
        var isCovered = IsCovered;
        TimerManager.AddTimerRepeat(QueueTimer, isCovered ? OverPageSeconds : tipParams.Interval, _ => ShowNoneInfo());
        if (isCovered)
            ShowNoneInfo(isFirst: true); // it answers a tap; the next one waits
    }

    void ShowNoneInfo(bool isFirst = false)
    {
        if (IsFilm)
            return;
        if (!Waiting.Tick(out var text) && !isFirst)
            TimerManager.Destroy(QueueTimer);
        if (text is null || !this.IsAlive() || PoolManagerUtils.PopPrefab(SeqPrompt.Pool, norInfo) is not { } line)
            return;
        line.SetActive(true);
        line.FindRecursively("AnounceTip")!.Get<Text>()!.text = text;
        PlaceLines(); // how many there is room for
        tipParams.AddItem(line);
    }

    /// <summary>A page or box shows, or a guide that has something to read.</summary>
    static bool IsCovered => UIManager.IsScreenTaken;

    /// <summary>Over the world they have room to rise, from above the chat. A page has its buttons there: one line at a time passes below it, and above what is said in a talk.</summary>
    void PlaceLines()
    {
        const float below = -372, aboveTalk = -118, overPage = .8f, small = .8f, readable = .72f, lowChat = 51;
        var isCovered = IsCovered;
        var (place, bottom, region) = ((UIRect)tipParams.transform, -sceneObject.rect!.size.Y / 2, UtilTools.GetModiUIScale());
        place.localScale = new(isCovered ? overPage : Math.Max(region * small, readable));
        tipParams.MaxCount = isCovered ? 1 : _lines.Most;
        place.anchoredPosition = new(0, !isCovered ? Math.Max(bottom + region * (_lines.Height - bottom + Math.Max(PlayerMainPanel.ChatHeight - lowChat, 0)), GuidePanel.TopOfNote ?? bottom)
            : PlayerMainPanel.IsTalking ? aboveTalk : below - (UIManager.IsMainPanelCovered ? PageGrowth : PageGrowth * 2)); // around a window the main screen shows, down to its end
    }
}
