/*
 * Decides whether one object is friend, foe or neither to another, by the scene's attack type,
 * duels, teams, camps, guilds and the attacker's own mode. IsFoe asks GetNationRelaByScene, which
 * turns away pairs that can't fight, then picks a rule by scene and in public scenes may pass on
 * to GetRelationByMode. The answer has a direction: swapping attacker and target can change it.
 */
namespace Vela.Client;

/// <summary>How players treat each other where the scene leaves it to them.</summary>
public enum PkT { PT_PEACE, PT_GUILD, PT_KILL_ALL, PT_ATT_CRIME, PT_MAX_NUM }

/// <summary>Who is whose friend or enemy in this scene.</summary>
public static partial class CampManager
{
    /// <summary>What decides about friend and enemy: the scene's property "AttackType".</summary>
    public enum SceneAttackType
    {
        SCENE_ATTACK_PUBLIC_SCENE,
        SCENE_ATTACK_CAMP,
        SCENE_ATTACK_GUILD,
        SCENE_ATTACK_PEACE,
        SCENE_ATTACK_ALL,
        SCENE_ATTACK_TYPE_MAX,
    }

    /// <summary>
    /// With no scene the query is skipped and the type stays SCENE_ATTACK_TYPE_MAX, for which
    /// GetNationRelaByScene answers NONE, so nobody is a foe.
    /// </summary>
    public static SceneAttackType GetSceneType()
    {
        var type = (int)SceneAttackType.SCENE_ATTACK_TYPE_MAX;
        GameSceneManager.mScene?.QueryPropInt("AttackType", ref type);
        return (SceneAttackType)type;
    }

    /// <summary>Whether the first may strike the second, and would.</summary>
    public static bool IsFoe(CGameObject? attacker, CGameObject? target) => GetNationRelaByScene(attacker, target) == CampRela.NATION_BATTLE_ENEMY;

    public static CampRela GetNationRelaByScene(CGameObject? attacker, CGameObject? target)
    {
        if (attacker is null || target is null)
            return CampRela.NONE;
        // Without this a role that has no guild would be its own foe in a guild scene, since
        // bSameGuild is false for it.
        if (attacker == target)
            return CampRela.NATION_BATTLE_FRIEND;
        // The kinds named after the two IsFighter tests are checked for the target only: a pet
        // can't be a foe here, but being a pet doesn't stop it as attacker.
        if (!IsFighter(attacker) || !IsFighter(target) || CNpcObject.bPuppetNpc(target) || CNpcObject.bIslandPet(target) ||
            CNpcObject.bObjIsPet(target) || CNpcObject.bWorshipNpc(target) || CNpcObject.bCollectNpc(target))
            return CampRela.NONE;
        // The first arm that fits wins. In a public scene a duel makes foes even of team mates, a
        // team outweighs camps, and the attacker's mode counts only within one camp. If the role
        // is of camp 1 and a player of camp 2, without a duel they are friends in one team and
        // foes otherwise, whatever the mode.
        return GetSceneType() switch
        {
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE when IsDuel(attacker, target) => CampRela.NATION_BATTLE_ENEMY,
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE when bInSameTeam(attacker, target) => CampRela.NATION_BATTLE_FRIEND,
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE when attacker.mCamp != target.mCamp => CampRela.NATION_BATTLE_ENEMY,
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE => GetRelationByMode((PkT)attacker.pkModel, attacker, target),
            SceneAttackType.SCENE_ATTACK_CAMP => FriendIf(attacker.mCamp == target.mCamp),
            SceneAttackType.SCENE_ATTACK_GUILD => FriendIf(bSameGuild(attacker, target)),
            SceneAttackType.SCENE_ATTACK_PEACE => FriendIf(IsPlayer(target)),
            SceneAttackType.SCENE_ATTACK_ALL => FriendIf(bInSameTeam(attacker, target)),
            _ => CampRela.NONE,
        };
    }

