namespace Vela.Drive;

public sealed partial class Scenario // how the world's picture is changed
{
    const int Width = 640, Height = 360;

    /// <summary>
    /// Takes a picture with this effect alone, by the name of its class. It must change something, show more than one colour, and leave
    /// the picture as it was once it is off.
    /// </summary>
    [Step("effect NAME")]
    void ShowEffect(string name)
    {
        if (!GameWindow.IsOpen)
            return;
        var eye = Camera.Main!;
        var type = PEBase.ClassOf(name) ?? throw new StepFailed($"there is no effect {name}");
        var effect = (PEBase)(eye.sceneObject.Get(type) ?? eye.sceneObject.Add(type));
        var manager = eye.Get<PPManager>()!;
        if (effect.IsManaged() && !manager.PostProcessList!.Contains(effect))
            manager.PostProcessList.Add(effect);
        foreach (var other in eye.sceneObject.Components)
            if (other is PEBase and not Fog)
                other.enabled = false;
        effect.enabled = true;
        if (effect is ScreenDistortion)
            ScreenDistortion.GetInstance()!.StartDistortion();
        game.Run(.3f);
        var turn = eye.transform.rotation;
        if (name.Contains("Sun") && SceneObject.Find("sun") is { } sun)
            eye.transform.rotation = Rotation.Look(sun.transform.position - eye.transform.position);

        Texture Picture(bool isOn)
        {
            effect.enabled = isOn;
            return PictureOf(eye);
        }
        var (before, with, after) = (Picture(false), Picture(true), Picture(false));
        eye.transform.rotation = turn;
        var path = Path.GetFullPath(Path.Combine(shots ?? ".run/shots", $"effect-{name}.png"));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, with.ToPng());
        if (Difference(before, after) is > .01f and var rest)
            throw new StepFailed($"without {name} the picture is not as it was: {rest:0.00}");
        if (Difference(before, with) is < .03f and var change)
            throw new StepFailed($"{name} changes nothing: {change:0.00}");
        if (Range(with) < 40)
            throw new StepFailed($"with {name} there is nothing to be seen");
    }

    /// <summary>What the next frame shows; nothing when the game isn't drawn.</summary>
    Texture? Captured()
    {
        Texture? picture = null;
        if (GameWindow.IsOpen)
            game.Draw(() =>
            {
                game.Frame();
                picture = Screen.Capture();
            });
        return picture;
    }

    /// <summary>The world is on the screen, where no panel covers it: neither black nor all of one colour.</summary>
    [Step("world seen")]
    void SeeWorld(string seen)
    {
        if (Captured() is not { } picture)
            return;
        if (Range(picture) is < 40 and var range)
            throw new StepFailed($"the picture is black, or all of one colour: {range}");
    }

    /// <summary>The picture has its colours: in the Lull it is nearly grey.</summary>
    [Step("colours seen")]
    void SeeColours(string seen)
    {
        if (Captured() is not { } picture)
            return;
        var (sum, pixels) = (0L, picture.Pixels);
        for (var i = 0; i < pixels.Length; i += 4)
            sum += Math.Max(pixels[i], Math.Max(pixels[i + 1], pixels[i + 2])) - Math.Min(pixels[i], Math.Min(pixels[i + 1], pixels[i + 2]));
        if (sum * 4 / pixels.Length is < 25 and var strength)
            throw new StepFailed($"the picture is grey: {strength}");
    }

    /// <summary>The window has another size.</summary>
    [Step("size WIDTH HEIGHT")]
    void Resize(int width, int height)
    {
        Screen.Resize(width, height);
        game.Run(.2f);
    }

    static Texture PictureOf(Camera eye)
    {
        var (target, picture) = (eye.target, new RenderTexture(Width, Height));
        eye.target = picture;
        eye.Render();
        eye.Render(); // some draw with what the frame before left them
        eye.target = target;
        var read = picture.Read();
        EngineObject.DestroyNow(picture);
        return read;
    }

    /// <summary>Per colour and pixel, of 255.</summary>
    static float Difference(Texture a, Texture b)
    {
        var sum = 0L;
        for (var i = 0; i < a.Pixels.Length; i++)
            sum += Math.Abs(a.Pixels[i] - b.Pixels[i]);
        return (float)sum / a.Pixels.Length;
    }

    /// <summary>How far the brightest tenth of the picture is from the darkest, of 255.</summary>
    static int Range(Texture picture)
    {
        var brightness = new List<byte>();
        for (var i = 1; i < picture.Pixels.Length; i += 4 * 7)
            brightness.Add(picture.Pixels[i]);
        brightness.Sort();
        return brightness[brightness.Count * 9 / 10] - brightness[brightness.Count / 10];
    }
}
