/*
 * Lists what can be exchanged and carries an exchange from the button to the message. A list view
 * picks and sorts the entries of its activity's data and opens a row for each. The row draws its
 * entry, and its button checks limits and costs before AskHowMany opens the panel that asks for a
 * number. Confirming there leads through OnFinalBuy, where a row may ask once more, to the
 * message. Both kinds of row share the count, its upper bound and the drawing of costs.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>Things for better things. How many times is asked, and that is all that is sent.</summary>
public abstract class ExchangeItem<TEntry> : OPAListItem<TEntry>
{
    const string Title = "821", Content = "822";

    /// <summary>
    /// Written by the number panel through OnBuyNumChange and read only when the message is sent.
    /// </summary>
    int curExchangeCount;

    protected abstract OPACosts Costs { get; }
    /// <summary>How often it can be had still, whatever the role has.</summary>
    protected abstract int Left { get; }

    /// <summary>
    /// The smaller of what the limits leave and what the role can pay for: Left 5 and Times 3 give
    /// 3. The cast comes after the minimum, so a huge Times has already been cut down to Left.
    /// </summary>
    public int GetLimitNum() => (int)Math.Min(Left, Costs.Times);

    void OnBuyNumChange(int count) => curExchangeCount = count;

    /// <param name="index">Of the entry: by the time of the answer the row may show another one.</param>
    protected void AskHowMany(OPActivityType kind, int index)
    {
        // Copied like the index, since the row may be bound to something else later. The count is
        // deliberately not copied: the lambda has to read the number that the player ended with.
        var (view, activity) = (View, activityID);
        CommonExchangePanel.OpenExchange(GetLimitNum(), () =>
        {
            // The sending is handed on as an action, so OnFinalBuy decides when it runs, if at
            // all.
            OnFinalBuy(() => view.Ask(() => MessageHandler.OnLogicBuyOPAExItem((int)kind, activity, index, curExchangeCount), index));
            return true;
        }, OnBuyNumChange, Local(Title), Local(Content), "");
    }

    /// <summary>
    /// Runs the exchange at once; an override that doesn't call the action sends nothing.
    /// </summary>
    protected virtual void OnFinalBuy(Action exchange) => exchange();

    /// <summary>What it costs, beside what the role has.</summary>
    protected void RefreshCostItem(string capitals, string items)
    {
        // Money, then items, as GetOPARewardList reads them. The semicolon is there even when one
        // side is empty, so that ";200021:3" still has its items in the second part.
        ShowItems("NeedItems", $"{capitals};{items}");
        Write("TxtCount", string.Join("  ", Costs.All.Select(static cost => UtilTools.BuildConsumeString(cost.Owned, cost.Amount))));
    }
}

public sealed class NormalExchangeItem : ExchangeItem<OPAExchangeData.ShopItemInfo>
{
    const int NeedsVip = 19702;

    protected override OPACosts Costs => shopinfo.Costs;
    /// <summary>
    /// Both limits count: with 5 allowed, 2 bought and 1 left for all, this is 1. GlobalBuyLimit is
    /// what remains for everybody, not a total to subtract from.
    /// </summary>
    protected override int Left => Math.Min(shopinfo.SelfBuyLimit - shopinfo.SelfBuyCount, shopinfo.GlobalBuyLimit);

    public override void RefreshUI()
    {
        ShowItems("GetItems", shopinfo.GetItemInfo);
        RefreshCostItem(shopinfo.CostCapital, shopinfo.CostItem);
        Write("NumPlayerValue", Local("SpecialLeft", shopinfo.SelfBuyLimit - shopinfo.SelfBuyCount, shopinfo.SelfBuyLimit));
        Write("NumAllServerValue", Local("SpecialLeftForAll", shopinfo.GlobalBuyLimit));
        Write("VipLimit", Needs("252", shopinfo.VipLevelLimit, Role?.vipLevel ?? 0));
        Write("LevelLimit", Needs("19", shopinfo.LevelLimit, Role?.mLevel ?? 0));
        var exchange = Child<Button>("Button_Achieve");
        // The first reason that holds is shown, and too few things is what remains when no limit
        // explains it. A used-up own limit isn't among them, because ShowOver tells that below.
        exchange.ShowReady(shopinfo.CanBeHad ? null
            : shopinfo.GlobalBuyLimit < 1 ? Local("244")
            : shopinfo.LevelLimit > (Role?.mLevel ?? 0) ? Local("FuncOpenLv", shopinfo.LevelLimit)
            : shopinfo.VipLevelLimit > (Role?.vipLevel ?? 0) ? Local("FromVip", shopinfo.VipLevelLimit) : Local("TooFewThings"));
        exchange.ShowOver(shopinfo.SelfBuyCount >= shopinfo.SelfBuyLimit ? Local("SpecialDone") : null);
        BindButton(exchange, OnClickBuyBtn);
    }

    /// <summary>Red while the role hasn't reached it.</summary>
    static string Needs(string text, int limit, int has) => limit <= 0 ? "" : limit <= has ? Local(text, limit) : LabelTool.RedString(Local(text, limit));

    void OnClickBuyBtn()
    {
        // Costs come before limits: when Demand refuses, none of the messages below is shown. The
        // limits are then compared with the role's present level, which may have changed since the
        // row was drawn.
        if (Role is not { } role || !Costs.Demand(role))
            return;
        if (shopinfo.SelfBuyCount >= shopinfo.SelfBuyLimit)
            SystemText.ShowNoneSystemText("515", 2);
        else if (shopinfo.GlobalBuyLimit < 1)
            SystemText.ShowNoneSystemText("516", 2);
        else if (shopinfo.LevelLimit > role.mLevel)
            SystemText.ShowNoneSystemText(Local("517", shopinfo.LevelLimit), 2);
        else if (shopinfo.VipLevelLimit > role.vipLevel)
        {
            SystemText.ShowNoneSystemText(NeedsVip, null);
            UIManager.CreatePanel<VipPanel>();
        }
        else
            AskHowMany(OPACTIVITY_TYPE_EXCHANGE, shopinfo.Index);
    }
}

public sealed class NormalExchange : OPAListView<OPAExchangeData, OPAExchangeData.ShopItemInfo>
{
    /// <summary>
    /// The display limits hide an entry altogether, while LevelLimit and VipLevelLimit only block
    /// the exchange of a visible one. With a DisplayLevelLimit of 40 an entry is missing at level
    /// 39. Without a role both levels count as 0.
    /// </summary>
    protected override IEnumerable<OPAExchangeData.ShopItemInfo> Entries(OPAExchangeData data) =>
        data.diccShopItemInfos.Values.Where(static one => one.DisplayLevelLimit <= (Role?.mLevel ?? 0) && one.DisplayVipLimit <= (Role?.vipLevel ?? 0)).OrderBy(static one => one.Index);

    protected override void Fill(UICommonBind row, OPAExchangeData.ShopItemInfo one) => Open<NormalExchangeItem>(row, one);
}

/// <summary>
/// Here only the own limit and the costs count, and the player confirms twice.
/// </summary>
public sealed class TreatureExchangeItem : ExchangeItem<OPATreatureData.ShopItemInfo>
{
    protected override OPACosts Costs => shopinfo.Costs;
    protected override int Left => shopinfo.SelfBuyLimit - shopinfo.SelfBuyCount;

    public override void RefreshUI()
    {
        // Named after the first thing that it gives; without any, GetColorName gets null.
        Write("TxtName", UtilsItem.GetColorName(CRoleObject.GetOPARewardList(shopinfo.Items)?.FirstOrDefault()?.itemInfo));
        Write("TxtTime", Local("SpecialLeft", Left, shopinfo.SelfBuyLimit));
        ShowItems("RewardItems", shopinfo.Items);
        RefreshCostItem(shopinfo.CostCapital, shopinfo.CostItem);
        Show("RedPoint", shopinfo.CanBeHad);
        var exchange = Child<Button>("Btn_Consumption");
        exchange.ShowReady(shopinfo.CanBeHad ? null : Local("TooFewThings"));
        exchange.ShowOver(Left > 0 ? null : Local("SpecialDone"));
        BindButton(exchange, OnClickBuyBtn);
    }

    void OnClickBuyBtn()
    {
        // The limit is checked before the costs, so a used-up entry is reported as such whatever
        // the role owns.
        if (Left <= 0)
            SystemText.ShowNoneSystemText("729", 2);
        else if (Role is { } role && Costs.Demand(role))
            AskHowMany(OPACTIVITY_TYPE_FESTIVE_EXCHANGE, shopinfo.Index);
    }

    /// <summary>
    /// Puts a second question between the number and the message; the exchange runs from the
    /// callback of the box.
    /// </summary>
    protected override void OnFinalBuy(Action exchange) => SystemPrompt.ShowMsgBox(Local("47"), Local("690"), PromptType.Style.CANCEL_OK, _ => exchange(), sureText: Local("573"));
}

public sealed class OPAFindTreatureView : OPAListView<OPATreatureData, OPATreatureData.ShopItemInfo>
{
    const int PersonBoss = 3;

    /// <summary>The same view shows what finds are good for, with a way to those who leave them, and what the wheel's points buy.</summary>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Inside the panel for the wheel's points there is no way to the bosses, and the picture
        // stays untouched.
        if (sceneObject.GetInParent<LuckExchangePanel>() != null)
        {
            Show("BtnFind", false);
            return;
        }
        BindEntry(Child<Button>("BtnFind"), "ChallengePanel", PersonBoss);
        // Works only for exactly two names with a comma between, the first not empty. Of "a,b", a
        // is shown while there are no entries or no data, and b from the first entry on.
        if (OPAClientData.GetTpl(Row?.ActivityType ?? 0)?.ImgTitle.Split(',') is [{ Length: > 0 } empty, var full])
            BindRawImage(Child<UIRawImage>("Img_Desc"), Data?.dicShopItemInfos.Count > 0 ? full : empty, bSetNativeSize: false);
    }

    /// <summary>One can exchange until it goes.</summary>
    protected override string TextOfResults => EndsIn;

    protected override void SetActivityTime(OPADataBase data)
    {
        // The base goes first, so that after the end the time of cleaning stands in the field,
        // whatever the base has written there.
        base.SetActivityTime(data);
        if (Row?.ActivityState == (int)OPActivityState.OPA_STATE_END)
            Write("Text_finishtime", data.ActivityCleanTime);
    }

    /// <summary>
    /// Unlike NormalExchange, this hides no entry for the role's level.
    /// </summary>
    protected override IEnumerable<OPATreatureData.ShopItemInfo> Entries(OPATreatureData data) => data.dicShopItemInfos.Values.OrderBy(static one => one.Index);

    protected override void Fill(UICommonBind row, OPATreatureData.ShopItemInfo one) => Open<TreatureExchangeItem>(row, one);
}

/// <summary>What the points of the wheel buy.</summary>
public sealed class LuckExchangePanel() : OPASinglePanelBase(OPAPanelType.LuckExchangePanel, "Btn_Close");
