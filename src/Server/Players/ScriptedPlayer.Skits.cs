/*
 * Acts out short scenes between scripted players where somebody real can watch. BeginSkit picks
 * one whose spot lies in the room near a client, finds a free player for each name in its lines,
 * and gives all of them the same Skit. From then on each actor's Tick calls Go: at first everyone
 * walks to his own place, then the first of the cast alone moves the lines on. End releases the
 * cast through Leave and sets when the next search may begin. AnswerGesture stands apart from this
 * and lets free players nearby return a gesture.
 */
namespace Vela.Server;

/// <summary>A little scene that scripted players act where somebody can watch it; its lines are rows of <see cref="SkitLineData"/>.</summary>
public sealed class SkitTpl : ITemplate<int>
{
    public int ID, Scene;
    public float X, Z;

    public int GetKey() => ID;
}

public sealed class SkitData : TemplateDict<int, SkitTpl>;

public sealed class SkitLineTpl : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SkitData))] public int Skit;
    /// <summary>The name of a scripted player. All who have a line take part.</summary>
    public string Who = "";
    /// <summary>A gesture.</summary>
    [TemplateReference(typeof(SkillMainData))] public string Does = "";
    public string Says = "";

    public int GetKey() => ID;
}

public sealed class SkitLineData : TemplateDict<int, SkitLineTpl>;

public sealed partial class World
{
    /// <summary>
    /// World time before which nobody looks for a skit; a search moves it on by 5 seconds, the end
    /// of a skit by 45 to 90.
    /// </summary>
    internal double NextSkit { get; set; } = 20;
}

/// <summary>A skit that goes on: its people come together, and then each has his lines.</summary>
sealed class Skit
{
    /// <summary>
    /// All three are seconds: LongestWay is the time allowed for gathering, not a distance.
    /// </summary>
    const double LongestWay = 16, SecondsOfLine = 2.4, SecondsOfLetter = .055;
    const float Apart = .95f, There = .7f;

    readonly World _world;
    readonly ScriptedPlayer[] _cast;
    readonly SkitLineTpl[] _lines;
    readonly Vector2 _middle;
    /// <summary>Where each of them stands: beside whatever lies there.</summary>
    readonly Vector2[] _places;
    readonly double _patience;
    int _line;
    double _next;

    public Skit(World world, SkitTpl kind, SkitLineTpl[] lines, ScriptedPlayer[] cast)
    {
        (_world, _lines, _cast, _middle) = (world, lines, cast, new(kind.X, kind.Z));
        _patience = world.Time + LongestWay;
        // PlaceOf reads _cast and _middle, so they must be set before this.
        _places = [.. cast.Select((one, index) => one.Room!.Ground.Nearest(PlaceOf(index), dry: true))];
    }

    /// <summary>
    /// Spreads the cast evenly on a circle: two of them get (0, .95) and (0, -.95) from the middle,
    /// 1.9 apart and face to face.
    /// </summary>
    Vector2 PlaceOf(int index) => _cast.Length == 1 ? _middle : _middle + Apart * new Vector2(MathF.Sin(MathF.Tau * index / _cast.Length), MathF.Cos(MathF.Tau * index / _cast.Length));

    /// <summary>One of them does its part.</summary>
    public void Go(ScriptedPlayer actor)
    {
        var index = Array.IndexOf(_cast, actor);
        // Tick doesn't bring a dead actor here, so the others notice for him. Patience counts only
        // until the first line; a skit that has begun isn't cut short by it.
        if (_cast.Any(static one => one.IsDead || one.Room is null) || _line == 0 && _world.Time > _patience)
        {
            End();
            return;
        }
        if (_line == 0 && actor.DistanceTo(_places[index]) > There)
        {
            actor.Approach(_places[index], dry: true);
            return;
        }
        // Only the first actor goes past this, or lines would be spoken once per actor. Places
        // matter only before the first line.
        if (index != 0 || _world.Time < _next || !_cast.Index().All(one => _line > 0 || one.Item.DistanceTo(_places[one.Index]) <= There))
            return;
        // Reached only after _next, so the last line gets its full time too.
        if (_line == _lines.Length)
        {
            End();
            return;
        }
        if (_line == 0 && _cast.Length > 1)
            foreach (var one in _cast)
                one.LookAt(_middle);
        var line = _lines[_line++];
        // Never null, since BeginSkit casts everyone whom a line names.
        var speaker = Array.Find(_cast, one => one.Name == line.Who)!;
        if (line.Does.Length > 0)
            speaker.BeginSkill(line.Does, speaker.Object.GetOrient());
        if (line.Says.Length > 0)
        {
            // Marks the words as said, so IsFresh keeps skits with this line away for an hour.
            _world.SmallTalk[line.Says] = _world.Time;
            speaker.Say(ChatType.Scene, line.Says);
        }
        // Twenty letters take 2.4 + 20 * .055 = 3.5 seconds; a mere gesture takes 2.4.
        _next = _world.Time + SecondsOfLine + SecondsOfLetter * line.Says.Length;
    }

