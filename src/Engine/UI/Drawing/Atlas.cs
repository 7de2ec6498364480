using System.Buffers;
using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>Where a picture lies in the interface's pages, in pixels from the lower left.</summary>
sealed record AtlasArea(int Page, int X, int Y, int Width, int Height)
{
    /// <summary>The same from 0 to 1; the whole part of a horizontal coordinate is the page's number.</summary>
    public Rect Corners { get; } = new(Page + (float)X / Atlas.PageSize, (float)Y / Atlas.PageSize, (float)Width / Atlas.PageSize, (float)Height / Atlas.PageSize);
}

/// <summary>
/// Pages on the graphics card that the pictures and glyphs of the whole interface share, so that they are drawn together.
/// A texture comes in when it is first drawn.
/// </summary>
sealed class Atlas(GraphicsDevice device)
{
    /// <summary>A texture of 1024 with its rim fits, and so do 64 of 128.</summary>
    public const int PageSize = 1040;

    /// <summary>So many hold the main screen and a few windows.</summary>
    const int UsualPages = 12;
    /// <summary>Some ten thousand glyphs: beyond that, those of texts long gone make room.</summary>
    const int MostGlyphPages = 10;

    static Atlas? _current;

    /// <summary>The pages of the open device; none while the game runs headless.</summary>
    public static Atlas? Current => GraphicsDevice.Current is not { } device ? null
        : _current?.Device == device ? _current : _current = new(device);

    sealed class Page(bool hasGlyphs)
    {
        public readonly bool HasGlyphs = hasGlyphs;
        public readonly List<Glyph> Members = [];
        readonly List<(int Y, int Height, int X)> _rows = [];
        int _top;

        /// <summary>Finds room in the row that wastes least, or in a new one.</summary>
        public bool Take(int width, int height, out int x, out int y)
        {
            var best = -1;
            for (var i = 0; i < _rows.Count; i++)
                if (_rows[i].Height >= height && _rows[i].X + width <= PageSize && _rows[i].Height <= height * 1.4f + 2 && (best < 0 || _rows[i].Height < _rows[best].Height))
                    best = i;
            if (best < 0 && _top + height <= PageSize)
            {
                // Pictures of nearly one height share their rows.
                var room = Math.Min((height + 15) / 16 * 16, PageSize - _top);
                best = _rows.Count;
                _rows.Add((_top, room, 0));
                _top += room;
            }
            (x, y) = best < 0 ? (0, 0) : (_rows[best].X, _rows[best].Y);
            if (best < 0)
                return false;
            _rows[best] = _rows[best] with { X = x + width };
            return true;
        }
    }

    /// <summary>A texture that has its place; the pages keep none alive.</summary>
    sealed record Entry(WeakReference<Texture> Texture, AtlasArea Area)
    {
        public int Version;
    }

    readonly List<Page> _pages = [];
    readonly Dictionary<int, Entry> _entries = []; // by the texture's id
    AtlasArea? _white;

    public GraphicsDevice Device => device;
    public CardTexture? Pictures { get; private set; }

    /// <summary>Grows when areas have moved: canvases then take their corners anew.</summary>
    public int Version { get; private set; }

    /// <summary>A white spot, for what has no picture.</summary>
    public AtlasArea White => _white ??= Add(Enumerable.Repeat((byte)255, 64).ToArray(), 4, 4);

    /// <summary>The area of a texture; none when it must be drawn by itself.</summary>
    public AtlasArea? Find(Texture? texture)
    {
        if (texture is null)
            return White;
        if (texture is RenderTexture || texture.Repeat || texture.Filter != TextureFilter.Linear || texture.width + 2 > PageSize || texture.height + 2 > PageSize)
            return null;
        if (_entries.TryGetValue(texture.InstanceId, out var known) && (known.Area.Width, known.Area.Height) == (texture.width, texture.height))
        {
            Follow(known, texture);
            return known.Area;
        }
        ProfilerSampler.BeginSample("pictures of the interface");
        var area = Add(texture.Pixels, texture.width, texture.height);
        _entries[texture.InstanceId] = new(new(texture), area) { Version = texture.Version };
        ProfilerSampler.EndSample();
        return area;
    }

    /// <summary>Takes in what was painted on a texture.</summary>
    void Follow(Entry entry, Texture texture)
    {
        if (entry.Version == texture.Version)
            return;
        entry.Version = texture.Version;
        Send(entry.Area, texture.Pixels);
    }

    AtlasArea Add(byte[] pixels, int width, int height)
    {
        var (page, x, y) = Take(width + 2, height + 2, glyph: false);
        var area = new AtlasArea(page, x + 1, y + 1, width, height);
        Send(area, pixels);
        return area;
    }

