/*
 * Lets a player sign in for a gift on each day of the month. BeginMonth empties the record and
 * resets the count and the free make-ups when the month changes. OnSign checks the day, takes a
 * free make-up or gold for a missed one, and then records it and gives the reward. The other
 * handlers only tell the client how things stand.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;

namespace Vela.Server;

/// <summary>A gift for each day of the month. Who has missed some makes up for them, a few times for nothing and then for gold.</summary>
static class SignIn
{
    const string Free = "FillCheckTimes", Signed = "CumulativeDay", Month = "SignInMonth";
    const int FreeEachMonth = 2, NotNow = 632201, TooPoor = 632302;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(DataViewRecordNameDefine.SignRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(Month);
    }

    [NewDay]
    static void BeginMonth(Player player)
    {
        var today = player.World.Date;
        // Gives each month its own number, also across years: December 2024 is 24300 and January
        // 2025 is 24301. Comparing the month alone would miss an absence of exactly a year.
        if (today.Year * 12 + today.Month is var month && player.Object.Int(Month) != month)
        {
            player.Object.Set(Month, month);
            player.Record(DataViewRecordNameDefine.SignRecord).Clear();
            player.Object.Set(Signed, 0);
            player.Object.Set(Free, FreeEachMonth);
        }
        // Tells a player who is in the game when the day turns; otherwise the client learns it
        // through OnAsk.
        if (player.IsReady)
            TellDay(player);
    }

    static bool IsSigned(Player player, int day) => player.Record(DataViewRecordNameDefine.SignRecord).FindRow(day) >= 0;
    static void Tell(Player player, STCSignInMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SIGN_IN, [(int)what, .. arguments]);

    /// <summary>
    /// The last number is the day that can be signed now: on the 14th it is 14, and 0 once that is
    /// done.
    /// </summary>
    static void TellDay(Player player) =>
        Tell(player, STCSignInMsg.S2C_SIGN_IN_REPLY_VERSION_INFO, player.Object.Int(Signed), IsSigned(player, player.World.Date.Day) ? 0 : player.World.Date.Day);

    [Request(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_REQUEST_VRESION_INFO)]
    static void OnAsk(Player player, ValueList args)
    {
        TellDay(player);
        player.Did(new Trying("gifts"));
    }

    /// <summary>
    /// Sends how many free make-ups are used, not how many are left: with 1 left of 2, it sends 1.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_GET_FILL_SIGNIN_TIMES)]
    static void OnAskForTimes(Player player, ValueList args) => Tell(player, STCSignInMsg.S2C_SING_IN_REPLY_FILL_SIGNIN_TIMES, FreeEachMonth - player.Object.Int(Free));

    [Request(CLIENT_CUSTOMMSG_SIGN_IN, CTSSignInMsg.C2S_SIGN_IN_REGISTER)]
    static void OnSign(Player player, ValueList args)
    {
        var (isLater, day, today) = (args.GetInt32(1, 0) == 1, args.GetInt32(2, 0), player.World.Date);
        var gift = player.World.Tables.Get<signinData>().GetCurMonthSignData(today.Year, today.Month)?.Find(row => row.Day == day);
        // On the 10th, day 9 passes only as a make-up and day 10 only as a normal sign-in; day 11
        // passes as neither.
        if (gift is null || IsSigned(player, day) || (isLater ? day >= today.Day : day != today.Day))
        {
            player.Notify(NotNow);
            return;
        }
        // Free make-ups go first, and gold is asked for only when none is left. Both come before
        // the day is recorded, so a failed payment leaves it open.
        if (isLater && player.Object.Int(Free) > 0)
            player.Object.Set(Free, player.Object.Int(Free) - 1);
        else if (isLater && !player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -player.Constant("SignInSpend")))
        {
            player.Notify(TooPoor);
            return;
        }
        var vip = player.Object.Int("VipLevel");
        // With a VipMultiLevel of 3, VIP 2 gets the reward once and VIP 3 twice; 0 or 1 there
        // doubles it for nobody.
        var times = gift.VipMultiLevel > 1 && vip >= gift.VipMultiLevel ? 2 : 1;
        player.Record(DataViewRecordNameDefine.SignRecord).AddRow(day, vip, isLater ? 1 : 0);
        player.Object.Set(Signed, player.Object.Int(Signed) + 1);
        player.GiveReward(gift.RewardID, times, isTold: false);
        Tell(player, STCSignInMsg.S2C_SIGN_IN_SUCCESS, day, gift.RewardID, times);
    }
}
