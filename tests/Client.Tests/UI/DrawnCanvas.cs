namespace Vela.Client.Tests.UI;

/// <summary>A canvas in a real window, with the game's content at hand, and a mouse over it.</summary>
sealed class DrawnCanvas : IDisposable
{
    public Camera Eye { get; }
    public Canvas Canvas { get; }

    public DrawnCanvas(int width = 1280, int height = 720)
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
        Screen.Resize(width, height);
        Input.Reset();
        AssetManager.Init();
        Eye = new SceneObject("Eye").Add<Camera>();
        (Eye.clear, Eye.backgroundColor, Eye.cullingMask) = (CameraClear.Color, Color.FromBytes(48, 42, 56), GameLayer.Mask_UI | GameLayer.Mask_UIEffect);
        Canvas = New<Canvas>("Canvas", null);
        Canvas.sceneObject.Add<CanvasRaycaster>();
        (Canvas.worldCamera, Canvas.mode) = (Eye, CanvasMode.Camera);
    }

    /// <summary>An object in the middle of another.</summary>
    public static T New<T>(string name, Component? parent, float x = 0, float y = 0, float width = 100, float height = 100) where T : Component, new()
    {
        var o = new SceneObject(name, ui: true) { layer = GameLayer.Layer_UI };
        o.transform.SetParent(parent?.transform, keepWorld: false);
        (o.rect!.anchoredPosition, o.rect.sizeDelta) = (new(x, y), new(width, height));
        return typeof(T) == typeof(UIRect) ? (T)(Component)o.rect : o.Add<T>();
    }

    /// <summary>A layout of the content below the canvas.</summary>
    public UICommonBind Open(string layout)
    {
        var panel = AssetManager.Spawn(layout, "UI/Panel/" + layout)!;
        panel.transform.SetParent(Canvas.transform, keepWorld: false);
        return panel.Get<UICommonBind>()!;
    }

    public static void Run(float seconds = .1f)
    {
        for (var i = 0; i < seconds * 50; i++)
        {
            AssetManager.Update();
            Loop.Frame(.02f);
        }
    }

    /// <summary>How many draws all of it takes, when nothing comes out of a picture that was kept.</summary>
    public int CountDraws()
    {
        Canvas.sceneObject.SetActive(false);
        Canvas.sceneObject.SetActive(true);
        Loop.Frame(.02f);
        return GraphicsDevice.Current!.DrawCalls;
    }

    /// <summary>What is on the screen now, also as a file for people to look at.</summary>
    public static Texture Shoot(string file)
    {
        Run();
        var shot = Screen.Capture();
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(".run/gallery").FullName, file + ".png"), shot.ToPng());
        return shot;
    }

    /// <summary>The pixel at a point of an element, from its middle.</summary>
    public Vector2 PixelOf(Component element, float x = 0, float y = 0)
    {
        var at = Eye.WorldToScreen(element.transform.TransformPoint(new(element.sceneObject.rect!.rect.Center + new Vector2(x, y), 0)));
        return new(at.X, at.Y);
    }

    /// <summary>The colour there in a picture of the screen.</summary>
    public Color ColorAt(Texture shot, Component element, float x = 0, float y = 0)
    {
        var pixel = PixelOf(element, x, y);
        var at = ((shot.height - 1 - (int)pixel.Y) * shot.width + (int)pixel.X) * 4;
        return Color.FromBytes(shot.Pixels[at], shot.Pixels[at + 1], shot.Pixels[at + 2]);
    }

    public void Mouse(InputKind kind, Component element, float x = 0, float y = 0)
    {
        InputEvents.Add(new(kind, PixelOf(element, x, y), Code: kind == InputKind.MouseMove ? 0 : 1));
        Loop.Frame(.02f);
    }

    public void Click(Component element, float x = 0, float y = 0)
    {
        Mouse(InputKind.MouseDown, element, x, y);
        Mouse(InputKind.MouseUp, element, x, y);
    }

    /// <summary>From one point of an element to another, as a finger goes.</summary>
    public void Drag(Component element, Vector2 from, Vector2 to)
    {
        const int steps = 12;
        var (start, end) = (PixelOf(element, from.X, from.Y), PixelOf(element, to.X, to.Y));
        InputEvents.Add(new(InputKind.MouseDown, start, Code: 1));
        for (var i = 1; i <= steps; i++)
        {
            InputEvents.Add(new(InputKind.MouseMove, Vector2.Lerp(start, end, (float)i / steps)));
            Loop.Frame(.02f);
        }
        InputEvents.Add(new(InputKind.MouseUp, end, Code: 1));
        Loop.Frame(.02f);
    }

    /// <summary>What reaches beyond the screen, and texts too long for their place. What a list cuts can be scrolled to.</summary>
    public string[] CutParts()
    {
        return [.. Canvas.sceneObject.All<UIGraphic>().Where(IsCut).Select(static part => part is Text text ? $"{part.name} \"{text.text}\"" : part.name)];
    }

    bool IsCut(UIGraphic part)
    {
        if (part is Text { rect.size.Y: > 0 } text && text.preferredHeight > text.rect.size.Y + 2)
            return true;
        Span<Vector3> corners = stackalloc Vector3[4];
        part.rect.GetWorldCorners(corners);
        var (screen, isCut) = (Canvas.rect, false);
        foreach (var corner in corners)
            isCut |= MathF.Abs(screen.InverseTransformPoint(corner).X) > screen.size.X / 2 + 1 || MathF.Abs(screen.InverseTransformPoint(corner).Y) > screen.size.Y / 2 + 1;
        return isCut && part.GetInParent<RectMask>() is null;
    }

    public void Dispose()
    {
        SceneObject.DestroyScene();
        TemplateManager.UnInit();
    }
}
