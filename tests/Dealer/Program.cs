using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Vela.Dealer;

// dealer FOLDER WORD PROGRAM…: plays the tests of these programs, those with a word in their name, as many groups at once as
// there are processors. Each group has a process of its own, since much of the game's state is one for the program: so it
// ends alone as it does among all others. Tells every ten seconds how far it is, and ends with "N passed, N failed".
const double usualTestSeconds = .3;
const long memoryOfAGroup = 1 << 30; // a machine with many processors may have little memory for each
var atOnce = (int)Math.Clamp(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / memoryOfAGroup, 1, Environment.ProcessorCount);
var (folder, word, programs) = (args[0], args[1], args[2..]);
var results = programs.ToDictionary(static program => program, static _ => new Results());
var groups = new ConcurrentBag<(string Program, string Name, double Seconds)>();
var (known, watch) = (0, Stopwatch.StartNew());
using var progress = new Timer(_ => Console.Error.WriteLine($"{watch.Elapsed:m\\:ss}  {Sum(static r => r.Passed + r.Failed)} of {known} tests, {Sum(static r => r.Failed)} failed"),
    null, TimeSpan.FromSeconds(10), TimeSpan.FromSeconds(10));
// The longest begin first, so that none is left alone at the end.
var times = new Times(Path.Combine(folder, "times"));
await Parallel.ForEachAsync(programs, async (program, _) =>
{
    var problem = await Listener.Hear(program, [word], answer =>
    {
        if (answer is not ["has", var group, var count])
            return;
        Interlocked.Add(ref known, int.Parse(count));
        groups.Add((program, group, times.Of(group) ?? int.Parse(count) * usualTestSeconds));
    });
    if (problem is not null)
        results[program].Fail(program, problem);
});
var byLength = Partitioner.Create(groups.OrderByDescending(static group => group.Seconds), EnumerablePartitionerOptions.NoBuffering).GetDynamicPartitions();
await Parallel.ForEachAsync(byLength, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, async (group, _) =>
{
    var result = results[group.Program];
    var problem = await Listener.Hear(group.Program, [word, group.Name], answer =>
    {
        if (answer is ["passed"])
            result.Pass();
        else if (answer is ["failed", var test, var reason])
            result.Fail(test, reason);
        else if (answer is ["end", var seconds] && word == "")
            times.Note(group.Name, double.Parse(seconds, CultureInfo.InvariantCulture));
    });
    if (problem is not null)
        result.Fail(group.Name, problem);
});
times.Write();
if (word.Length > 0 && groups.IsEmpty && results.Values.All(static result => result.Failed == 0))
{
    Console.Error.WriteLine($"No test has \"{word}\" in its name.");
    return 1;
}
foreach (var (program, result) in results)
    if (result.Passed + result.Failed > 0)
        Console.Error.WriteLine($"{Path.GetFileNameWithoutExtension(program).Replace("Vela.", "")}: {result.Passed} passed, {result.Failed} failed");
Console.WriteLine($"{Sum(static r => r.Passed)} passed, {Sum(static r => r.Failed)} failed");
return Sum(static r => r.Failed) > 0 ? 1 : 0;

int Sum(Func<Results, int> part) => results.Values.Sum(part);
