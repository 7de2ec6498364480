/*
 * Checks how the client follows its tasks when the server tells of them in ways of its own: cell
 * by cell, row by row, or all cleared and written anew. Helpers change the task record inside
 * Tell, and the tests then look at the messages in Asked, at the role's state or at panels and
 * badges. Alter and Replace fit the rows of the templates to the case before the record brings the
 * task. Much depends on row numbers, as row 0 is the one that was added first.
 */
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Tasks of another game, with the test as its server.</summary>
public class TasksElsewhereTests : OwnServerTests
{
    /// <summary>
    /// First and Second follow each other in the story; Daily and Flowers belong to the book's
    /// daily page and its page of branches.
    /// </summary>
    const int Pupil = 616001, First = 100101, Second = 100102, Daily = 300101, Flowers = 200101;
    const string Tasks = TaskRecordId;

    /// <summary>
    /// The cells are task, status and progress; tests that change a row in place write the status
    /// to cell 1 and the progress to cell 2.
    /// </summary>
    void Have(int task, TaskStatus status) => Tell(() => Record(Tasks).AddRow(task, (int)status, "0"));

    /// <summary>The server takes all tasks away and tells anew which there are, as at midnight.</summary>
    void Rewrite(params (int Task, TaskStatus Status)[] tasks) => Rewrite(0, tasks);

    /// <summary>
    /// With time in between the client lives through frames in which the record is empty, and may
    /// take the tasks for gone before they come back.
    /// </summary>
    void Rewrite(double secondsBetween, params (int Task, TaskStatus Status)[] tasks) => Tell(() =>
    {
        Record(Tasks).Clear();
        _game.Run(secondsBetween);
        foreach (var (task, status) in tasks)
            Record(Tasks).AddRow(task, (int)status, "0");
    });

    /// <summary>From now on these are to be done, and no others.</summary>
    void Begin(params int[] tasks) => Rewrite([.. tasks.Select(static task => (task, TaskStatus.TASK_STATUS_DOING))]);

    /// <summary>Those that it wanted to hand in.</summary>
    IEnumerable<string> HandedIn => AskedFor("CLIENT_CUSTOMMSG_TASK_MSG [3,");

    /// <summary>A task that is done, for a villager who has nothing to say about it.</summary>
    (int Task, int Villager) HaveSilentTask()
    {
        // Takes the first main task whose end names a villager that both tables know, since a role
        // has to be able to find him and go there.
        var task = TemplateManager.GetTemplateData<MainTaskData>()!.GetAll().First(static task => int.TryParse(task.sEndParams, out var npc) && FuncNpcData.GetTpl(npc) is not null && TargetPositionData.GetTpl(npc) is not null);
        // The default is zero for all three: no talk at the beginning or the end, and no handing
        // in by itself, so that only the button can do it.
        Alter((task.Dialog, task.EndDialog, task.IsAutoSubmit), default, to => (task.Dialog, task.EndDialog, task.IsAutoSubmit) = to);
        Have(task.ID, TaskStatus.TASK_STATUS_DONE);
        return (task.ID, int.Parse(task.sEndParams));
    }

