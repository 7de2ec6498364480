namespace Vela.Server;

/// <summary>All bounties there are.</summary>
public sealed class BountyBoard(World world)
{
    const int HourSeconds = 3600, RestSeconds = 180;

    readonly Rows<Bounty> _bounties = world.Rows<Bounty>();
    readonly Dictionary<int, long> _rests = []; // since when a scripted player waits to set the same again

    long Now => world.Milliseconds / 1000;

    int Config(string id) => TemplateUtilTools.IntParse(world.Tables.Get<WantedConfigData>().GetTemplate(id, allowNull: true)?.Value ?? "", 0);
    public int LeastPrice => Config("MinReward");
    public int LeastMore => Config("MinAddReward");

    /// <summary>Those that can be earned.</summary>
    public IEnumerable<Bounty> Open
    {
        get
        {
            Stock();
            EndLate();
            return _bounties.Where(static bounty => bounty.State == MyWantedItemData.Running);
        }
    }

    public IEnumerable<Bounty> Of(Player issuer)
    {
        EndLate();
        return _bounties.Where(bounty => bounty.Issuer.Uid == issuer.Uid);
    }

    public Bounty? HuntOf(Player hunter)
    {
        EndLate();
        return _bounties.FirstOrDefault(bounty => bounty.State == MyWantedItemData.Running && bounty.IsHuntedBy(hunter));
    }

    public Bounty Add(Party issuer, Party target, int price, long began = 0, int row = 0)
    {
        var bounty = new Bounty { Issuer = issuer, Target = target, Price = price, Began = began == 0 ? Now : began, Row = row };
        _bounties.Add(bounty);
        return bounty;
    }

    /// <summary>All that a player has to do with.</summary>
    internal Bounty[] With(string uid) => [.. _bounties.Where(bounty => bounty.Issuer.Uid == uid || bounty.Target.Uid == uid || bounty.Hunters.Exists(hunter => hunter.Who.Uid == uid))];

    /// <summary>Somebody is no more, and the gold with him. Nobody hunts for him any longer, and whoever wanted him has his gold back.</summary>
    internal void Forget(string uid)
    {
        foreach (var bounty in _bounties.Where(bounty => bounty.Hunters.RemoveAll(hunter => hunter.Who.Uid == uid) > 0))
            bounty.Changed(); // others hunt for it
        foreach (var bounty in _bounties.Where(bounty => bounty.Issuer.Uid == uid || bounty.Target.Uid == uid).ToArray())
        {
            if (bounty.State == MyWantedItemData.Running)
                End(bounty, MyWantedItemData.OutOfTime, ORTaskResult.OFFER_REWARD_ISSUE_EXPIRE);
            if (bounty.Issuer.Uid == uid)
                Remove(bounty);
        }
    }

    public void Remove(Bounty bounty)
    {
        _bounties.Remove(bounty);
        if (bounty.Row != 0)
            _rests[bounty.Row] = Now;
    }

    /// <summary>Scripted players always want something of somebody.</summary>
    void Stock()
    {
        foreach (var row in world.Tables.Get<BountyData>().GetData())
            if (!_bounties.Any(bounty => bounty.Row == row.ID) && (!_rests.TryGetValue(row.ID, out var rests) || world.IsOver(rests, RestSeconds)))
                Add(new(row.Issuer, row.Issuer, row.IssuerJob, row.IssuerSex, row.IssuerLevel, 0), new(row.Target, row.Target, row.TargetJob, row.TargetSex, row.TargetLevel, 0),
                    row.Price, _rests.ContainsKey(row.ID) ? Now : Now - row.Hours * HourSeconds, row.ID);
    }

    /// <summary>Whoever hasn't won in time hunts no more, and what nobody has earned in time can be taken back.</summary>
    void EndLate()
    {
        var (longest, longestHunt) = (Config("WantedRemainTime") * HourSeconds, Config("RewardRemainTime") * HourSeconds);
        foreach (var bounty in _bounties.Where(static bounty => bounty.State == MyWantedItemData.Running).ToArray())
            if (bounty.State != MyWantedItemData.Running)
                continue; // went with one before
            else if (world.IsOver(bounty.Began, longest))
                End(bounty, MyWantedItemData.OutOfTime, ORTaskResult.OFFER_REWARD_ISSUE_EXPIRE);
            else
                foreach (var hunter in bounty.Hunters.FindAll(hunter => world.IsOver(hunter.Since, longestHunt)))
                {
                    bounty.Hunters.Remove(hunter);
                    bounty.Changed();
                    Find(hunter.Who)?.EndHunt(ORTaskResult.OFFER_REWARD_ACCEPT_EXPIRE);
                }
    }

    /// <summary>It can't be earned any more, and all who hunted hear why.</summary>
    public void End(Bounty bounty, int state, ORTaskResult result, Player? winner = null)
    {
        bounty.State = state;
        bounty.Changed();
        foreach (var hunter in bounty.Hunters)
            if (Find(hunter.Who) is { } player && player != winner)
                player.EndHunt(result);
        if (bounty.Row != 0)
            Remove(bounty);
    }

    public Player? Find(Party who) => world.Players.FirstOrDefault(player => player.Uid == who.Uid);

    /// <summary>Whoever wanted to hunt before the last restart still does.</summary>
    internal void Begin()
    {
        foreach (var bounty in _bounties)
            if (bounty.State == MyWantedItemData.Running && bounty.Row == 0)
                ScriptedPlayer.Notice(world, bounty);
        Watch();
    }

    /// <summary>From time to time somebody looks at all of them, so that nobody hunts for what is over, and somebody for each.</summary>
    void Watch()
    {
        EndLate();
        foreach (var bounty in _bounties.Where(static bounty => bounty is { State: MyWantedItemData.Running, Row: 0, Hunters.Count: 0 }).ToArray())
            ScriptedPlayer.Hunt(world, bounty);
        const double pause = 20;
        world.After(pause, Watch);
    }
}

public sealed partial class World
{
    public BountyBoard Bounties
    {
        get
        {
            if (field is not null)
                return field;
            field = new(this);
            field.Begin();
            return field;
        }
    }
}
