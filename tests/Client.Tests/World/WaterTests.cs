/*
 * Covers how water settings are read from bytes, how surfaces share one mesh, and how ripple rings
 * are used again. The first test writes its own bytes; the other two make live scene objects and
 * move time on by hand with Loop.Frame. Those two destroy what they made, since mesh and rings
 * outlast a single object.
 */
namespace Vela.Client.Tests.World;

public class WaterTests
{
    [Test]
    public void AFileMayTellHowClearItIs()
    {
        // Without alpha the string "Depth" follows the floats directly, so the reader must not
        // take its bytes for the marker 10015; alpha is then 1.
        byte[] File(bool withAlpha)
        {
            var file = new MemoryStream();
            var to = new BinaryWriter(file);
            to.Write(7);
            foreach (var number in (float[])[12, 1, 2, 3, 4, .05f, 0, 0, 0, 1, 2, .5f]) // height, speeds, scale, colour, depths
                to.Write(number);
            if (withAlpha)
            {
                to.Write(10015);
                to.Write(.6f);
            }
            foreach (var path in (string[])["Depth", "", "Waves"])
                to.Write(path);
            return file.ToArray();
        }
        foreach (var (withAlpha, alpha) in ((bool, float)[])[(true, .6f), (false, 1)])
        {
            var water = new WaterData().Read(new(new MemoryStream(File(withAlpha))));
            Assert.That((water.height, water.waveSpeed.W, water.waterVisibleDepth, water.alpha, water.depthMapPath, water.waterBumpMapPath), Is.EqualTo((12f, 4f, 2f, alpha, "Depth", "Waves")));
        }
    }

    [Test]
    public void TheLastSurfaceTakesTheSharedMesh()
    {
        var (first, second) = (Water.CreateWaterGameObject(), Water.CreateWaterGameObject(new() { height = 5, waterDiffValue = 1 }));
        var mesh = first.sceneObject.Get<MeshRenderer>()!.mesh;
        Assert.That(second.sceneObject.Get<MeshRenderer>()!.mesh, Is.SameAs(mesh));
        // The limit lies at height minus waterDiffValue, 5 - 1 = 4, so 3.9 is under water and 4.1
        // is not.
        Assert.That((second.Underwater(3.9f), second.Underwater(4.1f)), Is.EqualTo((true, false)));
        EngineObject.DestroyNow(first.sceneObject);
        Assert.That(mesh.IsAlive(), Is.True, "another one still shows it");
        second.Destroy();
        Loop.Frame(.02f);
        Assert.That(mesh.IsAlive(), Is.False);
        EngineObject.DestroyNow(second.sceneObject);
    }

    [Test]
    public void ARingIsThereForAMomentAndThenServesAgain()
    {
        const int steps = 36;
        var ring = Ripple.CreateRippleGameObject(default);
        for (var i = 0; i < steps; i++)
            Loop.Frame(1 / 30f);
        // After 36 frames, 1.2 seconds, the scale is near 1 + 36 * .08 = 3.88; the tolerance of
        // .21 allows for between two and three steps.
        Assert.That((ring.sceneObject.activeSelf, ring.scale), Is.EqualTo((true, 1 + steps * .08f)).Using<(bool, float)>(static (a, b) => a.Item1 == b.Item1 && Math.Abs(a.Item2 - b.Item2) <= .21f));
        Loop.Frame(1 / 30f);
        Loop.Frame(1 / 30f);
        Assert.That(ring.sceneObject.activeSelf, Is.False);
        var next = Ripple.CreateRippleGameObject(Vector3.One);
        Assert.That(next, Is.SameAs(ring));
        Assert.That(next.transform.position, Is.EqualTo(Vector3.One));
        EngineObject.DestroyNow(ring.sceneObject);
    }
}
