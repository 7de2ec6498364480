namespace Vela.Client;

/// <summary>
/// Labels, buttons and fields over the picture, for tools: whoever draws one asks for it in each frame, between
/// <see cref="Begin"/> and <see cref="End"/>, and hears at once whether it was used. They stand in columns, from the top down.
/// </summary>
public sealed class Overlay
{
    const float Height = 28, Gap = 4, Letters = 15;

    enum Kind { Label, Button, Field }

    sealed record Part(Kind Kind, SceneObject Root, Image Back, Text Text, Button? Button, InputField? Field)
    {
        public bool Pressed { get; set; }
    }

    readonly Canvas _canvas;
    readonly List<Part> _parts = [];
    int _next;
    float _x, _y, _width, _rowX, _rowWidth;

    public Overlay()
    {
        var root = new SceneObject("Overlay", ui: true) { layer = GameLayer.Layer_UI };
        root.KeepAcrossScenes();
        _canvas = root.Add<Canvas>();
        root.Add<CanvasRaycaster>();
        UIManager.MakeCameras();
        (_canvas.worldCamera, _canvas.sortingOrder) = (UIManager.uiCamera, 1000);
    }

    /// <summary>The pointer is over one of its parts, or a text is being written: the world should not hear of it.</summary>
    public bool HasPointer { get; private set; }

    public void Begin()
    {
        _next = 0;
        HasPointer = false;
        Column(8, 8, 250);
    }

    /// <summary>What follows stands there, from the upper left of a screen of 1280 by 720.</summary>
    public void Column(float x, float y, float width) => (_x, _y, _width, _rowWidth) = (x, y, width, 0);

    /// <summary>The next parts, as many as these, share a line.</summary>
    public void Row(int parts) => (_rowX, _rowWidth) = (0, (_width - Gap * (parts - 1)) / parts);

    public void Label(string text) => Take(Kind.Label, text);

    /// <summary>True in the frame after a click.</summary>
    /// <param name="isOn">It stands for something that is on now.</param>
    public bool Button(string text, bool isOn = false)
    {
        var part = Take(Kind.Button, text);
        part.Back.color = isOn ? new(.62f, .44f, .16f, .95f) : new(.12f, .15f, .22f, .9f);
        var pressed = part.Pressed;
        part.Pressed = false;
        return pressed;
    }

    /// <summary>Answers what stands in it now.</summary>
    public string Field(string text)
    {
        var part = Take(Kind.Field, null);
        if (!part.Field!.isFocused && part.Field.text != text)
            part.Field.text = text;
        return part.Field.text;
    }

    /// <summary>Where a button is on the screen, by its text.</summary>
    public Vector2? PlaceOf(string button) =>
        _parts.Find(part => part.Kind == Kind.Button && part.Root.activeSelf && part.Text.text == button) is { } found && (UIRect)found.Root.transform is var rect
            ? new Vector2(rect.anchoredPosition.X + rect.sizeDelta.X / 2, Screen.height / _canvas.scaleFactor + rect.anchoredPosition.Y - Height / 2) * _canvas.scaleFactor : null;

    public void End()
    {
        for (var i = _next; i < _parts.Count; i++)
            _parts[i].Root.SetActive(false);
    }

    Part Take(Kind kind, string? text)
    {
        if (_next < _parts.Count && _parts[_next].Kind != kind)
        {
            // Another tool is open: what follows is made anew.
            foreach (var old in _parts.Skip(_next))
                EngineObject.Destroy(old.Root);
            _parts.RemoveRange(_next, _parts.Count - _next);
        }
        if (_next == _parts.Count)
            _parts.Add(Make(kind));
        var part = _parts[_next++];
        part.Root.SetActive(true);
        if (text is not null)
            part.Text.text = text;
        Place((UIRect)part.Root.transform);
        return part;
    }

    void Place(UIRect rect)
    {
        var width = _rowWidth > 0 ? _rowWidth : _width;
        rect.anchoredPosition = new(_x + _rowX, -_y);
        rect.sizeDelta = new(width, Height);
        var pointer = Input.mousePosition / _canvas.scaleFactor;
        var top = Screen.height / _canvas.scaleFactor;
        HasPointer |= pointer.X >= _x + _rowX && pointer.X <= _x + _rowX + width && top - pointer.Y >= _y && top - pointer.Y <= _y + Height;
        _rowX += width + Gap;
        if (_rowWidth > 0 && _rowX < _width)
            return;
        (_rowX, _rowWidth) = (0, 0);
        _y += Height + Gap;
    }

    Part Make(Kind kind)
    {
        var root = new SceneObject(kind.ToString(), ui: true) { layer = GameLayer.Layer_UI };
        root.transform.SetParent(_canvas.transform, keepWorld: false);
        var rect = (UIRect)root.transform;
        rect.anchorMin = rect.anchorMax = rect.pivot = new(0, 1);
        var back = root.Add<Image>();
        (back.color, back.isHitTarget) = (new(.05f, .07f, .1f, kind == Kind.Label ? .55f : .9f), kind != Kind.Label);
        var words = new SceneObject("Text", ui: true) { layer = GameLayer.Layer_UI };
        words.transform.SetParent(root.transform, keepWorld: false);
        ((UIRect)words.transform).Stretch(margin: 6);
        var text = words.Add<Text>();
        (text.fontSize, text.wrap, text.isHitTarget, text.alignment) = (Letters, false, false, kind == Kind.Button ? Alignment.MiddleCenter : Alignment.MiddleLeft);
        Button? button = null;
        InputField? field = null;
        if (kind == Kind.Button)
            button = root.Add<Button>();
        else if (kind == Kind.Field)
        {
            field = root.Add<InputField>();
            field.textComponent = text;
        }
        var part = new Part(kind, root, back, text, button, field);
        button?.onClick.Add(() => part.Pressed = true);
        return part;
    }
}
