/*
 * Runs the weekly election of camp officials and what those officials may do. One CampState per
 * world holds it all, reached through Offices.Of, which first counts an election whose week has
 * passed; handlers get at their camp through SideOf or SideOfKing, which go that way. During the
 * week Apply enters candidates and Vote adds to their votes, until Count turns the result into
 * offices by way of Give. The king then appoints, writes the notice and sets rights, while Open
 * lets officials start CampHour or KingsCall, whose invitations are answered in KingsCall.Follow.
 * Handlers that alter the state call Changed on it afterwards.
 */
using static Vela.Client.MessageDefine.CSNationOfficialModuleMsg;
using static Vela.Client.MessageDefine.SCNationOfficialMsg;

namespace Vela.Server;

/// <summary>The offices of both camps: the best three of an election hold three of them, and the king gives the other two.</summary>
static class Offices
{
    /// <summary>
    /// Also the upper limit of office numbers: SetRights takes posts below it, and the console
    /// takes 0 up to it.
    /// </summary>
    internal const int King = (int)ENationOfficialType.NATION_OFFICIAL_ZhHSh;
    /// <summary>
    /// Two properties on a role's object. NationPost only mirrors CampState, which decides; VoteNum
    /// above 0 means that the role has voted, and Count sets it back.
    /// </summary>
    const string Post = "NationPost", VoteNum = "VoteNum";
    /// <summary>
    /// The two offices that the king fills; Appoint and Remove accept no others.
    /// </summary>
    const int Helper = (int)ENationOfficialType.NATION_OFFICIAL_ZhFW, Deputy = (int)ENationOfficialType.NATION_OFFICIAL_ZhFSh;
    const CustomHeader Posts = (CustomHeader)283;
    const int Done = (int)EResultType.SUCCEED, Failed = (int)EResultType.APPLY_OFFICIAL_FAIL;
    /// <summary>
    /// Candidates go out four to a message. Those whom nobody plays have 24 votes in each camp,
    /// shared out by VotesByHonour.
    /// </summary>
    const int RowsOfPart = 4, LongestNotice = 120, VotersOfCamp = 24;

    /// <summary>The offices that an election fills, the first for the winner.</summary>
    static readonly int[] Elected = [King, (int)ENationOfficialType.NATION_OFFICIAL_TZh, (int)ENationOfficialType.NATION_OFFICIAL_JSh];
    /// <summary>How those vote whom nobody plays: most for whoever has brought the camp the most honour.</summary>
    static readonly double[] VotesByHonour = [.55, .25, .12, .08];

    // The week

    /// <summary>An election that was due in between is counted first.</summary>
    internal static CampState Of(World world)
    {
        // The first call after a week has turned does the counting, whoever makes it. If several
        // weeks have gone by meanwhile, there is still just one count.
        var state = world.Own<CampState>();
        var week = CampWeek.Of(world.Now);
        if (state.Week == week)
            return state;
        // Week 0 means a new state: nobody has stood yet, so nothing is counted, and the offices
        // are filled from CampPostData further down.
        var isFirst = state.Week == 0;
        if (!isFirst)
            foreach (var camp in (ReadOnlySpan<int>)[Camps.Lamps, Camps.Stars])
                Count(world, state, camp);
        // Noted only after counting, since HonourOf must still weigh the week that state.Week
        // names. Noted before BeginWeek, so that a call back into Of from there would return at
        // once instead of counting again.
        state.Week = week;
        state.Changed();
        foreach (var player in world.Players.Where(static player => player.HasClient).ToArray())
            Camps.BeginWeek(player);
        // Rows without a post above 0 only name somebody who stands in elections; the others hold
        // an office from the start.
        if (isFirst)
            foreach (var post in world.Tables.Get<CampPostData>().GetData())
                if (post.Post > 0)
                    Give(world, state.Of(post.Camp), post.Post, post.Name);
        return state;
    }

    /// <summary>
    /// The console's phase wins over the calendar until it is set to null again.
    /// </summary>
    static ENationOfficialState PhaseOf(World world) => world.ElectionPhase ?? CampWeek.PhaseOf(world.Now);

