namespace Vela.Server;

public enum BlowKind
{
    /// <summary>On all who are still where it showed.</summary>
    Falls,
    /// <summary>The same in a lane, which it runs down. What stands there dazes it, and whoever is behind that is spared.</summary>
    Charges,
    /// <summary>Whoever stands still is spared.</summary>
    Listens,
    /// <summary>Its ring goes with somebody who gets <see cref="BlowTpl.Buff"/>, and strikes if he isn't alone in it.</summary>
    Calls,
    /// <summary>A <see cref="BlowTpl.Shade"/> gets up behind each who fights, seen from whoever strikes, and the blow falls on all around it.</summary>
    Shades,
    /// <summary>A <see cref="BlowTpl.Hand"/> jumps on and on before it falls.</summary>
    Hand,
    /// <summary>First it draws all to one spot, and falls there: to whoever strikes, or to an <see cref="BlowTpl.Eddy"/> that opens beside it.</summary>
    Draws,
    /// <summary>No blow at all: it leaps away, and comes again after <see cref="BlowTpl.Warning"/>.</summary>
    LeapsBack,
    /// <summary>No blow either: it gets the buff <see cref="BlowTpl.Becomes"/> itself.</summary>
    Changes,
}

/// <summary>A blow that shows on the ground before it falls, so that everybody can step out of it.</summary>
public sealed class BlowTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Whose it is. Who has several takes them in turn.</summary>
    [TemplateReference(typeof(NpcData))] public int Npc;
    /// <summary>Its effects are the mark and, after <see cref="Warning"/>, the blow.</summary>
    [TemplateReference(typeof(SkillMainData))] public string Skill = "";
    public BlowKind Kind;
    /// <summary>Seconds between mark and blow, and until the next one.</summary>
    public float Warning = 2, Rest = 10;
    /// <summary>It falls on all between these distances, or in a lane ahead that is so wide and long.</summary>
    public float Inner, Outer, Width, Length;
    /// <summary>Degrees: whoever stands to its right, in so wide a gap of the ring, is spared.</summary>
    public float Gap;
    /// <summary>Of the health of whoever is hit.</summary>
    public float Share = .3f;
    /// <summary>So many times as much, for each one that he has taken before it without an answer.</summary>
    public float Harder = 1;
    /// <summary>Whoever strikes is as good as new when it has caught somebody.</summary>
    public bool Heals;
    /// <summary>The message that explains it to whoever sees its mark for the first time.</summary>
    public int Hint;
    [TemplateReference(typeof(BuffData))] public string Buff = "";
    /// <summary>The message that tells all who fight whom it has called.</summary>
    public int Calls;
    /// <summary>So many of these come to whoever fights alone, and the message that tells of them.</summary>
    [TemplateReference(typeof(NpcData))] public int Helper;
    public int Helpers, Alone;
    /// <summary>What a helper takes of his health each time.</summary>
    public float Peck;
    [TemplateReference(typeof(FuncNpcData))] public int Shade;
    [TemplateReference(typeof(FuncNpcData))] public int Hand;
    /// <summary>Of its hand.</summary>
    public int Jumps;
    /// <summary>What it does as the hand falls.</summary>
    [TemplateReference(typeof(SkillMainData))] public string Falls = "";
    /// <summary>How near those are whom it draws.</summary>
    public float Draws;
    [TemplateReference(typeof(FuncNpcData))] public int Eddy;

    /// <summary>It only tries when its prey is nearer than that; 0 for the usual reach.</summary>
    public float Near;
    /// <summary>What says how to answer it.</summary>
    public int Lesson => Hint != 0 ? Hint : Calls;

    /// <summary>How far it leaps back.</summary>
    public float Hop;
    [TemplateReference(typeof(BuffData))] public string Becomes = "";
    /// <summary>What becomes of it when everybody has stepped aside.</summary>
    [TemplateReference(typeof(BuffData))] public string Stumbles = "";

    public int GetKey() => ID;

    /// <summary>It falls where whoever strikes stands or looks, and on nothing else.</summary>
    public bool IsPlain => Kind <= BlowKind.Listens;

    /// <param name="place">Seen from whoever strikes: to the right, and ahead.</param>
    public bool Reaches(Vector2 place)
    {
        const float body = 1; // whoever stands against its side is hit, wherever it looks
        if (Length > 0)
            return Math.Abs(place.X) <= Width / 2 && place.Y >= -body && place.Y <= Length;
        var angle = float.RadiansToDegrees(MathF.Atan2(place.X, place.Y));
        return place.Length() >= Inner && place.Length() <= Outer && (Math.Abs(angle - 90) >= Gap / 2 || place.Length() < body);
    }
}

