/*
 * Checks how a team's shared run is read and followed on the client. Price lists, stage cells and
 * damage texts are parsed straight from strings and need no world. The last test enters a role
 * into a SceneStage, sends it server messages, and compares both what its listeners heard, in
 * order, and the state left behind.
 */
using Vela.Client.Tests.World;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What a team passes together, as the server tells it.</summary>
public class TeamAdventureTests
{
    /// <summary>
    /// Times count from one: with "10,20,50,much" the first costs 10 and the third 50. Time 0, time
    /// 5 past the end and the unreadable fourth entry all cost 0.
    /// </summary>
    [TestCase(0, 0)]
    [TestCase(1, 10)]
    [TestCase(3, 50)]
    [TestCase(4, 0)]
    [TestCase(5, 0)]
    public void EachFurtherTimeHasItsPrice(int time, int gold) =>
        Assert.That(new TeamInsBuyChallengeTpl { sGold = "10,20,50,much" }.GetCost(time), Is.EqualTo(gold));

    [Test]
    public void StagesStandInACell()
    {
        var bosses = TestTables.Make<TeamInstaceBossData>("""[["ID","sStageInfos"],[1,"Monser=7 MonsterNum=3; Monser=9 MonsterNum=1"],[2,""]]""");
        var trial = bosses.GetTemplate(1)!;
        Assert.That((trial.MaxStage, trial.GetStageByID(9)?.MonsterNum, trial.GetStageByID(8), bosses.GetTemplate(2)!.MaxStage), Is.EqualTo((2, 1, (TeamInstaceStagesTpl.Stage?)null, 0)));
    }

    [TestCase("a:10;b:30;:5;c", "1 b 30, 2 a 10")]
    [TestCase("", "")]
    public void WhoHasDoneMostStandsFirst(string told, string ranking)
    {
        // The entry put in beforehand must be gone afterwards, so Read replaces the list. ":5" has
        // no name and "c" no value, so neither gets a rank.
        var read = new List<InstanceDamageInfo> { new("old:1") };
        InstanceDamageInfo.Read(told, read);
        Assert.That(string.Join(", ", read.Select(static who => $"{who.rank} {who.roleName} {who.damageValue}")), Is.EqualTo(ranking));
    }

    [Test]
    public void TheStateFollowsTheServer()
    {
        using var stage = new SceneStage();
        var role = stage.Enter();
        var heard = new List<string>();
        role.teamAdventure.Progressed.Add(at => heard.Add($"stage {at.Stage} kills {at.Kills}"));
        role.DamageChangedDelegate.AppendCalls(args => heard.Add(((TeamRankPanelParam)args![0]!).DamageInfos[0].roleName + " leads"));

        void Tell(S2C_TeamInstance_Sub_Msg message, params Args more) => stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, [(int)message, .. more]);
        Tell(S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_INFO, 0, 2, 300);
        Tell(S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, 1, 4);
        // Ann is sent second but has more damage, so she must stand at index 0.
        Tell(S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_HURT, WideStr.Make("Mira:5;Ann:9"));
        stage.Run(.1f);
        Assert.That(heard, Is.EqualTo(new[] { "stage 1 kills 4", "Ann leads" }));
        Assert.That((role.teamAdventure.Type, role.teamAdventure.Id, role.hangUpType), Is.EqualTo((0, 2, CRoleObject.HangUpType.Play)));
    }
}
