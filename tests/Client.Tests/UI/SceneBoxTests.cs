/*
 * Checks UISceneBox, which puts a model on a loaded stage and shows the picture of it in the UI.
 * Start fills one table with the stage's path and one with a named placement, and NewBox hangs a
 * box into a frame on the drawn canvas. InitSceneBox begins to load the stage, AddModel may follow
 * at once and waits for it, and DrawnCanvas.Run lets both finish before anything is read. Pictures
 * are compared byte by byte, which shows whether a box was drawn again.
 */
namespace Vela.Client.Tests.UI;

public class SceneBoxTests
{
    DrawnCanvas _drawn = null!;

    [SetUp]
    public void Start()
    {
        _drawn = new();
        TestTables.Load<SceneBoxTypeData>("""[["ID","sPath"],["AvatarSceneBox","Prefabs/Stages/Avatar"]]""");
        // The placement "near" moves by -1 along z, turns 90 degrees about y and doubles the size.
        // These numbers return in the test of the waiting model.
        TestTables.Load<SceneBoxTransformData>("""[["ID","sPosition","sRotation","Scale"],["near","0,0,-1","0,90,0",2]]""");
    }

    [TearDown]
    public void End() => _drawn.Dispose();

    UISceneBox NewBox(float x, float width = 300)
    {
        var frame = DrawnCanvas.New<UIImage>("frame", _drawn.Canvas, x, 0, width + 40, 480);
        (frame.spriteName, frame.type) = ("common_panel", ImageType.Sliced);
        var off = new SceneObject("box", ui: true) { layer = GameLayer.Layer_UI };
        // Inactive while it is put together, so the box has its parent, size and EnableRotate
        // before it first becomes active.
        off.SetActive(false);
        off.transform.SetParent(frame.transform, keepWorld: false);
        off.rect!.sizeDelta = new(width, 440);
        var box = off.Add<UISceneBox>();
        box.EnableRotate = true;
        off.SetActive(true);
        return box;
    }

    static SceneObject NewModel() => AssetManager.Spawn("model", "Prefabs/Avatar/Npc/1001")!;
    static byte[] Seen(UISceneBox box) => box.renderTexture.Read().Pixels;

    [Test]
    public void EachBoxShowsItsOwnModelAndIsDrawnWhenThatChanges()
    {
        var (first, second, wide) = (NewBox(-400), NewBox(0), NewBox(400, width: 330));
        var loaded = 0;
        foreach (var box in new[] { first, second, wide })
        {
            box.InitSceneBox("AvatarSceneBox", () => loaded++);
            // Asking again for the same stage must not run this second callback: three boxes give
            // 3, and any of these calls would add 10.
            box.InitSceneBox("AvatarSceneBox", () => loaded += 10);
            box.AddModel(NewModel(), "");
        }
        DrawnCanvas.Run(.5f);
        // The texture takes its size from the box, 330 by 440 for the wide one.
        Assert.That((loaded, wide.renderTexture.width, wide.renderTexture.height), Is.EqualTo((3, 330, 440)));
        var (one, two) = (Seen(first), Seen(second));
        // Row 220, column 150 of a picture 300 wide, four bytes to a pixel, and the fourth is
        // alpha: (220 * 300 + 150) * 4 + 3 = 264603.
        Assert.That(new[] { one, two }.Select(static seen => seen[(220 * 300 + 150) * 4 + 3]), Is.All.EqualTo(255), "somebody stands in the middle");

        _drawn.Mouse(InputKind.MouseDown, first);
        _drawn.Mouse(InputKind.MouseMove, first, 60);
        _drawn.Mouse(InputKind.MouseUp, first, 60);
        // A changed material alone doesn't redraw the box. The new colour appears only after
        // Render is called, while the drag on the first box redraws that one by itself.
        second.selfModel!.GetInChildren<SkinnedMeshRenderer>()!.material!.color = Color.Red;
        DrawnCanvas.Shoot("stages");
        Assert.That(Seen(first).AsSpan().SequenceEqual(one), Is.False, "the player turned it");
        Assert.That(Seen(second).AsSpan().SequenceEqual(two), "nobody asked for a new picture");
        second.Render(false);
        DrawnCanvas.Run();
        Assert.That(Seen(second).AsSpan().SequenceEqual(two), Is.False);
    }

