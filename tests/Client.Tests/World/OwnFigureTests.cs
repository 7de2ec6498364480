namespace Vela.Client.Tests.World;

/// <summary>What belongs to the role: its shape, its buffs, its pet, and what it fights.</summary>
public class OwnFigureTests : InWorldTests
{
    void Say(params string[] lines)
    {
        foreach (var line in lines)
            Do(line, 0);
        _game.Run(.3);
    }

    [Test]
    public void TheNextRoleHasNothingOfTheLastOnesBuffs()
    {
        Say("buff foxMask");
        Assert.That(Instance.Get<BuffDataView>()!.Buffs.Count(), Is.EqualTo(1));
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.CreateRole("Ben");
        _game.RunUntil(() => _game.InWorldAs == "Ben" && Role is { IsRoleReady: true });
        Assert.That(Instance.Get<BuffDataView>()!.Buffs, Is.Empty);
    }

    /// <summary>What was to open after an instance is nothing to another role.</summary>
    [Test]
    public void TheNextRoleIsNotLedToWhereTheLastOneWouldGo()
    {
        const int instance = 520, village = 11;
        UIManager.ResetSnapShotPanel(nameof(RoleInfoPanel), null, force: true);
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.CreateRole("Ben");
        foreach (var scene in new[] { village, instance, village })
        {
            if (_game.InWorldAs == "Ben")
                Say($"scene {scene}");
            _game.RunUntil(() => _game.InWorldAs == "Ben" && Role is { IsRoleReady: true } && (GameSceneManager.sceneID > 500) == (scene == instance));
            _game.Run(1);
        }
        Assert.That((GameSceneManager.lastSceneId, UIManager.HasPanel<RoleInfoPanel>()), Is.EqualTo((instance, false)));
    }

    [Test]
    public void WhoeverLooksAtTheRoleTwiceSeesTheWorldAgain()
    {
        var ends = 0;
        void Look(Action then) => RoleShowCamera.GetInstance().StartRoleShow(delay: 1, tweenTime: .5f, then);
        Look(() =>
        {
            ends++;
            Look(() => ends++);
        });
        _game.Run(2.5);
        Assert.That(ends, Is.EqualTo(2));
    }

    [Test]
    public void AFoxGoesOnItsOwnFeet()
    {
        Say("level 8", "function 7", "set me Wing 3601");
        Assert.That(ServerRole.Mount());
        Say("buff foxMask");
        Assert.That((ServerRole.IsRiding, ServerRole.Mount(), ServerRole.TakeOff()), Is.EqualTo((false, false, false)));
        ServerRole.EndBuff("foxMask");
        _game.Run(.3);
        Assert.That(ServerRole.TakeOff());
        Say("buff foxMask");
        Assert.That(ServerRole.IsFlying, Is.False);
    }

