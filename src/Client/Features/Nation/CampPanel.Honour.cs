/*
 * Shows the role's honour, the balance of the two camps, the ways to earn honour and the camp's
 * weekly task. InitHonour finds the parts and binds the buttons once; OpenHonour runs at each
 * opening, fills the page and follows the role's changes, while the shares come in through
 * RefreshCampRatio. The list of ways borrows pooled rows and runs a timer each second; HideGoto
 * gives up both, and LeaveHonour relies on it. ShowTask keeps the ID that the submit button sends.
 */
using System.Globalization;

namespace Vela.Client;

public sealed partial class CampPanel // what the role has done for it, how the two camps stand, and the task of the week
{
    const string HonourPart = "MaskBG/Buttom/HonorPart/", GotoTimer = "CampGoto", GotoPool = "Prefab_CampGotoItem";

    /// <summary>
    /// The rows are on loan from the pool and go back in HideGoto; each is kept with the daily
    /// activity whose hours decide what ShowHours shows in it.
    /// </summary>
    readonly List<(SceneObject Row, DailyActivityTpl Activity)> gotoItemList = [];
    SceneObject gotoPart = null!, open = null!, notOpen = null!, complete = null!;
    UIScroll gotoSR = null!;
    Text taskTotleProgress = null!;
    Button taskComplete = null!;
    /// <summary>
    /// Written by ShowTask and read when the button is pressed, so the button sends the task shown
    /// last and not the one known at binding time.
    /// </summary>
    int taskId;

    static int limitLevel => GameConfigManager.GetIntVal("WeeklyCampTaskOpenLevel");

    /// <summary>The camp's task is one of the week that the list of the week leaves out; where no row says whose it is, the one that came last.</summary>
    static TaskRecordItem CampTask
    {
        get
        {
            var isTold = TemplateManager.GetTemplateData<WeeklyTaskData>()?.Query(static row => row.IsOfCamp == 1) is not null;
            // With no match FindLast gives a default record, and so does ?? when there is no role;
            // callers get a record either way.
            return Role?.taskRecordData.GetTaskList(TaskType.TaskTypes.TASK_TYPE_WEEKLY).FindLast(row => !isTold || WeeklyTaskData.IsOfCamp(row.TaskID)) ?? default;
        }
    }

    void InitHonour()
    {
        CRoleObject.rankMaxCnt = TemplateManager.GetTemplateData<RankClientData>()?.GetAll().Length ?? 0;
        (gotoPart, gotoSR) = (ChildAt("GotoPanel"), ChildAt<UIScroll>("GotoPanel/BG/Scroll View"));
        (open, notOpen, complete) = (sceneObject.FindRecursively("WeeklyTaskOpen")!, sceneObject.FindRecursively("WeeklyTaskNotOpen")!, sceneObject.FindRecursively("WeeklyTaskComplete")!);
        (taskTotleProgress, taskComplete) = (GetText("TaskTotleProgress")!, GetButton("TaskComplete")!);
        BindButton(taskComplete, () => MessageHandler.OnLogicTaskSubmit(taskId, 0), coolTime: 2);
        BindButton(ChildAt<Button>(HonourPart + "Left/Shop/ShopBtn"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<ShopPanel>(true, [ShopEnum.AreanShop]);
        });
        BindButton(ChildAt<Button>(HonourPart + "Left/AwardPart/Image"), ShowGoto);
        BindButton(ChildAt<Button>("GotoPanel/Mask"), HideGoto, ButtonAniType.none);
        BindButton(ChildAt<Button>("GotoPanel/BG/Back"), HideGoto);
        gotoPart.SetActive(false);
    }

    void OpenHonour()
    {
        ChildAt(HonourPart + "Left/JiangIcon").SetActive(Role?.Nation == (int)CampType.JIANG);
        ChildAt(HonourPart + "Left/ChaoIcon").SetActive(Role?.Nation == (int)CampType.CHAO);
        MessageHandler.OnLogicQueryCamp();
        // Follow answers later changes; the two direct calls below fill the page for now.
        Follow(ShowHonour, Role?.ChangesOf("CurCampValue"), Role?.moneyData);
        Follow(ShowTask, Role?.taskRecordData, Role?.ChangesOf("Level"));
        ShowHonour();
        ShowTask();
    }

    void LeaveHonour() => HideGoto();

    void ShowHonour()
    {
        var value = Role?.CurCampValue.ToString() ?? "";
        WriteAt("GotoPanel/BG/HonorNum", value);
        WriteAt(HonourPart + "Left/AwardPart/lblAward", value);
        WriteAt(HonourPart + "Left/Shop/Image/Num", Role?.moneyData.MArean.ToString() ?? "");
    }

