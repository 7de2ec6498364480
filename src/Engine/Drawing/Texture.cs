using SkiaSharp;

namespace Vela.Engine;

public enum TextureFilter { Point, Linear, Smooth }

/// <summary>A picture. Its pixels live in memory; the graphics card gets them when it first draws it, and again after changes.</summary>
public partial class Texture : Asset, ICopied, IDecodedAsset
{
    public Texture() { }

    public Texture(int width, int height, byte[]? pixels = null) => SetPixels(width, height, pixels ?? new byte[width * height * 4]);

    public int width { get; protected set; }
    public int height { get; protected set; }

    /// <summary>Red, green, blue, alpha for each pixel, the top row first; not multiplied by alpha.</summary>
    public byte[] Pixels
    {
        get
        {
            _lastLook = _round;
            if (_isPacked)
                Unpack();
            return field;
        }
        private set;
    } = [];

    /// <summary>The file that has these pixels, until somebody paints.</summary>
    byte[]? _file;
    /// <summary>There is only the file, until somebody looks at the pixels.</summary>
    internal bool IsPacked => _isPacked;
    volatile bool _isPacked;
    /// <summary>In which round.</summary>
    int _lastLook;

    /// <summary>A worker unpacks it: whoever looks at the pixels now has to wait for all of them.</summary>
    internal bool IsUnpacking => _isUnpacking && _isPacked;
    bool _isUnpacking;

    static readonly List<WeakReference<Texture>> FromFiles = [];
    /// <summary>Of looking for pictures that nobody looks at.</summary>
    static int _round;
    static double _roundBegan;

    /// <summary>
    /// Lets go of pixels that can be read from their file again: soon of those that the graphics card has, and after a while of
    /// sheets from which the interface has taken what it shows. To be called now and then, where a moment doesn't matter.
    /// </summary>
    /// <param name="all">Also those of this moment: what memory holds once nothing new has happened for a while.</param>
    public static void PackUnseen(bool all = false)
    {
        const int secondsOfRound = 60, roundsOffCard = 10;
        if (!all && Math.Abs(Clock.RealTime - _roundBegan) < secondsOfRound)
            return;
        (_round, _roundBegan) = (_round + 1, Clock.RealTime);
        lock (FromFiles)
        {
            FromFiles.RemoveAll(static weak => !weak.TryGetTarget(out var texture) || texture._file is null);
            foreach (var weak in FromFiles)
                if (weak.TryGetTarget(out var texture) && (all || _round - texture._lastLook > (texture.IsOnCard ? 1 : roundsOffCard)))
                    texture.Pack();
        }
    }

    void Pack()
    {
        lock (this)
            if (_file is not null && !_isPacked)
                (Pixels, _isPacked, _isUnpacking) = ([], true, false);
    }

    public override long MemorySize => width * height * 4L;

    /// <summary>Grows with each change of the pixels.</summary>
    public int Version { get; private set; }

    [Authored] public TextureFilter Filter { get; set; } = TextureFilter.Linear;
    [Authored] public bool Repeat { get; set; }

    public void SetPixels(int newWidth, int newHeight, byte[] pixels)
    {
        if (pixels.Length != newWidth * newHeight * 4)
            throw new ArgumentException($"{newWidth} x {newHeight} pixels need {newWidth * newHeight * 4} bytes, not {pixels.Length}.");
        lock (this) // a worker may be unpacking the file
        {
            (width, height, Pixels, _file) = (newWidth, newHeight, pixels, null);
            Version++;
            _isPacked = false; // last: from now on nobody waits for the worker
        }
    }

    /// <summary>Tells that <see cref="Pixels"/> were written.</summary>
    public void Changed()
    {
        if (_isPacked)
            Unpack(); // the file is of no more use
        (Version, _file) = (Version + 1, null);
    }

    /// <summary>Decodes png, jpg and the like; nothing when the bytes are no picture, or one with a longer side. Any thread may do it.</summary>
    public static Texture? FromFile(ReadOnlySpan<byte> file, int longestSide = int.MaxValue)
    {
        var texture = new Texture();
        return texture.ReadFile(file, longestSide) ? texture : null;
    }

    /// <summary>Makes a larger picture so small that neither side is longer than this.</summary>
    public void ShrinkTo(int side)
    {
        var share = (float)side / Math.Max(width, height);
        if (share < 1)
            Scale(Math.Max(1, (int)(width * share)), Math.Max(1, (int)(height * share)));
    }

    /// <summary>Keeps the largest part of the middle that has the shape of this size, and makes it so large.</summary>
    public void CutTo(int newWidth, int newHeight)
    {
        var share = Math.Min((float)width / newWidth, (float)height / newHeight);
        var (w, h) = (Math.Max(1, (int)(newWidth * share)), Math.Max(1, (int)(newHeight * share)));
        var (left, top, pixels) = ((width - w) / 2, (height - h) / 2, new byte[w * h * 4]);
        for (var y = 0; y < h; y++)
            Pixels.AsSpan(((top + y) * width + left) * 4, w * 4).CopyTo(pixels.AsSpan(y * w * 4));
        SetPixels(w, h, pixels);
        Scale(newWidth, newHeight);
    }

