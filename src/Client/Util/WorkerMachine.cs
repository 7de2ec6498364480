namespace Vela.Client;

/// <summary>Spreads small tasks over frames: so many in each, in the order they came, each one frame after it was taken.</summary>
public sealed class WorkerMachine<T>
{
    public delegate void WorkCallback(T task);

    readonly List<(T Task, WorkCallback? Callback)> _waiting = [], _taken = [];
    int _perFrame;

    public void Init(int perFrameNum) => _perFrame = perFrameNum;

    public void AddTask(T? task, WorkCallback? callback)
    {
        if (task is not null)
            _waiting.Add((task, callback));
    }

    /// <summary>Withdraws a task that no frame has taken yet.</summary>
    public void DeleteTask(T task)
    {
        var at = _waiting.FindIndex(w => Equals(w.Task, task));
        if (at >= 0)
            _waiting.RemoveAt(at);
    }

    /// <summary>The step of a frame.</summary>
    public void UpdateWork()
    {
        for (var i = 0; i < _taken.Count; i++)
        {
            try
            {
                _taken[i].Callback?.Invoke(_taken[i].Task);
            }
            catch (Exception e)
            {
                LogHelper.ErrorFormat("[WorkerMachine] exception:{0}", e);
            }
        }
        _taken.Clear();
        var count = Math.Min(_perFrame, _waiting.Count);
        for (var i = 0; i < count; i++)
            _taken.Add(_waiting[i]);
        _waiting.RemoveRange(0, count);
    }

    /// <summary>Drops everything; it needs <see cref="Init"/> again.</summary>
    public void Release()
    {
        _waiting.Clear();
        _taken.Clear();
        _perFrame = 0;
    }
}
