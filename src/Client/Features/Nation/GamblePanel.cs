using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A bet on big or little: whoever wins is free a little sooner.</summary>
public sealed class GamblePanel : PanelLogic
{
    const string Suspense = "GambleEffect", Patience = "GambleAnswer";
    const float SecondsOfSuspense = 1.5f, SecondsToWait = 10, SecondsOfShake = 1;
    const int Big = 1, Little = 0;

    Button bigBtn = null!, littleBtn = null!;
    SceneObject bigWin = null!, littleWin = null!;
    /// <summary>Nothing but a picture: it goes with the panel.</summary>
    RawImage? rTexture;
    /// <summary>The side that was bet on.</summary>
    int selectType;
    int cost;

    public override void OnInit()
    {
        base.OnInit();
        (bigBtn, littleBtn, rTexture) = (ChildAt<Button>("Root/Big"), ChildAt<Button>("Root/Little"), ChildAt<RawImage>("Root/RawImage"));
        (bigWin, littleWin) = (ChildAt("Root/Big/Win"), ChildAt("Root/Little/Win"));
        cost = GameConfigManager.GetIntVal("GambleCost");
        WriteAt("Root/Big/Cost", cost.ToString());
        WriteAt("Root/Little/Cost", cost.ToString());
        BindButton(ChildAt<Button>("Root/Mask"), HideSelf);
        BindButton(bigBtn, () => Bet(Big));
        BindButton(littleBtn, () => Bet(Little));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        LoadEffect();
    }

    void LoadEffect()
    {
        bigWin.SetActive(false);
        littleWin.SetActive(false);
        Unlock(true);
    }

    void Unlock(bool on) => bigBtn.interactable = littleBtn.interactable = on;

    void Bet(int side)
    {
        selectType = side;
        if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_TSILVER, cost, jumpTo: true, completeCallBack: null, showTip: true) == true)
            StateEffect();
    }

    void StateEffect()
    {
        Unlock(false);
        TimerManager.AddDelayTimer(Suspense, SecondsOfSuspense, _ =>
        {
            MessageHandler.BeginGamble(selectType);
            TimerManager.AddDelayTimer(Patience, SecondsToWait, _ => Unlock(true)); // the answer may be lost with the line
        });
    }

    /// <summary>The player hears what came of his bet, also when he has closed the panel since.</summary>
    /// <param name="result">The side that came up.</param>
    /// <param name="desTime">Milliseconds that it takes off.</param>
    public static void Tell(int result, int select, int desTime)
    {
        SystemText.ShowNoneSystemText(result == select
            ? Local("GamblePanel_Value", UtilTools.ConvertSecsToTime(desTime / 1000)) : Local("GamblePanel_Miss"), 2);
        UIManager.GetPanelScript<GamblePanel>()?.EndEffect(result);
    }

    void EndEffect(int result)
    {
        TimerManager.Destroy(Patience);
        var (side, mark) = result != Little ? (bigBtn, bigWin) : (littleBtn, littleWin);
        mark.SetActive(true);
        Unlock(false);
        side.transform.Shake(SecondsOfShake, new(0, 5, 5), swings: 50).OnEnd(() =>
        {
            mark.SetActive(false);
            Unlock(true);
        });
    }

    /// <summary>Whoever goes before the bet is made keeps the money.</summary>
    protected override void OnLeave()
    {
        TimerManager.Destroy(Suspense);
        TimerManager.Destroy(Patience);
        Tween.KillAll(bigBtn.transform);
        Tween.KillAll(littleBtn.transform);
        rTexture.Alive()?.Destroy();
        rTexture = null;
    }
}
