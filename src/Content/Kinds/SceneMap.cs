/*
 * Draws a scene as a square PNG, layer over layer on one bitmap. Draw runs the steps in a fixed
 * order: DrawLand sets every pixel and so has to come first, then roads, then signs and
 * footprints, and DrawRim last, as its band and frame cover whatever reaches the edge. At turns
 * places in metres into pixels for the roads and things, while ColorAt goes the other way for the
 * land. SignOf paints each sign once and keeps it in a cache that DrawThings and DrawRim share
 * until Dispose.
 */
using SkiaSharp;

namespace Vela.Content.Kinds;

/// <summary>
/// The map of a scene, drawn of the scene itself in ink and washes on old paper. Things that stand there are signs: the look
/// "map.Oak" is that of the template ".../Oak", a <c>sign</c> so many metres <c>wide</c> on a grid of 24 by 24. What has none
/// and keeps people out is shown by its outline.
/// </summary>
sealed class SceneMap : IDisposable
{
    /// <summary>
    /// The land has 256 height cells on a side, each 4 pixels wide. Signs get 4 pixels for each
    /// unit of their grid of 24.
    /// </summary>
    const int Pixels = 1024, Samples = 256, SignPixels = 96;
    /// <summary>
    /// Rim is in pixels, HighGround in metres above the water.
    /// </summary>
    const float Rim = 26, HighGround = 6.5f;

    static readonly SKColor Ink = new(0x4A, 0x34, 0x20);
    static readonly SKColor Paper = new(0xE9, 0xD7, 0xAE), Meadow = new(0xCF, 0xCB, 0x92), Heights = new(0xC9, 0xAE, 0x82), Water = new(0x9F, 0xB9, 0xB4), Road = new(0xF0, 0xE0, 0xBA);

