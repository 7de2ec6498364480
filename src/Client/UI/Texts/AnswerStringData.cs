/*
 * Holds questions with their four answers as rows keyed by ID; GetTpl gives null both when the
 * table isn't there and when no row has the id.
 */
namespace Vela.Client;

/// <summary>Questions with four answers to choose from.</summary>
public sealed class AnswerStringData : TemplateDict<string, AnswerStringTpl>
{
    public static AnswerStringTpl? GetTpl(string id) => TemplateManager.GetTemplateData<AnswerStringData>()?.GetTemplate(id, allowNull: true);
}

public sealed class AnswerStringTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string sType = "", sQuestion = "", sAnswer_A = "", sAnswer_B = "", sAnswer_C = "", sAnswer_D = "";
    public int GameType;

    public string GetKey() => ID;
}
