/*
 * Checks fights between players in two ways. The first class tries the rules alone: time left,
 * addresses, shares of victories, score stages and the settings for revenge. Its last test feeds
 * hand-made server messages to a role on a stage. The second class goes through a whole challenge
 * with the real server, including a broken line, and counts the chances that are left.
 */
using Vela.Client.Tests.World;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Rules of fights between players, as the client reads them.</summary>
public class ArenaRuleTests
{
    const int Day = 24 * 3600;

    /// <summary>
    /// Both times are seconds of a day, and the nearer way round counts. An end at 30 seen from
    /// 86380 gives -86350, and a day more makes it 50. The other way about, 86350 less a day is
    /// -50.
    /// </summary>
    [TestCase(100, 40, 60)]
    [TestCase(30, Day - 20, 50, Description = "it ends after midnight")]
    [TestCase(Day - 20, 30, -50, Description = "it has ended before midnight")]
    [TestCase(40, 100, -60)]
    public void AFightMayGoOnAcrossMidnight(int end, int now, int left) => Assert.That(TeamArenaSidePanel.SecondsUntil(end, now), Is.EqualTo(left));

    /// <summary>
    /// The port must lie between 1 and 65535 and the host must not be empty; otherwise there is no
    /// address at all, not a half-filled one.
    /// </summary>
    [TestCase("10.0.0.7:7001", "10.0.0.7", 7001)]
    [TestCase("ring.example:65535", "ring.example", 65535)]
    [TestCase("nowhere", null, 0)]
    [TestCase("host:99999", null, 0)]
    [TestCase("host:0", null, 0)]
    [TestCase("host:-7", null, 0)]
    [TestCase("host:", null, 0)]
    [TestCase(":7001", null, 0)]
    [TestCase("", null, 0)]
    public void AnAddressNamesHostAndPort(string address, string? host, int port) => Assert.That(CRoleObject.ReadAddress(address), Is.EqualTo(host is null ? ((string, int)?)null : (host, port)));

    /// <summary>
    /// Without any fight there is nothing to divide by, so the answer is a plain 0% without
    /// decimals.
    /// </summary>
    [TestCase(3, 8, "37.50%")]
    [TestCase(0, 0, "0%")]
    [TestCase(2, 2, "100.00%")]
    public void VictoriesAreAShare(int wins, int joins, string share) => Assert.That(BeTopKFPanel.WinRate(wins, joins), Is.EqualTo(share));

    [Test]
    public void AScoreHasTheFirstStageThatHoldsIt()
    {
        var stages = TestTables.Make<PVPScoreRewardData>("""[["ID","MinScore","MaxScore"],[1,0,100],[2,100,200]]""");
        // A score of 100 fits both stages and gets the first in table order; 201 lies beyond the
        // last and gets none.
        Assert.That(new[] { 0, 100, 101, 201 }.Select(score => stages.GetAll().FirstOrDefault(row => row.MinScore <= score && score <= row.MaxScore)?.ID), Is.EqualTo(new int?[] { 1, 1, 2, null }));
    }

    /// <summary>
    /// The first part is the scene, the second x and the fourth z. With fewer than four parts the
    /// scene stays empty too, but a part that isn't a number only becomes 0.
    /// </summary>
    [TestCase("11,5.5,0,12.4", "11", 5.5f, 12.4f)]
    [TestCase("11,5.5,0", "", 0, 0)]
    [TestCase("11,east,0,3", "11", 0, 3)]
    public void RevengeHasItsPlace(string text, string scene, float x, float z)
    {
        var rules = new RevengeArenaConfig { PathFindURL = text, BeHeadCG = "7:9" };
        rules.Init();
        // The path text is empty once it has been read. Of the two films only 1 gives the first; 2
        // and also 0 give the second.
        Assert.That((rules.targetScene, rules.targetPos.X, rules.targetPos.Z, rules.PathFindURL, rules.FilmFor(1), rules.FilmFor(2), rules.FilmFor(0)), Is.EqualTo((scene, x, z, "", 7, 9, 9)));
    }

    [Test]
    public void AShortAnswerKeepsOnlyWholeOpponents()
    {
        using var stage = new SceneStage();
        var role = stage.Enter();
        // One opponent takes nineteen values in the message, which is how the reader can tell a
        // whole one from a part.
        Args Opponent(string name, int rank) => [rank, name + "-id", 0, name, 13, 1, 900, 15, 0, 1, 2, 3, 4, 0, 0, 0, 0, new WideStr("Nine Oars"), 0];
        // The third opponent breaks off after two values and must be dropped without harming the
        // two before it. These keep the order in which they were sent, not that of their rank.
        stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, [2, 7, 0, .. Opponent("Mira", 4), .. Opponent("Wen", 2), 5, "cut"]);
        stage.Run(.1f);
        Assert.That(role.challengeObjs.Select(static one => (one.name, one.career, one.ranking, one.guildName, one.modelInfo.hair)), Is.EqualTo(new[] { ("Mira", 3, 4, "Nine Oars", 4), ("Wen", 3, 2, "Nine Oars", 4) }));
        stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, [9, 35, 2, 11, 12]);
        stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, [10, 1, 11]);
        stage.Run(.1f);
        // Although the first message carried 35 and both rewards, the score stays 0 and only the
        // 11 of the second message is in the list.
        Assert.That((role.arenaScoreInfo!.CurScore, role.arenaScoreInfo.GetRewards), Is.EqualTo((0, new List<int> { 11 })), "how much was earned comes when it is asked for");
    }
}

/// <summary>Fights between players with the real server.</summary>
public class ArenaTests : InWorldTests
{
    const int Ring = 602, Village = 11;

    void Arrive(int scene) => _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true });

    [Test]
    public void AChallengeIsRefusedWithTheReasonAndALineThatBreaksCostsNothing()
    {
        Do("level 13", 0);
        Assert.That(MessageHandler.CheckCanChallenge(), Is.EqualTo(ArenaErrorType.NoChallengeNum), "nobody has told it of any chance yet");
        MessageHandler.GetArenaInfo();
        MessageHandler.GetChallengeObjInfos();
        _game.RunUntil(static () => Role.challengeObjs.Length == 3);
        // A name that isn't among the opponents must neither start a fight nor use up one of the
        // ten chances.
        MessageHandler.ChallengeSomeone("Nobody");
        _game.Run(.5);
        Assert.That((GameSceneManager.sceneID, Role.GetLeftArenaChance()), Is.EqualTo((Village, 10)));

        // Two requests leave before the game runs again; the count at the end shows that they cost
        // one chance together.
        MessageHandler.ChallengeSomeone(Role.challengeObjs[^1].name);
        MessageHandler.ChallengeSomeone(Role.challengeObjs[^1].name);
        Arrive(Ring);
        // The line breaks in the middle of the fight. After it has come back the role must be in
        // the ring again, at no further cost.
        _game.Network.Cut();
        _game.Run(8);
        Arrive(Ring);
        MessageHandler.GiveUpArena();
        _game.RunUntil(static () => UIManager.HasPanel<ArenaOverPanel>());
        MessageHandler.GetArenaLeave();
        Arrive(Village);
        MessageHandler.GetArenaInfo();
        // The count is asked for again and waited for, because the role may have no arena
        // information right after the change of scene.
        _game.RunUntil(static () => Role.arenaInfo is not null);
        Assert.That((Role.arenaInfo!.challengeNumUsed, Role.GetLeftArenaChance()), Is.EqualTo((1, 9)), "it was asked for twice");
    }
}
