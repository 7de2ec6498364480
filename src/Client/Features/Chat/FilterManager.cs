namespace Vela.Client;

/// <summary>Words that names may not hold, and that are masked in what players write.</summary>
public static class FilterManager
{
    const string Path = "Configs/filter";

    static string[] mFilterWords = [];

    /// <summary>For the server, which may run without a client.</summary>
    public static string[] Read()
    {
        if (AssetManager.Load(Path, AssetManager.TYPERES.ETE_CONFIG_TXT) is not TextAsset list)
            return [];
        var words = WordsOf(list);
        AssetManager.Unload(list);
        return words;
    }

    static string[] WordsOf(TextAsset list) => list.text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    public static void Init() => AssetManager.LoadAsync(Path, AssetManager.TYPERES.ETE_CONFIG_TXT, static args =>
    {
        if (args is not [TextAsset list])
            return;
        mFilterWords = WordsOf(list);
        AssetManager.Unload(list);
    });

    /// <summary>Puts stars in the place of each such word; says whether there was one.</summary>
    public static bool FilterWords(ref string text)
    {
        var before = text;
        foreach (var word in mFilterWords)
            text = text.Replace(word, new string('*', word.Length), StringComparison.Ordinal);
        return text != before;
    }

    public static bool IsContainFilterWords(string? text) => text is null || Array.Exists(mFilterWords, text.Contains);
}

public sealed partial class FrameDriver
{
    partial void InitWordFilter() => FilterManager.Init();
}
