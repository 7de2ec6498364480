namespace Vela.Client;

/// <summary>
/// The way up, as it leads into the distance. It stands by itself, tilted before a camera of its own, whose picture lies over the panel;
/// pointers look through that camera, too.
/// </summary>
public sealed class GradeWay : Script
{
    const float Tilt = 24, FieldOfView = 40;
    const int Finer = 2;

    /// <summary>Far from what other cameras see.</summary>
    static readonly Vector3 Place = new(0, -6000, 0);

    /// <summary>Pointers look through the first; the second draws the picture, with finer pixels, so that far letters can be read.</summary>
    Camera wayCam = null!, _drawing = null!;
    RenderTexture? wayRT, _unseen;
    Material? _look;
    UIRawImage? _picture;
    UIRect? _area;
    (float, float, Rect) _fitted;

    /// <param name="layout">The way, which the panel has as a template.</param>
    /// <param name="picture">Covers the screen.</param>
    /// <param name="area">Where in the panel the way is seen.</param>
    /// <param name="order">In front of the panel, for pointers.</param>
    public static GradeWay? Show(SceneObject layout, UIRawImage picture, UIRect area, int order)
    {
        if (UIManager.uiCamera.Alive() is not { } front || AssetManager.Spawn(layout.name, layout) is not { } made)
            return null;
        made.transform.SetParent(front.transform.parent);
        made.SetLayerRecursively(GameLayer.Layer_UI);
        made.SetActive(true);
        var way = made.GetOrAdd<GradeWay>();
        (way.wayCam, way._drawing) = (Eye(front), Eye(front));
        var canvas = made.Get<Canvas>()!;
        (canvas.worldCamera, canvas.sortingOrder) = (way.wayCam, order);
        made.Get<CanvasRaycaster>()!.enabled = true;
        (way._picture, way._area, way._fitted) = (picture, area, default);
        picture.material = way._look = new("UI/SceneBox");
        way.Frame();
        return way;
    }

    static Camera Eye(Camera front)
    {
        var eye = new SceneObject("WayCamera") { layer = GameLayer.Layer_UI };
        eye.transform.SetParent(front.transform.parent);
        var camera = eye.Add<Camera>();
        (camera.depth, camera.cullingMask, camera.fieldOfView) = (front.depth, GameLayer.Mask_UI, FieldOfView);
        (camera.clear, camera.backgroundColor, camera.shadows) = (CameraClear.Color, Color.Clear, false);
        return camera;
    }

    public void End()
    {
        _picture.Alive()?.texture = null;
        _picture.Alive()?.material = null;
        DestroyNow(_look);
        DestroyNow(wayRT);
        DestroyNow(_unseen);
        Destroy(wayCam.Alive()?.sceneObject);
        Destroy(_drawing.Alive()?.sceneObject);
        (wayRT, _unseen, _look, _picture, _area) = (null, null, null, null, null);
        AssetManager.Despawn(sceneObject);
    }

    protected override void Frame()
    {
        if (_picture.Alive() is not { canvas: { } panel } picture || _area.Alive() is not { } area)
            return;
        var seen = UtilTools.GetScreenCoordinates(panel.camera, area);
        if (_fitted == (Screen.width, Screen.height, seen))
            return;
        _fitted = (Screen.width, Screen.height, seen);
        picture.rect.sizeDelta = panel.rootCanvas.rect.size;
        picture.rect.position = panel.rootCanvas.rect.position;
        DestroyNow(wayRT);
        DestroyNow(_unseen);
        wayCam.target = _unseen = new(Screen.width, Screen.height) { name = nameof(GradeWay) }; // pointers need a camera that draws, in pixels of the screen
        picture.texture = _drawing.target = wayRT = new(Screen.width * Finer, Screen.height * Finer) { name = nameof(ImmortalGradePanel) };
        wayRT.Clear(Color.Clear);
        _drawing.viewport = wayCam.viewport = new(seen.X / Screen.width, seen.Y / Screen.height, seen.Width / Screen.width, seen.Height / Screen.height);
        Lay(area.size);
    }

    /// <summary>So that its edges meet those of the area, the upper one far behind the lower one.</summary>
    void Lay(Vector2 room)
    {
        var (sin, cos) = MathF.SinCos(Tilt * MathF.PI / 180);
        var distance = room.Y / 2 / MathF.Tan(FieldOfView * MathF.PI / 360);
        float Along(float height) => height * distance / (distance * cos - height * sin); // what is seen at a height
        var (low, high) = (Along(-room.Y / 2), Along(room.Y / 2));
        var rect = (UIRect)transform;
        rect.pivot = new(.5f, -low / (high - low));
        rect.sizeDelta = new(room.X * (distance + low * sin) / distance, high - low);
        rect.localScale = Vector3.One;
        rect.position = Place;
        rect.rotation = Rotation.FromEuler(new Vector3(Tilt, 0, 0));
        foreach (var eye in (ReadOnlySpan<Camera>)[wayCam, _drawing])
        {
            eye.transform.position = Place - new Vector3(0, 0, distance);
            eye.transform.rotation = Quaternion.Identity;
            eye.far = distance * 2;
        }
    }
}
