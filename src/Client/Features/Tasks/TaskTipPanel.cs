namespace Vela.Client;

/// <summary>Somebody says a sentence about a new task, and goes again.</summary>
public sealed class TaskTipPanel : PanelLogic
{
    const int ModelPlace = 3;
    /// <summary>It belongs to the beginning of its task: for so long it waits for room, at first or after a moment in which nobody could read it.</summary>
    const double Patience = 10;
    const float SecondsToRead = 1;

    float _left, _seen;
    double _until;

    /// <summary>What everybody hears stands below it meanwhile.</summary>
    internal static bool IsSeen { get; private set; }

    UISceneBox Stage => Child<UISceneBox>("MidView");

    /// <param name="id">A row of <see cref="DialogueData"/>, of which the first sentence counts.</param>
    public static void ShowTaskTip(int id)
    {
        UIManager.HidePanel(nameof(TaskTipPanel));
        var (until, isTalkOver) = (0d, false);
        Notices.Show<TaskTipPanel>(NoticeKind.Story, () => [id], isNews: () =>
        {
            if (!isTalkOver) // in which the task was given
                (until, isTalkOver) = (Clock.RealTime + Patience, (UIManager.ScreenUse & ScreenUse.Story) == 0);
            return Clock.RealTime < until;
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [int id] || TemplateManager.GetTemplateData<DialogueData>()?.GetTemplate(id, allowNull: true)?.TalkDataList is not [var talk, ..])
        {
            HideSelf();
            return;
        }
        ShowSpeaker(talk);
        Write("Txt_Name", talk.Name == 0 ? Role?.Name ?? "" : GetString(talk.Name, StringType.NpcName));
        Write("Txt_Content", Role?.FormatDialogueText(talk, Role, null, "") ?? "");
        (_left, _seen, _until) = (talk.Time, 0, Clock.RealTime + Patience);
        TellOthers(true);
    }

    protected override void OnStepAside() => TellOthers(!IsAside);

    protected override void Frame()
    {
        if (!IsAside)
            (_left, _seen) = (_left - Clock.Delta, _seen + Clock.Delta);
        if (_left <= 0 || IsAside && (_seen > SecondsToRead || Clock.RealTime > _until))
            HideSelf();
    }

    static void TellOthers(bool isSeen)
    {
        if (IsSeen == isSeen)
            return;
        IsSeen = isSeen;
        SystemText.MakeWay();
    }

    void ShowSpeaker(Talk talk)
    {
        if (AvatarData.GetTpl(FuncNpcData.GetTpl(talk.Name)?.AvatarId ?? 0) is not { } look)
            return;
        Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, ModelPlace, Stage,
            UtilTools.GetResourceAssetPath(look.Bone), (model, _) =>
            {
                var animators = Instance.Get<DAnimatorControl>()!;
                animators.AlloceAgent(model);
                if (talk.AniName.Length > 0)
                    animators.PlayAgent(model, (DAnimatorControl.CustomState)talk.AniType, talk.AniName);
                else
                    animators.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
            }, isChangeRot: true);
    }

    protected override void OnLeave()
    {
        TellOthers(false);
        Instance.Get<AssemblerControl>()?.DestoryUIModel(Stage, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
    }
}
