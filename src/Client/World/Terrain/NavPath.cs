namespace Vela.Client;

/// <summary>
/// Ways that nobody could find by walking, such as up to a ledge: from one surface to another, and how one gets there. They
/// are kept with the nav grid.
/// </summary>
public sealed class NavPath
{
    [Flags]
    public enum ThrouthWay : byte { Undefine = 0, Walk = 1, Jump = 4, Fly = 8, Swim = 16, Carry = 32 }

    /// <summary>From each point where a way begins or ends, the others to which ways lead. Points are words of <see cref="NavGridIndex"/>.</summary>
    public Dictionary<uint, List<uint>> points { get; } = [];
    /// <summary>How one gets along, by <see cref="KeyOfPath"/>.</summary>
    public Dictionary<ulong, byte> ways { get; } = [];

    public static uint KeyOfPoint(int ix, int iz, int si) => new NavGridIndex(ix, iz, si).inner;
    /// <param name="gridIndex">Column, surface and row.</param>
    public static uint KeyOfPoint(Vector3 gridIndex) => KeyOfPoint((int)gridIndex.X, (int)gridIndex.Z, (int)gridIndex.Y);

    /// <summary>The same in both directions.</summary>
    public static ulong KeyOfPath(uint point0, uint point1) => (ulong)Math.Max(point0, point1) << 32 | Math.Min(point0, point1);
    public static void SplitPathKey(ulong key, out uint p0, out uint p1) => (p0, p1) = ((uint)(key >> 32), (uint)key);

    public static bool ContainsTrouthWay(int way, int sub) => (way & sub & 0xff) != 0;

    /// <summary>Adds a way, for both directions.</summary>
    public void Add(uint point0, uint point1, ThrouthWay way)
    {
        AddPoint(point0, point1);
        AddPoint(point1, point0);
        ways[KeyOfPath(point0, point1)] = (byte)way;
    }

    internal void AddPoint(uint point, uint other)
    {
        if (!points.TryGetValue(point, out var others))
            points[point] = others = [];
        if (!others.Contains(other))
            others.Add(other);
    }

    public void Clear()
    {
        points.Clear();
        ways.Clear();
    }

    internal void Write(BinaryWriter to)
    {
        to.Write(points.Count);
        foreach (var (point, others) in points)
        {
            to.Write(others.Count);
            to.Write(point);
            foreach (var other in others)
                to.Write(other);
        }
        to.Write(ways.Count);
        foreach (var (key, way) in ways)
        {
            SplitPathKey(key, out var p0, out var p1);
            to.Write(p0);
            to.Write(p1);
            to.Write((int)way);
        }
    }

    /// <summary>What a broken file names beyond its end is an error.</summary>
    internal static NavPath Read(BinaryReader from)
    {
        var read = new NavPath();
        for (var left = from.ReadInt32(); left > 0; left--)
        {
            var count = from.ReadInt32();
            var point = from.ReadUInt32();
            for (; count > 0; count--)
                read.AddPoint(point, from.ReadUInt32());
        }
        for (var left = from.ReadInt32(); left > 0; left--)
            read.ways.TryAdd(KeyOfPath(from.ReadUInt32(), from.ReadUInt32()), (byte)from.ReadInt32());
        return read;
    }
}

/// <summary>One end of a way, with the kind of its surface.</summary>
public sealed class NavLinkKey
{
    const uint TypeMask = 7;

    public NavLinkKey(uint inner)
    {
        this.inner = inner;
        var surface = NavGrid.GetCellSurface(x, z, surfaceIndex);
        position = NavGrid.CellIndexToWorldPosition(x, z, surface.valid ? surface.y : 0);
    }

    public uint inner { get; }
    /// <summary>The low corner of its cell.</summary>
    public Vector3 position { get; }

    public int x => new NavGridIndex(inner).x;
    public int z => new NavGridIndex(inner).z;
    public int surfaceIndex => new NavGridIndex(inner).surfaceIndex;
    public NavGridCellData.SurfaceType surfaceType => (NavGridCellData.SurfaceType)(inner & TypeMask);
}

public readonly record struct NavLink(NavLinkKey from, NavLinkKey to);
