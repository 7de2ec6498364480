/*
 * Runs a wedding party from its opening to its end and records what comes of it. The constructor
 * opens the room and puts back the baskets counted in Marriage.Party, the state that the party's
 * methods share and change. Eating, fireworks, candy, dances and the ceremony each end in Heat,
 * which saves the marriage and brings candy at fixed marks. Mind is the clock: it gives a lesson
 * each minute and calls End when time runs out, which hands the marriage to Weddings.Finish.
 * Finish ranks the party, then settles whether the two are married or must reserve again.
 */
using static Vela.Client.MessageDefine.MARRY_STEP;
using static Vela.Client.MessageDefine.S2C_WeddingParty_SubMsg;

namespace Vela.Server;

/// <summary>What guests of a wedding are told: rows of <see cref="SystemInfoData"/>.</summary>
static class PartyNotice
{
    public const int Full = 629101, NoFirework = 629103, OnlyHosts = 629104, Danced = 629105, Dances = 629106, GoneCandy = 629107, Candy = 629108, Alone = 629109, NotYet = 629110,
        Asked = 629111, Later = 629112, Baskets = 629113, Ends = 629114, Lit = 629115, Over = 629116, FarFromTable = 629117;
}

/// <summary>A wedding in the garden: an hour's feast in a quarter of one. All who are there make it merry, and that brings candy.</summary>
public sealed partial class WeddingParty
{
    /// <summary>
    /// Servings are counted for each guest, dances for the couple together. Goal is where the last
    /// candy comes and lessons reach their full worth, but Heat may climb past it, and the ranks
    /// use the whole sum.
    /// </summary>
    const int Goal = 120, Servings = 5, Dances = 3, BasketsAtOnce = 10;
    const int HeatOfServing = 1, HeatOfCandy = 1, HeatOfDance = 10, HeatOfCeremony = 30;
    const int Dancer = 629013, Basket = 629012, CandyReward = 29021, SecondsOfDance = 60;
    const float AroundTable = 9, ArmsReach = 8;
    /// <summary>
    /// Indexed by kind - 1: a small one gives 5, a big one 20.
    /// </summary>
    static readonly int[] HeatOfFirework = [5, 20];

    readonly World _world;
    /// <summary>
    /// Uid of the one of the two whose question is still open, or empty when there is none. It is
    /// held here and not in Course, so it lasts only as long as this object.
    /// </summary>
    string _asksForCeremony = "";

    internal WeddingParty(World world, Marriage marriage)
    {
        (_world, Marriage) = (world, marriage);
        // Needs a scene with this mode in the tables: First throws when there is none.
        var scene = world.Tables.Get<SceneData>().QueryAll(static scene => scene.sSceneMode == "WeddingPartyScene").First();
        Run = world.Open(scene.ID, MayCome);
        (Run.Stays, Run.TakesBack) = (true, true);
        _nextLesson = world.Time + SecondsOfLesson;
        Course.IsOn = true;
        // AddBasket leaves Course.Baskets alone, so this puts back as many as were counted and the
        // count stays right. Run has to be set before it, because the baskets go into its room.
        for (var i = 0; i < Course.Baskets; i++)
            AddBasket();
        marriage.Changed();
    }

    internal Marriage Marriage { get; }
    internal Run Run { get; }
    PartyCourse Course => Marriage.Party;
    internal bool IsOver => Run.IsOver;
    Room Room => Run.Room;

    /// <summary>The middle of the feast.</summary>
    Vector2 Table => Room.Actors.OfType<Npc>().FirstOrDefault(static npc => npc.Kind.sScript == "FeastNpc")?.Place ?? Vector2.Zero;

    /// <summary>
    /// Counted from Marriage.Begins and not from when the room was opened, so a party that opens
    /// 100 seconds late is 100 seconds shorter. It stops at 0, which is what Mind waits for.
    /// </summary>
    int SecondsLeft => (int)Math.Max(0, MarriageRules.PartySeconds - _world.SecondsSince(Marriage.Begins));

    /// <summary>
    /// Reads the guest list anew at each call, so someone admitted while the feast goes on can
    /// still enter.
    /// </summary>
    bool MayCome(Player player) => Marriage.IsOf(player.Uid) || Marriage.Guests.Contains(player.Uid);

