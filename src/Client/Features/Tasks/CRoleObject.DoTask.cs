using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // doing a task by itself
{
    const float FINDDISTANCE1 = 4, FINDDISTANCE2 = 1, FINDDISTANCE3 = 2;
    /// <summary>Smaller numbers are no NPCs but functions of the game.</summary>
    const int FirstNpc = 1001;

    /// <summary>The task that leads into another scene.</summary>
    public static int CurFindRoleTaskID { get; set; }

    /// <summary>Does the next step of a task: goes there, and talks, fights or whatever it asks for.</summary>
    /// <param name="bAutoDoMain">The story goes on by itself afterwards.</param>
    public void DoTask(int taskID, bool bAutoDoMain)
    {
        if (IsGatheringFor(taskID))
            return; // it would begin once more
        if (taskID != _collectsFor)
            StopCollecting();
        SubUIManager.HideSubUI<InteractiveActionPanel>(UIManager.PlayerMainPanelName); // the role stands still for gestures
        TaskHint.Want(taskID);
        SetTaskNpcActive(true);
        SetAutoDoTask(bAutoDoMain, taskID);
        if (GetTaskTpl<CTaskTpl>(taskID) is not { } task)
            return;
        var row = taskRecordData.GetTaskById(taskID);
        if (!row.IsOpen || !CheckGuildTask(taskID)) // else it would begin once more
        {
            HideTaskPanel();
            return;
        }
        var strs = GetTaskParams(taskID, false);
        if (row.TaskStatus == TaskStatus.TASK_STATUS_DONE)
        {
            OnChangeTaskStage(strs, task, row.TaskStatus);
            HideTaskPanel();
            return;
        }
        if (task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL)
            HideTaskPanel();
        switch (task.TaskType)
        {
            case SubType.TASK_RULE_KILL_NPC:
                StopByTask(row);
                if (!GoForThing(taskID))
                    OnToFindMonster(strs, task);
                break;
            case SubType.TASK_RULE_COLLECT:
                OnToFindMonster(strs, task);
                break;
            case SubType.TASK_RULE_KILL_PLAYER or SubType.TASK_RULE_USE_ITEM:
                break;
            case SubType.TASK_RULE_DIALOGUE:
                StopByTask(row);
                OnTalkNotCreateNpc(strs, task, bEnd: false);
                break;
            case SubType.TASK_RULE_PATHFINDING:
                StopByTask(row);
                OnFindRoadTask(strs, task);
                break;
            case SubType.TASK_RULE_GATHER:
                StopByTask(row);
                OnGatherTask(strs, task);
                break;
            case SubType.TASK_RULE_UPGRADE_LEVEL or SubType.TASK_RULE_SUBMIT_EQUIP:
                OfferWays(taskID);
                break;
            case SubType.TASK_RULE_PLAY_CG:
                StopByTask(row);
                OnPlayTaskCG(strs, task);
                break;
            case SubType.TASK_RULE_CONVOY:
                StopByTask(row);
                OnConvoyPathFinding(strs, task);
                break;
            case SubType.TASK_RULE_SKILL_LEVEL:
                GoToEvent(FuncRecType.Skill);
                break;
            case SubType.TASK_RULE_BULL:
                StopByTask(row);
                FollowBull();
                break;
            case SubType.TASK_RULE_PLUNDER or SubType.TASK_RULE_GUILD_BOSS or SubType.TASK_RULE_DONATE_EQUIP when !IsJionGuild():
                const int needsGuild = 100040;
                SystemText.ShowNoneSystemText(needsGuild, null);
                break;
            default:
                if (strs is [var way] && TemplateManager.GetTemplateData<FuncRecData>()?.HasTemplate(way) == true)
                    GoToEventByTask(strs);
                else
                    OnFindRoadTask(strs, task); // it is done there
                break;
        }
    }

    bool IsGatheringFor(int task) => curGather.Length > 0 && mPlayerMainPanel.Alive() is { bInCatch: true } && GetTaskTpl<CTaskTpl>(task)?.TaskType == SubType.TASK_RULE_GATHER
        && GetTaskParams(task, false) is [_, var what, ..] && what == curGather;

    /// <summary>There are several ways to do it: the player chooses.</summary>
    void OfferWays(int taskID)
    {
        if (UIManager.HasPanel<TaskPanel>() && GetTaskTpl<CTaskTpl>(taskID)?.TaskType == SubType.TASK_RULE_UPGRADE_LEVEL)
            UIManager.GetPanelScript<TaskPanel>()!.ShowTaskOperateMenu(taskID);
        else
            mPlayerMainPanel.Alive()?.ShowTaskOperateMenu(taskID);
    }

    partial void FollowBull();

    /// <summary>Does whatever brings it on when nothing was chosen: the story, else a task of the day, else one of the guild.</summary>
    public void AutoDoTask()
    {
        if (taskRecordData.GetMainTask() is { TaskTpl: { } main } && CanDoAlone(main))
            DoTask(main.ID, bAutoDoMain: true);
        else if (!DoFirst(TaskTypes.TASK_TYPE_DAILY) && IsJionGuild())
            DoFirst(TaskTypes.TASK_TYPE_GUILD);
    }

    /// <summary>Does a task of a kind, or asks for the first one. False when there are no more.</summary>
    bool DoFirst(TaskTypes type)
    {
        if (taskRecordData.GetTaskList(type) is [var first, ..])
            DoTask(first.TaskID, bAutoDoMain: false);
        else if (taskConfigRecordData.GetTaskCompleteCount(type) == 0)
            MessageHandler.OnLogicTaskAccept(TaskOptWay.TASK_OPT_WAY_BY_TYPE, [(int)type]);
        else
            return false;
        return true;
    }

    /// <summary>Goes to where the first word of a task's list says; without such a place it stays.</summary>
    /// <param name="there">What it does there. Behind a door the player's role is another object: it gets that.</param>
    /// <param name="before">What else has to be done before it sets off.</param>
    /// <param name="near">So near it is there already.</param>
    void GoToTask(string[] strs, CTaskTpl task, float offset, Action<CRoleObject, TargetPositionTpl> there, Action? before = null, float near = FINDDISTANCE1)
    {
        if (TargetPositionData.GetTpl(TemplateUtilTools.IntParse(strs[0])) is not { } target)
            return;
        CheckTaskCrossMap(target, task.ID);
        before?.Invoke();
        AutoMove(GetTargetPosId(task.ID), near, () =>
        {
            if (ObjectManager.mRole is { } role)
                there(role, target);
        }, offset, (AutoMoveMode)task.MoveMode);
    }

    public void OnTalkNotCreateNpc(string[]? strs, CTaskTpl taskVo, bool bEnd)
    {
        if (strs is not [var npc])
            return;
        if (TemplateUtilTools.IntParse(npc) < FirstNpc)
        {
            GoToEventByTask(strs);
            return;
        }
        if (taskVo.AutoGroup == 0)
            CheckNoticeServer(taskVo);
        GoToTask(strs, taskVo, FINDDISTANCE2, (role, target) =>
        {
            if (!DLCManager.CanRoleContinueGame(-1))
            {
                DownloadPanel.Show(maxsize: true);
                return;
            }
            if (!role.FlyOff(Talk)) // one talks on the ground
                Talk();

            void Talk()
            {
                if (taskVo.CG > 0)
                    Instance.Get<DialogControl>()?.PlayIntroduceCG(taskVo);
                else
                    Instance.Get<DialogControl>()?.StartTaskDialog(taskVo, target.ID, bEnd);
            }
        });
    }

    public void OnToFindMonster(string[]? strs, CTaskTpl taskVo)
    {
        if (strs is not [_])
            return;
        GoToTask(strs, taskVo, FINDDISTANCE3, (role, _) =>
        {
            role.CheckNoticeServer(taskVo);
            if (taskVo.AutoDo == 1)
                ForceHangUp();
            role.CheckSceneNpc(taskVo.ID, false);
            role.ShowThings(taskVo.ID);
        }, () =>
        {
            if (taskVo.AutoGroup == 0)
                CheckNoticeServer(taskVo);
        });
    }

    public void OnFindRoadTask(string[]? strs, CTaskTpl taskVo)
    {
        if (strs is [_])
            GoToTask(strs, taskVo, FINDDISTANCE2, (role, _) => role.CheckNoticeServer(taskVo));
    }

    public void OnPlayTaskCG(string[]? strs, CTaskTpl task)
    {
        if (strs is [_, _])
            GoToTask(strs, task, FINDDISTANCE2, (role, _) => role.CheckNoticeServer(task));
    }

    public void OnGatherTask(string[]? strs, CTaskTpl taskVo)
    {
        if (strs is [_, _, _, var reach, _])
            GoToTask(strs, taskVo, FINDDISTANCE2, (role, _) =>
            {
                role.FlyOff(null);
                if (role.InAIAttack)
                    role.AIIdle(); // it may have been there already, and struck on
                role.CheckTaskIsAdd(taskVo.ID, (int)TaskStatus.TASK_STATUS_DOING);
                if (role._collectsFor != taskVo.ID)
                    role.ShowThings(taskVo.ID);
                role.CheckNoticeServer(taskVo);
            }, near: Math.Clamp(TemplateUtilTools.FloatParse(reach) - FINDDISTANCE2, FINDDISTANCE2, FINDDISTANCE1));
    }

    public void OnConvoyPathFinding(string[]? strs, CTaskTpl taskVo)
    {
        if (haveReceiveconvoyLocation)
            OnFindConvoyNPCClick();
        else if (strs is [_])
            GoToTask(strs, taskVo, FINDDISTANCE2, (role, _) =>
            {
                ForceHangUp();
                role.CheckNoticeServer(taskVo);
            });
    }

    /// <summary>Opens the function of the game that a task is about.</summary>
    public void GoToEventByTask(string[]? strs)
    {
        if (strs is [var key] && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(key, allowNull: true) is { } function)
            GoToEvent(function, []);
    }

    /// <summary>All is done: goes to whoever wants to hear of it, or hands it in at once.</summary>
    public void OnChangeTaskStage(string[]? strs, CTaskTpl taskVo, TaskStatus stage)
    {
        if (strs is null)
            MessageHandler.OnLogicTaskSubmit(taskVo.ID, 0);
        else
            OnTalkNotCreateNpc(strs, taskVo, bEnd: true);
    }

    /// <summary>It is done, and nobody has to say anything about it, or nobody can be walked to.</summary>
    internal bool IsHandedInAtOnce(int task) =>
        CheckTaskStage(task) && (GetTaskTpl<CTaskTpl>(task) is null or { Dialog: 0, EndDialog: 0 } || TargetPositionData.GetTpl(GetTargetPosId(task)) is null);

    /// <summary>Some tasks are done among those who have them, too: the server moves the role there.</summary>
    public void CheckNoticeServer(CTaskTpl? taskvo)
    {
        if (taskvo is null)
            return;
        if (GetTaskType(taskvo.ID) == TaskTypes.TASK_TYPE_TEAMOFFER && MyselfIsTeamLeader())
            MessageHandler.OnLogicTeamOfferSwitchGroup();
        else if (taskvo.IsGroup != 0 && taskvo.SceneList.Contains(GameSceneManager.sceneID.ToString()))
            MessageHandler.OnLogicTaskSwitchGroup(taskvo.ID);
    }

    /// <summary>Only the story, and what is done already beside it, keep the role going by itself.</summary>
    public void SetAutoDoTask(bool b, int taskID)
    {
        if (GetTaskType(taskID) == TaskTypes.TASK_TYPE_MAIN)
            bAutoTask = b && GetTaskTpl<CTaskTpl>(taskID) is { } task && task.TaskType != SubType.TASK_RULE_UPGRADE_LEVEL;
        else if (GetTaskType(taskID) != TaskTypes.TASK_TYPE_BRANCH || !CheckTaskStage(taskID))
            bAutoTask = false;
    }

    public void StopByTask(TaskRecordItem row)
    {
        if (GetTaskType(row.TaskID) != TaskTypes.TASK_TYPE_BRANCH || row.TaskStatus != TaskStatus.TASK_STATUS_DONE)
            UseHangUp(HangUpType.Stop);
    }

    public bool CheckGuildTask(int taskID)
    {
        if (GetTaskType(taskID) != TaskTypes.TASK_TYPE_GUILD || IsJionGuild())
            return true;
        SystemText.ShowNoneSystemText("641", 2);
        return false;
    }

    public void HideTaskPanel() => UIManager.HidePanel(nameof(TaskPanel));

    public void CheckTaskCrossMap(TargetPositionTpl target, int taskID)
    {
        if (target.SceneID != GameSceneManager.sceneID)
            CurFindRoleTaskID = taskID;
    }

    /// <summary>Whether the main screen may let the role set off for a new task.</summary>
    public bool CheckAuToDoTask(CTaskTpl task)
    {
        if (GetTaskParams(task.ID, false) is not [var first, ..])
            return false;
        var target = TargetPositionData.GetTpl(TemplateUtilTools.IntParse(first));
        var type = GetTaskType(task.ID);
        if (type == TaskTypes.TASK_TYPE_MAIN)
        {
            if (bAutoTask)
                return true;
            if (target is not null)
                bAutoTask = target.SceneID == GameSceneManager.sceneID;
            return false;
        }
        return target is not null && !bAutoTask && (type is TaskTypes.TASK_TYPE_GUILD or TaskTypes.TASK_TYPE_BULL || target.SceneID == GameSceneManager.sceneID);
    }
}
