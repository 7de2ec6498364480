/*
 * Keeps what a player has to do with team adventures: beginning, answering, buying more times and
 * getting the reward. BeginAdventure goes through its checks and creates the adventure that fits,
 * which enters itself as the Adventure of its players; their answers and deeds reach it from
 * there. When it is won, it calls PassAdventure, which spends one of the day's times and gives the
 * reward for stages, or leaves that to PassRaid. Three records hold the state: the times of today,
 * the perfect passes and the finds of the latest adventure.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what it passes with its team
{
    const string AdventuresToday = DataViewRecordNameDefine.teamInsChallengeRecordData, PerfectAdventures = DataViewRecordNameDefine.teamInsPerfectRecordData,
        AdventureThings = DataViewRecordNameDefine.teamInsDropRecordData;
    /// <summary>
    /// The first three are columns of AdventuresToday, after the type in column 0. Perfect is no
    /// column but the best grade.
    /// </summary>
    const int TimesUsed = 1, TimesBought = 2, TimesByItems = 3, Perfect = 0;

    /// <summary>The last one; it may be over.</summary>
    internal Adventure? Adventure { get; set; }

    /// <summary>
    /// The number of the message goes first, before its own arguments.
    /// </summary>
    internal void TellAdventure(S2C_TeamInstance_Sub_Msg message, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, [(int)message, .. arguments]);

    [Schema]
    static void DeclareAdventures(ServerSchema schema)
    {
        schema.AddRecord(AdventuresToday, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(PerfectAdventures, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        // The item, how many of it, and two numbers that Find sets to 0.
        schema.AddRecord(AdventureThings, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareAdventures()
    {
        foreach (var record in (ReadOnlySpan<string>)[AdventuresToday, PerfectAdventures, AdventureThings])
            Record(record);
    }

    /// <summary>
    /// Takes away the times used and also those bought or got by items; the perfect passes stay.
    /// </summary>
    [NewDay]
    void RestFromAdventures() => Record(AdventuresToday).Clear();

    /// <summary>
    /// Reads the type, the ID and whether the team comes along from arguments 1 to 3. The checks
    /// run from top to bottom, and the first that applies gives the only notice, so later ones can
    /// rely on earlier ones: once the couple is checked, for example, this player is known to be
    /// the first.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY)]
    void BeginAdventure(ValueList args)
    {
        const int together = 1;
        var type = (TeamInstanceType)args.GetInt32(1, 0);
        // The first member counts as the leader. Without a team, or without the wish to go
        // together, the player goes alone and nobody else is asked.
        Player[] players = args.GetInt32(3, 0) == together && Team is { } team ? [.. team.Members] : [this];
        // From here on the kind is known. Times left matter only to players with a client and not
        // for secret places, which count their own. A secret place is also of the kind with
        // stages, so it has to be tried before the usual stages. The new object isn't kept here,
        // because its constructor hands it to the players.
        if (FindAdventure(type, args.GetInt32(2, 0)) is not { } kind)
            Notify(AdventureNotice.Unknown);
        else if (players[0] != this)
            Notify(AdventureNotice.NotLeader);
        else if (type == TeamInstanceType.Team_Couple && (players is not [_, var other] || other.Name != Spouse))
            Notify(MarriageNotice.OnlyTwo);
        else if (players.Any(static player => player.Adventure is { IsOver: false, IsAsking: true }))
            Notify(AdventureNotice.Asked);
        else if (Array.Find(players, player => player.Level < kind.OpenLevel) is { } young)
            Notify(AdventureNotice.LevelTooLow, new WideStr(young.Name), kind.OpenLevel);
        else if (SecretZoneOf(kind) is null && Array.Find(players, player => player.HasClient && player.TimesLeft(type, kind) <= 0) is { } tired)
            Notify(AdventureNotice.NoneLeft, new WideStr(tired.Name));
        else if (Array.Find(players, static player => !player.CanGo) is { } busy)
            Notify(AdventureNotice.CantCome, new WideStr(busy.Name));
        else if (SecretZoneOf(kind) is { } zone)
            _ = new SecretPlace(zone, (TeamInstaceStagesTpl)kind, players);
        else if (kind is TeamInstaceStagesTpl stages)
            _ = new StagedAdventure(type, stages, players);
        else if (World.Tables.Get<RaidData>().GetTemplate((int)type, allowNull: true) is { } raid)
            _ = new Raid(type, kind, raid, players);
        else
            Notify(AdventureNotice.Unknown);
    }

    /// <summary>
    /// Found by the same ID as the adventure. BeginAdventure casts such a kind to
    /// TeamInstaceStagesTpl, so a row with IsTeamZone 1 must belong to one with stages.
    /// </summary>
    TplTeamType? SecretZoneOf(TeamInstaceTpl kind) => World.Tables.Get<TeamTypeData>().GetTemplate(kind.ID, allowNull: true) is { IsTeamZone: 1 } zone ? zone : null;

    /// <summary>
    /// Each type has its own table, and Team_Boss has two: an ID in both gives the row of
    /// TeamInstaceBossData. An unknown type or ID gives null, which BeginAdventure answers with a
    /// notice.
    /// </summary>
    TeamInstaceTpl? FindAdventure(TeamInstanceType type, int id) => type switch
    {
        TeamInstanceType.Team_Boss => World.Tables.Get<TeamInstaceBossData>().GetTemplate(id, allowNull: true) ?? World.Tables.Get<TeamSecretData>().GetTemplate(id, allowNull: true),
        TeamInstanceType.Team_Exp => World.Tables.Get<TeamInstaceExpData>().GetTemplate(id, allowNull: true),
        TeamInstanceType.Team_Knowledge => World.Tables.Get<TeamInstaceKnowledgeData>().GetTemplate(id, allowNull: true),
        TeamInstanceType.Team_God => World.Tables.Get<TeamInstaceGodData>().GetTemplate(id, allowNull: true),
        TeamInstanceType.Team_Couple => World.Tables.Get<TeamInstaceCoupleData>().GetTemplate(id, allowNull: true),
        TeamInstanceType.Team_Demon_Palace => World.Tables.Get<TeamInstaceDemonData>().GetTemplate(id, allowNull: true),
        _ => null,
    };

    /// <summary>
    /// A type without a row hasn't been counted today, which makes 0.
    /// </summary>
    int TimesOf(TeamInstanceType type, int column) =>
        Record(AdventuresToday) is var today && today.FindRow((int)type) is >= 0 and var row ? today.GetRow(row)!.GetInt32(column, 0) : 0;

    /// <summary>
    /// With 2 free times, 1 bought, 1 by an item and 3 used, 1 is left. For Team_Boss the free ones
    /// come from a constant, whatever the kind.
    /// </summary>
    internal int TimesLeft(TeamInstanceType type, TeamInstaceTpl kind) =>
        (type == TeamInstanceType.Team_Boss ? Constant("TrialLandMaxNum") : kind.FreeTime) + TimesOf(type, TimesBought) + TimesOf(type, TimesByItems) - TimesOf(type, TimesUsed);

    void CountAdventure(TeamInstanceType type, int column) => Record(AdventuresToday).Count((int)type, column);

    /// <summary>One of the day's times is spent, on its own page and in the list of the day.</summary>
    internal void SpendAdventure(TeamInstanceType type)
    {
        CountAdventure(type, TimesUsed);
        // A type that isn't in the list of the day gives 0, and then only the time is counted.
        if (ActivityOf(type) is not 0 and var activity)
            Did(new Join(activity));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_BUY_CHALLENGE)]
    void BuyAdventure(ValueList args)
    {
        var type = (TeamInstanceType)args.GetInt32(1, -1);
        // Only these two types are for sale; any other gets Null and is refused below.
        var right = type switch { TeamInstanceType.Team_Exp => VipRightType.vip_right_team_exp, TeamInstanceType.Team_God => VipRightType.vip_right_team_god, _ => VipRightType.Null };
        var bought = TimesOf(type, TimesBought);
        // The price is that of the next one: after 2 bought today it asks for the cost of the
        // third. Without a row it is 0, which counts as not for sale.
        var price = World.Tables.Get<TeamInsBuyChallengeData>().GetTemplate((int)type, allowNull: true)?.GetCost(bought + 1) ?? 0;
        // The VIP right is the most that can be bought in a day, so with a right of 2 the third is
        // refused. The time is counted only after the money has been taken.
        if (right == VipRightType.Null || price <= 0 || bought >= (int)VipRight(right))
            Notify(OutingNotice.NotForSale);
        else if (AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -price))
            CountAdventure(type, TimesBought);
        else
            Notify(OutingNotice.TooDear);
    }

    /// <summary>All rewards of today's adventures can be won again.</summary>
    [Command("chances")]
    static void RestByLine(Player player)
    {
        player.RestFromAdventures();
        Vaults.Rest(player);
        Paths.Rest(player);
        player.RestFromSecretPlaces();
    }

    /// <summary>
    /// Here 0 means yes. If the argument is missing, 1 takes its place, and that is a no.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_AGREE)]
    void AnswerAdventure(ValueList args) => Adventure?.Answer(this, agrees: args.GetInt32(1, 1) == 0);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_QUIT)]
    void LeaveAdventure(ValueList args) => Outing?.Leave(this);

    /// <param name="score">The grade, or how many were beaten.</param>
    internal void PassAdventure(TeamInstanceType type, TeamInstaceTpl kind, int score)
    {
        if (kind is TeamInstaceStagesTpl)
            PassStages(type, kind, score);
        else
            PassRaid(type, kind, score);
    }

    /// <summary>Its player moves it, or has it strike.</summary>
    [Deed]
    void TakePart(Trying tried)
    {
        // Only a deed by hand counts, and only in an adventure with stages; StagedAdventure needs
        // it for the best grade.
        if (tried.What == "hand")
            (Adventure as StagedAdventure)?.TakePart(this);
    }

    /// <summary>It was there when the last foe gave up. Only this costs one of the day's times.</summary>
    void PassStages(TeamInstanceType type, TeamInstaceTpl kind, int grade)
    {
        SpendAdventure(type);
        var perfect = Record(PerfectAdventures);
        // Looks for type and ID together, since the same type can have rows for several
        // adventures. So each gets one row, however often it is passed perfectly.
        if (grade == Perfect && !Enumerable.Range(0, perfect.GetRowCount()).Any(i => perfect.GetRow(i)!.GetInt32(0, 0) == (int)type && perfect.GetRow(i)!.GetInt32(1, 0) == kind.ID))
            perfect.AddRow((int)type, kind.ID);
        // Has to come before the loop, or the new finds would be added to those of the adventure
        // before.
        BeginFinds();
        // This only writes down what was found, for the record; the things themselves come from
        // GiveReward.
        foreach (var (item, count) in Amounts(World.Tables.Get<RewardData>().GetTemplate(kind.RewardID)!.Items))
            Find(item, count);
        GiveReward(kind.RewardID, isTold: false); // the page with the result tells of it
        Did(new Trying("trial"));
        // Comes last, when the finds and the reward it tells of are in place.
        TellAdventure(S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, kind.RewardID, grade, (int)type);
    }

    /// <summary>The list of the day has a row for some of them.</summary>
    internal static int ActivityOf(TeamInstanceType type) => type switch
    {
        TeamInstanceType.Team_Boss => DailyActivities.Trials,
        TeamInstanceType.Team_Exp => (int)DailyActivityType.ExpTeamZone,
        TeamInstanceType.Team_God => (int)DailyActivityType.GodTeamZone,
        _ => 0,
    };

    /// <summary>What it finds from now on is that of a new adventure.</summary>
    internal void BeginFinds() => Record(AdventureThings).Clear();

    /// <summary>
    /// Keeps one row for each item: 3 and later 2 of the same make 5. BeginFinds starts it afresh.
    /// </summary>
    internal void Find(string item, long count)
    {
        var things = Record(AdventureThings);
        if (things.FindText(0, item) is >= 0 and var row)
            things.SetInt64(row, 1, things.GetRow(row)!.GetInt64(1, 0) + count);
        else
            things.AddRow(item, count, 0, 0);
    }

    internal long FoundOf(string item) => Record(AdventureThings) is var things && things.FindText(0, item) is >= 0 and var row ? things.GetRow(row)!.GetInt64(1, 0) : 0;
}

public sealed partial class ScriptedPlayer // comes along
{
    /// <summary>
    /// Agrees after one to two seconds. Adventure is read only then, and Answer drops the yes if
    /// the question is no longer open.
    /// </summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE)]
    void AgreeToAdventure(Args arguments) => World.After(1 + World.Random.NextDouble(), () => Adventure?.Answer(this, agrees: true));
}
