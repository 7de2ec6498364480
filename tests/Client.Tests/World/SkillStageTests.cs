/*
 * Plays skills, their effects and their arrows on bare scene objects, with no game or server
 * running. Each test sets the clock to steps and moves time with Loop.Frame; those that play a
 * skill also start the asset manager and load its data. Clock and loading rate belong to the whole
 * process and created objects outlive a failed check, so the finally blocks put them right.
 */
using Vela.GameResource;
using Vela.Skill;

namespace Vela.Client.Tests.World;

public class SkillStageTests
{
    [Test]
    public void ToolsShowASkillWithoutTheGame()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        var skill = (DSkillData)AssetManager.Load("Configs/SkillData/12001", AssetManager.TYPERES.ETE_ACTION)!;
        skill.avatarId = 3011;
        var stage = new SceneObject("Stage").Add<DSkillPlayMode>();
        try
        {
            stage.Init(skill);
            // Gives the stage 1.8 seconds to get ready before the skill is played.
            for (var i = 0; i < 60; i++)
                Loop.Frame(.03f);
            stage.Play();
            Loop.Frame(.03f);
            Assert.That(stage.GetSkillID(), Is.EqualTo("12001"));
            Assert.That(stage.IsPlaying, Is.True);
        }
        finally
        {
            stage.UnInit();
            EngineObject.DestroyNow(stage.sceneObject);
            Clock.UseRealTime();
        }
    }

    [Test]
    public void AnEffectThatComesLateDoesntStayWithTheNextCast()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        // A copy, because the new life times and the single effect would otherwise stay in the
        // loaded data.
        var skill = EngineObject.Copy((DSkillData)AssetManager.Load("Configs/SkillData/12001", AssetManager.TYPERES.ETE_ACTION)!);
        (skill.avatarId, skill.skillLifeTime) = (3011, 5);
        // Keeps one effect only, so that one cast can account for no more than one on the stage.
        skill.effectEvents = [new() { effectID = skill.effectEvents[0].effectID, lifeTime = 5 }];
        var (stage, usual) = (new SceneObject("Stage").Add<DSkillPlayMode>(), ResourceConfig.loadResFramePer);
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
                Loop.Frame(.03f);
        }
        try
        {
            stage.Init(skill);
            Run(60);
            // Changed only now, so the stage itself has loaded at the usual rate and just the
            // effect is affected.
            AssetManager.SetLoadResFramePer(10);
            stage.Play();
            Run(2); // the effect is asked for
            // Stops the first cast while its effect is still on the way, and casts again in the
            // same frame.
            stage.Stop();
            stage.Play(); // all that the first cast was made of plays again
            var (shown, most) = (new List<DEffectAgent>(), 0);
            for (var i = 0; i < 60; i++)
            {
                Run(1);
                shown.Clear();
                SceneObject.FindAll(shown);
                // The peak counts, not the last frame: a second effect that shows for a single
                // frame is caught as well.
                most = Math.Max(most, shown.Count);
            }
            // Two would mean that the first cast's effect came late and was shown beside the new
            // one; none, that the second cast has no effect.
            Assert.That(most, Is.EqualTo(1));
        }
        finally
        {
            AssetManager.SetLoadResFramePer(usual);
            stage.UnInit();
            EngineObject.DestroyNow(stage.sceneObject);
            Clock.UseRealTime();
        }
    }

    /// <summary>The skill goes on for longer than its effect, whose object somebody else has by then.</summary>
    [Test]
    public void ASkillEndsNoEffectOfOthers()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        var skill = EngineObject.Copy((DSkillData)AssetManager.Load("Configs/SkillData/12001", AssetManager.TYPERES.ETE_ACTION)!);
        var effect = skill.effectEvents[0].effectID;
        (skill.avatarId, skill.skillLifeTime, skill.effectEvents) = (3011, 100, [new() { effectID = effect, lifeTime = 100 }]);
        var stage = new SceneObject("Stage").Add<DSkillPlayMode>();
        var shown = new List<DEffectAgent>();
        // Plays a frame before it looks, and leaves what it found in shown for the lines that
        // follow.
        bool Shows()
        {
            Loop.Frame(.03f);
            shown.Clear();
            SceneObject.FindAll(shown);
            return shown.Count > 0;
        }
        void RunUntil(bool shows)
        {
            for (var frames = 0; Shows() != shows; frames++)
                Assert.That(frames, Is.LessThan(1000));
        }
        try
        {
            stage.Init(skill);
            for (var i = 0; i < 60; i++)
                Loop.Frame(.03f);
            stage.Play();
            RunUntil(shows: true);
            var first = shown[0];
            // The effect ends here while the skill still plays, which frees its object for others.
            RunUntil(shows: false);
            // Asks for the same effect directly, so this one doesn't belong to the skill.
            Instance.Get<DEffectControl>()!.CreateEffect(effect, Vector3.Zero, hasWeight: false, null);
            RunUntil(shows: true);
            // The test proves something only if it's the same object: the skill may still hold on
            // to the one it had.
            Assert.That(shown, Is.EqualTo(new[] { first }), "it came out of its pool again");

            stage.Stop();

            // One frame after the stop the other's effect must still be there; it then ends in its
            // own time.
            Assert.That(Shows());
            RunUntil(shows: false);
        }
        finally
        {
            stage.UnInit();
            EngineObject.DestroyNow(stage.sceneObject);
            Clock.UseRealTime();
        }
    }

    [TestCase(.03f)]
    [TestCase(.3f, TestName = "AnArrowPassesNobody, however slow the pictures come")]
    public void AnArrowPassesNobody(float frame)
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        var archer = new SceneObject("Archer");
        // Begins with the starting point, so the first step is measured, too.
        var looked = new List<float> { 0 };
        try
        {
            var arrow = new DSkillEntityAction();
            // It flies 11 metres in .4 seconds, or 27.5 a second. A frame of .03 covers .825
            // metres, but one of .3 covers 8.25, so the arrow has to report points in between.
            arrow.Init(new() { enityName = "Arrow", motionType = SkillEntityMotionType.LinearMotion, moveTime = .4f, moveDist = 11 },
                Vector3.Zero, Vector3.UnitZ, archer, (at, _) => looked.Add(at.Z), static () => { });
            // Goes on well past the .4 seconds of flight, so the last point must be the end of the
            // way.
            for (var time = 0f; time < 1; time += frame)
                Loop.Frame(frame);
            Assert.That(looked[^1], Is.EqualTo(11).Within(.01));
            // Pairs each point with the next. No gap may be wider than about a metre, or somebody
            // standing in it would be missed.
            Assert.That(looked.Zip(looked.Skip(1), static (a, b) => b - a).Max(), Is.LessThanOrEqualTo(1.01f));
        }
        finally
        {
            EngineObject.DestroyNow(archer);
            Clock.UseRealTime();
        }
    }

    [Test]
    public void ArrowsLeaveNothingBehind()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        var archer = new SceneObject("Archer");
        try
        {
            for (var i = 0; i < 5; i++)
            {
                // The flight takes .05 seconds and the five frames below .15, so each arrow has
                // landed before the next is shot.
                new DSkillEntityAction().Init(new() { enityName = "Lone arrow", motionType = SkillEntityMotionType.LinearMotion, moveTime = .05f, moveDist = 1 },
                    Vector3.Zero, Vector3.UnitZ, archer, static (_, _) => { });
                for (var frames = 0; frames < 5; frames++)
                    Loop.Frame(.03f);
            }
            var left = new List<Transform>();
            // Inactive ones are counted as well, since an arrow that is kept for later use may be
            // switched off.
            SceneObject.FindAll(left, inactive: true);
            Assert.That(left.Count(static o => o.sceneObject.name == "Lone arrow"), Is.LessThanOrEqualTo(1), "one may wait for the next shot");
        }
        finally
        {
            EngineObject.DestroyNow(archer);
            Clock.UseRealTime();
        }
    }
}
