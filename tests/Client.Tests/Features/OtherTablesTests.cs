/*
 * Checks that the client follows the server's tables, records and messages rather than fixed
 * numbers, names or scripts. A test usually changes a table row through Alter or SetScript, or
 * server state through Tell, Record and View, lets the game run, and then looks at panels, badges,
 * buttons or the messages in Asked. Table changes come before the step that reads them, and many
 * tests also check the state beforehand, so that a result which was there from the start doesn't
 * pass.
 */
using Vela.Client.Core.Protocol;
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Another server with other tables: loot, flyers, guides, films and flags go by what it says.</summary>
public class OtherTablesTests : OwnServerTests
{
    /// <summary>
    /// Hands Alter the present script, the new one and the setter, so the change goes the same way
    /// as for other table values.
    /// </summary>
    void SetScript(NpcTpl row, string script) => Alter(row.sScript, script, to => row.sScript = to);

    static bool Offers(string button) => Main.IsBtnShown(button);

    /// <summary>
    /// Adds an NPC to the player's own room, at a distance counted from where the player stands.
    /// The player must have entered a room.
    /// </summary>
    Npc Place(int kind, Vector2 from) => Npc.Add(ServerRole.Room!, kind, ServerRole.Place + from);

    // Loot

    void LeaveOnePlace()
    {
        // Locked places and items held count as taken, and one more is left: with 4 locked and 10
        // items the capacity becomes 15.
        var bag = View(Player.BagId);
        Tell(() => bag.View.Set("Capacity", bag.Locked + bag.Items.Count() + 1));
    }

    [TestCase("215112", 1, Description = "a rune, without a container of their own")]
    [TestCase("219151", 150, Description = "more than one stack")]
    public void WhatLiesThereIsPickedUpAsLongAsOnePlaceIsFree(string item, int count)
    {
        LeaveOnePlace();
        Say(CallbackDefine.SERVER_CUSTOMMSG_ITEM_DROP, ServerRole.Id, "", item, count);
        _game.Run(4);
        // The whole count is asked for in one message, also for the 150 that need more than one
        // stack while a single place is free.
        Assert.That(Asked, Has.Member($"CLIENT_CUSTOMMSG_PICK_UP_DROP_ITEM [{item}, {count}]"));
    }

    [Test]
    public void WhatWaitsForRoomIsTakenIntoTheBagWhateverItsKind()
    {
        LeaveOnePlace();
        foreach (var (place, item) in new[] { (1, "215112"), (2, "219151") }) // a rune, without a container of their own
            Add(VIEWPORT_TEMP_BOX, place, item, item);
        var panel = Show<TempPackagePanel>();
        panel.ClickToggle(true, TempPackagePanel.TypeShowScroll.All);
        // Both items are wanted but one fits. The choice must fall on place 2 and leave the rune
        // in place 1 unmarked.
        Assert.That((panel.IsItemChoosed(2), panel.IsItemChoosed(1)), Is.EqualTo((true, false)), "there is one place");
    }

    // Flyers

    [Test]
    public void OthersRiseAsFastAsTheServerSays()
    {
        var other = ScriptedPlayer.Add(ServerRole.Room!, "Rook", job: 1, sex: 1, level: 12);
        // The model is loaded over time. Waiting for mFBX makes sure that the other player can be
        // found and has a body before its height is measured.
        _game.RunUntil(() => ObjectManager.FindObjectByName("Rook")?.mFBX != null);
        _game.Run(1);
        var shown = ObjectManager.FindObjectByName("Rook")!;
        Tell(() => other.Object.Set("WingMotionState", 1));
        _game.RunUntil(() => shown.InFlyStage);
        var height = shown.Position.Y;
        other.Object.SetDestination(other.Place.X + 9, 30, other.Place.Y, 0, 3, rotate_speed: 10, jump_speed: 0, gravity: 0);
        ServerRole.Send(_game.Server.World.Messages.Moving(other.Object));
        // The speed arrives after the climb towards height 30 has begun, so it must count for a
        // movement already under way.
        Tell(() => other.Object.Set("FlySpeed", 2f));
        _game.Run(1.7);
        // Accepts a rise of 2.8 to 5.2, far short of the 30 it is heading for.
        Assert.That(shown.Position.Y - height, Is.EqualTo(4).Within(1.2f));
    }

