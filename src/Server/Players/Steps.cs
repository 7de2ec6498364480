namespace Vela.Server;

/// <summary>Whether a role can be where its client says. A line may hold back what a client says, and then bring all of it at once: so the role may be ahead by as much as it could have walked meanwhile.</summary>
sealed class Steps
{
    /// <summary>In seconds. A longer one costs the player some steps and blows.</summary>
    const float LongestHang = 3;

    /// <summary>Where its client said last that it is, or where the server has put it: then the client may not know yet.</summary>
    Vector2 _last;
    bool _isKnown;
    /// <summary>How far it could be ahead then.</summary>
    float _leeway;
    double _heardAt;

    /// <summary>When a client can have done what it tells now, if that wasn't before some moment. In seconds of <see cref="Clock.RealTime"/>.</summary>
    public static double Earliest(double moment) => Math.Max(moment, Clock.RealTime - LongestHang);

    /// <summary>Its client still tells of the way before the server has put it somewhere else.</summary>
    public bool IsOnItsWay => !_isKnown && Clock.RealTime - _heardAt < LongestHang;

    /// <summary>The server puts it there.</summary>
    public void BeginAt(Vector2 place) => (_last, _isKnown, _leeway, _heardAt) = (place, false, Math.Min(_leeway, 0), Clock.RealTime);

    /// <summary>False when it can't have come there.</summary>
    /// <param name="place">Where the server sees it.</param>
    public bool Take(Vector2 from, Vector2 place, float speed)
    {
        var ahead = Math.Min(Vector2.Distance(_last, from), Vector2.Distance(place, from));
        var leeway = Math.Min(_leeway + (float)(Clock.RealTime - _heardAt) * speed, LongestHang * Math.Max(speed, Player.RunningSpeed)) - ahead;
        if (leeway < -Player.Trust || !_isKnown && ahead > Player.Trust)
            return false;
        (_last, _isKnown, _leeway, _heardAt) = (from, true, leeway, Clock.RealTime);
        return true;
    }
}
