/*
 * Answers what kind of scene the role is in and which rules hold there, from the server's scene
 * properties, the scene table's row for sceneID, and the game configuration. GetSceneMode joins
 * the first two: a battle type told by the server goes before the name in the table, and small
 * mapping methods turn either into a SceneMode. Enter sets mScene and sceneID before it stores the
 * result in mode, and that order must stay, as both are read here at the moment of the call.
 */
namespace Vela.Client;

public static partial class GameSceneManager // what kind of scene it is
{
    /// <summary>
    /// Numbers of the client's own scenes, compared with sceneID. Ordinary scenes end at 200.
    /// </summary>
    const int NightCity = 300, FirstSpecialScene = 201;

    /// <summary>The names that the table Scene uses. Every other one means an ordinary scene.</summary>
    static readonly Dictionary<string, SceneMode> ModeNames = new()
    {
        ["GuildStationScene"] = SceneMode.GuildStation,
        ["PeaceSecretScene"] = SceneMode.PeaceSecret,
        ["ChaosSecretScene"] = SceneMode.ChaosSecret,
        ["ArenaScene"] = SceneMode.Arena,
        ["HeroPedigreeScene"] = SceneMode.HeroPedigree,
        ["PlunderBattleScene"] = SceneMode.PlunderBattle,
        ["GenieBattleScene "] = SceneMode.GenieBattle, // the table has it with the blank
        ["MultiArenaScene"] = SceneMode.MultiArena,
        ["BeTopScene"] = SceneMode.BeTop,
        ["CrossPvpScene"] = SceneMode.CrossPvp,
        ["AllNightScene"] = SceneMode.AllNight,
        ["WorldBossScene"] = SceneMode.WorldBoss,
        ["TeamExpScene"] = SceneMode.TeamExp,
        ["TeamEquipScene"] = SceneMode.TeamEquip,
        ["SingleGoldScene"] = SceneMode.SingleGold,
        ["SingleBossScene"] = SceneMode.SingleBoss,
        ["SingleServantScene"] = SceneMode.SingleServant,
        ["TeamBookScene"] = SceneMode.TeamBookScene,
        ["WeddingPartyScene"] = SceneMode.WeddingPartyScene,
        ["TeamGodScene"] = SceneMode.TeamGodScene,
        ["WildScene"] = SceneMode.WildScene,
        ["NorthAybssScene"] = SceneMode.NorthAybss,
        ["TeamMarryScene"] = SceneMode.TeamMarry,
        ["BaptiseScene"] = SceneMode.SingleStarsPalace,
        ["BeastSoulScene"] = SceneMode.BeastSoulScene,
        ["MuhonScene"] = SceneMode.MuhonScene,
        ["ChaosBattleScene"] = SceneMode.ChaosBattleScene,
    };

    /// <summary>
    /// Looked up at each call, so it follows sceneID at once. It is null for a number that the
    /// table hasn't, and callers bring their own default.
    /// </summary>
    static SceneTpl? Row => SceneData.GetTpl(sceneID);

    /// <summary>Worked out anew; <see cref="mode"/> is that of the entry.</summary>
    public static SceneMode GetSceneMode()
    {
        // Without a server scene only the table is left to ask.
        if (mScene is { } server)
        {
            // For battles between servers 0 means that there is none, so only another number
            // decides here.
            var type = -1;
            if (server.QueryPropInt("CrossBattleType", ref type) && type != 0)
                return (SceneMode)GetCrossBattleSceneMode(type);
            // Put back because the query above may have left 0, which as a BattleType would mean
            // PlunderBattle.
            type = -1;
            // Here 0 is a real type, so it is the presence of the property that counts. Once it is
            // there the table is no longer asked: an unknown type, or the -1 of a failed query,
            // ends as Normal.
            if (server.FindProp("BattleType"))
            {
                server.QueryPropInt("BattleType", ref type);
                return (SceneMode)GetBattleSceneMode(type);
            }
        }
        return Row is { } row ? (SceneMode)GetSceneType(row.sSceneMode) : SceneMode.Normal;
    }

    /// <summary>One is here to beat somebody, and for nothing else.</summary>
    internal static bool IsRing => GetSceneMode() is SceneMode.Arena or SceneMode.MultiArena or SceneMode.BeTop or SceneMode.CrossPvp;

    /// <summary>The mode of a name from the table.</summary>
    public static int GetSceneType(string name) => (int)ModeNames.GetValueOrDefault(name);

