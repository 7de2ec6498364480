using State = Vela.Client.DAnimatorControl.CustomState;

namespace Vela.Client.Tests.World;

/// <summary>What figures do by themselves, and what must not stop them.</summary>
public class FigureMovesTests : InWorldTests
{
    static CNpcObject? Find(int kind) => ObjectManager.mObjects.mList.Select(static id => ObjectManager.mObjects[id]).OfType<CNpcObject>()
        .FirstOrDefault(o => o.mNpcInfo?.ID == kind && o.mFBX != null);

    CNpcObject Meet(int kind, int x, int z)
    {
        Do($"goto {x} {z}", 0);
        CNpcObject? npc = null;
        _game.RunUntil(() => (npc = Find(kind)) is not null, 10);
        return npc!;
    }

    [Test]
    public void ABeastWhoseClipIsMissingDoesNotStayInItsAttack()
    {
        const int fox = 600001;
        var model = Meet(fox, 0, 14).mFBX;
        var animators = Instance.Get<DAnimatorControl>()!;
        animators.PlayAgent(model, State.Attack1, "no such clip");
        _game.RunUntil(() => animators.GetAnimAgentState(model) == State.Attack1, 2);
        _game.RunUntil(() => animators.GetAnimAgentState(model) != State.Attack1, 3);
        _game.TakeErrors();
    }

    [Test]
    public void TheSmithLaysHerHammerDownAndTakesItUpAgain()
    {
        const int smith = 613001;
        var hammer = Meet(smith, -4, -5).mFBX!.transform.FindDeep("Hammer")!;
        void Until(string holder) => _game.RunUntil(() => hammer.parent!.name == holder, 30);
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
        Do("scene 12", 0);
        _game.RunUntil(() => Role is { IsRoleReady: true } && Stirred() == 0, 10);
    }
}
