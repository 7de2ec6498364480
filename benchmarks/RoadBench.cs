using Vela.Client;
using Vela.Drive;
using Vela.Server;

namespace Vela.Bench;

/// <summary>
/// Reads from the tables how long the story waits for each level on the road from 10 to 30, for somebody who does nothing beside it but hunt, and
/// what those who need him teach him meanwhile.
/// </summary>
[Bench("road", "how long the story waits for each level from 10 to 30, for somebody who hunts")]
sealed class RoadBench : IBench
{
    const int FirstStep = 122061, FirstLevel = 10;
    const double LongestWait = 6, LargestShare = 1.0 / 3;
    /// <summary>Measured by the scenarios of the road, with the way from one beast to the next.</summary>
    const double HuntsEachMinute = 11;
    /// <summary>What the story's own steps take, as "story 133074 600 alone" measures it.</summary>
    const double MinutesOfStory = 50;

    Tables _tables = null!;

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Folder = folder }))
        {
            var told = new StringWriter();
            if (!new Scenario(game, told, shots: null).Play(["login Ann pw", "wait panel PlayerMainPanel"])) // with it the tables are there
                throw new InvalidOperationException(told.ToString());
            _tables = game.Server.World.Tables;
            Show(report);
        }
        Directory.Delete(folder, recursive: true);
    }

    void Show(Report report)
    {
        var (level, learned, ofStory, beside, longest, all) = (FirstLevel, 0L, 0L, 0L, 0.0, 0.0);
        void Learn(long exp)
        {
            for (learned += exp; learned >= Player.ExpFor(level); level++)
                learned -= Player.ExpFor(level);
        }
        Console.WriteLine("  level   it takes  of the story     beside it   hunts   minutes");
        for (var (id, goal) = (FirstStep, Goal(FirstStep)); id != 0; id = goal?.Next ?? 0, goal = Goal(id))
        {
            var step = _tables.Get<MainTaskData>().GetTemplate(id)!;
            beside += Row(goal?.Halfway ?? 0);
            if (step.TaskType == TaskType.SubType.TASK_RULE_UPGRADE_LEVEL)
            {
                var (missing, each) = (level < step.Count ? Player.ExpFor(level) - learned : 0, ExperienceOfHunt(level));
                var minutes = missing / each / HuntsEachMinute;
                Console.WriteLine($"  {step.Count,5}{Player.ExpFor(step.Count - 1),11}{ofStory,14}{beside,14}{missing / each,8:0}{minutes,10:0.0}");
                (longest, all, ofStory, beside) = (Math.Max(longest, minutes), all + minutes, 0, 0);
                Learn(missing);
            }
            var exp = ExperienceOf(step);
            ofStory += exp;
            Learn(exp);
            beside += Row(goal?.Beside ?? 0);
        }
        report.Note("minutes of waiting", all);
        report.Count("minutes of the longest wait", longest, LongestWait);
        report.Count("share of the road that is waiting", all / (all + MinutesOfStory), LargestShare);
    }

    TaskGoalTpl? Goal(int task) => _tables.Get<TaskGoalData>().GetTemplate(task, allowNull: true);

    /// <summary>A task beside the story, and those that come of it.</summary>
    long Row(int task) => _tables.Get<NormalTaskData>().GetTemplate(task, allowNull: true) is { } first ? ExperienceOf(first) + Row(Goal(task)?.Next ?? 0) : 0;

    /// <summary>What it gives, and whom one beats for it.</summary>
    long ExperienceOf(CTaskTpl task) => Player.Amounts(_tables.Get<RewardData>().GetTemplate(task.RewardID)!.Exp).Values.Sum()
        + (Goal(task.ID) is { Npc: > 0 } goal ? task.Count * ExperienceOf(goal.Npc) : 0);

    int ExperienceOf(int npc)
    {
        var kind = _tables.Get<NpcData>().GetTemplate(npc)!;
        return Player.ExperienceOf(kind, kind.Level);
    }

    double ExperienceOfHunt(int level) =>
        _tables.Get<OfflineWorkAwardData>().GetTpl(level)!.Foes.Split(',').Average(foe => ExperienceOf(int.Parse(foe)));
}
