namespace Vela.Server;

/// <summary>What the people of a camp are told; rows of <see cref="SystemInfoData"/>.</summary>
static class CampNotice
{
    internal const int Closed = 628001, HasCamp = 628002, NotKing = 628003, NoticeEmpty = 628004, HasVoted = 628005, NotNow = 628006, NoGold = 628007, HasOffice = 628008, Unknown = 628009,
        Opened = 628010, NoGift = 628011, Honour = 628012, NotOfCamp = 628013, Appointed = 628014, Removed = 628015, NoRight = 628016, GiftSent = 628017, Elected = 628018, Standing = 628019, Voted = 628020, CantFollow = 628021, GivenOffice = 628024, LostOffice = 628025, HasGiven = 628026;
}

/// <summary>What somebody has done for the camp today.</summary>
public sealed class CampDay : Kept
{
    /// <summary>How often each activity has brought honour.</summary>
    public Dictionary<int, int> Joined { get; set; } = [];
    public bool HasGift { get; set; }
    /// <summary>Its own gift went to everybody.</summary>
    public bool HasGiven { get; set; }
    /// <summary>Who gives what waits to be taken, and its kind.</summary>
    public string Giver { get; set; } = "";
    public int Gift { get; set; }
    /// <summary>What came after it.</summary>
    public List<LaterGift> Later { get; set; } = [];

    public sealed record LaterGift(string Giver, int Gift);
}

/// <summary>The two camps: who belongs to them, and what they do for them.</summary>
static class Camps
{
    internal const string Nation = "Nation", Value = "CurCampValue";
    const string ValueWeek = "CampWeek", SeenAs = "CampAsked";
    internal const int Lamps = (int)CampType.JIANG, Stars = (int)CampType.CHAO;
    internal const int FirstLevel = 5, OfficesLevel = 10;
    const int Any = 3, Question = 228051, GiftHonour = 5, TaskHonour = 40;
    /// <summary>A camp with more than this share of players takes in no more.</summary>
    const float MostPercent = 60;
    /// <summary>Whoever only lost the line isn't asked again.</summary>
    const long SecondsAway = 600;

    [Schema]
    static void Declare(ServerSchema schema)
    {
        schema.KeepProperty(ValueWeek);
        schema.KeepProperty(SeenAs);
    }

    internal static bool IsCamp(int camp) => camp is Lamps or Stars;
    internal static int CampOf(Player player) => player.Object.Int(Nation);

    // Who belongs to which

    /// <summary>Those whom nobody plays have chosen long ago.</summary>
    [Entering]
    static void ChooseForOthers(Player player)
    {
        if (!player.HasClient && CampOf(player) == 0)
            player.Object.Set(Nation, player.World.Tables.Get<CampPostData>().Query(post => post.Name == player.Name)?.Camp ?? player.Name.Sum(static letter => letter) % 2 + 1);
    }

    static float[] SharesOfPlayers(World world)
    {
        var people = world.People.ToArray();
        return Percent(people.Count(static person => person.Object.Int(Nation) == Lamps), people.Count(static person => person.Object.Int(Nation) == Stars));
    }

    static float[] Percent(long first, long second) =>
        first + second == 0 ? [0, 0] : [MathF.Round(first * 1000f / (first + second)) / 10, MathF.Round(second * 1000f / (first + second)) / 10];

    static bool IsOpen(World world, int camp, float share) => world.ClosedCamp != camp && share <= MostPercent;

    [Request(CustomHeader.CLIENT_CUSTOMSG_NATION, C2S_Nation_SubMsg.C2S_NATION_SUBMSG_CAMP_SELECT)]
    static void TellChoice(Player player, ValueList args)
    {
        var shares = SharesOfPlayers(player.World);
        Tell(player, S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_SELECT, [2, .. new[] { Lamps, Stars }.SelectMany(camp => new object[] { camp, IsOpen(player.World, camp, shares[camp - 1]) ? 1 : 0, shares[camp - 1] })]);
    }

