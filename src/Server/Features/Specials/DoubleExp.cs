/*
 * Reads scenes and a rate from an activity's parameter, both for the page and for BonusFor, which
 * sums the rate minus 1 over the running activities that name the player's scene.
 */
using System.Globalization;
using static Vela.Client.OPActivityType;

namespace Vela.Server;

/// <summary>More experience for victories in some scenes: "SCENE,SCENE;RATE".</summary>
static class DoubleExp
{
    /// <summary>
    /// "3,7;1.5" gives scenes 3 and 7, where BonusFor adds 0.5; without exactly one ";" it throws.
    /// </summary>
    [Special(OPACTIVITY_TYPE_EXP_RATE)]
    static OPADataBase Describe(Player player, SpecialRun run) => run.Kind.Param.Split(';') is [var scenes, var rate]
        ? new OPADoubleExpData { SceneIDs = scenes.Split(','), ExpRaid = float.Parse(rate, CultureInfo.InvariantCulture) }
        : throw new FormatException($"special activity {run.Kind.ID}: \"{run.Kind.Param}\" are no scenes with a rate");

    /// <summary>What is added to 1.</summary>
    internal static float BonusFor(Player player) => Specials.Running(player.World, OPACTIVITY_TYPE_EXP_RATE).Sum(run =>
        Describe(player, run) is OPADoubleExpData data && data.SceneIDs.Contains(player.Room!.Kind.ID.ToString()) ? data.ExpRaid - 1 : 0);
}
