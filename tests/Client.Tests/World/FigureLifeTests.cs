/*
 * Plays through the life of other figures as the client shows it: fights, deaths, sneaking, award
 * medals, collision and new clothes. Tests change the state on the server by commands sent with Do
 * or by touching the server's world directly, then let the game run until the client's objects
 * follow. Where a test ends in RunUntil, the time limit given there is the check. MeetOthers
 * brings in Toren, the other player many tests rely on, before each test; Meet spawns a beast or
 * boss and returns the client's object for it.
 */
namespace Vela.Client.Tests.World;

/// <summary>Beasts, players and bosses as others see them.</summary>
public class FigureLifeTests : InWorldTests
{
    const string Wolf = "600002", Howler = "600003";

    CNpcObject Meet(string kind)
    {
        // The ids known before the spawn are noted, so that an older figure of the same kind is
        // not mistaken for the new one. That lets a test call Meet twice for one kind and get two
        // beasts.
        var known = ObjectManager.mObjects.mList.ToHashSet();
        Do("spawn " + kind, 0);
        CNpcObject? npc = null;
        // The object can be there before its model, and callers use the model at once, so both are
        // waited for.
        _game.RunUntil(() => (npc = ObjectManager.mObjects.mList.Where(id => !known.Contains(id)).Select(id => ObjectManager.mObjects[id]).OfType<CNpcObject>()
            .FirstOrDefault(o => o.mConfig.ToString() == kind)) is { mFBX: not null });
        return npc!;
    }

    static CPlayerObject Toren => ObjectManager.playerObjects["Toren"];

    [SetUp]
    public void MeetOthers()
    {
        Do("level 20", 0);
        Do("crowd 2", 0);
        // Toren is looked up by name in a dictionary that throws for a missing key, so no test may
        // start before he is there with his model.
        _game.RunUntil(static () => ObjectManager.playerObjects.GetValueOrDefault("Toren") is { mFBX: not null });
    }

