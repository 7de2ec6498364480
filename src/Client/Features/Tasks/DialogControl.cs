namespace Vela.Client;

/// <summary>What the panel of talks shows next. There is one for all: whoever fills it opens the panel at once.</summary>
public sealed class Dialogue
{
    static readonly Dialogue Shared = new();

    /// <summary>A row of <see cref="DialogueData"/>.</summary>
    public int talkId;
    /// <summary>It has come to its end.</summary>
    public Action? callFunction;
    /// <summary>It has come to its end, and the player pays for twice the reward.</summary>
    public Action? callDFunction;
    public int sound;
    /// <summary>It belongs to a cutscene.</summary>
    public bool isShowCg;
    /// <summary>It ends the task.</summary>
    public bool bEnd;
    public int taskID, doubleCost;

    /// <summary>Emptied for the next talk; the sound stays.</summary>
    public static Dialogue getInstance
    {
        get
        {
            (Shared.talkId, Shared.taskID, Shared.doubleCost) = (0, 0, 0);
            (Shared.callFunction, Shared.callDFunction, Shared.isShowCg, Shared.bEnd) = (null, null, false, false);
            return Shared;
        }
    }
}

/// <summary>Has the role talk with somebody. While a talk is on the screen, others are not begun.</summary>
public sealed partial class DialogControl : Script
{
    protected override void FirstFrame() => Instance.Set(this);

    /// <summary>The talk of a task with an NPC, and then the server hears of it: at once, where there is nothing to say.</summary>
    /// <param name="bEnd">The task is handed in.</param>
    public void StartTaskDialog(CTaskTpl task, int npcID, bool bEnd)
    {
        ObjectManager.mRole?.UseHangUp(CRoleObject.HangUpType.Stop);
        Action isOver = bEnd ? () => MessageHandler.OnLogicTaskSubmit(task.ID, 0) : () => MessageHandler.OnLogicTaskDialogEnd(task.ID, npcID);
        var words = bEnd ? task.EndDialog : task.Dialog;
        if (words == 0)
        {
            isOver();
            return;
        }
        if (!CanTalk())
            return;
        SpecialCullingManager.LookAtEachother(npcID);
        var talk = Dialogue.getInstance;
        (talk.talkId, talk.bEnd, talk.taskID, talk.doubleCost, talk.callFunction) = (words, bEnd, task.ID, task.ExpDoubleCost, isOver);
        if (bEnd)
            talk.callDFunction = () => MessageHandler.OnLogicTaskSubmit(task.ID, 1);
        Open(talk);
    }

    static void Open(Dialogue talk)
    {
        UIManager.GetPanelScript<SkillBlackEffect>()?.OnEndAniOver(); // or it would lie over the talk
        UIManager.CreatePanel<TaskDialoguePanel>(true, [talk]);
    }

    /// <summary>A talk about nothing in particular.</summary>
    public void StartCommonDialog(int talkId, int npcId, int sound, Action? onDialogOver, bool auto) => Talk(talkId, onDialogOver, sound);

    public void StartCommonDialog(int talkId, int npcId, Vector3 npcDialogPos, Vector3 npcDialogRot, Action? onDialogOver) => Talk(talkId, onDialogOver, sound: null);

    static void Talk(int talkId, Action? onDialogOver, int? sound)
    {
        ObjectManager.mRole?.UseHangUp(CRoleObject.HangUpType.Stop);
        if (!CanTalk())
            return;
        var talk = Dialogue.getInstance;
        (talk.talkId, talk.callFunction, talk.sound) = (talkId, onDialogOver, sound ?? talk.sound);
        Open(talk);
    }

    /// <summary>Shows the story before a task's first talk, and then has them talk. Whoever comes back has seen it.</summary>
    public void PlayIntroduceCG(CTaskTpl task)
    {
        var isShown = false;
        if (ObjectManager.mRole?.CheckTaskStage(task.ID) != true)
            PlayStory(task.Dialog, () => TalkAfterStory(task), ref isShown);
        if (!isShown)
            TalkAfterStory(task);
    }

    void TalkAfterStory(CTaskTpl task)
    {
        if (ObjectManager.mRole is { } role && role.GetTaskParams(task.ID, false) is [var npc, ..])
            StartTaskDialog(task, UtilTools.IntParse(npc), bEnd: role.CheckTaskStage(task.ID));
    }

    /// <summary>Shows a cutscene, if it is there and none is on, and tells when it is over.</summary>
    static void PlayStory(int cutscene, Action through, ref bool isShown)
    {
        if (Instance.Get<SequenceControl>() is not { isTotlePlaying: false } films || CGData.GetTpl(cutscene) is null)
            return;
        isShown = true;
        films.StartCG(SequenceControl.CGMode.LocalCG, [cutscene]);
        films.onCGCompleteCallbacks.AppendCalls(_ => through());
    }

    static bool CanTalk()
    {
        if (UIManager.GetPanelScript<TaskDialoguePanel>().Alive() is not { } panel)
            return true;
        if (panel.sceneObject.layer == GameLayer.Layer_UI)
            return false;
        panel.HideSelf();
        return true;
    }
}

public partial class FrameDriver
{
    partial void AddDialogControl(SceneObject controls) => controls.Add<DialogControl>();
}
