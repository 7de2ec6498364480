/*
 * Checks the story's tables for sense and tries tasks and guides on a running server. Two tests
 * walk the chain that StepsOfStory builds and carry a state from step to step, the gear worn so
 * far or the level reached, so they depend on its order. The other two put a player into the
 * world, write into her records and look at what the server makes of them.
 */
using Vela.Server.Protocol;

namespace Vela.Server.Tests;

public partial class GameTests // the story as its tables tell it: what it gives to whom, and when
{
    /// <summary>From the first step on.</summary>
    List<MainTaskTpl> StepsOfStory()
    {
        var (tables, steps) = (_server.World.Tables, new List<MainTaskTpl>());
        // The lowest ID opens the chain and TaskGoalData names the successor, so the list is in
        // the order of play, not of IDs. A Next of 0 or a missing goal row ends it; a chain that
        // led back into itself would never end.
        for (var id = tables.Get<MainTaskData>().GetData().Min(static task => task.ID); id != 0; id = tables.Get<TaskGoalData>().GetTemplate(id, allowNull: true)?.Next ?? 0)
            steps.Add(tables.Get<MainTaskData>().GetTemplate(id)!);
        return steps;
    }

    [TestCase(1, Description = "warrior"), TestCase(4, Description = "archer"), TestCase(5, Description = "mage")]
    public void EachStepOfTheStoryGivesSomethingAndWhatIsWornGetsBetter(int job)
    {
        var (tables, worn) = (_server.World.Tables, new Dictionary<string, int>());
        foreach (var step in StepsOfStory())
        {
            var isOfUse = false;
            foreach (var item in tables.Get<RewardData>().GetTemplate(step.RewardID)!.Items.Split(',', StringSplitOptions.RemoveEmptyEntries))
            {
                // Items reads like id:number,id:number. For gear the number picks the row of its
                // values: 2 adds 2000 to strBasePackage.
                var (id, number) = (item.Split(':')[0], int.Parse(item.Split(':')[1]));
                if (tables.Get<EquipData>().GetTemplate(id, allowNull: true) is not { } gear)
                {
                    isOfUse = true;
                    continue;
                }
                if (gear.iClasslimit != ItemInfo.AnyClass && gear.iClasslimit != job)
                    continue;
                isOfUse = true;
                var pack = tables.Get<EquipBasePackData>().GetTemplate(gear.strBasePackage + 1000 * number)!;
                // An HPAdd of 50, an AttackAdd of 3 and a DefendAdd of 2 make 10 + 4 * 5 = 30. A
                // kind of gear not worn yet counts as 0, so even the first piece must be worth
                // something.
                var worth = pack.HPAdd / 5 + 4 * (pack.AttackAdd + pack.DefendAdd);
                Assert.That(worth, Is.GreaterThan(worn.GetValueOrDefault(gear.strEquipType2)), $"{id} in step {step.ID} is no better than what one has");
                Assert.That(gear.iLimitLevel, Is.LessThanOrEqualTo(step.AcceptMinLevel + 1), $"{id} in step {step.ID} can't be worn for long");
                worn[gear.strEquipType2] = worth;
            }
            Assert.That(isOfUse, $"step {step.ID} gives nothing to wear or to use");
        }
        Assert.That(worn, Has.Count.EqualTo(8), "weapon, coat, cap, boots, trousers, gloves, necklace and a ring");
    }

    [Test]
    public void NobodyIsSentToABossBelowItsLevel()
    {
        var (level, bosses) = (1, 0);
        foreach (var step in StepsOfStory())
        {
            // A step that asks for a level leaves the player at that level or above, so its Count
            // holds as the least level for the steps after it.
            if (step.TaskType == TaskType.SubType.TASK_RULE_UPGRADE_LEVEL)
                level = step.Count;
            if (step.TaskType != TaskType.SubType.TASK_RULE_KILL_NPC || _server.World.Tables.Get<NpcData>().GetTemplate(_server.World.Tables.Get<TaskGoalData>().GetTemplate(step.ID)!.Npc) is not { NpcType: 3 } boss)
                continue;
            bosses++;
            Assert.That(level, Is.GreaterThanOrEqualTo(boss.Level), $"{boss.ID} in step {step.ID}");
        }
        // Without this the test would pass on tables in which no boss is found.
        Assert.That(bosses, Is.AtLeast(2));
    }

    [Test]
    public void WhatNobodyTellsAnyMoreIsForgotten()
    {
        const int told = 233021, noLongerTold = 222031;
        Play("Ann");
        var (ann, doing) = (Find("Ann"), (int)Client.TaskStatus.TASK_STATUS_DOING);
        var tasks = ann.Record(DataViewRecordNameDefine.TaskRecordId);
        tasks.AddRow(told, doing, "0");
        tasks.AddRow(noLongerTold, doing, "0");
        ann.Enter(ann.Room!, ann.Place);
        Assert.That((tasks.FindRow(told) >= 0, tasks.FindRow(noLongerTold) >= 0), Is.EqualTo((true, false)));
    }

    [Test]
    public void AGuideWaitsForABeastThatIsAboutToLeap()
    {
        const int aiming = 21003, lodger = 622211;
        Play("Ann");
        Order("level 3");
        var ann = Find("Ann");
        ann.Object.Set("IsNewcomer", 1);
        ann.Object.Set("GuidesBegun", "21001,21002");
        ann.Put(ann.Place + new Vector2(2, 0)); // who has just come is left alone
        var beast = Npc.Add(ann.Room!, lodger, ann.Place + new Vector2(3, 0));
        for (var i = 0; i < 20 && !beast.IsAfter(ann); i++)
            Run();
        // A finished task lets the next guide begin, but with the beast after her no row may
        // appear. Once it is dead the guide comes by itself, as the first row.
        ann.Did(new TaskDone(0));
        Assert.That((beast.IsAfter(ann), ann.Record(DataViewRecordNameDefine.GuideRecordId).GetRowCount()), Is.EqualTo((true, 0)));
        beast.Die(ann);
        Run(10);
        Assert.That(ann.Record(DataViewRecordNameDefine.GuideRecordId).FindRow(aiming), Is.Zero);
    }
}
