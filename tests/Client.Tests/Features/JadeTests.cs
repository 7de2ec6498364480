/*
 * Checks jades and training on a running server, from the request to what the role then has. The
 * tests set up level, items and power by commands or on the server's role, send the client's
 * request, let the game run and read the result on the client. Badges are compared with the
 * outcome of the request, so that one is lit just when asking would succeed.
 */
using Vela.RedPoint;

namespace Vela.Client.Tests.Features;

public class JadeTests : InWorldTests
{
    const int Dusk = 31001, Echo = 31004;
    const string DuskFound = "105030001", EchoFound = "105030004", Glimmer = "105040001";

    /// <summary>
    /// A jade that the role does not have counts as level 0.
    /// </summary>
    static int LevelOf(int jade) => Instance.Get<JadeDataView>()!.GetDataViewItem(jade)?.level ?? 0;

    // What the bag has and how far the jade is; which badge is lit, and what asking for both brings.
    [TestCase(0, 0, 0, "", 0)]
    [TestCase(0, 1, 0, "found", 1)]
    [TestCase(1, 0, 2, "", 1, Description = "one glimmer is missing")]
    [TestCase(1, 0, 3, "raisable", 2)]
    [TestCase(1, 1, 3, "raisable", 2, Description = "a second find is of no use")]
    [TestCase(4, 1, 99, "", 4, Description = "nothing comes after the last level")]
    public void ItCanBeTakenInOnceAndRaisedToTheTop(int level, int found, int glimmers, string badge, int after)
    {
        Do("function 6");
        if (level > 0)
            Do($"jade {Dusk} {level}");
        Do($"give {DuskFound} {found}");
        // The longer run lets the items arrive and the badges be worked out before they are read.
        Do($"give {Glimmer} {glimmers}", seconds: 3);
        // A node that does not exist counts as not lit.
        static bool IsLit(string flag) => Instance.Get<RedPointControl>()!.GetRPNode(flag)?.ShowRed == true;
        Assert.That((IsLit("JadePanel_0_RedPoint") ? "found" : "") + (IsLit("JadePanel_1_RedPoint") ? "raisable" : ""), Is.EqualTo(badge));
        var things = found + glimmers;
        if (level == 0)
            MessageHandler.OnLogicJadeCompose(Dusk);
        else
        {
            // For a jade already owned both requests are sent. Taking it in again must be refused,
            // so any change comes from the raise alone.
            MessageHandler.OnLogicJadeCompose(Dusk);
            MessageHandler.OnLogicJadeLevelUp(Dusk);
        }
        _game.Run(1);
        var left = Role.GetItemCountByItemId(DuskFound) + Role.GetItemCountByItemId(Glimmer);
        // Finds and glimmers are counted together: the sum must be unchanged if the level is, and
        // must differ if the level rose.
        Assert.That((LevelOf(Dusk), left == things), Is.EqualTo((after, after == level)), "what is refused costs nothing");
        Assert.That(Role.GetMaxJadeLevel(), Is.EqualTo(after));
    }

    [Test]
    public void TheLastOneWithASkillHasTheButton()
    {
        Do("function 6", seconds: 9); // the menu shows where it is
        // Noted before the first jade comes, since Dusk has to add power although it brings no
        // button.
        var power = Role.power;
        Do($"give {DuskFound}");
        MessageHandler.OnLogicJadeCompose(Dusk);
        _game.Run(1);
        var button = Main.sceneObject.FindRecursively("Btn_Jade")!;
        Assert.That((button.activeSelf, Role.power > power), Is.EqualTo((false, true)));
        Do($"give {EchoFound}");
        MessageHandler.OnLogicJadeCompose(Echo);
        _game.Run(1);
        // Echo is the one with a skill: it becomes the active jade, shows the button and unlocks
        // its key, though Dusk was taken in first.
        Assert.That((button.activeSelf, Role.activeJadeID, Instance.Get<VirtualKeyControl>()!.GetLockState(CustomKeyCode.Jade)), Is.EqualTo((true, Echo.ToString(), VirtualKeyLock.UnLock)));
    }

    [Test]
    public void AJadeFallsOnlyForWhoLacksIt()
    {
        const string wolf = "610002";
        var falls = new List<string>();
        // The count is of what lies in the bag after each hunt, not of what fell in this one.
        void Hunt()
        {
            Do($"spawn {wolf}");
            Do("kill 5", seconds: 12);
            falls.Add($"{Role.GetItemCountByItemId(DuskFound)}");
        }
        Hunt();
        Do("function 6");
        Hunt();
        Hunt();
        // Nothing falls before function 6 is open, then one does. It stays in the bag, not taken
        // in, and that is enough to keep a second from falling.
        Assert.That(string.Join(' ', falls), Is.EqualTo("0 1 1"));
    }
}

public class TrainingTests : InWorldTests
{
    [Test]
    public void YoungRolesBreakThroughByThemselves()
    {
        Do("level 12");
        var young = Role.trainStateLevel;
        Do("level 14"); // it comes to the next one before it is old enough
        // Puts the state back to 1 at level 14 and has the attributes worked out anew. It must
        // stay at 1, as the steps that came by themselves up to level 12 are over.
        ServerRole.Object.Set("TrainStateLevel", 1);
        ServerRole.UpdateAttributes();
        _game.Run(.5f);
        Assert.That((young, Role.trainStateLevel), Is.EqualTo((3, 1)));
    }

    // Later a role has to ask, be strong, and pay.
    [TestCase(4, 1249, 0, 4)]
    [TestCase(4, 1250, 0, 5)]
    [TestCase(5, 9000, 0, 5, Description = "without honey")]
    [TestCase(5, 9000, 1, 6)]
    [TestCase(7, 9000, 1, 7, Description = "the last one")]
    public void StatesAreReachedInTurn(int state, int power, int honey, int reached)
    {
        const string pot = "231001";
        Do("function 54");
        Do($"give {pot} {honey}");
        ServerRole.Object.Set("TrainStateLevel", state);
        ServerRole.Object.Set("BattleAbility", power);
        _game.Run(1);
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("TrainStatePanel_0_RedPoint")?.ShowRed == true;
        // The badge is read before the request and must foretell whether it will succeed.
        Assert.That(badge, Is.EqualTo(reached > state));
        MessageHandler.RequestTrainState();
        _game.Run(1);
        // Only the step from 5 to 6 takes the pot. A refused request leaves it, and so does the
        // step from 4 to 5, which needs just the power of 1250.
        Assert.That((Role.trainStateLevel, Role.GetItemCountByItemId(pot)), Is.EqualTo((reached, reached == 6 ? 0 : honey)));
    }

    [Test]
    public void OfATeaOnlySoManyCupsHelp()
    {
        const string tea = "231002";
        Do("function 54");
        Do($"give {tea} 25");
        for (var i = 0; i < 2; i++)
        {
            // Asks for 25 each time, more than may help. The item is looked up anew in each round,
            // which needs some tea to be left after the first.
            MessageHandler.OnLogicUseItem(Role.GetPackageItemData().GetListByItemId(tea)[0].uniqueId, 25);
            _game.Run(1);
        }
        // 20 cups count in all and the other 5 stay in the bag, so the second round neither adds
        // experience nor uses up tea.
        Assert.That((Role.meridianLevel, Role.ReadInt("MeridianExp"), Role.useMeridianItem.GetUseNumById(tea), Role.GetItemCountByItemId(tea)), Is.EqualTo((3, 80, 20, 5)));
    }
}
