using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>What opens by itself, and which of it comes first.</summary>
public enum NoticeKind
{
    /// <summary>What others ask, who wait for an answer.</summary>
    Asked,
    /// <summary>What the player has got.</summary>
    Got,
    /// <summary>The title of a chapter, and what somebody says.</summary>
    Story,
    /// <summary>What he could wear or use of it.</summary>
    ToUse,
    Happened,
    ForSale,
}

/// <summary>
/// Whatever opens by itself, and not because the player asks for it, waits here: one at a time shows, in the order of <see cref="NoticeKind"/>. Each has a
/// name, by which a newer one takes the place of the older. What it may lie over says one table, <see cref="ShowsOver"/>; for the rest it waits, and steps aside.
/// A panel that lies beside all that, as a count-down does, is one of <see cref="UiPanelTpl.LiesBeside"/>.
/// </summary>
[OfRole]
public static class Notices
{
    /// <summary>Between two talks or pages nothing flashes up.</summary>
    const float Pause = .4f;
    /// <summary>Questions and windows are read at once: cards at the side step aside for them.</summary>
    const int BeforeCards = -1;
    /// <summary>Large words may come with the same news, and go first.</summary>
    const float Moment = .2f;
    /// <summary>After so many seconds what lies beside the world lets others have their turn, too.</summary>
    const float Patience = 14;

    /// <summary>The table: with this on the screen it shows now.</summary>
    /// <param name="isCard">It lies at the side, and hides nothing.</param>
    public static ScreenUse ShowsOver(NoticeKind kind, bool isCard) => (isCard ? ScreenUse.Flight : ScreenUse.Nothing) | kind switch
    {
        NoticeKind.Asked => ScreenUse.Fight | ScreenUse.Hunt | ScreenUse.Page | ScreenUse.Window | ScreenUse.Words | ScreenUse.Level | ScreenUse.Guide | ScreenUse.Flight,
        NoticeKind.Got => ScreenUse.Hunt | ScreenUse.Page | ScreenUse.Window | ScreenUse.Words | ScreenUse.Flight,
        NoticeKind.ToUse => ScreenUse.Hunt | ScreenUse.Words,
        NoticeKind.Happened when isCard => ScreenUse.Hunt | ScreenUse.Words,
        _ => ScreenUse.Nothing,
    };

    sealed class Notice(NoticeKind kind, string name, bool isCard, Func<bool> isWanted, Action<bool> show)
    {
        readonly ScreenUse _over = ShowsOver(kind, isCard);
        /// <summary>Since when there is room for it, and a moment more.</summary>
        public double HasRoomFrom = Clock.RealTime + Moment;
        /// <summary>How often it has let others go before.</summary>
        public int Rounds = isCard || kind == NoticeKind.ForSale ? 0 : BeforeCards;

        /// <summary>What the player was being asked when this came.</summary>
        public PromptType? Before { get; init; }
        /// <summary>Lets it wait anew; none for what the player has seen by then.</summary>
        public Action? Again { get; init; }

        public string Name { get; } = name;
        /// <summary>What it opens; of one panel several notices may wait, each with a name of its own.</summary>
        public string Panel { get; init; } = name;
        /// <summary>Otherwise the player reads it in peace, and closes it himself.</summary>
        public bool IsCard => isCard;
        public bool IsOpened { get; private set; }
        public bool IsWanted => isWanted();

        public bool Fits(ScreenUse taken) => (taken & ~_over) == 0;
        public bool IsBefore(Notice other) => (Rounds, kind).CompareTo((other.Rounds, other.Kind)) < 0;
        /// <summary>Only what others ask comes before what is being read. A card steps aside for what somebody says now, and for another one when its time is over.</summary>
        public bool Displaces(Notice shown) => IsBefore(shown) && (kind == NoticeKind.Asked || shown.IsCard && (!IsCard || kind == NoticeKind.Story || Rounds < shown.Rounds));
        NoticeKind Kind => kind;

        public void Show(bool seen)
        {
            IsOpened = true;
            show(seen);
        }
    }

    /// <summary>Those that wait, the one that shows, and those that have stepped aside.</summary>
    static readonly List<Notice> All = [];
    static Notice? _shown;
    static double _shownUntil;

    static void Add(Notice notice)
    {
        All.RemoveAll(older => older.Name == notice.Name);
        All.Add(notice);
        if (_shown?.Name != notice.Name)
            return;
        notice.HasRoomFrom = _shown.HasRoomFrom; // it would step aside for a moment, and come back
        (_shown = notice).Show(true);
    }

    /// <summary>Opens a panel when its turn comes.</summary>
    public static void Show<T>(NoticeKind kind, Args? showParams = null) where T : PanelLogic => Show<T>(kind, () => showParams ?? []);

    /// <param name="find">Gets its parameters when its turn has come; none when there is nothing to tell any more.</param>
    /// <param name="name">The panel's own, unless several are seen one after the other.</param>
    /// <param name="isNews">While it waits: false once it comes too late.</param>
    public static void Show<T>(NoticeKind kind, Func<Args?> find, string? name = null, Func<bool>? isNews = null) where T : PanelLogic
    {
        var (isOpened, isSeenNow) = (false, false);
        Add(new(kind, name ?? typeof(T).Name, UiPanelData.GetTpl(typeof(T).Name) is { LiesBeside: true }, () => isOpened ? UIManager.HasPanel<T>() || UIManager.IsComing<T>() : isNews?.Invoke() != false, isSeen =>
        {
            isSeenNow = isSeen;
            if (isOpened)
                UIManager.CallPanelFunc<T>((panel, _) => panel.StepAside(!isSeenNow), null); // it may still be loading
            else
            {
                isOpened = true;
                if (find() is { } showParams)
                    UIManager.CreatePanel<T>(true, showParams);
            }
        }) { Panel = typeof(T).Name, Again = () => Show<T>(kind, find, name, isNews) });
    }

