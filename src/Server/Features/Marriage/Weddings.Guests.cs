/*
 * Lets couples reserve an hour for their wedding and settles who may come to it. Hours pairs each
 * row of the timetable with its next begin and with the marriage that holds it, and Reserve takes
 * a free one. From then on guests come in two ways: Invite admits a friend at once, while
 * AskToCome puts a player among the askers until Answer admits or refuses. Both ways end in Admit,
 * which fills the guest list that the party checks at its door. Changes to the lists are saved and
 * sent to both of the couple.
 */
using System.Globalization;
using static Vela.Client.CallbackDefine;
using static Vela.Client.MessageDefine.MARRY_STEP;
using static Vela.Client.MessageDefine.S2C_MARRY_SUBMSG;

namespace Vela.Server;

public sealed partial class Weddings // the hours that can be reserved, and who may come
{
    const int MoreInvitations = 5;
    const string Usual = "1"; // row of the settings

    /// <summary>
    /// Whoever of the two PersonById doesn't find is passed over, so callers needn't check that
    /// both are there.
    /// </summary>
    void TellBoth(Marriage marriage, S2C_MARRY_SUBMSG message, params Args arguments)
    {
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            _world.PersonById(uid)?.SendCustom(SERVER_CUSTOMMSG_MARRY, [(int)message, .. arguments]);
    }

    /// <summary>
    /// Puts the number of names before them, as the client's message has it: two names give 2 and
    /// both names, none gives just 0.
    /// </summary>
    static Args Count(IEnumerable<object?> names) => names.ToArray() is var all ? [all.Length, .. all] : [];

    /// <summary>
    /// Unknown uids drop out before counting, so the number always fits the names that follow.
    /// </summary>
    Args NamesOf(IEnumerable<string> uids) => Count(uids.Select(uid => _world.KnownById(uid)?.Name).OfType<string>().Select(static name => new WideStr(name)));

    // Hours

    /// <summary>When an hour begins: it may be the one that goes on.</summary>
    long BeginOf(MarryAppointmentTpl hour)
    {
        var now = _world.Now;
        // Cuts off the fraction of a second. Otherwise, at 12:00:00.4, an hour at 13:00 would be
        // 3599.6 seconds away, the cast below would make that 3599, and the begin would change
        // with the moment of asking.
        now = now.AddTicks(-(now.Ticks % TimeSpan.TicksPerSecond));
        var begins = now.Date + TimeSpan.Parse(hour.sTime, CultureInfo.InvariantCulture);
        // An hour stays today's until its party would be over. If parties took 900 seconds, an
        // hour at 20:00 would still give today's begin at 20:10, and tomorrow's from 20:15 on.
        if (begins.AddSeconds(MarriageRules.PartySeconds) <= now)
            begins = begins.AddDays(1);
        return Now + (long)(begins.ToUniversalTime() - now.ToUniversalTime()).TotalSeconds; // summer time may begin before it
    }

    /// <summary>All hours, the one that goes on first.</summary>
    IEnumerable<(int Id, long Begins, Marriage? Holder)> Hours =>
        from hour in _world.Tables.Get<MarryAppointmentData>().GetData()
        let begins = BeginOf(hour)
        orderby begins
        select (int.Parse(hour.ID, CultureInfo.InvariantCulture), begins, All.FirstOrDefault(marriage => marriage.HasHour && marriage.Hour == hour.ID && Math.Abs(marriage.Begins - begins) < MarriageRules.PartySeconds));

    /// <summary>
    /// The order of cases matters. After the ceremony the step is no longer MARRY_STEP_WEDD, but
    /// the party is still on, so the hour must go on counting as taken by it. A free hour that has
    /// begun is out of date until BeginOf moves it to the next day.
    /// </summary>
    APPOINTMENT_STATE StateOf(long begins, Marriage? holder) => holder switch
    {
        { Step: MARRY_STEP_WEDD } or { Party.IsOn: true } => APPOINTMENT_STATE.APPOINTMENT_STATE_DOING,
        not null => APPOINTMENT_STATE.APPOINTMENT_STATE_ORDERED,
        null => begins <= Now ? APPOINTMENT_STATE.APPOINTMENT_STATE_OUTDATE : APPOINTMENT_STATE.APPOINTMENT_STATE_NONE,
    };

    internal void TellHours(Player player)
    {
        // Hours is worked out anew each time it is gone through; the array makes the number and
        // the rows come from one reading.
        var hours = Hours.ToArray();
        player.SendCustom(SERVER_CUSTOMMSG_MARRY, [(int)S2C_MARRY_SUBMSG_APPOINTMENT_INFO, hours.Length, .. hours.SelectMany(hour => new object[] { hour.Id, (int)StateOf(hour.Begins, hour.Holder) })]);
    }

