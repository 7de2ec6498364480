/*
 * Runs a battle for flags on a scene of its own, from letting the players in to handing out
 * rewards. The constructor opens the room, plants the flags, admits the players to alternating
 * sides and only then starts; CallNext fills the empty places with scripted fighters. While the
 * fight goes on, Follow moves the lean of the flags about once a second, adds points to the score
 * and tells clients what changed. The score lives in the scene's properties RedScore and
 * BlueScore, which Score and WinAtOnce write as well. TimeIsUp picks the winner from them, rewards
 * and ends.
 */
using static Vela.Client.CampManager.SceneAttackType;
using static Vela.Client.DeadPromptPanel.SceneReviveType;
using static Vela.Client.MessageDefine.S2C_GENIE_BATTLE_SUB_MSG;

namespace Vela.Server;

/// <summary>
/// Eight against eight for the flags of a field. A flag leans towards those who stand around it; whoever has it on his side can take it, and from then on it
/// brings his side points until others have pushed it over to theirs.
/// </summary>
public sealed class FlagBattle : Battle
{
    /// <summary>
    /// Other code here counts on the sides being 1 and 2: the constructor gives out place % 2 + 1,
    /// and 3 - side is the other side.
    /// </summary>
    const int Attack = (int)EnumCamp.Attack, Defend = (int)EnumCamp.Defend, Sides = 8;
    /// <summary>
    /// Whoever is nearer than Reach pushes a flag, and a player can take it up to that distance.
    /// Scripted fighters go to half of it before they begin.
    /// </summary>
    const float Reach = 7, PushPerSecond = 7;
    /// <summary>
    /// More than three in surplus push no faster: five defenders against one attacker count as 3,
    /// so the flag moves 3 * 7 = 21 a second.
    /// </summary>
    const int MostPushing = 3;
    /// <summary>What they bring: a flag each second, one that is taken, a victory and a hand in one.</summary>
    const int FlagPoints = 1, TakenPoints = 20, KillPoints = 10, HelpPoints = 4, KillScore = 4;
    /// <summary>
    /// The notice for a streak is StreakNotice plus its length, held at LastStreak: 3 gives 627123,
    /// and both 7 and 9 give 627127.
    /// </summary>
    const int FirstStreak = 3, StreakNotice = 627120, StreakEnds = 627130, LastStreak = 7;
    const int Shards = 20, PointsForShard = 10;
    /// <summary>Those who tell a side where to look may do so again after these seconds.</summary>
    const double SecondsBetweenCalls = 3;

    sealed class Flag(Npc npc, SpecialPoint point)
    {
        public readonly Npc Npc = npc;
        public readonly int Id = point.FlagId;
        /// <summary>
        /// 0 while nobody owns it, else the side that took it. Leaning alone never gives a flag to
        /// a side; somebody has to take it.
        /// </summary>
        public int Owner;
        public float Lean; // below 0 to the attackers
        /// <summary>
        /// Lean and owner as clients last heard them, the lean in whole numbers. No owner is ever
        /// -1, so at the start a flag counts as news.
        /// </summary>
        public (int Lean, int Owner) Told = (-1, -1);

        public int Side => Lean < 0 ? Attack : Lean > 0 ? Defend : 0;
        public bool IsFree => Owner == 0;
        /// <summary>
        /// A flag exactly in the middle is open to both sides. An owned one is open to neither
        /// until Push has freed it.
        /// </summary>
        public bool MayTake(int side) => IsFree && (Side == 0 || Side == side);
    }

    readonly bool _isCross;
    readonly int _bar, _winScore;
    readonly List<Flag> _flags = [];
    /// <summary>
    /// World.Time of a fighter's last call to its side, and of the moment a scripted one began to
    /// take a flag.
    /// </summary>
    readonly Dictionary<Fighter, double> _called = [], _taking = [];
    /// <summary>
    /// A hash of the numbers a fighter was last told about itself, so that TellOwn can stay silent
    /// while they are the same.
    /// </summary>
    readonly Dictionary<Fighter, int> _told = [];
    readonly int _level;
    /// <summary>
    /// World.Time of the last step that Follow took, from which the next one measures how long it
    /// has to push.
    /// </summary>
    double _secondsSeen;
    bool _hasBlood;

