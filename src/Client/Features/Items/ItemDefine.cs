namespace Vela.Client;

public static class ItemDefine
{
    /// <summary>Equipment slots.</summary>
    public const int EQUIPNUM = 11;
    public const int YUANGOD = 8;

    /// <summary>Places in the guard box.</summary>
    public const int GUARDNUM = 2;

    /// <summary>Gem places of each slot.</summary>
    public const int GEMNUM = 4;
    public const string EQUIPBACKGROUND = "bag_EquipFrame";
    public const int FORGEMAXNUM = 6;
    public const int DAWINGTYPE = 601;

    /// <summary>The item that shows level experience.</summary>
    public const int EXPSTRID = 110000000;

    /// <summary>The item that shows copper.</summary>
    public const int COPPER = 100000001;

    public enum EquipPanelTab { Strengthen, GemMount, Mind, Refine, Cast, Forge }

    /// <summary>Colour levels of items.</summary>
    public enum ItemQuality
    {
        EQUIP_COLOR_ZERO,
        EQUIP_COLOR_ONE,
        EQUIP_COLOR_TWO,
        EQUIP_COLOR_THREE,
        EQUIP_COLOR_FOUR,
        EQUIP_COLOR_FIVE,
        EQUIP_COLOR_SIX,
        EQUIP_COLOR_COUNT,
    }
}
