namespace Vela.Server;

public sealed partial class World
{
    /// <summary>Private lines for roles that are away, by their ids; they last as long as the server.</summary>
    internal Dictionary<string, List<Args>> Unheard { get; } = [];
}

public partial class Player // what others wrote to it while it was away
{
    const int MostUnheard = 30;

    /// <summary>Those that may have gone to a dead line.</summary>
    readonly List<(Args Line, double Told)> _written = [];

    void KeepFor(string name, Args line)
    {
        if (World.Person(name) is { IsOnline: false } away and not ScriptedPlayer && away.Record(BlackListRecord).FindText(0, Uid) < 0)
            away.Keep(line);
    }

    void Keep(Args line)
    {
        if (!World.Unheard.TryGetValue(Uid, out var lines))
            World.Unheard[Uid] = lines = [];
        lines.Add(line);
        if (lines.Count > MostUnheard)
            lines.RemoveAt(0);
    }

    /// <summary>It is told this line now, or as soon as its client is ready.</summary>
    void MindWritten(Args line)
    {
        if (!HasClient)
            return;
        _written.RemoveAll(written => HasHeard(written.Told));
        _written.Add((line, IsReady ? Clock.RealTime : double.PositiveInfinity));
    }

    [Leaving]
    void KeepWritten()
    {
        foreach (var (line, told) in _written)
            if (!HasHeard(told))
                Keep(line);
    }

    [Ready]
    void HearWhatWasWritten()
    {
        for (var i = 0; i < _written.Count; i++)
            _written[i] = _written[i] with { Told = Math.Min(_written[i].Told, Clock.RealTime) };
        if (!World.Unheard.Remove(Uid, out var lines))
            return;
        foreach (var line in lines)
        {
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPEECH, line);
            MindWritten(line);
        }
    }
}