    /// <summary>
    /// One row of the list as it stands at this moment. Person is null for a uid without a profile,
    /// and Name is then the uid itself. Votes already includes the share of those whom nobody
    /// plays.
    /// </summary>
    sealed record Candidate(string Uid, Profile? Person, string Name, long Honour, int Votes);

    /// <summary>Those whom nobody plays stand again each week.</summary>
    static Candidate[] CandidatesOf(World world, CampState state, int camp, double turnout)
    {
        // People from CampPostData and players who applied are put together by uid. Distinct
        // matters: a vote for somebody from the table enters him in side.Candidates as well, and
        // he would otherwise be listed twice.
        var side = state.Of(camp);
        var all = world.Tables.Get<CampPostData>().QueryAll(post => post.Camp == camp).Select(static post => post.Name).Concat(side.Candidates.Keys).Distinct()
            .Select(uid => (Uid: uid, Person: world.KnownById(uid))).Select(one => new Candidate(one.Uid, one.Person, one.Person?.Name ?? one.Uid, HonourOf(world, state.Week, one.Uid, one.Person), side.Candidates.GetValueOrDefault(one.Uid)))
            .OrderByDescending(static one => one.Honour).ToArray();
        // The list is in order of honour here, so i picks the share in VotesByHonour, and from the
        // fifth on it is 0. With a turnout of 1, the 24 votes split into 13, 6, 3 and 2 (from
        // 13.2, 6, 2.88 and 1.92). They are added to the votes of players but not stored. Then
        // votes decide the order, and honour decides between equals.
        return [.. all.Select((one, i) => one with { Votes = one.Votes + (int)Math.Round(VotersOfCamp * turnout * VotesByHonour.ElementAtOrDefault(i)) }).OrderByDescending(static one => one.Votes).ThenByDescending(static one => one.Honour)];
    }

    /// <summary>
    /// Without a profile, honour is the row's Diligence times the days that CampWeek.DaysOf returns
    /// for the week, cut to a whole number; without a row it is 0.
    /// </summary>
    static long HonourOf(World world, int week, string uid, Profile? person) => person is not null ? Camps.ValueOf(world, person, week)
        : (long)((world.Tables.Get<CampPostData>().Query(post => post.Name == uid)?.Diligence ?? 0) * CampWeek.DaysOf(world.Now, week));

    /// <summary>The votes are counted, and the best three take their offices; a king who is played by nobody finds people for the others.</summary>
    static void Count(World world, CampState state, int camp)
    {
        // The candidates are worked out before anything is cleared, for the votes of players are
        // in side.Candidates. A turnout of 1 brings in all the votes of those whom nobody plays.
        var (side, best) = (state.Of(camp), CandidatesOf(world, state, camp, turnout: 1));
        // Everybody leaves office first, which also sets NationPost to 0 for those who can be
        // found. The keys are copied because Give removes entries meanwhile.
        foreach (var post in side.Officials.Keys.ToArray())
            Give(world, side, post, "");
        // Zip stops at the shorter of the two: with only two candidates the third office stays
        // empty.
        foreach (var (post, winner) in Elected.Zip(best))
            Give(world, side, post, winner.Uid);
        // A king who is played gets no helpers here and chooses them through Appoint. Otherwise
        // the fourth and fifth of the list take the two posts, as far as there are that many.
        if (best is [{ Person: null or { IsScripted: true } }, ..])
            foreach (var (post, helper) in ((int[])[Helper, Deputy]).Zip(best.Skip(Elected.Length)))
                Give(world, side, post, helper.Uid);
        // The next election starts from nothing, without candidates or the former king's notice.
        // Crowned is what World.NewestKing compares.
        side.Candidates.Clear();
        side.Crowned = world.Milliseconds;
        side.Notice = "";
        state.Changed();
        foreach (var player in world.Players.Where(player => player.HasClient && Camps.CampOf(player) == camp).ToArray())
        {
            player.Object.Set(VoteNum, 0);
            if (best.Length > 0)
                player.Notify(CampNotice.Elected, new WideStr(best[0].Name));
        }
    }

