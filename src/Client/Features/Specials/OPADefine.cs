namespace Vela.Client;

/// <summary>What a special activity is: one that the server opens for some days. Requests and replies begin with it.</summary>
public enum OPActivityType
{
    OPACTIVITY_TYPE_NONE,
    OPACTIVITY_TYPE_TOTAL_CHARGE,
    OPACTIVITY_TYPE_TOTAL_CONSUME,
    OPACTIVITY_TYPE_LIMIT_SHOP,
    OPACTIVITY_TYPE_TOTAL_LOGIN,
    OPACTIVITY_TYPE_EXCHANGE,
    OPACTIVITY_TYPE_RANK_LEVELUP,
    OPACTIVITY_TYPE_RANK_RIDE,
    OPACTIVITY_TYPE_RANK_SERVANT,
    OPACTIVITY_TYPE_RANK_RECHARGE,
    OPACTIVITY_TYPE_RANK_JEWEL,
    OPACTIVITY_TYPE_RANK_BA,
    OPACTIVITY_TYPE_OPEN_SERVER,
    OPACTIVITY_TYPE_LIMIT_CHARGE,
    OPACTIVITY_TYPE_MAKE_MONEY,
    OPACTIVITY_TYPE_LIMIT_BOSS,
    OPACTIVITY_TYPE_FESTIVE_EXCHANGE,
    OPACTIVITY_TYPE_PRIZE_WHEEL,
    OPACTIVITY_TYPE_RANK_CHARM,
    OPACTIVITY_TYPE_RANK_CONSUME,
    OPACTIVITY_TYPE_ACCU_DAY_CHARGE,
    OPACTIVITY_TYPE_GUILD,
    OPACTIVITY_TYPE_EXP_RATE,
    OPACTIVITY_TYPE_GOTO,
    OPACTIVITY_TYPE_RANK_WEDDING,
    OPACTIVITY_TYPE_RETURN_CASH,
    OPACTIVITY_TYPE_TOTAL,
}

public enum OPActivityState
{
    OPA_STATE_BEGIN,
    /// <summary>Over, but its results and rewards still show.</summary>
    OPA_STATE_END,
    OPA_STATE_CLEAN,
    Max,
}

/// <summary>Who shows a special activity. Most names are those of the panels.</summary>
public enum OPAPanelType
{
    None,
    SplendidActivityPanel,
    OpenServerActivityPanel,
    SaleChargePanel,
    /// <summary>Each has a button of its own, which opens OPANormalRankPanel.</summary>
    NormalRankPanel,
    DropOutActivityPanel,
    LuckyTurnTablePanel,
    LuckExchangePanel,
    OPAContinuousChargePanel,
    OPAFashionPanel,
    OPAGuildPanel,
    VipPanel,
    Max,
}

public enum OPARewardState
{
    OPA_REWARD_STATE_NONE,
    /// <summary>It waits to be taken.</summary>
    OPA_REWARD_STATE_EXIST,
    OPA_REWARD_STATE_RECEIVED,
    OPA_REWARD_STATE_MAX,
}

/// <summary>Why the player has no place in a race.</summary>
public enum OPARankAS
{
    OPA_RANK_AS_NONE,
    /// <summary>It hasn't reached what one needs to be ranked.</summary>
    OPA_RANK_AS_UNREACH,
    /// <summary>Others are before it in all places.</summary>
    OPA_RANK_AS_MISS,
}

public enum LimitShopSubType { LIMIT_SHOP_SUBTYPE_GOLD = 1, LIMIT_SHOP_SUBTYPE_RMB = 2 }

/// <summary>When one can buy again.</summary>
public enum LimitTimeType { LTT_SHOP_TIME, LTT_DAY_TIME, LTT_WEEK_TIME }

public enum FestiveExchangeType { FESTIVE_EXCHANGE_NORMAL, FESTIVE_EXCHANGE_DROP, MAX }
public enum NormalParticipateType { NONE, URL, FUNCREC, MAX }
/// <summary>The kinds of <see cref="OPAAdvertisementData"/>: there are none by name.</summary>
public enum OPAAdEnum { }

public enum OPAGuildRewardType { NONE, CREATE_GUILD, BE_LEADER, GUILD_EXP, MAX }

public static class OPActivityTypes
{
    public static bool IsRace(this OPActivityType type) => type is >= OPActivityType.OPACTIVITY_TYPE_RANK_LEVELUP and <= OPActivityType.OPACTIVITY_TYPE_RANK_BA
        or OPActivityType.OPACTIVITY_TYPE_RANK_CHARM or OPActivityType.OPACTIVITY_TYPE_RANK_CONSUME;

    /// <summary>Its results stay for a while, and its data says until when.</summary>
    public static bool HasResults(this OPActivityType type) => type.IsRace() || type is OPActivityType.OPACTIVITY_TYPE_FESTIVE_EXCHANGE
        or OPActivityType.OPACTIVITY_TYPE_ACCU_DAY_CHARGE or OPActivityType.OPACTIVITY_TYPE_GUILD or OPActivityType.OPACTIVITY_TYPE_RANK_WEDDING;
}
