/*
 * Runs the wheel panel from the press of the button to the prize. ClickAction marks a request and
 * lets the role send the order; when the prize has come, the role calls StartRun, which turns the
 * pointer by a timer and then calls the action that shows the prize. RunEndAction holds that
 * action and is also the sign that the wheel turns: while it is set, no new turn begins and the
 * records stay as they are. Pressing the mask or leaving ends the turn through ForceRun, which
 * still calls the action.
 */
namespace Vela.Client;

/// <summary>The wheel of prizes: twelve places, a pointer that turns to the one that the server has chosen, and who has won what.</summary>
public sealed class LuckyTurnTablePanel : PanelLogic
{
    const int Places = 12, TickSound = 293, BestPrize = 34104;
    /// <summary>
    /// A place takes 360 / 12 = 30 degrees. FullTurns is in degrees too: two rounds.
    /// </summary>
    const float TurnSeconds = 3, RestSeconds = .5f, Degrees = 360f / Places, FullTurns = 720;
    const string CoolDownTimeKey = "LuckyTurnTablePanelCoolDown", RunTimeKey = "LuckyTurnTablePanelRun";

    readonly RewardCells _cells = new();
    /// <summary>
    /// The cells of gold prizes with their shares of the pool. They belong to _cells, so both are
    /// cleared together.
    /// </summary>
    readonly List<(NormalItem Cell, float Share)> specPools = [];
    readonly List<SceneObject> bestEffectList = [];
    /// <summary>
    /// Open while the effects of the present prizes are wanted; effects load later and ask it on
    /// arrival.
    /// </summary>
    Ticket? _effects;
    /// <summary>
    /// The data that the cells were built from; null makes the next Draw build them anew.
    /// </summary>
    OPAPrizeWheelData? _drawn;
    bool bCostOne = true, bFlashOff;
    /// <summary>
    /// Waits from the press until StartRun, or until the role refuses the order.
    /// </summary>
    OneRequest _request;
    Action? RunEndAction;
    /// <summary>
    /// Angles at the start, at the end and at the last tick, in degrees; _begun is in seconds.
    /// </summary>
    float _from, _to, _begun, _ticked;

