namespace Vela.Client;

/// <summary>What beasts may do. Panel, badges and server ask the same.</summary>
public static class BeastRules
{
    public const int Slots = 5;

    // Notices that say why not.
    public const int NotWhole = 150013, TooFewForPlace = 150015, NoFreePlace = 150016;

    /// <summary>Where the piece in a slot of a beast lies in their common container.</summary>
    public static int PlaceOf(int beast, int slot) => (beast - 1) * Slots + slot;

    /// <summary>The notice that says why a beast can't be sent out; 0 when it can.</summary>
    /// <param name="fighting">How many are out.</param>
    /// <param name="places">How many can be.</param>
    /// <param name="pieces">How many the beast wears.</param>
    public static int WhyNotFight(int fighting, int places, int pieces) => fighting >= places ? NoFreePlace : pieces < Slots ? NotWhole : 0;

    /// <summary>What one more place costs, by how many were bought.</summary>
    public static int PriceOfPlace(string formula, int bought) => (int)UtilsProp.CaluFormula(formula, (bought + 1).ToString());

    // What is worth a look

    static BeastBoxDataView Box => Instance.Get<BeastBoxDataView>()!;
    static BeastEquipBoxDataView Worn => Instance.Get<BeastEquipBoxDataView>()!;

    public static bool IsFighting(int beast) => ObjectManager.mRole?.beastFightRecordData.HasKey(beast) == true;

    /// <summary>It is out, or could be: only then its gear matters.</summary>
    public static bool IsEligible(int beast) => ObjectManager.mRole is { } role && (IsFighting(beast) || role.beastFightRecordData.GetItems().Count < role.BeastPlaces);

    /// <summary>It has all it needs, and waits.</summary>
    public static bool IsReady(int beast) => !IsFighting(beast) && Worn.CheckActivity(beast);

    /// <summary>Whether the bag has something better for a slot, or something at all for an empty one.</summary>
    /// <param name="orAsGood">Something as good as what is worn will do.</param>
    public static bool HasBetter(int beast, int slot, bool orAsGood = false)
    {
        var (lowest, worn) = (BeastBoxConfigData.GetColor(beast, slot), Worn.GetItem(beast, slot));
        foreach (var piece in Box.PiecesFor(slot))
            if (piece.itemInfo!.iColorLevel >= lowest && (worn is null || piece.BattleAbility > worn.BattleAbility || orAsGood && piece.BattleAbility == worn.BattleAbility))
                return true;
        return false;
    }

    /// <summary>Whether a beast wears something plainer, or waits for something, and there is nothing better: as many pieces as there are beasts that wait.</summary>
    public static bool IsGain(PackDataViewBeastBoxItem entry)
    {
        if (entry.Piece is not { slotType: var slot } piece)
            return false;
        var beasts = TemplateManager.GetTemplateData<BeastConfigData>()?.GetAll() ?? [];
        bool Waits(BeastConfigTpl beast) => Worn.GetItem(beast.ID, slot) is null && IsEligible(beast.ID);
        return beasts.Any(beast => BeastBoxConfigData.GetColor(beast.ID, slot) is var lowest && piece.iColorLevel >= lowest
            && (Worn.GetItem(beast.ID, slot) is { } worn ? worn.BattleAbility < entry.BattleAbility
                : Waits(beast) && Box.PiecesFor(slot).Where(other => other.itemInfo!.iColorLevel >= lowest).OrderByDescending(static other => other.BattleAbility).Take(beasts.Count(Waits)).Contains(entry)));
    }

    /// <inheritdoc cref="HasBetter"/>
    public static bool HasBetter(int beast, bool orAsGood = false)
    {
        for (var slot = 1; slot <= Slots; slot++)
            if (HasBetter(beast, slot, orAsGood))
                return true;
        return false;
    }
}