public sealed class BlowData : TemplateDict<int, BlowTpl>;

/// <summary>What changes when much of a boss's health is gone: those who fight it get a buff until it falls or goes home. One without a buff only has a last word.</summary>
public sealed class BossTurnTpl : ITemplate<int>
{
    [TemplateReference(typeof(NpcData))] public int ID;
    /// <summary>The share of its health.</summary>
    public float Below = .5f;
    [TemplateReference(typeof(BuffData))] public string Buff = "";
    /// <summary>Messages when it begins and ends.</summary>
    public int Begins, Ends;

    public int GetKey() => ID;
}

public sealed class BossTurnData : TemplateDict<int, BossTurnTpl>;

public partial class Player // who learns to read the ground
{
    const double SecondsToRead = 8;

    /// <summary>When he was told each last, and whether he has to read it once more.</summary>
    readonly Dictionary<int, (double At, bool Again)> _hints = [];

    /// <summary>What falls on him in this moment.</summary>
    internal BlowTpl? StruckBy { get; set; }

    internal void Explain(BlowTpl blow)
    {
        if (blow.Hint == 0 || _hints.TryGetValue(blow.Hint, out var told) && (!told.Again || World.Time < told.At + SecondsToRead))
            return;
        _hints[blow.Hint] = (World.Time, false);
        Notify(blow.Hint);
    }

    /// <summary>It has not helped.</summary>
    internal void ExplainAgain(BlowTpl blow)
    {
        if (_hints.TryGetValue(blow.Hint, out var told))
            _hints[blow.Hint] = told with { Again = true };
    }
}

public sealed partial class Npc // its own blows
{
    const float BlowReach = 6, ChargingSpeed = 16, LeapingSpeed = 9, HintReach = 20;
    const float Foot = .4f, StepsToFeet = 1.5f;
    const double SecondsToFirstBlow = 2;
    const string Dazed = "dazed";
    const int HitsHarder = 622140;

    readonly List<Player> _turned = [];
    /// <summary>How many of its blows each has taken since he last answered one, and the last of them.</summary>
    readonly Dictionary<Player, (int Count, BlowTpl Last)> _unanswered = [];

    BlowTpl[]? _blows;
    int _blowsStruck;
    double _nextBlow;
    bool _hasMadeRoom;
    Predicate<Vector2>? _mark;

    /// <summary>Its next blow shows on the ground; there.</summary>
    public bool IsThreatening => !IsDead && _mark is not null;
    /// <inheritdoc cref="IsThreatening"/>
    public bool Threatens(Vector2 place) => IsThreatening && _mark!(place);

    /// <summary>Its next blow spares whoever stands still.</summary>
    public bool Listens { get; private set; }

    /// <summary>What whoever falls to it should know: the blow that has met him, else the one it has shown last; none where it is no great foe.</summary>
    internal BlowTpl? Teaches(Player player) => IsCommon ? null : _unanswered.TryGetValue(player, out var taken) ? taken.Last : Blows.ElementAtOrDefault(Math.Max(_blowsStruck - 1, 0));

    BlowTpl[] Blows => _blows ??= [.. World.Tables.Get<BlowData>().QueryAll(blow => blow.Npc == Kind.ID)];

