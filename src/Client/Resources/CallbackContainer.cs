namespace Vela.Client;

/// <summary>A part of a pooled object that begins anew with each use.</summary>
public interface ICallback
{
    /// <summary>It came out of its pool again; not called when it was new.</summary>
    void OnBorn();

    /// <summary>It goes back.</summary>
    void OnRecycle();
}

/// <summary>Stays on a pooled object and tells its parts when it comes and goes.</summary>
public sealed class CallbackContainer : Component
{
    ICallback[] m_callbacks = [];

    public void SetCallback(ICallback[] callbacks) => m_callbacks = callbacks;
    public void InvokeCallbackBorn() => Invoke(static callback => callback.OnBorn());
    public void InvokeCallbackRecycle() => Invoke(static callback => callback.OnRecycle());

    void Invoke(Action<ICallback> call)
    {
        try
        {
            foreach (var callback in m_callbacks)
                if (callback.IsAlive())
                    call(callback);
        }
        catch (Exception e) // the object is used or parked all the same
        {
            LogHelper.Exception(e);
        }
    }
}
