namespace Vela.Client;

public static partial class UtilsItem // what rewards hold
{
    /// <summary>
    /// The pieces of a reward: its currencies, items, experience and money for the guild. Each keeps the rate of its kind for
    /// display. Nothing for an unknown reward.
    /// </summary>
    public static List<PackDataViewBaseItem> ConvertToList(int awardId, float radio, float expRate, float capRate, float guildRate) =>
        Pieces(awardId, radio, expRate, capRate, guildRate, limitJob: false);

    /// <summary>The same without what the role's job can't use.</summary>
    public static List<PackDataViewBaseItem> ConvertToListWithJob(int awardId, float radio, float expRate, float capRate, float guildRate) =>
        Pieces(awardId, radio, expRate, capRate, guildRate, limitJob: true);

    /// <summary>The pieces that two texts list: names of currencies and ids of items, with their amounts.</summary>
    public static List<PackDataViewBaseItem> ConvertToList(string? capitalStr, string? itemStr, float radio, bool limitJob)
    {
        var list = Capitals(capitalStr, radio);
        list.RemoveAll(static piece => piece.itemInfo is null);
        list.AddRange(Items(itemStr, radio, limitJob));
        return list;
    }

    /// <summary>The same for the role's job. An equipment's third part lists its extra properties, separated by "|".</summary>
    public static List<PackDataViewBaseItem> ConvertToListEquip(string? capitalStr, string? itemStr, float radio) =>
        [.. Capitals(capitalStr, radio), .. Items(itemStr, radio, limitJob: true)];

    /// <summary>Ids of items with their amounts.</summary>
    public static List<PackDataViewBaseItem> ConvertItemToList(string? itemStr) => [.. Items(itemStr, ratio: 1, limitJob: false, parts: 2)];

    /// <summary>Adds to the pieces of a list those of another: to the amount, where the list has the item already.</summary>
    public static void CombineList(List<PackDataViewBaseItem> totalList, List<PackDataViewBaseItem> secList)
    {
        foreach (var piece in secList)
            if (totalList.Find(other => other.itemInfo is { } info && info.strID == piece.itemInfo?.strID) is { } same)
                (same.stackNumber, same.expNumber, same.ratio) = (same.StackNumber + piece.StackNumber, same.ExpNumber + piece.ExpNumber, 1);
            else
                totalList.Add(piece);
    }

    static List<PackDataViewBaseItem> Pieces(int awardId, float radio, float expRate, float capRate, float guildRate, bool limitJob)
    {
        if (TemplateManager.GetTemplateData<RewardData>()?.GetTemplate(awardId) is not { } reward)
            return [];
        var list = Capitals(reward.Capitals, capRate);
        list.AddRange(Items(reward.Items, radio, limitJob));
        foreach (var (name, amount, _) in Entries(reward.Exp))
            list.Add(new() { itemInfo = GetItemInfo(GetExpStrId(name).ToString(), 0), expNumber = amount, ratio = expRate });
        if (reward.GuildCapital != 0)
            list.Add(new() { itemInfo = GetGuildMoneyInfo(), stackNumber = reward.GuildCapital, ratio = guildRate });
        return list;
    }

    static List<PackDataViewBaseItem> Capitals(string? capitals, float ratio) =>
    [
        .. Entries(capitals).Select(entry => new PackDataViewBaseItem
        {
            itemInfo = GetItemInfo(GetCapitalStrId(entry.Name).ToString(), 0), stackNumber = int.CreateSaturating(entry.Amount), ratio = ratio,
        }),
    ];

    static IEnumerable<PackDataViewBaseItem> Items(string? items, float ratio, bool limitJob, int parts = 0)
    {
        foreach (var (id, amount, further) in Entries(items))
        {
            if (parts != 0 && further.Length != parts - 2)
                continue;
            var count = int.CreateSaturating(amount);
            var info = GetNamed(id, count);
            if (limitJob && !SuitsJob(info))
                continue;
            if (info is EquipItemInfo { IsEquip: true } equipment && further is [var extras])
                equipment.strModifyPackage = extras.Replace('|', ',');
            yield return new() { itemInfo = info, stackNumber = count, ratio = ratio };
        }
    }

    /// <summary>The role's job can use it.</summary>
    public static bool SuitsJob(ItemInfo? info) => info is not null && (info.iClasslimit is 0 or ItemInfo.AnyClass || info.iClasslimit == ObjectManager.mRole?.job);

    /// <summary>Parts like "200001:3". What has no number is left out.</summary>
    static IEnumerable<(string Name, long Amount, string[] Further)> Entries(string? list)
    {
        foreach (var entry in (list ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (entry.Split(':') is [var name, var number, .. var further] && long.TryParse(number, out var amount))
                yield return (name, amount, further);
    }
}
