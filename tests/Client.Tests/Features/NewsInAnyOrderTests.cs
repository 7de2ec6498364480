/*
 * Plays server messages to the client in unusual orders and checks that it ends in the right state
 * all the same. Tell changes the server's records or views, Say sends a single callback and Renew
 * brings a row or an item anew; these helpers are inherited from OwnServerTests. A test usually
 * opens a page or prepares the role, sends the news in the awkward order, and then reads the page
 * or the requests collected in Asked.
 */
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may answer before a row or a thing is there, tell one cell before another, and end what never began.</summary>
public class NewsInAnyOrderTests : OwnServerTests
{
    [Test]
    public void WhatAnAchievementBringsShowsAlsoWhereItsRowComesAnew()
    {
        var deed = AchievementRules.WelfareGroups().Values.First()[0];
        // The state is the only cell that differs between the two writes, so what the page does
        // follows from it alone.
        void Write(ACHIEVEMENT_STATE_TYPE state) => Rewrite(AchievementRecordName, deed.ID, deed.MainType, 1, 1, (int)state);
        Open(AFMFunction.AFM_JADE_MASTER);
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        Press(Row(page.Get<UICommonBind>()!, "UIScroll").Get<Button>("awardBtn"));
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED);
        CloseReward();
        // The row comes anew in its finished state after the reward was closed. That is no new
        // achievement, so no reward may be told again.
        Renew(AchievementRecordName);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhoeverWasNotFoughtAfterAllHearsOfTheNextChallenge()
    {
        // The role accepts but then travels without a fight. The accepted challenge must not
        // linger and keep the next one from showing.
        Role.ReplyChallenge(1);
        Travel(12);
        Say(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, 5, 30_000, new WideStr("Bo"), 0L);
        Shown<EnemyChallengePanel>();
    }

