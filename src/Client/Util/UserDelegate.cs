namespace Vela.Client;

/// <summary>
/// An event of the client: callbacks that run in the order they came, each at most once in the list.
/// They may subscribe and unsubscribe while the event runs, and one that throws doesn't stop the others.
/// </summary>
public sealed class UserDelegate : IChanging
{
    public delegate void OnCallBack(Args? args);

    readonly CallList<OnCallBack> _calls = new();

    public void AppendCalls(OnCallBack? t)
    {
        if (t != null)
            _calls.Add(t);
    }

    /// <summary>While the event runs, the callback still gets it and goes afterwards.</summary>
    public void RemoveCalls(OnCallBack? t)
    {
        if (t != null)
            _calls.Remove(t);
    }

    public Action Follow(Action changed)
    {
        OnCallBack call = _ => changed();
        AppendCalls(call);
        return () => RemoveCalls(call);
    }

    public void ExecuteCalls(Args? args)
    {
        foreach (var call in _calls.Present())
        {
            try
            {
                call(args);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }

    /// <summary>Somebody goes before the event: its callbacks run now, and are gone.</summary>
    public void FinishCallsOf(object owner)
    {
        foreach (var call in _calls.Present())
        {
            if (call.Target != owner)
                continue;
            _calls.Remove(call);
            try
            {
                call([]);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }

    public void ClearCalls() => _calls.Clear();
}
