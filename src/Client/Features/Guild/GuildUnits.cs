namespace Vela.Client;

// Rows of guild messages. Those that both sides know of write and read themselves.

/// <summary>The player's own guild, as far as the server has told of it.</summary>
public sealed class GuildInfo
{
    public string? guildName, captainName, declaration;
    public string Announcement = "";
    public int level, num, maxNum, maxContribution, applyNum, rank, guildPower;
    /// <summary>A <see cref="GuildPosition"/>; 10 until the server has told it.</summary>
    public int selfGuildPosition = 10;
    /// <summary>Members whom the guild has sent away.</summary>
    public int fireCount;
    /// <summary>1: whoever is within the limits is let in at once.</summary>
    public int autoAgree;
    public int limitLevelMin, limitLevelMax, limitPower;
    public int danceOpenState, danceDestine, maintainState;
    public int guildCapital, guildStable, guildProsperity, guildActionPoint, guildHealthDegree;
    public int devoteSilver;
    public long treatureTime;
    /// <summary>In the server's seconds.</summary>
    public long guildCreateTime;
    /// <summary>The guild's own titles by <see cref="GuildPosition"/>; an empty one has the usual name.</summary>
    public string[]? positionNickName;
}

public sealed class GuildBuildUnit
{
    public GuildBuildingType buildType;
    public int buildLevel;

    public GuildBuildUnit() { }
    public GuildBuildUnit(GuildBuildingType type) => buildType = type;

    GuildBuildingLevelUpConfigTpl? tpl;

    /// <summary>Its row at the level that it had when this was first asked for.</summary>
    public GuildBuildingLevelUpConfigTpl? Tpl => tpl ??= GuildBuildingLevelUpConfigData.GetTpl((int)buildType, buildLevel);
}

public sealed class GuildSkillUnit
{
    public int skillID, skillLevel;
}

public sealed class GuildLogUnit
{
    /// <summary>A row of <see cref="SystemInfoData"/>.</summary>
    public int logID;
    /// <summary>In the server's seconds.</summary>
    public long time;
    public GuildLogType type;
    /// <summary>What belongs into the text, with commas between.</summary>
    public string content = "";

    public Args Write() => [(int)type, logID, time, new WideStr(content)];

    public static IEnumerable<GuildLogUnit> ReadAll(ValueList args, int first)
    {
        for (var at = first; at + 4 <= args.GetCount(); at += 4)
            yield return new() { type = (GuildLogType)args.GetInt32(at, 0), logID = args.GetInt32(at + 1, 0), time = args.GetInt64(at + 2, 0), content = args.GetWideStr(at + 3, "") };
    }
}

/// <summary>How far members are with putting another one in their leader's place.</summary>
public sealed class GuildImpeachInfo
{
    /// <summary>1 while it goes on.</summary>
    public int state;
    public int cost;
    public string impeachName = "", captainName = "";
    /// <summary>Votes so far, votes needed, and seconds left.</summary>
    public int curNum, needNum, surplusTime;
}

public sealed class GuildTreasureInfo
{
    public GuildRareTreasureType type = GuildRareTreasureType.None;
    public int count;
}

public sealed class GuildMemberUnit : IComparable<GuildMemberUnit>
{
    const int Columns = 12;

    /// <summary>A <see cref="GuildPosition"/>.</summary>
    public int guildPosition;
    public string name = "", headIcon = "";
    public int level, jobPosition, sex, maxContribution, fight, offlinehours, online, vipLevel;

    public Args Write() =>
        [guildPosition, new WideStr(name), sex, level, jobPosition, maxContribution, fight, online, offlinehours, 0, vipLevel, headIcon];

    /// <param name="first">Where the first row begins.</param>
    /// <param name="count">How many there are; it reads no further than the list goes.</param>
    public static IEnumerable<GuildMemberUnit> ReadAll(ValueList args, int first, int count)
    {
        for (var at = first; count-- > 0 && at + Columns <= args.GetCount(); at += Columns)
            yield return new()
            {
                guildPosition = args.GetInt32(at, 0), name = args.GetWideStr(at + 1, ""), sex = args.GetInt32(at + 2, 0), level = args.GetInt32(at + 3, 0),
                jobPosition = args.GetInt32(at + 4, 0), maxContribution = args.GetInt32(at + 5, 0), fight = args.GetInt32(at + 6, 0), online = args.GetInt32(at + 7, 0),
                offlinehours = args.GetInt32(at + 8, 0), vipLevel = args.GetInt32(at + 10, 0), headIcon = args.GetString(at + 11, ""),
            };
    }

    /// <summary>The leader first; among equals the stronger.</summary>
    public int CompareTo(GuildMemberUnit? other) => other is null ? 1
        : (guildPosition, -level, -fight, -maxContribution).CompareTo((other.guildPosition, -other.level, -other.fight, -other.maxContribution));
}

/// <summary>Somebody who would like to join.</summary>
public sealed class GuildApplyMemberUnit
{
    const int Columns = 8;

    public string name = "", headIcon = "";
    public int level, jobPosition, sex, fight, online, vipLevel;

    public Args Write() => [new WideStr(name), sex, level, jobPosition, fight, online, headIcon, vipLevel];

    public static IEnumerable<GuildApplyMemberUnit> ReadAll(ValueList args, int first, int count)
    {
        for (var at = first; count-- > 0 && at + Columns <= args.GetCount(); at += Columns)
            yield return new()
            {
                name = args.GetWideStr(at, ""), sex = args.GetInt32(at + 1, 0), level = args.GetInt32(at + 2, 0), jobPosition = args.GetInt32(at + 3, 0),
                fight = args.GetInt32(at + 4, 0), online = args.GetInt32(at + 5, 0), headIcon = args.GetString(at + 6, ""), vipLevel = args.GetInt32(at + 7, 0),
            };
    }
}

