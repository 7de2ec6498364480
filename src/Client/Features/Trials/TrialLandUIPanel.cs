/*
 * Shows the present stage of a team adventure and its grade with the time left for it. OnOpen
 * copies the stages of the adventure, listens to its Progressed and Graded events and then catches
 * up with the state it is in. Progress goes through RefreshStageInfo, which after a short delay
 * sends the role to the target of each new stage. Grades go through SetGrade, whose timer calls
 * OnTick. Both sides share m_countDown, since the stage line is shown while time is left; OnLeave
 * stops listening and destroys the timers.
 */
namespace Vela.Client;

/// <summary>
/// What the main screen tells on an adventure in stages: what has to be beaten, and how well it goes. Opened with a <see cref="TeamInstanceType"/>,
/// which of that kind and, where there is no ranking, false; without them it goes on with the present one.
/// </summary>
public sealed class TrialLandUIPanel : SubPanelLogic
{
    public sealed class InstanceStage
    {
        /// <summary>A kind of NPC, and how many of it.</summary>
        public int Monser, MonsterNum;
    }

    /// <param name="stageIndex">From 0.</param>
    /// <param name="progress">How many are beaten.</param>
    public sealed record InstanceTargetInfo(InstanceStage stage, int stageIndex, int progress);

    const string GradeTimer = "TrialLandTimer", WalkTimer = "TrialLandUI";
    const float SecondsToWalk = 2, Near = 4, BesideOthers = 1.5f;
    const int SecondsToHurry = 30;

    static readonly string[] GradeSigns = ["img_jiesuan_s", "img_jiesuan_a", "img_jiesuan_b", "img_jiesuan_c", "img_jiesuan_d"];

