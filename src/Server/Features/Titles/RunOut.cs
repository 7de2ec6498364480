namespace Vela.Server;

/// <summary>A role's titles and looks whose time is over, with their end in seconds. If a clock that ran ahead has ended them, they come back when it is right.</summary>
public sealed class RunOut : Kept
{
    public Dictionary<int, long> Titles { get; set; } = [];
    public Dictionary<int, long> Looks { get; set; } = [];

    internal void Add(Dictionary<int, long> to, int id, long end)
    {
        to[id] = end;
        Changed();
    }

    /// <summary>Those that have time left after all.</summary>
    internal KeyValuePair<int, long>[] TakeBack(Dictionary<int, long> from, World world)
    {
        if (from.Count == 0 || from.Where(one => one.Value > world.Seconds + World.SmallStep).ToArray() is not { Length: > 0 } back)
            return [];
        foreach (var (id, _) in back)
            from.Remove(id);
        Changed();
        return back;
    }
}