    /// <summary>
    /// Needs at least one player: the constants are read through the first, and the average level,
    /// cut to a whole number, is what scripted fighters are recruited at later.
    /// </summary>
    internal FlagBattle(World world, bool isCross, Player[] players) : base(world)
    {
        (_isCross, _bar, _winScore, _level) = (isCross, players[0].Constant("AsuraBattleBar"), players[0].Constant("AsuraWinScore"), (int)players.Average(static player => player.Level));
        var room = Open(Scene, SCENE_ATTACK_CAMP, BATTLE_REVIVE);
        if (isCross)
            room.Scene.Set("CrossBattleType", (int)CrossBattleTypes.CROSS_BATTLE_TYPE_WASTE);
        else
            room.Scene.Set("BattleType", (int)BattleTypes.BATTLE_TYPE_GENIE);
        foreach (var property in (ReadOnlySpan<string>)["RedScore", "BlueScore", "WinCamp"])
            room.Scene.Set(property, 0); // clients hear only of changes
        foreach (var point in world.Tables.Get<SceneIdComparisionData>().GetTemplate(room.Kind.ID)!.SpecialPoints.Where(static point => point.FlagId != 0))
        {
            // The table holds points in space; the ground of the scene is X and Z, so the height
            // is dropped.
            var place = UtilTools.ParseVector3(point.pos);
            _flags.Add(new(Npc.Add(room, point.npcId, new(place.X, place.Z)), point));
        }
        // Sides alternate by the order of the list: the first goes to side 1, the second to 2, the
        // third to 1. With an odd number side 1 has one more, which CallNext evens out.
        foreach (var (place, player) in players.Index())
            Admit(player, place % 2 + 1);
        Start();
    }

    public const int Scene = 901;

    protected override int SecondsToPrepare => 20;
    protected override int SecondsToFight => 480;
    protected override float Yard => 15;

    // Who fights

    protected override bool CallNext()
    {
        // Recruits one fighter a call, for the attackers until they are eight and then for the
        // defenders. The number already there becomes the place of the new one; false means that
        // both sides are full.
        foreach (var side in (ReadOnlySpan<int>)[Attack, Defend])
            if (Fighters.Count(fighter => fighter.Side == side) is < Sides and var place)
            {
                Recruit(side, _level, TacticsOf(place));
                return true;
            }
        return false;
    }

    /// <summary>Each has a flag that it minds more than others.</summary>
    Tactics TacticsOf(int place) => new()
    {
        Skill = .25f + .05f * place, Gear = .85f, Sight = 11, SecondsAsDead = 9,
        Base = fighter => BaseOf(SideOf(fighter)),
        Aim = fighter => !IsFighting ? null : WayOut(fighter) ?? _flags.OrderBy(flag => flag.Owner == SideOf(fighter)).ThenBy(flag => (flag.Id + place) % _flags.Count).First().Npc.Place + PostOf(place),
        Errand = Take,
    };

    /// <summary>One of a side is enough for it; the others stand guard.</summary>
    bool IsBeingTaken(Flag flag, Player player, int side) => Run!.Players.Any(other => other != player && !other.IsDead && Find(other) is { } mate && mate.Side == side && _taking.ContainsKey(mate) && flag.Npc.DistanceTo(other) < Reach / 2);

    /// <summary>Somebody whom nobody plays takes the flag beside it, unless it is struck meanwhile.</summary>
    bool Take(ScriptedPlayer player)
    {
        // Called again and again as an errand. The first call at a flag notes the time, later ones
        // take it once AsuraBattleTime has passed.
        if (!IsFighting || IsOver || Find(player) is not { } fighter)
            return !IsFighting;
        if (_flags.Find(flag => flag.MayTake(fighter.Side) && flag.Npc.DistanceTo(player) < Reach / 2) is not { } flag || player.Object.Int("FightState") == 1 || IsBeingTaken(flag, player, fighter.Side))
        {
            // Forgetting the start makes the wait begin anew, so being struck or leaving the flag
            // costs the time already spent.
            _taking.Remove(fighter);
            return false;
        }
        player.Stand();
        if (!_taking.TryAdd(fighter, World.Time) && World.Time > _taking[fighter] + player.Constant("AsuraBattleTime"))
            Take(flag, player, fighter);
        return true;
    }

    // What happens