    [Test]
    public void WhoeverMayNotFlyLandsAlsoWhereItCannotStand()
    {
        const int wings = 3601;
        var well = new Vector2(0, 1);
        // Makes sure that one cannot stand at the well; otherwise the landing below would prove
        // nothing.
        Assert.That(GameSceneManager.scene!.IsValidForWalk(new(well.X, Role.Position.Y, well.Y), out _, 1.8f, blockHeight: -1, ignoreUseData: true), Is.False);
        Tell(() => ServerRole.Object.Set("Wing", wings));
        Tell(() => ServerRole.Object.Set("WingMotionState", 1));
        _game.RunUntil(() => Role.InFlyStage);
        var message = new MessageServerLocation { ObjID = ServerRole.Id };
        (message.Pos.x, message.Pos.y, message.Pos.z) = (well.X, 9, well.Y);
        // The player is put above the well at height 9 first, and only then forbidden to move, so
        // the request to walk has to come from a place without ground.
        Tell(() => ServerRole.Send(message));
        Tell(() => ServerRole.Object.Set("CantMove", 1));
        Assert.That(Asked, Has.Member($"CLIENT_CUSTOMMSG_WING [{(int)C2S_Wing_Sub_Msg.WING_C2S_MOTION_STATE}, {(int)MotionState.Walk}]"));
    }

    // Guides

    [Test]
    public void AGuidesStepIsToldAgainWhenTheServerHasMissedIt()
    {
        const int guide = 21002;
        Tell(() => Record(GuideRecordId).AddRow(guide, 1));
        _game.Run(1);
        // Each round ends the step twice at once and then waits 5 seconds without the server
        // moving the guide on. Four calls must give two messages: the repeat within a round is
        // swallowed, the one after the wait is sent again.
        for (var i = 0; i < 2; i++)
        {
            Role.doingGuides[$"{guide}_1"].OnStepOver();
            Role.doingGuides[$"{guide}_1"].OnStepOver();
            _game.Run(5);
        }
        Assert.That(Asked, Has.Exactly(2).EqualTo($"CLIENT_CUSTOMMSG_GUIDE [{(int)GuideMsg.GUIDE_NEXT}, {guide}]"));
    }

    // Pages that stay loaded

    /// <summary>Opens a page, leaves it, and opens it once more.</summary>
    T ShowTwice<T>(params Args parameters) where T : PanelLogic
    {
        var row = UiPanelData.GetTpl(typeof(T).Name)!;
        // With HideNoDestroy at 1 the page is only hidden when left, so the second Show meets the
        // same loaded page with what the first has left in it. The table must have a row under the
        // type's name.
        Alter(row.HideNoDestroy, (byte)1, to => row.HideNoDestroy = to);
        Show<T>(parameters).HideSelf();
        _game.Run(1);
        return Show<T>(parameters);
    }

    [Test]
    public void TheFlagOfAGuildIsMarkedEachTime()
    {
        const int flag = 4;
        // The mark sits inside the chosen flag's entry, so its parent's index, counted from 0,
        // gives the flag: 4 is the fifth entry.
        Assert.That(ShowTwice<UnionChangeFlagPanel>(flag).uiComBind!.Get<SceneObject>("Select")!.transform.parent!.siblingIndex, Is.EqualTo(flag));
    }

