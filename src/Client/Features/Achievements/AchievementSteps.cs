/*
 * Draws the role's achievement points as a bar and lists the point steps with their rewards.
 * ShowSteps does both from the role and the step table, on opening, on refresh and when the award
 * records change. Each row is an AchievementStep, which picks its own buttons and asks the server
 * for the reward; the changed record then leads back to ShowSteps.
 */
namespace Vela.Client;

/// <summary>All steps that the role's points climb, over the achievements, and their rewards.</summary>
public sealed class AchievementSteps : SubPanelLogic
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), () => Close());
        BindButton(Child<Button>("Btn_Mask"), () => Close(), ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        Follow(ShowSteps, Role?.achievementAwardRecordData);
        ShowSteps();
    }

    public override void OnRefresh(Args? args) => ShowSteps();

    void ShowSteps()
    {
        ShowProgress(Names);
        // A step without a record gives null, which InOrder puts first; among equals, reached
        // steps lead, then lower limits.
        Child<LoopList>("UILoopVerticalScroll").Show(AchievementRules.InOrder(AchievePointAwardData.GetPointAwardList() ?? [], Role?.achievePoint ?? 0, static step => Role?.GetAchievementAwardRecordItem(step)?.state),
            static (AchievementStep row, AchievePointAwardTpl step) => row.Open([step]));
    }

    /// <summary>The points, and the step that they are about to reach.</summary>
    public static void ShowProgress(UICommonBind names)
    {
        var points = Role?.achievePoint ?? 0;
        var step = AchievementRules.StepOf(AchievePointAwardData.GetPointAwardList() ?? [], points);
        // With limits 100 and 200, 120 points aim at 200 and fill 0.6; 250 points fill 1 while the
        // text reads 250/200.
        names.Get<Slider>("Slider")!.value = step == 0 ? 0 : Math.Min(points, step) / (float)step;
        names.Write("Text", $"{points}/{step}");
    }
}

/// <summary>A step in the list. Opened with its row.</summary>
public sealed class AchievementStep : SubPanelLogic
{
    const string Points = "276";

    readonly RewardCells _cells = new();

    public override void OnOpen(Args? args)
    {
        if (args is not [AchievePointAwardTpl step] || Role is not { } role)
            return;
        Write("Text", Local(Points, step.LimitPoint));
        // Too few points count as 0 whatever the record says, so neither button shows; a missing
        // record gives null, with the same result.
        var state = role.achievePoint < step.LimitPoint ? 0 : role.GetAchievementAwardRecordItem(step.ID)?.state;
        Show("BtnGet", state == (int)EAchievementAwardStatus.EACHIEVE_AWARD_STATUS_CGET);
        Show("BtnGotten", state == (int)EAchievementAwardStatus.EACHIEVE_AWARD_STATUS_DONE);
        BindButton(Child<Button>("BtnGet"), () => MessageHandler.GetAchievementPointAward(step.ID), rest: 1);
        _cells.Clear();
        foreach (var piece in UtilsItem.ConvertToList(step.PackageID, 1, 1, 1, 1))
            _cells.Add(piece, Child("AwardParent").transform, named: false);
    }

    protected override void OnLeave() => _cells.Clear();
}
