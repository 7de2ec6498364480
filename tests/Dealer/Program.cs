using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Vela.Dealer;

// dealer FOLDER WORD PROGRAM…: plays the tests of these programs, those with a word in their name, in as many processes as
// there are processors. Each of them plays group after group, so that the game starts only once; a failed test names those
// before it, and the next group has a new process. Tells every ten seconds how far it is, and ends with "N passed, N failed".
const double usualTestSeconds = .3;
const long memoryOfAProcess = 1 << 30; // a machine with many processors may have little memory for each
var atOnce = (int)Math.Clamp(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / memoryOfAProcess, 1, Environment.ProcessorCount);
var (folder, word, programs) = (args[0], args[1], args[2..]);
var results = programs.ToDictionary(static program => program, static _ => new Results());
var (known, watch) = (0, Stopwatch.StartNew());
using var progress = new Timer(_ => Console.Error.WriteLine($"{watch.Elapsed:m\\:ss}  {Sum(static r => r.Passed + r.Failed)} of {known} tests, {Sum(static r => r.Failed)} failed"),
    null, TimeSpan.FromSeconds(10), TimeSpan.FromSeconds(10));
var (times, groups, started) = (new Times(Path.Combine(folder, "times")), new Groups(), new ConcurrentDictionary<string, WorkerProcess>());
await Parallel.ForEachAsync(programs, async (program, _) =>
{
    if (await Start(program, answer =>
    {
        if (answer is not ["has", var group, var count])
            return;
        Interlocked.Add(ref known, int.Parse(count));
        groups.Add(program, group, times.Of(group) ?? int.Parse(count) * usualTestSeconds);
    }) is { } worker)
        started[program] = worker;
});
var hasTests = known > 0;
await Task.WhenAll(Enumerable.Range(0, atOnce).Select(_ => Task.Run(async () =>
{
    while (groups.Join() is { } program)
        await PlayOf(program);
})));
foreach (var worker in started.Values)
    await End(worker);
times.Write();
if (word.Length > 0 && !hasTests && results.Values.All(static result => result.Failed == 0))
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

async Task<WorkerProcess?> Start(string program, Action<string[]> hear)
{
    var worker = new WorkerProcess(program, word);
    if (await worker.Hear(hear) is not { } problem)
        return worker;
    results[program].Fail(program, problem);
    return null;
}

async Task End(WorkerProcess worker)
{
    if (await worker.End() is { } problem)
        results[worker.Program].Fail(worker.Program, $"{problem}\n{worker.Past}");
}

// Plays groups of a program until none is left.
async Task PlayOf(string program)
{
    started.TryRemove(program, out var worker);
    var result = results[program];
    while (groups.Next(program) is { } group)
    {
        worker ??= await Start(program, static _ => { });
        if (worker is null)
            continue;
        var isWorn = false;
        var problem = await worker.Play(group, answer =>
        {
            if (answer is ["passed"])
                result.Pass();
            else if (answer is ["failed", var test, var reason])
                Fail(test, reason);
            else if (answer is ["end", var seconds, var state])
            {
                isWorn |= state == "worn";
                if (word == "")
                    times.Note(group, double.Parse(seconds, CultureInfo.InvariantCulture));
            }
        });
        if (problem is not null)
            Fail(group, problem);
        if (!isWorn && worker.Memory < memoryOfAProcess)
            continue;
        await End(worker);
        worker = null;

        void Fail(string test, string reason)
        {
            isWorn = true;
            result.Fail(test, $"{reason}\n{worker.Past}".TrimEnd());
        }
    }
    if (worker is not null)
        await End(worker);
}