    [Test]
    public void TheGreatElfStaysChosenWhereRowsComeAnew()
    {
        Tell(() => Record(EquipElfRec).Clear());
        Open(AFMFunction.AFM_EQUIP_ELF_LOW, AFMFunction.AFM_EQUIP_ELF_HIGH);
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.Mind);
        var elves = page.uiComBind!.Get<UICommonBind>("MindPart")!;
        (bool, bool) Seen() => (elves.Get<SceneObject>("NonePart")!.activeSelf, elves.Get<SceneObject>("HighEff")!.activeSelf);
        Assert.That(Seen().Item1);
        Tell(() => Record(EquipElfRec).AddRow(page.GetSelectEquipPos(), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
        Assert.That(Seen(), Is.EqualTo((false, false)));
        Tell(() => Record(EquStrengthenRecordId).AddRow(page.GetSelectEquipPos(), 0, 0, 0, "", "", "", ""));
        // The great elf is chosen by this press alone. Whatever rebuilds the page afterwards has
        // to keep that choice, which the renewals below try one at a time.
        Press(elves.Get<UICommonBind>("highPoint")!.Get<Button>("Button"));
        Assert.That(Seen(), Is.EqualTo((false, true)));
        foreach (var record in (string[])[EquipElfRec, EquStrengthenRecordId])
        {
            Renew(record);
            Assert.That(Seen(), Is.EqualTo((false, true)), record);
        }
        Renew(View(RoleEquipDataViewId), page.GetSelectEquipPos());
        Assert.That(Seen(), Is.EqualTo((false, true)), "the piece itself");
    }

    [Test]
    public void EachOfASeriesIsPaidWithOthersThoughTheBagFollowsLater()
    {
        // One 200002 costs three 200001. The bag holds 5 bound ones besides the loose ones, and
        // bound ones are spent first.
        Replace<ItemComposeData>("""[["ID","Maintype","ConsumeItem"],[200002,1,"200001:3"]]""");
        Do("bound 200001 5");
        Open(AFMFunction.AFM_ITEM_COMPOSE);
        var part = Show<ComposePanel>(0).uiComBind!.Get<UICommonBind>("CommonPart")!;
        part.Get<HowMany>("Count")!.Set(3);
        Press(part.Get<Button>("Btn_compose"));
        // The press asks for the first piece, and the first two answers ask for the next; the
        // third must ask for nothing more. Each request ends with the loose and the bound pieces
        // used: 0 and 3, 1 and 2, 3 and 0. A client that counted from a bag not yet brought up to
        // date would name the same pieces again.
        for (var made = 0; made < 3; made++)
            Say(CallbackDefine.SERVER_CUSTOMMSG_ITEM_COMPOSE, 1);
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_COMPOSE_ITEM").Select(static asked => asked[^6..]), Is.EqualTo(new[] { " 0, 3]", " 1, 2]", " 3, 0]" }));
    }

    [Test]
    public void APieceIsPutOnFromWhereItLiesByThen()
    {
        const int elsewhere = 30, weapon = 1;
        Do("give 11010001-10");
        var sword = Role.GetPackageItemData().mPackItems.Values.Last(static item => item.itemInfo!.IsEquip);
        Tell(() =>
        {
            var before = ServerRole.Bag[sword.index]!;
            // The server moves the sword to slot 30 by adding a copy and then removing the old
            // one, while the test keeps the client's item from before. The request must name slot
            // 30 and not the slot which that item was read from.
            ServerRole.Bag.Add(elsewhere, Container.CopyOf(before));
            ServerRole.Bag.Remove(before);
        });
        MessageHandler.OnLogicDressEquip(sword, weapon);
        _game.Run(.3);
        Assert.That(Asked, Has.Some.EqualTo($"CLIENT_CUSTOMMSG_TOOL_BOX [5, {VIEWPORT_ITEM_BOX}, {elsewhere}, {RoleEquipDataViewId}, {weapon}]"));
    }

    [Test]
    public void AFriendWhoComesIsHereWhicheverCellComesFirst()
    {
        const int isHere = 7, since = 8;
        var friends = Record(FriendMemRecordId);
        Befriend("Osk", isHere: false);
        Tell(() =>
        {
            // The second cell is written before the one that says the friend is here. One message
            // must come of it, neither none nor two.
            friends.SetInt64(0, since, 5);
            friends.SetInt(0, isHere, 1);
        });
        _game.Run(1);
        Assert.That(UI.GamePanels.Told, Is.EqualTo(new[] { "Osk is here." }));
    }

    [Test]
    public void ASkillThatComesWhileItIsReadAboutIsNoLongerLocked()
    {
        Open(AFMFunction.AFM_SKILL);
        var skills = View(int.Parse(SKILLVIEWID), 1);
        var page = Show<RoleSkillPanel>().uiComBind!.Get<SceneObject>("ActiveView")!.Get<UICommonBind>()!;
        // Counts the cells of the list whose lock is visible.
        int Locked() => Enumerable.Range(0, page.Get<LoopList>("UILVScroll")!.cellCount).Count(i => page.Get<LoopList>("UILVScroll")!.CellAt(i)!.FindRecursively("Img_Lock")!.activeSelf);
        var before = Locked();
        Tell(() => skills.Add(1, item =>
        {
            item.Set("Config", TemplateManager.GetTemplateData<SkillMainData>()!.GetSkillIdListByJob(Role.job)!.Last());
            item.Set("Level", 1);
        }));
        // The count before must be above zero, or there would have been no lock to open. One skill
        // learnt takes away exactly one lock while the page stays open.
        Assert.That((before > 0, Locked()), Is.EqualTo((true, before - 1)));
    }

    [Test]
    public void WhateverCameBackLastIsOffTheMainScreenThoughItsOfferWentFirst()
    {
        const CallbackDefine missed = CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD;
        // The three messages arrive one after another without anything between them; after the
        // last, the sign on the main screen must be gone.
        Say(missed, 0);
        Say(missed, 1, 0);
        Say(missed, 2, 0, (int)CompensateType.CompensateType_ExpCopy, 0);
        Assert.That(MessageHandler.IsActivityReturn, Is.False);
    }

    /// <summary>Where its end is told, the server knows the role in the next one.</summary>
    [Test]
    public void WhoeverIsCalledAwayFromTheFilmOfASceneHasNotSeenThatOfTheNext()
    {
        const int meadow = 11, village = 12;
        Travel(village);
        Travel(meadow);
        _game.RunUntil(static () => SequenceControl.IsShowing);
        // Forgets the requests made so far, so that the check covers only the journey away from
        // the film. It also demands that something was asked, since an empty list would satisfy
        // "none" by itself.
        Asked.Clear();
        Travel(village);
        Assert.That(Asked, Has.None.Contains(nameof(CustomHeader.CLIENT_CUSTOMMSG_RECORD_PLAY_CG_SCENE)).And.Not.Empty);
    }

    [Test]
    public void ABountyIsTakenWhicheverNewsComesFirst()
    {
        TellTime();
        var board = Show<WantedPanel>();
        void Hear(OfferRewardS2CMsg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_OFFER_REWARD, [(int)what, .. more]);
        bool CanBeTaken() => board.uiComBind!.Get<LoopList>("LoopScrollView")!.CellAt(0)!.FindChild<Button>("Get")!.interactable;
        // Puts one bounty on the board, started now, so that its button can be pressed; the first
        // half of the final check confirms that.
        Hear(OfferRewardS2CMsg.OFFER_REWARD_SC_OR_LIST, [1, .. new WantedItemData { uID = "a", award = 5, startTime = UtilTools.GetTotleSeconds(), pulisherName = "Mira", targetName = "Rook" }.Write()]);
        var before = CanBeTaken();
        // Success is told before the row that tracks the bounty exists. Once both are there, the
        // button must be off.
        Hear(OfferRewardS2CMsg.OFFER_REWARD_SC_TAKE_TASK_SUC);
        Tell(() => Record(WantedTrackRecordId).AddRow("a"));
        Assert.That((before, CanBeTaken()), Is.EqualTo((true, false)));
    }

    [Test]
    public void AnAnswerWithoutArgumentsMeansTheFirstOfItsKind()
    {
        var heard = 0;
        Role.onlineTimeCallBack.AppendCalls(_ => heard++);
        // Sent without any argument, this must still reach the listener, and once only.
        Say(CallbackDefine.SERVER_CUSTOMMSG_ONLINE_GIFT);
        Assert.That(heard, Is.EqualTo(1));
    }

    [Test]
    public void ThingsThatTheServerLetsChangePlacesDoSoInTheBag()
    {
        const string first = "200021", second = "200001";
        Tell(() =>
        {
            ServerRole.Give(first, 1);
            ServerRole.Give(second, 1);
        });
        string Bag() => string.Join(' ', Role.GetPackageItemData().mPackItems.Select(static slot => $"{slot.Value.index}:{slot.Value.itemInfo!.strID}"));
        var (one, other) = (Role.GetPackageItemData().mPackItems.Values.Single(static item => item.itemInfo!.strID == first).index, Role.GetPackageItemData().mPackItems.Values.Single(static item => item.itemInfo!.strID == second).index);
        // The placeholder keeps the two ids apart. "1:200021 2:200001" becomes "1:x 2:200001",
        // then "1:x 2:200021", then "1:200001 2:200021"; replacing directly would leave the same
        // id in both slots.
        var wanted = Bag().Replace(first, "x").Replace(second, first).Replace("x", second);
        Tell(() => ServerRole.Send(new MessageServerViewObjectChangePos { ViewId = VIEWPORT_ITEM_BOX, Index = one, NewIndex = other }));
        Assert.That(Bag(), Is.EqualTo(wanted));
    }
}
