using Silk.NET.OpenGL;

namespace Vela.Engine;

public enum PixelKind
{
    /// <summary>Red, green, blue, alpha: a byte each.</summary>
    Color,
    /// <summary>The same for what is drawn into, in the order that windows have: a driver without a card copies these several times as fast.</summary>
    Drawn,
    /// <summary>One byte, read as red: glyphs, masks.</summary>
    Grey,
    /// <summary>Four half floats, for light beyond white.</summary>
    HalfColor,
    /// <summary>Depth that can be compared in the shader.</summary>
    Depth,
    /// <summary>Depth that the shader reads as red, with a stencil.</summary>
    ReadableDepth,
}

/// <summary>
/// Pixels on the graphics card: one picture, or several of one size in layers. Rows lie as they are given, the first at v = 0.
/// For pictures of the game take <see cref="Texture"/>, which keeps itself up to date.
/// </summary>
public sealed unsafe class CardTexture : IDisposable
{
    readonly GraphicsDevice _device;
    (TextureFilter, bool)? _sampling;

    /// <param name="layers">0 for a single picture; else the shader reads a sampler2DArray.</param>
    /// <param name="filter">Drivers take room for the smaller copies at once when they know of them, and none when there will be none.</param>
    public CardTexture(GraphicsDevice device, PixelKind kind, int width, int height, int layers = 0, TextureFilter filter = TextureFilter.Linear)
    {
        (_device, Kind, Width, Height, Layers) = (device, kind, width, height, layers);
        Target = layers > 0 ? TextureTarget.Texture2DArray : TextureTarget.Texture2D;
        Id = device.Gl.GenTexture();
        device.BindForChange(Target, Id);
        Sample(kind == PixelKind.ReadableDepth ? TextureFilter.Point : filter, repeat: false);
        var (stored, format, type) = Format;
        if (layers > 0)
            device.Gl.TexImage3D(Target, 0, stored, (uint)width, (uint)height, (uint)layers, 0, format, type, null);
        else
            device.Gl.TexImage2D(Target, 0, stored, (uint)width, (uint)height, 0, format, type, null);
        if (kind == PixelKind.Depth)
        {
            device.Gl.TexParameter(Target, TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
            device.Gl.TexParameter(Target, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        }
    }

    public PixelKind Kind { get; }
    public int Width { get; }
    public int Height { get; }
    public int Layers { get; }
    internal uint Id { get; }
    internal TextureTarget Target { get; }
    internal bool IsOn(GraphicsDevice device) => _device == device;

    (InternalFormat, PixelFormat, PixelType) Format => Kind switch
    {
        PixelKind.Drawn => (InternalFormat.Rgba, PixelFormat.Bgra, PixelType.UnsignedByte), // with a size in its name it would keep red first
        PixelKind.Grey => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        PixelKind.HalfColor => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        PixelKind.ReadableDepth => (InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        PixelKind.Depth => (InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt),
        _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    /// <summary>Writes a part of the picture.</summary>
    /// <param name="rowLength">Pixels from one row to the next in <paramref name="pixels"/>; 0 when they lie close.</param>
    public void Write(ReadOnlySpan<byte> pixels, int x, int y, int width, int height, int layer = 0, int rowLength = 0)
    {
        var size = Kind == PixelKind.Grey ? 1 : 4;
        if (pixels.Length < ((rowLength == 0 ? width : rowLength) * (height - 1) + width) * size)
            throw new ArgumentException($"{width} x {height} pixels need more than {pixels.Length} bytes.");
        _device.BindForChange(Target, Id);
        var (_, format, type) = Format;
        _device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, rowLength);
        fixed (byte* p = pixels)
        {
            if (Layers > 0)
                _device.Gl.TexSubImage3D(Target, 0, x, y, layer, (uint)width, (uint)height, 1, format, type, p);
            else
                _device.Gl.TexSubImage2D(Target, 0, x, y, (uint)width, (uint)height, format, type, p);
        }
        _device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    /// <summary>Takes over the layers of another one of this size: they never leave the card.</summary>
    internal void CopyLayers(CardTexture from)
    {
        var (gl, drawn) = (_device.Gl, _device.Frame);
        var frame = gl.GenFramebuffer();
        _device.BindFrame(frame);
        _device.BindForChange(Target, Id);
        for (var layer = 0; layer < Math.Min(Layers, from.Layers); layer++)
        {
            gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, from.Id, 0, layer);
            gl.CopyTexSubImage3D(Target, 0, 0, 0, layer, 0, 0, (uint)Width, (uint)Height);
        }
        _device.BindFrame(drawn);
        gl.DeleteFramebuffer(frame);
    }

    /// <summary>How the shader reads between pixels and beyond the edge.</summary>
    public void Sample(TextureFilter filter, bool repeat)
    {
        if (_sampling == (filter, repeat))
            return;
        _sampling = (filter, repeat);
        _device.BindForChange(Target, Id);
        var gl = _device.Gl;
        gl.TexParameter(Target, TextureParameterName.TextureMagFilter, (int)(filter == TextureFilter.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear));
        gl.TexParameter(Target, TextureParameterName.TextureMinFilter, (int)(filter switch
        {
            TextureFilter.Point => TextureMinFilter.Nearest,
            TextureFilter.Linear => TextureMinFilter.Linear,
            _ => _device.IsSoftware ? TextureMinFilter.LinearMipmapNearest : TextureMinFilter.LinearMipmapLinear, // the second reading costs a tenth of a frame there
        }));
        var wrap = (int)(repeat ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        gl.TexParameter(Target, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(Target, TextureParameterName.TextureWrapT, wrap);
    }

    /// <summary>Makes the smaller pictures that <see cref="TextureFilter.Smooth"/> reads from afar.</summary>
    public void MakeSmaller()
    {
        _device.BindForChange(Target, Id);
        _device.Gl.GenerateMipmap(Target);
    }

    /// <summary>One of them that was made elsewhere; the first has level 1.</summary>
    internal void WriteSmaller(int level, int width, int height, ReadOnlySpan<byte> pixels)
    {
        _device.BindForChange(Target, Id);
        var (stored, format, type) = Format;
        fixed (byte* p = pixels)
            _device.Gl.TexImage2D(Target, level, stored, (uint)width, (uint)height, 0, format, type, p);
    }

    ~CardTexture() => _device?.LeaveBehind(this);

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        if (GraphicsDevice.Current != _device)
            return; // it went with the device
        _device.ForgetTexture(Id);
        _device.Gl.DeleteTexture(Id);
    }
}
