namespace Vela.Client;

public partial class CNpcObject // who stands around a fight between players
{
    const float SeesBlowsFrom = 18, CheerSeconds = 2.4f, MostPause = 1.5f;
    const string Cheer = "cheer";

    float _cheersAgainAt;

    /// <summary>A blow has met: villagers who watch throw up their arms, and some need longer to get their breath back.</summary>
    internal static void CheerAt(CGameObject struck)
    {
        foreach (var one in ObjectManager.mObjects.Values)
            if (one is CNpcObject watcher && bFuncNpc(watcher) && Clock.Time >= watcher._cheersAgainAt && Vector3.Distance(watcher.Position, struck.Position) < SeesBlowsFrom
                && watcher.mFBX.Alive()?.Get<DAnimatorAgent>() is { clipPath: "human" }) // others are too proud for that
            {
                watcher._cheersAgainAt = Clock.Time + CheerSeconds + Chance.Range(0, MostPause);
                Animators.PlayAgent(watcher.mFBX, DAnimatorControl.CustomState.Action, Cheer);
            }
    }
}
