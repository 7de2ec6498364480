/*
 * Sets the stage for the interface tests and plays the hand. A test calls NewCanvas first, which
 * wipes the old scene and input, then hangs objects below it with Add. Mouse, Press and Type each
 * queue their events and run one Frame, so their effect can be checked as soon as they return.
 */
namespace Vela.Engine.Tests;

/// <summary>A canvas over the screen, and a hand that plays on it.</summary>
static class Screenplay
{
    public static Canvas NewCanvas(int width = 1280, int height = 720)
    {
        SceneObject.DestroyScene();
        Input.Reset();
        Screen.Resize(width, height);
        var o = new SceneObject("Canvas", ui: true);
        var canvas = o.Add<Canvas>();
        canvas.mode = CanvasMode.Screen;
        o.Add<CanvasRaycaster>();
        return canvas;
    }

    /// <summary>A new object in the middle of its parent.</summary>
    public static T Add<T>(this Component parent, string name, float x = 0, float y = 0, float width = 100, float height = 100) where T : Component, new()
    {
        var o = new SceneObject(name, ui: true);
        o.transform.SetParent(parent.transform, keepWorld: false);
        // Set after the parent, since the offset counts from the anchors in it.
        o.rect!.anchoredPosition = new(x, y);
        o.rect.sizeDelta = new(width, height);
        // An object made for the interface already has its rectangle, so that one is returned
        // instead of adding another.
        return typeof(T) == typeof(UIRect) ? (T)(Component)o.rect : o.Add<T>();
    }

    public static void Frame(float seconds = 1 / 60f) => Loop.Frame(seconds);

    public static void Mouse(InputKind kind, float x, float y, int button = 1)
    {
        InputEvents.Add(new(kind, new(x, y), Code: kind == InputKind.MouseMove ? 0 : button));
        Frame();
    }

    public static void Click(float x, float y)
    {
        Mouse(InputKind.MouseDown, x, y);
        Mouse(InputKind.MouseUp, x, y);
    }

    public static void Press(Key key, KeyModifiers with = 0)
    {
        InputEvents.Add(new(InputKind.KeyDown, Code: (long)key, Modifiers: with));
        // Down and up fall into the same frame.
        InputEvents.Add(new(InputKind.KeyUp, Code: (long)key));
        Frame();
    }

    public static void Type(string text)
    {
        InputEvents.Add(new(InputKind.Text, Text: text));
        Frame();
    }
}
