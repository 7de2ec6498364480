using System.Text.RegularExpressions;

namespace Vela.Drive;

public sealed partial class Scenario // what a player does with hands and eyes
{
    /// <summary>How long a step waits for what it needs, in seconds of the game.</summary>
    const float Patience = 10;

    [Step("wait panel NAME [SECONDS] | wait idle SECONDS | wait object TYPE [SECONDS] | wait see PATH TEXT [SECONDS] | wait gone PANEL-OR-PATH [SECONDS]")]
    void Wait(string kind, string what, string third = "", string fourth = "")
    {
        var (text, limit) = kind == "see" ? (third, fourth) : ("", third);
        var seconds = limit.Length > 0 ? float.Parse(limit) : Patience * 2;
        switch (kind)
        {
            case "panel": Until(() => IsOpen(what), seconds, () => Notices.Has(what) ? $"{what} waits for room: {Notices.Now}" : $"{what} did not open"); break;
            case "gone": Until(() => !(what.Contains('/') ? Finder.Find(what) is { activeInHierarchy: true } : IsOpen(what)), seconds, () => $"{what} still shows"); break;
            case "object": Until(() => Count(what) > 0, seconds, () => $"no {what} came"); break;
            case "see": Until(() => Finder.Find(what) is { activeInHierarchy: true } o && Fits(Finder.TextOf(o), text), seconds, () => Seen(what, text)); break;
            case "idle": game.Run(float.Parse(what)); break;
            default: throw new StepFailed("wait for what? panel, gone, object, see or idle");
        }
    }

    Uncalled? _uncalled;

    /// <summary>From here on a step fails when something has opened by itself in a fight, a talk or a film, over a page, or over a button that the story asks for.</summary>
    [Step("watch notices")]
    void WatchNotices(string what)
    {
        if (what != "notices")
            throw new StepFailed("watch what? notices");
        _uncalled ??= new(game, output, Save);
    }

    static bool IsOpen(string panel) => UIManager.GetPanelScript(panel) is { isShowing: true, IsAside: false };

    void Until(Func<bool> holds, float seconds, Func<string> problem)
    {
        if (!game.RunUntil(holds, seconds))
            throw new StepFailed(problem());
    }

    /// <summary>Presses where a player would, or so many pixels beside the middle. Something that lies over it takes the tap, and the step fails.</summary>
    [Step("tap PATH [RIGHT UP]")]
    void Tap(string path, float right = 0, float up = 0)
    {
        Press(WaitFor(path) + new Vector2(right, up));
        game.Run(.1f);
    }

    /// <summary>Taps whatever can be tapped, the same for the same seed, and breaks the line now and then. No error line may come of it.</summary>
    [Step("random SEED TAPS")]
    void TapAtRandom(int seed, int taps) => new Soak(game, output, seed, goesOn: false).Tap(taps);

    /// <summary>Presses at a place of the screen, in pixels from its lower left corner.</summary>
    [Step("press X Y")]
    void PressAt(float x, float y)
    {
        Press(new Vector2(x, y));
        game.Run(.1f);
    }

    Vector2 WaitFor(string path)
    {
        var problem = $"{path} is not there";
        Vector2 place = default;
        Until(() => IsFree(path, ref place, ref problem), Patience, () => problem);
        return place;
    }

    static bool IsFree(string path, ref Vector2 place, ref string problem)
    {
        if (Finder.Find(path) is not { activeInHierarchy: true } target)
            return false;
        place = Finder.PlaceOf(target);
        var hits = new List<PointerHit>();
        UIEvents.Raycast(place, hits);
        if (hits.Count == 0)
        {
            problem = $"nothing takes a tap on {path} at {place}";
            return false;
        }
        var top = hits[0].SceneObject;
        if (!top.transform.IsBelow(target.transform) && !target.transform.IsBelow(top.transform))
        {
            problem = $"{path} is covered by {Finder.PathOf(top)}";
            return false;
        }
        problem = $"nobody has seen {path} yet";
        return target.GetInParent<PanelLogic>() is not { TakesPress: false };
    }

    void Press(Vector2 place)
    {
        if (game.IsWatched)
            Mark(place);
        InputEvents.Add(new(InputKind.MouseMove, place));
        game.Frame();
        InputEvents.Add(new(InputKind.MouseDown, place, Code: 1));
        game.Frame();
        game.Frame();
        InputEvents.Add(new(InputKind.MouseUp, place, Code: 1));
        game.Frame();
    }

