namespace Vela.GameResource;

/// <summary>For each key a list of values, all in flat arrays. A walk meets what was added last first.</summary>
public sealed class GraphLinkList<TKey, TValue> where TKey : notnull
{
    const int None = -1;

    readonly Dictionary<TKey, int> _first;
    readonly List<(int Next, TValue Value)> _nodes;

    public GraphLinkList() : this(0, 0) { }

    /// <param name="keys">For so many keys there is room from the start.</param>
    /// <param name="values">For so many values of all keys together.</param>
    public GraphLinkList(int keys, int values) => (_first, _nodes) = (new(keys), new(values));

    public void Add(TKey key, TValue value)
    {
        _nodes.Add((GetFirstID(key), value));
        _first[key] = _nodes.Count - 1;
    }

    /// <summary>The place of the key's first value, or -1.</summary>
    public int GetFirstID(TKey key) => _first.GetValueOrDefault(key, None);

    /// <summary>The place after this one, or -1.</summary>
    public int GetNextID(int id) => (uint)id < (uint)_nodes.Count ? _nodes[id].Next : None;

    public bool GetValueByID(int id, out TValue? value)
    {
        var found = (uint)id < (uint)_nodes.Count;
        value = found ? _nodes[id].Value : default;
        return found;
    }
}
