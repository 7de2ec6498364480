/*
 * Runs the fight of two guilds for a city on top of Battle. Players come in through Join, and
 * CallNext fills both sides with scripted fighters. A flag either stands as an Npc or has a
 * carrier: Carry takes it up, and Raise puts it back at its home after Plant, or when Follow finds
 * its carrier dead or gone. Planting and kills raise a side's score, and TimeIsUp, reached by time
 * or by enough score, settles winner and rewards and reports to World.Cities. Scripted fighters
 * use the same Carry and Plant as players do.
 */
using static Vela.Client.CampManager.SceneAttackType;
using static Vela.Client.CustomHeader;
using static Vela.Client.DeadPromptPanel.SceneReviveType;
using static Vela.Client.MessageDefine.C2S_Plunder_Logic_Sub_Msg;
using static Vela.Client.MessageDefine.S2C_Plunder_Logic_Sub_Msg;

namespace Vela.Server;

/// <summary>Two guilds fight for a city: each has a flag, and wants to plant that of the other one beside its own.</summary>
public sealed class CityBattle : Battle
{
    public const int Scene = 900;

    /// <summary>
    /// The sides serve as indexes into _guilds and _score, less one into _flags, and 3 minus a side
    /// is the other one. All of this needs them to be 1 and 2.
    /// </summary>
    const int Attack = (int)EnumCamp.Attack, Defend = (int)EnumCamp.Defend, Sides = 8;
    /// <summary>
    /// The kind of the first side's flag; the second side's is the next number.
    /// </summary>
    const int FirstFlag = 627111;
    /// <summary>
    /// Players may act from up to Reach away. Scripted fighters go closer, to Beside, so their own
    /// tries pass that test.
    /// </summary>
    const float Reach = 6, Beside = 3.5f;
    /// <summary>What counts for a side, and for whoever did it.</summary>
    const int PlantScore = 100, KillScore = 2, WinScore = 300, PlantPoints = 50, CarryPoints = 10, KillPoints = 10, HelpPoints = 4;
    const int SecondsToLookAround = 15, Milliseconds = 1000;
    const int FlagGone = 627141, FlagPlanted = 627142, FlagBack = 627143;

    /// <summary>
    /// Npc and Carrier take turns: while one is set, the other is null.
    /// </summary>
    sealed class Flag(int side, Vector2 home)
    {
        public readonly int Side = side;
        public readonly Vector2 Home = home;
        public Npc? Npc;
        public Player? Carrier;
        /// <summary>
        /// Follows the carrier, so guards who head for their flag run after whoever has it.
        /// </summary>
        public Vector2 Place => Carrier?.Place ?? Home;
    }

    /// <summary>
    /// By side, so index 0 is only there to fill the gap.
    /// </summary>
    readonly Guild[] _guilds;
    readonly Flag[] _flags;
    readonly int[] _score = new int[3];
    /// <summary>
    /// When a scripted fighter began to take or plant a flag. Both use the same entry, so it must
    /// go when either is done or broken off.
    /// </summary>
    readonly Dictionary<ScriptedPlayer, double> _busy = [];
    /// <summary>
    /// A hash of the figures each fighter was last told, so that unchanged ones aren't sent again.
    /// </summary>
    readonly Dictionary<Fighter, int> _told = [];
    readonly int _level;
    double _seen;

    internal CityBattle(World world, PlunderCityTpl city, Guild attacker, Guild defender, int level) : base(world)
    {
        (City, _guilds, _level) = (city, [attacker, attacker, defender], level);
        // The room has to be open before the flags are raised, since they are put into it.
        var room = Open(Scene, SCENE_ATTACK_CAMP, BATTLE_REVIVE);
        room.Scene.Set("BattleType", (int)BattleTypes.BATTLE_TYPE_PLUNDER);
        _flags = [new(Attack, HomeOf(Attack)), new(Defend, HomeOf(Defend))];
        foreach (var flag in _flags)
            Raise(flag);
        Start();
    }