    void TellAll(S2C_WeddingParty_SubMsg message, params Args arguments) => Room.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, [(int)message, .. arguments]);
    static void Tell(Player player, S2C_WeddingParty_SubMsg message, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, [(int)message, .. arguments]);

    void Notify(int notice, params Args arguments)
    {
        // Goes through a copy, so a change to the players meanwhile can't break the loop.
        foreach (var player in Run.Players.ToArray())
            player.Notify(notice, arguments);
    }

    /// <summary>Tells one who has come how it goes.</summary>
    internal void Welcome(Player player)
    {
        // Only one of the two with a client counts as having come. Finish reads this mark to
        // choose between marrying them and having them reserve again.
        if (!Course.HostsCame && player.HasClient && Marriage.IsOf(player.Uid))
        {
            Course.HostsCame = true;
            Marriage.Changed();
        }
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_PARTY_ROLE, Marriage.IsOf(player.Uid) ? 1 : 0);
        TellServings(player);
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_EXP_DATA, Course.Learned.GetValueOrDefault(player.Uid));
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE, Course.IsHeld ? 1 : 0);
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_CANDY_STATE, Course.Candy);
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT, Course.Heat, Goal);
        Tell(player, S2C_WEDDING_PARTY_SUBMSG_COUNTDOWN, SecondsLeft);
        // Only the partner of the one who asked sees the question again, and only while it is
        // open.
        if (!Course.IsHeld && _asksForCeremony.Length > 0 && Marriage.PartnerOf(_asksForCeremony) == player.Uid && _world.KnownById(_asksForCeremony) is { } asker)
            Tell(player, S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY, new WideStr(asker.Name)); // it may have lost the line before the answer
    }

    // Heat

    void AddBasket() => Npc.Add(Room, Basket, Room.Near(Table, AroundTable));

    /// <summary>
    /// Adds to the merriment and gives what is due for it. Callers change Course first and leave
    /// the saving to the Changed call here, so a new action that skips Heat has to call Changed
    /// itself.
    /// </summary>
    void Heat(int more)
    {
        Course.Heat += more;
        Marriage.Changed();
        TellAll(S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT, Course.Heat, Goal);
        // The marks are 40, 80 and 120, for Goal * 1 / 3, * 2 / 3 and * 3 / 3. From 35 a big
        // firework leads to 55: the first mark is passed, Candy becomes 1, ten baskets appear, and
        // the loop stops because 55 is below 80. The test on Candy ends it after the third.
        while (Course.Candy < 3 && Course.Heat >= Goal * (Course.Candy + 1) / 3)
        {
            Course.Candy++;
            // Raised together with the baskets set out below, since the constructor relies on this
            // count to put them back.
            Course.Baskets += BasketsAtOnce;
            for (var i = 0; i < BasketsAtOnce; i++)
                AddBasket();
            TellAll(S2C_WEDDING_PARTY_SUBMSG_CANDY_STATE, Course.Candy);
            Notify(PartyNotice.Baskets);
        }
    }

    // What guests do

    void TellServings(Player player) => Tell(player, S2C_WEDDING_PARTY_SUBMSG_EAT_DATA, Course.Eaten.GetValueOrDefault(player.Uid), Servings);

    /// <summary>
    /// Each serving adds 1 to the heat and a sixth is refused. The count is sent in every case, so
    /// the client is also set right after a refusal.
    /// </summary>
    internal void Eat(Player player)
    {
        if (player.HasClient && player.DistanceTo(Table) > ArmsReach) // others are on their way to it
            player.Notify(PartyNotice.FarFromTable);
        else if (Course.Eaten.GetValueOrDefault(player.Uid) is var eaten && eaten >= Servings)
            player.Notify(PartyNotice.Full);
        else
        {
            Course.Eaten[player.Uid] = eaten + 1;
            player.AddBuff("refreshed");
            player.Did(new Trying("wedding"));
            Heat(HeatOfServing);
        }
        TellServings(player);
    }

    /// <param name="kind">1 for a small one, 2 for a big one.</param>
    internal void Light(Player player, int kind)
    {
        var fireworks = _world.Tables.Get<PartyFireworkData>().GetData().OrderBy(static firework => firework.ID).ToArray();
        // Checked against both the table and the heats, since kind - 1 is an index into each of
        // them.
        if (kind < 1 || kind > Math.Min(fireworks.Length, HeatOfFirework.Length))
            return;
        // Payment comes before any effect, so a player without the firework changes nothing. Those
        // without a client light theirs for free.
        if (player.HasClient && !player.Take(fireworks[kind - 1].ItemID.ToString(), 1))
        {
            player.Notify(PartyNotice.NoFirework);
            return;
        }
        TellAll(S2C_WEDDING_PARTY_SUBMSG_SHOW_FIRE_EFFECT, kind);
        Notify(PartyNotice.Lit, new WideStr(player.Name));
        Heat(HeatOfFirework[kind - 1]);
    }

    internal void PickCandy(Player player, ObjectID id)
    {
        // The id may belong to a basket that someone else has just taken, or to another thing in
        // the room, so kind and distance are checked as well.
        if (Room.Find(id) is not Npc { Kind.ID: Basket } basket || player.DistanceTo(basket) > ArmsReach)
        {
            player.Notify(PartyNotice.GoneCandy);
            return;
        }
        // The basket leaves before the reward is given, so the same id can't be found and paid for
        // twice.
        Room.Leave(basket);
        Course.Baskets--;
        player.GiveReward(CandyReward, isShown: false);
        // Candy makes heat too, and so can bring the next baskets: three rounds of ten are worth
        // 30, a quarter of Goal.
        Heat(HeatOfCandy);
    }

    // What the two do

    internal void Dance(Player player, int kind)
    {
        // The two share one set of dances, so each kind is danced once in a party, whichever of
        // them starts it. The range is tested before Add, so a wrong kind never gets into the set.
        if (!Marriage.IsOf(player.Uid))
            player.Notify(PartyNotice.OnlyHosts);
        else if (kind is < 1 or > Dances || !Course.Danced.Add(kind))
            player.Notify(PartyNotice.Dances);
        else
        {
            // The kind is also the number of dancers: the third dance brings three. Each is a
            // variable of its own turn, so the delayed call removes the right one.
            for (var i = 0; i < kind; i++)
            {
                var dancer = Npc.Add(Room, Dancer, Room.Near(Table, AroundTable / 2), MathF.PI);
                _world.After(SecondsOfDance, () => Room.Leave(dancer));
            }
            Notify(PartyNotice.Danced, new WideStr(player.Name));
            Heat(HeatOfDance);
        }
    }

    /// <summary>
    /// Looks only among those now at the party, so it is null when the partner is elsewhere.
    /// </summary>
    Player? PartnerOf(Player player) => Run.Players.FirstOrDefault(other => other.Uid == Marriage.PartnerOf(player.Uid));

    internal void AskForCeremony(Player player)
    {
        if (!Marriage.IsOf(player.Uid))
            player.Notify(PartyNotice.OnlyHosts);
        else if (Course.IsHeld)
            Tell(player, S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE, 1);
        else if (PartnerOf(player) is not { } partner)
            player.Notify(PartyNotice.Alone);
        else
        {
            // A later question replaces an earlier one. If both ask, the last one counts and the
            // first to ask is now the one who can answer.
            _asksForCeremony = player.Uid;
            player.Notify(PartyNotice.Asked, new WideStr(partner.Name));
            Tell(partner, S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY, new WideStr(player.Name));
        }
    }

    internal void AnswerCeremony(Player player, bool agrees)
    {
        // After these tests the player must be the one who was asked: one of the two, but not the
        // asker.
        if (Course.IsHeld || _asksForCeremony.Length == 0 || _asksForCeremony == player.Uid || !Marriage.IsOf(player.Uid))
            return;
        // Cleared before the answer is acted on, so a question is answered only once. If the asker
        // has left meanwhile, it must be asked again.
        _asksForCeremony = "";
        if (PartnerOf(player) is not { } partner)
            player.Notify(PartyNotice.Alone);
        else if (agrees)
            Hold(partner, player);
        else
            partner.Hear(PartyNotice.Later, player.Name);
    }

    /// <summary>
    /// IsHeld is set first, which closes the way to a second question or answer. Heat then saves
    /// it, and Marry makes the step of the marriage final while the feast goes on.
    /// </summary>
    void Hold(Player one, Player other)
    {
        Course.IsHeld = true;
        TellAll(S2C_WEDDING_PARTY_SUBMSG_CEREMONY_STATE, 1);
        TellAll(S2C_WEDDING_PARTY_SUBMSG_PLAY_CG, Film!);
        Heat(HeatOfCeremony);
        _world.Weddings.Marry(Marriage);
    }

    /// <summary>What it is called, and the two. None when one of them was deleted.</summary>
    Args? Film => _world.KnownById(Marriage.One) is { } one && _world.KnownById(Marriage.Other) is { } other
        ? ["wedding", 2, .. new[] { one, other }.SelectMany(static one => new object[] { new WideStr(one.Name), one.Object.Int("Job"), one.Object.Int("Sex") })] : null;

    internal void ShowAgain(Player player)
    {
        if (Course.IsHeld && Film is { } film)
            Tell(player, S2C_WEDDING_PARTY_SUBMSG_PLAY_CG, film);
        else
            player.Notify(PartyNotice.NotYet);
    }

    // Time

    const double SecondsOfLesson = 60;
    const float LessonOfParty = .1f; // of a level, if it is merry from the start

    /// <summary>
    /// World time at which the next lesson is due.
    /// </summary>
    double _nextLesson;

    /// <summary>Once a second.</summary>
    internal void Mind()
    {
        // Keeps End, and with it Finish, from running again for a party that is over.
        if (IsOver)
            return;
        if (SecondsLeft == 0)
        {
            End();
            return;
        }
        EntertainOthers();
        if (_world.Time < _nextLesson)
            return;
        // Moves on from the time it was due and not from now, so a late call doesn't shift later
        // lessons: due at 60 and given at 61, the next still comes at 120.
        _nextLesson += SecondsOfLesson;
        // One minute's part of the party's lesson, scaled by merriment: half of it at heat 0,
        // three quarters at 60, the whole from 120 on. A party that stays cold thus teaches .05 of
        // a level in all.
        var share = LessonOfParty * (float)(SecondsOfLesson / MarriageRules.PartySeconds) * (1 + Math.Min(1f, (float)Course.Heat / Goal)) / 2;
        foreach (var player in Run.Players.Where(static player => player.HasClient).ToArray())
            if (player.Own<PartyDay>().Counts((int)Marriage.Begins, _world.Today))
            {
                Course.Learned[player.Uid] = Course.Learned.GetValueOrDefault(player.Uid) + player.LearnShare(share);
                Marriage.Changed();
                Tell(player, S2C_WEDDING_PARTY_SUBMSG_EXP_DATA, Course.Learned[player.Uid]);
            }
    }

    internal void Leave(Player player) => Run.Leave(player);

    void End()
    {
        // The guests are told while Run still has them. Finish goes last, because it empties the
        // guest list and replaces the course that this object reads.
        Notify(PartyNotice.Over);
        Run.End();
        _world.Weddings.Finish(Marriage);
    }
}