    /// <param name="uid">Empty for nobody.</param>
    static void Give(World world, CampState.Side side, int post, string uid)
    {
        // Whoever held the post is cleared first, so if the same person gets it again, the lines
        // below set the property anew. Give doesn't see to it that somebody has just one office,
        // nor does it call Changed: both are up to the caller.
        if (side.Officials.Remove(post, out var before) && world.PersonById(before) is { } leaver)
            leaver.Object.Set(Post, 0);
        if (uid.Length == 0)
            return;
        side.Officials[post] = uid;
        // Rights belong to the post, not to the person: TryAdd leaves alone what a king has set,
        // so it outlasts a change of holder. The default 0b110 has bits 1 and 2, which stand for
        // the first two rows of NationOfficialActivityData; other posts begin with none.
        side.Rights.TryAdd(post, post == Elected[1] ? 0b110 : 0);
        if (world.PersonById(uid) is { } holder)
            holder.Object.Set(Post, post);
    }

    /// <summary>A role is no more: its office is free, and nobody votes for it.</summary>
    internal static void Forget(World world, string uid)
    {
        // The uid can be in either camp, as an official or as a candidate, so both places are
        // searched in both. A post freed this way stays empty until the next count or until
        // somebody is given it.
        var state = Of(world);
        foreach (var side in (ReadOnlySpan<CampState.Side>)[state.Lamps, state.Stars])
        {
            foreach (var (post, _) in side.Officials.Where(official => official.Value == uid).ToArray())
                side.Officials.Remove(post);
            side.Candidates.Remove(uid);
        }
        state.Changed();
    }

    /// <summary>
    /// 0 means no office: it is the key of the empty pair that FirstOrDefault returns when nobody
    /// matches. The answer comes from CampState and not from NationPost on the role.
    /// </summary>
    internal static int PostOf(Player player) => Camps.IsCamp(Camps.CampOf(player)) ? Of(player.World).Of(Camps.CampOf(player)).Officials.FirstOrDefault(official => official.Value == player.Uid).Key : 0;

    /// <summary>Whatever the role remembers, the camp knows who holds its offices.</summary>
    [Entering]
    static void Prepare(Player player) => player.Object.Set(Post, PostOf(player));

    // What its people ask

    internal static void Tell(Player player, SCNationOfficialMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE, [(int)what, .. arguments]);

    /// <summary>The camp of somebody who belongs to one and is grown enough; others are told.</summary>
    internal static CampState.Side? SideOf(Player player)
    {
        // Only the camp is checked here; Apply and Vote compare the level themselves. A null
        // result means that the player has already been notified, so callers just return.
        if (Camps.IsCamp(Camps.CampOf(player)))
            return Of(player.World).Of(Camps.CampOf(player));
        player.Notify(CampNotice.NotOfCamp);
        return null;
    }

    /// <summary>The client's window asks for this first: it has all that it shows.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_QUERY_APPOINT_CD)]
    static void TellOfficials(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // Pairs of name and post in the order of posts; a holder without a profile is shown by his
        // id. Appoint and Remove call this too, to bring the window up to date.
        Tell(player, SC_NATION_OFFICIAL_MODULE_appoint_info,
            [.. side.Officials.OrderBy(static official => official.Key).SelectMany(official => new object[] { new WideStr(player.World.KnownById(official.Value)?.Name ?? official.Value), official.Key })]);
        Tell(player, SC_NATION_OFFICIAL_MODULE_APPOINT_CD);
    }

    /// <summary>
    /// The notice goes out as the king's, and is empty from a count until he writes one. Write
    /// answers through this method as well.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_official_notice)]
    static void TellNotice(Player player, ValueList args)
    {
        if (SideOf(player) is { } side)
            Tell(player, SC_NATION_OFFICIAL_MODULE_official_notice, (int)ENationOfficialOTPType.NATION_OFFICIAL_OTP_king, new WideStr(side.Notice));
    }

    /// <summary>The window's last question. What was done with the offices isn't kept.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_official_opt_log)]
    static void TellHistory(Player player, ValueList args)
    {
        // An empty log still gives the window its answer. SideOf isn't used here, so somebody
        // without a camp gets the log without being notified, but no gift.
        player.Did(new Trying("camp"));
        Tell(player, SC_NATION_OFFICIAL_MODULE_official_opt_log);
        if (Camps.IsCamp(Camps.CampOf(player)))
            Camps.BringGift(player);
    }

