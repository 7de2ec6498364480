using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>
/// A picture that cameras draw into. Its colours come multiplied by alpha: lay it over others with
/// <see cref="BlendFactor.One"/> and <see cref="BlendFactor.OneMinusSourceAlpha"/>.
/// </summary>
public class RenderTexture : Texture
{
    Frame? _frame;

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
        if (_frame is null || !_frame.Color.IsOn(device))
            _frame = new(device, width, height, HalfFloat);
        return _frame.Color;
    }

    /// <summary>The frame buffer to draw into.</summary>
    internal uint FrameOn(GraphicsDevice device)
    {
        OnCard(device);
        return _frame!.Id;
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

    /// <summary>A copy of what was drawn, or of a part of it; waits for the card to finish. Headless it is empty.</summary>
    public unsafe Texture Read(Rect? part = null)
    {
        var area = (part ?? new(0, 0, width, height)).Intersect(new(0, 0, width, height));
        var (w, h) = ((int)area.Width, (int)area.Height);
        var pixels = new byte[w * h * 4];
        if (GraphicsDevice.Current is { } device && pixels.Length > 0)
        {
            // In this order of colours the card's driver has least to do.
            var rows = new byte[pixels.Length];
            device.BindFrame(FrameOn(device));
            fixed (byte* p = rows)
                device.Gl.ReadPixels((int)area.X, (int)area.Y, (uint)w, (uint)h, PixelFormat.Bgra, PixelType.UnsignedByte, p);
            for (var y = 0; y < h; y++)
                for (var x = 0; x < w; x++)
                {
                    var (from, to) = (((h - 1 - y) * w + x) * 4, (y * w + x) * 4);
                    (pixels[to], pixels[to + 1], pixels[to + 2], pixels[to + 3]) = (rows[from + 2], rows[from + 1], rows[from], rows[from + 3]);
                }
        }
        return new(w, h, pixels);
    }

    protected override void Unloaded()
    {
        _frame?.Dispose();
        _frame = null;
    }

    /// <summary>Colours, depth and stencil on the graphics card.</summary>
    sealed class Frame : IDisposable
    {
        readonly GraphicsDevice _device;
        readonly uint _depth;

        public readonly CardTexture Color;
        public readonly uint Id;

        public Frame(GraphicsDevice device, int width, int height, bool halfFloat)
        {
            _device = device;
            var gl = device.Gl;
            Color = new(device, halfFloat ? PixelKind.HalfColor : PixelKind.Color, width, height);
            _depth = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, _depth);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)width, (uint)height);
            Id = gl.GenFramebuffer();
            device.BindFrame(Id);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color.Id, 0);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, _depth);
            if (gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) is var status and not GLEnum.FramebufferComplete)
                throw new InvalidOperationException($"{width} x {height} pixels can't be drawn into: {status}.");
        }

        ~Frame() => _device?.LeaveBehind(this);

        public void Dispose()
        {
            GC.SuppressFinalize(this);
            if (GraphicsDevice.Current != _device)
                return;
            Color.Dispose();
            _device.ForgetFrame(Id);
            _device.Gl.DeleteFramebuffer(Id);
            _device.Gl.DeleteRenderbuffer(_depth);
        }
    }
}
