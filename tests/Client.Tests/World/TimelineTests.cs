/*
 * Checks that timed events fire in order and are undone afterwards. Make builds a timeline of
 * Notes, which write each fire, reset and destroy into the shared _notes, and the tests compare
 * those words. The last two tests work on an AnimEventControl and an EventEffect instead, and
 * clear away the objects and the sky they have set.
 */
namespace Vela.Client.Tests.World;

/// <summary>What happens beside an animation happens once, in its time, and goes back.</summary>
public class TimelineTests
{
    sealed class Note(string name, List<string> notes) : AnimEvents.Event
    {
        public int id { get; set; }
        public void OnFire(float time) => notes.Add(name);
        public void OnReset() => notes.Add($"{name} back");
        public void OnDestroy() => notes.Add($"{name} gone");
    }

    readonly List<string> _notes = [];

    AnimEvents Make(float speed, params (string Name, float Time)[] events)
    {
        _notes.Clear();
        var timeline = new AnimEvents { totalFrame = 30, speed = speed };
        foreach (var (name, time) in events)
            timeline.AddAnimEventHandler(time, new Note(name, _notes));
        return timeline;
    }

    // A pass lasts a second; each step is a tenth.
    [TestCase(false, 1, 0, "now")]
    [TestCase(false, 1, 5, "now half")]
    [TestCase(false, 1, 9, "now half")]
    [TestCase(false, 1, 11, "now half end now back half back late late back")]
    [TestCase(false, 2, 6, "now half end now back half back late late back")]
    [TestCase(false, 1, 40, "now half end now back half back late late back")]
    [TestCase(true, 1, 10, "now half now back half back late late back")]
    [TestCase(true, 1, 11, "now half now back half back late late back now")]
    public void EachEventHappensOnceInAPass(bool loop, float speed, int steps, string expected)
    {
        // The time -1 stands for the end of a single pass: it fires there, has no way back and
        // stays out of a loop. The event at 1.2 lies beyond the pass of one second, so it fires
        // and goes back as the pass closes. At speed 2 six steps make 1.2 seconds and reach the
        // end; at speed 1 nine steps don't.
        var timeline = Make(speed, ("now", 0), ("half", .45f), ("late", 1.2f), ("end", -1));
        timeline.Play(loop);
        for (var i = 0; i < steps; i++)
            timeline.OnUpdate(.1f);
        Assert.That(string.Join(' ', _notes), Is.EqualTo(expected));
        Assert.That(timeline.isPlaying, Is.EqualTo(loop || !expected.Contains("end")));
    }

    [Test]
    public void TakingOutAStrangerLeavesTheOthers()
    {
        var timeline = Make(1, ("one", .1f), ("two", .1f));
        // The strangers carry the ids 0 to 2, which the timeline's own events may carry too, so a
        // match by id alone could take out the wrong one.
        for (var i = 0; i < 3; i++)
            timeline.RemoveAnimEventHandler(new Note("stranger", _notes) { id = i });
        timeline.Play(false);
        timeline.OnUpdate(.2f);
        Assert.That(_notes, Is.EqualTo(new[] { "one", "two" }));
        timeline.Pause();
        // Five seconds while paused add nothing. Destroy then reports each event as gone, without
        // a reset before it.
        timeline.OnUpdate(5);
        timeline.Destroy();
        Assert.That(_notes.Skip(2), Is.EqualTo(new[] { "one gone", "two gone" }));
    }

    [Test]
    public void WhoIsHiddenInTheMiddleLeavesPaceAndSkyAsTheyWere()
    {
        var (usual, other) = (new Material(), new Material());
        Atmosphere.sky = usual;
        var o = new SceneObject("Stage");
        // Kept inactive until both events are added, so that they are in place when it is switched
        // on.
        o.SetActive(false);
        var control = o.Add<AnimEventControl>();
        control.eventSkybox.Add(new() { skyboxMat = other });
        control.eventTimeScale.Add(new() { timeScale = .25f });
        o.SetActive(true);
        Assert.That((Atmosphere.sky, Clock.Scale), Is.EqualTo((other, .25f)));
        o.SetActive(false);
        Assert.That((Atmosphere.sky, Clock.Scale), Is.EqualTo((usual, 1f)));
        EngineObject.DestroyNow(o);
        // The sky is static and would otherwise stay set for later tests.
        Atmosphere.sky = null;
    }

    [Test]
    public void WhoeverSitsOnAnEffectStaysWhenItGoes()
    {
        static SceneObject Below(SceneObject parent, string name)
        {
            var o = new SceneObject(name);
            o.transform.AttachTo(parent.transform);
            return o;
        }
        var owner = new SceneObject("Rider");
        var figure = Below(Below(Below(owner, "Horse"), "back04"), AssemblerControl.AVATAR);
        var mount = new EventEffect { parent = owner, effect = new SceneObject("Cloud"), bindType = EventEffect.BindTypes.Mount };
        mount.OnFire(0);
        // Noted before the reset, which moves the figure again. It sits on Cloud while the effect
        // lasts, and afterwards right below Rider, not back on the horse.
        var seat = figure.transform.parent!.name;
        mount.OnReset();
        Assert.That((seat, figure.transform.parent, figure.activeInHierarchy), Is.EqualTo(("Cloud", owner.transform, true)));
        EngineObject.DestroyNow(owner);
        EngineObject.DestroyNow(mount.effect);
    }
}
