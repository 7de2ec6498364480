namespace Vela.Server;

/// <summary>A leader wants a challenge, and all of the team say whether they are ready. One who isn't ends it, and so does one who says nothing.</summary>
sealed class ChallengeQuestion
{
    internal const int Asks = 5, Answered = 6;
    const int Seconds = 15;

    readonly Team _team;
    readonly Action _begin;
    readonly HashSet<Player> _awaited;

    internal ChallengeQuestion(Team team, Action begin)
    {
        (_team, _begin, _awaited) = (team, begin, [.. team.Members.Skip(1)]);
        Tell(Asks, Seconds);
        team.Leader.World.After(Seconds + 1, () =>
        {
            if (_awaited.FirstOrDefault() is { } silent)
                Answer(silent, agrees: false);
        });
    }

    internal bool IsOpen => _awaited.Count > 0;

    void Tell(int message, params Args arguments)
    {
        foreach (var member in _team.Members.ToArray())
            member.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, [message, .. arguments]);
    }

    /// <summary>The leader has nothing to answer, but may call it off.</summary>
    internal void Answer(Player player, bool agrees)
    {
        if (!IsOpen || agrees && !_awaited.Remove(player))
            return;
        Tell(Answered, new WideStr(player.Name), agrees ? 1 : 0);
        if (!agrees)
            _awaited.Clear();
        else if (!IsOpen)
        {
            Tell(Asks, 0);
            _begin();
        }
    }
}

public partial class Player // says whether it is ready
{
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAMOFFER, C2S_TeamOffer_Sub_Msg.C2S_TEAMOFFER_SUB_MSG_READY)]
    void OnReadyForChallenge(ValueList args) => Team?.Question?.Answer(this, agrees: args.GetInt32(1, 0) == 1);
}

public sealed partial class ScriptedPlayer // is always ready
{
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, ChallengeQuestion.Asks)]
    void AgreeToChallenge(Args arguments) => World.After(1 + World.Random.NextDouble(), () => Team?.Question?.Answer(this, agrees: true));
}