    internal void TellHolders(Player player)
    {
        var taken = Hours.Where(static hour => hour.Holder is not null).ToArray();
        string NameOf(string uid) => _world.KnownById(uid)?.Name ?? "";
        player.SendCustom(SERVER_CUSTOMMSG_MARRY, [(int)S2C_MARRY_SUBMSG_REPLY_APPOINTMENT_INFOS, taken.Length,
            .. taken.SelectMany(hour => new object[] { hour.Id, new WideStr(NameOf(hour.Holder!.One)), new WideStr(NameOf(hour.Holder.Other)), (int)StateOf(hour.Begins, hour.Holder) })]);
    }

    internal void Reserve(Player player, int id)
    {
        // An id not in the timetable gives the default tuple, whose Id is 0; the test for 0 below
        // refuses it as if the hour were taken.
        var hour = Hours.FirstOrDefault(hour => hour.Id == id);
        if (Of(player.Uid) is not { Step: MARRY_STEP_YYHL } marriage)
            player.Notify(MarriageNotice.NoHour);
        else if (hour.Id == 0 || StateOf(hour.Begins, hour.Holder) != APPOINTMENT_STATE.APPOINTMENT_STATE_NONE)
        {
            player.Notify(MarriageNotice.HourTaken);
            TellHours(player);
        }
        else
        {
            // Has to be read before Invitations is raised below.
            var isFirst = marriage.Invitations == 0; // whoever misses an hour has had the presents
            (marriage.Hour, marriage.Begins) = (id.ToString(CultureInfo.InvariantCulture), hour.Begins);
            // Keeps invitations bought for an hour that was missed: with 25 in hand and a default
            // of 20, 25 remain.
            marriage.Invitations = Math.Max(marriage.Invitations, _world.Tables.Get<MarryConfigData>().GetTemplate(Usual)!.DefaultGuesterCnt);
            Move(marriage, MARRY_STEP_INVT);
            player.SendCustom(SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG_ORDER_APPOINT_SUC, new WideStr(player.Name), id, 0, hour.Begins);
            var partner = Partner(marriage, player.Uid);
            partner?.Notify(MarriageNotice.HourComes, new WideStr(player.Name), new WideStr(_world.Tables.Get<MarryAppointmentData>().GetTemplate(marriage.Hour)!.sTime));
            if (!isFirst)
                return;
            foreach (var one in (ReadOnlySpan<Player?>)[player, partner])
                one?.GiveReward(one.Constant("InvitationGift"), isShown: false);
        }
    }

    /// <summary>Nobody of the two who plays has come. They reserve again.</summary>
    void Miss(Marriage marriage)
    {
        (marriage.Hour, marriage.Begins) = ("", 0);
        // Back to the step that Reserve asks for. Invitations stay as they are, and that is how
        // Reserve knows the presents were given.
        Move(marriage, MARRY_STEP_YYHL);
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            _world.PersonById(uid)?.Notify(MarriageNotice.MissedHour);
    }

    // Guests

    internal void TellGuests(Player player)
    {
        player.RaiseFriends();
        if (Of(player.Uid) is { HasHour: true } marriage)
            player.SendCustom(SERVER_CUSTOMMSG_MARRY, [(int)S2C_MARRY_SUBMSG_PUBLISH_GUESTER_INFO, marriage.Invitations, marriage.Begins, .. NamesOf(marriage.Guests)]);
        else
            player.Notify(MarriageNotice.NoInvitations);
    }

    /// <summary>Those who would like to come, and how many invitations are left.</summary>
    internal void TellAskers(Player player)
    {
        if (Of(player.Uid) is { HasHour: true } marriage)
            player.SendCustom(SERVER_CUSTOMMSG_MARRY, [(int)S2C_MARRY_SUBMSG_PUBLISH_INVITATIONS, marriage.InvitationsLeft, .. NamesOf(marriage.Askers)]);
    }

    void TellAskers(Marriage marriage)
    {
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            if (_world.PersonById(uid) is { } player)
                TellAskers(player);
    }

    internal void Invite(Player player, string name)
    {
        // Without an hour there is no list to fill. The next test gives one notice for every
        // reason: unknown, no friend, one of the two, already a guest or too young.
        if (Of(player.Uid) is not { HasHour: true } marriage || marriage.InvitationsLeft <= 0)
            player.Notify(MarriageNotice.NoInvitations);
        else if (_world.Person(name) is not { } guest || !player.IsFriend(guest) || marriage.IsOf(guest.Uid) || marriage.Guests.Contains(guest.Uid) || !guest.IsOldEnoughToMarry)
            player.Notify(MarriageNotice.CantInvite, new WideStr(name));
        else
            Admit(marriage, guest, MarriageNotice.Invited);
    }

    /// <summary>
    /// Doesn't look at the invitations left: Invite does so before the call, and so does Answer for
    /// a marriage in All. Being in Guests is what lets a player into the party, also when it has
    /// already begun.
    /// </summary>
    void Admit(Marriage marriage, Player guest, int notice)
    {
        marriage.Guests.Add(guest.Uid);
        marriage.Changed();
        TellBoth(marriage, S2C_MARRY_SUBMSG_ADD_PLAYER_TO_GUESTER, new WideStr(guest.Name));
        guest.Notify(notice, new WideStr(_world.KnownById(marriage.One)?.Name ?? ""), new WideStr(_world.KnownById(marriage.Other)?.Name ?? ""));
    }

