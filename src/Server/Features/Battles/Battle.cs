using static Vela.Client.CampManager;
using static Vela.Client.DeadPromptPanel;

namespace Vela.Server;

public partial class Player // what a battle lends it
{
    /// <summary>What it has of one ends with each way out of it, also with a lost line: it gets anew what belongs to where it comes.</summary>
    void TakeBattleThings(Outing? outing)
    {
        if (HasClient)
            Object.Set("Camp", outing?.SideOf(this) ?? 0);
        CityBattle.SetBurden(this, 0);
        Object.Set("ChaosBattleTeamNo", outing is ChaosBattle ? outing.SideOf(this) : 0);
    }
}

/// <summary>One who takes part in a battle, whatever becomes of his line.</summary>
public sealed class Fighter(Player player, int side)
{
    public string Uid { get; } = player.Uid;
    public string Name { get; } = player.Name;
    public int Side { get; } = side;
    public int Level { get; } = player.Level;
    public int Job { get; } = player.Object.Int("Job");
    public int Sex { get; } = player.Object.Int("Sex");

    public int Points { get; set; }
    public int Kills { get; internal set; }
    public int Deaths { get; internal set; }
    public int Assists { get; internal set; }
    /// <summary>Victories since it has fallen last, and how many it had until then.</summary>
    public int Streak { get; internal set; }
    public int StreakBefore { get; internal set; }

    /// <summary>Who has struck it, and when.</summary>
    internal Dictionary<Fighter, double> Strikers { get; } = [];
}

/// <summary>
/// Sides that fight in a run of their own: first they wait behind their doors, then they fight until somebody has won or the time is up. All
/// see how it ended, and are back where they came from. Whoever loses the line comes back into it, and whoever leaves has given up.
/// </summary>
public abstract class Battle(World world) : Outing(world)
{
    const double SecondsOfHelp = 12, SecondsToComeBack = 20;

    readonly Dictionary<string, Fighter> _fighters = [];
    readonly Dictionary<int, double> _seen = [];

    /// <summary>Behind the doors.</summary>
    protected abstract int SecondsToPrepare { get; }
    protected abstract int SecondsToFight { get; }
    /// <summary>How far anybody gets from where his side comes in before the doors open; 0 where there are none.</summary>
    protected virtual float Yard => 0;
    protected sealed override int Seconds => SecondsToPrepare + SecondsToFight;

    /// <summary>The doors are open.</summary>
    public bool IsFighting { get; private set; }
    /// <summary>Until the doors open, or until the end.</summary>
    protected int SecondsOfPhase => Math.Max(0, (int)Math.Ceiling((IsFighting ? Seconds : SecondsToPrepare) - Lasted));

    protected IReadOnlyCollection<Fighter> Fighters => _fighters.Values;
    public Fighter? Find(Actor actor) => actor.Winner is Player player ? _fighters.GetValueOrDefault(player.Uid) : null;

    internal override bool IsContest => true;
    internal override int SideOf(Player player) => _fighters.GetValueOrDefault(player.Uid)?.Side ?? 0;

    /// <summary>Its place. Clients must know what kind of scene it is before they come there.</summary>
    protected Room Open(int scene, SceneAttackType enemies, SceneReviveType revival)
    {
        Open(scene);
        Run!.Room.Scene.Set("AttackType", (int)enemies);
        Run.Room.Scene.Set("ReviveType", (int)revival);
        return Run.Room;
    }

    /// <summary>Brings a player there, on a side: where it comes in is the place of the scene with the side's number.</summary>
    protected void Admit(Player player, int side)
    {
        if (player.IsDead)
            player.StandUp();
        _fighters[player.Uid] = new(player, side);
        Admit(player);
    }

    /// <summary>The same for one who comes with a new connection.</summary>
    private protected void Expect(Player player, int side)
    {
        _fighters[player.Uid] = new(player, side);
        AwaitWithNewLine(player);
    }

    /// <summary>Whether the only one of a side has lost. Whoever isn't there because of his line has a moment to come back.</summary>
    protected bool IsBeaten(int side, Player? fighter)
    {
        if (fighter is null)
            return World.Time > _seen.GetValueOrDefault(side, Began + SecondsToPrepare) + SecondsToComeBack;
        _seen[side] = World.Time;
        return fighter.IsDead;
    }

    /// <summary>Somebody whom nobody plays makes a side complete.</summary>
    protected ScriptedPlayer Recruit(int side, int level, Tactics tactics, string guild = "")
    {
        var recruit = ScriptedPlayer.Recruit(Run!.Room, level, tactics, PlaceInLine(side), side, guild);
        _fighters[recruit.Uid] = new(recruit, side);
        return recruit;
    }

    /// <summary>The same for one whom nobody plays either, but who belongs to a player's team.</summary>
    protected void Bring(ScriptedPlayer mate, int side, Tactics tactics)
    {
        mate.GoToBattle(Run!.Room, tactics, PlaceInLine(side), side);
        _fighters[mate.Uid] = new(mate, side);
    }

    /// <summary>Where the gate is, for somebody who is still in the yard: straight ahead he would run into the fence. It lies towards the middle of the field.</summary>
    protected Vector2? WayOut(Player player)
    {
        const float beyond = 4;
        var home = Player.Arrival(World, Run!.Room.Kind.ID, SideOf(player));
        return Yard > 0 && player.DistanceTo(home) < Yard ? home - Vector2.Normalize(home) * (Yard + beyond) : null;
    }

