/*
 * Gathers players for three against three and runs the fight over its floors. OnEnter starts a
 * fight at once for a single player, or opens a Call in which a leader waits for his team;
 * OnAnswer collects the answers and Look starts the fight when all have answered or the time is
 * up. TeamArenaFight fills the player's side with recruits, then goes round through waiting,
 * counting down and fighting for each floor, driven by Follow. Finish tells the result and gives
 * the rewards.
 */
using static Vela.Client.MessageDefine.MultiArenaC2SMsg;
using static Vela.Client.MessageDefine.MultiArenaS2CMsg;

namespace Vela.Server;

/// <summary>Who wants to fight three against three, and who comes along.</summary>
static class TeamArena
{
    const int NotNow = 627211, NoTeam = 627212, NotLeader = 627213, CantCome = 627214, Enough = 627216;
    const int Together = 2, Yes = 1;
    /// <summary>
    /// A call is looked at about 72 times at most before it starts without those who are silent.
    /// </summary>
    const double SecondsToAnswer = 18, SecondsBetweenLooks = .25;

    /// <summary>A leader who waits for the answers of the others.</summary>
    sealed class Call(Player leader, Player[] asked)
    {
        public readonly Player Leader = leader;
        public readonly Player[] Asked = asked;
        /// <summary>
        /// Those who haven't answered yet. Either answer takes a member out; Asked keeps them all,
        /// to tell later who stayed.
        /// </summary>
        public readonly HashSet<Player> Open = [.. asked];
        public readonly List<Player> Coming = [leader];
        public readonly double Until = leader.World.Time + SecondsToAnswer;
    }

    /// <summary>
    /// One list for each world, held weakly, so it goes with its world.
    /// </summary>
    static readonly System.Runtime.CompilerServices.ConditionalWeakTable<World, List<Call>> Calls = [];

    internal static void Tell(Player player, MessageDefine.MultiArenaS2CMsg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_MELTI_ARENA, [(int)what, .. arguments]);

    /// <summary>
    /// A player without a client needn't have the activity open, but he too must be free to go and
    /// not have joined already.
    /// </summary>
    static bool CanCome(Player player) => player.CanGo && (player.IsOpen(CRoleObject.AFMFunction.AFM_MULTI_ARENA) || !player.HasClient) && !DailyActivities.HasJoined(player, TeamArenaFight.Activity);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, C2S_MULTI_ARENA_MSG_ENTRY_SCENE)]
    static void OnEnter(Player player, ValueList args)
    {
        var calls = Calls.GetOrCreateValue(player.World);
        // CanCome would refuse this as well; asked first, it gets a notice of its own.
        if (DailyActivities.HasJoined(player, TeamArenaFight.Activity))
            player.Notify(Enough);
        else if (!CanCome(player) || calls.Exists(call => call.Coming.Contains(player)))
            player.Notify(NotNow);
        else if (args.GetInt32(1, 0) != Together)
            _ = new TeamArenaFight([player]);
        else if (player.Team is not { } team)
            player.Notify(NoTeam);
        else if (team.Leader != player)
            player.Notify(NotLeader);
        else if (team.Members.FirstOrDefault(member => !CanCome(member)) is { } other)
            player.Notify(CantCome, new WideStr(other.Name));
        else
        {
            var call = new Call(player, [.. team.Members.Where(member => member != player)]);
            // In the list before anybody is asked, so that even an immediate answer finds it.
            calls.Add(call);
            foreach (var member in call.Open)
                Tell(member, S2C_MULTI_ARENA_MSG_REQUEST_ENTRY);
            // The first look comes at once: a leader with nobody else in his team doesn't wait.
            Look(call);
        }
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, C2S_MULTI_ARENA_MSG_CONFIRM_ENTRY)]
    static void OnAnswer(Player player, ValueList args)
    {
        // The search itself takes the player out of the first call that waits for him. A no
        // therefore ends his part without a word, and a second answer finds no call.
        var (call, agrees) = (Calls.GetOrCreateValue(player.World).Find(call => call.Open.Remove(player)), args.GetInt32(1, 0) == Yes);
        if (agrees && call is null)
            player.Notify(TeamNotice.TooLate, new WideStr(player.Team?.Leader.Name ?? ""));
        else if (agrees && CanCome(player))
            call!.Coming.Add(player);
    }

    /// <summary>Whoever says nothing stays, and somebody else takes his place.</summary>
    static void Look(Call call)
    {
        var world = call.Leader.World;
        if (call.Open.Count > 0 && world.Time < call.Until)
        {
            world.After(SecondsBetweenLooks, () => Look(call));
            return;
        }
        // From here on a yes is too late.
        Calls.GetOrCreateValue(world).Remove(call);
        // Without the leader nobody goes, even if the others have agreed.
        if (!CanCome(call.Leader))
            return;
        // Asked again, since somebody who agreed may have gone elsewhere while the rest were
        // thinking. The leader stays first.
        Player[] players = [.. call.Coming.Where(CanCome)];
        _ = new TeamArenaFight(players);
        foreach (var other in call.Asked.Except(players))
            call.Leader.Hear(AdventureNotice.StaysHere, other.Name); // there he sees strangers
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, C2S_MULTI_ARENA_MSG_LEAVE)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as TeamArenaFight)?.Leave(player);
}

