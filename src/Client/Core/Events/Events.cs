using System.Collections.Concurrent;

namespace Vela.Client.Core;

/// <summary>
/// An event that one shared object carries each time: the sender fills it, the listeners read it, nobody keeps it.
/// </summary>
public abstract class BaseEvent : IReleaseAble
{
    public virtual void Release() { }
}

/// <summary>The one event object of a class: take it, set every field, fire, give it back.</summary>
public sealed class TEventsPool<T> : TSinglonPools<T> where T : BaseEvent, new()
{
    static readonly TEventsPool<T> ms_pInstance = new();

    public static TEventsPool<T> Instance() => ms_pInstance;
}

/// <summary>Who listens to one class of events. Main thread only.</summary>
public static class Events<T>
{
    static readonly List<Action<T>?> ms_listeners = [];
    /// <summary>How often it fires within itself.</summary>
    static int ms_depth;

    public static void AddListener(Action<T> listener) => ms_listeners.Add(listener);

    public static void RemoveListener(Action<T> listener)
    {
        // The place stays, empty, so that a firing under way neither skips nor repeats a listener.
        var index = ms_listeners.IndexOf(listener);
        if (index >= 0)
            ms_listeners[index] = null;
    }

    /// <summary>Calls the listeners now, those added meanwhile too.</summary>
    public static void Fire(T? command)
    {
        ms_depth++;
        try
        {
            for (var i = 0; i < ms_listeners.Count; i++)
                if (ms_listeners[i] is { } listener)
                    listener(command!);
                else if (ms_depth == 1) // nobody else is counting places
                    ms_listeners.RemoveAt(i--);
        }
        finally
        {
            ms_depth--;
        }
    }

    /// <summary>Fires on the main thread in the next frame, with what the event object then holds.</summary>
    public static void FireAsync(T? command) => EventAsyncHelper.Push(() => Fire(command));
}

/// <summary>Takes the one event object of a class, fires it and gives it back. What a listener throws is logged: whoever fires goes on.</summary>
public static class SharedEvent
{
    public static void Fire<T>() where T : BaseEvent, new() => Fire<T, int>(0, static (_, _) => { });

    /// <param name="fill">Sets every field from <paramref name="from"/>; a static function costs nothing.</param>
    public static void Fire<T, TFrom>(TFrom from, Action<T, TFrom> fill) where T : BaseEvent, new()
    {
        var e = TEventsPool<T>.Instance().Create();
        fill(e, from);
        try
        {
            Events<T>.Fire(e);
        }
        catch (Exception error)
        {
            LogHelper.Exception(error);
        }
        TEventsPool<T>.Instance().Destory(e);
    }
}

/// <summary>Actions that wait for the main thread's next frame. Any thread may push.</summary>
public static class EventAsyncHelper
{
    static readonly ConcurrentQueue<Action> ms_actForwards = new();

    public static void Push(Action action) => ms_actForwards.Enqueue(action);

    /// <summary>Runs what waits, and what is pushed meanwhile.</summary>
    public static void OnUpdate()
    {
        while (ms_actForwards.TryDequeue(out var action))
        {
            try
            {
                action();
            }
            catch (Exception e) // one failed action must not hold up the others
            {
                LogHelper.Exception(e);
            }
        }
    }
}
