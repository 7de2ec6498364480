/*
 * Checks pets in two ways: rules that work on bare PetData, and a running game in which pets are
 * given, fight, fall, rest and are shown in panels. In the game, Order gives lines to Do and lets
 * a moment pass, MessageHandler sends the player's requests, and the outcome is read from
 * PetDataView, ObjectManager.mPet or the panels' texts. Some tests change the server's side
 * directly through ServerRole, to reach a state without waiting for it or to change something the
 * client didn't ask for.
 */
namespace Vela.Client.Tests.Features;

public class PetRulesTests
{
    /// <summary>
    /// Grades count from 1, and both ends of a range belong to it. So 10 lies in both ranges and
    /// gets 1, 15 lies only in the second and gets 2, and 25 falls back to 1, as does an empty
    /// list.
    /// </summary>
    [ChangesNothing]
    [TestCase("0,10;10,20", 10, 1, Description = "the first that holds it")]
    [TestCase("0,10;10,20", 15, 2)]
    [TestCase("0,10;10,20", 25, 1, Description = "none holds it")]
    [TestCase("", 5, 1)]
    public void AnAptitudeHasAGrade(string grades, int gift, int grade) => Assert.That(PetData.GetGiftType(gift, new() { sGiftWeight = grades }), Is.EqualTo(grade));

    [Test]
    public void TheOneThatFightsComesFirstThenTheStrongest()
    {
        // The fighting pet has the lowest level and no ability set, so only its state can bring it
        // to the front. The other two share level 30, which leaves their order to ability, 700
        // before 500.
        PetData weak = new() { index = 1, petLevel = 30, petBattleAbility = 500 }, strong = new() { index = 2, petLevel = 30, petBattleAbility = 700 }, fights = new() { index = 3, petLevel = 1, petState = 1 };
        Assert.That(new List<PetData> { weak, strong, fights }.Order(Comparer<PetData>.Create(PetDataView.SortPet)), Is.EqualTo(new[] { fights, strong, weak }));
    }
}

public class PetTests : InWorldTests
{
    const int FrostCub = 19151;
    const string PouncePill = "219171", LickPill = "219172";

    /// <summary>
    /// This and the properties below look things up at each use, so a panel or page that was made
    /// anew is found without further care.
    /// </summary>
    static PetDataView View => Instance.Get<PetDataView>()!;
    static PetPanel Panel => UIManager.GetPanelScript<PetPanel>()!;
    static UICommonBind Part(string name) => Panel.uiComBind!.Get<UICommonBind>(name)!;
    /// <summary>
    /// The seconds a fallen pet still has to rest, counted down from 60.
    /// </summary>
    static UIText Rest => Main.sceneObject.FindChild<UICommonBind>("LeftTop")!.Get<UIText>("TxtPetCutDown")!;
    static Text Level => Part("bind_PetInfo").Get<Text>("txt_PetLevel")!;

    /// <summary>
    /// The game runs on after the last line and not between them, so the lines take effect close
    /// together.
    /// </summary>
    void Order(params string[] lines)
    {
        foreach (var line in lines)
            Do(line, 0);
        _game.Run(.3);
    }

    void Open<T>(params Args values) where T : PanelLogic, new()
    {
        UIManager.CreatePanel<T>(true, values);
        _game.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        _game.Run(.3);
    }

    [Test]
    public void WhoListensHearsOnceThatAnotherPetFights()
    {
        Order("level 10", $"pet {FrostCub}", $"pet {FrostCub}");
        MessageHandler.OnRequestFight(1);
        _game.Run(1);
        Assert.That((View.curFightPet?.index, ObjectManager.mPet is not null), Is.EqualTo((1, true)));
        var heard = new List<int>();
        // Registered only when pet 1 already fights. Hearing just 2 shows that the listener gets
        // neither the pet that was there before nor the change twice.
        View.RegistPetFightCallBack(pet => heard.Add(pet.index));
        MessageHandler.OnRequestFight(2);
        _game.Run(1);
        Assert.That((View.curFightPet?.index, View.lastFightPet?.index, string.Join(' ', heard)), Is.EqualTo((2, 1, "2")));
    }