/// <summary>Three against three, floor by floor: whoever has won stays, and better ones come.</summary>
sealed class TeamArenaFight : Battle
{
    internal const int Activity = 18;
    const int Scene = 604, Own = 1, Others = 2, OfSide = 3, Floors = 3;
    const int FloorReward = 627231, FloorIsYours = 627215;
    const int SecondsOfFloor = 120, SecondsOfPause = 8, SecondsToStart = 4, SecondsToSee = 8, SecondsToCome = 1;

    /// <summary>
    /// Waits until the others are there, Counts down, Fights, and after a floor is won Waits again.
    /// </summary>
    enum Step { Waits, Counts, Fights }

    readonly Player[] _players;
    /// <summary>
    /// Those of the floor being fought, and those gathered for the next one, who take their place
    /// in BeginFloor.
    /// </summary>
    readonly List<ScriptedPlayer> _others = [], _next = [];
    readonly int _level;
    /// <summary>
    /// The floor is 0 until the first one begins. What was won decides the reward.
    /// </summary>
    int _floor, _won;
    Step _step;
    /// <summary>
    /// Both are in world time. As _stepEnds begins at 0 and the step at Waits, the first floor
    /// needs no pause and Follow gathers its three at once.
    /// </summary>
    double _stepEnds, _told;

    public TeamArenaFight(Player[] players) : base(players[0].World)
    {
        (_players, _level) = (players, players.Max(static player => player.Level));
        Open(Scene, CampManager.SceneAttackType.SCENE_ATTACK_PEACE, DeadPromptPanel.SceneReviveType.NO_REVIVE);
        foreach (var player in players)
        {
            player.Object.Set("MultiArenaFloor", 1);
            Admit(player, Own);
            // From now on CanCome refuses this player, however the fight ends.
            player.Did(new Join(Activity));
        }
        Start();
    }

    protected override int SecondsToPrepare => 6;
    /// <summary>
    /// 3 * (120 + 8 + 4) + 10 = 406, a little more than three full floors, so that a floor normally
    /// ends by its own limit and not by TimeIsUp.
    /// </summary>
    protected override int SecondsToFight => Floors * (SecondsOfFloor + SecondsOfPause + SecondsToStart) + 10;
    /// <summary>
    /// BeginFloor raises the fallen of the own side and sends away those of the other, so both have
    /// to be in the run until then.
    /// </summary>
    internal override bool KeepsFallen => true;

    IEnumerable<Player> Side(int side) => Run!.Players.Where(player => SideOf(player) == side);
    static Tactics TacticsOf(float skill, float gear) => new() { Skill = skill, Gear = gear, Sight = 60 };

    protected override void Begin()
    {
        foreach (var player in Side(Own).Intersect(_players).OfType<ScriptedPlayer>()) // who came with their leader
            player.JoinBattle(Run!.Room, TacticsOf(.5f, .95f), Own);
    }

