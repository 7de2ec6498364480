namespace Vela.Client;

/// <summary>Something that a tool changes, as it was at one moment.</summary>
public interface Recordable
{
    /// <summary>The same for all records of one thing.</summary>
    string tag { get; }
    void Restore();
    /// <summary>The same thing as it is now.</summary>
    Recordable ShotCurrent();
}

/// <summary>All that one step changes, as it was before.</summary>
public sealed class EditSnapshot
{
    readonly Dictionary<string, Recordable> data = [];

    public bool valid => data.Count > 0;
    public bool HasRecorded(string tag) => data.ContainsKey(tag);
    public void Record(Recordable thing) => data[thing.tag] = thing;

    public EditSnapshot ShotCurrent()
    {
        var now = new EditSnapshot();
        foreach (var thing in data.Values)
            now.Record(thing.ShotCurrent());
        return now;
    }

    public void Restore()
    {
        foreach (var thing in data.Values)
            try
            {
                thing.Restore();
            }
            catch (Exception e) // the others still come back
            {
                LogHelper.Exception(e);
            }
    }
}

/// <summary>Steps of editing that can be undone and done again. Tools record what they change in <see cref="snapshot"/>, and push it.</summary>
public sealed class EditRecorder(int capacity)
{
    readonly List<EditSnapshot> _done = [];
    /// <summary>Those that were undone, as things were before that; the next to redo is the last.</summary>
    readonly Stack<(EditSnapshot Before, EditSnapshot After)> _undone = [];

    /// <summary>Steps that can be undone.</summary>
    public int count => _done.Count;
    public bool canUndo => _done.Count > 0;
    public bool canRedo => _undone.Count > 0;
    /// <summary>What the step changes that goes on now.</summary>
    public EditSnapshot snapshot { get; private set; } = new();

    /// <summary>The step is done. Steps that were undone are forgotten.</summary>
    public void Push()
    {
        if (!snapshot.valid)
            return;
        _done.Add(snapshot);
        _undone.Clear();
        snapshot = new();
        if (_done.Count > capacity)
            _done.RemoveAt(0);
    }

    /// <summary>Forgets what was recorded since the last step.</summary>
    public void Cancel() => snapshot = new();

    public void Undo()
    {
        if (!canUndo)
            return;
        Cancel();
        var before = _done[^1];
        _done.RemoveAt(_done.Count - 1);
        _undone.Push((before, before.ShotCurrent()));
        before.Restore();
    }

    public void Redo()
    {
        if (!canRedo)
            return;
        Cancel();
        var (before, after) = _undone.Pop();
        _done.Add(before);
        after.Restore();
    }

    public void Clear()
    {
        Cancel();
        _done.Clear();
        _undone.Clear();
    }
}