    /// <summary>Somebody whom nobody plays makes room for a player. False when there is none on this side.</summary>
    protected bool Dismiss(int side)
    {
        if (Run!.Players.FirstOrDefault(player => !player.HasClient && SideOf(player) == side) is not { } recruit)
            return false;
        _fighters.Remove(recruit.Uid);
        Run.Leave(recruit);
        return true;
    }

    /// <summary>Who guards a flag stands beside it, and not where another one of his side does.</summary>
    protected static Vector2 PostOf(int place)
    {
        const float apart = 2.4f;
        const int posts = 8;
        var (sin, cos) = MathF.SinCos(place * MathF.Tau / posts);
        return new Vector2(sin, cos) * apart;
    }

    /// <summary>Where a side comes in, and comes back.</summary>
    protected Vector2 BaseOf(int side) => Run!.Room.Near(Player.Arrival(World, Run.Room.Kind.ID, side), 2);

    /// <summary>Behind the doors people stand beside each other in two wide lines, with a gap in the middle: one sees all of them, and the way out.</summary>
    Vector2 PlaceInLine(int side)
    {
        const int inLine = 4;
        const float apart = 2.4f, nextLine = 3;
        if (Yard == 0)
            return BaseOf(side);
        var home = Player.Arrival(World, Run!.Room.Kind.ID, side);
        var ahead = -Vector2.Normalize(home);
        var (line, place) = Math.DivRem(Run.Players.Count(player => !player.HasClient && SideOf(player) == side), inLine);
        var aside = apart * (place / 2 + (line % 2 == 0 ? 1 : .6f)) * (place % 2 == 0 ? 1 : -1);
        return Run.Room.Ground.Reach(home, home + ahead * (nextLine * line) + new Vector2(ahead.Y, -ahead.X) * aside);
    }

    /// <summary>Tells one who is ready how it stands.</summary>
    protected abstract void Welcome(Player player, Fighter fighter);

    protected sealed override void Welcome(Player player)
    {
        if (player.HasClient && !IsOver && Find(player) is { } fighter)
            Welcome(player, fighter);
    }

    /// <summary>The doors open.</summary>
    protected abstract void BeginFight();
    /// <summary>A few times a second while they fight.</summary>
    protected abstract void Follow();
    /// <summary>All who are played, to get their reward: also those whose line is gone just now.</summary>
    protected Player[] Played => [.. Run!.Players.Where(static player => player.HasClient), .. Missing.Where(player => Find(player) is not null)];

    /// <summary>Nobody has won until now.</summary>
    protected abstract void TimeIsUp();
    /// <summary>One has struck down another one.</summary>
    protected virtual void Score(Fighter winner, Fighter loser, IReadOnlyList<Fighter> helpers) { }

    protected sealed override void Watch()
    {
        if (!IsFighting && Lasted < SecondsToPrepare)
        {
            HoldBack();
            return;
        }
        if (!IsFighting)
        {
            IsFighting = true;
            BeginFight();
        }
        Follow();
        if (!IsOver && Lasted >= Seconds)
            TimeIsUp();
    }

    /// <summary>The ground here knows no doors.</summary>
    void HoldBack()
    {
        if (Yard == 0)
            return;
        foreach (var player in Run!.Players)
            if (Player.Arrival(World, Run.Room.Kind.ID, SideOf(player)) is var home && player.DistanceTo(home) > Yard)
                player.Put(BaseOf(SideOf(player)));
    }

    internal override void HearOfBlow(Player by, Player struck)
    {
        if (Find(by) is { } striker && Find(struck) is { } other && striker.Side != other.Side)
            other.Strikers[striker] = World.Time;
    }

    internal override void HearOfFall(Player player, Actor killer)
    {
        if (!IsFighting || IsOver || Find(player) is not { } loser)
            return;
        loser.Deaths++;
        (loser.StreakBefore, loser.Streak) = (loser.Streak, 0);
        var helpers = loser.Strikers.Where(strike => World.Time - strike.Value < SecondsOfHelp).Select(static strike => strike.Key).ToList();
        loser.Strikers.Clear();
        if (Find(killer) is not { } winner || winner == loser)
            return;
        helpers.Remove(winner);
        winner.Kills++;
        winner.Streak++;
        foreach (var helper in helpers)
            helper.Assists++;
        Score(winner, loser, helpers);
    }

    /// <summary>The doors open at once.</summary>
    internal void OpenDoors() => Hasten(SecondsToPrepare);

    [Command("doors")]
    static void OpenDoorsByLine(Player player) => Of(player).OpenDoors();

    [Command("timeup")]
    static void EndByLine(Player player) => Of(player).TimeIsUp();

    static Battle Of(Player player) => player.Outing as Battle ?? throw new ArgumentException("you are in no battle");

    /// <summary>What a door between two places closes, for the table MapCollision.</summary>
    [Command("cells X Z X2 Z2")]
    static string FindCellsByLine(Player player, float x, float z, float x2, float z2) => player.Room!.Ground.CellsOf(new(x, z), new(x2, z2));
}
