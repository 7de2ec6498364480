namespace Vela.Client;

/// <summary>An object that lasts over scene changes, for routines to run on. It is made when the first one starts.</summary>
sealed class RoutineHost(string name)
{
    sealed class InnerCoroutine : Script;

    InnerCoroutine? _inner;

    InnerCoroutine Inner
    {
        get
        {
            if (_inner == null)
            {
                var host = new SceneObject(name);
                host.KeepAcrossScenes();
                _inner = host.Add<InnerCoroutine>();
            }
            return _inner;
        }
    }

    public Routine Start(IEnumerator routine) => Inner.StartRoutine(routine);

    /// <summary>Runs a routine to its end, and calls back with what it yielded last.</summary>
    public IEnumerator Follow(IEnumerator routine, Action<object?> callback)
    {
        var inner = Start(routine);
        yield return inner;
        callback(inner.Value);
    }

    public void Stop(Routine? routine) => Inner.StopRoutine(routine);
    public void StopAll() => Inner.StopAllRoutines();
}
