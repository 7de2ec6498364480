using static Vela.Client.TaskType;

namespace Vela.Client;

public partial class CRoleObject // what it can gather where it stands, and with whom it can speak there
{
    /// <summary>What lies here to be gathered for a task; empty for nothing.</summary>
    public string curGather { get; private set; } = "";
    /// <summary>What it has just gathered a piece of: the server is about to tell how much there is now.</summary>
    string _gathered = "";

    /// <summary>Tells the main screen when the role is where something has to be gathered for a task.</summary>
    /// <param name="taskstage">A <see cref="TaskStatus"/>.</param>
    public void CheckTaskIsAdd(int taskID, int taskstage)
    {
        if (CheckPosManager.GetCheckPos(taskID) is { } check)
        {
            if (check.isEnter)
                OnTimerGather(check); // there may be more of it, or enough
        }
        else if (taskstage == (int)TaskStatus.TASK_STATUS_DOING && GetTaskTpl<CTaskTpl>(taskID) is { TaskType: SubType.TASK_RULE_GATHER } task)
            OnGatherAddChecks(task);
    }

    public void OnGatherAddChecks(CTaskTpl task)
    {
        if (CheckPosManager.Contains(task.ID) || GetTaskParams(task.ID, false) is not [var spot, var what, var seconds, var radius, var icon] ||
            TargetPositionData.GetTpl(TemplateUtilTools.IntParse(spot)) is not { } place || place.SceneID != GameSceneManager.sceneID)
            return;
        CheckPosManager.Add(new(task.ID, OnGround(new(place.PosX, place.PosY, place.PosZ)), place.SceneID, OnTimerGather, TemplateUtilTools.FloatParse(radius),
            [what, TemplateUtilTools.FloatParse(seconds), icon]));
    }

    /// <summary>Neither the server nor the tables know how high the ground is.</summary>
    internal static Vector3 OnGround(Vector3 place) => place with { Y = GameSceneManager.scene?.SampleHeight(place, interpolation: true) ?? place.Y };

    public void OnTimerGather(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (check is { isEnter: true, objects: [string what, float seconds, string icon] } && GetTaskTpl<CTaskTpl>(check.taskId) is { } task &&
            taskRecordData.GetTaskById(check.taskId) is { TaskStatus: TaskStatus.TASK_STATUS_DOING } row)
        {
            curGather = what;
            _gathered = "";
            var begins = task.AutoDo == 1 && GetTaskProgress(row) < Math.Max(task.GetTaskCount(), 1) && !main.IsAboutToLeave; // the server tells a little later that it is done
            if (!begins || TaskBell.Of(check.taskId) is not null) // a rope wants many pulls
            {
                main.ShowInteractiveBtn(PlayerMainPanel.NpcBtnKey_Collect, false, Gather, [seconds, icon]);
                main.SetInteractivePicture(PlayerMainPanel.NpcBtnKey_Collect, icon); // what the hand does here
            }
            if (begins && !main.bInCatch) // else it kneels already
                Gather([seconds, icon]);
            return;
        }
        (curGather, _gathered) = ("", "");
        main.HideBtn(PlayerMainPanel.NpcBtnKey_Collect, false);
        main.HideBtn(PlayerMainPanel.NpcBtnKey_IslandKey, false);
        if (CheckPosManager.NowEnterTask(task => task != check.taskId && IsToGather(task) && IsUnderWay(task)) is { } other)
            OnTimerGather(other);

        void Gather(Args? args)
        {
            var what = curGather;
            if (TaskBell.Of(check.taskId) is { } bell)
                bell.PullRope(() => MessageHandler.OnLogicTaskGather(what)); // it may ring a little later
            else
                StartGather(args);
            mDynamicUnit?.LookAt(SceneFuncNpcData.GetTpl(check.taskId) is { } thing ? new(thing.x, check.targetPos.Y, thing.z) : check.targetPos);
        }
    }

    /// <summary>Kneels and gathers, until the time is over or something comes between.</summary>
    /// <param name="args">The seconds that it takes, and its picture.</param>
    public void StartGather(Args? args)
    {
        if (args is [float seconds, string icon])
            Kneel(icon, seconds, OnGatherFinished, ["Gather"]);
    }

    /// <summary>Kneels for so long. If nothing comes between, something happens then.</summary>
    /// <inheritdoc cref="PlayerMainPanel.StartSlider"/>
    internal void Kneel(string name, float time, UserDelegate.OnCallBack action, Args? objs)
    {
        StopMove();
        if (mPlayerMainPanel.Alive()?.StartSlider(name, time, action, objs) != true)
            return;
        UseHangUp(HangUpType.Stop);
        FlyOff(Kneel);
        DownMount(Kneel);
        Kneel();
    }

    void Kneel()
    {
        StopFreeAction(); // nobody scratches their head meanwhile
        Animators.PlayAgent(mFBX, DAnimatorControl.CustomState.ActionLoop, IsOnlyHeard(curGather) ? AnimDefine.AC_ACTIONLOOP_CLAP : AnimDefine.AC_ACTIONLOOP_PICKUP);
    }

    /// <summary>Nothing lies there: it claps its hands, and listens.</summary>
    static bool IsOnlyHeard(string gathered) => gathered.Length > 0 && HasString($"Gathered_{gathered}", StringType.CommonLocal);

