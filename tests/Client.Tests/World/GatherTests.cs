/*
 * Follows tasks from their start on the server to the progress the client shows. Do starts a task,
 * ServerRole.Put takes the role to the place, and the tests gather, wait or let an actor die
 * before they compare progress, hit points or who is present. Both sides run in the same process,
 * so a test can act on either one directly.
 */
namespace Vela.Client.Tests.World;

/// <summary>Gathering for a task, between the client and the sample server.</summary>
public class GatherTests : InWorldTests
{
    const int Task = 200101, Flowers = 600201, Pim = 600102;

    static string Gathered => Role.taskRecordData.GetTaskById(Task).curProgress;
    static bool AreThere => SpecialCullingManager.taskNpcDic.ContainsKey(Flowers);

    [SetUp]
    public void Wait() => _game.RunUntil(() => !CheckPosManager.IsLoadingShown);

    /// <summary>
    /// Gathering takes 3 seconds, so the tests wait 3.5 for a flower to count.
    /// </summary>
    void Gather() => Role.StartGather([3f, PlayerMainPanel.NpcBtnKey_SceneBosKey]);

    [Test]
    public void FlowersStandThereWhileTheyAreWantedAndTakeTheirTime()
    {
        Assert.That(AreThere, Is.False);
        Do($"task {Task}", 0);
        ServerRole.Put(new(-22, -17));
        _game.RunUntil(() => Role.curGather.Length > 0);
        Assert.That(AreThere);

        Gather();
        _game.Run(1);
        Role.BreakCaiJi(true);
        // With the second before the break this makes 4, more than a flower needs, so it would
        // have counted if it had gone on.
        _game.Run(3);
        Assert.That(Gathered, Is.EqualTo("0"), "it was broken off");

        Gather();
        _game.Run(3.5);
        Assert.That(Gathered, Is.EqualTo("1"));
        // The report is sent without any gathering before it, and the server must not count it.
        MessageHandler.OnLogicTaskGather(Role.curGather);
        _game.Run(.2);
        Assert.That(Gathered, Is.EqualTo("1"), "nobody is that quick");

        for (var flower = 2; flower <= 3; flower++)
        {
            Gather();
            _game.Run(3.5);
        }
        Assert.That((Role.CheckTaskStage(Task), Role.curGather), Is.EqualTo((true, "")));
        // Pim is put beside the role so that there is somebody to hand the task in to.
        Npc.Add(ServerRole.Room!, Pim, ServerRole.Place);
        MessageHandler.OnLogicTaskSubmit(Task, 0);
        _game.Run(.3);
        Assert.That(AreThere, Is.False);
    }

    [Test]
    public void WhoeverKnocksAtTheTowerHasTheRamAgainstHim()
    {
        const int knock = 133063;
        foreach (var line in (string[])["level 27", "scene 16"])
            Do(line, 0);
        _game.RunUntil(() => GameSceneManager.sceneID == 16 && ObjectManager.mRole is { IsRoleReady: true }, 60);
        ServerRole.Put(new(.2f, -10));
        ServerRole.Object.Set("HP", ServerRole.MaxHP);
        // Without the task the role stands near the tower for 4 seconds unharmed, which shows that
        // the later loss comes from the task.
        _game.Run(4);
        Assert.That(ServerRole.HP, Is.EqualTo(ServerRole.MaxHP), "he is polite");

        Do($"task {knock}", 0); // it begins by itself
        _game.RunUntil(() => ServerRole.HP < ServerRole.MaxHP, 20);
        Assert.That(ServerRole.HP, Is.LessThan(ServerRole.MaxHP), "he was asked to strike whoever does that");
    }

    [Test]
    public void WhoeverWasBeatenForATaskStaysAwayAlsoWhenAnotherHasDoneIt()
    {
        const int nest = 122023, lodger = 622211;
        Npc? Lodger() => ServerRole.Room!.Actors.OfType<Npc>().FirstOrDefault(static npc => npc.Kind.ID == lodger && !npc.IsDead);
        Do($"task {nest}", 0);
        ServerRole.Put(new(1, -28));
        _game.RunUntil(() => Lodger() is not null);
        // The lodger is given as its own killer, so the role has no part in the death, yet the
        // progress must reach 1.
        Lodger()!.Die(Lodger()!);
        // Eight seconds leave time for a new lodger to appear, and none may.
        _game.Run(8);
        Assert.That((Role.taskRecordData.GetTaskById(nest).curProgress, Lodger()), Is.EqualTo(("1", (Npc?)null)));
    }
}
