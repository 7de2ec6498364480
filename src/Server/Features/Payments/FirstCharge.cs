/*
 * Keeps a row for each step that a player's payments have reached, and gives out its reward on
 * request. Reach adds rows that wait, and Take turns a waiting one into a taken one. The row stays
 * afterwards, which keeps the step from being reached again.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>How much has to be paid in all for a step of <see cref="FirstChargeData"/>; 0 for any payment.</summary>
public sealed class ChargeGoalTpl : ITemplate<int>
{
    public int ID;
    public float Paid;

    public int GetKey() => ID;
}

public sealed class ChargeGoalData : TemplateDict<int, ChargeGoalTpl>;

/// <summary>The steps of payments: who has reached one may take what comes with it, once.</summary>
static class FirstCharge
{
    const int Waits = 0, Taken = 1, StateColumn = 1;
    const int Refused = 1;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(DataViewRecordNameDefine.FrontPayAwardRec, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>
    /// Player.Book raises TotalPay before it reports the payment, so the sum includes it. One
    /// payment can reach several steps: with 30 in all, goals of 0, 10 and 30 get a row, and 50
    /// doesn't.
    /// </summary>
    [Deed]
    static void Reach(Player player, Payment payment)
    {
        var steps = player.Record(DataViewRecordNameDefine.FrontPayAwardRec);
        foreach (var goal in player.World.Tables.Get<ChargeGoalData>().GetData())
            if (player.Object.Float("TotalPay") >= goal.Paid && steps.FindRow(goal.ID) < 0)
                steps.AddRow(goal.ID, Waits);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, C2S_Commerce_Sub_Msg.CS_SHOP_PEEK_PAYED_REWARD)]
    static void Take(Player player, ValueList args)
    {
        var steps = player.Record(DataViewRecordNameDefine.FrontPayAwardRec);
        var row = steps.FindRow(args.GetInt32(1, 0));
        if (row < 0 || steps.GetRow(row)!.GetInt32(StateColumn, 0) != Waits || player.World.Tables.Get<FirstChargeData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is not { } step)
        {
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_COMMERCE, (int)CommerceOptResult.SC_SHOP_RET_PEEK_PAYED_REWARD, Refused);
            return;
        }
        // Marked before the reward is given, so that asking again is refused.
        steps.SetInt(row, StateColumn, Taken);
        player.GiveReward(step.RewardPackageID, times: 1);
    }
}
