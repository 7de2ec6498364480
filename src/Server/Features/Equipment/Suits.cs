/*
 * Sums strengthening steps over all positions and stars over worn pieces, and looks up one
 * property pack for each sum. Without a matching suit row, the steps yield nothing and the stars
 * yield null.
 */
namespace Vela.Server;

public partial class Player // what strengthening and stars of all gear bring together
{
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfSuits()
    {
        var steps = Enumerable.Range(1, ItemDefine.EQUIPNUM).Sum(StepsAt);
        if (World.Tables.Get<EquipStrengthenSuitData>().Find(steps) is { } strong)
            yield return World.Tables.Get<EquipStrSuitPackData>().GetTemplate(strong.StrActivePkg, allowNull: true);
        yield return PackOfStars(StarsWorn);
    }

    int StarsWorn => Worn.Items.Sum(static piece => piece.Int("Star"));

    BasePropTpl? PackOfStars(int stars) => World.Tables.Get<EquipStarSuitData>().Find(stars) is { } starry
        ? World.Tables.Get<EquipStarPackData>().GetTemplate(starry.StarActivePkg, allowNull: true) : null;
}
