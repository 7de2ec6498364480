namespace Vela.Client;

/// <summary>Keeps what the main camera draws, for others to show.</summary>
public class PPManager : Script
{
    RenderTexture? _picture;

    /// <summary>That of the main camera.</summary>
    public static PPManager? main => Camera.Main?.Get<PPManager>();

    /// <summary>The world as it looks now.</summary>
    public RenderTexture rtColor
    {
        get
        {
            _picture = _picture.Alive() ?? new(Screen.width, Screen.height) { name = nameof(rtColor) };
            _picture.Resize(Screen.width, Screen.height);
            var eye = Get<Camera>()!;
            var target = eye.target;
            eye.target = _picture;
            eye.Render();
            eye.target = target;
            return _picture;
        }
    }

    protected override void Destroyed() => DestroyNow(_picture);
}

public partial class FrameDriver
{
    partial void InitPictureEffects(SceneObject mainCamera) => mainCamera.GetOrAdd<PPManager>();
}
