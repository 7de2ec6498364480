/*
 * Shows the rewards that beaten pool bosses have left, from the role's drop record, and lets the
 * player ask the server for them. The main panel's part keeps an entry button visible while that
 * record has rows, and plays an animation when one is added or updated.
 */
namespace Vela.Client;

/// <summary>What bosses of the pool have left for the role. It can take it once it is out of there.</summary>
public sealed class PoolGetPanel : PanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), () =>
        {
            // The request names the present scene, not a boss, and the panel closes without
            // waiting for an answer.
            MessageHandler.OnLogicGetPoolBossReward(GameSceneManager.sceneID);
            HideSelf();
        });
        BindButton(Child<Button>("Btn_close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Show("Button", GameSceneManager.GetSceneMode() != SceneMode.BeastSoulScene);
        // A copy made at opening, empty without a role; rows that come later show only when the
        // panel is opened again.
        BeastSoulDropRecordItem[] waiting = Role is { } role ? [.. role.beastSoulDropRecData.GetAllData().Values] : [];
        Child<LoopList>("UIScroll").Show(waiting, static (row, beaten) =>
        {
            row.Write("TargeName", GetString(beaten.BosssId, StringType.NpcName));
            row.Write("Num", $"×{beaten.BossCount}");
            row.Get<ItemRow>("Items")!.Show(TemplateManager.GetTemplateData<BeastSoulBossData>()?.GetBossItem(UtilTools.IntParse(beaten.BosssId))?.AwardID ?? 0);
        });
    }
}

public partial class PlayerMainPanel // what the pool has left for the role
{
    partial void RegistPoolAward()
    {
        BindEntry(uiMiddleBottom.Get<Button>("Btn_Award"), nameof(PoolGetPanel));
        Role?.beastSoulDropRecData.RegistCallback(OnBeatSoulDropRecordChange); // ends with the role
        // Rows that were there before the callback was registered are shown by this first call.
        ShowPoolAward();
    }

    void ShowPoolAward() => uiMiddleBottom.Show("Btn_Award", Role?.beastSoulDropRecData.GetAllData().Count > 0);

    void OnBeatSoulDropRecordChange(RecordMode mode, string? boss, BeastSoulDropRecordItem row)
    {
        ShowPoolAward();
        // The "or" belongs to the pattern, so the null check holds for both modes.
        if (mode is RecordMode.ADD or RecordMode.UPDATE && boss is not null)
            TweenPoolBossAward();
    }

    void TweenPoolBossAward()
    {
        var award = uiMiddleBottom.Get<SceneObject>("AwardTarget")!;
        // Put back at its starting point before each flight; destory: false keeps the object for
        // the next one.
        award.transform.AttachTo(uiMiddleBottom.Get<SceneObject>("AwardPoint")!.transform);
        award.SetActive(true);
        SystemText.TweenItem(uiMiddleBottom.Get<MyCurve>("AwardTip")!, uiMiddleBottom.Get<MyCurve>("BtnAward")!, award.transform, destory: false);
    }
}
