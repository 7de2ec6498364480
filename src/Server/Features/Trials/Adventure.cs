using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine.S2C_TeamInstance_Sub_Msg;

namespace Vela.Server;

/// <summary>
/// What a team passes together in a place of its own: all agree, then they beat one stage after the other until their time is up.
/// Trials are one kind; others have tables like theirs.
/// </summary>
public sealed class Adventure
{
    const double SecondsBetweenLooks = .25, SecondsBetweenRankings = 1, SecondsToAnswer = 8, SecondsToArrive = 20;
    const int SecondsToLookAround = 15, SecondsToSeeTheEnd = 5;
    const float RoomForSeveral = 6;

    readonly World _world;
    readonly Player[] _players;
    readonly HashSet<Player> _agreed;
    readonly double _asked;
    readonly List<Npc> _foes = [];
    Run? _run;
    double _began, _ranked;
    long _damage;
    int _stage, _kills, _grade;

    /// <summary>Asks all whether they come along; whoever is alone needs no question.</summary>
    internal Adventure(TeamInstanceType type, TeamInstaceStagesTpl kind, Player leader, Player[] players)
    {
        (Type, Kind, _players, _agreed, _world) = (type, kind, players, [leader], leader.World);
        _asked = _world.Time;
        foreach (var player in _players)
            player.Adventure = this;
        if (players.Length > 1)
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, (int)type, kind.ID);
        Look();
    }

    public TeamInstanceType Type { get; }
    public TeamInstaceStagesTpl Kind { get; }
    public bool IsOver { get; private set; }
    /// <summary>Somebody hasn't agreed yet.</summary>
    public bool IsAsking => _run is null;

    IEnumerable<Player> Present => _run?.Players ?? _players;

    void TellAll(MessageDefine.S2C_TeamInstance_Sub_Msg message, params Args arguments)
    {
        foreach (var player in Present)
            player.TellAdventure(message, arguments);
    }

    void Look()
    {
        if (IsAsking)
            Ask();
        else if (_run!.IsOver)
            IsOver = true;
        else if (_began == 0)
            Await();
        else
            Watch();
        if (!IsOver)
            _world.After(SecondsBetweenLooks, Look);
    }

    // The question

    public void Answer(Player player, bool agrees)
    {
        if (IsOver || !IsAsking || !_players.Contains(player))
            return;
        if (!agrees)
            CallOff(player, AdventureNotice.StaysHere);
        else if (_agreed.Add(player))
            TellAll(S2C_TEAM_INSTANCE_SUB_MEMBER_AGREE, new WideStr(player.Name));
    }

    void Ask()
    {
        if (Array.Find(_players, player => !player.CanGo || player.Team != _players[0].Team) is { } gone)
            CallOff(gone, AdventureNotice.CantCome);
        else if (_agreed.Count == _players.Length)
            Enter();
        else if (_world.Time > _asked + SecondsToAnswer)
            CallOff(_players.First(player => !_agreed.Contains(player)), AdventureNotice.SaysNothing);
    }

    void CallOff(Player because, int notice)
    {
        IsOver = true;
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_MEM_REFUSE);
        foreach (var player in _players)
            if (player != because)
                player.Notify(notice, new WideStr(because.Name));
    }

    void Enter()
    {
        var coming = _players.ToHashSet();
        _run = _world.Open(Kind.SceneID, coming.Contains);
        foreach (var player in _players)
            _run.Enter(player);
        coming.Clear(); // there is no way back in
    }

    // Stage by stage

    /// <summary>The time runs once all are there, or have had long enough.</summary>
    void Await()
    {
        if (_run!.Players.Any(static player => player.HasClient && !player.IsReady) && _world.Time < _asked + SecondsToAnswer + SecondsToArrive)
            return;
        _began = _world.Time;
        Fill();
        foreach (var player in _run.Players)
            Welcome(player);
    }

    /// <summary>One has had enough.</summary>
    public void Leave(Player player) => _run?.Leave(player);

    /// <summary>Tells one who is ready how it stands.</summary>
    internal void Welcome(Player player)
    {
        if (_began == 0 || IsOver || player.Room != _run!.Room)
            return;
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_INFO, (int)Type, Kind.ID, (int)(_began + Kind.FightTime - _world.Time));
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills);
        player.TellAdventure(S2C_TEAM_INSTANCE_SUB_MSG_GRADE, _grade, SecondsForGrade);
    }

    void Fill()
    {
        var stage = Kind.GetStages()[_stage];
        var place = _world.Tables.Get<TargetPositionData>().GetTemplate(stage.Monser)!;
        _foes.Clear();
        for (var i = 0; i < stage.MonsterNum; i++)
            _foes.Add(Npc.Add(_run!.Room, stage.Monser, _run.Room.Near(new(place.PosX, place.PosZ), stage.MonsterNum > 1 ? RoomForSeveral : 0), MathF.PI));
    }

    void Watch()
    {
        var kills = _foes.Count(static foe => foe.IsDead);
        if (kills != _kills)
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills = kills);
        TellRanking();
        if (GradeAt(_world.Time - _began) is var grade && grade != _grade)
        {
            _grade = grade;
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_GRADE, _grade, SecondsForGrade);
        }
        if (_kills == _foes.Count)
        {
            if (_stage + 1 == Kind.MaxStage)
            {
                Win();
                return;
            }
            (_stage, _kills) = (_stage + 1, 0);
            Fill();
            TellAll(S2C_TEAM_INSTANCE_SUB_MSG_VALID_KILLS, _stage, _kills);
        }
        else if (_world.Time - _began > Kind.FightTime)
            Fail();
    }

    void TellRanking()
    {
        if (_world.Time < _ranked + SecondsBetweenRankings || _run!.Damage.Values.Sum() is var damage && damage == _damage)
            return;
        (_ranked, _damage) = (_world.Time, damage);
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_HURT, new WideStr(string.Join(';', _run.Damage.Select(static done => $"{done.Key}:{done.Value}"))));
    }

    // How well it goes

    /// <summary>Until when each grade holds, from the best; the worst has no end.</summary>
    double[] GradeEnds => field ??= [.. Enumerable.Range(0, 4).Select(grade => (double)Kind.GetStages().Sum(stage => TemplateUtilTools.IntParse(stage.LevelTime.Split(',').ElementAtOrDefault(grade) ?? "")))];

    int GradeAt(double seconds) => GradeEnds.Count(end => seconds >= end);

    int SecondsForGrade => _grade < GradeEnds.Length ? (int)Math.Ceiling(_began + GradeEnds[_grade] - _world.Time) : 0;

    // The end

    void Win()
    {
        IsOver = true;
        foreach (var player in _run!.Players.ToArray())
            World.Safely(() => player.PassAdventure(this, _grade));
        TellAll(S2C_TEAM_INSTANCE_SUB_DEALY_QUIT, SecondsToLookAround, 0);
        _world.After(SecondsToLookAround, _run.End);
    }

    void Fail()
    {
        IsOver = true;
        foreach (var player in _run!.Players)
            player.Notify(AdventureNotice.TooLate);
        TellAll(S2C_TEAM_INSTANCE_SUB_MSG_FAILED);
        _world.After(SecondsToSeeTheEnd, _run.End);
    }
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class AdventureNotice
{
    public const int Unknown = 617001, NotLeader = 617002, LevelTooLow = 617003, NoneLeft = 617004, Asked = 617005, CantCome = 617006, StaysHere = 617007,
        SaysNothing = 617008, Passed = 617009, TooLate = 617010;
}