    [Test]
    public void ATargetThatGetsStrongerShowsAllItsHealth()
    {
        const int fox = 600001;
        Say($"spawn {fox}");
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.CanBeAttackObjects.Where(static o => o is CNpcObject { mNpcInfo.ID: fox }).MinBy(static o => Vector3.Distance(o.Position, Role.Position)), tell: true);
        Say($"set {fox} MaxHP 900", $"set {fox} HP 800");
        Assert.That(Main.sceneObject.FindRecursively("MonsterHP")!.GetInChildren<UIBloodSlider>()!.TextHp!.text, Is.EqualTo("800/900"));
    }

    [TestCase(false)]
    [TestCase(true, Description = "A film begins: nobody hears that the key was let go")]
    public void ASkillThatIsHeldIsLetGoWhenItsButtonGoes(bool isFilm)
    {
        Say("level 8", "function 1", "set me Wing 3601");
        var stick = Main.sceneObject.FindRecursively("Btn_Skill1")!.Get<SkillJoystick>()!;
        var heard = new List<bool>();
        stick.onJoystickUpEvent += heard.Add;
        stick.Press();
        _game.RunUntil(() => stick.joystick!.activeSelf);
        if (isFilm)
        {
            ServerRole.ShowFilm(12);
            _game.RunUntil(static () => SequenceControl.IsShowing);
            _game.Run(.1);
        }
        else
        {
            Assert.That(ServerRole.TakeOff());
            _game.RunUntil(() => !stick.sceneObject.activeInHierarchy);
        }
        Assert.That((heard, stick.joystick!.activeSelf), Is.EqualTo((new List<bool> { false }, false)), "nothing is cast");
    }

    [Test]
    public void AllSkillsShowTheRestThatTheyShare()
    {
        var keys = Instance.Get<VirtualKeyControl>()!;
        FreezeUI[] views = [keys.GetFreezeByKeyCode(CustomKeyCode.Skill1)!, keys.GetFreezeByKeyCode(CustomKeyCode.Skill2)!];
        var second = Instance.Get<Vela.Skill.DSkillControl>()!.GetSkillData(views[1].mSkillID)!;
        (var own, second.coolDownCategory) = (second.coolDownCategory, views[0].miCoolDownCategory);
        views[1].SynTimeCallBack();
        keys.FreezeKey(views[0].miCoolDownCategory, 5);
        second.coolDownCategory = own;
        Assert.That(views.Select(static view => view.mCDState), Is.All.EqualTo(FreezeUI.CDState.NormalCD));
    }

    [Test]
    public void ASkillRestsNoLongerThanItsButtonShows()
    {
        Say("level 8");
        var (skills, skill) = (Instance.Get<Vela.Skill.DSkillControl>()!, Instance.Get<VirtualKeyControl>()!.GetSkillNameByKeyCode(CustomKeyCode.Skill1));
        skills.AddLocalCD(skill);
        ServerRole.CoolDown(skills.GetCDCategory(skill), 1000);
        _game.Run(.5);
        var rests = !Role.CanPlaySkill(skill, ignoreCD: false);
        _game.Run(1);
        Assert.That((rests, Role.CanPlaySkill(skill, ignoreCD: false)), Is.EqualTo((true, true)));
    }

    [Test]
    public void ATapOnAnotherBeastTurnsTheFightToIt()
    {
        const int fox = 600001;
        var field = new Vector2(-4, 13);
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        ServerRole.Put(field);
        var (first, second) = (Npc.Add(ServerRole.Room, fox, field + new Vector2(-2, 3)), Npc.Add(ServerRole.Room, fox, field + new Vector2(2, 3)));
        first.Object.Set("MaxHP", 100_000L);
        first.Object.Set("HP", 100_000L);
        _game.Run(1);
        CGameObject Seen(Npc npc) => ObjectManager.FindObject(npc.Id.ToString())!;
        Instance.Get<LockTargetControl>()!.SetLockTarget(Seen(first), tell: true);
        Assert.That(Role.AIAttack());
        _game.RunUntil(() => first.HP < first.MaxHP);
        second.Put(ServerRole.Place + new Vector2(-2, 0)); // it has strolled, perhaps to where a button lies over it
        _game.Run(.1);
        var at = Camera.Main!.WorldToScreen(Seen(second).Position + new Vector3(0, .4f, 0));
        foreach (var kind in new[] { InputKind.MouseMove, InputKind.MouseDown, InputKind.MouseUp })
        {
            InputEvents.Add(new(kind, new(at.X, at.Y), Code: 1));
            _game.Run(.05);
        }
        _game.RunUntil(() => second.HP < second.MaxHP, 8);
    }

    /// <summary>Their bubbles in the chat find them by it.</summary>
    [Test]
    public void OthersAreKnownByTheNamesThatTheyTake()
    {
        Say("crowd 1");
        var other = ServerRole.Room!.Players.First(static player => !player.HasClient);
        _game.RunUntil(() => ObjectManager.playerObjects.ContainsKey(other.Name));
        var before = other.Name;
        other.Object.SetWide("Name", "Wilma");
        _game.Run(.3);
        Assert.That((ObjectManager.playerObjects.ContainsKey(before), ObjectManager.playerObjects.GetValueOrDefault("Wilma")?.Name), Is.EqualTo((false, "Wilma")));
    }

    [Test]
    public void APetKnowsWhatItsMasterIsCalledNow()
    {
        Say("level 10", "pet 19151", "give 211002");
        MessageHandler.OnRequestFight(1);
        _game.RunUntil(static () => ObjectManager.mPet is not null);
        Assert.That(CNpcObject.bIsPetAndOfRole(ObjectManager.mPet));
        MessageHandler.OnLogicChangeName("Wilma");
        _game.RunUntil(static () => Role.Name == "Wilma");
        _game.Run(.3);
        Assert.That(CNpcObject.bIsPetAndOfRole(ObjectManager.mPet));
    }
}
