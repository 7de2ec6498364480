/*
 * Checks what the client does at a statue that players worship: which buttons show beside it, and
 * which words its panel lists. GoToTheStatue brings the role there and returns the server's Npc,
 * through which a test then strikes, leaves the room or answers.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

public class WorshipTests : InWorldTests
{
    const float UntilTheStatueStands = 31;

    /// <summary>
    /// A button under a hidden parent counts as not shown.
    /// </summary>
    static bool Shows(string button) => Main.sceneObject.FindRecursively(button)!.activeInHierarchy;

    Npc GoToTheStatue()
    {
        _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true });
        _game.Run(UntilTheStatueStands);
        Do("goto -16 -34", 1);
        // Single throws if the statue isn't there yet, so the wait must come first.
        return ServerRole.Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.sScript == "WorshipNpc");
    }

    [Test]
    public void SkillsComeBackWhenTheStatueGoes()
    {
        var statue = GoToTheStatue();
        Assert.That((Shows("BtnFlower"), Shows("Btn_Attack"), Role.HangUp), Is.EqualTo((true, false, false)));
        statue.Strike(ServerRole, "", cast: 0, rate: 0);
        _game.Run(.3);
        Assert.That((Shows("BtnFlower"), Shows("Btn_Attack")), Is.EqualTo((false, true)), "whoever is attacked there can fight");
        _game.RunUntil(() => !Role.IsInFight);
        // No frame runs after the wait, so the buttons must have changed by the time the fight is
        // over.
        Assert.That((Shows("BtnFlower"), Shows("Btn_Attack")), Is.EqualTo((true, false)));
        statue.Room!.Leave(statue);
        _game.Run(.3);
        Assert.That((Shows("BtnFlower"), Shows("Btn_Attack"), Role.HangUp), Is.EqualTo((false, true, false)));
    }

    [Test]
    public void WordsOfThePlayerComeOnceAndThoseWithoutLettersNever()
    {
        var statue = GoToTheStatue();
        void Answer(S2C_WORSHIP_KING_SUB_MSG what, params Args more)
        {
            ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORSHIP_THE_KING, [(int)what, statue.Id, .. more]);
            _game.Run(.5);
        }
        static int Lines() => UIManager.GetPanelScript<WorshipPanel>()!.sceneObject.GetInChildren<LoopList>()!.totalCount;

        // After the count of 5 come only two entries of name, number and word. Bob's word is
        // empty, so Cay's is the one line.
        Answer(S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_GET_WORSHIP_WORD, 0, 5, "Bob", 0, "", "Cay", 3, "Hello!");
        Assert.That(Lines(), Is.EqualTo(1), "five are named, two are there, one says something");
        var panel = UIManager.GetPanelScript<WorshipPanel>()!.sceneObject;
        panel.GetInChildren<UIInputField>()!.text = "Well done";
        panel.FindRecursively("WorshipBtn")!.Get<Button>()!.onClick.Raise();
        _game.Run(.5);
        Assert.That(Lines(), Is.EqualTo(2));
        // This answer follows the player's own words, which must not be added a second time.
        Answer(S2C_WORSHIP_KING_SUB_MSG.S2C_WORSHIP_KING_WORSHIP, 30);
        Assert.That(Lines(), Is.EqualTo(2), "nothing new was written");
    }
}
