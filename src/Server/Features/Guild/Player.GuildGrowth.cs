/*
 * Turns a member's gifts into guild funds and merit, and turns these into pay, building levels,
 * skills and goods. Client requests enter at the On… methods, which test, change the player's or
 * guild's state and then answer. Gifts fill Guild.Funds, which pay for buildings, and the player's
 * CAPITAL_GUILD_DONATE money, which pays for skills and shop goods. Daily counts and flags are
 * named properties on Object, reset by the NewDay methods, while merit given per week is kept on
 * Membership. The bank's level bears on gifts and rewards, and the college's level caps the
 * skills.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.GuildBuildingType;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // gives to its guild, and is paid by it
{
    /// <summary>
    /// Names of properties on Object. SalaryWeek holds the number of the week in which salary was
    /// last taken; the other three are set anew each day.
    /// </summary>
    const string GiftsOfDay = "GuildDonateTimes", SignedIn = "GuildSignIn", HasSalary = "GuildTakeSalary", SalaryWeek = "GuildSalaryWeek";

    // What players are told, and what the log says
    const int GiftLocked = 618401, GiftsEnough = 618402, NoMoneyForGift = 618403, SignedInAlready = 618404, SalaryNone = 618405, SalaryTaken = 618406, SkillLocked = 618407,
        NoMerit = 618408, GoodGone = 618409, GiftLost = 618410;
    internal const int LogGift = 618421, LogBuilding = 618422;

    /// <summary>Weeks begin with Monday.</summary>
    int Week => World.Today / 7;

    /// <summary>
    /// Null without a guild, and also when the table has no row for the bank's level, so users of
    /// it must handle both.
    /// </summary>
    GuildBankLvConfigTpl? Bank => Guild is null ? null : World.Tables.Get<GuildBankLvConfigData>().GetTemplate(Guild.BuildingLevel(BUILD_BUILDING_TYPE_BANK), allowNull: true);

    /// <summary>
    /// The paid week is declared as kept because RenewGuildDay compares it with the present week;
    /// the daily flag alone couldn't tell when a salary falls due.
    /// </summary>
    [Schema]
    static void DeclareGuildGrowth(ServerSchema schema) => schema.KeepProperty(SalaryWeek);

    [NewDay]
    void RenewGuildDay()
    {
        Object.Set(GiftsOfDay, 0);
        Object.Set(SignedIn, 0);
        // Rebuilt rather than cleared, as pay is weekly: taken in week 100, it stays 1 on each new
        // day of week 100 and turns 0 when week 101 begins.
        Object.Set(HasSalary, Object.Int(SalaryWeek) == Week ? 1 : 0);
        if (IsReady)
            TellSalary(); // another week may have begun
    }

    /// <summary>Merit is spent again; members see what somebody has earned in all.</summary>
    void CountMerit(long amount)
    {
        if (Membership is not { } member)
            return;
        // The sum is a long because the amount is one, and it is capped before the cast so that it
        // can't wrap: 2,147,483,000 + 1,000 becomes 2,147,483,647.
        member.Merit = (int)Math.Min(member.Merit + amount, int.MaxValue);
        Guild!.Changed();
    }

    // Gifts

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_DONATE)]
    void OnGiveToGuild(ValueList args)
    {
        // A kind that isn't in the table gives null, which WhyNotGive answers with GiftLocked.
        var kind = World.Tables.Get<GuildDonateConfigData>().GetTemplate(args.GetInt32(1, 0), allowNull: true);
        // This call also takes the price, as its last test, so a refused gift costs nothing. Once
        // it returns null the player has paid: call it once per gift, and don't add a way out
        // between here and the rewards.
        if (WhyNotGive(kind) is { } reason)
        {
            Notify(reason);
            TellOfGuild(SC_GUILD_DONATE_RESULT, 0);
            return;
        }
        Object.Add(GiftsOfDay, 1);
        // Merit is booked twice: under the week, from which salary is reckoned, and as money to
        // spend.
        Membership!.CountGift(kind!.RewardPlayerDonate, Week);
        AddMoney(CapitalType.CAPITAL_GUILD_DONATE, kind.RewardPlayerDonate);
        // The guild takes only what it has room for. With MostFunds 1000, Funds 950 and a
        // RewardGuild of 100, gift is 50 and the player is told that 50 were lost. Funds already
        // above the limit give 0, not a deduction. The player's own merit isn't cut.
        var gift = (int)Math.Clamp(Guild!.MostFunds - Guild.Funds, 0, kind.RewardGuild);
        Guild.AddFunds(gift);
        if (gift > 0)
            Guild.Note(GuildLogType.GLT_MEMBER_NEWS, LogGift, Name, gift);
        if (gift < kind.RewardGuild)
            Notify(GiftLost, kind.RewardGuild - gift);
        TellOfGuild(SC_GUILD_DONATE_RESULT, 1);
        TellSalary();
    }

    /// <summary>The notice that says why it can't give that; none once it has paid for it.</summary>
    int? WhyNotGive(GuildDonateTpl? kind) =>
        Guild is null ? GuildNotice.NoGuild
            : kind is null || !GuildGrowthRules.Takes(Bank, kind) ? GiftLocked
            : Object.Int(GiftsOfDay) >= (int)VipRight(VipRightType.vip_guild_donate_num) ? GiftsEnough
            : !AddMoney((CapitalType)kind.CapitalType, -kind.CapitalNumber) ? NoMoneyForGift
            : null;

    // Pay

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_SIGN_IN)]
    void OnSignIn(ValueList args)
    {
        // The bank's row is needed for the reward, so a player without a guild stops here as well
        // as one who has signed in today.
        if (Bank is not { } bank || Object.Int(SignedIn) != 0)
        {
            Notify(Guild is null ? GuildNotice.NoGuild : SignedInAlready);
            return;
        }
        Object.Set(SignedIn, 1);
        GiveReward(bank.SignInReward, isTold: false); // the client shows it by the bank's level
        TellOfGuild(SS_GUILD_SIGN_IN_SUC);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_SALARY_INFO)]
    void OnAskForSalary(ValueList args) => TellSalary();

    /// <summary>
    /// Sends last week's merit, which decides the salary that can be taken now, and then this
    /// week's, which counts for the next one.
    /// </summary>
    internal void TellSalary()
    {
        if (Membership is { } member)
            TellOfGuild(SC_GUILD_SALARY_INFO, member.GivenInWeek(Week - 1), member.GivenInWeek(Week));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_TAKE_SALARY)]
    void OnTakeSalary(ValueList args)
    {
        // Pay is always for the week before: in week 101 the tier comes from what was given in
        // week 100. No membership means no tier.
        var tier = Membership is { } member ? World.Tables.Get<GuildSalaryConfigData>().TierOf(member.GivenInWeek(Week - 1)) : null;
        // The week number is what bars a second salary; HasSalary only mirrors it as 0 or 1.
        if (tier is null || Object.Int(SalaryWeek) == Week)
        {
            Notify(Guild is null ? GuildNotice.NoGuild : tier is null ? SalaryNone : SalaryTaken);
            return;
        }
        Object.Set(SalaryWeek, Week);
        Object.Set(HasSalary, 1);
        // The tier's reward comes first and the bank's second, with 0 for a bank without a row.
        // Zeros aren't given out but stay in the array, because the answer sends both places.
        int[] rewards = [tier.SalaryReward, Bank?.SalaryReward ?? 0];
        foreach (var reward in rewards.Where(static reward => reward > 0))
            GiveReward(reward, isTold: false); // the client shows both together
        TellOfGuild(SC_GUILD_SALARY_TAKE_SUC, rewards[0], rewards[1]);
    }

    /// <summary>As if it had given so much last week, and not been paid for it.</summary>
    [Command("gavelastweek MERIT")]
    static void GaveLastWeek(Player player, int merit)
    {
        // In the assignment below, the whole right side is worked out before any field changes, so
        // GivenInWeek still reads the old record and this week's merit survives.
        var member = player.Membership ?? throw new ArgumentException("you are in no guild");
        (member.GivenBefore, member.Given, member.GaveIn) = (merit, member.GivenInWeek(player.Week), player.Week);
        player.Object.Set(SalaryWeek, 0);
        player.Object.Set(HasSalary, 0);
        player.TellSalary();
    }

    /// <summary>The office has tasks of the guild paid better.</summary>
    DailyTaskRewardRateTpl? GuildTaskRate =>
        Guild is not null && World.Tables.Get<GuildOfficeConfigData>().GetTemplate(Guild.BuildingLevel(BUILD_BUILDING_TYPE_OFFICE), allowNull: true)?.TaskRewardRate is { } rate
            ? new() { ExpRate = rate, CapitalRate = rate } : null;

    // Buildings

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_BUILDING_LEVEL_UP)]
    void OnRaiseBuilding(ValueList args)
    {
        if (GuildWith(GuildPriv.GUILD_PRIV_BUILDING_LEVEL_UP) is not { } guild)
            return;
        var type = (GuildBuildingType)args.GetInt32(1, 0);
        // The row of the level to be reached, or null if there is none. WhyNotRaise must never
        // report success for null, since the code after it relies on the row.
        var next = World.Tables.Get<GuildBuildingLevelUpConfigData>().Find((int)type, guild.BuildingLevel(type) + 1);
        var result = GuildGrowthRules.WhyNotRaise(next, guild.Level, guild.Funds);
        if (result == GuildBuildingErr.BUILD_LVUP_RET_SUCCESS)
        {
            guild.AddFunds(-next!.CostCapital);
            guild.Raise(type);
            guild.Note(GuildLogType.GLT_GUILD_NEWS, LogBuilding, Name, $"GuildBuilding{(int)type}", next.Level);
            // Everybody in the guild hears of the new level and the funds left, cut to what an int
            // holds. The result below goes to the asker alone, success or not.
            guild.Tell(SC_GUILD_BUILDING_LVUP_BROADCAST, (int)type, next.Level, (int)Math.Min(guild.Funds, int.MaxValue));
        }
        TellOfGuild(SS_GUILD_BUILDING_LEVEL_UP, (int)result);
    }

    // Skills

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_GET_SKILL_LIST)]
    void OnGuildSkills(ValueList args) => TellGuildSkills();

    internal void TellGuildSkills()
    {
        // A flat list of pairs, the skill's ID and then the highest level the college allows, not
        // the level this player has learnt. Skill 7 with a cap of 3 is sent as 7, 3.
        if (Guild is not null)
            TellOfGuild(SC_GUILD_SKILL_LIST, [.. World.Tables.Get<GuildSkillInfoData>().GetData().SelectMany(skill => new object[] { skill.SkillID, HighestGuildSkill(skill.SkillID) })]);
    }

    /// <summary>
    /// Needs a guild: callers test Guild first.
    /// </summary>
    int HighestGuildSkill(int skill) => World.Tables.Get<GuildSkillConfigData>().HighestLevel(skill, Guild!.BuildingLevel(BUILD_BUILDING_TYPE_COLLEGE));

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_SKILL_LEVEL_UP)]
    void OnLearnGuildSkill(ValueList args)
    {
        var skill = args.GetInt32(1, 0);
        // Skills rise one level per request; the client names only the skill.
        var level = PassiveLevel(skill) + 1;
        var cost = World.Tables.Get<GuildSkillLevelUpCostData>().Find(skill, level);
        // The order counts: the guild is tested before HighestGuildSkill needs it, and payment is
        // the last test, so nobody pays for a locked level.
        if (Guild is null)
            Notify(GuildNotice.NoGuild);
        else if (cost is null || level > HighestGuildSkill(skill))
            Notify(SkillLocked);
        else if (!AddMoney(CapitalType.CAPITAL_GUILD_DONATE, -GuildPrice.Amount(cost.CostCapital)))
            Notify(NoMerit);
        else
            SetPassiveLevel(skill, level); // which tells the client, too
    }

    // The shop

    [Schema]
    static void DeclareGuildStock(ServerSchema schema) => schema.KeepProperty("GuildBought_*");

    /// <summary>
    /// Counted by ItemID, not by the good's ID, so two goods with the same item share one count.
    /// The prefix must match the pattern declared above.
    /// </summary>
    static string GuildBoughtOf(GuildShopConfigTpl good) => $"GuildBought_{good.ItemID}";
    /// <summary>
    /// Never below 0, even if the limit is lower than what was already bought.
    /// </summary>
    int GuildStock(GuildShopConfigTpl good) => Math.Max(0, good.MemberLimit - Object.Int(GuildBoughtOf(good)));

    /// <summary>
    /// Clearing the counts makes MemberLimit a limit per day.
    /// </summary>
    [NewDay]
    void RenewGuildStock()
    {
        foreach (var good in World.Tables.Get<GuildShopConfigData>().GetData())
            Object.Set(GuildBoughtOf(good), 0);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_SHOP_LIST)]
    void OnGuildShop(ValueList args)
    {
        // Without a guild the level is null and the comparison false, so the list is empty.
        var goods = World.Tables.Get<GuildShopConfigData>().GetData().Where(good => good.UnlockLevel <= Guild?.Level).ToArray();
        // The number of goods comes first, then four values for each.
        TellOfGuild(SC_GUILD_SHOP_LIST, [goods.Length, .. goods.SelectMany(good => new object[] { good.ID, good.ItemID, good.MemberLimit, GuildStock(good) })]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_BUY_ITEM)]
    void OnBuyInGuild(ValueList args)
    {
        var (index, count) = (args.GetInt32(1, 0), args.GetInt32(2, 0));
        var good = World.Tables.Get<GuildShopConfigData>().GetData().FirstOrDefault(good => good.ID == index);
        // A long, so that price * count can't overflow an int: 100,000 * 30,000 is 3,000,000,000.
        var price = (long)GuildPrice.Amount(good?.DecCapital ?? "");
        // The first reason that applies wins. A count below 1 is refused here, as a negative one
        // would turn the payment below into income.
        int? reason = Guild is null ? GuildNotice.NoGuild
            : good is null || good.UnlockLevel > Guild.Level || count < 1 || count > GuildStock(good) ? GoodGone
            : Money(CapitalType.CAPITAL_GUILD_DONATE) < price * count ? NoMerit : null;
        // Goods are handed over before payment because only then is it known how many fit. Of 5
        // with no room for 2, count becomes 3, and just these are paid and counted.
        if (reason is null)
            count -= GiveWhatFits(good!.ItemID, count); // what found no room isn't paid
        else
            Notify(reason.Value);
        if (reason is not null || count == 0)
        {
            TellOfGuild(SC_GUILD_BUY_ITEM_RESULT, 0);
            return;
        }
        AddMoney(CapitalType.CAPITAL_GUILD_DONATE, -price * count);
        Object.Add(GuildBoughtOf(good!), count);
        TellOfGuild(SC_GUILD_BUY_ITEM_RESULT, 1, good!.ID, good.ItemID, good.MemberLimit, GuildStock(good), 0);
    }
}
