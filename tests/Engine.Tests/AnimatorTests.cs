/*
 * Tests how animators, clip players, timelines and camera shakes behave over time, which each test
 * moves by hand through Loop.Frame. Start builds a figure with one bone and a controller whose
 * clips hold that bone at different x positions, so the bone's x tells which clips are mixed and
 * how strongly. StateProbe writes down when states begin and end, in a static list that Start
 * empties before each test. Start also runs one frame, so tests begin in Stand with "Stand in"
 * already noted.
 */
namespace Vela.Engine.Tests;

/// <summary>
/// Notes the beginning and end of the state it hangs on. The list is static because probes are also
/// made from data, by class name, where a test holds no reference to them; Name tells them apart.
/// </summary>
public class StateProbe : StateBehaviour
{
    public static readonly List<string> Calls = [];
    public string Name = "";
    protected internal override void Enter(Animator animator, in AnimatorStateInfo state, int layer) => Calls.Add($"{Name} in");
    protected internal override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => Calls.Add($"{Name} out");
}

public class AnimatorTests
{
    /// <summary>
    /// One key at time 0 holds the bone at x for the whole clip; the four numbers of a key are x,
    /// y, z and time.
    /// </summary>
    static AnimationClip Clip(string name, float x, bool loop = true, float length = 1, params ClipEvent[] events) => new()
    {
        name = name,
        loop = loop,
        length = length,
        events = [.. events],
        tracks = [new() { path = "Bone", position = [new(x, 0, 0, 0)] }],
    };

    /// <summary>
    /// Stand, Walk and Jump put the bone at 0, 10 and 20, and Lean on the upper layer at 100. That
    /// layer has weight 0, so it doesn't show until a test raises it. Jump is entered from any
    /// state by its trigger and returns to Stand when its half second is over.
    /// </summary>
    static AnimatorController Controller() => new()
    {
        parameters = [new() { name = "Jump", kind = ParameterKind.Trigger }],
        layers =
        [
            new()
            {
                name = "Base",
                states =
                [
                    new() { name = "Stand", clip = Clip("stand", 0), behaviours = [new StateProbe { Name = "Stand" }] },
                    new() { name = "Walk", tag = "Moves", clip = Clip("walk", 10), behaviours = [new StateProbe { Name = "Walk" }] },
                    new() { name = "Jump", clip = Clip("jump", 20, loop: false, length: .5f), transitions = [new() { to = "Stand", after = 1, fade = 0 }] },
                ],
                fromAny = [new() { to = "Jump", fade = 0, conditions = [new() { parameter = "Jump" }] }],
            },
            new() { name = "Top", weight = 0, states = [new() { name = "Lean", clip = Clip("lean", 100) }] },
        ],
    };

    Transform _bone = null!;
    Animator _animator = null!;

    [SetUp]
    public void Start()
    {
        // What earlier tests left in the scene, a camera above all, would change what this one
        // sees.
        SceneObject.DestroyScene();
        StateProbe.Calls.Clear();
        Classes.Register(typeof(StateProbe).Assembly);
        var figure = new SceneObject("Figure");
        _bone = new SceneObject("Bone").transform;
        _bone.SetParent(figure.transform);
        _animator = figure.Add<Animator>();
        // There is no camera in the scene, and an unseen figure that may rest wouldn't move its
        // bone.
        _animator.restsUnseen = false;
        _animator.controller = Controller();
        Loop.Frame(.1f);
    }

    [Test]
    public void AFigureWithoutClipsMayFade()
    {
        _animator.controller = new() { layers = [new() { name = "Base", states = [new() { name = "Stand" }, new() { name = "Walk" }] }] };
        Loop.Frame(.1f);
        // Compared with the count before, since errors of earlier tests may be in it.
        var errors = Log.ErrorCount;
        _animator.CrossFadeSeconds(Animator.Hash("Walk"), 1);
        Loop.Frame(.1f);
        Assert.That(Log.ErrorCount, Is.EqualTo(errors));
    }

