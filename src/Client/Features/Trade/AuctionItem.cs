namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>Something that somebody sells, or has sold.</summary>
    public sealed class AuctionItem
    {
        public long id;
        /// <summary>An item, or the kind of a pet.</summary>
        public int strId;
        public int color, star;
        /// <summary>For one piece, in silver.</summary>
        public int price;
        /// <summary>How many were put on sale, and how many of these are sold.</summary>
        public int num, sellNum;
        /// <summary>Until then everybody only looks at it; 0 for what can be bought.</summary>
        public long canSellTime;
        /// <summary>When it was sold.</summary>
        public long putOutTime;
        public int rareNum;
        /// <summary>What is special about the piece, as <see cref="UtilsItem.HandlePropJson"/> and <see cref="UtilsItem.HandlePetPropJson"/> read it.</summary>
        public string packStr = "";

        /// <summary>How it is traded; none for what can't be.</summary>
        internal AuctionItemTpl? Row { get; private set; }
        /// <summary>Of gear.</summary>
        internal int Step { get; private set; }
        internal int Left => num - sellNum;
        internal AuctionLook? Look { get; set; }
        internal bool IsPet => Row is { ItemType: not (int)AuctionItemType.AIT_NORMAL_ITEM };
        /// <summary>As <see cref="UtilsItem.GetItemInfo"/> takes it.</summary>
        internal int Quality => color * 10 + star;

        /// <summary>Reads the text once, for all who look at it.</summary>
        /// <param name="alike">Others of the same answer by item and told colour: thousands of entries are of a few kinds.</param>
        internal AuctionItem ReadGrade(Dictionary<(int, int), AuctionItem>? alike = null)
        {
            const int untold = -1;
            (color, star) = packStr.Length > 0 ? UtilsItem.ReadGrade(packStr) : (untold, 0);
            var kind = (strId, color);
            if (alike?.GetValueOrDefault(kind) is { } other)
            {
                (color, Row, Step) = (other.color, other.Row, other.Step);
                return this;
            }
            if (color == untold)
                color = UtilsItem.GetItemInfo(strId.ToString(), 0)?.iColorLevel ?? 0;
            alike?.Add(kind, this);
            return Find();
        }

        /// <summary>For one whose colour is known.</summary>
        internal AuctionItem Find()
        {
            Row = AuctionItemData.GetAuctionItemTpl(strId, color);
            Step = (UtilsItem.GetItemInfo(strId.ToString(), 0) as EquipItemInfo)?.EquipStep ?? 0;
            return this;
        }
    }
}
