/*
 * Runs what a team does together, from the question whether all come to the reward or the failure.
 * The constructor makes itself the Adventure of each player, asks and starts; until there is a
 * Run, Answer collects who agrees, and Prepare brings them into the scene or calls it off.
 * StagedAdventure then fills the scene with foes, stage by stage: its Watch counts the dead, keeps
 * the grade by the time that has passed, and ends in Pass or Fail. Win hands out the rewards
 * before Close lets the time to leave run.
 */
using static Vela.Client.MessageDefine.S2C_TeamInstance_Sub_Msg;

namespace Vela.Server;

/// <summary>What a team goes through together: all agree first. Whoever is alone needs no question.</summary>
public abstract class Adventure : Outing
{
    const double SecondsBetweenRankings = 1, SecondsToAnswer = CRoleObject.SecondsToComeAlong + 3;
    const int SecondsToLookAround = 15, SecondsToSeeTheEnd = 5;

    readonly Player[] _players;
    /// <summary>
    /// Begins with the first player, so one who is alone makes the count complete at once. Being a
    /// set, it neither counts nor announces a second yes of the same player.
    /// </summary>
    readonly HashSet<Player> _agreed;
    readonly int _scene;
    readonly double _asked;
    double _ranked;
    /// <summary>
    /// The sum of damage that was last told. It starts at 0, so no ranking goes out before somebody
    /// has done damage.
    /// </summary>
    long _damage;

    /// <param name="players">The first one leads them.</param>
    private protected Adventure(TeamInstanceType type, TeamInstaceTpl kind, int scene, Player[] players) : base(players[0].World)
    {
        (Type, Kind, _scene, _players, _agreed, _asked) = (type, kind, scene, players, [players[0]], World.Time);
        // Has to come before the question, because an answer finds its way here through the
        // player's Adventure.
        foreach (var player in players)
            player.Adventure = this;
        if (players.Length > 1)
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, (int)type, kind.ID);
        // Comes last, when the fields of this class are set. The constructors of derived classes
        // go on only after this returns, so what they assign there, such as _kind, can't be read
        // by anything that Start runs at once.
        Start();
    }

    public TeamInstanceType Type { get; }
    public TeamInstaceTpl Kind { get; }
    /// <summary>Somebody hasn't agreed yet.</summary>
    public bool IsAsking => Run is null;

    /// <summary>Those who are there, whoever plays them.</summary>
    protected IEnumerable<Player> Present => Run?.Players ?? _players;

    protected void TellAll(MessageDefine.S2C_TeamInstance_Sub_Msg message, params Args arguments)
    {
        foreach (var player in Present)
            player.TellAdventure(message, arguments);
    }

    // The question

    public void Answer(Player player, bool agrees)
    {
        // An answer counts only while the question is open, and only from somebody who was asked;
        // later ones are dropped.
        if (IsOver || !IsAsking || !_players.Contains(player))
            return;
        if (!agrees)
            CallOff(player, AdventureNotice.StaysHere);
        else if (_agreed.Add(player))
            TellAll(S2C_TEAM_INSTANCE_SUB_MEMBER_AGREE, new WideStr(player.Name));
    }

    /// <summary>
    /// Decides whether they go, in this order: one who can't go or has changed teams stops it even
    /// if all have agreed, and full agreement wins over the time being up. Past that time the count
    /// is still short, so First finds somebody who hasn't answered.
    /// </summary>
    protected override void Prepare()
    {
        if (Array.Find(_players, player => !player.CanGo || player.Team != _players[0].Team) is { } gone)
            CallOff(gone, AdventureNotice.CantCome);
        else if (_agreed.Count == _players.Length)
            Enter(_scene, _players);
        else if (World.Time > _asked + SecondsToAnswer)
            CallOff(_players.First(player => !_agreed.Contains(player)), AdventureNotice.SaysNothing);
    }

    void CallOff(Player because, int notice)
    {
        IsOver = true;
        // There is no Run yet, so this reaches all who were asked, also the one who is the cause;
        // the notice with that player's name is for the others.
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_MEM_REFUSE);
        foreach (var player in _players)
            if (player != because)
                player.Notify(notice, new WideStr(because.Name));
    }

    // On the way

    protected override void Welcome(Player player) => player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_INFO, (int)Type, Kind.ID, SecondsLeft);

    /// <summary>
    /// Needs a Run. Tells the ranking at most once a second, and only if the sum has changed. While
    /// it hasn't, _ranked stays as it is, so the next hit after a quiet time is told without delay.
    /// The text looks like "Ann:120;Ben:80".
    /// </summary>
    protected void TellRanking()
    {
        if (World.Time < _ranked + SecondsBetweenRankings || Run!.Damage.Values.Sum() is var damage && damage == _damage)
            return;
        (_ranked, _damage) = (World.Time, damage);
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_HURT, new WideStr(string.Join(';', Run.Damage.Select(static done => $"{done.Key.Name}:{done.Value}"))));
    }

    // The end

    /// <summary>Each gets what it has won, and sees it: that page has to come before the way out.</summary>
    /// <param name="score">The grade, or how many were beaten.</param>
    protected void Win(int score)
    {
        IsOver = true;
        // Goes through a copy, so the list of players may change while rewards are given.
        foreach (var player in Run!.Players.ToArray())
            Server.World.Safely(() => player.PassAdventure(Type, Kind, ScoreOf(player, score)));
        TellLater(score);
        Close();
    }

    /// <summary>
    /// Asked for the reward and again for the page with the result, so an override has to give the
    /// same score both times.
    /// </summary>
    protected virtual int ScoreOf(Player player, int score) => score;

    /// <summary>All may look around for a while.</summary>
    protected void Close()
    {
        // The client is told the same number of seconds that End gets, so its countdown fits the
        // real end.
        TellAll(S2C_TEAM_INSTANCE_SUB_DEALY_QUIT, SecondsToLookAround, 0);
        End(SecondsToLookAround);
    }

    protected void TellLater(int score) => TellLater(player => new(IsVault: false, (int)Type, Kind.ID, ScoreOf(player, score)));

    /// <summary>
    /// Nobody gets a reward here; they are told, and have less time to leave than after a win.
    /// </summary>
    protected virtual void Fail()
    {
        foreach (var player in Run!.Players)
            player.Notify(AdventureNotice.TooLate);
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_FAILED);
        End(SecondsToSeeTheEnd);
    }
}

