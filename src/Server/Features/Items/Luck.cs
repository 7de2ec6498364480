namespace Vela.Server;

public partial class Player // what succeeds by chance
{
    readonly Queue<bool> _luck = [];

    /// <param name="percent">Of all tries.</param>
    internal bool Succeeds(float percent) => _luck.TryDequeue(out var known) ? known : World.Random.NextSingle() * 100 < percent;

    /// <summary>What comes of the next tries: 1 when one succeeds, 0 when it fails.</summary>
    [Command("luck RESULTS")]
    void SetLuck(string results)
    {
        foreach (var result in TemplateUtilTools.FormatIntDot(results))
            _luck.Enqueue(result != 0);
    }
}
