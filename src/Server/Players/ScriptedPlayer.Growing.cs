namespace Vela.Server;

public sealed partial class ScriptedPlayer // goes on learning while others play
{
    /// <summary>Until then there is enough in everybody's way.</summary>
    const int LevelToKeepUpWith = 20;
    /// <summary>Those below stay as they are, for whoever comes later, and so do those who rob and strike everybody.</summary>
    const int Ambitious = 12;

    /// <summary>Some are always a little better than the best of those who play, and some a little behind. Nobody forgets anything.</summary>
    internal static void KeepUpWith(Player best)
    {
        const int around = 7, behind = 3;
        if (best.Level <= LevelToKeepUpWith)
            return;
        Ladder.Of(best.World).Meet(best);
        foreach (var one in best.World.Players.Concat(best.World.Residents).OfType<ScriptedPlayer>().Distinct().Where(static one => !one.IsInBattle && one.Name is not (Robber or Rival)).ToArray())
        {
            if (one._usualLevel == 0)
                one._usualLevel = one.Level;
            var level = Math.Min(best.Level + one._usualLevel % around - behind, HighestLevel);
            if (one._usualLevel < Ambitious || level <= one.Level)
                continue;
            one.Object.Set("Level", level);
            one.UpdateAttributes();
            one.Object.Set("HP", one.MaxHP);
        }
    }
}

public partial class Player // others keep up with it
{
    bool _isKnownToOthers;

    [Deed]
    void TeachOthers(Growth growth)
    {
        if (HasClient && !OpensQuietly)
            ScriptedPlayer.KeepUpWith(this);
    }

    /// <summary>They begin anew with each start of the world.</summary>
    [Entering]
    void MeetOthers()
    {
        if (!HasClient || _isKnownToOthers)
            return;
        _isKnownToOthers = true;
        ScriptedPlayer.KeepUpWith(this);
    }
}
