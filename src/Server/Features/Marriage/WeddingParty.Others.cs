/*
 * Fills weddings with players whom nobody plays, as guests and as couples. Weddings.MindOthers
 * lets friends propose to those who play and starts a wedding of Wen and Oskar when one is due.
 * During a party, EntertainOthers has idle players ask for invitations, brings invited ones into
 * the run and gives one of them at a time something to do. Both work by being called repeatedly:
 * fields hold the next due times, in seconds of world time, and a call before them does little.
 * Guests act through the same methods that serve clients, such as Eat, Light and AskToCome.
 */
namespace Vela.Server;

public sealed partial class WeddingParty // guests whom nobody plays
{
    const int MostServings = 3;
    const double FirstAsks = 4, BetweenAsks = 5, BetweenArrivals = 3, BetweenDeeds = 7;
    const int SmallFirework = 1;
    /// <summary>When two whom nobody plays let the guests wait no longer.</summary>
    const int SecondsToCeremony = 200;

    /// <summary>
    /// Null until the first call of EntertainOthers; an empty queue means that all have asked, and
    /// it is not filled again.
    /// </summary>
    Queue<ScriptedPlayer>? _wantToCome;
    double _nextAsk, _nextArrival, _nextDeed;

    /// <summary>
    /// Three clocks run side by side: one asks for an invitation every 5 seconds, one arrives every
    /// 3 and one does something every 7.
    /// </summary>
    void EntertainOthers()
    {
        _wantToCome ??= new(_world.Weddings.ChooseGuests(Marriage));
        // Zero means not yet set, so the first asks 4 seconds after the first call. The other two
        // clocks start at zero on purpose of no delay: they are due at once.
        if (_nextAsk == 0)
            _nextAsk = _world.Time + FirstAsks;
        // The time is tested first, as TryDequeue would otherwise take out an asker before its
        // turn.
        if (_world.Time >= _nextAsk && _wantToCome.TryDequeue(out var asker))
        {
            _nextAsk = _world.Time + BetweenAsks;
            if (_world.KnownById(Marriage.One) is { } one && _world.KnownById(Marriage.Other) is { } other)
                _world.Weddings.AskToCome(asker, one.Name, other.Name);
        }
        if (_world.Time >= _nextArrival)
        {
            _nextArrival = _world.Time + BetweenArrivals;
            // Append makes a new sequence and leaves Marriage.Guests as it is. The couple stand
            // last, so they are fetched only when no guest can come; those who are played drop out
            // at OfType.
            Marriage.Guests.Append(Marriage.One).Append(Marriage.Other).Select(_world.PersonById).OfType<ScriptedPlayer>()
                .FirstOrDefault(guest => guest.MayFollowInvitation && !Run.Players.Any(here => here.Uid == guest.Uid))?.FollowInvitation(Run);
        }
        if (_world.Time < _nextDeed)
            return;
        _nextDeed = _world.Time + BetweenDeeds;
        // Whoever has to stay beside a played host is left out, or a deed would lead it away.
        var others = Run.Players.OfType<ScriptedPlayer>().Where(other => WaitsFor(other) is null).ToArray();
        if (others.Length > 0)
            Celebrate(others[_world.Random.Next(others.Length)]);
        if (_world.KnownById(Marriage.One)?.IsScripted == true && _world.KnownById(Marriage.Other)?.IsScripted == true)
            GiveOwnParty();
    }

    /// <summary>Whoever marries one who plays stays at that side until both have said yes.</summary>
    Player? WaitsFor(ScriptedPlayer partner) => !Course.IsHeld && Marriage.IsOf(partner.Uid) && PartnerOf(partner) is { HasClient: true } host ? host : null;

    /// <summary>False for all whom nobody waits for.</summary>
    internal bool StandsBeside(ScriptedPlayer partner)
    {
        const float aside = .8f, near = .25f;
        if (WaitsFor(partner) is not { } host)
            return false;
        // The place is worked out anew on each call, so the partner follows. With the host at (10,
        // 5) it is (10.8, 5): from (10.5, 5) the partner walks, from (10.6, 5) it only turns to
        // the host.
        if (host.Place + new Vector2(aside, 0) is var place && partner.DistanceTo(place) > near)
            partner.Approach(place);
        else if (!partner.IsMoving)
            partner.LookAt(host.Place);
        return true;
    }