    /// <param name="shares">In percent, by the camps' numbers.</param>
    public void RefreshCampRatio(Dictionary<int, float> shares)
    {
        // Both shares are needed, so an answer with only one leaves the old figures in place.
        if (!shares.TryGetValue((int)CampType.JIANG, out var first) || !shares.TryGetValue((int)CampType.CHAO, out var second))
            return;
        string Mine(CampType camp) => Role?.Nation == (int)camp ? Local("CampPanel_Mine") : "";
        static string Percent(float share) => share.ToString(CultureInfo.InvariantCulture) + "%";
        WriteAt(HonourPart + "Top/LeftBg/Name", $"{Percent(first)} {Mine(CampType.JIANG)}");
        WriteAt(HonourPart + "Top/RightBg/Name", $"{Mine(CampType.CHAO)} {Percent(second)}");
        // With no honour on either side the bar stands in the middle. Otherwise the first share
        // alone sets it: 60 gives 0.6.
        ChildAt<UISlider>(HonourPart + "Top/PKSlider").value = first == 0 && second == 0 ? .5f : first / 100;
    }

    // What earns honour

    void ShowGoto()
    {
        // Clears the last list first; otherwise a second press would add the same rows again.
        HideGoto();
        gotoPart.SetActive(true);
        foreach (var link in TemplateManager.GetTemplateData<HonerLinkData>()?.GetAll() ?? [])
            if (ActivityData.GetTpl(link.ActivityId) is { } activity && DailyActivityData.GetTpl(link.ActivityId) is { } daily)
                AddGoto(link, activity, daily);
        // Called once by hand, so the rows are right without waiting for the timer.
        ShowHours();
        TimerManager.AddTimerRepeat(GotoTimer, 1, _ => ShowHours());
    }

    void AddGoto(HonerLinkTpl link, Activity activity, DailyActivityTpl daily)
    {
        if (AssetManager.Spawn(GotoPool, ChildAt("GotoPanel/BG/GotoItem")) is not { } row)
            return;
        row.FindChild<Text>("Text01")!.text = Local(link.Name);
        row.FindChild<Text>("Text02")!.text = Local("CampPanel_HonerAdd", link.Num);
        row.FindChild<Text>("LimitTime")!.text = Local(activity.OpenTime);
        BindButton(row.FindChild<Button>("Button"), () =>
        {
            // This gives the pressed row itself back to the pool; the next line needs only the
            // captured activity.
            HideGoto();
            Role?.OnClickActivity(activity);
        });
        row.transform.AttachTo(gotoSR.content!);
        row.SetActive(true);
        gotoItemList.Add((row, daily));
    }

    /// <summary>Either the way there, or when it is open.</summary>
    void ShowHours()
    {
        foreach (var (row, activity) in gotoItemList)
        {
            // Only daily activities have hours; one of any other type counts as open at all times.
            var isOpen = activity.EventType != (int)ActivityRules.ActivityType.EVENT_DAILY || UtilTools.ActivityIsOpen(activity.ID);
            row.FindChild("Button")!.SetActive(isOpen);
            row.FindChild("LimitTime")!.SetActive(!isOpen);
        }
    }

    void HideGoto()
    {
        TimerManager.Destroy(GotoTimer);
        foreach (var (row, _) in gotoItemList)
            AssetManager.Despawn(row);
        // The list must not keep rows that were given back, since ShowHours would go on switching
        // parts of rows that may by then serve elsewhere. On a closed page the list is empty and
        // the loop does nothing.
        gotoItemList.Clear();
        gotoPart.SetActive(false);
    }

    // The task of the week

    void ShowTask()
    {
        // Without a role the level is null and the comparison false, so the task shows as not
        // open.
        var (task, isOpen) = (CampTask, Role?.mLevel >= limitLevel);
        taskId = task.TaskID;
        var (done, total) = (UtilTools.IntParse(task.curProgress), task.TaskTpl?.Count ?? 0);
        // The check on total keeps a missing task, 0 of 0, from counting as complete. With a total
        // of 5, 3 is still open and 5 is complete.
        var isComplete = isOpen && total > 0 && done >= total;
        // Exactly one of the three parts is on after this, because a task can be complete only
        // while it is open.
        notOpen.SetActive(!isOpen);
        open.SetActive(isOpen && !isComplete);
        complete.SetActive(isComplete);
        taskTotleProgress.text = $"{done}/{total}";
        taskComplete.ShowOver(task.TaskStatus == TaskStatus.TASK_STATUS_SUBMITTED ? Local("CampPanel_TaskOver") : null);
        GetText("WeeklyTaskName")!.text = task.TaskTpl is { } row ? GetString(row.ID, StringType.TaskName) : Local("CampPanel_NoTask");
    }
}

public partial class CRoleObject // honour
{
    /// <summary>The honour that it has brought its camp this week.</summary>
    public int CurCampValue => ReadInt("CurCampValue");

    /// <summary>Goes to an activity of the camp's list.</summary>
    public void OnClickActivity(Activity row)
    {
        // An activity without a daily row is passed over silently.
        if (DailyActivityData.GetTpl(row.ID) is { } daily)
            JoinActivity(daily);
    }
}
