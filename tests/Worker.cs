using System.Globalization;
using NUnit;
using NUnit.Framework.Api;
using NUnit.Framework.Interfaces;
using NUnit.Framework.Internal;

namespace Vela.Dealer;

/// <summary>
/// The program of each test project, with a word and perhaps groups as arguments: names its groups of tests, those with the
/// word in their name, then plays these or each that it is asked for, until nobody asks any more. A group is a class, a part
/// of a long one, or a single test where those of a class may run side by side. See tests/Dealer.
/// </summary>
static class Worker
{
    const int MostOfAClass = 40;

    /// <summary>Other groups would meet what this one has left in the process. Projects whose tests clean up say otherwise.</summary>
    public static bool IsWorn { get; set; } = true;

    static void Main(string[] args)
    {
        var word = args.ElementAtOrDefault(0) ?? "";
        using var answers = new StreamWriter(Console.OpenStandardOutput()) { AutoFlush = true };
        var runner = new NUnitTestAssemblyRunner(new DefaultTestAssemblyBuilder());
        // All on this one thread, as the game is used to.
        var all = runner.Load(typeof(Worker).Assembly, new Dictionary<string, object> { [FrameworkPackageSettings.NumberOfTestWorkers] = 0, [FrameworkPackageSettings.RunOnMainThread] = true });
        var groups = Cases(all).Where(test => test.FullName.Contains(word, StringComparison.OrdinalIgnoreCase)).GroupBy(GroupOf)
            .SelectMany(static group => group.Chunk(MostOfAClass).Select((tests, part) => (Name: part == 0 ? group.Key : $"{group.Key}, part {part + 1}", Tests: tests))).ToDictionary();
        foreach (var group in groups)
            Answer("has", group.Key, group.Value.Length.ToString());
        Answer("end");
        foreach (var wanted in args.Length > 1 ? args.Skip(1) : Asked())
        {
            var ids = string.Concat(groups[wanted].Select(static test => $"<id>{test.Id}</id>"));
            var result = runner.Run(null!, TestFilter.FromXml($"<filter><or>{ids}</or></filter>"));
            Report(result);
            Answer("end", result.Duration.ToString(CultureInfo.InvariantCulture), IsWorn ? "worn" : "");
        }

        // The game may write to the same stream.
        void Answer(params string[] words) => answers.WriteLine("\u0001" + string.Join('\t', words.Select(static word => word.Replace("\\", @"\\").Replace("\n", @"\n").Replace("\t", @"\t"))));

        void Report(ITestResult result)
        {
            if (!result.Test.IsSuite && result.ResultState.Status is TestStatus.Passed or TestStatus.Warning)
                Answer("passed");
            else if (result.ResultState.Status == TestStatus.Failed && (!result.Test.IsSuite || result.ResultState.Site is FailureSite.TearDown))
                Answer("failed", result.FullName, $"{result.Message}\n{result.StackTrace}\n{result.Output}".Trim());
            foreach (var child in result.Children)
                Report(child);
        }
    }

    static IEnumerable<string> Asked()
    {
        while (Console.ReadLine() is { } group)
            yield return group;
    }

    static IEnumerable<ITest> Cases(ITest test) => test.IsSuite ? test.Tests.SelectMany(Cases) : test.RunState == RunState.Explicit ? [] : [test];

    static string GroupOf(ITest test)
    {
        for (var at = test.Parent; at is not null; at = at.Parent)
            if (at.Properties.Get(PropertyNames.ParallelScope) is ParallelScope scope && scope.HasFlag(ParallelScope.Children))
                return test.FullName;
        return test.ClassName ?? test.FullName;
    }
}