    static void Tell(Player player, S2C_Nation_SubMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_NATION, [(int)what, .. arguments]);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SELECT_CAMP)]
    static void Choose(Player player, ValueList args)
    {
        var (camp, shares) = (args.GetInt32(0, 0), SharesOfPlayers(player.World));
        if (camp == Any)
            camp = IsOpen(player.World, Lamps, shares[0]) && (shares[0] <= shares[1] || !IsOpen(player.World, Stars, shares[1])) ? Lamps : Stars;
        if (!IsCamp(camp) || player.Level < FirstLevel)
            player.Notify(CampNotice.Unknown);
        else if (CampOf(player) != 0)
            player.Notify(CampNotice.HasCamp);
        else if (!IsOpen(player.World, camp, shares[camp - 1]))
            player.Notify(CampNotice.Closed);
        else
            Join(player, camp);
    }

    /// <summary>The role's side in battles is another thing: whoever has another one is everybody's foe.</summary>
    static void Join(Player player, int camp)
    {
        player.Object.Set(Nation, camp);
        player.AcceptCampTask();
    }

    /// <summary>Halla wants to know, and whoever has grown past that is asked after a while away.</summary>
    [Deed]
    static void Ask(Player player, TaskDone done)
    {
        if (done.Task == Question)
            Ask(player);
    }

    internal static void Ask(Player player)
    {
        if (player.HasClient && CampOf(player) == 0 && player.Level >= FirstLevel)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SELECT_CAMP);
    }

    [Ready]
    static void AskAgain(Player player)
    {
        const double untilItHasArrived = 4;
        if (!player.HasClient || player.Room!.Run is not null || !player.WasAway(SecondsAway) || player.IsAskedFor(Question) || player.HasMorning) // one window is enough for a morning
            return;
        player.World.After(untilItHasArrived, () =>
        {
            if (player.IsReady)
                Ask(player);
        });
    }

    // Honour

    /// <summary>What somebody has brought the camp since the last election.</summary>
    static long ValueOf(World world, Profile person) => ValueOf(world, person, Offices.Of(world).Week);

    /// <summary>What somebody has brought the camp in a week, this one or the one that is being counted.</summary>
    internal static long ValueOf(World world, Profile person, int week)
    {
        if (world.Tables.Get<CampPostData>().Query(post => post.Name == person.Name) is { } diligent && person.IsScripted)
            return (long)(diligent.Diligence * CampWeek.DaysOf(world.Now, week));
        return person.Object.Int(ValueWeek) == week ? person.Object.Int(Value) : 0;
    }

    internal static void AddHonour(Player player, int honour)
    {
        if (!IsCamp(CampOf(player)))
            return;
        BeginWeek(player);
        player.Object.Add(Value, honour);
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_AREAN, honour);
        player.Notify(CampNotice.Honour, honour);
    }

    [Entering]
    internal static void BeginWeek(Player player)
    {
        var week = Offices.Of(player.World).Week;
        if (!player.HasClient || player.Object.Int(ValueWeek) == week)
            return;
        if (player.Object.Int(ValueWeek) > 0)
            TreasuryDoor.SendForPlace(player);
        player.Object.Set(ValueWeek, week);
        player.Object.Set(Value, 0);
        player.Object.Set("VoteNum", 0);
    }

    [Request(CustomHeader.CLIENT_CUSTOMSG_NATION, C2S_Nation_SubMsg.C2S_NATION_SUBMSG_CAMP_VALUE)]
    static void TellStand(Player player, ValueList args)
    {
        var shares = SharesOfHonour(player.World);
        Tell(player, S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_VALUE, 2, Lamps, shares[0], Stars, shares[1]);
    }

    internal static float[] SharesOfHonour(World world)
    {
        var people = world.People.ToArray();
        long Sum(int camp) => people.Where(person => person.Object.Int(Nation) == camp).Sum(person => ValueOf(world, person));
        return Percent(Sum(Lamps), Sum(Stars));
    }

    /// <summary>Activities bring honour as often as they bring points.</summary>
    [Deed]
    static void CountJoin(Player player, Join join)
    {
        if (!player.HasClient || !IsCamp(CampOf(player)) || player.World.Tables.Get<HonerLinkData>().Query(link => link.ActivityId == join.Activity) is not { } link)
            return;
        var day = player.Own<CampDay>();
        var times = day.Joined[join.Activity] = day.Joined.GetValueOrDefault(join.Activity) + 1;
        day.Changed();
        if (times <= player.World.Tables.Get<DailyActivityData>().GetTemplate(join.Activity)?.RequireNum)
            AddHonour(player, link.Num);
    }

    [NewDay]
    static void BeginDay(Player player)
    {
        if (!player.HasClient)
            return;
        var day = player.Own<CampDay>();
        day.Joined.Clear();
        (day.HasGift, day.HasGiven) = (false, false);
        day.Changed();
    }

    internal static void HandInTask(Player player) => AddHonour(player, TaskHonour);

    // Gifts

    [Request(CustomHeader.CLIENT_CUSTOMSG_NATION, C2S_Nation_SubMsg.C2S_NATION_SUBMSG_CAMP_GIFT_OPEN)]
    static void SendGift(Player player, ValueList args)
    {
        var (camp, day) = (CampOf(player), player.Own<CampDay>());
        if (!IsCamp(camp))
            player.Notify(CampNotice.NotOfCamp);
        else if (day.HasGiven)
            player.Notify(CampNotice.HasGiven);
        else if (player.World.Tables.Get<CampGiftData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is not { } gift || !player.Take(gift.FirstItem, 1))
            player.Notify(CampNotice.NoGift);
        else
        {
            day.HasGiven = true;
            day.Changed();
            foreach (var other in player.World.Players.Where(other => other != player && other.HasClient && CampOf(other) == camp).ToArray())
                Offer(other, player.Name, gift.ID);
            player.Notify(CampNotice.GiftSent);
            AddHonour(player, GiftHonour);
        }
    }

    /// <summary>They are taken one after the other.</summary>
    internal static void Offer(Player player, string giver, int gift)
    {
        var day = player.Own<CampDay>();
        var isFirst = day.Gift == 0;
        if (isFirst)
            (day.Giver, day.Gift) = (giver, gift);
        else
            day.Later.Add(new(giver, gift));
        day.Changed();
        if (isFirst)
            ShowGift(player);
    }

    static void ShowGift(Player player)
    {
        if (player.Own<CampDay>() is { Gift: > 0 } day)
            Tell(player, S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_GIFT_DATA, (int)CampGiftCategory.CAMP_GIFT_CATEGORY_ACCEPT, new WideStr(day.Giver), day.Gift);
    }

    [Request(CustomHeader.CLIENT_CUSTOMSG_NATION, C2S_Nation_SubMsg.C2S_NATION_SUBMSG_CAMP_GIFT_ACCEPT)]
    static void TakeGift(Player player, ValueList args)
    {
        var day = player.Own<CampDay>();
        var (giver, kind) = (day.Giver, day.Gift);
        (day.Giver, day.Gift) = day.Later is [var next, ..] ? (next.Giver, next.Gift) : ("", 0);
        day.Later = [.. day.Later.Skip(1)];
        day.Changed();
        if (player.World.Tables.Get<CampGiftData>().GetTemplate(kind, allowNull: true) is { } gift)
        {
            player.GiveThings(gift.Items, isShown: false);
            Tell(player, S2C_Nation_SubMsg.S2C_NATION_SUBMSG_CAMP_GIFT_GAVE, new WideStr(giver));
        }
        else
            player.Notify(CampNotice.NoGift);
        ShowGift(player);
    }

    /// <summary>Once a day somebody of the camp has left something with the steward.</summary>
    internal static void BringGift(Player player)
    {
        const double untilSeen = 1.5;
        var day = player.Own<CampDay>();
        if (day.Gift > 0) // it was put aside
        {
            player.World.After(untilSeen, () => ShowGift(player.Now));
            return;
        }
        if (day.HasGift || player.World.Tables.Get<CampGiftData>().GetData().ToArray() is not { Length: > 0 } gifts)
            return;
        var givers = player.World.Tables.Get<CampPostData>().QueryAll(post => post.Camp == CampOf(player));
        if (givers.Length == 0)
            return;
        day.HasGift = true;
        day.Changed();
        var today = player.World.Today;
        player.World.After(untilSeen, () => Offer(player.Now, givers[today % givers.Length].Name, gifts[today % gifts.Length].ID));
    }

    // Console

    /// <summary>The role belongs to a camp from now on: 1, 2, or 0 for none.</summary>
    [Command("camp NUMBER")]
    static void JoinByLine(Player player, int camp)
    {
        if (camp == 0)
            player.Object.Set(Nation, 0);
        else if (IsCamp(camp))
            Join(player, camp);
        else
            throw new ArgumentException("there are two camps");
    }

    /// <summary>Nobody can choose this camp; 0 opens both again.</summary>
    [Command("closecamp NUMBER")]
    static void CloseByLine(Player player, int camp) => player.World.ClosedCamp = camp;

    /// <summary>The question for a camp comes now.</summary>
    [Command("askcamp")]
    static void AskByLine(Player player) => Ask(player);

    [Command("honour N")]
    static void HonourByLine(Player player, int honour) => AddHonour(player, honour);

    /// <summary>Somebody has a gift for the camp.</summary>
    [Command("campgift GIVER KIND")]
    static void GiftByLine(Player player, string giver, int gift) => Offer(player, giver, gift);
}

public sealed partial class World
{
    /// <summary>The camp that takes nobody in, by order of the console.</summary>
    internal int ClosedCamp { get; set; }
}

public partial class Player // the task that its camp asks for each week
{
    long _awaySeconds;

    /// <summary>It was out of the world for so long before it came into this scene.</summary>
    internal bool WasAway(long seconds) => _awaySeconds >= seconds;

    [Entering(-20)]
    void NoteAbsence() => _awaySeconds = Object.Long(LastPlayed) is > 0 and var last ? (World.Milliseconds - last) / 1000 : 0;

    /// <summary>Somebody wants to talk about a task, or will soon.</summary>
    internal bool IsAskedFor(int task) => Record(Tasks).FindRow(task) >= 0;

    internal void AcceptCampTask()
    {
        var tasks = World.Tables.Get<WeeklyTaskData>().QueryAll(static task => task.IsOfCamp == 1);
        if (!Camps.IsCamp(Camps.CampOf(this)) || tasks.Length == 0 || Array.Exists(tasks, task => Record(Tasks).FindRow(task.ID) >= 0))
            return;
        Accept(tasks[Object.Int(LastWeek) % tasks.Length].ID);
    }
}
