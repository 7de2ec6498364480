namespace Vela.Engine;

/// <summary>
/// Files that must outlast a crash or a full disk. The new state is written beside and then takes the file's place, while
/// the one before stays as a second copy: whenever the program breaks off, one of the two is whole.
/// </summary>
public static class SafeFile
{
    public const string Copy = ".before", Broken = ".broken";

    /// <summary>Throws when it can't be written; what was there then still is.</summary>
    public static void Write(string path, ReadOnlySpan<byte> data)
    {
        var next = path + ".new";
        using (var file = File.Create(next))
        {
            file.Write(data);
            file.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Replace(next, path, path + Copy);
        else
            File.Move(next, path);
    }

    /// <summary>Keeps a damaged file beside, for whoever may mend it.</summary>
    public static void PutAside(string path)
    {
        try
        {
            File.Move(path, path + Broken, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} can't be moved: {e.Message}");
        }
    }
}
