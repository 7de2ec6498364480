using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using Vela.Client.Core.Net;
using Vela.Server;

namespace Vela.Drive;

public sealed record HostSettings
{
    public static readonly DateTime UsualStart = new(2026, 6, 1, 18, 0, 0);

    /// <summary>Draws, so that pictures can be taken. Without it there is no graphics context at all.</summary>
    public bool Drawn { get; init; }
    /// <summary>Shows the game in a window, at its real speed.</summary>
    public bool Window { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>Follows the computer's clock, so that workers load and frames take the time that they take.</summary>
    public bool Live { get; init; }
    /// <summary>Begins with the base package alone; the server has the others.</summary>
    public bool Packages { get; init; }
    /// <summary>Where this run keeps preferences, logs and roles.</summary>
    public required string Folder { get; init; }
    /// <summary>Begins without what earlier runs kept there.</summary>
    public bool Fresh { get; init; }
    public int ScriptedPlayers { get; init; } = 3;
    /// <summary>The date and time at which it begins.</summary>
    public DateTime Start { get; init; } = UsualStart;
    /// <summary>Of all chances.</summary>
    public int Seed { get; init; } = 1;
    public ServerWays Ways { get; init; }
    /// <summary>The web service of the server in another program, for a player beside the one there; see <see cref="OtherPlayer"/>.</summary>
    public string? FarServer { get; init; }
}

/// <summary>
/// The real client with the sample server in one process. It stands still until it is told to run, on a clock that is
/// stepped by hand: a minute of play takes a moment, and two runs are alike. In a window it keeps the real pace.
/// There can be one at a time in a process, since the client's state is one for the program.
/// </summary>
public sealed class GameHost : IDisposable
{
    public const float FrameLength = 1 / 30f;

    /// <summary>A live game that was held up goes on with a short step.</summary>
    const double LongestStep = .25;

    readonly HostSettings _settings;
    readonly List<string> _errors = [], _warnings = [];
    double _nextFrame, _lastFrame;
    double _played; // seconds that the game has lived through: those in which a busy machine had no time for it don't count
    FrameSteps? _steps;
    readonly GameServer? _server;
    readonly SocketNetwork _network;
    readonly Beside? _beside;
    readonly List<OtherPlayer> _others = [];

    public GameHost(HostSettings settings) : this(settings, beside: null) { }

    /// <param name="beside">Leads to the server when that is in another program.</param>
    internal GameHost(HostSettings settings, Beside? beside)
    {
        _beside = beside;
        _settings = settings;
        if (settings.Fresh && Directory.Exists(settings.Folder))
            Directory.Delete(settings.Folder, recursive: true);
        AppPaths.Data = settings.Folder;
        FirstState.PutBack();
        Log.Received += Hear;
        if (settings.Live)
            Clock.SetCalendar(settings.Start);
        else
            Clock.UseSteps(settings.Start);
        Chance.Seed(settings.Seed);
        if (settings.Live)
            FirstScene.Prepare();
        PlatformUtils.HasServerHere = true;
        SocketNetwork.Current = Network = new RoughNetwork(_network = beside is null ? new MemoryNetwork() : beside.Network);
        Screen.LimitHeight(int.MaxValue);
        if (!settings.Drawn && !settings.Window)
            Screen.Resize(settings.Width, settings.Height);
        else if (!GameWindow.Open("Vela", settings.Width, settings.Height, hidden: !settings.Window, out var problem))
            throw new InvalidOperationException(problem);
        SceneDrawing.Paused = IsUnseen;
        var packages = Path.Combine(Path.GetDirectoryName(AppPaths.Content)!, "packages");
        if (settings.Packages)
            AppPaths.Content = Path.Combine(packages, "bundle.pkg");
        if (beside is null)
            _server = new GameServer(ServerSettings = new() { Packages = packages, Folder = Path.Combine(settings.Folder, "server"), ScriptedPlayers = settings.ScriptedPlayers, Seed = settings.Seed, WelcomesNewcomers = true, AccountPort = GameServer.AnyPort, Ways = settings.Ways });
        Config.OwnUcServer = settings.FarServer ?? Server.WebAddress;
        foreach (var fact in (string[])["getAvailMemory", "getTotalMemory", "getAppMemory"])
            HostBridge.Exchange(HostBridge.AppUtils, fact, static _ => 8L << 30); // two runs tell of one device
        var launch = FirstScene.Create();
        if (settings.Packages)
            launch.platformConfig = "web";
    }

    public GameServer Server => _server ?? throw new StepFailed("the server is in the program of whoever logged in first");
    internal ServerSettings ServerSettings { get; } = new();
    internal RoughNetwork Network { get; }

    bool IsUnseen => !_settings.Window && !_settings.Live;

    /// <summary>Somebody sits before the window.</summary>
    public bool IsWatched => _settings.Window;

    /// <summary>Milliseconds of the longest frame since this was set to 0.</summary>
    public double LongestFrame { get; set; }

    /// <summary>The same without the time that other programs had: what a quiet machine shows, but for waiting.</summary>
    public double MostWork { get; set; }

    /// <summary>What the frame with the most work worked on, the largest first; nothing unless <see cref="NameSteps"/> was called before.</summary>
    public (string Name, double Time)[] HeaviestSteps { get; private set; } = [];

    /// <summary>How much of that frame's work was compiling code.</summary>
    public (double Time, int Methods) Compiled { get; private set; }

    /// <summary>How long that frame waited for memory to be cleared, in milliseconds.</summary>
    public double Cleared { get; private set; }