    [Test]
    public void EachBeastHasAFightOfItsOwn()
    {
        var (one, other) = (Meet(Wolf), Meet(Wolf));
        one.CastSkill("600002");
        // With fightState at 0 on both, only the cast skill can tell the two apart.
        other.fightState = one.fightState = 0;
        Assert.That((one.IsInFight, other.IsInFight), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheDeadDissolveAndTheirModelIsWholeForTheNext()
    {
        var wolf = Meet(Wolf);
        var model = wolf.mFBX!;
        Do("kill 30", 0);
        _game.RunUntil(() => !model.activeSelf, 4);
        Assert.That(wolf.IsDead);
        // The same wolf is brought back to life, and its model, switched off after dissolving, has
        // to be shown again.
        Do($"set {Wolf} Dead 0", 0);
        _game.Run(.3f);
        Assert.That(model.activeSelf, "whoever rises is seen again");
    }

    [Test]
    public void ABossFallsSlowlyAndTimeRunsOnAsBefore()
    {
        Meet(Howler);
        Do("kill 30", 0);
        // Slow motion must be seen to begin first; otherwise the wait for a scale of 1 would be
        // met at once, before the boss has fallen.
        _game.RunUntil(() => Clock.Scale < 1, 2);
        _game.RunUntil(() => Clock.Scale == 1, 3);
        Meet(Howler);
        Do("kill 30", 0);
        _game.RunUntil(() => Clock.Scale < 1, 2);
        Do("scene 12", 0);
        // The first fall was given 3 seconds to get back to normal time. Here the scene changes in
        // the middle of it, and half a second must do.
        _game.RunUntil(() => Clock.Scale == 1, .5f);
    }

    [Test]
    public void WhoeverSneaksIsSeenByHisTeamAlone()
    {
        Do("set Toren SneakState 1", 0);
        _game.RunUntil(() => !Toren.mFBX!.activeSelf, 1);
        Assert.That(ObjectManager.CanBeAttackObjects, Has.No.Member(Toren), "no skill finds him");
        var friend = new Vela.Server.Team(ServerRole, 502);
        friend.Add(_game.Server.World.Players.Single(static player => player.Name == "Toren"));
        // Toren still sneaks; being in the same team as the role is what makes him visible again.
        _game.RunUntil(() => Toren.mFBX!.activeSelf, 1);
        Do("set Toren SneakState 0", 0);
        _game.Run(.2f);
        Assert.That(Toren.mFBX!.activeSelf);
    }

    [Test]
    public void WhoeverGetsABosssAwardIsMarkedUntilItFalls()
    {
        var boss = Meet(Howler);
        Do($"set {Howler} DropAwardPlayer Toren", 0);
        _game.RunUntil(() => boss.dropAwardPlayer == Toren, 1);
        // The server gives a name and the client turns it into a player: one that matches nobody
        // clears the mark, and the role itself can be marked like others.
        Do($"set {Howler} DropAwardPlayer nobody", 0);
        _game.RunUntil(() => boss.dropAwardPlayer is null, 1);
        Do($"set {Howler} DropAwardPlayer me", 0);
        _game.RunUntil(() => boss.dropAwardPlayer == Role, 1);
        Do("kill 30", 0);
        _game.RunUntil(() => boss.dropAwardPlayer is null, 1);
    }

    [Test]
    public void TheMedalComesBackWithItsHolder()
    {
        var boss = Meet(Howler);
        Do($"set {Howler} DropAwardPlayer Toren", 0);
        _game.RunUntil(() => boss.dropAwardPlayer == Toren, 1);
        Assert.That(MedalsShown, Is.EqualTo(1));
        // The client's object is kept to compare with, because the player who returns on the
        // server gets a new one on the client.
        var (before, toren) = (Toren, _game.Server.World.Players.Single(static player => player.Name == "Toren"));
        var room = toren.Room!;
        room.Leave(toren);
        _game.RunUntil(static () => !ObjectManager.playerObjects.ContainsKey("Toren"), 1);
        Assert.That(MedalsShown, Is.Zero);
        room.Enter(toren);
        // Nothing is set on the boss in between, so the client must link the award to the new
        // object by itself; a reference to the old one would fail the comparison below.
        _game.RunUntil(() => ObjectManager.playerObjects.GetValueOrDefault("Toren") is { mFBX: not null } again && again != before, 3);
        Assert.That((boss.dropAwardPlayer, MedalsShown), Is.EqualTo((Toren, 1)));
    }

    /// <summary>Of players: the statue of the best wears one, too.</summary>
    static int MedalsShown => UIManager.GetPanelScript<PlayerHeadPanel>()!.sceneObject.All<PlayerHeadInfoItem>()
        .Count(static plate => plate.obj is CPlayerObject && plate.sceneObject.FindRecursively("FirstFlag") is { activeInHierarchy: true });

    [Test]
    public void AClipThatComesLateDoesNotReplaceTheOneAskedForSince()
    {
        var (animators, model) = (Instance.Get<DAnimatorControl>()!, Role.mFBX!);
        // A gesture the role makes by itself would ask for clips of its own and disturb the order
        // tested here.
        Role.StopFreeAction();
        animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        _game.Run(.5f);
        // The fight clip is asked for and replaced in the same frame. If it is loaded only
        // afterwards, it must not take the slot from the later request.
        animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_FIGHT);
        animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        _game.Run(.5f);
        Assert.That(((OverrideController)model.Get<Animator>()!.controller!).FindClip(AnimDefine.IdleDefClip)!.name, Is.EqualTo(AnimDefine.AC_IDLE_NOR));
    }

    [Test]
    public void EnemiesBarTheWayInBattlesOfCampsAlone()
    {
        Do("set Toren Camp 2", 0);
        _game.Run(.2f);
        Assert.That(Toren.mDynamicUnit!.isCollider, Is.False);
        // The kind of battle is set on the client's scene alone. Then camp 1 against 2 makes Toren
        // an obstacle, while 2 against 2 does not, just as different camps did not before.
        GameSceneManager.mScene!.SetPropInt("AttackType", 1);
        Do("set me Camp 1", 0);
        _game.Run(.2f);
        Assert.That(Toren.mDynamicUnit.isCollider);
        Do("set me Camp 2", 0);
        _game.Run(.2f);
        Assert.That(Toren.mDynamicUnit.isCollider, Is.False);
    }

    [Test]
    public void WhoeverABossHasComeUponStepsOut()
    {
        Do("goto 38 30", 0); // in the village nobody bars the way
        _game.Run(.5f);
        var self = _game.Server.World.Players.Single(static player => player.HasClient);
        var boss = global::Vela.Server.Npc.Add(self.Room!, int.Parse(Howler), self.Place);
        // The boss was put on the very spot of the role; once that spot is no longer walkable, its
        // body is in place on the client.
        _game.RunUntil(static () => !GameSceneManager.scene!.IsValidForWalk(Role.Position, out _, modelHeight: 1, blockHeight: -1, ignoreUseData: false), 5);
        var (body, place) = (Role.mDynamicUnit!, Role.Position);
        var reached = body.TryMove(place + 2 * Vector3.UnitX, out _, doneAvoid: true);
        // The boss leaves before the check, so that a failure does not leave it in the room.
        boss.Room!.Leave(boss);
        Assert.That(Vector3.Distance(reached, place), Is.GreaterThan(1.5f));
    }

    /// <summary>A body is made of square cells, and whoever is pushed along it meets their corners.</summary>
    [Test]
    public void WhoeverStandsBesideABossGetsAwayFromIt()
    {
        Do("goto 35 40", 0);
        _game.Run(.5f);
        var self = _game.Server.World.Players.Single(static player => player.HasClient);
        var boss = global::Vela.Server.Npc.Add(self.Room!, int.Parse(Howler), self.Place);
        _game.RunUntil(static () => !GameSceneManager.scene!.IsValidForWalk(Role.Position, out _, modelHeight: 1, blockHeight: -1, ignoreUseData: false), 5);
        var (body, place, stuck) = (Role.mDynamicUnit!, Role.Position, new List<string>());
        // Starting points lie around the boss at three distances, in steps of 30 degrees. From
        // each the role heads outward, but turned aside by .8 or 1.3 radians, about 46 or 74
        // degrees, so that it slides along the body and meets its corners.
        foreach (var beside in (ReadOnlySpan<float>)[1.1f, 1.3f, 1.5f])
            for (var turn = 0f; turn < MathF.Tau; turn += MathF.Tau / 12)
                foreach (var aside in (ReadOnlySpan<float>)[-1.3f, -.8f, .8f, 1.3f])
                {
                    var from = body.position = place + beside * new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn));
                    var way = new Vector3(MathF.Sin(turn + aside), 0, MathF.Cos(turn + aside));
                    for (var i = 0; i < 15; i++)
                    {
                        // TryMove says how far the way is open, Move heads for that point and
                        // FixedUpdate carries out the step. The next round aims from wherever the
                        // body has got to.
                        body.Move(body.TryMove(body.position + way, out _, doneAvoid: true), 6, bPlayMove: true, bRot: true);
                        body.FixedUpdate();
                    }
                    // Fifteen steps that end less than .6 from the start count as stuck. The cases
                    // are collected, so that one run shows all the directions that fail.
                    if (MathUtils.Distance2D(from, body.position) < .6f)
                        stuck.Add($"{from - place} towards {way}: {body.position - from}");
                }
        boss.Room!.Leave(boss);
        Assert.That(stuck, Is.Empty);
    }

    [Test]
    public void WhomTheRolePickedIsForgottenWhenHeGoes()
    {
        Do("set Toren CantBeAttack 1", 0);
        // The server's property makes the client pick Toren; when he leaves the room, nothing
        // resets that property, and the client has to drop him by itself.
        Do("set me LastObject Toren", 0);
        _game.RunUntil(static () => CustomSelection.mSelectObj == Toren, 1);
        var toren = _game.Server.World.Players.Single(static player => player.Name == "Toren");
        toren.Room!.Leave(toren);
        _game.RunUntil(static () => CustomSelection.mSelectObj is null, 1);
    }

    [TestCase("Invisible", "2", 0f)]
    [TestCase("SneakState", "1", .5f)]
    public void WhoIsHardToSeeIsSoInNewClothesToo(string property, string value, float alpha)
    {
        Do($"set me {property} {value}", 0);
        _game.Run(1);
        // Putting the other skin on and off again gives the role new clothes, to which the alpha
        // must be applied anew.
        Do("set me ChangeSkin 1", 0);
        _game.Run(.5f);
        Do("set me ChangeSkin 0", 0);
        _game.RunUntil(static () => Role.mFBX != null);
        _game.Run(1);
        var block = new PropertyBlock();
        Role.SkinnedMeshRenderers[0].GetBlock(block);
        Assert.That(block.GetFloat("_Alpha"), Is.EqualTo(alpha).Within(.01f));
    }

    [Test]
    public void AMessageOfManyPilesIsNothingToWaitFor()
    {
        var args = new ValueList();
        args.AddBoxed(Toren.mDataObject!.GetObjId());
        args.AddBoxed("CapitalCopper");
        args.AddBoxed(int.MaxValue);
        args.AddBoxed(40_000);
        // The arguments ask for int.MaxValue copper in 40,000 piles. The client must make fewer
        // than 50 of them and still lose nothing of the sum, which is added up as long so that a
        // wrong total cannot overflow.
        Assert.That((ItemPickUp.GetCaptialData(args, out var drops), drops.Sum(static drop => (long)drop.amount), drops.Count < 50), Is.EqualTo((true, (long)int.MaxValue, true)));
    }
}