    protected override void Welcome(Player player, Fighter fighter)
    {
        TellPhase(player);
        TellFlags(player, onlyNew: false);
        // Without this, TellOwn would find the numbers unchanged and send nothing to a client that
        // has just come in.
        _told.Remove(fighter);
        TellOwn(player, fighter);
    }

    void TellPhase(Player player) => Tell(player, S2C_GENIE_BATTLE_SUB_MSG_SHOW_COUNT_DOWN_TIME, SecondsOfPhase, IsFighting ? 2 : 1);

    protected override void BeginFight()
    {
        // The time of preparation mustn't count, or the first step would push the flags by all of
        // it at once.
        _secondsSeen = World.Time;
        foreach (var player in Run!.Players)
            TellPhase(player);
    }

    protected override void Follow()
    {
        // Steps shorter than a second are left to add up. The lean moves by the seconds that
        // really passed, while a flag brings its point once a step.
        var seconds = (float)(World.Time - _secondsSeen);
        if (seconds < 1)
            return;
        _secondsSeen = World.Time;
        // Pushing comes before counting, so a flag that is freed in this step brings its former
        // owner nothing any more.
        foreach (var flag in _flags)
            Push(flag, seconds);
        foreach (var (side, property) in (ReadOnlySpan<(int, string)>)[(Attack, "RedScore"), (Defend, "BlueScore")])
            Run!.Room.Scene.Set(property, Math.Min(_winScore, ScoreOf(side) + FlagPoints * _flags.Count(flag => flag.Owner == side)));
        TellNewFlags();
        foreach (var player in Run!.Players.Where(static player => player.HasClient))
        {
            TellPlaces(player);
            if (Find(player) is { } fighter)
                TellOwn(player, fighter);
        }
        // Looked at last, when clients have the final numbers. The score is held at _winScore, so
        // reaching it ends the battle ahead of its time.
        if (ScoreOf(Attack) >= _winScore || ScoreOf(Defend) >= _winScore)
            TimeIsUp();
    }

    int ScoreOf(int side) => Run!.Room.Scene.Int(side == Attack ? "RedScore" : "BlueScore");

    /// <summary>
    /// The dead don't push, and equal numbers leave the lean where it is. Two more defenders than
    /// attackers add 14 a second, two more attackers take 14 away.
    /// </summary>
    void Push(Flag flag, float seconds)
    {
        int Around(int side) => Run!.Players.Count(player => !player.IsDead && SideOf(player) == side && player.DistanceTo(flag.Npc) < Reach);
        var push = Math.Clamp(Around(Defend) - Around(Attack), -MostPushing, MostPushing);
        flag.Lean = Math.Clamp(flag.Lean + push * PushPerSecond * seconds, -_bar, _bar);
        // An owned flag is lost as soon as its lean reaches 0 or crosses it; the other side
        // doesn't own it by that, but may now take it.
        if (flag.Side != flag.Owner)
            SetOwner(flag, 0);
    }

    /// <summary>
    /// The owner and the Camp of the flag's npc change only here, so that they can't drift apart.
    /// </summary>
    static void SetOwner(Flag flag, int side)
    {
        flag.Owner = side;
        flag.Npc.Object.Set("Camp", side);
    }

    /// <summary>
    /// A player's own request. What can't be meant seriously is dropped in silence; being too far
    /// off or at a flag of the others is answered with a notice.
    /// </summary>
    internal void Take(Player player, ObjectID id)
    {
        if (!IsFighting || IsOver || player.IsDead || Find(player) is not { } fighter || _flags.Find(flag => flag.Npc.Id == id) is not { } flag)
            return;
        if (flag.Npc.DistanceTo(player) > Reach)
            player.Notify(BattleNotice.TooFar);
        else if (!flag.MayTake(fighter.Side))
            player.Notify(BattleNotice.NotYours);
        else
            Take(flag, player, fighter);
    }

    void Take(Flag flag, Player player, Fighter fighter)
    {
        _taking.Remove(fighter);
        // The lean jumps to its end, so the others have to push back the whole bar before they can
        // take the flag.
        flag.Lean = fighter.Side == Attack ? -_bar : _bar;
        SetOwner(flag, fighter.Side);
        fighter.Points += TakenPoints;
        TellNewFlags(); // the map shows it as soon as the news
        TellAll(S2C_GENIE_BATTLE_SUB_MSG_FLAGE_BE_HOLD, new WideStr(player.Name), flag.Id, fighter.Side);
    }