    void End()
    {
        foreach (var one in _cast)
            one.Leave(this);
        _world.NextSkit = _world.Time + 45 + 45 * _world.Random.NextDouble();
    }
}

public sealed partial class ScriptedPlayer // little scenes, and good manners
{
    const float Audience = 26;

    Skit? _skit;

    internal void Leave(Skit skit)
    {
        if (_skit == skit)
            _skit = null;
    }

    /// <summary>
    /// Being in a team is no hindrance unless a real player leads it.
    /// </summary>
    bool IsFree => _skit is null && Abduction is null && !IsDead && !IsFlying && Object.Int("FightState") != 1 && Team?.Leader is null or ScriptedPlayer;

    /// <summary>Now and then some of them have something to settle, where a real player sees it.</summary>
    void BeginSkit()
    {
        if (World.Time < World.NextSkit || Room!.Run is not null)
            return;
        // Set before searching, so that a search without result isn't repeated by every scripted
        // player at each thought.
        World.NextSkit = World.Time + 5;
        var room = Room;
        var near = World.Tables.Get<SkitData>().QueryAll(skit => skit.Scene == room.Kind.ID &&
            room.Players.Any(player => player.HasClient && !player.WatchesFilm && player.DistanceTo(new Vector2(skit.X, skit.Z)) < Audience)).ToArray();
        World.Random.Shuffle(near);
        foreach (var skit in near)
        {
            // The order of IDs is the order of play, and whoever speaks first becomes the one who
            // drives the skit.
            var lines = World.Tables.Get<SkitLineData>().QueryAll(line => line.Skit == skit.ID).OrderBy(static line => line.ID).ToArray();
            var names = lines.Select(static line => line.Who).Distinct().ToArray();
            var cast = names.Select(name => room.Players.OfType<ScriptedPlayer>().FirstOrDefault(one => one.Name == name && one.IsFree)) // two may share a name
                .OfType<ScriptedPlayer>().ToArray();
            // A name without a free player drops out of the cast, so the lengths differ and the
            // skit is passed over.
            if (cast.Length != names.Length || lines.Any(static line => IsChinese(line.Says)) != World.SpeaksChinese || !lines.All(line => IsFresh(line.Says)))
                continue;
            var run = new Skit(World, skit, lines, cast);
            foreach (var one in cast)
            {
                (one._skit, one._prey) = (run, null);
                if (one.IsRiding)
                    one.Dismount();
            }
            return;
        }
    }

    /// <summary>Whoever makes a gesture gets it back from those around.</summary>
    internal static void AnswerGesture(Player by, string gesture)
    {
        const float sight = 9;
        const int most = 3;
        foreach (var other in by.Room!.Players.OfType<ScriptedPlayer>().Where(other => other.IsFree && !other.IsRiding && other.DistanceTo(by) < sight).OrderBy(by.DistanceTo).Take(most))
        {
            other.Stand();
            other.LookAt(by.Place);
            // Longer than the delay of at most 2.2 seconds below, so that it doesn't stroll off
            // before it has answered.
            other._nextThought = by.World.Time + 5;
            by.World.After(1 + 1.2 * by.World.Random.NextDouble(), () =>
            {
                if (!other.IsDead && other.Room is not null)
                    other.BeginSkill(gesture, other.Object.GetOrient());
            });
        }
    }
}