    /// <summary>Sends a picture to its place, its colours multiplied by alpha, its rows from the bottom up, and its rim once more around it.</summary>
    void Send(AtlasArea area, byte[] pixels)
    {
        var (width, height) = (area.Width, area.Height);
        var (w, h) = (width + 2, height + 2);
        var sent = ArrayPool<byte>.Shared.Rent(w * h * 4);
        for (var row = 0; row < h; row++)
        {
            var from = Math.Clamp(height - row, 0, height - 1) * width;
            for (var column = 0; column < w; column++)
            {
                var source = (from + Math.Clamp(column - 1, 0, width - 1)) * 4;
                var to = (row * w + column) * 4;
                var alpha = pixels[source + 3];
                sent[to] = (byte)(pixels[source] * alpha / 255);
                sent[to + 1] = (byte)(pixels[source + 1] * alpha / 255);
                sent[to + 2] = (byte)(pixels[source + 2] * alpha / 255);
                sent[to + 3] = alpha;
            }
        }
        Pictures!.Write(sent.AsSpan(0, w * h * 4), area.X - 1, area.Y - 1, w, h, area.Page);
        ArrayPool<byte>.Shared.Return(sent);
    }

    /// <summary>Takes in a glyph: one byte for each pixel, the top row first.</summary>
    public AtlasArea AddGlyph(Glyph glyph, byte[] pixels)
    {
        var (width, height) = (glyph.Width, glyph.Height);
        var (page, x, y) = Take(width + 1, height + 1, glyph: true);
        _pages[page].Members.Add(glyph);
        const uint inAllColors = 0x01010101;
        var sent = ArrayPool<uint>.Shared.Rent(width * height);
        for (var row = 0; row < height; row++)
            for (var (from, to, column) = ((height - 1 - row) * width, row * width, 0); column < width; column++)
                sent[to + column] = pixels[from + column] * inAllColors;
        Pictures!.Write(MemoryMarshal.AsBytes(sent.AsSpan(0, width * height)), x, y, width, height, page);
        ArrayPool<uint>.Shared.Return(sent);
        return new(page, x, y, width, height);
    }

    (int Page, int X, int Y) Take(int width, int height, bool glyph)
    {
        for (var i = 0; i < _pages.Count; i++)
            if (_pages[i].HasGlyphs == glyph && _pages[i].Take(width, height, out var x, out var y))
                return (i, x, y);
        if (!glyph && LivingShare < .5f)
            ForgetPictures();
        else
        {
            _pages.Add(new(glyph));
            if (Pictures is null || _pages.Count > Pictures.Layers)
                Grow();
        }
        for (var i = 0; i < _pages.Count; i++)
            if (_pages[i].HasGlyphs == glyph && _pages[i].Take(width, height, out var x, out var y))
                return (i, x, y);
        throw new InvalidOperationException($"{width} x {height} pixels are too many for a page.");
    }

    /// <summary>Which share of all pictures in the pages still exists.</summary>
    float LivingShare
    {
        get
        {
            var (living, all) = (0f, 1f);
            foreach (var entry in _entries.Values)
            {
                var size = entry.Area.Width * entry.Area.Height;
                all += size;
                if (entry.Texture.TryGetTarget(out var texture) && texture.IsAlive())
                    living += size;
            }
            return _entries.Count == 0 ? 1 : living / all;
        }
    }

    /// <summary>The card can't lengthen its pages, so it copies them into more.</summary>
    void Grow()
    {
        var before = Pictures;
        Pictures = new(device, PixelKind.Color, PageSize, PageSize, Math.Max(UsualPages, _pages.Count * 3 / 2));
        if (before is null)
            return;
        ProfilerSampler.BeginSample("more pages for the interface");
        Pictures.CopyLayers(before);
        before.Dispose();
        ProfilerSampler.EndSample();
    }

    /// <summary>Empties the pages of pictures: each comes in again when it is next drawn.</summary>
    void ForgetPictures()
    {
        for (var i = 0; i < _pages.Count; i++)
            if (!_pages[i].HasGlyphs)
                _pages[i] = new(hasGlyphs: false);
        _white = null;
        _entries.Clear();
        Version++;
    }

    /// <summary>Between two frames: takes in what was painted on textures, and drops glyphs when they have become too many.</summary>
    public static void Tidy()
    {
        if (_current is not { } atlas || Current != atlas)
            return;
        foreach (var entry in atlas._entries.Values)
            if (entry.Texture.TryGetTarget(out var texture) && (entry.Area.Width, entry.Area.Height) == (texture.width, texture.height))
                atlas.Follow(entry, texture);
        if (atlas._pages.Count > MostGlyphPages && atlas._pages.Count(static p => p.Members.Count > 0) > MostGlyphPages)
            atlas.ForgetGlyphs();
    }

    void ForgetGlyphs()
    {
        var fonts = new HashSet<Font>();
        for (var i = 0; i < _pages.Count; i++)
        {
            if (!_pages[i].HasGlyphs)
                continue;
            foreach (var glyph in _pages[i].Members)
            {
                glyph.Area = null;
                fonts.Add(glyph.Font);
            }
            _pages[i] = new(hasGlyphs: true);
        }
        var texts = new List<Text>();
        SceneObject.FindAll(texts);
        foreach (var text in texts)
            text.SetVerticesDirty();
        foreach (var font in fonts)
            Font.TextureRebuilt.Raise(font);
    }
}
