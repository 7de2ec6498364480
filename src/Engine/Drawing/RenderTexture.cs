using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>
/// A picture that cameras draw into. Its colours come multiplied by alpha: lay it over others with
/// <see cref="BlendFactor.One"/> and <see cref="BlendFactor.OneMinusSourceAlpha"/>.
/// </summary>
public class RenderTexture : Texture
{
    CardTexture? _color;
    uint _frame, _depth;

    public RenderTexture() { }

    public RenderTexture(int width, int height, bool halfFloat = false)
    {
        (this.width, this.height) = (width, height);
        HalfFloat = halfFloat;
    }

    public bool HalfFloat { get; }

    /// <summary>Gives it another size; what was drawn is lost.</summary>
    public void Resize(int newWidth, int newHeight)
    {
        if ((width, height) == (newWidth, newHeight))
            return;
        Unloaded();
        (width, height) = (newWidth, newHeight);
    }

    internal override CardTexture OnCard(GraphicsDevice device)
    {
        if (_color is null)
            Make(device);
        return _color!;
    }

    /// <summary>The frame buffer to draw into.</summary>
    internal uint FrameOn(GraphicsDevice device)
    {
        OnCard(device);
        return _frame;
    }

    void Make(GraphicsDevice device)
    {
        var gl = device.Gl;
        _color = new(device, HalfFloat ? PixelKind.HalfColor : PixelKind.Color, width, height);
        _depth = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, _depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)width, (uint)height);
        _frame = gl.GenFramebuffer();
        device.BindFrame(_frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, _color.Id, 0);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, _depth);
        if (gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) is var status and not GLEnum.FramebufferComplete)
            throw new InvalidOperationException($"{width} x {height} pixels can't be drawn into: {status}.");
    }

    /// <summary>Fills it with a colour that is multiplied by its alpha.</summary>
    public void Clear(Color color)
    {
        if (GraphicsDevice.Current is not { } device)
            return;
        device.BindFrame(FrameOn(device));
        device.Apply(RenderState.Solid);
        device.Gl.ClearColor(color.R, color.G, color.B, color.A);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>What was drawn, as a plain picture; waits for the card to finish.</summary>
    public unsafe Texture Read()
    {
        var device = GraphicsDevice.Current ?? throw new InvalidOperationException("Nothing is drawn while the game runs headless.");
        var pixels = new byte[width * height * 4];
        device.BindFrame(FrameOn(device));
        fixed (byte* p = pixels)
            device.Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Bgra, PixelType.UnsignedByte, p);
        var flipped = new byte[pixels.Length];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var from = ((height - 1 - y) * width + x) * 4;
                var to = (y * width + x) * 4;
                (flipped[to], flipped[to + 1], flipped[to + 2], flipped[to + 3]) = (pixels[from + 2], pixels[from + 1], pixels[from], pixels[from + 3]);
            }
        return new(width, height, flipped);
    }

    protected override void Unloaded()
    {
        if (_color is null)
            return;
        _color.Dispose();
        _color = null;
        if (GraphicsDevice.Current is not { } device)
            return;
        device.ForgetFrame(_frame);
        device.Gl.DeleteFramebuffer(_frame);
        device.Gl.DeleteRenderbuffer(_depth);
    }
}