    /// <summary>All see how far a boss is from its next blow, in seconds.</summary>
    void ShowGathering()
    {
        if (!IsBoss || Blows.Length == 0)
            return;
        var rest = (int)Blows[Math.Max(_blowsStruck - 1, 0) % Blows.Length].Rest;
        Object.Set("MaxGaintVal", rest);
        Object.Set("GaintVal", _nextBlow == 0 ? 0 : rest - (int)Math.Clamp(_nextBlow - World.Time, 0, rest));
    }

    /// <summary>How near its prey has to be for a blow.</summary>
    static float ReachOf(BlowTpl blow) => blow.Near > 0 ? blow.Near : blow.Length > 0 ? Math.Max(BlowReach, blow.Length - 2) : blow.IsPlain ? Math.Min(BlowReach, blow.Outer - Foot) : BlowReach;

    /// <summary>It spares whoever stands at its feet. Who has other blows, too, leaps back from him first.</summary>
    bool NeedsRoom(BlowTpl blow) => Blows.Length > 1 && blow.Inner > 0;

    /// <summary>The next in turn that would fall on somebody so far away, or for which it makes room; if none does, the next that comes near him.</summary>
    BlowTpl? NextBlow(float away)
    {
        BlowTpl? near = null;
        for (var i = 0; i < Blows.Length; i++)
            if (Blows[(_blowsStruck + i) % Blows.Length] is var blow && away <= ReachOf(blow))
            {
                if (!blow.IsPlain || NeedsRoom(blow) || blow.Reaches(new(0, away - Foot)) && blow.Reaches(new(0, away + Foot)))
                    return blow;
                near ??= blow;
            }
        return near;
    }

    /// <summary>Shows where its next blow will fall, and strikes there. False when it has none, or not yet.</summary>
    bool Threaten(Player prey)
    {
        ShowGathering();
        if (Blows.Length == 0 || World.Time < _nextBlow || NextBlow(DistanceTo(prey)) is not { } blow)
            return false;
        if (_nextBlow == 0) // the fight has just begun
        {
            _nextBlow = World.Time + SecondsToFirstBlow;
            return false;
        }
        _hasMadeRoom = !_hasMadeRoom && NeedsRoom(blow) && DistanceTo(prey) < blow.Inner + Foot;
        if (_hasMadeRoom) // the blow comes with the next thought, even if he has followed
        {
            Push(Place + Turned(new(0, blow.Inner + StepsToFeet - DistanceTo(prey)), Direction(prey.Place, Place)), LeapingSpeed);
            return true;
        }
        _blowsStruck = Array.IndexOf(Blows, blow) + 1;
        Stand();
        _nextBlow = World.Time + blow.Warning + blow.Rest;
        _nextThought = World.Time + blow.Warning + SecondsBetweenThoughts;
        Action<BlowTpl, Player> begin = blow.Kind switch
        {
            BlowKind.Calls => Call,
            BlowKind.Shades => RaiseShades,
            BlowKind.Hand => RaiseHand,
            BlowKind.Draws => Draw,
            BlowKind.LeapsBack => LeapBack,
            BlowKind.Changes => Change,
            _ => StrikeAhead,
        };
        begin(blow, prey);
        return true;
    }

    /// <summary>It falls where it showed, on a ring or a lane; or it runs down that lane.</summary>
    void StrikeAhead(BlowTpl blow, Player prey)
    {
        var (from, direction) = (Place, Direction(Place, prey.Place));
        var cast = BeginSkill(blow.Skill, direction);
        bool IsMarked(Vector2 place) => blow.Reaches(Turned(place - from, -direction));
        var meant = Room!.Players.Where(player => IsPrey(player) && IsMarked(player.Place)).ToArray();
        foreach (var player in Room.Players.Where(player => player == prey || player.Foe == this && IsPrey(player) && DistanceTo(player) < HintReach)) // whoever only passes by has no use for it
            player.Explain(blow);
        foreach (var player in Room.Players.OfType<ScriptedPlayer>().Where(player => IsMarked(player.Place)))
            if (blow.Kind == BlowKind.Listens)
                player.KeepStill(blow.Warning);
            else
                player.StepOut(place => !IsMarked(place), blow.Warning);
        (_mark, Listens) = (IsMarked, blow.Kind == BlowKind.Listens);
        World.After(blow.Warning, () =>
        {
            (_mark, Listens) = (null, false);
            if (IsDead || Room is null)
                return;
            var caught = Room.Players.Where(player => IsCaught(player, IsMarked, Foot));
            if (blow.Kind == BlowKind.Charges)
                Charge(blow, from, direction, cast, meant, caught);
            else
                StrikeAll(blow, blow.Skill, cast, meant, [.. caught.Where(player => blow.Kind != BlowKind.Listens || player.Stirs)]);
        });
    }

