/*
 * Plays tasks through from both ends. A test changes the world on the server with Do or
 * ServerRole, or sends a request through MessageHandler, then runs the game so that the news can
 * cross, and reads the outcome from the client's Role. An assertion made before that run would see
 * the old state. Kill and TakeSpoons set up what several tests share, and the ids at the top name
 * the tasks and the creatures they ask for.
 */
using Vela.Server.Protocol;

namespace Vela.Client.Tests.World;

/// <summary>Tasks between the client and the sample server.</summary>
public class TaskTests : InWorldTests
{
    const int Welcome = 100101, Foxes = 100102, Lamp = 122001, Warden = 600101, Fox = 600001, Wolf = 600002;

    /// <summary>
    /// Reads the client's record, so a change made on the server shows here only after the game has
    /// run.
    /// </summary>
    static TaskRecordItem Task(int id) => Role.taskRecordData.GetTaskById(id);

    /// <summary>
    /// Empties the room of every Npc before it spawns one of the kind, so that the kill command
    /// finds no other beast. The actors are copied first, because leaving the room may change what
    /// the loop walks over. Whoever a task is handed in to goes as well, so add such an Npc only
    /// after the last Kill.
    /// </summary>
    void Kill(int kind)
    {
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        Do($"spawn {kind} 1", 0);
        Do("kill 30", .2);
    }

    string Description(int task)
    {
        var (name, text) = ("", "");
        // Both texts are filled in by reference; the name is needed for the call and then dropped.
        Role.GenerateTaskDes(task, ref name, ref text);
        return text;
    }

    [Test]
    public void AHuntCountsItsOwnBeastsAndIsHandedInToWhoeverAskedForIt()
    {
        Do($"task {Foxes}", 0);
        ServerRole.Put(new(0, 40));
        _game.Run(.2);
        // The wolf must not count: after it and one fox the text shows 1 of 5, and four more foxes
        // complete the hunt.
        Kill(Wolf);
        Kill(Fox);
        Assert.That(Description(Foxes), Does.Contain("1").And.Contain("/5"));
        for (var i = 0; i < 4; i++)
            Kill(Fox);
        Assert.That(Task(Foxes).TaskStatus, Is.EqualTo(TaskStatus.TASK_STATUS_DONE));
        Assert.That(Role.GetTaskParams(Foxes, false), Is.EqualTo(new[] { Warden.ToString() }), "it leads back now");

        // Kill has emptied the room, the Warden included, so this request must leave the task in
        // the record.
        MessageHandler.OnLogicTaskSubmit(Foxes, 0);
        _game.Run(.2);
        Assert.That(Task(Foxes).Values.IsValid(), "nobody is here to hand it in to");

        _game.Run(4); // what the foxes left comes in
        Npc.Add(ServerRole.Room!, Warden, ServerRole.Place + Vector2.One);
        // Read only now, or copper left by the foxes would be mixed up with the reward.
        var copper = Role.moneyData.MCopper;
        MessageHandler.OnLogicTaskSubmit(Foxes, 0);
        // Sent again before the game has run, so the first request is still unanswered. The copper
        // must grow by 120 and not by 240.
        MessageHandler.OnLogicTaskSubmit(Foxes, 0);
        _game.Run(.2);
        Assert.That(Role.taskCompleteRecordData.CheckTaskComplete(Foxes));
        Assert.That(Role.moneyData.MCopper, Is.EqualTo(copper + 120), "once");
        Assert.That(Role.CurMainTask, Is.EqualTo(Lamp));
    }

    [Test]
    public void WhoHuntsRamsMayTakeThoseThatMindTheSalt()
    {
        const int rams = 300103, tarnRam = 610001, saltyRam = 622216;
        Do($"task {rams}", .2);
        // Three kills give a progress of 2: both kinds of ram count for the one task, and the fox
        // doesn't.
        Kill(tarnRam);
        Kill(saltyRam);
        Kill(Fox);
        Assert.That(Role.GetTaskProgress(Task(rams)), Is.EqualTo(2));
    }

    const int Spoons = 122002;

    /// <summary>The next ones lie a few steps away.</summary>
    void TakeSpoons()
    {
        Do("level 2");
        Do($"task {Spoons}");
        ServerRole.Put(new(2, 20));
    }

