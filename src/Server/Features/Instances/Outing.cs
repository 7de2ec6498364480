using static Vela.Client.DeadPromptPanel;

namespace Vela.Server;

/// <summary>
/// What some players pass in a run of their own: a trial, a raid, a vault. Its time begins once all are there. Whoever loses the connection comes
/// back into it; whoever leaves it stays out.
/// </summary>
public abstract class Outing(World world)
{
    const double SecondsBetweenLooks = .25, SecondsBetweenOthers = .05, SecondsToArrive = 20;

    /// <summary>By their ids.</summary>
    readonly HashSet<string> _expected = [], _came = [];
    double _opened;

    protected World World => world;
    /// <summary>None while somebody still has to agree.</summary>
    public Run? Run { get; private set; }
    /// <summary>When all were there; 0 before.</summary>
    protected double Began { get; private set; }
    /// <summary>Nothing more can be won or lost; they may still look around.</summary>
    public bool IsOver { get; protected set; }
    protected abstract int Seconds { get; }

    protected double Lasted => world.Time - Began;
    protected int SecondsLeft => Math.Max(0, (int)Math.Ceiling(Seconds - Lasted));

    /// <summary>Looks after itself from now on.</summary>
    protected void Start() => world.After(0, Look);

    void Look()
    {
        if (Run is null)
            Prepare();
        else if (Run.IsOver)
        {
            if (!IsOver) // nobody has said how it ended
                EndEmpty();
            IsOver = true;
        }
        else if (Began == 0 && CallNext())
        {
            world.After(SecondsBetweenOthers, Look);
            return;
        }
        else if (Began == 0)
            Await();
        else
            Watch();
        if (!IsOver)
            world.After(SecondsBetweenLooks, Look);
    }

    /// <summary>The server ends, and nobody comes back.</summary>
    internal void Break()
    {
        if (IsOver)
            return;
        IsOver = true;
        EndEmpty();
    }

    /// <summary>Nobody is still on the way.</summary>
    protected virtual bool IsComplete => true;

    /// <summary>Before it has a place.</summary>
    protected virtual void Prepare() { }
    /// <summary>One more comes whom nobody plays, while the players are on their way: all of them at once would hold up the game. False when nobody is missing.</summary>
    protected virtual bool CallNext() => false;
    /// <summary>The time begins.</summary>
    protected virtual void Begin() { }
    /// <summary>A few times a second, as long as it isn't over.</summary>
    protected abstract void Watch();
    /// <summary>Tells one who is ready how it stands.</summary>
    protected abstract void Welcome(Player player);
    /// <summary>All have left before it was over, or have lost the connection, and nobody came back in time. Maybe it hadn't even begun.</summary>
    protected virtual void EndEmpty() { }

    /// <summary>Those who lost the connection here and aren't back.</summary>
    protected IEnumerable<Player> Missing => Began == 0 ? [] : Run!.Missing(_expected);

    /// <summary>Those who are missing hear how it ended, and get what is theirs, when they come.</summary>
    protected void TellLater(Func<Player, MissedEnds.End> end)
    {
        foreach (var player in Missing.ToArray())
            player.Miss(end(player));
    }

    protected void Enter(int scene, IEnumerable<Player> players, SceneReviveType revival = SceneReviveType.NORMAL_REVIVE)
    {
        Open(scene, revival);
        foreach (var player in players)
            Admit(player);
    }

    /// <param name="revival">How the fallen come back there.</param>
    protected void Open(int scene, SceneReviveType revival = SceneReviveType.NORMAL_REVIVE)
    {
        Run = world.Open(scene, MayCome);
        Run.Room.Scene.Set("ReviveType", (int)revival);
        (Run.Outing, Run.TakesBack, _opened) = (this, true, world.Time);
    }

    /// <summary>Brings one there, who may have been there before.</summary>
    protected bool Admit(Player player)
    {
        _expected.Add(player.Uid);
        _came.Remove(player.Uid);
        return Run!.Enter(player) && _came.Add(player.Uid);
    }

    /// <summary>It will come by itself, with a new connection.</summary>
    private protected void AwaitWithNewLine(Player player)
    {
        _expected.Add(player.Uid);
        player.SetRun(Run!);
    }

    /// <summary>It doesn't come back here any more.</summary>
    private protected void Forget(Player player) => _expected.Remove(player.Uid);

    /// <summary>Somebody who has been here comes only as one who is new in the world: with a new connection, and not behind a door that is about to close.</summary>
    bool MayCome(Player player) => !IsOver && _expected.Contains(player.Uid) && (player.Room is null || !_came.Contains(player.Uid));

    void Await()
    {
        if ((Run!.Players.Any(static player => player.HasClient && !player.IsReady) || !IsComplete) && world.Time < _opened + SecondsToArrive)
            return;
        Began = world.Time;
        Begin();
        foreach (var player in Run.Players)
            Welcome(player);
    }

    internal void Arrive(Player player)
    {
        if (Began != 0 && !IsOver)
            Welcome(player);
    }

    /// <summary>One has had enough.</summary>
    internal virtual void Leave(Player player) => Run?.Leave(player);

    /// <summary>All may look around for a moment, and then they are back where they came from. Who has fallen to beasts gets up for it.</summary>
    protected void End(double seconds)
    {
        IsOver = true;
        foreach (var player in IsContest ? [] : Run!.Players)
            player.StandUp();
        world.After(seconds, Run!.End);
    }

    /// <summary>Its time is up at once.</summary>
    internal virtual void RunOut() => Hasten(Seconds + 1);

