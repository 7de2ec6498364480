namespace Vela.Client;

public partial class PlayerMainPanel // a skill strikes once, and then a newcomer stands there and is bitten
{
    const string AttackHintTimer = "AttackHint", AttackHintEnd = "AttackHintEnd";
    const int LevelToKnow = 10, MostAttackHints = 3;
    const float SecondsToGoOn = 1.8f, AttackHintSeconds = 7;

    static int _attackHints;

    /// <summary>Whoever has begun with a skill and does no more reads beside the button how to go on, and so does whoever lets a boss bite him.</summary>
    public void RemindOfAttack(float after = SecondsToGoOn)
    {
        if (_attackHints < MostAttackHints && Role is { mLevel: < LevelToKnow } && !TimerManager.IsHaveTimer(AttackHintEnd))
            TimerManager.AddDelayTimer(AttackHintTimer, after, _ =>
            {
                if (Role is not { IsDead: false, HangUp: false, InAIAttack: false } || Instance.Get<LockTargetControl>()!.LockTarget is not { IsDead: false })
                    return;
                _attackHints++;
                ShowAttackHint(true);
                TimerManager.AddDelayTimer(AttackHintEnd, AttackHintSeconds, _ => ShowAttackHint(false));
            });
    }

    void ShowAttackHint(bool on) => uiRightBottom.Show("AttackHint", on);

    void EndAttackHint()
    {
        TimerManager.Destroy(AttackHintTimer);
        TimerManager.Destroy(AttackHintEnd);
        ShowAttackHint(false);
    }
}
