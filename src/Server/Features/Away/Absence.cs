using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

public partial class Player // hunts on while nobody plays it, as long as it has time for that
{
    internal const string LastPlayed = "LastPlayed";
    const string MinutesAlone = "MinutesAlone";
    const string RestEffect = "rest";
    const int RestIsFull = 632601;
    const int FoesEachMinute = 2;
    const int MinutesAtFirst = 8 * 60, MinutesForDay = 60, MinutesForFind = 30;
    /// <summary>The name of the scene has gone by then.</summary>
    const double SecondsToArrive = 4;

    bool _isBack;
    /// <summary>What the new day brings to it was counted with its absence.</summary>
    bool _knowsItsRest;

    [Schema]
    static void DeclareAbsence(ServerSchema schema)
    {
        schema.KeepProperty(LastPlayed);
        schema.KeepProperty(MinutesAlone);
    }

    /// <summary>The role can hunt so many minutes longer without its player.</summary>
    void AddRest(int minutes) => Object.Set("OfflineTotalTime", Math.Min(Object.Int("OfflineTotalTime") + minutes, Constant("HangupTimeMax")));

    /// <summary>Of so many things that add to it, those that still do. None, and the player told, when no more can be kept.</summary>
    int RestsThatFit(int count, int minutes)
    {
        var room = Constant("HangupTimeMax") - Object.Int("OfflineTotalTime");
        if (room <= 0)
            Notify(RestIsFull);
        return Math.Min(count, (Math.Max(room, 0) + minutes - 1) / minutes);
    }

    /// <summary>Each day has as much time to hunt as the first one, and more for whoever has bought some.</summary>
    [NewDay]
    void RestForHunts()
    {
        if (!_knowsItsRest)
            AddRest(Math.Max(0, MinutesAtFirst - Object.Int("OfflineTotalTime")));
        _knowsItsRest = false;
    }

    /// <summary>
    /// Before its player is told how much time is left. Whoever has too little for the night takes that of the new day from midnight on, but for an hour, and doesn't get it once more in the morning:
    /// who looks in often hunts no more than others. No absence brings more than can be kept at once.
    /// </summary>
    [Entering]
    void CountAbsence()
    {
        if (Object.Long(LastPlayed) == 0 && !_isBack) // it is new
            Object.Set("OfflineTotalTime", MinutesAtFirst);
        if (_isBack || !HasClient)
            return;
        _isBack = true;
        if (!IsOpen(CRoleObject.AFMFunction.AFM_OFFLINE_WORK) || Object.Long(LastPlayed) is not (> 0 and var last) || last > World.Milliseconds)
            return;
        var (left, now) = (Object.Int("OfflineTotalTime"), World.Now);
        var since = now.AddMilliseconds(last - World.Milliseconds);
        var (midnight, brought) = (since.Date.AddDays(1), (now.Date - since.Date).Days * MinutesAtFirst);
        _knowsItsRest = brought > 0;
        var most = brought == 0 ? left : Math.Max(left, Math.Min(Math.Min(brought, left + brought - MinutesForDay), Constant("HangupTimeMax")));
        var time = brought == 0 ? (now - since).TotalMinutes : Math.Min((midnight - since).TotalMinutes, left) + (now - midnight).TotalMinutes;
        var hunted = (int)Math.Min(time, most);
        Object.Set("OfflineTotalTime", Math.Max(left - hunted, Math.Min(brought - Math.Max(hunted - left, 0), MinutesAtFirst)));
        Object.Add(MinutesAlone, hunted);
    }

    [Ready]
    void ComeBack()
    {
        if (Object.Int(MinutesAlone) >= MinutesForFind || HasMorning)
            World.After(SecondsToArrive, BringHome);
    }

    /// <summary>
    /// What it has learned, and things: one for each half an hour. What finds no room is sold. Less time than that isn't worth a report:
    /// it counts with the next one.
    /// </summary>
    void BringHome()
    {
        var minutes = Object.Int(MinutesAlone);
        if (IsReady && HasMorning && minutes < MinutesForFind)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO, 0, 0, Level, Level, 0L, 0, 0, 0); // there is a letter all the same
        HasMorning = false;
        if (!IsReady || minutes < MinutesForFind || World.Tables.Get<OfflineWorkAwardData>().GetTpl(Level) is not { } award)
            return;
        Object.Set(MinutesAlone, 0);
        var (level, exp, found) = (Level, AddExp(minutes * award.ExpMin), FindAlone(award, minutes / MinutesForFind));
        var (sold, copper) = (new Dictionary<string, int>(), 0L);
        foreach (var (item, number) in found)
            if (GiveWhatFits(item, number, isTold: false) is > 0 and var left)
            {
                sold[item] = left;
                found[item] -= left;
                copper += (long)left * Describe(item)!.iSellPrice;
            }
        AddMoney(CapitalType.CAPITAL_COPPER, copper);
        var kept = found.Where(static thing => thing.Value > 0).ToArray();
        var foes = award.Foes.Split(',', StringSplitOptions.RemoveEmptyEntries);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO,
        [
            minutes, 0, level, Level, exp, found.Values.Sum() + sold.Values.Sum(), sold.Count, .. sold.SelectMany(Pair), kept.Length, .. kept.SelectMany(Pair),
            (int)copper, foes.Length, .. foes.SelectMany((foe, place) => new object[] { foe, (minutes * FoesEachMinute + place) / foes.Length }),
        ]);

        static object[] Pair(KeyValuePair<string, int> thing) => [thing.Key, thing.Value];
    }

    Dictionary<string, int> FindAlone(OfflineWorkAwardTpl award, int times)
    {
        var (things, found) = (Amounts(World.Tables.Get<RewardData>().GetTemplate(award.ShowReward)!.Items).Keys.ToArray(), new Dictionary<string, int>());
        for (; times > 0; times--)
            if (things[World.Random.Next(things.Length)] is var thing)
                found[thing] = found.GetValueOrDefault(thing) + 1;
        return found;
    }

    /// <summary>As if its player came back after so long.</summary>
    [Command("away MINUTES")]
    void ComeBackByLine(int minutes)
    {
        Object.Set(MinutesAlone, Math.Min(minutes, Object.Int("OfflineTotalTime")));
        AddRest(-Object.Int(MinutesAlone));
        BringHome();
    }
}
