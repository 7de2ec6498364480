/*
 * The tests drive the server with console commands and the client with its own requests, through
 * Do, and then read the result from the client's role. Refusals matter as much as gifts: a request
 * is often sent too early, too poor or twice, and the state must stay as it was. Tasks are
 * finished on the server but handed in by the client, so some tests wait for the next task to
 * appear.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

/// <summary>Rebirths, grades and the Keeper's chair: what the server gives and refuses, seen from the client.</summary>
public class RebirthTests : InWorldTests
{
    long Gold => Role.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_GOLD);

    [Test]
    public void ARebirthIsPaidForWholeOrNotAtAll()
    {
        Do("level 20", 0);
        // Adds the difference to what the role has, so it ends with 119 gold whatever it began
        // with, one short of the price.
        Do($"money 1 {119 - Gold}", 0);
        Do(RebirthPanel.OnLogicRebirth);
        Assert.That((Role.RebirthLevel, Gold), Is.EqualTo((0, 119)), "the way hasn't begun");
        Do("level 28", 0);
        // Taken before the first step is finished, so that the 80 below is that step's gift and
        // not the level's.
        var health = ServerRole.MaxHP;
        Do("finish 231601"); // the client hands it in
        _game.RunUntil(() => Role.taskRecordData.HasKey(231602));
        Assert.That(ServerRole.MaxHP - health, Is.EqualTo(80), "the first step gives something, too");
        Do(RebirthPanel.OnLogicRebirth);
        Assert.That((Role.RebirthLevel, Gold), Is.EqualTo((0, 119)), "two tasks cost 120");
        // With one more the role has exactly 120, and the rebirth leaves nothing.
        Do("money 1 1", 0);
        Do(RebirthPanel.OnLogicRebirth);
        Assert.That((Role.RebirthLevel, Role.job, Gold, Role.WornLook(FashionType.FASHION_TYPE_CLOTH)), Is.EqualTo((1, 1, 0, 31601)));
        Do(RebirthPanel.OnLogicRebirth);
        Assert.That(Role.RebirthLevel, Is.EqualTo(1), "the next one begins at level 30");
    }

    [Test]
    public void AStepThatBringsALevelIsNotAskedForAgain()
    {
        Do("level 28", 0);
        // One point short of the next level, so the step's reward lifts the role from 28 to 29
        // while the task is being handed in.
        ServerRole.Object.Set("PlayerExp", ServerRole.Object.Long("PlayerUpgradeExp") - 1);
        Do("finish 231601", 0); // the client hands it in
        _game.RunUntil(() => Role.taskRecordData.HasKey(231602));
        Assert.That((Role.mLevel, Role.taskRecordData.HasKey(231601)), Is.EqualTo((29, false)));
    }

    [Test]
    public void TheSecondWayBeginsAfterTheSupper()
    {
        const int supper = 133074, company = 231611;
        Do("reborn", 0);
        Do("level 30");
        // Neither the rebirth nor level 30 is enough; the task comes once the supper is handed in.
        Assert.That(Role.taskRecordData.HasKey(company), Is.False);
        Do($"task {supper}", 0);
        Do($"finish {supper}", 0); // the client hands it in
        _game.RunUntil(() => Role.taskRecordData.HasKey(company));
    }

    [Test]
    public void AGradeOpensAfterAllTasksOfTheLastAndItsRewardIsTakenOnce()
    {
        Do("level 30");
        var tasks = ImmortalGradeMainData.GetTpl(1)!.TaskLists;
        // Looks the grade up anew at each call, since the value changes during the test.
        int Taken() => Role.immortalGradeRecordData.GetValue(1)!.IsTake;
        // Too early: no task is done, so neither the grade nor the reward may move.
        Do(() => MessageHandler.OnImmortalGetReward(1));
        Assert.That((Role.immortalGrade, Taken()), Is.EqualTo((1, 0)));
        foreach (var task in tasks)
        {
            // Checked before each task, the last one included, so a grade that opens one task too
            // soon is noticed.
            Assert.That(Role.immortalGrade, Is.EqualTo(1));
            Do($"finish {task.TaskId}");
            Do(() => MessageHandler.OnLogicTaskSubmit(task.TaskId, 0));
        }
        Assert.That((Role.immortalGrade, Taken()), Is.EqualTo((2, 0)));
        var before = Role.moneyData.MBindGold;
        Do(() => MessageHandler.OnImmortalGetReward(1));
        // The second request must change nothing: the difference stays 40, not 80.
        Do(() => MessageHandler.OnImmortalGetReward(1));
        Assert.That((Taken(), Role.moneyData.MBindGold - before), Is.EqualTo((1, 40)));
    }

    /// <summary>
    /// Gathers the tasks that have LinkEnable 0 and whose sStartParams name no function that is
    /// there. The list should be empty; if it isn't, the failure shows the ids of the tasks to mend
    /// in the data.
    /// </summary>
    [Test]
    public void EachTaskOfAGradeLeadsToWhereItIsDone() =>
        Assert.That(TemplateManager.GetTemplateData<ImmortalGradeMainData>()!.GetAll().SelectMany(static grade => grade.TaskLists).Where(static task => task.LinkEnable == 0
            && TemplateManager.GetTemplateData<FuncRecData>()!.GetTemplate(CRoleObject.GetTaskTpl<CTaskTpl>(task.TaskId)!.sStartParams, allowNull: true) is not { IsThere: true }).Select(static task => task.TaskId), Is.Empty);

    [Test]
    public void WhoeverIsTheStrongestAtMidnightIsTheNextKeeper()
    {
        // Without this the test would also pass for a role that was the Keeper from the start.
        Assert.That(Role.godRoleUid, Is.Not.EqualTo("Ann"));
        Do("level 100", 0);
        // A day has 86400 seconds, so a midnight lies within the step.
        Do("clock 86400");
        _game.Run(3);
        Assert.That(Role.godRoleUid, Is.EqualTo(ServerRole.Object.Text("Uid")));
        Assert.That(Role.titleRecordData.HasKey(GameConfigManager.GetIntVal("GodTitle")));
    }

    [Test]
    public void TheServantsCoatBringsWhatItRemembersWhoeverAsksForIt()
    {
        Do("level 26", 0);
        Do("give 230023 1");
        Do(() => MessageHandler.OnLogicUnLockFashion(30004)); // as the wardrobe would
        // One request does three things: the look is unlocked, its skill is there at level 1, and
        // the coat itself is used up.
        Assert.That((Role.IsFashionUnlock(30004), Role.AutoGetSkillInfo("630014001", 0)?.SkillLevel, Role.GetItemCountByItemId("230023")), Is.EqualTo((true, 1, 0)));
    }

    // 101 and 103 are done, the role has 102.
    [TestCase("101,102,103", 102, 1, 2)]
    [TestCase("102", 102, 0, 1)]
    [TestCase("104,105", 104, -1, 0)]
    [TestCase("", 0, -1, 0)]
    public void TheStepIsTheTaskThatTheRoleHas(string tasks, int task, int step, int left) =>
        Assert.That(RebirthMainData.StepOf(new() { sTaskID = tasks }, static id => id == 102), Is.EqualTo(new RebirthStep(task, step, left)));
}
