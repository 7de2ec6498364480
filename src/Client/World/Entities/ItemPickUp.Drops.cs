using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class ItemPickUp // what the server lets fall
{
    const string BoxDrop = "box_drop", Copper = "COPPER", GuildMoney = "CapitalGuild";
    const int FewestPiles = 18, MostPiles = 22, MostPilesShown = 36;

    /// <summary>How a drop comes to lie: money is just there, items fly out.</summary>
    const int Lies = 1, FliesOut = 2;

    /// <summary>One thing to pick up.</summary>
    public sealed class PickUpData
    {
        public int type;
        /// <summary>Where it falls from, and where it comes to rest.</summary>
        public Vector3 npcPos = Vector3.One, dropItemEndPos = Vector3.One;
        public string strPickupIdent = "";
        public CGameObject? cNpc;
        public ItemInfo? iInfo;
        /// <summary>As the server named it; it wants to hear the same when the thing is picked up.</summary>
        public string strConfig_ColorLevel = "";
        public int amount;
        public int ColorLevel;
        public bool bMoney;
        /// <summary>Others are only for show: the server isn't asked for them.</summary>
        public bool isTrueDrop = true;
    }

    static int uniqueness = 1;

    static string NewIdent(string owner, params ReadOnlySpan<int> numbers) => $"{owner}_{string.Join('_', numbers.ToArray())}_{uniqueness++}";

    /// <summary>Things fall from an entity: in rows before it out of a chest and from a boss, else around it.</summary>
    public static void AddItemInfo(ValueList args)
    {
        if (!GetItemData(args, out var drops, out var isBox, out var isBoss))
            return;
        drops = UtilTools.GetRandomList(drops);
        if (isBox || isBoss)
            AddItemBoxPickUP(drops);
        else
            AdditemPickUP(drops);
    }

    /// <summary>Shows what the player has got: it bursts out around the role and comes back to it.</summary>
    public static void AddItemInfo(List<PackDataViewBaseItem> items)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        AdditemPickUP([.. items.Select(item => new PickUpData
        {
            type = FliesOut, isTrueDrop = false, amount = item.StackNumber, iInfo = item.itemInfo, ColorLevel = item.itemInfo?.iColorLevel ?? 0,
            npcPos = role.Position, cNpc = role, strPickupIdent = NewIdent(item.uniqueId),
        })]);
    }

    public static void AddCapitalInfo(ValueList args)
    {
        if (GetCaptialData(args, out var drops))
            AdditemPickUP(drops);
    }

    /// <summary>Reads who drops, how, and then pairs of an item and a number. False when nothing may be shown.</summary>
    public static bool GetItemData(ValueList args, out List<PickUpData> drops, out bool isBox, out bool isBoss)
    {
        (drops, isBox, isBoss) = ([], false, false);
        var from = args.GetObject(0, default);
        if (from.IsNull)
        {
            LogHelper.Error("[GetItemData] objID.IsNull");
            return false;
        }
        if (ObjectManager.FindObject(from.ToString()) is not { mstrIdent.Length: > 0 } entity)
            return false;
        isBox = args.GetString(1, "") == BoxDrop;
        isBoss = CNpcObject.bCheckBoss(entity);
        for (var i = 2; i + 1 < args.GetCount(); i += 2)
        {
            var (item, amount) = (args.GetString(i, ""), args.GetInt32(i + 1, 0));
            switch (item)
            {
                case Copper when amount != 0:
                    var piles = isBox ? Chance.Range(FewestPiles, MostPiles + 1) : 1;
                    for (var pile = 0; pile < piles; pile++)
                        drops.Add(Money(entity, item, UtilsItem.GetCapitalItemInfo(CapitalType.CAPITAL_COPPER), amount / piles + (pile == piles - 1 ? amount % piles : 0), i + 2, pile));
                    break;
                case Copper:
                    break;
                case GuildMoney:
                    drops.Add(Money(entity, item, UtilsItem.GetCapitalItemInfo(CapitalType.CAPITAL_GUILD_DONATE), amount, i + 2, 1));
                    break;
                default:
                    if (ReadItem(entity, item, amount, i + 1) is not { } drop)
                        return false;
                    drops.Add(drop);
                    break;
            }
        }
        return true;
    }

    static PickUpData Money(CGameObject from, string name, ItemInfo? info, int amount, int place, int pile) => new()
    {
        type = Lies, bMoney = true, iInfo = info, amount = amount, strConfig_ColorLevel = name, npcPos = from.Position, cNpc = from,
        strPickupIdent = NewIdent(from.mstrIdent, place, pile),
    };

    /// <summary>"ID" or "ID-quality". None when a piece with a quality is of no known kind.</summary>
    static PickUpData? ReadItem(CGameObject from, string item, int amount, int place)
    {
        var drop = new PickUpData
        {
            type = FliesOut, amount = amount, strConfig_ColorLevel = item, npcPos = from.Position, cNpc = from, strPickupIdent = NewIdent(from.mstrIdent, place),
        };
        var parts = item.Split('-');
        drop.iInfo = UtilsItem.GetItemInfo(parts[0], 0);
        if (drop.iInfo is not { } info)
        {
            if (parts.Length < 2)
                return drop;
            LogHelper.Warning("There is no item " + item);
            return null;
        }
        drop.ColorLevel = !info.IsEquip ? info.iColorLevel : parts.Length > 1 ? TemplateUtilTools.IntParse(parts[1]) : info.iColorLevel * 10;
        return drop;
    }

    /// <summary>Reads a sum of money that falls in several piles. The player has it already, and is told.</summary>
    public static bool GetCaptialData(ValueList args, out List<PickUpData> drops)
    {
        drops = [];
        var from = args.GetObject(0, default);
        if (from.IsNull)
        {
            LogHelper.Error("objID.IsNull");
            return false;
        }
        if (ObjectManager.FindObject(from.ToString()) is not { mstrIdent.Length: > 0 } entity)
        {
            LogHelper.Error("CGameObject can't FindObject");
            return false;
        }
        var info = UtilsItem.GetItemInfo(UtilsItem.GetCapitalStrId(args.GetString(1, "")).ToString(), 0);
        var (total, piles) = (args.GetInt32(2, 0), args.GetInt32(3, 0));
        if (info is null || total <= 0 || piles <= 0)
            return true;
        // No more piles than coins, nor than anybody would look at.
        var amounts = RandAlloc(total, 1, total, Math.Min(Math.Min(piles, total), MostPilesShown));
        for (var pile = 0; pile < amounts.Length; pile++)
        {
            drops.Add(Money(entity, "", info, amounts[pile], 4, pile));
            drops[^1].isTrueDrop = false;
            SystemText.AddTweenQueue(info, amounts[pile]);
        }
        return true;
    }

    /// <summary>Divides a sum by chance into parts between two bounds; into equal ones when that can't be.</summary>
    public static int[] RandAlloc(int total, int min, int max, int length)
    {
        var parts = new int[length];
        if (total < (long)min * length || total > (long)max * length)
        {
            Array.Fill(parts, total / length);
            return parts;
        }
        for (var i = 0; i < length - 1; i++)
        {
            var after = length - 1 - i;
            var low = (int)Math.Max(min, total - (long)max * after);
            var span = Math.Min(total - (long)min * after - low, 2L * (max - low));
            parts[i] = Math.Min(max, low + (int)(Chance.Range(0f, 1) * span));
            total -= parts[i];
        }
        parts[^1] = total;
        return parts;
    }
}

public static partial class ServerCustom
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ITEM_DROP)]
    static void on_drop_pickup(int id, ValueList args, object? context) => ItemPickUp.AddItemInfo(args);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_CAPITAL_DROP)]
    static void on_drop_pickup1(int id, ValueList args, object? context) => ItemPickUp.AddCapitalInfo(args);
}