    internal void BuyInvitations(Player player)
    {
        // AddMoney is part of the test, so it pays as it is asked. It must stay after the check
        // for an hour, or players without one would be charged.
        if (Of(player.Uid) is not { HasHour: true } marriage)
            player.Notify(MarriageNotice.NoInvitations);
        else if (!player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -MarriageRules.InvitationsPrice))
            player.Notify(MarriageNotice.TooDear);
        else
        {
            marriage.Invitations += MoreInvitations;
            marriage.Changed();
            // The client gets the new total here, and the number still left with the list of
            // askers that follows.
            TellBoth(marriage, S2C_MARRY_SUBMSG_UPDATE_INVITE_NUMS, marriage.Invitations);
            TellAskers(marriage);
            player.Notify(MarriageNotice.MoreInvitations, MoreInvitations);
        }
    }

    /// <summary>Of those who have an hour, and of those whom nobody plays.</summary>
    Marriage? Find(string one, string other) => _parties.Select(static party => party.Marriage).Concat(All.Where(static marriage => marriage.HasHour))
        .FirstOrDefault(marriage => _world.KnownById(marriage.One)?.Name == one && _world.KnownById(marriage.Other)?.Name == other);

    internal void AskToCome(Player player, string one, string other)
    {
        // The names must come in the marriage's own order, One before Other; the other way round
        // nothing is found.
        if (Find(one, other) is not { } marriage || marriage.IsOf(player.Uid))
            player.Notify(MarriageNotice.NoWedding);
        else if (marriage.Guests.Contains(player.Uid))
            player.Notify(MarriageNotice.MayCome, new WideStr(one), new WideStr(other));
        else if (marriage.Askers.Contains(player.Uid))
            player.Notify(MarriageNotice.HasAsked);
        else
        {
            marriage.Askers.Add(player.Uid);
            marriage.Changed();
            TellBoth(marriage, S2C_MARRY_SUBMSG_RECEIVE_INVATORS);
            TellAskers(marriage); // last: whoever looks at them needs no sign
            // Nobody plays either of these two, so nobody could answer. They agree by themselves
            // after a moment, to this one asker only.
            if (_world.KnownById(marriage.One)?.IsScripted == true && _world.KnownById(marriage.Other)?.IsScripted == true)
                _world.After(SecondsToWelcome, () => Answer(marriage, [player.Uid], agrees: true));
        }
    }

    const double SecondsToWelcome = 1.5;

    internal void AnswerAsker(Player player, string name, bool agrees)
    {
        if (Of(player.Uid) is { HasHour: true } marriage && _world.Known(name) is { } asker && marriage.Askers.Contains(asker.Uid))
            Answer(marriage, [asker.Uid], agrees);
        else
            TellAskers(player); // the other one was quicker
    }

    internal void AnswerAll(Player player, bool agrees)
    {
        // Hands over a copy, because Answer removes from marriage.Askers while it goes through the
        // array.
        if (Of(player.Uid) is { HasHour: true } marriage)
            Answer(marriage, [.. marriage.Askers], agrees);
    }

    /// <summary>
    /// Takes askers off the list one by one and admits or refuses them. The couple is told
    /// afterwards in one message who was dealt with, and then gets the list that remains.
    /// </summary>
    void Answer(Marriage marriage, string[] askers, bool agrees)
    {
        var isHome = All.Contains(marriage); // others have no list to fill
        var answered = new List<string>();
        foreach (var uid in askers)
        {
            // Asked anew for each one, as every guest admitted may have been the last. Of three
            // askers, if the first two use up the invitations, the third stays on the list and can
            // be let in once more are bought. A refusal needs no invitation and is never stopped
            // here.
            if (agrees && isHome && marriage.InvitationsLeft <= 0)
            {
                TellNoneLeft(marriage);
                break;
            }
            marriage.Askers.Remove(uid);
            answered.Add(uid);
            // One who can't be found is off the list and reported as answered, but becomes no
            // guest and hears nothing.
            if (_world.PersonById(uid) is not { } asker)
                continue;
            if (agrees)
                Admit(marriage, asker, MarriageNotice.MayCome);
            else
                asker.Notify(MarriageNotice.MayNotCome, new WideStr(_world.KnownById(marriage.One)?.Name ?? ""), new WideStr(_world.KnownById(marriage.Other)?.Name ?? ""));
        }
        // Admit has saved each guest; this also saves the removals when everyone was refused or
        // not found.
        marriage.Changed();
        if (answered.Count > 0)
            TellBoth(marriage, S2C_MARRY_SUBMSG_DELETE_INVITATIONS, NamesOf(answered));
        TellAskers(marriage);
    }

    void TellNoneLeft(Marriage marriage)
    {
        foreach (var uid in (ReadOnlySpan<string>)[marriage.One, marriage.Other])
            _world.PersonById(uid)?.Notify(MarriageNotice.NoInvitations);
    }
}
