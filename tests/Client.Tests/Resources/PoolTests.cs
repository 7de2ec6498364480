/*
 * Checks the prefab pools: PopPrefab hands out an object for a key, PushPrefab takes it back and
 * switches it off, and UnloadUnusedPool ends a pool of which nothing is out. Pools and scene are
 * static, so End unloads the pools and clears the scene, and Start clears the scene before it
 * makes a template.
 */
using Vela.GameResource;

namespace Vela.Client.Tests.Resources;

public class PoolTests
{
    const string Key = "Prefab_TestRow";

    SceneObject _template = null!;

    [SetUp]
    public void Start()
    {
        SceneObject.DestroyScene();
        _template = new("row");
    }

    [TearDown]
    public void End()
    {
        ResourcePoolManager.Instance.UnloadUnusedPool();
        SceneObject.DestroyScene();
    }

    [Test]
    public void WhatIsGivenBackComesAgain()
    {
        var first = PoolManagerUtils.PopPrefab(Key, _template)!;
        var second = PoolManagerUtils.PopPrefab(Key, _template)!;
        PoolManagerUtils.PushPrefab(Key, first);
        Assert.That((first.activeInHierarchy, second.activeInHierarchy), Is.EqualTo((false, true)));
        EngineObject.DestroyNow(_template); // the panel that it came from is gone
        // The key decides, not the object passed along: second is only the template here, and the
        // waiting first comes back, moved, switched on and without a parent.
        Assert.That((AssetManager.Spawn(Key, second, new(1, 2, 3)), first.transform.position), Is.EqualTo((first, new Vector3(1, 2, 3))));
        Assert.That((first.activeInHierarchy, first.transform.parent), Is.EqualTo((true, (Transform?)null)));
    }

    [Test]
    public void APoolEndsWhenNothingOfItIsOut()
    {
        var (row, lost) = (PoolManagerUtils.PopPrefab(Key, _template)!, PoolManagerUtils.PopPrefab(Key, _template)!);
        ResourcePoolManager.Instance.UnloadUnusedPool();
        Assert.That(PoolManagerUtils.HasPool(Key));
        PoolManagerUtils.PushPrefab(Key, row);
        // A destroyed object must stop counting as out, or the pool could never end.
        EngineObject.DestroyNow(lost); // with its panel, and never given back
        ResourcePoolManager.Instance.UnloadUnusedPool();
        Loop.Frame(.02f);
        Assert.That((PoolManagerUtils.HasPool(Key), row.IsAlive()), Is.EqualTo((false, false)));
    }

    [Test]
    public void TheMostThatWaitIsBounded()
    {
        var rows = Enumerable.Range(0, ResourceConfig.MAX_POOL_COUNT + 1).Select(_ => PoolManagerUtils.PopPrefab(Key, _template)!).ToArray();
        var other = PoolManagerUtils.PopPrefab("Prefab_Other", _template)!;
        // One more is given back than may wait. This destroys all the rows and not just the
        // surplus one, while the pool of the other key keeps its object.
        foreach (var row in rows)
            PoolManagerUtils.PushPrefab(Key, row);
        PoolManagerUtils.PushPrefab("Prefab_Other", other);
        Loop.Frame(.02f);
        Assert.That((rows.Count(static row => row.IsAlive()), other.IsAlive()), Is.EqualTo((0, true)));
    }
}
