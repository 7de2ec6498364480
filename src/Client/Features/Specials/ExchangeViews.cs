using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Things for better things. How many times is asked, and that is all that is sent.</summary>
public abstract class ExchangeView<TData, TEntry> : OPAListView<TData, TEntry> where TData : OPADataBase
{
    const string Title = "821", Content = "822";

    protected void AskHowMany(int left, string capitals, string items, Action<int> send)
    {
        if (Role is not { } role)
            return;
        var most = (long)left;
        foreach (var (name, amount) in TemplateUtilTools.FormatKeyNumber(capitals, [','], [':']))
        {
            var money = UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(name));
            if (!role.HaveEnoughMoney(money, amount, jumpTo: true, completeCallBack: null, showTip: true))
                return;
            most = Math.Min(most, amount == 0 ? most : role.moneyData.GetMoneyValueByType((int)money) / amount);
        }
        foreach (var (item, amount) in TemplateUtilTools.FormatKeyNumber(items, [','], [':']))
        {
            if (!role.HaveEnoughItem(item, amount, jumpTo: true))
                return;
            most = Math.Min(most, amount == 0 ? most : role.GetItemCountByItemId(item) / amount);
        }
        var count = 0;
        CommonExchangePanel.OpenExchange((int)most, () =>
        {
            if (Request.Begin())
                send(count);
            return true;
        }, chosen => count = chosen, Local(Title), Local(Content), "");
    }

    /// <summary>What it costs, beside what the role has.</summary>
    protected static void ShowCosts(UICommonBind row, string capitals, string items)
    {
        ShowItems(row, "NeedItems", $"{capitals};{items}");
        var costs = TemplateUtilTools.FormatKeyNumber(capitals, [','], [':'])
            .Select(static cost => (Owned: Role?.moneyData.GetMoneyValueByType((int)UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(cost.Key))) ?? 0, Needed: cost.Value))
            .Concat(TemplateUtilTools.FormatKeyNumber(items, [','], [':']).Select(static cost => (Owned: (long)(Role?.GetItemCountByItemId(cost.Key) ?? 0), Needed: cost.Value)));
        row.Get<Text>("TxtCount")!.text = string.Join("  ", costs.Select(static cost => UtilTools.BuildConsumeString(cost.Owned, cost.Needed)));
    }
}

public sealed class NormalExchange : ExchangeView<OPAExchangeData, OPAExchangeData.ShopItemInfo>
{
    const int NeedsVip = 19702;

    protected override IEnumerable<OPAExchangeData.ShopItemInfo> Entries(OPAExchangeData data) =>
        data.diccShopItemInfos.Values.Where(static one => one.DisplayLevelLimit <= (Role?.mLevel ?? 0) && one.DisplayVipLimit <= (Role?.vipLevel ?? 0)).OrderBy(static one => one.Index);

    protected override void Fill(UICommonBind row, OPAExchangeData.ShopItemInfo one)
    {
        ShowItems(row, "GetItems", one.GetItemInfo);
        ShowCosts(row, one.CostCapital, one.CostItem);
        row.Get<Text>("NumPlayerValue")!.text = Local("SpecialLeft", one.SelfBuyLimit - one.SelfBuyCount, one.SelfBuyLimit);
        row.Get<Text>("NumAllServerValue")!.text = Local("SpecialLeftForAll", one.GlobalBuyLimit);
        var exchange = row.Get<Button>("Button_Achieve")!;
        exchange.ShowReady(WhyNot(one) is null && one.SelfBuyCount < one.SelfBuyLimit);
        exchange.ShowOver(one.SelfBuyCount >= one.SelfBuyLimit ? Local("SpecialDone") : null);
        BindButton(exchange, () => Exchange(one.Index));
    }

    static Action? WhyNot(OPAExchangeData.ShopItemInfo one) =>
        one.SelfBuyCount >= one.SelfBuyLimit ? static () => SystemText.ShowNoneSystemText("515", 2)
        : one.GlobalBuyLimit < 1 ? static () => SystemText.ShowNoneSystemText("516", 2)
        : one.LevelLimit > (Role?.mLevel ?? 0) ? () => SystemText.ShowNoneSystemText(Local("517", one.LevelLimit), 2)
        : one.VipLevelLimit > (Role?.vipLevel ?? 0) ? static () =>
        {
            SystemText.ShowNoneSystemText(NeedsVip, null);
            UIManager.CreatePanel<VipPanel>();
        }
        : null;

    void Exchange(int index)
    {
        if (Data?.diccShopItemInfos.GetValueOrDefault(index) is not { } one)
            return;
        if (WhyNot(one) is { } refusal)
            refusal();
        else
            AskHowMany(Math.Min(one.SelfBuyLimit - one.SelfBuyCount, one.GlobalBuyLimit), one.CostCapital, one.CostItem,
                count => MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_EXCHANGE, activityID, index, count));
    }
}

public sealed class OPAFindTreatureView : ExchangeView<OPATreatureData, OPATreatureData.ShopItemInfo>
{
    const int PersonBoss = 3;

    public override void OnInit()
    {
        base.OnInit();
        BindEntry(uiBind!.Get<Button>("BtnFind"), "ChallengePanel", PersonBoss);
    }

    protected override IEnumerable<OPATreatureData.ShopItemInfo> Entries(OPATreatureData data) => data.dicShopItemInfos.Values.OrderBy(static one => one.Index);

    protected override void Fill(UICommonBind row, OPATreatureData.ShopItemInfo one)
    {
        var left = one.SelfBuyLimit - one.SelfBuyCount;
        row.Get<Text>("TxtName")!.text = UtilsItem.GetColorName(CRoleObject.GetOPARewardList(one.Items)?.FirstOrDefault()?.itemInfo);
        row.Get<Text>("TxtTime")!.text = Local("SpecialLeft", left, one.SelfBuyLimit);
        ShowItems(row, "RewardItems", one.Items);
        ShowCosts(row, one.CostCapital, one.CostItem);
        var exchange = row.Get<Button>("Btn_Consumption")!;
        exchange.ShowOver(left > 0 ? null : Local("SpecialDone"));
        BindButton(exchange, () => Exchange(one.Index));
    }

    void Exchange(int index)
    {
        if (Data?.dicShopItemInfos.GetValueOrDefault(index) is not { } one)
            return;
        if (one.SelfBuyCount >= one.SelfBuyLimit)
            SystemText.ShowNoneSystemText("729", 2);
        else
            AskHowMany(one.SelfBuyLimit - one.SelfBuyCount, one.CostCapital, one.CostItem,
                count => MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_FESTIVE_EXCHANGE, activityID, index, count));
    }
}

/// <summary>What the points of the wheel buy.</summary>
public sealed class LuckExchangePanel() : OPASinglePanelBase(OPAPanelType.LuckExchangePanel, "Btn_Close");
