/*
 * Checks the bidding of guilds for cities on three levels: the sums in CityAuctionRules, the state
 * in Role that server messages fill, and what UnionBattlePanel and the red-point tree show for it.
 * Tell feeds the client handmade messages, while Do and MessageHandler deal with the running
 * server, so some tests mix both. Card and Button read the panel the way a player sees it, and
 * need it to be drawn first.
 */
using Vela.Client.Core.Protocol;
using Vela.RedPoint;
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.S2C_Guild_Plunder_Sub_Msg;

namespace Vela.Client.Tests.Features;

/// <summary>Bids for cities, and the panel that shows them.</summary>
public class CityAuctionTests : InWorldTests
{
    const string Together = "GuildPanel_2_RedPoint";

    /// <summary>
    /// The sub-message number goes in as the first argument, ahead of the rest, and the message
    /// enters at GameCore.OnMessage, past the server. The tests read the outcome right after Tell,
    /// without running the game.
    /// </summary>
    static void Tell(S2C_Guild_Plunder_Sub_Msg what, params Args arguments)
    {
        var message = new MessageServerCustom { Cmd = (int)CallbackDefine.SERVER_CUSTOMMSG_GUILD_PLUNDER };
        message.Args.AddInt32((int)what);
        foreach (var argument in arguments)
            message.Args.AddBoxed(argument);
        ((GameCore)Instance.Get<Game>()!.GetCore()).OnMessage((int)EmNetId.EM_NET_MAIN, (int)GlobalServerMsg.SERVER_CUSTOM, message);
    }

    /// <summary>
    /// What is missing up to the second bid, max(second - own, 0), is paid before the raise. With
    /// 300 against 1000 that is 700: funds of 2000 leave 1300, funds of 500 leave -200, and a raise
    /// of 100 costs 800. With 4000 against 1000 nothing is missing, so the limit is the 5000 at
    /// hand.
    /// </summary>
    [ChangesNothing]
    [TestCase(2000, 300, 1000, 100, 1300, 800)]
    [TestCase(500, 300, 1000, 100, -200, 800)]
    [TestCase(5000, 0, 0, 1000, 5000, 1000)]
    [TestCase(5000, 4000, 1000, 1500, 5000, 1500, Description = "Who leads can't raise by more than there is")]
    public void ARaiseComesOnTopOfTheSecondBid(int funds, int own, int second, int raise, int most, int cost) =>
        Assert.That((CityAuctionRules.MostRaise(funds, own, second), CityAuctionRules.Cost(raise, own, second)), Is.EqualTo(((long)most, (long)cost)));