    /// <summary>
    /// One deed a turn: eat until Course.Eaten shows three servings, then perhaps a firework, then
    /// candy from the nearest basket. Whoever is too far from the basket walks now and picks on a
    /// later turn.
    /// </summary>
    void Celebrate(ScriptedPlayer guest)
    {
        if (Course.Eaten.GetValueOrDefault(guest.Uid) < MostServings)
        {
            guest.Approach(Room.Near(Table, AroundTable / 3));
            Eat(guest);
        }
        else if (guest.Name.Length % 2 == 0 && _lit.Add(guest.Uid))
            Light(guest, SmallFirework);
        else if (Room.Actors.OfType<Npc>().Where(static npc => npc.Kind.ID == Basket).MinBy(guest.DistanceTo) is { } basket)
        {
            if (guest.DistanceTo(basket) < ArmsReach)
                PickCandy(guest, basket.Id);
            else
                guest.Approach(basket.Place);
        }
    }

    /// <summary>
    /// Add is true only the first time, so each guest with a name of even length lights one
    /// firework. This is not part of Course and lasts only as long as this object.
    /// </summary>
    readonly HashSet<string> _lit = [];

    /// <summary>Two whom nobody plays see to everything themselves.</summary>
    void GiveOwnParty()
    {
        var hosts = Run.Players.Where(player => Marriage.IsOf(player.Uid)).ToArray();
        // Both must be there, and the first 200 seconds must be over.
        if (hosts.Length < 2 || SecondsLeft > MarriageRules.PartySeconds - SecondsToCeremony)
            return;
        // The ceremony comes before the dances, then one dance follows each turn: after two,
        // number 3 is ordered.
        if (!Course.IsHeld)
            Hold(hosts[0], hosts[1]);
        else if (Course.Danced.Count < Dances)
            Dance(hosts[0], Course.Danced.Count + 1);
    }
}

public sealed partial class Weddings // of those whom nobody plays
{
    const int MostGuests = 10, SecondsBetweenWeddings = 1800, CloveTask = 229002, PauseAfterWedding = 30;
    const string Bride = "Wen", Groom = "Oskar";

    double? _nextOfOthers;

    /// <summary>Some who have nothing else to do.</summary>
    internal IEnumerable<ScriptedPlayer> ChooseGuests(Marriage marriage)
    {
        // Somebody may be among both players and residents, hence DistinctBy. The array is needed
        // because Shuffle works in place.
        var idle = _world.Players.Concat(_world.Residents).OfType<ScriptedPlayer>().DistinctBy(static player => player.Uid)
            .Where(player => !marriage.IsOf(player.Uid) && !marriage.Guests.Contains(player.Uid) && player.MayFollowInvitation && !ScriptedPlayer.IsRobber(player)).ToArray();
        _world.Random.Shuffle(idle);
        return idle.Take(MostGuests);
    }

    /// <summary>The two of them marry now and then, and whenever somebody has been told to see a wedding.</summary>
    void MindOthers()
    {
        // Without a player who is ready to see it nothing happens, and the first wait of 1800
        // seconds does not even begin.
        var players = _world.Players.Where(static player => player.HasClient && player.IsReady).ToArray();
        if (players.Length == 0)
            return;
        foreach (var player in players)
            HaveFriendAsk(player);
        _nextOfOthers ??= _world.Time + SecondsBetweenWeddings;
        if (_parties.Count > 0)
        {
            // Keeps at least 30 seconds free after a party: at 5000, a wedding due at 5010 moves
            // to 5030, one due at 6000 stays.
            _nextOfOthers = Math.Max(_nextOfOthers.Value, _world.Time + PauseAfterWedding);
            _wereOn = _world.Time;
            return;
        }
        // Goes on when the time has come, or earlier if somebody has the task and the last party
        // ended more than 30 seconds ago.
        if (_world.Time < _nextOfOthers && !(_world.Time > _wereOn + PauseAfterWedding && Array.Exists(players, static player => player.HasTask(CloveTask))))
            return;
        BeginOfOthers();
    }

