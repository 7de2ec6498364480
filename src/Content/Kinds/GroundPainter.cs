/*
 * Paints seamless ground textures from a kind, a range of colours and a seed. Paint makes a
 * painter whose constructor lays a mottled base, runs the method for the kind, and lets Finish
 * read the pixels back, take lightness as height, and return two PNGs: colour with height in
 * alpha, and a normal map. The painting methods share one canvas, one paint and one random
 * sequence, so each sets the paint it needs, and a changed order of random calls changes the
 * picture for a given seed. Draw makes shapes wrap around the edges.
 */
using SkiaSharp;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Paints what the ground of scenes is made of: pictures that fit to themselves on all sides, between two colours, with
/// how high each place stands in their alpha; and the relief that belongs to them.
/// </summary>
sealed class GroundPainter : IDisposable
{
    /// <summary>
    /// Width and height in pixels, and also the distance after which the pattern repeats.
    /// </summary>
    const int Side = 512;
    /// <summary>Higher ground of two that meet comes out on top. It stays above 0, where colours would get lost.</summary>
    const int LowestAlpha = 64;

    /// <summary>
    /// Seeded, so the same calls in the same order give the same picture. An extra call shifts
    /// everything drawn after it.
    /// </summary>
    readonly Random _chance;
    readonly Color[] _colors;
    /// <summary>
    /// Opaque while painting; Finish puts the heights into the alpha of a pixel array instead.
    /// </summary>
    readonly SKBitmap _picture = new(new SKImageInfo(Side, Side, SKColorType.Rgba8888, SKAlphaType.Opaque));
    readonly SKCanvas _canvas;
    readonly SKPaint _paint = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };

    GroundPainter(Color[] colors, int seed)
    {
        (_colors, _chance) = (colors, new(seed));
        _canvas = new(_picture);
        // A middle tone with 90 faint blobs over it, so that gaps between later shapes are not
        // flat.
        _canvas.Clear(Shade(.5f, 1));
        for (var i = 0; i < 90; i++)
            Blob(Shade(_chance.NextSingle(), 1).WithAlpha(70), 30 + _chance.NextSingle() * 60);
    }

    /// <summary>The picture and its relief.</summary>
    public static (byte[] Picture, byte[] Relief) Paint(string kind, Color[] colors, int seed)
    {
        using var painter = new GroundPainter(colors, seed);
        // Multiplies the slopes in Finish, so a larger number gives a rougher relief. A new kind
        // needs an entry in both switches; otherwise it gets 3 and is painted as rock.
        var steepness = kind switch { "grass" => 1.6f, "snow" => .7f, "trodden" => 1.1f, "earth" => 2.2f, "sand" => 1.4f, "boards" or "slabs" or "tiles" => .8f, "setts" => 1f, _ => 3f };
        switch (kind)
        {
            case "grass": painter.Grass(); break;
            case "snow": painter.Snow(); break;
            case "trodden": painter.Trodden(); break;
            case "earth": painter.Earth(); break;
            case "sand": painter.Sand(); break;
            case "boards": painter.Boards(); break;
            case "slabs": painter.Slabs(rows: 7, inRow: 5); break;
            case "setts": painter.Slabs(rows: 14, inRow: 9, isWorn: true); break;
            case "tiles": painter.Slabs(rows: 8, inRow: 8, isChequered: true); break;
            default: painter.Rock(); break;
        }
        // Finish returns finished bytes, so the painter can be disposed right after.
        return painter.Finish(steepness);
    }

    public void Dispose()
    {
        _paint.Dispose();
        _canvas.Dispose();
        _picture.Dispose();
    }

    /// <summary>A colour between the two, made lighter or darker.</summary>
    SKColor Shade(float between, float light)
    {
        // Light above 1 brightens until a channel clamps at 255, so a nearly white colour gains
        // little from it.
        var c = Color.Along(_colors, between);
        return new(Byte(c.R * light), Byte(c.G * light), Byte(c.B * light));
    }

    static byte Byte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255);
    SKPoint Somewhere() => new(_chance.NextSingle() * Side, _chance.NextSingle() * Side);
    float Between(float a, float b) => float.Lerp(a, b, _chance.NextSingle());

    /// <summary>Draws around a place, and again where it comes back in on the other side.</summary>
    void Draw(SKPoint at, float reach, Action draw)
    {
        // Tries the nine positions one picture apart and skips those out of reach. A shape at (5,
        // 300) with reach 20 is drawn there and at (517, 300). The callback may therefore run more
        // than once: it must take no random numbers, or the copies would differ at the seam. Reach
        // must cover all it draws, or a copy that is needed gets skipped.
        for (var x = -Side; x <= Side; x += Side)
            for (var y = -Side; y <= Side; y += Side)
            {
                if (at.X + x < -reach || at.Y + y < -reach || at.X + x > Side + reach || at.Y + y > Side + reach)
                    continue;
                // Callbacks may rotate or scale the canvas; restoring keeps that from the next
                // copy.
                _canvas.Save();
                _canvas.Translate(at.X + x, at.Y + y);
                draw();
                _canvas.Restore();
            }
    }

    void Blob(SKColor color, float radius)
    {
        // Fades to the same colour with alpha 0, so the rim of the blob has no edge.
        using var shader = SKShader.CreateRadialGradient(default, radius, [color, color.WithAlpha(0)], SKShaderTileMode.Clamp);
        _paint.Style = SKPaintStyle.Fill;
        // The paint's alpha also scales a shader, so a translucent colour left by an earlier shape
        // would fade the blob.
        _paint.Color = SKColors.White;
        _paint.Shader = shader;
        Draw(Somewhere(), radius, () => _canvas.DrawCircle(0, 0, radius, _paint));
        // A shader takes precedence over the paint's colour, and this one is disposed on return,
        // so it must not stay on the shared paint.
        _paint.Shader = null;
    }

    /// <summary>Blades that lean out of their tufts, the later ones lighter.</summary>
    void Grass()
    {
        const int tufts = 1500;
        _paint.Style = SKPaintStyle.Stroke;
        for (var i = 0; i < tufts; i++)
        {
            // Light climbs with the index from .8 to almost 1.16, being .98 at tuft 750, so tufts
            // drawn on top are brighter and come out higher in the relief.
            var (hue, light) = (_chance.NextSingle(), .8f + .36f * i / tufts);
            // ToArray fixes the five to eight blades before drawing; a lazy query would roll new
            // ones for each wrapped copy.
            var blades = Enumerable.Range(0, 5 + _chance.Next(4)).Select(_ => (Turn: Between(0, MathF.Tau), Length: Between(7, 17), Light: light * Between(.95f, 1.06f), Width: Between(1.4f, 2.8f))).ToArray();
            // The longest blade, 17 plus half its width, stays within the reach of 20.
            Draw(Somewhere(), 20, () =>
            {
                foreach (var blade in blades)
                {
                    var (sin, cos) = MathF.SinCos(blade.Turn);
                    (_paint.Color, _paint.StrokeWidth) = (Shade(hue, blade.Light), blade.Width);
                    _canvas.DrawLine(sin * 2, cos * 2, sin * blade.Length, cos * blade.Length, _paint);
                }
            });
        }
    }

    /// <summary>Soft drifts, and here and there a flake that glitters.</summary>
    void Snow()
    {
        for (var i = 0; i < 60; i++)
            Blob(Shade(_chance.NextSingle(), Between(.97f, 1.03f)).WithAlpha(90), Between(20, 70));
        // Every third flake is darker and makes a small pit; the others are lighter and make
        // bumps.
        for (var i = 0; i < 420; i++)
            Blob(Shade(1, i % 3 == 0 ? .94f : 1.06f).WithAlpha(150), Between(1.2f, 3));
    }

    /// <summary>Snow on which many have come and gone: each boot has pushed up a rim.</summary>
    void Trodden()
    {
        for (var i = 0; i < 60; i++)
            Blob(Shade(_chance.NextSingle(), Between(.94f, 1.05f)).WithAlpha(110), Between(16, 50));
        for (var i = 0; i < 90; i++)
        {
            // Every second print faces the opposite way, with up to 38 degrees of scatter.
            var (turn, size, depth) = (Between(-38, 38) + i % 2 * 180, Between(.72f, .95f), Between(.88f, .97f));
            Draw(Somewhere(), 30, () =>
            {
                _canvas.RotateDegrees(turn);
                _canvas.Scale(size);
                _paint.Style = SKPaintStyle.Fill;
                // The wider, lighter rim goes first and the dark sole over it; the other way round
                // the rim would hide the print.
                foreach (var (color, aside) in new[] { (Shade(1, 1.02f), 2f), (Shade(.2f, depth), 0f) })
                {
                    _paint.Color = color;
                    // The larger oval is the front of the boot and the one below it the heel.
                    // Together they reach about 18.5 from the centre, within the 30 given to Draw.
                    _canvas.DrawOval(0, -6, 6 + aside, 10 + aside, _paint);
                    _canvas.DrawOval(0, 11, 5 + aside, 5.5f + aside, _paint);
                }
            });
        }
        // Bright crumbs over the prints, which become small bumps.
        for (var i = 0; i < 160; i++)
            Blob(Shade(1, 1.14f), Between(1.5f, 4));
    }

    /// <summary>Trodden ground with small stones.</summary>
    void Earth()
    {
        // Sizes go up from pass to pass, so that large stones lie on top of the gravel.
        for (var i = 0; i < 500; i++)
            Stone(Between(1, 2.5f), .86f, .5f);
        for (var i = 0; i < 260; i++)
            Stone(Between(2.5f, 6), 1.1f, .35f);
        for (var i = 0; i < 46; i++)
            Stone(Between(6, 12), 1.15f, .4f);
    }

    /// <summary>
    /// Grey runs from 0, the ground's own colour, to 1, no colour at all.
    /// </summary>
    void Stone(float radius, float light, float grey)
    {
        var corners = 6 + _chance.Next(3);
        var turn = Between(0, MathF.Tau);
        using var shape = new SKPathBuilder();
        // Corners follow the angle around the centre, so the outline does not cross itself however
        // far each is pushed in or out. The factor .85 flattens the stone a little.
        shape.AddPoly([.. Enumerable.Range(0, corners).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(turn + i * MathF.Tau / corners);
            var away = radius * Between(.75f, 1.1f);
            return new SKPoint(sin * away, cos * away * .85f);
        })]);
        using var outline = shape.Detach();
        var color = Shade(_chance.NextSingle(), light * Between(.92f, 1.08f));
        // Each channel moves towards the mean of the three: (120, 90, 60) with grey .5 becomes
        // (105, 90, 75).
        var middle = (byte)((color.Red + color.Green + color.Blue) / 3);
        color = new((byte)float.Lerp(color.Red, middle, grey), (byte)float.Lerp(color.Green, middle, grey), (byte)float.Lerp(color.Blue, middle, grey));
        // The shape and colour are settled above, so wrapped copies match. The fill then hides the
        // inner half of the dark outline.
        Draw(Somewhere(), radius * 2, () =>
        {
            (_paint.Style, _paint.StrokeWidth, _paint.Color) = (SKPaintStyle.Stroke, radius * .3f + 1, Shade(.3f, .72f).WithAlpha(150)); // where it sinks in
            _canvas.DrawPath(outline, _paint);
            (_paint.Style, _paint.Color) = (SKPaintStyle.Fill, color);
            _canvas.DrawPath(outline, _paint);
        });
    }

    /// <summary>Ripples that wind and water left.</summary>
    void Sand()
    {
        _paint.Style = SKPaintStyle.Stroke;
        for (var i = 0; i < 44; i++)
        {
            // Ripples lie 512 / 44, about 11.6, pixels apart. The number of waves is a whole 1 to
            // 3, so the line ends at the height where it began and joins itself at the side edges.
            var (y, phase, high, slow) = (i * Side / 44f, Between(0, MathF.Tau), Between(3, 8), 1 + _chance.Next(3));
            (_paint.StrokeWidth, _paint.Color) = (Between(2.5f, 6), Shade(_chance.NextSingle(), i % 2 == 0 ? 1.07f : .92f).WithAlpha(120));
            using var wave = new SKPathBuilder();
            // Runs 8 pixels past both sides, which keeps the round line ends out of the picture.
            // Only the first x is negative, and it starts the path.
            for (var x = -8; x <= Side + 8; x += 8)
            {
                var at = new SKPoint(x, y + MathF.Sin(x * MathF.Tau * slow / Side + phase) * high);
                if (x < 0) wave.MoveTo(at);
                else wave.LineTo(at);
            }
            using var line = wave.Detach();
            // The wave already repeats sideways, so copies are needed only above and below.
            foreach (var up in (float[])[-Side, 0, Side])
            {
                _canvas.Save();
                _canvas.Translate(0, up);
                _canvas.DrawPath(line, _paint);
                _canvas.Restore();
            }
        }
        for (var i = 0; i < 130; i++)
            Stone(Between(1, 3.4f), Between(.85f, 1.1f), .2f);
    }

    /// <summary>Long boards, each of its own wood, that end at other places than those beside them.</summary>
    void Boards()
    {
        const int rows = 20, ends = 2;
        // Boards are 25.6 pixels wide and 256 long.
        const float width = (float)Side / rows, length = (float)Side / ends;
        for (var row = 0; row < rows; row++)
        {
            // Moves the joints by eighths of a board: rows 0 to 7 shift by 0, 160, 64, 224, 128,
            // 32, 192 and 96, then it repeats, so neighbouring rows never line up.
            var shift = row * 5 % 8 / 8f * length;
            for (var i = 0; i < ends; i++)
            {
                Piece(new(shift + i * length, row * width), new(length, width), Shade(_chance.NextSingle(), Between(.84f, 1.14f)), seam: 2.2f);
                for (var line = 0; line < 3; line++) // its grain
                {
                    // Rolled before Draw for the sake of the copies. Each line starts in the first
                    // half and ends in the second, 4 pixels clear of the edges.
                    var (y, from, to, color) = (Between(4, width - 4), Between(4, length * .5f), Between(length * .5f, length - 4), Shade(.2f, .8f).WithAlpha(70));
                    Draw(new(shift + i * length, row * width), length, () =>
                    {
                        (_paint.Style, _paint.StrokeWidth, _paint.Color) = (SKPaintStyle.Stroke, 1.4f, color);
                        _canvas.DrawLine(from, y, to, y, _paint);
                    });
                }
            }
        }
    }

    /// <summary>
    /// Cut stone: every second row begins half a slab further on; or light and dark ones take turns, with a small stone where they meet.
    /// Where many walk they are worn, and nearly alike.
    /// </summary>
    void Slabs(int rows, int inRow, bool isChequered = false, bool isWorn = false)
    {
        var size = new Vector2((float)Side / inRow, (float)Side / rows);
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < inRow; i++)
            {
                // Alternates along rows and columns. The chequered floor has 8 by 8 slabs, and
                // even counts keep the alternation going across the picture's edges.
                var isDark = isChequered && (row + i) % 2 == 0;
                var at = new SKPoint((isChequered ? 0 : row % 2 * size.X / 2) + i * size.X, row * size.Y);
                // Worn stone draws from narrower ranges of colour and light than plain slabs do,
                // so its pieces differ less.
                var color = isChequered ? Shade(isDark ? 0 : 1, Between(.9f, 1.06f)) : isWorn ? Shade(Between(.2f, .8f), Between(.92f, 1.07f)) : Shade(_chance.NextSingle(), Between(.86f, 1.12f));
                // The higher value for worn stone makes its seams lighter, and so shallower in the
                // relief.
                Piece(new(at.X, at.Y), size, color, seam: 2.6f, isWorn ? .64f : .5f);
                // About one slab in five cracks. Worn floors stop at the first test and use up no
                // random number here.
                if (!isWorn && _chance.Next(5) == 0)
                    Crack(at, size);
            }
        // Runs after all slabs, since a later slab would cover part of the stone on its corner.
        // With 8 in a row, i = 10 is column 2 of row 1, at (128, 64).
        for (var i = 0; isChequered && i < rows * inRow; i++)
            Draw(new(i % inRow * size.X, i / inRow * size.Y), size.X, () =>
            {
                (_paint.Style, _paint.Color) = (SKPaintStyle.Fill, Shade(0, .5f));
                _canvas.RotateDegrees(45);
                // The dark square is .26 of a slab wide and the light one .2, which leaves a seam
                // of .03 on each side.
                _canvas.DrawRect(size.X * -.13f, size.X * -.13f, size.X * .26f, size.X * .26f, _paint);
                _paint.Color = Shade(1, 1.25f);
                _canvas.DrawRect(size.X * -.1f, size.X * -.1f, size.X * .2f, size.X * .2f, _paint);
            });
    }

    /// <summary>Through a slab from one side to the other, where many feet have gone.</summary>
    void Crack(SKPoint at, Vector2 size)
    {
        using var way = new SKPathBuilder();
        way.MoveTo(size.X * Between(.2f, .8f), 1);
        // Quarters are exact in binary, so this adds just three bends, at .25, .5 and .75 of the
        // height.
        for (var down = .25f; down < 1; down += .25f)
            way.LineTo(size.X * Between(.25f, .75f), size.Y * down);
        way.LineTo(size.X * Between(.2f, .8f), size.Y - 1);
        using var line = way.Detach();
        // Uses the slab's own corner as origin, so the path, built once, wraps together with the
        // slab.
        Draw(at, Math.Max(size.X, size.Y), () =>
        {
            (_paint.Style, _paint.StrokeWidth, _paint.Color) = (SKPaintStyle.Stroke, 1.6f, Shade(0, .55f).WithAlpha(190));
            _canvas.DrawPath(line, _paint);
        });
    }

    /// <summary>One piece of a floor, with the dark seam around it and light on the edge towards the lamps.</summary>
    void Piece(Vector2 at, Vector2 size, SKColor color, float seam, float dark = .5f) => Draw(new(at.X, at.Y), Math.Max(size.X, size.Y), () =>
    {
        (_paint.Style, _paint.Color) = (SKPaintStyle.Fill, Shade(0, dark));
        // Three layers, each covering most of the last: the seam colour fills the whole piece, so
        // neighbours with a seam of 2.6 show 1.3 each.
        _canvas.DrawRect(0, 0, size.X, size.Y, _paint);
        // A darker seam gets a brighter edge: .5 gives 1.2, and .64 gives 1.144.
        _paint.Color = Shade(1, 1.4f - .4f * dark);
        _canvas.DrawRect(seam / 2, seam / 2, size.X - seam, size.Y - seam, _paint);
        _paint.Color = color;
        // Starts 1.5 pixels lower than the light layer, which leaves that layer visible as a strip
        // along the top.
        _canvas.DrawRect(seam / 2, seam / 2 + 1.5f, size.X - seam, size.Y - seam - 1.5f, _paint);
    });

    /// <summary>Broken plates in layers, each tilted its own way, with few cracks between them.</summary>
    void Rock()
    {
        const int cells = 7;
        const float cell = (float)Side / cells;
        // One plate centre per cell, kept off the cell's borders. All random values are drawn here
        // because Random must not be shared by the parallel rows below.
        var plates = Enumerable.Range(0, cells * cells).Select(_ => (Place: new Vector2(Between(.1f, .9f), Between(.1f, .9f)), Tilt: new Vector2(Between(-1, 1), Between(-1, 1)), Hue: _chance.NextSingle())).ToArray();
        var pixels = _picture.Pixels;
        // Each row writes only its own pixels and reads the finished plates, so no lock is needed.
        // The base from the constructor is overwritten entirely.
        Parallel.For(0, Side, y =>
        {
            for (var x = 0; x < Side; x++)
            {
                var (nearest, second, light, hue) = (float.MaxValue, float.MaxValue, 1f, 0f);
                // Looks at the pixel's own cell and its eight neighbours for the two closest
                // centres.
                for (var row = (int)(y / cell) - 1; row <= (int)(y / cell) + 1; row++)
                    for (var column = (int)(x / cell) - 1; column <= (int)(x / cell) + 1; column++)
                    {
                        // The index wraps, so row -1 reads row 6, while the position below keeps
                        // the unwrapped row. That makes plates continue over the edge.
                        var plate = plates[(row + cells) % cells * cells + (column + cells) % cells];
                        var way = new Vector2(x, y) - (new Vector2(column, row) + plate.Place) * cell;
                        // Vertical distance counts extra: 10 pixels sideways are 10, but 10 down
                        // are 26. Plates thus come out wider than tall, like layers.
                        var far = MathF.Abs(way.Y) * 1.6f + way.Length();
                        // The right side is read before anything is assigned, so the old nearest
                        // becomes the second. Light varies with the tilt across the plate and with
                        // its hue.
                        if (far < nearest)
                            (second, nearest, light, hue) = (nearest, far, 1 + Vector2.Dot(way, plate.Tilt) / cell * .1f + (plate.Hue - .5f) * .12f, plate.Hue);
                        else
                            second = MathF.Min(second, far);
                    }
                // Where two plates are equally far this is 0 and the light drops to .86; a gap of
                // 3 gives .93, and from 6 on there is no darkening.
                var crack = Math.Clamp((second - nearest) / 6, 0, 1);
                pixels[y * Side + x] = Shade(hue, light * float.Lerp(.86f, 1, crack));
            }
        });
        // Written back before the stones, which are drawn through the canvas on top of it.
        _picture.Pixels = pixels;
        for (var i = 0; i < 160; i++)
            Stone(Between(1, 3), .95f, .3f);
    }

    /// <summary>What is lighter stands higher: the paint above follows that.</summary>
    (byte[] Picture, byte[] Relief) Finish(float steepness)
    {
        var pixels = _picture.Pixels;
        // Weighted brightness; the weights add up to 1, so heights lie between 0 and 1.
        var heights = Array.ConvertAll(pixels, static p => (p.Red * .3f + p.Green * .59f + p.Blue * .11f) / 255);
        // Softening first keeps single-pixel noise from turning into steep slopes.
        heights = Softened(heights);
        // The divisions below rely on high being above low.
        var (low, high) = (heights.Min(), heights.Max());
        var slopes = new SKColor[pixels.Length];
        for (var i = 0; i < pixels.Length; i++)
        {
            var (x, y) = (i % Side, i / Side);
            // Neighbours wrap around the edges, so the relief is as seamless as the picture.
            float At(int dx, int dy) => heights[(y + dy + Side) % Side * Side + (x + dx + Side) % Side];
            // Dividing by the range makes the relief depend on the kind and not on how much the
            // two colours contrast.
            var scale = steepness / (high - low);
            // The normal leans away from the higher side: ground that rises to the right gives a
            // negative X.
            var normal = Vector3.Normalize(new((At(-1, 0) - At(1, 0)) * scale, (At(0, 1) - At(0, -1)) * scale, 1)); // rows go down, v goes up
            // Maps -1 to 1 onto bytes; flat ground becomes 127, 127, 255.
            slopes[i] = new(Byte(normal.X * .5f + .5f), Byte(normal.Y * .5f + .5f), Byte(normal.Z * .5f + .5f));
            // Stretches the heights over the full alpha range: the lowest place gets 64, one
            // halfway 159 and the highest 255.
            pixels[i] = pixels[i].WithAlpha((byte)(LowestAlpha + (heights[i] - low) / (high - low) * (255 - LowestAlpha)));
        }
        return (TextureRecipe.ToPng(pixels, Side), TextureRecipe.ToPng(slopes, Side));
    }

    static float[] Softened(float[] heights)
    {
        // A separate array, so that averages already made do not feed into their neighbours.
        var soft = new float[heights.Length];
        for (var i = 0; i < heights.Length; i++)
        {
            var (x, y) = (i % Side, i / Side);
            for (var dy = -1; dy <= 1; dy++)
                for (var dx = -1; dx <= 1; dx++)
                    soft[i] += heights[(y + dy + Side) % Side * Side + (x + dx + Side) % Side] / 9;
        }
        return soft;
    }
}
