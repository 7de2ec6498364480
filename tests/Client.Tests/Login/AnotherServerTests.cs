/*
 * Plays a server that behaves unlike the sample one, and checks that the client neither asks twice
 * nor loses its state. Tests set properties of the server's role or send messages by hand, then
 * look at the role, a panel or the number of requests. Answer replies to wing requests alone, and
 * only while _tellsTwice is set; otherwise a request stays without a reply from it.
 */
using Vela.RedPoint;
using Vela.Server;
using Vela.Server.Protocol;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Login;

/// <summary>Servers tell things early, twice and in any order.</summary>
public class AnotherServerTests : OwnServerTests
{
    const string Flight = "WingMotionState", Dead = "Dead";
    const int Wings = 3601;

    bool _tellsTwice;

    /// <summary>
    /// NUnit by default runs the tests of a class on one instance, so the flag would otherwise
    /// reach the next test.
    /// </summary>
    [TearDown]
    public void TellOnce() => _tellsTwice = false;

    private protected override void Answer(CustomHeader command, ValueList arguments)
    {
        if (command != CustomHeader.CLIENT_CUSTOMMSG_WING || !_tellsTwice)
            return;
        // Setting the property is the first telling, and the message sent by hand repeats the same
        // value.
        ServerRole.Object.Set(Flight, arguments.GetInt32(1, 0));
        ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Object, Flight));
    }

    [Test]
    public void WhoeverIsFoundAMatchAsksForNoOther()
    {
        Open(CRoleObject.AFMFunction.AFM_BETOP_BATTLE);
        UIManager.CreatePanel<BeTopPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<BeTopPanel>() is { isShowing: true });
        UIManager.GetPanelScript<BeTopPanel>()!.uiComBind!.Get<Button>("Start")!.onClick.Raise();
        UIManager.HidePanel(nameof(BeTopPanel)); // the match comes all the same
        // The panel is hidden and the request has no answer, yet neither may lead to a second one
        // in this time.
        _game.Run(12);
        Assert.That(Times("CLIENT_CUSTOMMSG_BETOP_BATTLE"), Is.EqualTo(1));
    }

    [Test]
    public void AWayByAirBeginsAndEndsWhereTheServerTellsThatTwice()
    {
        _tellsTwice = true;
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        // The request for wings gets its double answer from Answer. The second one must not start
        // the climb again, or the height would miss that of the table.
        Role.FlyOn(null);
        _game.RunUntil(() => Role.InFlyStage);
        Assert.That(Role.DiffHeight, Is.EqualTo(GameConfigManager.GetFloatVal("FlyJumpHeight")).Within(.3f));
        var hasLanded = false;
        Role.FlyOff(() => hasLanded = true);
        _game.RunUntil(() => hasLanded);
    }

    [Test]
    public void WhoeverWantsToFlyDuringABlowDoesSoAfterTheNextOneToo()
    {
        _tellsTwice = true;
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        void Strike() => Role.SetSkillPublicCD(new() { publicCoolDown = 1 });
        Strike();
        // The only click of the test. The wish to fly has to outlast both blows, as nobody clicks
        // again.
        Role.OnClickFly();
        _game.Run(.5);
        Strike();
        _game.RunUntil(static () => Role.IsInFly, seconds: 3);
    }

    [Test]
    public void WhoeverSinksIntoAnAbyssAsksForItsWingsOnce()
    {
        Tell(() => ServerRole.Object.Set("Wing", Wings));
        // The server lifts the role unasked, so no request is counted yet.
        Tell(() => ServerRole.Object.Set(Flight, 1));
        _game.RunUntil(static () => Role.InFlyStage);
        // Puts the lowest height just 1 below the role, so that it soon gets there once the flight
        // ends. Its request then stays unanswered, and must not be repeated in later frames.
        Role.mDynamicUnit!.yMoveControl!.Init(Role.mDynamicUnit, maxHeight: 100, minHeight: Role.Position.Y - 1, jumpDiffHeight: 1);
        Tell(() => ServerRole.Object.Set(Flight, 0));
        Assert.That(Times("CLIENT_CUSTOMMSG_WING"), Is.EqualTo(1));
    }

    [Test]
    public void AutoIsTakenUpAgainWhereTheDeathIsToldTwice()
    {
        // Without this setting nothing would take the fight up again after the death.
        Assert.That(Role.autoHangupValue);
        Role.UseHangUp(CRoleObject.HangUpType.Play);
        _game.Run(1);
        Assert.That(Role.HangUp);
        Tell(() => ServerRole.Object.Set(Dead, 1));
        // By now the role has stopped fighting by itself. A client that noted its state anew at
        // this second telling would forget that it has to go on later.
        TellAgain(Dead);
        Assert.That(Role.HangUp, Is.False);
        Tell(() => ServerRole.Object.Set(Dead, 0));
        _game.RunUntil(() => Role.HangUp);
    }

    /// <summary>
    /// The value is the one that the client already has, so no death and no landing may be read
    /// from it.
    /// </summary>
    [TestCase(Dead)]
    [TestCase(Flight)]
    public void WhoeverIsToldOnceMoreThatItLivesOrWalksFightsOn(string property)
    {
        Role.UseHangUp(CRoleObject.HangUpType.Play);
        TellAgain(property);
        Assert.That(Role.InAIFight);
    }

    [Test]
    public void CardsHaveTheirPriceAsSoonAsTheGoodsHaveCome()
    {
        var card = VipCardData.All[^1];
        UIManager.CreatePanel<VipPanel>();
        // The cards must show before the goods come, so that the price has to reach a panel that
        // is already open.
        _game.RunUntil(static () => SubUIManager.IsShowing<VipPanelVip>(nameof(VipPanel)));
        Say(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, (int)ShopType.SHOP_TYPE_GOLD, 1, 0, 0, 1, 1, card.ItemId.ToString(), 1, -1, 77, 0, 0f, 0);
        Assert.That(SubUIManager.GetSubUI<VipPanelVip>(nameof(VipPanel))!.Get<UICommonBind>()!.Get<Text>("txt_CardPrice")!.text, Is.EqualTo("77"));
    }

    [Test]
    public void AnAnswerWithoutArgumentsMeansTheFirstOfItsKind()
    {
        var heard = 0;
        Role.onlineTimeCallBack.AppendCalls(_ => heard++);
        // Not even the kind of answer is sent, and still the callback must run, exactly once.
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
        // Swaps the two ids by way of x, as replacing one with the other directly would make both
        // the same. "1:200021 2:200001" becomes "1:x 2:200001", then "1:x 2:200021", then
        // "1:200001 2:200021".
        var wanted = Bag().Replace(first, "x").Replace(second, first).Replace("x", second);
        // Only the message goes out, so the client has to change its bag from that alone.
        Tell(() => ServerRole.Send(new Client.Core.Protocol.MessageServerViewObjectChangePos { ViewId = DataViewRecordNameDefine.VIEWPORT_ITEM_BOX, Index = one, NewIndex = other }));
        Assert.That(Bag(), Is.EqualTo(wanted));
    }

    /// <summary>With a new level tasks of several kinds come at once.</summary>
    [Test]
    public void ARebirthHasItsBadgeWhateverElseComes()
    {
        const int rebirth = 231601, other = 300101;
        Open(CRoleObject.AFMFunction.AFM_REBIRTH);
        Tell(() =>
        {
            // The other task comes last, so a client that looked only at the newest row would miss
            // the rebirth.
            foreach (var task in new[] { rebirth, other })
                Record(DataViewRecordNameDefine.TaskRecordId).AddRow(task, (int)TaskStatus.TASK_STATUS_DOING, "0");
        });
        _game.RunUntil(static () => Instance.Get<RedPointControl>()!.GetRPNode("RebirthPanel_0_RedPoint")!.ShowRed);
    }
}