    /// <summary>Makes all transparent that lies outside of the largest ellipse.</summary>
    public void MakeRound()
    {
        Vector2 half = new(width / 2f, height / 2f);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var inside = (1 - (new Vector2(x + .5f, y + .5f) / half - Vector2.One).Length()) * Math.Min(half.X, half.Y);
                if (inside < 1)
                    Pixels[(y * width + x) * 4 + 3] = (byte)(Pixels[(y * width + x) * 4 + 3] * Math.Clamp(inside, 0, 1));
            }
        Changed();
    }

    void Scale(int newWidth, int newHeight)
    {
        var small = new SKImageInfo(newWidth, newHeight, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[small.BytesSize];
        unsafe
        {
            fixed (byte* from = Pixels, to = pixels)
            {
                using var large = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)from);
                using var target = new SKPixmap(small, (nint)to);
                large.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
        }
        SetPixels(small.Width, small.Height, pixels);
    }

    void IDecodedAsset.Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets)
    {
        // What is drawn is unpacked here, by the worker. Without drawing few pictures are ever looked at.
        var (isDrawn, isByWorker) = (GraphicsDevice.Current is not null, Thread.CurrentThread.IsThreadPoolThread || Clock.Stepped);
        if (!KeepFile(data.Span) || isDrawn && isByWorker && !TryUnpack())
            throw new FormatException("it is no picture");
        lock (FromFiles)
            FromFiles.Add(new(this));
        if (isDrawn && !isByWorker)
            UnpackBeside();
    }

    /// <summary>Has a worker unpack it, if it isn't: see <see cref="IsUnpacking"/>.</summary>
    internal void UnpackBeside()
    {
        if (!_isPacked || _isUnpacking)
            return;
        _isUnpacking = true;
        Jobs.Run(() =>
        {
            _ = Pixels;
            return true;
        });
    }

    unsafe bool KeepFile(ReadOnlySpan<byte> file)
    {
        fixed (byte* p = file)
        {
            using var data = SKData.Create((nint)p, file.Length);
            using var codec = SKCodec.Create(data);
            if (codec is null)
                return false;
            (width, height, _file, _lastLook) = (codec.Info.Width, codec.Info.Height, file.ToArray(), _round);
            _isPacked = true;
            return true;
        }
    }

    void Unpack()
    {
        if (TryUnpack())
            return;
        Log.Error($"{name} is no picture.");
        SetPixels(width, height, new byte[width * height * 4]);
    }

    /// <summary>It stays the same picture for all who have it already.</summary>
    bool TryUnpack()
    {
        lock (this)
        {
            if (!_isPacked)
                return true;
            if (_file is not { } file || Decoded(file, int.MaxValue) is not var (w, h, pixels) || (w, h) != (width, height))
                return false;
            Pixels = pixels;
            _isPacked = false;
            return true;
        }
    }

    bool ReadFile(ReadOnlySpan<byte> file, int longestSide)
    {
        if (Decoded(file, longestSide) is not var (w, h, pixels))
            return false;
        SetPixels(w, h, pixels);
        return true;
    }

    static (int Width, int Height, byte[] Pixels)? Decoded(ReadOnlySpan<byte> file, int longestSide)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is null || Math.Max(codec.Info.Width, codec.Info.Height) > longestSide)
            return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* p = pixels)
                if (codec.GetPixels(info, (nint)p) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                    return null;
        }
        return (info.Width, info.Height, pixels);
    }

    public byte[] ToPng()
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        unsafe
        {
            fixed (byte* p = Pixels)
            {
                using var pixmap = new SKPixmap(info, (nint)p);
                using var data = pixmap.Encode(SKEncodedImageFormat.Png, 100);
                return data?.ToArray() ?? throw new InvalidOperationException($"{name} can't be written as png.");
            }
        }
    }

    public void CopiedFrom(EngineObject original)
    {
        var o = (Texture)original;
        SetPixels(o.width, o.height, [.. o.Pixels]);
    }
}

/// <summary>A part of a picture, with the border that keeps its size when it is stretched.</summary>
public class Sprite : Asset
{
    [Authored] public Texture? texture { get; set; }

    /// <summary>In pixels of the texture, from its top left corner.</summary>
    [Authored] public Rect area { get; set; }

    /// <summary>Left, bottom, right, top in pixels.</summary>
    [Authored] public Vector4 border { get; set; }

    [Authored] public Vector2 pivot { get; set; } = new(.5f);

    /// <summary>Pixels for each unit of the canvas; more than one keeps it sharp in large windows.</summary>
    [Authored] public float density { get; set; } = 1;

    /// <summary>Its part of the texture from 0 to 1: left, bottom, right, top, with the bottom of the texture at 0.</summary>
    public Vector4 OuterUv => UvOf(default);

    /// <summary>The same without the border.</summary>
    public Vector4 InnerUv => UvOf(border);

    Vector4 UvOf(Vector4 inset)
    {
        var (w, h) = texture is { } t ? (Math.Max(t.width, 1f), Math.Max(t.height, 1f)) : (Math.Max(area.Width, 1), Math.Max(area.Height, 1));
        // The area counts from the top of the texture.
        return new((area.X + inset.X) / w, 1 - (area.Y + area.Height - inset.Y) / h, (area.X + area.Width - inset.Z) / w, 1 - (area.Y + inset.W) / h);
    }

    public static Sprite Whole(Texture texture) => new() { name = texture.name, texture = texture, area = new(0, 0, texture.width, texture.height) };
}
