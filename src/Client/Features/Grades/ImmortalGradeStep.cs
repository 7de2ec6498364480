/*
 * Draws one grade of the way up. OnOpen keeps the parameter and clears the selection mark, and
 * Draw works from that kept grade, so Draw does nothing until a valid open. A click only hands the
 * step to the parameter's callback; nothing here selects it.
 */
namespace Vela.Client;

/// <summary>What a step shows.</summary>
/// <param name="index">Its place on the way, from 0.</param>
public sealed record ImmortalGradeStepParam(int index, ImmortalGradeMainTpl data, Action<ImmortalGradeStep> onClick);

/// <summary>A grade on the way up. It opens with an <see cref="ImmortalGradeStepParam"/>.</summary>
public sealed class ImmortalGradeStep : SubPanelLogic
{
    const string FromLevel = "1501", FromVipLevel = "1502";

    public ImmortalGradeStepParam? data { get; private set; }

    public bool IsSelect
    {
        get;
        set
        {
            field = value;
            Show("gameObject_SelectMark", value);
        }
    }

    /// <summary>
    /// The parameter is read at the click, so this one binding serves each later open.
    /// </summary>
    public override void OnInit() => BindButton(Child<Button>("btn_Step"), () => data?.onClick(this));

    public override void OnOpen(Args? args)
    {
        if (args is not [ImmortalGradeStepParam param])
            return;
        data = param;
        IsSelect = false;
    }

    public void Draw(CRoleObject role)
    {
        if (data is not { data: var grade })
            return;
        var (isLocked, done, all) = (role.immortalGrade < grade.ID, GradeRules.Done(role, grade), grade.TaskLists.Count);
        Write("txt_Name", GradeRules.NameOf(grade));
        Show("tip_Lock", isLocked);
        Show("tip_Cur", role.immortalGrade == grade.ID);
        Show("tip_Next", isLocked);
        // Level is judged before VIP level: a role of level 40 facing level 50 and VIP 3 reads
        // about level 50 first, and about VIP 3 once it has reached 50.
        if (isLocked)
            Write("txt_Next", role.mLevel < grade.ActiveLevel ? Local(FromLevel, grade.ActiveLevel)
                : grade.ActiveVipLevel > 0 ? Local(FromVipLevel, grade.ActiveVipLevel) : Local("GradeAfterLast"));
        Show("slider_Progress", !isLocked && done < all);
        // With 3 of 4 tasks done this is 0.75; a grade without tasks divides by 1 instead of 0 and
        // gives 0.
        Child<UISlider>("slider_Progress").value = Math.Clamp((float)done / Math.Max(all, 1), 0, 1);
        Write("txt_Progress", $"{done}/{all}");
        Show("redpoint", GradeRules.HasNews(role, grade));
    }
}
