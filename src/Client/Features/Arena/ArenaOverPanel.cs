/*
 * Shows the outcome that OnArenaFightEnd hands over as an ArenaEndInfo: the part for a win or a
 * loss, the places after a win, and the rewards. Both buttons and, after a pause, a tap on the
 * background ask to leave the arena through Leave. The panel hides when a scene change is reported
 * with true, or at once when the strong button is pressed; OnLeave takes back the timer, the tap
 * and the tween.
 */
namespace Vela.Client;

/// <summary>How a fight for a place ended. Its button and a tap beside it lead back to where the role came from.</summary>
public sealed class ArenaOverPanel : PanelLogic
{
    const string ArenaOverPanelTimerKey = nameof(ArenaOverPanelTimerKey);
    /// <summary>So long a tap that was meant for the fight does nothing.</summary>
    const float SecondsToLook = 2;
    const float GainDelay = 1.5f, GainSeconds = .5f;

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("strong"), () =>
        {
            HideSelf();
            UIManager.ResetSnapShotPanel("StrongerPanel", null, force: true); // it shows once the role is back
            Leave();
        });
        BindButton(Child<Button>("Back"), Leave, coolTime: 1);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(GameSceneManager.mSceneChanged, ForceExit);
        UIManager.ResetSnapShotPanel(nameof(ArenaPanel), null, force: true);
        TimerManager.AddDelayTimer(ArenaOverPanelTimerKey, SecondsToLook, _ => Get<UIBackground>()!.onClickClose.Add(Leave));
        // Without a result the texts stay as they were, but the ways out are bound by now.
        if (showParams is not [CRoleObject.ArenaEndInfo end, ..])
            return;
        Show("WinPart", end.fightValue);
        Show("FailPart", !end.fightValue);
        Show("Ranking", end.fightValue);
        if (end.fightValue)
            ShowRanking(end);
        ShowItems(end.moneyRewards);
        Show("Reward", end.rewardID > 0);
        Write("TextRankUp", end.rewardID.ToString());
    }

    void ShowRanking(CRoleObject.ArenaEndInfo end)
    {
        // A smaller number is better and a best below 1 counts as none: a new 8 with a best of 12
        // or 0 gives 8, with a best of 5 it gives 5.
        var best = end.newRanking < end.bestRanking || end.bestRanking < 1 ? end.newRanking : end.bestRanking;
        Write("OldRankLab", Local("64", best));
        Write("RankingLab", Local("65", end.newRanking));
        // From 12 to 8 is a gain of 4, from 8 to 12 one of -4; an old place of 0 shows neither
        // value.
        var gain = end.oriRanking - end.newRanking;
        var (up, down) = (Child<Text>("UpValue"), Child<Text>("DownValue"));
        up.transform.parent!.sceneObject.SetActive(gain > 0 && end.oriRanking != 0);
        down.transform.parent!.sceneObject.SetActive(gain < 0 && end.oriRanking != 0);
        if (end.oriRanking == 0 || gain == 0)
            return;
        if (gain < 0)
        {
            down.text = Local("67", gain);
            return;
        }
        // Stands there while the count waits out GainDelay.
        up.text = Local("66", 0);
        Tween.Value(0, gain, GainSeconds, value => up.text = Local("66", value)).Ease(Ease.InCubic).Delay(GainDelay).For(up);
    }

    void ShowItems(int reward)
    {
        Show("Items", reward != 0);
        if (reward != 0)
            Child<ItemRow>("itemContainer").Show(UtilsItem.ConvertToList(reward, 1, 1, 1, 1));
    }

    static void Leave() => MessageHandler.GetArenaLeave();

    void ForceExit(Args? args)
    {
        if (args is [true, ..])
            HideSelf();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(ArenaOverPanelTimerKey);
        Get<UIBackground>()!.onClickClose.Remove(Leave);
        Tween.KillAll(Child<Text>("UpValue"));
    }
}
