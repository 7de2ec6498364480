/*
 * Keeps the role's state at the wishing well and tells listeners when the server changes it. The
 * message handler picks one of four role methods by the number in cell 0 and has it read from cell
 * 1 on; without a role the message is dropped. Each method writes its fields before it runs its
 * callbacks, so listeners can rely on the arguments or on the role alike.
 */
namespace Vela.Client;

public partial class CRoleObject // how it stands with the wishing well
{
    public enum WishAwardLv { WAL_NORMAL, WAL_GOOD, WAL_BEST }

    public sealed class WishAwardItemInfo
    {
        /// <summary>None for a thing that was told wrongly.</summary>
        public string? itemId;
        public int num, index;
        public WishAwardLv lv;
    }

    /// <summary>Wishes left, points, and the worth and size of what can be won.</summary>
    public int wishLastNum, wishTotalScore, wishPrize, wishAwardItemNum;
    /// <summary>None before it is told, and after the end.</summary>
    public List<WishAwardItemInfo>? wishAwardItemPool;
    public bool isOpen = true;

    public UserDelegate getWishInfoCallback { get; } = new();
    public UserDelegate getWishAwardItemCallback { get; } = new();
    public UserDelegate wishCallback { get; } = new();
    public UserDelegate wishStateChangeCallback { get; } = new();

    /// <param name="diffNum">How many are missing.</param>
    public bool CheckEnoughWishNum(int needNum, out int diffNum)
    {
        // With 7 left, a need of 10 gives 3 and false; a need of 5 gives -2, which is raised to 0,
        // and true.
        diffNum = Math.Max(needNum - wishLastNum, 0);
        return diffNum == 0;
    }

    internal void OnGetWishInfo(ValueList args, int index)
    {
        (wishLastNum, wishTotalScore) = (args.GetInt32(index, 0), args.GetInt32(index + 1, 0));
        getWishInfoCallback.ExecuteCalls([wishLastNum, wishTotalScore]);
    }

    internal void OnWish(ValueList args, int index)
    {
        // Only the count is stored. The text and the number behind it go straight to the
        // listeners, and the points aren't touched here.
        wishLastNum = args.GetInt32(index, 0);
        wishCallback.ExecuteCalls([wishLastNum, args.GetString(index + 1, ""), args.GetInt32(index + 2, 0)]);
    }

    internal void OnWishStateChange(ValueList args, int index)
    {
        isOpen = args.GetInt32(index, 0) == 1;
        // Comes before the callback, so that listeners already find the pool and the prize gone.
        if (!isOpen)
            (wishAwardItemPool, wishPrize) = (null, 0);
        wishStateChangeCallback.ExecuteCalls([isOpen]);
    }

    internal void OnGetWishAwardItemPool(ValueList args, int index)
    {
        var pool = new ValueReader(args, index);
        wishPrize = pool.Int();
        wishAwardItemPool = pool.Rows(static row =>
        {
            // "sword:3" becomes the item sword with num 3. "sword" or "a:b:3" doesn't split into
            // two parts and becomes an entry without an item, with num 0; it still counts in
            // wishAwardItemNum. The reader moves on with each call, so text, lv and index must be
            // read in this order.
            var isThing = row.Text().Split(':') is var parts && parts.Length == 2;
            return new WishAwardItemInfo { itemId = isThing ? parts[0] : null, num = isThing ? UtilTools.IntParse(parts[1]) : 0, lv = (WishAwardLv)row.Int(), index = row.Int() };
        });
        wishAwardItemNum = wishAwardItemPool.Count;
        getWishAwardItemCallback.ExecuteCalls([wishPrize, wishAwardItemPool]);
    }
}

public static partial class MessageHandler
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_ACT_WISH)]
    static void OnResceiveWishMsg(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        switch ((WishS2CMsg)args.GetInt32(0, -1))
        {
            case WishS2CMsg.WP_S2C_WISH_INFO: role.OnGetWishInfo(args, 1); break;
            case WishS2CMsg.WP_S2C_WISH_RESULT: role.OnWish(args, 1); break;
            case WishS2CMsg.WP_S2C_WISH_STATE: role.OnWishStateChange(args, 1); break;
            case WishS2CMsg.WP_S2C_REWARD_ITEM_LIST: role.OnGetWishAwardItemPool(args, 1); break;
        }
    }
}
