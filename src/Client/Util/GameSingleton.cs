namespace Vela.Client;

/// <summary>A class with one object, made when first asked for: <c>class Thing : GameSingleton&lt;Thing&gt;</c>.</summary>
public abstract class GameSingleton<T> where T : GameSingleton<T>, new()
{
    static T? m_instance;

    public static T Instance
    {
        get
        {
            if (m_instance is null)
            {
                m_instance = new T(); // before Init, which may ask for it
                if (!m_instance.Init())
                    LogHelper.ErrorFormat("[GameSingleton] init faild. T is {0}", typeof(T));
            }
            return m_instance;
        }
    }

    public virtual bool Init() => true;
    public virtual bool UnInit() => true;
}