    void Charge(BlowTpl blow, Vector2 from, float direction, long cast, Player[] meant, IEnumerable<Player> caught)
    {
        var end = from + Turned(new(0, blow.Length), direction);
        var runs = Vector2.Distance(from, Room!.Ground.Reach(from, end));
        float Ahead(Player player) => Turned(player.Place - from, -direction).Y;
        // Between two who strike at each other no corner of a wall counts as a stone to stand behind.
        var struck = caught.Where(player => Ahead(player) <= runs + 1 || Reaches(player, from)).ToArray();
        StrikeAll(blow, blow.Skill, cast, meant, struck, runs / ChargingSpeed);
        if (struck.Length == 0)
            runs = Math.Min(runs, RunOfShoulders(from, end, blow.Width));
        var meetsStone = runs < blow.Length - 1;
        if (!IsCommon && struck.Any(player => !meetsStone || player.DistanceTo(from + Turned(new(0, runs), direction)) < EdgeOf(player))) // nobody is seen in a large body
            runs = Math.Clamp(struck.Min(player => Ahead(player) - EdgeOf(player)), 0, runs);
        UsualSpeed = ChargingSpeed;
        WalkTo(from + Turned(new(0, runs), direction));
        _nextThought = World.Time + runs / ChargingSpeed;
        if (meetsStone)
            World.After(runs / ChargingSpeed, () => Daze(hasMissed: struck.Length == 0));
    }

    /// <summary>When it has missed, a stone in its lane stops it also where it only meets that with a shoulder.</summary>
    float RunOfShoulders(Vector2 from, Vector2 end, float width)
    {
        var (ground, runs) = (Room!.Ground, Vector2.Distance(from, end));
        var ahead = Vector2.Normalize(end - from);
        foreach (var shoulder in (ReadOnlySpan<Vector2>)[new(ahead.Y, -ahead.X), new(-ahead.Y, ahead.X)])
            if (from + shoulder * width / 3 is var beside && ground.Reach(from, beside) == beside) // else it stands at a wall, and runs along it
                runs = Math.Min(runs, Vector2.Distance(beside, ground.Reach(beside, end + beside - from)));
        return runs;
    }

    /// <summary>After its warning a blow falls on all who are still where it showed.</summary>
    void StrikeMarked(BlowTpl blow, long cast, Player[] meant, Predicate<Vector2> mark)
    {
        _mark = mark;
        World.After(blow.Warning, () =>
        {
            _mark = null;
            if (IsDead || Room is null)
                return;
            StrikeAll(blow, blow.Skill, cast, meant, [.. Room.Players.Where(player => IsCaught(player, mark))]);
        });
    }

    /// <summary>Whoever is on his way out and all but there sees himself outside, and so does whoever has a foot on the edge.</summary>
    /// <param name="foot">So far within it his middle has to be.</param>
    bool IsCaught(Player player, Predicate<Vector2> mark, float foot = 0)
    {
        const float late = .25f;
        var (place, way) = (player.Place, player.Destination - player.Place);
        var isOut = player.IsMoving && !mark(place + way * Math.Min(1, player.Speed * late / way.Length()));
        return IsPrey(player) && !isOut && Array.TrueForAll([default, new(foot, 0), new(-foot, 0), new(0, foot), new Vector2(0, -foot)], step => mark(place + step));
    }

