using TinyBinaryXml;

namespace Vela.Client;

/// <summary>What a level of popularity brings.</summary>
public sealed class PartnerLevelData
{
    public int level = 1, value, maxPartners;
}

/// <summary>How many partners a role may have, by its popularity.</summary>
public static class FriendsDataManager
{
    public static OrderedDictionary<int, PartnerLevelData> partnerLvInfo { get; } = [];
    public static int maxPopularLv { get; private set; } = 10;
    public static int maxPartnerCount { get; private set; } = 10;

    /// <summary>Reads the levels from a document: its first entry names the highest, the others are one level each.</summary>
    public static void PaserPartner(byte[] bytes)
    {
        ClearPartner();
        if (TbXml.Load(bytes)?.docNode.GetNodes("Object/Property") is not [var highest, _, ..] entries)
            return;
        if (highest.GetStringValue("ID") == "MaxLevel")
            (maxPopularLv, maxPartnerCount) = (Number(highest, "Value"), Number(highest, "Partners"));
        foreach (var entry in entries.Skip(1))
            partnerLvInfo[Number(entry, "ID")] = new() { level = Number(entry, "ID"), value = Number(entry, "Value"), maxPartners = Number(entry, "Partners") };
    }

    static int Number(TbXmlNode entry, string name) => UtilTools.IntParse(entry.GetStringValue(name));

    public static void ClearPartner() => partnerLvInfo.Clear();

    public static int GetPartnerMaxCount(int level) => partnerLvInfo.GetValueOrDefault(level)?.maxPartners ?? 0;

    /// <summary>The level that has a place for the partner with this number, from 1: of those the one with the fewest places.</summary>
    public static int GetRightLvBySlotIndex(int index)
    {
        var best = new PartnerLevelData { level = maxPopularLv, maxPartners = maxPartnerCount };
        if (index < 1 || index > maxPartnerCount || partnerLvInfo.Count <= 1)
            return maxPopularLv;
        foreach (var info in partnerLvInfo.Values)
            if (info.maxPartners >= index && info.maxPartners < best.maxPartners)
                best = info;
        return best.level;
    }
}
