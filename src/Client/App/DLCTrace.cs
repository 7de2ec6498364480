using System.Threading.Channels;
using WebClient = System.Net.Http.HttpClient;

namespace Vela.Client;

/// <summary>
/// For makers of the game: tells a service which assets are needed from which level on, so that content can be split by
/// level. What doesn't get there goes into a file. It works where a scene carries one, from its start to the end of the game.
/// </summary>
public sealed class DLCTrace : Script
{
    const int PauseMs = 20, LongestAnswerMs = 5000, LongestEndMs = 1000;

    /// <summary>The address of the service; empty for none.</summary>
    public static string TraceServerURL { get; set; } = "";

    /// <summary>The lowest level at which each asset was needed.</summary>
    static readonly Dictionary<string, int> ass2lv = [];
    static Channel<string>? _jobs;
    static Task _work = Task.CompletedTask;
    static int _roleLevel;

    protected override void Created()
    {
        ass2lv.Clear();
        _roleLevel = 0;
        if (_jobs is not null)
            return;
        var jobs = _jobs = Channel.CreateUnbounded<string>();
        var file = Path.Combine(AppPaths.Data, $"AssetsRequirement.{Clock.Now:yyMMddHHmmss}.trace");
        _work = Task.Run(() => Report(jobs.Reader, TraceServerURL, file));
    }

    /// <summary>Reports an asset when it is needed for the first time, or by a role of a lower level than before.</summary>
    public static void TraceAsset(string name)
    {
        if (_jobs is not { } jobs)
            return;
        if (ObjectManager.mRole is not null)
            _roleLevel = DLCManager.GetRoleLevel;
        if (ass2lv.TryGetValue(name, out var known) && known <= _roleLevel)
            return;
        ass2lv[name] = _roleLevel;
        jobs.Writer.TryWrite($"{name};{_roleLevel}");
    }

    static async Task Report(ChannelReader<string> jobs, string service, string file)
    {
        using var web = new WebClient(new SameHost()) { Timeout = TimeSpan.FromMilliseconds(LongestAnswerMs) };
        try
        {
            await foreach (var job in jobs.ReadAllAsync())
            {
                if (!await Send(web, $"{service}?asset={job}"))
                    await File.AppendAllTextAsync(file, job + "\n");
                await Task.Delay(PauseMs);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Warning($"[DLCTrace] ends: {e.Message}");
        }
    }

    static async Task<bool> Send(WebClient web, string address)
    {
        try
        {
            using var answer = await web.GetAsync(address);
            return true;
        }
        catch (Exception e) when (e is HttpRequestException or TaskCanceledException or InvalidOperationException or UriFormatException)
        {
            return false;
        }
    }

    protected override void Quit()
    {
        _jobs?.Writer.Complete();
        _jobs = null;
        _work.Wait(LongestEndMs);
    }
}
