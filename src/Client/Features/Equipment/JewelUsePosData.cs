namespace Vela.Client;

/// <summary>Where a kind of gem can be set.</summary>
public sealed class JewelUsePosTpl : ITemplate<int>
{
    /// <summary>The kind: an <see cref="ItemInfo.iItemType"/>.</summary>
    public int ID;
    /// <summary>Positions, and for each the place there from 1, separated by commas.</summary>
    [TemplateStrPool] public string UseEquipPos = "", UseJewelPos = "";

    public int[] UseEquipPosList { get; private set; } = [];
    public int[] UseJewelPosList { get; private set; } = [];

    public int GetKey() => ID;

    void ITemplate.Init() => (UseEquipPosList, UseJewelPosList) = (TemplateUtilTools.FormatIntDot(UseEquipPos), TemplateUtilTools.FormatIntDot(UseJewelPos));

    /// <summary>Places at a position that take it, in the order of the data.</summary>
    public IEnumerable<int> PlacesAt(int position) => UseEquipPosList.Zip(UseJewelPosList).Where(at => at.First == position).Select(static at => at.Second);

    public bool Fits(int position, int place) => UseEquipPosList.Zip(UseJewelPosList).Contains((position, place));
}

public sealed class JewelUsePosData : TemplateDict<int, JewelUsePosTpl>;

/// <summary>What gems give.</summary>
public sealed class JewelBasePackData : TemplateDict<int, BasePropTpl>;