    /// <summary>So many seconds have passed at least.</summary>
    private protected void Hasten(double seconds) => Began = Began == 0 ? 0 : Math.Min(Began, world.Time - seconds);

    // Between players

    /// <summary>They fight each other because they want to: nobody becomes a criminal or an enemy by it.</summary>
    internal virtual bool IsContest => false;
    /// <summary>Their property "Camp" here, and the place where they come in; 0 for none.</summary>
    internal virtual int SideOf(Player player) => 0;
    /// <summary>Nobody gets up by himself where nobody is asked.</summary>
    internal virtual bool KeepsFallen => false;
    internal virtual void HearOfBlow(Player by, Player struck) { }
    internal virtual void HearOfFall(Player player, Actor killer) { }

    /// <summary>Somebody of a kind, as strong as it would be at a level, where the table of places has its kind.</summary>
    protected Npc Add(int npc, float around, int level = 0)
    {
        var place = world.Tables.Get<TargetPositionData>().GetTemplate(npc)!;
        var added = Npc.Add(Run!.Room, npc, Run.Room.Near(new(place.PosX, place.PosZ), around), MathF.PI);
        if (level > 0)
            added.GrowTo(level);
        return added;
    }

    /// <summary>What a victory here teaches beyond the usual, as a share.</summary>
    internal virtual float MoreExp => 0;
    internal virtual void HearOfExp(Player player, long exp) { }
}

/// <summary>How adventures ended in which a player had lost the connection.</summary>
public sealed class MissedEnds : Kept
{
    /// <param name="Type">A <see cref="SingleCoppyType"/> for a vault, else a <see cref="TeamInstanceType"/>.</param>
    /// <param name="Score">The grade, or how many were beaten.</param>
    /// <param name="Of">How many there were in a vault.</param>
    public sealed record End(bool IsVault, int Type, int Id, int Score, int Of = 0);

    public List<End> Ends { get; set; } = [];

    /// <summary>A boss whom many fought has fallen.</summary>
    public HuntShare? Hunt { get; set; }
}

public partial class Player // on its way through an outing
{
    const string Courage = "WBEncourage";

    internal Outing? Outing => Room?.Run?.Outing;

    protected override void OnStruck(Actor by)
    {
        base.OnStruck(by);
        if (by.Winner is not Player player || player == this)
            return;
        Outing?.HearOfBlow(player, this);
        player.AnswerForBlow(this);
    }

    /// <summary>It is somewhere from where it can go on an adventure, and has heard how the last one ended: only then that one counts for its day.</summary>
    internal bool CanGo => !IsDead && CanWait && !(HasClient && Own<MissedEnds>().Ends.Count > 0);

    /// <summary>It can go on waiting for a battle: whoever has fallen is soon up again.</summary>
    internal bool CanWait => !IsHeld && Room is { Run: null };

    /// <summary>What encouragement makes of its strength: it lasts as long as the adventure for which it was bought.</summary>
    private protected override float Zeal => 1 + .1f * Object.Int(Courage);

    [Ready]
    void ArriveAtOuting()
    {
        if (Outing is { } outing)
            outing.Arrive(this);
        else if (Room!.Run is null)
            Object.Set(Courage, 0);
    }

    internal static bool WasIn(Profile who, Run run) => who.Object.Int(RunId) == run.Id;

    /// <summary>It hears of that end when it is next anywhere else.</summary>
    internal void Miss(MissedEnds.End end)
    {
        Own<MissedEnds>().Ends.Add(end);
        Own<MissedEnds>().Changed();
    }

    [Ready]
    void HearOfMissedEnds()
    {
        if (Room!.Run is not null || Own<MissedEnds>() is not { Ends.Count: > 0 } missed)
            return;
        var ends = missed.Ends.ToArray();
        missed.Ends.Clear();
        missed.Changed();
        Notify(OutingNotice.EndedWithoutYou);
        foreach (var end in ends)
            if (end.IsVault)
                Vaults.Pass(this, (SingleCoppyType)end.Type, end.Id, end.Score, end.Of, seconds: 0);
            else if (FindAdventure((TeamInstanceType)end.Type, end.Id) is { } kind)
                PassAdventure((TeamInstanceType)end.Type, kind, end.Score);
    }

    /// <summary>The button on the page with the result sends this, too, whatever the outing was, and maybe twice.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, MessageDefine.SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_LEAVE)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, MessageDefine.SingleCoppyC2SMsg.SINGLE_COPPY_C2S_GIVE_UP)]
    void LeaveOuting(ValueList args) => Outing?.Leave(this);

    /// <summary>The time of the vault, raid or trial is up.</summary>
    [Command("late")]
    static void RunOutByLine(Player player) => (player.Outing ?? throw new ArgumentException("you are on no adventure")).RunOut();
}

public abstract partial class Actor
{
    /// <summary>By how much it strikes harder than it could.</summary>
    private protected virtual float Zeal => 1;
}

public sealed partial class Npc // as others need it
{
    float _growth = 1;
    /// <summary>The level of it and of all who take its place later; 0 for the usual one.</summary>
    int _grownTo;

    /// <summary>It is as strong as its kind would be at another level.</summary>
    internal void GrowTo(int level)
    {
        (_grownTo, _growth) = (level, (level + 1f) / (Kind.Level + 1f));
        Object.Set("Level", level);
        Object.Set("MaxHP", (long)((_strength?.MaxHP ?? 1) * _growth));
        Object.Set("HP", MaxHP);
    }
}
