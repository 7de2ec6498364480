/*
 * Tests what feeding the mount costs and brings, which looks its levels unlock, and when its badge
 * is lit. The tests act as a player would, through MessageHandler or the ride button, and set the
 * stage with text commands such as "function" and "mountlevel"; both go through the inherited Do.
 * Results are then read back from the client's Role and ObjectManager or from ServerRole. The ride
 * function has to be opened first, since there is no mount to feed or read before it.
 */
using Vela.RedPoint;
using static Vela.Client.ElementUpgradeCallType;

namespace Vela.Client.Tests.Features;

/// <summary>The mount that grows: what feeding it does, and what is refused.</summary>
public class MountTests : InWorldTests
{
    const string Oats = "219301", CanFeed = "MountPanel_0_RedPoint";
    const int Mare = 11551;

    /// <summary>
    /// Null until the ride function is open, so State, which reads through it, may be used only
    /// after that.
    /// </summary>
    static ElementItem? Mount => ObjectManager.mRole!.GetElementByType(ElementType.RIDE_ELEMENT);
    (int Level, long Exp, int Oats) State => (Mount!.ElementLevel, Mount.ElementExp, Role.GetItemCountByItemId(Oats));

    void Feed(int count, ElementUpgradeCallType how) => Do(() => MessageHandler.OnElementUpgrade(ElementType.RIDE_ELEMENT, count, how));

    [Test]
    public void OneMealTheWholeStackAndNeverMoreThanItCanUse()
    {
        ServerRole.Give(Oats, 10);
        Feed(1, CLICK);
        Assert.That((Mount, Role.GetItemCountByItemId(Oats)), Is.EqualTo(((ElementItem?)null, 10)), "who can't ride has nothing to feed");
        Do(() => MessageHandler.OnLogicEquipFashion(Role.selectRideId));
        Assert.That(ServerRole.IsRiding, Is.False);
        Do($"function {(int)CRoleObject.AFMFunction.AFM_RIDE}");
        var attack = ServerRole.Attack;

        Feed(5, CLICK);
        Assert.That(State, Is.EqualTo((1, 10L, 9)), "a press is a meal, whatever number comes with it");
        // Nine oats of 10 points are left after the first meal. Together with its 10 points they
        // make 100: 20, 30 and 40 go to the first three levels and 10 stay over at level 4.
        Feed(-7, AUTO);
        Feed(1_000_000, AUTO);
        Assert.That((State, ServerRole.Attack > attack, Role.horseBattleAbility), Is.EqualTo(((4, 10L, 0), true, UtilsProp.GetBattleAbility(Mount!.curProp, 1))), "20, 30 and 40 of a hundred");

        Do("mountlevel 29");
        ServerRole.Give(Oats, 100);
        Feed(100, AUTO);
        // Meals are whole, so the need of level 29 is divided by 10 and rounded up; what the last
        // oat gives beyond the need is dropped, hence 0 points at level 30.
        Assert.That(State, Is.EqualTo((30, 0L, 100 - (int)Math.Ceiling(ElementLevelData.GetTpl(ElementType.RIDE_ELEMENT)!.GetLevelByLevel(29)!.Exp / 10.0))));
        var left = State;
        Feed(1, CLICK);
        Assert.That(State, Is.EqualTo(left), "it is grown up");
    }

    [TestCase(10, 3501, TestName = "The tenth level is of the first step")]
    [TestCase(11, 3502, TestName = "The eleventh brings the second look")]
    [TestCase(21, 3503, TestName = "Two steps at once bring the last look")]
    public void AStepBringsItsLook(int level, int ridden)
    {
        Do($"function {(int)CRoleObject.AFMFunction.AFM_RIDE}");
        Do($"mountlevel {level}");
        _game.Run(.5);
        // Look 3502 belongs to every level above 10, so at 21 it must be unlocked although the
        // mount jumped past its step.
        Assert.That((Role.selectRideId, Role.IsFashionUnlock(3502)), Is.EqualTo((ridden, level > 10)));
    }

    [Test]
    public void ALookThatThePlayerChoseStays()
    {
        Do($"function {(int)CRoleObject.AFMFunction.AFM_RIDE}");
        ServerRole.AddLook(Mare);
        Do(() => MessageHandler.OnElementChangeForm(Mare));
        // The look is chosen before the step to level 11, so that the new look has a choice to
        // respect: it is unlocked but not put on.
        Do("mountlevel 11");
        _game.Run(.5);
        Assert.That((Role.selectRideId, Role.IsFashionUnlock(3502)), Is.EqualTo((Mare, true)));
    }

    [Test]
    public void WhoeverGetsOffWhileHisMountIsBeingChangedWalks()
    {
        Do($"function {(int)CRoleObject.AFMFunction.AFM_RIDE}");
        ServerRole.AddLook(Mare);
        Do(Role.OnRideBtnClick, 1);
        Assert.That(ServerRole.IsRiding);
        Do(() =>
        {
            // Both calls share one Do, so the wish to get off goes out before the change of mount
            // can be answered.
            MessageHandler.OnElementChangeForm(Mare);
            Role.OnRideBtnClick();
        }, 2);
        Assert.That((Role.selectRideId, ServerRole.IsRiding), Is.EqualTo((Mare, false)));
    }

    [Test]
    public void ItsBadgeShinesWhileThereIsFoodAndHunger()
    {
        bool IsLit() => Instance.Get<RedPointControl>()!.GetRPNode(CanFeed)?.ShowRed == true;
        Do($"function {(int)CRoleObject.AFMFunction.AFM_RIDE}");
        // IsLit is also false while the node is missing. Without this wait the next check would
        // pass before there is a badge at all.
        _game.RunUntil(static () => Instance.Get<RedPointControl>()!.GetRPNode(CanFeed) is not null);
        Assert.That(IsLit(), Is.False);
        ServerRole.Give(Oats, 1);
        _game.Run(2);
        Assert.That(IsLit());
        Do("mountlevel 30");
        _game.Run(2);
        Assert.That(IsLit(), Is.False, "nobody can do anything with them any more");
    }
}
