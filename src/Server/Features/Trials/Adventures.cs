using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // what it passes with its team
{
    const string AdventuresToday = DataViewRecordNameDefine.teamInsChallengeRecordData, PerfectAdventures = DataViewRecordNameDefine.teamInsPerfectRecordData,
        AdventureThings = DataViewRecordNameDefine.teamInsDropRecordData;
    const int TimesUsed = 1, TimesBought = 2, TimesByItems = 3, Perfect = 0;

    /// <summary>The last one; it may be over.</summary>
    internal Adventure? Adventure { get; set; }

    /// <summary>It is somewhere from where it can go on an adventure.</summary>
    internal bool CanGo => !IsDead && Room is { Run: null };

    internal void TellAdventure(S2C_TeamInstance_Sub_Msg message, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, [(int)message, .. arguments]);

    [Schema]
    static void DeclareAdventures(ServerSchema schema)
    {
        schema.AddRecord(AdventuresToday, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(PerfectAdventures, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(AdventureThings, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareAdventures()
    {
        foreach (var record in (ReadOnlySpan<string>)[AdventuresToday, PerfectAdventures, AdventureThings])
            Record(record);
    }

    [NewDay]
    void RestFromAdventures() => Record(AdventuresToday).Clear();

    [Ready]
    void JoinAdventure() => Adventure?.Welcome(this);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY)]
    void BeginAdventure(ValueList args)
    {
        const int together = 1;
        var type = (TeamInstanceType)args.GetInt32(1, 0);
        Player[] players = args.GetInt32(3, 0) == together && Team is { } team ? [.. team.Members] : [this];
        if (FindAdventure(type, args.GetInt32(2, 0)) is not { } kind)
            Notify(AdventureNotice.Unknown);
        else if (players[0] != this)
            Notify(AdventureNotice.NotLeader);
        else if (players.Any(static player => player.Adventure is { IsOver: false, IsAsking: true }))
            Notify(AdventureNotice.Asked);
        else if (Array.Find(players, player => player.Level < kind.OpenLevel) is { } young)
            Notify(AdventureNotice.LevelTooLow, new WideStr(young.Name), kind.OpenLevel);
        else if (Array.Find(players, player => player.HasClient && player.TimesLeft(type, kind) <= 0) is { } tired)
            Notify(AdventureNotice.NoneLeft, new WideStr(tired.Name));
        else if (Array.Find(players, static player => !player.CanGo) is { } busy)
            Notify(AdventureNotice.CantCome, new WideStr(busy.Name));
        else
            _ = new Adventure(type, kind, this, players);
    }

    /// <summary>Those that go in stages.</summary>
    TeamInstaceStagesTpl? FindAdventure(TeamInstanceType type, int id) => type switch
    {
        TeamInstanceType.Team_Boss => World.Tables.Get<TeamInstaceBossData>().GetTemplate(id, allowNull: true),
        _ => null,
    };

    int TimesLeft(TeamInstanceType type, TeamInstaceStagesTpl kind)
    {
        var free = type == TeamInstanceType.Team_Boss ? Constant("TrialLandMaxNum") : kind.FreeTime;
        return Record(AdventuresToday).FindRow((int)type) is >= 0 and var row && Record(AdventuresToday).GetRow(row)! is var times
            ? free + times.GetInt32(TimesBought, 0) + times.GetInt32(TimesByItems, 0) - times.GetInt32(TimesUsed, 0)
            : free;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_AGREE)]
    void AnswerAdventure(ValueList args) => Adventure?.Answer(this, agrees: args.GetInt32(1, 1) == 0);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_QUIT)]
    void LeaveAdventure(ValueList args) => Adventure?.Leave(this);

    /// <summary>It was there when the last foe gave up. Only this costs one of the day's times.</summary>
    internal void PassAdventure(Adventure adventure, int grade)
    {
        var (type, kind) = ((int)adventure.Type, adventure.Kind);
        var times = Record(AdventuresToday);
        if (times.FindRow(type) is not (>= 0 and var row))
            row = times.AddRow(type, 0, 0, 0);
        times.SetInt(row, TimesUsed, times.GetRow(row)!.GetInt32(TimesUsed, 0) + 1);
        var perfect = Record(PerfectAdventures);
        if (grade == Perfect && !Enumerable.Range(0, perfect.GetRowCount()).Any(i => perfect.GetRow(i)!.GetInt32(0, 0) == type && perfect.GetRow(i)!.GetInt32(1, 0) == kind.ID))
            perfect.AddRow(type, kind.ID);
        var things = Record(AdventureThings);
        things.Clear();
        foreach (var (item, count) in Amounts(World.Tables.Get<RewardData>().GetTemplate(kind.RewardID)!.Items))
            things.AddRow(item, (long)count, 0, 0);
        Notify(AdventureNotice.Passed, "SABCD"[grade].ToString());
        GiveReward(kind.RewardID);
        Did(new Trying("trial"));
        if (adventure.Type == TeamInstanceType.Team_Boss)
            Did(new Join(DailyActivities.Trials));
        TellAdventure(S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, kind.RewardID, grade, type);
    }
}

public sealed partial class ScriptedPlayer // comes along
{
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE)]
    void AgreeToAdventure(Args arguments) => World.After(1 + World.Random.NextDouble(), () => Adventure?.Answer(this, agrees: true));
}
