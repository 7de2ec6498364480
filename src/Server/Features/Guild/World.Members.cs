namespace Vela.Server;

public sealed partial class World // members of guilds whom nobody plays
{
    /// <summary>They are rows of their guild until somebody asks for them. Then they live here, too, and are away.</summary>
    /// <param name="name">Only theirs have a space.</param>
    internal World Meet(string name)
    {
        if (name.Contains(' ') && !Residents.Any(player => player.Name == name) && Guilds.FindMember(name) is { } member)
        {
            member.Uid = name;
            var row = new ResidentTpl
            {
                ID = name, Job = member.Job, Sex = member.Sex, Level = member.Level, VipLevel = member.Vip, Hours = (int)((Milliseconds / 1000 - member.LastSeen) / 3600),
            };
            foreach (var _ in ScriptedPlayer.AddAway(this, row)) { }
        }
        return this;
    }

    /// <summary>A player has deleted a role.</summary>
    internal void Forget(Profile role)
    {
        Guilds.Forget(role.Uid);
        Bounties.Forget(role.Uid);
        Auction.Forget(role.Uid);
        Weddings.Forget(role.Uid);
        Offices.Forget(this, role.Uid);
        Own<Ladder>().Forget(role.Uid);
        PayOrders.Forget(role.Uid);
        Roles.Remove(role);
        foreach (var player in Players.Union(Residents).ToArray())
            player.Forget(uid => uid == role.Uid);
        role.Player.GiveUpName();
    }
}
