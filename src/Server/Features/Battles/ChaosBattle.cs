/*
 * Runs one chaos battle on top of Battle, from the opening of its room to the rewards. The
 * constructor admits the players who have a client, and CallNext fills the sides with scripted
 * fighters. BeginFight counts the entries and sets out the beasts; Follow then counts the fallen,
 * calls bosses when enough have died and refreshes what clients see. Points gather on the
 * fighters, boss kills in a record of each player, and Reward turns both into rewards once for
 * each player. Sides are numbered from 1, while the arrays of teams and places start at 0.
 */
using static Vela.Client.CampManager.SceneAttackType;
using static Vela.Client.DeadPromptPanel.SceneReviveType;
using static Vela.Client.MessageDefine.S2C_Sub_Match_Msg;

namespace Vela.Server;

/// <summary>Five teams of three against each other and against the beasts of a field. When enough of these have fallen, a boss comes.</summary>
public sealed class ChaosBattle : Battle
{
    /// <summary>
    /// Scene is also the key of the row in which entries are counted, and Chaos packs players by
    /// Teams and Members.
    /// </summary>
    public const int Scene = 907, Teams = 5, Members = 3;

    const string Mates = DataViewRecordNameDefine.ChaosTeammateRecordData, Bosses = DataViewRecordNameDefine.ChaosBossKillRecordData;
    const int KillPoints = 10, HelpPoints = 4, BossPoints = 40, PackSize = 3;
    const float PackRadius = 5, SecondsToReturn = 12, SecondsBetweenCalls = 25;

    /// <summary>
    /// These numbers pick the duration from _seconds and go to clients as BattleState, so their
    /// order can't change on its own.
    /// </summary>
    enum Phase { Prepares, Fights, IsOver }

    readonly int[] _seconds;
    readonly int _level;
    /// <summary>
    /// The table's places on the ground. Beasts and bosses appear there, and scripted teams wander
    /// from one to the next.
    /// </summary>
    readonly Vector2[] _places;
    /// <summary>
    /// Side 1 is at index 0. There may be fewer than five teams.
    /// </summary>
    readonly Player[][] _teams;
    /// <summary>
    /// The dead can still be among the room's actors at the next Follow; this keeps each Npc from
    /// counting twice.
    /// </summary>
    readonly HashSet<Npc> _counted = [];
    /// <summary>
    /// Kept by Uid, so that somebody who was paid on leaving gets nothing more at the end.
    /// </summary>
    readonly HashSet<string> _rewarded = [];
    readonly Dictionary<string, double> _called = [];
    readonly ChaosBattleBossInfoTpl[] _stages;
    /// <summary>
    /// The index of the stage to come, which equals the number of stages when all have been called.
    /// </summary>
    int _nextBoss;
    double _seen;

    internal ChaosBattle(World world, Player[][] teams) : base(world)
    {
        // Three whole numbers with commas between them, in the order of Phase; text that is no
        // number throws here.
        _seconds = [.. world.Tables.Constant("ChaosBattleTime").Split(',').Select(int.Parse)];
        // Recruits get the average level without its fraction: 50, 51 and 51 give 50. An average
        // of nobody throws, so there must be at least one player.
        _level = (int)teams.SelectMany(static team => team).Average(static player => player.Level);
        _stages = [.. world.Tables.Get<ChaosBattleBossInfoData>().Stages];
        _places = [.. world.Tables.Get<ChaosBattlePlayerBornPosData>().GetData().Select(team => world.Tables.Get<TargetPositionData>().GetTemplate(team.FindPathPoint)!).Select(static place => new Vector2(place.PosX, place.PosZ))];
        _teams = teams;
        var room = Open(Scene, SCENE_ATTACK_CAMP, CHAOS_REVIVE);
        room.Scene.Set("CrossBattleType", (int)CrossBattleTypes.CROSS_BATTLE_TYPE_CHAOS);
        room.Scene.Set("KillNpcNum", 0); // clients hear only of changes
        SetPhase(Phase.Prepares);
        // Scripted members of a team are left out here; CallNext brings them in.
        foreach (var (place, team) in teams.Index())
            foreach (var player in team.Where(static player => player.HasClient))
            {
                // Both records may still hold rows of an earlier battle. Reward pays for each boss
                // listed, so old rows would be paid again.
                player.Record(Mates).Clear();
                player.Record(Bosses).Clear();
                player.Object.Set("ChaosBattleScore", 0);
                Admit(player, place + 1);
            }
        Start();
    }

