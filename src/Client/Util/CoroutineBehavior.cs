namespace Vela.Client;

/// <summary>Runs routines that belong to no object of their own. They end when the role leaves its scene: what must not is for <see cref="UploadCoroutine"/>.</summary>
public static class CoroutineBehavior
{
    static readonly RoutineHost Host = new(nameof(CoroutineBehavior));

    public static Routine StartCoroutineTask(IEnumerator routine) => Host.Start(routine);

    /// <summary>Calls back at the end with what the routine yielded last.</summary>
    public static Routine StartCoroutineTask(IEnumerator routine, Action<object?> callback) => Host.Start(StartInnerCoroutine(routine, callback));

    /// <summary>The same as steps of another routine.</summary>
    public static IEnumerator StartInnerCoroutine(IEnumerator routine, Action<object?> callback) => Host.Follow(routine, callback);

    public static void StopCoroutineTask(Routine? routine) => Host.Stop(routine);
    public static void StopAllCoroutineTask() => Host.StopAll();
}