    readonly SceneGround _ground;
    readonly Look _look;
    readonly SKBitmap _picture = new(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
    readonly SKCanvas _canvas;
    /// <summary>
    /// A null entry means that the look has no such sign, so it isn't searched for again.
    /// </summary>
    readonly Dictionary<string, (SKImage Picture, float Wide)?> _signs = [];
    readonly float _scale;
    /// <summary>On the map of a large scene a sign stands for several things.</summary>
    readonly float _signScale;

    SceneMap(SceneGround ground, Look look)
    {
        (_ground, _look, _canvas) = (ground, look, new(_picture));
        _scale = (float)Pixels / ground.Size;
        // Signs shrink more slowly than the map. In a scene four regions wide this is about 2.46
        // while _scale is a quarter, so a sign keeps some .62 of its size in pixels.
        _signScale = MathF.Pow(ground.Size / (float)SceneRecipe.RegionSize, .65f);
    }

    /// <summary>A picture as wide as the scene, with north above.</summary>
    public static byte[] Draw(SceneGround ground, IReadOnlyList<SceneProp> props, Look look)
    {
        using var map = new SceneMap(ground, look);
        map.DrawLand();
        map.DrawRoads();
        map.DrawThings(props);
        map.DrawRim();
        return TextureRecipe.ToPng(map._picture);
    }

    public void Dispose()
    {
        foreach (var sign in _signs.Values)
            sign?.Picture.Dispose();
        _canvas.Dispose();
        _picture.Dispose();
    }

    /// <summary>
    /// North is above, so z is turned over: the largest z lands on pixel row 0.
    /// </summary>
    SKPoint At(Vector2 place) => new((place.X + _ground.Size / 2f) * _scale, (_ground.Size / 2f - place.Y) * _scale);

    // Washes for land and water, with ink where they meet

    void DrawLand()
    {
        // One more than the cells, since ColorAt reads the neighbours to the east and south of
        // each cell. Row 0 is the northern edge, as in the picture.
        const int side = Samples + 1;
        var heights = new float[side * side];
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++)
                heights[row * side + column] = _ground.HeightAt(((float)column / Samples - .5f) * _ground.Size, (.5f - (float)row / Samples) * _ground.Size);
        });
        var pixels = new SKColor[Pixels * Pixels];
        Parallel.For(0, Pixels, y =>
        {
            for (var x = 0; x < Pixels; x++)
                pixels[y * Pixels + x] = ColorAt(heights, x, y);
        });
        // This replaces the whole bitmap, so the stains can only be drawn after it.
        _picture.Pixels = pixels;
        using var grain = SKShader.CreatePerlinNoiseFractalNoise(.018f, .022f, 4, 7);
        // Makes brown stains of the noise: the colour is fixed and only the alpha follows the
        // noise's red, as .55 * red - .19. Below a red of about .35 nothing shows; .6 gives an
        // alpha of .14.
        using var soft = SKColorFilter.CreateColorMatrix(
        [
            0, 0, 0, 0, .36f,
            0, 0, 0, 0, .24f,
            0, 0, 0, 0, .12f,
            .55f, 0, 0, 0, -.19f,
        ]);
        using var stains = new SKPaint { Shader = grain, ColorFilter = soft };
        _canvas.DrawRect(SKRect.Create(Pixels, Pixels), stains);
    }

    SKColor ColorAt(float[] heights, int x, int y)
    {
        const int side = Samples + 1;
        const float step = (float)Samples / Pixels;
        var (column, row) = (x * step, y * step);
        // The last pixel, 1023, falls at 255.75 and so in cell 255, whose neighbours at 256 still
        // exist.
        var at = (int)row * side + (int)column;
        var (u, v) = (column - (int)column, row - (int)row);
        var (east, south) = (heights[at + 1] - heights[at], heights[at + side] - heights[at]);
        var height = float.Lerp(float.Lerp(heights[at], heights[at + 1], u), float.Lerp(heights[at + side], heights[at + side + 1], u), v);
        var place = new Vector2((column / Samples - .5f) * _ground.Size, (.5f - row / Samples) * _ground.Size);
        var deep = _ground.WaterLevel - height;
        // Metres of height per pixel, which lets Line measure widths in pixels on any slope. The
        // lower bound keeps Line from dividing by zero on flat ground.
        var steep = MathF.Max(new Vector2(east, south).Length() * step, .004f); // over a pixel
        if (_ground.IsLake(place))
        {
            var shore = Line(deep, 0, steep, 1.6f);
            // Rings at depths of .45, 1 and 1.6 m, each thinner than the last. Where they run
            // together the strongest counts, so ink doesn't add up.
            var rings = Math.Max(Line(deep, .45f, steep, .8f), Math.Max(Line(deep, 1, steep, .7f), Line(deep, 1.6f, steep, .6f)));
            if (deep > 0)
                return Mix(Mix(Water, new(0x7F, 0xA0, 0xA0), Math.Clamp(deep / 3, 0, 1)), Ink, Math.Max(shore * .9f, rings * .4f));
            // Dry ground within the lake's area gets the outer half of the shore line; further up
            // it is coloured as other land below.
            if (shore > 0)
                return Mix(Meadow, Ink, shore * .9f);
        }
        var high = Math.Clamp((height - _ground.WaterLevel) / (HighGround * 2), 0, 1);
        // Runs from 0 at the water to 1 at 13 m above it. Both halves meet at .35 with the same
        // mix, .65 of Meadow in Paper, so no edge shows there.
        var land = high < .35f ? Mix(Paper, Meadow, Math.Clamp(1 - high, 0, 1)) : Mix(Mix(Paper, Meadow, .65f), Heights, (high - .35f) / .65f);
        var light = Math.Clamp((east + south) * .22f, -.16f, .2f); // from the north-west, as on all old maps
        return light > 0 ? Mix(land, Ink, light) : Mix(land, SKColors.White, -light);
    }

    /// <summary>How much ink a line takes that runs where something has this value.</summary>
    static float Line(float value, float where, float steep, float width) => Math.Clamp(width - MathF.Abs(value - where) / steep, 0, 1);

    /// <summary>
    /// The part has to lie between 0 and 1, which the callers see to by clamping. The result is
    /// always opaque.
    /// </summary>
    static SKColor Mix(SKColor a, SKColor b, float part) =>
        new((byte)float.Lerp(a.Red, b.Red, part), (byte)float.Lerp(a.Green, b.Green, part), (byte)float.Lerp(a.Blue, b.Blue, part));

    void DrawRoads()
    {
        // Both passes share this paint. The ink pass is 2.6 pixels wider, so 1.3 pixels of it stay
        // visible on either side of the road.
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
        // All rims first, so that roads run into each other.
        foreach (var (color, more) in new[] { (Ink.WithAlpha(150), 2.6f), (Road, 0f) })
            foreach (var (points, width) in _ground.Paths)
            {
                using var path = new SKPathBuilder();
                path.MoveTo(At(points[0]));
                for (var i = 1; i < points.Length; i++)
                {
                    // The corners are cut round, as feet do.
                    var (here, next) = (At(points[i]), At(points[Math.Min(i + 1, points.Length - 1)]));
                    // Each point is only the pull of a curve that ends halfway to the next. For A,
                    // B, C it goes from A by B to the middle of B and C, and then to C itself, as
                    // the last point is its own next.
                    path.QuadTo(here, new((here.X + next.X) / 2, (here.Y + next.Y) / 2));
                }
                (paint.Color, paint.StrokeWidth) = (color, width * _scale * .62f + more);
                using var line = path.Detach();
                _canvas.DrawPath(line, paint);
            }
    }

    // What stands there

    void DrawThings(IReadOnlyList<SceneProp> props)
    {
        var things = props.Select(static p => (Name: p.Path.Split('/')[^1], At: new Vector2(p.At.X, p.At.Z), p.Scale, Prop: (SceneProp?)p)).ToList();
        // Thinned before the peaks are added, so these all stay. The distance is in metres and
        // grows with the signs.
        if (_signScale > 1)
            Thin(things, 2.6f * _signScale);
        // A fixed seed, so that a scene gets the same peaks each time it is drawn.
        var chance = new Random(1);
        var apart = 9 * _signScale;
        for (var x = -_ground.Size / 2f; x < _ground.Size / 2f; x += apart)
            for (var z = -_ground.Size / 2f; z < _ground.Size / 2f; z += apart)
            {
                // One try for each square, at a random spot in it. Both numbers are drawn before
                // the height is looked at, so a change to the ground in one place doesn't move the
                // peaks elsewhere.
                var place = new Vector2(x + chance.NextSingle() * apart, z + chance.NextSingle() * apart);
                var up = _ground.HeightAt(place.X, place.Y) - _ground.WaterLevel;
                if (up > HighGround)
                    things.Add(("Peak", place, .75f + up / 40, null));
            }
        foreach (var (name, place, scale, prop) in things.OrderByDescending(static t => t.At.Y)) // the nearer ones cover what lies behind
            if (SignOf(name) is { } sign)
            {
                // A sign's foot, 85 of 100 parts down its picture, stands on the place itself.
                var (foot, wide) = (At(place), sign.Wide * scale * _scale * _signScale);
                _canvas.DrawImage(sign.Picture, SKRect.Create(foot.X - wide / 2, foot.Y - wide * .85f, wide, wide), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
            else if (prop is { Block.Length: > 1 })
                DrawOutline(prop);
    }

    /// <summary>Of those of one kind that stand close together, one is drawn.</summary>
    static void Thin(List<(string Name, Vector2 At, float Scale, SceneProp? Prop)> things, float apart)
    {
        var kept = new Dictionary<(string, int, int), Vector2>();
        // The first of a name in each square stays; two on either side of a square's border may
        // both stay. Floor keeps the squares around 0 apart, where a plain cast would join -.5 and
        // .5.
        things.RemoveAll(t => !kept.TryAdd((t.Name, (int)MathF.Floor(t.At.X / apart), (int)MathF.Floor(t.At.Y / apart)), t.At));
    }

    /// <summary>
    /// Needs both sides of the footprint in Block, which DrawThings checks. The shape is filled,
    /// and turned around its own middle; Save and Restore keep that turn from what is drawn next.
    /// </summary>
    void DrawOutline(SceneProp prop)
    {
        var (wide, deep) = (prop.Block[0] * prop.Scale * _scale, prop.Block[1] * prop.Scale * _scale);
        var middle = At(new(prop.At.X, prop.At.Z));
        using var paint = new SKPaint { IsAntialias = true, Color = Ink.WithAlpha(190) };
        _canvas.Save();
        _canvas.RotateDegrees(prop.Turn, middle.X, middle.Y);
        _canvas.DrawRect(SKRect.Create(middle.X - wide / 2, middle.Y - deep / 2, wide, deep), paint);
        _canvas.Restore();
    }

    (SKImage Picture, float Wide)? SignOf(string name)
    {
        if (_signs.TryGetValue(name, out var known))
            return known;
        if (new Unfolding(_look, [.. Painter.Shapes, "sign"]).Make("map." + name) is not { } sign)
            return _signs[name] = null;
        var wide = sign.Take("wide", 4f);
        using var bitmap = Painter.Paint(sign, 24, 24, SignPixels / 24);
        // Stands after Take and Paint, since both read from the sign.
        sign.CheckAllRead();
        return _signs[name] = (SKImage.FromBitmap(bitmap), wide);
    }

    // The paper darkens towards its rim, which stays free around a frame

    void DrawRim()
    {
        var whole = SKRect.Create(Pixels, Pixels);
        // The stroke is centred on the picture's edge, so only its inner half, 26 pixels, is seen.
        using var band = new SKPaint { Color = Paper, Style = SKPaintStyle.Stroke, StrokeWidth = Rim * 2 };
        _canvas.DrawRect(whole, band);
        // Clear up to about 405 pixels from the middle. The middle of an edge lies at .69 of the
        // radius and hardly darkens, a corner at .98 is almost at the darkest.
        using var shade = SKShader.CreateRadialGradient(new(whole.MidX, whole.MidY), Pixels * .72f, [SKColors.Transparent, new(0x5A, 0x3A, 0x1C, 0x10), new(0x3E, 0x26, 0x10, 0xB0)], [.55f, .72f, 1], SKShaderTileMode.Clamp);
        using var age = new SKPaint { Shader = shade };
        _canvas.DrawRect(whole, age);
        using var line = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, Color = Ink, StrokeWidth = 3.5f };
        // Changes the rectangle itself, so whatever covers the full picture has to be drawn
        // before. The thin second line then lies about 9 pixels further out.
        whole.Inflate(-Rim, -Rim);
        _canvas.DrawRect(whole, line);
        whole.Inflate(Rim * .35f, Rim * .35f);
        line.StrokeWidth = 1.2f;
        _canvas.DrawRect(whole, line);
        // Ends 12 pixels inside the frame, at the lower right. A look without this sign simply
        // leaves the corner free.
        if (SignOf("Compass") is { } compass)
            _canvas.DrawImage(compass.Picture, SKRect.Create(Pixels - Rim - 152, Pixels - Rim - 152, 140, 140), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
