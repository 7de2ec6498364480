/*
 * Keeps track of which guild holds which place of the night city, sends the flag requests, and
 * tells the guild's chat when a flag is struck, falls or is raised. QuerySceneFlag asks for the
 * holders; the answer refills sceneFlagDic and then calls SceneFlagCallBack, so panels subscribe
 * first, ask, and read the dictionary when called. Both callbacks are static and outlive a panel,
 * which must take its handler off when it leaves. News about a place is dropped if
 * NightCityPointData has no row for it.
 */
using System.Globalization;
using static Vela.Client.ChatModule;
using UrlType = Vela.Client.ChatUrl.UrlType;

namespace Vela.Client;

public static partial class MessageHandler // the flags of guilds in the night city
{
    /// <summary>A guild's flag in the night city.</summary>
    public sealed class SceneFlagInfo
    {
        /// <summary>
        /// Matches the ID of a TplNightCityPoint, and is the key under which the flag is kept in
        /// sceneFlagDic.
        /// </summary>
        public int id;
        public string guildName = "";
        public int flagType;
    }

    /// <summary>The same as its own guild knows it.</summary>
    public sealed class GuildFlagInfo
    {
        public int id, flagType, coolDowm;
        public float hp;
        public int time;
    }

    /// <summary>Who holds the places of the night city, by the number of the place.</summary>
    public static readonly Dictionary<int, SceneFlagInfo> sceneFlagDic = [];
    /// <summary>Called once the flags of a scene have come.</summary>
    public static Action? SceneFlagCallBack;
    /// <summary>Gets the place where the player's guild has taken its flag back.</summary>
    public static Action<int>? RetreatFlagCallBack;

