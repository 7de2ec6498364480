/*
 * Dresses the main panel for a fight in the ring: the left middle part makes way, and the role's
 * three callbacks drive the count-down and the clock. OnEnterArena hooks everything up, and the
 * next scene change runs OnExitArena, which undoes it.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // in the ring
{
    [SceneShape(SceneMode.Arena)]
    void OnEnterArena()
    {
        // Hooked before the role is looked for, so the way out runs even if there was none on
        // entering.
        GameSceneManager.mSceneChanged.AppendCalls(OnExitArena);
        if (Role is not { } role)
            return;
        role.arenaFightReadyCallback.AppendCalls(FightReady);
        role.arenaFightStartCallback.AppendCalls(FightStart);
        role.arenaFightEndCallback.AppendCalls(FightEnd);
        HideLeftMid();
    }

    static void FightReady(Args? args) => UIManager.CreatePanel<CountDownPanel>(true, args is [var start, ..] ? [start] : []);
    /// <summary>
    /// Without a leading number the clock gets 0 seconds.
    /// </summary>
    void FightStart(Args? args) => ShowTimeDownPart(args is [int seconds, ..] ? seconds : 0, static () => MessageHandler.GiveUpArena());
    void FightEnd(Args? args) => HideTimeDown();

    void OnExitArena(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnExitArena);
        ShowLeftMid();
        if (Role is { } role)
        {
            role.arenaFightReadyCallback.RemoveCalls(FightReady);
            role.arenaFightStartCallback.RemoveCalls(FightStart);
            role.arenaFightEndCallback.RemoveCalls(FightEnd);
        }
        HideTimeDown();
    }
}
