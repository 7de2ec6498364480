/*
 * Plays through levels and checks which side tasks the role then holds: how many come, when, and
 * what becomes of ignored ones. Commands through Do change the server's world, and Beside reads
 * the client's branch tasks afresh at each call. Tasks arrive with a delay, so the tests let the
 * game run before they compare.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Tasks beside the story, as people come with them.</summary>
public class IntroductionTests : InWorldTests
{
    const float LongEnough = 90;

    static int[] Beside => [.. Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_BRANCH).Select(static row => row.TaskID)];

    [Test]
    public void TheyComeOneAfterTheOtherAndNeverTooMany()
    {
        Do("grow 4", seconds: 6);
        Assert.That(Beside, Has.Length.EqualTo(1), "the others wait a little");
        _game.Run(LongEnough);
        var first = Beside;
        Assert.That(first, Has.Length.EqualTo(2).Or.Length.EqualTo(3), "a place is kept for who comes first");
        Do($"finish {first[^1]}");
        // The command only fulfils the task; the client must still hand it in before its place
        // becomes free.
        MessageHandler.OnLogicTaskSubmit(first[^1], 0);
        _game.Run(LongEnough);
        Assert.That(Beside, Has.Length.InRange(2, 3).And.Not.EquivalentTo(first));
    }

    [Test]
    public void WhoIgnoresThemStillHearsOfWhatEachLevelBrings()
    {
        // Runs through levels 2 to 6 and finishes nothing, so each count includes all that was
        // ignored before. Every level must still bring a task of its own.
        int[] mostAtALevel = [.. Enumerable.Range(2, 5).Select(level =>
        {
            Do($"grow {level}", seconds: LongEnough);
            var queue = _game.Server.World.Tables.Get<TaskQueueData>();
            Assert.That(Beside, Has.Some.Matches<int>(task => queue.GetTemplate(task, allowNull: true)?.Level == level), $"level {level}: {string.Join(' ', Beside)}");
            return Beside.Length;
        })];
        Assert.That(mostAtALevel.Zip(mostAtALevel.Skip(1), static (before, after) => after - before), Is.All.LessThanOrEqualTo(2), "no level adds more than two");
    }

    [Test]
    public void WhatIsIgnoredStaysInTheList()
    {
        const int from = 10, until = 18;
        Do($"introduced {from}");
        int[] before = [];
        for (var level = from + 1; level <= until; level++)
        {
            Do($"grow {level}", seconds: LongEnough);
            // Each list must contain the whole list of the level before.
            Assert.That(Beside, Is.SupersetOf(before), $"level {level}");
            before = Beside;
        }
        Assert.That(before, Has.Length.GreaterThan(3));
    }

    [Test]
    public void NobodyComesWithWhatALeapHasPassed()
    {
        // Jumps straight to level 9, where the other tests grow level by level.
        Do("level 9", seconds: LongEnough);
        Assert.That(Beside, Is.Empty);
    }

    [TestCase(false)]
    [TestCase(true, Description = "It came by a way that nobody counts, as while nobody played")]
    public void WhatIsThereNeedNotBeTried(bool comesLater)
    {
        const int wearTitle = 222044, title = 22451;
        if (comesLater)
            Do($"beside {wearTitle}");
        Do($"set me CurTitle {title}");
        // Either the title is worn before the task comes, or the task is there first and the
        // change of scene makes it look again.
        Do(comesLater ? "scene 12" : $"beside {wearTitle}", seconds: 1);
        _game.RunUntil(static () => Role.taskCompleteRecordData.CheckTaskComplete(wearTitle));
    }
}
