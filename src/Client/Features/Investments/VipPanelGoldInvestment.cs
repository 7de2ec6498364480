/*
 * Lets the player choose a tier of the growth investment and shows its price and what each level
 * gives back. ShowOwnTier picks an option, the dropdown's callback keeps the tier in
 * curSelectedInvestLv, and ShowGoldInvestItems draws from that field and the role. New records or
 * a new role level redraw the list, while a change of the own tier chooses anew. Options count
 * from 0 and tier IDs from 1, so an option is the ID less 1.
 */
namespace Vela.Client;

/// <summary>The page "Growth": gold once, for more bound gold with the levels. Whoever wants a higher tier later pays the difference.</summary>
public sealed class VipPanelGoldInvestment : InvestPage
{
    const int FirstShown = 3;

    UIDropdown _tiers = null!;
    /// <summary>The tier that is shown.</summary>
    GoldInvestmentClientTpl? curSelectedInvestLv;

    protected override int PictureEffect => 34076;

    static int Own => Role?.goldInvestmentLv ?? 0;

    public override void OnInit()
    {
        base.OnInit();
        _tiers = Child<UIDropdown>("dropdown_InvestLevel");
        _tiers.onValueChanged.Add(OnDropDownValueChanged);
        BindButton(Child<Button>("btn_Buy"), Buy);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowGoldInvestItems, Role?.goldInvestmentRecordData, Role?.ChangesOf("Level"));
        Follow(ShowOwnTier, Role?.ChangesOf("GoldInvestmentLv"));
        _tiers.ClearOptions();
        _tiers.AddOptions([.. GoldInvestmentClientData.All.Select(static tier => tier.Level.ToString())]);
        ShowOwnTier();
    }

    /// <summary>The own tier, or the third for who has none.</summary>
    void ShowOwnTier()
    {
        Write("txt_curInvestLevel", (GoldInvestmentClientData.GetTpl(Own)?.Level ?? 0).ToString());
        var shown = GoldInvestmentClientData.GetTpl(Own) ?? GoldInvestmentClientData.GetTpl(FirstShown) ?? GoldInvestmentClientData.All.LastOrDefault();
        if (shown is null)
            return;
        curSelectedInvestLv = null; // there may be none as high as its own: then the choice holds all the same
        // The handler must run in either case, as it sets the tier and draws the list. A new value
        // is left to raise the event; for an unchanged one the handler is called directly.
        if (_tiers.value != shown.ID - 1)
            _tiers.value = shown.ID - 1;
        else
            OnDropDownValueChanged(shown.ID - 1);
    }

    void OnDropDownValueChanged(int option)
    {
        // With own tier 3, option 1 is tier 2, and 2 < 3 sends the dropdown back to the tier
        // chosen before. Without an earlier choice, as after ShowOwnTier has cleared the field, a
        // lower tier is accepted.
        if (option + 1 < Own && curSelectedInvestLv is { } before)
            _tiers.value = before.ID - 1; // nobody goes back
        else if (GoldInvestmentClientData.GetTpl(option + 1) is { } tier)
        {
            curSelectedInvestLv = tier;
            ShowGoldInvestItems();
        }
    }

    /// <summary>Above the own tier the difference is enough.</summary>
    static int PriceOf(GoldInvestmentClientTpl tier) => tier.Level - (GoldInvestmentClientData.GetTpl(Own)?.Level ?? 0);

    void Buy()
    {
        // The own tier and those below it can't be bought. If the own tier costs 300 and the
        // chosen one 1000, the player is asked for 700; without an own tier it is the full 1000.
        if (curSelectedInvestLv is { } tier && tier.ID > Own)
            AskToBuy(Local(Own > 0 ? "626" : "625", PriceOf(tier)), PriceOf(tier), () => MessageHandler.OnBuyGoldInvestment(tier.ID));
    }

    void ShowGoldInvestItems()
    {
        if (Role is not { } role || curSelectedInvestLv is not { } tier)
            return;
        // Three cases follow: no tier yet shows the full price, a tier above the own one shows the
        // supplement, and the own tier or a lower one shows that it is complete.
        var (canBuy, hasAny) = (tier.ID > Own, Own > 0);
        ShowBuy(canBuy);
        Write("txt_Buy", Local("647", tier.Level));
        Write("txt_supplement", PriceOf(tier).ToString());
        Show("txt_Buy", !hasAny);
        Show("go_supplement", hasAny && canBuy);
        Show("tip_Supplement", hasAny && canBuy);
        Show("tip_Complete", hasAny && !canBuy);
        GoldInvestParam[] steps =
        [
            .. from step in GoldInvestmentData.All
               let worth = InvestRules.OfLevel(step, tier.ID, Own, role.mLevel, role.goldInvestmentRecordData.GetValue(step.ID).BindGoldNum)
               orderby worth.State, step.ID
               select new GoldInvestParam(worth.State, step.ID, step.Level, worth.Gold, tier.Level),
        ];
        Child<LoopList>("scroll_Items").Show(steps, static (GoldInvestItem row, GoldInvestParam step) => row.Open([step]));
    }
}
