namespace Vela.Engine;

/// <summary>A component with a life in time: hooks for each frame, and routines that go on over frames.</summary>
public abstract class Script : Component
{
    internal bool HadFirstFrame;
    internal readonly int[] HookSlots = [-1, -1, -1];
    List<Routine>? _routines;

    /// <summary>Once, right before its first frame.</summary>
    protected internal virtual void FirstFrame() { }
    protected internal virtual void Frame() { }
    /// <summary>After every <see cref="Frame"/> of this frame.</summary>
    protected internal virtual void LateFrame() { }
    /// <summary>As often as game time passes a fixed step: none or several in one frame.</summary>
    protected internal virtual void FixedStep() { }
    protected internal virtual void Paused(bool paused) { }
    protected internal virtual void Focus(bool hasFocus) { }
    protected internal virtual void Quit() { }
    /// <summary>The size of its interface rectangle changed.</summary>
    protected internal virtual void RectChanged() { }

    /// <summary>Starts a routine: it runs up to its first yield at once, and ends with this object or when that turns inactive.</summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        if (Owner is not { activeInHierarchy: true })
        {
            Log.Error($"No routine can start on {name} ({GetType().Name}): the object is inactive.");
            return Routine.Ended;
        }
        var routine = new Routine(steps, this);
        (_routines ??= []).RemoveAll(static r => r.Done);
        _routines.Add(routine);
        Loop.Start(routine);
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (_routines is null)
            return;
        foreach (var routine in _routines)
            routine.Stop();
        _routines.Clear();
    }

    private protected override void TurnedOn() => Loop.Register(this);

    private protected override void TurnedOff()
    {
        Loop.Unregister(this);
        // Switching off only the component lets its routines go on; they end with the object's activity.
        if (Owner is not { activeInHierarchy: true })
            StopAllRoutines();
    }

    private protected override void Release()
    {
        StopAllRoutines();
        base.Release();
    }

    internal void ObjectTurnedInactive() => StopAllRoutines();
}
