/*
 * Adds to a tip the set properties that the elf levels of a piece bring. ShowMindPart splits the
 * six levels into a low and a high half, SetMindTotalSingleProp titles each half and pairs its
 * levels with the suit's packs, and SetCurPropItem writes one tier with its properties.
 */
using static Vela.Client.PoolManagerUtils;

namespace Vela.Client;

public partial class EquipTipsPanel // what the elves of another player's piece bring together with others
{
    partial void ShowMindPart(UICommonBind block, PackDataViewEquipmentItem piece)
    {
        // Goes on only with exactly six levels, at least one of them not 0; a missing list fails
        // the same test.
        if (piece.itemInfo is not EquipItemInfo info || piece.mindList is not { Length: 6 } levels || !levels.AsSpan().ContainsAnyExcept(0))
            return;
        block.Show("MindSR", true);
        if (EquipElfSuitConfigData.GetTpl(UtilsItem.GetEquipPosition(info.strEquipType)) is not { } suit)
            return;
        SetMindTotalSingleProp(block, suit, bLow: true, levels[..3]);
        SetMindTotalSingleProp(block, suit, bLow: false, levels[3..]);
    }

    void SetMindTotalSingleProp(UICommonBind block, EquipElfSuitConfigTpl suit, bool bLow, int[] levels)
    {
        // A half without any level gets no title either.
        if (!levels.AsSpan().ContainsAnyExcept(0))
            return;
        if (NewObject(block, "MindSR", PoolKey.Prefab_EquipMindTitle, Child("BaseMindSuitTitle")) is { } title)
            title.Get<Text>()!.text = GetString(suit.Title(bLow), StringType.Null);
        // A pack's number plus the level is the key of its properties. With packs 500, 600, 700
        // and levels 2, 0, 1 the keys are 502 and 701, and the middle tier is left out.
        foreach (var (tier, (pack, level)) in suit.Packs(bLow).Zip(levels).Index())
            if (pack != 0 && level != 0)
                SetCurPropItem(block, MindRules.Tiers[tier], pack + level, level);
    }

    void SetCurPropItem(UICommonBind block, int num, int pack, int level)
    {
        if (NewRow(block, "MindSR", PoolKey.Prefab_EquipCurMindItem, Child("BaseMindSuitProp")) is not { } tier)
            return;
        tier.Write("Txt_number", MindRules.SuitColor(level, Local("MindSuitTitle", num)));
        // These rows go into the tier's own PropRoot, not into the block, so they stay beneath
        // their tier.
        foreach (var (name, value) in UtilsItem.GetStrenMindPack(pack))
            if (NewRow(tier, "PropRoot", PoolKey.Prefab_EquipTipMindItem, Child("BaseMindProp")) is { } row)
            {
                row.Write("Txt_now", MindRules.SuitColor(level, Local(name)));
                row.Write("Txt_value", $"+{UtilsProp.GetPorpValueStr(name, value)}");
            }
    }
}