    /// <summary>From now on the frame with the most work is known by its steps. That takes a little time itself.</summary>
    public void NameSteps() => ProfilerSampler.Listener = _steps ??= new(static () => (long)(WorkOfThread * 1e6));

    /// <summary>The error lines of the log so far.</summary>
    public IReadOnlyList<string> Errors => _errors;
    public IReadOnlyList<string> Warnings => _warnings;

    void Hear(string text, string stack, LogMessageKind kind)
    {
        if (kind == LogMessageKind.Log)
            return;
        lock (_errors)
            (kind == LogMessageKind.Warning ? _warnings : _errors).Add(kind == LogMessageKind.Exception ? $"{text}\n{stack}" : text);
    }

    /// <summary>Has frames drawn while something looks at them; out of sight the others go by undrawn.</summary>
    public void Draw(Action look)
    {
        SceneDrawing.Paused = false;
        look();
        SceneDrawing.Paused = IsUnseen;
    }

    /// <summary>The real players beside the one of this program.</summary>
    internal IReadOnlyList<OtherPlayer> Others => _others;

    /// <summary>Another real player starts his game; one that he has is closed before.</summary>
    internal OtherPlayer Add(string name, string? shots)
    {
        if (_others.Find(other => other.Name == name) is { } before)
        {
            _others.Remove(before);
            before.Dispose();
        }
        var settings = _settings with { Start = Clock.Now, Folder = Path.Combine(_settings.Folder, "others", name), Fresh = false, Packages = false, Seed = _settings.Seed + _others.Count + 1, FarServer = Server.WebAddress };
        var added = new OtherPlayer(name, settings, shots, _network, (isWarning, line) =>
        {
            lock (_errors)
                (isWarning ? _warnings : _errors).Add($"{name}: {line}");
        });
        _others.Add(added);
        return added;
    }

    /// <summary>After each frame, for those that watch the play.</summary>
    internal event Action? Played;

    /// <summary>One frame of each client, then one of the server.</summary>
    public void Frame()
    {
        _beside?.WaitForFrame();
        Advance();
    }

    /// <summary>The same without waiting for the program that has the server.</summary>
    internal void Advance()
    {
        foreach (var other in _others)
            other.BeginFrame();
        if ((_settings.Window || _settings.Live) && _beside is null)
            KeepPace();
        if (_settings.Window)
            GameWindow.TakeEvents();
        var now = Clock.RealTime;
        _steps?.Clear();
        var (start, work, compiling, methods, clearing) = (Stopwatch.GetTimestamp(), WorkOfThread, JitInfo.GetCompilationTime(true), JitInfo.GetCompiledMethodCount(true), GC.GetTotalPauseDuration());
        var length = _settings.Live ? (float)Math.Min(now - _lastFrame, LongestStep) : FrameLength;
        Network.Deliver();
        Loop.Frame(length);
        Played?.Invoke();
        _played += length;
        _lastFrame = now;
        foreach (var other in _others)
            other.EndFrame();
        StepServer(); // players have it in the same frame
        LongestFrame = Math.Max(LongestFrame, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        if (WorkOfThread - work is var worked && worked > MostWork)
        {
            (MostWork, HeaviestSteps) = (worked, _steps?.Largest(3).Select(static step => (step.Name, step.Sum / 1e6)).ToArray() ?? []);
            Compiled = ((JitInfo.GetCompilationTime(true) - compiling).TotalMilliseconds, (int)(JitInfo.GetCompiledMethodCount(true) - methods));
            Cleared = (GC.GetTotalPauseDuration() - clearing).TotalMilliseconds;
        }
    }

    void StepServer()
    {
        if (_server is null)
            return;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        ProfilerSampler.BeginSample("Server");
        _server.Step();
        ProfilerSampler.EndSample();
        BytesOfServer += GC.GetAllocatedBytesForCurrentThread() - bytes;
    }

    /// <summary>What the server has allocated so far.</summary>
    public long BytesOfServer { get; private set; }

    /// <summary>Milliseconds of processor time that this thread has had.</summary>
    public static unsafe double WorkOfThread
    {
        get
        {
            const int threadTime = 3;
            var time = stackalloc long[2]; // seconds and nanoseconds
            return OperatingSystem.IsLinux() && clock_gettime(threadTime, time) == 0 ? time[0] * 1e3 + time[1] / 1e6 : 0;
        }
    }

    [DllImport("libc")]
    static extern unsafe int clock_gettime(int clock, long* time);

    void KeepPace()
    {
        var now = Environment.TickCount64 / 1000.0;
        if (_nextFrame > now)
            Thread.Sleep((int)((_nextFrame - now) * 1000));
        _nextFrame = Math.Max(_nextFrame, now) + FrameLength;
    }

    public void Run(float seconds)
    {
        for (var end = _played + seconds; _played < end;)
            Frame();
    }

    /// <summary>Runs until something holds; false when it didn't within so many seconds of the game.</summary>
    public bool RunUntil(Func<bool> holds, float seconds)
    {
        for (var end = _played + seconds; !holds(); Frame())
            if (_played >= end)
                return false;
        return true;
    }

    public void Dispose()
    {
        ProfilerSampler.Listener = null;
        Loop.TellQuit();
        foreach (var other in _others)
            other.Dispose();
        _server?.Dispose();
        Log.Received -= Hear;
        FirstScene.End();
        if (GameWindow.IsOpen)
            GameWindow.Close();
    }
}
