namespace Vela.Client;

/// <summary>A cell of a search over a grid, and the cell that it was reached from.</summary>
public sealed class HValue
{
    const float Same = 0.1f;
    const float Unreached = 10_000_000;

    public short Mark, X, Y, PreX, PreY;
    public float Key, Cost;
    public int floor;

    public void Set(short x, short y, float cost, float key) => (X, Y, Cost, Key) = (x, y, cost, key);

    public void Reset()
    {
        Set(0, 0, Unreached, Unreached);
        Mark = PreX = PreY = -1;
    }

    /// <summary>Whether a comes before b: by the lower key or, where the keys are about the same, by the higher cost.</summary>
    public static bool Compare(HValue a, HValue b)
    {
        if (Math.Abs(b.Key - a.Key) >= Same)
            return a.Key < b.Key;
        return Math.Abs(b.Cost - a.Cost) >= Same && a.Cost > b.Cost;
    }
}

/// <summary>Cells still to search, the next one first.</summary>
public sealed class Heap
{
    readonly List<HValue> _values = [];

    public int Count => _values.Count;
    public bool IsEmpty => Count == 0;

    public void Clear() => _values.Clear();
    public void Reset() => Clear();

    public void Push(HValue value)
    {
        _values.Add(value);
        Upper(Count - 1);
    }

    /// <summary>The next cell; a blank one when there is none.</summary>
    public HValue Peek() => IsEmpty ? new HValue() : _values[0];

    public HValue Pop()
    {
        var next = Peek();
        if (IsEmpty)
            return next;
        _values[0] = _values[^1];
        _values.RemoveAt(Count - 1);
        Lower(0);
        return next;
    }

    /// <summary>The position of the same cell, on whatever floor, or -1.</summary>
    public int Find(HValue value) => _values.FindIndex(other => other.X == value.X && other.Y == value.Y);

    /// <summary>Moves a cell up to its place, after its key went down.</summary>
    public void Upper(int pos)
    {
        for (int parent; pos > 0 && Before(pos, parent = (pos - 1) / 2); pos = parent)
            Swap(pos, parent);
    }

    /// <summary>Moves a cell down to its place, after its key went up.</summary>
    public void Lower(int pos)
    {
        while (true)
        {
            var best = pos;
            for (var child = 2 * pos + 1; child <= 2 * pos + 2 && child < Count; child++)
            {
                if (Before(child, best))
                    best = child;
            }
            if (best == pos)
                return;
            Swap(pos, best);
            pos = best;
        }
    }

    /// <summary>Whether every cell lies where it belongs.</summary>
    public bool Validate()
    {
        for (var pos = 1; pos < Count; pos++)
        {
            if (Before(pos, (pos - 1) / 2))
                return false;
        }
        return true;
    }

    public bool AllDiffer() => _values.DistinctBy(value => (value.X, value.Y)).Count() == Count;

    bool Before(int a, int b) => HValue.Compare(_values[a], _values[b]);
    void Swap(int a, int b) => (_values[a], _values[b]) = (_values[b], _values[a]);
}
