namespace Vela.Client;

public sealed partial class Game // how long the way to the game server takes
{
    const string M_STR_PING_TIMER = "__PingTimer__";
    /// <summary>So many ticks without an answer, and the player is told.</summary>
    const int M_F_PING_TIMER_VALUE = 3;
    const int ShortestPingInterval = 500;
    /// <summary>A way this long is slow: it is measured less often.</summary>
    const int SlowPing = 1000;
    const int LeastSlowPing = 200;

    readonly int m_nPingInterval = Math.Max(GameConfigManager.GetIntVal("PingInterval"), ShortestPingInterval);
    int m_nPingCounter; // ticks since the last ping was sent or answered
    bool m_bPinging, m_bPingEnabled;
    int m_nWifiLoaddingId = -1;

    /// <summary>Milliseconds there and back as last measured, or how long the answer has been missing.</summary>
    public long PingValue { get; set; }

    void OnEntryScene(SysEventServerEntryScene e) => EnbalePing(true);
    void OnExitScene(SysEventServerExitScene? e) => EnbalePing(false);

    /// <summary>The timer stays when it is off.</summary>
    void EnbalePing(bool bEnable)
    {
        m_bPingEnabled = bEnable;
        if (bEnable && !TimerManager.IsHaveTimer(M_STR_PING_TIMER))
            TimerManager.AddTimerRepeat(M_STR_PING_TIMER, Math.Max(m_nPingInterval / 1000, 1), OnPingTimer);
        StopWaiting();
    }

    void StopWaiting()
    {
        m_bPinging = false;
        m_nPingCounter = 0;
        HideLoadding(m_nWifiLoaddingId);
        m_nWifiLoaddingId = -1;
    }

    void OnPingTimer(Args? args)
    {
        if (!m_bPingEnabled)
            return;
        if (m_gameCore.GetMainNet()?.IsConnected() != true)
        {
            EnbalePing(false);
            return;
        }
        m_nPingCounter++;
        if (m_bPinging)
        {
            PingValue = (long)m_nPingCounter * m_nPingInterval;
            if (m_nPingCounter < M_F_PING_TIMER_VALUE)
                return;
            m_nPingCounter = 0;
            if (m_nWifiLoaddingId < 0)
                m_nWifiLoaddingId = ShowLoadding(PropmtTipText.LOADDING_TIP_WIFI_BAD, bTranslateText: true);
        }
        if (PingValue > SlowPing && m_nPingCounter % 2 == 1)
            return;
        SharedEvent.Fire<SysEventNetHeartbeat, uint>(TraceRoute, static (e, type) => (e.HeartType, e.NetId) = (type, 0));
        m_bPinging = true;
        m_nPingCounter = 0;
    }

    const uint TraceRoute = 2;

    void OnEventServerMsgTracert(SysEventServerMsgTracert e)
    {
        StopWaiting();
        PingValue = e.CostTime;
        if (e.CostTime > SlowPing) // the answer may have waited for this frame
            PingValue = Math.Max(LeastSlowPing, e.CostTime - (long)((Clock.RealTime - _lastStep) * 1000));
    }
}