    /// <summary>Whoever watches sees for a moment what is tapped.</summary>
    void Mark(Vector2 place)
    {
        const float seconds = .4f, around = 24;
        var hits = new List<PointerHit>();
        UIEvents.Raycast(place, hits);
        var part = hits is [{ SceneObject: { } top }, ..] && top.GetInParent<Selectable>()?.sceneObject.rect is { } control
            ? UtilTools.GetScreenCoordinates(UIManager.uiCamera, control) : new(place.X - around, place.Y - around, 2 * around, 2 * around);
        if (_marks == null)
            _marks = DebugDraw.Make();
        _marks!.BeginDraw(new(1, .75f, .2f, .45f));
        _marks.DrawRect(part);
        _marks.EndDraw();
        Routine.Run(Unmark(++_marked));

        IEnumerator Unmark(int mark)
        {
            yield return Vela.Engine.Wait.RealSeconds(seconds);
            if (mark != _marked)
                yield break;
            _marks.BeginDraw(default);
            _marks.EndDraw();
        }
    }

    DebugDraw? _marks;
    int _marked;

    /// <summary>Writes into a field, in place of what it holds.</summary>
    [Step("type PATH TEXT")]
    void Type(string path, string text)
    {
        Press(WaitFor(path));
        Press(Key.A, KeyModifiers.Control);
        if (text.Length == 0)
            Press(Key.Delete);
        else
            InputEvents.Add(new(InputKind.Text, Text: text));
        game.Frame();
    }

    /// <summary>The player chooses this file, here a picture of the given size, at the next question for one; without a file none.</summary>
    [Step("choose [WIDTH] [HEIGHT]")]
    void Choose(int width = 0, int height = 0)
    {
        var file = Path.Combine(AppPaths.Data, "chosen.png");
        if (width > 0)
        {
            var picture = new Texture(width, height);
            for (var i = 0; i < picture.Pixels.Length; i++)
                picture.Pixels[i] = (i % 4) switch { 3 => 255, 0 => (byte)(i / 4 % width * 255 / width), 1 => (byte)(i / 4 / width * 255 / height), _ => 140 };
            File.WriteAllBytes(file, picture.ToPng());
        }
        FileDialog.Chooser = (_, _, answer) => answer(width > 0 ? file : null);
    }

    /// <summary>Writes where the keys go now.</summary>
    [Step("write TEXT")]
    void Write(string text)
    {
        InputEvents.Add(new(InputKind.Text, Text: text));
        game.Frame();
    }

