namespace Vela.Client;

/// <summary>A task as the tables know it.</summary>
public class CTaskTpl : ITemplate<int>
{
    public int ID;
    public int Rule;
    public int AcceptMinLevel;
    public int Count;
    public int TaskStar;
    /// <summary>1: a great word appears once all is done, if it is handed in by itself.</summary>
    public byte ShowEffect;
    /// <summary>1: it is done in the scene's group for this task.</summary>
    public byte IsGroup;
    /// <summary>After so many seconds on the main screen the role sets off by itself; 0: never.</summary>
    public float AutoPathFinding;
    /// <summary>1: once all is done, the role goes to hand it in.</summary>
    public byte IsAutoSubmit;
    public byte IsShowReward;
    public int RewardID;
    /// <summary>What is said when it is accepted, and when it is handed in: rows of <see cref="DialogueData"/>.</summary>
    public int Dialog, EndDialog;
    [TemplateStrPool] public string sSound = "";
    /// <summary>Above 0: a story is shown before the first talk.</summary>
    public int CG;
    /// <summary>Said when it comes.</summary>
    public int TaskTip;
    /// <summary>What the double reward costs; 0: there is none.</summary>
    public int ExpDoubleCost;
    /// <summary>1: the role gathers or fights without being told.</summary>
    public byte AutoDo;
    public byte ShowGuideEff;
    /// <summary>Where to go and with whom to speak, while it is done and when it is handed in; depends on the rule.</summary>
    [TemplateStrPool] public string sStartParams = "", sEndParams = "";
    /// <summary>The task that the main screen announces meanwhile, and what that will bring.</summary>
    public int PreTaskID;
    [TemplateStrPool] public string PreTaskItem = "";
    /// <summary>What it costs to have it done at once: "currency:amount".</summary>
    [TemplateStrPool] public string CompleteCost = "";
    [TemplateStrPool] public string SceneList = "";
    public byte SceneBorn;
    /// <summary>A <see cref="CRoleObject.AutoMoveMode"/>.</summary>
    public byte MoveMode;
    /// <summary>The lowest stands first on the main screen.</summary>
    public int Weight;
    public int AutoGroup;

    public TaskType.SubType TaskType => (TaskType.SubType)Rule;

    public int GetTaskCount() => TaskType == Client.TaskType.SubType.TASK_RULE_EQUIP_STREN_LVL ? Count / StrengthenRules.StepsPerShownLevel : Count;
    public int GetKey() => ID;
}

/// <summary>A task of the story.</summary>
public sealed class MainTaskTpl : CTaskTpl
{
    [TemplateReference(typeof(TaskChapterData))] public int ChapterID;
    /// <summary>How much of the chapter is told by then, in percent.</summary>
    public int ChapterRate;
}

public sealed class WeeklyTaskTpl : CTaskTpl
{
    [TemplateStrPool] public string Pic = "";
    /// <summary>1: the camp asks for it, and has it on its own page.</summary>
    public byte IsOfCamp;

    public string sPic => Pic;
}

public sealed class FairyOrderTaskTpl : CTaskTpl;

public sealed class MainTaskData : TemplateDict<int, MainTaskTpl>
{
    public static MainTaskTpl? GetTpl(int id) => TemplateManager.GetTemplateData<MainTaskData>()?.GetTemplate(id, allowNull: true);
}

public sealed class NormalTaskData : TemplateDict<int, CTaskTpl>
{
    public static CTaskTpl? GetTpl(int id) => TemplateManager.GetTemplateData<NormalTaskData>()?.GetTemplate(id, allowNull: true);
}

public sealed class DailyTaskData : TemplateDict<int, CTaskTpl>;
public sealed class OfferTaskData : TemplateDict<int, CTaskTpl>;
public sealed class ConvoyTaskData : TemplateDict<int, CTaskTpl>;
public sealed class GuildTaskData : TemplateDict<int, CTaskTpl>;
public sealed class BullTaskData : TemplateDict<int, CTaskTpl>;
public sealed class WeeklyTaskData : TemplateDict<int, WeeklyTaskTpl>
{
    public static WeeklyTaskTpl? GetTpl(int id) => TemplateManager.GetTemplateData<WeeklyTaskData>()?.GetTemplate(id, allowNull: true);
    public static bool IsOfCamp(int id) => GetTpl(id) is { IsOfCamp: 1 };
}

public sealed class FairyOrderTaskData : TemplateDict<int, FairyOrderTaskTpl>
{
    public static FairyOrderTaskTpl? GetTpl(int id) => TemplateManager.GetTemplateData<FairyOrderTaskData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>How many tasks of a kind make a round.</summary>
public sealed class TaskConfigTpl : ITemplate<int>
{
    public int ID, LimitNum, TaskNum;

    public int GetKey() => ID;
}

public sealed class TaskConfigData : TemplateDict<int, TaskConfigTpl>
{
    public static TaskConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TaskConfigData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What waits for whoever has done so many tasks of a kind.</summary>
public sealed class TaskBonusTpl : ITemplate<int>
{
    public int ID, TaskType, Condition;

    public int GetKey() => ID;
}

public sealed class TaskBonusData : TemplateDict<int, TaskBonusTpl>
{
    static IEnumerable<int> Conditions(int taskType) =>
        TemplateManager.GetTemplateData<TaskBonusData>()?.QueryAll(row => row.TaskType == taskType).Select(static row => row.Condition) ?? [];

    public static TaskBonusTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TaskBonusData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The next bonus after so many tasks; -1 when there is no further one.</summary>
    public static int GetThisTimes(int taskType, int curTime) => Conditions(taskType).Where(condition => condition >= curTime).DefaultIfEmpty(-1).First();

    /// <summary>How many tasks of a kind count.</summary>
    public static int GetMaxTimes(int taskType) => Conditions(taskType).DefaultIfEmpty(0).Max();
}

public sealed class TaskChapterTpl : ITemplate<int>
{
    public int ID, LastTaskID, RewardID;
    [TemplateStrPool] public string Icon = "";

    public int GetKey() => ID;
}

public sealed class TaskChapterData : TemplateDict<int, TaskChapterTpl>
{
    public static TaskChapterTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TaskChapterData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What daily tasks bring at a level, as a part of what their row says.</summary>
public sealed class DailyTaskRewardRateTpl : ITemplate<int>
{
    public int ID;
    public float ExpRate, CapitalRate;

    public int GetKey() => ID;
}

public sealed class DailyTaskRewardRateData : TemplateDict<int, DailyTaskRewardRateTpl>
{
    public static DailyTaskRewardRateTpl? GetTpl(int id) => TemplateManager.GetTemplateData<DailyTaskRewardRateData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Something buried.</summary>
public sealed class TreasureTaskTpl : ITemplate<int>
{
    public int Id;
    /// <summary>A row of <see cref="TargetPositionData"/>.</summary>
    public int TargetPosition;

    public int GetKey() => Id;
}

public sealed class TreasureTaskData : TemplateDict<int, TreasureTaskTpl>
{
    public static TreasureTaskTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TreasureTaskData>()?.GetTemplate(id, allowNull: true);
}
