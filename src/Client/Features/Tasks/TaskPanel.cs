/*
 * Switches between the task pages and shows one chosen task with its text, its rewards and a
 * button that fits its state. A tab, pressed or picked by OnOpen, runs Choose, which hides the
 * page shown before and lets OpenSubUI make or reuse the next one. RefreshTaskInfo stores the task
 * and its kind; the reward list, the reason for an empty page and the button's handlers all read
 * these two fields. OnInit has to run before OnOpen, because it fills the tab actions that OnOpen
 * picks from.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.TaskType;

namespace Vela.Client;

/// <summary>The player's book of tasks: pages with lists on the left, and beside them one task with what it brings.</summary>
public sealed class TaskPanel : PanelLogic
{
    /// <summary>The tabs. Tasks of the guild have the page of daily ones.</summary>
    public enum SubUIType { Main, Branch, Daily, Guild }

    /// <summary>Nothing is shown, but a new task can be had.</summary>
    public const int CanAccept = -1;

    /// <summary>
    /// The order counts: OnOpen uses its number as an index here, so the rows must stay in line
    /// with SubUIType. Guild is 3 and finds the fourth row, which opens the Daily page with the
    /// guild kind.
    /// </summary>
    static readonly (string Button, SubUIType Page, TaskTypes Kind)[] Tabs =
    [
        ("Button1", SubUIType.Main, TaskTypes.TASK_TYPE_MAIN), ("Button5", SubUIType.Branch, TaskTypes.TASK_TYPE_BRANCH),
        ("Button3", SubUIType.Daily, TaskTypes.TASK_TYPE_DAILY), ("Button4", SubUIType.Daily, TaskTypes.TASK_TYPE_GUILD),
    ];

    /// <summary>
    /// Indexed by SubUIType and filled when a page is first opened. Three places are enough, as
    /// Guild has no page of its own.
    /// </summary>
    readonly SubPanelLogic?[] subUIs = new SubPanelLogic?[3];
    readonly RewardCells listNormalItems = new();
    List<Action> tabActions = [];
    SubPanelLogic? curSelectPanel;
    int curTaskID;
    TaskTypes curTaskType;

    TaskOperateMenu Menu => Child<TaskOperateMenu>("TaskBtns");

    public override void OnInit()
    {
        base.OnInit();
        BindButton("quit/Button", HideSelf, isPath: true, isClear: true);
        tabActions = BindTab([.. Tabs.Select(tab =>
        {
            var button = Child<Button>(tab.Button);
            // Without rows in the guild table, or without the table, the tab is hidden but keeps
            // its place, so the indexes of the others hold.
            if (tab.Kind == TaskTypes.TASK_TYPE_GUILD)
                button.sceneObject.SetActive(TemplateManager.GetTemplateData<GuildTaskData>()?.GetAll() is { Length: > 0 });
            return new ToggleTab { btnTab = button, m_ActiveObj = button.sceneObject.FindChild("Select"), m_ToggleAction = () => Choose(tab.Page, tab.Kind) };
        })]);
    }

    /// <param name="showParams">A tab as its number or text; none for the story.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Anything but exactly one parameter means the first tab. The clamp below keeps odd
        // numbers in range: with four tabs, 7 opens the last and -2 the first.
        var tab = showParams is [var given] ? TemplateUtilTools.IntParse(given?.ToString()?.Trim() ?? "") : 0;
        tabActions[Math.Clamp(tab, 0, tabActions.Count - 1)]();
    }

    public override void OnRefresh(Args? showParams)
    {
        base.OnRefresh(showParams);
        OnOpen(showParams);
    }

    void Choose(SubUIType page, TaskTypes kind)
    {
        curSelectPanel.Alive()?.Hide();
        OpenSubUI(page, page == SubUIType.Daily ? [kind] : []);
    }

    public void OpenSubUI(SubUIType type, Args args)
    {
        // The cast turns a negative value into a huge one, so one comparison rejects both ends.
        // Guild (3) is turned away too; its tab comes in as Daily.
        if ((uint)type >= subUIs.Length)
            return;
        // The menu belongs to a task of the page that is being left.
        HideTaskOperateMenu();
        var page = subUIs[(int)type] ??= type switch
        {
            SubUIType.Main => Make<SubMainTask>("Root/Left/MainTaskPart"),
            SubUIType.Branch => Make<SubBranchTask>("Root/Left/BranchLinePart"),
            _ => Make<SubDailyTask>("Root/Left/DailyPart"),
        };
        page.Open(args);
        curSelectPanel = page;
    }

    TaskPage Make<T>(string path) where T : TaskPage, new()
    {
        var page = ChildAt(path).Add<T>();
        // Set before Init, so that the page can already reach its panel there.
        page._TaskPanel = this;
        page.Init();
        return page;
    }

    // What one task is about

    /// <param name="taskID">0 for none, <see cref="CanAccept"/> for none yet.</param>
    public void RefreshTaskInfo(int taskID, TaskTypes taskType)
    {
        (curTaskID, curTaskType) = (taskID, taskType);
        Show("InfoPart", taskID > 0);
        Show("EmptyGo", taskID < 1);
        // Cleared before the branch, or an empty page would keep the rewards of the task shown
        // before.
        listNormalItems.Clear();
        if (taskID < 1)
        {
            var reason = WhyNoTask();
            var needsGuild = taskType == TaskTypes.TASK_TYPE_GUILD && Role?.IsJionGuild() == false;
            Write("EmptyText", reason ?? Local(needsGuild ? "TaskPanel_ForMembers" : "552"));
            // The button is on for CanAccept without a reason against it. With 0 it is off, and
            // SetButton then hides it.
            SetButton(needsGuild ? "TaskPanel_ToGuilds" : "TaskPanel_Accept", Accept, isOn: reason is null && taskID == CanAccept);
            return;
        }
        ShowRewards();
        var (name, text) = ("", "");
        Role?.GenerateTaskDes(taskID, ref name, ref text);
        Write("TaskName", name);
        Write("TaskDesc1", text);
        var row = Role?.taskRecordData.GetTaskById(taskID) ?? default;
        if (row.TaskStatus == TaskStatus.TASK_STATUS_DONE)
            SetButton("452", HandIn, isOn: true);
        else
            SetButton("26", () => Role?.DoTask(curTaskID, bAutoDoMain: false), isOn: row.Values.IsValid());
    }

    void SetButton(string label, Action action, bool isOn)
    {
        var button = Child<Button>("BtnFunc");
        Write("TextFunc", Local(label));
        button.interactable = isOn;
        // A task's button stays visible when it is off, but without a task it disappears.
        button.sceneObject.SetActive(isOn || curTaskID > 0);
        BindButton(button, action);
    }

    /// <summary>Why there is no task to accept; nothing when there is one.</summary>
    string? WhyNoTask()
    {
        // The story and the side tasks always get a reason, so Accept is never offered for them.
        if (curTaskType == TaskTypes.TASK_TYPE_MAIN)
            return Local(Role?.taskRecordData.HasAny() == true ? "TaskPanel_OthersWait" : "TaskPanel_StoryRests");
        if (curTaskType is not (TaskTypes.TASK_TYPE_DAILY or TaskTypes.TASK_TYPE_GUILD))
            return Local("474");
        // An empty text still counts as a reason: the caller tests for null, so the button stays
        // off even when no condition can be shown.
        if (Role?.CheckFuncActivity(Function, showTip: false) == false)
            return TemplateManager.GetTemplateData<ActivateFunctionData>()?.GetTemplate((int)Function, allowNull: true)?.GetCondition() ?? "";
        // The highest bonus condition is the limit: with bonuses at 10 and 20, a count of 19 gives
        // null and 20 gives the text. A kind without bonuses has the limit 0 and counts as done.
        var isAllDone = Role?.taskConfigRecordData.GetTaskCompleteCount(curTaskType) >= TaskBonusData.GetMaxTimes((int)curTaskType);
        return isAllDone ? Local("553") : null;
    }

    AFMFunction Function => curTaskType == TaskTypes.TASK_TYPE_GUILD ? AFMFunction.AFM_GUILD_TASK : AFMFunction.AFM_DAILY_TASK;

    void ShowRewards()
    {
        foreach (var reward in Role?.GetTaskRewardList(curTaskID) ?? [])
            if (UtilsItem.SuitsJob(reward.itemInfo))
                listNormalItems.Add(reward, Child<UIRect>("RewardShow"), named: false);
    }

    /// <summary>Whoever waits for it has something to say first: then the role goes there.</summary>
    void HandIn()
    {
        if (Role?.IsHandedInAtOnce(curTaskID) == false)
            Role.DoTask(curTaskID, bAutoDoMain: false);
        else
            MessageHandler.OnLogicTaskSubmit(curTaskID, 0);
    }

    void Accept()
    {
        const int onlyForGuilds = 130024;
        // Comparing with true also stops when there is no role, so Role can be used below without
        // a check.
        if (Role?.CheckFuncActivity(Function, showTip: true) != true)
            return;
        // For a player without a guild the same button leads to the list of guilds, and no request
        // is sent.
        if (curTaskType == TaskTypes.TASK_TYPE_GUILD && !Role.IsJionGuild())
        {
            SystemText.ShowNoneSystemText(onlyForGuilds, null);
            UIManager.CreatePanel<UnionListPanel>(true, []);
            return;
        }
        // Asks by kind, since there is no task ID to name yet.
        MessageHandler.OnLogicTaskAccept(TaskOptWay.TASK_OPT_WAY_BY_TYPE, [(int)curTaskType]);
    }

    // The ways to bring on a task

    public void ShowTaskOperateMenu(int taskID) => Menu.Toggle(taskID, entry: null);
    public void HideTaskOperateMenu() => Menu.Hide();

    protected override void OnLeave()
    {
        listNormalItems.Clear();
        // The pages are hidden and stay in their places, so the next opening reuses them.
        foreach (var page in subUIs)
            page.Alive()?.Hide();
    }
}

/// <summary>A page of the book.</summary>
public abstract class TaskPage : SubPanelLogic
{
    public TaskPanel _TaskPanel { protected get; set; } = null!;

    public override void OnClose()
    {
        base.OnClose();
        OnHide();
    }
}
