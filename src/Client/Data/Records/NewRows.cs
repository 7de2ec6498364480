namespace Vela.Client;

/// <summary>Tells what has just come from what a server only writes anew.</summary>
/// <param name="known">The rows that are there already.</param>
public sealed class NewRows<T>(IEnumerable<T> known)
{
    readonly HashSet<T> _known = [.. known];

    /// <summary>For each change: whether it brings a new row.</summary>
    public bool Has(RecordMode mode, T key)
    {
        if (mode == RecordMode.REMOVE)
            _known.Remove(key);
        return mode == RecordMode.ADD && _known.Add(key);
    }
}
