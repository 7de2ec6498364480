namespace Vela.Server;

public partial class Player
{
    /// <summary>Both know what they are in for: an arena, a battle. Elsewhere people fall as quickly as beasts do.</summary>
    internal bool IsInFairFightWith(Player other) => Room?.Run is not null || FightsDuelWith(other);
}

public sealed partial class ScriptedPlayer // fights players
{
    const string Draught = "200001";
    const int Draughts = 3, Warrior = 1;
    const float NearAim = 2.5f, OutOfTheWay = 7;

    Tactics? _tactics;
    Room? _battlefield;
    Actor? _rival;
    double _standsUpAt;

    /// <summary>It takes part in a battle now.</summary>
    public bool IsInBattle => _tactics is not null && Room is not null && Room == _battlefield;

    /// <summary>
    /// Somebody comes to fight: one of those who live here and are away just now or, when all are there already, somebody nobody knows. It is as strong as a player of that
    /// level. When the run ends it goes home.
    /// </summary>
    /// <param name="side">The property "Camp".</param>
    /// <param name="guild">One of its members, as long as there is one.</param>
    public static ScriptedPlayer Recruit(Room room, int level, Tactics tactics, Vector2 place, int side = 0, string guild = "")
    {
        var world = room.World;
        var free = world.Residents.OfType<ScriptedPlayer>().Where(one => one.MayCome && !one.IsInBattle && (guild == "" || one.Object.Text("GuildName") == guild)).ToArray();
        (int, int)[] there = [.. room.Players.Where(other => other.Object.Int("Camp") == side).Select(KindOf)];
        var fighter = free.Length > 0 ? Rarest(free, KindOf, there, world.Random) : Stranger(world, guild, there);
        fighter.GoToBattle(room, level, tactics, place, side);
        return fighter;
    }

    /// <summary>This one comes to fight, at the level that it has.</summary>
    public void GoToBattle(Room room, Tactics tactics, Vector2 place, int side = 0) => GoToBattle(room, Level, tactics, place, side);

    void GoToBattle(Room room, int level, Tactics tactics, Vector2 place, int side)
    {
        var usual = Level;
        Object.Set("Level", level);
        Object.Set("Camp", side);
        JoinBattle(room, tactics);
        Enter(room, place);
        OnReady();
        Object.Set("HP", MaxHP);
        GoHomeAfter(usual);
    }

    /// <summary>Whoever is in the room already, as with its team, fights on in this way until it leaves the room or <see cref="LeaveBattle"/>.</summary>
    public void JoinBattle(Room room, Tactics tactics)
    {
        (_tactics, _battlefield, _rival, _standsUpAt, _skit, _prey) = (tactics, room, null, 0, null, null);
        Bag.Items.Where(static item => item.Text("Config") == Draught).ToList().ForEach(Bag.Remove);
        Bag.Add(Bag.FreeSlot, item => Fill(item, Draught, Draughts, color: 1, star: 0));
        if (IsRiding)
            Dismount();
        UpdateAttributes();
        Object.Set("HP", MaxHP);
    }

    /// <summary>The same on a side, for one who has come with its team.</summary>
    internal void JoinBattle(Room room, Tactics tactics, int side)
    {
        Object.Set("Camp", side);
        JoinBattle(room, tactics);
        GoHomeAfter(Level);
    }

    /// <summary>The same against somebody whom it shouldn't bore: for that long it is of his level at least.</summary>
    internal void JoinBattle(Room room, Tactics tactics, Player rival)
    {
        var usual = Level;
        Object.Set("Level", Math.Max(usual, rival.Level));
        JoinBattle(room, tactics);
        GoHomeAfter(usual);
    }

    public void LeaveBattle()
    {
        (_tactics, _battlefield, _rival) = (null, null, null);
        UpdateAttributes();
    }

    static (int Job, int Sex) KindOf(Player player) => (player.Object.Int("Job") % PerRebirth, player.Object.Int("Sex"));

