/*
 * Checks the ground of the scenes: that the places named in the tables can be reached, that a door
 * sends people on facing the right way, and that walkers keep out of lakes. Places gathers the
 * positions, reading the rows through Table, and the first test looks for a way to them on the
 * navigation grids. The other tests walk or ask for ways in rooms of the running server, by way of
 * its console lines and the room's Ground.
 */
namespace Vela.Server.Tests;

public partial class GameTests
{
    /// <summary>Whoever is sent somewhere, and whoever waits there, meets on ground to which a way leads.</summary>
    [Test]
    public void WaysLeadToAllPlaces()
    {
        var (lost, found) = (new List<string>(), new List<NavGridIndex>());
        // Grouped by scene because NavGrid is shared and set by Use: a grid is loaded once, and
        // the places of its scene are tried from the first birth position.
        foreach (var scene in Places().GroupBy(static place => place.Scene))
        {
            NavGrid.Use(NavGridCells.Read(NavGrid.ReadPacked($"assets/data/scenes/{Table<SceneData>().GetTemplate(scene.Key)!.Resource}/navgrid.bytes.ab")));
            var start = UtilTools.ParseVector3(Table<SceneBornPosData>().GetTemplate(scene.Key)!.PositionList[0].sPos);
            foreach (var (name, _, at) in scene)
                if (NavGrid.FindPathSync(start, at, agentHeight: 1.8f, agentRadius: .5f, ref found, limitArea: 0) <= 0)
                    lost.Add($"{name}: {at.X} {at.Z} in scene {scene.Key}");
        }
        // Stands before the assertion, which would throw and leave the grid loaded.
        NavGrid.UnloadNavGrid();
        Assert.That(lost, Is.Empty);
    }

    /// <summary>The tower of Nevermorrow stands in the north of its gate, wherever one has walked before.</summary>
    [Test]
    public void WhoeverComesThroughADoorHasItBehind()
    {
        const int fourbell = 15, nevermorrow = 16;
        var ann = Play("Ann");
        Line(ann, "level 30");
        Line(ann, $"scene {fourbell}");
        Run();
        ann.Requester.OnReady();
        var door = Table<CrossSceneInfoData>().GetTemplate($"{fourbell}")!.Doors.Single(static door => door.ToSceneID == $"{nevermorrow}");
        // She starts 5 to the side and walks into the door along X, so the direction checked below
        // has to come from the door and not from her walk.
        Body(ann).Put(new(door.PosX - 5, door.PosZ));
        Body(ann).WalkTo(new(door.PosX, door.PosZ));
        Run(2);
        Assert.That((Body(ann).Room!.Kind.ID, Body(ann).Object.GetOrient()), Is.EqualTo((nevermorrow, 0f)).Within(.1f));
    }

    [Test]
    public void NobodyStrollsThroughALake()
    {
        var ann = Play("Ann");
        Line(ann, $"scene {Tarn}");
        Run();
        ann.Requester.OnReady();
        var room = Body(ann).Room!;
        foreach (var name in (string[])["One", "Two", "Three", "Four", "Five", "Six"])
            ScriptedPlayer.Add(room, name, job: 4, sex: 1, level: 30);
        var (wet, seconds, walked) = (0, 600, 0f);
        for (var i = 0; i < seconds; i++)
        {
            var before = room.Players.OfType<ScriptedPlayer>().ToDictionary(static one => one, static one => one.Place);
            Run(1);
            walked += before.Sum(static one => Vector2.Distance(one.Key.Place, one.Value));
            // Counts each walker who stands in water at the end of a second, flyers left out. Six
            // walkers make 3600 looks in 600 seconds, and the limit of .2 allows fewer than 120
            // wet ones.
            wet += before.Keys.Count(one => !one.IsFlying && !room.Ground.IsDry(one.Place));
        }
        // Without this the test would also pass if all six stood still.
        Assert.That(walked, Is.GreaterThan(seconds));
        Assert.That((float)wet / seconds, Is.LessThan(.2f)); // of six; a fight may end with wet feet
    }

    [Test]
    public void WhoeverComesToSomebodyGoesAroundLakes()
    {
        var ann = Play("Ann");
        Line(ann, $"scene {Tarn}");
        Run();
        var (ground, gate) = (Body(ann).Room!.Ground, new Vector2(-1.6f, -41));
        foreach (var begin in (ReadOnlySpan<Vector2>)[new(-20, 0), new(22, -20), new(-3, 23)])
        {
            var place = ground.Nearest(begin, dry: true);
            for (var corners = 0; place != gate && corners < 30; corners++)
            {
                // Around gives the next corner on the way. If it gives none, the place stays the
                // same, the 30 rounds run out and the last assertion fails.
                var next = ground.Around(place, gate) ?? place;
                // Reach has to come within half a unit of the corner, so each leg must be dry in a
                // straight line.
                Assert.That(Vector2.Distance(ground.Reach(place, next, dry: true), next), Is.LessThan(.5f));
                place = next;
            }
            Assert.That(place, Is.EqualTo(gate), $"from {begin}");
        }
    }

    T Table<T>() where T : TemplateData, new() => _server.World.Tables.Get<T>();

    IEnumerable<(string Name, int Scene, Vector3 At)> Places()
    {
        // Spawns are given the height 0, whereas the other tables bring their own.
        foreach (var row in Table<SpawnData>().GetAll())
            yield return ($"Spawn {row.ID}", row.Scene, new(row.X, 0, row.Z));
        foreach (var row in Table<TargetPositionData>().GetAll())
            yield return ($"TargetPosition {row.ID}", row.SceneID, new(row.PosX, row.PosY, row.PosZ));
        foreach (var row in Table<SceneFuncNpcData>().GetAll())
            yield return ($"SceneFuncNpc {row.No}", row.SceneID, new(row.x, row.y, row.z));
        foreach (var row in Table<NightCityPointData>().GetAll())
            yield return ($"NightCityPoint {row.ID}", row.SceneID, row.flagPos);
        foreach (var row in Table<SceneBornPosData>().GetAll())
            foreach (var place in row.PositionList)
                yield return ($"SceneBornPos {place.Index}", row.SceneId, UtilTools.ParseVector3(place.sPos));
        foreach (var door in Table<CrossSceneInfoData>().GetAll().SelectMany(static row => row.Doors))
        {
            // A door counts twice: where one goes in, in its own scene, and where one comes out,
            // in the scene it leads to.
            yield return ($"Door {door.ID}", int.Parse(door.SceneID), door.Position);
            yield return ($"Behind door {door.ID}", int.Parse(door.ToSceneID), door.ToPostion);
        }
    }
}
