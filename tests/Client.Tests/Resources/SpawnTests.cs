/*
 * Checks spawning by path and from templates, the pools behind it, the profiler's counts and the
 * change of scenes. Pools and loaded assets are static state that outlives a test, so Start and
 * End both empty the scene and shut AssetManager down. Tests that load asynchronously collect the
 * answers in callbacks or handles and run frames until they are all there.
 */
using Vela.Engine.Tests;
using Vela.GameResource;

namespace Vela.Client.Tests.Resources;

/// <summary>Objects of the sample game, spawned by path.</summary>
public class SpawnTests
{
    const string Fox = "Prefabs/Avatar/Monster/2001";

    sealed class Part : Component, ICallback
    {
        public readonly List<string> Heard = [];
        public void OnBorn() => Heard.Add("born");
        public void OnRecycle() => Heard.Add("recycled");
    }

    [SetUp]
    public void Start()
    {
        // Objects go first, then the assets and pools they came from.
        SceneObject.DestroyScene();
        AssetManager.UnInit();
        AssetManager.Init();
    }

    [TearDown]
    public void End()
    {
        SceneObject.DestroyScene();
        AssetManager.UnInit();
    }

    [Test]
    public void WhoComesLateSharesTheLoadAndGetsItsOwnPlaceAndPool()
    {
        var told = new List<(string Who, SceneObject? Spawned)>();
        // The first argument is the spawned object, or null if the path can't be loaded. The key
        // is captured, so the list shows whose request was answered.
        void Ask(string path, string key, float x) => AssetManager.SpawnAsync(path, key, args => told.Add((key, (SceneObject?)args![0])), pos: new(x, 0, 0));
        Ask(Fox, "a", 1);
        Ask(Fox, "A", 2);
        Ask(Fox, "a", 3);
        Ask("Prefabs/none", "none", 4);
        // No answer comes from inside SpawnAsync, not even for a path that doesn't exist.
        Assert.That(told, Is.Empty);
        Frames.Until(() => told.Count == 4);
        // Successes must come in the order they were asked for. The failure is checked apart, so
        // its turn doesn't matter.
        Assert.That(told.Where(static t => t.Spawned != null).Select(static t => (t.Who, t.Spawned!.transform.position.X)), Is.EqualTo(new[] { ("a", 1f), ("A", 2f), ("a", 3f) }));
        Assert.That(told, Has.One.EqualTo(("none", (SceneObject?)null)));
        // Spawning takes the path without its ending, but the hash is made with ".prefab". Three
        // spawns under the keys "a" and "A" make two pools, hence two references.
        var template = ResourceDataManager.Instance._GetResourceData(ResourceManager.PathToHash(Fox + ".prefab"))!;
        Assert.That(template.RefCount, Is.EqualTo(2), "once for each pool");

        AssetManager.ClearAssets();
        Assert.That((AssetManager.HasPool("a"), ResourceDataManager.Instance.GetResourcePathList().Count), Is.EqualTo((false, 0)));
        // The object has outlived its pool, so giving it back destroys it instead of keeping it
        // for later.
        AssetManager.Despawn(told[0].Spawned);
        Loop.Frame(.02f);
        Assert.That(told[0].Spawned.IsAlive(), Is.False, "its pool has ended");
    }

    [Test]
    public void NamesThatDifferInCaseArePoolsOfTheirOwn()
    {
        var (one, other) = (new SceneObject("one"), new SceneObject("other"));
        var first = PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_BossRewardItem, one)!;
        PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_BossRewardItem, first);
        Assert.That(PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.prefab_BossRewardItem, other)!.name, Is.EqualTo("other"));
        // The waiting object is taken before a new one is made, so the template passed here has no
        // effect.
        Assert.That(PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_BossRewardItem, other), Is.SameAs(first));
    }

    [Test]
    public void PartsHearWhenTheirObjectGoesAndComes()
    {
        var template = new SceneObject("template");
        template.Add<Part>();
        template.Add<Animator>();
        var spawned = AssetManager.Spawn("heard", template, needMsg: true)!;
        AssetManager.Despawn(spawned, AssetManager.DespawnType.Invisible);
        // Invisible leaves the object active and only stops parts such as its Animator, which the
        // next spawn must turn on again.
        Assert.That((spawned.activeInHierarchy, spawned.Get<Animator>()!.enabled), Is.EqualTo((true, false)));
        Assert.That(AssetManager.Spawn("heard", template, needMsg: true), Is.SameAs(spawned));
        Assert.That(spawned.Get<Animator>()!.enabled);
        // The first spawn leaves no "born" here; only the return to the pool and the second spawn
        // are heard.
        Assert.That(spawned.Get<Part>()!.Heard, Is.EqualTo(new[] { "recycled", "born" }));
    }

    [Test]
    public void PlainObjectsWaitForTheirNextUse()
    {
        using var log = new LogLines();
        PoolManagerUtils.CreateObjectPools<List<int>>("lists", destory: true);
        var list = PoolManagerUtils.PopObject<List<int>>("lists")!;
        PoolManagerUtils.PushObject("lists", list);
        // The second push of the same list is dropped. Otherwise two callers could be handed one
        // list; here the pool is empty after one pop.
        PoolManagerUtils.PushObject("lists", list);
        Assert.That((PoolManagerUtils.PopObject<List<int>>("lists"), PoolManagerUtils.GetPools<List<int>>("lists")!.GetSize()), Is.EqualTo((list, 0)));
        PoolManagerUtils.ResetPools();
        PoolManagerUtils.PushObject("lists", list);
        Assert.That(log.Take(), Has.Some.Contains("lists pool is not found"));
    }

    [Test]
    public void DevelopersSeeWhatIsLoadedAndOut()
    {
        ResourceProfiler.Instance.ShowProfiler();
        ResourceProfiler.Instance.Update();
        var show = SceneObject.Find("ProfilerShow")!.Get<ResourceProflierShow>()!;
        // Draws the rows of the last PoolSample, so a new sample has to be taken before each call.
        int Pools()
        {
            show.RefreshPoolInfoShow();
            Loop.Frame(.02f);
            return show.transform.Find("PoolProfiler")!.childCount;
        }
        ResourceProfiler.Instance.PoolSample();
        var others = Pools(); // of games that other tests have played in this process
        var fox = AssetManager.Spawn("foxes", Fox)!;
        ResourceProfiler.Instance.AssetSample();
        ResourceProfiler.Instance.PoolSample();
        Assert.That((ResourceProfiler.Instance.AssetProfileInfos.Single(static info => info.path.EndsWith("/2001.prefab.ab")).refNum, Pools()), Is.EqualTo((1, others + 1)));
        AssetManager.Despawn(fox);
        ResourceProfiler.Instance.PoolSample();
        // A pool has a row only while something of it is out.
        Assert.That(Pools(), Is.EqualTo(others));
        EngineObject.DestroyNow(show.sceneObject);
        ResourceProfiler.Instance.UnInit();
    }

    [Test]
    public void ASceneTakesThePlaceOfTheOneBefore()
    {
        var before = new SceneObject("before");
        var (opened, missing) = (ResourceManager.LoadSceneAsync(Fox + ".prefab", additive: false), AssetManager.LoadScene("Scenes/none", additive: false));
        // A scene that can't be loaded is done too, with success false, so this wait ends.
        Frames.Until(() => opened.isDone && missing.isDone);
        Assert.That((opened.success, missing.success, before.IsAlive(), SceneObject.Find("2001") != null), Is.EqualTo((true, false, false, true)));
    }
}
