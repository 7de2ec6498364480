using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>A race of couples: whom others like best. Its rewards are for places alone, each half of a couple gets them, and what counts is the moment in which it ends. What it needs to know is the wedding that the page recommends: a row of <see cref="MarryBrideData"/>.</summary>
static class Couples
{
    const int NotYet = 620502;

    readonly record struct Couple(string One, string Other, int Charm);

    /// <summary>Two who are married to each other; the best liked first.</summary>
    static List<Couple> Standings(World world) =>
    [
        .. from one in world.People.DistinctBy(static person => person.Name)
           let name = one.Object.Text("MarryName")
           where name.Length > 0 && string.CompareOrdinal(one.Name, name) < 0
           let other = world.Known(name)
           where other?.Object.Text("MarryName") == one.Name
           let charm = one.Object.Int(Player.Charm) + other.Object.Int(Player.Charm)
           orderby charm descending, one.Name
           select new Couple(one.Name, name, charm),
    ];

    [Ranking("opa_couple_rank_list")]
    static IEnumerable<Args> ByCharm(World world) => Standings(world).Select(static couple => new object?[] { new WideStr(couple.One), new WideStr(couple.Other), couple.Charm });

    /// <summary>Once it is over, the places stay as they were then.</summary>
    static int PlaceOf(Player player, SpecialRun run) => run.Reached == OPActivityState.OPA_STATE_BEGIN
        ? Standings(player.World).FindIndex(couple => couple.One == player.Name || couple.Other == player.Name) + 1
        : run.Prizes.FindIndex(couple => couple.Player == player.Name || couple.What == player.Name) + 1;

    internal static void End(World world, SpecialRun run)
    {
        run.Prizes.Clear();
        run.Prizes.AddRange(Standings(world).Select(static (couple, place) => new SpecialPrize(couple.One, place + 1, couple.Other)));
    }

    static OPARewardState StateOf(Player player, SpecialRun run, SpecialEntryTpl reward, int place) =>
        Specials.Count(player, run, $"taken{reward.Index}") > 0 ? OPARewardState.OPA_REWARD_STATE_RECEIVED
        : run.Reached != OPActivityState.OPA_STATE_BEGIN && place >= reward.First && place <= reward.Last ? OPARewardState.OPA_REWARD_STATE_EXIST : OPARewardState.OPA_REWARD_STATE_NONE;

    /// <summary>The reward that may be the player's comes first: that is the one which clients show.</summary>
    [Special(OPACTIVITY_TYPE_RANK_WEDDING)]
    static OPADataBase Describe(Player player, SpecialRun run)
    {
        const int unmarried = 1, beyond = 2;
        var place = PlaceOf(player, run);
        return new OPAMarryData
        {
            WeddingType = int.Parse(run.Kind.Param), State = player.Object.Text("MarryName").Length == 0 ? unmarried : place > run.Entries.Max(static reward => reward.Last) ? beyond : 0, MyRank = place,
            dicItemInfos = run.Entries.OrderByDescending(reward => place >= reward.First && place <= reward.Last).Select(reward => Specials.PartsOf(reward.Items) is var (money, things)
                ? new OPAMarryData.ItemInfo { StartIndex = reward.First, EndIndex = reward.Last, CaptialReward = money, ItemReward = things, RewardState = StateOf(player, run, reward, place) } : null!)
                .ToDictionary(static reward => reward.KeyStr),
        };
    }

    [SpecialRequest(OPACTIVITY_TYPE_RANK_WEDDING, C2S_OPAWeddingRankMsg.C2S_OPA_WEDDING_RANK_MSG_REQUEST_RANK)]
    static void TellPlace(Player player, SpecialRun run, ValueReader args) => Specials.Send(player, run, S2C_OPAWeddingRankMsg.S2C_OPA_WEDDING_RANK_MSG_RANK,
        run.Kind.ID, PlaceOf(player, run), new WideStr(player.Name), new WideStr(player.Object.Text("MarryName")));

    [SpecialUntaken(OPACTIVITY_TYPE_RANK_WEDDING)]
    static IEnumerable<SpecialEntryTpl> Untaken(Player player, SpecialRun run)
    {
        var place = PlaceOf(player, run);
        return run.Entries.Where(reward => StateOf(player, run, reward, place) == OPARewardState.OPA_REWARD_STATE_EXIST);
    }

    [SpecialRequest(OPACTIVITY_TYPE_RANK_WEDDING, C2S_OPAWeddingRankMsg.C2S_OPA_WEDDING_RANK_MSG_RECIVE_REWARD)]
    static void Take(Player player, SpecialRun run, ValueReader args)
    {
        if (Untaken(player, run).FirstOrDefault() is not { } reward)
        {
            player.Notify(NotYet);
            return;
        }
        Specials.SetCount(player, run, $"taken{reward.Index}", 1);
        Specials.Give(player, reward.Items);
        Specials.Send(player, run, S2C_OPAWeddingRankMsg.S2C_OPA_WEDDING_RANK_MSG_RECEIVED_RESULT, run.Kind.ID, reward.First, reward.Last, (int)OPARewardState.OPA_REWARD_STATE_RECEIVED);
    }
}
