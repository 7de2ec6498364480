namespace Vela.Client;

/// <summary>Where a piece lies.</summary>
public enum ItemContainerType { Bag, TempBag }

/// <summary>Pages of the bag.</summary>
public enum PackagePage { Null, Equ, Itm, Mat, Oth, All }

/// <summary>Kinds of items: the type number divided by 100, and some whole type numbers.</summary>
public enum ItemInfoType
{
    None = 0, Equip = 1, Jewel = 2, Horse = 4, Role = 5, Capital = 6, Frag = 7, Item = 8, Enchanting = 9, BianStone = 11,
    Mark = 30, Muhon = 41, BeastDebris = 50, SpiritDebris = 60,
    HangupCard = 401, ExpUp = 410, BaseJade = 503, ChargeJade = 504, Fashion = 706, FashionPreviewPackage = 707,
    Muhon1 = 4101, Muhon2 = 4102,
    BeastDebris1 = 5001, BeastDebris2, BeastDebris3, BeastDebris4, BeastDebris5, BeastStone,
    SpiritStone = 6000, SpiritDebris1, SpiritDebris2, SpiritDebris3, SpiritDebris4, SpiritDebris5, SpiritDebris6, SpiritDebris7, SpiritDebris8,
}

/// <summary>
/// What the client knows of a kind of item, whichever table it stands in. Rows of tables are never changed:
/// whoever describes one piece takes a <see cref="Clone"/>.
/// </summary>
public partial class ItemInfo : ITemplate<string>
{
    public string strID = "";
    /// <summary>Its icon.</summary>
    [TemplateStrPool] public string strPhoto = "";
    /// <summary>What using it does. 233: it is used as soon as it comes.</summary>
    public int UseType;
    [TemplateStrPool] public string strUse = "", StrScript = "";
    public int resource;
    /// <summary>See <see cref="itemType"/>.</summary>
    [TemplateReference(typeof(ItemBtnData), OnlyFor = typeof(EquipData))] public int iItemType;
    public int iColorLevel;
    /// <summary>The largest stack; 1 or less: none.</summary>
    public int iMaxAmount;
    public int iLimitLevel;
    public int iSellPrice;
    public int iValidType, iValidTime;
    /// <summary>The job that may use it, or <see cref="AnyClass"/>.</summary>
    public int iClasslimit;
    public int IsFrag;
    /// <summary>Where it can be found, for the player to read.</summary>
    [TemplateStrPool] public string GetWay = "";
    public int Rare;
    /// <summary>1: a new piece is offered for use at once.</summary>
    public byte IsPopup;
    /// <summary>The <see cref="PackagePage"/>.</summary>
    public int PackageType;
    public int SmeltPoint;
    /// <summary>1: many of a stack may be used in one go.</summary>
    public int IsMUse;
    /// <summary>The function that must be open first.</summary>
    public int UseFuncId;
    public int CoolDownID, CoolDownTime;
    /// <summary>From this level on it is only good for the traders: it goes with all else that is spare. 0: never.</summary>
    public int SpareLevel;

    public const int AnyClass = 12345;

    // Of one piece.
    public string uniqueId = "";
    public int runeLv;
    public ItemContainerType itemContainerType;
    public bool isShowButtonList = true;
    /// <summary>How it is traded, while it is.</summary>
    public AuctionItemTpl? auctionItemTpl;

    public ItemInfoType itemType => (ItemInfoType)(iItemType / 100);
    public ItemDefine.ItemQuality quality => (ItemDefine.ItemQuality)iColorLevel;

    /// <summary>For marked-up texts.</summary>
    public string nameColor => nameColorNoAlpha + "FF";
    public string nameColorNoAlpha => GameConfigManager.GetStrVal($"ItemColor{(iColorLevel is >= 1 and <= 6 ? iColorLevel : 0)}");

    public bool IsEquip => itemType == ItemInfoType.Equip;
    public bool IsBianStone => itemType == ItemInfoType.BianStone;
    public bool IsFashion => iItemType == (int)ItemInfoType.Fashion;
    public bool IsFashionPreviewPackage => iItemType == (int)ItemInfoType.FashionPreviewPackage;
    public bool IsJade => iItemType is (int)ItemInfoType.BaseJade or (int)ItemInfoType.ChargeJade;
    public bool IsMuhon => iItemType is (int)ItemInfoType.Muhon1 or (int)ItemInfoType.Muhon2;
    public bool IsBeastDebris => iItemType is >= (int)ItemInfoType.BeastDebris1 and <= (int)ItemInfoType.BeastDebris5;
    public bool isBeastStone => iItemType == (int)ItemInfoType.BeastStone;
    public bool isSpiritStone => iItemType == (int)ItemInfoType.SpiritStone;
    public bool IsSpiritDebris => iItemType is >= (int)ItemInfoType.SpiritStone and <= (int)ItemInfoType.SpiritDebris8;
    public bool IsGuard => StrScript == "Guard";

    public bool IsSpareAt(int level) => SpareLevel > 0 && level >= SpareLevel;

    /// <summary>A description of its own for one piece, of the same kind.</summary>
    public ItemInfo Clone() => (ItemInfo)MemberwiseClone();

    public string GetKey() => strID;
}

public sealed class ItemData : TemplateDict<string, ItemInfo>;
