/*
 * Turns a task's table row and the role's record of it into what the player sees: name,
 * description, progress, picture and reward list; it also readies spoken lines. GenerateTaskDes
 * fills in a text's placeholders through Describe, while GenerateTaskProgress builds a short
 * "(done/wanted)". Both rest on GetTaskProgress, whose two overloads differ: one reads how far a
 * single task is, the other where it stands in the round of its kind. Results go out through ref
 * parameters, and some paths leave these as the caller set them.
 */
using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // how its tasks are told
{
    const string Done = "484";

    /// <summary>Name and description of a task, with how far it is if the role has it.</summary>
    public void GenerateTaskDes(int taskID, ref string taskName, ref string taskDec)
    {
        var row = taskRecordData.GetTaskById(taskID);
        // Without a table row or a valid record there is nothing to count, so the plain TaskDecc
        // text is used instead of TaskDecs with its placeholders.
        if (GetTaskTpl<CTaskTpl>(taskID) is not { } task || !row.Values.IsValid())
        {
            (taskName, taskDec) = (Text(taskID, StringType.TaskName), Text(taskID, StringType.TaskDecc));
            return;
        }
        taskDec = row.TaskStatus switch
        {
            TaskStatus.TASK_STATUS_DOING => Describe(task, row, Text(taskID, StringType.TaskDecs)),
            TaskStatus.TASK_STATUS_DONE => Describe(task, row, Text(taskID, StringType.TaskDecs) + Local(Done)),
            _ => "",
        };
        taskName = Text(taskID, StringType.TaskName);
        var round = 0;
        // The call must come before the test of round, since it fills round. With 23 done in
        // rounds of 20 it gives 3, and a team offer shows 4. The remainder stays below round, so
        // only the last team offer of a round can turn green.
        if (taskName.Contains("{1}") && GetTaskProgress(taskID, ref round) + OfferStep(taskID) is var at && round > 0)
            taskName = string.Format(taskName, Colored(at, at >= round), round);
    }

    /// <summary>Team offers count the one that is done now.</summary>
    static int OfferStep(int taskID) => GetTaskType(taskID) == TaskTypes.TASK_TYPE_TEAMOFFER ? 1 : 0;

    /// <summary>
    /// The tables hold a line break as a backslash and an n; here it becomes a real one.
    /// </summary>
    static string Text(int id, StringType kind) => GetString(id, kind).Replace("\\n", "\n");
    static string Colored(int number, bool isEnough) => isEnough ? LabelTool.GreenString(number.ToString()) : LabelTool.RedString(number.ToString());

    string Describe(CTaskTpl task, TaskRecordItem row, string form)
    {
        var (progress, count) = (GetTaskProgress(row), task.GetTaskCount());
        try
        {
            // Comes before the placeholders are looked for, because it may change the form.
            if (task.TaskType == SubType.TASK_RULE_BULL)
                DescribeBull(ref form);
            // The highest placeholder tells the layout: with {2} the form takes NPC, progress and
            // count; with only {1} it takes progress and count. A form with neither is returned
            // unformatted.
            if (form.Contains("{2}"))
            {
                progress += OfferStep(task.ID);
                var npc = GetTaskParams(task.ID, true) is [var first, ..] ? GetString(first, StringType.NpcName) : "";
                return string.Format(form, npc, Colored(progress, progress >= count), count);
            }
            // A count of 0 keeps the number red here, as any progress would otherwise pass for
            // enough.
            return form.Contains("{1}") ? string.Format(form, Colored(progress, count != 0 && progress >= count), count) : form;
        }
        catch (FormatException e)
        {
            // A malformed placeholder in a text costs only the numbers: the raw form is shown and
            // the task's id logged.
            LogHelper.ErrorFormat("task decs is null , task id : {0}, exception : {1}", task.ID, e);
            return form;
        }
    }

    partial void DescribeBull(ref string form);

    /// <summary>Description and progress of a task, whether the role has it, had it or will have it; its state, or the last one for one it hasn't.</summary>
    public TaskStatus GenerateTaskProgress(int taskID, ref string taskDec, ref string taskProgress)
    {
        // For an unknown task both ref texts stay untouched, and TASK_STATUS_MAX tells the caller
        // so.
        if (GetTaskTpl<CTaskTpl>(taskID) is not { } task)
        {
            LogHelper.Error("can't find task:" + taskID);
            return TaskStatus.TASK_STATUS_MAX;
        }
        taskDec = Text(taskID, StringType.TaskDecc);
        var row = taskRecordData.GetTaskById(taskID);
        // The record of completed tasks is asked first, so a task handed in earlier reads as done
        // even when the role has no row for it now. A wanted count of 0 is shown as 1 further
        // down, giving "(0/1)".
        if (taskCompleteRecordData.CheckTaskComplete(taskID) || row.TaskStatus == TaskStatus.TASK_STATUS_DONE)
            taskProgress = Local(Done);
        else if (!row.Values.IsValid())
            taskProgress = LabelTool.RedString($"(0/{Math.Max(task.Count, 1)})");
        else if (row.TaskStatus == TaskStatus.TASK_STATUS_DOING)
            taskProgress = LabelTool.RedString($"({GetTaskProgress(row)}/{Math.Max(task.GetTaskCount(), 1)})");
        return taskCompleteRecordData.CheckTaskComplete(taskID) ? TaskStatus.TASK_STATUS_SUBMITTED : row.TaskStatus;
    }

    /// <summary>How much of what a task asks for is done.</summary>
    public int GetTaskProgress(TaskRecordItem rItem)
    {
        // The progress is either a bare number or has parts split by colons, where the second
        // counts: "7" and "12:7" both give 7.
        var parts = rItem.curProgress.Split(':');
        var progress = TemplateUtilTools.IntParse(parts.Length > 1 ? parts[1] : parts[0]);
        // Strengthening is recorded in steps but told in shown levels; the integer division drops
        // a level that is only begun.
        return rItem.TaskTpl?.TaskType == SubType.TASK_RULE_EQUIP_STREN_LVL ? progress / StrengthenRules.StepsPerShownLevel : progress;
    }

    /// <summary>The place of a task in the round of its kind.</summary>
    public int GetTaskProgress(int taskID, ref int maxCount)
    {
        var type = GetTaskType(taskID);
        var done = taskConfigRecordData.GetTaskCompleteCount(type);
        // Without a row for the kind, maxCount keeps what the caller passed in.
        if (TaskConfigData.GetTpl((int)type) is { } row)
            maxCount = row.TaskNum;
        // A finished round starts again at 0: with 20 to a round, 20 done gives 0 and 23 gives 3.
        // Without a round length the whole number done is returned, which also avoids a division
        // by zero.
        return maxCount < 1 ? done : done % maxCount;
    }

    /// <summary>The picture of a task's kind.</summary>
    public string GetTaskFlagStr(int taskID) => GameConfigManager.GetStrVal(GetTaskType(taskID) == TaskTypes.TASK_TYPE_BRANCH
        ? "NormalTaskFlag" + Math.Abs(taskID) % TasksPerType / 10000
        : "TaskFlag" + (int)GetTaskType(taskID));

    /// <summary>What a task brings; none for an unknown one.</summary>
    public List<PackDataViewBaseItem>? GetTaskRewardList(int taskID)
    {
        if (GetTaskTpl<CTaskTpl>(taskID) is not { } task)
            return null;
        var (all, exp, capital, guild) = (1f, 1f, 1f, 1f);
        if (GetTaskType(taskID) == TaskTypes.TASK_TYPE_GUILD)
        {
            // One rate is taken for guild tasks and then used for all four factors; daily tasks
            // scale only experience and capital, by the row of the role's level.
            TakeGuildRate(ref all);
            (exp, capital, guild) = (all, all, all);
        }
        else if (GetTaskType(taskID) == TaskTypes.TASK_TYPE_DAILY && DailyTaskRewardRateData.GetTpl(mLevel) is { } rate)
            (exp, capital) = (rate.ExpRate, rate.CapitalRate);
        return UtilsItem.ConvertToList(task.RewardID, all, exp, capital, guild);
    }

    partial void TakeGuildRate(ref float rate);

    /// <summary>A sentence as it is shown: an "@" marks what is only said of women, and may be replaced.</summary>
    public string FormatDialogueText(Talk data, CRoleObject? role, Dictionary<string, string>? replaceText, string custemString)
    {
        if (role is null)
            return "";
        // A custom sentence wins over the one from the table.
        var text = custemString.Length > 0 ? custemString : GetString(data.Content, StringType.DialogName);
        if (role.sex == 1)
            text = text.Replace("@", "");
        else
            foreach (var (word, other) in replaceText ?? [])
                text = text.Replace(word, other);
        // Comes last, so that square brackets from replaced words are turned as well: "[b]"
        // becomes "<b>".
        return text.Replace('[', '<').Replace(']', '>');
    }
}
