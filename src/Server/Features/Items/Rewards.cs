using Vela.Client;

namespace Vela.Server;

public partial class Player // rewards of the data
{
    const int FirstReward = 0, ListOfRewards = 1;

    [Command("reward [ID]")]
    void GiveReward(int id = FirstReward)
    {
        var reward = World.Tables.Get<RewardData>().GetTemplate(id, allowNull: true) ?? throw new ArgumentException("the data has no such reward");
        var (money, items, exp) = (Amounts(reward.Capitals), Amounts(reward.Items), Amounts(reward.Exp));
        foreach (var (name, amount) in money)
            AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name)), amount);
        foreach (var (item, count) in items)
            Give(item, count);
        foreach (var (_, amount) in exp)
            AddExp(amount);
        if (id == FirstReward)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GET_ITEM); // clients know what that is
        else
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND,
                [ListOfRewards, money.Count + items.Count + exp.Count, .. money.Concat(items).Concat(exp).SelectMany(static piece => new object[] { piece.Key, 0, piece.Value })]);
    }

    static Dictionary<string, int> Amounts(string list) => TemplateUtilTools.FormatKeyNumber(list, [','], [':']);
}