    [Test]
    public void EachGuardHasItsTip()
    {
        ShowTwice<GuardTipsPanel>(false, UtilsItem.GetItemInfo("231502", 0)).HideSelf();
        _game.Run(1);
        // The tip page is loaded but hidden by now, and the general way of showing an item's tip
        // has to bring it back.
        Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo("231502", 0), ShowTip.OpenType.None);
        _game.Run(1);
        Assert.That(UIManager.HasPanel<GuardTipsPanel>());
    }

    [Test]
    public void ALookThatComesAfterTheWardrobeWasLeftLightsItsBadge()
    {
        Open(AFMFunction.AFM_FASHION);
        ShowTwice<FashionPanel>().HideSelf();
        _game.Run(1);
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("FashionPanel_12_RedPoint")!;
        // Read after the wardrobe is closed and before the new look arrives, so the badge has to
        // change while its page is hidden.
        var before = badge.ShowRed;
        Tell(() => Record(FashionUnLockRecord).AddRow(3121, (int)FashionType.FASHION_TYPE_CLOTH, 0L, 0L));
        Assert.That((before, badge.ShowRed), Is.EqualTo((false, true)));
    }

    [Test]
    public void ASkillThatIsLearnedLightsTheBadgeOfWhatItOpens()
    {
        const int opensWithLeap = 612011;
        Open(AFMFunction.AFM_HEART_POWER);
        Tell(() =>
        {
            // Gives the player each passive skill but one, with 99 beside it, so that the one left
            // out is what can light the badge. The experience is there from the start, and the
            // badge must still be dark until the skill is learned.
            foreach (var skill in TemplateManager.GetTemplateData<PassiveSkillRegData>()!.GetAll().Select(static skill => int.Parse(skill.ID)))
                if (skill != opensWithLeap)
                    Record(PassivitySkillRecordName).AddRow(skill, 99);
            ServerRole.Object.Set("SkillExp", 1000L);
        });
        _game.Run(1);
        var badge = Instance.Get<RedPointControl>()!.GetRPNode("RoleSkillPanel_Upgrade_RedPoint")!;
        var before = badge.ShowRed;
        Tell(() => View(int.Parse(SKILLVIEWID), 1).Add(1, static skill =>
        {
            skill.Set("Config", "12002");
            skill.Set("Level", 1);
        }));
        _game.Run(1);
        Assert.That((before, badge.ShowRed), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheLampOfAChapterLightsThoughThereWasAFilmBefore()
    {
        const int lastTask = 100106, nextChapter = 122011;
        // Leaves the film page loaded but hidden, the state in which the lamp must still light.
        ShowTwice<CGPanel>().HideSelf();
        var lamps = new List<HourLamp>();
        SceneObject.FindAll(lamps);
        bool IsLitAfter(int task, float seconds)
        {
            Rewrite(TaskRecordId, task, (int)TaskStatus.TASK_STATUS_DOING, "0");
            _game.Run(seconds);
            return lamps.Find(static lamp => lamp.chapter == 1)!.flame!.activeSelf;
        }
        // The tuple is evaluated from left to right, so the last task of the chapter is set first
        // and must leave the lamp dark; the next chapter's task then gets 6 seconds to light it.
        Assert.That((IsLitAfter(lastTask, 1), IsLitAfter(nextChapter, 6)), Is.EqualTo((false, true)));
    }

    // Pictures and films

    [Test]
    public void APlaceWhosePictureIsMissingHasNoTitle()
    {
        const int latewood = 13;
        var row = SceneData.GetTpl(latewood)!;
        Alter(row.sTitleImage, "title_nowhere", to => row.sTitleImage = to);
        Travel(latewood);
        _game.Run(1);
        // The missing picture has to be reported as an error, and the icon hidden instead of shown
        // empty.
        Assert.That(_game.TakeErrors(), Has.Some.Contains("title_nowhere"));
        Assert.That(Main.sceneObject.FindRecursively("mapicon")!.activeSelf, Is.False);
    }

    [Test]
    public void NobodyHasSeenAFilmThatIsntThere()
    {
        Say(CallbackDefine.SERVER_CUSTOMMSG_PLYA_CG, "987654");
        _game.Run(2);
        // A film that cannot be found must not be reported to the server as played.
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_PLAY_CG_DONE"), Is.Empty);
    }

    // Flags

    [Test]
    public void WhoeverHasNoGuildFightsForFlagsAfterAYes()
    {
        const int flag = 628410;
        var isRefused = false;
        // Some other question is open when the flag comes into sight. Its cancel callback would
        // show that the flag's question had pushed it aside.
        SystemPrompt.ShowMsgBox("", "Sell all of it?", PromptType.Style.CANCEL_OK, funCancel: _ => isRefused = true);
        var told = Place(flag, new(3, 0));
        Tell(() => ServerRole.Send(ServerRole.World.Messages.SeenByOthers(told.Object)));
        _game.Run(3);
        Assert.That(isRefused, Is.False, "what the player is being asked comes first");
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        // Both questions use the same panel, so a prompt that shows after the first yes is the one
        // about the flag.
        _game.RunUntil(static () => UIManager.GetPanelScript<SystemPrompt>() is { isShowing: true });
        _game.Run(.5);
        var shown = ObjectManager.FindObject(told.Id.ToString())!;
        Assert.That(ObjectManager.CanBeAttackObjects, Has.No.Member(shown), "nobody wants a war yet");
        UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Button>("sure")!.onClick.Raise();
        _game.Run(.3);
        Assert.That(Asked, Has.Member($"CLIENT_CUSTOMMSG_GUILD_FLAG [{(int)GuildFlagC2SMsg.GF_C2S_MSG_IS_ATTACK_FLAG}, 1]"));
        Assert.That(ObjectManager.CanBeAttackObjects, Has.Member(shown));
    }

    // Skills and bulls

    [Test]
    public void APassiveSkillRisesAsLongAsThereIsANextGrade()
    {
        var passive = SkillMainData.GetTpl(TemplateManager.GetTemplateData<SkillMainData>()!.GetSkillIdListByJob(Role.job)!.First())!.sPassiveSkill.Split(',')[0];
        var row = PassiveSkillRegData.GetTpl(passive)!;
        // With Max at 0 the row's own limit can't allow a rise; the button must go by whether
        // there is a next grade.
        Alter(row.Max, 0, to => row.Max = to);
        Open(AFMFunction.AFM_SKILL, AFMFunction.AFM_HEART_POWER);
        Tell(() => ServerRole.Object.Set("SkillExp", 9000L));
        UIManager.CreatePanel<RoleSkillPanel>(true, [RoleSkillPanel.RoleSkillTog.Upgrade]);
        _game.Run(1);
        var view = UIManager.GetPanelScript<RoleSkillPanel>()!.uiComBind!.Get<SceneObject>("UpgradeView")!.Get<UICommonBind>()!;
        Assert.That((view.Get<SceneObject>("Slot1_Arow")!.activeSelf, view.Get<Button>("Btn_Upgrade")!.sceneObject.activeSelf), Is.EqualTo((false, true)));
        view.Get<Button>("Btn_Upgrade")!.onClick.Raise();
        _game.Run(.3);
        Assert.That(Asked, Has.Member($"CLIENT_CUSTOMMSG_PASSIVE_SKILL_UPGRADE [{passive}, 0]"));
    }

    [Test]
    public void ABullIsDrivenWhileItWalks()
    {
        const int bull = 620010;
        const string drive = PlayerMainPanel.NpcBtnKey_HerdCattle;
        var told = Place(bull, new(2, 0));
        // The bull needs a master's name before the button to drive it is offered.
        Tell(() => told.Object.SetWide("MasterName", "Ann"));
        _game.RunUntil(static () => Offers(drive));
        Main.sceneObject.FindRecursively(drive)!.Get<UICommonBind>()!.Get<Button>("Btn")!.onClick.Raise();
        _game.Run(.5);
        told.Object.SetDestination(told.Place.X + 1, 0, told.Place.Y, 0, 1, rotate_speed: 10, jump_speed: 0, gravity: 0);
        Tell(() => ServerRole.Send(_game.Server.World.Messages.Moving(told.Object)));
        // The text stops before the closing bracket, so the message counts whatever follows its
        // first number.
        _game.RunUntil(() => Times($"CLIENT_CUSTOMMSG_BULL [{(int)C2S_Bull_Sub_Msg.C2S_BULL_SUB_MSG_HERD}") > 0, seconds: 15);
    }

    // Numbers and scripts of other tables

    [Test]
    public void AFunctionOfAnyNumberWaitsForTheServer()
    {
        const int number = 159;
        var row = ActivateFunctionData.GetTpl((int)AFMFunction.AFM_RANK_LIST)!;
        Alter(row.FuncType, number, to => row.FuncType = to);
        // Closed while the record lacks the number and open as soon as it has it: the number 159
        // must be looked up in the record like others.
        Assert.That(Role.IsPanelOpen("RankPanel"), Is.False);
        Tell(() => Record(ActivatyFunctionRecord).AddRow(number));
        Assert.That(Role.IsPanelOpen("RankPanel"));
    }

    [Test]
    public void SoulsAreKnownByTheirTable()
    {
        const int soul = 626011, crossBattle = 2;
        // The script is made an ordinary one, so the button has to come from the table that lists
        // the soul.
        SetScript(FuncNpcData.GetTpl(soul)!, "FunctionNpc");
        Tell(() => ServerRole.Room!.Scene.Set("CrossBattleType", crossBattle));
        Place(soul, new(1, 0));
        _game.RunUntil(static () => Offers(PlayerMainPanel.NpcBtnKey_SceneBosKey), seconds: 5);
    }

    [Test]
    public void DancersBringTheirMusicWhateverTheyAreCalled()
    {
        const int dancer = 629013;
        // The music is looked for by clip name among the sound sources on the main camera; a
        // source without a clip is passed over.
        static bool IsHeard()
        {
            var sources = new List<AudioSource>();
            Camera.Main!.sceneObject.GetAll(sources);
            return sources.Exists(static source => source.clip?.name == "music_dance");
        }
        SetScript(FuncNpcData.GetTpl(dancer)!, "ChickNpc");
        Place(dancer, new(3, 0));
        _game.RunUntil(IsHeard, seconds: 10);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void AFlagIsForTheOtherSideAsSoonAsBothHaveOne(bool isFlagFirst)
    {
        const int flag = 627111;
        var row = FuncNpcData.GetTpl(flag)!;
        Alter(row.Camp, 0, to => row.Camp = to);
        Tell(() => ServerRole.Room!.Scene.Set("BattleType", 0));
        // Built by hand instead of through Place, because the flag's camp may have to be set
        // before Enter puts it into the room.
        var told = new Npc(_game.Server.World, row, ServerRole.Place);
        told.Put(ServerRole.Place + new Vector2(1, 0));
        // One side gets camp 2 before the flag enters, the other camp 1 afterwards. Table camp and
        // battle type are 0, so the button depends on these two values, whichever comes first.
        var (first, second) = isFlagFirst ? (told.Object, ServerRole.Object) : (ServerRole.Object, told.Object);
        first.Set("Camp", 2);
        ServerRole.Room!.Enter(told);
        _game.Run(2);
        Assert.That(Offers(PlayerMainPanel.NpcBtnKey_GuildBattleKey), Is.False, "nobody knows whose it is");
        Tell(() => second.Set("Camp", 1));
        _game.RunUntil(static () => Offers(PlayerMainPanel.NpcBtnKey_GuildBattleKey), seconds: 5);
    }
}
