/*
 * Opens one sample page full of moving and playable parts, checks that no part is cut off at three
 * screen sizes, then drags through it like a player. Open is called by each test and not by a
 * set-up method, because the size differs by case. It loads the tables first, then the page, then
 * fills the parts that need materials or models. End relies on Open having run, as it disposes the
 * canvas made there.
 */
namespace Vela.Client.Tests.UI;

/// <summary>A page of all that moves, counts and is played with, used as a player does it. The pictures are for people to look at.</summary>
public class FairGalleryTests
{
    DrawnCanvas _drawn = null!;
    UICommonBind _names = null!;

    [TearDown]
    public void End()
    {
        _drawn.Dispose();
        Instance.Get<Game>()!.Release();
        Instance.Clean<Game>();
    }

    void Open(int width = 1280, int height = 720)
    {
        _drawn = new(width, height);
        TestTables.Load<LocalStringData>("""[["ID","Name"],["CommonLocalFairWait1","Waiting."],["CommonLocalFairWait2","Waiting.."],["CommonLocalFairWait3","Waiting..."]]""");
        TestTables.Load<SceneBoxTypeData>("""[["ID","sPath"],["AvatarSceneBox","Prefabs/Stages/Avatar"]]""");
        TestTables.Load<SceneBoxTransformData>("""[["ID","sPosition","sRotation","Scale"],["near","0,0,0","0,0,0",1]]""");
        _names = _drawn.Open("SampleFair");
        _names.Get<UIEraserTexture>("Scratch")!.Init();
        var mill = _names.Get<FrameMovie>("Mill")!;
        mill.m_materials = [.. Enumerable.Range(0, 6).Select(static i => new Material("UI/Default") { mainTexture = AssetManager.Load($"UI/Textures/Samples/Mill{i}", AssetManager.TYPERES.ETE_TEXTURE2D_PNG) as Texture })];
        // The object is switched on only once its six materials are in place.
        mill.sceneObject.SetActive(true);
        _names.Get<UIFrameMovie>("Lights")!.Play();
        Stage.InitSceneBox("AvatarSceneBox");
        Stage.AddModel(AssetManager.Spawn("model", "Prefabs/Avatar/Npc/1001"), "near");
        var barrel = AssetManager.Spawn("barrel", "Prefabs/Village/Barrel")!;
        _names.Get<UIObject3D>("Things")!.AddObject(barrel, "barrel");
        (barrel.transform.localPosition, barrel.transform.localScale) = (new(-118, -345, 0), new(70));
        DrawnCanvas.Run(.5f);
        Instance.Get<Game>()!.PerTimerCounter.Tick(1000);
    }

    UISceneBox Stage => _names.Get<UISceneBox>("Stage")!;

    [TestCase(1280, 720)]
    [TestCase(1600, 720)]
    [TestCase(1024, 768)]
    public void NothingIsCutOff(int width, int height)
    {
        Open(width, height);
        DrawnCanvas.Shoot($"fair {width}x{height}");
        Assert.That(_drawn.CutParts(), Is.Empty);
    }

    [Test]
    public void EverythingCanBePlayedWith()
    {
        Open();
        var scratch = _names.Get<UIEraserTexture>("Scratch")!;
        // One stroke to the right above the middle and one back below it must clear between 15 and
        // 60 percent of the cover.
        _drawn.Drag(scratch, new(-110, 30), new(110, 30));
        _drawn.Drag(scratch, new(110, -25), new(-110, -25));
        Assert.That(scratch.GetTransparentPercent(), Is.InRange(.15f, .6f));

        // The row goes across, and leaves the way up to the page.
        var (page, strip) = (_names.Get<UIScroll>("Page")!, _names.Get<UIScroll>("Strip")!);
        _drawn.Drag(strip, new(80, 0), new(-80, 0));
        // The page must still be at exactly 1, its top, so a sideways drag moved the strip alone.
        Assert.That((strip.horizontalNormalizedPosition > .2f, page.verticalNormalizedPosition), Is.EqualTo((true, 1f)));
        _drawn.Drag(strip, default, new(0, 90));
        // An upward drag that starts on the same strip has to scroll the page instead.
        Assert.That(page.verticalNormalizedPosition, Is.LessThan(.9f));

        _drawn.Drag(_names.Get<DragUIObj>("Gem")!, default, new(195, 6));
        Assert.That(_names.Get<DragUIObj>("Gem")!.reachTarget);
        DrawnCanvas.Shoot("fair played");

        var (guide, swipes) = (_names.Get<UIImageMask>("Guide")!, 0);
        _names.Get<DragUI>("Swipe")!.DragAction = _ => swipes++;
        guide.sceneObject.SetActive(true);
        DrawnCanvas.Shoot("fair guide");
        // The page was dragged up by 90 before, so a downward drag of 100 would bring it back
        // towards 1 if the guide let it through. Staying below .9 shows that it was held off,
        // while the swipe next to it is counted once.
        _drawn.Drag(page, default, new(0, -100));
        _drawn.Drag(_names.Get<DragUI>("Swipe")!, default, new(-120, 0));
        Assert.That((page.verticalNormalizedPosition < .9f, swipes), Is.EqualTo((true, 1)), "only what the guide shows can be touched");
    }
}