    protected override void Score(Fighter winner, Fighter loser, IReadOnlyList<Fighter> helpers)
    {
        winner.Points += KillPoints;
        foreach (var helper in helpers)
            helper.Points += HelpPoints;
        var score = winner.Side == Attack ? "RedScore" : "BlueScore";
        // Ending is left to the next step of Follow, even when this kill fills the score.
        Run!.Room.Scene.Set(score, Math.Min(_winScore, Run.Room.Scene.Int(score) + KillScore));
        if (!_hasBlood)
            TellAll(S2C_GENIE_BATTLE_SUB_MSG_FIRST_KILLER_NAME, new WideStr(winner.Name));
        _hasBlood = true;
        if (winner.Streak >= FirstStreak)
            TellAll(S2C_GENIE_BATTLE_SUB_MSG_COMM_KILL, new WideStr(winner.Name), StreakNotice + Math.Min(winner.Streak, LastStreak), winner.Streak);
        if (loser.StreakBefore >= FirstStreak)
            TellAll(S2C_GENIE_BATTLE_SUB_MSG_UPPER_LEVEL_KILLER, StreakEnds, new WideStr(winner.Name), new WideStr(loser.Name));
    }

    protected override void TimeIsUp()
    {
        // An equal score goes to the defenders, also when both sides fill theirs in the same step.
        var winner = ScoreOf(Attack) > ScoreOf(Defend) ? Attack : Defend; // it is theirs, if nobody takes it from them
        Reward(winner);
        Run!.Room.Scene.Set("WinCamp", winner);
        End(SecondsToLookAround);
    }

    protected override void EndEmpty()
    {
        // 0 is the number of neither side, so those who fought get the consolation. Before the
        // fight has begun there is nothing to give.
        if (IsFighting)
            Reward(winner: 0);
    }

    void Reward(int winner)
    {
        foreach (var player in Played)
            World.Safely(() => Reward(player, Find(player)!, SideOf(player) == winner));
    }

    /// <summary>
    /// Numbers for GiveReward; the same ones in BattleNotice are rows of notices and have nothing
    /// to do with these.
    /// </summary>
    const int SecondsToLookAround = 15, Consolation = 627101, Prize = 627102;

