namespace Vela.Engine;

/// <summary>Where the program may write, and where its content lies. Set before anything else runs.</summary>
public static class AppPaths
{
    static readonly HashSet<string> Made = [];

    /// <summary>What lasts between runs: preferences, logs, downloads.</summary>
    public static string Data { get => Make(field); set => field = Path.GetFullPath(value); } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Vela");

    /// <summary>What the game is made of; only read.</summary>
    public static string Content { get; set => field = Path.GetFullPath(value); } = FindContent();

    /// <summary>What may be gone at the next start.</summary>
    public static string Temporary { get => Make(field); set => field = Path.GetFullPath(value); } = Path.Combine(Path.GetTempPath(), "vela");

    /// <summary>It lies beside the program; where the game is being made, in the cache of the work tree that holds the program.</summary>
    static string FindContent()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        for (var folder = AppContext.BaseDirectory; folder is not null && !Directory.Exists(beside); folder = Path.GetDirectoryName(folder))
            if (Path.Combine(folder, ".cache", "content") is var made && Directory.Exists(made))
                return made;
        return beside;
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
