/*
 * Clients send requests for the chaos battle, and the tests compare what the server tells them and
 * what it leaves on the players. Chaos sends one request and lets the server run; HeardOfChaos
 * picks the battle's messages out of what waits at a client. One test takes a team of three from
 * the vote to the pay, one collects refusals, and one looks at when an entry counts. To get into
 * the battle a test applies, waits six seconds, calls OnReady, and then opens the fight with the
 * console's "doors".
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // teams agree to a chaos battle, and fight in it
{
    const int OfTeam = (int)DesperateApplyType.CHAOS_APPLY_TYPE_TEAM, Alone = (int)DesperateApplyType.CHAOS_APPLY_TYPE_ONE;

    /// <summary>
    /// The request's number goes first and rest follows it, so an agreement with 1 sends two
    /// numbers. Run lets the server handle them before the caller looks for an answer.
    /// </summary>
    void Chaos(TestClient client, C2S_Sub_Match_Msg what, params object[] rest)
    {
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAOS_BATTLE, [(int)what, .. rest]);
        Run();
    }

    /// <summary>What somebody heard of the battle: each message without its command.</summary>
    static string[] HeardOfChaos(TestClient client) =>
        [.. client.TakeCustoms().Where(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_CHAOS_BATTLE_APPLY).Select(static line => string.Join(' ', line.Skip(1)))];

    [Test]
    public void ATeamGoesToTheChaosBattleWhenAllAgree()
    {
        var (ann, ben, cay) = (Fighter("Ann", 26), Fighter("Ben", 26), Fighter("Cay", 26));
        var team = new Team(Body(ann), 0);
        team.Add(Body(ben));
        team.Add(Body(cay));
        void AllHear(params string[] messages)
        {
            foreach (var client in new[] { ann, ben, cay })
                Assert.That(HeardOfChaos(client), Is.EqualTo(messages));
        }
        // Forming the team must not have told anybody of a battle, so the lists below begin empty.
        AllHear();

        // One refuses, and all hear who.
        Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_APPLY, OfTeam);
        // Ann hears of the request too, though she made it.
        AllHear("3");
        Chaos(ben, C2S_Sub_Match_Msg.C2S_SUB_MSG_AGREE_APPLY, 1);
        Chaos(cay, C2S_Sub_Match_Msg.C2S_SUB_MSG_AGREE_APPLY, 0);
        // Each answer reaches the three of them as 4, the name, and 1 for yes or 0 for no.
        AllHear("4 Ben 1", "4 Cay 0");
        Chaos(ben, C2S_Sub_Match_Msg.C2S_SUB_MSG_CHECK_TEAMMATE_STATUS);
        Assert.That(Notices(ben), Is.EqualTo(new[] { 1051 }), "only the leader asks");

        Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_APPLY, OfTeam);
        Chaos(ben, C2S_Sub_Match_Msg.C2S_SUB_MSG_AGREE_APPLY, 1);
        Chaos(cay, C2S_Sub_Match_Msg.C2S_SUB_MSG_AGREE_APPLY, 1);
        // Only what came since the last look is compared: the new request, two answers, and 1
        // because nobody refused this time.
        AllHear("3", "4 Ben 1", "4 Cay 1", "1");
        Run(6);
        AllHear("2");
        foreach (var client in new[] { ann, ben, cay })
            client.Requester.OnReady();
        Run(1);
        // Five camps of three are fifteen players. The team is three of them, so twelve others
        // fill the battle.
        Assert.That(Body(ann).Room!.Players.GroupBy(static player => player.Object.Int("Camp")).Select(static side => (side.Key, side.Count())).Order(),
            Is.EqualTo(new[] { (1, 3), (2, 3), (3, 3), (4, 3), (5, 3) }));
        Assert.That((Body(ann).Object.Int("Camp"), Body(cay).Object.Int("Camp")), Is.EqualTo((1, 1)));

        // A boss falls: the whole team has it.
        Line(ann, "doors");
        Run(1);
        Line(ann, "chaosboss");
        Run();
        Assert.That(HeardOfChaos(ben), Has.One.StartsWith("7 627161 1 "));
        // Ann is named as the killer but Ben is checked, so a reward for the killer alone would
        // fail here.
        Body(ann).Room!.Actors.OfType<Npc>().Single(static npc => npc.IsBoss).Die(Body(ann));
        Run(1.5f);
        Assert.That((ben.Me.Int("ChaosBattleScore"), Body(ben).Record(DataViewRecordNameDefine.ChaosBossKillRecordData).GetRowCount()), Is.EqualTo((40, 1)));
        Chaos(cay, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_HELP, 0);
        Assert.That(HeardOfChaos(ann), Does.Contain("6 Cay 0"));
        Line(ann, "timeup");
        Run();
        Assert.That(Body(ben).Money(MoneyRecordData.CapitalType.CAPITAL_SPIRIT), Is.EqualTo(140), "45 for the score, 15 for the boss, and 80 as it is Tuesday");
        Run(16);
        // The battle is over for her: she is in room 11 again and has no camp, but the team is the
        // same object as before.
        Assert.That((Body(ann).Room!.Kind.ID, Body(ann).Object.Int("Camp"), Body(ann).Team), Is.EqualTo((11, 0, team)));
    }

    [Test]
    public void WhoeverGoesAloneIsToldWhyNot()
    {
        const int notOpen = 627105, waits = 627101, inTeam = 131001, noneLeft = 627109;
        int Applies(TestClient client) => Asks(client, (int)CustomHeader.CLIENT_CUSTOMMSG_CHAOS_BATTLE, 1, Alone);
        Assert.That(Applies(Fighter("Young", 25)), Is.EqualTo(notOpen));
        var ann = Fighter("Ann", 26);
        // The two calls run from left to right: the first is accepted with 0, the second meets the
        // application that still waits.
        Assert.That((Applies(ann), Applies(ann)), Is.EqualTo((0, waits)));
        Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_CANCE_APPLY, Alone);
        var team = new Team(Body(ann), 0);
        Assert.That(Applies(ann), Is.EqualTo(inTeam));
        // Without this the next application would be refused for the team before the used entries
        // matter.
        team.End();
        Body(ann).Record(DataViewRecordNameDefine.CrossBattleRecord).Clear();
        // The 3 lands in column 1, which Entries reads in the next test as the number of visits.
        // With three she has none left.
        Vela.Server.Protocol.TableRows.AddRow(Body(ann).Record(DataViewRecordNameDefine.CrossBattleRecord), 907, 3, 0, 0);
        Assert.That(Applies(ann), Is.EqualTo(noneLeft));
    }

    [Test]
    public void WhoeverLeavesBeforeTheGatesFallCanComeAnotherTime()
    {
        var ann = Fighter("Ann", 26);
        // A record without rows counts as 0, as GetRow(0) would have nothing to give.
        int Entries() => Body(ann).Record(DataViewRecordNameDefine.CrossBattleRecord) is var rows && rows.GetRowCount() > 0 ? rows.GetRow(0)!.GetInt32(1, 0) : 0;
        void Come()
        {
            Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_APPLY, Alone);
            Run(6);
        }
        Come();
        ann.Requester.OnReady();
        Run(1);
        Assert.That(Body(ann).Outing, Is.Not.Null);
        // She leaves before "doors", so the visit isn't counted; the second visit stays until
        // after it and is.
        Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_LEAVE_ROOM);
        Run(1);
        Assert.That((Body(ann).Outing, Entries()), Is.EqualTo(((object?)null, 0)));
        Come();
        ann.Requester.OnReady();
        Run(1);
        Line(ann, "doors");
        Run(1);
        Assert.That(Entries(), Is.EqualTo(1));
    }
}
