/*
 * Turns a tree of elements into a bitmap by walking it once, parents before children and earlier
 * siblings beneath later ones. Paint prepares the canvas, and Draw calls itself for what a group
 * holds, handing down two things: the space, a rectangle from which missing sizes and the pivot of
 * turns are derived, and the look. For a single shape, Outline or Word gives the geometry and
 * Shade the colours. The canvas carries the transformations, so each Save and SaveLayer needs its
 * Restore. Attributes have to be taken before the CheckAllRead that ends Draw.
 */
using SkiaSharp;
using Color = Vela.Engine.Color;

namespace Vela.Content.Kinds;

/// <summary>
/// Draws the shapes of a picture, in pixels from the upper left corner: <c>box</c>, <c>circle</c>, <c>poly</c>,
/// <c>path</c> (as in SVG), <c>word</c>, and <c>group</c>, which hands its <c>fill</c>, <c>stroke</c> and <c>line</c> on
/// to what it holds; <c>view="24"</c> draws what was made for 24 by 24 pixels into its <c>area</c>.
/// A fill is a colour, two colours from top to bottom, or "radial" and two colours from the middle out.
/// </summary>
static class Painter
{
    /// <summary>
    /// A new kind needs a branch in Outline too: one unknown there yields an empty outline, and
    /// nothing is drawn.
    /// </summary>
    public static readonly string[] Shapes = ["group", "box", "circle", "poly", "path", "word"];

    /// <summary>
    /// What children inherit unless they name their own. Opacity and blur are left out, because a
    /// group applies them to its finished layer; handed on as well, they would count twice.
    /// </summary>
    readonly record struct Look(string Fill, string Stroke, float Line);

