/*
 * Renders a model in software, without a graphics device, into a bitmap. The constructors turn the
 * figure to face the view and let Add gather its coloured triangles, plus the head points that
 * decide the framing. Draw then frames, lights and rasterises them at four times the size, and the
 * private canvas Paint shrinks the result over a dark rim of itself. The turn and the lowest head
 * height have to be set before Add, since it uses both at once. Depth runs along Z after the turn,
 * and smaller is nearer.
 */
using SkiaSharp;
using Vela.Engine;
using Color = Vela.Engine.Color;

namespace Vela.Content.Kinds;

/// <summary>Draws the face of a model as stages show it: half turned, lit from above. Of one without a head it draws the whole.</summary>
sealed class FacePainter
{
    /// <summary>How much finer than the sprite it is drawn first.</summary>
    const int Finer = 4;
    /// <summary>How far a face may reach across its round, and how wide its dark rim is.</summary>
    const float Filled = .84f, Rim = 1.3f;

    /// <summary>Half turned; beasts that are long stand more sideways.</summary>
    public const float HalfTurned = 160;
    /// <summary>Seen from so many degrees above.</summary>
    public const float LittleAbove = 6;

    /// <summary>Where people have their heads, in metres, and how far a neck reaches below: a braid or a beard that hangs lower makes no face smaller.</summary>
    const float HeadHeight = 1.57f, NeckLength = .2f;

    /// <summary>
    /// Points from the figure towards the light; negative Z is the viewer's side, so the light
    /// comes from above and in front.
    /// </summary>
    static readonly Vector3 Light = Vector3.Normalize(new(-.55f, .75f, -.6f));

    readonly List<(Vector3 A, Vector3 B, Vector3 C, Color Color)> _triangles = [];
    /// <summary>
    /// Turned points that set only the frame. If it is empty, Draw frames by the triangles, which
    /// is how whole figures are painted.
    /// </summary>
    readonly List<Vector3> _head = [];
    readonly Quaternion _turn;
    /// <summary>
    /// The starting value lets head points of any height count, as for beasts.
    /// </summary>
    float _lowest = float.MinValue;

    /// <summary>
    /// The right-hand factor of a quaternion product acts first: the figure turns on its own axis
    /// and is then tilted.
    /// </summary>
    FacePainter(float turn, float above = LittleAbove) => _turn = Rotation.FromEuler(-above, 0, 0) * Rotation.FromEuler(0, turn, 0);

    /// <summary>Something to wear, without anybody in it.</summary>
    FacePainter(Mesh worn, float turn) : this(turn) => Add(worn, Matrix4x4.Identity, new bool[worn.BindPoses.Length]);

    FacePainter(SceneObject template, float turn = HalfTurned, float above = LittleAbove) : this(turn, above)
    {
        // Set before the meshes are added below, because Add compares each head vertex with it.
        if (template.transform.FindDeep("Bip001 L Clavicle") is not null && template.transform.FindDeep("Bip001 Head") is { } head) // beasts have none
            _lowest = head.position.Y - NeckLength;
        var renderers = new List<Renderer>();
        template.GetAll(renderers, children: true, inactive: true);
        // Skinned meshes take one flag per bone and no further placing; rigid ones are placed by
        // their transform and need a single flag.
        foreach (var renderer in renderers)
            if (renderer is SkinnedMeshRenderer { mesh: { } skin } worn)
                Add(skin, Matrix4x4.Identity, [.. worn.bones.Select(IsOfHead)], [.. worn.bones.Select(static b => b?.name.EndsWith("Folded", StringComparison.Ordinal) == true)]);
            else if (renderer is MeshRenderer { mesh: { } mesh })
                Add(mesh, renderer.transform.LocalToWorld, [IsOfHead(renderer.transform)]);
    }

    /// <summary>
    /// Climbs the parents, so a bone that hangs below the head, such as a jaw or hair, counts as
    /// head too.
    /// </summary>
    static bool IsOfHead(Transform? part)
    {
        while (part is not null && !part.name.EndsWith("Head", StringComparison.Ordinal))
            part = part.parent;
        return part is not null;
    }

