using Vela.Client.Core;
using Vela.Server;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may answer before a row or a thing is there, write rows anew that nobody has changed, and end what never began.</summary>
public class NewsInAnyOrderTests : ElsewhereTests
{
    const int Taken = 2;

    static bool IsRewardTold => Notices.Has(nameof(RewardPanel));

    void CloseReward()
    {
        Shown<RewardPanel>();
        UIManager.HidePanel(nameof(RewardPanel));
        _game.Run(1);
    }

    [TestCase(1000, false)]
    [TestCase(0, true)]
    public void AVipIsOfferedACardOnceHisOwnIsOver(int secondsLeft, bool isOffered)
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, ServerRole.World.Milliseconds / 1000, ServerRole.World.Milliseconds);
        Tell(() => Record(EventTimerRecord).AddRow(2, ServerRole.World.Milliseconds / 1000 + 1000));
        if (secondsLeft > 0)
            Renew(EventTimerRecord);
        else
            Tell(() => Record(EventTimerRecord).Clear());
        _game.Run(2);
        Assert.That(UIManager.HasPanel<VipexperiencePanel>(), Is.EqualTo(isOffered));
    }

    [Test]
    public void EachChapterBringsItsRewardOnceHoweverOftenItsRowComes()
    {
        Tell(() => Record(TaskChapterRec).Clear());
        Tell(() => Record(TaskChapterRec).AddRow(1, 0, Taken));
        Open(AFMFunction.AFM_DAILY_TASK);
        Show<TaskPanel>();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False, "that was long ago");
        Tell(() => Record(TaskChapterRec).AddRow(2, 0, Taken));
        CloseReward();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhatAnAchievementBringsShowsAlsoWhereItsRowComesAnew()
    {
        var deed = AchievementRules.WelfareGroups().Values.First()[0];
        void Write(ACHIEVEMENT_STATE_TYPE state) => Tell(() =>
        {
            Record(AchievementRecordName).Clear();
            Record(AchievementRecordName).AddRow(deed.ID, deed.MainType, 1, 1, (int)state);
        });
        Open(AFMFunction.AFM_JADE_MASTER);
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        Press(Row(page.Get<UICommonBind>()!, "UIScroll").Get<Button>("awardBtn"));
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED);
        CloseReward();
        Renew(AchievementRecordName);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhoeverWasNotFoughtAfterAllHearsOfTheNextChallenge()
    {
        Role.ReplyChallenge(1);
        Travel(12);
        Say(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, 5, 30_000, new WideStr("Bo"), 0L);
        Shown<EnemyChallengePanel>();
    }

    [Test]
    public void AroundABossThatAlwaysStandsThereItsRankingComesAtEachVisit()
    {
        const int lair = 218, meadow = 12;
        var boss = SceneFuncNpcData.GetSceneFuncNpcList(lair)!.First(static row => row.CheckPos == 1);
        Travel(lair);
        var (before, place) = ((boss.x, boss.y, boss.z), Role.Position);
        Alter(before, (place.X, place.Y, place.Z), to => (boss.x, boss.y, boss.z) = to);
        Alter(boss.Dynamic, (byte)0, to => boss.Dynamic = to);
        for (var visit = 1; visit <= 2; visit++)
        {
            Travel(meadow);
            Travel(lair);
            _game.RunUntil(static () => UIManager.GetPanelScript<PlayerMainPanel>()!.sceneObject.GetInChildren<ActivityRankPanel>() is { IsOpened: true }, seconds: 5);
        }
    }

    [Test]
    public void TheGreatElfStaysChosenWhereItsRowComesAnew()
    {
        Tell(() => Record(EquipElfRec).Clear());
        Open(AFMFunction.AFM_EQUIP_ELF_LOW);
        Open(AFMFunction.AFM_EQUIP_ELF_HIGH);
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.Mind);
        var elves = page.uiComBind!.Get<UICommonBind>("MindPart")!;
        (bool, bool) Seen() => (elves.Get<SceneObject>("NonePart")!.activeSelf, elves.Get<SceneObject>("HighEff")!.activeSelf);
        Assert.That(Seen().Item1);
        Tell(() => Record(EquipElfRec).AddRow(page.GetSelectEquipPos(), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
        Assert.That(Seen(), Is.EqualTo((false, false)));
        Press(elves.Get<UICommonBind>("highPoint")!.Get<Button>("Button"));
        Assert.That(Seen(), Is.EqualTo((false, true)));
        Renew(EquipElfRec);
        Assert.That(Seen(), Is.EqualTo((false, true)));
    }

    /// <summary>The first one leads.</summary>
    void Join(params string[] names)
    {
        foreach (var name in names)
            Record(TeamRecordName).AddRow(name, name, 20, 1, 1, 1, 0L, name == "Ann" ? 1 : 0, 11, "", 1L, "", 1L, 0, 0, 0, 1, 0f, 0f, 0, 0, 0, 1, "");
    }

    [Test]
    public void ATeamThatIsFullMaySetOffWhicheverNewsComesFirst()
    {
        Tell(() => Join("Ann", "Bo"));
        Say(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO, 0, 0, 101, 0, 1, 100);
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_FULL_FOR_INS);
        Join("Cy");
        Shown<SystemPrompt>();
    }

    [Test]
    public void WhoeverWalksPastSomebodyStaysForTheTalk()
    {
        var (place, hasArrived) = (Role.Position, false);
        void Go(Vector3 to, float near, Action? there) => Role.AutoMove(GameSceneManager.sceneID.ToString(), to.X, to.Y, to.Z, near, there, 0, AutoMoveMode.FOOT);
        Go(place + new Vector3(0, 0, 30), 1, null);
        _game.RunUntil(static () => Role.IsAutoMove);
        _game.Run(.5);
        Go(Role.Position, 3, () => hasArrived = true);
        _game.Run(.5);
        Assert.That((hasArrived, Role.IsAutoMove), Is.EqualTo((true, false)));
    }

    [Test]
    public void WhoeverJoinsTheTeamShowsBeforeTheArena()
    {
        Open(AFMFunction.AFM_MULTI_ARENA);
        var page = Show<TeamArenaPanel>();
        Tell(() => Join("Ann", "Bo"));
        var second = page.uiComBind!.Get<SceneObject>("role_Player2")!.Get<UICommonBind>()!;
        Assert.That((second.Get<SceneObject>("page_People")!.activeSelf, second.Get<UIText>("txt_Name")!.text), Is.EqualTo((true, "Bo")));
    }

    void AddRune(int place) => Tell(() => View(VIEWPORT_RUNE_BOX, 100).Add(place, rune =>
    {
        rune.Set("UniqueID", $"rune{place}");
        rune.Set("Config", "215112");
        rune.Set("Level", 1);
        rune.Set("Amount", 1);
    }));

    [Test]
    public void RunesThatWereTakenApartGoWhicheverNewsComesFirst()
    {
        AddRune(1);
        AddRune(2);
        var part = Show<BattlePatternPanel>((int)BattlePatternPanel.BattlePatternTab.Decompose).uiComBind!.Get<UICommonBind>("ResolveModel")!;
        var list = part.Get<LoopList>("UIScroll")!;
        void Choose(int index) => list.CellAt(index)!.Get<UICommonBind>()!.Get<SceneObject>("Point")!.GetInChildren<NormalItem>()!.param.btnAction!();
        Say(CallbackDefine.SERVER_CUSTOMMSG_RUNE, (int)S2CRuneSubMsg.S2C_RUNE_SUB_MSG_DECOMPOS_SUC, 10L);
        Choose(0);
        Choose(1);
        Tell(() => View(VIEWPORT_RUNE_BOX).Remove(View(VIEWPORT_RUNE_BOX).Items.First()));
        Assert.That((list.totalCount, list.CellAt(0)!.Get<UICommonBind>()!.Get<SceneObject>("Select")!.activeSelf), Is.EqualTo((1, true)));
        Press(part.Get<Button>("DecomposeBtn"));
        Assert.That(Asked, Has.Some.EndsWith("[1, 1, 2]"), "the other one is still chosen");
    }

    [Test]
    public void ALookThatComesIsMarkedWhileAnotherIsChosen()
    {
        Open(AFMFunction.AFM_FASHION);
        var list = Show<FashionPanel>().uiComBind!.Get<UICommonBind>("RightView")!.Get<LoopList>("Vscr_Item")!;
        var cells = Enumerable.Range(list.firstCell, list.cellCount).Select(index => list.CellAt(index)!.Get<FashionItem>()!).ToArray();
        var locked = cells.Last(static cell => !Role.IsFashionUnlock(cell.Data!.id));
        bool IsOwned() => locked.Get<UICommonBind>()!.Get<SceneObject>("HaveIt")!.activeSelf;
        var before = IsOwned();
        Tell(() => Record(FashionUnLockRecord).AddRow((int)locked.Data!.id, (int)locked.Data.type, 0L, 0L));
        Assert.That((before, IsOwned()), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhatAnOrderOfSpiritsHasMadeShowsAsSoonAsItIsInTheBag()
    {
        Open(AFMFunction.AFM_SPIRIT);
        _ = View(VIEWPORT_SPIRIT_BOX, 100);
        Show<SourceGodPanel>((int)PageType.Order);
        Say(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT, (int)S2CSpiritSubMsg.S2C_SPIRIT_UP_GRADE, "made");
        Tell(() => View(VIEWPORT_SPIRIT_BOX).Add(1, piece =>
        {
            piece.Set("UniqueID", "made");
            piece.Set("Config", "230314");
            piece.Set("Amount", 1);
        }));
        CloseReward();
        Tell(() => View(VIEWPORT_SPIRIT_BOX).Remove(View(VIEWPORT_SPIRIT_BOX).Items.First()));
        Assert.That(IsRewardTold, Is.False);
    }
}
