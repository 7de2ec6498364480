/*
 * Works out the text and the colour of a plate from the state of its entity. Of and ColorOf branch
 * on the class of the entity; for an NPC the script name of its template decides further, in OfNpc
 * and ColorOfNpc. Colours of other players weigh the kind of scene, team, guild and crime against
 * the own role, ObjectManager.mRole. A GenieFlagNpc takes both text and colour from WordsOf, so
 * that the two agree.
 */
using static Vela.Client.CampManager;

namespace Vela.Client;

/// <summary>What stands over an entity, and in which colour: friend and enemy can be told by it.</summary>
public static partial class PlateNames
{
    const int FreeForAll = 450, WithoutNation = 10, Builders = 259;

    static readonly Color Hostile = Color.FromBytes(255, 47, 30), Own = Color.FromBytes(90, 227, 48), OutsideFoe = Color.FromBytes(178, 48, 48),
        Wanted = Color.FromBytes(249, 163, 216), Companion = Color.FromBytes(0, 223, 255), Grey = Color.FromBytes(128, 128, 128),
        FriendsGround = Color.FromBytes(40, 110, 235, 165), FoesGround = Color.FromBytes(225, 35, 25, 165);

    /// <summary>The mirrored object is there.</summary>
    public static string Of(CGameObject o) => o switch
    {
        CNpcObject { mNpcInfo: { } kind } npc => OfNpc(npc, kind),
        CRoleObject or CPlayerObject when GameSceneManager.bInCrossScene() && ServerStateManager.GetInfoById(o.serverID.ToString()) is { } server => $"{o.Name} 【{server.AliasName}】",
        _ => o.Name,
    };

    static string OfNpc(CNpcObject o, NpcTpl kind)
    {
        if (kind.sScript is "PlayerNpc" or "WorshipNpc")
            return o.Name;
        if (kind.sScript == "GuildFlagNpc")
            return o.mstrGuildName;
        // With kind 1234 and the name "1234" this fails, and the name is made from the avatar
        // below.
        if (kind.sScript == "ServantNpc" && o.Name.Length > 0 && o.Name != o.mConfig.ToString()) // some servers call everybody by the number of its kind
            return Local("PlayerHeadPanel_RoleName", o.masterName, o.Name); // its master has given it a name
        // A skin name "A,B" gives A and B to the pattern; without a comma the master's name and
        // the whole string go in.
        if (kind.sScript == "ServantNpc")
            return GetString(o.servantAvatarID, StringType.ElementSkinName).Split(',') is [var first, var second, ..]
                ? Local("PlayerHeadPanel_RoleName", first, second) : Local("PlayerHeadPanel_RoleName", o.masterName, GetString(o.servantAvatarID, StringType.ElementSkinName));
        var name = GetString(o.mConfig, StringType.NpcName);
        // For scripts not listed, a level above 0 is added: "Wolf" at 12 becomes "Wolf [Lv12]", at
        // 0 it stays "Wolf". An empty name stays empty and doesn't turn into a bare level.
        return kind.sScript switch
        {
            "ConvoyNpc" or "EscortNpc" => o.ConvoyPlayer + name,
            "CustomNpc" => o.RandomName,
            "BuilderNpc" when kind.NpcType == Builders => GuildOfScene(),
            "PetBabyNpc" => $"{name} [Lv{kind.Level}]",
            "BullNpc" => Local("PlayerHeadPanel_RoleName2", o.masterName, name),
            "FunctionNpc" or "ChickNpc" => name,
            "GenieFlagNpc" => WordsOf(o).Text, // whose it is says more than its name
            _ => o.ReadInt("Level") is > 0 and var level && name.Length > 0 ? $"{name} [Lv{level}]" : name,
        };
    }

    static string GuildOfScene()
    {
        var guild = "";
        // Without a scene the call is skipped and the empty text is returned.
        GameSceneManager.mScene?.QueryPropString("OccupyGuild", ref guild);
        return guild;
    }

    public static Color ColorOf(CGameObject? o) => o switch
    {
        CRoleObject => o.IsRedName ? Hostile : o.IsGrayName ? Grey : Own,
        CPlayerObject player => ColorOfPlayer(player),
        CNpcObject { mNpcInfo: { } kind } npc => ColorOfNpc(npc, kind),
        _ => Color.White,
    };

