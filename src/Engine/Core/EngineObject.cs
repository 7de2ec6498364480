using System.Diagnostics.CodeAnalysis;

namespace Vela.Engine;

/// <summary>
/// Base of everything the engine owns: scene objects, components and assets.
/// A destroyed object equals null at once, wherever it is still held. Only <c>==</c>, <c>!=</c> and
/// <see cref="EngineObjectExtensions.Alive"/> know that: <c>is null</c>, <c>?.</c> and <c>??</c> see the old handle.
/// </summary>
public abstract class EngineObject
{
    static int _lastId;

    /// <summary>Unique over scene objects, components and assets alike.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref _lastId);

    [Authored]
    public virtual string name { get; set; } = "";

    internal bool IsDestroyed { get; set; }

    /// <summary>Where this object's copy goes while its tree is being copied.</summary>
    internal EngineObject? CopyTarget;

    /// <summary>The last breath of this object: lets go of what it holds. The object already equals null.</summary>
    private protected abstract void Release();

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        return (a is null || a.IsDestroyed) && (b is null || b.IsDestroyed);
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => other is EngineObject o ? this == o : other is null && IsDestroyed;
    public override int GetHashCode() => InstanceId;
    public override string ToString() => $"{name} ({GetType().Name})";

    /// <summary>Destroys at the end of this frame, or so many game seconds later.</summary>
    public static void Destroy(EngineObject? o, float delay = 0)
    {
        if (o.IsAlive())
            Loop.DestroyLater(o, delay);
    }

    public static void DestroyNow(EngineObject? o)
    {
        if (!o.IsAlive())
            return;
        if (o is Transform)
            throw new InvalidOperationException($"The place of {o.name} goes only with its object.");
        o.Release();
        o.IsDestroyed = true;
    }

    /// <summary>
    /// A deep copy: of a scene object or component with its whole tree, of an asset by its authored values.
    /// References inside the tree point into the copy, others stay. A copied template comes alive, without a parent.
    /// </summary>
    public static T Copy<T>(T original) where T : EngineObject => Copy(original, null);

    /// <summary>The same, below a parent, with the original's local place.</summary>
    public static T Copy<T>(T original, Transform? parent) where T : EngineObject => (T)Copier.Copy(original, parent);
}

public static class EngineObjectExtensions
{
    /// <summary>The object, or null when it was destroyed: makes <c>?.</c> and <c>??</c> safe.</summary>
    public static T? Alive<T>(this T? o) where T : class => o is EngineObject { IsDestroyed: true } ? null : o;

    /// <summary>Whether it is there and not destroyed; works for variables of an interface too.</summary>
    public static bool IsAlive([NotNullWhen(true)] this object? o) => o is not null and not EngineObject { IsDestroyed: true };
}
