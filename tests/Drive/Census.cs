/*
 * Counts what the running client holds on to, so that two counts taken at different times show
 * whether something piles up. Take gives the totals and Names splits objects and timers up by
 * name, to find what has grown. Both reach into the client's own fields by reflection, so a field
 * renamed there fails only when this runs.
 */
using System.Reflection;
using Vela.Client.Core;

namespace Vela.Drive;

/// <summary>What must not grow however long one plays.</summary>
public readonly record struct Census(int Objects, int Listeners, int Timers, int Updaters, int Handlers)
{
    public static Census Take()
    {
        var objects = new List<Transform>();
        SceneObject.FindAll(objects, inactive: true);
        // Each kind of event has its own closed Events<> type with its own static list; empty
        // slots in it are not counted.
        var listeners = typeof(BaseEvent).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseEvent)))
            .Sum(static type => Private<ICollection>(typeof(Events<>).MakeGenericType(type), null, "ms_listeners").Cast<object?>().Count(static l => l is not null));
        var running = Private<object>(typeof(TimerManager), null, "Running");
        var timers = ((List<string>)running.GetType().GetProperty("mList")!.GetValue(running)!)
            .Count(static name => !name.StartsWith("NpcTimerTalkDelay") && !name.StartsWith("NpcTimerTalkHideDelay")); // villagers speak by chance
        return new(objects.Count, listeners, timers, Private<ICollection>(typeof(Game), Instance.Get<Game>(), "m_curUpdater").Count,
            Private<ICollection>(typeof(ServerCustom), null, "_bound").Count);
    }

    /// <summary>How many objects of each place in the tree, and timers of each name, there are: what to look at when a number has grown.</summary>
    public static Dictionary<string, int> Names()
    {
        var objects = new List<Transform>();
        SceneObject.FindAll(objects, inactive: true);
        var running = Private<object>(typeof(TimerManager), null, "Running");
        var timers = (List<string>)running.GetType().GetProperty("mList")!.GetValue(running)!;
        // Digits become 0 and three passes halve each run of zeros, so numbered names fall
        // together: item12345 turns into item00000, item000, item00, item0. Runs of up to eight
        // digits end as one. Unlike in Take, the villagers' timers are included.
        return objects.Select(static o => $"{(o.sceneObject.activeInHierarchy ? "object" : "hidden")} {o.parent.Alive()?.parent.Alive()?.name}/{o.parent.Alive()?.name}/{o.name}").Concat(timers.Select(static name => $"timer {name}"))
            .CountBy(static name => string.Concat(name.Select(static c => char.IsDigit(c) ? '0' : c)).Replace("00", "0").Replace("00", "0").Replace("00", "0")).ToDictionary();
    }

    /// <summary>
    /// For a static field the object is null. The type must be the one that declares the field, as
    /// private fields of a base class are not found.
    /// </summary>
    static T Private<T>(Type type, object? of, string field) where T : class =>
        (T)type.GetField(field, BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance)!.GetValue(of)!;
}
