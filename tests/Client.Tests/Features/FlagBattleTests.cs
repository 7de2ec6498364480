/*
 * Checks the battle for flags and the battle for a city, from small rules up to doors, news and
 * scoreboards. The rule tests call static or plain objects directly, with no world behind them.
 * The tests in a world first go through Join, then steer the server by text commands and let game
 * time pass before they look at Role. The city tests write the server's messages themselves, so
 * they can send orders of phases and lists that suit them. Doors show up in two places:
 * Role.DynamicList, and Role.effectList, which fills as time passes.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Rules of the battle for flags, as the player sees them.</summary>
public class FlagRuleTests
{
    /// <summary>
    /// A negative lean is towards the own side, a positive one towards the enemy. Exactly half
    /// still gives the first level, and beyond it comes the second: 50 of 50 is FirstEnemy, 90 is
    /// SecEnemy. With a half of 2, a lean of 4 is SecEnemy but 5 is None.
    /// </summary>
    [TestCase(-80, 50, BattleColorLevel.SecOwn)]
    [TestCase(-50, 50, BattleColorLevel.FirstOwn)]
    [TestCase(0, 50, BattleColorLevel.None)]
    [TestCase(50, 50, BattleColorLevel.FirstEnemy)]
    [TestCase(90, 50, BattleColorLevel.SecEnemy)]
    [TestCase(4, 2, BattleColorLevel.SecEnemy, Description = "a bar of 5 has a half of 2")]
    [TestCase(5, 2, BattleColorLevel.None)]
    public void AFlagBelongsToWhomItLeans(int lean, int half, BattleColorLevel level) => Assert.That(CRoleObject.LevelOf(lean, half), Is.EqualTo(level));

    [Test]
    public void AllHearOnceWhenOneSideIsFarAhead()
    {
        // The object remembers what it has told, so the order of these looks is part of the test.
        // After the fresh start the lead goes 30, 40, 20, 40: told, silent because it still lasts,
        // silent because it shrinks, and told anew because the shrinking made it ready again.
        var tips = new LeadTips();
        Assert.That(tips.Look(130, -1), Is.Empty, "not known yet");
        Assert.That(tips.Look(130, 0), Is.Empty);
        tips = new();
        Assert.That(tips.Look(130, 100), Is.EqualTo(new[] { 1 }));
        Assert.That(tips.Look(140, 100), Is.Empty);
        Assert.That(tips.Look(140, 120), Is.Empty, "they come closer");
        Assert.That(tips.Look(160, 120), Is.EqualTo(new[] { 1 }), "and fall back again");
        Assert.That(tips.Look(160, 750), Is.EqualTo(new[] { 2, 6 }));
        Assert.That(tips.Look(800, 760), Is.Empty, "the end is near for one side only once");
    }

    /// <summary>
    /// The answer is the first listed day that is not before the given one, and past the last day
    /// it wraps round: from 4 comes 5, from 6 comes 1. A list of "0" or an empty one gives 0.
    /// </summary>
    [TestCase("1,3,5", 3, 3)]
    [TestCase("1,3,5", 4, 5)]
    [TestCase("1,3,5", 6, 1)]
    [TestCase("0", 1, 0)]
    [TestCase("", 4, 0)]
    public void ACardNamesTheNextDay(string days, int from, int day) => Assert.That(BattleEntryItem.OpenDay(days, from), Is.EqualTo(day));
}

/// <summary>The battle for flags with the real server.</summary>
public class FlagBattleTests : InWorldTests
{
    const int Field = 901;

    /// <summary>
    /// The steps depend on each other: the application must be running before the server is told to
    /// ask, and the question must be out before it is confirmed. The battle state is awaited
    /// separately after the scene, since a test that reads it too early would find NONE.
    /// </summary>
    void Join()
    {
        Do("level 16");
        MessageHandler.OnLogicStartMatchAsura(BattleApplyType.BATTLE_APPLY_TYPE_GENIE);
        _game.RunUntil(static () => Role.battleMatchTime > 0);
        Do("flags ask", .3);
        MessageHandler.OnLogicAsuraComfirm((int)BattleConfirmType.BATTLE_CONFIM_CONFIRM, bInCross: false);
        _game.RunUntil(static () => GameSceneManager.sceneID == Field && Role is { IsRoleReady: true });
        _game.RunUntil(static () => Role.battleState != BattleState.BATTLE_STATE_NONE);
    }

    /// <summary>
    /// Asks the scene about one fixed point in the gateway. The same point is barred in preparation
    /// and free after the start, so the answer has to include what doors add to the map.
    /// </summary>
    static bool IsBarred => !GameSceneManager.scene!.IsValidForWalk(CRoleObject.OnGround(new(0, 0, -32.4f)), out _, 0, 0, ignoreUseData: false);

    [Test]
    public void TheGateBarsTheWayUntilTheFightBegins()
    {
        Join();
        Assert.That((Role.battleState, Role.Camp, IsBarred), Is.EqualTo((BattleState.BATTLE_STATE_PREPARE, 1, true)));
        // Waits for a gate to be visible before the doors open; otherwise the later checks that
        // nothing of it is left could pass without any gate having been there.
        _game.RunUntil(static () => Role.effectList.Count > 0);
        Do("doors", 0);
        _game.RunUntil(static () => Role.battleState == BattleState.BATTLE_STATE_START);
        Assert.That(IsBarred, Is.False);
        ChatModule.SendToChannelBySystem(ChatType.Scene, "Somebody leads.", bPMP: true);
        _game.Run(.5);
        // Makes sure that the line has arrived, as its absence after the journey would prove
        // nothing otherwise.
        Assert.That(ChatModule.GetShowList(ChatType.Scene), Is.Not.Empty);

        Do("scene 11", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == 11 && Role is { IsRoleReady: true });
        _game.Run(.5);
        Assert.That((Role.Camp, Role.effectList.Count), Is.EqualTo((0, 0)), "whoever travels away has given up, and takes no side along");
        Assert.That(ChatModule.GetShowList(ChatType.Complex).Select(static line => line.text), Has.No.Member("Somebody leads."), "its news ends with it");
        // Looks at the scene's root objects too, because an emptied effectList does not show that
        // the objects themselves are gone.
        Assert.That(SceneObject.Roots.Where(static root => root.name.Contains("Gate")), Is.Empty, "no gate comes along");
    }

    [Test]
    public void AGateThatArrivesLateStandsOpen()
    {
        Join();
        var rows = CampBattlePassData.GetDataByType(2, 1);
        // All gates of this battle are loaded first, so what happens afterwards concerns the late
        // one alone.
        _game.RunUntil(() => Role.effectList.Count == rows.Count);
        var late = new CampBattlePassTpl { ID = 1, EffectPath = rows[0].EffectPath, oriEffectPos = "0,0,-40", EffectXScale = 1, MapCollisionId = rows[0].MapCollisionId };
        Role.StartDoor([late]);
        // Follows StartDoor with no game time between, so the door is already declared open when
        // its effect gets its chance to load.
        Role.OverDoor();
        _game.Run(1);
        Assert.That(Role.effectList.ContainsKey(late.ID), Is.False, "without an animation an open one is gone");
        // Shutting again must undo the opening: the same ID has to appear in both collections this
        // time.
        Role.StartDoor([late]);
        _game.Run(1);
        Assert.That((Role.effectList.ContainsKey(late.ID), Role.DynamicList.ContainsKey(late.ID)), Is.EqualTo((true, true)), "the next round shuts it");
    }
}

/// <summary>A battle for a city whose server tells more phases than ours, or has a second round.</summary>
public class CityDoorTests : OwnServerTests
{
    [Test]
    public void DoorsShutWheneverThereIsTimeToPrepare()
    {
        const int city = 900, phase = 1;
        Do($"scene {city}");
        _game.RunUntil(static () => GameSceneManager.sceneID == city && Role is { IsRoleReady: true });
        Tell(() => ServerRole.Room!.Scene.Set("BattleType", 0));
        var doors = CampBattlePassData.GetDataByType(1, 1).Count;
        // PREPARE comes twice, the second time after START, which stands for another round. INIT
        // must leave the doors absent although it comes before the fight as well.
        foreach (var (state, shut) in new[] { (BattleState.BATTLE_STATE_INIT, 0), (BattleState.BATTLE_STATE_PREPARE, doors), (BattleState.BATTLE_STATE_START, 0), (BattleState.BATTLE_STATE_PREPARE, doors) })
        {
            Say(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, phase, (int)state, 60_000);
            Assert.That(Role.DynamicList, Has.Count.EqualTo(shut), state.ToString());
        }
        // Effects need time to load, so they are awaited once at the end, while DynamicList is
        // checked after every message.
        _game.RunUntil(() => Role.effectList.Count == doors);
    }

    [Test]
    public void WhoFoughtForACityIsListedWhicheverSideIsToldLater()
    {
        // Puts the number of the sub-message in front of its arguments, as the handler for this
        // battle expects them.
        void Hear(S2C_Plunder_Logic_Sub_Msg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, [(int)what, .. more]);
        void List(EnumCamp side, string name) => Hear(S2C_Plunder_Logic_Sub_Msg.S2C_PLUNDER_LOGIC_SUB_MSG_DETAIL, (int)side, 1, 1, new WideStr(name), 0, 1, 1, 30, 2, 0, 0, 5);
        Main.LoadBattlePart<PlunderBattlePanel>(null);
        // The own camp decides which list is SelfScroll: with Attack here, Ann belongs there and
        // Bo in EnemyScroll.
        Tell(() => ServerRole.Object.Set("Camp", (int)EnumCamp.Attack));
        Hear(S2C_Plunder_Logic_Sub_Msg.S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA, 2, (int)EnumCamp.Attack, new WideStr("Ours"), 0, (int)EnumCamp.Defend, new WideStr("Theirs"), 0);
        Main.baseBattlePart!.OpenRank();
        List(EnumCamp.Attack, "Ann");
        var board = Shown<BattleResultPanel>().uiComBind!;
        int[] Seen() => [board.Get<LoopList>("SelfScroll")!.totalCount, board.Get<LoopList>("EnemyScroll")!.totalCount];
        // Taken while the board is open and one side is known. The second message must then fill
        // the other list without reopening the board and without losing Ann: 1 and 0 become 1 and
        // 1.
        var before = Seen();
        List(EnumCamp.Defend, "Bo");
        Assert.That((before, Seen()), Is.EqualTo((new[] { 1, 0 }, new[] { 1, 1 })));
    }
}