    /// <summary>
    /// A fade from Stand into Stand itself must note "out" before the second "in". Came the end
    /// last, it would undo what the new beginning had started. Between two different states the end
    /// comes after the fade instead.
    /// </summary>
    [Test]
    public void AStateThatBeginsAnewEndsFirst()
    {
        _animator.CrossFadeSeconds(Animator.Hash("Stand"), .2f);
        Run(.5f);
        Assert.That(StateProbe.Calls, Is.EqualTo(new[] { "Stand in", "Stand out", "Stand in" }), "what it does goes on after the fade");
    }

    /// <summary>
    /// Splits the time into equal frames, so that fades, events and ends are met on the way and not
    /// in one leap.
    /// </summary>
    static void Run(float seconds, int frames = 10)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame(seconds / frames);
    }

    /// <summary>
    /// The new state is reported as soon as the fade is ordered, before any frame. After .5 of 1
    /// second the bone is halfway between 0 and 10, and both states are alive; Stand ends only when
    /// the fade is over, after 1.1 seconds.
    /// </summary>
    [Test]
    public void AFadeMovesEvenlyFromOneStateToTheNext()
    {
        _animator.CrossFadeSeconds(Animator.Hash("Walk"), 1);
        Assert.That(_animator.GetState(), Is.EqualTo(new AnimatorStateInfo(Animator.Hash("Walk"), "Walk", "Moves", 1, 1, true, 0, "walk")));
        Run(.5f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(5).Within(.01));
        Assert.That(StateProbe.Calls, Is.EqualTo(new[] { "Stand in", "Walk in" }));
        Run(.6f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(10));
        Assert.That(StateProbe.Calls, Is.EqualTo(new[] { "Stand in", "Walk in", "Stand out" }));
    }

    /// <summary>
    /// The clip "rest" has no tracks, so the bone must fall back to where it was before any clip
    /// moved it. The copy is made while Bend holds the bone at 10; had it taken that for its rest,
    /// it would stay at 10 instead of going to 0.
    /// </summary>
    [Test]
    public void AFigureThatIsCopiedWhileItMovesKnowsHowToRest()
    {
        _animator.controller = new()
        {
            layers = [new() { states = [new() { name = "Bend", clip = Clip("bend", 10) }, new() { name = "Rest", clip = new() { name = "rest", length = 1 } }] }],
        };
        Run(.1f);
        var copy = EngineObject.Copy(_animator.sceneObject);
        copy.Get<Animator>()!.Play("Rest");
        Run(.1f);
        Assert.That((_bone.localPosition.X, copy.transform.Find("Bone")!.localPosition.X), Is.EqualTo((10f, 0f)));
    }

    /// <summary>
    /// At the break the bone shows 5, halfway to Walk. The next fade must set out from there; from
    /// Walk's own pose it would jump to 10 first.
    /// </summary>
    [Test]
    public void AFadeThatBreaksIntoAnotherStartsFromWhatWasShown()
    {
        _animator.CrossFadeSeconds(Animator.Hash("Walk"), 1);
        Run(.5f);
        _animator.CrossFadeSeconds(Animator.Hash("Stand"), 1);
        Loop.Frame(.001f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(5).Within(.1));
        Run(1);
        Assert.That(_bone.localPosition.X, Is.EqualTo(0).Within(.01));
    }

    /// <summary>
    /// The trigger is used up by the transition it causes; if it stayed set, it would lead into
    /// Jump again. Another .6 seconds outlast the clip's .5, and the figure is back in Stand.
    /// </summary>
    [Test]
    public void ATriggerLeadsOnOnceAndTheEndOfTheClipBack()
    {
        _animator.SetTrigger(Animator.Hash("Jump"));
        Loop.Frame(.1f);
        Loop.Frame(.1f);
        Assert.That(_animator.GetState().Name, Is.EqualTo("Jump"));
        Assert.That(_animator.GetBool(Animator.Hash("Jump")), Is.False);
        Run(.6f);
        Assert.That(_animator.GetState().Name, Is.EqualTo("Stand"));
    }

    /// <summary>
    /// Stand gives 0 and Lean 100, so a weight of .25 makes 25.
    /// </summary>
    [Test]
    public void AnUpperLayerCountsByItsWeight()
    {
        _animator.SetLayerWeight(1, .25f);
        Loop.Frame(.1f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(25));
    }

    /// <summary>
    /// Neither the new controller nor the swapped clip may start the state anew, hence the single
    /// "Stand in". The clips are listed by layer and then by state, so the first pair is Stand's;
    /// its base stays as it is and only the replacement is filled in.
    /// </summary>
    [Test]
    public void ClipsAreSwappedWhileTheStateGoesOn()
    {
        var swapped = new OverrideController(_animator.controller!);
        _animator.controller = swapped;
        var clips = new List<(AnimationClip Base, AnimationClip? Replacement)>();
        swapped.GetClips(clips);
        Assert.That(clips.ConvertAll(static c => c.Base.name), Is.EqualTo(new[] { "stand", "walk", "jump", "lean" }));
        clips[0] = (clips[0].Base, Clip("own", 3, length: 2));
        swapped.SetClips(clips);
        Loop.Frame(.1f);
        Assert.That((_bone.localPosition.X, _animator.GetState().Name, _animator.GetState().Length), Is.EqualTo((3f, "Stand", 2f)));
        Assert.That(StateProbe.Calls, Is.EqualTo(new[] { "Stand in" }));
    }

    /// <summary>
    /// The probe is created by its class name, which works because Start has registered this
    /// assembly.
    /// </summary>
    [Test]
    public void ClipsAndControllersComeFromData()
    {
        var clip = new AnimationClip { name = "step" };
        clip.Decode("""
            {"length":1,"loop":true,"tracks":[{"path":"Bone","position":[[0,0,0,0],[4,0,0,0.5],[0,0,0,1]],"rotation":[[0,350,0,0],[0,370,0,1]]}],
             "events":[{"time":0.5,"operation":"Hear","text":"tap"}]}
            """u8.ToArray(), (_, _) => null);
        var controller = new OverrideController();
        Template.ReadInto(controller, System.Text.Json.JsonDocument.Parse("""
            {"clips":{"idle_def":"Clips/step"},"behaviours":{"Idle":[{"class":"StateProbe","Name":"Idle"}]}}
            """).RootElement, (name, _) => name == "Clips/step" ? clip : null);
        _animator.controller = new OverrideController(controller); // as each figure wraps the one that comes with it
        Loop.Frame(.1f);
        Assert.That(StateProbe.Calls, Does.Contain("Idle in"));
        // The first frame showed the clip at time 0, so it now stands at .5, on the middle key
        // with x 4. The turn is halfway from 350 to 370 degrees, and 360 is no turn at all.
        Run(.5f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(4).Within(.01));
        Assert.That(Rotation.Angle(_bone.localRotation, Quaternion.Identity), Is.LessThan(.1));
    }

    /// <summary>
    /// Without a camera the bone stays at 0 while the state's time runs on: ten frames of .05, the
    /// first of which begins at 0, make .45. Once a camera sees the figure, the bone catches up
    /// with Walk at 10; when the camera turns away, it stays there although Stand would put it at
    /// 0.
    /// </summary>
    [Test]
    public void AnUnseenFigureRestsButItsStatesGoOn()
    {
        _animator.restsUnseen = true;
        _animator.Play("Walk");
        Run(.5f);
        Assert.That((_bone.localPosition.X, _animator.GetState().NormalizedTime), Is.EqualTo((0f, .45f)).Within(.01f));
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.transform.position = new(0, 0, -5);
        Loop.Frame(.1f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(10));
        camera.transform.forward = -Vector3.UnitZ;
        _animator.Play("Stand");
        Loop.Frame(.1f);
        Assert.That(_bone.localPosition.X, Is.EqualTo(10));
    }

    /// <summary>
    /// This animator gets no controller; the trigger alone pushes the body back along z and tilts
    /// the head. Both start from a pose other than zero, so that a return to zero instead of to
    /// their own rest would show.
    /// </summary>
    [Test]
    public void WhoIsHitGivesWayAndStandsAgain()
    {
        var figure = new SceneObject("Other");
        var (body, head) = (new SceneObject("Bip001").transform, new SceneObject("Bip001 Head").transform);
        body.SetParent(figure.transform);
        head.SetParent(body);
        body.localPosition = Vector3.UnitY;
        head.localEulerAngles = new(0, 90, 0);
        var animator = figure.Add<Animator>();
        animator.restsUnseen = false;
        animator.SetTrigger(Animator.Hash("HitNor"));
        var (farthest, widest) = (0f, 0f);
        for (var i = 0; i < 60; i++)
        {
            Loop.Frame(.02f);
            farthest = Math.Max(farthest, -body.localPosition.Z);
            widest = Math.Max(widest, Rotation.Angle(head.localRotation, Rotation.FromEuler(0, 90, 0)));
        }
        Assert.That(farthest, Is.InRange(.15f, .35f));
        Assert.That(widest, Is.InRange(8, 40));
        Assert.That((body.localPosition.Z, body.localPosition.Y, head.localEulerAngles.Y), Is.EqualTo((0f, 1f, 90f)).Within(.01));
    }

    /// <summary>
    /// The events lie at 0 and 1, the start and the end of the clip. In 1.5 seconds a looping clip
    /// begins its second round and calls "a" again, but doesn't reach the second "b"; one without a
    /// loop stops after the first.
    /// </summary>
    [TestCase(false, new[] { "a", "b" })]
    [TestCase(true, new[] { "a", "b", "a" })]
    public void EventsCallTheirOperationOnceARound(bool loop, string[] heard)
    {
        var o = new SceneObject("Player");
        var ear = o.Add<EventEar>();
        var player = o.Add<ClipPlayer>();
        player.clips.Add(Clip("x", 1, loop, 1, new ClipEvent { operation = "Hear", text = "a" }, new ClipEvent { time = 1, operation = "Hear", text = "b" }));
        Assert.That(player.Play("none"), Is.False);
        Assert.That(player.Play("x"));
        Run(1.5f, 4);
        Assert.That(ear.Heard, Is.EqualTo(heard));
        Assert.That(player.isPlaying, Is.EqualTo(loop));
    }

    class EventEar : Component
    {
        public readonly List<string> Heard = [];
        /// <summary>
        /// The operation is found by its name and is handed the event itself, not just its text.
        /// </summary>
        [Operation] void Hear(object? e) => Heard.Add(((ClipEvent)e!).text);
    }

    /// <summary>
    /// The events are added against their order in time, so it must be fireTime that decides. The
    /// pause at .7 falls between them, and the 5 seconds after it count for nothing. Reaching the
    /// length tells the end once, and a later Stop adds nothing; stopping a movie that plays tells
    /// it too, but a second Stop doesn't.
    /// </summary>
    [Test]
    public void ATimelineTellsItsEndOnceAndPausesBetweenEvents()
    {
        var movie = new SceneObject("Movie").Add<Timeline>();
        movie.length = 2;
        var (first, second) = (new SceneObject("First"), new SceneObject("Second"));
        foreach (var (target, time) in new[] { (second, 1f), (first, .5f) })
        {
            var e = movie.sceneObject.Add<ShowEvent>();
            (e.affectedObject, e.fireTime, e.show) = (target, time, false);
        }
        var ends = 0;
        movie.Ended += _ => ends++;
        movie.Play();
        Run(.7f);
        movie.Pause();
        Run(5);
        Assert.That((first.activeSelf, second.activeSelf, ends), Is.EqualTo((false, true, 0)));
        movie.Play();
        Run(2);
        movie.Stop();
        Assert.That((second.activeSelf, ends), Is.EqualTo((false, 1)));
        movie.Play();
        movie.Stop();
        movie.Stop();
        Assert.That(ends, Is.EqualTo(2));
    }

    /// <summary>
    /// The shake shows in View alone, while the camera's own position stays. With these settings it
    /// still runs after .3 seconds and is over by .4, when the view is exactly what it was and the
    /// callback has come once.
    /// </summary>
    [Test]
    public void AShakeMovesTheViewButNotTheCamera()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        var still = camera.View;
        var shake = camera.sceneObject.Add<CameraShake>();
        (shake.numberOfShakes, shake.speed) = (3, 30);
        var ends = 0;
        shake.Shake(() => ends++);
        Loop.Frame(.05f);
        Assert.That(camera.View, Is.Not.EqualTo(still));
        Assert.That(camera.transform.position, Is.EqualTo(Vector3.Zero));
        Run(.25f);
        Assert.That(ends, Is.EqualTo(0));
        Run(.1f);
        Assert.That((camera.View, ends, shake.isShaking), Is.EqualTo((still, 1, false)));
    }
}
