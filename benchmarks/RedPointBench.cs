/*
 * Builds one page with 199 rows below it, lights the rows with even numbers, and measures ten
 * frames at a time in which no badge is altered. Frames run until the tree's data has loaded, then
 * come the nodes, then some unmeasured steps.
 */
using Vela.Client;
using Vela.Engine;
using Vela.RedPoint;

namespace Vela.Bench;

[Bench("badges", "a tree of 200 red points, half of them lit, in which nothing changes")]
sealed class RedPointBench : IBench
{
    const string Page = "Page";

    public void Run(Report report)
    {
        AssetManager.Init();
        var (tree, isLoaded) = (Instance.Get<RedPointControl>()!, false);
        tree.LoadData(() => isLoaded = true);
        while (!isLoaded)
            Loop.Frame(.016f);
        tree.AddRPIns(null);
        tree.AddDynamicRPNode(Page, default, new SceneObject(Page));
        for (var i = 1; i < 200; i++)
        {
            tree.AddDynamicRPNode($"Row{i}", default, new SceneObject($"Row{i}"), Page);
            // Rows 2, 4 and so on to 198 are lit, so the note at the end should say 99.
            tree.SetDynamicRPNode($"Row{i}", i % 2 == 0);
        }
        void Step()
        {
            // Ten frames make one sample, so each holds the same share of the frame that does the
            // work.
            for (var frame = 0; frame < 10; frame++) // it looks at them in one of ten
            {
                Loop.Frame(.016f);
                tree.Action();
            }
        }
        for (var i = 0; i < 6; i++)
            Step(); // all are lit and evaluated
        report.Count("bytes allocated in ten frames", Measure.Bytes(Step, 50), 0);
        report.Time("time of ten frames", Measure.Time(Step), .1);
        report.Note("red points lit", Enumerable.Range(1, 199).Count(i => tree.GetRPIns($"Row{i}")!.activeSelf));
    }
}
