/*
 * Shows one task of the current kind, daily or guild, and the state of the bonus for doing
 * several. OnOpen sets the kind before it subscribes and draws, because the handlers compare what
 * they hear with curTaskType. Task events lead to ShowTask, changed counts also to RefreshBonus,
 * and a bonus that was won rolls its number over the digits in numGos. Bonus and Threshold are
 * read anew from the records at each use, so nothing has to be kept in step.
 */
using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>The tasks of the day or of the guild: one at a time, and a bonus for many.</summary>
public sealed class SubDailyTask : TaskPage
{
    const float DigitSeconds = .2f;

    /// <summary>
    /// Stays as it was when the page opens without a kind.
    /// </summary>
    TaskTypes curTaskType = TaskTypes.TASK_TYPE_DAILY;
    /// <summary>The digits of the bonus, the highest first.</summary>
    UIText[] numGos = [];

    bool IsGuild => curTaskType == TaskTypes.TASK_TYPE_GUILD;
    TaskBonusRecordItem Bonus => Role?.taskBonusRecordData.GetBonusById((int)curTaskType) ?? default;
    /// <summary>How many tasks the next bonus asks for.</summary>
    int Threshold => TaskBonusData.GetThisTimes((int)curTaskType, Bonus.Condition);

    public override void OnInit()
    {
        base.OnInit();
        var digits = Child<UIRect>("Nums");
        numGos = [.. Enumerable.Range(0, digits.childCount).Select(at => digits.GetChild(at).sceneObject.Get<UIText>()!)];
        BindButton(Child<Button>("Button3"), () =>
        {
            // Kind and threshold are read at the click, not when the button is bound, so one
            // binding serves both kinds.
            if (Bonus.Values.IsValid())
                MessageHandler.OnLogicRequestTaskBonus((int)curTaskType, Threshold);
        });
    }

    /// <param name="args">The kind of tasks.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is [TaskTypes kind])
            curTaskType = kind;
        if (Role is not { } role)
            return;
        Listeners.Add(role.taskBonusRecordData, OnBonusChange);
        Listeners.Add(role.taskConfigRecordData, OnCountChange);
        Listeners.Add(role.OnTaskBonusCallback, OnBonus);
        Listeners.Add(role.OnTaskAddCallback, OnTaskEvent);
        Listeners.Add(role.OnTaskChangeCallback, OnTaskEvent);
        Listeners.Add(role.OnTaskCompleteCallback, OnTaskEvent);
        Follow(ShowTask, role.OnTasksCleared);
        RefreshBonus();
        Show("GulidRewardTitle", IsGuild);
        Show("DailyRewardTitle", !IsGuild);
        ShowTask();
        ClearNumber();
    }

    /// <summary>
    /// The first task in the list stands for the kind; with an empty list, CanAccept goes to the
    /// panel in place of an id.
    /// </summary>
    void ShowTask() => _TaskPanel.RefreshTaskInfo(Role?.taskRecordData.GetTaskList(curTaskType) is [var first, ..] ? first.TaskID : TaskPanel.CanAccept, curTaskType);

    void RefreshBonus()
    {
        const int ready = 1, taken = 2;
        // In a state other than ready or taken the button is seen but can't be pressed, and the
        // tip tells the threshold and the count so far.
        var state = Bonus.State;
        Show("GettedIcon", state == taken);
        Show("TipGo", state == ready);
        var take = Child<Button>("Button3");
        take.sceneObject.SetActive(state != taken);
        take.interactable = state == ready;
        Write("Tips", state == taken
            ? Local("476") : Local(IsGuild ? "706" : "475", Threshold, Role?.taskConfigRecordData.GetTaskCompleteCount(curTaskType)));
    }

    /// <param name="kind">0 for all: another day has begun.</param>
    bool IsShown(int kind) => kind == 0 || kind == (int)curTaskType;

    /// <summary>A task goes before it counts, so only now it is known whether there is another one.</summary>
    void OnCountChange(RecordMode mode, int kind, TaskConfigRecordItem row)
    {
        if (!IsShown(kind))
            return;
        ShowTask();
        RefreshBonus();
    }

    void OnBonusChange(RecordMode mode, int kind, TaskBonusRecordItem row)
    {
        if (IsShown(kind))
            RefreshBonus();
    }

    void OnTaskEvent(Args? args)
    {
        // Events carry either a bare task id or a whole row, and both forms are matched by the
        // kind of their task.
        if (args is [int task] && CRoleObject.GetTaskType(task) == curTaskType || args is [TaskRecordItem row] && CRoleObject.GetTaskType(row.TaskID) == curTaskType)
            ShowTask();
    }

    void OnBonus(Args? args)
    {
        if (args is not [int kind, _, int number] || kind != (int)curTaskType)
            return;
        var effect = Child(IsGuild ? "GuildEffect" : "DailyEffect");
        // Switched off first, so that an effect still showing from the last bonus starts again.
        effect.SetActive(false);
        effect.SetActive(true);
        Roll(number);
    }

    /// <summary>Until something is won, there is a coin and what brings it.</summary>
    void ShowNumber(bool isWon)
    {
        Show("Won", isWon);
        Show("Purse", !isWon);
    }

    void ClearNumber()
    {
        ShowNumber(false);
        foreach (var text in numGos)
        {
            // A digit still counting would write over the zero, so its tween is stopped first.
            Tween.KillAll(text);
            text.text = "0";
        }
    }

    /// <summary>One digit after the other counts up, from the highest.</summary>
    void Roll(int number)
    {
        ClearNumber();
        ShowNumber(true);
        // The place value of the first digit: four texts give 1000. A number with more digits than
        // texts loses its highest ones, so 12345 would show as 2345.
        var (delay, place) = (0f, (int)Math.Pow(10, numGos.Length - 1));
        foreach (var text in numGos)
        {
            var digit = number / place % 10;
            place /= 10;
            // A zero stands there already and takes no time. With four texts, 305 leaves the first
            // at 0, counts to 3 at once, skips the next 0 and counts to 5 after 0.2 seconds.
            if (digit == 0)
                continue;
            Tween.Value(0, digit, DigitSeconds, value => text.text = value.ToString()).For(text).Delay(delay);
            delay += DigitSeconds;
        }
    }

    public override void OnHide()
    {
        base.OnHide();
        ClearNumber();
    }
}
