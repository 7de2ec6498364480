/*
 * Takes in the server's replies about special activities and keeps the client's copy of their data
 * current. OnMsgOPA reads the kind and the message number, then sends full data to TakeOPAData and
 * changes to the handler of that kind. Handlers read values strictly in the order they arrive,
 * alter the data held by OPAManager if there is any, and then tell the role, mostly through
 * TellOfOPA. Prize wheel records and the pool live in static fields instead, announced by two
 * delegates and reset by OnLogicRequestOPAPrizeWheelInfo.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>
/// What the server tells of special activities. The kind comes first, then what it is about: all its data, or a change, which is for those whose data is here.
/// </summary>
public static partial class MessageHandler
{
    /// <summary>
    /// Run by OnMsgOPAPrizeWheel once the matching field is set, with the new value as the only
    /// argument: the pool for the first, the whole record list for the second.
    /// </summary>
    public static readonly UserDelegate RefreshBonusNumDel = new(), RefreshAllLotteryRecordDel = new();
    /// <summary>
    /// Null until the wheel's data is first requested or a list arrives; a request makes it empty,
    /// and each reply replaces it whole.
    /// </summary>
    public static List<MessageDefine.LotteryRecordItem>? allLotteryRecordList;
    public static int totalPoolGold;

    const int ExchangeSucceeded = 180211;

    /// <summary>
    /// Value 0 is the kind, 1 the message number, and the rest belongs to the message. The reader
    /// starts at 2, so whoever receives it begins with the activity id.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC)]
    static void OnMsgOPA(int nid, ValueList args, object? context)
    {
        var type = (OPActivityType)args.GetInt32(0, 0);
        var (about, row) = (args.GetInt32(1, 0), new ValueReader(args, first: 2));
        // One comparison finds full data for all kinds but two, which relies on their info
        // messages sharing the number of S2C_OPATotalMsg. Continuous charge has its own number.
        // Return cash is kept out because its numbers mean other things: a 0, for instance, must
        // reach OnMsgOPARebate.
        if (type != OPACTIVITY_TYPE_RETURN_CASH && about == (type == OPACTIVITY_TYPE_ACCU_DAY_CHARGE ? (int)ADCS2CMsg.ADC_S2C_ACTIVE_INFO : (int)S2C_OPATotalMsg.S2C_OPA_TOTAL_MSG_INFO))
        {
            // The id is picked out by position, which leaves the reader where it was: Read still
            // finds the id as its first value.
            TakeOPAData(type, row, args.GetInt32(2, 0));
            return;
        }
        // The same message number means different things for different kinds, so it is cast only
        // after the kind is known.
        switch (type)
        {
            case OPACTIVITY_TYPE_TOTAL_CHARGE or OPACTIVITY_TYPE_TOTAL_CONSUME: OnMsgOPATotal((S2C_OPATotalMsg)about, row); break;
            case OPACTIVITY_TYPE_LIMIT_SHOP: OnMsgOPALimitBuy((S2C_OPALimitShopMsg)about, row); break;
            case OPACTIVITY_TYPE_TOTAL_LOGIN: OnMsgOPATotalLogin((S2C_OPATotalLoginMsg)about, row); break;
            case OPACTIVITY_TYPE_EXCHANGE: OnMsgOPAExchange((S2C_OPAExchangeMsg)about, row); break;
            case OPACTIVITY_TYPE_MAKE_MONEY: OnMsgOPAMakeMoneyMsg((S2C_OPAMakeMoneyMsg)about, row); break;
            case OPACTIVITY_TYPE_LIMIT_BOSS: OnMsgOPALimitBoss((S2C_OPALimitBossMsg)about, row); break;
            case OPACTIVITY_TYPE_FESTIVE_EXCHANGE: OnMsgOPATreature((S2C_OPAFestiveExchangeMsg)about, row); break;
            case OPACTIVITY_TYPE_PRIZE_WHEEL: OnMsgOPAPrizeWheel((S2C_OPAPrizeWheelMsg)about, row); break;
            case OPACTIVITY_TYPE_ACCU_DAY_CHARGE: OnMsgOPAConCharge((ADCS2CMsg)about, row); break;
            case OPACTIVITY_TYPE_GUILD: OnMsgOPAGuild((S2C_OPAGuildMsg)about, row); break;
            case OPACTIVITY_TYPE_RANK_WEDDING: OnMsgOPAMarry((S2C_OPAWeddingRankMsg)about, row); break;
            case OPACTIVITY_TYPE_RETURN_CASH: OnMsgOPARebate(about, args); break;
            default:
                // Races share one handler. A change for any other unlisted kind is dropped without
                // notice.
                if (type.IsRace())
                    OnMsgOPARankServer((S2C_OPARankMsg)about, row, args);
                break;
        }
    }

    /// <summary>All data of one. Views hold on to those that are only filled anew.</summary>
    static void TakeOPAData(OPActivityType type, ValueReader row, int id)
    {
        // Limit charge and make money are refilled in place, so a reference to them stays current.
        // Other kinds get a new object that replaces the stored one, and their data has to be
        // looked up again by id after each change.
        var known = type is OPACTIVITY_TYPE_LIMIT_CHARGE or OPACTIVITY_TYPE_MAKE_MONEY ? OPAManager.GetOPAData<OPADataBase>(id) : null;
        if ((known ?? OPAManager.New(type)) is not { } data)
            return;
        // Filled before it is stored, so a new object is not found half read. For an open server
        // activity the ids and kinds are then paired by position up to the shorter list, and only
        // ids without data are requested.
        data.Read(type, row);
        if (data is OPAOpenServerData all)
            foreach (var (one, kind) in all.ListIDs.Zip(all.ListTypes))
                if (OPAManager.GetOPAData<OPADataBase>(one) is null)
                    SendCheckOPAData(one, kind);
        // Must come before the role is told, since listeners look the data up by id.
        OPAManager.AddData(id, data);
        if (data is MakeMoneyInfo game)
            ObjectManager.mRole?.OnGetMakeMoneyInfo(game);
        else
            TellOfOPA(id);
    }

    /// <summary>
    /// The activity id comes first, as listeners match on it. A second value, where there is one,
    /// narrows the change down: an index, a rank, a key or the data itself. Without a role nobody
    /// is told, but the data has been updated all the same.
    /// </summary>
    static void TellOfOPA(params Args args) => ObjectManager.mRole?.OnOPADataChange(args);

    static void OnMsgOPATotal(S2C_OPATotalMsg about, ValueReader row)
    {
        var id = row.Int();
        var data = OPAManager.GetOPAData<OPATotalData>(id);
        if (about == S2C_OPATotalMsg.S2C_OPA_TOTAL_MSG_UPDATE_REWARD_STATE)
        {
            // Tuple elements are evaluated from left to right, so their order here is the order of
            // the message; the other handlers rely on this as well. The role is told even if no
            // data is held.
            var (index, state) = (row.Int(), row.Int());
            data?.SetState(index, state);
            TellOfOPA(id, index);
        }
        else if (about == S2C_OPATotalMsg.S2C_OPA_TOTAL_MSG_UPDATE_TOTAL_VALUE && data is not null)
        {
            data.CurProgress = row.Int();
            TellOfOPA(id);
        }
    }

    static void OnMsgOPALimitBuy(S2C_OPALimitShopMsg about, ValueReader row)
    {
        // A reset names no activity that is read here, and no stored data is changed; the role
        // alone is told.
        if (about == S2C_OPALimitShopMsg.S2C_OPA_LIMIT_SHOP_MSG_RESET)
            ObjectManager.mRole?.OnOPAReset();
        else if (about == S2C_OPALimitShopMsg.S2C_OPA_LIMIT_SHOP_MSG_BUY_RESULT)
        {
            var (id, index, limit, bought) = (row.Int(), row.Int(), row.Int(), row.Int());
            OPAManager.GetOPAData<OPALimitShopData>(id)?.SetBuyTimes(index, limit, bought);
            TellOfOPA(id, index);
        }
    }

    static void OnMsgOPATotalLogin(S2C_OPATotalLoginMsg about, ValueReader row)
    {
        var id = row.Int();
        if (about != S2C_OPATotalLoginMsg.S2C_OPA_TOTAL_LOGIN_MSG_REWARD_STATE_CHANGED || OPAManager.GetOPAData<OPAAccLoginData>(id) is not { } data)
            return;
        // One message may change several days, each a pair of day and state. The role is told
        // once, after the last.
        foreach (var (day, state) in row.Rows(static one => (one.Int(), one.Int())))
            data.SetRewardState(day, state);
        TellOfOPA(id, data);
    }

    static void OnMsgOPAExchange(S2C_OPAExchangeMsg about, ValueReader row)
    {
        // Both messages begin with three numbers, so these are read before the message is told
        // apart. The third is the player's limit in one and goes to SetGlobalBuyTimes in the
        // other.
        var (id, index, limit) = (row.Int(), row.Int(), row.Int());
        var data = OPAManager.GetOPAData<OPAExchangeData>(id);
        if (about == S2C_OPAExchangeMsg.S2C_OPA_EXCHANGE_MSG_EXCHANGE_RESULT)
        {
            // Without data, the null check skips the argument too, and the fourth number stays
            // unread. That does no harm as nothing is read after it.
            data?.SetBuyTimes(index, limit, row.Int());
            TellOfOPA(id, index);
            SystemText.ShowNoneSystemText(ExchangeSucceeded, null);
        }
        else if (about == S2C_OPAExchangeMsg.S2C_OPA_EXCHANGE_MSG_LIMIT_SERVER_NUM)
        {
            data?.SetGlobalBuyTimes(index, limit);
            TellOfOPA(id, index);
        }
    }

    static void OnMsgOPATreature(S2C_OPAFestiveExchangeMsg about, ValueReader row)
    {
        if (about != S2C_OPAFestiveExchangeMsg.S2C_OPA_FESTIVE_EXCHANGE_MSG_EXCHANGE_RESULT)
            return;
        var (id, index, limit, bought) = (row.Int(), row.Int(), row.Int(), row.Int());
        OPAManager.GetOPAData<OPATreatureData>(id)?.SetBuyTimes(index, limit, bought);
        TellOfOPA(id, index);
    }

    /// <summary>A reward was paid: it is shown by itself.</summary>
    static void OnMsgOPAConCharge(ADCS2CMsg about, ValueReader row)
    {
        if (about != ADCS2CMsg.ADC_S2C_TAKE_REWARD_SUC)
            return;
        row.Int(); // of which activity
        CRoleObject.ShowOPARewards(row.Text());
    }

    static void OnMsgOPARankServer(S2C_OPARankMsg about, ValueReader row, ValueList args)
    {
        if (about == S2C_OPARankMsg.S2C_OPA_RANK_MSG_RANK_DATA)
        {
            // Passed on raw, with the position to read from. It has to happen before the id is
            // read below, or the position would be one further on.
            ObjectManager.mRole?.OnOPARankCallback(args, row.At);
            return;
        }
        var id = row.Int();
        var data = OPAManager.GetOPAData<OPARankData>(id);
        if (about == S2C_OPARankMsg.S2C_OPA_RANK_MSG_RECEIVED_RESULT)
        {
            // The message gives start, end and limit before isForPlaces, while SetRankItemInfo and
            // KeyOf want isForPlaces first. The key told to the role must be built from the same
            // four values for the entry to be found.
            var (start, end, limit, isForPlaces, state) = (row.Int(), row.Int(), row.Int(), row.Int(), row.Int());
            data?.SetRankItemInfo(isForPlaces, start, end, limit, state);
            TellOfOPA(id, OPARankData.KeyOf(isForPlaces, start, end, limit));
        }
        else if (about == S2C_OPARankMsg.S2C_OPA_RANK_MSG_RANK_AND_VALUE)
        {
            // The value is a long, unlike the rank; reading it as an int would not match the
            // message.
            var (rank, value) = (row.Int(), row.Long());
            data?.SetRankInfo(rank, value);
            TellOfOPA(id, rank);
        }
    }

    static void OnMsgOPAMakeMoneyMsg(S2C_OPAMakeMoneyMsg about, ValueReader row)
    {
        var id = row.Int();
        // A record or result may come before the full data. The empty object stored here is the
        // one TakeOPAData later fills, so whoever already holds it sees the rest.
        if (OPAManager.GetOPAData<MakeMoneyInfo>(id) is not { } info)
            OPAManager.AddData(id, info = new()); // the rest of its data is on its way
        switch (about)
        {
            case S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_RECORD:
                info.makeMoneyRecords = row.Rows(static one => new MakeMoneyRecordParam { playerName = one.WideText(), costGold = one.Int(), gotGold = one.Int() });
                ObjectManager.mRole?.OnGetMakeMoneyRecords(info);
                break;
            case S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_SUCCESS:
                // Seven values in a fixed order, the last two read in the next statement. For
                // example 1.5, 300, 200, 10, 3, 500, 450 gives rate 1.5, got 300, actCost 200,
                // actTotalTimes 10, actJoinTimes 3, actChargeLimit 500 and actCharge 450.
                var (rate, got, cost, total, made) = (row.Float(), row.Int(), row.Int(), row.Int(), row.Int());
                (info.actCost, info.actTotalTimes, info.actJoinTimes, info.actChargeLimit, info.actCharge) = (cost, total, made, row.Int(), row.Int());
                ObjectManager.mRole?.OnGetMakeMoneySuccess(id, rate, got, cost, total, made, info.actChargeLimit, info.actCharge);
                break;
            case S2C_OPAMakeMoneyMsg.S2C_OPA_MAKE_MONEY_MSG_CHARGE_UPDATE:
                info.actCharge = row.Int();
                ObjectManager.mRole?.OnMakeMoneyChargeUpdate(id, info.actCharge);
                break;
        }
    }

    static void OnMsgOPALimitBoss(S2C_OPALimitBossMsg about, ValueReader row)
    {
        if (about != S2C_OPALimitBossMsg.S2C_OPA_LIMIT_BOSS_MSG_UPDATE_BOSS)
            return;
        var (id, index, state) = (row.Int(), row.Int(), row.Int());
        OPAManager.GetOPAData<OPALimitBossData>(id)?.SetBossInfo(index, state);
        TellOfOPA(id, index);
    }

    static void OnMsgOPAPrizeWheel(S2C_OPAPrizeWheelMsg about, ValueReader row)
    {
        row.Int(); // of which activity: there is one wheel at a time
        switch (about)
        {
            case S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RECORD:
                // Initializers run in the order written, so name, type and reward text must stay
                // in the order of the message.
                allLotteryRecordList = row.Rows(static one => new LotteryRecordItem { name = one.Text(), type = one.Int(), getRewardInfo = one.Text() });
                RefreshAllLotteryRecordDel.ExecuteCalls([allLotteryRecordList]);
                break;
            case S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_BONUS_NUM:
                totalPoolGold = row.Int();
                RefreshBonusNumDel.ExecuteCalls([totalPoolGold]);
                break;
            case S2C_OPAPrizeWheelMsg.S2C_OPA_PRIZE_WHEEL_MSG_LOTTERY_RESULT:
                // Again the order of the initializers is the order of reading. The result goes
                // only to the role; the records and the pool wait for their own messages.
                ObjectManager.mRole?.OnLuckyTurnTableReward(new() { lotteryType = row.Int(), index = row.Int(), rewardType = row.Int(), rewardData = row.Text() });
                break;
        }
    }

    static void OnMsgOPAGuild(S2C_OPAGuildMsg about, ValueReader row)
    {
        if (about != S2C_OPAGuildMsg.S2C_OPA_GUILD_MSG_UPDATE_DATA)
            return;
        var id = row.Int();
        // Read even if no data is held, because the reward type told to the role comes out of it.
        var gift = OPAGuildData.ReadGift(row);
        OPAManager.GetOPAData<OPAGuildData>(id)?.SetGuildInfo(gift.RewardType, gift);
        TellOfOPA(id, (int)gift.RewardType);
    }

    static void OnMsgOPAMarry(S2C_OPAWeddingRankMsg about, ValueReader row)
    {
        var id = row.Int();
        var data = OPAManager.GetOPAData<OPAMarryData>(id);
        if (about == S2C_OPAWeddingRankMsg.S2C_OPA_WEDDING_RANK_MSG_RECEIVED_RESULT)
        {
            // The two numbers are read from left to right, so 1 and 3 give the key "1-3"; the
            // state follows them.
            var key = $"{row.Int()}-{row.Int()}";
            data?.SetState(key, row.Int());
            TellOfOPA(id, key);
        }
        else if (about == S2C_OPAWeddingRankMsg.S2C_OPA_WEDDING_RANK_MSG_RANK)
        {
            // Without data the rank and both names stay unread, yet the role is still told.
            if (data is not null)
                (data.MyRank, data.RankName1, data.RankName2) = (row.Int(), row.WideText(), row.WideText());
            TellOfOPA(id);
        }
    }

    /// <param name="about">0 for what comes back, 1 when something waits, 2 when it has changed.</param>
    static void OnMsgOPARebate(int about, ValueList args)
    {
        // All three messages act on the role, so without one they are dropped. A change brings no
        // data of its own: it leads to a new request for the recorded return cash activity, which
        // is answered with message 0.
        if (ObjectManager.mRole is not { } role)
            return;
        if (about == 0)
            role.TopUpRebateCallback(args, 3);
        else if (about == 1)
        {
            role.IsReceiveRebate = true;
            PlayerMainPanel.ShowRebateBtn();
        }
        else if (about == 2 && role.opActivityDoingRecordData.GetItemByType((int)OPACTIVITY_TYPE_RETURN_CASH) is { } rebate)
            SendCheckOPAData(rebate.ActivityID, rebate.ActivityType);
    }
}
