/*
 * Keeps at most one waiting note on screen, driven by events: the start of a connection opens it,
 * and a login, the entry into a scene, the end of connecting or of everything closes it. The
 * note's id is the state, with -1 for none, and a timer closes the note if no event does.
 */
namespace Vela.Client;

/// <summary>Shows that the client is connecting, until it is or a box says otherwise.</summary>
public sealed class LogicLoginUI
{
    const string m_strGameLoginTimerKey = "__Fx_Game_Login_Timer__";
    const float LongestSeconds = 45;

    readonly EventListeners _listeners = new();
    int m_nLoaddingId = -1;

    public Game? GameApp { get; private set; }

    public void Initialize(Game game)
    {
        GameApp = game;
        _listeners.Add<SysEventServerLoginSucceed>(_ => OnHideLoginUI());
        _listeners.Add<SysEventServerEntryScene>(OnEntryScene);
        _listeners.Add<ClientEventConnectBegin>(OnConnectBegin);
        _listeners.Add<ClientEventConnectEnd>(_ => OnHideLoginUI());
        _listeners.Add<GameEventTerminate>(_ => OnHideLoginUI());
    }

    public void Release() => _listeners.Clear();

    void OnConnectBegin(ClientEventConnectBegin e)
    {
        // A second start leaves the note and its timer alone, so the 45 seconds count from the
        // first.
        if (m_nLoaddingId >= 0)
            return;
        m_nLoaddingId = GameApp!.ShowLoadding(PropmtTipText.LOADDING_TIP_CONNECTING, bTranslateText: true);
        TimerManager.AddDelayTimer(m_strGameLoginTimerKey, LongestSeconds, _ => OnHideLoginUI());
    }

    void OnEntryScene(SysEventServerEntryScene e)
    {
        GameApp!.GameState = EmGameState.EM_GAME_STATE_GAMING;
        OnHideLoginUI();
    }

    void OnHideLoginUI()
    {
        if (m_nLoaddingId < 0)
            return;
        GameApp!.HideLoadding(m_nLoaddingId);
        m_nLoaddingId = -1;
        // A timer left running could close a later note too early.
        TimerManager.Destroy(m_strGameLoginTimerKey);
    }
}
