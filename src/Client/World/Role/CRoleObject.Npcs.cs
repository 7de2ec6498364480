/*
 * Handles the player's choice of a villager and what follows from it. While the selector is on, a
 * touch reaches OnSelectFuncNpc, which marks the villager, walks the role there and, on arrival,
 * talks or opens a box. NPCInteract, called with an npc id, turns the villager's table row into a
 * dance, a team challenge, a guild task or a jump to some event. selectObj holds the current
 * choice and is shared by the mark, the walk's callback and the clean-up when somebody goes.
 */
using static Vela.Client.PromptType;

namespace Vela.Client;

public partial class CRoleObject // villagers: choosing one, and what they offer
{
    const int SelectFlag = 32413, NearNpc = 2;

    /// <summary>
    /// Compared with the number in the villager's table row: Dancer is 1, Challenge 2, GuildTask 3.
    /// Other numbers, 0 among them, take the default branch of NPCInteract, where Way decides.
    /// </summary>
    enum InteractType { Dancer = 1, Challenge, GuildTask }

    readonly LockTargetControl.LockMark _selectMark = new(SelectFlag);

    /// <summary>The villager that the player has chosen.</summary>
    public CGameObject? selectObj { get; private set; }

    partial void InitFuncNpcSelctor() => Instance.Get<TouchControl>()?.touchCallback.AppendCalls(OnSelectFuncNpc);

    partial void UnIntFuncNpcSelector()
    {
        Instance.Get<TouchControl>()?.touchCallback.RemoveCalls(OnSelectFuncNpc);
        SetSelectedNpc(null);
    }

    /// <summary>The player has touched a villager: the role goes there, and they talk.</summary>
    public void OnSelectFuncNpc(Args? args)
    {
        if (args is not [CGameObject npc, ..])
            return;
        if (npc != selectObj)
            SetSelectedNpc(npc);
        if (GoForThing(npc))
            return;
        StopCollecting();
        // Read once, at the touch: the role walks to where the villager stood then.
        var place = npc.Position;
        KeepFollowing(() => AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, NearNpc, () =>
        {
            // The walk takes time and the player may choose another meanwhile, so both branches
            // act only while this villager is still the selected one.
            if (selectObj == npc && npc is CNpcObject { mNpcInfo: { InteractType: not 0 } info } && !UIManager.IsScreenTaken) // whoever has opened something on the way talks later
                TalkTo(info.ID);
            else if (selectObj == npc && npc is CNpcObject { IsDead: false, mNpcInfo.sButtonName: var kind } && CNpcObject.bObjIsPickUpBox(npc))
                mPlayerMainPanel.Alive()?.OpenBox(kind);
        }, BesideTarget, AutoMoveMode.PLANE));
    }

    public void SetSelectedNpc(CGameObject? npc)
    {
        selectObj = npc;
        _selectMark.Show(npc);
    }

    /// <summary>Around whom it has chosen: in a film or a talk nobody wears one.</summary>
    internal void ShowMarks(bool shown)
    {
        // selectObj stays as it is while the mark is hidden, so a later call with true can bring
        // the mark back.
        _selectMark.Show(shown ? selectObj : null);
        Locks.ShowMarks(shown);
    }

    /// <summary>Somebody goes.</summary>
    public void ClearSelectedNpc(CGameObject npc)
    {
        if (npc == selectObj)
            SetSelectedNpc(null);
    }

    /// <summary>Does what a villager is there for.</summary>
    public void NPCInteract(int npcId)
    {
        if (FuncNpcData.GetTpl(npcId) is not { } npc)
            return;
        switch ((InteractType)npc.InteractType)
        {
            case InteractType.Dancer: OnClickDancer(npcId); break;
            case InteractType.Challenge: OnClickChallenge(); break;
            case InteractType.GuildTask: OnClickGuild(); break;
            default:
                if (npc.Way != 0)
                    GoToEvent((FuncRecType)npc.Way);
                break;
        }
    }

    /// <summary>Hands a task in.</summary>
    public void NPCInteract(int taskId, int npcId)
    {
        if (FuncNpcData.GetTpl(npcId) is not null)
            MessageHandler.OnLogicTaskSubmit(taskId, 0);
    }

    public void OnClickDancer(int npcId = 0)
    {
        // An id that finds no villager gives 0 rewards; an award of 5 puts 5 and 50 into the text.
        // Whether the role can pay is asked only once the player has agreed.
        var (cost, rewards) = (GameConfigManager.GetIntVal("GuildDanceCost"), ObjectManager.FindCNpcObjectByNpcID(npcId)?.AwardNum ?? 0);
        SystemPrompt.ShowMsgBox(Local("165"), Local("164", rewards, rewards * 10), Style.CANCEL_OK, _ =>
        {
            if (HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, cost, jumpTo: true, completeCallBack: null, showTip: true))
                MessageHandler.OnLogicGuildDineDance();
        });
    }

    /// <summary>
    /// Both buttons act. In a team, OK starts the offer and Cancel opens the team's panel; without
    /// a team either one leads to the list of teams.
    /// </summary>
    public void OnClickChallenge() => SystemPrompt.ShowMsgBox(Local("ChallengTitle"), Local("ChallengContent"), Style.CANCEL_OK, _ =>
    {
        if (teamID != 0)
            MessageHandler.OnLogicTeamStartOffer();
        else
            FindTeam();
    }, funCancel: _ =>
    {
        if (teamID != 0)
            UIManager.CreatePanel<MyTeamPanel>();
        else
            FindTeam();
    }, cancelText: Local("Cancel"));

    /// <summary>Shows the teams for challenges.</summary>
    static void FindTeam()
    {
        const int challenges = 1;
        UIManager.CreatePanel<TeamPanel>(true, [challenges]);
    }

    public void OnClickGuild()
    {
        if (CheckGuildTask())
            MessageHandler.OnLogicTaskAccept(TaskOptWay.TASK_OPT_WAY_BY_TYPE, [(int)TaskType.TaskTypes.TASK_TYPE_GUILD]);
    }

    /// <summary>Whether the guild has another task for the role.</summary>
    public bool CheckGuildTask()
    {
        const TaskType.TaskTypes kind = TaskType.TaskTypes.TASK_TYPE_GUILD;
        // With a limit of 10, the tenth completed task closes the door. The limit comes before the
        // check for a running task, so one refusal shows one message.
        if (taskConfigRecordData.GetTaskCompleteCount(kind) >= GameConfigManager.GetIntVal("GuildTaskCount"))
            SystemText.ShowNoneSystemText("285", 2);
        else if (taskRecordData.ContainTask(kind))
            SystemText.ShowNoneSystemText("284", 2);
        else
            return true;
        return false;
    }
}

public static partial class MessageHandler
{
    public static void OnLogicGuildDineDance() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, [(int)CS_GUILD_DINE.CS_GUILD_AWARD_DANCING_GIRL]);
}
