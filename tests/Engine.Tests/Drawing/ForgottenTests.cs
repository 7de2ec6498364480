using System.Runtime.CompilerServices;

namespace Vela.Engine.Tests;

public class ForgottenTests
{
    [SetUp]
    public void BeginAtNought() => Clock.UseSteps(DateTime.UnixEpoch);

    [TearDown]
    public void GoOn() => Clock.UseRealTime();

    /// <summary>Templates share pictures and meshes with whatever was made of them, so nobody can say when to unload them.</summary>
    [Test]
    public void TheCardLetsGoOfWhatNobodyHoldsAnyMore()
    {
        TestWindow.Open();
        new SceneObject("Camera").Add<Camera>().transform.position = new(0, 0, -5);
        var (mesh, texture, id) = DrawAndForget();
        // What was drawn together stays known for a while, in case it comes back.
        for (var frame = 1; frame <= 1000 && texture.IsAlive; frame++)
        {
            Loop.Frame(.1f);
            if (frame % 500 != 0)
                continue;
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Loop.Frame(.1f);
        Assert.That((mesh.IsAlive, texture.IsAlive, GraphicsDevice.Current!.Gl.IsTexture(id)), Is.EqualTo((false, false, false)));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static (WeakReference Mesh, WeakReference Texture, uint Id) DrawAndForget()
    {
        var texture = new Texture(2, 2);
        var thing = new SceneObject("Thing").Add<MeshRenderer>();
        (thing.mesh, thing.sharedMaterial) = (EngineObject.Copy(Shapes.Quad), new Material { mainTexture = texture });
        Loop.Frame(.1f);
        var id = texture.OnCard(GraphicsDevice.Current!).Id;
        Assert.That(GraphicsDevice.Current!.Gl.IsTexture(id));
        var mesh = new WeakReference(thing.mesh);
        EngineObject.DestroyNow(thing.sceneObject);
        return (mesh, new(texture), id);
    }
}
