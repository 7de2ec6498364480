namespace Vela.Client;

/// <summary>
/// An event of the client: callbacks that run in the order they came, each at most once in the list.
/// They may subscribe and unsubscribe while the event runs, and one that throws doesn't stop the others.
/// </summary>
public sealed class UserDelegate
{
    public delegate void OnCallBack(Args? args);

    readonly List<OnCallBack> _calls = [];
    readonly List<OnCallBack> _leaving = []; // asked to go while the list was walked
    int _running; // a callback may raise the same event again

    public void AppendCalls(OnCallBack? t)
    {
        if (t == null)
            return;
        // A panel that closes and opens again within one event stays subscribed.
        _leaving.Remove(t);
        if (!_calls.Contains(t))
            _calls.Add(t);
    }

    /// <summary>While the event runs, the callback still gets it and goes afterwards.</summary>
    public void RemoveCalls(OnCallBack? t)
    {
        if (t == null)
            return;
        if (_running == 0)
            _calls.Remove(t);
        else if (_calls.Contains(t))
            _leaving.Add(t);
    }

    public void ExecuteCalls(Args? args)
    {
        _running++;
        var count = _calls.Count; // newcomers wait for the next event
        for (var i = 0; i < count && i < _calls.Count; i++)
        {
            try
            {
                _calls[i](args);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
        if (--_running > 0 || _leaving.Count == 0)
            return;
        foreach (var t in _leaving)
            _calls.Remove(t);
        _leaving.Clear();
    }

    public void ClearCalls() => _calls.Clear();
}
