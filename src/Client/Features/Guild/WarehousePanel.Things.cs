namespace Vela.Client;

/// <summary>What became of a piece.</summary>
public enum GuildWareOperate { GUILD_ITEM_ALTER_DONATE = 1, GUILD_ITEM_ALTER_REDEEM, GUILD_ITEM_ALTER_DELETE }

public sealed partial class WarehousePanel // what it shows
{
    /// <summary>What a slot holds, or nothing.</summary>
    public class EquipInfo
    {
        /// <summary>Gear that somebody gave; else a thing to exchange points for.</summary>
        public bool bEquip = true;
        public string uid = "";
        /// <summary>0 for an empty slot.</summary>
        public int ItemID;
        public int Star, ColorLevel, Step;
        public string ModifyAddPackage = "";
        /// <summary>In points.</summary>
        public int Cost;
        /// <summary>Its description, made once.</summary>
        public ItemInfo? Info { get; private set; }
        public int BattleAbility { get; private set; }

        public bool IsGear => bEquip && ItemID != 0;

        /// <summary>A piece as the server tells it. One of an unknown kind is nothing that can be shown.</summary>
        public static EquipInfo Read(string uid, string item, string props) => new EquipInfo { uid = uid }.Take(item, props);

        protected internal EquipInfo Take(string item, string props)
        {
            ItemID = TemplateUtilTools.IntParse(item);
            if (ItemID == 0 || UtilsItem.HandlePropJson(props, item) is not EquipItemInfo info)
                return this;
            info.uniqueId = uid;
            Info = info;
            (Star, ColorLevel, Step, ModifyAddPackage) = (info.star, info.iColorLevel, info.EquipStep, info.strModifyPackage);
            Cost = GuildRepertoryItemScoreData.GetScore(Step, ColorLevel);
            BattleAbility = UtilsProp.GetEquipBattleAbility(info);
            return this;
        }

        internal static EquipInfo ToExchange(int item, int cost) => new() { bEquip = false, ItemID = item, Cost = cost, Info = UtilsItem.GetItemInfo(item.ToString(), 0) };

        /// <summary>Not to be thrown away without a thought.</summary>
        public bool IsValuable
        {
            get
            {
                const int necklace = 4, ring = 5;
                return Info is EquipItemInfo info && (Star > 1 || ColorLevel > 3 || ColorLevel > 1 && UtilsItem.GetEquipPosition(info.strEquipType) is necklace or ring);
            }
        }
    }

    /// <summary>Somebody gave a piece, took one or threw one away.</summary>
    public sealed class LogInfo : EquipInfo
    {
        /// <summary>Who it was, in a colour.</summary>
        public string Name = "";
        public GuildWareOperate Type;
        /// <summary>In seconds.</summary>
        public long Time;

        /// <summary>What it did, and the piece as a link.</summary>
        public ChatUrl ToLink()
        {
            var data = ChatModule.GenerateUrl([(int)ChatUrl.UrlType.Equip, Info!.strID, ColorLevel * 10 + Star, ObjectManager.mRole?.sex, 0, 0, ModifyAddPackage.Replace(',', ';'), "", "", "", ""]);
            return new(ChatUrl.UrlType.Equip, Name + GetOperateStr(Type) + "{0}", UtilsItem.GetName(Info), data, Info.nameColorNoAlpha);
        }
    }

    public static string GetOperateStr(GuildWareOperate type) => type switch
    {
        GuildWareOperate.GUILD_ITEM_ALTER_DONATE => Local("610"),
        GuildWareOperate.GUILD_ITEM_ALTER_REDEEM => Local("611"),
        GuildWareOperate.GUILD_ITEM_ALTER_DELETE => Local("612"),
        _ => "",
    };

    static void Tell(string key) => SystemText.ShowNoneSystemText(key, 2);
}
