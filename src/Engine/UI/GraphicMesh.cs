using System.Buffers;
using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>A corner of what an interface object draws. Texture coordinates grow upward from the lower left of the picture.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct GraphicVertex
{
    public Vector3 position;
    public Color color;
    public Vector2 uv0, uv1;
    public Vector3 normal;
}

/// <summary>What an interface object draws: four-cornered pieces, each with its corners in turn.</summary>
public sealed class GraphicMesh
{
    const int InQuad = 4;

    GraphicVertex[] _vertices = [];
    /// <summary>Its own room, for a single piece.</summary>
    GraphicVertex[]? _single;

    public int Count { get; private set; }

    /// <summary>All corners, to be read and changed in place.</summary>
    public Span<GraphicVertex> Vertices => _vertices.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Four new corners, to be filled.</summary>
    public Span<GraphicVertex> AddQuad()
    {
        if (Count + InQuad > _vertices.Length)
            Grow();
        Count += InQuad;
        return _vertices.AsSpan(Count - InQuad, InQuad);
    }

    /// <summary>Most draw a single piece. Texts borrow their room: numbers of hits come and go many times a second.</summary>
    void Grow()
    {
        var room = _vertices.Length == 0 ? _single ??= new GraphicVertex[InQuad] : ArrayPool<GraphicVertex>.Shared.Rent(_vertices.Length * 2);
        Vertices.CopyTo(room);
        GiveBack();
        _vertices = room;
    }

    void GiveBack()
    {
        if (_vertices.Length > InQuad)
            ArrayPool<GraphicVertex>.Shared.Return(_vertices);
    }

    /// <summary>Empty, and without the room that it borrowed.</summary>
    internal void Release()
    {
        GiveBack();
        (Count, _vertices) = (0, []);
    }

    public void AddTriangle(in GraphicVertex a, in GraphicVertex b, in GraphicVertex c)
    {
        var quad = AddQuad();
        (quad[0], quad[1], quad[2], quad[3]) = (a, b, c, c);
    }

    /// <summary>Adds the corners of all triangles to a list, three for each.</summary>
    public void GetTriangles(List<GraphicVertex> into)
    {
        for (var i = 0; i < Count; i += 4)
        {
            var (a, b, c, d) = (_vertices[i], _vertices[i + 1], _vertices[i + 2], _vertices[i + 3]);
            into.Add(a);
            into.Add(b);
            into.Add(c);
            if (c.position == d.position)
                continue;
            into.Add(c);
            into.Add(d);
            into.Add(a);
        }
    }

    /// <summary>Draws these triangles instead, three corners for each.</summary>
    public void SetTriangles(List<GraphicVertex> triangles)
    {
        Clear();
        for (var i = 0; i + 2 < triangles.Count; i += 3)
            AddTriangle(triangles[i], triangles[i + 1], triangles[i + 2]);
    }
}

/// <summary>Changes the corners of the graphic on its object each time they are made anew.</summary>
public abstract class MeshEffect : Script
{
    public abstract void Change(GraphicMesh mesh);

    protected override void Enabled() => Get<UIGraphic>()?.SetVerticesDirty();
    protected override void Disabled() => Get<UIGraphic>()?.SetVerticesDirty();
}
