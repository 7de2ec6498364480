namespace Vela.Client;

/// <summary>A question; its text has the same number.</summary>
public sealed class AnswerTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Keys of texts, with commas between.</summary>
    [TemplateStrPool] public string Option = "";
    /// <summary>The key of the right one.</summary>
    [TemplateStrPool] public string AnswerID = "";

    public int GetKey() => ID;
}

/// <summary>A question in words, with its answers.</summary>
public sealed class AnswerVo
{
    public int answerId;
    public string question = "", answer_a = "", answer_b = "", answer_c = "", answer_d = "";
}

public static class AnswerManager
{
    /// <summary>What the server calls an answer: the key of its text.</summary>
    public static string GetAnswerString(string key) => key;
}

/// <summary>What exams and the quiz of a guild ask.</summary>
public sealed class AnswerData : TemplateDict<int, AnswerTpl>
{
    public static AnswerTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AnswerData>()?.GetTemplate(id, allowNull: true);
}
