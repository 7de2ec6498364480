using static Vela.Client.MessageDefine;

namespace Vela.Drive;

public sealed partial class Scenario // evenings of somebody who has an hour
{
    /// <summary>What the hour has room for beside hunting and the tasks of the day: its reward, from and until which level, and how often.</summary>
    public static readonly (string What, int Reward, int From, int Until, double Times)[] Evening =
    [
        ("carts", 514002, 10, 19, 2), ("carts", 514012, 20, 29, 2), ("carts", 514022, 30, 999, 2), ("treasure", 10010002, 6, 999, 1), ("trials", 170001, 6, 999, 1),
        ("guild", 18001, 7, 999, 1), ("guild", 800101, 7, 999, 10), ("exam", 20902, 11, 999, 1), ("vaults", 260101, 12, 999, 1), ("vaults", 260103, 23, 999, 1),
        ("arena", 627202, 13, 999, 5), ("arena", 627213, 13, 999, 1), ("bull", 1020001, 13, 999, 1), ("flags", 627103, 16, 999, 1), ("matches", 627401, 18, 999, 3),
        ("tower", 260125, 24, 999, 1), ("chaos", 627122, 26, 999, 1),
        ("points", 20801, 6, 999, 1), ("points", 20802, 6, 999, 1), ("points", 20803, 6, 999, 1), ("points", 20804, 6, 999, 1), ("points", 20805, 10, 999, 1),
        ("week", 1114101, 11, 999, 1 / 7.0), ("week", 1114102, 11, 999, 1 / 7.0), ("week", 1114103, 11, 999, 1 / 7.0),
    ];

    public const int MinutesOfHunting = 30;

    /// <summary>Measured with roles in the gear of their level: it takes less and less time to fell the beasts of the last ground.</summary>
    public static double VictoriesEachMinute(int level) => 11 + Math.Clamp(level - 30, 0, 30) * .3;

    /// <summary>
    /// Takes what the day gives, buys and wears what helps, puts the rest into stronger gear and sells what doesn't help. Events and hunts aren't played: the console
    /// gives what they bring. Tells the level, the copper earned and in hand, the bag and the storage, the letters left lying, and the tasks of the day.
    /// </summary>
    [Step("evening NUMBER")]
    void PlayEvening(int number)
    {
        MessageHandler.OnLogicPickAllMail();
        MessageHandler.OnRequestSign(0, 0);
        Role.GetFreeAward(1);
        game.Run(1);
        var tasks = string.Join(' ', Tasks());
        var earned = 0L;
        const int rounds = 3;
        for (var round = 0; round < rounds; round++)
        {
            var before = Copper;
            var foes = TemplateManager.GetTemplateData<OfflineWorkAwardData>()!.GetTpl(Role.mLevel)!.Foes.Split(',');
            foreach (var foe in foes)
                Step($"server victories {foe} {(int)(MinutesOfHunting * VictoriesEachMinute(Role.mLevel) / foes.Length / rounds)}");
            foreach (var (_, reward, from, until, times) in Evening)
                for (var i = 0; i < (round == 0 ? (int)Math.Floor(times) : 0); i++)
                    if (Role.mLevel >= from && Role.mLevel <= until)
                        game.Server.World.Console.Run($"reward {reward}");
            MessageHandler.OnLogicSellAll();
            game.Run(.5f);
            earned += Copper - before;
            Spend();
        }
        var late = Copper;
        MessageHandler.OnLogicPickAllMail(); // the evening's last letters
        game.Run(.5f);
        earned += Copper - late;
        Spend();
        UIManager.HideAllTop();
        var bag = Role.GetPackageItemData();
        output.WriteLine($"           | {number} | {Role.mLevel} | {earned} | {Copper} | {bag.mPackItems.Count} + {Role.GetTempPackageItemData().mPackItems.Count} | {Role.mMailsListData.Count(static mail => mail.HoldsThings)} | {tasks} |");
    }

    static CRoleObject Role => ObjectManager.mRole ?? throw new StepFailed("there is no role in the world");
    static long Copper => Role.moneyData.MCopper;

    /// <summary>All tasks of the day, done one after the other.</summary>
    List<int> Tasks()
    {
        var done = new List<int>();
        while (Role.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_DAILY) is [{ TaskID: var task }, ..] && done.Count < 20)
        {
            done.Add(task);
            Step($"server finish {task}");
            MessageHandler.OnLogicTaskSubmit(task, 0);
            game.Run(.3f);
        }
        return done;
    }

    /// <summary>First what is better than what the role wears, then whetstones, then steps for whatever has the fewest.</summary>
    void Spend()
    {
        const int gear = 2, one = 1, whetstone = 5;
        const string insight = "200003";
        foreach (var scroll in Role.GetPackageItemData().GetListByItemId(insight))
            MessageHandler.OnLogicUseItem(scroll.uniqueId, scroll.StackNumber);
        Wear();
        foreach (var good in (Role.GetShopGoods(ShopPage.TSilverShop, gear, one) ?? []).ToArray())
            if (good.ItemInfo is EquipItemInfo info && good.costNomal <= Copper && good.limitLevel <= Role.mLevel && UtilsItem.CanWear(info) && UtilsItem.BeatsWorn(info, UtilsProp.GetEquipBattleAbility(info)))
            {
                MessageHandler.OnLogicBuyShop((int)ShopType.SHOP_TYPE_COPPER, good.index, one);
                game.Run(.3f);
                Wear();
            }
        MessageHandler.OnLogicBuyShop((int)ShopType.SHOP_TYPE_COPPER, whetstone, 20);
        game.Run(.3f);
        for (var stuck = new HashSet<int>(); ;)
        {
            var next = Enumerable.Range(1, ItemDefine.EQUIPNUM).Where(place => !stuck.Contains(place) && UtilsItem.GetEquipInfoByIdx(place) is not null).OrderBy(UtilsItem.GetEquipStrenCurLv).FirstOrDefault();
            if (next == 0)
                break;
            var before = Copper;
            MessageHandler.OnLogicStrenEquip(0, next);
            game.Run(.2f);
            if (Copper == before)
                stuck.Add(next);
        }
    }

    void Wear()
    {
        foreach (var piece in Role.GetPackageItemData().mPackItems.Values.ToArray())
            if (piece.itemInfo is EquipItemInfo { IsEquip: true } info && UtilsItem.CanWear(info) && UtilsItem.BeatsWorn(info, piece.battleAbility))
            {
                MessageHandler.OnLogicDressEquip(piece, -1);
                game.Run(.3f);
            }
    }
}