    // The election

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_self_apply_state)]
    static void TellApplication(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // The phase goes first, then the role's own standing: 1 if it has applied, otherwise 0.
        Tell(player, SC_NATION_OFFICIAL_MODULE_state_info, (int)PhaseOf(player.World));
        Tell(player, SC_NATION_OFFICIAL_MODULE_self_apply_state, 1, side.Candidates.ContainsKey(player.Uid) ? 1 : 0);
    }

    /// <summary>
    /// Needs no camp, since the phase belongs to the world and is the same for both.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_state)]
    static void TellPhase(Player player, ValueList args) => Tell(player, SC_NATION_OFFICIAL_MODULE_state_info, (int)PhaseOf(player.World));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_lookup_apply)]
    static void TellCandidates(Player player, ValueList args)
    {
        if (SideOf(player) is null)
            return;
        // Index is taken before Chunk, so that ranks run on across messages: nine candidates go
        // out as 4, 4 and 1 rows, ranked 1 to 4, 5 to 8 and 9. Each message begins with the number
        // of parts, its own number from 1 and its count of rows. Without candidates nothing is
        // sent.
        var candidates = CandidatesNow(player);
        var parts = candidates.Index().Chunk(RowsOfPart).ToArray();
        foreach (var (i, part) in parts.Index())
            Tell(player, SC_NATION_OFFICIAL_MODULE_apply_info, [parts.Length, i + 1, part.Length, .. part.SelectMany(static one => new object[]
            {
                one.Index + 1, new WideStr(one.Item.Name), one.Item.Votes, new WideStr(one.Item.Person?.Object.Text("GuildName") ?? ""), one.Item.Person?.Object.Int("Job") ?? 0, one.Item.Person?.Object.Int("Sex") ?? 0,
            })]);
    }

    /// <summary>
    /// While voting is open, CampWeek.Turnout says what part of those whom nobody plays has voted
    /// by now; if the console set the phase, it is half. In other phases it is 0, so that only
    /// votes of players show.
    /// </summary>
    static Candidate[] CandidatesNow(Player player) => CandidatesOf(player.World, Of(player.World), Camps.CampOf(player),
        PhaseOf(player.World) == ENationOfficialState.NATION_OFFICIAL_vote ? player.World.ElectionPhase is null ? CampWeek.Turnout(player.World.Now) : .5 : 0);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_apply)]
    static void Apply(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // The first reason that holds is the one told. The fee comes last because AddMoney takes
        // it as it checks, and whoever is turned away for another reason must not pay.
        var reason = PhaseOf(player.World) != ENationOfficialState.NATION_OFFICIAL_apply || player.Level < Camps.OfficesLevel ? CampNotice.NotNow
            : side.Candidates.ContainsKey(player.Uid) ? CampNotice.Standing
            : !player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -player.Constant("OfficialApplyCost")) ? CampNotice.NoGold : 0;
        if (reason == 0)
        {
            // The entry itself marks a role as standing, even with 0 votes.
            side.Candidates[player.Uid] = 0;
            Of(player.World).Changed();
        }
        else
            player.Notify(reason);
        Tell(player, SC_NATION_OFFICIAL_MODULE_apply_result, reason == 0 ? Done : Failed);
        TellApplication(player, args);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_vote)]
    static void Vote(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // The choice arrives as a name and is looked up among the candidates of this moment,
        // including those from CampPostData who never applied.
        var name = args.GetWideStr(1, "");
        var chosen = Array.Find(CandidatesNow(player), one => one.Name == name);
        // A reason of 0 guarantees that chosen isn't null, which the lines after the refusal rely
        // on.
        var reason = PhaseOf(player.World) != ENationOfficialState.NATION_OFFICIAL_vote || player.Level < Camps.OfficesLevel ? CampNotice.NotNow
            : player.Object.Int(VoteNum) > 0 ? CampNotice.HasVoted
            : chosen is null ? CampNotice.Unknown : 0;
        if (reason != 0)
        {
            player.Notify(reason);
            Tell(player, SC_NATION_OFFICIAL_MODULE_vote_result, Failed, new WideStr(name), chosen?.Votes ?? 0);
            return;
        }
        player.Object.Add(VoteNum, 1);
        // Only votes of players are stored. Somebody from CampPostData may have no entry yet and
        // then gets one with 1.
        side.Candidates[chosen!.Uid] = side.Candidates.GetValueOrDefault(chosen.Uid) + 1;
        Of(player.World).Changed();
        player.Notify(CampNotice.Voted, new WideStr(name));
        // chosen was made before this vote, so 1 is added: somebody listed with 8 now has 9.
        Tell(player, SC_NATION_OFFICIAL_MODULE_vote_result, Done, new WideStr(name), chosen.Votes + 1);
    }

    // The king

    /// <summary>The camp of a king; nobody else may do this.</summary>
    internal static CampState.Side? SideOfKing(Player player)
    {
        // PostOf goes through Of, so a king whose time ends in a count made by this very call is
        // already refused. As with SideOf, null means that the player has been notified.
        if (PostOf(player) == King)
            return SideOf(player);
        player.Notify(CampNotice.NotKing);
        return null;
    }

    [Request(Posts, C2S_Battle_Sub_Msg.MSG2_CS_GUILD_NATION_POSITION_APPOINT)]
    static void Appoint(Player player, ValueList args)
    {
        // An empty name frees the post; any other must belong to a known role.
        var (post, name) = (args.GetInt32(1, 0), args.GetWideStr(2, ""));
        if (SideOfKing(player) is not { } side)
            return;
        var person = name.Length == 0 ? null : player.World.Known(name);
        // && binds tighter than ||: a post that the king doesn't fill is refused, and so is a name
        // that nobody has. The next two checks keep offices within the camp and give nobody a
        // second one.
        if (post is not (Helper or Deputy) || name.Length > 0 && person is null)
            player.Notify(CampNotice.Unknown);
        else if (person is not null && person.Object.Int(Camps.Nation) != Camps.CampOf(player))
            player.Notify(CampNotice.NotOfCamp);
        else if (person is not null && side.Officials.ContainsValue(person.Uid))
            player.Notify(CampNotice.HasOffice);
        else
        {
            // Must come before Give, which overwrites the entry that says who is to be told of the
            // loss.
            TakeOffice(player, side, post);
            Give(player.World, side, post, person?.Uid ?? "");
            person?.Player.Hear(CampNotice.GivenOffice, player.Name);
            Of(player.World).Changed();
            if (person is null)
                player.Notify(CampNotice.Removed);
            else
                player.Notify(CampNotice.Appointed, new WideStr(name));
        }
        // Sent after a refusal too, so that the window shows what really holds.
        TellOfficials(player, args);
    }

    /// <summary>Whoever has the office hears that the king wants it back.</summary>
    static void TakeOffice(Player king, CampState.Side side, int post)
    {
        // Only tells the holder; the post itself is changed by Give. Nothing happens if it is free
        // or the holder can't be found.
        if (side.Officials.TryGetValue(post, out var uid))
            king.World.PersonById(uid)?.Hear(CampNotice.LostOffice, king.Name);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_remove_appoint)]
    static void Remove(Player player, ValueList args)
    {
        var name = args.GetWideStr(1, "");
        if (SideOfKing(player) is not { } side)
            return;
        // The pattern is negated twice: a key other than 0 becomes post, while 0, from no match,
        // leads into the branch. Only the two posts that the king fills are searched, so elected
        // officials can't be dismissed.
        if (side.Officials.FirstOrDefault(official => official.Key is Helper or Deputy && player.World.KnownById(official.Value)?.Name == name).Key is not (not 0 and var post))
        {
            player.Notify(CampNotice.Unknown);
            return;
        }
        TakeOffice(player, side, post);
        Give(player.World, side, post, "");
        Of(player.World).Changed();
        player.Notify(CampNotice.Removed);
        TellOfficials(player, args);
    }

    [Request(Posts, C2S_Battle_Sub_Msg.MSG2_CS_GUILD_NATION_MOTTO_SET)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_edit_official_notice)]
    static void Write(Player player, ValueList args)
    {
        // Two requests lead here, and both carry the text as argument 1. Blanks at its ends are
        // cut before it is checked.
        var text = args.GetWideStr(1, "").Trim();
        if (SideOfKing(player) is not { } side)
            return;
        if (player.IsProperNotice(text, LongestNotice))
        {
            side.Notice = text;
            Of(player.World).Changed();
        }
        else
            player.Notify(CampNotice.NoticeEmpty);
        TellNotice(player, args); // also what stays, for the page that shows what was written
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_GET_AUTHORITY)]
    static void TellRights(Player player, ValueList args)
    {
        // Pairs of post and rights in the order of posts. A post appears once somebody has been
        // given it or a king has set its rights.
        if (SideOf(player) is { } side)
            Tell(player, SC_NATION_OFFICIAL_MODULE_GET_AUTHORITY, [.. side.Rights.OrderBy(static right => right.Key).SelectMany(static right => new object[] { right.Key, right.Value })]);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_SET_AUTHORITY)]
    static void SetRights(Player player, ValueList args)
    {
        if (SideOfKing(player) is not { } side)
            return;
        // The number of activities decides which bits can be stored: with three the mask below is
        // 16 - 2 = 0b1110, which lets bits 1 to 3 through.
        var known = player.World.Tables.Get<NationOfficialActivityData>().GetData().Count();
        // Pairs of post and rights start at argument 1: with five arguments the loop reads 1 and
        // 2, then 3 and 4. Half a pair at the end is ignored, and so is the king's own post, since
        // StateOf lets him do everything anyway.
        for (var at = 1; at + 2 <= args.GetCount(); at += 2)
            if (args.GetInt32(at, 0) is > 0 and < King and var post)
                side.Rights[post] = args.GetInt64(at + 1, 0) & (2L << known) - 2; // a bit for each; the first is unused
        Of(player.World).Changed();
        TellRights(player, args);
    }

    // What officials open for all

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_QUERY_ACTIVITY)]
    static void TellActivities(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // Whatever special of this type is running is reported with its seconds left, under the
        // number of the camp's hour.
        if (Specials.Running(player.World, OPActivityType.OPACTIVITY_TYPE_EXP_RATE).FirstOrDefault() is { } run)
            Tell(player, SC_NATION_OFFICIAL_MODULE_New_ACTIVITY, CampHour.Activity, (long)(run.Ends - player.World.Now).TotalSeconds);
        // The bit that allows a row is its position from 1, not its ID, here as in Open.
        // Rearranging the table would shift the meaning of rights already stored.
        var rows = player.World.Tables.Get<NationOfficialActivityData>().GetData().ToArray();
        Tell(player, SC_NATION_OFFICIAL_MODULE_LIST_ACTIVITY, [.. rows.SelectMany((row, i) => new object[] { row.ID, (int)StateOf(player, side, row, i + 1) })]);
    }

    /// <param name="deed">Once a day: an activity, or the help that an office can send.</param>
    internal static bool IsSpent(Player player, CampState.Side side, int deed) => side.Opened.GetValueOrDefault(deed) == player.World.Today;

    /// <param name="right">The bit that allows it.</param>
    static EmOfficialActivityOpenResult StateOf(Player player, CampState.Side side, NationOfficialActivityTpl row, int right)
    {
        // The first hurdle is the answer: no right, then opened today, then the wrong time of day.
        // The king needs no bits; for others the second row asks for 1L << 2 = 0b100.
        var post = PostOf(player);
        return post == 0 || post != King && (side.Rights.GetValueOrDefault(post) & 1L << right) == 0 ? EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_GRANT
            : IsSpent(player, side, row.ID) ? EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_OPENED
            : !IsInRange(row.OpenRange, player.World.Now.TimeOfDay) ? EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_NOT_TIME
            : EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED;
    }

    /// <summary>"08:00:00-22:00:00". Anything else means always.</summary>
    internal static bool IsInRange(string range, TimeSpan now) =>
        range.Split('-') is not [var begins, var ends] || !TimeSpan.TryParse(begins, out var from) || !TimeSpan.TryParse(ends, out var to) || now >= from && now < to;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY)]
    static void Open(Player player, ValueList args)
    {
        var rows = player.World.Tables.Get<NationOfficialActivityData>().GetData().ToArray();
        var index = Array.FindIndex(rows, row => row.ID == args.GetInt32(1, 0));
        if (SideOf(player) is not { } side)
            return;
        // An unknown ID has index -1 and must be sorted out before rows[index] is read. Gold is
        // taken last, once StateOf allows the activity and, for a call, the caller himself can go.
        // Already opened and the wrong hour both end as NotNow.
        var reason = index < 0 ? CampNotice.Unknown : StateOf(player, side, rows[index], index + 1) switch
        {
            EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED when rows[index].ID != CampHour.Activity && !player.CanGo => CampNotice.NotNow, // nobody could come there
            EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED => player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -rows[index].Gold) ? 0 : CampNotice.NoGold,
            EmOfficialActivityOpenResult.EM_OFFICIAL_ACTIVITY_RESULT_GRANT => CampNotice.NoRight,
            _ => CampNotice.NotNow,
        };
        if (reason != 0)
        {
            player.Notify(reason);
            return;
        }
        // Noted for the whole camp under the row's ID, so another official can't open the same
        // activity again today.
        side.Opened[rows[index].ID] = player.World.Today;
        Of(player.World).Changed();
        player.Notify(CampNotice.Opened);
        if (rows[index].ID == CampHour.Activity)
            CampHour.Begin(player.World);
        else
            KingsCall.Begin(player);
    }

    /// <summary>Each official can send help to a flag in the night city once a day.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_NATION_OFFICIAL_MODULE, CS_NATION_OFFICIAL_MODULE_HELP_FLAG)]
    static void HelpFlag(Player player, ValueList args)
    {
        if (SideOf(player) is not { } side)
            return;
        // HelpFlag notes its day under the post, in the same Opened that holds activities by ID,
        // so the two must not share numbers. Somebody who takes over a post can't send help again
        // on the same day.
        var (post, flags) = (PostOf(player), player.World.NightFlags);
        var place = args.GetInt32(1, 0);
        // Help acts as well as answers, so it is asked last: nothing is sent for somebody without
        // an office or whose post has had its turn.
        var reason = post == 0 ? CampNotice.NoRight : IsSpent(player, side, post) ? NightNotice.SentToday : !flags.Help(place, player) ? NightNotice.Peace : 0;
        if (reason == 0)
        {
            side.Opened[post] = player.World.Today;
            Of(player.World).Changed();
        }
        player.Notify(reason == 0 ? NightNotice.Sent : reason);
    }

    // Console

    /// <summary>Where the election stands: apply, vote, or end, which counts the votes of the role's camp; "now" follows the week again.</summary>
    [Command("election PHASE")]
    static void SetPhaseByLine(Player player, string phase)
    {
        // An election that is already due is counted here, before the phase is touched. "end"
        // leaves the phase as it was.
        var state = Of(player.World);
        switch (phase)
        {
            case "apply": player.World.ElectionPhase = ENationOfficialState.NATION_OFFICIAL_apply; break;
            case "vote": player.World.ElectionPhase = ENationOfficialState.NATION_OFFICIAL_vote; break;
            case "now": player.World.ElectionPhase = null; break;
            case "end" when Camps.IsCamp(Camps.CampOf(player)): Count(player.World, state, Camps.CampOf(player)); break;
            default: throw new ArgumentException("apply, vote, end or now, for somebody who has a camp");
        }
        Tell(player, SC_NATION_OFFICIAL_MODULE_state_info, (int)PhaseOf(player.World));
    }

    /// <summary>Gives the role an office of its camp, from 1 to 5, or takes it with 0.</summary>
    [Command("post NUMBER")]
    static void TakeOfficeByLine(Player player, int post)
    {
        if (post is < 0 or > King || !Camps.IsCamp(Camps.CampOf(player)))
            throw new ArgumentException("there are offices from 1 to 5, in a camp");
        var side = Of(player.World).Of(Camps.CampOf(player));
        // The former office is given up first, since Give alone would leave the role with two.
        // With 0 this is all that happens.
        if (PostOf(player) is not 0 and var before)
            Give(player.World, side, before, "");
        if (post > 0)
            Give(player.World, side, post, player.Uid);
        // As in Count, so that NewestKing takes this king for the latest.
        if (post == King)
            side.Crowned = player.World.Milliseconds;
        Of(player.World).Changed();
    }
}

