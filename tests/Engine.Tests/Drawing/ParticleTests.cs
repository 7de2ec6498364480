/*
 * Plays a short particle effect frame by frame and checks how many particles live after each. Make
 * builds an effect without a steady rate, so that the single burst of 8 at .15 seconds is the
 * source of what is counted. Frames last .1 seconds, which puts the burst into the second one.
 */
namespace Vela.Engine.Tests;

public class ParticleTests
{
    static ParticleSystem Make()
    {
        SceneObject.DestroyScene();
        var particles = new SceneObject("Effect").Add<ParticleSystem>();
        (particles.rate, particles.life, particles.duration, particles.loop) = (0, new(1, 1), .5f, false);
        particles.bursts = [new() { time = .15f, count = 8 }];
        return particles;
    }

    [Test]
    public void ABurstComesAtItsTimeUpToTheMostAndRunsOut()
    {
        var particles = Make();
        particles.maxParticles = 5;
        var counts = new List<int>();
        for (var i = 0; i < 14; i++)
        {
            Loop.Frame(.1f);
            counts.Add(particles.particleCount);
        }
        // The limit cuts the burst from 8 to 5. Ten steps of .1 come right to the life of 1, so
        // both ten and eleven frames with particles are accepted.
        Assert.That(counts, Is.EqualTo(new[] { 0, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 0, 0, 0 }).Or.EqualTo(new[] { 0, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 0, 0 }));
        Assert.That(particles.isAlive, Is.False);
    }

    [Test]
    public void AnEffectThatIsPlayedAgainStartsFromTheBeginning()
    {
        var particles = Make();
        for (var i = 0; i < 3; i++)
            Loop.Frame(.1f);
        particles.Stop();
        particles.Clear();
        particles.Play();
        Loop.Frame(.1f);
        // Had the old time run on, the burst would already lie behind; zero here and 8 a frame
        // later show that it began at 0.
        Assert.That(particles.particleCount, Is.Zero);
        Loop.Frame(.1f);
        Assert.That(particles.particleCount, Is.EqualTo(8));
    }

    [Test]
    public void ARoundThatEndedByItselfCanBePlayedAgain()
    {
        var particles = Make();
        for (var i = 0; i < 20; i++)
            Loop.Frame(.1f);
        particles.Play();
        Loop.Frame(.1f);
        Loop.Frame(.1f);
        Assert.That(particles.particleCount, Is.EqualTo(8));
    }
}
