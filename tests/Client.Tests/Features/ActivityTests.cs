/*
 * Checks when activities take place, how they are sorted and how the pages, badges and banners
 * follow them. The first class calls the rules with made-up rows and a fixed time, so it needs no
 * game. The second moves the server's clock or the role's level, lets the game run so that the
 * client catches up, and then reads what the panels show. Several of its tests end in a wait
 * instead of an assertion: there, the change that is waited for is the thing being tested.
 */
using System.Globalization;
using Vela.RedPoint;
using static Vela.Client.ActivityRules;

namespace Vela.Client.Tests.Features;

public class ActivityTests
{
    /// <summary>
    /// The invariant culture makes the dates read the same on every machine.
    /// </summary>
    static DateTime Clock(string time) => DateTime.Parse(time, CultureInfo.InvariantCulture);

    // 2026-06-01 is a Monday.
    [TestCase("1,3,5", "2026-06-01 12:00", 0)]
    [TestCase("1,3,5", "2026-06-04 12:00", 1)]
    [TestCase("1,3,5", "2026-06-06 12:00", 2)]
    [TestCase("0", "2026-06-01 12:00", 6)]
    public void AnActivityWaitsForItsNextDay(string days, string now, int expected) =>
        Assert.That(GetDays(new() { sEventDate = days }, Clock(now)), Is.EqualTo(expected));

    /// <summary>
    /// A start that is reached this very second is no longer the next one: at 10:00 the answer is
    /// 20:00, 36000 seconds away. When all of today's starts are over, the first one of tomorrow
    /// counts, so from 21:00 to 10:00 it is 13 hours or 46800 seconds.
    /// </summary>
    [TestCase("10:00,20:00", "2026-06-01 15:00", "20:00", 18000)]
    [TestCase("10:00,20:00", "2026-06-01 21:00", "10:00", 46800)]
    [TestCase("10:00,20:00", "2026-06-01 10:00", "20:00", 36000)]
    [TestCase("10:00", "2026-06-01 09:59:59", "10:00", 1)]
    public void ItBeginsAtItsNextHour(string hours, string now, string hour, int seconds)
    {
        var row = new DailyActivityTpl { sStartTime = hours };
        Assert.That((GetTime(row, Clock(now)), GetSeconds(row, Clock(now))), Is.EqualTo((hour, seconds)));
    }

    [Test]
    public void WhatCanBeJoinedComesFirstThenWhatBeginsSoonest()
    {
        // The wait ends up in SortPriority, which holds seconds for a time limit and a level for a
        // level limit. The priority sits in the table row and decides among those that can be
        // joined.
        ActivityParam Of(string name, ActivityState state, int wait = 0, int priority = 0) => new() { activityName = name, activityState = state, SortPriority = wait, dTpl = new() { Priority = priority } };
        // They are mixed on purpose, so that each state and each order within a state has to be
        // sorted out.
        List<ActivityParam> activities =
        [
            Of("over", ActivityState.Close), Of("level 9", ActivityState.LevelLimit, 9), Of("in two days", ActivityState.TimeLimit, 172800), Of("done", ActivityState.Complete),
            Of("in two hours", ActivityState.TimeLimit, 7200), Of("second", ActivityState.CanJoin, priority: 2), Of("level 7", ActivityState.LevelLimit, 7), Of("first", ActivityState.CanJoin, priority: 1),
        ];
        activities.Sort(SortActivity);
        Assert.That(activities.Select(static activity => activity.activityName), Is.EqualTo(new[] { "first", "second", "in two hours", "in two days", "level 7", "level 9", "over", "done" }));
    }
}

public class ActivityWorldTests : InWorldTests
{
    /// <summary>
    /// Collects the rows whose link has no function or whose function has no way to go, so a
    /// failure lists the numbers of the broken rows.
    /// </summary>
    [Test, ChangesNothing]
    public void EachActivityOfTheDayIsListedAndLeadsSomewhere() =>
        Assert.That(TemplateManager.GetTemplateData<DailyActivityData>()!.GetData().Where(static row => ActivateFunctionData.GetTplByFuncID(row.LinkID.ToString()) is null || ActivateFunctionData.GetTpl(row.LinkID)?.Way is null)
            .Select(static row => row.ID), Is.Empty);

    [Test]
    public void CartsPayTwiceOnMondaysOnly()
    {
        const int carts = 20002, day = 24 * 3600;
        // Measures the copper that three rounds bring. Only two of them pay 650 on a Monday, so
        // the third must add nothing.
        long Bonus()
        {
            var before = Role.moneyData.MCopper;
            Do($"join {carts} 3", .3);
            return Role.moneyData.MCopper - before;
        }
        // Adding 7 before the remainder keeps the result from going below zero: on a Wednesday it
        // is (1 - 3 + 7) % 7 = 5, on a Monday 0.
        var toMonday = (DayOfWeek.Monday - _game.Server.World.Now.DayOfWeek + 7) % 7;
        Do("level 12", 0);
        Do($"clock {toMonday * day}", 2);
        Assert.That(Bonus(), Is.EqualTo(2 * 650), "as often as it brings points");
        Do($"clock {(toMonday + 1) * day}", 2);
        Assert.That(Bonus(), Is.Zero);
    }

