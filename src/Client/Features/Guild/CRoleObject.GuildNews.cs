/*
 * Takes in what the server tells of the guild, stores it in the role's fields and then tells the
 * listeners of that kind, so that they find the new values when they are called. Some methods read
 * a ValueList from a given position on, where the order of reads is the format; others get their
 * values ready. Those that write through Guild create guildInfo if there is none, so these
 * messages may come in any order. Buildings, skills and treasures are cleared and filled again by
 * each full message, while single changes touch one entry.
 */
using static Vela.Client.GuildBuildingType;

namespace Vela.Client;

public partial class CRoleObject // what the server tells of the guild, as it comes in
{
    /// <summary>The guild's state; what it had begins anew where it has gone with the world.</summary>
    GuildInfo Guild => guildInfo ??= new();

    public void SetGuildInfo(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        // Both readers move the same position on, so the assignments below must keep the order of
        // the reply: a tuple's right side is evaluated from left to right.
        int Number() => reply.GetInt32(at++, 0);
        string Text() => reply.GetWideStr(at++, "");
        var info = Guild;
        (info.guildName, info.captainName, info.level, info.num, info.maxNum) = (Text(), Text(), Number(), Number(), Number());
        (info.Announcement, info.maxContribution, info.applyNum, info.selfGuildPosition, info.rank) = (Text(), Number(), Number(), Number(), Number());
        (info.declaration, info.guildPower, info.fireCount, info.guildCreateTime) = (Text(), Number(), Number(), reply.GetInt64(at++, 0));
        // One value is passed over here, and one before each name below: counted from the first
        // value as 0, the names stand at 16, 18, 20, 22 and 24.
        at++;
        info.positionNickName ??= new string[5];
        for (var position = 0; position < info.positionNickName.Length; position++)
        {
            at++;
            info.positionNickName[position] = Text();
        }
        guildInfoCallBack.ExecuteCalls([]);
    }

    public void SetGuildSetInfo(Args? args)
    {
        if (args is not [ValueList reply, int at])
            return;
        // Moves on before it reads, unlike the reader in SetGuildInfo: the value at the given
        // position is skipped and autoAgree comes from the one after it.
        int Number() => reply.GetInt32(++at, 0);
        var info = Guild;
        (info.autoAgree, info.limitLevelMin, info.limitLevelMax, info.limitPower) = (Number(), Number(), Number(), Number());
        (info.danceOpenState, info.danceDestine, info.maintainState) = (Number(), Number(), Number());
        guildSetInfoCallBack.ExecuteCalls([]);
    }

    public void SetGuildNumInfo(Args? args)
    {
        if (args is [ValueList reply, int at])
            SetGuildNumInfo(GuildNumType.GUILD_NUM_CAPITAL, reply.GetInt32(at + 1, 0));
    }

    public void SetGuildNumInfo(GuildNumType type, int value)
    {
        var info = Guild;
        // The switch is there for its assignments, its result is dropped. Another type changes
        // nothing, yet listeners are still called.
        _ = type switch
        {
            GuildNumType.GUILD_NUM_CAPITAL => info.guildCapital = value,
            GuildNumType.GUILD_NUM_ANDINGDU => info.guildStable = value,
            GuildNumType.GUILD_NUM_FANRONGDU => info.guildProsperity = value,
            GuildNumType.GUILD_NUM_XINGDONGLI => info.guildActionPoint = value,
            GuildNumType.GUILD_NUM_JIANKANDU => info.guildHealthDegree = value,
            _ => 0,
        };
        guildNumInfoCallBack.ExecuteCalls([]);
    }

    /// <summary>
    /// Counts come one per call; listeners hear of them once, with the call that has bEnd set. That
    /// call may carry None and so store nothing.
    /// </summary>
    public void SetGuildNumCountInfo(GuildNumType type, int count, bool bEnd)
    {
        if (type != GuildNumType.None)
            dicGuildNumBuyCount[type] = count;
        if (bEnd)
            guildNumBuyInfoCallBack.ExecuteCalls([]);
    }

    public void SetGuildBuildInfo(Args? args)
    {
        if (args is not [ValueList reply, int start])
            return;
        // Puts a fresh entry for each of the four buildings first, so that one the reply leaves
        // out still has an entry.
        ResetDicGuildBuildingInfo();
        // Type and level come in pairs, and a lone value at the end is ignored: with start 2 and a
        // count of 7, pairs are read at 2 and 4.
        for (var at = start; at + 2 <= reply.GetCount(); at += 2)
        {
            var type = (GuildBuildingType)reply.GetInt32(at, 0);
            dicGuildBuildingInfo![type] = new(type) { buildLevel = reply.GetInt32(at + 1, 0) };
        }
        guildBuildInfoCallBack.ExecuteCalls([]);
    }

