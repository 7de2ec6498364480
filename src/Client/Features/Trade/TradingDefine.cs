/*
 * Names the trading panel's tabs and the tabs of its auction.
 */
namespace Vela.Client;

public static class TradingDefine
{
    public enum TradingTab { Commerce, Auction }
    public enum AuctionTab { Buy, Sell, Public }
}
