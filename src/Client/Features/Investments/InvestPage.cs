/*
 * Base of the pages that sell an investment: it keeps the two balances current, runs two effects
 * while the page is open and puts a confirmation before a purchase. Effects arrive through a
 * callback, so OnOpen takes a ticket for each, and OnLeave closes the tickets and destroys what
 * has arrived.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A page that sells an investment and lists its payouts.</summary>
public abstract class InvestPage : SubPanelLogic
{
    const int ButtonEffect = 34069;

    /// <summary>
    /// Slot 0 is for the picture, slot 1 for the button; Coming belongs to the latest effect asked
    /// for, Effect is the one that arrived.
    /// </summary>
    readonly (SceneObject? Effect, Ticket? Coming)[] _effects = new (SceneObject?, Ticket?)[2];
    OneRequest _buy;

    /// <summary>What moves before its picture.</summary>
    protected abstract int PictureEffect { get; }

    public override void OnOpen(Args? args)
    {
        Follow(ShowMoney, Role?.moneyData);
        ShowMoney();
        Put(0, PictureEffect);
        Put(1, ButtonEffect);
    }

    protected override void OnLeave()
    {
        for (var i = 0; i < _effects.Length; i++)
        {
            // The ticket goes first: an effect that arrives after leaving then fails Take and is
            // destroyed instead of staying on a closed page.
            _effects[i].Coming?.Close();
            UtilTools.DestroyEffect(_effects[i].Effect, 0);
            _effects[i].Effect = null;
        }
    }

    void ShowMoney()
    {
        Write("txt_Gold", Role?.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_GOLD).ToString() ?? "");
        Write("txt_BindGold", Role?.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_BIND_GOLD).ToString() ?? "");
    }

    void Put(int place, int effect)
    {
        var ticket = Ticket.Renew(ref _effects[place].Coming);
        // Slots count from 0, the layout's points from 1: slot 1 hangs at EffectPoint2. Without a
        // VipPanel the last number is -1 + 1 = 0.
        UtilTools.InstantiateUIEffect(Child($"EffectPoint{place + 1}"), effect, 1, Vector3.Zero, (UIManager.GetPanelScript<VipPanel>()?.UIFlag ?? -1) + 1, made =>
        {
            if (ticket.Take())
                _effects[place].Effect = made;
            else
                UtilTools.DestroyEffect(made, 0);
        });
    }

    /// <summary>The button is there, and glows, as long as there is something to buy.</summary>
    protected void ShowBuy(bool canBuy) => Show("btn_Buy", canBuy);

    /// <summary>Asks the player, and then the server.</summary>
    protected void AskToBuy(string question, int gold, Action buy) => SystemPrompt.ShowMsgBox("", question, PromptType.Style.CANCEL_OK, _ =>
    {
        // Money is checked before the request begins, so a role that can't pay leaves _buy
        // untouched. Without a role the comparison with true fails and nothing is bought.
        if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, gold, jumpTo: true, null, showTip: true) == true && _buy.Begin(gold))
            buy();
    }, sureText: "573");
}
