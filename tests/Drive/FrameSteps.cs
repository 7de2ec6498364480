using System.Text.RegularExpressions;

namespace Vela.Drive;

/// <summary>
/// What a frame's time went into, or whatever else a meter counts. Each step counts without those inside it, and together with
/// others of its name.
/// </summary>
public sealed partial class FrameSteps(Func<long> meter) : ProfilerSampler.IListener
{
    readonly Stack<(object Key, long Start, long Inside)> _open = [];
    readonly Dictionary<object, long> _sums = [];

    /// <summary>A new frame begins. One that an error broke off leaves nothing behind.</summary>
    public void Clear()
    {
        _open.Clear();
        _sums.Clear();
    }

    public void Begin(object step) => _open.Push((step as string ?? (object)step.GetType(), meter(), 0));

    public void End()
    {
        if (!_open.TryPop(out var step))
            return;
        var sum = meter() - step.Start;
        _sums[step.Key] = _sums.GetValueOrDefault(step.Key) + sum - step.Inside;
        if (_open.TryPop(out var around))
            _open.Push(around with { Inside = around.Inside + sum });
    }

    /// <summary>The steps that the meter counted most for.</summary>
    public (string Name, long Sum)[] Largest(int count) =>
        [.. _sums.OrderByDescending(static step => step.Value).Take(count).Select(static step => (step.Key is Type type ? NameOf(type) : (string)step.Key, step.Value))];

    /// <summary>A routine is known by the method that it runs.</summary>
    static string NameOf(Type type) => Method().Match(type.Name) is { Success: true } method ? $"{type.DeclaringType?.Name}.{method.Groups[1].Value}" : type.Name;

    [GeneratedRegex("<(.+)>")]
    private static partial Regex Method();
}
