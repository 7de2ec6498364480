namespace Vela.Client;

/// <summary>A camera that sees nothing but a square with one material, which fills its picture.</summary>
sealed class GroundCamera
{
    const float Distance = 1, Behind = 2;

    readonly SceneObject _object, _quad;
    readonly MeshRenderer _square;

    public GroundCamera(string name, Vector3 place)
    {
        _object = new(name);
        Camera = _object.Add<Camera>();
        (Camera.enabled, Camera.clear, Camera.cullingMask, Camera.orthographic, Camera.shadows) = (false, CameraClear.Color, GameLayer.Mask_Sequencer, true, false);
        (Camera.backgroundColor, Camera.near, Camera.far) = (Color.White, .1f, Behind);
        _object.transform.position = place;
        _quad = new("Quad") { layer = GameLayer.Layer_Sequencer }; // no other camera meets it while it is drawn
        _quad.transform.SetParent(_object.transform, keepWorld: false);
        _quad.transform.localPosition = new(0, 0, Distance);
        _square = _quad.Add<MeshRenderer>();
        (_square.mesh, _square.castsShadows, _square.receivesShadows) = (Shapes.Quad, false, false);
        _quad.SetActive(false);
    }

    public Camera Camera { get; }
    public SceneObject Quad => _quad;
    public bool IsAlive => _object.IsAlive();

    /// <param name="size">Of the square that the camera sees.</param>
    public void Draw(Material material, RenderTexture into, float size)
    {
        Camera.orthographicSize = size / 2;
        _quad.transform.localScale = new(size, size, 1);
        _square.sharedMaterial = material;
        Camera.target = into;
        _quad.SetActive(true);
        Camera.Render();
        _quad.SetActive(false);
        Camera.target = null;
    }
}
