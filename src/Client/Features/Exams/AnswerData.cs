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

/// <summary>What exams and the quiz of a guild ask.</summary>
public sealed class AnswerData : TemplateDict<int, AnswerTpl>
{
    public static AnswerTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AnswerData>()?.GetTemplate(id, allowNull: true);
}
