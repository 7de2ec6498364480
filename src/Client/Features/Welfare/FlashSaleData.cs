namespace Vela.Client;

/// <summary>Something that is cheap for a while. The server begins the offer when the player is short of what it names.</summary>
public sealed class FlashSaleTpl : ITemplate<int>
{
    public int ID;
    /// <summary>When it is offered, as "kind:value,…". Kind 4 names a currency or an item that the player has too little of.</summary>
    [TemplateStrPool] public string sLimit = "";
    /// <summary>The currency of both prices.</summary>
    public int CapitalType;
    public int OriPrice, Price;
    /// <summary>How often it can be bought.</summary>
    public int Count;
    /// <summary>What one purchase gives.</summary>
    public int ItemID, Num;

    public int GetKey() => ID;
}

public sealed class FlashSaleData : TemplateDict<int, FlashSaleTpl>
{
    const string Shortage = "4";

    /// <summary>Currencies and items whose shortage the server wants to know of.</summary>
    public HashSet<int> NeedItemList { get; } = [];

    public static FlashSaleTpl? GetTpl(int id) => TemplateManager.GetTemplateData<FlashSaleData>()?.GetTemplate(id, allowNull: true);

    protected override void OnRowFinished(FlashSaleTpl row)
    {
        foreach (var limit in row.sLimit.Split(','))
            if (limit.Split(':') is [Shortage, var what] && int.TryParse(what, out var id))
                NeedItemList.Add(id);
    }
}

public static partial class MessageHandler // offers for a while
{
    /// <summary>Tells the server of a currency or an item that the player has too little of, if an offer depends on it.</summary>
    public static void TellOfShortage(int id)
    {
        if (TemplateManager.GetTemplateData<FlashSaleData>()?.NeedItemList.Contains(id) == true)
            OnLogicRushItemNoEnough(id);
    }

    public static bool OnLogicRushBuyItem(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RUSH_ACTIVITY, [(int)RushC2SSubMsg.C2S_SUBMSG_RUSH_BUY_ITEM, id]);

    public static bool OnLogicRushItemNoEnough(int id) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RUSH_ACTIVITY, [(int)RushC2SSubMsg.C2S_SUBMSG_RUSH_ITEM_NOT_ENOUGH, id]);
}
