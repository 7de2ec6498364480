/*
 * Checks which boss a number of kills calls, what score and fallen bosses earn, and that a role
 * fighting by itself takes up the fight again after dying. ChaosTests works on small tables that
 * Start loads before each test. ChaosBattleTests plays on the server and follows the role's state
 * step by step.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Stages and rewards of the chaos battle.</summary>
public class ChaosTests
{
    [SetUp]
    public void Start()
    {
        // The rows stand out of order, yet level must come out as ID - 1. A boss is next while
        // LastNum <= kills < TriggerKillNum, so 49 gives the first and 50 the second.
        TestTables.Load<ChaosBattleBossInfoData>("""[["ID","RewardID","TriggerKillNum","LastNum"],[3,23,200,100],[1,21,50,0],[2,22,100,50]]""");
        TestTables.Load<ChaosBattleScoreRewardData>("""[["ID","MinScore","MaxScore","RewardID"],[1,0,99,11],[2,100,199,12]]""");
        TestTables.Load<ItemData>("""[["strID","iItemType","iClasslimit"],["200001",801,0],["200002",801,0]]""");
        TestTables.Load<RewardData>("""[["ID","Items"],[11,"200001:5"],[21,"200001:3,200002:1"],[22,"200002:2"]]""");
    }

    [TestCase(0, 1)]
    [TestCase(49, 1)]
    [TestCase(50, 2)]
    [TestCase(199, 3)]
    [TestCase(200, 3, Description = "All have come")]
    public void FallenBeastsSayWhichBossComesNext(int kills, int boss)
    {
        var stages = TemplateManager.GetTemplateData<ChaosBattleBossInfoData>()!;
        Assert.That((stages.GetCurLevel(kills)!.ID, stages.GetCurLevel(kills)!.level), Is.EqualTo((boss, boss - 1)));
    }

    [Test]
    public void ScoreAndBossesAddUp()
    {
        static string Reward(int score, params (string, int)[] bosses) => string.Join(' ', ChaosRewardPanel.RewardFor(score, bosses).Select(static piece => $"{piece.itemInfo!.strID}:{piece.StackNumber}"));
        // Score 99 earns five 200001. Boss 1 twice adds 6 and 2, boss 2 adds two 200002: 5 + 6 =
        // 11 and 2 + 2 = 4. The wolf has no row and adds nothing.
        Assert.That(Reward(99, ("1", 2), ("2", 1), ("wolf", 4)), Is.EqualTo("200001:11 200002:4"));
        Assert.That(Reward(99, ("1", 0)), Is.EqualTo("200001:5"), "it hasn't fallen yet");
        Assert.That(Reward(200, ("1", 2)), Is.Empty, "no such score");
    }
}

/// <summary>The chaos battle with the real server.</summary>
public class ChaosBattleTests : InWorldTests
{
    [Test]
    public void WhoeverFightsByItselfGoesBackIntoTheFightAfterAFall()
    {
        Do("level 26");
        MessageHandler.OnMatchChaos(DesperateApplyType.CHAOS_APPLY_TYPE_ONE);
        _game.RunUntil(static () => GameSceneManager.sceneID == 907 && Role is { IsRoleReady: true });
        _game.Run(6); // all sides have come
        Do("doors", 0);
        _game.Run(2);
        var camp = Role.Position;
        Do("goto 0 0", 1);
        CRoleObject.ForceHangUp();
        _game.Run(.5);
        Do("die", 0);
        // Death has to be seen first, or the wait for life could end before the role has fallen.
        _game.RunUntil(static () => Role.IsDead);
        _game.RunUntil(static () => !Role.IsDead);
        // It's off at revival, so the next wait sees it switched on again and not merely left on.
        Assert.That(Role.HangUp, Is.False);
        _game.RunUntil(static () => Role.HangUp);
        Assert.That(MathUtils.Distance2D(Role.Position, camp), Is.GreaterThan(14), "not in its camp");
    }
}
