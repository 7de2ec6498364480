/*
 * Finds the names, descriptions and kinds of items among the game's strings and puts names in the
 * colour of their item. GetName and GetDesc choose the group of strings by itemType and look the
 * item's id up in it. The overloads that take an id make the item with GetItemInfo first, so an id
 * that yields no item ends as an empty text.
 */
namespace Vela.Client;

public static partial class UtilsItem // what items are called, and in which colour
{
    const int UnknownKind = 9999;

    public static string GetName(ItemInfo? itemInfo)
    {
        if (itemInfo is null)
            return "";
        var type = itemInfo.itemType switch
        {
            ItemInfoType.Equip => StringType.EquipName,
            ItemInfoType.Jewel => StringType.JewelName,
            ItemInfoType.Muhon => StringType.MuhonName,
            ItemInfoType.BeastDebris => StringType.BeastDebrisName,
            ItemInfoType.SpiritDebris => StringType.SpiritEquipName,
            _ => StringType.ItemName,
        };
        // All colours of a piece share one name, kept under colour digit 0: 100130025 is looked up
        // as 100100025. GetDesc leaves the digit alone.
        return GetString(itemInfo.IsEquip ? WithColor(itemInfo.strID, 0) : itemInfo.strID, type);
    }

    /// <summary>Its description for the player. Equipment has one for each colour.</summary>
    public static string GetDesc(ItemInfo itemInfo) => GetString(itemInfo.strID, itemInfo.itemType switch
    {
        ItemInfoType.Equip => StringType.EquipDec,
        ItemInfoType.Jewel => StringType.JewelDec,
        ItemInfoType.BeastDebris => StringType.BeastDebrisDec,
        ItemInfoType.SpiritDebris => StringType.SpiritEquipDec,
        _ => StringType.ItemDec,
    });

    /// <summary>What kind of thing it is.</summary>
    public static string GetItemTypeStr(ItemInfo itemInfo) => GetStringWithDefaut(itemInfo.iItemType, UnknownKind, StringType.ItemType);

    /// <summary>A text in the colour of an item, as markup.</summary>
    public static string GetColor(ItemInfo itemInfo, string str) => InColor(itemInfo.nameColor, str);

    public static string GetColorName(ItemInfo? itemInfo) => itemInfo is null ? "" : GetColor(itemInfo, GetName(itemInfo));
    /// <summary>
    /// The number is the quality that GetItemInfo takes: 5 is colour level 5, and 53 is that level
    /// with 3 stars. Items from the plain tables ignore it.
    /// </summary>
    public static string GetColorName(string itemStr, int colorLv) => GetColorName(GetItemInfo(itemStr, colorLv));
    public static string GetColorName(int itemStr, int colorLv) => GetColorName(itemStr.ToString(), colorLv);

    /// <summary>The same in brackets.</summary>
    public static string GetColorName2(ItemInfo? itemInfo) => itemInfo is null ? "" : GetColor(itemInfo, $"[{GetName(itemInfo)}]");
    /// <inheritdoc cref="GetColorName2(ItemInfo)"/>
    public static string GetColorName2(string itemStr, int colorLv) => GetColorName2(GetItemInfo(itemStr, colorLv));
}
