/*
 * Names the kinds of scene in two independent enums, without any logic.
 */
namespace Vela.Client;

/// <summary>Which rules apply in a scene.</summary>
public enum SceneMode
{
    /// <summary>
    /// Numbers follow position, Normal 0, GuildStation 1, so a name put in between shifts all later
    /// ones.
    /// </summary>
    Normal, GuildStation, PeaceSecret, ChaosSecret, Arena, HeroPedigree, PlunderBattle, GenieBattle, MultiArena, BeTop, CrossPvp, AllNight,
    WorldBoss, TeamExp, TeamEquip, SingleGold, SingleBoss, SingleServant, TeamBookScene, WeddingPartyScene, TeamGodScene, WildScene, NorthAybss,
    TeamMarry, SingleStarsPalace, BeastSoulScene, CrossGenieBattle, MuhonScene, ChaosBattleScene,
}

public enum SceneType { Single, Multiplayer }