    [Test]
    public void AFightOfOthersKeepsTheRoleFromNoSpoons()
    {
        TakeSpoons();
        var fox = Npc.Add(ServerRole.Room!, Fox, new(4, 28));
        fox.Object.Set("CantMove", 1);
        Role.DoTask(Spoons, false);
        // The condition acts as well as asks: it sets FightState anew at each check, so that the
        // fox stays in its fight while the role gathers. More than 2 means that at least three
        // spoons are in.
        _game.RunUntil(() =>
        {
            fox.Object.Set("FightState", 1);
            return Role.GetTaskProgress(Task(Spoons)) > 2;
        }, seconds: 8);
    }

    [Test]
    public void WhoeverCantMoveYetWhenHeIsSentForASpoonGoesAsSoonAsHeCan()
    {
        TakeSpoons();
        _game.Run(.5);
        // The role is held first, and the client gets a moment to learn of it before DoTask sends
        // him off. He is freed two seconds later with no second DoTask, so the errand itself must
        // have been kept.
        ServerRole.Object.Set("CantMove", 1);
        _game.Run(.2);
        Role.DoTask(Spoons, false);
        _game.Run(2);
        ServerRole.Object.Set("CantMove", 0);
        _game.RunUntil(static () => Role.GetTaskProgress(Task(Spoons)) > 0, seconds: 8);
    }

