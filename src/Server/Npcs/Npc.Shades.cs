namespace Vela.Server;

public sealed partial class Npc // a blow from behind
{
    /// <summary>So far behind somebody a shade stands.</summary>
    const float ShadeDistance = 1.25f;
    /// <summary>How long it takes to lie down again.</summary>
    const double SecondsToSink = .9;

    /// <summary>
    /// It is a light, and where the shadow of each who fights it would fall, somebody dark gets up and strikes. One step towards the light
    /// is enough.
    /// </summary>
    void RaiseShades(BlowTpl blow, Player prey)
    {
        var cast = BeginSkill(blow.Skill, Direction(Place, prey.Place));
        var shades = new List<Vector2>();
        var meant = Room!.Players.Where(player => player == prey || IsFighter(player)).ToArray();
        foreach (var player in meant)
        {
            player.Explain(blow);
            var away = Direction(Place, player.Place);
            var shade = Add(Room, blow.Shade, player.Place + Turned(new(0, ShadeDistance), away), away + MathF.PI);
            shades.Add(shade.Place);
            _helpers.Add(shade);
            World.After(blow.Warning + SecondsToSink, shade.Vanish);
        }
        foreach (var friend in Room.Players.OfType<ScriptedPlayer>().Where(friend => Reaches(friend.Place)))
            friend.StepOut(place => !Reaches(place), blow.Warning);
        StrikeMarked(blow, cast, meant, Reaches);

        bool Reaches(Vector2 place) => shades.Exists(shade => Vector2.Distance(shade, place) <= blow.Outer);
    }
}
