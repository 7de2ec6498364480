using Vela.GameResource;

namespace Vela.Drive;

public sealed partial class Scenario // what the game holds
{
    const int Largest = 15;

    /// <summary>The assets in use whose path has this word, the largest first, and how many bundles and pools there are.</summary>
    [Step("loaded [WORD]")]
    void Loaded(string word = "")
    {
        var profiler = ResourceProfiler.Instance;
        profiler.AssetSample();
        profiler.AssetBundleSample();
        profiler.PoolSample();
        var assets = profiler.AssetProfileInfos.FindAll(asset => asset.path.Contains(word, StringComparison.OrdinalIgnoreCase));
        var released = assets.RemoveAll(static asset => asset.refNum == 0); // they wait for their next use, or for the next scene
        output.WriteLine($"         {assets.Count} assets of {assets.Sum(static asset => asset.menory) >> 10} KB, {released} released, {profiler.AssetBundleTotalNum} bundles, " +
            $"{profiler.PoolTotalNum} pools with {profiler.poolProfileInfos.Sum(static pool => (long)pool.insNum)} objects out");
        foreach (var asset in assets.OrderByDescending(static asset => asset.menory).Take(Largest))
            output.WriteLine($"         {asset.menory >> 10,6} KB  {asset.refNum,3} x  {asset.path}");
    }

    /// <summary>Ends the trace that DLCManager.StartDlcTrace began: what a role of up to this level needed must lie in some package.</summary>
    [Step("traced LEVEL")]
    void Traced(string level)
    {
        DLCManager.StopDlcTrace();
        var trace = Directory.GetFiles(AppPaths.Data, "DLC.*.trace").Max() ?? throw new StepFailed("nothing was traced");
        var needed = File.ReadLines(trace).Select(static line => line.Split(',')).Where(line => int.Parse(line[1]) <= int.Parse(level)).Select(static line => line[0]).ToList();
        output.WriteLine($"         {needed.Count} bundles");
        if (needed.FindAll(static name => !PhysFS.Exists(name)) is { Count: > 0 } missing)
            throw new StepFailed("no package has " + string.Join(' ', missing));
    }
}