    protected override int SecondsToPrepare => _seconds[(int)Phase.Prepares];
    protected override int SecondsToFight => _seconds[(int)Phase.Fights];
    protected override float Yard => 14;

    void SetPhase(Phase phase)
    {
        Run!.Room.Scene.Set("StartTime", World.Milliseconds / 1000);
        Run.Room.Scene.Set("BattleState", (int)phase);
    }

    // Who fights

    protected override bool CallNext()
    {
        // Brings at most one fighter for each call and returns true if it did, filling the sides
        // in order. Scripted mates who came with a team go before recruits, or these could take
        // their places. False means that the sides are full.
        for (var side = 1; side <= Teams; side++)
            if (_teams.ElementAtOrDefault(side - 1)?.OfType<ScriptedPlayer>().FirstOrDefault(mate => Find(mate) is null) is { } mate)
            {
                Bring(mate, side, TacticsOf(side, 0));
                return true;
            }
            else if (Fighters.Count(fighter => fighter.Side == side) is < Members and var place)
            {
                // The number of fighters already there decides the skill: beside a single player
                // the first recruit has place 1 and a skill of .3, the next .4.
                Recruit(side, _level, TacticsOf(side, place));
                return true;
            }
        return false;
    }

    protected override void Begin()
    {
        foreach (var player in Run!.Players)
            player.Object.Set("ChaosBattleTeamNo", SideOf(player));
        // The phase is the same as in the constructor, but setting it again renews StartTime.
        SetPhase(Phase.Prepares); // from now on it counts
    }

    /// <summary>A team stays together: it goes from place to place, and to each boss.</summary>
    Tactics TacticsOf(int side, int place) => new()
    {
        Skill = .2f + .1f * place, Gear = .85f, Sight = 12, SecondsAsDead = 10,
        Base = fighter => BaseOf(SideOf(fighter)),
        Aim = fighter => !IsFighting ? null : WayOut(fighter)
            ?? Run!.Room.Actors.OfType<Npc>().Where(static npc => npc.IsBoss && !npc.IsDead).OrderBy(fighter.DistanceTo).FirstOrDefault()?.Place
            ?? _places[(side + (int)(Lasted / 45)) % _places.Length],
        Errand = _ => !IsFighting || IsOver,
    };

    // Beasts and bosses

    protected override void BeginFight()
    {
        SetPhase(Phase.Fights);
        foreach (var player in Played) // whoever has left behind the gates can come another time
            Chaos.CountEntry(player);
        var beasts = World.Tables.Get<ChaosBattleFindPathData>().GetData().ToArray();
        // Places take the kinds of beasts in turn: with 4 kinds, the fifth place has the same as
        // the first. Each gets a pack of three near it.
        foreach (var (number, place) in _places.Index())
            for (var i = 0; i < PackSize; i++)
                Npc.Add(Run!.Room, beasts[number % beasts.Length].NpcId, Run.Room.Near(place, PackRadius), secondsToReturn: SecondsToReturn);
    }

