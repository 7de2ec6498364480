namespace Vela.Client;

/// <summary>Runs what goes on whatever becomes of panels, scenes and roles: uploads, reports and pictures from the web.</summary>
public static class UploadCoroutine
{
    static readonly RoutineHost Host = new(nameof(UploadCoroutine));

    public static Routine StartCoroutineTask(IEnumerator routine) => Host.Start(routine);

    /// <summary>Calls back at the end with what the routine yielded last.</summary>
    public static Routine StartCoroutineTask(IEnumerator routine, Action<object?> callback) => Host.Start(Host.Follow(routine, callback));

    public static void StopCoroutineTask(Routine? routine) => Host.Stop(routine);
    public static void StopAllCoroutineTask() => Host.StopAll();
}