    /// <summary>
    /// Type 2 has a mode but no number in GetCrossBattleSceneID, so such a battle keeps the number
    /// that the server gave.
    /// </summary>
    public static int GetCrossBattleSceneMode(int type) => (int)(type switch
    {
        1 => SceneMode.CrossPvp,
        2 => SceneMode.BeastSoulScene,
        3 => SceneMode.CrossGenieBattle,
        4 => SceneMode.ChaosBattleScene,
        _ => SceneMode.Normal,
    });

    /// <summary>
    /// Goes with GetBattleSceneID: type 0 is PlunderBattle in scene 900, type 1 is GenieBattle in
    /// scene 901.
    /// </summary>
    public static int GetBattleSceneMode(int type) => (int)(type switch
    {
        0 => SceneMode.PlunderBattle,
        1 => SceneMode.GenieBattle,
        _ => SceneMode.Normal,
    });

    /// <summary>
    /// Decided only by whether the table has a row for sceneID: with one it is Single, without one
    /// Multiplayer.
    /// </summary>
    public static SceneType GetSceneType() =>
        TemplateManager.GetTemplateData<SceneData>()?.GetTemplate(sceneID) is null ? SceneType.Multiplayer : SceneType.Single;

    public static string GetSceneScript() => TemplateManager.GetTemplateData<SceneData>()?.GetTemplate(sceneID)?.sSceneMode ?? "";
    public static int GetSceneDefualtPKMode() => Row?.PKMode ?? 0;
    /// <summary>
    /// Asks the table's AttackType, which stays the same for a scene, while GetSceneInNationPk asks
    /// the server's property of that name, which may change during the stay.
    /// </summary>
    public static bool CanSwitchPKMode() => Row?.AttackType == 1;
    public static bool GetMapAble() => Row?.MapAble == 1;

    /// <summary>Players may fight each other here.</summary>
    public static bool GetSceneInNationPk()
    {
        // Both parts are needed: the property must be there and differ from 0. Without a server
        // scene the answer is false.
        var type = 0;
        return mScene?.QueryPropInt("AttackType", ref type) == true && type != 0;
    }

    public static bool IsStationScene() => GetSceneMode() == SceneMode.GuildStation;
    /// <summary>
    /// Normal is also what a scene without a row gets, so the answer is true there too.
    /// </summary>
    public static bool IsSpecAttackScene() => GetSceneMode() is SceneMode.ChaosSecret or SceneMode.Normal;
    public static bool IsNightCity() => sceneID == NightCity;
    public static bool IsSecretScene() => false;
    /// <summary>Regions of the server add nothing to a scene's number.</summary>
    public static int GetSceneInsert(int regionId) => 0;

    public static bool IsSceneInOutside()
    {
        // Must come first, as the list is read next without a test for null.
        GameConfigManager.InitOutSideScene();
        return GameConfigManager.outSideScene!.Contains(sceneID);
    }

    /// <summary>
    /// Compares the number alone and not the mode: 200 is normal, 201 isn't, and the -1 before the
    /// first scene counts as normal.
    /// </summary>
    public static bool bInNormalScene() => IsNormalScene(sceneID);
    internal static bool IsNormalScene(int scene) => scene < FirstSpecialScene;

    public static bool bInNewComerScene()
    {
        // As with the outside scenes, the list is prepared before it is read.
        GameConfigManager.InitNewComerScene();
        return GameConfigManager.newComerScene!.Contains(sceneID);
    }

    public static bool bInBattleGuideScene() => sceneID == GameConfigManager.GetIntVal("BattleGuideScene");
    public static bool bInTowerScene() => sceneID == GameConfigManager.GetIntVal("TowerScene");
    public static bool bInJailScene() => sceneID == GameConfigManager.GetIntVal("JailScene");

    /// <summary>
    /// The test of mScene covers the whole list of modes. Without a server scene the answer is
    /// false, even if the table names one of them.
    /// </summary>
    public static bool bInCrossScene() => mScene is not null &&
        GetSceneMode() is SceneMode.CrossPvp or SceneMode.BeastSoulScene or SceneMode.CrossGenieBattle or SceneMode.ChaosBattleScene;

    public static bool bInSingleZoneScene() => mScene is not null &&
        GetSceneMode() is SceneMode.SingleStarsPalace or SceneMode.SingleGold or SceneMode.SingleBoss or SceneMode.SingleServant;

    /// <summary>
    /// Reads the mode stored at entry, unlike the two above, and leaves out SingleBoss, so it isn't
    /// the same question as bInSingleZoneScene.
    /// </summary>
    public static bool bInDailyZone() => mode is SceneMode.SingleGold or SceneMode.SingleServant;
}
