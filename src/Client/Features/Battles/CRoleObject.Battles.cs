namespace Vela.Client;

public partial class CRoleObject // what all battles share
{
    MatchBattleType _match;

    /// <summary>The phase of the battle that the role is in.</summary>
    public BattleState battleState { get; set; }
    /// <summary>Seconds that it still lasts, when the server has told it.</summary>
    public int battleCountDown { get; set; }

    /// <summary>Seconds for which the role still waits for a battle, or that one of two lasts. In another scene the server tells them anew.</summary>
    public int battleMatchTime { get; set; }
    /// <summary>Gets the <see cref="MatchBattleType"/>.</summary>
    public UserDelegate battleMatchTimeDelegate { get; } = new();

    /// <summary>It waits for a battle for so long, or no more. That it waits for none of one kind says nothing about others.</summary>
    public void SetMatch(MatchBattleType kind, int seconds)
    {
        if (seconds <= 0 && kind != MatchBattleType.None && _match != MatchBattleType.None && kind != _match)
            return;
        (_match, battleMatchTime) = (seconds > 0 ? kind : MatchBattleType.None, Math.Max(0, seconds));
        battleMatchTimeDelegate.ExecuteCalls([kind]);
    }
}