    /// <param name="density">How many pixels there are for each that the picture counts.</param>
    public static SKBitmap Paint(Element picture, int width, int height, int density = 1)
    {
        var bitmap = new SKBitmap(new SKImageInfo(width * density, height * density, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        // Shapes keep counting in the picture's own pixels: at density 2, a box 10 wide covers 20
        // pixels of the bitmap. The caller owns the bitmap.
        canvas.Scale(density);
        foreach (var shape in picture.Children)
            Draw(canvas, shape, SKRect.Create(width, height), new("none", "none", 1));
        return bitmap;
    }

    static void Draw(SKCanvas canvas, Element shape, SKRect space, Look look)
    {
        look = new(shape.Take("fill", look.Fill), shape.Take("stroke", look.Stroke), shape.Take("line", look.Line));
        canvas.Save();
        // The last transformation set acts first on the points, so a shape is grown, then turned,
        // then moved. The pivot is the middle of the space, not of the shape: a small box in a
        // corner swings around the whole picture unless its group has an area of its own.
        if (shape.Take("at", 2, []) is [var x, var y])
            canvas.Translate(x, y);
        if (shape.Take("turn", 0f) is not 0 and var angle)
            canvas.RotateDegrees(angle, space.MidX, space.MidY);
        if (shape.Take("grow", 2, []) is [var growX, var growY])
            canvas.Scale(growX, growY, space.MidX, space.MidY);
        var opacity = shape.Take("opacity", 1f);
        var blur = shape.Take("blur", 0f);
        if (shape.Kind == "group")
        {
            // Without a view, the area only gives children their default size and pivot;
            // coordinates they write out still count from the outer origin.
            var area = shape.Take("area", 4, []) is [var left, var top, var wide, var high] ? SKRect.Create(left, top, wide, high) : space;
            if (shape.Take("view", 2, []) is [var viewX, var viewY])
            {
                // With area 10 20 48 48 and view 24 24 the scale is 2, so a child's point 12 12
                // lands on 34 44. From here on the space starts at 0 0, as the corner is already
                // in the translation.
                canvas.Translate(area.Left, area.Top);
                canvas.Scale(area.Width / viewX, area.Height / viewY);
                area = SKRect.Create(viewX, viewY);
            }
            // The group is drawn whole into a layer and faded once, so children that overlap don't
            // show through each other. Groups within groups multiply: .5 in .5 leaves a quarter.
            using var layer = opacity < 1 || blur > 0 ? new SKPaint { Color = SKColors.White.WithAlpha((byte)(opacity * 255)) } : null;
            using var soft = blur > 0 ? SKImageFilter.CreateBlur(blur, blur) : null;
            if (layer is not null)
            {
                layer.ImageFilter = soft;
                canvas.SaveLayer(layer);
            }
            foreach (var child in shape.Children)
                Draw(canvas, child, area, look);
            if (layer is not null)
                canvas.Restore();
        }
        else
        {
            using var path = Outline(shape, space);
            using var paint = new SKPaint { IsAntialias = true, StrokeWidth = look.Line, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
            using var soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
            paint.MaskFilter = soft;
            if (shape.Kind == "word") // its edge lies behind: in front it would eat thin letters
                Fill(look.Stroke, SKPaintStyle.Stroke);
            Fill(look.Fill, SKPaintStyle.Fill);
            if (shape.Kind != "word")
                Fill(look.Stroke, SKPaintStyle.Stroke);

            void Fill(string colors, SKPaintStyle style)
            {
                if (colors == "none")
                    return;
                paint.Style = style;
                // The gradient spans the bounds of the outline, without the width of the line, so
                // fill and stroke of a shape shade alike.
                using var shader = Shade(paint, colors, path.Bounds, opacity, shape);
                canvas.DrawPath(path, paint);
            }
        }
        canvas.Restore();
        shape.CheckAllRead();
    }

    static SKShader? Shade(SKPaint paint, string fill, SKRect area, float opacity, Element shape)
    {
        var words = fill.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var radial = words is ["radial", ..];
        var colors = words.Skip(radial ? 1 : 0).Select(word =>
        {
            if (!Color.TryParse(word, out var c))
                throw shape.Error($"\"{word}\" is no colour");
            return new SKColor((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255), (byte)(c.A * opacity * 255));
        }).ToArray();
        // Both colour and shader are set on each call, since fill and stroke share one paint: a
        // plain stroke after a gradient fill must clear the shader. A gradient carries opacity in
        // its own colours, hence the opaque white here.
        paint.Color = colors.Length == 1 ? colors[0] : SKColors.White;
        return paint.Shader = colors.Length < 2 ? null : radial
            ? SKShader.CreateRadialGradient(new(area.MidX, area.MidY), Math.Max(area.Width, area.Height) / 2, colors, SKShaderTileMode.Clamp)
            : SKShader.CreateLinearGradient(new(0, area.Top), new(0, area.Bottom), colors, SKShaderTileMode.Clamp);
    }

    /// <summary>
    /// The caller disposes of the path it gets.
    /// </summary>
    static SKPath Outline(Element shape, SKRect space)
    {
        if (shape.Kind == "path")
            return SKPath.ParseSvgPathData(shape.Take("d", "")) ?? throw shape.Error("its path can't be read");
        if (shape.Kind == "word")
            return Word(shape, space);
        using var path = new SKPathBuilder();
        switch (shape.Kind)
        {
            case "box":
                var box = shape.Take("area", 4, []) is [var x, var y, var w, var h] ? SKRect.Create(x, y, w, h) : space;
                var inset = shape.Take("inset", 0f);
                box.Inflate(-inset, -inset);
                // A cut takes precedence, and the radius is then not even taken. Box 0 0 100 40
                // with cut 10 starts at 10 0, goes to 90 0, then 100 10, and so on around.
                var cut = shape.Take("cut", 0f);
                if (cut > 0)
                    path.AddPoly([new(box.Left + cut, box.Top), new(box.Right - cut, box.Top), new(box.Right, box.Top + cut), new(box.Right, box.Bottom - cut),
                        new(box.Right - cut, box.Bottom), new(box.Left + cut, box.Bottom), new(box.Left, box.Bottom - cut), new(box.Left, box.Top + cut)]);
                else
                    path.AddRoundRect(new SKRoundRect(box, shape.Take("radius", 0f)));
                break;
            case "circle":
                var middle = shape.Take("center", 2, [space.MidX, space.MidY]);
                // The inset only shrinks the usual radius: a space of 40 by 30 with inset 3 gives
                // 12. It is taken even when a radius is given, but then changes nothing.
                path.AddCircle(middle[0], middle[1], shape.Take("radius", Math.Min(space.Width, space.Height) / 2 - shape.Take("inset", 0f)));
                break;
            case "poly":
                var points = shape.Take("points", 0, []);
                // The numbers are pairs of x and y, so their count must be even. Any value of
                // "open" leaves the line open.
                path.AddPoly([.. points.Chunk(2).Select(static p => new SKPoint(p[0], p[1]))], shape.Take("open") is null);
                break;
        }
        return path.Detach();
    }

    const string UsualFamily = "Noto Sans CJK SC";

    static SKPath Word(Element shape, SKRect space)
    {
        var text = shape.Take("text", "");
        var style = shape.Take("bold") is null ? SKFontStyle.Normal : SKFontStyle.Bold;
        // The first letter alone decides whether the family will do; ConvertToUtf32 also reads
        // letters made of two chars. Empty text is tested with an "a".
        var letter = text.Length > 0 ? char.ConvertToUtf32(text, 0) : 'a';
        using var font = new SKFont(SKFontManager.Default.MatchFamily(shape.Take("family", UsualFamily), style), shape.Take("height", space.Height * .7f));
        if (!font.ContainsGlyph(letter))
            font.Typeface = SKFontManager.Default.MatchCharacter(null, style, null, letter);
        using var path = font.GetTextPath(text);
        var bounds = path.Bounds;
        var moved = new SKPath(path);
        // Centres the outline itself rather than its baseline, so words with and without
        // descenders sit at different baselines.
        moved.Transform(SKMatrix.CreateTranslation(space.MidX - bounds.MidX, space.MidY - bounds.MidY));
        return moved;
    }
}
