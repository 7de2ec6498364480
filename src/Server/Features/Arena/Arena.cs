/*
 * Answers what players ask about the one-against-one ladder and does what happens to it by itself.
 * Its state lies in the player's ArenaBook (score, chances, notes) and in the world's Ladder
 * (places). A challenge runs from OnRivals, which remembers whom it offered, to OnChallenge, which
 * spends a chance and creates an ArenaFight; the fight reports back through Rest, Note and
 * TellOfChallenge. Renew closes the day's score and chances, Pay sends the reward for a place, and
 * StrikeBack settles a fight by a draw alone, with no scene.
 */
using static Vela.Client.MessageDefine.ArenaC2SMsg;
using static Vela.Client.MessageDefine.ArenaS2CMsg;

namespace Vela.Server;

/// <summary>What the players' pages ask of the ladder.</summary>
static class Arena
{
    /// <summary>
    /// The pause starts with the challenge, the rest only once the fight is settled, so even a
    /// fight given up at once leaves a full minute to wait or to buy off.
    /// </summary>
    const int RestMilliseconds = 60_000, PauseMilliseconds = 8_000, MostTold = 20;
    const int NotOffered = 627201, Challenged = 627202, NoMoreToBuy = 627203, NotFromHere = 627204, NothingToTake = 627205, OneAtATime = 627206, NoChance = 627207, OutOfBreath = 627208;
    const string Letter = "627201";

    /// <summary>
    /// The last rivals shown to each player, against which OnChallenge checks the name it is sent.
    /// Keys are held weakly, so an entry goes with its Player object, and a new object has no offer
    /// until it asks for rivals.
    /// </summary>
    static readonly System.Runtime.CompilerServices.ConditionalWeakTable<Player, Profile[]> Offered = [];

    static ArenaTpl Rules(Player player) => player.World.Tables.Get<ArenaConfigData>().GetTemplate(1)!;
    internal static ArenaBook Book(Player player) => player.Own<ArenaBook>();
    /// <summary>
    /// With 5 free chances, 2 bought and 6 used, 1 is left. The floor of 0 keeps the count from
    /// going negative when the table grants fewer than were already used.
    /// </summary>
    static int ChancesOf(Player player) => Math.Max(0, Rules(player).FreeChance + Book(player).Bought - Book(player).Used);
    static int LeftToBuy(Player player) => Math.Max(0, Rules(player).BuyChanceLimit + (int)player.VipRight(VipRightType.vip_enter_arena_num) - Book(player).Bought);

