/*
 * Presses buttons whose conditions aren't met and checks that the request goes out all the same.
 * The tests set up a state in which the client has a reason to hold back, such as a young level,
 * an early hour or an earlier refusal, by Tell, Say or Do, and then show the panel. Insist makes
 * sure that the button can be pressed, presses it and agrees to a question if one comes; Expect or
 * Times then looks for the request among those in Asked.
 */
using Vela.Server.Protocol;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>A button may look pale and say why, but what is allowed the server decides: each press is told to it.</summary>
public class PaleButtonTests : OwnServerTests
{
    /// <summary>Presses a button that can be pressed, and "yes" where a question comes.</summary>
    void Insist(Button? button)
    {
        // A missing button gives two nulls here and fails as well, so the press below has one to
        // work with. Its name is the message, to tell which of many presses it was.
        Assert.That((button?.interactable, button?.sceneObject.activeInHierarchy), Is.EqualTo((true, true)), button?.name);
        Press(button);
        if (UIManager.HasPanel<SystemPrompt>())
            SayYes();
    }

    /// <summary>
    /// Compares the whole text of a request, arguments included, but not its place among the
    /// others.
    /// </summary>
    void Expect(string request) => Assert.That(Asked, Has.Member(request));

    [Test]
    public void TheMarketIsAskedWhateverThePurseHolds()
    {
        const string rare = "200013";
        // The market's functions must be open before its panel is shown.
        foreach (var function in (int[])[13, 14])
            Do($"function {function}");
        Tell(() => ServerRole.Object.Set("AuctionStallNum", 4));
        var market = Show<TradingPanel>().uiComBind!.Get<UICommonBind>("AuctionView")!;
        Insist(market.Get<Button>("SellTab"));
        var stalls = market.Get<UICommonBind>("MyStall")!;
        // Chooses the first thing in the bag, which fills the part with the "sure" button that is
        // pressed next.
        Insist(stalls.Get<LoopList>("BagSR")!.CellAt(0)!.Get<NormalItem>()!.uiCommonBind.Get<UIImage>("ItemPic")!.Get<Button>());
        Insist(stalls.Get<UICommonBind>("PutPart")!.Get<Button>("sure"));
        // It must be the last request so far. Its end is left open, since it depends on the thing
        // that lay first in the bag.
        Assert.That(Asked[^1], Does.StartWith("CLIENT_CUSTOMMSG_AUCTION [3, 1, "));
        Insist(stalls.Get<Button>("MoreStalls"));
        Expect("CLIENT_CUSTOMMSG_AUCTION [8]");
        Insist(stalls.Get<Button>("Btn_Style2"));
        Insist(stalls.Get<UICommonBind>("TradingRecord")!.Get<Button>("Extract"));
        Expect("CLIENT_CUSTOMMSG_AUCTION [11]");

        Have(MoneyRecordData.CapitalType.CAPITAL_TSILVER, 100);
        // The kind is taken from the table by the item and its colour level, so that the offer
        // below belongs to the row that gets pressed.
        var kind = AuctionItemData.GetAuctionItemTpl(rare, UtilsItem.GetItemInfo(rare, 0)!.iColorLevel)!.TradeCate;
        Insist(market.Get<Button>("PublicTab"));
        var offers = market.Get<UICommonBind>("BuyView")!;
        // The millions of the kind give its group, counted from 1, while cells are counted from 0:
        // a kind of 3,000,000 and something is found in cell 2.
        Insist(offers.Get<LoopList>("UIScroll")!.CellAt((int)(kind / 1_000_000) - 1)!.Get<Button>());
        Say(CallbackDefine.SERVER_CUSTOMMSG_AUCTION, (int)SC_AUCTION.SM_SC_AUCTION_REV_CATES_NUM, 1, kind, 3);
        var row = offers.Get<LoopList>("TypeSR")!.CellAt(0)!;
        Assert.That(row.Get<UICommonBind>()!.Get<Text>("Tex_Num")!.text, Does.StartWith("3"), "the server counts");
        Insist(row.Get<Button>());
        Do("clock 0");
        // Offer 77 opens 600 seconds from now. Until then the button looks pale, but a press must
        // still send the request with that number.
        Say(CallbackDefine.SERVER_CUSTOMMSG_AUCTION, (int)SC_AUCTION.SM_SC_AUCTION_LIST_DATA, 1, 77L, rare, 30, 1, 0, "", (long)UtilTools.GetUTCTime() + 600, 1);
        Assert.That(offers.Get<Button>("Btn_Buy")!.looksOff);
        Insist(offers.Get<Button>("Btn_Buy"));
        Insist(offers.Get<UICommonBind>("BuyPart")!.Get<Button>("sure"));
        Expect("CLIENT_CUSTOMMSG_AUCTION [2, 77, 1]");
        // One second past the moment set above, so the same button loses its pale look without a
        // new message.
        Do("clock 601", 2);
        Assert.That(offers.Get<Button>("Btn_Buy")!.looksOff, Is.False, "its time has come");
    }

