using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.RankManager;

namespace Vela.Server;

public partial class Player // its place in rankings
{
    /// <summary>Among those who are in the world. The first place is 0, none is -1.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_RANKING, ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK)]
    void OnOwnPlace(ValueList args)
    {
        var isKnown = args.GetString(1, "") == "player_fight_power_rank_list";
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RANKING, (int)ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK,
            isKnown ? World.Players.Count(other => other.Object.Int("BattleAbility") > Object.Int("BattleAbility")) : -1, isKnown ? World.Players.Count() : 0);
    }
}
