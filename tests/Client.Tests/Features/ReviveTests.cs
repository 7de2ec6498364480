/*
 * Tests death and revival with a server that answers: lines such as "revival 4" and "die 600001"
 * set the rule of the scene and kill the role, and the server then grants or refuses what the
 * client asks. Die runs these lines in the order they need, and Prompt, Part and Shown read the
 * panel that results. Most checks compare the server's view, such as ServerRole.IsDead, with the
 * client's, such as whether the prompt is still there.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

/// <summary>Death and coming back: what each kind of scene offers, and what the server grants.</summary>
public class ReviveTests : InWorldTests
{
    const string Item = "212021";
    static readonly string[] Parts = ["Field", "Battlefield", "Special", "Secret", "cross"];

    /// <summary>
    /// A panel that exists but is hidden counts as none, so a null here means that the player sees
    /// no prompt.
    /// </summary>
    static DeadPromptPanel? Prompt => UIManager.GetPanelScript<DeadPromptPanel>() is { isShowing: true } panel ? panel : null;
    /// <summary>
    /// Needs a visible prompt and throws without one; tests wait for Prompt first where it may take
    /// a while.
    /// </summary>
    static UICommonBind Part(string name) => Prompt!.uiComBind!.Get<UICommonBind>(name)!;
    /// <summary>
    /// Two active parts would read "Field Battlefield", so comparing with a single name also proves
    /// that the others are off.
    /// </summary>
    static string Shown => string.Join(' ', Parts.Where(static part => Part(part).sceneObject.activeSelf));

    [TearDown]
    public void ForgetSettings() => Config.SaveAutoRivive(false);

    void Say(string line)
    {
        Do(line, .2);
    }

    /// <summary>It dies in a corner of the meadow.</summary>
    void Die(int rule)
    {
        // The rule is set before the death that it governs. The role dies at (0, 40) so that its
        // place afterwards tells a revival on the spot from one elsewhere.
        Say($"revival {rule}");
        Say("goto 0 40");
        Say("die 600001");
    }

    void Press(string part, string button)
    {
        _game.Run(.5); // one reads first
        Part(part).Get<UIButton>(button)!.onClick.Raise();
    }

    [TestCase(0, "Field", "Btn_promptly", true)]
    [TestCase(0, "Field", "Btn_MRevive", true)]
    [TestCase(2, "Battlefield", "Btn_return", false)]
    [TestCase(3, "Secret", "Btn_secret", false)]
    [TestCase(4, "Special", "Btn_promptly", true)]
    [TestCase(6, "Battlefield", "Btn_return", false)]
    public void EachSceneHasItsWay(int rule, string part, string button, bool inPlace)
    {
        Say($"give {Item}");
        Die(rule);
        _game.RunUntil(static () => Prompt is not null);
        Assert.That(Shown, Is.EqualTo(part));
        Press(part, button);
        _game.Run(.5);
        // Less than 3 away from (0, 40) counts as risen in place. For the ways that lead elsewhere
        // the distance must be at least that.
        Assert.That((ServerRole.IsDead, Prompt is null, Vector2.Distance(ServerRole.Place, new(0, 40)) < 3), Is.EqualTo((false, true, inPlace)));
    }

    [Test]
    public void AGuideLeavesThePromptToTheDead()
    {
        Say("die 600001");
        _game.RunUntil(static () => Prompt is not null);
        Say("guide 21002");
        _game.Run(1);
        Assert.That(Prompt, Is.Not.Null, "nothing else brings the role back");
    }

    [TestCase("600001", "Fox has defeated you.")]
    [TestCase("", "Nobody else is to blame.")]
    public void NobodyIsBlamedForTheRolesOwnDoing(string killer, string told)
    {
        Say($"die {killer}");
        _game.RunUntil(static () => Prompt is not null);
        // The expected text is used as a pattern and may be found anywhere in the sentence on the
        // prompt.
        Assert.That(Prompt!.uiComBind!.Get<UIText>("Txt_word")!.text, Does.Match(told));
    }

    [Test]
    public void WhoeverIsBackBeforeThePromptCameIsNotAsked()
    {
        // Only .02 seconds pass before the role is brought back, so the prompt hasn't come yet.
        // The two seconds after it would show one that came too late.
        Do("die", .02);
        Do("revive", 2);
        Assert.That((Role.IsDead, Prompt is null), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhoeverPaysInVainIsAskedAfterAll()
    {
        Config.SaveAutoRivive(true);
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, 100);
        _game.Run(.3);
        Do("die 600001", 0);
        // The line above runs for no time, so the server falls silent before it can answer the
        // payment. The prompt is held back at first and must come within the next four seconds, or
        // the role would stay dead.
        _game.IsQuiet = true; // as if the server refused
        _game.Run(1);
        Assert.That((Role.IsDead, Prompt is null), Is.EqualTo((true, true)), "it has paid by itself");
        _game.Run(4);
        Assert.That(Prompt, Is.Not.Null);
    }

    [TestCase(0, 12)]
    [TestCase(4, 12)]
    [TestCase(5, 12)]
    [TestCase(1, 7, Description = "nobody is asked")]
    public void WhoeverWaitsIsBroughtBack(int rule, int seconds)
    {
        Die(rule);
        // Makes sure that the role is dead before the wait, so that its return can be put down to
        // the waiting time alone.
        Assert.That(ServerRole.IsDead);
        _game.Run(seconds);
        Assert.That((ServerRole.IsDead, Prompt is null), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheServerGrantsOnlyWhatTheRuleAllowsAndTheRoleCanPay()
    {
        void AskFor(ReviveRule how)
        {
            MessageHandler.OnLogicRequestDeadInfo((int)how);
            _game.Run(.2);
        }

        Die(0);
        var gold = Role.moneyData.MBindGold;
        // The purse is emptied so that the gold revival fails for want of money. The others in the
        // list must fail too: nobody has offered help, no item was given, and rule 0 doesn't lead
        // elsewhere; 99 isn't a defined way at all.
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, -gold);
        foreach (var how in (ReviveRule[])[ReviveRule.SKILL_REVIVE, ReviveRule.ITEM_LOCAL_REVIVE, ReviveRule.GOLD_LOCAL_REVIVE, ReviveRule.MOVE_BORN_REVIVE, ReviveRule.SWITCH_SCENE_REVIVE, ReviveRule.TEAM_NO_REVIVE, (ReviveRule)99])
            AskFor(how);
        Assert.That(ServerRole.IsDead);

        Say("callback Second Wind");
        Assert.That(Shown, Is.EqualTo("Battlefield"), "the parts from before are gone");
        AskFor(ReviveRule.SKILL_REVIVE);
        Assert.That(ServerRole.IsDead, Is.False);

        // The gold comes back only now that the role is alive. Both requests must then change
        // neither purse nor place.
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, gold);
        var place = ServerRole.Place;
        AskFor(ReviveRule.GOLD_LOCAL_REVIVE);
        AskFor(ReviveRule.NEARBY_REVIVE);
        _game.Run(.2);
        Assert.That((Role.moneyData.MBindGold, ServerRole.Place), Is.EqualTo((gold, place)), "it is alive: nothing happens");
    }

    [Test]
    public void AnActivityIsPaidOnceHoweverOftenThePurseChanges()
    {
        Die(4);
        _game.RunUntil(static () => Prompt is not null);
        var before = Role.moneyData.MBindGold;
        Press("Special", "Btn_promptly");
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, 1);
        _game.Run(1);
        // One gold came in and ten were paid. If the change of the purse set off a second payment,
        // before - 19 would be left.
        Assert.That(Role.moneyData.MBindGold, Is.EqualTo(before + 1 - 10));
    }

    [Test]
    public void WhoeverHuntsByItselfRisesAsSoonAsItCanPay()
    {
        Config.SaveAutoRivive(true);
        CRoleObject.ForceHangUp();
        var gold = Role.moneyData.MBindGold;
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, -gold);
        _game.Run(.3);
        Die(4);
        _game.RunUntil(static () => Prompt is not null);
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, 9);
        _game.Run(.5);
        Assert.That(ServerRole.IsDead, "it costs ten");
        // The purse goes from 9 to 30, and after the price of ten 20 are left. With 9 the role had
        // to stay dead, so the price is checked from both sides.
        ServerRole.AddMoney(CapitalType.CAPITAL_BIND_GOLD, 21);
        _game.Run(.5);
        Assert.That((ServerRole.IsDead, Role.moneyData.MBindGold), Is.EqualTo((false, 20)));
    }

    [Test]
    public void ALampWakesTheDeadWhenItsTimeHasCome()
    {
        Die(2);
        Say("lamp 6");
        _game.Run(1);
        // While the lamp's six seconds run, the part is shown without its button. The six seconds
        // waited below bring the total to seven, past that time.
        Assert.That((Shown, Part("Battlefield").Get<UIButton>("Btn_return")!.sceneObject.activeSelf), Is.EqualTo(("Battlefield", false)));
        _game.Run(6);
        Assert.That((ServerRole.IsDead, Prompt is null), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhereverPlayersMayFightTheDeadLearnWhoItWas()
    {
        var told = GameConfigManager.GetStrVal("DeadDetailScenes").Split(',').Select(int.Parse);
        // The list in the settings must match the scenes whose AttackType is 1, in any order.
        // Adding such a scene without listing it, or the reverse, fails here.
        Assert.That(told, Is.EquivalentTo(TemplateManager.GetTemplateData<SceneData>()!.GetAll().Where(static scene => scene.AttackType == 1).Select(static scene => (int)scene.ID)));
    }

    [Test]
    public void TheListOfKillersBeginsWithTheLast()
    {
        foreach (var (name, job) in (ReadOnlySpan<(string, int)>)[("Rook", 4), ("Wen", 5)])
        {
            // The player must be in the room before "die" names him as the killer. Reviving after
            // each death lets the role die a second time.
            ScriptedPlayer.Add(ServerRole.Room!, name, job, sex: 1, level: 12);
            Say($"die {name}");
            Say("revive");
        }
        UIManager.CreatePanel<DeadDetailsPanel>();
        _game.Run(1);
        var rows = UIManager.GetPanelScript<DeadDetailsPanel>()!.sceneObject.All<TextPic>().ConvertAll(static text => text.text);
        Assert.That(rows, Has.Count.EqualTo(2));
        // Wen killed last and must come first, so the rows run against the order of the deaths.
        Assert.That((rows[0].Contains("Wen"), rows[1].Contains("Rook")), Is.EqualTo((true, true)));
    }
}
