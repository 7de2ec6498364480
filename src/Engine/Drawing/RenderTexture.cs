using Silk.NET.OpenGL;

namespace Vela.Engine;

/// <summary>
/// A picture that cameras draw into. Its colours come multiplied by alpha: lay it over others with
/// <see cref="BlendFactor.One"/> and <see cref="BlendFactor.OneMinusSourceAlpha"/>.
/// </summary>
public partial class RenderTexture : Texture
{
    Frame? _frame;

    public RenderTexture() { }

    public RenderTexture(int width, int height, TargetKind kind = TargetKind.Color)
    {
        (this.width, this.height) = (width, height);
        Kind = kind;
    }

    public TargetKind Kind { get; }

    /// <summary>Takes the depth of what is drawn here, so that shaders can read it: a target of the same size and of the kind <see cref="TargetKind.Depth"/>.</summary>
    public RenderTexture? depth { get; set; }

    /// <summary>
    /// Cameras draw each edge from several places within a pixel, so that it is smooth wherever the picture is laid. For those
    /// that keep their depth to themselves.
    /// </summary>
    public bool isSmooth { get; init; }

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
        if (_frame is not null && _frame.Picture.IsOn(device))
            return _frame.Picture;
        var drawnInto = device.Frame; // somebody may read it, still empty, in the middle of drawing another one
        _frame = new(device, width, height, Kind, isSmooth);
        device.BindFrame(drawnInto);
        return _frame.Picture;
    }

    /// <summary>The frame buffer to draw into, with depth and stencil unless it is filled with a picture as a whole.</summary>
    internal uint FrameOn(GraphicsDevice device, bool hasDepth = true)
    {
        OnCard(device);
        return hasDepth ? _frame!.WithDepth(depth.Alive()?.OnCard(device)) : _frame!.Plain;
    }

    /// <summary>A camera has drawn into it.</summary>
    internal void Finish() => _frame?.Blend();

    /// <summary>Fills it with a colour that is multiplied by its alpha.</summary>
    public void Clear(Color color)
    {
        if (GraphicsDevice.Current is not { } device)
            return;
        device.BindFrame(FrameOn(device));
        device.Apply(RenderState.Solid);
        device.Gl.ClearColor(color.R, color.G, color.B, color.A);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit);
        Finish();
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
            device.BindFrame(FrameOn(device, hasDepth: false));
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

    /// <summary>What lies on the graphics card: the picture, and the ways to draw into it.</summary>
    sealed class Frame : IDisposable
    {
        /// <summary>Every card that we run on has as many.</summary>
        const int SmoothSamples = 4;

        readonly GraphicsDevice _device;
        readonly int _width, _height;
        readonly uint _samples;
        uint _depth, _withDepth, _edges;
        CardTexture? _shared;

        public readonly CardTexture Picture;

        /// <summary>Without depth. While it is drawn into, shaders may read the depth that belongs to it.</summary>
        public readonly uint Plain;

        public Frame(GraphicsDevice device, int width, int height, TargetKind kind, bool isSmooth)
        {
            (_device, _width, _height, _samples) = (device, width, height, isSmooth ? SmoothSamples : 0u);
            Picture = new(device, kind switch { TargetKind.HalfColor => PixelKind.HalfColor, TargetKind.Depth => PixelKind.ReadableDepth, _ => PixelKind.Drawn }, width, height);
            if (kind == TargetKind.Depth)
                return;
            Plain = MakeFrame();
            Check();
        }

        uint MakeFrame()
        {
            var id = _device.Gl.GenFramebuffer();
            _device.BindFrame(id);
            _device.Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Picture.Id, 0);
            return id;
        }

        uint MakeSmoothFrame()
        {
            var id = _device.Gl.GenFramebuffer();
            _device.BindFrame(id);
            _edges = MakeBuffer(InternalFormat.Rgba); // as the picture has it
            _device.Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, RenderbufferTarget.Renderbuffer, _edges);
            return id;
        }

        uint MakeBuffer(InternalFormat format)
        {
            var id = _device.Gl.GenRenderbuffer();
            _device.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, id);
            _device.Gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, _samples, format, (uint)_width, (uint)_height);
            return id;
        }

        /// <summary>Brings what was drawn to the picture: each pixel is the middle of its samples.</summary>
        public void Blend()
        {
            if (_edges != 0)
                _device.CopyFrame(_withDepth, Plain, _width, _height);
        }

        /// <param name="shared">Somebody else's picture that takes the depth; without one it stays unseen.</param>
        public uint WithDepth(CardTexture? shared)
        {
            if (_withDepth != 0 && _shared == shared)
                return _withDepth;
            var gl = _device.Gl;
            if (_withDepth == 0)
                _withDepth = _samples > 0 ? MakeSmoothFrame() : MakeFrame();
            _device.BindFrame(_withDepth);
            if (shared is not null)
                gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, TextureTarget.Texture2D, shared.Id, 0);
            else
            {
                if (_depth == 0)
                    _depth = MakeBuffer(InternalFormat.Depth24Stencil8);
                gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, _depth);
            }
            _shared = shared;
            Check();
            return _withDepth;
        }

        void Check()
        {
            if (_device.Gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) is var status and not GLEnum.FramebufferComplete)
                throw new InvalidOperationException($"{_width} x {_height} pixels can't be drawn into: {status}.");
        }

        ~Frame() => _device?.LeaveBehind(this);

        public void Dispose()
        {
            GC.SuppressFinalize(this);
            if (GraphicsDevice.Current != _device)
                return;
            Picture.Dispose();
            foreach (var id in (ReadOnlySpan<uint>)[Plain, _withDepth])
            {
                _device.ForgetFrame(id);
                if (id != 0)
                    _device.Gl.DeleteFramebuffer(id);
            }
            foreach (var id in (ReadOnlySpan<uint>)[_depth, _edges])
                if (id != 0)
                    _device.Gl.DeleteRenderbuffer(id);
        }
    }
}

public enum TargetKind
{
    Color,
    /// <summary>For light beyond white.</summary>
    HalfColor,
    /// <summary>Depth alone, from 0 near the eye to 1 far away: see <see cref="RenderTexture.depth"/>.</summary>
    Depth,
}
