/*
 * Checks that open pages and callbacks keep up when the server clears a record table, and when it
 * writes the rows anew. The usual path is to put rows on the server's side through Tell, open a
 * page with Show, read what it displays, clear the table and read again. Before and after are then
 * compared in one assertion, so a page that showed nothing to begin with fails too. Other tests
 * follow the role's own callbacks and data instead of a page.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may empty a table at once, and fill it anew: pages that are open follow.</summary>
public class EmptiedTableTests : OwnServerTests
{
    /// <summary>
    /// The tests read a page directly after this call, so they rely on Tell having brought the
    /// change to the client by the time it returns.
    /// </summary>
    void Empty(string table) => Tell(() => Record(table).Clear());

    [Test]
    public void NobodyIsLeftAmongFriends()
    {
        Befriend("Osk");
        Befriend("Mira");
        var friends = Show<FriendPanel>().uiComBind!.Get<UICommonBind>("FriendPart")!;
        Press(friends.Get<Button>("friendlist"));
        _game.Run(1);
        (int, bool) Seen() => (friends.Get<LoopList>("UIVScroll_Player")!.cellCount, friends.Get<SceneObject>("NofriendPart")!.activeSelf);
        // Seen is a function and not a value, so the same two things are read once with the rows
        // in place and once without them.
        var before = Seen();
        Empty(FriendMemRecordId);
        // Two cells and a hidden placeholder have to turn into no cells and a visible one.
        Assert.That((before, Seen()), Is.EqualTo(((2, false), (0, true))));
    }

    [Test]
    public void NobodyIsLeftToGiveFlowersTo()
    {
        Befriend("Osk");
        var gifts = Show<GiftPanel>().uiComBind!;
        (int, bool) Seen() => (gifts.Get<LoopList>("ScrollView")!.cellCount, gifts.Get<SceneObject>("Img_NoRune")!.activeSelf);
        var before = Seen();
        Empty(FriendMemRecordId);
        Assert.That((before, Seen()), Is.EqualTo(((1, false), (0, true))));
    }

    /// <summary>
    /// Of Osk and Mira only Mira contains "Mi", so that search leaves one cell, while an empty
    /// search leaves both.
    /// </summary>
    [TestCase("", 2)]
    [TestCase("Mi", 1)]
    public void FriendsStayWhereTheirRowsComeAnew(string searched, int found)
    {
        Befriend("Osk");
        Befriend("Mira");
        var gifts = Show<GiftPanel>();
        // The search is made before the rows come anew. If the page forgot it when rebuilding the
        // list, the "Mi" case would count 2 instead of 1.
        gifts.uiComBind!.Get<UIInputField>("UIInputField")!.text = searched;
        Press(gifts, "ButtonSearch");
        Renew(FriendMemRecordId);
        Assert.That((gifts.uiComBind!.Get<LoopList>("ScrollView")!.cellCount, gifts.uiComBind!.Get<SceneObject>("Img_NoRune")!.activeSelf), Is.EqualTo((found, false)));
    }

    [Test]
    public void NobodyIsLeftToCongratulate()
    {
        Tell(() => Record(SendBless).AddRow(new WideStr("Osk"), 1, 1, (int)BlessingType.BLESSING_TYPE_LEVEL, 5));
        var list = Show<BlessListPanel>().sceneObject.All<LoopList>()[0];
        var before = list.cellCount;
        Empty(SendBless);
        Assert.That((before, list.cellCount), Is.EqualTo((1, 0)));
    }

    /// <summary>The container of what the role wears comes anew, and only then what lies in it.</summary>
    [Test]
    public void GearAndItsGemsShowBesideTheFigure()
    {
        const int weapon = 1;
        var worn = View(RoleEquipDataViewId);
        Tell(() =>
        {
            // Remove changes the collection that is being walked, so the loop goes over a copy.
            foreach (var piece in worn.Items.ToArray())
                worn.Remove(piece);
        });
        // The gem is written while nothing is worn. The first reading is therefore false for both:
        // a gem is not shown without its piece.
        Rewrite(EquStrengthenRecordId, weapon, 0, 0, 0, "300101", "", "", "");
        var figure = Show<RoleInfoPanel>().uiComBind!.Get<UICommonBind>("bind_equp")!;
        (bool, bool) Seen() => (figure.Get<SceneObject>("Equip1")!.GetInChildren<NormalItem>() is not null, figure.Get<SceneObject>("Gem0")!.FindChild("Image")!.activeSelf);
        var before = Seen();
        Tell(() =>
        {
            // The view is empty on the server by now, so this sends a container with nothing in
            // it. The pieces come only with "dress", and the figure has to follow the new
            // container to show them.
            foreach (var message in _game.Server.World.Messages.Whole(worn.View))
                ServerRole.Send(message);
        });
        Do("dress");
        Assert.That((before, Seen()), Is.EqualTo(((false, false), (true, true))));
    }

    [Test]
    public void AchievementsOfTheWelfareBeginAnew()
    {
        // The first deed of the first group is taken because CanTake looks at row 0 of the page.
        var deed = AchievementRules.WelfareGroups().Values.First()[0];
        Open(AFMFunction.AFM_JADE_MASTER);
        Rewrite(AchievementRecordName, deed.ID, deed.MainType, 1, 1, (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        bool CanTake() => Row(page.Get<UICommonBind>()!, "UIScroll").Get<SceneObject>("awardBtn")!.activeSelf;
        var before = CanTake();
        Empty(AchievementRecordName);
        Assert.That((before, CanTake()), Is.EqualTo((true, false)));
    }

    [Test]
    public void AchievementsBeginAnew()
    {
        var first = AchieveItemData.GetMainTypeList()!.Min();
        var deed = TemplateManager.GetTemplateData<AchieveItemData>()!.GetAll().First(row => row.MainType == first);
        var panel = Show<AchievementPanel>();
        int Rewards()
        {
            // A hidden button can still hold the word "Take", so only texts that are active up to
            // the root are counted.
            var all = panel.sceneObject.All<Text>();
            return all.Count(static text => text.text == "Take" && text.sceneObject.activeInHierarchy);
        }
        Tell(() => Record(AchievementRecordName).AddRow(deed.ID, first, 1, 1, (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD));
        var before = Rewards();
        Empty(AchievementRecordName);
        Assert.That((before, Rewards()), Is.EqualTo((1, 0)));
        _game.TakeErrors(); // of those without a row
    }

    [Test]
    public void ADailyZoneKnowsItsVisitsOfAnotherDay()
    {
        const int forge = 26511;
        // Only the sixth value, the visits that are left, differs between the two rows that the
        // test writes.
        void Begin(int left) => Tell(() => Record(CloneSceneRecordID).AddRow(forge, 2, 0, 0, 0, left, 3, 0));
        Tell(() => ServerRole.Object.Set("Level", 20));
        Begin(left: 0);
        var zones = Show<DailyZonePanel>();
        var card = zones.uiComBind!.Get<UIRect>("Content")!.GetChild(0).Get<UICommonBind>()!;
        Press(card.Get<Button>("Button"));
        // The table is emptied first, so the client meets the second row as a new one and not as a
        // change of the row that the chosen card was filled from.
        Empty(CloneSceneRecordID);
        Begin(left: 2);
        Press(zones.uiComBind!.Get<Button>("AutoSweepBtn"));
        // The number expected is the 2 visits of the new row times the configured value. A card
        // that went on counting with the 0 from when it was pressed would not arrive at it.
        Assert.That(Shown<CardsTipPanel>().sceneObject.All<Text>().Select(static text => text.text), Has.Some.Contains($"{2 * GameConfigManager.GetIntVal("DailyZoneSweep")}"));
    }

    [Test]
    public void AllSpecialActivitiesEnd()
    {
        const int id = 7;
        Tell(() => Record(OngoingOPARec).AddRow(id, (int)OPActivityType.OPACTIVITY_TYPE_RETURN_CASH, (int)OPActivityState.OPA_STATE_BEGIN, 1));
        var ended = new List<int>();
        // The callback hands over the row that has ended, so its id can still be read. Joining the
        // ids also shows that the end is told once: a second call would give "7 7".
        Role.OnOPADelCallback.AppendCalls(args => ended.Add(((OpActivityDoingRecordItem)args![0]!).ActivityID));
        var before = Role.CheckOPAOpen(id);
        Empty(OngoingOPARec);
        _game.Run(1); // they might come anew
        Assert.That((before, Role.CheckOPAOpen(id), string.Join(' ', ended)), Is.EqualTo((true, false, $"{id}")));
    }

    [Test]
    public void AFunctionClosesAndThatIsTold()
    {
        Open(CRoleObject.AFMFunction.AFM_PET);
        static bool IsOpen() => Role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_PET, showTip: false);
        var (before, told) = (IsOpen(), new List<bool>());
        // IsOpen is asked inside the callback, so "False" means that the function counts as closed
        // by the time listeners hear of it, and that they hear of it once.
        Role.activityFuncRecordData.ActivityFuncDelegate.AppendCalls(_ => told.Add(IsOpen()));
        Empty(DataViewRecordNameDefine.ActivatyFunctionRecord);
        Assert.That((before, string.Join(' ', told)), Is.EqualTo((true, "False")));
    }

    /// <summary>Whoever has kept a row that is as it was can still read it.</summary>
    [Test]
    public void OfATableThatIsWrittenAnewOnlyTheNewsIsTold()
    {
        // Clearing and filling happen within one Tell, so the client gets an emptied table and its
        // new rows together.
        void Write(params (int Id, long Ends)[] timers) => Tell(() =>
        {
            Record(EventTimerRecord).Clear();
            foreach (var (id, ends) in timers)
                Record(EventTimerRecord).AddRow(id, ends);
        });
        // Id 13 stands there twice with different ends. Writing the same rows again must stay
        // silent even so, which fails if the two are compared with each other instead of with
        // their former selves.
        Write((11, 1), (12, 1), (13, 1), (13, 2));
        var (told, kept) = (new List<string>(), Role.eventTimerRecordData.GetItem(11)!);
        Role.eventTimerRecordData.RegistCallback((mode, id, timer) => told.Add($"{mode} {id} {timer?.endTime}"));
        Write((11, 1), (12, 1), (13, 1), (13, 2));
        Assert.That(told, Is.Empty);
        // Row 11 is unchanged, 12 ends later, 13 is gone and 14 is new. Listeners first get a
        // general UPDATE with id 0 and no timer, then one call for 12 and one for 14; nothing
        // names 13. The row kept from before still reads 1.
        Write((11, 1), (12, 2), (14, 1));
        Assert.That((string.Join(',', told), kept.endTime), Is.EqualTo(("UPDATE 0 ,UPDATE 12 2,ADD 14 1", 1L)));
        told.Clear();
        // The same three rows in another order bring just the general UPDATE, and the keys take
        // over the new order.
        Write((14, 1), (11, 1), (12, 2));
        Assert.That((string.Join(',', told), string.Join(' ', Role.eventTimerRecordData.GetData().Keys)), Is.EqualTo(("UPDATE 0 ", "14 11 12")), "they stand in another order");
    }

    [Test]
    public void OtherPagesShowWhatIsLeft()
    {
        var all = TemplateManager.GetTemplateData<GodWeaponConfigData>()!.GetAll();
        Open(AFMFunction.AFM_GOD_WEAPON);
        Tell(() => Record(GodWeaponRec).AddRow(all[0].ID, 1, 2, 0L, ""));
        Show<ArtifactPanel>();
        Empty(GodWeaponRec);
        // There is no value to compare here: the test rests on this check, made after the page has
        // lost its only row.
        _game.LookForErrors();
    }
}
