/*
 * Estimates incomes and prices from the tables, without playing the hour. Run logs in one player
 * and gives it each level in turn; for each, Show clears _income and _wanted, has Hunt, Reward,
 * TasksOfDay and Gifts add what comes in, and has Shops and Growth name what one could buy. Money
 * by money it then divides the dearest price by the evening's sum, prints a line and, but for two
 * kinds, reports whether the evenings lie within the limits.
 */
using Vela.Client;
using Vela.Drive;
using Vela.Server;
using static Vela.Client.MoneyRecordData;

namespace Vela.Bench;

/// <summary>
/// Reads from the tables what an evening of an hour brings at some levels, and for how many of them one saves for the dearest thing
/// that each kind of money buys there. A money that is gone at once, or that nobody can spend, has missed its target.
/// </summary>
[Bench("money", "what an evening of an hour brings of each kind of money, and for how many evenings one saves for the dearest thing")]
sealed class MoneyBench : IBench
{
    const double FewestEvenings = 1.25, MostEvenings = 60;

    static readonly int[] Levels = [10, 20, 30, 50, 80];

    Tables _tables = null!;
    Player _anybody = null!;
    /// <summary>
    /// Hunt, TasksOfDay, Shops and Growth read it, so it has to be set before Show is called.
    /// </summary>
    int _level;
    readonly Dictionary<CapitalType, Dictionary<string, double>> _income = [];
    readonly Dictionary<CapitalType, (string What, double Price)> _wanted = [];

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Folder = folder }))
        {
            _tables = game.Server.World.Tables;
            var told = new StringWriter();
            if (!new Scenario(game, told, shots: null).Play(["login Ann pw", "wait panel PlayerMainPanel"]))
                throw new InvalidOperationException(told.ToString());
            _anybody = game.Server.World.Players.First(static player => player.HasClient);
            foreach (var level in Levels)
            {
                game.Server.World.Console.Run($"level {_level = level}", _anybody);
                Show(report, level);
            }
        }
        Directory.Delete(folder, recursive: true);
    }

    void Show(Report report, int level)
    {
        _income.Clear();
        _wanted.Clear();
        Hunt();
        // Both ends count: an entry from 20 to 30 is taken at 20 and at 30.
        foreach (var (what, reward, from, until, times) in Scenario.Evening)
            if (level >= from && level <= until)
                Reward(what, reward, times);
        TasksOfDay();
        Gifts();
        Shops();
        Growth();
        Console.WriteLine($"  level {level}");
        // Only kinds with some income come here. Add drops amounts of zero or less, so the sum is
        // above zero and can be divided by.
        foreach (var (money, sources) in _income.OrderBy(static pair => pair.Key))
        {
            var sum = sources.Values.Sum();
            var name = TextManager.GetString(UtilsItem.GetCapitalStrId(money), TextManager.StringType.ItemName);
            var from = string.Join(", ", sources.OrderByDescending(static source => source.Value).Take(4).Select(static source => $"{source.Key} {source.Value:0}"));
            // A money with nothing to buy gets price 0, which makes 0 evenings and so misses the
            // lower limit. A price of 6,000 against 400 an evening makes 15.
            var (what, price) = _wanted.GetValueOrDefault(money, ("nothing", 0));
            var evenings = price / sum;
            Console.WriteLine($"    {name,-16}{sum,8:0}  {from,-62}{what} {price:0}: {evenings:0.0} evenings");
            if (money is not (CapitalType.CAPITAL_GOLD or CapitalType.CAPITAL_TSILVER)) // these come from other players and from outside
                report.Count($"{name} at {level}: out of a {FewestEvenings} to {MostEvenings} evenings' reach", evenings is >= FewestEvenings and <= MostEvenings ? 0 : 1, 0);
        }
    }

    /// <summary>
    /// Amounts from the same source add up, so a source may be named many times for one evening.
    /// </summary>
    void Add(CapitalType money, string source, double amount)
    {
        if (amount <= 0)
            return;
        var sources = _income.TryGetValue(money, out var known) ? known : _income[money] = [];
        sources[source] = sources.GetValueOrDefault(source) + amount;
    }

    /// <summary>
    /// Keeps only the dearest thing. A money not yet known counts as price 0, so the first price
    /// above 0 is taken, and of equal prices the first stays.
    /// </summary>
    void Want(CapitalType money, string what, double price)
    {
        if (price > _wanted.GetValueOrDefault(money).Price)
            _wanted[money] = (what, price);
    }

    // What comes in

    void Hunt()
    {
        var foes = _tables.Get<OfflineWorkAwardData>().GetTpl(_level)!.Foes.Split(',').Select(int.Parse).ToArray();
        // Victories are shared evenly among the kinds of foe: 120 of them over 3 kinds make 40
        // each.
        var times = Scenario.MinutesOfHunting * Scenario.VictoriesEachMinute(_level) / foes.Length;
        foreach (var row in _tables.Get<LootData>().GetData().Where(row => foes.Contains(row.Npc)))
        {
            // The expected number, with the mean of least and most: 40 victories, a chance of .1
            // and 1 to 3 pieces make 40 * .1 * 4 / 2 = 8.
            var count = times * row.Chance * (row.Least + row.Most) / 2;
            if (row.Item == "COPPER")
            {
                Add(CapitalType.CAPITAL_COPPER, "beasts", count);
                continue;
            }
            // The first case that fits decides. A thing whose level guard fails, such as a rune
            // below 24, goes on to the later cases and may still be sold as a leftover; null fits
            // none.
            switch (_anybody.Describe(row.Item))
            {
                case RuneItemInfo rune when _level >= 24:
                    Add(CapitalType.CAPITAL_RUNE, "beasts", count * (_tables.Get<RuneUpLevelData>().Find(rune.upType, 1)?.TotalExp ?? 0));
                    Add(CapitalType.CAPITAL_RUNE_CREAM, "beasts", count * rune.iColorLevel * 5);
                    break;
                case MuhonItemInfo echo when _level >= 20:
                    Add(CapitalType.CAPTIAL_MUHON, "beasts", count * (_tables.Get<MuhonUpLevelData>().GetTemplate(echo.upType)?.GetItems()[0].DecGet ?? 0));
                    break;
                case SpiritEquipItemInfo { slotType: > 0 } spirit when _level >= 21:
                    Add(CapitalType.CAPITAL_SPIRIT, "beasts", count * spirit.decompose);
                    break;
                case CatalogItemInfo card when _level >= 17:
                    Add(CapitalType.CAPTIAL_CATALOG, "beasts", count * card.decomposeScore);
                    break;
                // Has to stand before the other two cases of gear, or pieces for another job would
                // be counted as sold or smelted.
                case EquipItemInfo { IsEquip: true } gear when !_anybody.IsForJob(gear):
                    break;
                case EquipItemInfo { IsEquip: true } gear when _level < 25: // later on a servant smelts it
                    Add(CapitalType.CAPITAL_COPPER, "gear", count * gear.iSellPrice);
                    break;
                case EquipItemInfo { IsEquip: true } gear:
                    Add(CapitalType.CAPITAL_SMELT, "gear", count * gear.SmeltPoint);
                    break;
                case { } thing when thing.IsSpareAt(_level):
                    Add(CapitalType.CAPITAL_COPPER, "leftovers", count * thing.iSellPrice);
                    break;
            }
        }
    }

    /// <summary>
    /// A reward id that the table doesn't hold adds nothing.
    /// </summary>
    void Reward(string what, int id, double times, float rate = 1)
    {
        if (_tables.Get<RewardData>().GetTemplate(id, allowNull: true) is { } reward)
            Money(what, reward.Capitals, times * rate);
    }

    /// <summary>
    /// The list holds pairs of name and amount, as in name:amount,name:amount, where a name is
    /// either that of a money or the number of an item. For a number, the way from item to money
    /// and back must end at the same item, which leaves out items that stand for no money.
    /// </summary>
    void Money(string what, string list, double times)
    {
        foreach (var (name, amount) in TemplateUtilTools.FormatKeyNumber(list, [','], [':']))
            if (UtilsItem.GetCapitalStrId(name) is > 0 and var named)
                Add(UtilsItem.GetCapitalTypeById(named), what, amount * times);
            else if (int.TryParse(name, out var item) && UtilsItem.GetCapitalTypeById(item) is var money && UtilsItem.GetCapitalStrId(money) == item)
                Add(money, what, amount * times);
    }

    void TasksOfDay()
    {
        var limit = _tables.Get<TaskConfigData>().GetTemplate((int)TaskType.TaskTypes.TASK_TYPE_DAILY)!.LimitNum;
        var tasks = Player.TasksOfDay(_tables, _level);
        // Each task counts for its share of a day: with 10 allowed out of 40, each counts a
        // quarter, the mean of an even choice. Without tasks the loop doesn't run, so nothing is
        // divided by zero.
        foreach (var task in tasks)
            Reward("tasks", task.RewardID, limit / (double)tasks.Length, _tables.Get<DailyTaskRewardRateData>().GetTemplate(_level, allowNull: true)?.CapitalRate ?? 1);
        foreach (var bonus in _tables.Get<TaskBonusData>().GetData().Where(static bonus => bonus.TaskType == (int)TaskType.TaskTypes.TASK_TYPE_DAILY))
            Reward("tasks", bonus.ID, 1);
    }

    /// <summary>One of the day, one of the calendar, and prayers that cost nothing.</summary>
    void Gifts()
    {
        Money("gifts", _tables.Get<FreeAwardData>().GetData().First(static gift => gift.VipLevel == 0).Things, 1);
        var days = _tables.Get<signinData>().GetData().ToArray();
        // Each day counts for its share of the calendar, so together they make one gift of average
        // worth.
        foreach (var day in days)
            Reward("gifts", day.RewardID, 1.0 / days.Length);
        Add(CapitalType.CAPITAL_COPPER, "gifts", 2 * _tables.Get<BlessCopperData>().GetTemplate(1)!.Reward);
    }

    // What one saves for

    void Shops()
    {
        const int gear = 2;
        var suit = 0L;
        foreach (var type in Enum.GetValues<MessageDefine.ShopType>())
            foreach (var (rule, good) in _anybody.GoodsOf((int)type).Where(entry => entry.Rule.LevelLimit <= _level))
            {
                var (thing, price) = (_anybody.Describe(good.Item)!, ShopRules.Price(good.Price, good.Discount));
                Want(ShopRules.Of((int)type).Money, UtilsItem.GetName(thing), price);
                // A suit is the sum of all such pieces, so it is collected here and offered to
                // Want only after the loops.
                if (type == MessageDefine.ShopType.SHOP_TYPE_COPPER && rule.SubType1 == gear && thing is EquipItemInfo piece && _anybody.IsForJob(piece))
                    suit += price;
            }
        Want(CapitalType.CAPITAL_COPPER, "a new suit", suit);
    }

    /// <summary>The next level of all gear, as far as such roles have it, and the last levels of what else grows.</summary>
    void Growth()
    {
        const int stepsOfLevel = 3, runes = 6, echoes = 7;
        // Three steps make one level of gear: at level 20 last is 15, so steps 13, 14 and 15 are
        // summed and named +5.
        var last = _level switch { < 20 => 9, < 30 => 15, < 50 => 21, < 80 => 27, _ => 30 };
        Want(CapitalType.CAPITAL_COPPER, $"all gear +{last / stepsOfLevel}", _tables.Get<EquipStrengthenData>().GetData().Where(step => step.Level > last - stepsOfLevel && step.Level <= last)
            .Sum(static step => (double)TemplateUtilTools.IntParse(step.sCapitals.Split(':')[1])));
        // Takes the kind of rune whose levels cost the most in total, six times over.
        Want(CapitalType.CAPITAL_RUNE, "all runes at their best", runes * _tables.Get<RuneUpLevelData>().GetData().GroupBy(static level => level.UpType).Max(static kind => kind.Sum(static level => level.UpExp)));
        Want(CapitalType.CAPITAL_RUNE_CREAM, "a bright rune", _tables.Get<RuneComposeData>().GetData().Max(static recipe => recipe.Price.Amount));
        Want(CapitalType.CAPTIAL_MUHON, "all echoes at their best", echoes * _tables.Get<MuhonUpLevelData>().GetData().Max(static kind => kind.GetItems().Sum(static level => level.UpCost)));
        Want(CapitalType.CAPTIAL_CATALOG, "a rare card", _tables.Get<CatalogCardData>().GetData().Max(static card => card.composeScore));
        Want(CapitalType.CAPITAL_GUILD_DONATE, "a skill of the guild", _tables.Get<GuildSkillLevelUpCostData>().GetData().Max(static cost => TemplateUtilTools.IntParse(cost.CostCapital.Split(':')[1])));
    }
}
