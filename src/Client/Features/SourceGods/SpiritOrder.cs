namespace Vela.Client;

/// <summary>What the player has chosen on the panel of the source god: pieces to put together with stones, and one to roll again. All by their own ids.</summary>
public sealed class SpiritOrder
{
    public const int Pieces = 3;

    readonly List<string> _materials = [];
    string _recast = "";
    int _stones;

    static SpiritBoxDataView Bag => Instance.Get<SpiritBoxDataView>()!;
    static SpiritUpgradePropClientData? Table => TemplateManager.GetTemplateData<SpiritUpgradePropClientData>();

    /// <summary>Another choice.</summary>
    public Signal Changed { get; } = new();

    /// <summary>In the order in which they were chosen; without those that are gone.</summary>
    public List<PackDataViewSpiritBoxItem> Materials => [.. _materials.Select(Bag.Find).OfType<PackDataViewSpiritBoxItem>()];
    public PackDataViewSpiritBoxItem? ToRecast => Bag.Find(_recast);

    public static bool CanGrow(PackDataViewSpiritBoxItem piece) => !piece.IsStone && Table.Alive()?.MayGetColorLever(piece.Color).Count > 0;
    public List<string> Colors => Materials is [var first, ..] ? Table.Alive()?.MayGetColorLever(first.Color) ?? [] : [];
    public List<string> Chances => Materials is [var first, ..] ? Table.Alive()?.GetProbability(first.Color, Stones) ?? [] : [];

    /// <summary>The most that an order of this colour takes.</summary>
    public int MostStones => SpiritUpgradePropClientData.MostStones(GameConfigManager.GetStrVal("SourceGodEquipStoneNum"), Materials is [var first, ..] ? first.Color : 0);
    public int Stones => Math.Min(_stones, Math.Min(MostStones, Bag.GetOrderStoneNum(SpiritEquipConfigData.Stone)));
    /// <summary>So many more can go in.</summary>
    public int StonesLeft => Math.Min(MostStones, Bag.GetOrderStoneNum(SpiritEquipConfigData.Stone)) - Stones;

    public bool Has(PackDataViewSpiritBoxItem piece) => _materials.Contains(piece.uniqueId);

    /// <summary>The text that says why a piece can't go in; none when it has.</summary>
    public string? Add(PackDataViewSpiritBoxItem piece)
    {
        const string notAlike = "1", enough = "2", noBetter = "10";
        var materials = Materials;
        if (materials.Count >= Pieces)
            return enough;
        if (!CanGrow(piece))
            return noBetter;
        if (materials is [var first, ..] && (first.Color, first.slotType) != (piece.Color, piece.slotType))
            return notAlike;
        if (Has(piece))
            return null;
        _materials.Clear();
        _materials.AddRange(materials.Select(static one => one.uniqueId));
        _materials.Add(piece.uniqueId);
        Changed.Raise();
        return null;
    }

    public void Remove(PackDataViewSpiritBoxItem piece)
    {
        _materials.Remove(piece.uniqueId);
        if (_materials.Count == 0)
            _stones = 0;
        Changed.Raise();
    }

    /// <param name="count">Below 0 to take some out.</param>
    public void AddStones(int count)
    {
        _stones = Math.Max(Stones + Math.Min(count, StonesLeft), 0);
        Changed.Raise();
    }

    public void Recast(PackDataViewSpiritBoxItem piece)
    {
        _recast = piece.uniqueId;
        Changed.Raise();
    }

    public void Clear()
    {
        _materials.Clear();
        (_recast, _stones) = ("", 0);
        Changed.Raise();
    }
}