    [Test]
    public void ATaskWithoutATalkIsHandedInByTheVillagersButton()
    {
        var (task, villager) = HaveSilentTask();
        UIManager.CreatePanel<NpcDialogPanel>(true, [villager]);
        _game.RunUntil(UIManager.HasPanel<NpcDialogPanel>);
        // The last button of the dialogue is the one for the task; the earlier ones may lead
        // elsewhere.
        UIManager.GetPanelScript<NpcDialogPanel>()!.sceneObject.All<NpcDialogPanel.DialogBtnItem>()[^1].Get<UICommonBind>()!.Get<Button>("Btn")!.onClick.Raise();
        _game.Run(15); // he is near, if one went to him first
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {task}, 0]" }));
    }

    [Test]
    public void ATaskWithoutATalkIsHandedInFromTheBook()
    {
        var (task, _) = HaveSilentTask();
        OpenBook(TaskPanel.SubUIType.Main).Get<Button>("BtnFunc")!.onClick.Raise();
        _game.Run(15);
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {task}, 0]" }));
    }

    [Test]
    public void WhoReadsInTheBookAsATaskComesSetsOffAfterwards()
    {
        // The target has to lie in the present scene, so that the role can set off on foot.
        var task = TemplateManager.GetTemplateData<NormalTaskData>()!.GetAll().First(static task => int.TryParse(task.sStartParams, out var target) && TargetPositionData.GetTpl(target)?.SceneID == GameSceneManager.sceneID);
        Alter(task.AutoPathFinding, 1, seconds => task.AutoPathFinding = seconds);
        OpenBook(TaskPanel.SubUIType.Main);
        // The book is open before the task comes. Five seconds are well past the one second after
        // which the role would set off, and it must still stand.
        Have(task.ID, TaskStatus.TASK_STATUS_DOING);
        _game.Run(5);
        Assert.That(Role.IsAutoMove, Is.False);
        UIManager.HidePanel(nameof(TaskPanel));
        _game.RunUntil(static () => Role.IsAutoMove, seconds: 3);
    }

    [Test]
    public void WhatAPupilHasDoneIsHandedInFromTheBook()
    {
        Have(Pupil, TaskStatus.TASK_STATUS_DOING);
        var book = OpenBook(TaskPanel.SubUIType.Branch);
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("TaskPanel_1_RedPoint")!;
        Assert.That(badge.ShowRed, Is.False);
        // The login may have brought tasks too, so the pupil's row is the last one, not row 0.
        Tell(() => Record(Tasks).SetInt(Record(Tasks).GetRowCount() - 1, 1, (int)TaskStatus.TASK_STATUS_DONE));
        _game.RunUntil(() => badge.ShowRed);
        book.Get<Button>("BtnFunc")!.onClick.Raise();
        _game.Run(.3);
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {Pupil}, 0]" }));
        _game.TakeErrors(); // the sample game has no name for it
    }

    /// <summary>Only the sample game has hints, and a server that hears of them.</summary>
    [Test]
    public void AGameWithoutHintsHearsNothingOfTalks()
    {
        // A table with headings and no rows stands for a game without hints. The beginning and the
        // end of a talk and FeelHand must then send no task message of any kind.
        Replace<TaskHintData>("""[["ID","Task"]]""");
        Distract(Distraction.Talk, true);
        Distract(Distraction.Talk, false);
        Role.FeelHand();
        _game.Run(.3);
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_TASK_MSG"), Is.Empty);
    }

    /// <summary>Numbers of functions may be those of places, too.</summary>
    [Test]
    public void ATaskOpensThePageOfItsFunctionAlsoWhereAPlaceHasTheSameNumber()
    {
        const string page = "629001";
        // Makes sure that the number is a place too; if the tables changed, the test would
        // otherwise pass without trying the case.
        Assert.That(TargetPositionData.GetTpl(int.Parse(page)), Is.Not.Null);
        var task = TemplateManager.GetTemplateData<MainTaskData>()!.GetAll().First();
        // The rule is the subtype plus 1000, and the start parameter holds the page. The client
        // must open that page rather than walk to the place with the same number.
        Alter((task.Rule, task.sStartParams), ((int)TaskType.SubType.TASK_RULE_SUBMIT_EQUIP + 1000, page), to => (task.Rule, task.sStartParams) = to);
        Have(task.ID, TaskStatus.TASK_STATUS_DOING);
        Open(AFMFunction.AFM_LUCKY_DRAW);
        Role.DoTask(task.ID, bAutoDoMain: false);
        _game.RunUntil(static () => UIManager.GetPanelScript("MarriedPropagandaPanel") is { isShowing: true });
    }

    /// <summary>As from the main screen, or by itself: nobody has anything to say, or nothing about this part of it.</summary>
    [TestCase(true, 0)]
    [TestCase(true, 100101)]
    [TestCase(false, 0)]
    public void ATaskGoesOnWhereNobodyHasWordsForIt(bool isDone, int otherWords)
    {
        const int villager = 600101;
        var task = GetTaskTpl<MainTaskTpl>(First)!;
        // The other words go to the part of the task that isn't on: the first talk when it is
        // done, the last one when it isn't. The part that is on has 0, nothing to say.
        Alter((task.Dialog, task.EndDialog, task.sEndParams), isDone ? (otherWords, 0, $"{villager}") : (0, otherWords, ""), to => (task.Dialog, task.EndDialog, task.sEndParams) = to);
        Rewrite((First, isDone ? TaskStatus.TASK_STATUS_DONE : TaskStatus.TASK_STATUS_DOING));
        // The rewriting may have made the client send something already; only what DoTask brings
        // about shall count.
        Asked.Clear();
        Role.DoTask(First, bAutoDoMain: true);
        _game.Run(15);
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_TASK_MSG"), Is.EqualTo(new[] { isDone ? $"CLIENT_CUSTOMMSG_TASK_MSG [3, {First}, 0]" : $"CLIENT_CUSTOMMSG_TASK_MSG [5, {First}, {villager}]" }));
    }

    /// <summary>The story has gone on, and a task of the day is one for which the role sets off by itself.</summary>
    void BeginHunt()
    {
        var daily = GetTaskTpl<CTaskTpl>(Daily)!;
        Alter(daily.AutoPathFinding, 1, to => daily.AutoPathFinding = to);
        // First is finished, handed in and still in row 0, with Second in row 1 and Daily in row
        // 2. One of the tests below deletes row 0 and relies on this order.
        Tell(() => Record(TaskCompleteRecordId).AddRow(First));
        Begin(First);
        Tell(() => Record(Tasks).SetInt(0, 1, (int)TaskStatus.TASK_STATUS_SUBMITTED));
        Have(Second, TaskStatus.TASK_STATUS_DOING);
        Have(Daily, TaskStatus.TASK_STATUS_DOING);
        _game.Run(3);
        // Daily would make the role set off by itself, so it is stopped before the hunt begins.
        // The last line makes sure that the role does hunt, or the tests would show nothing.
        Role.SetAutoDoTask(false, Daily);
        ForceHangUp();
        _game.Run(.5);
        Assert.That(Role.InAIFight);
    }

    [Test]
    public void WhoHuntsGoesOnWhenHisTasksAreWrittenAnew()
    {
        BeginHunt();
        // Both tasks come as if they were new, and Daily again is one to set off for; the hunt
        // must outlast that, and Second must still be the story's task.
        Begin(Second, Daily);
        _game.Run(3);
        Assert.That((Role.InAIFight, Role.HangUp, Role.CurMainTask), Is.EqualTo((true, true, Second)));
    }

    [Test]
    public void WhoHuntsGoesOnWhenATaskThatWasHandedInGoesLate()
    {
        BeginHunt();
        // Only the finished First goes, which is no reason to stop.
        Tell(() => Record(Tasks).DeleteRow(0));
        Assert.That((Role.InAIFight, Role.HangUp), Is.EqualTo((true, true)));
    }

    /// <summary>Two want the same flowers.</summary>
    [Test]
    public void WhatOneTaskHasEnoughOfStaysForTheOther()
    {
        const int other = 200112, flowers = 600201;
        var (one, same) = (GetTaskTpl<CTaskTpl>(Flowers)!, GetTaskTpl<CTaskTpl>(other)!);
        // The second task gets the rule, the target and the count of the first, so both want the
        // same flowers.
        Alter((same.Rule, same.sStartParams, same.Count), (one.Rule, one.sStartParams, one.Count), to => (same.Rule, same.sStartParams, same.Count) = to);
        // Puts the role beside the flowers, as the button to gather shows only for somebody near.
        Tell(() => ServerRole.Put(new(-22, -17)));
        (bool, bool) Offers() => (SpecialCullingManager.taskNpcDic.ContainsKey(flowers), Role.curGather.Length > 0 && Main.IsBtnShown(PlayerMainPanel.NpcBtnKey_Collect));
        Begin(Flowers, other);
        _game.Run(1);
        Assert.That(Offers(), Is.EqualTo((true, true)));
        // Row 0 is the first task. It is done, then deleted, then left out of a rewriting, and
        // each time the other one must keep the flowers; they go only when the record is empty.
        Tell(() => Record(Tasks).SetInt(0, 1, (int)TaskStatus.TASK_STATUS_DONE));
        Assert.That(Offers(), Is.EqualTo((true, true)), "enough");
        Tell(() => Record(Tasks).DeleteRow(0));
        Assert.That(Offers(), Is.EqualTo((true, true)), "handed in");
        Begin(other);
        Assert.That(Offers(), Is.EqualTo((true, true)), "written anew");
        Rewrite();
        Assert.That(Offers(), Is.EqualTo((false, false)), "nobody wants any more");
    }

    /// <summary>Neither does the list jump under a finger, nor is it told again how far each is.</summary>
    [Test]
    public void TheListStandsStillWhenItsTasksAreWrittenAnew()
    {
        int[] tasks = [Daily, 300102, Flowers];
        // With equal weights nothing but the order of the rows decides where an entry stands, so a
        // list that is sorted again badly would show it.
        foreach (var row in tasks.Select(static task => GetTaskTpl<CTaskTpl>(task)!))
            Alter(row.Weight, 1, to => row.Weight = to);
        void WriteAnew() => Tell(() =>
        {
            Record(Tasks).Clear();
            // The progress is 2 and not 0: whoever compares it with the cleared record would take
            // it for news and tell it again.
            foreach (var task in tasks)
                Record(Tasks).AddRow(task, (int)TaskStatus.TASK_STATUS_DOING, "2");
        });
        var list = Main.sceneObject.FindRecursively("TaskItemParent")!.transform;
        // Hidden entries are kept for later use and don't count. The entries are compared as
        // objects, so the list must keep the same ones in the same order.
        SceneObject[] Entries() => [.. Enumerable.Range(0, list.childCount).Select(at => list.GetChild(at).sceneObject).Where(static entry => entry.activeSelf)];
        WriteAnew();
        _game.Run(.3);
        Assert.That(UI.GamePanels.Below<SystemText>("LeftTips"), Is.Empty, "nothing has been done since the login");
        _game.Run(8); // until it may be told again
        var before = Entries();
        WriteAnew();
        Assert.That((Entries().SequenceEqual(before), before.Length, UI.GamePanels.Below<SystemText>("LeftTips").Length), Is.EqualTo((true, tasks.Length, 0)));
    }

    /// <summary>The server changes one cell after the other, or writes all rows anew.</summary>
    [TestCase(false)]
    [TestCase(true)]
    [TestCase(true, .1, Description = "The rows come in a later frame")]
    public void WhatIsDoneIsHandedInByItselfAndTheStoryGoesOn(bool isRewritten, double secondsBetween = 0)
    {
        var task = GetTaskTpl<MainTaskTpl>(First)!;
        // It hands itself in, and the end names no villager, so the role needs to go to nobody.
        Alter((task.IsAutoSubmit, task.sEndParams), ((byte)1, ""), to => (task.IsAutoSubmit, task.sEndParams) = to);
        void Become(TaskStatus status)
        {
            if (isRewritten)
                Rewrite(secondsBetween, (First, status));
            else
                Tell(() =>
                {
                    // Status and progress change one after the other, which makes two pieces of
                    // news of one step; the task must still be handed in only once.
                    Record(Tasks).SetInt(0, 1, (int)status);
                    Record(Tasks).SetString(0, 2, "1");
                });
        }
        Begin(First);
        Tell(() => Record(TaskCompleteRecordId).AddRow(First));
        // Whatever the beginning made the client send is dropped, so the one message expected
        // comes from the task being done.
        Asked.Clear();
        Become(TaskStatus.TASK_STATUS_DONE);
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {First}, 0]" }));
        Become(TaskStatus.TASK_STATUS_SUBMITTED);
        // Between the two tasks the story has none: the number is 0 and the role does nothing by
        // itself until the next row comes.
        Assert.That((Role.CurMainTask, Role.bAutoTask), Is.EqualTo((0, false)));
        Have(Second, TaskStatus.TASK_STATUS_DOING);
        Assert.That((Role.CurMainTask, Role.bAutoTask), Is.EqualTo((Second, true)));
    }

    /// <summary>The next task comes before the last one goes, or in its stead.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public void TheStoryGoesOnWhicheverNewsComesFirst(bool isRewritten)
    {
        Rewrite((First, TaskStatus.TASK_STATUS_DONE));
        // First counts as completed before Second comes, as in a story that has gone on.
        Tell(() => Record(TaskCompleteRecordId).AddRow(First));
        if (isRewritten)
            Begin(Second);
        else
            Tell(() =>
            {
                // For a moment both stand in the record, First still in row 0. Its going must not
                // take the story from Second, which has already come.
                Record(Tasks).AddRow(Second, (int)TaskStatus.TASK_STATUS_DOING, "0");
                Record(Tasks).DeleteRow(0);
            });
        Assert.That((Role.CurMainTask, Role.bAutoTask), Is.EqualTo((Second, true)));
    }

    [Test]
    public void WhoGathersKneelsOnWhenHisTasksAreWrittenAnew()
    {
        var task = GetTaskTpl<CTaskTpl>(Flowers)!;
        // Makes the role gather by itself once the task is there, with no button pressed.
        Alter(task.AutoDo, (byte)1, to => task.AutoDo = to);
        bool HasGathered() => Asked.Exists(static asked => asked.StartsWith("CLIENT_CUSTOMMSG_TASK_MSG") && asked.Contains("evening_flower"));
        Tell(() => ServerRole.Put(new(-22, -17)));
        Begin(Flowers);
        _game.RunUntil(() => Main.bInCatch);
        // Gathering takes three seconds. Two have passed when the record is written anew, so 1.2
        // more are enough if the role kneels on, and too few if it began again.
        _game.Run(2);
        Begin(Flowers);
        Assert.That(HasGathered(), Is.False);
        _game.RunUntil(HasGathered, seconds: 1.2); // of three
    }

    // The book

    UICommonBind OpenBook(TaskPanel.SubUIType page)
    {
        // The book belongs to a function that has to be open before the panel can be shown.
        Open(AFMFunction.AFM_DAILY_TASK);
        return Show<TaskPanel>((int)page).uiComBind!;
    }

    /// <summary>
    /// The name is read only while its part is shown; hidden, it may still hold the text of the
    /// last task, and the book counts as empty.
    /// </summary>
    static string ReadIn(UICommonBind book) => book.Get<SceneObject>("InfoPart")!.activeSelf ? book.Get<UIText>("TaskName")!.text : "";
    static string NameOf(int task) => TextManager.GetString(task, TextManager.StringType.TaskName);

    [TestCase(TaskPanel.SubUIType.Main, 100101)]
    [TestCase(TaskPanel.SubUIType.Branch, 200101)]
    [TestCase(TaskPanel.SubUIType.Daily, 300101)]
    public void TheBookKeepsNoTask(TaskPanel.SubUIType page, int task)
    {
        // The book is open as the task vanishes, and nothing but the record tells it so.
        Begin(task);
        var book = OpenBook(page);
        var before = ReadIn(book);
        Rewrite();
        Assert.That((before, ReadIn(book)), Is.EqualTo((NameOf(task), "")));
    }

    [Test]
    public void WhoReadsOfATaskGoesOnWhenItIsWrittenAnew()
    {
        const int first = 200101, second = 200111;
        Begin(first, second);
        var book = OpenBook(TaskPanel.SubUIType.Branch);
        // Chooses the second entry on purpose: were the choice lost in the rewriting, the book
        // would fall back to the first, and the names would differ.
        Press(UIManager.GetPanelScript<TaskPanel>()!.sceneObject.FindRecursively("BranchLinePart")!.Get<UICommonBind>()!.Get<UIRect>("Content")!.GetChild(1).sceneObject.Get<Button>());
        var before = ReadIn(book);
        Begin(first, second);
        Assert.That((before, ReadIn(book)), Is.EqualTo((NameOf(second), NameOf(second))));
    }

    [Test]
    public void EachChapterBringsItsRewardOnceHoweverOftenItsRowComes()
    {
        const int taken = 2;
        // This chapter's reward was taken before the book is opened, so its row may come as often
        // as it likes without showing it.
        Rewrite(TaskChapterRec, 1, 0, taken);
        Open(AFMFunction.AFM_DAILY_TASK);
        Show<TaskPanel>();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False, "that was long ago");
        // The second chapter is new and brings its reward, which is closed; when the same rows
        // come again, it must not return.
        Tell(() => Record(TaskChapterRec).AddRow(2, 0, taken));
        CloseReward();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void TheBookOfTasksOpensOnceForABonus()
    {
        const int waits = 1;
        Open(AFMFunction.AFM_DAILY_TASK);
        // A waiting bonus opens the book by itself. It is closed, the same row comes again, and
        // after five seconds it must still be closed.
        Tell(() => Record(TaskBonusRec).AddRow((int)TaskType.TaskTypes.TASK_TYPE_DAILY, 3, waits));
        Shown<TaskPanel>().HideSelf();
        Renew(TaskBonusRec);
        _game.Run(5);
        Assert.That(UIManager.HasPanel<TaskPanel>(), Is.False);
    }

    [Test]
    public void AnotherWeekBeginsWithoutTasks()
    {
        const int tasksOfWeek = 2;
        Open(AFMFunction.AFM_DAILY_ACTIVITY);
        // Two tasks of the week fill the list while the panel is open. With the record cleared the
        // cells must go too, not just the data behind them.
        Begin(1114001, 1114002);
        var list = Show<EventEntrancePanel>(tasksOfWeek).sceneObject.FindRecursively("UITaskScroll")!.Get<LoopList>()!;
        var before = list.cellCount;
        Rewrite();
        Assert.That((before, list.cellCount), Is.EqualTo((2, 0)));
    }

    /// <summary>
    /// In the second case the rebirth's task isn't the last row to come, so a badge that looks at
    /// the newest task alone would miss it.
    /// </summary>
    [TestCase(231601)]
    [TestCase(231601, Daily, Description = "With a new level tasks of several kinds come at once")]
    public void ARebirthHasItsBadgeAsLongAsATaskLeadsThere(params int[] tasks)
    {
        Open(AFMFunction.AFM_REBIRTH);
        Begin(tasks);
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("RebirthPanel_0_RedPoint")!;
        _game.RunUntil(() => badge.ShowRed);
        // The badge must go with the task, though nobody has opened the panel.
        Rewrite();
        _game.RunUntil(() => !badge.ShowRed);
    }
}
