/*
 * Shows how a fight on a tower floor ended and offers the ways on from there. OnOpen reads its
 * arguments by position, keeps the floor in curFloor for the continue button, and fills either the
 * victory half or the defeat half. Each button sends its request through MessageHandler before the
 * panel hides. A countdown runs under one fixed key, which OnLeave uses to end it.
 */
namespace Vela.Client;

/// <summary>A fight in the tower is over. Opened with whether it was won, the floor, the seconds until it goes on and, after a victory, whether nobody was there before, and the rewards.</summary>
public sealed class HeroOverPanel : PanelLogic
{
    public const string HEROOVERPANELTIMEKEY = "HeroOverPanelTimeKey";
    const int WonSound = 50, LostSound = 33;

    int curFloor;

    protected override bool ComesByItself => true;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Leave"), Leave);
        BindButton(Child<Button>("Btn_Continue"), () =>
        {
            MessageHandler.OnLogicEnterHeroCompose(curFloor);
            HideSelf();
        });
        BindButton(Child<Button>("Img_strong"), () =>
        {
            Leave();
            UIManager.ResetSnapShotPanel("StrongerPanel", null, force: true);
        });
    }

    void Leave()
    {
        MessageHandler.OnLogicHeroComposeLeave();
        HideSelf();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Arguments of another shape, or a floor without a row, end here, so curFloor keeps its
        // former value and no countdown starts.
        if (showParams is not [bool isWon, int floor, int seconds, ..] || HeroPedigreeData.GetTpl(floor) is not { } row)
            return;
        curFloor = floor;
        var isLast = floor >= HeroPedigreeData.MaxFloor;
        Show("Success", isWon);
        Show("Failed", !isWon);
        SoundControl.PlayUIAudio(isWon ? WonSound : LostSound);
        var name = GetString(row.NpcID, StringType.NpcName);
        if (isWon)
        {
            Write("Txt_WResult", $"{name} {Local("186")} {Local("187")}");
            // Null when no row follows this floor; the power is then blank and its block hidden.
            var next = HeroPedigreeData.GetTpl(floor + 1);
            Write("Txt_WPower", next?.RecommendPower.ToString() ?? "");
            Show("NextPower", next is not null);
            var found = new List<PackDataViewBaseItem>();
            // Rewards are read only from exactly five arguments with an int array as the last;
            // otherwise the row of items is shown empty.
            foreach (var reward in showParams is [_, _, _, _, int[] rewards] ? rewards : [])
                UtilsItem.CombineList(found, UtilsItem.ConvertToListWithJob(reward, 1, 1, 1, 1));
            Child<ItemRow>("Items").Show(found);
        }
        else
        {
            Write("Txt_FResult", $"{name} {Local("186")} {Local("188")}");
            Write("Txt_FPower", row.RecommendPower.ToString());
        }
        TimerManager.CountDown(HEROOVERPANELTIMEKEY, seconds, left => Write("Txt_TimeDown", Local(isWon && !isLast ? "197" : "189", left)));
    }

    protected override void OnLeave() => TimerManager.Destroy(HEROOVERPANELTIMEKEY);
}
