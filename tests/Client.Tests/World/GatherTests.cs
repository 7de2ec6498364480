using Vela.Client.Tests.Login;
using Vela.Server;

namespace Vela.Client.Tests.World;

/// <summary>Gathering for a task, between the client and the sample server.</summary>
public class GatherTests : InWorldTests
{
    const int Task = 200101, Flowers = 600201, Pim = 600102;

    static string Gathered => Role.taskRecordData.GetTaskById(Task).curProgress;
    static bool AreThere => SpecialCullingManager.taskNpcDic.ContainsKey(Flowers);

    [SetUp]
    public void Wait() => _game.RunUntil(() => !CheckPosManager.IsLoadingShown);

    void Gather() => Role.StartGather([3f, PlayerMainPanel.NpcBtnKey_SceneBosKey]);

    [Test]
    public void FlowersStandThereWhileTheyAreWantedAndTakeTheirTime()
    {
        Assert.That(AreThere, Is.False);
        _game.Server.World.Console.Run($"task {Task}");
        ServerRole.Put(new(-22, -17));
        _game.RunUntil(() => Role.curGather.Length > 0);
        Assert.That(AreThere);

        Gather();
        _game.Run(1);
        Role.BreakCaiJi(true);
        _game.Run(3);
        Assert.That(Gathered, Is.EqualTo("0"), "it was broken off");

        Gather();
        _game.Run(3.5);
        Assert.That(Gathered, Is.EqualTo("1"));
        MessageHandler.OnLogicTaskGather(Role.curGather);
        _game.Run(.2);
        Assert.That(Gathered, Is.EqualTo("1"), "nobody is that quick");

        _game.Run(7); // it goes on with the next ones by itself
        Assert.That((Role.CheckTaskStage(Task), Role.curGather), Is.EqualTo((true, "")));
        Npc.Add(ServerRole.Room!, Pim, ServerRole.Place);
        MessageHandler.OnLogicTaskSubmit(Task, 0);
        _game.Run(.3);
        Assert.That(AreThere, Is.False);
    }
}
