/*
 * Hands out the reward of a level milestone when a client asks for it by id. An unknown id, one
 * without a reward, one not reached and one already taken all get the same notice.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>What levels and rebirths bring, each once.</summary>
static class Milestones
{
    const string Taken = DataViewRecordNameDefine.LvRewardRecord;
    const int NotNow = 632201;

    [Schema]
    static void Declare(ServerSchema schema) => schema.AddRecord(Taken, OUTER_TYPE_DWORD);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, C2SLevelUpGiftMsg.C2S_GET_LEVEL_REWARD_REQUEST)]
    static void Take(Player player, ValueList args)
    {
        if (player.World.Tables.Get<LevelRewardData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is not { RewardID: not 0 } milestone
            || !milestone.IsReached(player.Level, player.Rebirths) || player.Record(Taken).FindRow(milestone.ID) >= 0)
        {
            player.Notify(NotNow);
            return;
        }
        // Noted before the reward is given, so a second request finds the row and is refused.
        player.Record(Taken).AddRow(milestone.ID);
        player.GiveReward(milestone.RewardID);
    }
}
