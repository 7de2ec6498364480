using System.Text;

namespace Vela.Client.Tests.App;

/// <summary>The first scene with the client's start, on its own clock and data folder. The test may bring files of the start.</summary>
sealed class StartStage : IDisposable
{
    readonly string _data = AppPaths.Data, _folder = Directory.CreateTempSubdirectory("vela-start-").FullName;
    readonly Func<Args, object?> _usualFiles;
    readonly SceneObject[] _before = [.. SceneObject.Roots];

    /// <summary>By their path below the start's folder.</summary>
    public Dictionary<string, string> Files { get; } = [];
    public LogLines Log { get; } = new();

    public StartStage()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1, 12, 0, 0));
        AppPaths.Data = _folder;
        _usualFiles = HostBridge.Exchange(HostBridge.AppUtils, "loadFromStreamingAssets", ReadFile)!;
    }

    object? ReadFile(Args args) => Files.TryGetValue((string)args[0]!, out var text) ? Encoding.UTF8.GetBytes(text) : _usualFiles(args);

    public static void Run(float seconds)
    {
        for (var frames = seconds / .02f; frames > 0; frames--)
            Loop.Frame(.02f);
    }

    /// <summary>Runs until something is so, for ten seconds at most.</summary>
    public static bool Until(Func<bool> isSo)
    {
        for (var frames = 500; frames > 0 && !isSo(); frames--)
            Loop.Frame(.02f);
        return isSo();
    }

    static SceneObject? Box => SceneObject.Find("NoticeView");

    /// <summary>What the start-up screen asks; nothing when it doesn't.</summary>
    public static string? Question => Box?.FindRecursively("labContent")!.Get<Text>()!.text;

    /// <summary>Presses a button of the question by what it says.</summary>
    public static void Answer(string caption)
    {
        Box!.All<Button>().Single(b => b.GetInChildren<Text>()!.text == caption).onClick.Raise();
    }

    public void Dispose()
    {
        Log.Dispose();
        LogAgent.DeinitLogHelper();
        LogHelper.logLevel = LogLevel.Info;
        HostBridge.Exchange(HostBridge.AppUtils, "loadFromStreamingAssets", _usualFiles);
        foreach (var root in SceneObject.Roots.Except(_before).ToArray())
            EngineObject.DestroyNow(root);
        Instance.Clean<GuideUI>();
        TimerManager.ClearTimer();
        AssetManager.UnInit();
        AppPaths.Data = _data;
        Directory.Delete(_folder, recursive: true);
    }
}
