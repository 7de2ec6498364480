/*
 * Fills a dialog with an NPC's name, greeting, figure and a button for each thing to do there.
 * OnOpen and later refreshes go through OnRefresh, which clears the old content before Show builds
 * the new. ShowButtons also runs alone when the task records change, so it rebuilds the list from
 * _npc each time. The buttons come from a pool, and itemList holds those in use until ClearButtons
 * gives them back.
 */
namespace Vela.Client;

/// <summary>Somebody greets the role, and says what they can do for it.</summary>
public sealed class NpcDialogPanel : PanelLogic
{
    const string ButtonPool = PoolManagerUtils.PoolKey.Prefab_NpcDialog_BtnItem;
    const AssemblerControl.LoadModelEnum Figure = AssemblerControl.LoadModelEnum.Default;

    readonly List<DialogBtnItem> itemList = [];
    NpcTpl? _npc;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Close"), HideSelf);
    }

    /// <param name="showParams">The kind of NPC.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnLeave takes this back; a refresh leaves it as it is.
        CRoleObject.Distract(Distraction.Talk, true);
        Follow(ShowButtons, Role?.taskRecordData); // the server may only now count what was done
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        Clear();
        // Without an int in first place there is no NPC: the old figure and buttons are gone and
        // no new ones are made.
        _npc = showParams is [int npcId, ..] ? FuncNpcData.GetTpl(npcId) : null;
        if (_npc is not null)
            Show(_npc);
    }

    void Show(NpcTpl npc)
    {
        Write("Text", GetString(npc.ID, StringType.NpcName));
        Write("TalkInfo", NpcMemoryData.GreetingOf(npc) is not 0 and var greeting ? GetString(greeting, StringType.NpcDialog) : "");
        // Has to follow the writing of the greeting, whose height it measures.
        FitWords();
        if (Child<UISceneBox>("MidView") is { } stage)
        {
            var customData = new AssemblerControl.AssembleRoleForCustom();
            customData.SetData(AvatarData.GetTpl(npc.AvatarId));
            Instance.Get<AssemblerControl>()!.LoadThirdRoleModel(Figure, AssemblerControl.TalkStage, 2, stage, customData, null, isChangeRot: true, AnimDefine.AC_IDLE_GREET);
        }
        ShowButtons();
    }

    void ShowButtons()
    {
        ClearButtons();
        if (_npc is not { } npc)
            return;
        // The same number is test and text key: 0 means that the NPC offers nothing of its own.
        if (npc.InteractType != 0)
            AddButton(GetString(npc.InteractType, StringType.NpcInteract), npc.ID);
        if (Role is not { } role)
            return;
        // Only the first parameter names the receiver. For NPC 1203, a finished task with end
        // parameters "1203" gets a button; null, an empty list or a text that is no number gets
        // none.
        foreach (var task in role.taskRecordData.GetData().Values)
            if (WaitsFor(role, task) is [var first, ..] && int.TryParse(first, out var receiver) && receiver == npc.ID)
                AddButton(GetString(task.TaskID, StringType.TaskName), npc.ID, task.TaskID);
    }

    /// <summary>The words take no more of the picture than they need.</summary>
    void FitWords()
    {
        const float around = 84, oneLine = 34;
        var (foot, words) = (Child<UIRect>("Foot"), Child<UIText>("TalkInfo"));
        // The height never falls below 118 (84 + 34); words 100 high make it 184.
        foot.sizeDelta = foot.sizeDelta with { Y = around + Math.Max(words.preferredHeight, oneLine) };
    }

    /// <summary>Who wants to hear that it is done, or to talk for it.</summary>
    static string[]? WaitsFor(CRoleObject role, TaskRecordItem task) => task.TaskStatus switch
    {
        TaskStatus.TASK_STATUS_DONE => role.GetTaskEndParams(task.TaskID),
        TaskStatus.TASK_STATUS_DOING when task.TaskTpl is { TaskType: TaskType.SubType.TASK_RULE_DIALOGUE } => role.GetTaskParams(task.TaskID, false),
        _ => null,
    };

    void AddButton(params Args args)
    {
        // If the pool yields no object, this one button is left out and the others still appear.
        if (PoolManagerUtils.PopPrefab(ButtonPool, Child("Button")) is not { } made)
            return;
        var item = made.GetOrAdd<DialogBtnItem>();
        item.Init();
        made.transform.AttachTo(Child<UIRect>("Content"));
        item.Open(args);
        itemList.Add(item);
    }

    protected override void OnLeave()
    {
        CRoleObject.Distract(Distraction.Talk, false);
        Clear();
    }

    void Clear()
    {
        if (Child<UISceneBox>("MidView") is { } stage)
            stage.ClearModels(static model => Instance.Get<AssemblerControl>()!.UnloadModel(model), destroyRoot: true);
        ClearButtons();
    }

    void ClearButtons()
    {
        // Each button is closed before it goes back to the pool. The list is emptied afterwards,
        // or the next clearing would give the same objects back twice.
        foreach (var item in itemList)
        {
            item.Close();
            PoolManagerUtils.PushPrefab(ButtonPool, item.sceneObject);
        }
        itemList.Clear();
    }

    /// <summary>One thing that the NPC can do: what it is there for, or talking about a task.</summary>
    public sealed class DialogBtnItem : SubPanelLogic
    {
        /// <param name="args">What stands on it, the NPC, and maybe a task.</param>
        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            if (args is not [string label, int npcId, .. var more])
                return;
            // What follows the NPC decides the kind of button: nothing for its own service, one
            // number for a task.
            var isTask = more.Length > 0;
            Write("Text", label);
            Child<Button>("Btn").ShowGold(isTask);
            BindButton(Child<Button>("Btn"), () =>
            {
                // Hiding the panel may return this very button to the pool; the steps below rely
                // on npcId and more, which the handler has captured.
                if (UIManager.HasPanel<NpcDialogPanel>())
                    UIManager.HidePanel(nameof(NpcDialogPanel));
                // This test must come first, because the next pattern matches any single task. A
                // task that can be handed in at once goes to the NPC directly, another one through
                // DoTask, and without a task the NPC's own service is asked for.
                if (more is [int taskId] && Role?.IsHandedInAtOnce(taskId) == true)
                    Role.NPCInteract(taskId, npcId);
                else if (more is [int toDo])
                    Role?.DoTask(toDo, bAutoDoMain: true); // what they say to it comes first; the next task waits for the player
                else
                    Role?.NPCInteract(npcId);
            });
        }
    }
}
