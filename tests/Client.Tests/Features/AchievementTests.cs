/*
 * Checks achievements twice over: first the bare rules on three made-up steps, then the whole way
 * through a running game and its server. In the world tests something is achieved on the server,
 * the game runs for a moment so that the news arrives, and then the role's records and the red
 * badges are read. Requests for rewards go through MessageHandler and need the same moment before
 * their effect can be seen. A state is 0 until the thing is done, then Ready, then Taken.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class AchievementRuleTests
{
    static readonly AchievePointAwardTpl[] Steps = [new() { ID = 1, LimitPoint = 100 }, new() { ID = 2, LimitPoint = 200 }, new() { ID = 3, LimitPoint = 300 }];

    /// <summary>
    /// The step shown is the first whose limit isn't below the points, so exactly 200 still shows
    /// 200. Beyond the last limit it stays at 300.
    /// </summary>
    [ChangesNothing]
    [TestCase(0, 100)]
    [TestCase(150, 200)]
    [TestCase(200, 200)]
    [TestCase(350, 300)]
    public void PointsClimbTowardsAStep(int points, int step) => Assert.That(AchievementRules.StepOf(Steps, points), Is.EqualTo(step));

    /// <summary>
    /// The three numbers are the states of steps 1 to 3. With 2, 1, 0 step 2 is ready and leads,
    /// step 3 is still open, and step 1 is taken and goes last. Equal states keep the order of the
    /// table.
    /// </summary>
    [ChangesNothing]
    [TestCase(0, 0, 0, "123")]
    [TestCase(2, 1, 0, "231", TestName = "What waits comes first, what was taken last")]
    [TestCase(1, 1, 0, "123")]
    public void StepsStandByWhatCanBeDone(int first, int second, int third, string order) =>
        Assert.That(string.Concat(AchievementRules.InOrder(Steps, 250, id => new[] { first, second, third }[id - 1]).Select(static step => step.ID)), Is.EqualTo(order));

    /// <summary>
    /// Each digit is a state and each bar ends a group. In 22|02|00 the first group is all taken,
    /// which opens the second; that one still has a 0, so the third stays closed and the second is
    /// shown first.
    /// </summary>
    [ChangesNothing]
    [TestCase("22|02|00", 1, "110")]
    [TestCase("21|22|00", 0, "100", TestName = "A reward that wasn't taken keeps the next group closed")]
    [TestCase("22|22|22", 0, "111", TestName = "When all is over the first one shows")]
    public void GroupsOpenOneAfterTheOther(string groups, int first, string open)
    {
        int[][] states = [.. groups.Split('|').Select(static group => group.Select(static state => state - '0').ToArray())];
        Assert.That((AchievementRules.FirstOpen(states), string.Concat(states.Select((_, i) => AchievementRules.IsOpen(states, i) ? 1 : 0))), Is.EqualTo((first, open)));
    }
}

public class AchievementTests : InWorldTests
{
    const int Foxes = 20011, Tarn = 20003, FirstHour = 20101, FirstStep = 20001, Ready = 1, Taken = 2;

    static int StateOf(int id) => Role.GetAchivementRecordItem(id)!.state;
    static bool IsRed(string flag) => Instance.Get<RedPointControl>()!.GetRPNode(flag)!.ShowRed;

    [Test]
    public void WhatIsDoneWithOthersCounts()
    {
        const int table = 20031, travels = 20052;
        ServerRole.Did(new Vela.Server.Trying("guild"));
        ServerRole.Did(new Vela.Server.Trying("journey"));
        _game.Run(.5);
        Assert.That((StateOf(table), StateOf(travels)), Is.EqualTo((Ready, 0)));

        // What the role had before counts from the next scene on.
        const int cub = 20051;
        Do("pet 19151");
        Assert.That(StateOf(cub), Is.Zero);
        Do("scene 12");
        // The scene number alone isn't enough, as the records are read from the role, which must
        // be ready in the new scene.
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true });
        _game.Run(1);
        Assert.That(StateOf(cub), Is.EqualTo(Ready));
    }

    [Test]
    public void ARewardIsPaidOnceAndOnlyWhenItIsDue()
    {
        var copper = ServerRole.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        // None of these three may pay: one isn't done, one has a number below zero, and the step
        // lacks its points. The copper is compared on the server, where a wrong payment would
        // show.
        MessageHandler.GetAchievementAward(Foxes);
        MessageHandler.GetAchievementAward(-5);
        MessageHandler.GetAchievementPointAward(FirstStep);
        _game.Run(1);
        Assert.That((StateOf(Foxes), Role.achievePoint, ServerRole.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER)), Is.EqualTo((0, 0, copper)));

        Do($"achieve {Foxes} 3");
        _game.Run(1);
        Assert.That((StateOf(Foxes), IsRed("AchievementPanel_Items_RedPoint")), Is.EqualTo((Ready, true)));
        // Both requests leave before the game runs again, so the second can't rely on the client
        // having seen the first answered. Ten points in all show that one was paid.
        MessageHandler.GetAchievementAward(Foxes);
        MessageHandler.GetAchievementAward(Foxes);
        _game.Run(1);
        Assert.That((StateOf(Foxes), Role.achievePoint, IsRed("AchievementPanel_Items_RedPoint")), Is.EqualTo((Taken, 10, false)));

        Do($"achieve {Tarn}");
        MessageHandler.GetAchievementAward(Tarn);
        _game.Run(1);
        Assert.That((Role.GetAchievementAwardRecordItem(FirstStep)!.state, IsRed("AchievementPanel_Steps_RedPoint")), Is.EqualTo((Ready, true)));
    }

    [Test]
    public void RewardsOfWelfareHaveABadgeOfTheirOwn()
    {
        Do($"achieve {FirstHour} 9");
        _game.Run(1);
        Assert.That((IsRed("AchievementPanel_Items_RedPoint"), IsRed("WelfarePanel_6_RedPoint")), Is.EqualTo((false, true)));

        const int secondHour = 20111;
        Do($"achieve {secondHour} 9");
        // The first hour is ready but not taken, and that alone keeps this reward back.
        MessageHandler.GetAchievementAward(secondHour);
        _game.Run(1);
        Assert.That(StateOf(secondHour), Is.EqualTo(Ready), "the hour before isn't over");
    }

    [Test]
    public void VictoriesAndLevelsCount()
    {
        Do("grow 5");
        ServerRole.Put(new(-14.8f, 17));
        _game.Run(.5);
        Do("kill 25");
        _game.Run(1);
        // The two records must agree with each other, whatever the number of victories; the next
        // check rules out that they agree at zero.
        Assert.That((StateOf(20002), Role.GetAchivementRecordItem(20015)!.process), Is.EqualTo((Ready, Role.GetAchivementRecordItem(20112)!.process)));
        Assert.That(Role.GetAchivementRecordItem(20015)!.process, Is.Positive);
    }
}