    /// <summary>The page of battles is open while one begins or ends.</summary>
    [TestCase("20:00", true)]
    [TestCase("21:00", false)]
    public void TheCardOfABattleTurnsWithItsHour(string hour, bool isOpen)
    {
        const int cities = 1, day = 24 * 3600;
        // Aims at three seconds before the hour. Adding a day before the remainder helps when the
        // hour is already over: at 21:00, 20:00 gives -3600 + 86400 - 3 = 82797 seconds, which is
        // tomorrow evening.
        Do($"clock {((int)(TimeSpan.Parse(hour) - _game.Server.World.Now.TimeOfDay).TotalSeconds + day - 3) % day}");
        UIManager.CreatePanel<BattleEntryPanel>();
        _game.Run(1);
        static bool CanJoin() => UIManager.GetPanelScript<BattleEntryPanel>()!.uiComBind!.Get<LoopList>("scroll_Battles")!.CellAt(cities)!.Get<UICommonBind>()!.Get<Button>("btn_Join")!.interactable;
        // The button is read once before the hour and again after four more seconds, when the hour
        // has passed. Reading both sides proves that the open page turns by itself.
        var before = CanJoin();
        _game.Run(4);
        Assert.That((before, CanJoin()), Is.EqualTo((!isOpen, isOpen)));
    }

    [Test]
    public void WhatPaysTwiceTodayIsNamedFirst()
    {
        Do("level 32", 0);
        // Seven days in a row meet every weekday once, so no day may name an activity that doesn't
        // pay twice. The message tells which one was named.
        for (var day = 1; day <= 7; day++)
        {
            Do($"clock {day * 24 * 3600}", 2);
            var next = PmpTonightItem.MostOfToday(Role)!;
            Assert.That(ActivityRules.PaysTwice(next.dTpl!, _game.Server.World.Now.DayOfWeek), Is.True, next.activityName);
        }
    }

    [Test]
    public void TheButtonShinesAsBeforeOnceThePageWasOpen()
    {
        const string joinable = "ActivityPanel_1_RedPoint";
        Do("level 6", 2);
        var (tree, shine) = (Instance.Get<RedPointControl>()!, Main.sceneObject.FindRecursively("Shine")!);
        bool ShinesWhen(bool red)
        {
            // The flag is set directly in the tree, so the test doesn't depend on any activity
            // being open. The button needs the half second to follow it.
            tree.SetDynamicRPNode(joinable, red);
            _game.Run(.5);
            return shine.activeSelf;
        }
        Assert.That((ShinesWhen(true), ShinesWhen(false)), Is.EqualTo((true, false)));
        // Opening and hiding the page must not cut the button off from its flag, which is why the
        // same two checks are made again afterwards.
        UIManager.CreatePanel<EventEntrancePanel>();
        _game.RunUntil(UIManager.HasPanel<EventEntrancePanel>);
        UIManager.HidePanel(nameof(EventEntrancePanel));
        Assert.That((ShinesWhen(true), ShinesWhen(false)), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheBannerTellsOfWhatCameLast()
    {
        const int cities = 10, teams = 18;
        // Gives an empty text while there is no banner, so the waits below can tell nothing shown
        // from a name.
        string Shown() => Main.sceneObject.GetInChildren<MessagePush>()?.Get<UICommonBind>()!.Get<Text>("Text_name")!.text ?? "";
        Main.OnTimedActivityCallback(cities, 60);
        _game.RunUntil(() => Shown().Length > 0);
        var first = Shown();
        Main.OnTimedActivityCallback(teams, 60);
        // A different name has to replace the first one; an empty text in between isn't enough.
        _game.RunUntil(() => Shown() is { Length: > 0 } next && next != first);
    }

    /// <summary>Also where the clock was known before it asked, as in the second scene.</summary>
    [Test]
    public void WhoeverAsksWhatIsOpenHearsItSoon()
    {
        Do("scene 12", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && ObjectManager.mRole is { IsRoleReady: true } && UtilTools.SynTimer);
        // These seconds let the clock settle before anyone asks, so the answer can't come along
        // with the clock's first arrival.
        _game.Run(6);
        Args? told = null;
        ActivityManager.RegisterCallback(1, args => told = args);
        _game.RunUntil(() => told is not null, 8);
        Assert.That(told, Is.EqualTo(new object[] { 0 }));
    }

    /// <summary>As when an earlier one ends, and the others move up.</summary>
    [Test]
    public void CountDownsGoOnInOtherRows()
    {
        var console = _game.Server.World.Console;
        console.Run("level 22");
        console.Run($"clock {20 * 3600 + 60}");
        _game.Run(1);
        UIManager.CreatePanel<TimeLimitPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<TimeLimitPanel>()?.uiComBind!.Get<LoopList>("scroll_Items")!.totalCount == 2);
        var rows = UIManager.GetPanelScript<TimeLimitPanel>()!.uiComBind!.Get<LoopList>("scroll_Items")!.content!;
        var (first, second) = (rows.GetChild(0).sceneObject, rows.GetChild(1).sceneObject);
        // The parameters are built anew from the role's record, in the order in which the rows
        // show them, so that they can be swapped below.
        var shown = Role.activityRecordData.GetTimeLimitActivityNum().Select(static item => new TimeLimitParam(item.activityID, item.activityInfo!)).ToArray();
        // Each row now gets what the other one had. The second swap reopens the activity that the
        // first row has just given up, and must not stop the countdown that the first row took
        // over.
        UIManager.ViewOn<TimeLimitItem>(first).Open([shown[1]]);
        UIManager.ViewOn<TimeLimitItem>(second).Open([shown[0]]);
        _game.Run(1.5);
        string Left() => first.Get<UICommonBind>()!.Get<Text>("Info")!.text;
        var left = Left();
        // The text has to change once more after the swap, which it does only if the countdown is
        // still running.
        _game.RunUntil(() => Left() != left);
        UIManager.HidePanel(nameof(TimeLimitPanel));
    }
}
