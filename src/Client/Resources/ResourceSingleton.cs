namespace Vela.GameResource;

/// <summary>A manager of the resource layer: made and started when it is first asked for.</summary>
public abstract class ResourceSingleton<T> where T : ResourceSingleton<T>, new()
{
    static T? _instance;

    public static T Instance
    {
        get
        {
            if (_instance is not null)
                return _instance;
            _instance = new T();
            if (!_instance.Init())
                LogHelper.Error($"[ResourceSingleton] getInstance().Init() failed, type={typeof(T).Name}");
            return _instance;
        }
    }

    protected virtual bool Init() => true;

    /// <summary>Ends this one; the next question for it makes another.</summary>
    public virtual bool UnInit()
    {
        _instance = null;
        return true;
    }
}