    /// <summary>
    /// The kind goes first and the numbers follow in the order given: DropFlagPos(7, 1) sends the
    /// kind, 7, 1. Requests without numbers send the kind alone.
    /// </summary>
    static void SendFlag(GuildFlagC2SMsg what, params Args numbers) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, [(int)what, .. numbers]);

    /// <summary>Raises a flag of the role's guild.</summary>
    public static void DropFlagPos(int posID, int flagType) => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_OCCUPY_FLAG, posID, flagType);
    /// <summary>
    /// Its answer comes later through GetSceneFlagCallBack; until then sceneFlagDic still holds
    /// what was known before.
    /// </summary>
    public static void QuerySceneFlag() => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_QUERY_SCENE_FLAG);
    public static void QueryGuildFlag() => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_QUERY_GUILD_FLAG);
    public static void RecycleFlag(int flagType) => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_DESTORY_GUILD_FLAG, flagType);
    public static void OnLogicAcceptNCFlagAward() => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_TAKE_BOX_REWARD);
    public static void OnLogicAskGuildFlag() => SendFlag(GuildFlagC2SMsg.GF_C2S_MSG_TIP_PUT_FLAG);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_GUILD_FLAG)]
    static void GuildFlagCallBack(int id, ValueList args, object? context)
    {
        // A message without a readable kind counts as -1 instead of 0.
        switch ((GuildFlagS2CMsg)args.GetInt32(0, -1))
        {
            case GuildFlagS2CMsg.GF_S2C_MSG_REV_SCENE_FLAG:
                GetSceneFlagCallBack(args, 1);
                break;
            case GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_BE_DAMAGE:
                if (NightCityPointData.GetTpl(args.GetInt32(1, 0)) is not { } struck)
                    return;
                // Both healths are read as 64-bit numbers, and become a share from what is left
                // and the most there can be.
                var share = ShareOf(args.GetInt64(3, 0), args.GetInt64(4, 0));
                TellGuild(struck, TextOfShare(share), PlaceOf(struck));
                // SetFlagHp accepts exactly an int and a float in this order. Another type for
                // either, such as a double for the share, would make it return without showing
                // anything.
                ObjectManager.mRole?.mPlayerMainPanel.Alive()?.SetFlagHp([struck.ID, share]);
                break;
            case GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_DEAD:
                if (NightCityPointData.GetTpl(args.GetInt32(1, 0)) is not { } fallen)
                    return;
                TellGuild(fallen, "NightCityFlag_Dead", PlaceOf(fallen));
                ObjectManager.mRole?.mPlayerMainPanel.Alive()?.HideFlagHp();
                QueryGuildFlag();
                break;
            case GuildFlagS2CMsg.GF_S2C_MSG_GUILD_FLAG_TAKE_BACK:
                RetreatFlagSuccess(args, 1);
                break;
            case GuildFlagS2CMsg.GF_S2C_MSG_PUT_GUILD_FLAG_SUC:
                // Here the place is the third value, because the second is a name that the chat
                // line mentions.
                if (NightCityPointData.GetTpl(args.GetInt32(2, 0)) is not { } raised)
                    return;
                // The name stands before the scene and the two coordinates, so it is the first
                // value of this text, whereas the texts for damage and loss begin with the scene.
                TellGuild(raised, "NightCityFlag_Put", [args.GetWideStr(1, ""), .. PlaceOf(raised)]);
                QueryGuildFlag();
                break;
        }
    }

    static void GetSceneFlagCallBack(ValueList args, int index)
    {
        // The answer replaces what was known. A place that isn't in it has no entry afterwards,
        // and the panels read that as held by nobody.
        sceneFlagDic.Clear();
        // Fields are read in the order in which they are written here, so that order must stay the
        // one of the message: id, guild name, kind of flag. If a place comes twice, the later row
        // wins.
        foreach (var flag in new ValueReader(args, index).Rows(static row => new SceneFlagInfo { id = row.Int(), guildName = row.WideText(), flagType = row.Int() }))
            sceneFlagDic[flag.id] = flag;
        // Called after the last row is stored, since the listeners read the dictionary at once.
        SceneFlagCallBack?.Invoke();
    }

    /// <summary>
    /// Listeners get the number that the server sent; PointInfoPanel then asks for the holders
    /// again.
    /// </summary>
    static void RetreatFlagSuccess(ValueList args, int index) => RetreatFlagCallBack?.Invoke(args.GetInt32(index, 0));

    /// <summary>What is left of a flag, in hundredths. One that never had any health has none left.</summary>
    public static float ShareOf(long now, long most) => most <= 0 ? 0 : MathF.Round((float)now / most * 100) / 100;

    /// <summary>
    /// From .2 on the usual text, from .1 up to .2 the one for 20, below that the one for 10. With
    /// 150 of 1000 left the share is .15 and "NighCity_Behurt_20" is chosen; 196 of 1000 is rounded
    /// to .2 first and still gets the usual text.
    /// </summary>
    public static string TextOfShare(float share) => share >= .2f ? "NighCity_Behurt" : share >= .1f ? "NighCity_Behurt_20" : "NighCity_Behurt_10";

    /// <summary>
    /// The link separates its values with commas. In a culture that writes 12.5 as "12,5" a
    /// coordinate would fall apart into two values, so the culture is fixed.
    /// </summary>
    static string Plain(float number) => number.ToString(CultureInfo.InvariantCulture);
    static Args PlaceOf(TplNightCityPoint point) => [GetString(point.SceneID, StringType.SceneName), Plain(point.flagPos.X), Plain(point.flagPos.Z)];

    /// <summary>A line in the guild's chat that leads there.</summary>
    static void TellGuild(TplNightCityPoint point, string text, Args about)
    {
        // Added after Local has put in its values, so this placeholder is still there for AddUrl.
        const string link = "{0}", colour = TextColors.Link;
        AddUrl(UrlAddWay.AddToChatPanel, UrlType.FindRoad, Local(text, about) + link,
            $"{(int)UrlType.FindRoad},{point.SceneID},{Plain(point.flagPos.X)},{Plain(point.flagPos.Z)}", Local("WorldBoss_ClickGoto"), colour, ChatType.Guild);
    }
}
