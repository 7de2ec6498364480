namespace Vela.Client;

/// <summary>
/// Callbacks in the order they came, each at most once. Walk it with <c>foreach</c>: those that are removed meanwhile
/// go when the walk is over, so nobody misses the event; newcomers get it too. Walking costs no memory.
/// </summary>
public sealed class CallList<T> where T : Delegate
{
    readonly List<T> _calls = [];
    readonly List<T> _leaving = [];
    int _walks; // a callback may cause the same event again

    public int Count => _calls.Count - _leaving.Count;

    public void Add(T call)
    {
        if (!_leaving.Remove(call) && !_calls.Contains(call))
            _calls.Add(call);
    }

    public bool Remove(T call)
    {
        if (_walks == 0)
            return _calls.Remove(call);
        if (!_calls.Contains(call) || _leaving.Contains(call))
            return false;
        _leaving.Add(call);
        return true;
    }

    public Walk GetEnumerator() => new(this, start: -1, step: 1);

    /// <summary>The latest first; newcomers wait for the next event.</summary>
    public Walk NewestFirst() => new(this, start: _calls.Count, step: -1);

    void EndWalk()
    {
        if (--_walks > 0 || _leaving.Count == 0)
            return;
        foreach (var call in _leaving)
            _calls.Remove(call);
        _leaving.Clear();
    }

    public struct Walk : IDisposable
    {
        readonly CallList<T> _list;
        readonly int _step;
        int _at;

        internal Walk(CallList<T> list, int start, int step)
        {
            (_list, _at, _step) = (list, start, step);
            list._walks++;
        }

        public readonly Walk GetEnumerator() => this;
        public readonly T Current => _list._calls[_at];
        public bool MoveNext() => (uint)(_at += _step) < (uint)_list._calls.Count;
        public readonly void Dispose() => _list.EndWalk();
    }
}
