using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>The player is stronger than ever before.</summary>
public readonly record struct MorePower(int Power);

public partial class Player // congratulates others, and is congratulated
{
    const string ToBlessRecord = DataViewRecordNameDefine.SendBless, BlessedRecord = DataViewRecordNameDefine.GetBless;
    const string SentToday = "SendBlessingTimes", TakenToday = "GetBlessingTimes", LastMilestone = "LastMilestone";
    /// <summary>The oldest go first.</summary>
    const int MostBlessings = 30;
    const int All = -1;

    // Name, job, sex, kind of milestone, and what was reached.
    [Schema]
    static void DeclareBlessings(ServerSchema schema)
    {
        schema.AddRecord(ToBlessRecord, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.AddRecord(BlessedRecord, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(LastMilestone + "*");
    }

    [Entering]
    void PrepareBlessings()
    {
        _ = Record(BlessedRecord);
        var record = Record(ToBlessRecord);
        for (var row = record.GetRowCount() - 1; row >= 0; row--)
            if (World.Known(record.GetRow(row)!.GetWideStr(0, "")) is null)
                record.DeleteRow(row); // whoever has another name by now would never hear it
    }

    [NewDay]
    void BlessAnew()
    {
        Object.Set(SentToday, 0);
        Object.Set(TakenToday, 0);
    }

    [Deed]
    void Celebrate(Growth growth) => Celebrate(BlessingType.BLESSING_TYPE_LEVEL, growth.Level);

    [Deed]
    void Celebrate(MorePower more) => Celebrate(BlessingType.BLESSING_TYPE_FIGHT_ABILITY, more.Power);

    /// <summary>Everybody may congratulate whoever has passed a milestone. Of several at once the last one counts.</summary>
    void Celebrate(BlessingType type, int reached)
    {
        var (last, milestone) = ($"{LastMilestone}{(int)type}", World.Tables.Get<BlessingAwardData>().QueryAll(row => row.blessingtype == (int)type && row.conditionvalue <= reached)
            .Select(static row => (int)row.conditionvalue).DefaultIfEmpty().Max());
        if (milestone <= Object.Int(last))
            return;
        Object.Set(last, milestone);
        if (Room is null)
            return; // it has come with that
        foreach (var other in World.Players.Where(other => other != this).ToArray())
            other.HearOfMilestone(this, (int)type, milestone);
    }

    static Args MilestoneRow(Player of, int type, int value) => [new WideStr(of.Name), of.Object.Int("Job"), of.Object.Int("Sex"), type, value];

    void Add(string name, Args row)
    {
        var record = Record(name);
        while (record.GetRowCount() >= MostBlessings)
            record.DeleteRow(0);
        record.AddRow(row);
    }

    /// <summary>There is somebody to congratulate.</summary>
    private protected virtual void HearOfMilestone(Player of, int type, int value) => Add(ToBlessRecord, MilestoneRow(of, type, value));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING)]
    void OnBless(ValueList args) => ForEach(ToBlessRecord, args.GetInt32(1, MostBlessings), SentToday, "SendBlessMaxTimes", Bless);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, CSBlessSubMsg.C2S_BLESSING_GET_BLESSING)]
    void OnTakeBlessing(ValueList args) =>
        ForEach(BlessedRecord, args.GetInt32(1, MostBlessings), TakenToday, "GetBlessMaxTimes", (_, award) => Give(award.getAwardID, award.getAwardCount));

    /// <summary>Takes a row out of a record, or all of them, as often as the day allows it.</summary>
    void ForEach(string name, int index, string today, string limit, Action<ValueList, BlessingAwardTpl> action)
    {
        var record = Record(name);
        for (var left = index == All ? record.GetRowCount() : 1; left > 0 && Object.Int(today) < Constant(limit); left--)
        {
            if (record.GetRow(Math.Max(index, 0)) is not { } row)
                return;
            if (World.Tables.Get<BlessingAwardData>().Find(row.GetInt32(3, 0), row.GetInt32(4, 0)) is { } award)
            {
                Object.Set(today, Object.Int(today) + 1);
                action(row, award);
            }
            record.DeleteRow(Math.Max(index, 0));
        }
    }

    void Bless(ValueList row, BlessingAwardTpl award)
    {
        Congratulate(row.GetWideStr(0, ""), row.GetInt32(3, 0), row.GetInt32(4, 0));
        Give(award.sendAwardID, award.sendAwardCount);
    }

    /// <summary>Whoever is away finds it later.</summary>
    private protected void Congratulate(string name, int type, int value)
    {
        if (World.Person(name) is not { } other || other.Object.Int($"{LastMilestone}{type}") < value)
            return; // or somebody else is called so now
        other.Add(BlessedRecord, MilestoneRow(this, type, value));
    }

    /// <summary>Somebody else passes a milestone.</summary>
    [Command("milestone [KIND] [VALUE]")]
    void CelebrateByLine(int type = 0, int value = 0)
    {
        var row = World.Tables.Get<BlessingAwardData>().QueryAll(row => row.blessingtype == type && (value == 0 || row.conditionvalue == value)).FirstOrDefault()
            ?? throw new ArgumentException("there is no such milestone");
        var free = World.Players.Where(player => player != this && Enumerable.Range(0, Record(ToBlessRecord).GetRowCount()).All(i => Record(ToBlessRecord).GetRow(i)!.GetWideStr(0, "") != player.Name));
        Add(ToBlessRecord, MilestoneRow(free.FirstOrDefault() ?? throw new ArgumentException("all others are in the list"), type, (int)row.conditionvalue));
    }
}

public sealed partial class ScriptedPlayer // is glad with others
{
    /// <summary>Now and then it says so, after a moment.</summary>
    private protected override void HearOfMilestone(Player of, int type, int value)
    {
        if (of.HasClient && World.Random.Next(2) == 0)
            World.After(3 + 20 * World.Random.NextDouble(), () => Congratulate(of.Name, type, value));
    }
}
