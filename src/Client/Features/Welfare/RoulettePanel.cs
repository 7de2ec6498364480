/*
 * Runs the daily wheel, from asking for a turn to showing what it won. Turn checks what the role
 * has left and Ask sends the request; the answer comes back through the role's
 * rouletteResultCallback to OnResult, which starts the light. While _won is set, Draw and Turn do
 * nothing, so the wheel keeps its look until EndRun clears the field, shows the prize and draws
 * what has changed meanwhile. Leaving goes through EndRun too.
 */
namespace Vela.Client;

/// <summary>The daily wheel: eight prizes, each once in a round. A light runs to the one that was won; a full round leads to better ones.</summary>
public sealed class RoulettePanel : PanelLogic
{
    /// <summary>
    /// FastSteps has to stay a multiple of Places: after its 16 steps, two rounds, the last leg
    /// starts where the first did, and can take just RouletteIndex steps.
    /// </summary>
    const int Places = 8, FastSteps = 2 * Places;
    const float FastStep = .05f, HurriedStep = .005f, LastStep = 1.6f, RestSeconds = .4f;
    const string Clock = "RouletteClock", RestTimer = "RouletteRest";

    readonly RewardCells _prizes = new();
    LuckyDrawTimer _light = null!;
    OneRequest _turn;
    /// <summary>What the light runs to.</summary>
    RouletteRewardTpl? _won;
    /// <summary>The level of the wheel whose prizes lie there.</summary>
    int _drawn;

    static RouletteBaseTpl? Base => TemplateManager.GetTemplateData<RouletteBaseData>()?.For(Role?.mLevel ?? 0);

