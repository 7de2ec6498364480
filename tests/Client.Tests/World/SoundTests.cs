/*
 * Plays sounds in the running world and judges them by the AudioSource components found there.
 * Listen puts a small sound table in place of the game's and sets all switches and volumes;
 * TakeTableBack undoes both, as they are shared by the process. Expected volumes are the table's
 * volume times the setting, .5 * .8 = .4, except for the role's voice. Tests that need the game's
 * own sounds put its table back first.
 */
using Vela.GameResource;

namespace Vela.Client.Tests.World;

/// <summary>What is heard, seen by the sources that play.</summary>
public class SoundTests : InWorldTests
{
    /// <summary>
    /// Ids of rows in the table that Listen loads. Loop is a sound here and hides the class of that
    /// name, so time is moved through _game.
    /// </summary>
    const string Music = "1", Once = "3", Loop = "4", Voice = "5", OtherLoop = "6";

    SoundsData _table = null!;

    [SetUp]
    public void Listen()
    {
        // Kept before the small table takes its place; without it TakeTableBack would have nothing
        // to give back.
        _table = TemplateManager.GetTemplateData<SoundsData>()!;
        TestTables.Load<SoundsData>("""
            [["ID","sPath","Type","Volume","Loop","MinDistance","MaxDistance"],
             [1,"music_evening",0,0.5,1,1,2],[2,"music_tarn",0,0.5,1,1,2],[3,"step",2,0.5,0,2,10],[4,"fire",2,0.5,1,2,10],[5,"levelup",4,0.5,0,1,2],[6,"fire",3,0.5,1,2,10]]
            """);
        SetAll(true, .8f);
    }

    [TearDown]
    public void TakeTableBack()
    {
        SetAll(true, .8f);
        TemplateManager.Add(_table);
    }

    static void SetAll(bool on, float volume) =>
        (SystemSetting.Music, SystemSetting.Sound, SystemSetting.MusicVoice, SystemSetting.SoundVoice) = (on, on, volume, volume);

    static SceneObject At(float distance)
    {
        var thing = new SceneObject("Thing");
        thing.transform.position = Role.Position + new Vector3(distance, 0, 0);
        return thing;
    }

    static AudioSource? SourceOf(SceneObject thing) => thing.Get<AudioSource>();
    /// <summary>
    /// Music is told from other sounds by its place and kind: a looping source on the main camera's
    /// object.
    /// </summary>
    static AudioSource[] MusicSources => [.. All().Where(static source => source.sceneObject == Camera.Main!.sceneObject && source.loop)];

    static List<AudioSource> All()
    {
        var sources = new List<AudioSource>();
        SceneObject.FindAll(sources);
        return sources;
    }

    /// <summary>
    /// The last value is the volume to expect, or null when nothing may begin. With sounds off a
    /// single sound is refused, while a loop begins at volume 0. The voice ignores that switch and
    /// keeps the table's .5.
    /// </summary>
    [TestCase(Once, true, .4f)]
    [TestCase(Once, false, null)]
    [TestCase(Loop, true, .4f)]
    [TestCase(Loop, false, 0f, TestName = "A fire burns on unheard while sounds are off")]
    [TestCase(OtherLoop, false, 0f)]
    [TestCase(Voice, false, .5f, TestName = "Voices of the role have a switch of their own")]
    [TestCase("step", true, .4f, TestName = "A sound goes by the name of its file, too")]
    [TestCase("nobody", true, null)]
    public void SettingsDecideWhatBegins(string id, bool soundOn, float? volume)
    {
        SystemSetting.Sound = soundOn;
        var thing = At(1);
        Assert.That(SoundControl.PlayObjectAudio(thing, id, bCGAudio: false), Is.EqualTo(volume is not null));
        // Where nothing is expected the condition holds at once, so no frame is played.
        _game.RunUntil(() => volume is null || SourceOf(thing) is { isPlaying: true });
        Assert.That(SourceOf(thing)?.volume, Is.EqualTo(volume).Within(.001f));
    }

    [Test]
    public void OfTooManyTheNearestAreHeard()
    {
        // Distances begin at .2, which leaves room for a nearer one at .1, and together with the
        // music the crowd fills all places.
        var crowd = Enumerable.Range(2, SystemSetting.soundNum - 1).Select(static i => At(i * .1f)).ToArray(); // music has a place, too
        foreach (var thing in crowd)
            Assert.That(SoundControl.PlayObjectAudio(thing, Loop, bCGAudio: false));
        Assert.That(SoundControl.PlayObjectAudio(At(9), Loop, bCGAudio: false), Is.False, "a farther one");
        Assert.That(SoundControl.PlayObjectAudio(At(.1f), Loop, bCGAudio: false), "a nearer one");
        // Only the farthest of the crowd has lost its place, to the nearer one; the refused sound
        // took nobody's.
        Assert.That(crowd.Select(static thing => SoundControl.Isplaying(thing, Loop)), Is.EqualTo(crowd.Select(thing => thing != crowd[^1])));
        // Frees a place, so the same distance of 9 that was refused above is now accepted.
        EngineObject.DestroyNow(crowd[0]);
        Assert.That(SoundControl.PlayObjectAudio(At(9), Loop, bCGAudio: false), "who is gone leaves a place");
    }