/// <summary>A row in the list of all guilds.</summary>
public sealed class GuildListUnit
{
    const int Columns = 11;

    public int rank, level, num, maxNum, captainLevel, guildPower, guildFlag;
    public string guildName = "", captainName = "", declaration = "";
    /// <summary>1 while the player waits for an answer of this guild.</summary>
    public int apply;
    /// <summary>When the player last asked to join it or took that back, and hasn't heard yet; 0 otherwise.</summary>
    public float clickPoint;

    public Args Write() =>
        [rank, new WideStr(guildName), level, new WideStr(captainName), captainLevel, maxNum, num, apply, new WideStr(declaration), guildPower, guildFlag];

    public static IEnumerable<GuildListUnit> ReadAll(ValueList args, int first)
    {
        for (var at = first; at + Columns <= args.GetCount(); at += Columns)
            yield return new()
            {
                rank = args.GetInt32(at, 0), guildName = args.GetWideStr(at + 1, ""), level = args.GetInt32(at + 2, 0), captainName = args.GetWideStr(at + 3, ""),
                captainLevel = args.GetInt32(at + 4, 0), maxNum = args.GetInt32(at + 5, 0), num = args.GetInt32(at + 6, 0), apply = args.GetInt32(at + 7, 0),
                declaration = args.GetWideStr(at + 8, ""), guildPower = args.GetInt32(at + 9, 0), guildFlag = args.GetInt32(at + 10, 0),
            };
    }
}

/// <summary>Help that members ask of each other.</summary>
public sealed class GuildAssistInfo
{
    public int index, position, curGetCount, maxGetCount;
    public string playerName = "", itemID = "";
}

/// <summary>A boss that the guild can choose, and who has beaten it in how many seconds.</summary>
public sealed class GuildBossInfo
{
    const int Columns = 5;

    /// <summary>1 for the one that the guild has chosen.</summary>
    public int Selected;
    public int BossID, GuildKillTime, ServerkillTime;
    public string ServerKillname = "";

    public Args Write() => [BossID.ToString(), Selected, GuildKillTime, new WideStr(ServerKillname), ServerkillTime];

    public static IEnumerable<GuildBossInfo> ReadAll(ValueList args, int first)
    {
        for (var at = first; at + Columns <= args.GetCount(); at += Columns)
            yield return new()
            {
                BossID = TemplateUtilTools.IntParse(args.GetString(at, "")), Selected = args.GetInt32(at + 1, 0), GuildKillTime = args.GetInt32(at + 2, 0),
                ServerKillname = args.GetWideStr(at + 3, ""), ServerkillTime = args.GetInt32(at + 4, 0),
            };
    }
}

public sealed class GuildTeachUnit
{
    public string uid = "", name = "";
    public int sex, job, level, power;
}

/// <summary>A guild that the player looks at: its own or another one.</summary>
public sealed class ThirdGuildInfo
{
    public string guildName = "", masterName = "", subMasterName = "", anounce = "";
    public int nation, porperity, captial, memberCount, maxCount, townID, power, rank, action, health, level;
    /// <summary>Places of the night city by the number of the guild's flag there.</summary>
    public readonly Dictionary<int, int> dicFlag = [];
    public readonly Dictionary<GuildBuildingType, int> dicBuild = new()
    {
        [GuildBuildingType.BUILD_BUILDING_TYPE_MAIN_HOUSE] = 0, [GuildBuildingType.BUILD_BUILDING_TYPE_COLLEGE] = 0,
        [GuildBuildingType.BUILD_BUILDING_TYPE_OFFICE] = 0, [GuildBuildingType.BUILD_BUILDING_TYPE_BANK] = 0,
    };

    public int GetBuildLevel(GuildBuildingType type) => dicBuild.GetValueOrDefault(type);
    public int GetFlagID(int flag) => dicFlag.GetValueOrDefault(flag, -1);

    /// <summary>The rank counts from 1 here and from 0 in the message.</summary>
    public Args Write() =>
    [
        new WideStr(guildName), nation, porperity, captial, memberCount, new WideStr(masterName), new WideStr(subMasterName), new WideStr(anounce), maxCount, townID,
        dicFlag.Count, .. dicFlag.SelectMany(static flag => new object[] { flag.Key, flag.Value }),
        dicBuild.Count, .. dicBuild.SelectMany(static build => new object[] { (int)build.Key, build.Value }),
        power, rank - 1, action, health,
    ];

    public static ThirdGuildInfo Read(ValueList args, int first)
    {
        var at = first;
        int Number() => args.GetInt32(at++, 0);
        string Text() => args.GetWideStr(at++, "");
        var info = new ThirdGuildInfo
        {
            guildName = Text(), nation = Number(), porperity = Number(), captial = Number(), memberCount = Number(), masterName = Text(), subMasterName = Text(),
            anounce = Text(), maxCount = Number(), townID = Number(),
        };
        for (var left = Number(); left > 0 && at + 1 < args.GetCount(); left--)
            info.dicFlag[Number()] = Number();
        for (var left = Number(); left > 0 && at + 1 < args.GetCount(); left--)
            info.dicBuild[(GuildBuildingType)Number()] = Number();
        (info.power, info.rank, info.action, info.health) = (Number(), Number() + 1, Number(), Number());
        return info;
    }
}