    public override void OnInit()
    {
        base.OnInit();
        _light = sceneObject.GetOrAdd<LuckyDrawTimer>();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        BindButton(Child<Button>("Btn_Turn"), Turn);
        BindButton(Child<Button>("Btn_mask"), () => _light.SetForceTimeCD(HurriedStep), ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnLeave cleared the cells, so the level is forgotten to make Draw lay them out again.
        _drawn = 0;
        if (Role is not { } role)
            return;
        // Listened to apart from the others, as OnResult needs the arguments and Draw takes none.
        Listeners.Add(role.rouletteResultCallback, OnResult);
        Follow(Draw, role.noUseRouletteAwardCallback, role.rouletteResetCallback, role.rouletteFreeCallback, role.rouletteCountDownCallback, role.rouletteTotalNumUpdateCallback, role.rouletteLevelUpdateCallback,
            role.moneyData, UtilTools.CorrectionTime);
        // The answer replaces the role's list of won prizes and leads to another Draw; the one
        // below works with the list as it is now.
        MessageHandler.GetNoUseRouletteAward();
        Draw();
    }

    /// <summary>Those that have a place on the wheel.</summary>
    static IEnumerable<RouletteRewardTpl> Pool => (TemplateManager.GetTemplateData<RouletteRewardsData>()?.rewardPools.GetValueOrDefault(Role?.rouletteLevel ?? 0) ?? []).Where(HasPlace);
    /// <summary>
    /// Other indices have no place for the light or the cell, so such prizes are neither drawn nor
    /// run to.
    /// </summary>
    static bool HasPlace(RouletteRewardTpl prize) => prize.RouletteIndex is >= 1 and <= Places;

    /// <summary>While the light runs, all stays as it was.</summary>
    void Draw()
    {
        if (_won is not null || Role is not { } role || Base is not { } row)
            return;
        // The cells are laid anew only for another level; the marks of won prizes below change
        // within a round.
        if (_drawn != role.rouletteLevel)
            DrawPrizes(role.rouletteLevel);
        foreach (var prize in Pool)
            Show($"Won{prize.RouletteIndex}", role.noUseRouletteAwardList.Contains(prize.ID));
        Write("Level", Local("RouletteLevel", role.rouletteLevel));
        Write("Left", role.rouletteDayTotalNum.ToString());
        // The price depends on the paid turns so far. With 10 turns a day, 3 of them free, and 6
        // left, 1 of them free, 10 - 6 - (3 - 1) = 2 were paid, so the third price applies, or the
        // last if there are fewer.
        var (isFree, price) = (role.HasFreeTurn, row.NextPrice(role.rouletteFreeNum, role.rouletteDayTotalNum));
        Show("Price", !isFree && price is not null && role.rouletteDayTotalNum > 0);
        if (price is var (money, amount))
            Child<PriceTag>("Price").Show(money, amount);
        Write("TurnWord", Local(isFree ? "RouletteFree" : "RouletteTurn"));
        Child<Button>("Btn_Turn").ShowReady(role.rouletteDayTotalNum > 0 ? null : Local("NoneLeftToday"));
        ShowClock(role, row);
    }

    void DrawPrizes(int level)
    {
        _prizes.Clear();
        _drawn = level;
        foreach (var prize in Pool)
        {
            Show($"Best{prize.RouletteIndex}", prize.Unusual);
            if (UtilsItem.ConvertItemToList(prize.Rewards) is [var thing, ..])
                _prizes.Add(thing, Child<UIRect>($"Point{prize.RouletteIndex}"), named: false);
        }
    }

    /// <summary>When the next free turn comes.</summary>
    void ShowClock(CRoleObject role, RouletteBaseTpl row)
    {
        var text = Child<Text>("FreeIn");
        text.text = "";
        // A last free turn at 1000 with a ReverTime of 600 counts down to 1600. At zero Draw is
        // asked for, since HasFreeTurn can then change the price and the button's word.
        TimerManager.CountDown(Clock, role.rouletteFreeNum > 0 && UtilTools.SynTimer ? UtilTools.GetRemainingTime(role.rouletteLastTime + row.ReverTime) : 0, left =>
        {
            if (left > 0)
                text.text = Local("PrayFreeIn", UtilTools.ConvertSecsToHours(left));
            else
                DrawSoon(Draw);
        });
    }

    void Turn()
    {
        if (_won is not null || Role is not { } role || Base is not { } row)
            return;
        // The order matters: no request goes out without turns left, and a free turn is used
        // before money is spent.
        if (role.rouletteDayTotalNum == 0)
            Tell(EmRouletteResult.EM_ROULETTE_RESULT_NO_FREE);
        else if (role.HasFreeTurn)
            Ask(EmRoulettePickType.Free);
        else if (row.NextPrice(role.rouletteFreeNum, role.rouletteDayTotalNum) is var (money, amount) && role.HaveEnoughMoney(money, amount, jumpTo: true, null, showTip: true))
            Ask(EmRoulettePickType.Pay);
    }

    void Ask(EmRoulettePickType type)
    {
        // Guards the time between request and answer, when _won isn't set yet; OnResult ends it
        // for refusals as well.
        if (_turn.Begin())
            MessageHandler.PlayRoulette((int)type);
    }

    static void Tell(EmRouletteResult refusal) => SystemText.ShowNoneSystemText($"RouletteRefused{(int)refusal}", 2);

    void OnResult(Args? args)
    {
        _turn.End();
        // The role sends two values for a refusal, 0 and the reason, and the prize's ID alone for
        // a win.
        if (args is [0, int refusal])
        {
            Tell((EmRouletteResult)refusal);
            return;
        }
        // A run that is still going shows its prize now, before _won is overwritten.
        EndRun();
        if (args is not [int won] || TemplateManager.GetTemplateData<RouletteRewardsData>()?.GetTemplate(won, allowNull: true) is not { } prize)
            return;
        // Set before the light starts: the role's list already holds this prize, and a Draw during
        // the run would mark it as won too early.
        _won = prize;
        if (!HasPlace(prize))
        {
            EndRun();
            return;
        }
        Show("Btn_mask", true);
        // Two fast rounds, then RouletteIndex steps timed by TimerLerp, then a rest of .4 seconds
        // before EndRun.
        _light.Add(FastStep, FastSteps, Step, () => _light.Add(LuckyDrawPanel.TimerLerp(prize.RouletteIndex, LastStep), prize.RouletteIndex, Step, () => TimerManager.AddDelayTimer(RestTimer, RestSeconds, _ => EndRun())));
    }

    void Step(float wait)
    {
        var light = Child<UIRect>("Light");
        light.sceneObject.SetActive(true);
        // Count 0 gives Place1, 7 gives Place8, and 8 gives Place1 again.
        light.AttachTo(Child<UIRect>($"Place{_light.Count % Places + 1}"));
    }

    /// <summary>What was won is shown, also to whoever goes before the light stands still.</summary>
    void EndRun()
    {
        // Light and rest timer stop first, so neither can end the same run again later.
        _light.Kill();
        TimerManager.Destroy(RestTimer);
        Show("Btn_mask", false);
        var won = _won;
        // Emptied before Draw, which would return at once otherwise; the local keeps the prize for
        // ShowPrize.
        _won = null;
        if (won is null)
            return;
        ShowPrize(won);
        Draw();
    }

    /// <summary>
    /// Static because the role also calls it for a win that arrives while the panel isn't showing.
    /// </summary>
    internal static void ShowPrize(RouletteRewardTpl prize) => RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertItemToList(prize.Rewards));

    protected override void OnLeave()
    {
        // Has to come first: its Draw can start the clock and lay out prizes, which the next two
        // lines then remove.
        EndRun();
        TimerManager.Destroy(Clock); // which the last prize has begun anew
        _prizes.Clear();
    }
}
