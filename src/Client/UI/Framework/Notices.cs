using System.Runtime.CompilerServices;

namespace Vela.Client;

/// <summary>What comes first of all that opens by itself.</summary>
public enum NoticeKind
{
    Story,
    /// <summary>What the player has got.</summary>
    Got,
    /// <summary>What he could wear or use of it.</summary>
    ToUse,
    /// <summary>What has happened, and what others ask.</summary>
    Happened,
    ForSale,
}

/// <summary>
/// Whatever opens by itself, and not because the player asks for it, waits here: one at a time shows, in the order of <see cref="NoticeKind"/>, while nothing
/// else has the screen. It steps aside for a fight, a talk, a page or a question, and comes back when there is room again. Cards at the side hide nothing from whoever flies.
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
    const float Patience = 12;

    sealed class Notice(NoticeKind kind, ScreenUse over, string panel, Func<bool> isWanted, Action<bool> show)
    {
        /// <summary>A page that has opened since the player's last press isn't the one where it has come about.</summary>
        readonly double _newPagesFrom = Math.Min(_pressed, Clock.RealTime) - Moment;
        /// <summary>Between two pages there may be none for a frame.</summary>
        double _noPageFrom = double.MaxValue;
        /// <summary>Since when there is room for it, and a moment more.</summary>
        public double HasRoomFrom = (over & ScreenUse.Page) == 0 ? Clock.RealTime + Moment : 0;
        /// <summary>How often it has let others go before.</summary>
        public int Rounds;

        /// <summary>Lets it wait anew; none for what the player has seen by then.</summary>
        public Action? Again { get; init; }

        public string Panel => panel;
        public bool IsOpened { get; private set; }
        /// <summary>The player reads it in peace, and closes it himself.</summary>
        public bool IsWindow { get; private set; }
        public bool IsWanted => isWanted();
        (int, NoticeKind) Place => (Rounds, kind);

        /// <summary>Whoever reads a page has left the fight to the role.</summary>
        public bool Fits(ScreenUse taken)
        {
            const ScreenUse pages = ScreenUse.Page | ScreenUse.Window;
            _noPageFrom = (taken & pages) == 0 ? Math.Min(_noPageFrom, Clock.RealTime) : double.MaxValue;
            if (!IsOpened && Clock.RealTime - _noPageFrom > Moment)
                over &= ~pages; // the one where it has come about is closed, or there was none, and the next is another matter
            if (!IsOpened && (over & ~taken & pages) == pages)
                return false; // it has just gone, and can still be seen
            var on = !IsOpened && kind == NoticeKind.Got && UIManager.HasNewPage(_newPagesFrom) ? over & ~pages : over;
            return ((taken & on & pages) == 0 ? taken : taken & ~(ScreenUse.Fight | ScreenUse.Hunt)) is var rest && (rest & ~on) == 0;
        }

        public bool IsBefore(Notice other) => Place.CompareTo(other.Place) < 0;

        public void Show(bool seen)
        {
            (IsOpened, IsWindow) = (true, UiPanelData.GetTpl(panel) is { Stays: 0 });
            if (IsWindow)
                over |= ScreenUse.Window; // what it leads to lies in front of it
            show(seen);
        }
    }

    /// <summary>Those that wait, the one that shows, and those that have stepped aside.</summary>
    static readonly List<Notice> All = [];
    static Notice? _shown;
    static double _shownUntil;
    /// <summary>When the player has last pressed something.</summary>
    static double _pressed;

    /// <summary>Opens a panel when its turn comes. Without parameters it is opened once, however often it is asked for meanwhile.</summary>
    /// <param name="over">What it may lie on, as a reward on the page where one has taken it.</param>
    public static void Show<T>(NoticeKind kind, Args? showParams = null, ScreenUse over = ScreenUse.Nothing) where T : PanelLogic
    {
        if (showParams is not null || !All.Exists(static notice => notice.Panel == typeof(T).Name && notice.IsWanted)) // the last scene may have closed it
            Show<T>(kind, () => showParams ?? [], over);
    }

    /// <param name="find">Gets its parameters when its turn has come; none when there is nothing to tell any more.</param>
    public static void Show<T>(NoticeKind kind, Func<Args?> find, ScreenUse over = ScreenUse.Nothing) where T : PanelLogic
    {
        var name = typeof(T).Name;
        var isWindow = UiPanelData.GetTpl(name) is { Stays: 0 };
        var (isOpened, isSeenNow) = (false, false);
        if (!isWindow)
            over |= ScreenUse.Flight;
        All.Add(new(kind, over, name, () => !isOpened || UIManager.HasPanel<T>() || UIManager.IsComing<T>(), isSeen =>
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
        })
        {
            Rounds = kind != NoticeKind.ForSale && isWindow ? BeforeCards : 0,
            Again = () => Show<T>(kind, find, over),
        });
    }

    /// <summary>Asks the player something, or opens what has the screen for itself from then on.</summary>
    public static void Ask(NoticeKind kind, Action ask, ScreenUse over = ScreenUse.Nothing)
    {
        var isAsked = false;
        All.Add(new(kind, over, "", () => !isAsked, seen =>
        {
            if (!seen || isAsked)
                return;
            isAsked = true;
            ask();
        }) { Rounds = BeforeCards });
    }

    /// <summary>Asks what has to be answered in time.</summary>
    /// <param name="ask">Gets the seconds that are left; 0 when there was no room until then.</param>
    public static void Ask(NoticeKind kind, int seconds, Action<int> ask)
    {
        var (ends, isAsked) = (Clock.RealTime + seconds, false);
        void Ask()
        {
            isAsked = true;
            ask((int)Math.Max(ends - Clock.RealTime, 0));
        }
        All.Add(new(kind, ScreenUse.Nothing, "", () =>
        {
            if (!isAsked && Clock.RealTime >= ends)
                Ask();
            return !isAsked;
        }, seen =>
        {
            if (seen && !isAsked)
                Ask();
        }) { Rounds = BeforeCards });
    }

    /// <summary>Shows a part of a panel, such as a card on the main screen, for as long as it is wanted.</summary>
    /// <param name="show">Gets false when it has to step aside.</param>
    /// <param name="name">A newer one of the same name takes its place.</param>
    public static void ShowPart(NoticeKind kind, Func<bool> isWanted, Action<bool> show, ScreenUse over = ScreenUse.Nothing, [CallerMemberName] string name = "")
    {
        if (_shown?.Panel == name)
            _shown = null;
        All.RemoveAll(notice => notice.Panel == name);
        All.Add(new(kind, over | ScreenUse.Flight, name, isWanted, show));
    }

    /// <summary>Nobody wants to see it any more, if it still waits.</summary>
    internal static void Forget(string panelName) => All.RemoveAll(notice => !notice.IsOpened && notice.Panel == panelName);

    /// <summary>The scene is left, and all panels with it: windows that the player hasn't closed yet open in the next one.</summary>
    internal static void KeepForNextScene()
    {
        foreach (var notice in All.ToArray())
            if (notice is { IsOpened: true, IsWindow: true, Again: { } again } && UIManager.GetPanelScript(notice.Panel) is { isShowing: true })
            {
                All.Remove(notice);
                if (_shown == notice)
                    _shown = null;
                again();
            }
    }

    /// <summary>What keeps the next one waiting, for those who look for a fault.</summary>
    public static string Now => $"{UIManager.ScreenUse}, {_shown?.Panel ?? "no notice"} of {string.Join(' ', All.Select(static notice => notice.Panel))}";

    /// <summary>Whether a panel will open here.</summary>
    public static bool WillOpen(string panelName) => All.Exists(notice => !notice.IsOpened && notice.Panel == panelName);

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
        if (Input.anyKeyDown || Input.touchCount > 0)
            _pressed = Clock.RealTime;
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
                _shown = null;
                foreach (var other in All)
                    other.HasRoomFrom = Math.Max(other.HasRoomFrom, now + Pause);
            }
            else if (!notice.Fits(taken))
                notice.HasRoomFrom = now + Pause;
            else if (now >= notice.HasRoomFrom && (next is null || notice.IsBefore(next)) && !WaitsForTwin(notice))
                next = notice;
        }
        if (_shown is { } shown && now >= shown.HasRoomFrom && (shown.IsWindow || next?.IsBefore(shown) != true))
        {
            if (shown.IsWindow || now < _shownUntil)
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

    /// <summary>Its panel tells of something else.</summary>
    static bool WaitsForTwin(Notice notice)
    {
        if (notice.IsOpened || notice.Panel.Length == 0)
            return false; // a question
        foreach (var other in All)
            if (other != notice && other.IsOpened && other.Panel == notice.Panel)
                return true;
        return false;
    }
}
