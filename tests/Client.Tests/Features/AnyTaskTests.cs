/*
 * Plays the client against a game whose tasks the test itself hands out, and watches what the
 * client asks for. Have writes a task into the role's record as a server would, and HandedIn picks
 * the requests to hand in a task from all that were asked. A test usually alters a table row
 * first, then gives the task, and then presses a button or waits. The order matters, because the
 * client may act on a task as soon as it arrives.
 */
using Vela.RedPoint;
using Vela.Server;
using Vela.Server.Protocol;

namespace Vela.Client.Tests.Features;

/// <summary>Tasks of another game, with the test as its server.</summary>
public class AnyTaskTests : ElsewhereTests
{
    const int Pupil = 616001;
    const string Tasks = DataViewRecordNameDefine.TaskRecordId;

    /// <summary>
    /// Some pages and tasks need their function to be open; the short run lets the client hear of
    /// it before it is used.
    /// </summary>
    void OpenFunction(CRoleObject.AFMFunction function)
    {
        _game.Server.World.Console.Run($"function {(int)function}");
        _game.Run(.3);
    }

    /// <summary>
    /// A row holds the task, its status in column 1 and a text. The new status of a task is later
    /// written into that same column.
    /// </summary>
    void Have(int task, TaskStatus status) => Tell(() => Record(Tasks).AddRow(task, (int)status, "0"));

    /// <summary>Those that it wanted to hand in.</summary>
    IEnumerable<string> HandedIn => Asked.Where(static asked => asked.StartsWith("CLIENT_CUSTOMMSG_TASK_MSG [3,"));

    /// <summary>A task that is done, for a villager who has nothing to say about it.</summary>
    (int Task, int Villager) HaveSilentTask()
    {
        // The villager must be known both as one who talks and as a place to go to, or there would
        // be no dialog to open and nowhere to walk.
        var task = TemplateManager.GetTemplateData<MainTaskData>()!.GetAll().First(static task => int.TryParse(task.sEndParams, out var npc) && FuncNpcData.GetTpl(npc) is not null && TargetPositionData.GetTpl(npc) is not null);
        // With both talks gone and the automatic hand-in off, only the press of a button can hand
        // the task in. This has to come before the task is given.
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
        var offers = new List<NpcDialogPanel.DialogBtnItem>();
        UIManager.GetPanelScript<NpcDialogPanel>()!.sceneObject.GetAll(offers, children: true);
        // The last button in the dialog is taken as the one that belongs to the task.
        offers[^1].Get<UICommonBind>()!.Get<Button>("Btn")!.onClick.Raise();
        _game.Run(15); // he is near, if one went to him first
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {task}, 0]" }));
    }

    [Test]
    public void ATaskWithoutATalkIsHandedInFromTheBook()
    {
        var (task, _) = HaveSilentTask();
        OpenBook(TaskPanel.SubUIType.Main).Get<Button>("BtnFunc")!.onClick.Raise();
        _game.Run(15);
        // Comparing the whole list also shows that the task isn't handed in twice, though he may
        // walk for a while first.
        Assert.That(HandedIn, Is.EqualTo(new[] { $"CLIENT_CUSTOMMSG_TASK_MSG [3, {task}, 0]" }));
    }

    /// <summary>
    /// Opens the function first, then the panel on the page asked for, and gives it a moment to
    /// fill before its parts are returned.
    /// </summary>
    UICommonBind OpenBook(TaskPanel.SubUIType page)
    {
        OpenFunction(CRoleObject.AFMFunction.AFM_DAILY_TASK);
        UIManager.CreatePanel<TaskPanel>(true, [(int)page]);
        _game.RunUntil(UIManager.HasPanel<TaskPanel>);
        _game.Run(.3);
        return UIManager.GetPanelScript<TaskPanel>()!.uiComBind!;
    }

    [Test]
    public void WhoReadsInTheBookAsATaskComesSetsOffAfterwards()
    {
        // The target lies in the present scene, so that setting off shows as a walk and needs no
        // change of scene.
        var task = TemplateManager.GetTemplateData<NormalTaskData>()!.GetAll().First(static task => int.TryParse(task.sStartParams, out var target) && TargetPositionData.GetTpl(target)?.SceneID == GameSceneManager.sceneID);
        Alter(task.AutoPathFinding, 1, seconds => task.AutoPathFinding = seconds);
        OpenBook(TaskPanel.SubUIType.Main);
        Have(task.ID, TaskStatus.TASK_STATUS_DOING);
        // Five seconds are well beyond the wait of 1 set above, so only the open book can be what
        // holds him back.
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
        // The last row is the task that was added above. Only its status changes, as when a server
        // reports progress, and the badge must notice that without a new row.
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
        // The table has its heading and no rows, so there isn't a single hint to find.
        Replace<TaskHintData>("""[["ID","Task"]]""");
        // A talk begins and ends, and then a hand is felt. None of these may send a message about
        // tasks.
        CRoleObject.Distract(Distraction.Talk, true);
        CRoleObject.Distract(Distraction.Talk, false);
        Role.FeelHand();
        _game.Run(.3);
        Assert.That(Asked.Where(static asked => asked.StartsWith("CLIENT_CUSTOMMSG_TASK_MSG")), Is.Empty);
    }

    /// <summary>Numbers of functions may be those of places, too.</summary>
    [Test]
    public void ATaskOpensThePageOfItsFunctionAlsoWhereAPlaceHasTheSameNumber()
    {
        const string page = "629001";
        // If this number weren't a place as well, the test would pass without proving anything.
        Assert.That(TargetPositionData.GetTpl(int.Parse(page)), Is.Not.Null);
        var task = TemplateManager.GetTemplateData<MainTaskData>()!.GetAll().First();
        Alter((task.Rule, task.sStartParams), ((int)TaskType.SubType.TASK_RULE_SUBMIT_EQUIP + 1000, page), to => (task.Rule, task.sStartParams) = to);
        Have(task.ID, TaskStatus.TASK_STATUS_DOING);
        // The function has to be open before the task is done, as the task leads to its page.
        OpenFunction(CRoleObject.AFMFunction.AFM_LUCKY_DRAW);
        Role.DoTask(task.ID, bAutoDoMain: false);
        _game.RunUntil(static () => UIManager.GetPanelScript("MarriedPropagandaPanel") is { isShowing: true });
    }
}