/// <summary>The first party of a day teaches its guests something.</summary>
public sealed class PartyDay : Kept
{
    /// <summary>When it began.</summary>
    public int Party { get; set; }
    /// <summary>
    /// The day for which Party was set; on another day the choice is open again.
    /// </summary>
    public int Day { get; set; }

    /// <summary>
    /// The first party asked about on a day takes that day. With party 1000 on day 5, 1000 counts
    /// again that day and 2000 doesn't. A party that runs past midnight is asked about anew, and so
    /// takes the next day too.
    /// </summary>
    internal bool Counts(int party, int today)
    {
        if (Day != today)
        {
            (Party, Day) = (party, today);
            Changed();
        }
        return Party == party;
    }
}

/// <summary>How merry weddings were, by the id of one who gave them.</summary>
public sealed class PartyRanks : Kept
{
    const int Remembered = 50;

    public sealed record Wedding(string Host, int Heat);

    /// <summary>It begins with what villagers tell of theirs.</summary>
    public List<Wedding> Weddings { get; set; } = [new("Corin", 131), new("Junia", 118), new("Yorick", 96), new("Ambrose", 74)];

    internal void Forget(string host)
    {
        if (Weddings.RemoveAll(wedding => wedding.Host == host) > 0)
            Changed();
    }

