using System.Diagnostics.CodeAnalysis;

namespace Vela.Client;

/// <summary>
/// A hash map that remembers in which order its keys came. Walk <see cref="mList"/> by position where the order
/// matters or where entries go during the walk: the next key then moves into the current position.
/// </summary>
/// <param name="capacity">So many are there sooner or later.</param>
public sealed class DictionaryEx<TKey, TValue>(int capacity = 0) : IReadOnlyDictionary<TKey, TValue> where TKey : notnull
{
    readonly Dictionary<TKey, TValue> _map = new(capacity);

    /// <summary>The keys, oldest first. To be read only: the map must hold the same keys.</summary>
    public List<TKey> mList { get; } = new(capacity);

    public int Count => _map.Count;
    public Dictionary<TKey, TValue>.KeyCollection Keys => _map.Keys;
    public Dictionary<TKey, TValue>.ValueCollection Values => _map.Values;

    public TValue this[TKey key]
    {
        get => _map[key];
        set
        {
            if (_map.ContainsKey(key))
                _map[key] = value; // keeps its place
            else
                Add(key, value);
        }
    }

    /// <summary>Throws, and changes nothing, when the key is there already.</summary>
    public void Add(TKey key, TValue value)
    {
        _map.Add(key, value);
        mList.Add(key);
    }

    public bool Remove(TKey key) => _map.Remove(key) && mList.Remove(key);

    public bool ContainsKey(TKey key) => _map.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _map.TryGetValue(key, out value);

    public void Clear()
    {
        mList.Clear();
        _map.Clear();
    }

    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => _map.GetEnumerator();

    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => Keys;
    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => Values;
    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