    public PlunderCityTpl City { get; }

    protected override int SecondsToPrepare => 30;
    protected override int SecondsToFight => 480;
    protected override float Yard => 13;

    /// <summary>Where a side plants flags, and has its own.</summary>
    Vector2 HomeOf(int side) => UtilTools.ParseVector3(World.Tables.Constant("PlantFlagPos").Split(';')[side - 1]) is var place ? new(place.X, place.Z) : default;

    /// <summary>
    /// Used for the first setting up and for each return. The carrier must lose his mark before he
    /// is forgotten here.
    /// </summary>
    void Raise(Flag flag)
    {
        if (flag.Carrier is not null)
            SetBurden(flag.Carrier, 0);
        flag.Carrier = null;
        // A flag that stands already is left as it is. The defenders' is turned by half a circle.
        flag.Npc ??= Npc.Add(Run!.Room, FirstFlag + flag.Side - 1, flag.Home, flag.Side == Attack ? 0 : MathF.PI);
    }

    /// <summary>Everybody sees who carries a flag.</summary>
    internal static void SetBurden(Player player, int side)
    {
        const int onTheBack = 27601;
        // Side 0 takes both marks away; otherwise it is the side of the flag, not of the player.
        player.Object.Set("FlagCamp", side);
        player.Object.Set("GVG_SkillEffect", side == 0 ? 0 : onTheBack);
    }

    // Who fights

    /// <summary>A member of one of the guilds comes, also while they fight. Somebody whom nobody plays makes room.</summary>
    internal int? Join(Player player)
    {
        // Whoever isn't of the attacking guild counts as a defender, so the caller must know that
        // he belongs to one of the two. The result is a notice saying why not, or null if he is
        // in.
        var side = player.Guild == _guilds[Attack] ? Attack : Defend;
        if (IsOver)
            return BattleNotice.NotYourCity;
        // Somebody who has fought here before comes back without this test. For a new one a full
        // side has to dismiss a scripted fighter, and only if it can't is there no room.
        if (Find(player) is null && Run!.Players.Count(other => SideOf(other) == side) >= Sides && !Dismiss(side))
            return BattleNotice.Full;
        Admit(player, side);
        return null;
    }

    protected override bool CallNext()
    {
        // One recruit for each call, attackers first. The number already there becomes the place,
        // which sets skill and task: the fourth, with place 3, has a skill of .35 and guards.
        foreach (var side in (ReadOnlySpan<int>)[Attack, Defend])
            if (Run!.Players.Count(player => SideOf(player) == side) is < Sides and var place)
            {
                Recruit(side, _level, TacticsOf(place), _guilds[side].Name);
                return true;
            }
        return false;
    }

    /// <summary>Every other one goes for the flag of the others; the rest guard their own, and run after whoever has it.</summary>
    Tactics TacticsOf(int place) => new()
    {
        Skill = .2f + .05f * place, Gear = .85f, Sight = place % 2 == 0 ? 7 : 12, SecondsAsDead = 9,
        Base = fighter => BaseOf(SideOf(fighter)),
        Aim = fighter => !IsFighting ? null : Around(fighter, place % 2 == 0 ? FlagOf(3 - SideOf(fighter)).Place : FlagOf(SideOf(fighter)).Place + PostOf(place) * 2),
        Errand = fighter => !IsFighting || IsOver || CarryHome(fighter) || Grab(fighter),
    };

    Flag FlagOf(int side) => _flags[side - 1];

