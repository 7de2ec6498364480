/*
 * Shows the brush in the scene as a mesh that follows the ground, with a ring of debug lines
 * around it. Draw makes the object on first use, then sets the brush's picture and has Shape fit
 * the mesh to the current place and size. Nothing follows the brush by itself, so Draw has to be
 * called again after it moves or the ground changes.
 */
namespace Vela.Client;

public sealed partial class Brush // how it is seen: its shape lies on the ground, within a ring
{
    const int MostSquares = 32, RingParts = 40;

    static readonly Color Ring = new(1, .8f, .3f);

    /// <summary>None before it was drawn.</summary>
    public SceneObject? previewProjector { get; private set; }

    /// <summary>Lays it onto the ground where it is now.</summary>
    public void Draw()
    {
        if (GameScene.mainScene?.terrainData is not { } ground)
            return;
        // Made anew if there is none yet or if the old one was destroyed.
        if (previewProjector.Alive() is not { } shown)
        {
            previewProjector = shown = new("Brush");
            var renderer = shown.Add<MeshRenderer>();
            (renderer.mesh, renderer.castsShadows, renderer.receivesShadows, renderer.sharedMaterial) = (new(), false, false, new("Editor/Brush"));
        }
        setBrushVisible(true);
        shown.Get<MeshRenderer>()!.sharedMaterial!.SetTexture("_ShadowTex", m_Brush);
        Shape(shown.Get<MeshRenderer>()!.mesh!, ground);
        for (var i = 0; i < RingParts; i++)
            DebugLines.Draw(OnRing(i), OnRing(i + 1), Ring);

        Vector3 OnRing(int i)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / RingParts);
            var at = place + new Vector3(sin, 0, cos) * (size / 2f);
            // Lifted a little, so that the ground does not cover the line.
            return at with { Y = ground.GetHeightInWorld(at) + .15f };
        }
    }

    void Shape(Mesh mesh, TerrainData ground)
    {
        // At most 32 squares a side: a brush of 64 metres has corners 2 metres apart.
        var squares = Math.Min(size, MostSquares);
        var corners = (squares + 1) * (squares + 1);
        // Heights change with each call, but uv and triangles depend only on the number of
        // squares, so they are written only when that changes.
        var isNew = mesh.Positions.Count != corners;
        var positions = mesh.Positions.Write(corners);
        for (var i = 0; i < corners; i++)
        {
            var at = place + new Vector3(i % (squares + 1) / (float)squares - .5f, 0, i / (squares + 1) / (float)squares - .5f) * size;
            positions[i] = at with { Y = ground.GetHeightInWorld(at) };
        }
        if (!isNew)
            return;
        var uv = mesh.Uv.Write(corners);
        for (var i = 0; i < corners; i++)
            uv[i] = new Vector2(i % (squares + 1), i / (squares + 1)) / squares;
        var triangles = mesh.WriteTriangles(squares * squares * 6);
        for (var i = 0; i < squares * squares; i++)
        {
            // With 2 squares a side there are 3 corners a row: square 3 starts at corner 4, has 7
            // above it, and gives the triangles 4, 7, 8 and 4, 8, 5.
            var corner = (uint)(i / squares * (squares + 1) + i % squares);
            var above = corner + (uint)squares + 1;
            ((uint[])[corner, above, above + 1, corner, above + 1, corner + 1]).CopyTo(triangles[(i * 6)..]);
        }
    }

    public void setBrushVisible(bool visible)
    {
        if (previewProjector.Alive() is { } shown && shown.activeSelf != visible)
            shown.SetActive(visible);
    }

    public void Dispose()
    {
        // Draw made the material and mesh for this brush alone, so they go with it. The picture is
        // only let go, not destroyed.
        if (previewProjector.Alive()?.Get<MeshRenderer>() is { } renderer)
        {
            EngineObject.DestroyNow(renderer.sharedMaterial);
            EngineObject.DestroyNow(renderer.mesh);
        }
        EngineObject.DestroyNow(previewProjector);
        (previewProjector, m_Brush) = (null, null);
    }
}
