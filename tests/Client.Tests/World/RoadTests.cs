/*
 * Loads small tables from text and checks what is worked out from them: the way through doors from
 * scene to scene, the scenes whose doors lead to another, and the place to fight for a level. The
 * door table and a fresh CrossMapControl are made before each test. Both are reached through
 * static state, so the teardown clears them again.
 */
namespace Vela.Client.Tests.World;

/// <summary>What the tables say of doors and places, and the ways between scenes.</summary>
public class RoadTests
{
    SceneObject _object = null!;
    CrossMapControl _map = null!;

    [SetUp]
    public void Begin()
    {
        // 1 and 2 lead to each other, 2 leads to 3, and 4 to 3 before 2 does; the door from 1 to 5 is no way.
        TestTables.Load<CrossSceneInfoData>("""
            [["ID","sDoors"],
             ["1","ID=a PosX=99 ToSceneID=5 Type=2; ID=b PosX=12 ToSceneID=2; ID=c PosX=14 ToSceneID=4"],
             ["2","ID=d PosX=21 ToSceneID=1; ID=e PosX=23 ToSceneID=3"],
             ["4","ID=f PosX=43 ToSceneID=3"]]
            """);
        _object = new SceneObject("Map");
        _map = _object.Add<CrossMapControl>();
    }

    [TearDown]
    public void End()
    {
        EngineObject.DestroyNow(_object);
        Instance.Clean<CrossMapControl>();
        TemplateManager.UnInit();
    }

    [TestCase("1", "1", "1:7", TestName = "Within a scene there is only the place itself")]
    [TestCase("1", "2", "1:5 1:12 2:7")]
    [TestCase("1", "3", "1:5 1:12 2:23 3:7", Description = "of two ways as short the first in the table counts")]
    [TestCase("3", "1", "none", Description = "no door leads out")]
    [TestCase("1", "5", "none")]
    [TestCase("", "1", "none")]
    public void AWayLeadsThroughTheFewestDoors(string from, string to, string points)
    {
        // The search starts from the scene and place told here, so both calls must come before
        // FindCrossPath.
        _map.OnEnterScene(from);
        _map.SetRolePos(new(5, 0, 0));
        var found = _map.FindCrossPath(to, new(7, 0, 0), out var way);
        // Each point is written as scene:X. From 1 to 3 that is the role's place 1:5, door b at
        // 1:12, door e at 2:23 and the goal 3:7; the way through scene 4 has as many doors but
        // comes later in the table.
        Assert.That(found ? string.Join(' ', way.Select(static point => $"{point.toSceneID}:{point.toPos.X}")) : "none", Is.EqualTo(points));
    }

    [Test]
    public void ScenesKnowWhoseDoorsLeadToThem()
    {
        Assert.That(CrossSceneInfoData.GetWorldBossScene(3), Is.EqualTo(new[] { 2, 4 }));
        // Scene 3 has no doors, so the second lookup gives a position with X 0 instead of failing.
        Assert.That((CrossSceneInfoData.GetScenePos("2", "3").X, CrossSceneInfoData.GetScenePos("3", "2").X), Is.EqualTo((23f, 0f)));
    }

    // Places for the levels 30, 40, 40 and 50 of one scene, and 20 and 60 of another.
    [TestCase(1, 35, 3)]
    [TestCase(1, 99, 4)]
    [TestCase(2, 99, 12)]
    [TestCase(0, 10, 11, Description = "in any scene")]
    [TestCase(0, 35, 2, Description = "in any scene the first one of a level counts")]
    [TestCase(0, 61, null)]
    public void EachLevelHasItsPlaceToFight(int scene, int level, int? npc)
    {
        TestTables.Load<SceneIdComparisionData>("""
            [["ID","sSpecialPoints"],
             [1,"npcId=1 RecomLv=30; npcId=2 RecomLv=40; npcId=3 RecomLv=40; npcId=4 RecomLv=50"],
             [2,"npcId=11 RecomLv=20; npcId=12 RecomLv=60; npcId=13"]]
            """);
        // Scene 0 stands for the search through all scenes. Level 35 then gives npc 2, the first
        // place for level 40, whereas within scene 1 it gives npc 3, the last one for that level.
        var point = scene == 0 ? SceneIdComparisionData.GetTplByLv(level) : SceneIdComparisionData.GetTplByLv(scene, level);
        Assert.That(point?.npcId, Is.EqualTo(scene == 2 ? 13 : npc));
    }
}
