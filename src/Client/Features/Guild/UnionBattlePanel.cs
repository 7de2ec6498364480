/*
 * Drives the panel on which guilds bid for cities and players guess who wins them. OnOpen keeps
 * the role in _role, subscribes to its guild battle delegates and then calls OnStateCallBack
 * itself, so the first drawing doesn't wait for an event. That method sets the texts and timers
 * for the phase and sends a request for the cities; when guildBattleAreaDelegate fires,
 * ShowCitysInfo makes or redraws one card per city. OnLeave sets _role to null, which turns the
 * callbacks that check it into no-ops.
 */
using static Vela.Client.MessageDefine.GuildPlunderState;

namespace Vela.Client;

/// <summary>The cities that guilds bid for: who holds them, who leads, and what they bring.</summary>
public sealed partial class UnionBattlePanel : PanelLogic
{
    const string TimeTimer = "UnionBattle", CityTimer = "UnionBattleCityInfo", MoneyTimer = "UnionBattleMoney";

    readonly Dictionary<int, UnionBattleCity> cityObjDic = [];
    CRoleObject? _role;
    OneRequest _guess;

    /// <summary>Whether the player leads a guild, and so bids for it.</summary>
    bool IsMaster => _role?.IsJionGuild() == true && CRoleObject.IsGuildMaster();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Chat"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<ChatPanel>(true, [ChatType.Guild]);
        });
        BindButton(Child<Button>("Btn_Helpme"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["UnionBattleHelp"]));
        InitBids();
        InitRewards();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        _role = role;
        Listeners.Add(role.guildBattleApplyStateDelegate, OnStateCallBack);
        Listeners.Add(role.guildBattleAreaDelegate, ShowCitysInfo);
        Listeners.Add(role.guildBattleSelfPriceDelegate, ShowSelfPrice);
        Listeners.Add(role.guildBattleFightDelegate, ShowFightInfo);
        Listeners.Add(role.guildBattleMoneyDelegate, ShowSelfMoney);
        Listeners.Add(role.guildBattleAuctionDelegate, ShowAuctionDetail);
        Listeners.Add(role.guessDelegate, OnGuessCallBack);
        OnStateCallBack(null);
    }

    protected override void OnLeave()
    {
        _guess.End();
        _role = null;
        CloseBids();
        ClearRewards();
        foreach (var timer in (ReadOnlySpan<string>)[TimeTimer, CityTimer, AuctionTipTimer])
            TimerManager.Destroy(timer);
    }

    /// <summary>Guilds bid, players guess who wins, or neither.</summary>
    public void OnStateCallBack(Args? args)
    {
        if (_role is not { } role)
            return;
        var state = role.guildBattleState;
        TimerManager.CountDown(TimeTimer, role.guildBattleApplyTime, ShowTime); // a phase may come without a time
        Show("Btn_Chat", state == GUILD_PLUNDER_STATE_AUCTION && !IsMaster);
        Write("Tex_tips", state switch
        {
            GUILD_PLUNDER_STATE_AUCTION => Local("GuildBattleAuctionTime"),
            GUILD_PLUNDER_STATE_GUESS => Local("GuildBattleGuessTime"),
            _ => "",
        });
        // ShowTime writes nothing outside the auction and guess phases, so a closed phase has to
        // blank the old time here.
        if (state == GUILD_PLUNDER_STATE_CLOSE)
            Write("Tex_timeValue", "");
        else if (role.guildBattleApplyTime != 0)
            ShowTime(role.guildBattleApplyTime);
        if (state != GUILD_PLUNDER_STATE_AUCTION)
            CloseBids();
        MessageHandler.OnLogicGuildBattleCityInfo();
        // Destroying first keeps the timer from outliving the auction: the call above asks once in
        // every phase, and only an auction goes on asking each second.
        TimerManager.Destroy(CityTimer);
        if (state == GUILD_PLUNDER_STATE_AUCTION)
            TimerManager.AddTimerRepeat(CityTimer, 1, static _ => MessageHandler.OnLogicGuildBattleCityInfo());
    }

    void ShowTime(int left)
    {
        if (_role?.guildBattleState is GUILD_PLUNDER_STATE_AUCTION or GUILD_PLUNDER_STATE_GUESS)
            Write("Tex_timeValue", UtilTools.GetSurplusTime(left));
    }

    public void ShowCitysInfo(Args? args)
    {
        if (_role is not { } role)
            return;
        foreach (var id in role.guildBattleAreaDic.Keys)
        {
            // A known id reuses its card, so repeated city news doesn't stack up cards. With cards
            // 1 and 2 and keys 1, 2 and 3, only 3 is added, and all three are drawn.
            if (!cityObjDic.TryGetValue(id, out var city))
                cityObjDic[id] = city = AddCity(id);
            city.Draw(role);
        }
        ShowCost();
    }

    /// <summary>
    /// Takes a card from the pool and puts it in the scroll list. It neither registers nor draws
    /// it: the caller stores the view under its id and calls Draw.
    /// </summary>
    UnionBattleCity AddCity(int id)
    {
        var card = PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_BattleCityItem, Child("Img_InfoItem"))!;
        card.transform.AttachTo(Child<UIScroll>("UIScroll").content!);
        var city = UIManager.ViewOn<UnionBattleCity>(card);
        city.Open([id, this]);
        return city;
    }

    public void ShowSelfPrice(Args? args)
    {
        // The own price has arrived, so the pending order ends before the cities and the cost are
        // drawn again.
        _order.End();
        DrawCities();
        ShowCost();
    }

    public void ShowFightInfo(Args? args) => DrawCities();

    void DrawCities()
    {
        if (_role is { } role)
            foreach (var city in cityObjDic.Values)
                city.Draw(role);
    }

    internal void OpenGuess(int city)
    {
        _guess.End(); // nobody wants another one any more
        _guess.Begin(city);
        MessageHandler.OnLogicGuildBattleGuess(city);
    }

    void OnGuessCallBack(Args? args)
    {
        // A reply opens the guessing panel only if its second value is an int and End accepts that
        // city. The whole args go on to the panel.
        if (args is [_, int city, ..] && _guess.End(city))
            UIManager.CreatePanel<GuessingPanel>(true, args);
    }
}
