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
            Get<UICommonBind>()!.Get<SceneObject>("gameObject_SelectMark")!.SetActive(value);
        }
    }

    public override void OnInit() => BindButton(Get<UICommonBind>()!.Get<Button>("btn_Step"), () => data?.onClick(this));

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
        var names = Get<UICommonBind>()!;
        void Switch(string name, bool shown) => names.Get<SceneObject>(name)!.SetActive(shown);
        var (isLocked, done, all) = (role.immortalGrade < grade.ID, GradeRules.Done(role, grade), grade.TaskLists.Count);
        names.Get<Text>("txt_Name")!.text = GradeRules.NameOf(grade);
        Switch("tip_Lock", isLocked);
        Switch("tip_Cur", role.immortalGrade == grade.ID);
        Switch("tip_Next", isLocked);
        if (isLocked)
            names.Get<Text>("txt_Next")!.text = role.mLevel < grade.ActiveLevel ? Local(FromLevel, grade.ActiveLevel)
                : grade.ActiveVipLevel > 0 ? Local(FromVipLevel, grade.ActiveVipLevel) : Local("GradeAfterLast");
        Switch("slider_Progress", !isLocked && done < all);
        names.Get<UISlider>("slider_Progress")!.value = Math.Clamp((float)done / Math.Max(all, 1), 0, 1);
        names.Get<Text>("txt_Progress")!.text = $"{done}/{all}";
        Switch("redpoint", GradeRules.HasNews(role, grade));
    }
}
