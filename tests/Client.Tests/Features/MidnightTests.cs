/*
 * Sets the server's clock to just before midnight, opens panels, and compares what they show
 * before and after the day changes. GoToLastSecondsBefore does the setting, and each test then
 * lets the game run past midnight without opening the panels again, so they have to renew
 * themselves. The tests cover the shop, daily tasks, week page, boss countdown, rankings and
 * calendar of gifts.
 */
namespace Vela.Client.Tests.Features;

/// <summary>What players look at while a new day begins.</summary>
public class MidnightTests : InWorldTests
{
    const string Draughts = "dailyDraughts";

    static MessageDefine.PayShopItem Daily => Role.payShop.Find(Draughts)!;

    /// <summary>Two seconds before the last midnight of this month.</summary>
    void GoToLastSecondsOfMonth() => GoToLastSecondsBefore(day: 1);

    /// <summary>The last seconds before that day of the next month begins.</summary>
    void GoToLastSecondsBefore(int day)
    {
        var now = _game.Server.World.Now;
        var midnight = new DateTime(now.Year, now.Month, day).AddMonths(1);
        // The command takes the whole lead over the real time, so the lead already in force is
        // added. With midnight 3600 seconds away and 100 already ahead, it sends 3600 + 100 - 2 =
        // 3698.
        Do($"clock {(int)(midnight - now).TotalSeconds + _game.Server.World.SecondsAhead - 2}");
    }

    [Test]
    public void PagesAndTasksAreThoseOfTheNewDay()
    {
        Do("level 30");
        GoToLastSecondsOfMonth();
        Do("pay " + Draughts, MessageHandler.OnLogicGetShopList);
        var task = Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_DAILY).Single().TaskID;
        // The task is finished on the server first and then submitted by the client, which makes
        // it count as completed.
        Do($"finish {task}", () => MessageHandler.OnLogicTaskSubmit(task, 0));
        UIManager.CreatePanel<WeekActivityPanel>();
        _game.Run(.2);
        // Noted before midnight, as both values change during the run below.
        var (month, weekday) = (_game.Server.World.Now.Month, _game.Server.World.Now.DayOfWeek);
        Assert.That((Daily.IsSoldOut, MarkedDay(), HasDoneOne(), UtilTools.GetLocalDataTime().Month), Is.EqualTo((true, weekday, true, month)));

        _game.Run(2);
        Assert.That(_game.Server.World.Now.Month, Is.Not.EqualTo(month));
        Assert.That((Daily.IsSoldOut, MarkedDay(), HasDoneOne(), UtilTools.GetLocalDataTime().Month), Is.EqualTo((false, _game.Server.World.Now.DayOfWeek, false, _game.Server.World.Now.Month)));

        static DayOfWeek MarkedDay()
        {
            var names = UIManager.GetPanelScript<WeekActivityPanel>()!.uiComBind!;
            // The items run from 1 to 7 with Sunday last, but DayOfWeek has Sunday as 0: 7 % 7 =
            // 0, and 1 to 6 stay as they are. Single fails unless exactly one day is marked.
            return (DayOfWeek)(Enumerable.Range(1, 7).Single(day => names.Get<UICommonBind>($"gameobject_WeekItem{day}")!.Get<SceneObject>("mark_curDay")!.activeSelf) % 7);
        }

        static bool HasDoneOne() => Role.taskConfigRecordData.GetTaskCompleteCount(TaskType.TaskTypes.TASK_TYPE_DAILY) > 0;
    }

    [Test]
    public void PikeStaysForAnotherDayAndTheVictoriesOfTheLastOneAreGone()
    {
        static string Text(PanelLogic panel, string child) => panel.uiComBind!.Get<Text>(child)!.text;
        Do("level 30");
        GoToLastSecondsOfMonth();
        UIManager.CreatePanel<WorldBossPanel>();
        UIManager.CreatePanel<BeTopPanel>();
        _game.Run(.5);
        var (pike, matches) = (UIManager.GetPanelScript<WorldBossPanel>()!, UIManager.GetPanelScript<BeTopPanel>()!);
        int MostMatches()
        {
            // Only texts of the form a/b count, by their second number. All others give 0, so Max
            // picks the most battles in any row.
            return matches.uiComBind!.Get<LoopList>("Vscr_Rank")!.sceneObject.All<Text>().Max(static text => text.text.Split('/') is [_, var battles] ? int.Parse(battles) : 0);
        }
        // Seven characters leave out the last digit of the seconds, because the exact second of
        // the reading is not fixed.
        Assert.That((Text(pike, "TimeDown")[..7], MostMatches() > 1), Is.EqualTo(("00:00:0", true)));
        _game.Run(4);
        Assert.That((Text(pike, "TimeDown")[..7], MostMatches() > 1), Is.EqualTo(("23:59:5", false)), "nobody has had more than one since");
    }

    [Test]
    public void TheCalendarOfGiftsLetsSignTheNewDayAndTheAbyssSendsNobodyHome()
    {
        const int abyss = 506;
        static int[] Marked(string mark)
        {
            var cells = new List<UICommonBind>();
            SceneObject.FindAll(cells);
            // Every cell in the scene is searched, so those without such a mark are passed over.
            // The days are sorted because the order of finding them means nothing.
            return [.. cells.Where(cell => cell.Get<SceneObject>(mark, optional: true).Alive()?.activeSelf == true).Select(static cell => int.Parse(cell.Get<Text>("txt_Day")!.text)).Order()];
        }
        Do($"scene {abyss}");
        _game.RunUntil(static () => Role is { IsRoleReady: true } && GameSceneManager.sceneID == abyss);
        // The clock stops short of the 6th, so the 5th is the current day and 1 to 4 lie behind
        // it. After midnight each moves on by one.
        GoToLastSecondsBefore(day: 6);
        UIManager.CreatePanel<WelfarePanel>();
        Do("set me AbyssFag 0");
        Assert.That((Marked("mark_Cur"), Marked("mark_fill"), SpecBossListPanel.lastSec > 0), Is.EqualTo((new[] { 5 }, new[] { 1, 2, 3, 4 }, true)));
        _game.Run(2.5);
        Assert.That((Marked("mark_Cur"), Marked("mark_fill"), SpecBossListPanel.lastSec), Is.EqualTo((new[] { 6 }, new[] { 1, 2, 3, 4, 5 }, 0)));
    }
}
