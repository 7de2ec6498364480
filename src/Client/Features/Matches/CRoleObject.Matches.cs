namespace Vela.Client;

public partial class CRoleObject // matches of two, here and against other servers
{
    const string BeTopKFTimer = nameof(BeTopKFTimer), BeTopExitTimer = nameof(BeTopExitTimer);
    const float SecondsUntilHome = 2;

    static LogicLogin? Logins => Instance.Get<Game>()?.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN);

    public UserDelegate beTopReadyCallback { get; } = new();
    public UserDelegate beTopStartCallback { get; } = new();
    /// <summary>Gets whether it was against another server.</summary>
    public UserDelegate beTopResultCallback { get; } = new();

    /// <summary>The two of the last match.</summary>
    public BeTopResult? beTopSuccessResult { get; private set; }
    public BeTopResult? beTopFailResult { get; private set; }

    public void OnMsgBeTopResult(ValueList args, int start, bool bCross)
    {
        var cards = new ValueReader(args, start);
        (beTopSuccessResult, beTopFailResult) = (ReadCard(cards), ReadCard(cards));
        beTopResultCallback.ExecuteCalls([bCross]);
    }

    static BeTopResult ReadCard(ValueReader card) => new()
    {
        name = card.WideText(), job = card.Int(), sex = card.Int(), level = card.Int(), fight = card.Int(), point = card.Int(), headIcon = card.Text(),
    };

    public void OnMsgBeTopReady(ValueList args, int start)
    {
        battleMatchTime = args.GetInt32(start, 0);
        beTopReadyCallback.ExecuteCalls([]);
    }

    public void OnMsgBeTopEnd(ValueList args, int start)
    {
        battleMatchTime = args.GetInt32(start, 0);
        beTopStartCallback.ExecuteCalls([]);
    }

    /// <summary>The server looks for somebody, for so long at most.</summary>
    public void OnMsgBeTopMatchTime(ValueList args, int start)
    {
        const int millisecondsPerSecond = 1000;
        var seconds = args.GetInt32(start, 0) / millisecondsPerSecond;
        battleMatchTime = seconds;
        TimerManager.AddTimerCount(BeTopKFTimer, seconds, static (left, _) => ObjectManager.mRole?.SetMatch(MatchBattleType.Cross, left));
    }

    /// <summary>Nobody looks any more.</summary>
    public void OnMsgBeTopMatchCancel()
    {
        TimerManager.Destroy(BeTopKFTimer);
        SetMatch(MatchBattleType.Cross, 0);
    }

    /// <summary>The ring is on another server. The client goes there, and tells it by the text who it is.</summary>
    public void OnMsgEnterRoom(ValueList args, int start)
    {
        var address = args.GetString(start, "");
        if (ReadAddress(address) is not { } place)
        {
            LogHelper.Warning($"[Match] no way to the ring: \"{address}\" is no address");
            return;
        }
        OnMsgBeTopMatchCancel();
        Logins?.ConnectFightServer(place.Host, place.Port, args.GetString(start + 1, ""), bSwith: true);
    }

    /// <summary>"host:port"; nothing for a text that says neither.</summary>
    internal static (string Host, int Port)? ReadAddress(string address)
    {
        const int highestPort = 65535;
        return address.LastIndexOf(':') is > 0 and var colon && int.TryParse(address.AsSpan(colon + 1), System.Globalization.NumberStyles.None, null, out var port) && port is > 0 and <= highestPort
            && !address.AsSpan(0, colon).ContainsAny(" /@") ? (address[..colon], port) : null;
    }

    /// <summary>The other server is done with the role, and may end the line.</summary>
    internal static bool IsAboutToGoHome => TimerManager.IsHaveTimer(BeTopExitTimer);

    public void OnMsgExitRoom(ValueList args, int start) =>
        TimerManager.AddDelayTimer(BeTopExitTimer, SecondsUntilHome, static _ => Logins?.ConnectGameServer(bSwith: true));
}
