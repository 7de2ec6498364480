/*
 * Tests how the client deals with death when the server sets other prices and times, or doesn't
 * grant what is asked. The tests change game constants through SetConstant and play the server's
 * part themselves: Die marks the role dead and sends the message for the prompt, and Hear sends
 * further ones. They then compare Asked with the text built by Request, or look at which form of
 * the prompt is active. Since nothing here grants a revival by itself, a test that needs the role
 * alive calls SetDead(false).
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.MessageDefine.ReviveS2CMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

/// <summary>Death beside a server that has other prices, and grants or hears less than ours.</summary>
public class ReviveElsewhereTests : OwnServerTests
{
    /// <summary>
    /// The choice to revive by itself is saved in the settings and would otherwise reach the tests
    /// that follow.
    /// </summary>
    [TearDown]
    public void ForgetSettings() => Config.SaveAutoRivive(false);

    void SetConstant(string id, string value)
    {
        var row = TemplateManager.GetTemplateData<GameConstClientData>()!.GetTemplate(id)!;
        // Alter gets the old value, the new one and the way to write it, so the change to the
        // shared template goes through one place.
        Alter(row.sValue, value, to => row.sValue = to);
    }

    void Hear(MessageDefine.ReviveS2CMsg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, [(int)what, .. more]);

    void SetDead(bool isDead) => Tell(() => ServerRole.Object.Set("Dead", isDead ? 1 : 0));

    /// <summary>By a fox, or by another player.</summary>
    void Die(string? player = null)
    {
        // The role is dead before the prompt is announced. A killer that is a player is sent by
        // name as a WideStr, any other as the text of its id.
        SetDead(true);
        Hear(SC_DEAD_PANEL, 0L, player is null ? 1 : DeadPromptPanel.ByPlayer, player is null ? "600001" : new WideStr(player));
    }

    /// <summary>What the prompt offers, in one of its forms.</summary>
    UICommonBind Ways(string form) => Shown<DeadPromptPanel>().uiComBind!.Get<UICommonBind>(form)!;

    static string Request(ReviveRule how) => $"CLIENT_CUSTOMMSG_REVIVE [0, {(int)how}]";

    [TestCase(2, ReviveRule.MOVE_BORN_REVIVE)]
    [TestCase(3, ReviveRule.SWITCH_SCENE_REVIVE)]
    [TestCase(4, ReviveRule.NEARBY_REVIVE)]
    [TestCase(5, ReviveRule.NEARBY_REVIVE)]
    [TestCase(6, ReviveRule.TEAM_NO_REVIVE)]
    public void TheDeadComeBackAtOnceWhereNoTimeIsSet(int rule, ReviveRule how)
    {
        // All three times are emptied because the rules tried here don't share one of them. Each
        // rule must then lead to its own request, and only once within two seconds.
        foreach (var time in new[] { "BattleReviveTime", "SpecialReviveTime", "SecretReviveTime" })
            SetConstant(time, "");
        Do($"revival {rule}");
        Die();
        _game.Run(2);
        Assert.That(Asked, Has.Exactly(1).EqualTo(Request(how)));
    }

    [Test]
    public void GoldPaysWhereTheCostNamesAnotherMoney()
    {
        SetConstant("SpecialReviveCost", "3:50");
        Have(CapitalType.CAPITAL_COPPER, 0);
        Have(CapitalType.CAPITAL_GOLD, 50);
        Die();
        var ways = Ways("Field");
        // The price is red although 50 gold are there, because it names another money. The press
        // below must ask for the gold revival all the same.
        Assert.That(ways.Get<Text>("Txt_cost")!.text, Is.EqualTo(LabelTool.RedString("50")), "of that money there is none");
        Press(ways.Get<UIButton>("Btn_MRevive"));
        Assert.That(Asked, Has.Member(Request(ReviveRule.GOLD_LOCAL_REVIVE)));
    }

    [Test]
    public void WhoeverHuntsByItselfRisesWhenGoldComesWhateverTheCostNames()
    {
        SetConstant("SpecialReviveCost", "3:50");
        Do("revival 4");
        Config.SaveAutoRivive(true);
        ForceHangUp();
        Die();
        // Checked before the gold arrives, which proves that the request further down is caused by
        // the purse and not by the death.
        Assert.That(Asked, Has.No.Member(Request(ReviveRule.GOLD_LOCAL_REVIVE)));
        Have(CapitalType.CAPITAL_GOLD, 50);
        Assert.That(Asked, Has.Member(Request(ReviveRule.GOLD_LOCAL_REVIVE)));
        Config.SaveAutoRivive(false);
        _game.Run(12);
        Assert.That(Asked, Has.Member(Request(ReviveRule.NEARBY_REVIVE)), "it wasn't granted, and nobody is there to press");
    }

    [Test]
    public void AFriendsOfferStaysWhereTheServerTakesNoGold()
    {
        Config.SaveAutoRivive(true);
        Have(CapitalType.CAPITAL_GOLD, 5000);
        Die();
        Hear(SC_SKILL_REVIVE, new WideStr("Second Wind"));
        _game.Run(4);
        // The client has asked to pay and got no grant. Four seconds later the friend's offer must
        // still be on the screen and not be replaced by the ordinary form.
        Assert.That(Asked, Has.Member(Request(ReviveRule.GOLD_LOCAL_REVIVE)));
        Assert.That(Ways("Battlefield").sceneObject.activeSelf);
    }

    [Test]
    public void WhoeverAcceptsHelpTooLateChoosesAgain()
    {
        Die("Bo");
        Hear(SC_SKILL_REVIVE, new WideStr("Second Wind"));
        Press(Ways("Battlefield").Get<UIButton>("Btn_return"));
        _game.Run(4);
        Assert.That((Ways("Field").sceneObject.activeSelf, Ways("Battlefield").sceneObject.activeSelf), Is.EqualTo((true, false)));
    }

    [Test]
    public void TheGuildIsCalledAgainWhenItHasNotHeard()
    {
        Tell(() => ServerRole.Object.SetWide("GuildName", "Larks"));
        // Speaking to the guild first starts the wait between two messages, so the call for help
        // right after it can't go out. The button must stay usable then, and be used up only by
        // the call that succeeds.
        ChatModule.SendMessage(ChatType.Guild, "", "Hello", specialSend: true);
        Die("Bo");
        var call = Ways("Field").Get<UIButton>("Btn_help")!;
        Press(call);
        var before = call.interactable;
        _game.Run(60); // until one may speak there again
        Press(call);
        Assert.That((before, call.interactable), Is.EqualTo((true, false)));
    }

    [Test]
    public void WhoeverReturnsAfterAllDoesNotHuntBesideTheCamp()
    {
        Role.UseHangUp(HangUpType.Play);
        SetDead(true);
        // The order matters: gold is asked for first and not granted, then the way back nearby.
        // The later choice decides, so hunting must be off when the role is alive again.
        foreach (var how in new[] { ReviveRule.GOLD_LOCAL_REVIVE, ReviveRule.NEARBY_REVIVE }) // the server takes no gold
            MessageHandler.OnLogicRequestDeadInfo((int)how);
        SetDead(false);
        Assert.That(Role.HangUp, Is.False, "it goes back to its hunt first");
    }

    /// <summary>He has come back far from there, and still wants to know.</summary>
    [Test]
    public void WhoHasWonIsKnownInTheNextSceneToo()
    {
        // True only if there is exactly one sign and it is active. It must outlast the journey to
        // scene 12, and be gone in scene 11 once the details have been shown and closed.
        bool HasSign() => Main.sceneObject.FindRecursively("TipParent")!.transform is { childCount: 1 } signs && signs.GetChild(0).sceneObject.activeSelf;
        Die("Osk");
        SetDead(false);
        var before = HasSign();
        Travel(12);
        var after = HasSign();
        UIManager.HidePanel(Show<DeadDetailsPanel>());
        Travel(11);
        Assert.That((before, after, HasSign()), Is.EqualTo((true, true, false)));
    }
}
