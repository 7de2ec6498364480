using System.Buffers;
using System.Runtime.InteropServices;

namespace Vela.Engine;

public partial class Texture
{
    /// <summary>What a frame sends of a picture that comes ahead: about a millisecond's work.</summary>
    const int StripBytes = 2 << 20;

    static readonly List<Texture> Coming = [];

    /// <summary>It is on its way to the card: whoever draws with it now has to wait for all of it.</summary>
    internal bool IsComing => Coming.Contains(this);

    bool IsOnCard => _onCard is { } card && _cardVersion == Version && GraphicsDevice.Current is { } device && card.IsOn(device);

    CardTexture? _onCard;
    int _cardVersion = -1;
    /// <summary>Rows on the card so far, of which version, and who makes its smaller copies.</summary>
    int _sentRows, _sentVersion = -1;
    Operation? _smaller;

    /// <summary>
    /// The picture on the graphics card, brought up to date. The lower left corner lies at (0, 0) for the shader:
    /// the rows go to the card from the bottom up.
    /// </summary>
    internal virtual CardTexture OnCard(GraphicsDevice device)
    {
        if (_onCard is not null && _cardVersion == Version && _onCard.IsOn(device))
            return _onCard;
        ProfilerSampler.BeginSample("pictures on their way to the card");
        while (!Send(device, isWhole: true)) { }
        ProfilerSampler.EndSample();
        return _onCard!;
    }

    /// <summary>
    /// A large picture that will soon be drawn comes to the card in strips, one in each frame, as all of it would hold one up. A worker
    /// makes the smaller copies that are seen from afar.
    /// </summary>
    /// <param name="isNext">It goes ahead of the others on their way, as somebody looks at its place.</param>
    public void SendAhead(bool isNext = false)
    {
        if (GraphicsDevice.Current is not { } device || SceneDrawing.Paused || _onCard?.IsOn(device) == true || IsComing)
            return;
        UnpackBeside();
        Coming.Insert(isNext ? 0 : Coming.Count, this);
        var (from, w, h) = (IsUnpacking ? null : Pixels, width, height);
        _smaller = Filter == TextureFilter.Smooth ? Jobs.Run(() => SmallerCopies(from ?? Pixels, w, h)) : null;
    }

    /// <summary>The interface shows it in one of the next frames, which don't wait for it; where all may be new at once, none does.</summary>
    internal bool MustWait
    {
        get
        {
            if (SceneDrawing.NewShadersPerFrame != int.MaxValue && this is not RenderTexture)
                SendAhead(isNext: true);
            return IsLate;
        }
    }

    /// <summary>Whoever drew it now would wait for its pixels, or for their way to the card.</summary>
    internal bool IsLate => IsUnpacking || IsComing;

    /// <summary>A frame begins: the next strip goes.</summary>
    internal static void SendStrip(GraphicsDevice device)
    {
        if (Coming is not [var first, ..] || first.IsUnpacking)
            return;
        ProfilerSampler.BeginSample("pictures on their way to the card");
        if (!first.IsAlive() || first.Send(device, isWhole: false))
            Coming.RemoveAt(0);
        ProfilerSampler.EndSample();
    }

    /// <summary>Sends all of it, or the next strip; true when nothing is left. To make room for it is a frame's work by itself.</summary>
    bool Send(GraphicsDevice device, bool isWhole)
    {
        var hasSmaller = Filter == TextureFilter.Smooth;
        if (_onCard is not null && _cardVersion == Version && _onCard.IsOn(device))
            return true;
        if (_onCard is null || !_onCard.IsOn(device) || (_onCard.Width, _onCard.Height) != (width, height) || _sentVersion != Version)
        {
            if (_onCard is null || !_onCard.IsOn(device) || (_onCard.Width, _onCard.Height) != (width, height))
            {
                _onCard?.Dispose();
                _onCard = new(device, PixelKind.Color, Math.Max(width, 1), Math.Max(height, 1), filter: Filter);
            }
            if (_sentVersion >= 0)
                _smaller = null; // they show what it was
            (_sentRows, _sentVersion) = (0, Version);
            if (!isWhole)
                return false;
        }
        while (_sentRows < height)
        {
            SendRows(Math.Clamp(StripBytes / (width * 4), 1, height - _sentRows));
            if (!isWhole && (_sentRows < height || hasSmaller))
                return false;
        }
        if (hasSmaller && _smaller is { Done: true, Result: byte[][] copies })
            for (var (level, w, h) = (1, width, height); level <= copies.Length; level++)
                _onCard.WriteSmaller(level, w = Math.Max(w / 2, 1), h = Math.Max(h / 2, 1), copies[level - 1]);
        else if (hasSmaller && !isWhole && _smaller is { Done: false })
            return false;
        else if (hasSmaller)
            _onCard.MakeSmaller();
        _onCard.Sample(Filter, Repeat);
        (_cardVersion, _smaller) = (Version, null);
        return true;
    }

    void SendRows(int count)
    {
        var row = width * 4;
        var strip = ArrayPool<byte>.Shared.Rent(count * row);
        for (var y = 0; y < count; y++)
            Pixels.AsSpan((height - 1 - _sentRows - y) * row, row).CopyTo(strip.AsSpan(y * row));
        _onCard!.Write(strip.AsSpan(0, count * row), 0, _sentRows, width, count);
        ArrayPool<byte>.Shared.Return(strip);
        _sentRows += count;
    }

    /// <summary>Each half as large as the one before, down to a single pixel; their rows from the bottom up.</summary>
    static byte[][] SmallerCopies(byte[] pixels, int width, int height)
    {
        var copies = new List<byte[]>();
        for (var isFirst = true; width > 1 || height > 1; isFirst = false)
        {
            var (w, h) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
            pixels = Half(pixels, width, height, w, h, isFirst);
            copies.Add(pixels);
            (width, height) = (w, h);
        }
        return [.. copies];
    }

    static byte[] Half(byte[] pixels, int width, int height, int w, int h, bool fromTop)
    {
        var half = new byte[w * h * 4];
        ReadOnlySpan<uint> from = MemoryMarshal.Cast<byte, uint>(pixels);
        var to = MemoryMarshal.Cast<byte, uint>(half.AsSpan());
        for (var y = 0; y < h; y++)
        {
            var (below, above, up) = Neighbours(y, height, h);
            if (fromTop)
                (below, above) = (height - 1 - below, height - 1 - above);
            var first = from.Slice(below * width, width);
            var second = from.Slice(above * width, width);
            for (var x = 0; x < w; x++)
            {
                var (left, right, across) = Neighbours(x, width, w);
                to[y * w + x] = Mix(Mix(first[left], first[right], across), Mix(second[left], second[right], across), up);
            }
        }
        return half;
    }

    /// <summary>Between which two pixels the middle of one of the smaller copy lies, and how far, in 256ths.</summary>
    static (int, int, uint) Neighbours(int at, int size, int smaller)
    {
        var place = (int)((2 * at + 1L) * size * 128 / smaller) - 128;
        return (Math.Max(place >> 8, 0), Math.Min((place >> 8) + 1, size - 1), (uint)place & 255);
    }

    /// <summary>All four colours at once.</summary>
    static uint Mix(uint a, uint b, uint share)
    {
        const uint odd = 0x00FF00FF, half = 0x00800080;
        return ((a & odd) * (256 - share) + (b & odd) * share + half) >> 8 & odd |
            ((a >> 8 & odd) * (256 - share) + (b >> 8 & odd) * share + half) & ~odd;
    }

    protected override void Unloaded()
    {
        _onCard?.Dispose();
        _onCard = null;
    }
}
