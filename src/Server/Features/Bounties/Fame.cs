/*
 * Gives scripted players a past as setters and earners of bounties, and ranks all players by these
 * counters. On entering, a player without a client copies the table row with its own name into its
 * game object. BestAt reads the same properties for both rankings, so seeded numbers rank beside
 * the others.
 */
namespace Vela.Server;

/// <summary>What scripted players did before the game began.</summary>
public sealed class BountyFameTpl : ITemplate<int>
{
    public int ID;
    public string Name = "";
    public int TimesSet, GoldSet, TimesEarned, SilverEarned;

    public int GetKey() => ID;
}

public sealed class BountyFameData : TemplateDict<int, BountyFameTpl>;

public partial class Player // its place among those who set bounties, and among those who earn them
{
    [Entering]
    void RememberBounties()
    {
        // TimesSet stands for all four: an object that already has it keeps its counters, so
        // entering again doesn't put them back.
        if (HasClient || Object.FindProp(TimesSet) || World.Tables.Get<BountyFameData>().Query(row => row.Name == Name) is not { } before)
            return;
        Object.Set(TimesSet, before.TimesSet);
        Object.Set(GoldSet, before.GoldSet);
        Object.Set(TimesEarned, before.TimesEarned);
        Object.Set(SilverEarned, before.SilverEarned);
    }

    [Ranking("player_bounty_set_rank_list")]
    static IEnumerable<Args> BySetting(World world) => BestAt(world, TimesSet, GoldSet);

    [Ranking("player_bounty_earned_rank_list")]
    static IEnumerable<Args> ByEarning(World world) => BestAt(world, TimesEarned, SilverEarned);

    /// <summary>
    /// Equal times are ordered by the sum, and whoever has no times is left out.
    /// </summary>
    static IEnumerable<Args> BestAt(World world, string times, string sum) =>
        from player in world.People
        let o = player.Object
        where o.Int(times) > 0
        orderby o.Int(times) descending, o.Int(sum) descending
        select new object?[] { new WideStr(player.Name), o.Int(times), o.Int(sum), o.Int("Job") % 10, o.Int("Sex") };
}
