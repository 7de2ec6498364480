namespace Vela.Client;

/// <summary>Runs routines that belong to no object of their own. They go on over scene changes.</summary>
public static class CoroutineBehavior
{
    sealed class InnerCoroutine : Script;

    static InnerCoroutine? _host;

    static InnerCoroutine Host
    {
        get
        {
            if (_host == null)
            {
                var host = new SceneObject(nameof(CoroutineBehavior));
                host.KeepAcrossScenes();
                _host = host.Add<InnerCoroutine>();
            }
            return _host;
        }
    }

    public static Routine StartCoroutineTask(IEnumerator routine) => Host.StartRoutine(routine);

    /// <summary>Calls back at the end with what the routine yielded last.</summary>
    public static Routine StartCoroutineTask(IEnumerator routine, Action<object?> callback) => Host.StartRoutine(StartInnerCoroutine(routine, callback));

    /// <summary>The same as steps of another routine.</summary>
    public static IEnumerator StartInnerCoroutine(IEnumerator routine, Action<object?> callback)
    {
        var inner = Host.StartRoutine(routine);
        yield return inner;
        callback(inner.Value);
    }

    public static void StopCoroutineTask(Routine? routine) => Host.StopRoutine(routine);

    public static void StopAllCoroutineTask() => Host.StopAllRoutines();
}
