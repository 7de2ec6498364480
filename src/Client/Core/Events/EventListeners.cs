using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Core;

/// <summary>What one owner listens to, to stop with all of it at once. Of a role that isn't there nothing is heard.</summary>
public sealed class EventListeners
{
    readonly List<Action> _ends = [];

    /// <summary>To a class of events.</summary>
    public void Add<T>(Action<T> listener)
    {
        Events<T>.AddListener(listener);
        AtEnd(() => Events<T>.RemoveListener(listener));
    }

    /// <summary>To anything that changes: a signal, a table of the role, its bag, one of its properties.</summary>
    public void Add(IChanging? source, Action changed)
    {
        if (source is not null)
            AtEnd(source.Follow(changed));
    }

    // For whoever wants to know what exactly has changed

    public void Add(UserDelegate? source, UserDelegate.OnCallBack listener)
    {
        source?.AppendCalls(listener);
        AtEnd(() => source?.RemoveCalls(listener));
    }

    public void Add<T>(Signal<T>? source, Action<T> listener)
    {
        source?.Add(listener);
        AtEnd(() => source?.Remove(listener));
    }

    public void Add<TKey, TRow>(RecordData<TKey, TRow>? table, RecordCallbac<TKey, TRow> listener) where TKey : notnull where TRow : IRecordItem
    {
        table?.RegistCallback(listener);
        AtEnd(() => table?.UnRegistCallback(listener));
    }

    /// <param name="now">It is also called at once.</param>
    public void Add(CGameObject? entity, string property, BindPropManager.BindCallBackDelelage listener, bool now = false)
    {
        if (entity is null)
            return;
        BindPropManager.BindProp(entity, property, listener, now);
        AtEnd(() => BindPropManager.UnBindProp(entity, property, listener));
    }

    /// <inheritdoc cref="Add(CGameObject, string, BindPropManager.BindCallBackDelelage, bool)"/>
    public void Add(MoneyRecordData? money, CapitalType type, DelegateFunction listener, bool now = false)
    {
        money?.RegistMoneyCallback(type, listener, now);
        AtEnd(() => money?.UnRegistMoneyCallback(type, listener));
    }

    /// <summary>Does something else when the owner stops.</summary>
    public void AtEnd(Action end) => _ends.Add(end);

    public void Clear()
    {
        var ends = _ends.ToArray();
        _ends.Clear();
        foreach (var end in ends)
            end();
    }
}

/// <summary>Something with callbacks of its own kind, as a thing that changes.</summary>
/// <param name="adapt">Makes such a callback of a plain one.</param>
public sealed class Changing<T>(Action<T> add, Action<T> remove, Func<Action, T> adapt) : IChanging
{
    public Action Follow(Action changed)
    {
        var listener = adapt(changed);
        add(listener);
        return () => remove(listener);
    }
}

/// <summary>Of the changes of a value only those that make it another one: the server may tell once more what is known.</summary>
public sealed class News(IChanging changes, Func<object?> read) : IChanging
{
    public Action Follow(Action changed)
    {
        var known = read();
        return changes.Follow(() =>
        {
            var before = known;
            known = read();
            if (!Equals(known, before))
                changed();
        });
    }
}
