namespace Vela.Bench;

/// <summary>Marks a class that measures something; ./bench finds it by this.</summary>
[AttributeUsage(AttributeTargets.Class)]
sealed class BenchAttribute(string name, string what) : Attribute
{
    public string Name => name;
    public string What => what;
}

interface IBench
{
    void Run(Report report);
}

/// <summary>Prints each figure beside its target.</summary>
sealed class Report
{
    /// <summary>Other work on the machine makes times longer: only far beyond the target they count as missed.</summary>
    const int TimeTolerance = 3;

    /// <summary>How a program ends in which a figure missed its target.</summary>
    public const int Missed = 2;

    public bool AllHeld { get; private set; } = true;

    public void Start(BenchAttribute bench) => Console.WriteLine($"\n{bench.Name}: {bench.What}");

    /// <summary>A figure that is the same on every machine.</summary>
    public void Count(string what, double value, double atMost) => Print(what, value, "", atMost, value <= atMost);

    /// <summary>Milliseconds, which depend on the machine and its mood.</summary>
    public void Time(string what, double milliseconds, double target) =>
        Print(what, milliseconds, " ms", target, milliseconds <= target * TimeTolerance);

    /// <summary>Per cent of what something else took in the same run. It fails only far beyond its target.</summary>
    public void Share(string what, double percent, double target) => Print(what, percent, " %", target, percent <= target * 1.25);

    /// <summary>A figure to know, without a target.</summary>
    public void Note(string what, double value, string unit = "") => Console.WriteLine($"  {what,-52}{value,10:0.##}{unit}");

    void Print(string what, double value, string unit, double target, bool held)
    {
        AllHeld &= held;
        var verdict = !held ? "MISSED" : value <= target ? "ok" : "over, tolerated";
        Console.WriteLine($"  {what,-52}{value,10:0.##}{unit,-4} target {target,8:0.##}{unit,-4} {verdict}");
    }
}
