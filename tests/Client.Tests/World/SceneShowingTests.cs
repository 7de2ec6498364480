/*
 * Checks how a scene fills with tiles and static units, and in what order. Each test gets its own
 * SceneStage, enters a scene as the player and reads the counts and flags of the client's
 * GameScene while the stage runs frames. One test loads its scene data by hand and calls
 * UpdateView itself, because that scene isn't the one the stage entered.
 */
namespace Vela.Client.Tests.World;

/// <summary>A scene as a whole: what comes before it is shown, and all of it at once.</summary>
public class SceneShowingTests
{
    SceneStage _stage = null!;

    [SetUp]
    public void Start() => _stage = new();

    [TearDown]
    public void End() => _stage.Dispose();

    [Test]
    public void AllOfItShowsWhenSomebodyAsksForThat()
    {
        _stage.Enter(12);
        var scene = GameSceneManager.scene!;
        // Counted before ShowAll, so the later check can prove that units were added to those near
        // the player.
        var (near, told) = (scene.StaticUnits.Count, 0);
        scene.ShowAll(() => told++);
        _stage.RunUntil(() => told > 0, 120);
        Assert.Multiple(() =>
        {
            Assert.That(scene.StaticUnits, Has.Count.EqualTo(scene.allUnitCount).And.Count.GreaterThan(near));
            Assert.That(scene.StaticUnits, Has.All.Property(nameof(StaticUnit.visible)).True);
            Assert.That(scene.Tiles, Has.Count.EqualTo(scene.allTileCount));
        });
        scene.terrainConfig.enableCulling = true;
        var all = scene.StaticUnits.ToArray();
        // Culling has to take away more than a fifth of the units: of 100, fewer than 80 may stay.
        _stage.RunUntil(() => scene.StaticUnits.Count < scene.allUnitCount * 4 / 5, 120);
        // The array was taken before culling, so it still holds the units that have lost their
        // instance since.
        Assert.That(all.Where(static unit => unit.ins == null), Has.All.Property(nameof(StaticUnit.isLoaded)).False, "after a leap back the loading screen waits for them");
        Assert.That(told, Is.EqualTo(1));
    }

    /// <summary>Models that the scene names come first; one that is missing holds up nothing.</summary>
    [Test]
    public void WhatAppearsFirstIsLoadedBeforeIt()
    {
        _stage.Enter();
        GameSceneManager.scene!.Destroy();
        GameScene? scene = null;
        // The callback has to run within this call, since the scene is used on the next line.
        AssetManager.LoadSceneData("Scenes/11/Scene", args => scene = (GameScene)args![0]!);
        scene!.preloadUnitAssetPathList.AddRange(["Prefabs/Village/Fence", "Prefabs/Village/Nothing", "Prefabs/Village/Well"]);
        scene.needPreload = true;
        // Nothing but this loop drives the scene. No tile may appear before the preloading is
        // over, and it gets 300 frames of .03 seconds, about 9 seconds.
        for (var frames = 0; !scene.preloadComplate; frames++)
        {
            Assert.That(frames, Is.LessThan(300));
            Assert.That(scene.Tiles, Is.Empty);
            scene.UpdateView(default, Vector3.UnitZ);
            _stage.Run(.03f);
        }
        scene.UpdateView(default, Vector3.UnitZ);
        for (var frames = 0; !scene.loadSceneComplate; frames++)
        {
            Assert.That(frames, Is.LessThan(300));
            scene.UpdateView(default, Vector3.UnitZ);
            _stage.Run(.03f);
        }
        Assert.That(scene.Tiles, Is.Not.Empty);
        scene.Destroy();
    }

    /// <summary>Trees and rocks don't grow out of the ground before whoever arrives.</summary>
    [Test]
    public void AllThatIsNearIsThereWhenTheLoadingScreenGoes([Values] GameQuality quality)
    {
        var before = SystemSetting.ImageQuality;
        // Set before entering, so that the whole loading happens at this quality.
        SystemSetting.ImageQuality = quality;
        _stage.Enter(12, new(12, 0, 20));
        var scene = GameSceneManager.scene!;
        _stage.RunUntil(() => scene.loadSceneComplate);
        SystemSetting.ImageQuality = before;
        // A unit with a near of 50 counts only within 30, one with a near of 12 only within 12.
        var near = scene.StaticUnits.Where(static unit => unit.viewDistance < Math.Min(30, unit.near)).ToArray();
        Assert.That(near, Has.Length.GreaterThan(20).And.All.Property(nameof(StaticUnit.visible)).True.And.All.Property(nameof(StaticUnit.isLoaded)).True);
    }

    [Test]
    public void AfterALeapTheNearestThingsComeFirst()
    {
        _stage.Enter(12, new(12, 0, 20));
        var scene = GameSceneManager.scene!;
        _stage.RunUntil(() => scene.loadSceneComplate);
        var before = scene.StaticUnits.Where(static unit => unit.visible).ToHashSet();
        scene.UpdateView(new(-30, 0, -30), Vector3.UnitZ);
        // No frame runs after UpdateView, so these are the units that one call has shown.
        var come = scene.StaticUnits.Where(unit => unit.visible && !before.Contains(unit)).ToArray();
        var waiting = scene.StaticUnits.Where(static unit => !unit.visible && unit.viewDistance < unit.near).ToArray();
        Assert.That(come, Is.Not.Empty);
        // If the farthest newcomer is 8 away, no unit that still waits may be nearer than 8.
        Assert.That(waiting, Is.Not.Empty.And.All.Property(nameof(StaticUnit.viewDistance)).GreaterThanOrEqualTo(come.Max(static unit => unit.viewDistance)));
    }
}