    [Test]
    public void SwitchesAndLoudnessActOnWhatPlays()
    {
        var thing = At(1);
        SoundControl.PlayObjectAudio(thing, Loop, bCGAudio: false);
        // Asked for a second time on purpose; the count at the end must still be one source.
        SoundControl.PlayObjectAudio(thing, Loop, bCGAudio: false);
        Instance.Get<SoundControl>()!.PlayMusicBg(Music);
        _game.RunUntil(() => SourceOf(thing) is { isPlaying: true } && MusicSources is [{ isPlaying: true }]);
        SetAll(true, .2f);
        // A sound of the scene itself, which the test didn't start. It's found while it plays and
        // kept, so it can be checked after the switch.
        var well = All().Single(static source => source.clip?.name == "well" && source.isPlaying);
        // No frame has run since SetAll, so the new loudness has to act at once: .5 * .2 = .1.
        Assert.That((SourceOf(thing)!.volume, MusicSources[0].volume, well.volume), Is.EqualTo((.1f, .1f, .1f)));
        SetAll(false, .2f);
        _game.Run(.1);
        // A loop goes on at volume 0, whereas music leaves the list of sources.
        Assert.That((SourceOf(thing)!.volume, MusicSources.Length, well.volume), Is.EqualTo((0f, 0, 0f)));
        SystemSetting.Sound = true;
        Assert.That(SourceOf(thing)!.volume, Is.EqualTo(.1f));
        var sources = new List<AudioSource>();
        thing.GetAll(sources);
        Assert.That(sources, Has.Count.EqualTo(1), "a loop that was asked for twice");
    }

    [Test]
    public void MusicComesBackAfterAVoiceOfTheRole()
    {
        Instance.Get<SoundControl>()!.PlayMusicBg(Music);
        _game.RunUntil(static () => MusicSources is [{ isPlaying: true }]);
        SoundControl.PlayObjectAudio(At(0), Voice, bCGAudio: false);
        // The music must be silent as soon as the voice is asked for, without a frame in between.
        Assert.That(MusicSources[0].volume, Is.Zero);
        _game.Run(6);
        Assert.That(MusicSources[0].volume, Is.EqualTo(.4f));
    }

    [TestCase("", "step")]
    [TestCase("strawHat", "step", TestName = "A disguised role has feet")]
    [TestCase("foxMask", "paw", TestName = "A fox has paws")]
    public void FeetAreHeardInEveryShape(string disguise, string feet)
    {
        // Steps and paws come from the game's own table, not from the small one.
        TemplateManager.Add(_table);
        if (disguise.Length > 0)
            Do("buff " + disguise, 0);
        _game.Run(2);
        Role.AutoMove("11", 0, 0, Role.Position.Z - 14, .5f, null, 0, CRoleObject.AutoMoveMode.FOOT);
        // Only a source on the role's own model counts, so nobody else's steps can pass the test.
        _game.RunUntil(() => All().Exists(source => source.isPlaying && source.sceneObject == Role.mFBX && source.clip!.name.StartsWith(feet)), 4);
    }

    [Test]
    public void WhatHasFallenSilentGivesItsMemoryBack()
    {
        TemplateManager.Add(_table);
        // Four journeys between scenes 11 and 12 with 20 blows on each, so that clips that were
        // never released would pile up.
        for (var journey = 0; journey < 4; journey++)
        {
            for (var blow = 0; blow < 20; blow++)
            {
                SoundControl.PlayObjectAudio(At(1), "hit", bCGAudio: false);
                SoundControl.PlayUIAudio(blow % 2 == 0 ? 2 : 5);
                _game.Run(.1);
            }
            var scene = GameSceneManager.sceneID == 11 ? 12 : 11;
            Do($"scene {scene}", 0);
            _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true });
        }
        string[] held = [], playing;
        // Asked again after each frame, because clips may be given back some time after their
        // sound ends.
        _game.RunUntil(() =>
        {
            var profiler = ResourceProfiler.Instance;
            profiler.AssetSample();
            // Path and ending are cut off, so that an asset "a/step.ogg" and a clip "step" compare
            // as equal.
            held = [.. profiler.AssetProfileInfos.Where(static asset => asset.refNum > 0 && asset.path.Contains(".ogg")).Select(static asset => Path.GetFileName(asset.path).Split('.')[0])];
            playing = [.. All().Where(static source => source.isPlaying).Select(static source => Path.GetFileName(source.clip!.name).Split('.')[0])];
            // All is true of an empty list, so music is asked for as well: the new scene must
            // really be playing some.
            return held.All(playing.Contains) && held.Any(static name => name.StartsWith("music"));
        });
        // More than one would mean that the music of a scene left behind is still held.
        Assert.That(held.Count(static name => name.StartsWith("music")), Is.EqualTo(1));
    }
}
