using Vela.Client;

namespace Vela.Server;

public sealed partial class World
{
    /// <summary>Private lines for roles that are away, by their ids; they last as long as the server.</summary>
    internal Dictionary<string, List<Args>> Unheard { get; } = [];
}

public partial class Player // what others wrote to it while it was away
{
    const int MostUnheard = 30;

    void KeepFor(string name, Args line)
    {
        if (World.Person(name) is not { IsOnline: false } away || away is ScriptedPlayer || away.Record(BlackListRecord).FindText(0, Uid) >= 0)
            return;
        if (!World.Unheard.TryGetValue(away.Uid, out var lines))
            World.Unheard[away.Uid] = lines = [];
        lines.Add(line);
        if (lines.Count > MostUnheard)
            lines.RemoveAt(0);
    }

    [Ready]
    void HearWhatWasWritten()
    {
        if (World.Unheard.Remove(Uid, out var lines))
            foreach (var line in lines)
                SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPEECH, line);
    }
}