    void Press(Key key, KeyModifiers modifiers = 0, float seconds = 0)
    {
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)key, Modifiers: modifiers));
        game.Frame();
        game.Run(seconds);
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)key, Modifiers: modifiers));
        game.Frame();
    }

    [Step("key NAME [SECONDS]")]
    void PressKey(string name, float seconds = 0)
    {
        if (!Enum.TryParse<Key>(name, ignoreCase: true, out var key))
            throw new StepFailed($"there is no key {name}");
        Press(key, seconds: seconds);
    }

    /// <summary>Holds the joystick to one side: 0 is right, 90 up. A key may be pressed meanwhile.</summary>
    [Step("stick ANGLE SECONDS [KEY]")]
    void Stick(float angle, float seconds, string key = "")
    {
        var stick = Joystick.Find("stick") ?? throw new StepFailed("there is no joystick");
        var middle = Finder.PlaceOf(stick.knob!.sceneObject);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        var side = middle + new Vector2(cos, sin) * 200;
        InputEvents.Add(new(InputKind.MouseMove, middle));
        InputEvents.Add(new(InputKind.MouseDown, middle, Code: 1));
        game.Frame();
        InputEvents.Add(new(InputKind.MouseMove, side));
        game.Frame();
        if (key != "")
            Step($"key {key}");
        game.Run(seconds);
        InputEvents.Add(new(InputKind.MouseUp, side, Code: 1));
        game.Frame();
    }

    /// <summary>Drags from the middle of something, as far as in its layout. "screen" is what lies behind all controls, in pixels.</summary>
    [Step("drag PATH RIGHT UP")]
    void Drag(string path, float right, float up)
    {
        const int frames = 10;
        var from = path == "screen" ? new Vector2(Screen.width, Screen.height) / 2 : WaitFor(path);
        var way = new Vector2(right, up) * (path == "screen" ? 1 : Canvas.Of(Finder.Find(path)!.transform)?.scaleFactor ?? 1);
        InputEvents.Add(new(InputKind.MouseMove, from));
        InputEvents.Add(new(InputKind.MouseDown, from, Code: 1));
        for (var i = 1; i <= frames; i++)
        {
            InputEvents.Add(new(InputKind.MouseMove, from + way * i / frames));
            game.Frame();
        }
        InputEvents.Add(new(InputKind.MouseUp, from + way, Code: 1));
        game.Frame();
    }

    /// <summary>Turns the mouse's wheel in the middle of the screen: up comes nearer.</summary>
    [Step("wheel UP")]
    void Wheel(float up)
    {
        var middle = new Vector2(Screen.width, Screen.height) / 2;
        InputEvents.Add(new(InputKind.MouseMove, middle));
        InputEvents.Add(new(InputKind.Wheel, middle, new(0, up)));
        game.Frame();
    }

    /// <summary>Lays a layout over the screen as it is, without the code of its panel.</summary>
    [Step("layout NAME")]
    void Layout(string name)
    {
        const int order = 20_000; // in front of all panels, behind what pops up
        Await("the interface", static () => Stage != LoginLauncher.LoginStage.None || Core?.GetCurrentPlayer() is not null);
        if (AssetManager.Spawn(name, "UI/Panel/" + name) is not { } shown)
            throw new StepFailed($"there is no layout {name}");
        shown.name = name;
        shown.SetLayerRecursively(GameLayer.Layer_UI);
        shown.transform.AttachTo(UIManager.uiCamera!.transform);
        var canvas = shown.GetOrAdd<Canvas>();
        (canvas.worldCamera, canvas.sortingOrder) = (UIManager.uiCamera, order);
        shown.GetOrAdd<CanvasRaycaster>();
        game.Run(.1f);
    }

    [Step("see PATH TEXT")]
    void See(string path, string text)
    {
        game.Frame();
        if (Finder.Find(path) is not { activeInHierarchy: true } o || !Fits(Finder.TextOf(o), text))
            throw new StepFailed(Seen(path, text));
    }

    static string Seen(string path, string text) => Finder.Find(path) is { activeInHierarchy: true } o
        ? $"{path} says \"{Finder.TextOf(o)}\", not \"{text}\""
        : $"{path} does not show";

    /// <summary>A text between slashes is a pattern. Nobody sees a blank at the end, where seconds may follow.</summary>
    static bool Fits(string text, string wanted) => wanted.Length > 1 && wanted[0] == '/' && wanted[^1] == '/'
        ? Regex.IsMatch(text, wanted[1..^1])
        : text.TrimEnd() == wanted;

    /// <summary>Takes a picture for a person to look at. Without drawing it still looks whether all texts fit their places.</summary>
    [Step("shot FILE")]
    void Shot(string file)
    {
        CaptureScreen(file);
        if (FindTooLong() is { } text)
            throw new StepFailed($"{text.transform.parent?.name}/{text.name} has no room for \"{text.text}\"");
    }

    /// <summary>A text with lines more than its place has room for. Part of one may stick out.</summary>
    static Text? FindTooLong()
    {
        const float twoLines = 1.9f, partOfOne = .6f;
        var texts = new List<Text>();
        UIManager.uiCamera.Alive()?.sceneObject.GetAll(texts, children: true);
        return texts.Find(static text => text is { enabled: true, bestFit: false, truncate: false, canvas: not null, rect.size.Y: > 1 } && text.sceneObject.layer != GameLayer.Layer_OutUI
            && text.preferredHeight is var height && height > text.fontSize * twoLines && height - text.rect.size.Y > text.fontSize * partOfOne);
    }

    void CaptureScreen(string file)
    {
        if (!GameWindow.IsOpen)
            return;
        game.Draw(() =>
        {
            game.Frame(); // pictures and glyphs that nobody has drawn yet find their place
            game.Frame();
            Save(file);
        });
    }

    /// <summary>Keeps what was drawn last.</summary>
    void Save(string file)
    {
        var path = Path.GetFullPath(Path.Combine(shots ?? ".run/shots", file));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, Screen.Capture().ToPng());
    }
}
