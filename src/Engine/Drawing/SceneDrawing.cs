using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>Draws the frame: every active camera in order, each with what it sees.</summary>
public static class SceneDrawing
{
    static readonly List<IOrderedDrawing> Seen = [];
    static DrawContext? _context;

    static SceneDrawing() => Loop.On(FramePhase.Draw, DrawFrame);

    /// <summary>Has frames drawn from now on, while a device is open.</summary>
    internal static void Start() { }

    static void DrawFrame()
    {
        if (GraphicsDevice.Current is not { } device)
            return;
        device.StartFrame();
        for (var i = 0; i < Camera.All.Count; i++)
            Draw(device, Camera.All[i]);
        GameWindow.Present(device);
    }

    internal static void Draw(GraphicsDevice device, Camera camera)
    {
        if (_context?.Device != device)
            _context = new(device);
        var target = camera.target.Alive() ?? GameWindow.Picture;
        var size = new Vector2(target.width, target.height);
        var area = camera.viewport;
        device.BindFrame(target.FrameOn(device));
        device.Gl.Viewport((int)(area.X * size.X), (int)(area.Y * size.Y), (uint)(area.Width * size.X), (uint)(area.Height * size.Y));
        Clear(device, camera);
        _context.Camera = camera;
        _context.TargetSize = size;
        _context.ViewProjection = camera.View * camera.Projection * ToCard;
        Seen.Clear();
        foreach (var drawing in DrawOrder.Drawings)
            if (drawing.IsSeenBy(camera))
                Seen.Add(drawing);
        Seen.Sort(static (a, b) => a.sortingOrder.CompareTo(b.sortingOrder));
        foreach (var drawing in Seen)
            drawing.Draw(_context);
    }

    /// <summary>Depth runs from 0 to 1 for us, from -1 to 1 for the card.</summary>
    static readonly Matrix4x4 ToCard = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    static void Clear(GraphicsDevice device, Camera camera)
    {
        if (camera.clear == CameraClear.Nothing)
            return;
        device.Scissor(null);
        device.Apply(RenderState.Solid);
        var color = camera.backgroundColor;
        device.Gl.ClearColor(color.R, color.G, color.B, color.A);
        device.Gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit | (camera.clear == CameraClear.Depth ? 0 : ClearBufferMask.ColorBufferBit));
    }
}
