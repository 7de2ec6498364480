namespace Vela.Engine;

/// <summary>Something that tells when it has changed.</summary>
public interface IChanging
{
    /// <summary>Calls after each change, until the returned action is called.</summary>
    Action Follow(Action changed);
}

/// <summary>The listeners of a signal, called in the order they were added. They may come and go while it is raised.</summary>
public abstract class Listeners<T> where T : Delegate
{
    private protected T[] Calls { get; private set; } = []; // replaced on each change: a running round keeps its own

    public int Count => Calls.Length;
    public void Add(T listener) => Calls = [.. Calls, listener];
    public void Clear() => Calls = [];

    public void Remove(T listener)
    {
        var at = Array.IndexOf(Calls, listener);
        if (at >= 0)
            Calls = [.. Calls[..at], .. Calls[(at + 1)..]];
    }
}

/// <summary>What a control tells its listeners. One that fails doesn't silence the others.</summary>
public sealed class Signal : Listeners<Action>, IChanging
{
    public Action Follow(Action changed)
    {
        Add(changed);
        return () => Remove(changed);
    }

    public void Raise()
    {
        foreach (var call in Calls)
            Guard.Run(call, static c => c());
    }
}

/// <inheritdoc cref="Signal"/>
public sealed class Signal<T> : Listeners<Action<T>>, IChanging
{
    public Action Follow(Action changed)
    {
        Action<T> listener = _ => changed();
        Add(listener);
        return () => Remove(listener);
    }

    public void Raise(T value)
    {
        foreach (var call in Calls)
            Guard.Run((call, value), static c => c.call(c.value));
    }
}
