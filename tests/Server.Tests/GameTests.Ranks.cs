/*
 * Tests the level ranking and the wishes that others can send when a player passes a milestone.
 * For rankings, Ranking sends a query and returns the server's one answer, and Places cuts that
 * flat answer into rows. For wishes, console orders raise Bob's level, and the rows are then
 * followed from Ann's SendBless table to Bob's GetBless table. The tables are read from the
 * clients' own copies, so the server has to run between an order and a look at them.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.RankManager;

namespace Vela.Server.Tests;

public partial class GameTests // rankings, and wishes for those who pass a milestone
{
    Args Ranking(TestClient client, params Args request)
    {
        client.TakeCustoms();
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_RANKING, [(int)ERankingSubMsg.RANKING_SUB_MSG_QUERY, 7, "player_level_rank_list", .. request]);
        Run();
        return client.TakeCustoms().Single(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_RANKING)[1..];
    }

    /// <summary>
    /// The answer is flat: index 6 holds the number of columns, and rows begin at index 7. With n
    /// columns they start at 7, 7 + n, 7 + 2n and so on; the place is the second value of a row and
    /// the name the third.
    /// </summary>
    static IEnumerable<(object? Place, object? Name)> Places(Args answer)
    {
        const int first = 7, columns = 6;
        for (var at = first; at < answer.Length; at += (int)answer[columns]!)
            yield return (answer[at + 1], answer[at + 2]);
    }

    [Test]
    public void ARankingShowsAsMuchAsIsAskedAndCanBeForOneJob()
    {
        var (ann, bob, cay) = (Play("Ann"), Play("Bob", job: 4), Play("Cay"));
        foreach (var (player, level) in new[] { ("Ann", 28), ("Bob", 30), ("Cay", 29) })
            _server.World.Console.Run($"level {level}", _server.World.Players.Single(other => other.Name == player));
        // The two numbers are the first place and how many rows, not the last place: 2 and 1 give
        // Cay alone. With a job, places are counted anew within it, so Cay, second overall, comes
        // first.
        Assert.That(Places(Ranking(ann, 1, 3, 0)), Is.EqualTo(new (object?, object?)[] { (1, "Bob"), (2, "Cay"), (3, "Ann") }));
        Assert.That(Places(Ranking(ann, 2, 1, 0)), Is.EqualTo(new (object?, object?)[] { (2, "Cay") }));
        Assert.That(Places(Ranking(ann, 1, 2, 0, "player_career", 1)), Is.EqualTo(new (object?, object?)[] { (1, "Cay"), (2, "Ann") }));
        Assert.That(Places(Ranking(ann, -5, int.MaxValue, 0, "player_career", 2)), Is.Empty, "nobody has that job");
    }

    [Test]
    public void WishesReachWhomTheyAreForAndEndWithTheDaysLimit()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        void Console(string name, string line) => _server.World.Console.Run(line, _server.World.Players.Single(player => player.Name == name));
        int Rows(TestClient client, string record) => client.Me.GetTable(record)!.GetRowCount();
        void Bless(TestClient client, CSBlessSubMsg what, int index)
        {
            client.Send(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, (int)what, index);
            Run();
        }
        Console("Bob", "level 9");
        Run();
        var milestones = Rows(ann, DataViewRecordNameDefine.SendBless);
        Assert.That(milestones, Is.GreaterThan(0));
        // Rows count from 0, so the number of rows is the first index past the end. Below, -1
        // stands for all rows at once.
        Bless(ann, CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING, milestones); // there is no such row
        Assert.That((Rows(ann, DataViewRecordNameDefine.SendBless), ann.Me.Int("SendBlessingTimes")), Is.EqualTo((milestones, 0)));
        Bless(ann, CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING, -1);
        Assert.That((Rows(ann, DataViewRecordNameDefine.SendBless), ann.Me.Int("SendBlessingTimes"), Rows(bob, DataViewRecordNameDefine.GetBless)), Is.EqualTo((0, milestones, milestones)));
        Bless(bob, CSBlessSubMsg.C2S_BLESSING_GET_BLESSING, 0);
        Assert.That((Rows(bob, DataViewRecordNameDefine.GetBless), bob.Me.Int("GetBlessingTimes")), Is.EqualTo((milestones - 1, 1)));
        Assert.That(bob.View(17).GetObjectList().Any(static item => item.Text("Config") == "215001"));

        // Ann's count is set to 10 before Bob's next milestone brings her new rows; sending all
        // must then leave them where they are.
        Console("Ann", "set me SendBlessingTimes 10");
        Console("Bob", "level 10");
        Run();
        Bless(ann, CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING, -1);
        Assert.That(Rows(ann, DataViewRecordNameDefine.SendBless), Is.GreaterThan(0), "enough for today");
    }
}
