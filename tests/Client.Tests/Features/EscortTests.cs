/*
 * Plays the escort of carts, the buyer who asks a question and the tasks of the week in a running
 * world. Do and ServerRole act on the server's side, _game.Run lets time pass so that the client
 * hears of it, and the results are read from the client's Role or from a panel. The last test
 * needs none of that and only sorts rows made by hand.
 */
namespace Vela.Client.Tests.Features;

public class EscortTests : InWorldTests
{
    /// <summary>
    /// Reads the last digit of each cart's npcId in the order of the row keys, which makes it
    /// comparable with the numbers given to the "carts" command.
    /// </summary>
    static string Keepers => string.Join(' ', Role.convoyRecordData.GetData().OrderBy(static row => row.Key).Select(static row => row.Value.npcId % 10));

    [Test]
    public void ACartOfAnotherColourIsWithSomebodyElse()
    {
        Do("carts 1 2 3");
        Assert.That(Keepers, Is.EqualTo("1 2 3"));
        Do("carts 1 4 2");
        Assert.That(Keepers, Is.EqualTo("1 4 2"));
    }

    [Test]
    public void WhoeverLeavesForAnotherSceneIsNotCalledBackToTheCart()
    {
        Do("level 10");
        MessageHandler.TransferCrossScene(12, 0, 2);
        _game.Run(.5);
        // This arrives half a second after the role has set out for scene 12, and would lead it
        // back to the cart if it were obeyed.
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LOCATION_CONVOY, 0, 20f, 10f, Role.CurMainTask);
        // Arriving in scene 12 is what is tested, so there is no assertion after it.
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && ObjectManager.mRole is { IsRoleReady: true });
    }

    [Test]
    public void ThePanelForgetsCartsThatAreGone()
    {
        Do("level 10");
        Do("carts 1 2 3");
        UIManager.CreatePanel<EscortPanel>(true, []);
        _game.Run(.5);
        var rows = ServerRole.Record(DataViewRecordNameDefine.ConvoyRecord);
        rows.DeleteRow(0); // the chosen one
        _game.Run(.5);
        var panel = UIManager.GetPanelScript<EscortPanel>()!;
        // The digits are the toggles in order. With the chosen cart gone, "10" says that the first
        // of the two that are left is chosen now.
        Assert.That((Keepers, string.Concat(panel.sceneObject.All<UIToggle>().Select(static cell => cell.isOn ? 1 : 0))), Is.EqualTo(("2 3", "10")));
        rows.Clear();
        _game.Run(.5);
        Assert.That(panel.uiComBind!.Get<Button>("Sure")!.sceneObject.activeSelf, Is.False);
        panel.HideSelf();
    }

    [Test]
    public void AllThatAWeekAsksForCanBeDoneAndOpensEachReward()
    {
        const int fox = 600001, howler = 600003, daily = 300101, cart = 514001;
        for (var i = 0; i < 40; i++)
        {
            var beast = Npc.Add(ServerRole.Room!, i == 0 ? howler : fox, ServerRole.Place);
            // The victory is reported directly, without a fight. The first beast is a howler and
            // the other 39 are foxes, and each leaves the room again so that they do not gather
            // there.
            ServerRole.Did(new Victory(beast));
            beast.Room!.Leave(beast);
        }
        for (var i = 0; i < 8; i++)
            ServerRole.Did(new TaskDone(daily));
        for (var i = 0; i < 2; i++)
            ServerRole.Did(new TaskDone(cart));
        ServerRole.Did(new Strengthening(6));
        ServerRole.Did(new Use("200001", 10));
        // Tasks are handed in only after all the deeds are done. Their scores together have to
        // reach all three rewards, whose state is then 1.
        foreach (var task in Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_WEEKLY))
            MessageHandler.OnLogicTaskSubmit(task.TaskID, 0);
        _game.Run(.5);
        Assert.That(Role.weeklyTaskScoreRewardRecordData.GetItemList().Select(static row => row.reward_state), Is.EqualTo(new[] { 1, 1, 1 }));
    }

    [TestCase(true)]
    [TestCase(false, Description = "His question stays without an answer")]
    public void TheBuyerPaysWhoeverHasNoAnswer(bool givesUp)
    {
        CartBuyer.Meet(ServerRole, reward: 514001, cart: 1);
        _game.RunUntil(static () => UIManager.HasPanel<AnswerPanel>());
        Assert.That(UIManager.HasPanel<RewardPanel>(), Is.False);
        if (givesUp)
        {
            _game.Run(.5);
            // Giving up opens a prompt that must be confirmed as well, hence the second button.
            UIManager.GetPanelScript<AnswerPanel>()!.uiComBind!.Get<Button>("Cancel")!.onClick.Raise();
            _game.Run(.5);
            UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        }
        else
            _game.Run(24);
        // Both ways end alike: the question goes and the reward comes, though it was not there
        // while the question was open.
        _game.RunUntil(static () => UIManager.HasPanel<RewardPanel>() && !UIManager.HasPanel<AnswerPanel>());
        UIManager.HidePanel(nameof(RewardPanel));
    }

    [Test]
    public void WhatIsDoneComesLast()
    {
        static RecordItem Row(params int[] cells)
        {
            var values = new ValueList();
            foreach (var cell in cells)
                values.AddInt32(cell);
            return new(values);
        }

        // The second cell is the state. State 1 goes first, then 0, then 2, so the ids come as 2,
        // 3, 1.
        Assert.That(WeekTaskEntranceView.InOrder([new TaskRecordItem(Row(3, 0)), new(Row(1, 2)), new(Row(2, 1))]).Select(static task => task.TaskID), Is.EqualTo(new[] { 2, 3, 1 }));
        // Rewards follow the same states, and within one state the lower score goes first: 20
        // before 30.
        Assert.That(WeekTaskEntranceView.InOrder([new WeeklyTaskScoreRewardRecordItem(Row(10, 2)), new(Row(30, 0)), new(Row(20, 0)), new(Row(40, 1))]).Select(static row => row.score),
            Is.EqualTo(new[] { 40, 20, 30, 10 }));
    }
}