public sealed partial class World
{
    /// <summary>By order of the console; otherwise the day of the week says it.</summary>
    internal ENationOfficialState? ElectionPhase { get; set; }

    /// <summary>The king who was elected last; of two, the one whose camp is ahead.</summary>
    internal Profile? NewestKing
    {
        get
        {
            // Both camps are counted in one go, so their times may differ by milliseconds. In
            // whole seconds 5000250 and 5000700 are both 5000, and the share of honour decides. A
            // camp without a king, or whose king has no profile, is passed over for the other;
            // null is left if neither has one.
            var (state, shares) = (Offices.Of(this), Camps.SharesOfHonour(this));
            return new[] { (Side: state.Lamps, Share: shares[0]), (Side: state.Stars, Share: shares[1]) }.OrderByDescending(static camp => camp.Side.Crowned / 1000).ThenByDescending(static camp => camp.Share)
                .Select(camp => camp.Side.Officials.GetValueOrDefault(Offices.King)).OfType<string>().Select(KnownById).OfType<Profile>().FirstOrDefault();
        }
    }
}

/// <summary>An hour in which victories teach twice as much.</summary>
static class CampHour
{
    /// <summary>
    /// The row of NationOfficialActivityData that opens the hour; LongEvenings is the special that
    /// then runs.
    /// </summary>
    internal const int Activity = 28002;
    const int LongEvenings = 28001;