    internal static void Tell(Player player, MessageDefine.ArenaS2CMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, [(int)what, .. arguments]);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_QUERY_SELF_INFO)]
    static void OnInfo(Player player, ValueList args)
    {
        // Asking for the place by Player, not by uid, puts a newcomer at the foot of the ladder,
        // so this request is enough to join it.
        Tell(player, ARENA_S2C_REV_SELF_INFO, Book(player).Used, ChancesOf(player), Ladder.Of(player.World).PlaceOf(player), player.Object.Int("BattleAbility"), 0L, "");
        if (Book(player).HasNews)
            Tell(player, ARENA_S2C_FIGHT_RESULT_CHANGE_TIP);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_GET_CANDIDATE)]
    static void OnRivals(Player player, ValueList args)
    {
        var ladder = Ladder.Of(player.World);
        // A uid that no longer leads to a profile is dropped here, so fewer than three can be
        // offered.
        var rivals = ladder.Rivals(ladder.PlaceOf(player), player.World.Random).Select(player.World.KnownById).OfType<Profile>().ToArray();
        // Replaces the offer of before: only names from the newest list can be challenged through
        // it.
        Offered.AddOrUpdate(player, rivals);
        Tell(player, ARENA_S2C_REV_CANDIDATE_INFO, [rivals.Length, 0, .. rivals.SelectMany(Describe)]);

        Args Describe(Profile rival)
        {
            // Nineteen values for each rival, laid flat behind the count. One more or one less
            // would shift whatever follows it.
            var (o, place) = (rival.Object, ladder.PlaceOf(rival.Uid));
            return [place, rival.Uid, 0, rival.Name, o.Int("Job"), o.Int("Sex"), ScriptedPlayer.PowerInBattle(rival, ladder.GearAt(place)), rival.Level, 0,
                o.Int("Cloth"), o.Int("Weapon"), o.Int("Wing"), o.Int("Hair"), 0, 0, 0, 0, new WideStr(o.Text("GuildName")), 0];
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_CHALLENGE_SOMEONE)]
    static void OnChallenge(Player player, ValueList args)
    {
        // The request carries just a name. It counts only if it is in the last offer or in a note
        // of a lost fight, so a player can't pick anybody he likes from the ladder.
        var (name, book) = (args.GetWideStr(1, ""), Book(player));
        var rival = Offered.TryGetValue(player, out var offered) ? Array.Find(offered, rival => rival.Name == name) : null;
        if (rival is null && book.Notes.Find(note => !note.Won && note.Name == name) is { } note) // whoever has beaten the player may be fought again
            rival = note.Uid.Length > 0 ? player.World.KnownById(note.Uid) : player.World.Known(name);
        // The first check that fails gives the notice and ends it. Nothing is spent before all
        // have passed.
        if (!player.IsOpen(CRoleObject.AFMFunction.AFM_ARENA) || !player.CanGo)
            player.Notify(NotFromHere);
        else if (rival is null || rival == player.Profile || player.World.Roles.IsNoMore(rival.Uid))
            player.Notify(NotOffered, new WideStr(name));
        else if (!player.IsRested(MessageHandler.ArenaPause))
            player.Notify(OneAtATime);
        else if (!player.IsRested(MessageHandler.ArenaRest))
            player.Notify(OutOfBreath);
        else if (ChancesOf(player) == 0)
            player.Notify(NoChance);
        else
        {
            // The chance is spent before the fight begins, so giving up or losing the line doesn't
            // bring it back.
            book.Used++;
            book.Changed();
            player.CoolDown(MessageHandler.ArenaPause, PauseMilliseconds);
            player.Did(new Trying("arena"));
            player.Did(new Join(ArenaFight.Activity));
            // The constructor opens the scene, admits the player and starts, so nothing has to be
            // kept here; later requests find the fight as the player's Outing.
            _ = new ArenaFight(player, rival);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_GIVE_UP)]
    static void OnGiveUp(Player player, ValueList args) => (player.Outing as ArenaFight)?.GiveUp(player);

    /// <summary>Before the end this is giving up, too.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_LEAVE_AREAN)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as ArenaFight)?.Leave(player);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_CHALLENGE_CLEAR_CD)]
    static void OnClearRest(Player player, ValueList args)
    {
        var fee = Rules(player).ClearCDFee;
        // The rest is looked at first, so no gold is taken from somebody who is already rested.
        // PayGold gives null when it can't be paid.
        if (!player.IsRested(MessageHandler.ArenaRest) && player.PayGold(fee) is not null)
            player.EndCoolDown(MessageHandler.ArenaRest);
    }

    internal static void Rest(Player player) => player.CoolDown(MessageHandler.ArenaRest, RestMilliseconds);

    // More chances

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_REQUEST_BUY_INFO)]
    static void OnPrice(Player player, ValueList args)
    {
        if (LeftToBuy(player) == 0)
            player.Notify(NoMoreToBuy);
        else
            Tell(player, ARENA_S2C_VIP_BUY_CHANCE_INFO, PriceOf(player), Book(player).Bought, LeftToBuy(player));
    }

    /// <summary>Each costs more than the one before, up to the last price.</summary>
    static int PriceOf(Player player) => Rules(player).ChanceFee is var fees ? TemplateUtilTools.IntParse(fees[Math.Min(Book(player).Bought, fees.Length - 1)]) : 0;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_REQUEST_BUY_CHANCE)]
    static void OnBuy(Player player, ValueList args)
    {
        const int tooLittleGold = 627209;
        // The price is read before Bought goes up. With three prices in the table the first
        // purchase costs the first, the third and each later one the last.
        if (LeftToBuy(player) == 0)
            player.Notify(NoMoreToBuy);
        else if (player.PayGold(PriceOf(player)) is null)
            player.Notify(tooLittleGold);
        else
        {
            Book(player).Bought++;
            Book(player).Changed();
            Tell(player, ARENA_S2C_BUY_CHANCE_SUCCESS, ChancesOf(player));
        }
    }

    // Score and report

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_REQUEST_SCORE_REWARD)]
    static void OnScore(Player player, ValueList args) => Tell(player, ARENA_S2C_SCORE_REWARD, [Book(player).Score, .. TakenBy(player)]);

    /// <summary>
    /// The count goes first, then the ids, as the list has no fixed length.
    /// </summary>
    static Args TakenBy(Player player) => [Book(player).Taken.Count, .. Book(player).Taken.Cast<object>()];

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_GET_SCORE_REWARD)]
    static void OnTake(Player player, ValueList args)
    {
        var (id, book) = (args.GetInt32(1, 0), Book(player));
        // Refused are an id that isn't in the table (a missing argument becomes 0), a score that
        // is too low, and a reward already taken.
        if (player.World.Tables.Get<ArenaScoreRewardData>().Query(row => row.ID == id) is not { } reward || book.Score < reward.Score || book.Taken.Contains(id))
        {
            player.Notify(NothingToTake);
            return;
        }
        // Noted before the reward is given, so that should giving it fail, it can't be taken a
        // second time.
        book.Taken.Add(id);
        book.Changed();
        player.GiveReward(reward.Reward);
        Tell(player, ARENA_S2C_GET_SCORE_REWARD, TakenBy(player));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, ARENA_C2S_REQUEST_FIGHT_RESULT)]
    static void OnReport(Player player, ValueList args)
    {
        const int won = 0, lost = 1;
        // Asking for the report is what clears the news; until then OnInfo sends the tip again
        // each time.
        var book = Book(player);
        (book.HasNews, var notes) = (false, book.Notes.Take(MostTold).ToArray());
        book.Changed();
        // Eight values for each note, behind the count.
        Tell(player, ARENA_S2C_REV_FIGHT_RESULT_DATA, [notes.Length, .. notes.SelectMany(static note =>
            new object[] { note.Won ? won : lost, new WideStr(note.Name), note.Before, note.After, note.Time, note.Job, note.Sex, "" })]);
    }

    // What happens by itself

    /// <summary>What the score has earned comes by mail, if the player hasn't taken it.</summary>
    [NewDay]
    static void Renew(Player player)
    {
        var book = Book(player);
        // This has to come before the book is emptied, as it needs both the score and the list of
        // what was taken.
        player.PostRewards(
        [
            .. from reward in player.World.Tables.Get<ArenaScoreRewardData>().GetData()
               where reward.Score <= book.Score && !book.Taken.Contains(reward.ID)
               select reward.Reward,
        ], Player.UntakenLetter);
        (book.Score, book.Used, book.Bought) = (0, 0, 0);
        book.Taken.Clear();
        book.Changed();
        // The book is renewed in any case; only the telling needs a player who is ready.
        if (!player.IsReady)
            return;
        OnInfo(player, new()); // a page may be open
        OnScore(player, new());
    }

    /// <summary>Each evening every place brings something. Whoever was away finds what the last evening has brought.</summary>
    [EachSecond]
    static void Pay(Player player)
    {
        if (!player.HasClient || !player.IsOpen(CRoleObject.AFMFunction.AFM_ARENA))
            return;
        // The day whose evening was the last to come. With a RankRewardTime of 21, on day 100 it
        // is 99 at 20:59 and 100 from 21:00 on.
        var evening = player.World.Now.Hour >= Rules(player).RankRewardTime ? player.World.Today : player.World.Today - 1;
        var book = Book(player);
        // Paid lies beyond today only if the clock was set back. Without the second half such a
        // player would get nothing until that day came round again.
        if (book.Paid >= evening && book.Paid <= player.World.Today)
            return;
        // Somebody new, or whose date lay ahead, only gets a date now and his first reward on the
        // next evening.
        var isFirst = book.Paid == 0 || book.Paid > evening;
        // Set whether or not a reward follows, so the ladder and tables below are looked up once
        // an evening and not every second. Several missed evenings bring one reward, for the place
        // held now.
        book.Paid = evening;
        book.Changed();
        // PlaceOf by uid adds nobody: 0 means not on the ladder, and then nothing is sent.
        if (isFirst || Ladder.Of(player.World).PlaceOf(player.Uid) is not (> 0 and var place) || player.World.Tables.Get<RankRewardData>().Query(row => row.IsFor(place)) is not { } reward)
            return;
        var things = player.World.Tables.Get<RewardData>().GetTemplate(reward.Reward)!;
        player.Post(new Mail { Sender = "Dame Hackle", Title = Letter, Text = $"{Letter},{player.Name},{place}", Capitals = things.Capitals, Items = things.Items });
    }

    /// <summary>Somebody who was beaten comes back, and it goes as their power has it. The other one reads of it.</summary>
    internal static void StrikeBack(World world, string challenger, string defender, bool? wins = null)
    {
        var ladder = Ladder.Of(world);
        var (before, other) = (ladder.PlaceOf(defender), ladder.PlaceOf(challenger));
        // The challenger has to stand lower. One who isn't on the ladder has 0 and fails the same
        // test. This is checked anew because a fight may be struck long after it was planned.
        if (before == 0 || other <= before || world.KnownById(challenger) is not { } rival || world.KnownById(defender) is not { IsScripted: false } owner)
            return;
        // The third power makes a small lead count for more: 120 against 100 wins about 63 times
        // in 100, not 55.
        double Power(Profile who, int place) => Math.Pow(ScriptedPlayer.PowerInBattle(who, ladder.GearAt(place)), 3);
        var hasWon = wins ?? world.Random.NextDouble() < Power(rival, other) / (Power(rival, other) + Power(owner, before));
        if (hasWon)
            ladder.Win(challenger, defender);
        var player = owner.Player;
        // After Win, since Note reads the new place from the ladder; the old one was taken above.
        Note(player, !hasWon, rival, before);
        TellOfChallenge(player, rival.Name);
    }

    /// <summary>Somebody has fought the player's likeness.</summary>
    internal static void TellOfChallenge(Player player, string rival)
    {
        Book(player).HasNews = true;
        player.Hear(Challenged, rival);
        Tell(player, ARENA_S2C_FIGHT_RESULT_CHANGE_TIP);
    }

    /// <summary>
    /// The place after the fight is read here, so the ladder must already have changed. The caller
    /// has to remember the place before.
    /// </summary>
    internal static void Note(Player player, bool won, Profile rival, int before) => Book(player).Add(new()
    {
        Won = won, Name = rival.Name, Uid = rival.Uid, Before = before, After = Ladder.Of(player.World).PlaceOf(player.Uid), Time = player.World.Milliseconds / 1000,
        Job = rival.Object.Int("Job") % 10, Sex = rival.Object.Int("Sex"),
    });

    /// <summary>
    /// Rows follow the order of the ladder, but a uid without a profile is left out, so a row's
    /// position can be smaller than the place.
    /// </summary>
    [Ranking("arena_rank_list")]
    static IEnumerable<Args> Ranking(World world) =>
        from player in Ladder.Of(world).Places.Select(world.KnownById).OfType<Profile>()
        select new object?[]
        {
            new WideStr(player.Name), player.Object.Int("Job") % 10, player.Object.Int("VipLevel"), player.Object.Int("Sex"), player.Object.Int("TrainStateLevel"), player.Level,
            ScriptedPlayer.PowerInBattle(player, Ladder.Of(world).GearAt(Ladder.Of(world).PlaceOf(player.Uid))),
        };

    /// <summary>Somebody who stands below the player fights him while he is busy, and wins.</summary>
    [Command("upstart")]
    static void StrikeByLine(Player player)
    {
        var ladder = Ladder.Of(player.World);
        if (ladder.PlaceOf(player) is var place && place == ladder.Places.Count)
            throw new ArgumentException("nobody stands below you");
        // Places count from 1 and the list from 0, so the index equal to one's own place is the
        // next one down: from place 4, Places[4] is the fifth.
        StrikeBack(player.World, ladder.Places[place], player.Uid, wins: true);
    }

    [Command("rung PLACE")]
    static void ClimbByLine(Player player, int place)
    {
        var ladder = Ladder.Of(player.World);
        ladder.PlaceOf(player);
        ladder.Places.Remove(player.Uid);
        // The count is taken after the removal. Of ten, nine remain, so PLACE 50 becomes index 9,
        // the foot, and 0 or less becomes the top. Those in between move by one, while Win swaps
        // just two.
        ladder.Places.Insert(Math.Clamp(place - 1, 0, ladder.Places.Count), player.Uid);
        ladder.Changed();
    }
}
