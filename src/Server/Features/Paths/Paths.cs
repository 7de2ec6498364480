/*
 * Keeps a row for each open place in a record of the player, and answers the client's requests
 * about paths and daily zones from it. A visit on foot goes through Wanted into a PathRun, which
 * calls Count, Note and Give when it is won. A sweep passes the same Wanted, then pays, and calls
 * Count and Give without Note. Note and the deeds lead back to Unlock, which adds rows for what
 * has become open. Rest refills the visits on a new day, while RestoreCoins brings back the coins
 * that sweeps of paths use up.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.MessageDefine.SecretSecondMsg;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server;

/// <summary>
/// Old paths, which open one after the other, and daily zones: who may go there, how often a day, and what it brings without the way. Each is a row of <see cref="SecretItemData"/>;
/// those without a reward belong to teams.
/// </summary>
static class Paths
{
    const string Open = DataViewRecordNameDefine.CloneSceneRecordID, FoundToday = DataViewRecordNameDefine.SecretDailyDropRecordData;
    const string Coins = "CloneCoin", CoinsBought = "CloneCoinBuyTimes", CoinTime = "CloneCoinRestoreTime", HasCard = "ForeverCardState";
    /// <summary>
    /// Score, Award, Left and Most are columns in a row of Open. Their order is that of AddRow in
    /// Unlock, so both must change together.
    /// </summary>
    const int Score = 2, Award = 3, Left = 5, Most = 6, VisitsOfDay = 3, AllStars = 3, MostCoins = 3;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.AddRecord(Open, [.. Enumerable.Repeat(OUTER_TYPE_DWORD, 8)]);
        // The name of a thing, then how many of it came today; Give looks the row up by the name.
        schema.AddRecord(FoundToday, OUTER_TYPE_STRING, OUTER_TYPE_DWORD);
    }

    [Entering]
    static void Prepare(Player player) => _ = (player.Record(Open), player.Record(FoundToday));

    /// <summary>
    /// Each place gets back its own Most. The price of a coin starts over, as it goes by
    /// CoinsBought, but the coins he has stay as they are.
    /// </summary>
    [NewDay]
    internal static void Rest(Player player)
    {
        player.Record(FoundToday).Clear();
        player.Object.Set(CoinsBought, 0);
        var open = player.Record(Open);
        for (var row = 0; row < open.GetRowCount(); row++)
            open.SetInt(row, Left, open.GetRow(row)!.GetInt32(Most, 0));
    }

    // What is open

    internal static SecretItemTpl? Find(World world, int id) => world.Tables.Get<SecretItemData>().GetTemplate(id, allowNull: true) is { BaseAward.Length: > 0 } place ? place : null;
    /// <summary>
    /// A place whose scene has no row counts as a path: its sweep costs coins and asks for three
    /// stars.
    /// </summary>
    internal static bool IsDaily(World world, SecretItemTpl place) => world.Tables.Get<SceneData>().GetTemplate(place.SceneID, allowNull: true)?.sSceneMode is "SingleGoldScene" or "SingleServantScene";

    /// <summary>
    /// A place that isn't open reads as 0, just like a zero in the column. Where the difference
    /// matters, FindRow has to be asked, as WhyNot does.
    /// </summary>
    static int Read(Player player, int id, int column) => player.Record(Open) is var open && open.FindRow(id) is >= 0 and var row ? open.GetRow(row)!.GetInt32(column, 0) : 0;

    /// <summary>
    /// Can be called again and again: what has a row already is passed over, so its stars and
    /// visits are kept. A new row has no stars, and its Award is 1 only where there is something
    /// for the first three stars.
    /// </summary>
    [Ready]
    internal static void Unlock(Player player)
    {
        var open = player.Record(Open);
        foreach (var place in player.World.Tables.Get<SecretItemData>().GetAll())
            if (place.BaseAward.Length > 0 && open.FindRow(place.ID) < 0
                && SecretRules.IsOpen(place, player.Level, player.Object.Int("Nation"), id => Read(player, id, Score) >= 1, player.HasDone))
                open.AddRow(place.ID, place.Type, 0, place.FirstStarPass.Length > 0 ? 1 : 0, 1, LeftAt(player, place), VisitsOfDay, 0);
    }

    /// <summary>A daily zone of another level is the same place.</summary>
    static int LeftAt(Player player, SecretItemTpl place) =>
        player.World.Tables.Get<SecretItemData>().QueryAll(other => other.SceneID == place.SceneID && player.Record(Open).FindRow(other.ID) >= 0).FirstOrDefault() is { } known
            ? Read(player, known.ID, Left) : VisitsOfDay;

    /// <summary>
    /// IsOpen is given the level, so growing may open a place.
    /// </summary>
    [Deed]
    static void Unlock(Player player, Growth growth) => Unlock(player);

    [Deed]
    static void Unlock(Player player, TaskDone task) => Unlock(player);

    /// <summary>
    /// Places with the same scene share their visits, so their open rows go down together: with 3
    /// left, 2 visits leave 1 in each. LeftAt relies on this when it takes the number from the
    /// first such row it finds.
    /// </summary>
    internal static void Count(Player player, SecretItemTpl place, int visits = 1)
    {
        var open = player.Record(Open);
        foreach (var same in player.World.Tables.Get<SecretItemData>().QueryAll(other => other.SceneID == place.SceneID))
            if (open.FindRow(same.ID) is >= 0 and var row)
                open.SetInt(row, Left, Math.Max(0, open.GetRow(row)!.GetInt32(Left, 0) - visits));
    }

    /// <summary>
    /// Only a better score is written: 2 stars after 3 leave the 3.
    /// </summary>
    internal static void Note(Player player, SecretItemTpl place, int stars)
    {
        var open = player.Record(Open);
        if (open.FindRow(place.ID) is >= 0 and var row && open.GetRow(row)!.GetInt32(Score, 0) < stars)
            open.SetInt(row, Score, stars);
        // A first star may be what another place waits for, so this comes after the score is
        // written.
        Unlock(player);
    }

    /// <summary>Why somebody can't go there now; 0 if he can.</summary>
    static int WhyNot(Player player, SecretItemTpl place) =>
        player.Record(Open).FindRow(place.ID) < 0 ? OutingNotice.TooYoung : !player.CanGo ? OutingNotice.NotFromHere : Read(player, place.ID, Left) < 1 ? OutingNotice.NoneLeft : 0;

    /// <summary>The place that a request names, if he can go there; otherwise he is told.</summary>
    static SecretItemTpl? Wanted(Player player, int id)
    {
        var place = Find(player.World, id);
        var notice = place is null ? OutingNotice.Unknown : WhyNot(player, place);
        if (notice == 0)
            return place;
        // The level goes along with the notice, 0 where the id names no place.
        player.Notify(notice, place?.MinLevel ?? 0);
        return null;
    }

    internal static void Tell(Player player, SecretSecondMsg message, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SECRET_SCENE, [(int)message, .. arguments]);

    // Going there

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_IN)]
    static void Enter(Player player, ValueList args)
    {
        // The constructor of PathRun brings the player in and starts the run, so nothing is kept
        // here.
        if (Wanted(player, args.GetInt32(1, 0)) is { } place)
            _ = new PathRun(player, place);
    }

    /// <summary>From its end to its beginning.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_IN_AGAIN)]
    static void EnterAgain(Player player, ValueList args)
    {
        // A run whose result hasn't been shown is not left here. Leaving comes before Enter,
        // because Wanted asks CanGo for the new visit.
        if (player.Outing is PathRun { IsSettled: true } run)
            run.Leave(player);
        Enter(player, args);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_OUT)]
    static void Leave(Player player, ValueList args) => (player.Outing as PathRun)?.Leave(player);

    /// <summary>
    /// The answer is 0 outside a path, and also in a room whose foes haven't come yet.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_NPC_QUANTITY)]
    static void TellFoes(Player player, ValueList args) => Tell(player, SECRET_SCENE_NPC_QUANTITY, (player.Outing as PathRun)?.FoesLeft ?? 0);

    /// <summary>
    /// Without a result nothing happens; after a victory this cuts short the time to look around.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_SHOW_RESULT)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_END_NOW)]
    static void End(Player player, ValueList args) => (player.Outing as PathRun)?.ShowResult();

    /// <summary>
    /// The client sends milliseconds: 4500 become 4.5 seconds. PathRun bounds them by the time
    /// limit, and heeds them only while the room hasn't been filled.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_SET_PLAY_CG_TIME)]
    static void Wait(Player player, ValueList args) => (player.Outing as PathRun)?.Wait(args.GetInt32(1, 0) / 1000.0);

    /// <summary>
    /// With 0 the next foes are due at once and come with the next Watch.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_PLAY_CG_JUMP)]
    static void GoOn(Player player, ValueList args) => (player.Outing as PathRun)?.Wait(0);

    /// <summary>Nobody offers more visits.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_BUY_TIMES)]
    static void BuyVisit(Player player, ValueList args) => player.Notify(OutingNotice.NotForSale);

    /// <summary>There is no scene to practise in.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_PRACTICE_SCENE)]
    static void Practise(Player player, ValueList args) { }

    /// <summary>For the first three stars.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_GET_AWARD)]
    static void TakeAward(Player player, ValueList args)
    {
        const int success = 0, refused = 1;
        var (open, id) = (player.Record(Open), args.GetInt32(1, 0));
        // Read gives 0 where there is no row, so if this is true, FindRow below finds one.
        var isDue = Read(player, id, Score) == AllStars && Read(player, id, Award) != 0;
        if (Find(player.World, id) is not { } place)
            return;
        if (isDue)
        {
            // Cleared before the things are given, so that a second request finds nothing due.
            open.SetInt(open.FindRow(id), Award, 0);
            player.GiveThings(place.FirstStarPass.Replace(';', ','), isShown: false);
        }
        Tell(player, SECRET_SCENE_GET_AWARD, isDue ? success : refused, place.SceneID);
    }

    // What it brings

    /// <returns>Money, experience, and the things as a message names them.</returns>
    internal static Args Give(Player player, SecretItemTpl place, int times = 1)
    {
        // BaseAward must be a whole number, or Parse throws; Find lets no empty one through. Finds
        // is asked once and its counts are multiplied: 2 of a thing become 6 for 3 visits.
        var found = Vaults.Finds(player, int.Parse(place.BaseAward), 1, 1).Select(thing => thing with { Count = thing.Count * times }).ToArray();
        Vaults.Give(player, found);
        if (!player.IsOnline) // no page shows it
            player.TellNextTime(found.Where(static thing => thing.Count > 0).Select(static thing => KeyValuePair.Create(thing.Item, Math.Max(thing.Count, thing.Colour))));
        long Sum(Func<string, bool> isWanted) => found.Where(thing => isWanted(thing.Item)).Sum(static thing => (long)thing.Count);
        // What has no count, or gets another name from GetItemStr, isn't listed as a thing.
        var things = found.Where(static thing => thing.Count > 0 && UtilsItem.GetItemStr(thing.Item) == thing.Item).ToArray();
        var today = player.Record(FoundToday);
        foreach (var (item, count, _) in things)
            if (today.FindText(0, item) is >= 0 and var row)
                today.SetInt(row, 1, today.GetRow(row)!.GetInt32(1, 0) + count);
            else
                today.AddRow(item, count);
        // The third value counts the values after it, not the things: two things make 4, then
        // name, count, name, count. PathRun.Lose builds the same shape out of zeros, so the two
        // must change together.
        return [Sum(static item => item == "CapitalCopper"), Sum(static item => UtilsItem.GetExpStrId(item) != 0), things.Length * 2, .. things.SelectMany(static thing => new object[] { thing.Item, thing.Count })];
    }

    // Without the way

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_SWEEP)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_SWEEP_DAILY)]
    static void Sweep(Player player, ValueList args) => Sweep(player, args.GetInt32(1, 0), isWhole: false);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_SWEEP_ALL_DAILY)]
    static void SweepAll(Player player, ValueList args)
    {
        // A refused id doesn't stop those after it. Of two places with the same scene, the second
        // has no visits left once the first is swept.
        for (var i = 1; i < args.GetCount(); i++)
            Sweep(player, args.GetInt32(i, 0), isWhole: true);
    }

    /// <param name="isWhole">All visits that are left today.</param>
    static void Sweep(Player player, int id, bool isWhole)
    {
        if (Wanted(player, id) is not { } place)
            return;
        // Wanted has made sure that a visit is left, so times is at least 1.
        var (isDaily, times) = (IsDaily(player.World, place), isWhole ? Read(player, id, Left) : 1);
        // The stars are asked first, because the test after this one already takes the payment.
        if (!isDaily && Read(player, id, Score) < AllStars)
            player.Notify(OutingNotice.NotKnownWell);
        else if (isDaily ? !PaySilver(player, times) : !PayCoins(player, times))
            player.Notify(OutingNotice.TooDear);
        else
        {
            Count(player, place, times);
            // Give hands everything over within this test. It returns at least three values, so
            // the pattern fits, and things begins with their number. The reply goes by the kind of
            // place, not by the request that came.
            if (Give(player, place, times) is [var money, var exp, .. var things])
                Tell(player, isDaily ? SECRET_SCENE_SWEEP_DAILY : SECRET_SCENE_SWEEP, [id, money, exp, 0, 0, .. things]);
            player.Did(new Trying("path"));
        }
    }

    /// <summary>
    /// Whoever has the card pays nothing. Otherwise all visits are paid at once, three costing
    /// three times the constant.
    /// </summary>
    static bool PaySilver(Player player, int times) =>
        player.Object.Int(HasCard) > 0 || player.AddMoney(CapitalType.CAPITAL_TSILVER, -player.Constant("DailyZoneSweep") * times);

    static bool PayCoins(Player player, int times)
    {
        // A missing coin is bought along the way only for a single visit: 0 coins become 1, and
        // then 0 again. With 2 coins for 3 visits it is refused, and nothing is taken.
        if (player.Object.Int(Coins) < times && (times > 1 || !BuyCoin(player)))
            return false;
        player.Object.Add(Coins, -times);
        return true;
    }

    /// <summary>
    /// The price depends on how many were bought since the last new day, so CoinsBought has to rise
    /// with each. Bought coins may go beyond MostCoins.
    /// </summary>
    static bool BuyCoin(Player player)
    {
        if (!player.AddMoney(CapitalType.CAPITAL_GOLD, -SecretRules.CoinPrice(player.ConstantText("SecretBuyCoin"), player.Object.Int(CoinsBought))))
            return false;
        player.Object.Add(CoinsBought, 1);
        player.Object.Add(Coins, 1);
        return true;
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_QUERY_SCENE, SECRET_SCENE_BUY_CLONE_COIN)]
    static void BuyCoin(Player player, ValueList args)
    {
        if (BuyCoin(player))
            Tell(player, SECRET_SCENE_BUY_CLONE_COIN, 0);
        else
            player.Notify(OutingNotice.TooDear);
    }

    /// <summary>Coins come back by themselves, one after the other.</summary>
    [EachSecond]
    static void RestoreCoins(Player player)
    {
        // Each whole period brings a coin, up to MostCoins: with a period of 600 seconds, 1300
        // passed and 2 coins left, 2 would be due but only 1 fits. Math.Max keeps a period of 0
        // from dividing by zero.
        var (passed, period) = (player.World.SecondsSince(player.Object.Long(CoinTime)), player.Constant("SecretJunLinTimeDown"));
        // Without a time yet, the player starts with all coins, and the last line starts the
        // clock.
        if (player.Object.Long(CoinTime) == 0)
            player.Object.Set(Coins, MostCoins);
        else if (passed < period)
            return; // no news each second for whoever has all
        else if (player.Object.Int(Coins) < MostCoins)
            player.Object.Add(Coins, (int)Math.Min(passed / Math.Max(1, period), MostCoins - player.Object.Int(Coins)));
        // Moved on even when no coin was missing, so that waiting with all coins saves up none for
        // later.
        player.Object.Set(CoinTime, player.World.Seconds);
    }

    [Command("stars PATH N")]
    static void SetStars(Player player, int path, int stars)
    {
        if (player.Record(Open).FindRow(path) < 0)
            throw new ArgumentException("that path isn't open");
        // Unlike Note, this can lower the stars. Unlock only adds rows, so what they have opened
        // stays open.
        player.Record(Open).SetInt(player.Record(Open).FindRow(path), Score, Math.Clamp(stars, 0, AllStars));
        Unlock(player);
    }
}

public partial class Player
{
    /// <summary>
    /// Unlock hands this to IsOpen, which is how tasks can count for a place.
    /// </summary>
    internal bool HasDone(int task) => Record(TasksDone).FindRow(task) >= 0;
}
