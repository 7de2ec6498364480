/*
 * Checks the capture of the screen into TGA files, first as a timed sequence and then as a single
 * image. StartCopy only begins the work; the images are written as the loop runs its frames, and
 * the settings of camera and fog are back when the sequence is over.
 */
namespace Vela.Client.Tests.App;

public class CopyScreenTests
{
    readonly string _folder = Directory.CreateTempSubdirectory("vela-captures-").FullName;

    [OneTimeTearDown]
    public void Clean() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ASequenceEndsByItselfAndLeavesTheSceneAsItWas()
    {
        // Drawing needs a window; an open one is used again, otherwise a small hidden one is
        // opened.
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        var eye = new SceneObject("Eye").Add<Camera>();
        Atmosphere.fog = true;
        var copy = eye.sceneObject.Add<CopyScreen>();
        (copy.targetPath, copy.frameRate, copy.copyDuring) = (_folder, 30, .1f);
        // 0.1 seconds at 30 images a second make three files. Five frames are run, so a sequence
        // that did not stop would leave more.
        copy.StartCopy(copy.copyDuring);
        for (var i = 0; i < 5; i++)
            Loop.Frame(1 / 30f);
        Assert.That(Directory.GetFiles(_folder).Select(Path.GetFileName).Order(), Is.EqualTo(new[] { "cap_screen001.tga", "cap_screen002.tga", "cap_screen003.tga" }));
        // A TGA header has 18 bytes; the pixels follow it.
        Assert.That(File.ReadAllBytes(Path.Combine(_folder, "cap_screen001.tga"))[18..].All(static value => value == 0), "an empty scene has a clear ground");
        Assert.That((copy.startCopy, eye.clear, eye.shadows, Atmosphere.fog), Is.EqualTo((false, CameraClear.Sky, true, true)));

        // A negative duration takes one image, whose name has no number.
        copy.StartCopy(-1);
        Loop.Frame(1 / 30f);
        Loop.Frame(1 / 30f);
        Assert.That(File.Exists(Path.Combine(_folder, "cap_screen.tga")) && !copy.startCopy);
    }
}