    internal void Add(string host, int heat)
    {
        // Each host keeps only the best party, so an equal or cooler one changes nothing.
        if (Weddings.Find(wedding => wedding.Host == host) is { } before && before.Heat >= heat)
            return;
        Weddings.RemoveAll(wedding => wedding.Host == host);
        Weddings.Add(new(host, heat));
        // Hottest first: 80 added to the first four gives 131, 118, 96, 80, 74. The removal below
        // relies on this order to drop the coolest, and one removal is enough since a call adds at
        // most one row.
        Weddings.Sort(static (one, other) => other.Heat.CompareTo(one.Heat));
        if (Weddings.Count > Remembered)
            Weddings.RemoveAt(Remembered);
        Changed();
    }
}

public sealed partial class Weddings // the parties
{
    /// <param name="prepare">Before anybody hears of it.</param>
    void Begin(Marriage marriage, Action<WeddingParty>? prepare = null)
    {
        var party = new WeddingParty(_world, marriage);
        // Must come before the players are told, because TellOfParties searches this list.
        _parties.Add(party);
        prepare?.Invoke(party);
        foreach (var player in _world.Players.Where(static player => player.HasClient).ToArray())
            TellOfParties(player);
    }

    /// <summary>Of that to which it may come, or else of the last one.</summary>
    internal void TellOfParties(Player player)
    {
        // PartyFor compares pairs of own and begin, so a player's own wedding wins over a later
        // one, and among others the latest begun wins. Nothing is sent when no party goes on or
        // one of the two is no longer known.
        if ((PartyFor(player) ?? _parties.FindLast(static party => !party.IsOver)) is { Marriage: var marriage } && _world.KnownById(marriage.One) is { } one && _world.KnownById(marriage.Other) is { } other)
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_BEGINING_WEDDING, new WideStr(one.Name), new WideStr(other.Name), marriage.Tier, marriage.Begins);
    }

    /// <summary>Its own comes first.</summary>
    WeddingParty? PartyFor(Player player) => _parties.Where(party => !party.IsOver && party.Run.MayEnter(player)).MaxBy(party => (party.Marriage.IsOf(player.Uid), party.Marriage.Begins));

    internal void Join(Player player)
    {
        if (PartyFor(player) is not { } party)
            player.Notify(MarriageNotice.NotInvited);
        else if (!player.CanGo)
            player.Notify(MarriageNotice.NotNow);
        else
            party.Run.Enter(player, party.Run.Room.Near(player.Arrival(party.Run.Room.Kind.ID), BeforeTable));
    }

    /// <summary>Whoever comes can reach the supper.</summary>
    const float BeforeTable = 1.5f;

    /// <summary>They have said yes for good.</summary>
    internal void Marry(Marriage marriage)
    {
        // Both the ceremony and the end of the party may lead here. The second call must not move
        // the wedding day, from which the anniversary gifts are counted.
        if (marriage.Step == MARRY_STEP_MARK)
            return;
        marriage.Married = Now;
        Move(marriage, MARRY_STEP_MARK);
        if (!All.Contains(marriage))
            foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
                foreach (var player in AllOf(uid))
                    player.Object.SetWide("MarryName", _world.KnownById(marriage.PartnerOf(uid))?.Name ?? "");
    }

    /// <summary>The party is over, also one that was while the game was closed.</summary>
    internal void Finish(Marriage marriage)
    {
        // Rank and HostsCame have to be read before the course is replaced below. Only
        // marriage.One is ranked, so a couple has one row.
        if (marriage.Party.IsOn)
            _world.Own<PartyRanks>().Add(marriage.One, marriage.Party.Heat);
        var hostsCame = marriage.Party.HostsCame;
        (marriage.Guests, marriage.Askers, marriage.Party) = ([], [], new());
        // Those already married, or not in All, are only saved. For the rest it is enough that one
        // of the two came: they are married even without a ceremony, and otherwise Miss sends them
        // back to reserve.
        if (marriage.Step == MARRY_STEP_MARK || !All.Contains(marriage))
            marriage.Changed();
        else if (hostsCame)
            Marry(marriage);
        else
            Miss(marriage);
    }

    const int SecondsPerDay = 24 * 3600;

    /// <summary>The post remembers the day.</summary>
    void BringGifts(Marriage marriage)
    {
        if (_world.Tables.Get<MarryBrideData>().GetTemplate(marriage.Tier, allowNull: true) is not { } tier)
            return;
        (int Days, int Reward)[] gifts = [(7, tier.SevenDaysAward), (15, tier.FifteenDaysAward), (30, tier.MonthlyDaysAward)];
        // Gifts counts those already sent and so points at the next one. A call sends one at most:
        // 16 days after the wedding with none sent, the first call brings the gift for 7 days and
        // the next that for 15.
        if (marriage.Gifts >= gifts.Length || !_world.IsOver(marriage.Married, gifts[marriage.Gifts].Days * SecondsPerDay))
            return;
        // Counted and saved before posting, so a later call goes on to the next gift.
        var (days, reward) = gifts[marriage.Gifts++];
        marriage.Changed();
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            if (_world.PersonById(uid) is { } player and not ScriptedPlayer)
                player.PostAnniversary(reward, days, _world.KnownById(marriage.PartnerOf(uid))?.Name ?? "");
    }
}
