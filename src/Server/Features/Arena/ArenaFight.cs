/*
 * Runs one ladder fight from the challenge to its reward. The constructor opens the scene and
 * admits the challenger, Begin sets the rival's likeness against him, and BeginFight lets them
 * strike. Follow then watches who falls. Each way to an end, be it a death, the time, giving up,
 * leaving or an empty scene, goes through Settle, which does its work only once: it changes the
 * ladder, the player's book and what the rival hears.
 */
using static Vela.Client.CampManager;
using static Vela.Client.DeadPromptPanel;
using static Vela.Client.MessageDefine.ArenaS2CMsg;

namespace Vela.Server;

/// <summary>One against one for a place on the ladder. Whoever is challenged fights by a likeness, as he has other things to do.</summary>
sealed class ArenaFight : Battle
{
    public const int Activity = 27201;
    const int Scene = 602, Challenger = 1, Challenged = 2;
    const int LostReward = 627201, WonReward = 627202, LostScore = 5, WonScore = 10, HonourForPlace = 4;
    const int SecondsToSee = 15;
    const string Bow = "169002";

    readonly Player _player;
    readonly Profile _rival;
    /// <summary>
    /// Null until Begin has run; Follow relies on it.
    /// </summary>
    ScriptedPlayer? _likeness;

    public ArenaFight(Player player, Profile rival) : base(player.World)
    {
        (_player, _rival) = (player, rival);
        // Peace holds through the preparation; BeginFight changes it.
        Open(Scene, SceneAttackType.SCENE_ATTACK_PEACE, SceneReviveType.NO_REVIVE);
        Admit(player, Challenger);
        Start();
    }

    protected override int SecondsToPrepare => 5;
    protected override int SecondsToFight => 120;

    protected override void Begin()
    {
        var ladder = Ladder.Of(World);
        // Skill and gear come from the place the rival holds at this moment, not from the one he
        // had when offered.
        _likeness = ScriptedPlayer.Likeness(_rival, Run!.Room, ladder.TacticsOf(_rival.Uid), BaseOf(Challenged), Challenged);
        foreach (var player in Run.Players)
            player.Object.Set("HP", player.MaxHP);
    }

    protected override void Welcome(Player player, Fighter fighter)
    {
        // One message takes a number of seconds, the other a moment on the world's clock.
        if (IsFighting)
            Arena.Tell(player, ARENA_S2C_FIGHT, SecondsOfPhase);
        else
            Arena.Tell(player, ARENA_S2C_COUNTDOWN_BEFORE_FIGHT, (int)(World.Milliseconds / 1000) + SecondsOfPhase);
    }

    protected override void BeginFight()
    {
        Run!.Room.Scene.Set("AttackType", (int)SceneAttackType.SCENE_ATTACK_CAMP); // they may be of one team
        foreach (var player in Run.Players)
            Arena.Tell(player, ARENA_S2C_FIGHT, SecondsOfPhase);
    }

    protected override void Follow()
    {
        // The likeness is looked at first, so if both fall at once the challenger has won.
        if (_likeness!.IsDead)
            Settle(won: true);
        else if (IsBeaten(Challenger, Present))
            Settle(won: false);
    }

    /// <summary>Whoever loses the line comes back as another object.</summary>
    Player? Present => Run!.Players.FirstOrDefault(player => player.Uid == _player.Uid);

    protected override void TimeIsUp() => Settle(won: false);

    /// <summary>Once it is over there is only the way back.</summary>
    internal void GiveUp(Player player)
    {
        // The first time settles the fight as lost and leaves the player in the scene to see the
        // result; the second takes him out.
        if (_isSettled)
            Leave(player);
        else
            Settle(won: false);
    }

    internal override void Leave(Player player)
    {
        Settle(won: false);
        base.Leave(player);
    }

    protected override void EndEmpty() => Settle(won: false);

    void Settle(bool won)
    {
        if (_isSettled)
            return;
        // Set before the work begins, so whatever leads here again changes nothing.
        _isSettled = true;
        Run!.Room.Scene.Set("AttackType", (int)SceneAttackType.SCENE_ATTACK_PEACE);
        // Looked up by uid, as the Player object of the start may have been replaced since.
        if (World.PersonById(_player.Uid) is not { } player) // deleted meanwhile
        {
            End(0);
            return;
        }
        var ladder = Ladder.Of(World);
        // Both places are read before Win swaps them, for the reports need the old ones.
        var (before, rivalBefore) = (ladder.PlaceOf(player), ladder.PlaceOf(_rival.Uid));
        if (won)
            ladder.Win(player.Uid, _rival.Uid);
        var after = ladder.PlaceOf(player);
        var book = Arena.Book(player);
        // Score and Best are changed without a call of Changed; Note below makes it when it adds
        // its entry, so it has to stay behind them.
        book.Score += won ? WonScore : LostScore;
        // Paid only for a new best place: from 20 to 15 gives 5 * 4 = 20. The first fight counts
        // as one place and gives 4. Best must still be the old one here.
        var gained = book.Best == 0 || after < book.Best ? (book.Best == 0 ? 1 : book.Best - after) * HonourForPlace : 0;
        book.Best = book.Best == 0 ? after : Math.Min(book.Best, after);
        Arena.Note(player, won, _rival, before);
        TellRival(player, won, rivalBefore);
        var reward = won ? WonReward : LostReward;
        player.GiveReward(reward, isTold: false);
        player.AddMoney(MoneyRecordData.CapitalType.CAPITAL_AREAN, gained);
        Arena.Rest(player);
        if (won)
            player.Did(new ArenaVictory());
        else if (_likeness is { IsDead: false, Room: not null })
            _likeness.BeginSkill(Bow, _likeness.Object.GetOrient());
        Arena.Tell(player, ARENA_S2C_CHALLENGE_END, won ? 0 : 1, reward, 0, before, after, book.Best, gained);
        End(SecondsToSee);
    }

    bool _isSettled;

    /// <summary>A role that somebody plays reads of it. All others come back one day, if they have lost their place.</summary>
    void TellRival(Player player, bool won, int before)
    {
        // The chance is for coming back at all, the other two are seconds.
        const double soonest = 400, latest = 1500, chance = .5;
        if (!_rival.IsScripted)
        {
            var other = _rival.Player;
            Arena.Note(other, !won, player.Profile, before);
            Arena.TellOfChallenge(other, player.Name);
        }
        else if (won && World.Random.NextDouble() < chance)
        {
            // Just uids go along. StrikeBack looks up places and profiles when the time comes and
            // does nothing if the rival no longer stands below.
            var (rival, uid) = (_rival.Uid, player.Uid);
            // A draw of .5 makes it 950 seconds.
            World.After(soonest + (latest - soonest) * World.Random.NextDouble(), () => Arena.StrikeBack(World, rival, uid));
        }
    }
}

/// <summary>Somebody has won a place, or kept it.</summary>
public readonly record struct ArenaVictory;
