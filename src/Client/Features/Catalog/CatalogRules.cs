namespace Vela.Client;

/// <summary>What entries of the catalog are worth. Panel and server ask here.</summary>
public static class CatalogRules
{
    /// <summary>The draw that brings all stars.</summary>
    public const int LastDraw = 10;

    /// <param name="Base">What the entry gives in any case.</param>
    /// <param name="Bonus">What its stars add.</param>
    /// <param name="Rate">How much that is of the most.</param>
    public readonly record struct Line(string Name, int Base, int Bonus, float Rate);

    /// <summary>What an entry gives. The second pack of stars goes before the first.</summary>
    public static List<Line> Lines(Catalog entry, CatalogAttributePackData packs, float rate1, float rate2)
    {
        Dictionary<string, int> Pack(int id) => packs.GetTemplate(id, allowNull: true)?.GetPropsList(1) ?? [];
        var (first, second) = (Pack(entry.maxProp1), Pack(entry.maxProp2));
        return
        [
            .. Pack(entry.prop).Where(static property => property.Value != 0).Select(property =>
            {
                var (most, rate) = second.TryGetValue(property.Key, out var two) ? (two, rate2) : first.TryGetValue(property.Key, out var one) ? (one, rate1) : default;
                return new Line(property.Key, property.Value, (int)MathF.Floor(rate * most), rate);
            }),
        ];
    }

    /// <summary>All that a chapter gives, with the properties that it could.</summary>
    /// <param name="rates">Those of an activated entry; none for others.</param>
    public static Dictionary<string, int> Totals(IEnumerable<Catalog> entries, CatalogAttributePackData packs, Func<Catalog, (float, float)?> rates)
    {
        var totals = new Dictionary<string, int>();
        foreach (var entry in entries)
        {
            var (rate1, rate2) = rates(entry) ?? default;
            foreach (var line in Lines(entry, packs, rate1, rate2))
                totals[line.Name] = totals.GetValueOrDefault(line.Name) + (rates(entry) is null ? 0 : line.Base + line.Bonus);
        }
        return totals;
    }
}
