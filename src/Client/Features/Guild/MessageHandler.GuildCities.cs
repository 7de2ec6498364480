/*
 * Carries the bidding for cities, the fights over them and the guesses on their outcome, in both
 * directions. Requests leave under three headers: AskOfCities serves the plunder one, while
 * joining a fight and guessing build their own messages. Replies are bound by header and
 * sub-message number, and nearly all go unread to the role in ObjectManager.mRole, which does the
 * parsing. Without a role those are dropped. OnGuessed alone deals with its message itself, by
 * showing a text.
 */
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.C2S_Guild_Plunder_Sub_Msg;
using static Vela.Client.MessageDefine.S2C_Guild_Plunder_Sub_Msg;

namespace Vela.Client;

public static partial class MessageHandler // cities that guilds bid for and hold
{
    /// <summary>
    /// Number of the system text that OnGuessed shows once a guess has been accepted.
    /// </summary>
    const int GuessTaken = 100004;

    /// <summary>
    /// Laid out like AskGuild's messages, but under the plunder header: raising the bid for city 3
    /// by 500 leaves as [C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION, 3, 500]. Sub-message numbers
    /// belong to their header, so those for joining a fight or guessing must not be sent through
    /// here.
    /// </summary>
    static bool AskOfCities(C2S_Guild_Plunder_Sub_Msg what, params Args arguments) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_PLUNDER, [(int)what, .. arguments]);

    /// <summary>Asks how they stand.</summary>
    public static bool OnLogicLoaderBattleCityState() => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO);
    /// <summary>
    /// The answer of the same name, S2C_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO, comes in at
    /// OnCityOfGuild.
    /// </summary>
    public static bool OnLogicLoaderBattleCityDetail(int city) => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO, city);
    /// <summary>Takes what a city has earned.</summary>
    public static bool OnLogicLoaderBattleReward(int city) => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_RECEIVE_INCOME, city);

    /// <summary>Asks who holds the cities, and for the two highest bids.</summary>
    public static bool OnLogicGuildBattleCityInfo() => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_INFO);
    /// <summary>Asks for all bids.</summary>
    public static bool OnLogicGuildBattleCityDetail(int city) => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_AUCTION_INFO, city);
    /// <param name="price">By how much it is raised, see <see cref="CityAuctionRules"/>.</param>
    public static bool OnLogicGuildBattleAuction(int city, int price) => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION, city, price);
    /// <summary>
    /// Needs no guild as argument; the sum comes back through OnFundsForCities.
    /// </summary>
    public static bool OnLogicGuildBattleMoney() => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CUR_GUILD_CAPITAL);
    /// <summary>Asks which guilds the player can guess between.</summary>
    public static bool OnLogicGuildBattleGuess(int city) => AskOfCities(C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_GUESS_INFO, city);

    /// <summary>Goes to the fight for a city.</summary>
    public static bool OnLogicJoinGuildBattle(int city) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PLUNDER_BATTLE, [(int)C2S_Plunder_Sub_Msg.C2S_PLUNDER_SUB_MSG_JOIN, city]);

    /// <param name="function">A <see cref="GuessingFunc"/>.</param>
    /// <param name="stake">Which one of those that can be chosen.</param>
    public static bool OnLogicGuessing(int function, int city, string guild, int stake) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUESS, [(int)C2SGuessMsg.C2S_GUESS_STAKE_REQUEST, function, city, new WideStr(guild), stake]);

    /// <summary>
    /// The 1 handed on here and below is where reading starts: place 0 holds the sub-message
    /// number, so another start would shift the values.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO)]
    static void OnLandOfGuilds(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgLoaderBattleState(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO)]
    static void OnCityOfGuild(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgLoaderBattleDetail(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_STATE)]
    static void OnCityAuction(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleApply(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_CITY_INFO)]
    static void OnCities(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleAreaInfo(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_WAR_INFO)]
    static void OnCityFights(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleFightInfo(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_MY_GUILD_AUCTION_PRICE)]
    static void OnOwnCityBids(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleSelfAuction(args, 1);

    /// <summary>
    /// The bids for one city, as asked for by OnLogicGuildBattleCityDetail; those of the player's
    /// own guild come separately, through OnOwnCityBids.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO)]
    static void OnCityBids(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleAuctionInfo(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUILD_PLUNDER, S2C_GUILD_PLUNDER_SUB_MSG_CUR_GUILD_CAPITAL)]
    static void OnFundsForCities(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuildBattleGuildMoney(args, 1);

    /// <summary>
    /// Guesses have their own header, so their numbers come from S2CGuessMsg and can't be mixed
    /// with the plunder ones above.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUESS, S2CGuessMsg.S2C_GUESS_INFO)]
    static void OnGuess(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgGuess(args, 1);

    [Reply(SERVER_CUSTOMMSG_GUESS, S2CGuessMsg.S2C_GUESS_STAKE_REPLY)]
    static void OnGuessed(int id, ValueList args, object? context)
    {
        // The result is read from place 2, not from 1 as in the guild's other answers. Just a 1
        // shows the text; another value, or a missing one, which reads as 0, passes in silence.
        if (args.GetInt32(2, 0) == 1)
            SystemText.ShowNoneSystemText(GuessTaken, null);
    }
}