    [Test]
    public void WhoeverGetsNothingThereCanStillLeadFriendsToATrial()
    {
        var panel = Show<TrialLandPanel>(0);
        // Both look pale from the start, which proves that the presses below are of the kind this
        // class is about.
        Assert.That((ButtonOf(panel, "btn_TeamJoin").looksOff, ButtonOf(panel, "btn_Match").looksOff), Is.EqualTo((true, true)));
        Insist(ButtonOf(panel, "btn_TeamJoin"));
        Insist(ButtonOf(panel, "btn_Match"));
        Expect("CLIENT_CUSTOMMSG_TEAM [1, 1]");
        Expect("CLIENT_CUSTOMMSG_TEAM [17, 1, 1]");
    }

    [Test]
    public void TheCampAndTheKingAskForWhatTheyLike()
    {
        Insist(ButtonOf(Show<CampRewardPanel>((int)CampGiftCategory.CAMP_GIFT_CATEGORY_GIVE, "", 0), "BtnSend"));
        Expect("CLIENT_CUSTOMSG_NATION [3, 1]");

        Tell(() => ServerRole.Object.Set("Nation", 1));
        const string ranking = "player_fight_power_rank_list";
        // The panel counts the posts from 0, one less than the enum, and the same number must come
        // back in the request.
        const int post = (int)ENationOfficialType.NATION_OFFICIAL_ZhHSh - 1;
        var columns = RankInfoData.GetTpl(ranking)!.ColumnsName.Split(',');
        var ranks = Show<FightPowerPanel>(ranking, post);
        // Builds a ranking with one row. The number of values is that of the columns and two more,
        // for the two ones in front of them. The column of names gets the role's own name and the
        // others "1", so the test follows the table if its columns change.
        Say(CallbackDefine.SERVER_CUSTOMMSG_RANKING, [(int)RankManager.ERankingSubMsg.RANKING_SUB_MSG_QUERY, 1, ranking, 1, 1, 1, columns.Length + 2, 1, 1, .. columns.Select(static column => column == "player_name" ? Role.Name : "1")]);
        Insist(ButtonOf(ranks, "BtnFriend"));
        Expect($"{(CustomHeader)283} [301, {post}, {Role.Name}]");
    }

    [Test]
    public void ANoToAGuildOrAFriendIsNotForGood()
    {
        const int apply = (int)CSGuildMsg.CS_GUILD_APPLY_JOIN, add = 1;
        Tell(() => ServerRole.Object.SetWide("GuildName", ""));
        // He has left a guild just now, which gives the client a reason to make the button pale.
        Tell(() => ServerRole.Object.Set("QuitGuildDate", (long)UtilTools.GetTotleSeconds()));
        var guild = Show<GuildInfoPanel>("Nine Oars");
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, [(int)SCGuildMsg.SC_GUILD_OTHER_GUILD_INFO, new WideStr("Nine Oars"), 1, 0, 0, 1, new WideStr("Osk"), new WideStr(""), new WideStr(""), 30, 0, 0, 0, 1, 1, 1, 1]);
        Insist(guild.sceneObject.FindChild<Button>("ApplyBtn"));
        // Pressed a second time without any answer from the server: the first press may not lock
        // the button, so two requests are counted.
        Insist(guild.sceneObject.FindChild<Button>("ApplyBtn"));
        Assert.That(Times($"CLIENT_CUSTOMMSG_GUILD [{apply}, Nine Oars]"), Is.EqualTo(2));
        guild.HideSelf();

