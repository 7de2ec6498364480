namespace Vela.Client;

public static partial class MessageHandler // shops
{
    static bool SendShop(CLIENT_SUB_MSG what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SHOP_MANAGER, [(int)what, .. args]);

    /// <summary>Has the goods of a shop changed for others.</summary>
    public static bool OnLogicRefreshShop(int shopType) => SendShop(CLIENT_SUB_MSG.CS_SUB_SHOP_REFRESH, shopType);
    /// <param name="index">The number of the good in its shop.</param>
    public static bool OnLogicBuyShop(int shopType, int index, int num) => SendShop(CLIENT_SUB_MSG.CS_SUB_SHOP_BUY, shopType, index, num);
    /// <summary>Asks for the goods of a shop.</summary>
    public static bool OnLogicQueryShop(int shopType) => SendShop(CLIENT_SUB_MSG.CS_SUB_SHOP_RETRIEVE, shopType);

    /// <summary>Buys what an offer of the server is about.</summary>
    /// <param name="type">A <see cref="ShopBuyCountType"/>.</param>
    /// <param name="values">What came with the offer.</param>
    public static bool OnLogicBuyRefreshCount(int type, ValueList values) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_BUY_INFO, [type, values]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO)]
    static void OnMsgShopCallBack(int id, ValueList args, object? context)
    {
        switch ((SERVER_SUB_MSG)args.GetInt32(0, 0))
        {
            case SERVER_SUB_MSG.SC_SUB_SHOP_BUY_SUC:
                ObjectManager.mRole?.OnMsgUpdateGood(args, 1);
                break;
            case SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE:
                ObjectManager.mRole?.OnMsgShowGoods(args, 1);
                break;
            case SERVER_SUB_MSG.SC_SUB_SHOP_REFRESH_STAT:
                ObjectManager.mRole?.OnMsgResetFree(args, 1);
                break;
        }
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_BUY_INFO)]
    static void OnMsgBuyRefreshCountCallBack(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgBuyRefreshCount(args, 0);
}