    /// <param name="areFolded">Which bones hold wings as they are worn folded: pictures show them open.</param>
    void Add(Mesh mesh, Matrix4x4 place, bool[] areOfHead, bool[]? areFolded = null)
    {
        var positions = mesh.Positions.Items;
        var colors = mesh.Colors.Items;
        var bones = mesh.BoneWeights.Items;
        var turned = new Vector3[positions.Length];
        for (var i = 0; i < turned.Length; i++)
        {
            // The height is compared before the turn, because the tilt would mix depth into it.
            var standing = Vector3.Transform(positions[i], place);
            turned[i] = Vector3.Transform(standing, _turn);
            // Only the first bone of a vertex decides; a mesh without weights uses flag 0.
            if (areOfHead[bones.Length > 0 ? bones[i].Bone0 : 0] && standing.Y > _lowest)
                _head.Add(turned[i]);
        }
        for (var part = 0; part < mesh.SubMeshCount; part++)
        {
            var corners = mesh.Triangles(part);
            for (var i = 0; i + 2 < corners.Length; i += 3)
            {
                var (a, b, c) = ((int)corners[i], (int)corners[i + 1], (int)corners[i + 2]);
                // The first corner speaks for the whole triangle.
                if (areFolded is not null && bones.Length > 0 && areFolded[bones[a].Bone0])
                    continue;
                // Each triangle gets one flat colour, the mean of its corners.
                _triangles.Add((turned[a], turned[b], turned[c], colors.Length == 0 ? Color.White : (ColorOf(colors[a]) + ColorOf(colors[b]) + ColorOf(colors[c])) * (1 / 3f)));
            }
        }
    }

    /// <summary>
    /// The lowest byte comes first and the top byte is ignored: 0x80FF4020 gives 32, 64, 255.
    /// </summary>
    static Color ColorOf(uint packed) => Color.FromBytes(packed & 255, packed >> 8 & 255, packed >> 16 & 255);

    /// <summary>Fills a round sprite with a face.</summary>
    public static void Paint(SKBitmap sprite, SceneObject template) => Paint(sprite, new FacePainter(template));

    /// <param name="bust">A head, and what else is seen of somebody.</param>
    public static void Paint(SKBitmap sprite, Element bust)
    {
        var figure = new ModelMesh();
        // The first child gets bone 0, which the flags below mark as head; the others share bone 1
        // and are drawn without affecting the frame.
        for (var i = 0; i < bust.Children.Count; i++)
            figure.Add(bust.Children[i], Matrix4x4.Identity, bone: Math.Min(i, 1));
        // Nothing below 1.57 - 0.2 = 1.37 metres counts towards the frame.
        var face = new FacePainter(HalfTurned) { _lowest = HeadHeight - NeckLength };
        face.Add(figure.ToMesh(null), Matrix4x4.Identity, [true, false]);
        Paint(sprite, face);
    }

    static void Paint(SKBitmap sprite, FacePainter face)
    {
        // The circle sits in the largest centred square: a sprite of 100 by 80 gives side 80, left
        // 10 and top 0.
        var side = Math.Min(sprite.Width, sprite.Height);
        using var canvas = new SKCanvas(sprite);
        using var round = new SKPathBuilder();
        round.AddCircle(sprite.Width / 2f, sprite.Height / 2f, side / 2f);
        using var clip = round.Detach();
        canvas.ClipPath(clip, antialias: true);
        Paint(canvas, face, (sprite.Width - side) / 2f, (sprite.Height - side) / 2f, side);
    }

    /// <summary>Puts a whole figure into a picture.</summary>
    /// <param name="at">Left, top and side of a square that it fills, in pixels.</param>
    public static void Paint(SKBitmap picture, SceneObject template, float[] at, float turn = HalfTurned, float above = LittleAbove) => Paint(picture, new FacePainter(template, turn, above), at);

    public static void Paint(SKBitmap picture, Mesh worn, float[] at, float turn = HalfTurned) => Paint(picture, new FacePainter(worn, turn), at);

    static void Paint(SKBitmap picture, FacePainter figure, float[] at)
    {
        // Without head points Draw frames the whole figure.
        figure._head.Clear();
        using var canvas = new SKCanvas(picture);
        Paint(canvas, figure, at[0], at[1], (int)at[2]);
    }

