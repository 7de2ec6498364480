using Vela.RedPoint;
using Vela.Server;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may write a row anew, have none as long as nothing was done, and tell of it later than of what it is about.</summary>
public class RenewedRowsTests : ElsewhereTests
{
    [Test]
    public void AWayThatIsKnownIsSweptAlsoTomorrow()
    {
        const int path = 26501;
        Tell(() =>
        {
            ServerRole.Object.Set("CloneCoin", 1);
            Record(CloneSceneRecordID).AddRow(path, 1, 3, 0, 0, 2, 3, 0);
        });
        var page = Show<SecretCloneEnterPanel>(TemplateManager.GetTemplateData<SecretItemData>()!.GetTemplate(path), Role.cloneSceneRecordData.QueryCloneSceneDataByID(path));
        Renew(CloneSceneRecordID);
        Press(page, "BtnSweep");
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_QUERY_SCENE [6, {path}]"));
    }

    [Test]
    public void TheFirstStepAndTheFirstGemShow()
    {
        const string ruby = "300101";
        Do("dress");
        Open(AFMFunction.AFM_EQUIP_STRENTH);
        Tell(() => Record(EquStrengthenRecordId).Clear());
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.Strengthen);
        var position = page.GetSelectEquipPos();
        var (row, part) = (page.uiComBind!.Get<UIScroll>("EquipSR")!.content!.GetChild(position - 1).Get<UICommonBind>()!, page.uiComBind!.Get<UICommonBind>("StrenPart")!);
        (string, string, bool) Seen() => (row.Get<Text>("strenLv")!.text, part.Get<Text>("StrenBefore")!.text, row.Get<SceneObject>("Gem1")!.activeSelf);
        var before = Seen();
        Tell(() => Record(EquStrengthenRecordId).AddRow(position, 2 * StrengthenRules.StepsPerShownLevel, 0, 0, ruby, "", "", ""));
        Assert.That((before, Seen()), Is.EqualTo((("0", "0", false), ("2", "2", true))));
    }

    [Test]
    public void ABountyIsTakenWhicheverNewsComesFirst()
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, ServerRole.World.Milliseconds / 1000, ServerRole.World.Milliseconds);
        var board = Show<WantedPanel>();
        void Hear(OfferRewardS2CMsg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);
        bool CanBeTaken() => board.uiComBind!.Get<LoopList>("LoopScrollView")!.CellAt(0)!.FindChild<Button>("Get")!.interactable;
        Hear(OfferRewardS2CMsg.OFFER_REWARD_SC_OR_LIST, [1, .. new WantedItemData { uID = "a", award = 5, startTime = UtilTools.GetTotleSeconds(), pulisherName = "Mira", targetName = "Rook" }.Write()]);
        var before = CanBeTaken();
        Hear(OfferRewardS2CMsg.OFFER_REWARD_SC_TAKE_TASK_SUC);
        Tell(() => Record(WantedTrackRecordId).AddRow("a"));
        Assert.That((before, CanBeTaken()), Is.EqualTo((true, false)));
    }

    /// <summary>Nothing was done yet for the first group.</summary>
    [Test]
    public void ARewardWaitsAlsoBehindAchievementsThatTheServerDoesNotKnow()
    {
        const int secondGroup = 1202;
        var deed = AchievementRules.WelfareGroups()[secondGroup][0];
        Open(AFMFunction.AFM_JADE_MASTER);
        Tell(() => Record(AchievementRecordName).Clear());
        _game.Run(1);
        Tell(() => Record(AchievementRecordName).AddRow(deed.ID, deed.MainType, 1, 1, (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD));
        _game.Run(1);
        Assert.That(Instance.Get<RedPointControl>()!.GetRPNode("WelfarePanel_6_RedPoint")!.ShowRed);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        Press(Row(page.Get<UICommonBind>()!, "UIScroll").Get<Button>("awardBtn"));
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_ACHIEVEMENT [0, {deed.ID}]"));
    }

    [Test]
    public void TheChosenCartStaysChosen()
    {
        Do("carts 1 2 3");
        var carts = new List<UIToggle>();
        Show<EscortPanel>().uiComBind!.Get<UIToggleGroup>("ChoseBiaoChe")!.sceneObject.GetAll(carts, children: true);
        string Chosen() => string.Join(' ', carts.Index().Where(static cart => cart.Item.isOn).Select(static cart => cart.Index));
        carts[^1].isOn = true;
        var before = Chosen();
        Renew(ConvoyRecord);
        Assert.That((before, Chosen()), Is.EqualTo(("2", "2")));
    }

    [Test]
    public void AVipReadsOn()
    {
        Tell(() => Record(EventTimerRecord).AddRow(VipTimer, 0L));
        var page = Show<VipPanel>().sceneObject;
        var lists = new[] { "scroll_VipLvs", "scroll_VipCardRight2" }.Select(name => page.FindRecursively(name)!.Get<LoopList>()!).ToArray();
        foreach (var list in lists)
            list.RefillCells(list.totalCount - 1);
        _game.Run(.1);
        string Places() => string.Join(' ', lists.Select(static list => (int)list.content!.anchoredPosition.Y));
        var before = Places();
        Renew(EventTimerRecord);
        Assert.That(Places(), Is.EqualTo(before));
        Assert.That(before, Does.Not.StartWith("0").And.Not.EndsWith(" 0"));
    }

    // What was there before is no news

    [TestCase(1)]
    [TestCase(2, Description = "what comes twice does no harm")]
    public void ATitleIsTakenNoteOfOnce(int timesCleared)
    {
        Tell(() => Record(TitleRecordName).AddRow(TemplateManager.GetTemplateData<TitleItemData>()!.GetAll().First().ID, 0, 0L, 0L));
        Shown<GetTitlePanel>().HideSelf();
        for (var more = 1; more < timesCleared; more++)
            ServerRole.Send(ServerRole.World.Messages.Clear(ServerRole.Object, Record(TitleRecordName)));
        Renew(TitleRecordName);
        _game.Run(5);
        Assert.That(UIManager.GetPanelScript<GetTitlePanel>() is { isShowing: true }, Is.False);
    }

    [Test]
    public void ButtonsStayWhileTheirFunctionsComeAnew()
    {
        static bool Shows() => UIManager.GetPanelScript<PlayerMainPanel>()!.sceneObject.FindRecursively("BtnJiaoyi") is { activeSelf: true };
        foreach (var function in Enum.GetValues<AFMFunction>())
            Record(ActivatyFunctionRecord).AddRow((int)function);
        _game.RunUntil(Shows);
        Renew(ActivatyFunctionRecord);
        Assert.That(Shows());
    }

    [Test]
    public void AnEffectIsPutOnByItselfOnce()
    {
        var effect = ActvtyApprncMainData.GetAddEffectList()[0].UnlockConfig;
        Show<ActivityAppearancePanel>();
        Tell(() => Record(ActivityApprncRecord).AddRow(effect.ToString()));
        Renew(ActivityApprncRecord);
        Assert.That(Asked, Has.Count.EqualTo(1), string.Join(' ', Asked));
    }

    [Test]
    public void TheWardrobeChangesOnce()
    {
        Open(AFMFunction.AFM_FASHION);
        var list = Show<FashionPanel>().uiComBind!.Get<UICommonBind>("RightView")!.Get<LoopList>("Vscr_Item")!;
        var look = Enumerable.Range(list.firstCell, list.cellCount).Select(index => list.CellAt(index)!.Get<FashionItem>()!).Single(static cell => cell.GetInChildren<UIToggle>()!.isOn).Data!;
        static bool IsTold() => UI.GamePanels.Below<SystemText>("Content").Length > 0;
        Tell(() => Record(FashionUnLockRecord).AddRow((int)look.id, (int)look.type, 0L, 0L));
        Assert.That(IsTold());
        _game.Run(8); // until the same may be told again
        Renew(FashionUnLockRecord);
        _game.Run(1);
        Assert.That(IsTold(), Is.False);
    }

    [Test]
    public void WhatBossesHaveLeftFliesToItsButtonOnce()
    {
        Tell(() => Record(BeastSoulDropRec).AddRow("1", 1));
        var award = UIManager.GetPanelScript<PlayerMainPanel>()!.sceneObject.FindRecursively("AwardTarget")!;
        var before = award.activeSelf;
        award.SetActive(false);
        Renew(BeastSoulDropRec);
        Assert.That((before, award.activeSelf), Is.EqualTo((true, false)));
    }

    /// <summary>It goes to the examiner by itself when the exam begins, and then as the player likes.</summary>
    [Test]
    public void TheRoleSetsOffToItsExaminerOnce()
    {
        var question = TemplateManager.GetTemplateData<AnswerData>()!.GetAll().First().ID;
        Tell(() => Record(ExamAnswerRec).AddRow((int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND, 0L, 0, 0, question));
        _game.RunUntil(static () => Role.IsAutoMove);
        Role.mRoleControl.Alive()!.InterruptAutoMove();
        Renew(ExamAnswerRec);
        _game.Run(1);
        Assert.That(Role.IsAutoMove, Is.False);
    }

    // Waiting for battles

    void AskForFlags()
    {
        LinkAttribute.Of(nameof(AsuraBattlePanel))!(0);
        _game.Run(.5);
    }

    int TimesAsked => Asked.Count(static asked => asked == "CLIENT_CUSTOMMSG_BATTLE_APPLY [0, 1]");

    [Test]
    public void WhoeverWaitsForABattleAsksForNoOtherUntilTheNextScene()
    {
        Prepare();
        Say(CallbackDefine.SERVER_CUSTOMMSG_BATTLE_APPLY, (int)S2C_BATTLE_APPLY_SUB_MSG.S2C_BATTLE_APPLY_SUB_MSG_SHOW_CUTDOWN_TIME, (int)BattleApplyType.BATTLE_APPLY_TYPE_GENIE, 600_000);
        AskForFlags();
        Assert.That(TimesAsked, Is.Zero);
        Travel(12);
        AskForFlags();
        Assert.That(TimesAsked, Is.EqualTo(1));
    }

    [Test]
    public void AMatchOfTwoIsNoWaitForFlags()
    {
        Prepare();
        Say(CallbackDefine.SERVER_CUSTOMMSG_BETOP_BATTLE, (int)S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME, 120);
        AskForFlags();
        Assert.That(TimesAsked, Is.EqualTo(1));
    }

    void Prepare()
    {
        Tell(() => ServerRole.Object.Set("Level", 40));
        Open(AFMFunction.AFM_GENIE);
    }

    [Test]
    public void ASweepThatTheServerHasEndedMeanwhileIsOver()
    {
        Tell(() => ServerRole.Object.Set("HighestFloor", 9));
        Say(CallbackDefine.SERVER_CUSTOMMSG_HERO_PEDIGREE, (int)S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC);
        var before = HeroSweep.State;
        _game.Login.ExitRole();
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.ChooseRole("Ann");
        _game.RunUntil(static () => Role is { IsRoleReady: true });
        Assert.That((before, HeroSweep.State), Is.EqualTo((HeroSweep.Phase.Sweeping, HeroSweep.Phase.Ready)));
    }
}
