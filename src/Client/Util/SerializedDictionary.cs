/*
 * Keeps the pairs in one public list, in the order they were added, and answers by scanning it
 * from the front. Find gives the index of the first match or -1, and reading, setting, adding and
 * removing by key rest on it. Add refuses a key that is present, but pairs put straight into the
 * list pass no such check.
 */
using System.Diagnostics.CodeAnalysis;

namespace Vela.Client;

/// <summary>
/// A small map that comes with a template as the list of its pairs. Lookups search that list: whoever asks often keeps
/// what was found. Data may hold a key twice; then the first counts.
/// </summary>
public abstract class SerializedDictionary<TKey, TValue> : IDictionary<TKey, TValue> where TKey : notnull
{
    public List<SerializedKeyValuePair<TKey, TValue>> m_keyValuePairs = [];

    int Find(TKey key) => m_keyValuePairs.FindIndex(pair => Equals(pair.m_key, key));

    public TValue GetValue(TKey key) => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException("No value was found for the given key");

    public TValue this[TKey key]
    {
        get => GetValue(key);
        set
        {
            // An existing key keeps its place in the list, as only the value inside its pair
            // object changes; a new key goes to the end.
            if (Find(key) is >= 0 and var at)
                m_keyValuePairs[at].m_value = value;
            else
                Add(key, value);
        }
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var at = Find(key);
        value = at < 0 ? default : m_keyValuePairs[at].m_value;
        return at >= 0;
    }

    public void Add(TKey key, TValue value)
    {
        if (ContainsKey(key))
            throw new ArgumentException("The dictionary already contains an entry with the specified key");
        m_keyValuePairs.Add(new() { m_key = key, m_value = value });
    }

    /// <summary>
    /// Takes out the first match only: with a=1, a=2 in the list, removing a leaves a=2, which
    /// lookups then find.
    /// </summary>
    public bool Remove(TKey key)
    {
        var at = Find(key);
        if (at >= 0)
            m_keyValuePairs.RemoveAt(at);
        return at >= 0;
    }

    public bool ContainsKey(TKey key) => Find(key) >= 0;
    public bool ContainsValue(TValue value) => m_keyValuePairs.Exists(pair => Equals(pair.m_value, value));
    public void Clear() => m_keyValuePairs.Clear();
    public int Count => m_keyValuePairs.Count;
    /// <summary>
    /// Builds a new list at each call, so later changes don't show in it, and a key held twice
    /// appears twice.
    /// </summary>
    public ICollection<TKey> Keys => m_keyValuePairs.ConvertAll(pair => pair.m_key!);
    public ICollection<TValue> Values => m_keyValuePairs.ConvertAll(pair => pair.m_value!);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator()
    {
        // Walks the live list: adding or removing a pair inside a foreach makes its next step
        // throw, whereas setting an existing key doesn't.
        foreach (var pair in m_keyValuePairs)
            yield return pair.AsKeyValuePair;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    bool ICollection<KeyValuePair<TKey, TValue>>.IsReadOnly => false;
    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> pair) => Add(pair.Key, pair.Value);
    /// <summary>
    /// Compares with the first pair of the key only, so with a=1, a=2 the pair a=2 is not found.
    /// </summary>
    public bool Contains(KeyValuePair<TKey, TValue> pair) => TryGetValue(pair.Key, out var value) && Equals(value, pair.Value);
    public bool Remove(KeyValuePair<TKey, TValue> pair) => Contains(pair) && Remove(pair.Key);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int start)
    {
        foreach (var pair in this)
            array[start++] = pair;
    }
}

/// <summary>
/// Being a class matters: the indexer's setter writes m_value through the reference that the list
/// holds.
/// </summary>
public sealed class SerializedKeyValuePair<TKey, TValue>
{
    public TKey? m_key;
    public TValue? m_value;

    public KeyValuePair<TKey, TValue> AsKeyValuePair => new(m_key!, m_value!);
}

public sealed class DictionaryOfStringAndInt : SerializedDictionary<string, int>;

/// <summary>The sprites of an atlas by their names.</summary>
public sealed class DictionaryOfStringAndSprite : SerializedDictionary<string, Sprite>
{
    public Sprite? GetAnyOne() => Count > 0 ? m_keyValuePairs[0].m_value : null;
}