/// <summary>One that goes from stage to stage until its time is up: trials, the god's hall, the library, the palace.</summary>
public class StagedAdventure : Adventure
{
    const float RoomForSeveral = 6;
    /// <summary>Whoever lets the role do it all gets no better grade.</summary>
    const int BestByItself = 1;

    readonly TeamInstaceStagesTpl _kind;
    /// <summary>
    /// Those of the present stage. The dead stay in it until Fill empties it, because Watch counts
    /// them here.
    /// </summary>
    readonly List<Npc> _foes = [];
    /// <summary>Those whose players have done something themselves.</summary>
    readonly HashSet<string> _played = [];
    /// <summary>
    /// _stage counts from 0, _kills belongs to this stage alone, and _grade is better the lower it
    /// is, with 0 as the best.
    /// </summary>
    int _stage, _kills, _grade;

    internal StagedAdventure(TeamInstanceType type, TeamInstaceStagesTpl kind, Player[] players) : base(type, kind, kind.SceneID, players) => _kind = kind;

    protected override int Seconds => _kind.FightTime;

    protected override void Begin() => Fill();

    protected override void Welcome(Player player)
    {
        base.Welcome(player);
        // Watch tells kills and grade only when they change, so whoever comes in needs them as
        // they stand.
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills);
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_GRADE, _grade, SecondsForGrade);
    }

    void Fill()
    {
        var stage = _kind.GetStages()[_stage];
        _foes.Clear();
        // A single foe gets no room around its place, several get RoomForSeveral.
        for (var i = 0; i < stage.MonsterNum; i++)
            _foes.Add(Add(stage.Monser, stage.MonsterNum > 1 ? RoomForSeveral : 0, Level));
    }

    protected override void Watch()
    {
        var kills = _foes.Count(static foe => foe.IsDead);
        if (kills != _kills)
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills = kills);
        TellRanking();
        // The grade is brought up to date before the stage is judged, so Pass works with the grade
        // of this moment.
        if (GradeAt(Lasted) is var grade && grade != _grade)
        {
            // Set before the message, since SecondsForGrade reads it.
            _grade = grade;
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_GRADE, _grade, SecondsForGrade);
        }
        // The time counts only while a foe lives: if the last one is found dead in the same look
        // in which the time is up, the stage is still won. A stage without foes is done at once.
        if (_kills < _foes.Count)
        {
            if (Lasted > Seconds)
                Fail();
        }
        else if (_stage + 1 == _kind.MaxStage)
            Pass();
        else
        {
            (_stage, _kills) = (_stage + 1, 0);
            // Reads the _stage just raised, and empties _foes, so the next look begins with no
            // kills.
            Fill();
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills);
        }
    }

    /// <summary>That of the foes; 0 for their own.</summary>
    protected virtual int Level => 0;

    /// <summary>The last stage is won.</summary>
    protected virtual void Pass() => Win(_grade);

    internal void TakePart(Player player) => _played.Add(player.Uid);

    protected override int ScoreOf(Player player, int score)
    {
        // Lower is better, so this only takes away the best: a 0 becomes 1 for a player who did
        // nothing by hand, while a 2 stays 2. Scripted players keep their score.
        if (score >= BestByItself || player is ScriptedPlayer || _played.Contains(player.Uid))
            return score;
        player.Notify(AdventureNotice.PlayedItself);
        return BestByItself;
    }

    /// <summary>Until when each grade holds, from the best; the worst has no end.</summary>
    double[] GradeEnds => field ??= [.. Enumerable.Range(0, 4).Select(grade => (double)_kind.GetStages().Sum(stage => TemplateUtilTools.IntParse(stage.LevelTime.Split(',').ElementAtOrDefault(grade) ?? "")))];

    /// <summary>
    /// Counts the ends that have passed. Two stages with "30,60,90,120" each give the ends 60, 120,
    /// 180 and 240: 59 seconds are grade 0, 130 are grade 2, and from 240 on it is 4.
    /// </summary>
    int GradeAt(double seconds) => GradeEnds.Count(end => seconds >= end);

    /// <summary>
    /// Rounded up, so 47.3 seconds left are shown as 48. The worst grade has no end and gives 0.
    /// </summary>
    int SecondsForGrade => _grade < GradeEnds.Length ? Math.Max(0, (int)Math.Ceiling(GradeEnds[_grade] - Lasted)) : 0;
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class AdventureNotice
{
    public const int Unknown = 617001, NotLeader = 617002, LevelTooLow = 617003, NoneLeft = 617004, Asked = 617005, CantCome = 617006, StaysHere = 617007,
        SaysNothing = 617008, TooLate = 617010, PlayedItself = 617011;
}
