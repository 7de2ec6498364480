namespace Vela.Client;

/// <summary>Reads the texts that table rows carry: numbers, lists, vectors, pairs. Keys of several values are joined here too.</summary>
public static class TemplateUtilTools
{
    /// <summary>The values joined, as in a key "type_level".</summary>
    public static string StringBuilder(params Args? args) => string.Concat(args ?? []);

    public static int IntParse(string? value, int defaultValue = 0) => int.TryParse(value, out var number) ? number : defaultValue;
    public static byte ByteParse(string? value, byte defaultValue = 0) => byte.TryParse(value, out var number) ? number : defaultValue;
    public static float FloatParse(string? value, float defaultValue = 0) => float.TryParse(value, out var number) ? number : defaultValue;

    /// <summary>"x,y,z"; zero for any other count of parts.</summary>
    public static Vector3 ParseVector3(string? str)
    {
        TryParseVector3(str ?? "", out var vector);
        return vector;
    }

    public static bool TryParseVector3(string str, out Vector3 vector)
    {
        var parts = str.Split(',');
        vector = parts.Length == 3 ? new(float.Parse(parts[0]), float.Parse(parts[1]), float.Parse(parts[2])) : default;
        return parts.Length == 3;
    }

    /// <summary>The parts between commas without empty ones. Of no text, one empty part.</summary>
    public static string[] FormatStringDot(string? value) =>
        string.IsNullOrEmpty(value) ? [""] : value.Split(',', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The numbers between commas. Of no text, one 0.</summary>
    public static int[] FormatIntDot(string? value) =>
        string.IsNullOrEmpty(value) ? [0] : Array.ConvertAll(FormatStringDot(value), int.Parse);

    /// <inheritdoc cref="UtilTools.ParseInts"/>
    public static int[,]? ParseInts(string? str) => UtilTools.ParseInts(str);

    /// <summary>The same of numbers.</summary>
    public static int[,]? ParseInts(short[] arr)
    {
        if (arr.Length % 2 != 0)
            return null;
        var pairs = new int[arr.Length / 2, 2];
        for (var i = 0; i < arr.Length; i++)
            pairs[i / 2, i % 2] = arr[i];
        return pairs;
    }

    /// <summary>"a:3;b:5;a:2" gives 5 for both a and b.</summary>
    public static Dictionary<string, int> FormatKeyNumberDot3(string? value) =>
        string.IsNullOrEmpty(value) ? [] : FormatKeyNumber(value, [';'], [':']);

    /// <summary>Sums the numbers of each key. Parts without a number are left out.</summary>
    public static Dictionary<string, int> FormatKeyNumber(string value, char[] first, char[] second)
    {
        var sums = new Dictionary<string, int>();
        foreach (var part in value.Split(first, StringSplitOptions.RemoveEmptyEntries))
            if (part.Split(second, StringSplitOptions.RemoveEmptyEntries) is [var key, var number, ..])
                sums[key] = sums.GetValueOrDefault(key) + IntParse(number);
        return sums;
    }
}