    protected override void Follow()
    {
        // The filter also marks: Add is true only the first time. The array makes it run through
        // once, before Count changes anything.
        foreach (var npc in Run!.Room.Actors.OfType<Npc>().Where(npc => npc.IsDead && _counted.Add(npc)).ToArray())
            Count(npc);
        // A loop, since one look may find enough fallen for several stages. CallBoss moves
        // _nextBoss on, which ends it.
        while (_nextBoss < _stages.Length && Run.Room.Scene.Int("KillNpcNum") >= _stages[_nextBoss].TriggerKillNum)
            CallBoss();
        // Counting and bosses are looked after at each call, the news for clients only once a
        // second.
        if (World.Time < _seen + 1)
            return;
        _seen = World.Time;
        foreach (var player in Run.Players.Where(static player => player.HasClient))
            TellTeam(player);
    }

    void Count(Npc npc)
    {
        // Counts whoever killed it, and bosses too, because the stages depend on this number
        // alone.
        Run!.Room.Scene.Set("KillNpcNum", Run.Room.Scene.Int("KillNpcNum") + 1);
        if (npc.Killer is not { } killer || Find(killer) is not { } winner)
            return;
        if (!npc.IsBoss)
        {
            // Only the killer gets points for a beast, and none if the table doesn't list its
            // kind.
            winner.Points += World.Tables.Get<ChaosBattleFindPathData>().Query(row => row.NpcId == npc.Kind.ID)?.AddScore ?? 0;
            return;
        }
        // A boss counts for the whole side, scripted fighters included, whoever struck last.
        foreach (var mate in Fighters.Where(fighter => fighter.Side == winner.Side))
            mate.Points += BossPoints;
        // The points above are for fighters; this record is for players, and Reward reads it to
        // pay for each boss.
        foreach (var player in Played.Where(player => SideOf(player) == winner.Side))
        {
            var (bosses, id) = (player.Record(Bosses), npc.Kind.ID.ToString());
            if (bosses.FindText(0, id) is >= 0 and var row)
                bosses.SetInt(row, 1, bosses.GetRow(row)!.GetInt32(1, 0) + 1);
            else
                bosses.AddRow(id, 1);
        }
    }

    /// <summary>The next one comes, whatever has fallen.</summary>
    internal void CallBoss()
    {
        // The command can ask for more bosses than there are; then nothing happens.
        if (_nextBoss >= _stages.Length)
            return;
        var stage = _stages[_nextBoss++];
        // _nextBoss has been raised already, and bosses of a stage stand two places apart: the
        // first stage with 2 bosses uses places 1 and 3, starting over past the last place.
        var bosses = Enumerable.Range(0, stage.CreateNum).Select(i => Npc.Add(Run!.Room, stage.ID, _places[(_nextBoss + 2 * i) % _places.Length])).ToArray();
        foreach (var player in Run!.Players)
            Chaos.Tell(player, S2C_SUB_MSG_BOSS_POS, [stage.ID.ToString(), bosses.Length, .. bosses.SelectMany(static boss => new object[] { boss.Place.X, boss.Place.Y })]);
    }

    protected override void Score(Fighter winner, Fighter loser, IReadOnlyList<Fighter> helpers)
    {
        winner.Points += KillPoints;
        foreach (var helper in helpers)
            helper.Points += HelpPoints;
    }

    // How it ends

    protected override void TimeIsUp()
    {
        // Pays those who are there, and has to come before End because it pays only while the
        // fight is on.
        EndEmpty();
        SetPhase(Phase.IsOver);
        End(_seconds[(int)Phase.IsOver]);
    }

    protected override void EndEmpty()
    {
        // A battle that is abandoned while it prepares gives nothing. Each reward runs in a Safely
        // of its own.
        if (IsFighting)
            foreach (var player in Played)
                World.Safely(() => Reward(player));
    }

    /// <summary>Whoever leaves before the end has what he has got so far.</summary>
    internal override void Leave(Player player)
    {
        // Paid before the base lets him go, while he is still part of the battle. Once it is over
        // TimeIsUp has paid already.
        if (IsFighting && !IsOver)
            Reward(player);
        base.Leave(player);
    }