    /// <summary>One of those whose like a side has least of: six warriors with dark hair can't be told apart.</summary>
    static T Rarest<T>(T[] all, Func<T, (int, int)> kindOf, (int, int)[] there, Random random)
    {
        random.Shuffle(all);
        return all.MinBy(one => there.Count(kind => kind == kindOf(one)))!;
    }

    static ScriptedPlayer Stranger(World world, string guild, (int, int)[] there)
    {
        var names = world.Tables.Get<ResidentData>().QueryAll(static _ => true).ToArray();
        var like = Rarest(names, static one => (one.Job, one.Sex), there, world.Random);
        var stranger = new ScriptedPlayer(world);
        stranger.Create(Enumerable.Range(1, int.MaxValue).Select(number => Guilds.NameStranger(world, new(number))).First(name => world.Known(name) is null), like.Job, like.Sex);
        stranger.Object.SetWide("GuildName", guild);
        stranger.RememberPlayers();
        stranger.Prepare();
        return stranger;
    }

    /// <summary>Once it has left the battlefield, it is what it was before.</summary>
    void GoHomeAfter(int level) => World.After(1, () =>
    {
        if (IsInBattle)
        {
            GoHomeAfter(level);
            return;
        }
        Object.Set("Level", level);
        Object.Set("Camp", 0);
        LeaveBattle();
    });

    /// <summary>In battle it wears what a player of its level would: so much more than what it has on.</summary>
    [Packs]
    static IEnumerable<BasePropTpl?> PacksOfFighter(Player player)
    {
        if (player is not ScriptedPlayer { _tactics: { } tactics } fighter)
            yield break;
        var worn = new Attributes();
        foreach (var item in fighter.Worn.Items)
            worn.Add(fighter.Pack(item));
        var suit = new BasePropTpl();
        suit.Add("AttackAdd", (int)(tactics.Gear * Math.Max(8, 5 * player.Level - 12)) - worn["AttackAdd"]);
        suit.Add("HPAdd", (int)(tactics.Gear * Math.Max(0, 35 * player.Level - 60)) - worn["HPAdd"]);
        suit.Add("DefendAdd", (int)(tactics.Gear * Math.Max(0, 2 * player.Level - 3)) - worn["DefendAdd"]);
        yield return suit;
    }

    void ThinkInBattle(Tactics tactics)
    {
        const float slowest = 1.5f, quickest = .75f;
        _nextThought = World.Time + float.Lerp(slowest, quickest, tactics.Skill) * (.8f + .4f * World.Random.NextSingle());
        if (IsDead)
        {
            GetUpInBattle(tactics);
            return;
        }
        Drink(tactics);
        if (tactics.Errand?.Invoke(this) == true)
            return;
        if (_rival is null || _rival.IsDead || _rival.Room != Room || !IsEnemy(_rival) || DistanceTo(_rival) > tactics.Sight)
            _rival = null;
        var enemies = Room!.Actors.Where(other => !other.IsDead && IsEnemy(other) && (other == _rival || DistanceTo(other) < tactics.Sight));
        _rival = tactics.Choose(this, enemies);
        var aim = _rival is null ? tactics.Aim?.Invoke(this) : null;
        if (_rival is not null)
            Spar(_rival, tactics);
        else if (enemies.MinBy(DistanceTo) is { } fought && Vector2.Distance(aim ?? Place, fought.Place) < OutOfTheWay)
            StandBy(fought);
        else if (aim is { } there && DistanceTo(there) > NearAim)
            Approach(there);
        else if (Room.Players.Any(other => other != this && !other.IsDead && DistanceTo(other) < 2 * Girth)) // who waits there needs room, too
            WalkTo(FreeSpot(3 * Girth));
        else if (!IsMoving && World.Random.Next(4) == 0 && Room.Players.Where(other => other != this && !other.IsDead).MinBy(DistanceTo) is { } mate) // they have a word while they wait
            LookAt(mate.Place);
    }