    [Test]
    public void StepsPutIntoTheStoryLaterAreDoneAndWhatFollowsThemIsNotPaidAgain()
    {
        const int horse = 122007, saddle = 122008; // as for a role that had come to the end before they were there
        var done = ServerRole.Record(DataViewRecordNameDefine.TaskCompleteRecordId);
        // All main tasks but these two go into the completed record, and the running ones are
        // cleared below. The change of scene must then bring horse, after it saddle, and after
        // that nothing, which the empty list at the end proves.
        foreach (var step in _game.Server.World.Tables.Get<MainTaskData>().GetData())
            if (step.ID is not (horse or saddle))
                done.AddRow(step.ID);
        ServerRole.Record(DataViewRecordNameDefine.TaskRecordId).Clear();
        Do("scene 12", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && ObjectManager.mRole is { IsRoleReady: true });
        foreach (var step in (int[])[horse, saddle])
        {
            Assert.That(Role.CurMainTask, Is.EqualTo(step));
            Do($"finish {step}", 0);
            MessageHandler.OnLogicTaskSubmit(step, 0);
            _game.Run(.2);
        }
        Assert.That(Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_MAIN), Is.Empty);
    }

    [Test]
    public void ATreasureIsStillLookedForInTheNextScene()
    {
        Do("beside 200111", 0); // it stands below
        ServerRole.Object.Set("TreasureTaskID", 1);
        Do("scene 12", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && ObjectManager.mRole is { IsRoleReady: true });
        Assert.That(Role.CurTreasureID, Is.EqualTo(1));
        var entries = Main.sceneObject.All<PmpTaskItem>();
        // The entries are sorted by sibling index because that is their order in the list, which
        // the search need not keep. Element 1 is the second entry, right after the story.
        Assert.That(entries.OrderBy(static entry => entry.transform.siblingIndex).ElementAt(1), Is.TypeOf<PmpTreasureTaskItem>(), "after the story: whoever taps at once must not hit an entry that is about to move");
    }

    [Test]
    public void ATalkThatWasSkippedCountsAndOneWithSomebodyElseDoesNot()
    {
        // Warden + 1 is somebody else, so the end of this talk must leave the task in progress.
        MessageHandler.OnLogicTaskDialogEnd(Welcome, Warden + 1);
        _game.Run(.2);
        Assert.That(Task(Welcome).TaskStatus, Is.EqualTo(TaskStatus.TASK_STATUS_DOING));
        Role.DoTask(Welcome, bAutoDoMain: false);
        _game.RunUntil(() => UIManager.GetPanelScript<TaskDialoguePanel>() != null);
        _game.Run(.5);
        // One tap half a second after the panel has come cuts the talk short. It must count like
        // one heard to its end, and so the story moves on to Foxes.
        UIManager.GetPanelScript<TaskDialoguePanel>()!.Get<UICommonBind>()!.Get<Button>("FuncBtn")!.onClick.Raise();
        _game.Run(.5);
        Assert.That(Role.taskCompleteRecordData.CheckTaskComplete(Welcome));
        Assert.That(Role.CurMainTask, Is.EqualTo(Foxes));
    }

    [Test]
    public void ATalkThatNobodyHurriesEndsByItselfAndItsButtonTurnsGoldWithTheLastWords()
    {
        Role.DoTask(Welcome, bAutoDoMain: false);
        _game.RunUntil(UIManager.HasPanel<TaskDialoguePanel>);
        var looks = new List<string>();
        for (var seconds = 0; seconds < 60; seconds++)
        {
            // Looks once a second for a minute and notes the sprite only when it differs from the
            // last one noted. The list therefore holds the changes in their order, and two entries
            // mean that the button changed once and never went back.
            if (UIManager.GetPanelScript<TaskDialoguePanel>() is { isShowing: true } talk && talk.Get<UICommonBind>()!.Get<Button>("FuncBtn")!.Get<UIImage>()!.spriteName is var look && look != looks.LastOrDefault())
                looks.Add(look);
            _game.Run(1);
        }
        Assert.That(looks, Is.EqualTo(new[] { "common_button", "common_button_main" }));
        Assert.That(Role.taskCompleteRecordData.CheckTaskComplete(Welcome));
    }

    [Test]
    public void ADraughtThatTheRoleDrinksByItselfCountsToo()
    {
        const int draught = 200111;
        Do($"beside {draught}", .2);
        Assert.That(Task(draught).TaskStatus, Is.EqualTo(TaskStatus.TASK_STATUS_DOING));
        // Low health is the only prompt here: nothing tells the role to drink, and the task must
        // still become done.
        ServerRole.Object.Set("HP", 50L);
        _game.RunUntil(() => Task(draught).TaskStatus == TaskStatus.TASK_STATUS_DONE);
        MessageHandler.OnLogicTaskSubmit(draught, 0);
        _game.Run(.2);
        Assert.That(Role.taskCompleteRecordData.CheckTaskComplete(draught));
    }

    [Test]
    public void ABonusWaitsUntilItIsTakenAndIsTakenOnce()
    {
        const int daily = (int)TaskType.TaskTypes.TASK_TYPE_DAILY, ready = 1, taken = 2;
        // Fetched anew at each call, as the record changes while the game runs.
        TaskBonusRecordItem Bonus() => Role.taskBonusRecordData.GetBonusById(daily);
        // Finishes and hands in the daily task that is running. Single throws when there is none
        // or more than one, so each call also checks that the one before has brought exactly one
        // successor.
        void DoDaily()
        {
            var task = Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_DAILY).Single().TaskID;
            Do($"finish {task}", 0);
            MessageHandler.OnLogicTaskSubmit(task, 0);
            _game.Run(.2);
        }

        Do("level 3", .2);
        // After two tasks the State is still 0. After four the bonus is ready with Condition 3, so
        // the fourth neither takes it away nor moves it on while it waits.
        DoDaily();
        DoDaily();
        Assert.That(Bonus().State, Is.Zero);
        DoDaily();
        DoDaily();
        Assert.That((Bonus().State, Bonus().Condition), Is.EqualTo((ready, 3)), "one more doesn't lose it");

        var copper = Role.moneyData.MCopper;
        MessageHandler.OnLogicRequestTaskBonus(daily, 3);
        // A second request before the first can be answered; 350 copper must come, and not 700.
        MessageHandler.OnLogicRequestTaskBonus(daily, 3);
        _game.Run(.2);
        Assert.That(Role.moneyData.MCopper, Is.EqualTo(copper + 350));
        Assert.That(Bonus().State, Is.EqualTo(taken));
        // Only now that the bonus is taken may a further task move it on, from 3 times to 6.
        DoDaily();
        Assert.That(TaskBonusData.GetThisTimes(daily, Bonus().Condition), Is.EqualTo(6), "on to the next one");
    }

    [Test]
    public void NoHuntComesTwiceOnADayAndTheNextBringsOthers()
    {
        // Hands in one daily task after another until no other follows, and returns their ids. The
        // bound of 20 ends the loop should the server never stop offering them.
        List<int> Day()
        {
            var hunts = new List<int>();
            while (Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_DAILY).FirstOrDefault() is { TaskID: > 0 and var task } && hunts.Count < 20)
            {
                hunts.Add(task);
                Do($"finish {task}", 0);
                MessageHandler.OnLogicTaskSubmit(task, 0);
                _game.Run(.3f);
            }
            return hunts;
        }
        Do("level 40", .3f);
        var first = Day();
        Do($"clock {24 * 3600}", 2);
        var second = Day();
        Assert.That((first.Distinct().Count(), second.Distinct().Count()), Is.EqualTo((first.Count, second.Count)));
        // Six tasks on each day, none of them twice on the same day. Two of the second six were
        // there on the first day too, so four are new.
        Assert.That((first.Count, second.Count, first.Intersect(second).Count()), Is.EqualTo((6, 6, 2)));
    }

    [Test]
    public void WhatADayHasEarnedComesByMailWhenNobodyTakesIt()
    {
        const int secondsPerDay = 24 * 3600;
        Do("level 20", .2);
        // Opened before the work and left open, so the panel has to follow the last task and the
        // new day by itself.
        UIManager.CreatePanel<TaskPanel>(true, [(int)TaskPanel.SubUIType.Daily]);
        for (var done = 0; done < 6; done++)
        {
            var task = Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_DAILY).Single().TaskID;
            Do($"finish {task}", 0);
            MessageHandler.OnLogicTaskSubmit(task, 0);
            _game.Run(.2);
        }
        var book = UIManager.GetPanelScript<TaskPanel>()!.uiComBind!;
        bool Offers(string part) => book.Get<SceneObject>(part)!.activeSelf;
        Assert.That((Offers("InfoPart"), book.Get<Button>("BtnFunc")!.sceneObject.activeSelf), Is.EqualTo((false, false)), "that was all for today");
        Do($"clock {secondsPerDay}", 2);
        Assert.That(Offers("InfoPart"), "the first one of the next day");
        Assert.That(Role.mMailsListData.Count(static mail => mail.title == "16007"), Is.EqualTo(2), "of the tasks, and of their points");
        var copper = Role.moneyData.MCopper;
        MessageHandler.OnLogicPickAllMail();
        _game.Run(.3);
        // The bound is 2 * (350 + 900) = 2500 copper. It is a lower bound because the request
        // takes all the mail and not just these two.
        Assert.That(Role.moneyData.MCopper, Is.AtLeast(copper + 2 * (350 + 900)), "as much as at the counter");
        Assert.That(Role.taskBonusRecordData.GetData(), Is.Empty);
    }

    [Test]
    public void SomebodySaysAWordAboutATaskWhenItComesAndNotWithEachScene()
    {
        const int shopping = 222023, talk = 222021;
        // Waits up to fifteen seconds and stops at the first one in which the tip shows. It hides
        // the tip afterwards, or the next call would take the old one for a new one.
        bool IsTold()
        {
            var shows = false;
            for (var second = 0; second < 15 && !shows; second++) // the name of the place goes first, and maybe a title
            {
                _game.Run(1);
                shows = UIManager.GetPanelScript<TaskTipPanel>() is { isShowing: true };
            }
            UIManager.HidePanel(nameof(TaskTipPanel));
            return shows;
        }
        // Comes back only when the client is in the scene and its role is ready, so that what
        // follows doesn't read the scene before.
        void Travel(int scene)
        {
            Do($"scene {scene}", 0);
            _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true });
        }
        Do($"beside {shopping}", 0);
        Assert.That(IsTold(), Is.True);
        Travel(12);
        Assert.That(IsTold(), Is.False, "it is no news any more");
        Do($"finish {shopping}", 0);
        Do($"task {talk}", 0);
        Do("scene 11", 0);
        // The task is given again before the wait for the new scene, so it arrives while the
        // client is on its way. Its tip must be kept until the role is there.
        Do($"beside {shopping}", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 11 && Role is { IsRoleReady: true });
        _game.Run(1);
        UIManager.HidePanel(nameof(GetTitlePanel)); // a new title has come before it
        Assert.That(IsTold(), Is.True, "it has come on the way");
    }

    [Test]
    public void AChapterBringsItsRewardOnceAndTheNextOneBegins()
    {
        const int howler = 100106;
        Do($"task {howler}", 0);
        Do($"finish {howler}", 0);
        ServerRole.Put(new(3, 0));
        _game.Run(.2);
        MessageHandler.OnLogicTaskSubmit(howler, 0);
        _game.Run(.2);
        // The number is that of a chapter whose reward still waits, and -1 when there is none, as
        // at the end of this test.
        Assert.That(Role.taskChapterRecordData.GetNotGetChapter(), Is.EqualTo(1));
        Assert.That(CRoleObject.GetTaskTpl<MainTaskTpl>(Role.CurMainTask)!.ChapterID, Is.EqualTo(2));

        var gold = Role.moneyData.MBindGold;
        MessageHandler.OnLogicTaskGetChapterReward(1);
        // Asked for twice in a row; the gold must grow by 20 and not by 40.
        MessageHandler.OnLogicTaskGetChapterReward(1);
        _game.Run(.2);
        Assert.That(Role.moneyData.MBindGold, Is.EqualTo(gold + 20));
        Assert.That(Role.taskChapterRecordData.GetNotGetChapter(), Is.EqualTo(-1));
    }

    [Test]
    public void OnASlowLineATaskIsPaidOnceHoweverOftenItIsHandedIn()
    {
        const int rams = 100204, cost = 20;
        Do("scene 12", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true });
        Do($"task {rams}", 0);
        Do($"finish {rams}", 0);
        Do("money 1 100", 0);
        ServerRole.Put(new(-20, 1));
        _game.Run(.5);
        // Taken after the run that brings in the 100 of the money command, or that gain would hide
        // the cost.
        var (gold, copper) = (Gold(), Role.moneyData.MCopper);
        var reward = Role.GetTaskRewardList(rams)!.Single(static piece => piece.itemInfo!.strID == UtilsItem.GetCapitalStrId(MoneyRecordData.CapitalType.CAPITAL_COPPER).ToString()).StackNumber;
        // Both requests go out while this is set, a second apart, and the outcome is read only
        // after it is lifted.
        _game.IsQuiet = true;
        for (var i = 0; i < 2; i++)
        {
            MessageHandler.OnLogicTaskSubmit(rams, 1);
            _game.Run(1);
        }
        _game.IsQuiet = false;
        _game.Run(1);
        // A request with 1 costs 20 and brings twice the listed copper. Were both paid, the cost
        // would be 40 and the copper four times the reward.
        Assert.That((gold - Gold(), Role.moneyData.MCopper - copper), Is.EqualTo((cost, 2 * reward)));

        // Both kinds of gold are added up, so it makes no difference which of them pays.
        static long Gold() => Role.moneyData.MGold + Role.moneyData.MBindGold;
    }

    [Test]
    public void ATalkThatEndsTakesItsOfferOfTwiceTheRewardAlong()
    {
        var (ended, paid) = (0, 0);
        var talk = Dialogue.getInstance;
        (talk.talkId, talk.bEnd, talk.doubleCost, talk.callFunction, talk.callDFunction) = (Welcome, true, 10, () => ended++, () => paid++);
        UIManager.CreatePanel<TaskDialoguePanel>(true, [talk]);
        _game.Run(.5);
        var panel = UIManager.GetPanelScript<TaskDialoguePanel>()!;
        // This only opens a prompt. Nothing is paid until somebody answers it, and here nobody
        // does.
        panel.Get<UICommonBind>()!.Get<SceneObject>("DoubleBtn")!.Get<Button>()!.onClick.Raise();
        _game.Run(.5);
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()?.isShowing, Is.True);
        // The talk ends while the prompt is still open. The prompt must go with it, callFunction
        // runs once, and callDFunction doesn't run.
        panel.EndDialogue(bDouble: false);
        _game.Run(.5);
        // Not.True accepts null as well, so the prompt may be hidden or gone altogether.
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()?.isShowing, Is.Not.True);
        Assert.That((ended, paid), Is.EqualTo((1, 0)));
    }

    /// <summary>
    /// A negative number has a kind too, and one of eight digits is special although it starts with
    /// 1 like the main task.
    /// </summary>
    [TestCase("100001", ExpectedResult = TaskType.TaskTypes.TASK_TYPE_MAIN)]
    [TestCase("-300101", ExpectedResult = TaskType.TaskTypes.TASK_TYPE_DAILY)]
    [TestCase("10010001", ExpectedResult = TaskType.TaskTypes.TASK_TYPE_SPECIAL)]
    public TaskType.TaskTypes TheNumberTellsTheKind(string id) => CRoleObject.GetTaskType(int.Parse(id));

    [Test]
    public void ATaskIsPaidOnceAndWhatIsTakenAwayIsNot()
    {
        const int recruits = 214004, handedIn = (int)TaskStatus.TASK_STATUS_SUBMITTED;
        _game.RunUntil(() => !CheckPosManager.IsLoadingShown);
        var (tasks, list) = (ServerRole.Record(DataViewRecordNameDefine.TaskRecordId), Main.sceneObject.FindChild("TaskItemParent")!.transform);
        // Each call runs the game for a second and hides the panel, so that the next call sees
        // only a new reward. In the tuples below it stands first, and Listed is therefore read
        // after that second.
        bool IsPaid()
        {
            _game.Run(1);
            var isShown = UIManager.HasPanel<RewardPanel>();
            UIManager.HidePanel(nameof(RewardPanel));
            return isShown;
        }
        // Counts the active children only, since an entry that is hidden is still a child of the
        // list.
        int Listed() => Enumerable.Range(0, list.childCount).Count(i => list.GetChild(i).sceneObject.activeSelf);

        tasks.AddRow(recruits, 0, "0");
        // Column 1 holds the status. Once it says handed in, the reward shows and the entry leaves
        // the list, although the row is still there.
        tasks.SetInt(tasks.GetRowCount() - 1, 1, handedIn);
        Assert.That((IsPaid(), Listed()), Is.EqualTo((true, 1)));
        tasks.DeleteRow(tasks.GetRowCount() - 1);
        Assert.That(IsPaid(), Is.False, "it was paid when it was handed in");

        tasks.AddRow(recruits, 0, "0");
        _game.Run(.2);
        Assert.That(Listed(), Is.EqualTo(2));
        // These tasks are taken away without being handed in, so no reward may show; the list
        // empties and the main task falls back to 0.
        tasks.Clear();
        Assert.That((IsPaid(), Listed(), Role.CurMainTask), Is.EqualTo((false, 0, 0)));
        tasks.AddRow(recruits, 0, "0");
        // This row arrives with the status handed in and never changes to it, so it is neither
        // paid nor listed nor the main task. The one entry left is recruits.
        tasks.AddRow(Welcome, handedIn, "1");
        Assert.That((IsPaid(), Listed(), Role.CurMainTask), Is.EqualTo((false, 1, 0)), "what is done already isn't listed");
    }

    [Test]
    public void WhomATaskBringsFallsUponWhoeverHasItAndNotUponPassersBy()
    {
        const int fire = 122027, nightWolf = 622213;
        var (room, place) = (ServerRole.Room!, new Vector2(15.5f, 28));
        // The passer-by stands 7 off on both axes, about 9.9 away from the place where the role
        // will be.
        ScriptedPlayer.Add(room, "Odo", 1, 1, level: 12).Put(place + new Vector2(-7, -7));
        ServerRole.Enter(room, place - new Vector2(0, 5)); // he was there before
        _game.RunUntil(static () => Role is { IsRoleReady: true });
        Do($"task {fire}");
        ServerRole.Put(place);
        _game.Run(6);
        // Two wolves must be within 4 of the role after six seconds. One that had gone for Odo
        // instead would be farther off and wouldn't count.
        Assert.That(room.Actors.OfType<Npc>().Where(static npc => npc.Kind.ID == nightWolf).Select(npc => npc.DistanceTo(ServerRole)), Has.Exactly(2).LessThan(4));
    }
}
