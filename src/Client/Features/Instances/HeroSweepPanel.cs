/*
 * Lets the role sweep tower floors, either by waiting or by paying gold, and shows what that
 * yields. The phase and progress come from the static members of HeroSweep, so the panel itself
 * stores nothing and Draw can rebuild everything whenever one of the followed sources changes.
 * Between those changes a repeating timer refreshes only the time. Clicks merely send requests;
 * the picture changes once the role's data does.
 */
using static Vela.Client.HeroSweep;

namespace Vela.Client;

/// <summary>Sweeps the floors that the role has known before: over time for nothing, or at once for gold. <see cref="HeroSweep"/> knows how it stands.</summary>
public sealed class HeroSweepPanel : PanelLogic
{
    public const string HEROSWEEPPANELTIMEKEY = "HeroSweepPanelTimeKey";

    static int CurrentFloor => Role?.heroComposeRecordData.GetCurFloor() ?? 1;
    static int Highest => Role?.HighestFloor ?? 0;
    /// <summary>
    /// Counts both ends: with CurrentFloor 3 and Highest 7 it is five floors times the price of
    /// one. Without a role the count is 0 - 1 + 1, so the cost is 0.
    /// </summary>
    int curCost => Math.Max(0, GameConfigManager.GetIntVal("HeroSweepCost") * (Highest - CurrentFloor + 1));

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), Close);
        BindButton(Child<Button>("Btn_Promptly"), SweepAtOnce, coolTime: 1);
        BindButton(Child<Button>("Btn_Start"), StartOrStop, coolTime: 1);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Follow(Draw, Role?.onHeroStartSweepCallback, Role?.onHeroSweepSucCallback, Role?.onHeroCancelSweepCallback, Role?.heroComposeRecordData, Role?.ChangesOf("HeroPedigreeSweepNum"), Role?.moneyData);
        TimerManager.AddTimerRepeat(HEROSWEEPPANELTIMEKEY, 1, _ => ShowTime());
        Draw();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(HEROSWEEPPANELTIMEKEY);
        Forget();
    }

    void Draw()
    {
        var (title, time, get, start) = State switch
        {
            Phase.Sweeping => ("192", "181", "199", "182"),
            Phase.Finished => ("190", "181", "199", "202"),
            _ => ("191", "180", "198", "202"),
        };
        Write("Txt_Title", Local(title));
        Write("Txt_TimeTitle", Local(time));
        Write("Txt_Get", Local(get));
        Write("Txt_SweepBtn", Local(start));
        // While sweeping this is the floor being worked on, one past those done: Done 4 gives 5,
        // capped at Highest. Otherwise it is the highest floor, and 1 for a role that has none.
        Write("Txt_CurFloor", GetString(State == Phase.Sweeping ? Math.Min(Done + 1, Highest) : Math.Max(1, Highest), StringType.HeroComposeTitle));
        Child<PriceTag>("Price").Show(MoneyRecordData.CapitalType.CAPITAL_GOLD, curCost);
        Child<Button>("Btn_Promptly").ShowReady(State == Phase.Sweeping ? Local("192") : CurrentFloor < Highest ? null : Local("TowerHighest"));
        Child<Button>("Btn_Start").ShowReady(State == Phase.Sweeping || CurrentFloor < Highest ? null : Local("TowerHighest"));
        // Before a sweep the list previews what the floors would give; afterwards it holds what
        // has been earned. With From 2 and Done 5 that is floors 3, 4 and 5, and with Done equal
        // to From the loop does not run.
        var (first, last) = State == Phase.Ready ? (CurrentFloor, Highest) : (From + 1, Done);
        var found = new List<PackDataViewBaseItem>();
        for (var floor = first; floor <= last; floor++)
            if (HeroPedigreeData.GetTpl(floor) is { } row)
                UtilsItem.CombineList(found, UtilsItem.ConvertToListWithJob(TemplateUtilTools.FormatIntDot(row.RewardList)[0], 1, 1, 1, 1));
        Child<ItemRow>("Content").Show(found);
        ShowTime();
    }

    void ShowTime()
    {
        // Ready shows how long the whole sweep would take, Sweeping what is left of it, and
        // Finished zero.
        var seconds = State switch { Phase.Ready => Math.Max(0, Highest - CurrentFloor + 1) * SecondsForFloor, Phase.Sweeping => SecondsLeft, _ => 0 };
        Write("Txt_TimeDown", UtilTools.ConvertSecsToMinute(seconds));
    }

    static bool HasFloors()
    {
        if (CurrentFloor < Highest)
            return true;
        SystemText.ShowNoneSystemText("193", 2);
        return false;
    }

    void SweepAtOnce()
    {
        // The floors are checked first, so that a role with nothing to sweep gets that message and
        // not one about money.
        if (HasFloors() && Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, curCost, jumpTo: true, null, showTip: true) == true)
            MessageHandler.OnLogicHeroComposeSweep(HeroComposeSweepType.TYPE_COST);
    }

    /// <summary>
    /// The cancel request goes out from the box's callback, and only after it does the optional
    /// follow-up run, such as hiding the panel.
    /// </summary>
    static void AskToStop(Action? then = null) => SystemPrompt.ShowMsgBox("182", Local("183"), PromptType.Style.CANCEL_OK, _ =>
    {
        MessageHandler.OnLogicHeroComposeSweepCancel();
        then?.Invoke();
    }, sureText: "573");

    void Close()
    {
        if (State == Phase.Sweeping)
            AskToStop(HideSelf);
        else
            HideSelf();
    }

    static void StartOrStop()
    {
        if (State == Phase.Sweeping)
            AskToStop();
        else if (HasFloors())
            MessageHandler.OnLogicHeroComposeSweep(HeroComposeSweepType.TYPE_FREE);
    }
}
