using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>Up to four bones that move a vertex, by their places in the skin's list, and their shares, which make 255 together.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct BoneWeight(ushort Bone0, ushort Bone1, ushort Bone2, ushort Bone3, byte Share0, byte Share1, byte Share2, byte Share3)
{
    /// <summary>All by one bone.</summary>
    public BoneWeight(int bone) : this((ushort)bone, 0, 0, 0, 255, 0, 0, 0) { }
}

/// <summary>One value for each vertex of a mesh, or none at all.</summary>
public sealed class MeshColumn<T> where T : unmanaged
{
    T[] _items = [];

    public int Count { get; private set; }
    internal int Version { get; private set; }
    public ReadOnlySpan<T> Items => _items.AsSpan(0, Count);
    internal long Size => (long)_items.Length * Unsafe.SizeOf<T>();

    public void Set(ReadOnlySpan<T> items)
    {
        items.CopyTo(Write(items.Length));
    }

    /// <summary>Room for so many values, with the old ones as far as they fit, to be written at once. What grows once will grow again.</summary>
    public Span<T> Write(int count)
    {
        if (_items.Length < count)
        {
            var items = LastingMemory.Array<T>(Math.Max(count, _items.Length * 2));
            Items.CopyTo(items);
            _items = items;
        }
        Count = count;
        Version++;
        return _items.AsSpan(0, count);
    }
}

/// <summary>
/// Triangles in one or more sub-meshes, each drawn with a material of its own. Corners are clockwise seen from the front.
/// A mesh without normals is drawn with flat faces. It may be rewritten in play.
/// </summary>
public sealed partial class Mesh : Asset, ICopied, IDecodedAsset
{
    /// <summary>Those beyond <see cref="SubMeshCount"/> are empty, and keep their room for when there are more again.</summary>
    readonly List<MeshColumn<uint>> _subMeshes = [];
    Bounds? _ownBounds, _bounds;
    int _boundsVersion = -1;

    public MeshColumn<Vector3> Positions { get; } = new();
    public MeshColumn<Vector3> Normals { get; } = new();
    /// <summary>Free numbers for shaders: grass keeps its sway here.</summary>
    public MeshColumn<Vector4> Tangents { get; } = new();
    /// <summary>As <see cref="Color.Packed"/>.</summary>
    public MeshColumn<uint> Colors { get; } = new();
    public MeshColumn<Vector2> Uv { get; } = new();
    /// <summary>Places in the lightmap.</summary>
    public MeshColumn<Vector2> Uv2 { get; } = new();
    public MeshColumn<Vector2> Uv3 { get; } = new();
    public MeshColumn<BoneWeight> BoneWeights { get; } = new();

    /// <summary>For each bone of the skin, from the mesh to the bone as it was when the skin was made.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>A coarser one with the same bones, for figures that are so far away that nobody can tell the two apart. That one may have another, for twice the distance.</summary>
    public Mesh? Far { get; set; }

    /// <summary>Grows with each change of the triangles.</summary>
    internal int CornerVersion
    {
        get
        {
            var sum = 0;
            foreach (var subMesh in _subMeshes)
                sum += subMesh.Version;
            return sum;
        }
    }

    public override long MemorySize => Positions.Size + Normals.Size + Tangents.Size + Colors.Size + Uv.Size + Uv2.Size + Uv3.Size + BoneWeights.Size +
        _subMeshes.Sum(static subMesh => subMesh.Size) + (Far?.MemorySize ?? 0);

    public int SubMeshCount { get; private set; }
    public ReadOnlySpan<uint> Triangles(int subMesh = 0) => _subMeshes[subMesh].Items;
    public void SetTriangles(ReadOnlySpan<uint> corners, int subMesh = 0) => corners.CopyTo(WriteTriangles(corners.Length, subMesh));

    /// <summary>Room for so many corners, three for each triangle, to be written at once.</summary>
    public Span<uint> WriteTriangles(int count, int subMesh = 0)
    {
        while (_subMeshes.Count <= subMesh)
            _subMeshes.Add(new());
        SubMeshCount = Math.Max(SubMeshCount, subMesh + 1);
        return _subMeshes[subMesh].Write(count);
    }

    /// <summary>Takes all vertices and triangles out.</summary>
    public void Clear()
    {
        Positions.Write(0);
        Normals.Write(0);
        Tangents.Write(0);
        Colors.Write(0);
        Uv.Write(0);
        Uv2.Write(0);
        Uv3.Write(0);
        BoneWeights.Write(0);
        foreach (var subMesh in _subMeshes)
            subMesh.Write(0);
        SubMeshCount = 0;
        _ownBounds = null;
    }

    /// <summary>The box around all vertices, or the one that was set: for meshes that their shader moves.</summary>
    public Bounds bounds
    {
        get
        {
            if (_ownBounds is { } own)
                return own;
            if (_bounds is not { } box || _boundsVersion != Positions.Version)
                _bounds = box = Around(Positions.Items);
            _boundsVersion = Positions.Version;
            return box;
        }
        set => _ownBounds = value;
    }

