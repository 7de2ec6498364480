namespace Vela.Client.Core;

/// <summary>Callbacks by number: who handles a message id or a custom command.</summary>
public sealed class TIntCallback<T>
{
    public delegate void FnCallBack(int nid, T args, object? context);

    /// <param name="Callback">None once it was removed: the place stays until nothing is dispatched.</param>
    readonly record struct CallbackInfo(FnCallBack? Callback, object? Context);

    readonly Dictionary<int, List<CallbackInfo>> m_callbackInfos = [];
    int m_depth;

    public void RegistListener(int nid, FnCallBack callback, object? context)
    {
        if (!m_callbackInfos.TryGetValue(nid, out var infos))
            m_callbackInfos[nid] = infos = [];
        infos.Add(new CallbackInfo(callback, context));
    }

    /// <summary>Removes the first registration of the callback, whatever its context.</summary>
    public void RemoveListener(int nid, FnCallBack callback)
    {
        if (!m_callbackInfos.TryGetValue(nid, out var infos))
            return;
        for (var i = 0; i < infos.Count; i++)
        {
            if (infos[i].Callback == callback)
            {
                if (m_depth > 0)
                    infos[i] = default;
                else
                    infos.RemoveAt(i); // many numbers are never told: their places would pile up
                return;
            }
        }
    }

    /// <summary>Calls the callbacks in the order of their registration; false only for a number that never had one.</summary>
    public bool Dispatch(int nid, T args)
    {
        if (!m_callbackInfos.TryGetValue(nid, out var infos))
            return false;
        m_depth++;
        try
        {
            for (var i = 0; i < infos.Count; i++)
                if (infos[i].Callback is { } callback)
                    callback(nid, args, infos[i].Context);
                else if (m_depth == 1)
                    infos.RemoveAt(i--);
        }
        finally
        {
            m_depth--;
        }
        return true;
    }
}
