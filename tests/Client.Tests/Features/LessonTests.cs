namespace Vela.Client.Tests.Features;

public class LessonTests : InWorldTests
{
    /// <summary>Two pupils may have the same task. Each row keeps its own when another one comes before it, or goes.</summary>
    [Test]
    public void TasksOfPupilsStayApart()
    {
        var tasks = ServerRole.Record("masteraprtc_task");
        foreach (var (row, pupil) in new[] { (0, "Ann"), (1, "Cid"), (1, "Ben") })
        {
            tasks.InsertRow(row);
            tasks.SetString(row, 0, pupil);
            tasks.SetInt(row, 2, 716001);
            tasks.SetInt(row, 3, row);
        }
        _game.Run(1);
        tasks.DeleteRow(0);
        _game.Run(1);
        tasks.SetInt(1, 3, 9);
        _game.Run(1);
        Assert.That(Role.maTaskRecord.GetData().OrderBy(static row => row.Key).Select(static row => (row.Key, row.Value.uid, row.Value.curProcess)), Is.EqualTo(new[] { (0, "Ben", 1), (1, "Cid", 9) }));
    }
}