    public void ResetDicGuildBuildingInfo()
    {
        dicGuildBuildingInfo ??= [];
        dicGuildBuildingInfo.Clear();
        foreach (var type in (ReadOnlySpan<GuildBuildingType>)[BUILD_BUILDING_TYPE_MAIN_HOUSE, BUILD_BUILDING_TYPE_OFFICE, BUILD_BUILDING_TYPE_BANK, BUILD_BUILDING_TYPE_COLLEGE])
            dicGuildBuildingInfo[type] = new(type);
    }

    public void OnGuildBuildLvup(GuildBuildingType type, int level, int guildCaptial)
    {
        // A building can be raised before SetGuildBuildInfo has come; the dictionary is null until
        // then.
        if (dicGuildBuildingInfo is null)
            ResetDicGuildBuildingInfo();
        dicGuildBuildingInfo![type] = new(type) { buildLevel = level };
        // Funds are kept only where the guild is already known; this doesn't create guildInfo as
        // Guild would.
        if (guildInfo is not null)
            guildInfo.guildCapital = guildCaptial;
        guildBuildLevelUpCallback.ExecuteCalls([type]);
    }

    public void SetGuildSkillInfo(ValueList reply, int start)
    {
        dicGuildSkills.Clear();
        for (var at = start; at + 2 <= reply.GetCount(); at += 2)
            dicGuildSkills[reply.GetInt32(at, 0)] = new() { skillID = reply.GetInt32(at, 0), skillLevel = reply.GetInt32(at + 1, 0) };
        // Listeners get a list of their own, so the dictionary can change later without disturbing
        // one who goes through it.
        guildSkillListCallBack.ExecuteCalls([dicGuildSkills.Values.ToList()]);
    }

    public void OnGuildSKillChange(int id, int level)
    {
        // A skill that the last full list didn't have is left out, and nobody is told.
        if (!dicGuildSkills.TryGetValue(id, out var skill))
            return;
        skill.skillLevel = level;
        guildSkillLevelUpCallback.ExecuteCalls([dicGuildSkills.Values.ToList()]);
    }

    public void SetGuildFlag(int flag)
    {
        curGuildFlag = flag;
        guildSysmbolCallback.ExecuteCalls([flag]);
    }

    public void SetGuildTreasureInfo(List<GuildTreasureInfo> treasures)
    {
        dicGuildTreasureInfo.Clear();
        foreach (var treasure in treasures)
            dicGuildTreasureInfo[treasure.type] = treasure.count;
        guildTreatureCallBack.ExecuteCalls([]);
    }

    /// <param name="index">1 while somebody waits to be let in.</param>
    public void SetGuildApplyState(int index)
    {
        BApplyState = index == 1;
        guildRedPointApplyCallBack.ExecuteCalls([index]);
    }

    public void SetImpeachState(int state, int curNeedNum, int cost)
    {
        (impeachInfo.state, impeachInfo.needNum, impeachInfo.cost) = (state, curNeedNum, cost);
        // State 1 brings only the number needed and the cost; the names, the present count and the
        // time left are asked for here and arrive through SetImpeachProgress.
        if (state == 1)
            MessageHandler.OnLogicGuildImpeachProgress();
        guildImpeachStateInfoCallBack.ExecuteCalls([]);
    }

    public void SetImpeachProgress(string name, string captainName, int curNum, int time, int needNum)
    {
        (impeachInfo.impeachName, impeachInfo.captainName, impeachInfo.curNum, impeachInfo.surplusTime, impeachInfo.needNum) = (name, captainName, curNum, time, needNum);
        guildImpeachProgressCallBack.ExecuteCalls([]);
    }

    /// <summary>
    /// The count goes back to 0 both when a raid starts and when it ends.
    /// </summary>
    public void OnGuildRaidState(bool b)
    {
        (BStartGuildRaid, GuildRaidCount) = (b, 0);
        guildRaidStateCallback.ExecuteCalls([b]);
    }

    /// <summary>
    /// A count implies that the raid is on, so it counts as started even if no OnGuildRaidState
    /// came before.
    /// </summary>
    public void OnGuildRaidCount(int count)
    {
        (BStartGuildRaid, GuildRaidCount) = (true, count);
        guildRaidCountCallback.ExecuteCalls([count]);
    }

    /// <summary>
    /// Only the first value is kept; the second reaches listeners through the call alone.
    /// </summary>
    public void OnGuildSalaryCount(int value1, int value2)
    {
        LastWeekGD = value1;
        guildWeeklyDonateCallback.ExecuteCalls([value1, value2]);
    }

    /// <summary>What the bank of the guild gives for signing in.</summary>
    public void ShowGuildSignReward()
    {
        // The reward hangs on the bank's level; without a row for it no panel opens.
        if (TemplateManager.GetTemplateData<GuildBankLvConfigData>()?.GetTemplate(GetBuildLevel(BUILD_BUILDING_TYPE_BANK)) is { } row)
            RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToList(row.SignInReward, 1, 1, 1, 1));
    }

    public static void QueryGuildInfoByName(string guildName) => MessageHandler.OnLogicThirdGuildInfo(guildName);
}
