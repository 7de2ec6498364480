/*
 * Drives a bull home from a spot where its own fence is in the way, and expects it to arrive
 * within a few pushes.
 */
namespace Vela.Server.Tests;

public partial class GameTests // the bull
{
    [Test]
    public void ABullThatStandsBeforeItsOwnFenceFindsTheWayRound()
    {
        const int kind = 620010, pen = 620010, mostPushes = 4;
        Play("Ann");
        var role = Find("Ann");
        var places = _server.World.Tables.Get<TargetPositionData>();
        var home = new Vector2(places.GetTemplate(pen)!.PosX, places.GetTemplate(pen)!.PosZ);
        var drive = new BullDrive(role, kind, places.GetTemplate(pen)!, places.GetTemplate(pen + 11)!, 600);
        var bull = role.Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.ID == kind);
        bull.Put(new(25.9f, -20.7f));
        for (var push = 0; push < mostPushes && role.World.BullDrives.Count > 0; push++)
        {
            // Ann stands 3 behind the bull, seen from home, and drives it 10 straight towards
            // home, so the way round has to come from the drive. The drive leaves BullDrives on
            // arrival, which ends the loop early.
            role.Put(bull.Place + Vector2.Normalize(bull.Place - home) * 3);
            Assert.That(drive.Drive(role, bull.Place + Vector2.Normalize(home - bull.Place) * 10));
            Run(4);
        }
        Assert.That(role.World.BullDrives, Is.Empty, "it is home");
    }
}