    static int ActivityID => Role?.opActivityDoingRecordData.GetItemByType((int)OPActivityType.OPACTIVITY_TYPE_PRIZE_WHEEL)?.ActivityID ?? 0;
    static OPAPrizeWheelData? Data => OPAManager.GetOPAData<OPAPrizeWheelData>(ActivityID);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_mask"), ForceRun, ButtonAniType.none);
        BindButton(Child<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["LuckyTurnTable"]));
        BindButton(Child<Button>("Btn_ExchangeShop"), static () => UIManager.CreatePanel<LuckExchangePanel>());
        BindButton(Child<Button>("Btn_Turn"), ClickAction);
        BindToggle(Child<UIToggle>("Tog_TurnOne"), on => bCostOne = on);
        BindToggle(Child<UIToggle>("Tog_TurnTen"), on => bCostOne = !on);
        BindToggle(Child<UIToggle>("FlashOff"), on => bFlashOff = on);
        BindToggle(Child<UIToggle>("Tog_SingleRecord"), _ => DrawRecords());
        BindToggle(Child<UIToggle>("Tog_AllServer"), _ => DrawRecords());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Data is null)
        {
            HideSelf();
            return;
        }
        Listeners.Add(Role?.OnOPAChangeCallback, args =>
        {
            // The callback tells of other special activities too, so their numbers are passed
            // over.
            if (args is [int id, ..] && id == ActivityID)
                DrawSoon(Draw);
        });
        Follow(DrawRecords, MessageHandler.RefreshAllLotteryRecordDel, Role?.oPALotteryRecordData.AddOPALotteryRDCallback);
        Follow(DrawPool, MessageHandler.RefreshBonusNumDel);
        Follow(DrawScore, Role?.moneyData);
        Child<UIToggle>("Tog_SingleRecord").SwitchToggleOn();
        Draw();
        DrawScore();
    }

    public override void OnRefresh(Args? showParams) => Draw();

    void Draw()
    {
        if (Data is not { } data)
            return;
        var left = OPAManager.GetOPATimeDown(data, (int)OPActivityState.Max);
        // Time that has run out is raised to 0 for the timer, while the button below looks at the
        // unchanged value.
        TimerManager.AddTimerCount(CoolDownTimeKey, Math.Max(left, 0), (seconds, _) => Write("Txt_TimeOverValue", LabelTool.GreenString(seconds < 1 ? Local("45") : UtilTools.ConvertSecs(seconds))));
        Write("Txt_PriceOne", data.oneCostGold.ToString());
        Write("Txt_PriceTen", data.tenCostGold.ToString());
        Child<Button>("Btn_Turn").ShowReady(left > 0 ? null : Local("DailyOver"));
        // Draw runs at each change, but cells and effects are rebuilt only for other data.
        // DrawPool comes after, because it writes into the cells made here.
        if (data != _drawn)
            DrawPrizes(data);
        DrawPool();
    }

    void DrawPrizes(OPAPrizeWheelData data)
    {
        ClearPrizes();
        _drawn = data;
        var ticket = Ticket.Renew(ref _effects);
        foreach (var prize in data.listPoolItemInfos.Take(Places))
        {
            var isThing = prize.Type == (int)OPAPrizeType.OPA_PRIZE_TYPE_NORMAL;
            var place = ChildIfAny<UIRect>($"Point{prize.Index}");
            // A prize without a place, a readable content or a cell is skipped. Gold starts with
            // the amount 0, since DrawPool writes the real number from the pool.
            if (place is null || CRoleObject.PrizeOf(prize.Type, isThing ? prize.GetItemInfo : "0") is not { } shown || _cells.Add(shown, place, named: false) is not { } cell)
                continue;
            if (!isThing)
                specPools.Add((cell, prize.ratio));
            Show($"Best{prize.Index}", prize.bBest);
            if (prize.bBest)
                UtilTools.InstantiateUIEffect(place.sceneObject, BestPrize, 1, default, UIFlag + 1, effect =>
                {
                    // An effect that arrives after ClearPrizes is in no list and nobody else would
                    // remove it.
                    if (ticket.IsOpen)
                        bestEffectList.Add(effect);
                    else
                        UtilTools.DestroyEffect(effect, 0);
                });
        }
    }

    void ClearPrizes()
    {
        _effects?.Close();
        foreach (var effect in bestEffectList)
            UtilTools.DestroyEffect(effect, 0);
        bestEffectList.Clear();
        _cells.Clear();
        specPools.Clear();
        // OnLeave clears the cells too, so the next opening must build them even from the same
        // data.
        _drawn = null;
    }

    /// <summary>Some places give a share of it.</summary>
    void DrawPool()
    {
        // A pool of 0 in MessageHandler counts as not told yet, and the number in the wheel's data
        // is used instead.
        var pool = MessageHandler.totalPoolGold != 0 ? MessageHandler.totalPoolGold : Data?.poolTotalGold ?? 0;
        Write("Txt_CostOne", pool.ToString());
        // The fraction is cut off: a share of 0.25 gives 2500 of 10000, but 2 of 10.
        foreach (var (cell, share) in specPools)
            cell.SetItemNumOrLv((int)(pool * share), -1, bForce: true);
    }

    void DrawScore() => Write("Tex_Score", (Role?.moneyData.GetMoneyValueByType((int)MoneyRecordData.CapitalType.CAPTIAL_PW_SCORE) ?? 0).ToString());

    /// <summary>The own ones, or everybody's; the newest first. While the wheel turns they would tell too much.</summary>
    void DrawRecords()
    {
        // The request covers the time until the answer, and RunEndAction the turning after it.
        // Whoever ends either must do so before drawing the records.
        if (_request.IsWaiting || RunEndAction is not null)
            return;
        var records = Child<UIToggle>("Tog_AllServer").isOn ? MessageHandler.allLotteryRecordList ?? [] : Role?.GetSelfLotteryRecordList() ?? [];
        Child<LoopList>("UIScroll_Record").Show([.. Enumerable.Reverse(records)], static (row, record) =>
        {
            var won = CRoleObject.PrizeOf(record.type, record.getRewardInfo);
            row.Write("Text", Local("730", record.name, UtilsItem.GetColorName(won?.itemInfo), won?.StackNumber ?? 1));
        });
    }

    void ClickAction()
    {
        // Begin stands last, so that a press stopped by another condition leaves no request
        // waiting.
        if (RunEndAction is not null || Data is not { } data || Role is not { } role || !_request.Begin(bCostOne ? 1 : 10))
            return;
        // A refused order ends the request at once; left waiting, it would hold back the records
        // and the next press.
        if (!(bCostOne ? role.LuckyTurnTableOne(data.oneCostGold) : role.LuckyTurnTableTen(data.tenCostGold)))
            _request.End();
    }

    /// <summary>The pointer turns twice around, and then to its place.</summary>
    /// <param name="place">0 for ten prizes, which come at once.</param>
    public void StartRun(int place, Action done)
    {
        // Ended first, or DrawRecords below would return without drawing.
        _request.End();
        if (bFlashOff || place == 0)
        {
            DrawRecords();
            done();
            return;
        }
        // From here until EndRun the wheel counts as turning. Place 1 ends at 720 degrees and
        // place 4 at 720 + 3 * 30 = 810, which looks like 90. The next turn begins from that
        // remainder, so the pointer doesn't jump.
        RunEndAction = done;
        Show("Btn_mask", true);
        (_from, _to, _begun, _ticked) = (Angle % 360, FullTurns + Degrees * (place - 1), (float)Clock.RealTime, Angle % 360);
        TimerManager.AddTimerRepeat(RunTimeKey, 0, _ => Run());
    }

    /// <summary>
    /// Kept between turns, and beyond 360 while the wheel turns.
    /// </summary>
    float Angle { get; set; }

    void Run()
    {
        var time = ((float)Clock.RealTime - _begun) / TurnSeconds;
        // Runs from -1 to 0 and stays there during the rest. After half the time it is -0.5, and
        // the root of 1 - 0.25 puts the pointer at about 87 percent of its way.
        var way = MathF.Min(time, 1) - 1;
        Angle = _from + (_to - _from) * MathF.Sqrt(1 - way * way); // fast at first, and then slower and slower
        Child<UIRect>("TurnFlash").localEulerAngles = new(0, 0, -Angle);
        // Ticks once for every 30 degrees or more since the last tick; a step across several
        // places makes one sound.
        if (Angle - _ticked >= Degrees)
        {
            _ticked = Angle;
            SoundControl.PlayUIAudio(TickSound);
        }
        // The pointer stands still for half a second, so the turn ends after 3.5 seconds.
        if (time >= 1 + RestSeconds / TurnSeconds)
            ForceRun();
    }

    /// <summary>Nobody has to wait for the wheel.</summary>
    void ForceRun()
    {
        // Kept aside because EndRun clears the field, which DrawRecords needs empty. The action
        // runs last and finds the wheel at rest; it is null when nothing was turning.
        var done = RunEndAction;
        EndRun();
        DrawRecords();
        done?.Invoke();
    }

    void EndRun()
    {
        TimerManager.Destroy(RunTimeKey);
        RunEndAction = null;
        Show("Btn_mask", false);
    }

    /// <summary>What was won is shown, also when the player goes before the wheel stands still.</summary>
    protected override void OnLeave()
    {
        base.OnLeave();
        // This timer writes into the panel and has to end with it; the one that turns the pointer
        // ends in ForceRun.
        TimerManager.Destroy(CoolDownTimeKey);
        ClearPrizes();
        ForceRun();
    }
}
