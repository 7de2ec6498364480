using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>
/// The cells of a nav grid: a word for each, those of the same x together, and the surfaces of those that have several. It
/// lies around the origin of the world.
/// </summary>
public sealed record NavGridCells(Vector2 CellSize, int CountX, int CountZ, NavGridCellData[] Cells, NavGridCellData[] Runs)
{
    const int Version = 1, HeaderSize = 28, MostCells = 1 << 20; // indices of paths have ten bits for each direction

    public static NavGridCells None { get; } = new(Vector2.One, 0, 0, [], []);

    /// <summary>Ways that are stored with it.</summary>
    public NavPath Paths { get; init; } = new();

    /// <summary>The low corner of the first cell.</summary>
    public Vector3 Origin { get; } = new(-CellSize.X * CountX / 2, 0, -CellSize.Y * CountZ / 2);

    /// <summary>The surfaces of a cell, the lowest first; none outside.</summary>
    public Span<NavGridCellData> Column(int x, int z)
    {
        if ((uint)x >= (uint)CountX || (uint)z >= (uint)CountZ)
            return [];
        var at = x * CountZ + z;
        var cell = Cells[at];
        return !cell.valid ? [] : cell.storeType == NavGridCellData.StoreType.Data ? Cells.AsSpan(at, 1) : Runs.AsSpan(cell.index, cell.data1Count);
    }

    public void Find(Vector3 place, out int x, out int z) =>
        (x, z) = ((int)MathF.Floor((place.X - Origin.X) / CellSize.X), (int)MathF.Floor((place.Z - Origin.Z) / CellSize.Y));

    /// <summary>The low corner of a cell.</summary>
    public Vector3 PlaceOf(int x, int z, float y) => new(CellSize.X * x + Origin.X, y, CellSize.Y * z + Origin.Z);

    public Vector3 MiddleOf(int x, int z, float y) => PlaceOf(x, z, y) + new Vector3(CellSize.X, 0, CellSize.Y) / 2;

    public byte[] Write()
    {
        var file = new MemoryStream();
        using var to = new BinaryWriter(file);
        to.Write(Version);
        to.Write(HeaderSize);
        to.Write(CellSize.X);
        to.Write(CellSize.Y);
        to.Write(CountX);
        to.Write(CountZ);
        to.Write(Runs.Length);
        to.Write(MemoryMarshal.AsBytes<NavGridCellData>(Cells));
        to.Write(MemoryMarshal.AsBytes<NavGridCellData>(Runs));
        if (Paths.ways.Count > 0)
            Paths.Write(to);
        return file.ToArray();
    }

    public static NavGridCells Read(byte[] bytes)
    {
        using var from = new BinaryReader(new MemoryStream(bytes));
        from.ReadInt32();
        var at = from.ReadInt32();
        var size = new Vector2(from.ReadSingle(), from.ReadSingle());
        var (x, z, runs) = (from.ReadInt32(), from.ReadInt32(), from.ReadInt32());
        if (!(size.X > 0 && size.Y > 0) || x <= 0 || z <= 0 || runs < 0 || (long)x * z > MostCells || at < HeaderSize || at + ((long)x * z + runs) * sizeof(uint) > bytes.Length)
            throw new InvalidDataException($"{x} by {z} cells, {runs} further surfaces in {bytes.Length} bytes");
        var words = MemoryMarshal.Cast<byte, NavGridCellData>(bytes.AsSpan(at, (x * z + runs) * sizeof(uint)));
        from.BaseStream.Position = at + (long)(x * z + runs) * sizeof(uint);
        var grid = new NavGridCells(size, x, z, words[..(x * z)].ToArray(), words[(x * z)..].ToArray())
        {
            Paths = from.BaseStream.Position < bytes.Length ? NavPath.Read(from) : new(),
        };
        foreach (var cell in grid.Cells)
            if (cell.storeType == NavGridCellData.StoreType.Index && cell.index + cell.data1Count > runs)
                throw new InvalidDataException($"a cell with surfaces {cell.index} to {cell.index + cell.data1Count} of {runs}");
        foreach (var (point, others) in grid.Paths.points)
            foreach (var end in others.Append(point))
                if (new NavGridIndex(end) is var cell && cell.surfaceIndex >= grid.Column(cell.x, cell.z).Length)
                    throw new InvalidDataException($"a way to cell {cell.x}, {cell.z}");
        return grid;
    }
}
