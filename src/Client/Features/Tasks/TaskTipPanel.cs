/*
 * Lets a speaker's model say the first sentence of a dialogue row, in a panel that a timer closes.
 * ShowTaskTip hands the panel to Notices with a condition for how long the tip is still news;
 * OnOpen then checks the row, fills in model, name and text, and starts the timer. The static
 * IsSeen changes only in TellOthers, so SystemText hears of each change.
 */
namespace Vela.Client;

/// <summary>Somebody says a sentence about a new task, and goes again.</summary>
public sealed class TaskTipPanel : PanelLogic
{
    const string TaskTipPanelTimerKey = "TaskTipPanelTimerKey";
    const int ModelPlace = 3;

    /// <summary>What everybody hears stands below it meanwhile.</summary>
    internal static bool IsSeen { get; private set; }

    UISceneBox Stage => Child<UISceneBox>("MidView");

    /// <param name="id">A row of <see cref="DialogueData"/>, of which the first sentence counts.</param>
    public static void ShowTaskTip(int id)
    {
        const double patience = 10;
        UIManager.HidePanel(nameof(TaskTipPanel));
        double? until = null;
        Notices.Show<TaskTipPanel>(NoticeKind.Story, () => [id], isNews: () =>
        {
            // Until this is first found true the tip stays news without limit. That moment is then
            // kept by ??=: found at 100, the tip is news until 110, even if another story begins
            // meanwhile.
            if ((UIManager.ScreenUse & ScreenUse.Story) == 0) // the talk in which the task was given is over
                until ??= Clock.RealTime + patience;
            return until is null || Clock.RealTime < until;
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Wrong arguments, an unknown row and an empty list of sentences all end here, before the
        // timer or IsSeen is touched.
        if (showParams is not [int id] || TemplateManager.GetTemplateData<DialogueData>()?.GetTemplate(id, allowNull: true)?.TalkDataList is not [var talk, ..])
        {
            HideSelf();
            return;
        }
        ShowSpeaker(talk);
        Write("Txt_Name", talk.Name == 0 ? Role?.Name ?? "" : GetString(talk.Name, StringType.NpcName));
        Write("Txt_Content", Role?.FormatDialogueText(talk, Role, null, "") ?? "");
        TimerManager.AddDelayTimer(TaskTipPanelTimerKey, talk.Time, _ => HideSelf());
        TellOthers(true);
    }

    protected override void OnStepAside()
    {
        TimerManager.Rest(TaskTipPanelTimerKey, IsAside);
        TellOthers(!IsAside);
    }

    static void TellOthers(bool isSeen)
    {
        // Keeps MakeWay to real changes: OnLeave also reports false when OnOpen gave up and
        // nothing was ever seen.
        if (IsSeen == isSeen)
            return;
        IsSeen = isSeen;
        SystemText.MakeWay();
    }

    void ShowSpeaker(Talk talk)
    {
        // Without an avatar there is no model, but OnOpen still writes name and sentence.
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
        TimerManager.Destroy(TaskTipPanelTimerKey);
        Instance.Get<AssemblerControl>()?.DestoryUIModel(Stage, AssemblerControl.LoadModelEnum.Default, destroyRoot: true);
    }
}
