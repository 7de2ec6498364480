/*
 * The load of template tables is run from its start to the completion callback, with names that
 * have no file or no class among them. Load starts the assets, then the manager, and makes frames
 * until the callback has come. Each test begins with UnInit, because the loaded tables are static
 * and would answer for the next test. The overload of Init without names finds tables by itself
 * and is checked separately.
 */
using Vela.Engine.Tests;

namespace Vela.Client.Tests.Data;

public class LostTpl : ITemplate<int>
{
    public int GetKey() => 0;
}

/// <summary>A table that the content doesn't have.</summary>
public class LostData : TemplateDict<int, LostTpl>;

public class TemplateManagerTests
{
    static int Load(params string[] names)
    {
        var completed = 0;
        AssetManager.Init();
        TemplateManager.Init(names, () => completed++);
        Frames.Until(() => completed > 0);
        // One more frame, so that a second callback would be counted and the result would not be
        // 1.
        Loop.Frame(0.02f);
        return completed;
    }

    [SetUp]
    public void Start()
    {
        // This makes LostData known by its name. Otherwise "Lost" would be counted as a name
        // without a class, like "NotWrittenYet", and not as a missing file.
        Classes.Register(typeof(LostData).Assembly);
        TemplateManager.UnInit();
    }

    [Test]
    public void TheLoadEndsOnceWhateverIsMissing()
    {
        using var log = new LogLines();
        // LocalString is asked for twice but appears once in the summary, and the callback comes
        // once although two names can't be loaded.
        Assert.That(Load("LocalString", "Lost", "NotWrittenYet", "LocalString", "StrPool", "GameConstClient"), Is.EqualTo(1));

        Assert.That(log.Take(), Has.Member("Init template error! Configs/Tables/Lost not found")
            .And.Member("[Table] loaded: LocalString, StrPool, GameConstClient; missing: Lost; 1 without a class"));
        Assert.That(TemplateManager.GetTemplateData<LostData>(), Is.Null);
        Assert.That(TemplateManager.GetTemplateData<TemplateData>(), Is.Null);
        Assert.That(TemplateManager.GetTemplateData<GameConstClientData>()?.GetTemplate("RareScore")?.sValue, Is.EqualTo("1000"));
    }

    [Test]
    public void ATableOfAFeatureIsLoadedWithoutALineInAnyList()
    {
        var completed = false;
        AssetManager.Init();
        TemplateManager.Init(() => completed = true);
        Frames.Until(() => completed);
        // The table isn't in the list of names and is loaded all the same, so its class alone is
        // enough.
        Assert.That(TemplateManager.Names, Has.No.Member("CrossSceneInfo"));
        Assert.That(TemplateManager.GetTemplateData<CrossSceneInfoData>()?.isEmpty, Is.False);
        Assert.That(TemplateManager.GetTemplateData<MarkData>(), Is.Null, "it has no rows, and none were asked for");
        Assert.That(TemplateManager.GetTemplateData<global::Vela.Server.SpawnData>(), Is.Null, "the server's own");
    }

    [Test]
    public void NothingToLoadEndsAtOnce()
    {
        var completed = false;
        TemplateManager.Init([], () => completed = true);
        // With no names the callback runs inside Init, before any frame.
        Assert.That(completed, Is.True);
    }
}
