/*
 * Defines the catelog and package operation numbers and a small mutable holder for one jewel index
 * and amount.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum CatelogC2SMsg { CATELOG_C2S_DECOMPOSE = 0, CATELOG_C2S_COMPOSE = 1, CATELOG_C2S_ACTIVE = 2, CATELOG_C2S_REDRAW = 3 }

    public enum PackageUpdateType
    {
        TOOL_BOX_SUBMSG_SELL = 1,
        TOOL_BOX_SUBMSG_UNLOCK = 2,
        TOOL_BOX_SUBMSG_ARRANGE = 3,
        TOOL_BOX_SUBMSG_EXPAND = 4,
        TOOL_BOX_SUBMSG_MOVEITEM = 5,
        TOOL_BOX_SUBMSG_USE_ITEM = 6,
        TOOL_BOX_SUBMSG_USE_ITEM_ON_ITEM = 7,
        TOOL_BOX_SUBMSG_PICKUP_TEMPORAR_BOX = 8,
        TOOL_BOX_SUBMSG_SET_AUTO_INFO = 9,
        TOOL_BOX_SUBMSG_AUTO_SUC = 10,
        TOOL_BOX_SUBMSG_AUTO_SALE = 11,
    }

    /// <summary>
    /// Both fields start at 0, so an unfilled instance looks the same as one that names index 0
    /// with an amount of 0.
    /// </summary>
    public sealed class JewelComposeInfo
    {
        public int jewelIndex, jewelNum;
    }
}