    void Reward(Player player, Fighter fighter, bool hasWon)
    {
        // Whole tens of points count: with 137 points a winner gets 2 * 20 + 13 = 53 shards, a
        // loser 20 + 13 = 33.
        var (prize, shards) = (hasWon ? Prize : Consolation, (hasWon ? 2 : 1) * Shards + fighter.Points / PointsForShard);
        player.GiveReward(prize, isTold: false);
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GENIE, shards);
        player.Did(new Join(_isCross ? DailyActivities.CrossFlags : DailyActivities.Flags));
        Tell(player, S2C_GENIE_BATTLE_SUB_MSG_REWARD_INFO, prize, 1d, shards);
    }

    /// <summary>A side has won by a line of the console.</summary>
    internal void WinAtOnce(int side)
    {
        Run!.Room.Scene.Set(side == Attack ? "RedScore" : "BlueScore", _winScore);
        // The other side is held one below, because TimeIsUp compares the scores and would give a
        // tie to the defenders.
        Run.Room.Scene.Set(side == Attack ? "BlueScore" : "RedScore", Math.Min(_winScore - 1, ScoreOf(3 - side)));
        TimeIsUp();
    }

    // What clients are told

    static void Tell(Player player, bool isCross, S2C_GENIE_BATTLE_SUB_MSG what, params Args arguments) => player.SendCustom(
        isCross ? CallbackDefine.SERVER_CUSTOMMSG_CROSS_WASTE : CallbackDefine.SERVER_CUSTOMMSG_GENIE_BATTLE, [isCross ? CrossNumberOf(what) : (int)what, .. arguments]);

    void Tell(Player player, S2C_GENIE_BATTLE_SUB_MSG what, params Args arguments) => Tell(player, _isCross, what, arguments);

    void TellAll(S2C_GENIE_BATTLE_SUB_MSG what, params Args arguments)
    {
        foreach (var player in Run!.Players)
            Tell(player, what, arguments);
    }

    /// <summary>The battle against other servers counts them in another way.</summary>
    static int CrossNumberOf(S2C_GENIE_BATTLE_SUB_MSG what) => (int)(what switch
    {
        S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY => S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_CONFIRM_ENTRY,
        S2C_GENIE_BATTLE_SUB_MSG_REWARD_INFO => S2C_WASTE_SUB_MSG.S2C_WASTE_SUB_MSG_REWARD_INFO,
        <= S2C_GENIE_BATTLE_SUB_MSG_PLAYER_DATA => (S2C_WASTE_SUB_MSG)(what + 1),
        _ => (S2C_WASTE_SUB_MSG)(what - 1),
    });

    internal static void AskToEnter(Player player, bool isCross) => Tell(player, isCross, S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY, BattleQueue.SecondsToAnswer, 0);

    void TellFlags(Player player, bool onlyNew)
    {
        // Compared in whole numbers: a lean that goes from 3.2 to 3.9 isn't news. Told is left
        // alone here, because a newcomer's full list must not hide a change from the others.
        var flags = _flags.FindAll(flag => !onlyNew || flag.Told != ((int)flag.Lean, flag.Owner));
        Tell(player, S2C_GENIE_BATTLE_SUB_MSG_SHOW_SCALE_BAR, [flags.Count, .. flags.SelectMany(static flag => new object[]
        {
            flag.Id, flag.Npc.Id, (int)flag.Lean, flag.Owner, (int)(flag.IsFree ? GenieFlageNpcState.FLAGE_STATE_CANACT : GenieFlageNpcState.FLAGE_STATE_ACTIVED),
        })]);
    }

    void TellNewFlags()
    {
        if (!_flags.Exists(static flag => flag.Told != ((int)flag.Lean, flag.Owner)))
            return;
        foreach (var player in Run!.Players.Where(static player => player.HasClient))
            TellFlags(player, onlyNew: true);
        // Only after everybody has been told, since TellFlags picks the new ones by comparing with
        // Told.
        foreach (var flag in _flags)
            flag.Told = ((int)flag.Lean, flag.Owner);
    }

    void TellPlaces(Player player)
    {
        var others = Run!.Players.Where(static other => !other.IsDead).ToArray();
        Tell(player, S2C_GENIE_BATTLE_SUB_MSG_PLAYER_POS, [others.Length, .. others.SelectMany(other => new object[] { new WideStr(other.Name), SideOf(other), other.Place.X, other.Place.Y })]);
    }

    void TellOwn(Player player, Fighter fighter)
    {
        // Four numbers in one, kept only in memory and compared only with an earlier hash of the
        // same fighter.
        var now = HashCode.Combine(fighter.Points, fighter.Kills, fighter.Deaths, fighter.Assists);
        if (_told.TryGetValue(fighter, out var before) && before == now)
            return;
        _told[fighter] = now;
        Tell(player, S2C_GENIE_BATTLE_SUB_MSG_PLAYER_DATA, fighter.Points, fighter.Kills, fighter.Deaths, fighter.Assists);
    }

    internal void TellRanking(Player player)
    {
        // Sorted before it is grouped, and grouping keeps the order, so places count from 1 within
        // a side and the side of the best fighter comes first.
        var ranking = Fighters.OrderByDescending(static fighter => fighter.Points).ThenByDescending(static fighter => fighter.Kills).ToArray();
        Tell(player, S2C_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK, [ranking.Length, .. ranking.GroupBy(static fighter => fighter.Side).SelectMany(static side => side.Index().SelectMany(static place => new object[]
        {
            place.Index + 1, new WideStr(place.Item.Name), place.Item.Side, place.Item.Points, place.Item.Kills, place.Item.Deaths, place.Item.Assists, place.Item.Job, place.Item.Sex, place.Item.Level, 0,
        }))]);
    }

    /// <summary>Calls a side to where somebody stands.</summary>
    internal void Call(Player player, int kind)
    {
        // A call that is refused doesn't renew the wait: after one at 100 the next is heard from
        // 103 on, however often it was tried between.
        if (Find(player) is not { } fighter || !IsFighting || !Enum.IsDefined((GenieShowMapEffectType)kind) || _called.TryGetValue(fighter, out var last) && World.Time < last + SecondsBetweenCalls)
            return;
        _called[fighter] = World.Time;
        foreach (var mate in Run!.Players.Where(other => SideOf(other) == fighter.Side))
            Tell(mate, S2C_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT, kind, player.Place.X, player.Place.Y);
    }
}
