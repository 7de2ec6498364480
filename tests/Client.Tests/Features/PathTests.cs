/*
 * Plays the client through a path of three rooms and checks the rules around it: which paths open,
 * who controls the view after a result, what coins cost and how swept rewards are merged. The
 * in-world tests give lines to Do, run the game until the client shows the effect, and only then
 * assert. Arrive and FarthestAhead carry the two door tests: one waits for the scene and a ready
 * role, the other measures how far a move ahead would get. The last two tests call static
 * functions and need no scene.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Old paths: doors that only a victory opens, and what opens the paths themselves.</summary>
public class PathTests : InWorldTests
{
    const int CandleWay = 26501, Ground = 508, Meadow = 11;

    void Arrive(int scene)
    {
        // Waits for the scene's number and the role's readiness together, because the callers read
        // the role's unit and position right afterwards.
        _game.RunUntil(() => GameSceneManager.sceneID == scene && ObjectManager.mRole is { IsRoleReady: true });
        _game.Run(.6);
    }

    /// <summary>How far one gets straight ahead from where one comes in.</summary>
    static float FarthestAhead()
    {
        // Only Z is changed, so the probe runs straight along that axis, and the Z of the point it
        // returns tells what stopped it: about -20 to -13 at the first door, 7 to 14 at the
        // second, over 20 when neither is in the way.
        var body = Role.mDynamicUnit!;
        return body.TryMove(body.position with { Z = 36 }, out _, doneAvoid: false).Z;
    }

    [Test]
    public void ADoorOpensWhenItsRoomIsWonAndNothingStays()
    {
        Do("level 17", 1);
        MessageHandler.OnLogicRequestSecretSceneEnter(CandleWay);
        Arrive(Ground);
        Assert.That(Role.mVisualTrans!.sceneObject.Get<AIEntity>()!.idleWorkingData!.maxSleepFrame, Is.EqualTo(int.MaxValue), "whoever rests here isn't called away to hunt");
        Assert.That(FarthestAhead(), Is.InRange(-20, -13), "the first door is closed");
        _game.Run(2);
        Do("kill 80", 0);
        // A won room shows in the role's Action, 2 after the first and 3 after the second. Probing
        // before that could still meet the shut door.
        _game.RunUntil(() => Role.ReadInt("Action") == 2);
        Do("goto 0 -20");
        Assert.That(FarthestAhead(), Is.InRange(7, 14), "so is the second");
        _game.Run(2);
        Do("kill 80", 0);
        _game.RunUntil(() => Role.ReadInt("Action") == 3);
        Do("goto 1 8");
        Assert.That(FarthestAhead(), Is.GreaterThan(20), "until its room is won, too");
        _game.Run(2);
        Do("kill 80", 0);
        // The last victory slows the clock below 1. The boss is looked up during that time, and
        // Single demands exactly one dead NPC of type 3 or 8.
        _game.RunUntil(static () => Clock.Scale < 1);
        var boss = ObjectManager.mObjects.Values.Single(static o => o is CNpcObject { IsDead: true, mNpcInfo.NpcType: 3 or 8 });
        _game.RunUntil(static () => Clock.Scale == 1);
        boss.mDataObject!.SetPropInt("Dead", 1);
        Assert.That(Clock.Scale, Is.EqualTo(1), "it falls once, however often that is told");
        MessageHandler.OnLogicRequestSecretQuit();
        MessageHandler.OnLogicRequestSecretQuit(); // as by a second tap
        Arrive(Meadow);
        Assert.That((Instance.Get<FrameDriver>()!.sceneObject.Get<SecretPassControl>() == null, Clock.Scale), Is.EqualTo((true, 1f)));
    }

    [Test]
    public void ALostLineLeavesNoDoorShutThatMayOpenMeanwhile()
    {
        Do("level 17", 1);
        MessageHandler.OnLogicRequestSecretSceneEnter(CandleWay);
        Arrive(Ground);
        // Nothing was won here, so the first door would stop the probe by -13. After End it has to
        // get beyond both.
        SecretPassControl.End();
        Assert.That(FarthestAhead(), Is.GreaterThan(20));
    }

    [Test]
    public void PathsOpenOneAfterTheOther()
    {
        const int slipperWay = 26502, milkWay = 26503, porridgeWay = 26504, shadowless = 133023;
        var open = new List<string>();
        // The check returns whether there is news and fills the list by reference; without news
        // the answer is empty, whatever the list holds. Other ids are filtered out, so they can't
        // disturb the comparison.
        string[] After(params Args news) => Role.CheckCloneUnluckState(ref open, news) ? [.. open.Where(static id => id.StartsWith("2650"))] : [];

        Do("level 17", 0);
        _game.RunUntil(() => Role.cloneSceneRecordData.HasKey(CandleWay));
        Assert.That(After(SecretListenerType.LEVEL_CHANGE_LISTENER), Is.Empty, "what is open already isn't named");
        Assert.That(After(SecretListenerType.NEED_SCENE_LISTENER, $"{CandleWay}"), Is.EqualTo(new[] { $"{slipperWay}" }));
        Do($"stars {CandleWay} 2", 0);
        Do("level 19", 0);
        // The second path's record has to arrive first. Before that, the absence of the third and
        // fourth would prove nothing.
        _game.RunUntil(() => Role.cloneSceneRecordData.HasKey(slipperWay));
        Assert.That(Role.cloneSceneRecordData.HasKey(milkWay), Is.False, $"task {shadowless} comes first");
        Assert.That(Role.cloneSceneRecordData.HasKey(porridgeWay), Is.False);
    }

    [Test]
    public void ThePlayerTurnsTheViewAgainAfterTheResult()
    {
        var view = Instance.Get<FirstPersonCameraControl>()!;
        Role.mRoleControl!.AbleFirstCameraControl(false);
        CRoleObject.GiveViewBackWhenReady();
        CRoleObject.GiveViewBackWhenReady(); // as for two results
        CRoleObject.OnRoleReadyCallBack!(null);
        Assert.That(view.enabled, Is.True);
        view.enabled = false;
        // The callback is run by hand, as if the role had become ready. After its first run it
        // must have withdrawn, though it was asked for twice, and it may be null by now.
        CRoleObject.OnRoleReadyCallBack?.Invoke(null);
        Assert.That(view.enabled, Is.False, "only once");
        view.enabled = true;
    }

    /// <summary>
    /// The number bought is a place in the list counted from 0: 0 gives 10 and 2 gives 50. 7 lies
    /// past the end and keeps the last price.
    /// </summary>
    [TestCase("10,20,50", 0, 10)]
    [TestCase("10,20,50", 2, 50)]
    [TestCase("10,20,50", 7, 50)]
    public void TheLastPriceOfACoinStays(string prices, int bought, int price) => Assert.That(SecretRules.CoinPrice(prices, bought), Is.EqualTo(price));

    /// <summary>
    /// The stacks of 2 and 4 become 6 at the place of the first one, and the 1 of the other thing
    /// follows, so the order counts as well as the sums.
    /// </summary>
    [Test]
    public void WhatWasSweptTwiceStandsThereOnce() =>
        Assert.That(SecretSweepPanel.CombineAward([("215011", 2), ("200021", 1), ("215011", 4)]).Select(static thing => thing.stackNumber), Is.EqualTo(new[] { 6, 1 }));
}