    [Test]
    public void AnswersFillTheStateWhateverTheyCount()
    {
        // Without arguments a handler finds nothing to read, and has to get through that without
        // throwing.
        foreach (var what in Enum.GetValues<S2C_Guild_Plunder_Sub_Msg>())
            Tell(what);
        // City, number of rows, then six values a row. The next message promises nine rows but
        // brings one and a third, and the one after it, with zero rows, has to empty city 1 again.
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO, 2, 1, 1, new WideStr("Nine Oars"), 3, 2, new WideStr("Bram"), 4000);
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO, 1, 9, 1, new WideStr("Crumbs"), 3, 2, new WideStr("Pell"), 2000, 2, new WideStr("half a row"));
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO, 1, 0);
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_MY_GUILD_AUCTION_PRICE, 1, 3, 1000, 3, 2500);
        Assert.That((Role.guildBattleAuctionDic[2].Single().masterName, Role.guildBattleAuctionDic[1].Count, Role.GuildBidFor(3), Role.GuildBidFor(2)), Is.EqualTo(("Bram", 0, 2500, 0)));
    }

    [Test]
    public void ABetIsTakenOnceAndWhoeverIsWrongGetsLittle()
    {
        // Bet names the city's first bidder as the winner and runs half a second, so that the
        // server's answer is in before Copper reads the purse on the server's side.
        long Copper() => ServerRole.Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);        void Bet(int city, int stake)
        {
            MessageHandler.OnLogicGuessing((int)GuessingFunc.GuildBattle, city, ServerRole.World.Cities.Bidders(city)[0].Name, stake);
            _game.Run(.5);
        }

        Do("cities guess");
        Do("money 0 1200");
        var before = Copper();
        Bet(1, 2); // more than there is
        Bet(1, 9);
        Assert.That(Copper(), Is.EqualTo(before));
        // Stake 1 costs 1000 and is taken; stake 0 then comes too late, as the city already has
        // its bet. The mail at the end brings 100 for it.
        Bet(1, 1);
        Bet(1, 0);
        Assert.That(Copper(), Is.EqualTo(before - 1000));
        Do("cities over 2");
        Bet(1, 0);
        Assert.That(Copper(), Is.EqualTo(before - 1000));
        Assert.That(ServerRole.Own<Vela.Server.MailBox>().Mails.Select(static mail => mail.Capitals), Has.One.EndsWith("CapitalCopper:100"));

        Do("cities guess");
        Bet(1, 0);
        ServerRole.World.Cities.Bidders(1)[0].End(); // who bet on it hears so
        Assert.That(ServerRole.Own<Vela.Server.MailBox>().Mails.Select(static mail => mail.Capitals), Has.One.EndsWith("CapitalCopper:20"));
    }

    /// <summary>
    /// The reward is the last of the eight values in the first city's row, and lights the badge at
    /// 1 alone, not at 0 or 2.
    /// </summary>
    [TestCase(0, false)]
    [TestCase(1, true)]
    [TestCase(2, false)]
    public void WhatACityHasEarnedShowsAsABadge(int reward, bool isRed)
    {
        _game.RunUntil(static () => Instance.Get<RedPointControl>()!.GetRPNode(Together) is GuildActivityRPNode { bValid: true });
        _game.Run(1); // the server tells of its own cities first
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO, 0, 60, 2,
            1, new WideStr("Crumbs"), 2, new WideStr(""), new WideStr(""), 0, 0, reward, 2, new WideStr(""), -1, new WideStr(""), new WideStr(""), 0, 0, 0);
        _game.Run(.2);
        Assert.That(Instance.Get<RedPointControl>()!.GetRPNode(Together)!.ShowRed, Is.EqualTo(isRed));
    }

    [Test]
    public void AFightKeepsItsButtonAndAFinishedOneDoesNothing()
    {
        Do("level 22", 0);
        Do("cities over", 0);
        _game.RunUntil(static () => Role.IsPanelOpen(nameof(UnionBattlePanel)));
        UIManager.CreatePanel<UnionBattlePanel>();
        // The cards come some time after the panel, and Button can't be read without one.
        _game.RunUntil(static () => Card is not null);
        Assert.That(Button, Is.EqualTo("The fight is over, off"), "nobody had to fight");
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_WAR_INFO, 1, 1, (int)BattleState.BATTLE_STATE_START, 900);
        Assert.That(Button, Is.EqualTo("To the fight"));
        // Asking for the cities again has them redrawn, which must not lose the state that the war
        // message gave the button.
        MessageHandler.OnLogicGuildBattleCityInfo();
        _game.Run(1);
        Assert.That(Button, Is.EqualTo("To the fight"), "the cities were drawn anew");
        Tell(S2C_GUILD_PLUNDER_SUB_MSG_WAR_INFO, 1, 1, (int)BattleState.BATTLE_STATE_END, 900);
        Assert.That(Button, Is.EqualTo("The fight is over, off"));
        Do("cities auction", 2);
        Assert.That(Button, Is.EqualTo("See the bids"), "yesterday's fight is in nobody's way");
    }

    /// <summary>
    /// Looked up anew at each call, since a redraw may replace the card; null as long as the panel
    /// or its cards aren't there.
    /// </summary>
    static UnionBattleCity? Card => UIManager.GetPanelScript<UnionBattlePanel>()?.sceneObject.FindRecursively("Cities")?.GetInChildren<UnionBattleCity>();

    /// <summary>
    /// One string for three things: "hidden" if the button isn't active, otherwise its text, with
    /// ", off" added when it can't be pressed.
    /// </summary>
    static string Button
    {
        get
        {
            var parts = Card!.sceneObject.Get<UICommonBind>()!;
            var button = parts.Get<Button>("Btn_Bindding")!;
            return button.sceneObject.activeSelf ? parts.Get<Text>("Tex_Bindding")!.text + (button.interactable ? "" : ", off") : "hidden";
        }
    }
}
