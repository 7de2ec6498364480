/*
 * Counts the days on which a role plays and gives a gift for each day reached. CountDay raises
 * LoginDays on a new day; Take compares it with the day asked for and notes that day in the
 * record, so it can't be taken again.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>Gifts for the first seven days on which a role plays, each once.</summary>
static class SevenDays
{
    const int NotNow = 632201;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(DataViewRecordNameDefine.SevenDayRecord, OUTER_TYPE_DWORD);

    [NewDay]
    static void CountDay(Player player) => player.Object.Set("LoginDays", player.Object.Int("LoginDays") + 1);

    /// <summary>As if it had played on so many days.</summary>
    [Command("logindays DAYS")]
    static void SetDays(Player player, int days) => player.Object.Set("LoginDays", days);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SEVEN_DAY_LOGIN, C2SSevenDayMsg.C2S_SEVEN_DAY_LOGIN_GET_REWARD)]
    static void Take(Player player, ValueList args)
    {
        var (day, taken) = (args.GetInt32(1, 0), player.Record(DataViewRecordNameDefine.SevenDayRecord));
        // Days may be taken late and in any order: with LoginDays at 5, day 2 is still open but
        // day 6 isn't. The count runs on without limit, and the table decides which days have a
        // gift.
        if (player.World.Tables.Get<seven_day_loginData>().GetTemplate(day, allowNull: true) is not { } gift || player.Object.Int("LoginDays") < day || taken.FindRow(day) >= 0)
        {
            player.Notify(NotNow);
            return;
        }
        taken.AddRow(day);
        player.GiveReward(gift.RewardID, isTold: false);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SEVEN_DAY_LOGIN, (int)S2CSevenDayMsg.S2C_SEVEN_DAY_LOGIN_GET_REWARD, day, gift.RewardID);
    }
}
