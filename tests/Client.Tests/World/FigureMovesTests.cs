/*
 * Checks that figures get into the right animation and out of it again, whatever happens in
 * between: a missing clip, a model out of sight, an interrupted gesture, a change of scene. Meet
 * takes the role to where a villager or beast lives and waits until Find sees it with a model. The
 * tests then ask DAnimatorControl for states and compare what it, or the Animator itself, reports
 * later.
 */
using State = Vela.Client.DAnimatorControl.CustomState;

namespace Vela.Client.Tests.World;

/// <summary>What figures do by themselves, and what must not stop them.</summary>
public class FigureMovesTests : InWorldTests
{
    const int Smith = 613001;

    static DAnimatorControl Animators => Instance.Get<DAnimatorControl>()!;

    static CNpcObject? Find(int kind) => ObjectManager.mObjects.mList.Select(static id => ObjectManager.mObjects[id]).OfType<CNpcObject>()
        .FirstOrDefault(o => o.mNpcInfo?.ID == kind && o.mFBX != null);

    CNpcObject Meet(int kind, int x, int z)
    {
        Do($"goto {x} {z}", 0);
        CNpcObject? npc = null;
        _game.RunUntil(() => (npc = Find(kind)) is not null, 10);
        return npc!;
    }

    CNpcObject MeetSmith() => Meet(Smith, -4, -5);

    [Test]
    public void ABeastWhoseClipIsMissingDoesNotStayInItsAttack()
    {
        const int fox = 600001;
        var model = Meet(fox, 0, 14).mFBX;
        Animators.PlayAgent(model, State.Attack1, "no such clip");
        // The attack must be seen to begin; otherwise the next wait would be over before anything
        // was tested.
        _game.RunUntil(() => Animators.GetAnimAgentState(model) == State.Attack1, 2);
        _game.RunUntil(() => Animators.GetAnimAgentState(model) != State.Attack1, 3);
        // A missing clip may well be logged as an error, and that is not what is judged here.
        _game.TakeErrors();
    }

    [Test]
    public void AFigureThatComesIntoSightDoesWhatItWasToldLast()
    {
        var model = Role.mFBX!;
        model.SetActive(false);
        // This request falls in the time when the model is switched off. It must not win over the
        // run asked for after the model is back.
        Animators.PlayAgent(model, State.Idle, AnimDefine.AC_IDLE_NOR);
        model.SetActive(true);
        Animators.PlayAgent(model, State.Move, AnimDefine.AC_RUN_NOR);
        _game.Run(.5);
        Assert.That(Animators.GetAnimAgentState(model), Is.EqualTo(State.Move));
    }

    [Test]
    public void AVillagerWhoWentOutOfSightAsItWalkedStandsWhenItIsBack()
    {
        var model = MeetSmith().mFBX!;
        // With AniResume off, the request for Idle below has to make the villager stand without
        // its help.
        model.Get<AniResume>()!.enabled = false;
        Animators.PlayAgent(model, State.Idle, AnimDefine.AC_IDLE_NOR);
        _game.Run(.5);
        Animators.PlayAgent(model, State.Move, AnimDefine.AC_MOVE_NOR);
        _game.Run(.5);
        model.SetActive(false);
        model.SetActive(true);
        Animators.PlayAgent(model, State.Idle, AnimDefine.AC_IDLE_NOR);
        _game.Run(.5);
        // The Animator itself is asked, since the control could already report Idle while the
        // figure still walks.
        Assert.That(model.Get<Animator>()!.GetState().NameHash, Is.EqualTo(Animator.Hash("Idle")));
    }

    [Test]
    public void AVillagerWhoSetsOutInTheMiddleOfAGestureWalksInTheEnd()
    {
        var npc = MeetSmith();
        // The texts only name the two rounds: the first may have to load the clip of the gesture,
        // the second finds it loaded.
        foreach (var _ in (string[])["its clip is still to come", "it is there"])
        {
            Animators.PlayAgent(npc.mFBX, State.Action, AnimDefine.AC_IDLE_FREE);
            _game.RunUntil(() => Animators.GetAnimAgentState(npc.mFBX) == State.Action, 2);
            npc.MoveState(true, force: false);
            // Not being forced, the walk may wait for the gesture to end, hence the longer limit.
            _game.RunUntil(() => Animators.GetAnimAgentState(npc.mFBX) == State.Move, 8);
            npc.MoveState(false, force: false);
            _game.RunUntil(() => Animators.GetAnimAgentState(npc.mFBX) == State.Idle, 2);
        }
    }

    [Test]
    public void TheSmithLaysHerHammerDownAndTakesItUpAgain()
    {
        var hammer = MeetSmith().mFBX!.transform.FindDeep("Hammer")!;
        void Until(string holder) => _game.RunUntil(() => hammer.parent!.name == holder, 30);
        // Waiting for the hand first makes sure that the hammer is then seen being laid down, and
        // not merely found lying. The second round compares its place with the first.
        Until("weapon01");
        Until("Anvil");
        var lies = hammer.position;
        Until("weapon01");
        Until("Anvil");
        Assert.That(Vector3.Distance(hammer.position, lies), Is.LessThan(.03f), "each time in the same place");
    }

    /// <summary>It has no end of its own, so whoever leaves in the middle must take it along.</summary>
    [Test]
    public void DustAtTheFeetEndsWithTheRunAndWithTheScene()
    {
        // Counts such effects in all that is loaded, so the waits for 1 and 0 hold only while
        // nothing else brings one along.
        static int Stirred()
        {
            var found = new List<EffectFadeOut>();
            SceneObject.FindAll(found);
            return found.Count;
        }
        void Run()
        {
            Role.AutoMove("11", 0, 0, Role.Position.Z - 14, .5f, null, 0, CRoleObject.AutoMoveMode.FOOT);
            _game.RunUntil(() => Stirred() == 1, 2);
        }
        Run();
        _game.RunUntil(() => Stirred() == 0, 6);
        Run();
        // The scene changes while the dust is still there, so it is not the end of the run that
        // removes it.
        Do("scene 12", 0);
        _game.RunUntil(() => Role is { IsRoleReady: true } && Stirred() == 0, 10);
    }
}
