using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Server;

public sealed partial class GuildMember
{
    /// <summary>Nobody plays it.</summary>
    public bool IsScripted => Uid.Length == 0 || Uid == Name;
}

public sealed partial class Guild // who comes and who goes
{
    const double SecondsToRead = 2.5, SecondsToReturn = 30;

    /// <summary>Whoever is within the limits is let in at once.</summary>
    public bool TakesAll { get; set; }
    public int LowestLevel { get; set; }
    public int HighestLevel { get; set; }
    public int LowestPower { get; set; }

    internal void AddApplicant(Player player)
    {
        var applicant = GuildMember.Of(player);
        Applicants.RemoveAll(before => before.Uid == applicant.Uid);
        Applicants.Add(applicant);
        Changed();
        if (TakesAll && applicant.Power >= LowestPower && applicant.Level >= LowestLevel && (HighestLevel == 0 || applicant.Level <= HighestLevel))
            LetIn(applicant);
        else
            TellApplicants();
        if (Leader is { IsScripted: true } leader) // who has a chair for everybody, once back from wherever that is
            World.After(Present.Any(present => present.Name == leader.Name) ? SecondsToRead : SecondsToReturn, () =>
            {
                if (Applicants.Find(one => one.Uid == applicant.Uid) is { } waiting)
                    LetIn(waiting);
            });
    }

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
        newcomer.Position = GuildPosition.GUILDER;
        Members.Add(newcomer);
        All.ForgetApplicant(newcomer.Uid);
        Announce(GuildLogType.GLT_MEMBER_NEWS, GuildNotice.LogJoined, newcomer.Name);
        if (World.Players.FirstOrDefault(player => player.Object.Text("Uid") == newcomer.Uid) is { } player)
        {
            player.SetGuild(this);
            player.TellGuild();
            player.Notify(GuildNotice.Welcome, new WideStr(Name));
        }
        TellInfo();
        return true;
    }

    /// <summary>Somebody is no member any more.</summary>
    internal void Remove(GuildMember member)
    {
        Members.Remove(member);
        Changed();
        if (World.Players.FirstOrDefault(player => player.Guild == this && player.Name == member.Name) is { } player)
            player.SetGuild(null);
        TellInfo();
    }

    /// <summary>It is no more.</summary>
    internal void End()
    {
        GiveBackPackets();
        All.Remove(this);
        foreach (var player in Present.ToArray())
        {
            player.SetGuild(null);
            player.Notify(GuildNotice.Ended, new WideStr(Name));
        }
    }

    internal void Appoint(GuildMember member, GuildPosition position)
    {
        member.Position = position;
        Changed();
        if (World.Players.FirstOrDefault(player => player.Guild == this && player.Name == member.Name) is not { } player)
            return;
        player.Object.Set("GuildPosition", (int)position);
        player.TellApplicants();
    }

    /// <summary>All who are there see how it stands now.</summary>
    internal void TellInfo()
    {
        foreach (var player in Present.ToArray())
            player.TellGuildInfo();
    }
}
