using static Vela.Client.MessageDefine.SecretSecondMsg;

namespace Vela.Server;

/// <summary>
/// One player on an old path or in a daily zone: room after room, each with its own people. A star for the victory, one for haste, and one for good health at the end. Then there
/// is time to look around before the result.
/// </summary>
sealed class PathRun : Outing
{
    const string Room = "Action";
    const float RoomForSeveral = 6;
    const double SecondsBeforeFoes = 1, SecondsToReadResult = 60;
    const int SecondsToLookAround = 20, MayEndNow = 1, Stars = 3;

    readonly SecretItemTpl _path;
    readonly SecretPassTpl[] _rooms;
    /// <summary>So long the film of the boss takes: no haste is asked for meanwhile.</summary>
    readonly double _film;
    readonly List<Npc> _foes = [];
    int _room, _kills;
    double _foesCome, _resultAt;
    /// <summary>Until the last one has fallen.</summary>
    double? _took;
    Args? _result;

    internal PathRun(Player player, SecretItemTpl path) : base(player.World)
    {
        var rooms = World.Tables.Get<SecretPassData>();
        var whole = rooms.GetTemplate(path.SceneID.ToString())!;
        _rooms = [.. whole.Pass.Select(id => rooms.GetTemplate(id)!)];
        _film = whole.CGDelay / 1000.0;
        _path = path;
        player.Object.Set(Room, 1);
        Enter(path.SceneID, [player]);
        Start();
    }

    protected override int Seconds => _path.LimitTime;
    Player? Visitor => Run!.Players.FirstOrDefault(static player => player.HasClient);
    internal int FoesLeft => _foes.Count(static foe => !foe.IsDead);
    /// <summary>The player has seen how it went.</summary>
    internal bool IsSettled { get; private set; }

    protected override void Begin() => GoTo(0);

    void GoTo(int room)
    {
        (_room, _kills) = (room, 0);
        _foes.Clear();
        _foesCome = Math.Max(_foesCome, World.Time + SecondsBeforeFoes);
        Visitor?.Object.Set(Room, room + 1);
    }

    /// <summary>The next ones come so many seconds later: a film shows.</summary>
    internal void Wait(double seconds)
    {
        if (_foes.Count == 0)
            _foesCome = World.Time + Math.Clamp(seconds, 0, _path.LimitTime);
    }

    void Fill()
    {
        var end = new SecretPassJITData(_rooms[_room]).arrowCricle[^1].pos;
        foreach (var (npc, count) in Player.Amounts(_rooms[_room].NpcID))
            for (var i = 0; i < count; i++)
            {
                var foe = Npc.Add(Run!.Room, int.Parse(npc), Run.Room.Near(end, count > 1 ? RoomForSeveral : 0), MathF.PI);
                foe.GrowTo(_path.MinLevel); // whoever is too weak can come back stronger
                _foes.Add(foe);
            }
        if (Visitor is { } player)
            Vaults.WriteKills(player, _foes);
    }

    protected override void Welcome(Player player)
    {
        player.Object.Set(Room, _result is null ? _room + 1 : _rooms.Length + 1); // a door may have opened while its line was down
        var fight = player.Record(DataViewRecordNameDefine.SingleCoppyFightRecord);
        fight.Clear();
        if (Paths.IsDaily(World, _path)) // these have no other clock
            fight.AddRow((int)SingleCoppyType.DailyTaskCoppy, _path.ID, World.Milliseconds / 1000 - (long)Lasted, 0);
        if (_result is not null)
            TellEnd(player);
        else
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME, SecondsLeft, (int)SingleCoppyType.DailyTaskCoppy);
        Vaults.WriteKills(player, _foes);
    }

    protected override void Watch()
    {
        if (_result is not null)
        {
            if (!IsSettled && World.Time >= _resultAt)
                ShowResult();
            return;
        }
        if (_foes.Count == 0)
        {
            if (World.Time >= _foesCome)
                Fill();
            return;
        }
        var kills = _foes.Count(static foe => foe.IsDead);
        if (kills != _kills && Visitor is { } player)
            Vaults.WriteKills(player, _foes);
        _kills = kills;
        if (kills == _foes.Count && _room + 1 == _rooms.Length)
        {
            _took ??= Lasted;
            if (Visitor is { } winner)
                Win(winner); // whoever has lost the line wins on coming back
        }
        else if (Lasted > Seconds)
            Lose();
        else if (kills == _foes.Count)
            GoTo(_room + 1);
    }

    /// <summary>Or doesn't come back in time, and has won all the same.</summary>
    protected override void EndEmpty()
    {
        if (_took is not null && _result is null && Missing.FirstOrDefault() is { } winner)
            Win(winner);
    }

    void Win(Player player)
    {
        player.Object.Set(Room, _rooms.Length + 1);
        bool[] stars = [true, _took <= _path.StarTime + _film, player.HP >= player.MaxHP * _path.StarHp];
        Paths.Count(player, _path);
        Paths.Note(player, _path, stars.Count(static star => star));
        _result = [.. stars.Select(static star => (object)(star ? 1 : 0)), .. Paths.Give(player, _path)];
        player.Did(new Trying("path"));
        _resultAt = World.Time + SecondsToLookAround;
        TellEnd(player);
    }

    void Lose()
    {
        foreach (var foe in _foes.Where(static foe => !foe.IsDead))
            Run!.Room.Leave(foe);
        _result = [.. Enumerable.Repeat<object>(0, Stars), 0L, 0L, 0];
        ShowResult();
    }

    void TellEnd(Player player)
    {
        if (IsSettled)
            Paths.Tell(player, SECRET_SCENE_SHOW_RESULT, _result!);
        else
            Paths.Tell(player, SECRET_SCENE_COUNT_DOWN, MayEndNow, Math.Max(1, (int)(_resultAt - World.Time)));
    }

    /// <summary>Nothing happens before the end.</summary>
    internal void ShowResult()
    {
        if (_result is null)
            return;
        if (!IsSettled)
            World.After(SecondsToReadResult, Run!.End);
        IsSettled = true;
        if (Visitor is { } player)
            TellEnd(player);
    }

    internal override void Leave(Player player)
    {
        IsOver = true;
        Run!.End();
    }
}