    /// <summary>Others of its side fight somebody there: it keeps out of their way, and takes over when one of them falls.</summary>
    void StandBy(Actor fought)
    {
        const float nearest = 4, back = 5.5f;
        if (Vector2.Distance(Destination, fought.Place) is < nearest or > OutOfTheWay)
            Approach(SpotAround(fought, back));
        else
            KeepEyesOn(fought);
    }

    /// <summary>Others whom nobody plays and who go for somebody.</summary>
    internal IEnumerable<ScriptedPlayer> Rivals(Actor of) => Room!.Players.OfType<ScriptedPlayer>().Where(other => other != this && other._rival == of && !other.IsDead);

    internal bool HasJobOf(ScriptedPlayer other) => KindOf(other).Job == KindOf(this).Job;

    void GetUpInBattle(Tactics tactics)
    {
        const float beside = 8;
        if (tactics.Base is null)
            return;
        if (_standsUpAt == 0)
            _standsUpAt = World.Time + tactics.SecondsAsDead;
        else if (World.Time < _standsUpAt)
            return;
        else if (tactics.Base(this) is var home && DistanceTo(home) > beside)
            Put(Room!.Near(home, 2)); // and it gets up there, or all would see it shine where it fell
        else
        {
            _standsUpAt = 0;
            StandUp();
        }
    }

    void Drink(Tactics tactics)
    {
        const float early = .55f, late = .25f;
        if (HP < MaxHP * float.Lerp(late, early, tactics.Skill) && Bag.Items.FirstOrDefault(static item => item.Text("Config") == Draught) is { } draught)
            Use(draught, 1);
    }

    /// <summary>Wings need room.</summary>
    private protected override float Girth => IsInBattle ? 1 : base.Girth;

    private protected override bool FightsFromAfar => Object.Int("Job") % 10 != Warrior;

    void Spar(Actor rival, Tactics tactics)
    {
        const int lastPlainSkill = 3;
        const float around = 3, sidestep = 2.5f;
        if (!Reaches(rival, Place) || IsCrowded(rival) && World.Random.Next(3) > 0) // whoever stands in another one looks for room, and strikes meanwhile
        {
            CloseInOn(rival);
            _nextThought = World.Time + Math.Clamp(DistanceTo(Destination) / Speed, .2, SecondsBetweenThoughts);
            return;
        }
        var rows = World.Tables.Get<SkillUpgradeConfigData>();
        var skills = Skills.Items.Select(skill => rows.GetTemplate(skill.Text("Config"), allowNull: true)).OfType<SkillUpgradeConfigTpl>()
            .Where(skill => skill.CareerID != 0 && IsRested(RestOf(skill.ID))).OrderByDescending(static skill => skill.SeqNo).ToArray();
        if (skills.Length == 0)
            return;
        var best = World.Random.NextSingle() < .35f + .6f * tactics.Skill ? skills[0] : skills[^1];
        if (!UseSkill(best.ID, rival.Place))
            return;
        foreach (var other in Room!.Actors.Where(other => other == rival || best.SeqNo > lastPlainSkill && Vector2.Distance(other.Place, rival.Place) < around && IsEnemy(other)).ToArray())
            Hit(best.ID, number: -1, other);
        if (StandsIn(rival))
            CloseInOn(rival);
        else if (World.Random.Next(4) == 0) // whoever stands still is easily hit
            WalkTo(FreeSpot(sidestep));
    }

    /// <summary>Some come and fight on a side, where one stands.</summary>
    [Command("fighters SIDE N [LEVEL]")]
    static void RecruitByLine(Player player, int side, int count, int level = 0)
    {
        for (var i = 0; i < count; i++)
            Recruit(player.Room!, level == 0 ? player.Level : level, new(), player.Room!.Near(player.Place, 8), side);
    }
}
