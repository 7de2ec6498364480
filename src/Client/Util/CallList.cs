namespace Vela.Client;

/// <summary>
/// Callbacks in the order they came, each at most once. Walk it with <c>foreach</c>: those that are removed meanwhile
/// go when the walk is over, so nobody else misses the event; newcomers get it too. Walking costs no memory.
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

    /// <summary>Calls all of them. What one throws is logged, and the others still hear of it.</summary>
    public void Tell(Action<T> call)
    {
        foreach (var one in this)
        {
            try
            {
                call(one);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }

    /// <summary>At once: a walk ends with the callback that did this.</summary>
    public void Clear()
    {
        _calls.Clear();
        _leaving.Clear();
    }

    public Walk GetEnumerator() => new(this, start: -1, step: 1, end: int.MaxValue);

    /// <summary>Those that are here now; newcomers wait for the next event.</summary>
    public Walk Present() => new(this, start: -1, step: 1, end: _calls.Count);

    /// <summary>The latest first. Newcomers wait for the next event, and who is removed before its turn doesn't get this one.</summary>
    public Walk NewestFirst() => new(this, start: _calls.Count, step: -1, end: _calls.Count);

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
        readonly int _step, _end;
        int _at;

        internal Walk(CallList<T> list, int start, int step, int end)
        {
            (_list, _at, _step, _end) = (list, start, step, end);
            list._walks++;
        }

        public readonly Walk GetEnumerator() => this;
        public readonly T Current => _list._calls[_at];

        public bool MoveNext()
        {
            do
                _at += _step;
            while (_step < 0 && IsInside && _list._leaving.Contains(Current));
            return IsInside;
        }

        readonly bool IsInside => (uint)_at < (uint)Math.Min(_end, _list._calls.Count);
        public readonly void Dispose() => _list.EndWalk();
    }
}
