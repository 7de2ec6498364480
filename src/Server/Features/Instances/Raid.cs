using static Vela.Client.MessageDefine.S2C_TeamInstance_Sub_Msg;

namespace Vela.Server;

/// <summary>Where a raid is, and who comes; the number is the kind of adventure, a <see cref="TeamInstanceType"/>.</summary>
public sealed class RaidTpl : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    public int Seconds;
    /// <summary>So many are there at a time.</summary>
    public int AtOnce;
    /// <summary>By their numbers, "626131,626132"; each has its place. They are as strong as the team.</summary>
    public string Npcs = "";
    /// <summary>What a victory teaches beyond the usual, as a share.</summary>
    public float MoreExp;
    /// <summary>Its reward is for whoever has beaten so many himself.</summary>
    public int LeastKills;

    public int GetKey() => ID;
}

public sealed class RaidData : TemplateDict<int, RaidTpl>;

/// <summary>How many each player has beaten on a raid, to tell the next one how it did.</summary>
public sealed class RaidResults : Kept
{
    const int Remembered = 60;

    /// <summary>It begins with what villagers tell of theirs.</summary>
    public List<int> Kills { get; set; } = [12, 20, 26, 34, 41, 48, 55, 64, 76, 95];

    /// <returns>How many of a hundred did less.</returns>
    public int Rank(int kills)
    {
        var percent = Kills.Count(other => other < kills) * 100 / Math.Max(1, Kills.Count);
        Kills.Add(kills);
        if (Kills.Count > Remembered)
            Kills.RemoveAt(0);
        Changed();
        return percent;
    }
}

/// <summary>The next foe comes as one falls, until the time is up or, where the kind names a number, until so many are beaten.</summary>
public sealed class Raid : Adventure
{
    internal const string Learned = "LevelExp";
    const float RoomForAll = 11;
    const int Together = 1, Alone = 2;

    readonly RaidTpl _plan;
    readonly int[] _kinds;
    readonly List<Npc> _foes = [];
    /// <summary>How many each has beaten, by its id.</summary>
    readonly Dictionary<string, int> _own = [];
    int _kills, _level;

    internal Raid(TeamInstanceType type, TeamInstaceTpl kind, RaidTpl plan, Player[] players) : base(type, kind, plan.SceneID, players) =>
        (_plan, _kinds, _level) = (plan, TemplateUtilTools.FormatIntDot(plan.Npcs), Math.Max(kind.OpenLevel, (int)players.Average(static player => player.Level)));

    protected override int Seconds => _plan.Seconds;
    internal override float MoreExp => _plan.MoreExp;
    int? Goal => (Kind as TeamInstaceCoupleTpl)?.KillNum;

    protected override void Begin()
    {
        foreach (var player in Run!.Players)
        {
            player.BeginFinds();
            player.Object.Set("WBEncourage", 0);
            player.Object.Set("TeamInsEntryType", player.Team is { Members.Count: > 1 } ? Together : Alone);
            player.SpendAdventure(Type);
        }
        Fill();
    }

    protected override void Welcome(Player player)
    {
        base.Welcome(player);
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, 0, _kills);
    }

    void Fill()
    {
        while (_foes.Count < _plan.AtOnce)
            _foes.Add(Add(_kinds[World.Random.Next(_kinds.Length)], RoomForAll, _level));
    }

    protected override void Watch()
    {
        foreach (var winner in _foes.Where(static foe => foe.IsDead).Select(static foe => foe.Killer).OfType<Player>())
            _own[winner.Uid] = _own.GetValueOrDefault(winner.Uid) + 1;
        var fallen = _foes.RemoveAll(static foe => foe.IsDead);
        if (fallen > 0)
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, 0, _kills += fallen);
        TellRanking();
        if (Lasted > Seconds || _kills >= Goal)
        {
            foreach (var foe in _foes)
                Run!.Room.Leave(foe);
            if (Goal is { } goal && _kills < goal)
                Fail();
            else
                Win(_kills);
        }
        else
            Fill();
    }

    protected override int ScoreOf(Player player, int score) => _own.GetValueOrDefault(player.Uid);

    internal override void HearOfExp(Player player, long exp) => player.Find(Learned, exp);

    protected override void EndEmpty()
    {
        if (Goal is null)
            TellLater(_kills);
    }
}

public partial class Player // after a raid
{
    /// <param name="kills">Its own.</param>
    void PassRaid(TeamInstanceType type, TeamInstaceTpl kind, int kills)
    {
        var least = World.Tables.Get<RaidData>().GetTemplate((int)type)!.LeastKills;
        var reward = kills >= least ? kind.RewardID : 0;
        if (reward != 0)
            GiveReward(reward, isTold: false);
        Did(new Trying("raid"));
        if (type == TeamInstanceType.Team_Exp)
            TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, reward, 0, (int)type, FoundOf(Raid.Learned), HasClient ? World.Own<RaidResults>().Rank(kills) : 0);
        else
            TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, reward, 0, (int)type);
        if (kills < least)
            Notify(OutingNotice.TooFewBeaten, least); // below that page
    }
}

/// <summary>Encouragement during an adventure: each makes the role strike harder until it is over.</summary>
static class Encouragement
{
    const int Copper = 0, Gold = 1;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_BUY_ENCOURAGE)]
    static void Buy(Player player, ValueList args) => Buy(player, args.GetInt32(1, -1), mayBeAll: false);

    /// <summary>As many as copper can buy: gold only goes where the player has chosen it.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ONE_KEY_ENCOURAGE)]
    static void BuyAll(Player player, ValueList args) => Buy(player, Copper, mayBeAll: true);

    static void Buy(Player player, int money, bool mayBeAll)
    {
        if (player.Outing is not Adventure adventure || money is not (Copper or Gold)
            || player.World.Tables.Get<TeamInsBuyEncourageData>().GetTemplate((int)adventure.Type, allowNull: true) is not { } offer)
        {
            player.Notify(OutingNotice.NotForSale);
            return;
        }
        var (before, price) = (player.Object.Int("WBEncourage"), money == Copper ? offer.CopperPrice : offer.GoldPrice);
        var left = offer.MaxBuyNum - before;
        if (left <= 0)
        {
            player.Notify(OutingNotice.BraveEnough);
            return;
        }
        var bought = 0;
        while (bought < (mayBeAll ? left : 1) && player.AddMoney(money == Copper ? MoneyRecordData.CapitalType.CAPITAL_COPPER : MoneyRecordData.CapitalType.CAPITAL_GOLD, -price))
            bought++;
        if (bought == 0)
            player.Notify(OutingNotice.TooDear);
        else
            player.Object.Set("WBEncourage", before + bought);
    }
}
