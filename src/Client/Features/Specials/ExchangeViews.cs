using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Things for better things. How many times is asked, and that is all that is sent.</summary>
public abstract class ExchangeView<TData, TEntry> : OPAListView<TData, TEntry> where TData : OPADataBase
{
    const string Title = "821", Content = "822";

    /// <param name="left">How often it can be had still, whatever the role has.</param>
    protected void AskHowMany(int left, OPACosts costs, Action<int> send)
    {
        var count = 0;
        CommonExchangePanel.OpenExchange((int)Math.Min(left, costs.Times), () =>
        {
            Confirm(() =>
            {
                if (Request.Begin())
                    send(count);
            });
            return true;
        }, chosen => count = chosen, Local(Title), Local(Content), "");
    }

    protected virtual void Confirm(Action exchange) => exchange();

    /// <summary>What it costs, beside what the role has.</summary>
    protected static void ShowCosts(UICommonBind row, string capitals, string items, OPACosts costs)
    {
        ShowItems(row, "NeedItems", $"{capitals};{items}");
        row.Get<Text>("TxtCount")!.text = string.Join("  ", costs.All.Select(static cost => UtilTools.BuildConsumeString(cost.Owned, cost.Amount)));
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
        ShowCosts(row, one.CostCapital, one.CostItem, one.Costs);
        row.Get<Text>("NumPlayerValue")!.text = Local("SpecialLeft", one.SelfBuyLimit - one.SelfBuyCount, one.SelfBuyLimit);
        row.Get<Text>("NumAllServerValue")!.text = Local("SpecialLeftForAll", one.GlobalBuyLimit);
        row.Get<Text>("VipLimit")!.text = Needs("252", one.VipLevelLimit, Role?.vipLevel ?? 0);
        row.Get<Text>("LevelLimit")!.text = Needs("19", one.LevelLimit, Role?.mLevel ?? 0);
        var exchange = row.Get<Button>("Button_Achieve")!;
        exchange.ShowReady(one.CanBeHad);
        exchange.ShowOver(one.SelfBuyCount >= one.SelfBuyLimit ? Local("SpecialDone") : null);
        BindButton(exchange, () => Exchange(one.Index));
    }

    /// <summary>Red while the role hasn't reached it.</summary>
    static string Needs(string text, int limit, int has) => limit <= 0 ? "" : limit <= has ? Local(text, limit) : LabelTool.RedString(Local(text, limit));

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
        if (Role is not { } role || !one.Costs.Demand(role))
            return;
        if (WhyNot(one) is { } refusal)
            refusal();
        else
            AskHowMany(Math.Min(one.SelfBuyLimit - one.SelfBuyCount, one.GlobalBuyLimit), one.Costs,
                count => MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_EXCHANGE, activityID, index, count));
    }
}

public sealed class OPAFindTreatureView : ExchangeView<OPATreatureData, OPATreatureData.ShopItemInfo>
{
    const int PersonBoss = 3;

    /// <summary>The same view shows what finds are good for, with a way to those who leave them, and what the wheel's points buy.</summary>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (sceneObject.GetInParent<LuckExchangePanel>() != null)
        {
            uiBind!.Get<SceneObject>("BtnFind")!.SetActive(false);
            return;
        }
        BindEntry(uiBind!.Get<Button>("BtnFind"), "ChallengePanel", PersonBoss);
        if (OPAClientData.GetTpl(Row?.ActivityType ?? 0)?.ImgTitle.Split(',') is [{ Length: > 0 } empty, var full])
            BindRawImage(uiBind.Get<UIRawImage>("Img_Header"), Data?.dicShopItemInfos.Count > 0 ? full : empty, bSetNativeSize: false);
    }

    protected override void Confirm(Action exchange) => SystemPrompt.ShowMsgBox(Local("47"), Local("690"), PromptType.Style.CANCEL_OK, _ => exchange(), sureText: Local("573"));

    protected override IEnumerable<OPATreatureData.ShopItemInfo> Entries(OPATreatureData data) => data.dicShopItemInfos.Values.OrderBy(static one => one.Index);

    protected override void Fill(UICommonBind row, OPATreatureData.ShopItemInfo one)
    {
        var left = one.SelfBuyLimit - one.SelfBuyCount;
        row.Get<Text>("TxtName")!.text = UtilsItem.GetColorName(CRoleObject.GetOPARewardList(one.Items)?.FirstOrDefault()?.itemInfo);
        row.Get<Text>("TxtTime")!.text = Local("SpecialLeft", left, one.SelfBuyLimit);
        ShowItems(row, "RewardItems", one.Items);
        ShowCosts(row, one.CostCapital, one.CostItem, one.Costs);
        row.Get<SceneObject>("RedPoint")!.SetActive(one.CanBeHad);
        var exchange = row.Get<Button>("Btn_Consumption")!;
        exchange.ShowReady(one.CanBeHad);
        exchange.ShowOver(left > 0 ? null : Local("SpecialDone"));
        BindButton(exchange, () => Exchange(one.Index));
    }

    void Exchange(int index)
    {
        if (Data?.dicShopItemInfos.GetValueOrDefault(index) is not { } one)
            return;
        if (one.SelfBuyCount >= one.SelfBuyLimit)
            SystemText.ShowNoneSystemText("729", 2);
        else if (Role is { } role && one.Costs.Demand(role))
            AskHowMany(one.SelfBuyLimit - one.SelfBuyCount, one.Costs,
                count => MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_FESTIVE_EXCHANGE, activityID, index, count));
    }
}

/// <summary>What the points of the wheel buy.</summary>
public sealed class LuckExchangePanel() : OPASinglePanelBase(OPAPanelType.LuckExchangePanel, "Btn_Close");