    int _edgeVersion = -1;

    /// <summary>The length of its longest edge.</summary>
    internal float LongestEdge
    {
        get
        {
            var version = Positions.Version + CornerVersion;
            if (_edgeVersion == version)
                return field;
            _edgeVersion = version;
            var longest = 0f;
            var places = Positions.Items;
            foreach (var subMesh in _subMeshes)
            {
                var corners = subMesh.Items;
                for (var i = 0; i + 2 < corners.Length; i += 3)
                {
                    var (a, b, c) = (places[(int)corners[i]], places[(int)corners[i + 1]], places[(int)corners[i + 2]]);
                    longest = Math.Max(longest, Math.Max(Vector3.DistanceSquared(a, b), Math.Max(Vector3.DistanceSquared(b, c), Vector3.DistanceSquared(c, a))));
                }
            }
            return field = MathF.Sqrt(longest);
        }
    }

    static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        var box = new Bounds(points[0], points[0]);
        foreach (var point in points)
            box = box.With(point);
        return box;
    }

    public void CopiedFrom(EngineObject original)
    {
        using var file = new MemoryStream();
        ((Mesh)original).Write(file);
        Read(file.GetBuffer().AsSpan(0, (int)file.Length));
    }

    const uint Mark = 0x3048_534d; // "MSH0"

    /// <summary>Writes the mesh as its file holds it: each column as its number of values and their bytes.</summary>
    public void Write(Stream file)
    {
        using var writer = new BinaryWriter(file, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(Mark);
        WriteColumn(writer, Positions.Items);
        WriteColumn(writer, Normals.Items);
        WriteColumn(writer, Tangents.Items);
        WriteColumn(writer, Colors.Items);
        WriteColumn(writer, Uv.Items);
        WriteColumn(writer, Uv2.Items);
        WriteColumn(writer, Uv3.Items);
        WriteColumn(writer, BoneWeights.Items);
        WriteColumn<Matrix4x4>(writer, BindPoses);
        WriteColumn<Bounds>(writer, _ownBounds is { } box ? [box] : []);
        writer.Write(SubMeshCount);
        for (var i = 0; i < SubMeshCount; i++)
            WriteColumn(writer, Triangles(i));
        writer.Write(Far is not null);
        writer.Flush();
        Far?.Write(file);
    }

    static void WriteColumn<T>(BinaryWriter writer, ReadOnlySpan<T> items) where T : unmanaged
    {
        writer.Write(items.Length);
        writer.Write(MemoryMarshal.AsBytes(items));
    }

    /// <summary>Reads the bytes of a mesh file; nothing when they are none. Any thread may do it.</summary>
    public static Mesh? FromFile(ReadOnlySpan<byte> file)
    {
        var mesh = new Mesh();
        return mesh.Read(file) ? mesh : null;
    }

    void IDecodedAsset.Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets)
    {
        if (!Read(data.Span))
            throw new FormatException("it is no mesh");
    }

    bool Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 4 || MemoryMarshal.Read<uint>(file) != Mark)
            return false;
        file = file[4..];
        if (!(ReadColumn(ref file, Positions) && ReadColumn(ref file, Normals) && ReadColumn(ref file, Tangents) && ReadColumn(ref file, Colors) &&
              ReadColumn(ref file, Uv) && ReadColumn(ref file, Uv2) && ReadColumn(ref file, Uv3) && ReadColumn(ref file, BoneWeights)))
            return false;
        if (!ReadItems<Matrix4x4>(ref file, out var poses) || !ReadItems<Bounds>(ref file, out var box) || file.Length < 4)
            return false;
        BindPoses = poses.ToArray();
        _ownBounds = box.Length > 0 ? box[0] : null;
        var subMeshes = MemoryMarshal.Read<int>(file);
        file = file[4..];
        for (var i = 0; i < subMeshes; i++)
        {
            if (!ReadItems<uint>(ref file, out var corners) || corners.Length % 3 != 0)
                return false;
            foreach (var corner in corners)
                if (corner >= Positions.Count)
                    return false;
            SetTriangles(corners, i);
        }
        Far = null;
        if (file.Length < 1 || file[0] == 0)
            return true;
        Far = FromFile(file[1..]);
        return Far is not null;
    }

    static bool ReadColumn<T>(ref ReadOnlySpan<byte> file, MeshColumn<T> column) where T : unmanaged
    {
        if (!ReadItems<T>(ref file, out var items))
            return false;
        column.Set(items);
        return true;
    }

    static bool ReadItems<T>(ref ReadOnlySpan<byte> file, out ReadOnlySpan<T> items) where T : unmanaged
    {
        items = default;
        if (file.Length < 4)
            return false;
        var size = (long)MemoryMarshal.Read<int>(file) * Unsafe.SizeOf<T>();
        if (size < 0 || size > file.Length - 4)
            return false;
        items = MemoryMarshal.Cast<byte, T>(file.Slice(4, (int)size));
        file = file[(4 + (int)size)..];
        return true;
    }
}