    /// <summary>
    /// The lowest value makes the pause count as over before there has been any party.
    /// </summary>
    double _wereOn = double.MinValue;

    const int FirstQuestion = 900, NextQuestion = 3600;

    /// <summary>When a friend may ask a player, by the player's id.</summary>
    readonly Dictionary<string, double> _questions = [];

    /// <summary>Whoever is close to a friend may be asked one evening.</summary>
    void HaveFriendAsk(Player player)
    {
        // TryAdd comes first: it starts the wait for a new player and makes the lookup after it
        // sure to find the key. Who is busy when the question is due is looked at again on the
        // next call.
        if (_questions.TryAdd(player.Uid, _world.Time + FirstQuestion) || _world.Time < _questions[player.Uid] || !player.CanGo || player.Object.Int("FightState") == 1)
            return;
        // Set even if no friend is found. Somebody first seen at 100 is tried from 1000 on, and
        // after a try at 1000 not before 4600.
        _questions[player.Uid] = _world.Time + NextQuestion;
        if (Of(player.Uid) is null && player.FindAdmirer() is { } friend)
            Propose(friend, player);
    }

    /// <summary>Somebody whom nobody plays asks for the simplest wedding, and has the money.</summary>
    internal void Propose(Player friend, Player player)
    {
        const int simplest = 1;
        var (money, amount) = _world.Tables.Get<MarryBrideData>().GetTemplate(simplest)!.Price;
        // Adds only what is missing: with a price of 500, somebody who has 200 gets 300, and
        // somebody who has 700 gets nothing.
        friend.AddMoney(money, Math.Max(0, amount - friend.Money(money)));
        Propose(friend, player.Name, simplest);
    }

    /// <summary>Where nobody is but those who play, nobody else marries.</summary>
    internal bool BeginOfOthers()
    {
        if (!_world.HasScriptedPlayers || Of(Bride) is not null || Of(Groom) is not null)
            return false;
        _nextOfOthers = _world.Time + SecondsBetweenWeddings;
        // Starts at the wedding itself, without proposal or reserved hour. The names serve as ids
        // here, so they must match those in WhoMarry.
        var marriage = new Marriage { One = Bride, Other = Groom, Step = MARRY_STEP.MARRY_STEP_WEDD, Begins = Now };
        Begin(marriage, party =>
        {
            // Whoever exists already only has its properties renewed and is brought in by
            // EntertainOthers; whoever doesn't is added right in the party's room.
            foreach (var (name, job, sex) in ScriptedPlayer.WhoMarry)
                if (_world.PersonById(name) is ScriptedPlayer one)
                    one.ShowMarriage(isOver: true);
                else
                    ScriptedPlayer.Add(party.Run.Room, name, job, sex, LevelOfOthers);
        });
        return true;
    }

    const int LevelOfOthers = 19;
}

public sealed partial class ScriptedPlayer // a guest
{
    /// <summary>Those two of the cast who can't leave it at that.</summary>
    internal static IEnumerable<(string Name, int Job, int Sex)> WhoMarry => Cast.Where(static one => one.Name is "Wen" or "Oskar");

    /// <summary>It is where it can leave, and nobody who plays needs it there.</summary>
    internal bool MayFollowInvitation => !IsDead && Room?.Run is null && Team?.Leader is null or ScriptedPlayer && World.Time >= _lockedUntil;

    internal void FollowInvitation(Run party)
    {
        // One that was to leave at a set time stays for the whole party and a visit after it; one
        // without such a time keeps none.
        if (_leavesAt is not null)
            _leavesAt = World.Time + MarriageRules.PartySeconds + SecondsOfVisit;
        if (party.Enter(this))
            OnReady();
    }

    /// <summary>
    /// Answers after 2 to 4 seconds. The party is looked up only then, so one that has left
    /// meanwhile says nothing.
    /// </summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_INVITE_CEREMONY)]
    void SayYesAgain(Args arguments) => World.After(SecondsToAnswer * (1 + World.Random.NextDouble()), () => WeddingParty?.AnswerCeremony(this, agrees: true));
}
