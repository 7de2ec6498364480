/*
 * Tests whom a role may strike, what a kill costs or brings, and what must vanish when the scene
 * changes. Most of it follows one path: state is set on the server, by command or directly on
 * ServerRole, the game runs for a moment so that the client hears of it, and then Role or the
 * client's own objects are compared with what is expected. AddOther and ChooseMode include that
 * moment, so callers can look at once.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Whom a role may attack, as its client and the server see it.</summary>
public class FoeTests : InWorldTests
{
    /// <summary>
    /// The other stands where the role stands, and the half second lets the client learn of it;
    /// FindObject with its Id relies on that.
    /// </summary>
    ScriptedPlayer AddOther(int level)
    {
        var other = ScriptedPlayer.Add(ServerRole.Room!, "Somebody", 1, 1, level);
        other.Put(ServerRole.Place);
        _game.Run(.5);
        return other;
    }

    /// <summary>
    /// Sends the player's request and waits for the answer. The server may refuse, so the mode in
    /// force is what Role.pkModel says afterwards.
    /// </summary>
    void ChooseMode(PkT mode)
    {
        MessageHandler.OnLogicChangePKMode((int)mode);
        _game.Run(.3);
    }

    /// <summary>
    /// A level of 5 protects against PT_KILL_ALL but not against PT_GUILD, and PT_ATT_CRIME reaches
    /// those whose CrimeState is set.
    /// </summary>
    [TestCase(PkT.PT_PEACE, 12, 0, false)]
    [TestCase(PkT.PT_GUILD, 12, 0, true)]
    [TestCase(PkT.PT_GUILD, 5, 0, true)]
    [TestCase(PkT.PT_KILL_ALL, 12, 0, true)]
    [TestCase(PkT.PT_KILL_ALL, 5, 0, false, Description = "beginners are safe")]
    [TestCase(PkT.PT_ATT_CRIME, 12, 0, false)]
    [TestCase(PkT.PT_ATT_CRIME, 12, 1, true)]
    public void ClientAndServerAgree(PkT mode, int level, int crimes, bool isEnemy)
    {
        // Below level 10 the server leaves the mode at 0, so without this every case would be
        // tested in peace.
        Do("level 12", 0);
        var other = AddOther(level);
        // Set on the server before ChooseMode, whose run also carries it to the client; both sides
        // then judge by the same state.
        other.Object.Set("CrimeState", crimes);
        ChooseMode(mode);
        var seen = ObjectManager.FindObject(other.Id.ToString());
        Assert.That((ServerRole.IsEnemy(other), CampManager.GetNationRelaByScene(Role, seen) == CampRela.NATION_BATTLE_ENEMY), Is.EqualTo((isEnemy, isEnemy)));
    }

    [Test]
    public void TheServerKnowsFourModesForThoseWhoHaveGrown()
    {
        ChooseMode(PkT.PT_KILL_ALL);
        Assert.That(Role.pkModel, Is.Zero, "below level 10");
        Do("level 12", 0);
        // Numbers outside the four modes must leave the mode as it was.
        foreach (var mode in (int[])[4, -1, 99])
            ChooseMode((PkT)mode);
        Assert.That(Role.pkModel, Is.Zero);
        // Without a guild the switch does not stay in peace but ends at PT_KILL_ALL.
        Role.SwitchPKMode(PkT.PT_GUILD);
        _game.Run(.3);
        Assert.That(Role.pkModel, Is.EqualTo((int)PkT.PT_KILL_ALL), "there is no guild");
        const int ofTheWorldsBoss = 201;
        Do("level 20", 0);
        Do($"scene {ofTheWorldsBoss}", 0);
        _game.RunUntil(static () => GameSceneManager.sceneID == ofTheWorldsBoss && Role is { IsRoleReady: true });
        ChooseMode(PkT.PT_KILL_ALL);
        Assert.That((Role.SwitchPKMode(PkT.PT_GUILD), Role.pkModel), Is.EqualTo((false, 0)), "there all are on one side");
    }

    [TestCase(5, PkT.PT_PEACE, Description = "beginners can't")]
    [TestCase(12, PkT.PT_ATT_CRIME)]
    public void WhoeverIsStruckInPeaceDefendsItself(int level, PkT mode)
    {
        Do($"level {level}", 0);
        var striker = AddOther(12);
        // The blow is told to the client alone, and nobody is really struck. The change of mode
        // starts there, and the half second lets the server confirm it.
        Role.OnHit(0, 0, "11001", ObjectManager.FindObject(striker.Id.ToString()));
        _game.Run(.5);
        Assert.That(Role.pkModel, Is.EqualTo((int)mode));
    }

    [Test]
    public void ThePeacefulAreRemembered()
    {
        Do("level 12", 0);
        AddOther(12).Die(ServerRole);
        _game.Run(.3);
        Assert.That((Role.criminalValue, Role.IsGrayName), Is.EqualTo((10, true)));
    }

    [Test]
    public void SomeFoesTakeStrengthAndTheTiredGetNothing()
    {
        const int pike = 612201, each = 5;
        // Starting with 6, the first pike takes 5 and leaves 1. The second finds less than its
        // price of 5 and takes nothing, so 1 is right both times.
        ServerRole.Object.Set("AbyssFag", each + 1);
        for (var i = 0; i < 2; i++)
        {
            Npc.Add(ServerRole.Room!, pike, ServerRole.Place).Die(ServerRole);
            Assert.That(ServerRole.Object.Int("AbyssFag"), Is.EqualTo(1));
        }
    }

    [Test]
    public void AChestOpensOnceAndWithinReach()
    {
        const int drawnByHand = 612101;
        ServerRole.Put(new(0, -20));
        var chest = Npc.Add(ServerRole.Room!, drawnByHand, ServerRole.Place + new Vector2(12, 0));
        // Asks the server with the chest's Id, as a client would; reach and state are judged
        // there. The last call goes to a chest that is already dead and must not keep it from
        // leaving the room.
        void Open()
        {
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SCENES_BOX, [1, chest.Id]);
            _game.Run(.3);
        }
        Open();
        Assert.That(chest.IsDead, Is.False, "it is too far away");
        ServerRole.Put(chest.Place);
        Open();
        Assert.That(chest.IsDead, Is.True);
        Open();
        _game.Run(2);
        Assert.That(chest.Room, Is.Null);
    }

    [Test]
    public void NothingOfTheLastSceneStaysOnTheScreen()
    {
        Do("buff refreshed", 0);
        Main.ShowTimeDownPart(300, static () => { });
        Main.ShowInteractiveBtn(PlayerMainPanel.NpcBtnKey_Collect, false, null, []);
        _game.Run(.5);
        string[] parts = ["FightTime", "QuitActivity", "InteractiveParent", "BuffEffect"];
        // Two parts count as left when they are active themselves. The other two are holders that
        // may stay active while empty, so they need an active child.
        string[] Left() => [.. parts.Where(part => Main.sceneObject.FindRecursively(part) is { activeInHierarchy: true } o &&
            (part is "FightTime" or "QuitActivity" || Enumerable.Range(0, o.transform.childCount).Any(i => o.transform.GetChild(i).sceneObject.activeSelf)))];
        // Proves that all four were filled, without which the empty result at the end would say
        // nothing.
        Assert.That(Left(), Is.EqualTo(parts));
        Do("scene 12", .1);
        var buffs = ServerRole.GetContainer(8);
        // Goes through a copy, since removing changes the collection being walked.
        foreach (var buff in buffs.Items.ToArray())
            buffs.Remove(buff); // while the next scene loads
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true });
        _game.Run(1);
        Assert.That(Left(), Is.Empty);
    }
}