    [Test]
    public void AModelWaitsForItsStageAndTakesThePlaceOfTheLast()
    {
        using var log = new LogLines();
        var box = NewBox(0);
        // Before InitSceneBox a model is refused with a line in the log.
        box.AddModel(NewModel(), "near");
        Assert.That(log.Take(), Is.EqualTo(new[] { "UISceneBox box has't Inited" }));
        AssetManager.UnloadUnusedAssets(); // else the stage of the last test is there at once
        box.InitSceneBox("AvatarSceneBox");
        var (first, second) = (NewModel(), NewModel());
        box.AddModel(first, "");
        // Both models wait for the stage. The later one wins, and the first is destroyed.
        box.AddModel(second, "near", isChangeRot: false);
        second.transform.localScale = new(3); // by whoever shows it
        // The waiting model must still arrive after all coroutine tasks were stopped.
        CoroutineBehavior.StopAllCoroutineTask(); // a role leaves its scene
        DrawnCanvas.Run();
        Assert.That((first.IsAlive(), box.selfModel), Is.EqualTo((false, second)));
        var point = box.sceneBox.m_Point!;
        // Position and scale of "near" go to the point. With isChangeRot off the point stays at 0
        // and the model has the 90 degrees, while its own scale of 3 is left alone.
        Assert.That((point.localPosition, point.localScale.X, point.localEulerAngles.Y, second.transform.localEulerAngles.Y, second.transform.localScale.X), Is.EqualTo((new Vector3(0, 0, -1), 2f, 0f, 90f, 3f)));

        box.ClearModels();
        DrawnCanvas.Run();
        Assert.That((box.noGraphics, box.texture), Is.EqualTo((true, (Texture?)null)));
        box.AddModel(second = NewModel(), "");
        DrawnCanvas.Run();
        Assert.That((box.noGraphics, box.texture), Is.EqualTo((false, (Texture?)box.renderTexture)));
        Screen.Resize(1600, 900);
        DrawnCanvas.Run();
        // The box is still 300 wide in the layout, but the larger screen scales it by 1.25, and
        // 300 * 1.25 = 375.
        Assert.That(box.renderTexture.width, Is.EqualTo(375), "as sharp as the screen");

        SceneObject? given = null;
        // With a callback the model is handed back alive and on the default layer instead of being
        // destroyed, so the test has to destroy it at the end. destroyRoot takes the stage away
        // too.
        box.ClearModels(model => given = model, destroyRoot: true);
        DrawnCanvas.Run();
        Assert.That((given, second.layer, box.selfModelStage), Is.EqualTo((second, GameLayer.Layer_Default, (SceneObject?)null)));
        // No table row has this name, so the box ends in the failed state.
        box.InitSceneBox("Nowhere");
        DrawnCanvas.Run();
        Assert.That(box.sceneBox.IsInit, Is.EqualTo(SceneBox.InitState.FILED));
        EngineObject.DestroyNow(second);
    }

    [Test]
    public void AFigureMovesOnItsStage()
    {
        var (box, figure) = (NewBox(0), NewModel());
        box.InitSceneBox("AvatarSceneBox");
        box.AddModel(figure, "");
        DrawnCanvas.Run();
        var bones = figure.All<Transform>();
        // Keeps the rotations from before the agent exists. It is enough that one bone differs
        // afterwards.
        var before = bones.ConvertAll(static bone => bone.localRotation);
        var animators = Instance.Get<DAnimatorControl>()!;
        animators.AlloceAgent(figure);
        Assert.That(animators.PlayAgent(figure, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_MOUNT));
        DrawnCanvas.Run(.5f);
        Assert.That(bones.ConvertAll(static bone => bone.localRotation), Is.Not.EqualTo(before));
    }
}