    /// <summary>The colour of the ground below whoever fights in a battle of two sides.</summary>
    public static Color? SideOf(CGameObject o) =>
        o is not (CPlayerObject { IsDead: false } or CRoleObject) || GetSceneType() != SceneAttackType.SCENE_ATTACK_CAMP ? null : o is not CRoleObject && IsFoe(ObjectManager.mRole, o) ? FoesGround : FriendsGround;

    /// <summary>
    /// Grey is asked first and wins when both flags are set.
    /// </summary>
    static Color ByCrime(CGameObject o, Color otherwise) => o.IsGrayName ? Grey : o.IsRedName ? Hostile : otherwise;

    static Color ColorOfPlayer(CPlayerObject o)
    {
        var role = ObjectManager.mRole;
        var isMate = bInSameTeam(role, o);
        var usual = isMate ? Companion : Color.White;
        // Here the guild alone decides, before scene type, team or crime can.
        if (GameSceneManager.GetSceneMode() == SceneMode.BeastSoulScene)
            return bSameGuild(role, o) ? Own : Hostile;
        // The first arm that fits wins. A public scene asks for chase and duel before crime, so
        // such an opponent is Hostile even with a grey name. Scene 450 goes by crime even if its
        // type is SCENE_ATTACK_ALL, because its arm stands above that one.
        return GetSceneType() switch
        {
            SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE => bChase(role, o) || IsDuel(role, o) ? Hostile : ByCrime(o, usual),
            _ when GameSceneManager.sceneID == FreeForAll => ByCrime(o, usual),
            SceneAttackType.SCENE_ATTACK_ALL => isMate || !GameSceneManager.IsNightCity() || o.CantBeAttack ? usual : Hostile,
            _ => IsFoe(role, o) ? Hostile : usual,
        };
    }

    static Color ColorOfNpc(CNpcObject o, NpcTpl kind)
    {
        var role = ObjectManager.mRole;
        // These scripts settle their colour before IsFoe is asked; a script not listed here falls
        // through to the test of friend or foe.
        switch (kind.sScript)
        {
            case "ServantNpc":
                // The length test keeps a servant without a master from matching a role whose name
                // is empty.
                return o.masterName.Length > 0 && o.masterName == role?.Name ? Own : Color.White;
            case "ConvoyNpc" or "EscortNpc":
                return o.ConvoyPlayer is { Length: > 0 } player && player == role?.Name ? Own : Color.White;
            case "PuppetNpc":
                var wanted = "";
                // A partial method like this may have no body, and the call then vanishes: wanted
                // stays empty, and the length test below gives white.
                FindWanted(ref wanted);
                return o.Nation != WithoutNation && wanted.Length > 0 && o.Name == wanted ? Wanted : Color.White;
            case "MultiArenaNpc":
                // Without a role the comparison with true fails, which gives Hostile.
                return role?.teamMemberRecordData.CheckTeamMember(o.Name) == true ? Companion : Hostile;
            case "CustomNpc" or "PatrolNpc" or "BullNpc":
                return Color.White;
            case "GenieFlagNpc":
                return WordsOf(o).Color;
        }
        if (!IsFoe(role, o))
            return Color.White;
        if (kind.sScript != "PlayerNpc")
            return GameSceneManager.IsSceneInOutside() ? OutsideFoe : Hostile;
        // In a public scene a foe with this script stays white unless it has a red name, has
        // bKidnap set or is of another camp; in other scenes it is Hostile.
        return GetSceneType() != SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE || o.IsRedName || o.bKidnap || o.mCamp != role?.mCamp ? Hostile : Color.White;
    }

    static (string Text, Color Color) WordsOf(CNpcObject flag)
    {
        // Empty text and white stand if FindWordsOfFlag changes nothing.
        var words = ("", Color.White);
        FindWordsOfFlag(flag, ref words);
        return words;
    }

    /// <summary>Who holds the flag of a battle.</summary>
    static partial void FindWordsOfFlag(CNpcObject flag, ref (string Text, Color Color) words);

    /// <summary>Whom a bounty of the role is about.</summary>
    static partial void FindWanted(ref string name);
}

public partial class CNpcObject // what its name is made of
{
    /// <summary>Whose goods it carries.</summary>
    internal string ConvoyPlayer => ReadWide("ConvoyPlayer");
    /// <summary>Some pretend to be anybody, and stay with it.</summary>
    internal string RandomName => field ??= RandomNameData.RandomName(1, true);
}
