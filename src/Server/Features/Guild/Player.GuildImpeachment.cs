/*
 * Lets members vote their leader out in favour of the one who started the vote. OnImpeach checks
 * the conditions, sets Challenger, Votes and VoteEnds on the guild and casts the first vote;
 * OnVote adds those of other players, and LetOthersVote those of members nobody plays, on a timer.
 * Guild.Vote counts them and swaps the positions as soon as VotesNeeded is reached. A vote that
 * runs out simply stops being IsVoting, and the next start overwrites its fields.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server;

public sealed partial class Guild
{
    const long DaysToSettle = 3;
    internal const int SecondsToVote = 86400;

    /// <summary>Members choose another leader: who would lead, who has voted, and until when they can, in seconds. Empty for nobody.</summary>
    public string Challenger { get; set; } = "";
    /// <summary>
    /// Names, not IDs, so a renamed member has to be carried over by RenameVoter.
    /// </summary>
    public List<string> Votes { get; set; } = [];
    public long VoteEnds { get; set; }
    /// <summary>When members last made somebody their leader, in seconds.</summary>
    public long LeaderChosen { get; set; }

    /// <summary>
    /// A tenth of the members, rounded down, but at least 2: 15 members need 2 votes, 57 need 5.
    /// </summary>
    public int VotesNeeded => Math.Max(2, Members.Count / 10);
    /// <summary>
    /// The start is reckoned back from VoteEnds. The challenger must still be a member, so the vote
    /// lapses if they leave.
    /// </summary>
    internal bool IsVoting => Challenger.Length > 0 && !World.IsOver(VoteEnds - SecondsToVote, SecondsToVote) && Find(Challenger) is not null;

    /// <summary>
    /// Without this a renamed challenger would no longer be found, which ends the vote, and a
    /// renamed voter could vote again.
    /// </summary>
    internal void RenameVoter(string before, string name)
    {
        if (Challenger == before)
            Challenger = name;
        Votes = Votes.ConvertAll(voter => voter == before ? name : voter);
    }

    /// <summary>Whoever has just come has no say in who leads, and whoever has just been chosen can't end it all.</summary>
    internal bool IsSettled(GuildMember member) => World.IsOver(member.Joined, DaysToSettle * 86400);
    internal bool IsLeaderNew => !World.IsOver(LeaderChosen, DaysToSettle * 86400);

    /// <summary>False for somebody who has voted before.</summary>
    internal bool Vote(string name)
    {
        // Callers make sure that a vote is open; the swap below relies on the challenger being a
        // member.
        if (Votes.Contains(name))
            return false;
        Votes.Add(name);
        Changed();
        if (Votes.Count >= VotesNeeded)
        {
            // Leader is read here while it is still the old one, before the challenger takes the
            // position. EndVote must stay behind the announcement, as it empties Challenger.
            Appoint(Leader, GuildPosition.GUILDER);
            Appoint(Find(Challenger)!, GuildPosition.MASTER);
            Announce(GuildLogType.GLT_POSITION_CHANGE, GuildNotice.LogImpeached, Challenger);
            LeaderChosen = World.Milliseconds / 1000;
            EndVote();
            TellInfo();
        }
        else
            TellVote();
        return true;
    }

    /// <summary>Somebody else leads now.</summary>
    internal void EndVote()
    {
        (Challenger, Votes) = ("", []);
        // Challenger is empty by now, so the clients are told that no vote is on.
        TellVote();
    }

    void TellVote()
    {
        // A copy, so that a change to Present while telling can't break the loop.
        foreach (var player in Present.ToArray())
            player.TellImpeachment();
    }

    /// <summary>Those whom nobody plays vote, too, one after the other.</summary>
    internal void LetOthersVote() => World.After(5, () =>
    {
        // Looked up afresh each round, as members may have voted, left or come meanwhile. One
        // member votes per round, and the chain ends when the vote is closed or nobody is left to
        // ask.
        if (!IsVoting || Members.Find(member => !IsPlayed(member) && member != Leader && IsSettled(member) && !Votes.Contains(member.Name)) is not { } next)
            return;
        Vote(next.Name);
        LetOthersVote();
    });
}

public sealed partial class GuildMember
{
    /// <summary>In seconds; 0 for those who have always been there.</summary>
    public long Joined { get; set; }
}

public partial class Player // wants another leader for its guild
{
    const int DaysAway = 3, FewestMembers = 3;

    /// <summary>
    /// Needs a guild; callers see to that.
    /// </summary>
    internal void TellImpeachment() => TellOfGuild(GUILD_IMPEACH_RETURN_STATE, Guild!.IsVoting ? 1 : 0, Guild.VotesNeeded, 0);

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_IMPEACH_STATE)]
    void OnImpeachmentState(ValueList args)
    {
        if (Guild is not null)
            TellImpeachment();
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_IMPEACH_PROGRESS)]
    void OnImpeachmentProgress(ValueList args)
    {
        // The fourth value is the time left in seconds, not the moment of the end. Without an open
        // vote nothing is sent.
        if (Guild is { IsVoting: true } guild)
            TellOfGuild(GUILD_IMPEACH_RETURN_PROGRESS, new WideStr(guild.Challenger), new WideStr(guild.Leader.Name), guild.Votes.Count, (int)(guild.VoteEnds - World.Milliseconds / 1000), guild.VotesNeeded);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_IMPEACH_START)]
    void OnImpeach(ValueList args)
    {
        if (Guild is not { } guild || Membership is not { } member)
            return;
        if (!guild.IsSettled(member))
        {
            Notify(GuildNotice.Newcomer);
            return;
        }
        var leader = guild.Leader;
        // The first case that fits is the answer. The leader must be neither present nor seen
        // within the last 3 days, 259,200 seconds.
        var why = guild.IsVoting ? GUILD_IMPEACH_RETURN_THIS
            : !HasRight(member, GuildPriv.GUILD_PRIV_START_IMPEACH) || member == leader ? GUILD_IMPEACH_RETURN_NO_PRIV
            : guild.Members.Count < FewestMembers ? GUILD_IMPEACH_RETURN_MEMBER_NOT
            : guild.Present.Any(player => player.Name == leader.Name) || !World.IsOver(leader.LastSeen, DaysAway * 86400) ? GUILD_IMPEACH_RETURN_CAPTAIN_OL
            : GUILD_IMPEACH_RETURN_START_SUCCEED;
        TellOfGuild(why);
        if (why != GUILD_IMPEACH_RETURN_START_SUCCEED)
            return;
        (guild.Challenger, guild.Votes, guild.VoteEnds) = (Name, [], World.Seconds + Guild.SecondsToVote);
        // The challenger's own vote is the first. As at least 2 are needed, it can't decide alone.
        guild.Vote(Name);
        guild.LetOthersVote();
    }

    [Request(CLIENT_CUSTOMMSG_GUILD, CS_GUILD_IMPEACH_RESPOND)]
    void OnVote(ValueList args)
    {
        if (Guild is not { } guild || Membership is not { } member)
            return;
        // Newcomers are turned away only while a vote is on; otherwise they hear, like others,
        // that there is none. Vote runs only if one is open, and its false means a repeated vote.
        if (guild.IsVoting && !guild.IsSettled(member))
            Notify(GuildNotice.Newcomer);
        else
            TellOfGuild(!guild.IsVoting ? GUILD_IMPEACH_RETURN_BE_NOT : guild.Vote(Name) ? GUILD_IMPEACH_RETURN_POLL_SUCCEED : GUILD_IMPEACH_RETURN_POLL_REPEAT);
    }
}