    readonly List<InstanceStage> stages = [];
    /// <summary>
    /// m_countDown is the number of seconds left for the grade; at 0 ShowStage leaves the stage
    /// line empty.
    /// </summary>
    int insType, insID, m_countDown;
    /// <summary>
    /// Null before the first refresh and when the stage number has no entry in stages; there is
    /// nothing to walk to then.
    /// </summary>
    InstanceTargetInfo? curStage;
    /// <summary>
    /// Kept so that StopListening takes the handlers off the very object they were added to, even
    /// if the role has another by then.
    /// </summary>
    TeamAdventure? _adventure;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Target"), WalkToTarget, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (Role?.teamAdventure is not { } adventure)
            return;
        (insType, insID) = args is [int type, int id, ..] ? (type, id) : (adventure.Type, adventure.Id);
        // The ranking is hidden by a third argument of false and for Team_Demon_Palace. With two
        // arguments or none the pattern does not match, so it is shown.
        Show("Rank", args is not [_, _, false, ..] && insType != (int)TeamInstanceType.Team_Demon_Palace);
        if (FindStages((TeamInstanceType)insType, insID) is not { } found)
            return;
        stages.Clear();
        stages.AddRange(found.Select(static stage => new InstanceStage { Monser = stage.Monser, MonsterNum = stage.MonsterNum }));
        // Makes the next refresh count as a new stage even if its number is the same, so the role
        // sets off again.
        curStage = null;
        // The panel can be opened again without being left; without this the handlers would be
        // added twice.
        StopListening();
        _adventure = adventure;
        _adventure.Progressed.Add(OnProgress);
        _adventure.Graded.Add(OnGrade);
        // The events tell of later changes, so the present state is read here. A negative stage is
        // taken as the first.
        RefreshStageInfo(Math.Max(0, adventure.Stage), adventure.Kills);
        // GradeEnd is a point in time while SetGrade wants seconds left: an end at 1000 seen at
        // 940 gives 60, and one that has passed gives 0. A negative grade is not shown.
        if (adventure.Grade >= 0)
            SetGrade(adventure.Grade, (int)Math.Max(0, adventure.GradeEnd - UtilTools.GetTotleSeconds()));
    }

    /// <summary>
    /// The id picks the row for Team_Boss and Team_Knowledge; the other two kinds take the first
    /// row of their table. Null makes OnOpen stop.
    /// </summary>
    static IReadOnlyList<TeamInstaceStagesTpl.Stage>? FindStages(TeamInstanceType type, int id) => type switch
    {
        TeamInstanceType.Team_Boss => TeamInstaceBossData.GetTpl(id)?.GetStages(),
        TeamInstanceType.Team_Knowledge => TeamInstaceKnowledgeData.GetTpl(id)?.GetStages(),
        TeamInstanceType.Team_God => TemplateManager.GetTemplateData<TeamInstaceGodData>()?.GetAll().FirstOrDefault()?.GetStages(),
        TeamInstanceType.Team_Demon_Palace => TemplateManager.GetTemplateData<TeamInstaceDemonData>()?.GetAll().FirstOrDefault()?.GetStages(),
        _ => null,
    };

    static StringType? TitleOf(TeamInstanceType type) => type switch
    {
        TeamInstanceType.Team_Boss => StringType.InstanceName,
        TeamInstanceType.Team_Knowledge => StringType.KnowledgeInstanceName,
        TeamInstanceType.Team_God => StringType.GodKill,
        TeamInstanceType.Team_Demon_Palace => StringType.TeamDemonPalace,
        _ => null,
    };

    protected override void OnLeave()
    {
        StopListening();
        curStage = null;
        TimerManager.Destroy(GradeTimer);
        // Otherwise a walk that is still waiting would come due after the panel was left.
        TimerManager.Destroy(WalkTimer);
    }

    void StopListening()
    {
        _adventure?.Progressed.Remove(OnProgress);
        _adventure?.Graded.Remove(OnGrade);
        _adventure = null;
    }

    void OnProgress((int Stage, int Kills) now) => RefreshStageInfo(now.Stage, now.Kills);
    void OnGrade((int Grade, int Seconds) now) => SetGrade(now.Grade, now.Seconds);

    // What has to be done

    /// <param name="stage">From 0. For each new one the role sets off by itself.</param>
    public void RefreshStageInfo(int stage, int kills)
    {
        // Another kill in the same stage is not new and must not send the role off again; a change
        // from stage 1 to 2 is. With no stage before, null differs from any number.
        var isNew = curStage?.stageIndex != stage;
        // A number past the last stage gives null: ShowTarget then leaves its texts alone and
        // ShowStage empties its line.
        curStage = stages.ElementAtOrDefault(stage) is { } found ? new(found, stage, kills) : null;
        ShowTarget(isNew);
        ShowStage();
    }

    void ShowTarget(bool isNew)
    {
        if (curStage is not { } target)
            return;
        if (TitleOf((TeamInstanceType)insType) is { } title)
        {
            Write("txt_InsTitle", GetString(insID, title));
            Show("txt_Intro", insType != (int)TeamInstanceType.Team_Demon_Palace);
        }
        Write("txt_Content", $"{GetString(target.stage.Monser, StringType.NpcName)} {target.progress}/{target.stage.MonsterNum}");
        if (isNew)
            TimerManager.AddDelayTimer(WalkTimer, SecondsToWalk, _ =>
            {
                LogHelper.Warning($"CH:AutoMove_{target.stageIndex}");
                // Walks to the stage that is current when the delay is over, as curStage is read
                // there and not here.
                WalkToTarget();
            });
    }

    /// <summary>
    /// Players count from 1, so index 0 is told as stage 1.
    /// </summary>
    void ShowStage() => Write("txt_Stage", m_countDown != 0 && curStage is { } target ? Local("525", target.stageIndex + 1) : "");

    /// <summary>The role goes there and fights.</summary>
    void WalkToTarget()
    {
        // The place is looked up by the kind of NPC; without a row for it the role stays where it
        // is. Fighting begins in the callback of the walk.
        if (curStage is { } target && TargetPositionData.GetTpl(target.stage.Monser) is { } place)
            Role?.AutoMove(place.SceneID.ToString(), place.PosX, place.PosY, place.PosZ, Near, static () =>
            {
                LogHelper.Warning("CH:AutoAttack");
                CRoleObject.ForceHangUp();
            }, BesideOthers, CRoleObject.AutoMoveMode.PLANE);
    }

    // How well it goes

    /// <param name="grade">0 for the best, which falls when the seconds are over.</param>
    public void SetGrade(int grade, int seconds)
    {
        var sign = Child<UIRawImage>("img_Grade");
        // A grade outside 0 to 4 has no sign and hides the image. The test also guards the
        // indexing below.
        sign.enabled = GradeSigns.ElementAtOrDefault(grade) is not null;
        if (sign.enabled)
            BindRawImage(sign, GradeSigns[grade], bSetNativeSize: false);
        // Set before ShowStage, which decides by it whether the stage line appears.
        m_countDown = seconds;
        ShowStage();
        TimerManager.AddTimerCount(GradeTimer, seconds, OnTick);
    }

    void OnTick(int left, Args? args)
    {
        m_countDown = left;
        if (left > 0)
        {
            // From 30 seconds down the text is red, at 31 still green.
            var text = Local("524", left);
            Write("txt_CountDown", left <= SecondsToHurry ? LabelTool.RedString(text) : LabelTool.GreenString(text));
            return;
        }
        TimerManager.Destroy(GradeTimer);
        Write("txt_CountDown", Local("585"));
        // m_countDown is 0 by now, so later progress keeps this line empty until a new grade
        // brings time.
        Write("txt_Stage", "");
    }
}