    /// <summary>Whoever has fallen begins anew, too, whatever it was that felled him.</summary>
    internal void Forgive(Player player) => _unanswered.Remove(player);

    /// <summary>
    /// A blow has fallen. Who takes one after the other soon takes the last; who has got away begins anew, and when all have, it may stumble.
    /// </summary>
    /// <param name="meant">Those who stood where it showed.</param>
    /// <param name="seconds">Until it stumbles.</param>
    void StrikeAll(BlowTpl blow, string skill, long cast, Player[] meant, Player[] struck, float seconds = 0)
    {
        if (blow.Kind != BlowKind.Listens && !NeedsRoom(blow)) // to stand still is no answer to the others, nor is to run after it
            foreach (var player in meant.Except(struck))
                _unanswered.Remove(player);
        foreach (var player in struck)
        {
            var before = _unanswered.GetValueOrDefault(player).Count;
            _unanswered[player] = (before + 1, blow);
            player.ExplainAgain(blow);
            player.StruckBy = blow;
            StrikeForShare(player, skill, cast, blow.Share * MathF.Pow(blow.Harder, before));
            player.StruckBy = null;
            if (blow.Harder > 1 && !player.IsDead)
                player.Notify(HitsHarder);
        }
        if (struck.Length > 0 && blow.Heals)
            Object.Set("HP", MaxHP);
        if (struck.Length == 0 && meant.Length > 0 && blow.Stumbles != "")
            World.After(seconds, () => Stumble(blow.Stumbles));
    }

    // What isn't a blow but wants an answer, too.

    void Change(BlowTpl blow, Player prey)
    {
        BeginSkill(blow.Skill, Direction(Place, prey.Place));
        prey.Explain(blow);
        AddBuff(blow.Becomes);
    }

    void LeapBack(BlowTpl blow, Player prey)
    {
        BeginSkill(blow.Skill, Direction(Place, prey.Place));
        prey.Explain(blow);
        UsualSpeed = LeapingSpeed;
        WalkTo(Place + Turned(new(0, blow.Hop), Direction(prey.Place, Place)));
        World.After(blow.Hop / LeapingSpeed, () =>
        {
            if (!IsDead && Room is not null)
                LookAt(prey.Place);
        });
    }

    /// <summary>It has met something harder than its head.</summary>
    void Daze(bool hasMissed)
    {
        Stumble(Dazed);
        if (hasMissed && !IsDead && Room is not null)
            TellWhoWatched();
    }

    /// <summary>It stands there for a while, and whoever has seen it coming may strike.</summary>
    void Stumble(string buff)
    {
        if (IsDead || Room is null)
            return;
        AddBuff(buff);
        _nextThought = World.Time + World.Tables.Get<BuffData>().GetTemplate(buff)!.Seconds;
        _nextBlow = Math.Max(_nextBlow, _nextThought + 2);
    }

    /// <summary>The fight takes its turn.</summary>
    void TakeTurn()
    {
        if (_turned.Count > 0 || World.Tables.Get<BossTurnData>().GetTemplate(Kind.ID, allowNull: true) is not { } turn || HP >= MaxHP * turn.Below)
            return;
        foreach (var player in Room!.Players.Where(player => IsPrey(player) && DistanceTo(player) < HintReach).ToArray())
        {
            _turned.Add(player);
            player.AddBuff(turn.Buff);
            player.Notify(turn.Begins);
        }
    }

    void EndTurn()
    {
        if (World.Tables.Get<BossTurnData>().GetTemplate(Kind.ID, allowNull: true) is not { } turn)
            return;
        foreach (var player in _turned.Where(player => player.HasBuff(turn.Buff)))
            player.EndBuff(turn.Buff);
        _turned.Clear();
        if (IsDead)
            foreach (var player in _fighters.Where(player => player.Room == Room))
                player.Notify(turn.Ends);
    }

    static Vector2 Turned(Vector2 way, float direction)
    {
        var (sin, cos) = MathF.SinCos(direction);
        return new(way.X * cos + way.Y * sin, way.Y * cos - way.X * sin);
    }
}
