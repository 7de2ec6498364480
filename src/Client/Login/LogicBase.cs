/*
 * Ties logics and their handlers to the game's hub. A logic must get its game through Initilize
 * before StartUpdate, which registers it for the frames until StopUpdate takes it out again.
 * Handlers hold no game themselves and reach it through the logic they were given.
 */
namespace Vela.Client;

/// <summary>One of the logics that the game's hub holds by their type, stepped in each frame while it is updating.</summary>
public abstract class LogicBase : IUpdater
{
    Game? m_appGame;
    bool m_isUpdating;

    public virtual bool Initilize(Game appGame)
    {
        m_appGame = appGame;
        return true;
    }

    public abstract EmLogicType GetLogicType();
    public virtual void Release() { }
    public virtual void Update(int nTick) { }

    public virtual void StartUpdate()
    {
        // The flag keeps the logic from being registered twice when this is called again.
        if (m_isUpdating)
            return;
        m_isUpdating = true;
        GetAppGame().AddUpdater(this);
    }

    public virtual void StopUpdate()
    {
        if (!m_isUpdating)
            return;
        m_isUpdating = false;
        GetAppGame().RemoveUpdater(this);
    }

    public Game GetAppGame() => m_appGame ?? throw new InvalidOperationException("the logic is not initialised");
    public bool IsUpdating() => m_isUpdating;
}

/// <summary>Does a part of a logic's work.</summary>
public abstract class HandlerBase<T> where T : LogicBase
{
    T? _logic;

    protected T m_logic => _logic ?? throw new InvalidOperationException("the handler is not initialised");

    public virtual bool Initilize(LogicBase? logic)
    {
        // A null logic leaves the handler unusable and answers false; a logic of another type than
        // T throws at the cast.
        _logic = (T?)logic;
        return logic != null;
    }

    public virtual bool Release()
    {
        _logic = null;
        return true;
    }

    public virtual void Update(int nTick) { }

    public Game GetAppGame() => m_logic.GetAppGame();
}