    /// <summary>More of it may lie here: the place keeps its offer until the role leaves it, or has enough.</summary>
    void OnGatherFinished(Args? args)
    {
        const int rustle = 24036;
        SoundControl.PlayUIAudio(rustle);
        _gathered = curGather;
        if (IsOnlyHeard(curGather))
            SystemText.ShowNoneSystemText($"Gathered_{curGather}", 2);
        MessageHandler.OnLogicTaskGather(curGather);
    }

    public void RemoveTask(int taskID)
    {
        if (CheckPosManager.GetCheckPos(taskID) is not { } check)
            return;
        CheckPosManager.Remove(check);
        if (check.isEnter)
            check.Leave(); // with what it offered
    }

    // Those who have a function

    public void AddNpcChecks(int npcId, Vector3 npcPos, string btnName, int _sceneId, string _NPCstrID, float distance, bool bCheckY) =>
        CheckPosManager.Add(new(OnGround(npcPos), npcId, OnTimerNpcNear, btnName, _NPCstrID, _sceneId, distance, bCheckY, null));

    public void OnTimerNpcNear(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main || check.btnName is not { } button || !CheckFuncActivity(GetFuncType(button), false))
            return;
        if (check.isEnter)
            main.ShowInteractiveBtn(button, false, null, []);
        else
            Withdraw(check, destroy: false);
    }

    static AFMFunction GetFuncType(string btnName) => btnName switch
    {
        "GuildDrink" => AFMFunction.AFM_GUILD_FUNCTION,
        PlayerMainPanel.NpcBtnKey_Marry => AFMFunction.AFM_MARRY,
        _ => AFMFunction.NONE_FUNCTION_TYPE,
    };

    public void RemoveNpc(int npcId, string identId) => RemoveNear(npcId, identId, destroy: true);

    void RemoveNear(int npcId, string identId, bool destroy)
    {
        if (CheckPosManager.GetCheckPos(npcId, identId) is not { } check)
            return;
        CheckPosManager.Remove(check);
        if (check.isEnter)
            Withdraw(check, destroy);
    }

    /// <summary>The button goes, unless somebody else here offers the same.</summary>
    void Withdraw(CheckPos check, bool destroy)
    {
        if (CheckPosManager.NowEnterCheckPosWith(check.btnName!) is { } other)
            other.callFunction!(other);
        else
            mPlayerMainPanel.Alive()?.HideBtn(check.btnName!, destroy);
    }

    // Those who like to talk

    public void AddNpcDialogChecks(int npcId, Vector3 npcPos, string btnName, int _sceneId, string _NPCstrID, float distance, bool bCheckY) =>
        CheckPosManager.Add(new(OnGround(npcPos), npcId, OnNpcDialogNear, btnName, _NPCstrID, _sceneId, distance, bCheckY, null));

    public void OnNpcDialogNear(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (check.isEnter)
        {
            main.ShowInteractiveBtn(check.btnName!, false, static args => TalkToNearest((string)args![0]!), [check.btnName]);
            _captioned = null;
            NameTalker();
        }
        else
            Withdraw(check, destroy: false);
    }

    /// <summary>Several may stand here, and the role may have gone from one to the other since the button came.</summary>
    static void TalkToNearest(string button)
    {
        if (CheckPosManager.NowEnterCheckPosWith(button) is { npcID: var npc })
            TalkTo(npc);
    }

    /// <summary>Whom the button's caption is for.</summary>
    CheckPos? _captioned;

    /// <summary>A thing is known by what one does there.</summary>
    internal void NameTalker()
    {
        const string button = PlayerMainPanel.DialogIcon;
        var nearest = LetsTalk(button) ? CheckPosManager.NowEnterCheckPosWith(button) : null;
        if (nearest is not null && nearest != _captioned)
            mPlayerMainPanel!.SetInteractiveCaption(button, PlayerMainPanel.CaptionOf(nearest.npcID.ToString()) is { Length: > 0 } own ? own : Local("TalkTo", nearest.npcID));
        _captioned = nearest;
    }

    /// <summary>Nobody chats in a fight: only what one does with a thing keeps its place beside the skills.</summary>
    bool LetsTalk(string button)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return false;
        var isPutAway = (IsInFight || InAIFight) && CheckPosManager.NowEnterCheckPosWith(button) is { } other && PlayerMainPanel.CaptionOf(other.npcID.ToString()).Length == 0;
        if (isPutAway && main.IsBtnShown(button))
            main.HideBtn(button, destroy: false);
        else if (!isPutAway && _hasPutTalkAway && CheckPosManager.NowEnterCheckPosWith(button) is { } near)
        {
            _hasPutTalkAway = false;
            near.callFunction!(near);
        }
        _hasPutTalkAway = isPutAway;
        return main.IsBtnShown(button);
    }

    bool _hasPutTalkAway;

    static void TalkTo(int npcId)
    {
        SpecialCullingManager.LookAtEachother(npcId);
        ObjectManager.mRole?.PlayNpcRandomSound(npcId.ToString());
        UIManager.CreatePanel<NpcDialogPanel>(true, [npcId]);
    }

    public void RemoveNpcDialog(int npcId, string identId) => RemoveNear(npcId, identId, destroy: false);

    partial void ClearCheckPositions()
    {
        CheckPosManager.Clear();
        dicBossCheckPos.Clear();
    }
}