    /// <summary>The tower stands in the way.</summary>
    static Vector2 Around(Player player, Vector2 aim)
    {
        // The tower is taken to stand at the origin, with 11 as the distance to keep from it.
        const float tower = 11, beside = 14;
        var from = player.Place;
        var way = aim - from;
        // The point of the way that is nearest to the origin. The lower bound of 1 avoids dividing
        // by zero when he is already there.
        var nearest = from + way * Math.Clamp(-Vector2.Dot(from, way) / Math.Max(way.LengthSquared(), 1), 0, 1);
        // From (0, -30) to (0, 30) the way leads through the origin, so he goes to (14, 0) first.
        // From there the nearest point is about 12.7 away, and he heads straight for the aim.
        return nearest.Length() > tower ? aim : new(player.Place.X < 0 ? -beside : beside, 0);
    }

    /// <summary>
    /// True as long as he carries a flag, even while he only walks, so that Grab isn't tried in the
    /// same turn.
    /// </summary>
    bool CarryHome(ScriptedPlayer player)
    {
        if (Array.Find(_flags, flag => flag.Carrier == player) is null)
            return false;
        var home = HomeOf(SideOf(player));
        if (player.DistanceTo(home) > Beside)
            player.Approach(Around(player, home));
        else if (IsDone(player, "GuildBattlePlantTime"))
            Plant(player);
        return true;
    }

    bool Grab(ScriptedPlayer player)
    {
        // The flag of the others must stand, not be carried, and he must be close to it and out of
        // a fight.
        if (FlagOf(3 - SideOf(player)) is not { Npc: { } npc } || npc.DistanceTo(player) > Beside || player.Object.Int("FightState") == 1)
        {
            // Whoever is disturbed starts over; otherwise the time from before would count towards
            // the next try.
            _busy.Remove(player);
            return false;
        }
        player.Stand();
        if (IsDone(player, "GuildBattleCarryTime"))
            Carry(player, npc.Id);
        return true;
    }

    /// <summary>It has been at it for as long as a player would.</summary>
    bool IsDone(ScriptedPlayer player, string time)
    {
        // The first call only notes the time. Begun at 100 with a constant of 5, it is false until
        // 105, then true once, and the entry is removed for the next task.
        if (_busy.TryAdd(player, World.Time) || World.Time < _busy[player] + player.Constant(time))
            return false;
        _busy.Remove(player);
        return true;
    }

    // The flags

    internal void Carry(Player player, ObjectID id)
    {
        // A carried flag has no Npc, so no id matches it and a second player can't take it. Nor
        // can anybody take the flag of his own side.
        if (!IsFighting || IsOver || player.IsDead || Find(player) is not { } fighter || Array.Find(_flags, flag => flag.Npc?.Id == id) is not { } flag || flag.Side == fighter.Side)
            return;
        if (flag.Npc!.DistanceTo(player) > Reach)
        {
            player.Notify(BattleNotice.TooFar);
            return;
        }
        // The Npc must leave the room while the flag still knows it; the next step sets it to
        // null.
        Run!.Room.Leave(flag.Npc);
        (flag.Npc, flag.Carrier) = (null, player);
        SetBurden(player, flag.Side);
        fighter.Points += CarryPoints;
        NotifyAll(FlagGone, new WideStr(player.Name), new WideStr(_guilds[flag.Side].Name));
    }

    internal void Plant(Player player)
    {
        if (!IsFighting || IsOver || player.IsDead || Find(player) is not { } fighter || Array.Find(_flags, flag => flag.Carrier == player) is not { } flag)
            return;
        // It has to be brought to the home of his own side.
        if (player.DistanceTo(HomeOf(fighter.Side)) > Reach)
        {
            player.Notify(BattleNotice.TooFar);
            return;
        }
        // The flag goes back to where it came from and can be taken again.
        Raise(flag);
        fighter.Points += PlantPoints;
        _score[fighter.Side] += PlantScore;
        NotifyAll(FlagPlanted, new WideStr(player.Name), new WideStr(_guilds[flag.Side].Name));
        // Only planting is checked against WinScore: three flags are enough, or two after 50
        // kills. Kills alone raise the score without ending the battle.
        if (_score[fighter.Side] >= WinScore)
            TimeIsUp();
    }

