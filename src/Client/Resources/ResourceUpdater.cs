namespace Vela.GameResource;

/// <summary>The work of the resource layer in each frame: the managers' steps, in the order in which they came.</summary>
public sealed class ResourceUpdater : ResourceSingleton<ResourceUpdater>
{
    readonly List<Action> _steps = [];

    public void RegisterUpdater(Action step)
    {
        if (!_steps.Contains(step))
            _steps.Add(step);
    }

    public void UnRegisterUpdater(Action step) => _steps.Remove(step);

    public void LateUpdate()
    {
        ResourceTimeControl.Reset();
        for (var i = 0; i < _steps.Count; i++) // a step may add others: they run in the same pass
            try
            {
                _steps[i]();
            }
            catch (Exception e) // the others must go on loading
            {
                LogHelper.Error(e);
            }
    }
}

/// <summary>Ends loading for this frame when its time is spent.</summary>
public static class ResourceTimeControl
{
    static double _start;
    static BackLoadingPriority _priority = BackLoadingPriority.Normal;

    public static void Reset() => _start = Clock.RealTime;
    public static long ElapsedMilliseconds() => (long)((Clock.RealTime - _start) * 1000);
    public static bool TimeOut() => ElapsedMilliseconds() > ResourceConfig.GetBackLoadingTime(_priority);

    public static void SetBackLoadingPriority(BackLoadingPriority priority) => _priority = priority;
    public static BackLoadingPriority GetBackLoadingPriority() => _priority;
}
