namespace Vela.Client;

/// <summary>Parts that names are put together from, with a comma between them.</summary>
public sealed class RandomNameTpl : ITemplate<int>
{
    public int Index;
    public string Text = "";

    string[]? _strNames;

    public IReadOnlyList<string> strNames => _strNames ??= Text.Split(',');

    public int GetKey() => Index;
}

public sealed class RandomNameData : TemplateDict<int, RandomNameTpl>
{
    const int First = 0, FirstSecond = 1, LastSecond = 2;
    /// <summary>Decorations for before, between and behind the two parts.</summary>
    const int Decorations = 3, Places = 3;

    /// <param name="iSex">All names suit everybody.</param>
    /// <param name="isSymbol">With a decoration at one of its places.</param>
    public static string RandomName(int iSex, bool isSymbol)
    {
        var (first, second) = (RandomNameById(First), RandomNameById(Chance.Range(FirstSecond, LastSecond + 1)));
        var place = Chance.Range(0, Places);
        var decoration = isSymbol ? RandomNameById(Decorations + place) : "";
        return place switch { 0 => decoration + first + second, 1 => first + decoration + second, _ => first + second + decoration };
    }

    public static string RandomNameById(int Id) =>
        TemplateManager.GetTemplateData<RandomNameData>()?.GetTemplate(Id) is { strNames: var names } ? names[Chance.Range(0, names.Count)] : "";
}
