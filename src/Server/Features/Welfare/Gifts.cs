/*
 * Hands out gifts for time online, for levels, from a fund bought with gold, for typed codes and
 * for coming back after days away. The handlers check the table row, the role's state and whether
 * the gift was taken, then mark it as taken and only after that give the reward. Records hold what
 * was taken for time, levels and codes; the fund keeps its purchase and its draws as bits of one
 * number. Time online is a stored sum plus the running session, so BeginClock and EndClock must
 * frame each session.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>A code that brings something, once for each role.</summary>
public sealed class GiftCodeTpl : ITemplate<string>
{
    public string ID = "";
    public int Reward;

    public string GetKey() => ID;
}

public sealed class GiftCodeData : TemplateDict<string, GiftCodeTpl>;

public partial class Player // gifts for time, for levels, by the fund, for codes, and for coming back
{
    const string OnlineSeconds = "OnlineSeconds", UsedCodes = "gift_code_rec", PlayedDay = "LastDayPlayed", Fund = "PlayerFundFlag", WasMissed = "ReturnReward";
    const int GiftNotThere = 632201, FundNeedsVip = 19702, TooPoorForFund = 632302, NoSuchCode = 632202, CodeUsed = 632203, CodeGood = 632204;
    /// <summary>
    /// LastFundRow is the highest bit of a long. Bit 0 marks the purchase, which leaves bits 1 to
    /// 63 for the rows of the fund.
    /// </summary>
    const int DaysUntilMissed = 7, LongestCode = 40, LastFundRow = 63;

    /// <summary>Since when it plays, in seconds of the world: nobody sets these.</summary>
    double? _onlineSince;
    /// <summary>So many seconds bring the next gift.</summary>
    long _nextOnlineGift = long.MaxValue;

    [Schema]
    static void DeclareWelfare(ServerSchema schema)
    {
        schema.AddRecord(OnlineRecord, OUTER_TYPE_DWORD);
        schema.AddRecord(LvGiftRecord, OUTER_TYPE_DWORD);
        schema.AddRecord(UsedCodes, OUTER_TYPE_STRING);
        foreach (var property in (ReadOnlySpan<string>)[OnlineSeconds, PlayedDay])
            schema.KeepProperty(property);
    }

    /// <summary>
    /// Hands its argument back, so that a handler can check and tell the player of a refusal in one
    /// step.
    /// </summary>
    bool MayTake(bool isThere)
    {
        if (!isThere)
            Notify(GiftNotThere);
        return isThere;
    }

    // Time

    long SecondsPlayed => Object.Int(OnlineSeconds) + (long)(World.Time - (_onlineSince ?? World.Time));

    /// <summary>
    /// A second call keeps the first start, so the time since then isn't lost.
    /// </summary>
    [Entering]
    void BeginClock() => _onlineSince ??= World.Time;

    [Leaving]
    void EndClock()
    {
        // Must come before the start is cleared, or SecondsPlayed would give only the old sum.
        // With 600 stored, a start at 1000 and an end at 1300, it saves 900.
        Object.Set(OnlineSeconds, (int)SecondsPlayed);
        _onlineSince = null;
    }

    [Request(CLIENT_CUSTOMMSG_ONLINE_GIFT, C2SOnLineGiftMsg.C2S_ONLINE_GIFT_REQ_ONLINE_TIME)]
    void OnAskForTime(ValueList args) => TellSecondsPlayed();

    void TellSecondsPlayed() => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ONLINE_GIFT, (int)S2COnLineGiftMsg.S2C_ONLINE_GIFT_REV_ONLINE_TIME, SecondsPlayed);

    /// <summary>The client hears of the time when it comes, and whenever another gift is due.</summary>
    [Ready]
    void AwaitOnlineGift()
    {
        TellSecondsPlayed();
        // Takes the nearest time still ahead: with gifts at 300 and 900 seconds and 400 played, it
        // is 900. A gift due just now doesn't count, or TellOfOnlineGift would repeat itself each
        // second. With none ahead, the largest long keeps it quiet.
        _nextOnlineGift = World.Tables.Get<online_giftData>().GetData().Where(gift => gift.OnlineTime > SecondsPlayed).Select(static gift => (long)gift.OnlineTime).DefaultIfEmpty(long.MaxValue).Min();
    }

    [EachSecond]
    void TellOfOnlineGift()
    {
        if (SecondsPlayed >= _nextOnlineGift)
            AwaitOnlineGift();
    }

    /// <summary>As if it had played so much longer.</summary>
    [Command("played MINUTES")]
    void PlayLonger(int minutes)
    {
        // Only the stored part moves, not the start of the session. If this passes the next gift,
        // TellOfOnlineGift notices it on its next round.
        Object.Set(OnlineSeconds, Object.Int(OnlineSeconds) + minutes * 60);
        TellSecondsPlayed();
    }

    [Request(CLIENT_CUSTOMMSG_ONLINE_GIFT, C2SOnLineGiftMsg.C2S_ONLINE_GIFT_GET_REWARD)]
    void OnTakeOnlineGift(ValueList args)
    {
        var gift = World.Tables.Get<online_giftData>().GetTemplate(args.GetInt32(1, 0), allowNull: true);
        // The null test comes first, so a number without a row is refused before its fields are
        // read.
        if (!MayTake(gift is not null && SecondsPlayed >= gift.OnlineTime && Record(OnlineRecord).FindRow(gift.ID) < 0))
            return;
        Record(OnlineRecord).AddRow(gift!.ID);
        GiveReward(gift.RewardID, isTold: false);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ONLINE_GIFT, (int)S2COnLineGiftMsg.S2C_ONLINE_GIFT_GET_REWARD, gift.ID, gift.RewardID);
    }

    // Levels

    [Request(CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, C2SLevelUpGiftMsg.C2S_LEVEL_UP_GIFT_GET_REWARD)]
    void OnTakeLevelGift(ValueList args)
    {
        var gift = World.Tables.Get<level_up_giftData>().GetTemplate(args.GetInt32(1, 0), allowNull: true);
        if (!MayTake(gift is not null && Object.Int("Level") >= gift.Level && Record(LvGiftRecord).FindRow(gift.Level) < 0))
            return;
        // The record keeps the level and not the number asked for; the check above must look for
        // the same value.
        Record(LvGiftRecord).AddRow(gift!.Level);
        GiveReward(gift.RewardID, isTold: false);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LEVEL_UP_GIFT, (int)S2CLevelUpGiftMsg.S2C_LEVEL_UP_GIFT_GET_REWARD, gift.Level, gift.RewardID);
    }

    // The fund

    [Request(CLIENT_CUSTOMMSG_FUND, C2SFundMsg.EM_CS_FUND_BUY_REQ)]
    void OnBuyFund(ValueList args)
    {
        // Bit 0 is set once the fund is bought, so it can't be paid for twice.
        if (!MayTake((Object.Long(Fund) & 1) == 0))
            return;
        // Gold is asked for only when the VIP level is high enough, and a failed payment leaves
        // the flag as it was.
        if (Object.Int("VipLevel") < Constant("fund_need_vip"))
            Notify(FundNeedsVip);
        else if (!AddMoney(CapitalType.CAPITAL_GOLD, -Constant("fund_cost")))
            Notify(TooPoorForFund);
        else
        {
            Object.Set(Fund, Object.Long(Fund) | 1);
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FUND, (int)S2CFundMsg.EM_SC_FUND_BUY_RSP);
        }
    }

    [Request(CLIENT_CUSTOMMSG_FUND, C2SFundMsg.EM_CS_FUND_DRAW_REQ)]
    void OnTakeFromFund(ValueList args)
    {
        var (number, flag) = (args.GetInt32(1, 0), Object.Long(Fund));
        // The range is checked before the cast and the shift: 65537 would become row 1 as a short,
        // and 0 would stand for the purchase bit.
        var row = number is > 0 and <= LastFundRow ? World.Tables.Get<fund_itemsData>().GetTemplate((short)number, allowNull: true) : null;
        if (!MayTake(row is not null && (flag & 1) != 0 && !CRoleObject.HasFundBit(flag, number) && Object.Int("Level") >= row.Level))
            return;
        // The shift goes before the or: with the fund bought (1), drawing row 3 gives 1 | 8 = 9.
        Object.Set(Fund, flag | 1L << number);
        GiveReward(row!.RewardID, isTold: false);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FUND, (int)S2CFundMsg.EM_SC_FUND_DRAW_RSP, number, row.RewardID);
    }

    // Codes

    const int RedeemCode = 4;

    [Request(CLIENT_CUSTOMMSG_GMCC_MSG, RedeemCode)]
    void OnCode(ValueList args)
    {
        // Spaces around the code and its case don't matter: " abc1 " is looked up as "ABC1".
        var typed = args.GetString(1, "").Trim().ToUpperInvariant();
        // A text that is too long isn't looked up and gets the same answer as an unknown code.
        var code = typed.Length <= LongestCode ? World.Tables.Get<GiftCodeData>().GetTemplate(typed, allowNull: true) : null;
        if (code is null || Record(UsedCodes).FindText(0, code.ID) >= 0)
        {
            Notify(code is null ? NoSuchCode : CodeUsed);
            return;
        }
        Record(UsedCodes).AddRow(code.ID);
        Notify(CodeGood);
        GiveReward(code.Reward);
    }

    // Coming back

    [NewDay]
    void WelcomeBack()
    {
        // A stored day of 0 means that none was noted yet, so a new role isn't welcomed back. Last
        // seen on day 100, a role is missed on day 107 but not on 106.
        if (Object.Int(PlayedDay) is > 0 and var last && World.Today - last >= DaysUntilMissed)
            Object.Set(WasMissed, 1);
        // Comes after the comparison, which needs the old day. WasMissed stays set until the gift
        // is taken.
        Object.Set(PlayedDay, World.Today);
    }

    [Request(CLIENT_RETURN_REWARD, C2SReturnRewardMsg.C2S_RETURN_REWARD_GET_REQ)]
    void OnTakeReturnGift(ValueList args)
    {
        if (!MayTake(Object.Int(WasMissed) == 1))
            return;
        var gift = Constant("return_reward");
        // Cleared before the reward, so a second request finds nothing to take.
        Object.Set(WasMissed, 0);
        GiveReward(gift, isTold: false);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RETURN_REWARD, (int)S2CReturnRewardMsg.S2C_RETURN_REWARD_GET_REV, gift);
    }
}