    /// <summary>Whoever buys another one while it runs adds it.</summary>
    internal static void Begin(World world)
    {
        // BeginNow gets the whole length from now on, so what is left is added: with 20 minutes to
        // go it becomes 80. Only a run of the same kind counts.
        var left = Specials.Running(world, OPActivityType.OPACTIVITY_TYPE_EXP_RATE).FirstOrDefault(static run => run.Kind.ID == LongEvenings) is { } run ? run.Ends - world.Now : TimeSpan.Zero;
        Specials.BeginNow(world, LongEvenings, left + TimeSpan.FromHours(1));
    }
}

/// <summary>An official calls the camp to his side. Whoever says yes in time is taken there.</summary>
static class KingsCall
{
    /// <summary>
    /// The client is told 30 seconds, but an answer is taken for 33, so that one given at the last
    /// moment still counts.
    /// </summary>
    const int Seconds = 30, Grace = 3;
    const float Beside = 3;

    internal static void Begin(Player caller)
    {
        foreach (var player in caller.World.Players.Where(player => player != caller && player.CanGo && Camps.CampOf(player) == Camps.CampOf(caller)).ToArray())
            Ask(player, caller.Uid, Seconds);
    }

    internal static void Ask(Player player, string caller, int seconds)
    {
        // There is room for one call only, so a newer one replaces the older. The deadline is kept
        // in seconds of the world's time, while the client gets milliseconds: 30 becomes 30000.
        player.Call = (caller, player.World.Time + seconds + Grace);
        player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TRANSLATE_CONFIRM, seconds * 1000);
    }

    internal static void Follow(Player player)
    {
        // Cleared as soon as it is read, so a call can be answered only once, even if the player
        // is then refused.
        var (uid, until) = player.Call;
        player.Call = default;
        // uid is null when nobody has called. The caller must still be among the players and in a
        // room whose Run is null, and the player must have the level that the room asks for.
        if (uid is null || player.World.Time > until || !player.CanGo || player.World.Players.FirstOrDefault(other => other.Uid == uid) is not { Room: { Run: null } room } caller || player.Level < room.Kind.LowLevel)
        {
            player.Notify(CampNotice.CantFollow);
            return;
        }
        var place = room.Near(caller.Place, Beside);
        if (room == player.Room)
            player.Put(place);
        else
            player.Enter(room, place);
    }

    /// <summary>Two or three of those whom nobody plays like company.</summary>
    [ScriptedAnswer(CallbackDefine.SERVER_CUSTOMMSG_TRANSLATE_CONFIRM)]
    static void Answer(ScriptedPlayer player, Args arguments)
    {
        // One in two of those without a team follows, 3 to 7 seconds later, well within the 33
        // that Begin allows. The room is checked again when the time comes, as the player may have
        // none by then.
        if (player.Team is null && player.World.Random.Next(2) == 0)
            player.World.After(3 + 4 * player.World.Random.NextDouble(), () =>
            {
                if (player.Room is not null)
                    Follow(player);
            });
    }
}

public partial class Player // is called
{
    /// <summary>By whose id, and until when it may follow.</summary>
    internal (string? By, double Until) Call { get; set; }

    internal bool IsProperNotice(string text, int most) => IsProper(text, most);
}
