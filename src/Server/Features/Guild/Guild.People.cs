namespace Vela.Server;

public sealed partial class Guild // who comes and who goes
{
    const double SecondsToRead = 2.5, SecondsToReturn = 30;

    /// <summary>Whoever is within the limits is let in at once.</summary>
    public bool TakesAll { get; set; }
    public int LowestLevel { get; set; }
    public int HighestLevel { get; set; }
    public int LowestPower { get; set; }

    internal bool IsPlayed(GuildMember member) => World.Roles.Find(member.Uid) is not null;

    internal void AddApplicant(Player player)
    {
        var applicant = GuildMember.Of(player);
        Applicants.RemoveAll(before => before.Uid == applicant.Uid);
        Applicants.Add(applicant);
        Changed();
        var isFit = TakesAll && applicant.Power >= LowestPower && applicant.Level >= LowestLevel && (HighestLevel == 0 || applicant.Level <= HighestLevel);
        if (!isFit || !LetIn(applicant))
            TellApplicants();
        AwaitLeader(applicant.Uid);
    }

    /// <summary>Whoever nobody plays has a chair for everybody, once back from wherever that is.</summary>
    void AwaitLeader(string applicant)
    {
        if (Leader is var leader && !IsPlayed(leader))
            World.After(Present.Any(present => present.Name == leader.Name) ? SecondsToRead : SecondsToReturn, () =>
            {
                if (Applicants.Find(one => one.Uid == applicant) is { } waiting)
                    LetIn(waiting);
            });
    }

    internal void GoOn()
    {
        foreach (var applicant in Applicants)
            AwaitLeader(applicant.Uid);
        if (IsVoting)
            LetOthersVote();
    }

    /// <summary>Somebody whom nobody plays was invited, and never says no.</summary>
    internal void Expect(Player guest) => World.After(SecondsToRead, () =>
    {
        if (Members.Count > 0)
            LetIn(GuildMember.Of(guest));
    });

    internal void TellApplicants()
    {
        foreach (var player in Present.ToArray())
            player.TellApplicants();
    }

    /// <summary>An applicant, or somebody who was invited, becomes a member, there or not. False when the guild is full or the other one has found a guild.</summary>
    internal bool LetIn(GuildMember newcomer)
    {
        if (IsFull || All.Of(newcomer.Uid) is not null)
            return false;
        (newcomer.Position, newcomer.Joined) = (GuildPosition.GUILDER, World.Milliseconds / 1000);
        Members.Add(newcomer);
        All.ForgetApplicant(newcomer.Uid);
        Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogJoined, newcomer.Name);
        if (PlayerOf(newcomer) is { } player)
        {
            player.SetGuild(this);
            newcomer.Follow(player.Profile);
            player.TellGuild();
            player.Notify(GuildNotice.Welcome, new WideStr(Name));
            player.Did(new Trying("guild"));
        }
        TellInfo();
        return true;
    }

    /// <summary>Somebody is no member any more.</summary>
    internal void Remove(GuildMember member)
    {
        Members.Remove(member);
        Votes.Remove(member.Name);
        if (Challenger == member.Name)
            EndVote(); // whoever is called so next hasn't asked for any
        Changed();
        PlayerOf(member)?.SetGuild(null);
        TellInfo();
    }

    /// <summary>It is no more.</summary>
    public void End()
    {
        GiveBackPackets();
        if (HasNightFlag)
            World.NightFlags.TakeBack(Name);
        World.Cities.Leave(this);
        All.Remove(this);
        foreach (var player in Members.Select(PlayerOf).OfType<Player>().ToArray())
        {
            player.SetGuild(null);
            player.Notify(GuildNotice.Ended, new WideStr(Name));
        }
        Members.Clear(); // who still waits or was invited finds nobody
        Applicants.Clear();
    }

    internal void Appoint(GuildMember member, GuildPosition position)
    {
        member.Position = position;
        Changed();
        if (PlayerOf(member) is not { } player)
            return;
        player.Object.Set("GuildPosition", (int)position);
        player.TellApplicants();
    }

    /// <summary>Who that is, here or away; none for those who are only a row.</summary>
    Player? PlayerOf(GuildMember member) => member.Uid.Length == 0 ? null : World.PersonById(member.Uid);

    /// <summary>Its rows show members as they are, or were when they left.</summary>
    internal void Follow()
    {
        foreach (var member in Members)
            if (member.Uid.Length > 0 && World.KnownById(member.Uid) is { } player)
                member.Follow(player);
    }

    /// <summary>How many of a hundred members were here within so many days.</summary>
    internal int ShareSeen(int days)
    {
        var since = World.Milliseconds / 1000 - days * 86400L;
        var present = Present.Select(static player => player.Uid).ToHashSet();
        return Members.Count(member => member.LastSeen > since || present.Contains(member.Uid)) * 100 / Members.Count;
    }

    /// <summary>It takes another name: its members bear it, those who are away included, and so does its flag.</summary>
    internal void Rename(string name)
    {
        if (HasNightFlag)
            World.NightFlags.Rename(Name, name);
        Name = name;
        Changed();
        foreach (var member in Members)
            PlayerOf(member)?.NameGuild(Name);
    }

    /// <summary>All who are there see how it stands now.</summary>
    internal void TellInfo()
    {
        foreach (var player in Present.ToArray())
            player.TellGuildInfo();
    }
}
