/*
 * Keeps the goods of the guild shop and shows them in a scrolling list of UnionShopItem cells.
 * Opening registers the listeners first and then asks the server; OnGuildShopList rebuilds
 * shopList from the answer and adds the configured goods that it lacks. The answer to a purchase
 * changes the matching good in place, while a refusal, like a building upgrade, asks for the whole
 * list again.
 */
namespace Vela.Client;

/// <summary>What the guild sells to its members for merit, and behind that what it will sell once it has grown.</summary>
public sealed class UnionShopPanel : PanelLogic
{
    const int Bought = 149;

    List<GuildShopUnit> shopList = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role?.guildShopListCallBack, OnGuildShopList);
        Listeners.Add(Role?.guildBuyShopItemCallBack, OnBuyGuildShopItem);
        Listeners.Add(Role?.guildBuildLevelUpCallback, OnBuilding);
        Listeners.Add(Role?.moneyData, MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE, ShowMerit, now: true);
        MessageHandler.OnLogicQueryGuildShop();
    }

    protected override void OnLeave() => shopList = [];

    /// <summary>A larger main house has more to sell.</summary>
    static void OnBuilding(Args? args) => MessageHandler.OnLogicQueryGuildShop();

    void ShowMerit(long merit)
    {
        Write("Tex_Merit", merit.ToString());
        // Merit can change before the first list is here, and then there is nothing to draw.
        if (shopList.Count > 0)
            ShowGoods(); // what is too dear stands out
    }

    public void OnGuildShopList(Args? args)
    {
        if (args is not [ValueList reply, int start])
            return;
        shopList = [];
        // The first value decides: below 1 the panel closes and shopList stays empty.
        if (reply.GetInt32(start, 0) < 1)
        {
            HideSelf();
            return;
        }
        // A good takes four values, and an incomplete last one is dropped. With start 1 and 10
        // values, goods begin at 2 and 6.
        for (var at = start + 1; at + 4 <= reply.GetCount(); at += 4)
            shopList.Add(ReadGood(reply, at));
        var sold = shopList.Select(static good => good.itemID).ToHashSet();
        // Configured goods that the reply doesn't name follow the sold ones, with index -1 as the
        // server gave them none.
        foreach (var row in TemplateManager.GetTemplateData<GuildShopConfigData>()?.GetData() ?? [])
            if (!sold.Contains(row.ItemID))
                shopList.Add(new() { index = -1, itemID = row.ItemID, maxNum = row.MemberLimit });
        ShowGoods();
    }

    static GuildShopUnit ReadGood(ValueList reply, int at) =>
        new() { index = reply.GetInt32(at, 0), itemID = reply.GetString(at + 1, ""), maxNum = reply.GetInt32(at + 2, 0), num = reply.GetInt32(at + 3, 0), bLock = false };

    void ShowGoods() => Child<LoopList>("UILoopHorizontalScroll").Show(shopList, static (UnionShopItem cell, GuildShopUnit good) => cell.Open([good]));

    public void OnBuyGuildShopItem(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        if (reply.GetInt32(at, 0) != 1)
        {
            MessageHandler.OnLogicQueryGuildShop();
            return;
        }
        SystemText.ShowNoneSystemText(Bought, null);
        var sold = ReadGood(reply, at + 1);
        // Index and item must both match, so another item that now stands at that index keeps its
        // own numbers.
        if (shopList.Find(good => good.index == sold.index) is { } good && good.itemID == sold.itemID)
            (good.num, good.maxNum) = (sold.num, sold.maxNum);
        ShowGoods();
    }
}
