/*
 * Tells what kind an entity is through static tests, so that a caller can ask without casting or
 * checking for null. The tests by kind read the entity's row through Script or Kind and compare
 * its script name or type number with fixed values. Both give null for a null entity, one of
 * another class or one whose row isn't known, and the test is then false. Those about the role are
 * also false while ObjectManager.mRole is null.
 */
namespace Vela.Client;

public partial class CNpcObject // what kind it is, asked of any entity
{
    const int ServantOfWorld = 260, ShowsStreets = 257;

    /// <summary>
    /// Gives null until the row is known, so whoever gets an npc from here can read its mNpcInfo
    /// without another check.
    /// </summary>
    public static CNpcObject? CObjAsCNpc(CGameObject? o) => o is CNpcObject { mNpcInfo: not null } npc ? npc : null;

    /// <summary>
    /// This is the script in the row, not mstrScript, which is copied from the server's property.
    /// </summary>
    static string? Script(CGameObject? o) => (o as CNpcObject)?.mNpcInfo?.sScript;
    static int? Kind(CGameObject? o) => (o as CNpcObject)?.mNpcInfo?.NpcType;

    /// <summary>A fighter that looks like a player.</summary>
    public static bool bBattleNpc(CGameObject? o) => Script(o) == "PlayerNpc";
    public static bool bCustomNpc(CGameObject? o) => Script(o) == "CustomNpc";
    public static bool bPuppetNpc(CGameObject? o) => Script(o) == "PuppetNpc";
    public static bool bObjIsPet(CGameObject? o) => Script(o) == "ServantNpc";
    public static bool bWorshipNpc(CGameObject? o) => Script(o) == "WorshipNpc";
    public static bool bObjIsPickUpBox(CGameObject? o) => Script(o) == "PickUpBoxNpc";
    public static bool bIsExamNpc(CGameObject? o) => Script(o) == "ExamAnswerNpc";
    public static bool bTrapNpc(CGameObject? o) => Script(o) == "TrapNpc";
    public static bool bReviveNpc(CGameObject? o) => Script(o) is "GuideNationBattleAIReviveNpc" or "ReviveNpc";
    public static bool bConvoyNpc(CGameObject? o) => Script(o) is "ConvoyNpc" or "EscortNpc";
    public static bool bBallisterNpc(CGameObject? o) => Script(o) == "BallisterNpc";
    public static bool bPatrolNpc(CGameObject? o) => Script(o) == "PatrolNpc";
    public static bool bSecretNpc(CGameObject? o) => Script(o) == "SecretNpc";
    public static bool bCheckInsBoss(CGameObject? o) => Script(o) == "TeamBoss";
    public static bool bFlagNpc(CGameObject? o) => Script(o) == "GuildFlagNpc";
    public static bool bHeroComposeNpc(CGameObject? o) => Script(o) == "HeroPedigreeNpc";
    public static bool bIslandPet(CGameObject? o) => Script(o) == "PetBabyNpc";
    public static bool bChickNpc(CGameObject? o) => Script(o) == "ChickNpc";
    public static bool bWorldBossNpc(CGameObject? o) => Script(o) == "WorldBossNpc";
    public static bool bBullNpc(CGameObject? o) => Script(o) == "BullNpc";
    /// <summary>
    /// Goes by the script, whereas bFunctionNpc goes by the type number; neither test looks at what
    /// the other does.
    /// </summary>
    public static bool bFuncNpc(CGameObject? o) => Script(o) == "FunctionNpc";
    public static bool bCollectNpc(CGameObject? o) => Script(o) == "CollectNpc";
    public static bool bAltarNpc(CGameObject? o) => Script(o) == "FrontierAltar";

    public static bool bBossNpc(CGameObject? o) => Kind(o) == 3;
    /// <summary>
    /// Wider than bBossNpc: type 8 passes here but not there, so IsUnmoved, which asks bBossNpc,
    /// doesn't count it.
    /// </summary>
    public static bool bCheckBoss(CGameObject? o) => Kind(o) is 3 or 8;
    public static bool bCheckElite(CGameObject? o) => Kind(o) == 2;
    /// <summary>
    /// Comparing null with a number is false both ways, so one without a row passes neither this
    /// nor bFunctionNpc.
    /// </summary>
    public static bool bCanAttack(CGameObject? o) => Kind(o) < NPC_FUNC;
    public static bool bFunctionNpc(CGameObject? o) => Kind(o) >= NPC_FUNC;
    public static bool bGuildDrinkNpc(CGameObject? o) => Kind(o) is 210 or 211;
    public static bool bTowerNpc(CGameObject? o) => Kind(o) == 20;
    public static bool bKidnapperNpc(CGameObject? o) => Kind(o) == ServantOfWorld;
    /// <summary>
    /// Whatever passes here passes bKidnapperNpc as well, which asks for the number alone; code
    /// that tells the two apart must ask this first.
    /// </summary>
    public static bool bWorkNpc(CGameObject? o) => bBattleNpc(o) && Kind(o) == ServantOfWorld;
    public static bool bShowStreetNpc(CGameObject? o) => bBattleNpc(o) && Kind(o) == ShowsStreets;

    public static bool bTaskNpc(CGameObject? o) => CObjAsCNpc(o) is { } npc && IsContainTaskNpc(npc.mNpcInfo!.ID);

    /// <summary>The client itself has a figure for it in this scene.</summary>
    public static bool IsContainTaskNpc(int npcId) => SceneFuncNpcData.GetSceneFuncNpcList(GameSceneManager.sceneID)?.Exists(row => row.mid == npcId) == true;

    /// <summary>Its plate has nothing but the name.</summary>
    public static bool IsOnlyShowName(CGameObject? o) => Kind(o) is 0 or 4 or 6 or 122 or 200 or 201 or 203 or 204 or 210 or 259 or 302;

    /// <summary>
    /// Compares names, while bNpcOfRole compares identifiers. OnPropMasterNameChange fills
    /// masterName, so the answer can change when that property arrives.
    /// </summary>
    public static bool bIsPetAndOfRole(CGameObject? o) =>
        bObjIsPet(o) && ObjectManager.mRole is { } role && ((CNpcObject)o!).masterName == role.Name;

    /// <summary>The role is its master.</summary>
    public static bool bNpcOfRole(CNpcObject? o) => o is not null && ObjectManager.mRole is { } role && o.mstrMaster == role.mstrIdent;

    /// <summary>
    /// Reads the property anew at each call, so it follows a change of player at once.
    /// </summary>
    public static bool bRoleConvoyNpc(CGameObject? o) =>
        bConvoyNpc(o) && ObjectManager.mRole is { } role && ((CNpcObject)o!).ReadWide("ConvoyPlayer") == role.Name;
}
