using static Vela.Client.CallbackDefine;

namespace Vela.Client;

public static partial class MessageHandler // exams, and the quiz of the day
{
    /// <summary>Begins an exam, or goes on with it.</summary>
    /// <param name="type">One of <see cref="AnswerFunctionTypes"/>.</param>
    public static bool OnLogicExamStart(int type)
    {
        if (ObjectManager.mRole is { } role)
            role.leftExam = 0;
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_EXAM_ANSWER, [(int)C2SExamAnswerMsg.C2S_EXAM_ANSWER_BEGIN, type]);
    }

    static bool IsExam(int type) =>
        (AnswerFunctionTypes)type is AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND or AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND or AnswerFunctionTypes.ANSWER_FUCTION_TYPE_DAILY;

    /// <summary>The question of an exam stands in the role's record. One by itself comes with its number, its seconds, and who asks.</summary>
    [Reply(SERVER_CUSTOMMSG_ANSWER, S2C_Answer_SubMsg.S2C_ANSWER_SUBMSG_START)]
    static void OnExamQuestion(int id, ValueList args, object? context)
    {
        var type = args.GetInt32(1, 0);
        if (type == (int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_TASK)
        {
            var (asker, question) = (args.GetInt32(4, type), args.GetInt32(2, 0));
            Notices.Ask(NoticeKind.Asked, args.GetInt32(3, 0), left => UIManager.CreatePanel<AnswerPanel>(true, [asker, question, left]), static () => { });
        }
        else if (IsExam(type) && ObjectManager.mRole is { } role)
            if (UIManager.HasPanel<ExaminationPanel>())
                role.OnExamStepOver(true, type);
            else
                role.StartExam(type);
    }

    [Reply(SERVER_CUSTOMMSG_EXAM_ANSWER)]
    static void OnLogicExam(int id, ValueList args, object? context)
    {
        var type = args.GetInt32(1, 0);
        if (!IsExam(type) || ObjectManager.mRole is not { } role)
            return;
        if (args.GetInt32(0, 0) == (int)S2CExamAnswerMsg.S2C_EXAM_ANSWER_RESULT)
            role.OnExamStepOver(false, type);
        else if (args.GetInt32(0, 0) == (int)S2CExamAnswerMsg.S2C_EXAM_ANSWER_CLOSE)
            role.EndExam(type, copper: args.GetInt64(3, 0), exp: args.GetInt64(2, 0));
    }
}
