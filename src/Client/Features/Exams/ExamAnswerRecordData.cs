namespace Vela.Client;

/// <summary>Where questions are asked.</summary>
public enum AnswerFunctionTypes
{
    ANSWER_FUCTION_TYPE_NONE, ANSWER_FUCTION_TYPE_TASK, ANSWER_FUCTION_TYPE_GUILD, ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND,
    ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND, ANSWER_FUCTION_TYPE_DAILY, ANSWER_FUCTION_TYPE_MAX,
}

public static class ExamRules
{
    /// <summary>How many questions an exam has.</summary>
    /// <param name="constant">Knows the constants of the game.</param>
    public static int QuestionsOf(AnswerFunctionTypes type, Func<string, int> constant) => type switch
    {
        AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_FIRST_ROUND => constant("QuizExamLimitCount"),
        AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND => constant("QuizEachCount") * constant("QuizRoundCount"),
        AnswerFunctionTypes.ANSWER_FUCTION_TYPE_DAILY => constant("QuizDailyLimitCount"),
        _ => 0,
    };
}

/// <summary>An exam that the role takes.</summary>
public readonly record struct ExamAnswerRecordItem(RecordItem Values) : IRecordItem
{
    public AnswerFunctionTypes Type => (AnswerFunctionTypes)Values.GetInt32(column: 0, missing: 0);
    /// <summary>In seconds of the server's clock.</summary>
    public long BeginTime => Values.GetInt64(column: 1, missing: 0);
    public int AnswerNum => Values.GetInt32(column: 2, missing: 0);
    public int CorrectNum => Values.GetInt32(column: 3, missing: 0);
    public int CurQuestion => Values.GetInt32(column: 4, missing: 0);
}

public sealed class ExamAnswerRecordData() : RecordData<int, ExamAnswerRecordItem>(columns: 5, values => new(values))
{
    public ExamAnswerRecordItem? GetRecordItem(int type) => HasKey(type) ? GetValue(type) : null;
    public ExamAnswerRecordItem[] GetRecordItems() => [.. GetData().Values];
}

/// <summary>Who asks in a round of the exam's second part.</summary>
public sealed class ExamAnswerSecondTpl : ITemplate<int>
{
    /// <summary>The round, from 1.</summary>
    public int ID;
    /// <summary>A row of <see cref="TargetPositionData"/>, and the examiner's kind.</summary>
    public int NpcID;

    public int GetKey() => ID;
}

public sealed class ExamAnswerSecondRoundData : TemplateDict<int, ExamAnswerSecondTpl>
{
    public static ExamAnswerSecondTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ExamAnswerSecondRoundData>()?.GetTemplate(id, allowNull: true);
}