        Do("function 40");
        var friends = Show<FriendPanel>();
        Insist(ButtonOf(friends, "ButtonGetFriend"));
        // The suggestion comes after the request for it, and makes the row whose button is pressed
        // twice below.
        Tell(() => Record(FriendRecommendRecordId).AddRow("id1", "Osk", 9, 1, 1, 100, "", 1, "", 0));
        Insist(ButtonOf(friends, "Add"));
        Insist(ButtonOf(friends, "Add"));
        // The text has no closing bracket, so what follows the name is left open.
        Assert.That(Times($"CLIENT_CUSTOMMSG_FRIEND [{add}, Osk"), Is.EqualTo(2));
    }

    [Test]
    public void AGuildAsksForAnotherLeaderAndForFlagsWhereverItsOwnFly()
    {
        const int city = 300, here = 1, free = 2;
        // An ordinary member, told together with the name of the guild, so that the panel finds
        // both when it is shown.
        Tell(() =>
        {
            ServerRole.Object.SetWide("GuildName", "Nine Oars");
            ServerRole.Object.Set("GuildPosition", (int)GuildPosition.GUILDER);
        });
        var guild = Show<UnionPanel>(1);
        // The leader is online, and still the wish for another one must reach the server.
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD, [(int)SCGuildMsg.SC_GUILD_MEMBER_LIST, 0, 1, 1, .. new GuildMemberUnit { guildPosition = (int)GuildPosition.MASTER, name = "Osk", online = 1 }.Write()]);
        Insist(guild.sceneObject.FindRecursively("Impeach")!.FindChild<Button>("Button"));
        Expect("CLIENT_CUSTOMMSG_GUILD [27]");
        guild.HideSelf();

        Do($"scene {city}");
        _game.RunUntil(static () => GameSceneManager.sceneID == city && Role is { IsRoleReady: true });
        // The guild's flag flies at point 1. The next press asks for point 2, although the guild
        // has one already.
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG, (int)GuildFlagS2CMsg.GF_S2C_MSG_REV_SCENE_FLAG, 1, here, new WideStr("Nine Oars"), 1);
        Insist(ButtonOf(Show<PointInfoPanel>(NightCityPointData.GetTpl(free)), "flagBtn"));
        Expect($"CLIENT_CUSTOMMSG_GUILD_FLAG [0, {free}, 1]");
        // The same panel is shown again for the other point, so the first one has to be put away
        // before.
        UIManager.HidePanel(nameof(PointInfoPanel));
        Insist(ButtonOf(Show<PointInfoPanel>(NightCityPointData.GetTpl(here)), "takeDownBtn"));
        Expect("CLIENT_CUSTOMMSG_GUILD_FLAG [3, 1]");
    }

    [Test]
    public void FriendsAreInvitedWhoeverIsThereAlready()
    {
        const string friend = "Osk";
        Befriend(friend);
        var guests = Show<IvttPanel>();
        // Raises the event by hand, as if the list of guests had come: one is there, and he isn't
        // the friend who is to be invited.
        Role.OnGuestInfoChange.ExecuteCalls([new List<string> { "Wilmot" }, 1, 0L]);
        _game.Run(.3);
        Insist(guests.uiComBind!.Get<LoopList>("scroll_Left")!.CellAt(0)!.Get<UICommonBind>()!.Get<Button>("btn_Apply"));
        Expect($"CLIENT_CUSTOMMSG_MARRY [5, {friend}]");
        guests.HideSelf();

        // Three are in the team already, and the search for more must be sent even so.
        Join("Ann", "Mira", "Corin");
        Insist(ButtonOf(Show<MyTeamPanel>(), "Btn_AutoMate"));
        Expect("CLIENT_CUSTOMMSG_TEAM [17, 1, 0]");
    }

    [Test]
    public void NobodyIsTooYoungToAskForADuel()
    {
        var other = _game.Server.World.Residents.First().Name;
        Do($"come {other}");
        // Takes the button by its text in the current language, and Single fails if there is none
        // or more than one. Its action is called directly, without a panel.
        InteractivePanel.ButtonsFor(other, "").Single(static button => button.name == TextManager.GetString("Duel", TextManager.StringType.Null)).fun(new());
        _game.Run(.3);
        Expect($"CLIENT_CUSTOMMSG_INFORMAL_PVP [1, {other}]");
    }
}
