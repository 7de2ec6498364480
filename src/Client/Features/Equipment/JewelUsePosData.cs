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

    public bool Fits(int position, int place) => UseEquipPosList.Zip(UseJewelPosList).Contains((position, place));
}

public sealed class JewelUsePosData : TemplateDict<int, JewelUsePosTpl>;

/// <summary>What gems give.</summary>
public sealed class JewelBasePackData : TemplateDict<int, BasePropTpl>;
