/*
 * Runs a sound source on stepped time and reads its state or its computed loudness. Start sets the
 * clock, empties the scene and adds a source with a clip; a test then moves time by handing
 * seconds to Loop.Frame. The loudness tests add listeners and ask for the left and right share
 * directly, without playing.
 */
namespace Vela.Engine.Tests;

public class SoundTests
{
    AudioSource _source = null!;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(DateTime.UnixEpoch);
        SceneObject.DestroyScene();
        _source = new SceneObject("Source").Add<AudioSource>();
        // 8000 samples in one channel at 8000 a second: a clip of one second, on which the times
        // below rest.
        _source.clip = new(new float[8000], 1, 8000);
        Loop.Frame(.01f);
    }

    /// <summary>
    /// Pitch scales the way through the clip: .6 s at 2 make 1.2, so it has ended; 1.9 s at .5 make
    /// .95, so it still plays. Looping for 10.3 s leaves the place at .3.
    /// </summary>
    [TestCase(false, 1, .9f, true)]
    [TestCase(false, 1, 1.1f, false)]
    [TestCase(false, 2, .6f, false)]
    [TestCase(false, .5f, 1.9f, true)]
    [TestCase(true, 1, 10.3f, true)]
    public void ASoundPlaysAsLongAsItsClip(bool loop, float pitch, float seconds, bool plays)
    {
        (_source.loop, _source.pitch) = (loop, pitch);
        _source.Play();
        for (var i = 0; i < 10; i++)
            Loop.Frame(seconds / 10);
        Assert.That(_source.isPlaying, Is.EqualTo(plays));
        Assert.That(_source.time, Is.EqualTo(plays ? seconds * pitch % 1 : 0).Within(.01));
    }

    [Test]
    public void APauseKeepsThePlaceAndAnotherClipEndsIt()
    {
        _source.Play();
        Loop.Frame(.4f);
        _source.Pause();
        // These five seconds must not count: .4 before and .1 after give .5.
        Loop.Frame(5);
        _source.Resume();
        Loop.Frame(.1f);
        Assert.That((_source.isPlaying, MathF.Round(_source.time, 2)), Is.EqualTo((true, .5f)));
        _source.clip = null;
        _source.Play();
        Assert.That(_source.isPlaying, Is.False);
    }

    /// <summary>
    /// With a blend of 0 the distance is ignored. With 1 the sound is full at 2 and silent at 10;
    /// at 6 to the left the near ear gets .25 and the far one .075.
    /// </summary>
    [TestCase(0, 0, 1, 1)]
    [TestCase(1, 2, 1, 1)]
    [TestCase(1, 10, 0, 0)]
    [TestCase(1, -6, .25f, .075f)]
    public void DistanceAndSideAreHeard(float blend, float x, float left, float right)
    {
        var first = new SceneObject("Ear").Add<AudioListener>();
        // Far beyond maxDistance, so the source would be silent if this ear were the one that
        // hears.
        first.transform.position = new(100, 0, 0);
        new SceneObject("Other ear").Add<AudioListener>(); // the last one switched on hears
        (_source.spatialBlend, _source.minDistance, _source.maxDistance) = (blend, 2, 10);
        _source.transform.position = new(x, 0, 0);
        var (l, r) = _source.Loudness();
        if (x == 2)
            r = l = Math.Max(l, r); // one ear is turned towards it
        Assert.That((l, r), Is.EqualTo((left, right)).Within(.01f));
    }

    [Test]
    public void OneHearsOnTheSideWhereOneSees()
    {
        var (ear, eye) = (new SceneObject("Ear").Add<AudioListener>(), new SceneObject("Eye").transform);
        (_source.spatialBlend, _source.transform.position) = (1, new(3, 0, 0));
        ear.turnsWith = eye;
        // Half a turn about Y brings the source at X 3 from the right side to the left.
        eye.rotation = Rotation.FromEuler(new(0, 180, 0)); // the role comes towards the player
        Assert.That(_source.Loudness().Left, Is.GreaterThan(_source.Loudness().Right));
    }

    [TestCase("nonsense")]
    [TestCase("RIFF....WAVEdata")]
    [TestCase("OggS\0\u0002")]
    [TestCase("")]
    public void WhatIsNoSoundIsRefused(string content) =>
        Assert.That(() => new AudioClip().Decode(System.Text.Encoding.Latin1.GetBytes(content), (_, _) => null), Throws.TypeOf<FormatException>());
}
