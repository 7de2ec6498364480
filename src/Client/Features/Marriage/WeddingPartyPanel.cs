/*
 * Shows the state of ceremony, feast, experience and candy at a wedding, and for two fireworks a
 * button to use or to buy them. Draw copies the role's values into the texts, once on opening and
 * again at each of four events. The fireworks follow the player's items instead: the callback set
 * in Show swaps the buttons and writes the count. OnLeave closes both cost items and clears the
 * film data on the role.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>On the main screen at a wedding: how it goes, and fireworks to buy and to light.</summary>
public sealed class WeddingPartyPanel : SubPanelLogic
{
    /// <summary>
    /// Text keys by candyState, so their order matters: state 2 shows "697".
    /// </summary>
    static readonly string[] CandyTexts = ["695", "696", "697", "698"];

    CostItem item_Firework1 = null!, item_Firework2 = null!;

    public override void OnInit()
    {
        base.OnInit();
        (item_Firework1, item_Firework2) = (View("item_Firework1"), View("item_Firework2"));
        BindButton(Child<Button>("btn_BuyFirework1"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.BindGoldShop, "105160003"]));
        BindButton(Child<Button>("btn_BuyFirework2"), static () => UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.MarryShop, "105160004"]));
        BindButton(Child<Button>("btn_UseFirework1"), static () => MessageHandler.OnRequestFirework((int)WeddingPartyFireworkType.WEDDING_PARTY_FIREWORK_TYPE_SMALL), coolTime: 1);
        BindButton(Child<Button>("btn_UseFirework2"), static () => MessageHandler.OnRequestFirework((int)WeddingPartyFireworkType.WEDDING_PARTY_FIREWORK_TYPE_BIG), coolTime: 1);
    }

    CostItem View(string name) => UIManager.ViewOn<CostItem>(Child(name));

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role is not { } role)
            return;
        // Follow covers later changes only, so Draw is also called once by hand.
        Follow(Draw, role.OnCeremonyStateChange, role.OnEatTimesChange, role.OnPartyExpChange, role.OnCandyStateChange);
        Draw();
        ShowFireworks();
    }

    void Draw()
    {
        if (Role is not { } role)
            return;
        Write("txt_CeremonyState", Local(role.ceremonyState == 0 ? "692" : "693"));
        Write("txt_FeastState", Local("694", $"{role.curEatTimes}/{role.totalEatTimes}"));
        Write("txt_Exp", UtilTools.ConvertNumber(role.totalPartyExp));
        // A state outside the four gives null, and the text before it stays.
        if (CandyTexts.ElementAtOrDefault(role.candyState) is { } text)
            Write("txt_CandyState", Local(text));
    }

    /// <summary>What the player doesn't have can be bought.</summary>
    public void ShowFireworks()
    {
        // The first row is taken as the small firework and the second as the big one, so the order
        // of the table has to fit the types that the two use buttons send. With fewer than two
        // rows nothing is shown.
        if (TemplateManager.GetTemplateData<PartyFireworkData>()?.GetData().ToArray() is not [var small, var big, ..])
            return;
        Show(item_Firework1, small, "1");
        Show(item_Firework2, big, "2");
    }

    void Show(CostItem item, PartyFireworkTpl firework, string number)
    {
        // Registered before Open, so that the callback is in place when the cost is first checked.
        item.RegistCostChangedCallBack(hasIt =>
        {
            // Just one of the two buttons is seen: use with at least one in the bag, buy with
            // none.
            Show($"btn_UseFirework{number}", hasIt);
            Show($"btn_BuyFirework{number}", !hasIt);
            item.Get<UICommonBind>()!.Write("txt_Num", (Role?.GetItemCountByItemId(firework.ItemID.ToString(CultureInfo.InvariantCulture)) ?? 0).ToString()); // one at a time is lit
        });
        item.Open([new CostParam(firework.ItemID.ToString(CultureInfo.InvariantCulture), 1, false)]);
    }

    protected override void OnLeave()
    {
        item_Firework1.Close();
        item_Firework2.Close();
        // Without this data the replay button on the main screen asks the server again instead of
        // playing what an earlier party left.
        if (Role is { } role)
            role.weddingPartyRoleInfo = null;
    }
}
