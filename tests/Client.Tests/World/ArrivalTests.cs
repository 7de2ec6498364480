namespace Vela.Client.Tests.World;

/// <summary>The places where players come into scenes.</summary>
public class ArrivalTests : InWorldTests
{
    /// <summary>Where the camera stood within a house it would be pulled into the role's back. Some look ahead, and sides at each other.</summary>
    [Test]
    public void TheCameraHasRoomBehindWhoeverComesIn()
    {
        const float focus = .9f, body = 1; // a step below the breast at which it looks
        var places = 0;
        Assert.Multiple(() =>
        {
            foreach (var arrivals in TemplateManager.GetTemplateData<SceneBornPosData>()!.GetData())
            {
                var scene = SceneData.GetTpl(arrivals.SceneId)!;
                Config.sceneABPath = "scenes/" + scene.Resource;
                Assert.That(NavGrid.LoadZipedNavGrid(scene.ID), Is.True, $"{scene.Resource}");
                foreach (var arrival in arrivals.PositionList)
                {
                    var place = UtilTools.ParseVector3(arrival.sPos);
                    Assert.That(NavGrid.GetSortedCellInWorld(place, out var surfaces), Is.Positive, $"{scene.ID} {arrival.sPos}");
                    place.Y = surfaces[0].y + focus;
                    foreach (var direction in (float[])[0, MathF.Atan2(-place.X, -place.Z) * 180 / MathF.PI])
                    {
                        var view = Rotation.FromEuler(UtilTools.ParseVector3(scene.offsetRot) + new Vector3(0, direction, 0));
                        Assert.That(NavGrid.PositionInClosedSolid(place + Vector3.Transform(UtilTools.ParseVector3(scene.offsetPos), view), body), Is.False, $"{scene.ID} {arrival.sPos}, looking to {direction:F0}");
                        places++;
                    }
                }
            }
        });
        Assert.That(places, Is.GreaterThan(50));
    }
}
