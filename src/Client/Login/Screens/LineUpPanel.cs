using System.Globalization;

namespace Vela.Client;

/// <summary>The server is full: where the player stands in the queue, and how long that may take.</summary>
public sealed class LineUpPanel : PanelLogic
{
    public const string LineUpTimer = "LineUpTimer";
    const int UsualSeconds = 5;
    /// <summary>The last places of those for which the constant has a time.</summary>
    static readonly int[] Bands = [50, 100, 500, int.MaxValue];

    int[] _defaultTimes = [];
    Text _server = null!, _content = null!;
    int _place;
    double _placeSince;

    public override void OnInit()
    {
        base.OnInit();
        (_server, _content) = (Child<Text>("title"), Child<Text>("content"));
        BindButton(Child<Button>("sure"), () =>
        {
            Instance.Get<Game>()!.TerminateGame();
            HideSelf();
        });
        if (GameConfigManager.GetStrVal("LineUpTime") is { Length: > 0 } times)
            _defaultTimes = Array.ConvertAll(times.Split(','), static time => int.Parse(time, CultureInfo.InvariantCulture));
    }

    /// <param name="showParams">The player's place.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [int, ..])
            UIManager.HideUILoadingPanel(false);
        OnRefresh(showParams);
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [int place, ..])
        {
            HideSelf();
            return;
        }
        _server.text = Config.mCurServerInfo?.Name ?? "";
        RefreshQuene(place);
    }

    public void RefreshQuene(int queneCount)
    {
        if (queneCount < 1)
        {
            HideSelf();
            return;
        }
        if (queneCount == _place)
            return;
        var now = Clock.RealTime;
        var seconds = _place < queneCount ? FirstEstimate(queneCount) : Math.Ceiling((now - _placeSince) / (_place - queneCount) * queneCount);
        (_place, _placeSince) = (queneCount, now);
        TimerManager.CountDown(LineUpTimer, (float)seconds, left =>
        {
            if (left >= 1 && _content != null)
                _content.text = Local("LineUp_01", queneCount, left);
        });
    }

    /// <summary>A band counts only with another one behind it.</summary>
    int FirstEstimate(int place)
    {
        var band = Array.FindIndex(Bands, last => place <= last);
        return band + 1 < _defaultTimes.Length ? _defaultTimes[band] : UsualSeconds;
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(LineUpTimer);
        _place = 0; // the next queue is another one
    }
}
