/*
 * Shows rectangles with a pool of UI images that grows on demand and is reused from round to
 * round. A round is BeginDraw, one DrawRect for each part, then EndDraw, which shows the images
 * used and hides the rest. The result stays on screen until a later round changes it.
 */
namespace Vela.Client;

/// <summary>Fills parts of the screen in one colour, over all panels; taps go through. They are in pixels from the lower left corner.</summary>
public sealed class DebugDraw : Script
{
    readonly List<Image> _rectList = [];
    Canvas _canvas = null!;
    Color _col;
    int _count;

    public static DebugDraw Make()
    {
        var root = new SceneObject(nameof(DebugDraw), ui: true) { layer = GameLayer.Layer_UI };
        root.KeepAcrossScenes();
        return root.Add<DebugDraw>();
    }

    protected override void Created()
    {
        _canvas = sceneObject.Add<Canvas>();
        // Must come before the next line, which reads uiCamera.
        UIManager.MakeCameras();
        (_canvas.worldCamera, _canvas.sortingOrder) = (UIManager.uiCamera, 1001);
    }

    /// <summary>What was drawn before goes.</summary>
    public void BeginDraw(Color color) => (_col, _count) = (color, 0);

    public void DrawRect(Rect part)
    {
        // All pooled images are in use, so one more is made.
        if (_count == _rectList.Count)
            _rectList.Add(MakeImage());
        var image = _rectList[_count++];
        image.color = _col;
        var rect = (UIRect)image.transform;
        // Turns pixels into canvas units: at a scaleFactor of 2, 200 pixels become 100 units.
        rect.anchoredPosition = new Vector2(part.X, part.Y) / _canvas.scaleFactor;
        rect.sizeDelta = new Vector2(part.Width, part.Height) / _canvas.scaleFactor;
    }

    public void EndDraw()
    {
        // After a round of three parts, a round of one keeps image 0 and hides 1 and 2.
        for (var i = 0; i < _rectList.Count; i++)
            _rectList[i].sceneObject.SetActive(i < _count);
    }

    Image MakeImage()
    {
        var part = new SceneObject("Part", ui: true) { layer = GameLayer.Layer_UI };
        part.transform.SetParent(_canvas.transform, keepWorld: false);
        var rect = (UIRect)part.transform;
        // Anchors and pivot at zero make positions count from the lower left corner.
        rect.anchorMin = rect.anchorMax = rect.pivot = default;
        var image = part.Add<Image>();
        image.isHitTarget = false;
        return image;
    }
}
