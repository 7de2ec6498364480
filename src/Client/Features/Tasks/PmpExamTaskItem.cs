namespace Vela.Client;

/// <summary>The exam's second round leads from one examiner to the next.</summary>
public sealed class PmpExamTaskItem : PmpTaskItem
{
    const int SecondRound = (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND;

    /// <param name="args">A number of the list's own, and whether the exam was on before the list was there.</param>
    public override void OnOpen(Args? args)
    {
        if (args is not [int, bool wasThere])
        {
            Hide();
            return;
        }
        Role?.examAnswerRecordData.RegistCallback(OnExamRecordChange);
        RefreshUI();
        PointAt(true);
        if (!wasThere)
            OnClickTaskBtn();
    }

    protected override void RefreshUI()
    {
        if (Role?.GetExamRound() is not { } round)
            return;
        BindIcon(Child<UIImage>("TaskIcon"), "task_exam");
        Show(GetString("11", StringType.Examination), GetString("12", StringType.Examination, [round.ID, GetString(round.NpcID, StringType.NpcName)]));
    }

    protected override void OnClickTaskBtn() => Role?.OnQuizFindNPC();

    /// <summary>Another examiner may wait by now.</summary>
    void OnExamRecordChange(RecordMode mode, int type, ExamAnswerRecordItem row)
    {
        if (mode == RecordMode.UPDATE && type == SecondRound)
            RefreshUI();
    }

    public override void OnClose()
    {
        Role?.examAnswerRecordData.UnRegistCallback(OnExamRecordChange);
        base.OnClose();
    }
}