    protected override bool CallNext()
    {
        // One recruit for each call until the side has three: a single player gets two.
        if (Side(Own).Count() >= OfSide)
            return false;
        Recruit(Own, _level, TacticsOf(.45f, .9f));
        return true;
    }

    /// <summary>One more of those who come with the next floor. False when nobody is missing.</summary>
    bool CallOther()
    {
        if (_next.Count == OfSide)
            return false;
        // The floor counted here is the one before. For a level of 50 the three floors bring
        // levels 49, 50 and 51, skill .35, .55 and .75, and gear .75, .9 and 1.05.
        _next.Add(Recruit(Others, Math.Max(1, _level - 1 + _floor), TacticsOf(.35f + .2f * _floor, .75f + .15f * _floor)));
        return true;
    }

    protected override void Welcome(Player player, Fighter fighter)
    {
        TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_BEFORE_ENTRY_TIME, (long)SecondsOfPhase);
        if (_floor > 0)
            TellSides(player);
        // For somebody who comes in while floors are under way, such as after a lost line. Before
        // the first floor there is nothing to add.
        if (_step == Step.Waits && _floor > 0)
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_NEXT_ROUND_TIME, SecondOfDay(_stepEnds - World.Time), _floor);
        else if (_floor > 0)
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_BATTLE_READY_TIME, 0);
    }

    /// <summary>
    /// Counted from midnight, so it wraps: 8 seconds after 23:59:55 is 3.
    /// </summary>
    long SecondOfDay(double later) => (long)World.Now.AddSeconds(later).TimeOfDay.TotalSeconds;

    protected override void BeginFight() { } // the first floor begins as each other one does

    /// <summary>Three others have come, and both sides see who it is.</summary>
    void BeginFloor()
    {
        _floor++;
        // The beaten ones must be gone before the fight, or they would still count in the health
        // and numbers of their side.
        foreach (var fallen in _others)
            Run!.Leave(fallen);
        _others.Clear();
        _others.AddRange(_next);
        _next.Clear();
        foreach (var player in Side(Own).ToArray())
        {
            // Raised and healed, so that who fell on one floor fights on the next.
            player.StandUp();
            player.Object.Set("HP", player.MaxHP);
            player.Object.Set("MultiArenaFloor", _floor);
        }
        (_step, _stepEnds) = (Step.Counts, World.Time + SecondsToStart);
        // Only after the step and its end are set, as TellSides reckons with both.
        foreach (var player in Run!.Players)
        {
            TellSides(player);
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_BATTLE_READY_TIME, SecondsToStart);
        }
    }

    /// <summary>
    /// The moment at which the fighting of this floor ends. At the start of the countdown that is 4
    /// + 120 seconds ahead; once they fight, just what is left.
    /// </summary>
    void TellSides(Player to) => TeamArena.Tell(to, S2C_MULTI_ARENA_MSG_WAR_METER_INFO,
        [Run!.Players.Count(), SecondOfDay(_stepEnds - World.Time + (_step == Step.Counts ? SecondsOfFloor : 0)), SideOf(to), .. Run.Players.SelectMany(player => Describe(player, player.Object.Int("BattleAbility")))]);

    /// <summary>
    /// Six values and whatever the caller adds: one for the sides, two for the result. Both
    /// messages lay them flat behind their heads.
    /// </summary>
    Args Describe(Player player, params Args rest) => [player.Id, SideOf(player), player.Name, player.Object.Int("Job"), player.Object.Int("Sex"), player.Level, .. rest];

    protected override void Follow()
    {
        if (_step != Step.Waits)
            TellHealth();
        switch (_step)
        {
            // Calls one of the others each time round, from a second before the pause ends. When
            // three are there CallOther is false and the next case is tried, so no floor begins
            // with fewer.
            case Step.Waits when World.Time >= _stepEnds - SecondsToCome && CallOther():
                break;
            case Step.Waits when World.Time >= _stepEnds:
                BeginFloor();
                break;
            case Step.Counts when World.Time >= _stepEnds:
                (_step, _stepEnds) = (Step.Fights, World.Time + SecondsOfFloor);
                Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_CAMP);
                break;
            case Step.Fights:
                // The others are counted first, so if the last of both sides fall together the
                // floor is won. When time runs out it is lost, except on the last floor, where the
                // side with the larger share of health wins and a tie goes to the others.
                var (own, others) = (Side(Own).Count(static player => !player.IsDead), Side(Others).Count(static player => !player.IsDead));
                if (others == 0)
                    WinFloor();
                else if (own == 0)
                    Finish(Others);
                else if (World.Time >= _stepEnds)
                    Finish(HealthOf(Own) > HealthOf(Others) && _floor == Floors ? Own : Others);
                break;
        }
    }

    /// <summary>
    /// The share of the whole side, the fallen included: 100, 50 and 0 of 100 each make .5. An
    /// empty side gives 0 instead of dividing by zero.
    /// </summary>
    float HealthOf(int side) => Side(side).Sum(static player => (float)player.HP) / Math.Max(1, Side(side).Sum(static player => player.MaxHP));

    void TellHealth()
    {
        // Twice a second at most, however often Follow comes by.
        if (World.Time < _told + .5)
            return;
        _told = World.Time;
        int Alive(int side) => Side(side).Count(static player => !player.IsDead);
        foreach (var player in Side(Own))
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_SHOW_HP_PERCENT, Alive(Own), HealthOf(Own), Alive(Others), HealthOf(Others));
    }

    void WinFloor()
    {
        _won = _floor;
        // Lifts that limit, so the last blow shows at once.
        _told = 0;
        TellHealth();
        if (_floor == Floors)
        {
            Finish(Own);
            return;
        }
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_PEACE);
        (_step, _stepEnds) = (Step.Waits, World.Time + SecondsOfPause);
        foreach (var player in Side(Own))
        {
            player.Notify(FloorIsYours, _floor);
            // Already the coming floor, though _floor itself only rises in BeginFloor.
            player.Object.Set("MultiArenaFloor", _floor + 1);
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_NEXT_ROUND_TIME, SecondOfDay(SecondsOfPause), _floor + 1);
        }
    }

    protected override void TimeIsUp() => Finish(Others);

    void Finish(int winner)
    {
        // The time, a death and a won floor can all lead here; rewards must go out only once.
        if (IsOver)
            return;
        Run!.Room.Scene.Set("AttackType", (int)CampManager.SceneAttackType.SCENE_ATTACK_PEACE);
        // Put together once and sent alike to all. Whoever has no entry for kills or damage gets
        // 0.
        var result = Run.Players.SelectMany(player => Describe(player, Find(player)?.Kills ?? 0, Run.Damage.GetValueOrDefault(player.Profile))).ToArray();
        foreach (var player in Side(Own))
            TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_WAR_END_INFO, [Run.Players.Count(), winner, .. result]);
        EndEmpty();
        // Four seconds after the result, and four before the scene closes.
        World.After(SecondsToSee - 4, () =>
        {
            foreach (var player in Run.Players)
            {
                TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_WAIT_QUIT);
                TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_PLAYER_QUIT_SCENE);
            }
        });
        End(SecondsToSee);
    }

    /// <summary>Each floor brings the same again; whoever has none learns something. Here all look at who has won, and some lie on the ground: they hear of it at home.</summary>
    protected override void EndEmpty()
    {
        // The reward comes once for no floor won, then 2, 4 and 6 times for one, two and three.
        foreach (var player in Played)
            World.Safely(() => player.TellNextTime(player.GiveReward(FloorReward, times: Math.Max(1, _won * 2), isTold: false)));
    }

    /// <summary>The others fight on without whoever leaves.</summary>
    internal override void Leave(Player player)
    {
        // Told first, while the player is still part of the fight.
        TeamArena.Tell(player, S2C_MULTI_ARENA_MSG_PLAYER_QUIT_SCENE);
        base.Leave(player);
    }
}
