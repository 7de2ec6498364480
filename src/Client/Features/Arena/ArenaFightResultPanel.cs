/*
 * Lists the role's past fights, with a rematch button on those it lost and a menu about the
 * opponent on a press of the row. OnOpen shows the rows kept in the role at once and then asks for
 * fresh ones; the answer arrives through getFightResultDataCallback, and InitResultDataScroll
 * shows it in their place.
 */
using static Vela.Client.CRoleObject;

namespace Vela.Client;

/// <summary>The last fights of the role, also those to which others have challenged it. Whoever has won may be fought again.</summary>
public sealed class ArenaFightResultPanel : SubPanelLogic
{
    const int Seconds = 3; // ":05" at the end of a time

    LoopList scrollRect = null!;

    public override void OnInit()
    {
        base.OnInit();
        scrollRect = Child<LoopList>("UILoopVerticalScroll");
        BindButton(Child<Button>("Btn_Close2"), Close);
        BindButton(Get<Button>(), Close, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Listeners.Add(Role?.getFightResultDataCallback, InitResultDataScroll);
        scrollRect.Show(Role?.fightResultDatas ?? [], ShowLine);
        MessageHandler.GetFightResultData();
    }

    void InitResultDataScroll(Args? args)
    {
        // An answer without fights leaves the rows that are already shown.
        if (args is not { Length: > 0 })
            return;
        scrollRect.Show([.. args.OfType<FightResultData>()], ShowLine);
    }

    void ShowLine(UICommonBind bind, FightResultData fight)
    {
        BindPhoto(bind.Get<UIImage>("Photo"), fight.enemyName, fight.headIcon, fight.job, fight.sex);
        var again = bind.Get<Button>("Button")!;
        again.sceneObject.SetActive(!fight.fightValue);
        BindButton(again, () => MessageHandler.ChallengeSomeone(fight.enemyName), rest: 3);
        bind.Write("ResultText", Local(fight.fightValue ? "59" : "60"));
        bind.Write("Content", Describe(fight));
        BindButton(bind.sceneObject.Get<Button>(), () => UIManager.CreatePanel<InteractivePanel>(true, [ButtonsFor(fight.enemyName), new Information(fight.enemyName, ""), fight]));
    }

    internal static string Describe(FightResultData fight)
    {
        const string up = "56", down = "57", same = "58";
        // A smaller number is a better place: from 8 to 5 gives -3, which picks the text for up
        // and is written as 3 through Math.Abs.
        var change = fight.newRanking - fight.oldRanking;
        // Drops the last three characters, so 12:30:05 would become 12:30; a time shorter than
        // that would throw.
        return Local("53", UtilTools.ConvertSecsToSecend(fight.fightTime)[..^Seconds], Local(fight.fightValue ? "54" : "55"), fight.enemyName,
            Local(change > 0 ? down : change < 0 ? up : same), Math.Abs(change), fight.newRanking);
    }

    static IReadOnlyList<SystemBtnItem> ButtonsFor(string name) =>
        Role?.IsInFriendList(name) == true ? [InteractivePanel.GetLookRoleBtn(name)] : [InteractivePanel.GetAddFriendBtn(), InteractivePanel.GetLookRoleBtn(name)];
}
