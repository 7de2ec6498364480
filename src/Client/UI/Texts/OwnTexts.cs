namespace Vela.Client;

/// <summary>What the client says by itself, whatever game it shows: the rows of OwnTexts.tsv. The tables of a game may say it otherwise.</summary>
static class OwnTexts
{
    static readonly Dictionary<string, string> Texts = Read();

    /// <param name="id">As in <see cref="LocalStringTpl.ID"/>.</param>
    public static string? Find(string id) => Texts.GetValueOrDefault(id);

    static Dictionary<string, string> Read()
    {
        using var reader = new StreamReader(typeof(OwnTexts).Assembly.GetManifestResourceStream("OwnTexts.tsv")!);
        return reader.ReadToEnd().Split('\n').Select(static line => line.Split('\t')).Where(static cells => cells.Length == 2).ToDictionary(static cells => cells[0], static cells => cells[1].Replace("\\n", "\n"));
    }
}