    /// <summary>Asks or tells the player something in a box, which has the screen for itself from then on.</summary>
    /// <param name="isWanted">Whether there is still a reason when its turn has come.</param>
    /// <param name="name">A newer one of the same name takes its place.</param>
    public static void Ask(NoticeKind kind, Action ask, Func<bool>? isWanted = null, [CallerMemberName] string name = "") => Ask(kind, 0, _ => ask(), static () => { }, isWanted, name);

    /// <summary>Asks what has to be answered in time.</summary>
    /// <param name="seconds">0 for as long as one likes.</param>
    /// <param name="ask">Gets the seconds that are left.</param>
    /// <param name="miss">There was no room until then.</param>
    public static void Ask(NoticeKind kind, int seconds, Action<int> ask, Action miss, Func<bool>? isWanted = null, [CallerMemberName] string name = "")
    {
        var (ends, isOver) = (seconds > 0 ? Clock.RealTime + seconds : double.MaxValue, false);
        Add(new(kind, name, isCard: false, () =>
        {
            if (!isOver && Clock.RealTime >= ends)
            {
                isOver = true;
                miss();
            }
            return !isOver;
        }, seen =>
        {
            if (!seen || isOver)
                return;
            isOver = true;
            if (isWanted?.Invoke() != false)
                AskNow(() => ask(seconds > 0 ? (int)Math.Ceiling(ends - Clock.RealTime) : 0));
        }) { Before = SystemPrompt.Current });
    }

    /// <summary>For a newer form of what is being asked, which takes its place in the box.</summary>
    internal static void AskNow(Action ask)
    {
        ask();
        if (SystemPrompt.Current is { } question)
            question.comesByItself = true;
    }

    /// <summary>The server has asked it once more before the player could answer, which he has done since.</summary>
    internal static bool IsAnswered(PromptType question) => _shown?.Before is { isAnswered: true } before && (before.title, before.content) == (question.title, question.content);

    /// <summary>Shows a part of a panel, such as a card on the main screen, for as long as it is wanted.</summary>
    /// <param name="show">Gets false when it has to step aside.</param>
    public static void ShowPart(NoticeKind kind, Func<bool> isWanted, Action<bool> show, [CallerMemberName] string name = "") => Add(new(kind, name, isCard: true, isWanted, show));

    /// <summary>Nobody wants to see it any more, if it still waits.</summary>
    internal static void Forget(string panelName) => All.RemoveAll(notice => !notice.IsOpened && notice.Name == panelName);

    /// <summary>The scene is left, and all panels with it: windows that the player hasn't closed yet open in the next one.</summary>
    internal static void KeepForNextScene()
    {
        foreach (var notice in All.ToArray())
            if (notice is { IsOpened: true, IsCard: false, Again: { } again } && UIManager.GetPanelScript(notice.Panel) is { isShowing: true })
            {
                if (_shown == notice)
                    _shown = null;
                again();
            }
    }

    /// <summary>What keeps the next one waiting, for those who look for a fault.</summary>
    public static string Now => $"{UIManager.ScreenUse}, {_shown?.Name ?? "no notice"} of {string.Join(' ', All.Select(static notice => notice.Name))}";

    /// <summary>Whether a panel will open here.</summary>
    public static bool WillOpen(string panelName) => All.Exists(notice => !notice.IsOpened && notice.Name == panelName);

    /// <summary>Whether a panel waits, shows or has stepped aside here.</summary>
    public static bool Has(string panelName)
    {
        foreach (var notice in All)
            if (notice.Panel == panelName)
                return true;
        return false;
    }

    /// <summary>At the end of each frame.</summary>
    internal static void Step()
    {
        if (All.Count == 0 || ObjectManager.mRole is { IsRoleReady: false })
            return;
        var (taken, now) = (UIManager.TakenForNotices, Clock.RealTime);
        Notice? next = null;
        for (var i = 0; i < All.Count; i++)
        {
            var notice = All[i];
            if (!notice.IsWanted)
            {
                All.RemoveAt(i--);
                if (_shown != notice)
                    continue;
                _shown = next = null; // it would come for a frame only
                foreach (var other in All)
                    other.HasRoomFrom = Math.Max(other.HasRoomFrom, now + Pause);
            }
            else if (!notice.Fits(notice == _shown ? taken & ~ScreenUse.Level : taken)) // what shows already stays beside those words
                notice.HasRoomFrom = now + Pause;
            else if (now >= notice.HasRoomFrom && (next is null || notice.IsBefore(next)))
                next = notice;
        }
        if (_shown is { } shown && now >= shown.HasRoomFrom && next?.Displaces(shown) != true)
        {
            if (!shown.IsCard || now < _shownUntil)
                return;
            shown.Rounds++;
            _shownUntil = now + Patience;
            return;
        }
        if (next == _shown)
            return;
        _shown?.Show(false);
        _shown = next;
        _shownUntil = now + Patience;
        next?.Show(true);
    }
}
