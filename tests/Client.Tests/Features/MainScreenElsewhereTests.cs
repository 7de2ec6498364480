/*
 * Plays the server for a client and looks at what the main screen, skills, crafting, gems and chat
 * make of it. `Open`, `Add` and `Tell` put state in place, `Say` sends a message, and `Show` opens
 * a panel whose buttons are then raised directly. Results are read from the client's objects or,
 * for requests, from `Asked` and `Times`. Since nothing answers by itself, a test can also leave a
 * request without any reply.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Main screen, bag, gear and chat in another game, with the test as its server.</summary>
public class MainScreenElsewhereTests : OwnServerTests
{
    [Test]
    public void WhoeverHasAJadeCanUseTheSkillThatTheJobHasForIt()
    {
        const string jade = "31001", skill = "12001";
        var row = SkillMainData.GetTpl(skill)!;
        var key = row.KeyCode;
        // The row is changed for this test only. It belongs to a table that others read too, so
        // the old key is put back even when the assertion fails.
        row.KeyCode = (byte)CustomKeyCode.Jade;
        try
        {
            Tell(() => ServerRole.Object.Set("ActiveJadeId", jade));
            Assert.That(Instance.Get<VirtualKeyControl>()!.GetSkillNameByKeyCode(CustomKeyCode.Jade), Is.EqualTo(skill));
        }
        finally
        {
            row.KeyCode = key;
        }
    }

    /// <summary>It may come with a package that isn't here yet.</summary>
    [Test]
    public void WhoeverStrikesGoesOnWhereABlowIsMissing()
    {
        var (blow, skills) = (Instance.Get<VirtualKeyControl>()!.GetSkillNameByKeyCode(CustomKeyCode.Attack), int.Parse(SKILLVIEWID));
        // The table now holds just two blows for this job: one that exists, and "Missing", for
        // which there is nothing to play.
        Replace<SkillMainData>($$"""[["ID","KeyCode","Job","Prior"],["{{blow}}",1,{{Role.job}},2],["Missing",1,{{Role.job}},1]]""");
        Add(skills, 1, "first", blow);
        Add(skills, 2, "second", "Missing");
        // Four presses go past the missing blow and back to the first, and each of them has to end
        // in an attack.
        for (var press = 1; press <= 4; press++)
        {
            foreach (var kind in new[] { InputKind.KeyDown, InputKind.KeyUp })
            {
                InputEvents.Add(new(kind, Code: (long)Key.D1));
                _game.Run(.1);
            }
            Assert.That(Role.InAIAttack, $"press {press}");
            // Ends the attack, so that the next press is judged by its own effect and not by the
            // one before.
            Role.AIIdle();
            _game.Run(1);
        }
        Assert.That(_game.TakeErrors(), Has.Length.EqualTo(1), "it is said once what is missing");
    }

    /// <summary>Answers get lost.</summary>
    [Test]
    public void ThingsAreOrderedAgainWhenNoAnswerComes()
    {
        Open(AFMFunction.AFM_ITEM_COMPOSE);
        Tell(() =>
        {
            ServerRole.Object.Set("Level", 30);
            ServerRole.Give("200001", 20);
            Record(MoneyDataRecordId).AddRow(0, (int)MoneyRecordData.CapitalType.CAPITAL_COPPER, 10000L);
        });
        var make = Show<ComposePanel>(0, "200002").uiComBind!.Get<UICommonBind>("CommonPart")!.Get<Button>("Btn_compose")!;
        // Six clicks make three requests: the second of each pair is ignored while the first is
        // waiting, and after 6 seconds without an answer the button works again.
        for (var press = 0; press < 3; press++)
        {
            make.onClick.Raise(); // twice, as by a nervous hand
            make.onClick.Raise();
            _game.Run(6);
        }
        Assert.That(Times("CLIENT_CUSTOMMSG_COMPOSE_ITEM"), Is.EqualTo(3));
    }

    [Test]
    public void AGemIsAskedForAgainWhenNoAnswerComes()
    {
        Open(AFMFunction.AFM_EQUIP_STRENTH, AFMFunction.AFM_JEWEL_INLAY);
        Tell(() =>
        {
            Record(MoneyDataRecordId).AddRow(0, (int)MoneyRecordData.CapitalType.CAPITAL_GOLD, 10000L);
            // A piece of gear has to be in place before the panel opens, as its first gem slot is
            // what the test presses.
            Record(EquStrengthenRecordId).AddRow(1, 0, 0, 0, "300101", "", "", "");
        });
        var gems = Show<EquipPanel>(ItemDefine.EquipPanelTab.GemMount).uiComBind!.Get<UICommonBind>("GemPart")!;
        gems.Get<SceneObject>("GemMountGrid")!.FindChild("GemItem1")!.Get<UICommonBind>()!.Get<Button>("MountUpBtn")!.onClick.Raise();
        // No answer comes here either, so each press after 6 seconds must send the same request
        // again, three in all.
        for (var press = 0; press < 3; press++)
        {
            gems.Get<UICommonBind>("JewelUpView")!.Get<Button>("Btn_join")!.onClick.Raise();
            _game.Run(6);
        }
        Assert.That(Asked.Where(static asked => asked.EndsWith("[3, 1, 1]")), Has.Exactly(3).Items);
    }

    [Test]
    public void TheFirstServantIsAskedToComeAlong()
    {
        View(16, 3).Add((int)ElementType.SERVANT_ELEMENT, static servant =>
        {
            servant.Set("ElementType", (int)ElementType.SERVANT_ELEMENT);
            servant.Set("Level", 1);
        });
        _game.Run(.3);
        // Only the message arrives, without a row for the function. The client must ask for the
        // servant's look and count the function as open on the strength of the message alone.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ACTIVATE_FUNCTION, (int)S2C_FuncActivity_SubMsg.S2C_ACTIVATE_FUNCTION_ACTIVATE, (int)AFMFunction.AFM_SERVANT);
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_FASHION [2, {Role.GetElementByType(ElementType.SERVANT_ELEMENT)!.CurStepSkin}]"));
        Assert.That(Role.CheckFuncActivity(AFMFunction.AFM_SERVANT, showTip: false), "its row may come later");
    }

    /// <summary>Only a function whose row names a button has it wait; the pet's place waits for pets.</summary>
    [Test]
    public void ButtonsThatNoFunctionNamesAreThereFromTheBeginning()
    {
        bool Shows(string button) => Main.HudButtons.Find(button)!.activeSelf;
        Assert.That((Shows("BtnZuoqi"), Shows("BtnChibang"), Shows("BtnPet")), Is.EqualTo((true, true, false)));
        Open(AFMFunction.AFM_PET);
        _game.RunUntil(() => Shows("BtnPet")); // it is told first
    }

    /// <summary>Others may cost nothing, too.</summary>
    [Test]
    public void ThePlainLookIsTheOneThatARoleIsBornWith()
    {
        // The expected look comes from assembling a role of this sex and job with nothing chosen.
        // Exactly one look may be plain, so a second one would fail as well.
        var born = AssemblerControl.AssembleRoleForCustom.Of(Role.sex, Role.job, 0, 0, 0, 0, 0)!.clothId;
        Assert.That(FashionData.GetSkinsByType((int)FashionType.FASHION_TYPE_CLOTH).Where(static look => look.IsPlain).Select(static look => (int)look.ID), Is.EqualTo(new[] { (int)born }));
    }

    /// <summary>It lies where the tasks would.</summary>
    [Test]
    public void TheRankingOfABossStaysWhenTheTeamIsLeftBesideHim()
    {
        // The team has to exist before the fight and be left during it, because leaving is what
        // could bring the tasks back over the ranking. `activeInHierarchy` also fails if a parent
        // was hidden.
        Tell(() => ServerRole.Object.Set("TeamID", 5));
        Main.OnEnterBossFight();
        Tell(() => ServerRole.Object.Set("TeamID", 0));
        Assert.That(Main.GetSpecialTabScript<ActivityRankPanel>()!.sceneObject.activeInHierarchy);
    }

    /// <summary>What players write leads to known ways only.</summary>
    [TestCase(ChatType.System, true)]
    [TestCase(ChatType.World, false)]
    public void WordsOfTheServerOpenThePanelThatTheyName(ChatType channel, bool leadsThere)
    {
        Open(AFMFunction.AFM_DAILY_TASK);
        // The same link is sent in both cases and only the channel differs, so the channel alone
        // decides whether it is followed.
        Say(CallbackDefine.SERVER_CUSTOMMSG_SPEECH, (int)channel, 0, new WideStr("<url=4,TaskPanel:1>[Look]</url>"), new WideStr("Somebody"), 9, new WideStr(""), 1, 1, 0, "", 0, 0L);
        Show<ChatPanel>(channel);
        var line = SubUIManager.GetAllSubUIs<SubChatPanel>().Single()!.sceneObject.GetInChildren<ChatItem>()!;
        line.GetInChildren<TextPic>()!.onHrefClick.Raise("4,TaskPanel:1");
        _game.Run(1);
        // A panel that was never opened gives null, which the comparison turns into false, as
        // expected for the world channel.
        Assert.That(UIManager.GetPanelScript<TaskPanel>()?.sceneObject.FindChild("Root/Left/BranchLinePart")!.activeSelf == true, Is.EqualTo(leadsThere));
    }
}
