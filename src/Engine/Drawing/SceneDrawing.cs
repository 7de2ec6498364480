using System.Diagnostics;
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

    /// <summary>Of a frame that nobody sees, in seconds: first draws have what is left of it, or a little where nothing is.</summary>
    const double TimeOfCovered = .01, LeastTimeForNew = .002;
    /// <summary>One that has worked so long already goes by undrawn, and the picture before stays; so many in a row at most.</summary>
    const double BusyCovered = .005;
    const int MostLeftOut = 3;
    static int _leftOut;

    /// <summary>
    /// Nobody sees the next picture of the world. What it draws for the first time brings shaders, pictures and meshes to the card, so
    /// that is spread over several frames. Holds for one of them.
    /// </summary>
    public static bool IsCovered { get; set; }

    /// <summary>The same of the last frame.</summary>
    internal static bool WasCovered { get; private set; }

    /// <summary>In the last frame nothing had to wait for its first draw.</summary>
    public static bool IsWhole { get; private set; } = true;

    static SceneDrawing() => Loop.On(FramePhase.Draw, DrawFrame);

    /// <summary>Has frames drawn from now on, while a device is open.</summary>
    internal static void Start() { }

    static void DrawFrame()
    {
        (IsWhole, WasCovered) = (true, IsCovered);
        if (Paused || GraphicsDevice.Current is not { } device)
            return;
        GameWindow.Show();
        if (IsCovered && Loop.FrameAge.TotalSeconds > BusyCovered && _leftOut++ < MostLeftOut)
        {
            (IsWhole, IsCovered) = (false, false);
            return;
        }
        _leftOut = 0;
        device.StartFrame();
        (device.NewShadersLeft, device.TimeForNew) = (NewShadersPerFrame, IsCovered ? Math.Max(TimeOfCovered - Loop.FrameAge.TotalSeconds, LeastTimeForNew) : double.PositiveInfinity);
        Texture.SendStrip(device);
        var drawing = On(device);
        drawing.Lists.NextMoment();
        for (var i = 0; i < Camera.All.Count; i++)
            Guard.Run((drawing, Camera.All[i]), static d => d.drawing.Draw(d.Item2));
        (IsWhole, IsCovered) = (device.NewShadersLeft >= 0, false);
        RenderTexture.ForgetUnused();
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
        (device.NewShadersLeft, device.TimeForNew) = (int.MaxValue, double.PositiveInfinity); // there may be no next time for this picture
        var drawing = On(device);
        drawing.Lists.NextMoment();
        drawing.Draw(camera);
    }

    static CameraDrawing On(GraphicsDevice device) => _drawing?.Device == device ? _drawing : _drawing = new(device);
}

/// <summary>Draws what a camera sees into its target.</summary>
sealed class CameraDrawing
{
    /// <summary>Where a metre takes no more than this, figures are drawn as <see cref="Mesh.Far"/> has them: some 4.8 m away in a picture of 720 lines.</summary>
    const float PixelsOfFarMetre = 130;

    public readonly GraphicsDevice Device;
    public readonly DrawLists Lists;
    readonly DrawContext _context;
    readonly DrawQueue _queue;
    readonly SunShadows _shadows;
    readonly SkyDrawing _sky = new();
    readonly List<CameraScript> _scripts = [], _effects = [];

    public CameraDrawing(GraphicsDevice device)
    {
        (Device, Lists, _context) = (device, new(device), new(device));
        _queue = new(Lists);
        _shadows = new(device, _queue);
    }

    public void Draw(Camera camera)
    {
        if (camera.cullingMask == 0)
        {
            // It shows nothing. What others drew there before must not stay, either.
            if (camera.clear is CameraClear.Sky or CameraClear.Color)
                Clear(camera, Device.DrawInto(camera.target.Alive() ?? GameWindow.Picture, camera.viewport));
            return;
        }
        _scripts.Clear();
        _effects.Clear();
        var parts = camera.sceneObject.Components;
        for (var i = 0; i < parts.Count; i++) // it makes nothing, unlike "foreach" over this list
            if (parts[i] is CameraScript { IsActive: true } script)
                _scripts.Add(script);
        foreach (var script in _scripts)
            Guard.Run(script, static s => s.BeforeDrawing());
        foreach (var script in _scripts)
            if (script.ChangesImage)
                _effects.Add(script);
        DrawPicture(camera);
        foreach (var script in _scripts)
            Guard.Run(script, static s => s.AfterDrawing());
    }

