/*
 * Runs three kinds of special activity: totals of money paid or gold spent, days on which a player
 * was there, and guild gifts. The attributes tie methods to an activity type: one describes a run
 * to a client, one lists rewards earned but not taken, one answers a claim, and others react to
 * payments, new days or passing seconds. Progress of a single player is kept through
 * Specials.Count and SetCount, while the number of guild gifts handed out lies in run.Together,
 * shared by all players. Claims go through Specials.Take, and only when it succeeds is the client
 * told of the new state.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>Steps of all that was paid, or of the gold that was spent, while an activity runs.</summary>
static class Totals
{
    /// <summary>
    /// Key of the running sum. Describing, listing, adding and taking must all use the same key, or
    /// a step would show as reached and yet be refused.
    /// </summary>
    const string Total = "total";

    [Special(OPACTIVITY_TYPE_TOTAL_CHARGE)]
    [Special(OPACTIVITY_TYPE_TOTAL_CONSUME)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        var total = Specials.Count(player, run, Total);
        return new OPATotalData
        {
            CurProgress = int.CreateSaturating(total),
            dicShopItemInfos = run.Entries.ToDictionary(static step => step.Index, step =>
                new OPATotalData.ShopItemInfo { Index = step.Index, TotalProgress = step.Goal, ItemIDs = step.Items, State = (int)Specials.StateOf(player, run, step, total) }),
        };
    }

    [SpecialUntaken(OPACTIVITY_TYPE_TOTAL_CHARGE)]
    [SpecialUntaken(OPACTIVITY_TYPE_TOTAL_CONSUME)]
    static IEnumerable<SpecialEntryTpl> Untaken(Player player, SpecialRun run) =>
        run.Entries.Where(step => Specials.StateOf(player, run, step, Specials.Count(player, run, Total)) == OPARewardState.OPA_REWARD_STATE_EXIST);

    /// <summary>
    /// The cast drops a fraction of the price: 4.99 adds 4 to the total.
    /// </summary>
    [Deed]
    static void Count(Player player, Payment payment) => Add(player, OPACTIVITY_TYPE_TOTAL_CHARGE, (long)payment.Price);

    [Deed]
    static void Count(Player player, Spending spending)
    {
        // Spending in another kind of money leaves the total as it is.
        if (spending.Money == MoneyRecordData.CapitalType.CAPITAL_GOLD)
            Add(player, OPACTIVITY_TYPE_TOTAL_CONSUME, spending.Amount);
    }

    static void Add(Player player, OPActivityType type, long amount)
    {
        foreach (var run in Specials.Running(player.World, type))
        {
            // Read before the new sum is stored, because the loop below needs the old value to see
            // which goals this amount crosses.
            var before = Specials.Count(player, run, Total);
            Specials.SetCount(player, run, Total, before + amount);
            // The sum is a long but the message carries an int, so a larger sum is shown as
            // int.MaxValue instead of wrapping to a negative number.
            Specials.Send(player, run, S2C_OPATotalMsg.S2C_OPA_TOTAL_MSG_UPDATE_TOTAL_VALUE, run.Kind.ID, int.CreateSaturating(before + amount));
            // Tells only of goals crossed just now. With 80 before and 50 added, goals of 100 and
            // 130 are announced, 60 was reached earlier and 150 is still open. One large amount
            // can cross several.
            foreach (var step in run.Entries)
                if (before < step.Goal && before + amount >= step.Goal)
                    TellState(player, run, step.Index, OPARewardState.OPA_REWARD_STATE_EXIST);
        }
    }

    static void TellState(Player player, SpecialRun run, int step, OPARewardState state) =>
        Specials.Send(player, run, S2C_OPATotalMsg.S2C_OPA_TOTAL_MSG_UPDATE_REWARD_STATE, run.Kind.ID, step, (int)state);

    [SpecialRequest(OPACTIVITY_TYPE_TOTAL_CHARGE, C2S_OPATotalMsg.C2S_OPA_TOTAL_MSG_RECEIVE_REWARD)]
    [SpecialRequest(OPACTIVITY_TYPE_TOTAL_CONSUME, C2S_OPATotalMsg.C2S_OPA_TOTAL_MSG_RECEIVE_REWARD)]
    static void Take(Player player, SpecialRun run, Client.Core.ValueReader args)
    {
        var step = args.Int();
        // The step number comes from the client, so the current total goes along for Specials.Take
        // to decide on.
        if (Specials.Take(player, run, step, Specials.Count(player, run, Total), isShown: false))
            TellState(player, run, step, OPARewardState.OPA_REWARD_STATE_RECEIVED);
    }
}

/// <summary>Rewards for days on which the player was there.</summary>
static class LoginDays
{
    /// <summary>
    /// Days is how many days were counted, and Last is the World.Today of the latest one, which
    /// keeps a day from counting twice.
    /// </summary>
    const string Days = "days", Last = "last";

    [Special(OPACTIVITY_TYPE_TOTAL_LOGIN)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        // Today must be counted before the states are worked out, or a reward due today would
        // still look out of reach.
        CountToday(player, run);
        return new OPAAccLoginData
        {
            dicItemInfos = run.Entries.ToDictionary(static step => step.Goal, step =>
            {
                var (money, things) = Specials.PartsOf(step.Items);
                // Entries are keyed by their day count, so two entries of one run must not share a
                // Goal: ToDictionary throws on a duplicate key.
                return new OPAAccLoginData.ItemInfo { DayCount = step.Goal, CaptialRewards = money, ItemRewards = things, RewardState = StateOf(player, run, step) };
            }),
        };
    }

    static OPARewardState StateOf(Player player, SpecialRun run, SpecialEntryTpl step) => Specials.StateOf(player, run, step, Specials.Count(player, run, Days));

    [SpecialUntaken(OPACTIVITY_TYPE_TOTAL_LOGIN)]
    static IEnumerable<SpecialEntryTpl> Untaken(Player player, SpecialRun run) => run.Entries.Where(step => StateOf(player, run, step) == OPARewardState.OPA_REWARD_STATE_EXIST);

    static void CountToday(Player player, SpecialRun run)
    {
        // Makes repeated calls harmless: asking for the description and the start of a day both
        // come here, and only the first on a given day counts. Days need not follow each other, so
        // being there on days 1, 2 and 4 gives 3.
        if (run.State != OPActivityState.OPA_STATE_BEGIN || Specials.Count(player, run, Last) == player.World.Today)
            return;
        Specials.SetCount(player, run, Last, player.World.Today);
        Specials.SetCount(player, run, Days, Specials.Count(player, run, Days) + 1);
    }

    [NewDay]
    static void Count(Player player)
    {
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_TOTAL_LOGIN))
        {
            CountToday(player, run);
            TellStates(player, run);
        }
    }

    /// <summary>
    /// A flat list: the activity, the number of entries, then a goal and a state for each. Goals 1
    /// and 3 give ID, 2, 1, state, 3, state. The count must match the pairs that follow.
    /// </summary>
    static void TellStates(Player player, SpecialRun run) => Specials.Send(player, run, S2C_OPATotalLoginMsg.S2C_OPA_TOTAL_LOGIN_MSG_REWARD_STATE_CHANGED,
        [run.Kind.ID, run.Entries.Count, .. run.Entries.SelectMany(step => new object[] { step.Goal, (int)StateOf(player, run, step) })]);

    [SpecialRequest(OPACTIVITY_TYPE_TOTAL_LOGIN, C2S_OPATotalLoginMsg.C2S_OPA_TOTAL_LOGIN_MSG_RECEIVE)]
    static void Take(Player player, SpecialRun run, Client.Core.ValueReader args)
    {
        // The client names the day count, not the entry, so it is translated to an Index first. A
        // day that no entry has becomes 0.
        var day = args.Int();
        if (Specials.Take(player, run, run.Entries.FirstOrDefault(step => step.Goal == day)?.Index ?? 0, Specials.Count(player, run, Days), isShown: true))
            TellStates(player, run);
    }
}

/// <summary>Gifts for those who found or lead a guild, or bring it far.</summary>
static class GuildGifts
{
    const int NoneLeft = 620504;

    [Special(OPACTIVITY_TYPE_GUILD)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        var gifts = run.Entries.ToDictionary(static gift => (OPAGuildRewardType)gift.Index, gift => Describe(player, run, gift));
        // Remembers what this client is about to be shown. Follow looks only at gifts remembered
        // here, so a player who never asked for the description gets no updates from it.
        foreach (var gift in gifts.Values)
            run.Gifts[(player.Uid, gift.RewardType)] = StandingOf(gift);
        return new OPAGuildData { dicGuildInfos = new(gifts) };
    }

    /// <summary>
    /// The values that can change while the run lasts. As a tuple they compare by value, which lets
    /// Follow spot a difference.
    /// </summary>
    static (int, int, OPARewardState) StandingOf(OPAGuildData.GuildInfo gift) => (gift.CurValue, gift.ReceiveTime, gift.State);

    /// <summary>Guilds are founded, change hands and grow, and others take gifts: clients that know it otherwise hear it.</summary>
    [EachSecond]
    static void Follow(Player player)
    {
        // The "is var" part always matches and merely names the fresh description, so the
        // comparison with the known standing decides.
        foreach (var run in Specials.Running(player.World, OPACTIVITY_TYPE_GUILD))
            foreach (var entry in run.Entries)
                if (run.Gifts.TryGetValue((player.Uid, (OPAGuildRewardType)entry.Index), out var known) && Describe(player, run, entry) is var gift && StandingOf(gift) != known)
                    Tell(player, run, gift);
    }

    static void Tell(Player player, SpecialRun run, OPAGuildData.GuildInfo gift)
    {
        // Stored with each message, or Follow would find the same difference again a second later
        // and repeat it.
        run.Gifts[(player.Uid, gift.RewardType)] = StandingOf(gift);
        Specials.Send(player, run, S2C_OPAGuildMsg.S2C_OPA_GUILD_MSG_UPDATE_DATA, [run.Kind.ID, .. OPAGuildData.WriteGift(gift)]);
    }

    static OPAGuildData.GuildInfo Describe(Player player, SpecialRun run, SpecialEntryTpl gift)
    {
        // Counts what all players together have taken of this gift; gift 3 is kept under "given3",
        // and a missing key means none yet.
        var given = run.Together.GetValueOrDefault($"given{gift.Index}");
        var state = Specials.StateOf(player, run, gift, Reached(player, run, gift));
        // Running out hides every state but received. With ForAll at 10 and ten given, those who
        // took one still see it as received, and everybody else sees the maximum, whether they
        // reached the goal or not.
        return new()
        {
            RewardType = (OPAGuildRewardType)gift.Index, AimValue = gift.Goal, CurValue = int.CreateSaturating(Reached(player, run, gift)), LimitTime = gift.ForAll, ReceiveTime = (int)given,
            State = state != OPARewardState.OPA_REWARD_STATE_RECEIVED && given >= gift.ForAll ? OPARewardState.OPA_REWARD_STATE_MAX : state, Rewards = gift.Items,
        };
    }

    [SpecialUntaken(OPACTIVITY_TYPE_GUILD)]
    static IEnumerable<SpecialEntryTpl> Untaken(Player player, SpecialRun run) => run.Entries.Where(gift => Describe(player, run, gift).State == OPARewardState.OPA_REWARD_STATE_EXIST);

    /// <summary>
    /// Without a guild nothing is reached. Founding counts as 1 only while the player still leads
    /// the guild and if it was founded no earlier than the run began; leading counts as 1 however
    /// old the guild is. Other gifts measure the guild's level.
    /// </summary>
    static long Reached(Player player, SpecialRun run, SpecialEntryTpl gift) => player.Guild is not { } guild ? 0 : (OPAGuildRewardType)gift.Index switch
    {
        OPAGuildRewardType.CREATE_GUILD => guild.Leader.Name == player.Name && DateTimeOffset.FromUnixTimeSeconds(guild.Founded).LocalDateTime >= run.Begins ? 1 : 0,
        OPAGuildRewardType.BE_LEADER => guild.Leader.Name == player.Name ? 1 : 0,
        _ => guild.Level,
    };

    [SpecialRequest(OPACTIVITY_TYPE_GUILD, C2S_OPAGuildMsg.C2S_OPA_GUILD_MSG_RECIVE_REWARD)]
    static void Take(Player player, SpecialRun run, Client.Core.ValueReader args)
    {
        var type = args.Int();
        var gift = run.Entries.FirstOrDefault(gift => gift.Index == type);
        // Checked ahead of Specials.Take, which isn't told how many were given, so that an
        // exhausted gift is refused with its own notice.
        if (gift is not null && Describe(player, run, gift).State == OPARewardState.OPA_REWARD_STATE_MAX)
        {
            player.Notify(NoneLeft);
            return;
        }
        if (!Specials.Take(player, run, type, gift is null ? 0 : Reached(player, run, gift), isShown: true))
            return;
        // Raised only after a successful take, so refused claims use up nothing. Tell then informs
        // this player at once, and Follow brings the new number to the others who know the gift.
        run.Together[$"given{type}"] = run.Together.GetValueOrDefault($"given{type}") + 1;
        run.Changed();
        Tell(player, run, Describe(player, run, gift!));
    }
}