    void NotifyAll(int notice, params Args names)
    {
        foreach (var player in Run!.Players)
            player.Notify(notice, names);
    }

    protected override void Score(Fighter winner, Fighter loser, IReadOnlyList<Fighter> helpers)
    {
        winner.Points += KillPoints;
        foreach (var helper in helpers)
            helper.Points += HelpPoints;
        // The side gains less by a kill than the killer does, so flags decide most of its score.
        _score[winner.Side] += KillScore;
    }

    // How it goes

    protected override void BeginFight()
    {
        foreach (var player in Run!.Players)
            TellPhase(player);
    }

    protected override void Follow()
    {
        // Looked at with each call, not once a second, so a flag doesn't stay with somebody who is
        // dead or has left the room.
        foreach (var flag in _flags)
            if (flag.Carrier is { } carrier && (carrier.IsDead || carrier.Room != Run!.Room))
            {
                Raise(flag);
                NotifyAll(FlagBack, new WideStr(_guilds[flag.Side].Name));
            }
        if (World.Time < _seen + 1)
            return;
        _seen = World.Time;
        foreach (var player in Run!.Players.Where(static player => player.HasClient))
            TellField(player);
    }

    protected override void TimeIsUp()
    {
        // At equal scores the defenders win.
        var winner = _score[Attack] > _score[Defend] ? Attack : Defend;
        // Players keep these marks on themselves, so they have to be cleared for whoever still
        // carries a flag.
        foreach (var carrier in _flags.Select(static flag => flag.Carrier).OfType<Player>())
            SetBurden(carrier, 0);
        foreach (var player in Run!.Players)
        {
            TellPhase(player, isOver: true);
            Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA, Camps());
            Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RESULT, [2, .. new[] { Attack, Defend }.SelectMany(side => new object[] { side, 0, _score[side], (int)(side == winner ? BaseBattleResult.Success : BaseBattleResult.Fail) })]);
            TellRanking(player, S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RANKING);
        }
        // Rewards depend on the sides and rankings of this battle, so they are given before it is
        // closed and the city gets its result.
        Reward(winner);
        End(SecondsToLookAround);
        World.Cities.End(this, _guilds[winner]);
    }

    void Reward(int winner)
    {
        // No side has the number 0, so with that as the winner all get what the losers get.
        foreach (var player in Played)
            Server.World.Safely(() => Reward(player, SideOf(player) == winner));
    }

    void Reward(Player player, bool hasWon)
    {
        // The place is counted from 1 within his own side, not among all.
        var place = Ranking(SideOf(player)).IndexOf(Find(player)!) + 1;
        var key = $"{City.ID}_{(int)(hasWon ? BaseBattleResult.Success : BaseBattleResult.Fail)}";
        // A negative upper bound means that the band has no end: from 4 to -1 covers the fourth
        // place and all after it.
        if (World.Tables.Get<PlunderPersonalRewardData>().Query(row => row.sKey == key && place >= row.RankingLower && (place <= row.RankingUpper || row.RankingUpper < 0)) is { } reward)
            player.GiveReward(reward.RewardID, isShown: false);
    }

    /// <summary>All have left before it was decided, or have lost the line.</summary>
    protected override void EndEmpty()
    {
        if (IsFighting)
            Reward(winner: 0);
        // The city hears of the end even if the fight never began, and that nobody has won.
        World.Cities.End(this, winner: null);
    }

    // What clients are told

    static void Tell(Player player, S2C_Plunder_Logic_Sub_Msg what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, [(int)what, .. arguments]);

    protected override void Welcome(Player player, Fighter fighter)
    {
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA, Camps());
        TellPhase(player);
        // Without this, somebody who comes back to unchanged figures would not be sent them, since
        // TellField would take them as told.
        _told.Remove(fighter);
        TellField(player);
    }

    /// <summary>
    /// Clients get the time in milliseconds, and 0 once it is over.
    /// </summary>
    void TellPhase(Player player, bool isOver = false) => Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_STATE,
        (int)(isOver ? BattleState.BATTLE_STATE_END : IsFighting ? BattleState.BATTLE_STATE_START : BattleState.BATTLE_STATE_PREPARE), isOver ? 0 : SecondsOfPhase * Milliseconds);

    Args Camps() => [2, .. new[] { Attack, Defend }.SelectMany(side => new object[] { side, new WideStr(_guilds[side].Name), _score[side] })];

    void TellField(Player player)
    {
        var side = SideOf(player);
        // The dead are left out on both sides, himself included.
        var (friends, enemies) = (Run!.Players.Where(other => !other.IsDead && SideOf(other) == side).ToArray(), Run.Players.Where(other => !other.IsDead && SideOf(other) != side).ToArray());
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_TEAM, [friends.Length, .. friends.SelectMany(friend => new object[]
        {
            new WideStr(friend.Name), side, friend.Object.Int("Job"), friend.Object.Int("Sex"), friend.Level, friend.Place.X, friend.Place.Y,
        })]);
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_FLAG, [_flags.Length, .. _flags.SelectMany(static flag => new object[] { flag.Side, flag.Carrier is null ? 0 : 1, flag.Place.X, flag.Place.Y })]);
        // Of enemies only the places are sent, without names or levels.
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_ENEMY_LOCATION, [enemies.Length, .. enemies.SelectMany(static enemy => new object[] { enemy.Place.X, enemy.Place.Y })]);
        if (Find(player) is not { } fighter)
            return;
        // Both scores are part of the hash, so what others do also brings an update.
        var now = HashCode.Combine(fighter.Points, fighter.Kills, fighter.Deaths, fighter.Assists, _score[Attack], _score[Defend]);
        if (_told.TryGetValue(fighter, out var before) && before == now)
            return;
        _told[fighter] = now;
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA, Camps());
        Tell(player, S2C_PLUNDER_LOGIC_SUB_MSG_MAP_PERSONAL_DATA, fighter.Points, fighter.Kills, fighter.Deaths, fighter.Assists);
    }

    /// <summary>
    /// Equal points keep the order of Fighters. Rewards and the lists for clients both use this, so
    /// the places agree.
    /// </summary>
    List<Fighter> Ranking(int side) => [.. Fighters.Where(fighter => fighter.Side == side).OrderByDescending(static fighter => fighter.Points)];

    void TellRanking(Player player, S2C_Plunder_Logic_Sub_Msg what)
    {
        foreach (var side in (ReadOnlySpan<int>)[Attack, Defend])
        {
            var ranking = Ranking(side);
            Tell(player, what, [side, ranking.Count, .. ranking.Index().SelectMany(static place => new object[]
            {
                place.Index + 1, new WideStr(place.Item.Name), 0, place.Item.Job, place.Item.Sex, place.Item.Level, place.Item.Kills, place.Item.Deaths, place.Item.Assists, place.Item.Points,
            })]);
        }
    }

    // What players ask

    [Request(CLIENT_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_CARRY_FLAG)]
    static void OnCarry(Player player, ValueList args) => (player.Outing as CityBattle)?.Carry(player, args.GetObject(1, ObjectID.zero));

    /// <summary>
    /// Plant checks by itself whether he carries a flag and is near enough, so the request needs no
    /// arguments.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_PLANT_FLAG)]
    static void OnPlant(Player player, ValueList args) => (player.Outing as CityBattle)?.Plant(player);

    [Request(CLIENT_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_LEAVE)]
    static void OnLeave(Player player, ValueList args) => (player.Outing as CityBattle)?.Leave(player);

    /// <summary>
    /// The same lists as at the end, under another message, so they can be looked at during the
    /// battle.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_DETAIL)]
    static void OnDetail(Player player, ValueList args) => (player.Outing as CityBattle)?.TellRanking(player, S2C_PLUNDER_LOGIC_SUB_MSG_DETAIL);
}