    /// <summary>
    /// PT_KILL_ALL passes over players below the configured level: were it 30, a player of level 29
    /// gives NONE and one of level 30 is a foe. PT_ATT_CRIME leaves as foes whoever is no player,
    /// and players with a red or grey name.
    /// </summary>
    static CampRela GetRelationByMode(PkT mode, CGameObject attacker, CGameObject target) => mode switch
    {
        PkT.PT_PEACE => FriendIf(IsPlayer(target)),
        PkT.PT_GUILD => FriendIf(bSameGuild(attacker, target)),
        PkT.PT_KILL_ALL => IsPlayer(target) && target.mLevel < GameConfigManager.GetIntVal("PKModeLevel") ? CampRela.NONE : CampRela.NATION_BATTLE_ENEMY,
        PkT.PT_ATT_CRIME => FriendIf(IsPlayer(target) && !target.IsRedName && !target.IsGrayName),
        _ => CampRela.NONE,
    };

    static CampRela FriendIf(bool friend) => friend ? CampRela.NATION_BATTLE_FRIEND : CampRela.NATION_BATTLE_ENEMY;
    static bool IsPlayer(CGameObject o) => o.miType == CGameObject.OBJECT_TYPES_ENUM.TYPE_PLAYER;
    static bool IsFighter(CGameObject o) => IsPlayer(o) || o.miType == CGameObject.OBJECT_TYPES_ENUM.TYPE_NPC && !CNpcObject.bFunctionNpc(o);

    /// <summary>Pets stand for their masters; none for a master who is not here.</summary>
    static CGameObject? PlayerOf(CGameObject? o) =>
        !CNpcObject.bObjIsPet(o) ? o : ((CNpcObject)o!).masterName is { Length: > 0 } master ? ObjectManager.playerObjects.GetValueOrDefault(master) : null;

    /// <summary>They fight because both wanted to, whatever else they are to each other.</summary>
    internal static bool IsDuel(CGameObject? attacker, CGameObject? target) =>
        attacker is CRoleObject role && role.FightsDuelWith(target) || target is CRoleObject other && other.FightsDuelWith(attacker);

    /// <summary>Only asked of the own role: of others nobody knows the team.</summary>
    public static bool bInSameTeam(CGameObject? first, CGameObject? second)
    {
        var isMember = false;
        if (first is CRoleObject && PlayerOf(second) is { miType: CGameObject.OBJECT_TYPES_ENUM.TYPE_PLAYER } player)
            FindTeamMember(player.Name, ref isMember);
        return isMember;
    }

    static partial void FindTeamMember(string name, ref bool isMember);

    /// <summary>
    /// The first must be a role with a guild, or two without one would match. A pet counts by its
    /// master's guild, and a master who isn't found gives false.
    /// </summary>
    public static bool bSameGuild(CGameObject? first, CGameObject? second) =>
        first is CRoleObject { mstrGuildName.Length: > 0 } role && PlayerOf(second)?.mstrGuildName == role.mstrGuildName;

    /// <summary>A pet whose master is a criminal.</summary>
    public static bool BMasterIsKiller(CGameObject? o) =>
        o is CNpcObject { masterName.Length: > 0 } npc && ObjectManager.playerObjects.GetValueOrDefault(npc.masterName) is { } master && (master.IsRedName || master.IsGrayName);

    public static bool GetPlayerCampType(CGameObject? first, CGameObject? second) => first is not null && second is not null && first.mCamp == second.mCamp;

    public static bool bInSameNationByScene(CGameObject target)
    {
        var nation = 0;
        // Without a scene the comparison with true fails, so the starting 0 is never matched
        // against a target whose nation is 0.
        return GameSceneManager.mScene?.QueryPropInt("Nation", ref nation) == true && nation == target.Nation;
    }

    /// <summary>
    /// Goes one way: the enemy guild named by the second is compared with the guild of the first.
    /// </summary>
    public static bool bEnemyGuild(CGameObject? first, CGameObject? second) =>
        first is CRoleObject role && second is { enemyGuildName.Length: > 0 } && second.enemyGuildName == role.mstrGuildName && GameSceneManager.IsNightCity();

    /// <summary>The role hunts this player.</summary>
    public static bool bChase(CGameObject? first, CGameObject? second) =>
        first is CRoleObject role && second is { Name.Length: > 0 } && second.Name == role.chaseName;
}
