namespace Vela.Server;

/// <summary>Whom a king can give an office: the strongest of his camp.</summary>
static class CampRanking
{
    /// <summary>Name, job, sex, camp, power.</summary>
    [Ranking("camp_fight_power_rank_list")]
    static IEnumerable<Args> ByPower(World world) =>
        from person in world.People.DistinctBy(static person => person.Name)
        where person.Object.Int(Camps.Nation) != 0 && person.Level >= Camps.OfficesLevel
        orderby person.Object.Int("BattleAbility") descending, person.Name
        select new object?[] { new WideStr(person.Name), person.Object.Int("Job") % 10, person.Object.Int("Sex"), person.Object.Int(Camps.Nation), person.Object.Int("BattleAbility") };
}