    static void Paint(SKCanvas canvas, FacePainter face, float left, float top, int side)
    {
        using var drawn = face.Draw(side * Finer);
        using var picture = SKImage.FromBitmap(drawn);
        // SrcIn keeps the drawing's alpha but replaces its colours, which makes a dark silhouette.
        using var ink = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(new(0x14, 0x0F, 0x18), SKBlendMode.SrcIn) };
        // Twelve silhouettes, 30 degrees apart and 2.6 pixels out, form the rim. The coloured
        // picture has to come last to cover their middle.
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 12f * MathF.Tau);
            Put(cos * Rim * 2, sin * Rim * 2, ink);
        }
        Put(0, 0, null);

        // Shrinking with mipmaps smooths the hard edges that Fill leaves.
        void Put(float x, float y, SKPaint? paint) =>
            canvas.DrawImage(picture, SKRect.Create(left + x, top + y, side, side), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }

    SKBitmap Draw(int side)
    {
        // The box starts from shown[0], so at least one point is needed.
        var shown = _head.Count > 0 ? _head : [.. _triangles.SelectMany(static t => new[] { t.A, t.B, t.C })];
        var box = shown.Aggregate(new Bounds(shown[0], shown[0]), static (all, p) => all.With(p));
        // The longer side of the box fills .84 of the picture: at side 400 a head .3 wide gets 336
        // / .3 = 1120 pixels per unit. Triangles outside the box are drawn too, as far as the
        // picture reaches.
        var scale = side * Filled / MathF.Max(box.Size.X, box.Size.Y);
        // Y is flipped because rows go down; Z is kept for the depth test.
        Vector3 OnPicture(Vector3 p) => new(side / 2f + (p.X - box.Center.X) * scale, side / 2f - (p.Y - box.Center.Y) * scale, p.Z);
        var (pixels, depths) = (new SKColor[side * side], new float[side * side]);
        Array.Fill(depths, float.MaxValue);
        foreach (var (a, b, c, color) in _triangles)
        {
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            // A normal that points away is flipped towards the viewer, so winding does not matter.
            // Brightness runs from .66 to 1.12, and Byte clamps what exceeds white.
            var lit = color * (.66f + .46f * MathF.Max(0, Vector3.Dot(normal.Z > 0 ? -normal : normal, Light)));
            Fill(OnPicture(a), OnPicture(b), OnPicture(c), new(Byte(lit.R), Byte(lit.G), Byte(lit.B)), pixels, depths, side);
        }
        // Pixels that no triangle covered keep alpha 0, which gives the silhouette its shape.
        return new(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Unpremul)) { Pixels = pixels };

        static byte Byte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);
    }

    /// <summary>Fills a triangle where nothing nearer lies.</summary>
    static void Fill(Vector3 a, Vector3 b, Vector3 c, SKColor color, SKColor[] pixels, float[] depths, int side)
    {
        // Twice the signed area. Its sign cancels out in the weights below, so both windings fill;
        // slivers are skipped before they are divided by.
        var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        if (MathF.Abs(area) < 1e-4f)
            return;
        // Clamping to the picture keeps the array indices valid; a triangle wholly outside leaves
        // an empty loop.
        var (left, right) = (Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))), Math.Min(side - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)) + 1));
        var (top, bottom) = (Math.Max(0, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y))), Math.Min(side - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) + 1));
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                // Weights of b and c at the pixel's centre. With a (0,0), b (4,0), c (0,4), pixel
                // (1,0) gives .375 and .125: both positive with a sum up to 1, so it lies inside.
                var ofB = ((x + .5f - a.X) * (c.Y - a.Y) - (y + .5f - a.Y) * (c.X - a.X)) / area;
                var ofC = ((b.X - a.X) * (y + .5f - a.Y) - (b.Y - a.Y) * (x + .5f - a.X)) / area;
                var depth = a.Z + (b.Z - a.Z) * ofB + (c.Z - a.Z) * ofC;
                // At equal depth the triangle drawn first stays.
                if (ofB < 0 || ofC < 0 || ofB + ofC > 1 || depth >= depths[y * side + x])
                    continue;
                (depths[y * side + x], pixels[y * side + x]) = (depth, color);
            }
    }
}
