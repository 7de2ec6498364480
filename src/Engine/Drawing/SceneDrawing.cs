using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>Draws the frame: every active camera in order, each with what it sees.</summary>
public static class SceneDrawing
{
    static CameraDrawing? _drawing;

    /// <summary>Frames go by undrawn: for scenarios, which look at a few of them only.</summary>
    public static bool Paused { get; set; }

    /// <summary>
    /// The first draw with a shader holds up the frame. In each, only so many come to their first: what needs further ones
    /// is seen a frame later.
    /// </summary>
    public static int NewShadersPerFrame { get; set; } = int.MaxValue;

    static SceneDrawing() => Loop.On(FramePhase.Draw, DrawFrame);

    /// <summary>Has frames drawn from now on, while a device is open.</summary>
    internal static void Start() { }

    static void DrawFrame()
    {
        if (Paused || GraphicsDevice.Current is not { } device)
            return;
        device.StartFrame();
        device.NewShadersLeft = NewShadersPerFrame;
        var drawing = On(device);
        drawing.Lists.NextMoment();
        for (var i = 0; i < Camera.All.Count; i++)
            Guard.Run((drawing, Camera.All[i]), static d => d.drawing.Draw(d.Item2));
        GameWindow.Present(device);
    }

    /// <summary>Somebody looks at a frame that went by undrawn.</summary>
    internal static void CatchUp()
    {
        if (!Paused)
            return;
        Paused = false;
        DrawFrame();
        Paused = true;
    }

    /// <summary>Draws one camera at once, apart from the frame.</summary>
    internal static void DrawNow(Camera camera)
    {
        if (GraphicsDevice.Current is not { } device)
            return;
        device.NewShadersLeft = int.MaxValue; // there may be no next time for this picture
        var drawing = On(device);
        drawing.Lists.NextMoment();
        drawing.Draw(camera);
    }

    static CameraDrawing On(GraphicsDevice device) => _drawing?.Device == device ? _drawing : _drawing = new(device);
}

/// <summary>Draws what a camera sees into its target.</summary>
sealed class CameraDrawing
{
    public readonly GraphicsDevice Device;
    public readonly DrawLists Lists;
    readonly DrawContext _context;
    readonly DrawQueue _queue;
    readonly SunShadows _shadows;
    readonly SkyDrawing _sky = new();
    RenderTexture? _toCompose;

    public CameraDrawing(GraphicsDevice device)
    {
        (Device, Lists, _context) = (device, new(device), new(device));
        _queue = new(Lists);
        _shadows = new(device, _queue);
    }

    public void Draw(Camera camera)
    {
        var place = camera.transform;
        var target = camera.target.Alive() ?? GameWindow.Picture;
        var compose = camera.compose.Alive();
        if (compose is not null)
            target = PictureToCompose(target, camera.resolutionScale);
        var size = new Vector2(target.width, target.height);
        var values = new FrameValues();
        var sun = Light.Sun;
        values.SetCamera(camera);
        values.SetScene(sun);
        _context.Camera = camera;
        _context.TargetSize = size;
        _context.ViewProjection = values.ToClip;
        _queue.HasShadows = false;
        if (sun is { shadows: not ShadowKind.None } && camera is { shadows: true, orthographic: false } && Atmosphere.shadowSize > 0)
        {
            _shadows.Draw(camera, sun, _context, ref values);
            _queue.HasShadows = true;
        }

        _queue.Collect(camera.View * camera.Projection, place.position, place.forward, camera.cullingMask, shadows: false);
        _queue.Collect(DrawOrder.Drawings, camera);
        if (camera.clear == CameraClear.Sky)
            _queue.Add(_sky);
        var area = DrawInto(target, camera.viewport);
        Clear(camera, camera.viewport == new Rect(0, 0, 1, 1) ? null : area);
        Device.Send(values);
        Device.Bind(TextureUnits.Around, values.AroundPlace == default ? null : Atmosphere.lightmaps[0]);
        _queue.DrawAll(_context, shadows: false);
        if (compose is null)
            return;
        DrawInto(camera.target.Alive() ?? GameWindow.Picture, new(0, 0, 1, 1)); // the camera's part is that of the picture already
        if (!ReferenceEquals(compose.mainTexture, target))
            compose.mainTexture = target;
        compose.DrawOverScreen(Device, 0);
    }

    /// <summary>The next draws go to a part of a picture; tells which pixels.</summary>
    Rect DrawInto(RenderTexture target, Rect part)
    {
        var area = new Rect(part.X * target.width, part.Y * target.height, part.Width * target.width, part.Height * target.height);
        Device.BindFrame(target.FrameOn(Device));
        Device.Gl.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        return area;
    }

    RenderTexture PictureToCompose(RenderTexture target, float scale)
    {
        scale = Math.Clamp(scale, .1f, 1);
        _toCompose ??= new() { name = "To compose" };
        _toCompose.Resize(Math.Max((int)(target.width * scale), 1), Math.Max((int)(target.height * scale), 1));
        return _toCompose;
    }

    void Clear(Camera camera, Rect? area)
    {
        if (camera.clear == CameraClear.Nothing)
            return;
        Device.Scissor(area);
        Device.Apply(RenderState.Solid);
        var color = camera.backgroundColor;
        Device.Gl.ClearColor(color.R, color.G, color.B, color.A);
        Device.Gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit | (camera.clear == CameraClear.Color ? ClearBufferMask.ColorBufferBit : 0));
        Device.Scissor(null);
    }
}

/// <summary>The sky, drawn where nothing solid stands before it.</summary>
sealed class SkyDrawing : IOrderedDrawing
{
    readonly Material _plain = new("Standard/Sky");

    public int sortingOrder => 0;
    public bool IsSeenBy(Camera camera) => true;
    public void Draw(DrawContext context) => (Atmosphere.sky.Alive() ?? _plain).DrawOverScreen(context.Device, 0);
}
