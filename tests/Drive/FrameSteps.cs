using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Vela.Drive;

/// <summary>What a frame's time went into. Each step counts without those inside it, and together with others of its name.</summary>
public sealed partial class FrameSteps : ProfilerSampler.IListener
{
    readonly Stack<(object Key, long Start, long Inside)> _open = [];
    readonly Dictionary<object, long> _times = [];

    /// <summary>A new frame begins. One that an error broke off leaves nothing behind.</summary>
    public void Clear()
    {
        _open.Clear();
        _times.Clear();
    }

    public void Begin(object step) => _open.Push((step as string ?? (object)step.GetType(), Stopwatch.GetTimestamp(), 0));

    public void End()
    {
        if (!_open.TryPop(out var step))
            return;
        var time = Stopwatch.GetTimestamp() - step.Start;
        _times[step.Key] = _times.GetValueOrDefault(step.Key) + time - step.Inside;
        if (_open.TryPop(out var around))
            _open.Push(around with { Inside = around.Inside + time });
    }

    /// <summary>The step that took most of the frame, and how many milliseconds.</summary>
    public (string Name, double Time) Slowest
    {
        get
        {
            if (_times.Count == 0)
                return ("", 0);
            var (key, time) = _times.MaxBy(static step => step.Value);
            return (key is Type type ? NameOf(type) : (string)key, time * 1e3 / Stopwatch.Frequency);
        }
    }

    /// <summary>A routine is known by the method that it runs.</summary>
    static string NameOf(Type type) => Method().Match(type.Name) is { Success: true } method ? $"{type.DeclaringType?.Name}.{method.Groups[1].Value}" : type.Name;

    [GeneratedRegex("<(.+)>")]
    private static partial Regex Method();
}
