namespace Vela.Engine;

/// <summary>Where the program may write, and where its content lies. Set before anything else runs.</summary>
public static class AppPaths
{
    static readonly HashSet<string> Made = [];
    static readonly string Beside = Path.Combine(AppContext.BaseDirectory, "bundle.pkg");
    static readonly string? WorkTree = FindWorkTree();

    static readonly string Own = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Vela");

    /// <summary>
    /// What lasts between runs: preferences, logs, downloads. Where the game is being made, each work tree has its own; who plays in that of
    /// somebody else keeps his at home.
    /// </summary>
    public static string Data { get => Make(field); set => field = Anew(value); } = WorkTree is not { } tree ? Own
        : Path.Combine(tree, ".run", "data") is var folder && IsOurs(folder) ? folder
        : Path.Combine(Own, "data");

    /// <summary>A full or broken disk doesn't make it another's: what lies there would seem lost.</summary>
    static bool IsOurs(string folder)
    {
        var isThere = Directory.Exists(folder);
        try
        {
            Directory.CreateDirectory(folder);
            new FileStream(Path.Combine(folder, ".claim"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite).Dispose();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return isThere && e is IOException;
        }
    }

    static FileStream? _claim;

    /// <summary>One program at a time writes in the data folder. While another has it, this one takes a folder beside it.</summary>
    public static void ClaimData()
    {
        const int most = 9;
        var folder = Data;
        for (var number = 2; !TryClaim(Data) && number <= most; number++)
            Data = $"{folder}-{number}";
    }

    static bool TryClaim(string folder)
    {
        try
        {
            _claim = new FileStream(Path.Combine(folder, ".claim"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>What the game is made of; only read. A package beside the program, or a folder in the cache of the work tree.</summary>
    public static string Content { get; set => field = Path.GetFullPath(value); } = WorkTree is { } tree ? Path.Combine(tree, MadeContent) : Beside;

    const string MadeContent = ".cache/content";

    /// <summary>The folder above the program where the game is being made; nothing when the program has its content beside it.</summary>
    static string? FindWorkTree()
    {
        if (File.Exists(Beside))
            return null;
        var folder = AppContext.BaseDirectory;
        while (folder is not null && !Directory.Exists(Path.Combine(folder, MadeContent)))
            folder = Path.GetDirectoryName(folder);
        return folder;
    }

    /// <summary>A folder that is named again may be gone meanwhile.</summary>
    static string Anew(string folder)
    {
        folder = Path.GetFullPath(folder);
        lock (Made)
            Made.Remove(folder);
        return folder;
    }

    static string Make(string folder)
    {
        lock (Made)
            if (Made.Add(folder))
                try
                {
                    Directory.CreateDirectory(folder);
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    Log.Error($"The folder {folder} can't be made: {e.Message}");
                }
        return folder;
    }
}
