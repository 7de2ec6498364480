/*
 * Keeps coloured line segments in one static list and draws them all through a single renderer,
 * which the first Draw call creates on its own scene object. Later calls only append. Write drops
 * expired lines, then fills one object record for each that is left.
 */
namespace Vela.Engine;

/// <summary>Lines in the world for those who look for faults, shown over everything else.</summary>
public sealed class DebugLines : Renderer
{
    static readonly List<(Vector3 From, Vector3 To, Color Color, float Until)> Lines = [];
    static DebugLines? _shown;

    /// <summary>Shows a line for one frame, or for so many game seconds.</summary>
    public static void Draw(Vector3 from, Vector3 to, Color color, float seconds = 0)
    {
        if (_shown == null)
        {
            _shown = new SceneObject("Debug lines").Add<DebugLines>();
            _shown.sharedMaterial = new("Debug/Lines");
            Lines.Clear();
        }
        Lines.Add((from, to, color, Clock.Time + seconds));
    }

    /// <summary>The edges of a box.</summary>
    public static void Draw(Bounds box, Color color, float seconds = 0)
    {
        // The two bits of i pick the sides: i = 1 gives a = Max and b = Min, so its X edge runs at
        // the highest Y and lowest Z. Four rounds of three make 12 edges.
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = ((i & 1) == 0 ? box.Min : box.Max, (i & 2) == 0 ? box.Min : box.Max);
            Draw(new(box.Min.X, a.Y, b.Z), new(box.Max.X, a.Y, b.Z), color, seconds);
            Draw(new(a.X, box.Min.Y, b.Z), new(a.X, box.Max.Y, b.Z), color, seconds);
            Draw(new(a.X, b.Y, box.Min.Z), new(a.X, b.Y, box.Max.Z), color, seconds);
        }
    }

    internal override MeshKind Kind => MeshKind.Particles;
    internal override Mesh? DrawnMesh => Lines.Count > 0 ? Shapes.Quad : null;
    /// <summary>
    /// So wide that DrawQueue's frustum test doesn't cull the lines.
    /// </summary>
    public override Bounds bounds => new(new(-1e6f), new(1e6f));

    internal override int Write(DrawLists lists, Material material)
    {
        // Must precede the next step, which reserves one record per line. With 0 seconds a line
        // lasts until Clock.Time moves on.
        Lines.RemoveAll(static line => line.Until < Clock.Time);
        var records = lists.Objects.Add(Lines.Count);
        var eye = Camera.Main?.transform.position ?? default;
        for (var i = 0; i < records.Length; i++)
        {
            var (from, to, color, _) = Lines[i];
            var middle = (from + to) / 2;
            // Grows with distance from the main camera: .03 at 10 units, never below .005.
            var width = Math.Max(Vector3.Distance(middle, eye) * .003f, .005f);
            records[i] = new() { Color = color, Values = Vector4.One, Extra = new(float.MaxValue) };
            records[i].Place.X = new(middle, width);
            records[i].Place.Y = new(to - from, 1 / width); // drawn out along its way
            records[i].Place.Z = new(0, 0, 1, 1);
        }
        return records.Length;
    }
}
