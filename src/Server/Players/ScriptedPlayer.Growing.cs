using Vela.Client;

namespace Vela.Server;

public sealed partial class ScriptedPlayer // goes on learning while others play
{
    /// <summary>Until then there is enough in everybody's way.</summary>
    const int LevelToKeepUpWith = 20;

    /// <summary>Some are always a little better than the best of those who play, and some a little behind. Nobody forgets anything.</summary>
    internal static void KeepUpWith(World world, int best)
    {
        const int around = 7, behind = 4;
        if (best <= LevelToKeepUpWith)
            return;
        foreach (var one in world.Players.Concat(world.Residents).OfType<ScriptedPlayer>().Distinct().Where(static one => !one.IsInBattle).ToArray())
        {
            if (one._usualLevel == 0)
                one._usualLevel = one.Level;
            var level = Math.Min(best + one._usualLevel % around - behind + 1, HighestLevel);
            if (level <= one.Level)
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
            ScriptedPlayer.KeepUpWith(World, growth.Level);
    }

    /// <summary>They begin anew with each start of the world.</summary>
    [Entering]
    void MeetOthers()
    {
        if (!HasClient || _isKnownToOthers)
            return;
        _isKnownToOthers = true;
        ScriptedPlayer.KeepUpWith(World, Level);
    }
}
