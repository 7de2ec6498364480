using System.Buffers;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vela.Engine;

/// <summary>Where a picture lies in the interface's pages, in pixels from the lower left.</summary>
sealed record AtlasArea(int Page, int X, int Y, int Width, int Height)
{
    /// <summary>
    /// The same from 0 to 1; the whole part of a horizontal coordinate is the page's number. For a part of a picture it is where all of
    /// that would lie: corners go by the whole picture.
    /// </summary>
    public Rect Corners { get; init; } = Share(Page, X, Y, Width, Height);

    public static Rect Share(int page, int x, int y, int width, int height) =>
        new(page + (float)x / Atlas.PageSize, (float)y / Atlas.PageSize, (float)width / Atlas.PageSize, (float)height / Atlas.PageSize);
}

/// <summary>
/// Pages on the graphics card that the pictures and glyphs of the whole interface share, so that they are drawn together.
/// A picture comes in when it is first drawn: of a sheet of many sprites only those that somebody shows.
/// </summary>
sealed class Atlas(GraphicsDevice device)
{
    /// <summary>A texture of 1024 with its rim fits, and so do 64 of 128.</summary>
    public const int PageSize = 1040;

    /// <summary>So many hold the main screen and a few windows. More of them are dear where there is no graphics card: each is wiped first.</summary>
    const int UsualPages = 8;
    /// <summary>Some ten thousand glyphs: beyond that, those of texts long gone make room.</summary>
    const int MostGlyphPages = 10;

    /// <summary>Pixels that a frame brings in before the other pictures of a page that opens wait for the next one: some milliseconds' work.</summary>
    const int EnoughPixels = 400_000;

    static Atlas? _current;

    /// <summary>The pages of the open device; none while the game runs headless.</summary>
    public static Atlas? Current => GraphicsDevice.Current is not { } device ? null
        : _current?.Device == device ? _current : Renew(device);

    /// <summary>Glyphs outlast a device, their places don't.</summary>
    static Atlas Renew(GraphicsDevice device)
    {
        foreach (var glyph in (_current?._pages ?? []).SelectMany(static page => page.Members))
            glyph.Area = null;
        return _current = new(device);
    }

    sealed class Page(bool hasGlyphs)
    {
        public readonly bool HasGlyphs = hasGlyphs;
        public readonly List<Glyph> Members = [];
        readonly List<(int Y, int Height, int X)> _rows = [];
        int _top;

