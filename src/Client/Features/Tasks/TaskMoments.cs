namespace Vela.Client;

/// <summary>How a step of a task is shown when it is done: somebody moves, with something in his hands.</summary>
public sealed class TaskMomentTpl : ITemplate<int>
{
    /// <summary>The task. Each step of it has this moment.</summary>
    public int ID;
    /// <summary>Who moves; 0 for the role.</summary>
    [TemplateReference(typeof(FuncNpcData))] public int Npc;
    [TemplateStrPool] public string Clip = "";
    /// <summary>Effects for the hands.</summary>
    public int Holds, AlsoHolds;
    public int Sound;

    public int GetKey() => ID;
}

public sealed class TaskMomentData : TemplateDict<int, TaskMomentTpl>;

public partial class CRoleObject // small moments of its tasks
{
    /// <summary>The task that had one last, and how far it was then.</summary>
    (int Task, int Progress) _shownStep;
    float _showsUntil;

    /// <summary>It holds up what it has caught: the next one can wait.</summary>
    bool ShowsCatch => Clock.Time < _showsUntil;

    void ShowMoment(TaskRecordItem row)
    {
        const float secondsToShow = 1.5f;
        if (this != ObjectManager.mRole || TemplateManager.GetTemplateData<TaskMomentData>()?.GetTemplate(row.TaskID, allowNull: true) is not { } moment ||
            TemplateUtilTools.IntParse(row.curProgress) is not (> 0 and var progress) || _shownStep == (row.TaskID, progress))
            return;
        _shownStep = (row.TaskID, progress);
        var who = moment.Npc == 0 ? this : (CGameObject?)ObjectManager.FindCNpcObjectByNpcID(moment.Npc);
        if (who?.mFBX.Alive() is not { } figure)
            return;
        if (who == this)
        {
            _showsUntil = Clock.Time + secondsToShow;
            StopMove();
        }
        else
            who.mDynamicUnit?.LookAt(Position);
        who.StopFreeAction();
        Animators.PlayAgent(figure, DAnimatorControl.CustomState.Action, moment.Clip, AnimDefine.AC_IDLE_NOR);
        foreach (var thing in (ReadOnlySpan<int>)[moment.Holds, moment.AlsoHolds])
            if (thing != 0)
                Instance.Get<DEffectControl>()!.CreateEffect(thing, figure, who.Position, hasWeight: false, null, who);
        if (moment.Sound != 0)
            SoundControl.PlayObjectAudio(figure, moment.Sound, false);
    }
}
