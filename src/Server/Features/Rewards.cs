/*
 * Gives the one reward whose row the client shows, on command: money first, then things, then
 * experience, and at last the message that makes the client show it.
 */
using Vela.Client;

namespace Vela.Server;

public partial class Player // rewards of the data
{
    /// <summary>What the client shows for <see cref="CallbackDefine.SERVER_CUSTOMMSG_GET_ITEM"/>.</summary>
    const int ShownReward = 0;

    [Command("reward")]
    void GiveReward()
    {
        var reward = World.Tables.Get<RewardData>().GetTemplate(ShownReward) ?? throw new ArgumentException("the data has no such reward");
        foreach (var (name, amount) in Amounts(reward.Capitals))
            AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name)), amount);
        foreach (var (item, count) in Amounts(reward.Items))
            Give(item, count);
        foreach (var (_, exp) in Amounts(reward.Exp))
            AddExp(exp);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GET_ITEM);
    }

    /// <summary>
    /// Splits "A:5,B:10" into A with 5 and B with 10. The wishing well reads its prizes with it,
    /// too.
    /// </summary>
    static Dictionary<string, int> Amounts(string list) => TemplateUtilTools.FormatKeyNumber(list, [','], [':']);
}
