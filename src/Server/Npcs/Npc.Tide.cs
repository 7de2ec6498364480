namespace Vela.Server;

public sealed partial class Npc // a blow that draws people to it
{
    /// <summary>So far from whoever strikes an eddy opens, to one side of its prey: who only goes back to strike stands in it, too.</summary>
    const float EddyDistance = 3, EddyTurn = 1.1f;
    const float DrawingSpeed = 13;
    /// <summary>Nobody stands exactly where it breaks: there is a shorter way out.</summary>
    const float FromMiddle = 1.6f;

    /// <summary>It draws all who are near to one spot, and breaks there. Whoever runs at once gets out.</summary>
    void Draw(BlowTpl blow, Player prey)
    {
        var direction = Direction(Place, prey.Place);
        var cast = BeginSkill(blow.Skill, direction);
        var spot = Place;
        if (blow.Eddy != 0)
        {
            var turn = World.Random.Next(2) == 0 ? EddyTurn : -EddyTurn;
            var eddy = Add(Room!, blow.Eddy, Place + Turned(new(0, EddyDistance), direction + turn));
            _helpers.Add(eddy);
            spot = eddy.Place;
            World.After(blow.Warning + SecondsToSink, eddy.Vanish);
        }
        var meant = Room!.Players.Where(player => IsPrey(player) && DistanceTo(player) <= blow.Draws).ToArray();
        foreach (var player in meant)
        {
            player.Explain(blow);
            var distance = Vector2.Distance(player.Place, spot);
            if (distance > FromMiddle)
                player.Push(spot + (player.Place - spot) * (FromMiddle / distance), DrawingSpeed);
            if (player is ScriptedPlayer friend)
                World.After(distance / DrawingSpeed, () => friend.StepOut(place => !Reaches(place), blow.Warning - distance / DrawingSpeed));
        }
        StrikeMarked(blow, cast, meant, Reaches);

        bool Reaches(Vector2 place) => Vector2.Distance(spot, place) <= blow.Outer;
    }
}
