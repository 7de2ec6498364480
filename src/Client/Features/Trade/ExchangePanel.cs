/*
 * Changes one currency into the kind the panel was opened for, by asking the server. Only the
 * toggles, the target kind and the wanted amount are stored; the exchange row, its rate and the
 * amount given are worked out from them at each read. Draw therefore has to run after any of these
 * or the player's money changes, and Exchange reads the same values when the button is pressed.
 * The reply closes the panel through onExchangeSuccess.
 */
using static Vela.Client.MoneyRecordData.CapitalType;
using CapitalType = Vela.Client.MoneyRecordData.CapitalType;

namespace Vela.Client;

/// <summary>Changes money for another kind, with which it is opened.</summary>
public sealed class ExchangePanel : DialogPanel
{
    const string Hint = "Exchange1", Given = "Exchange2", Gained = "Exchange3";

    /// <summary>The most that is given at once for some kinds.</summary>
    static readonly Dictionary<CapitalType, long> Most = new() { [CAPITAL_GOLD] = 99999, [CAPITAL_TSILVER] = 99999 };

    readonly List<(CapitalType Money, UIToggle Toggle)> _sources = [];
    CapitalType capitalType;
    /// <summary>How much the player would like to have. Another kind of money to give may reach for less.</summary>
    long _wanted;
    OneRequest _request;
    Button btnExchange = null!;

    static long Own(CapitalType money) => Role?.moneyData.GetMoneyValueByType((int)money) ?? 0;
    static string NameOf(CapitalType money) => GetString(UtilsItem.GetCapitalStrId(money), StringType.ItemName);

    /// <summary>
    /// With no toggle on, Find returns an empty tuple whose Toggle is null, and gold is taken.
    /// </summary>
    CapitalType Source => _sources.Find(static source => source.Toggle.isOn) is { Toggle: not null } chosen ? chosen.Money : CAPITAL_GOLD;
    CapitalExchangeTpl? Row => Role?.GetExchangeRatio((int)Source, (int)capitalType);
    long MostNow => Math.Min(Own(Source), Most.GetValueOrDefault(capitalType, long.MaxValue));
    /// <summary>What is given: the button sends this, and nothing else is shown.</summary>
    long Giving => Row is { ExchangeRate: > 0 and var rate } ? Math.Min(_wanted / rate, MostNow) : 0;

    public override void OnInit()
    {
        base.OnInit();
        foreach (var (money, name) in ((CapitalType, string)[])[(CAPITAL_GOLD, "CaptainType1"), (CAPITAL_BIND_GOLD, "CaptainType2"), (CAPITAL_TSILVER, "CaptainType3")])
        {
            var toggle = Child<UIToggle>(name);
            _sources.Add((money, toggle));
            BindUIToggle(toggle, on =>
            {
                if (on)
                    Draw();
            });
        }
        btnExchange = Child<Button>("sure");
        BindButton(btnExchange, Exchange);
        BindButton(Child<Button>("ClosedBtn"), HideSelf);
        // The upper bound is at least 1, so it does not fall below the lower one when nothing is
        // owned; Giving still stays 0 then.
        BindButton(Child<Button>("UIInputField"), () => NumInputPanel.ShowInputPanel(1, Math.Max(MostNow, 1), Giving, Give, isright: false));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [{ } wanted, ..]) // links have a plain number
            capitalType = (CapitalType)Convert.ToInt32(wanted);
        (_wanted, _request) = (0, default);
        foreach (var (money, toggle) in _sources)
        {
            // Copper can be had for all three kinds, any other target for gold alone.
            toggle.sceneObject.SetActive(capitalType == CAPITAL_COPPER || money == CAPITAL_GOLD);
            // Needs no callback, since Draw runs at the end, once the listeners are set up.
            toggle.Set(money == CAPITAL_GOLD, sendCallback: false);
        }
        Listeners.Add(MessageHandler.onExchangeSuccess, HideSelf);
        Follow(Draw, Role?.moneyData);
        Draw();
    }

    void Give(long amount)
    {
        // Kept in the target currency: 5 at a rate of 10 is stored as 50. After a switch to a
        // source with a rate of 20, Giving becomes 50 / 20 = 2, which brings 40.
        _wanted = amount * (Row?.ExchangeRate ?? 0);
        Draw();
    }

    void Draw()
    {
        var (source, row, giving) = (Source, Row, Giving);
        Write("Placeholder", giving > 0 ? giving.ToString() : Local(Hint));
        Write("CurTitle", Local(Given, NameOf(source)));
        Write("CurNum", Own(source).ToString());
        Write("NextTitle", Local(Gained, NameOf(capitalType)));
        Write("NextNum", (giving * (row?.ExchangeRate ?? 0)).ToString());
        Write("Rate", row is null ? "" : $"1 {NameOf(source)} = {row.ExchangeRate} {NameOf(capitalType)}");
        BindIcon(Child<UIImage>("CurIcon"), UtilsItem.GetCapitalIcon(source));
        BindIcon(Child<UIImage>("NextIcon"), UtilsItem.GetCapitalIcon(capitalType));
        btnExchange.interactable = row is not null;
    }

    void Exchange()
    {
        if (Row is not { } row)
            return;
        // Has to come before the check of Giving, which is 0 for an empty purse too and would show
        // the hint instead of leading to more money.
        if (Own(Source) == 0)
        {
            Role?.HaveEnoughMoney(Source, 1, jumpTo: true, null, showTip: true);
            if (Source == CAPITAL_GOLD)
                HideSelf();
        }
        else if (Giving < 1)
            SystemText.ShowNoneSystemText(Hint, 2);
        else if (_request.Begin(row.ID))
            MessageHandler.OnLogicExchange(row.ID, Giving);
    }
}