    [Test]
    public void APetThatIsGivenAwaySaysNothingMore()
    {
        Order("level 10", $"pet {FrostCub}");
        MessageHandler.OnRequestFight(1);
        _game.Run(1);
        // The master is changed on the server's object, without any request from the client. One
        // error is expected in the 50 seconds that follow, so whatever causes it must not repeat.
        ServerRole.Room!.Actors.OfType<PetActor>().Single().Object.SetWide("MasterName", "Toren");
        _game.Run(50);
        Assert.That(_game.TakeErrors(), Has.Exactly(1).Items, "it has no lines for others");
    }

    [Test]
    public void AFallenPetIsWaitedForInTheNextSceneToo()
    {
        Order("level 10", $"pet {FrostCub}", $"pet {FrostCub}");
        MessageHandler.OnRequestFight(2);
        _game.Run(1);
        Order("petfalls");
        _game.Run(5);
        Order("scene 12");
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true });
        _game.Run(1);
        Assert.That(View.lastFightPet?.index, Is.EqualTo(2));
        // Of the 60 seconds, 5 went by before the change of scene and some more during it. A value
        // near 60 would mean that the countdown had begun afresh.
        Assert.That(int.Parse(Rest.text), Is.InRange(40, 55));
        // DeadTime is in milliseconds. 61,000 ago is one second more than the rest takes, so the
        // pet must come back without a minute of waiting.
        ServerRole.Pets[2]!.Set("DeadTime", ServerRole.World.Milliseconds - 61_000);
        _game.Run(1);
        Assert.That(ObjectManager.mPet, Is.Not.Null, "it has rested");
    }

    [Test]
    public void AFallenPetIsWaitedForWhereTheClockIsALittleBehind()
    {
        Order("level 10", $"pet {FrostCub}");
        MessageHandler.OnRequestFight(1);
        _game.Run(1);
        // The client's time is set 1200 milliseconds behind the world's, so the fall seems to lie
        // in the future and a plain difference would give more than 60. The text must not go
        // beyond the full rest.
        UtilTools.CorrectLocalTime(ServerRole.World.Milliseconds / 1000, ServerRole.World.Milliseconds - 1200);
        Order("petfalls");
        Assert.That(Rest.text, Is.EqualTo("60").Or.EqualTo("59"));
    }

    [Test]
    public void AFallenPetIsNotCalledBeforeTheServersTimeIsKnown()
    {
        Order("level 10", $"pet {FrostCub}");
        MessageHandler.OnRequestFight(1);
        _game.Run(1);
        Order("petfalls");
        _game.Run(5);
        UtilTools.CorrectLocalTime(0, View.lastFightPet!.deadTime + 3_600_000); // a client that has just been started is wrong by years
        // The time just set lies an hour after the fall, which would make the rest look long over.
        // While SynTimer is false the client must not act on that when it is told of the pet.
        // After the sync the text has to show what is really left, between 40 and 59.
        UtilTools.SynTimer = false;
        Main.OnFightPetChanged(null);
        _game.Run(.5);
        Role.OnSyncServerTime();
        _game.Run(1);
        Assert.That(Rest.text, Does.Match(@"^[45]\d$"));
    }

    [Test]
    public void ACubThatWaitsForTheRoleIsNotItsPet()
    {
        var cub = Npc.Add(ServerRole.Room!, 619151, ServerRole.Place);
        cub.Object.SetWide("MasterName", Role.Name);
        // Waits until the client knows the cub's master and has its body. Otherwise mPet could be
        // null merely because the cub hadn't arrived yet.
        _game.RunUntil(() => ObjectManager.FindObject(cub.Id.ToString()) is CNpcObject { masterName.Length: > 0, mFBX: not null });
        _game.Run(.5);
        Assert.That(ObjectManager.mPet, Is.Null);
    }

    [Test]
    public void ThePanelIsDrawnWhenSomethingChangesAndNotOtherwise()
    {
        Order("level 10", $"pet {FrostCub} 4");
        Open<PetPanel>();
        Assert.That(Level.text, Is.EqualTo("4"));
        // A mark that any drawing would overwrite. It must outlast a second without changes and
        // then give way when HP changes, which shows that the level is drawn anew although it
        // stayed the same.
        Level.text = "untouched";
        _game.Run(1);
        Assert.That(Level.text, Is.EqualTo("untouched"));
        var pet = ServerRole.Pets[1]!;
        pet.Set("HP", 5L);
        _game.Run(.3);
        Assert.That(Level.text, Is.EqualTo("4"));
    }

    [Test]
    public void AnOpenTipStaysWithItsPill()
    {
        Order("level 10", $"pet {FrostCub} 10", "give 219161", "give 219162", $"give {PouncePill}", $"give {LickPill}");
        MessageHandler.OnRequestLearnSkill(1, "219161");
        MessageHandler.OnRequestLearnSkill(1, "219162");
        MessageHandler.OnRequestPillInlay(1, 1, PouncePill);
        MessageHandler.OnRequestPillInlay(1, 2, LickPill);
        Open<PetPanel>();
        Panel.uiComBind!.Get<UIToggle>("tog_Pill")!.isOn = true;
        _game.Run(.3);
        Part("bind_Pill").Get<UICommonBind>("gameObject_PillA1")!.Get<Button>("btn_Tip")!.onClick.Raise();
        _game.RunUntil(static () => UIManager.GetPanelScript<PetPillTipsPanel>() is { isShowing: true });
        ServerRole.Pets[1]!.Set("CurExp", 5L); // the page is drawn anew, its last pill after the first
        _game.Run(.3);
        var tips = UIManager.GetPanelScript<PetPillTipsPanel>()!;
        // The tip must still hold the pill it was opened for, not the one that was drawn last.
        Assert.That(tips.data!.pillID, Is.EqualTo(PouncePill));
        Assert.That(tips.uiComBind!.Get<Button>("btn_Upgrade")!.interactable, Is.False, "there is no other of its kind");
        // Each round gives four more pills and upgrades once, so four rounds lead from level 1 to
        // 5. There the text for the next level says that it is the highest, and the button is off.
        for (var level = 1; level < 5; level++)
        {
            Order($"give {PouncePill} 4");
            tips.uiComBind.Get<Button>("btn_Upgrade")!.onClick.Raise();
            _game.Run(.3);
        }
        Assert.That((tips.data!.pillLevel, tips.uiComBind.Get<Text>("txt_Dec_next")!.text, tips.uiComBind.Get<Button>("btn_Upgrade")!.interactable), Is.EqualTo((5, "It can't be better than that.", false)));
    }

    [Test]
    public void WhatAnotherPetHadIsNotShownWithTheNextOne()
    {
        // With three dollar signs only triple braces are filled in, so the braces of the JSON
        // itself can stand as they are.
        static UtilsItem.ThirdPetData Lamb(string skills, string pills) =>
            UtilsItem.HandlePetPropJson($$$"""{"props":{"Level":3,"Character":2,"CurLife":60},"records":{"pet_skill_rec":[{{{skills}}}],"pet_alchemic_rec":[{{{pills}}}]}}""", "19152");
        // Counts the slots, numbered from 1, whose picture is switched on.
        int Shown(string part, string slot, string picture, int count) => Enumerable.Range(1, count)
            .Count(number => UIManager.GetPanelScript<PetShowPanel>()!.uiComBind!.Get<UICommonBind>(part)!.Get<UICommonBind>(slot + number)!.Get<UIImage>(picture)!.sceneObject.activeSelf);
        Open<PetShowPanel>(Lamb("""["619173"],["619175"]""", $"""[1,"{PouncePill}",2,1],[3,"219173",1,2]"""));
        Assert.That((Shown("bind_Skill", "gameObject_Skill", "img_SkillIcon", 15), Shown("bind_Pill", "gameObject_Pill", "img_Icon", 5)), Is.EqualTo((2, 1)));
        Assert.That(UIManager.GetPanelScript<PetShowPanel>()!.uiComBind!.Get<UICommonBind>("bind_Prop")!.Get<Text>("txt_LIFE")!.text, Is.EqualTo("60/120"));
        // The same panel gets a pet with less to show: one skill, and a pill row with an empty id,
        // which counts as no pill. Pictures left on from the pet before would make the counts too
        // high.
        Open<PetShowPanel>(Lamb("""["619178"]""", """[1,"",0,1]"""));
        Assert.That((Shown("bind_Skill", "gameObject_Skill", "img_SkillIcon", 15), Shown("bind_Pill", "gameObject_Pill", "img_Icon", 5)), Is.EqualTo((1, 0)));
    }
}