        /// <summary>Finds room in the row that wastes least, or in a new one.</summary>
        public bool Take(int width, int height, out int x, out int y)
        {
            // Pictures of nearly one height share their rows.
            var (best, usual) = (-1, (height + 15) / 16 * 16);
            for (var i = 0; i < _rows.Count; i++)
                if (_rows[i].Height >= height && _rows[i].X + width <= PageSize && _rows[i].Height <= Math.Max(usual, height * 1.4f) && (best < 0 || _rows[i].Height < _rows[best].Height))
                    best = i;
            if (best < 0 && _top + height <= PageSize)
            {
                var room = Math.Min(usual, PageSize - _top);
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

    /// <summary>A part of a texture, in whole pixels from its top left corner.</summary>
    readonly record struct Part(int Texture, int X, int Y, int Width, int Height)
    {
        public static Part Of(Texture texture, Rect? area) => area is not { } a ? new(texture.InstanceId, 0, 0, texture.width, texture.height)
            : new(texture.InstanceId, (int)a.X, (int)a.Y, (int)MathF.Ceiling(a.Right) - (int)a.X, (int)MathF.Ceiling(a.Top) - (int)a.Y);

        public bool IsIn(Texture texture) => X >= 0 && Y >= 0 && Width > 0 && Height > 0 && X + Width <= texture.width && Y + Height <= texture.height;
    }

    /// <summary>What has its place; the pages keep no texture alive.</summary>
    sealed record Entry(WeakReference<Texture> Texture, AtlasArea Area, (int, int) Size)
    {
        public int Version;

        public bool IsOf(Texture texture) => Size == (texture.width, texture.height);
    }

    readonly List<Page> _pages = [];
    readonly Dictionary<Part, Entry> _entries = [];
    AtlasArea? _white;
    /// <summary>In this frame; nothing before somebody asked.</summary>
    List<int>? _unseen;
    int _newPixels;

    public GraphicsDevice Device => device;
    public CardTexture? Pictures { get; private set; }

    /// <summary>Grows when areas have moved: canvases then take their corners anew.</summary>
    public int Version { get; private set; }

    /// <summary>Grows when somebody has painted on a picture that has its place.</summary>
    public int Painted { get; private set; }

    /// <summary>A white spot, for what has no picture.</summary>
    public AtlasArea White => _white ??= Add(new Texture(4, 4, [.. Enumerable.Repeat((byte)255, 64)]), new(0, 0, 0, 4, 4));

    /// <summary>
    /// It comes in with one of the next frames, as this one had enough of new pictures, or as its pixels must be unpacked again; where all
    /// may be new at once, none waits.
    /// </summary>
    public bool MustWait(Texture? texture, Rect? area)
    {
        if (texture is not null && !Takes(texture))
            return texture.MustWait;
        if (SceneDrawing.NewShadersPerFrame == int.MaxValue || texture is null || _entries.ContainsKey(PartOf(texture, area)))
            return false;
        texture.UnpackBeside();
        return texture.IsUnpacking || _newPixels >= EnoughPixels;
    }

    static bool Takes(Texture texture) =>
        texture is not RenderTexture && !texture.Repeat && texture.Filter == TextureFilter.Linear && texture.width + 2 <= PageSize && texture.height + 2 <= PageSize;

    /// <summary>The whole where it asks for more than there is.</summary>
    static Part PartOf(Texture texture, Rect? area) => Part.Of(texture, area) is var part && part.IsIn(texture) ? part : Part.Of(texture, null);

    /// <summary>The area of a texture, or of a part of it, in pixels from its top left corner; none when it must be drawn by itself.</summary>
    public AtlasArea? Find(Texture? texture, Rect? area = null)
    {
        if (texture is null)
            return White;
        if (!Takes(texture))
            return null;
        var part = PartOf(texture, area);
        if (_entries.TryGetValue(part, out var known) && known.IsOf(texture))
        {
            Follow(part, known, texture);
            _unseen?.Remove(known.Area.Page);
            return known.Area;
        }
        ProfilerSampler.BeginSample("pictures of the interface");
        _newPixels += part.Width * part.Height;
        var place = Add(texture, part);
        _entries[part] = new(new(texture), place, (texture.width, texture.height)) { Version = texture.Version };
        ProfilerSampler.EndSample();
        return place;
    }

    /// <summary>Takes in what was painted on a texture.</summary>
    void Follow(Part part, Entry entry, Texture texture)
    {
        if (entry.Version == texture.Version)
            return;
        entry.Version = texture.Version;
        Painted++;
        Send(entry.Area, texture, part);
    }

    AtlasArea Add(Texture texture, Part part)
    {
        var (page, x, y) = Take(part.Width + 2, part.Height + 2, glyph: false);
        var area = new AtlasArea(page, x + 1, y + 1, part.Width, part.Height)
        {
            Corners = AtlasArea.Share(page, x + 1 - part.X, y + 1 - (texture.height - part.Y - part.Height), texture.width, texture.height),
        };
        Send(area, texture, part);
        return area;
    }

    /// <summary>
    /// Sends a picture to its place, its colours multiplied by alpha, its rows from the bottom up. Around it comes a rim of what lies
    /// beside it on its texture, or of its own edge once more.
    /// </summary>
    void Send(AtlasArea area, Texture texture, Part part)
    {
        const int mostAtOnce = 1 << 16; // pixels: what is rented stays for others
        var (w, h) = (part.Width + 2, part.Height + 2);
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(texture.Pixels);
        var (left, right, strip) = (Math.Max(part.X - 1, 0), Math.Min(part.X + part.Width + 1, texture.width), Math.Min(mostAtOnce / w, h));
        var sent = ArrayPool<uint>.Shared.Rent(w * strip);
        for (var first = 0; first < h; first += strip)
        {
            var count = Math.Min(strip, h - first);
            for (var row = 0; row < count; row++)
            {
                var from = Math.Clamp(part.Y + part.Height - first - row, 0, texture.height - 1) * texture.width;
                var target = sent.AsSpan(row * w, w);
                MultiplyByAlpha(pixels[(from + left)..(from + right)], target[(left - part.X + 1)..]);
                if (left == part.X)
                    target[0] = target[1];
                if (right == part.X + part.Width)
                    target[^1] = target[^2];
            }
            Pictures!.Write(MemoryMarshal.AsBytes(sent.AsSpan(0, w * count)), area.X - 1, area.Y - 1 + first, w, count, area.Page);
        }
        ArrayPool<uint>.Shared.Return(sent);
    }

    static void MultiplyByAlpha(ReadOnlySpan<uint> from, Span<uint> to)
    {
        var i = 0;
        for (; i <= from.Length - Vector128<uint>.Count; i += Vector128<uint>.Count)
            MultiplyByAlpha(Vector128.Create(from[i..])).CopyTo(to[i..]);
        for (; i < from.Length; i++)
            to[i] = MultiplyByAlpha(Vector128.CreateScalar(from[i])).ToScalar();
    }

    /// <summary>Red and blue go together, as each has room for its product. A 255th is rounded down, without dividing.</summary>
    static Vector128<uint> MultiplyByAlpha(Vector128<uint> pixels)
    {
        var (odd, one, alpha) = (Vector128.Create(0x00FF00FFu), Vector128.Create(0x00010001u), pixels >>> 24);
        var redAndBlue = (pixels & odd) * alpha;
        var green = (pixels >>> 8 & Vector128.Create(255u)) * alpha;
        redAndBlue = redAndBlue + one + (redAndBlue >>> 8 & odd) >>> 8 & odd;
        green = green + Vector128<uint>.One + (green >>> 8) & Vector128.Create(0xFF00u);
        return redAndBlue | green | alpha << 24;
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
            {
                _unseen?.Remove(i);
                return (i, x, y);
            }
        var page = _pages.Count;
        if (page == (Pictures?.Layers ?? 0) && TakeUnseen() is { } unseen)
            Forget(page = unseen);
        else if (page == (Pictures?.Layers ?? 0))
            Grow();
        if (page == _pages.Count)
            _pages.Add(new(glyph));
        else
            _pages[page] = new(glyph);
        return _pages[page].Take(width, height, out var left, out var bottom) ? (page, left, bottom)
            : throw new InvalidOperationException($"{width} x {height} pixels are too many for a page.");
    }

    /// <summary>A page for others: a window that opens may need several, so they are looked for once in a frame.</summary>
    int? TakeUnseen()
    {
        _unseen ??= FindUnseen();
        if (_unseen is not [.., var page])
            return null;
        _unseen.RemoveAt(_unseen.Count - 1);
        return page;
    }

    /// <summary>Pages whose pictures nobody shows now: those of closed windows.</summary>
    List<int> FindUnseen()
    {
        var isSeen = new bool[_pages.Count];
        if (_white is { } white)
            isSeen[white.Page] = true;
        var graphics = new List<UIGraphic>();
        SceneObject.FindAll(graphics);
        foreach (var graphic in graphics)
            if (graphic.mainTexture is { } texture)
            {
                See(Part.Of(texture, null));
                See(Part.Of(texture, (graphic as Image)?.overrideSprite?.area));
            }
        var unseen = new List<int>();
        for (var i = isSeen.Length; i-- > 0;)
            if (!isSeen[i] && !_pages[i].HasGlyphs)
                unseen.Add(i);
        return unseen;

        void See(Part part)
        {
            if (_entries.TryGetValue(part, out var entry))
                isSeen[entry.Area.Page] = true;
        }
    }

    /// <summary>What lay there comes in again when it is next drawn.</summary>
    void Forget(int page)
    {
        foreach (var (part, entry) in _entries)
            if (entry.Area.Page == page)
                _entries.Remove(part);
        Version++;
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

    /// <summary>Between two frames: takes in what was painted on textures, and drops glyphs when they have become too many.</summary>
    public static void Tidy()
    {
        if (_current is not { } atlas || Current != atlas)
            return;
        (atlas._unseen, atlas._newPixels) = (null, 0);
        foreach (var (part, entry) in atlas._entries)
            if (entry.Texture.TryGetTarget(out var texture) && entry.IsOf(texture))
                atlas.Follow(part, entry, texture);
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
