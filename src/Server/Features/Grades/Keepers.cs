/*
 * Gives a chair shared by the whole world to the strongest role each day, and shows the rankings
 * to whoever asks. There is no separate timer: LookWhoIsKeeper runs for players on entering and
 * each second, and the first call on a new day settles the chair for all. The same method then
 * tells its own player who the Keeper is, and rewards him if it is he.
 */
namespace Vela.Server;

/// <summary>Somebody who wants the Keeper's chair.</summary>
public sealed record Contender(string Uid, string Name, int Power);

/// <summary>The Keeper's chair. Whoever is the strongest when a day ends has it for the next.</summary>
public sealed class KeepersChair : Kept
{
    /// <summary>The id of whoever has it.</summary>
    public string Keeper { get; set; } = "Isolde";
    /// <summary>
    /// 0 until the chair is first looked at.
    /// </summary>
    public int Day { get; set; }
    /// <summary>How the last day ended, the strongest first.</summary>
    public List<Contender> LastRanking { get; set; } = [];
}

public partial class Player // the chair, and who wants it
{
    const int MostContenders = 20, SecondsOfDay = 24 * 60 * 60;
    /// <summary>The last day for which it got what the Keeper gets.</summary>
    const string KeptOn = "KeptOn";

    [Schema]
    static void DeclareKeepers(ServerSchema schema) => schema.KeepProperty(KeptOn);

    /// <summary>All roles, the strongest first.</summary>
    static Contender[] Contenders(World world) =>
    [
        .. from other in world.People.DistinctBy(static other => other.Name)
           let power = other.Object.Int("BattleAbility")
           where power > 0
           orderby power descending, other.Name
           select new Contender(other.Uid, other.Name, power),
    ];

    [Entering(101), EachSecond]
    void LookWhoIsKeeper()
    {
        var chair = World.Own<KeepersChair>();
        if (chair.Day != World.Today)
        {
            // On the very first day there is no day to close, so the Keeper set at the start
            // stays. He also stays when nobody has any power. Equal powers are ordered by name.
            if (chair.Day != 0 && Contenders(World) is [var first, ..] ranking)
                (chair.Keeper, chair.LastRanking) = (first.Uid, [.. ranking.Take(MostContenders)]);
            // With the day set, later calls skip this block until the next day.
            chair.Day = World.Today;
            chair.Changed();
        }
        if (chair.Keeper != Object.Text("GodRoleUid"))
            Object.Set("GodRoleUid", chair.Keeper);
        if (chair.Keeper != Object.Text("Uid") || Object.Int(KeptOn) == World.Today)
            return;
        // Noted before the gifts, since this method comes round each second and would otherwise
        // give them again.
        Object.Set(KeptOn, World.Today);
        GiveTitle(Constant("GodTitle"), SecondsOfDay);
        PostReward(Constant("GodReward"), "31701");
    }

    [Deed]
    void RenameContender(Renaming renaming)
    {
        var chair = World.Own<KeepersChair>();
        if (chair.LastRanking.FindIndex(contender => contender.Uid == Uid) is not (>= 0 and var at))
            return;
        // The last ranking holds copies of names, so it has to be mended here; the current one is
        // built afresh from the roles at each request.
        chair.LastRanking[at] = chair.LastRanking[at] with { Name = Name };
        chair.Changed();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GOD_ROAD)]
    void OnAskForContenders(ValueList args)
    {
        var isLast = (C2S_GOD_ROAD_SUBMSG)args.GetInt32(0, 0) switch
        {
            C2S_GOD_ROAD_SUBMSG.C2S_GOD_ROAD_SUBMSG_LAST_RANK => true,
            C2S_GOD_ROAD_SUBMSG.C2S_GOD_ROAD_SUBMSG_CURS_RANK => false,
            _ => (bool?)null,
        };
        if (isLast is null)
            return;
        IReadOnlyList<Contender> ranking = isLast.Value ? World.Own<KeepersChair>().LastRanking : Contenders(World);
        // The search covers the whole ranking, not just the rows sent: in the current one,
        // somebody at index 34 learns that he is 35th. The last ranking was cut to 20 when it was
        // stored, so whoever came after that gets 0.
        var own = ranking.Index().FirstOrDefault(entry => entry.Item.Uid == Object.Text("Uid"));
        // The asker comes first, with 0 for no place.
        (int Rank, Contender Who)[] rows = [(own.Item is null ? 0 : own.Index + 1, new(Object.Text("Uid"), Name, Object.Int("BattleAbility"))), .. ranking.Take(MostContenders).Index().Select(static entry => (entry.Index + 1, entry.Item))];
        // The length counts the asker's own row too: 20 contenders make 21 rows of four values
        // each. His power is the present one, even above the last ranking.
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GOD_ROAD,
        [
            (int)(isLast.Value ? S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO : S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_CURS_RANK_INFO), rows.Length, 0,
            .. rows.SelectMany(static row => new object[] { row.Rank, new WideStr(row.Who.Name), row.Who.Power, 0 }),
        ]);
    }
}