    void Reward(Player player)
    {
        // Marks the player before anything is given, so a second call, or one after a failure
        // halfway, gives nothing.
        if (Find(player) is not { } fighter || !_rewarded.Add(player.Uid))
            return;
        player.Object.Set("ChaosBattleScore", fighter.Points);
        // Taking part counts for the daily activity even when the score is in no band.
        player.Did(new Join(DailyActivities.Chaos));
        if (World.Tables.Get<ChaosBattleScoreRewardData>().GetTplByScore(fighter.Points) is not { } band)
            return;
        player.GiveReward(band.RewardID, isTold: false);
        var bosses = player.Record(Bosses);
        // One reward for each kill: a boss felled once and another felled twice give three.
        for (var row = 0; row < bosses.GetRowCount(); row++)
            for (var times = bosses.GetRow(row)!.GetInt32(1, 0); times > 0; times--)
                player.GiveReward(World.Tables.Get<ChaosBattleBossInfoData>().GetTemplate(int.Parse(bosses.GetRow(row)!.GetString(0, "")))!.RewardID, isTold: false);
    }

    // What clients are told

    protected override void Welcome(Player player, Fighter fighter) => TellTeam(player);

    void TellTeam(Player player)
    {
        if (Find(player) is not { } own)
            return;
        player.Object.Set("ChaosBattleScore", own.Points);
        var mates = player.Record(Mates);
        foreach (var fighter in Fighters.Where(fighter => fighter.Side == own.Side))
        {
            // A fighter may have no player in the battle now. His row stays, with no health, a
            // place of 0 and a 0 for being away.
            var mate = Run!.Players.FirstOrDefault(other => other.Uid == fighter.Uid);
            Args cells =
            [
                fighter.Name, new WideStr(fighter.Name), (double)own.Side, mate?.Object.Long("HP") ?? 0L, (long)(mate?.MaxHP ?? 1), mate?.Place.X ?? 0f, mate?.Place.Y ?? 0f,
                mate is null ? 0 : 1, fighter.Job, fighter.Level, "",
            ];
            // Rows are found by name and overwritten, so the list doesn't grow with each second.
            if (mates.FindText(0, fighter.Name) is >= 0 and var row)
                mates.Update(row, cells);
            else
                mates.AddRow(cells);
        }
    }

    internal void TellRanking(Player player)
    {
        // All sides in one list; kills decide between equal points.
        var ranking = Fighters.OrderByDescending(static fighter => fighter.Points).ThenByDescending(static fighter => fighter.Kills).ToArray();
        Chaos.Tell(player, S2C_SUB_MSG_SCORE_RANK, [ranking.Length, .. ranking.SelectMany(static fighter => new object[]
        {
            new WideStr(fighter.Name), fighter.Side, fighter.Kills, fighter.Deaths, fighter.Assists, fighter.Points, fighter.Job, fighter.Sex, fighter.Level, 1, "",
        })]);
    }

    /// <summary>Somebody wants help, or warns: his team sees where he is.</summary>
    internal void Call(Player player, int kind)
    {
        // Only the two known kinds are let through, and a player's calls must be 25 seconds apart,
        // whichever kind they are.
        if (Find(player) is not { } fighter || !IsFighting || kind is not ((int)ChaosBattleHelpType.CHAOS_HELP_RESCUE or (int)ChaosBattleHelpType.CHAOS_HELP_DANGEROUS)
            || _called.TryGetValue(player.Uid, out var last) && World.Time < last + SecondsBetweenCalls)
            return;
        // Set only when a call goes out, so refused tries don't lengthen the pause.
        _called[player.Uid] = World.Time;
        foreach (var mate in Run!.Players.Where(other => SideOf(other) == fighter.Side))
            Chaos.Tell(mate, S2C_SUB_MSG_CAMP_MATE_HELP, new WideStr(player.Name), kind);
    }
}
