/*
 * Waits for the attack hint to appear after RemindOfAttack and then to vanish without further
 * input, with a loaded fox locked as the target beforehand; the two RunUntil calls take the place
 * of assertions.
 */
namespace Vela.Client.Tests.World;

public class AttackHintTests : InWorldTests
{
    const int Fox = 600001;

    static bool IsShown => Main.sceneObject.FindChild<UICommonBind>("RightBottom")!.Get<SceneObject>("AttackHint")!.activeSelf;

    [Test]
    public void TheWordHowToGoOnComesAfterASkillAndGoesByItself()
    {
        var fox = Npc.Add(ServerRole.Room!, Fox, ServerRole.Place + new Vector2(3, 0));
        _game.RunUntil(() => ObjectManager.FindObject(fox.Id.ToString()) is { mFBX: not null });
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.FindObject(fox.Id.ToString()), tell: true);
        Main.RemindOfAttack();
        _game.RunUntil(static () => IsShown);
        _game.RunUntil(static () => !IsShown);
    }
}
