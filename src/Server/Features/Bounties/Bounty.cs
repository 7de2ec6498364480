namespace Vela.Server;

/// <summary>Somebody as a bounty knows them, wherever they are now. It goes by the id: names can change.</summary>
public sealed record Party(string Uid, string Name, int Job, int Sex, int Level, int Vip)
{
    internal static Party Of(Player player)
    {
        var o = player.Object;
        return new(o.Text("Uid"), player.Name, o.Int("Job") % 10, o.Int("Sex"), player.Level, o.Int("VipLevel"));
    }
}

/// <summary>Who hunts for a bounty, and since when.</summary>
public sealed record Hunter(Party Who, int Power, long Since);

/// <summary>Gold on somebody's head. It lies with the board until somebody earns it, or the issuer takes it back.</summary>
public sealed class Bounty : Kept
{
    public required Party Issuer { get; set; }
    public required Party Target { get; set; }
    public int Price { get; set; }
    /// <summary>In seconds, as clients count.</summary>
    public long Began { get; set; }
    /// <summary>As clients know it: see <see cref="MyWantedItemData"/>.</summary>
    public int State { get; set; } = MyWantedItemData.Running;
    public List<Hunter> Hunters { get; init; } = [];
    /// <summary>The row of the data for one that a scripted player has set, else 0.</summary>
    public int Row { get; init; }

    /// <summary>One of them is called otherwise now.</summary>
    internal void Rename(string uid, string name)
    {
        Party Renamed(Party who) => who.Uid == uid ? who with { Name = name } : who;
        (Issuer, Target) = (Renamed(Issuer), Renamed(Target));
        for (var i = 0; i < Hunters.Count; i++)
            Hunters[i] = Hunters[i] with { Who = Renamed(Hunters[i].Who) };
        Changed();
    }

    public bool IsHuntedBy(Player player) => Hunters.Exists(hunter => hunter.Who.Uid == player.Uid);

    /// <summary>From green to orange.</summary>
    int Colour => Price switch { < 50 => 1, < 100 => 2, _ => 4 };

    internal WantedItemData OnBoard => new()
    {
        uID = Id, targetName = Target.Name, award = Price, startTime = Began, targetJob = Target.Job, colorLevel = Colour, sex = Target.Sex, pulisherName = Issuer.Name,
    };

    internal MyWantedItemData ForIssuer => new()
    {
        uID = Id, targetName = Target.Name, receiveNum = Hunters.Count, awardNum = Price, startTime = Began, state = State, job = Target.Job, sex = Target.Sex,
    };

    internal MyRewardItemData ForHunter(Player hunter) => new()
    {
        uid = Id, publisherName = Issuer.Name, targetName = Target.Name, award = Price, startTime = Hunters.Find(one => one.Who.Uid == hunter.Uid)!.Since,
        targetJob = Target.Job, colorLevel = Colour, publisherJob = Issuer.Job, reciveNum = Hunters.Count, publisherLevel = Issuer.Level, publisherSex = Issuer.Sex, targetSex = Target.Sex,
    };
}

/// <summary>What scripted players want of whom, and what they would pay.</summary>
public sealed class BountyTpl : ITemplate<int>
{
    public int ID;
    public string Issuer = "", Target = "";
    public int IssuerJob, IssuerSex, IssuerLevel, TargetJob, TargetSex, TargetLevel;
    public int Price;
    /// <summary>How long it hangs there when the game begins.</summary>
    public int Hours;

    public int GetKey() => ID;
}

public sealed class BountyData : TemplateDict<int, BountyTpl>;
