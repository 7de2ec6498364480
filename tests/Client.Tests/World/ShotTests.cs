/*
 * Spawns a fox, fires an arrow at the nearest one and follows the arrow's effect for .8 seconds,
 * keeping its greatest distance from the start.
 */
using Vela.Skill;

namespace Vela.Client.Tests.World;

/// <summary>What flies from the role to its foe.</summary>
public class ShotTests : InWorldTests
{
    [Test]
    public void AnArrowIsSeenNoFartherThanItsTarget()
    {
        const int arrow = 41001, fox = 600001;
        Do($"spawn {fox}");
        var foe = ObjectManager.CanBeAttackObjects.Where(static o => o is CNpcObject { mNpcInfo.ID: fox }).MinBy(static o => Vector3.Distance(o.Position, Role.Position))!;
        // Height is dropped, so the arrow flies level and its length is the distance over the
        // ground.
        var (from, way) = (Role.Position, (foe.Position - Role.Position) with { Y = 0 });
        Instance.Get<DSkillControl>()!.PlaySkill(arrow.ToString(), Role.mFBX, from, Vector3.Normalize(way), Role);
        var (shown, farthest) = (new List<DEffectAgent>(), 0f);
        for (var i = 0; i < 40; i++)
        {
            _game.Run(.02);
            shown.Clear();
            SceneObject.FindAll(shown);
            foreach (var effect in shown)
                if (effect.EffectID == arrow)
                    farthest = Math.Max(farthest, Vector3.Distance(effect.transform.position, from));
        }
        // The lower bound proves that an arrow was seen, as farthest otherwise stays 0. With a fox
        // 6 metres away, up to 7 are allowed.
        Assert.That(farthest, Is.InRange(1, way.Length() + 1), "it would fly 11 metres");
    }
}