    void DrawPicture(Camera camera)
    {
        var target = camera.target.Alive() ?? GameWindow.Picture;
        var output = camera.output.Alive();
        var compose = output is null ? camera.compose.Alive() : null;
        if (compose is not null)
        {
            var scale = Math.Clamp(camera.resolutionScale, .1f, 1);
            output = RenderTexture.Temporary((int)(target.width * scale), (int)(target.height * scale));
        }
        output ??= target;
        if (output != target && camera.viewport != new Rect(0, 0, 1, 1))
            output.Clear(Color.Black); // beside the view some other picture may have been there
        if (_effects.Count == 0)
            DrawWorld(camera, output);
        else
            DrawWithEffects(camera, output);
        if (compose is null)
            return;
        compose.Fill(output, target); // the camera's part of it is that of the picture already
        RenderTexture.Release(output);
    }

    /// <summary>Image effects pass the picture on to each other; the last one that needs another picture for it brings it to where it belongs.</summary>
    void DrawWithEffects(Camera camera, RenderTexture output)
    {
        var depth = output.depth.Alive();
        var kept = depth is null && camera.keepsDepth ? RenderTexture.Temporary(output.width, output.height, TargetKind.Depth) : null;
        var left = 0;
        foreach (var effect in _effects)
            left += effect.ChangesInPlace ? 0 : 1;
        var picture = left == 0 ? output : RenderTexture.Temporary(output.width, output.height, output.Kind);
        picture.depth = depth ?? kept;
        if (picture != output && (camera.clear is CameraClear.Depth or CameraClear.Nothing || camera.viewport != new Rect(0, 0, 1, 1)))
            Material.Copy(output, picture);
        var timeForNew = Device.TimeForNew;
        DrawWorld(camera, picture);
        camera.drawnDepth = depth ?? kept;
        foreach (var effect in _effects)
        {
            var next = effect.ChangesInPlace ? picture : --left == 0 ? output : RenderTexture.Temporary(output.width, output.height, output.Kind);
            ChangeImage(effect, picture, next, timeForNew);
            if (next != picture)
                RenderTexture.Release(picture);
            picture = next;
        }
        camera.drawnDepth = null;
        output.depth = depth;
        RenderTexture.Release(kept);
    }

    /// <summary>An effect's first picture takes long. Behind the loading screen it waits for a frame in which hardly anything else was new.</summary>
    /// <param name="timeForNew">What the frame had before.</param>
    void ChangeImage(CameraScript effect, RenderTexture picture, RenderTexture next, double timeForNew)
    {
        const double littleNew = .002;
        if (!effect.HasChangedImage && timeForNew - Device.TimeForNew > littleNew)
        {
            Device.NewShadersLeft = -1;
            if (next != picture)
                Material.Copy(picture, next);
            return;
        }
        var start = Stopwatch.GetTimestamp();
        Guard.Run((effect, picture, next), static e => e.effect.ChangeImage(e.picture, e.next));
        if (!effect.HasChangedImage)
            Device.TimeForNew -= Stopwatch.GetElapsedTime(start).TotalSeconds;
        effect.HasChangedImage = true;
    }

    void DrawWorld(Camera camera, RenderTexture target)
    {
        var place = camera.transform;
        var values = new FrameValues();
        var sun = Light.Sun;
        values.SetCamera(camera);
        values.SetScene(sun);
        _context.Camera = camera;
        _context.Target = target;
        _context.ViewProjection = values.ToClip;
        _queue.Far = (place.position, camera.orthographic ? float.PositiveInfinity : camera.Projection.M22 * camera.TargetSize.Y / 2 / PixelsOfFarMetre);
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
        var area = Device.DrawInto(target, camera.viewport);
        Clear(camera, camera.viewport == new Rect(0, 0, 1, 1) ? null : area);
        Device.Send(values);
        Device.Bind(TextureUnits.Around, values.AroundPlace == default || Atmosphere.lightmaps[0]!.IsComing ? null : Atmosphere.lightmaps[0]);
        _queue.DrawAll(_context, shadows: false);
        target.Finish();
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

    public void Draw(DrawContext context)
    {
        ShaderValues.SetTexture("_CloudTex", SkyClouds.Picture);
        (Atmosphere.sky.Alive() ?? _plain).DrawOverScreen(context.Device, 0);
    }
}
